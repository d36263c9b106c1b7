#pragma once

class BattleSceneManager;

/// Plays a battle by touch as a person would, for tests and `./play --auto`: strikes who comes near, and looks for the
/// boss.
struct AutoFight {
    /// One touch, which takes some frames. False when there is nothing to do.
    static bool Act(const BattleSceneManager& bsm);
    /// Presses whatever leads on through the pages of the result; false when nothing does now.
    static bool LeafOn();
};
