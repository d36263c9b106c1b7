#pragma once

namespace Ostravins {

enum class BattleType : int { Quest, World, Raid, None };

enum class BattleResultType : int { None, InBattle, Win, Failed, TimeUp, Retire, BackHome, Error };

}  // namespace Ostravins

/// How a client comes into a battle.
enum class BattleJoinType : int { Normal, QuestIntermediate, WorldRecovery };
