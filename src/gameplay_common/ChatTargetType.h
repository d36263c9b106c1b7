#pragma once

namespace Ostravins {

/// Who reads a chat message.
enum class ChatTargetType : int { Everyone, Party, Friend, None };

}  // namespace Ostravins
