#pragma once

#include <span>
#include <vector>

#include "engine/Ref.h"
#include "gameplay_common/RewardUtil.h"

class BattleSceneManager;

/// What the player has won in this battle.
class BattleTreasureManager : public engine::Referable {
public:
    explicit BattleTreasureManager(BattleSceneManager& bsm);

    void AddTreasure(std::span<const RewardUtil::RewardData> rewards);
    /// Whether there is room for more.
    bool IsTreasureGettable() const;
    /// Asks the player to sort it out when it has become too much.
    void CheckLimit();
    void DiscardTreasure(std::size_t index);
    std::vector<RewardUtil::RewardData>& RewardList() { return rewardList; }
    PROPERTY(std::uint32_t, ZellAmount, 0)

private:
    void Stack(RewardUtil::RewardData reward);

    engine::Ref<BattleSceneManager> bsm;
    std::vector<RewardUtil::RewardData> rewardList;
};
