#pragma once

namespace Ostravins {

enum class QuestType : int { Main, Sub, Emergency, Daily = 11, Event };

/// Who plays in the room that the player is in.
enum class QuestPlayMode : int { None, Solo, Multi, World };

}  // namespace Ostravins
