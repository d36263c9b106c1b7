#pragma once

class ActorBase;
class BattleSceneManager;

/// How a fight is shown, so that a single picture tells it: who fights at close quarters stands beside the others, a
/// line around him says who he is, and all who matter are in the picture. The rules go on reckoning with the true
/// places.
class BattleStaging {
public:
    /// At the hour and in the weather that this fight has.
    BattleStaging();
    ~BattleStaging();
    /// In each drawn frame. `target`: whom the player strikes; may be none.
    void Arrange(const BattleSceneManager& bsm, const ActorBase* target);
};
