#pragma once

/// Small rules that battles share.
class OstravinsBattleUtil {
public:
    enum class CameraType : int { Game, Demo, Clear };
    enum class EnemyStrengthType : int { Weak, Normal, Strong, Violent };
    enum class BattleActionButtonType : int { Skill, Item, None };

    /// Of the drop bonus in percent, 0 to 5; what is beyond the table counts as 0.
    static int GetDropBonusRank(float rate);
};
