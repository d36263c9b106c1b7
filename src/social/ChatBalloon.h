#pragma once

/// The side of a speech balloon on which its arrow stands.
enum class ChatBalloon_ArrowPos : int { LeftCenter, RightCenter, Bottom };
