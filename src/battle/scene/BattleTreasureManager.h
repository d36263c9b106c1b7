#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/Ref.h"
#include "gameplay_common/RewardUtil.h"

class BattleSceneManager;

/// What the player has won in this battle.
class BattleTreasureManager : public engine::Referable {
public:
    using RewardData = RewardUtil::RewardData;
    using Reward = std::shared_ptr<RewardData>;  // windows hold on to one while the list changes

    explicit BattleTreasureManager(BattleSceneManager& bsm);

    void AddTreasure(std::span<const RewardData> rewards);
    /// Whether there is room for more.
    bool IsTreasureGettable() const;
    /// Asks the player to sort it out when it has become too much.
    void CheckLimit();
    /// Nothing when it is no longer there.
    void DiscardTreasure(Reward reward, std::uint32_t amount);
    const std::vector<Reward>& RewardList() const { return rewardList; }
    PROPERTY(std::uint32_t, ZellAmount, 0)
    /// Rises whenever something comes or goes.
    std::uint32_t Changes() const { return changes; }

private:
    void Stack(const RewardData& reward);

    engine::Ref<BattleSceneManager> bsm;
    std::vector<Reward> rewardList;
    std::uint32_t changes = 0;
};
