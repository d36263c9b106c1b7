#include "battle/scene/BattleTreasureManager.h"

#include <algorithm>

#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::RewardCategory;
using Reward = RewardUtil::RewardData;

namespace {

constexpr std::uint32_t full = OstravinsSharedUtil::ItemOneFrameMaxNum;

bool IsStacked(RewardCategory category) {
    return category == RewardCategory::Material || category == RewardCategory::ConsumableItem ||
           category == RewardCategory::Special;
}

}  // namespace

BattleTreasureManager::BattleTreasureManager(BattleSceneManager& bsm) : bsm(&bsm) {}

void BattleTreasureManager::AddTreasure(std::span<const Reward> rewards) {
    for (const Reward& reward : rewards) {
        if (IsStacked(reward.Category)) Stack(reward);
        else if (reward.Category == RewardCategory::Gold) SetZellAmount(ZellAmount() + reward.Amount);
        else rewardList.push_back(reward);
    }
}

void BattleTreasureManager::Stack(Reward reward) {
    const auto isSame = [&](const Reward& other) {
        return other.Category == reward.Category && other.ItemId == reward.ItemId;
    };
    // Full stacks of an item stand before the one that is being filled.
    auto place =
        std::ranges::find_if(rewardList, [&](const Reward& other) { return isSame(other) && other.Amount < full; });
    if (place != rewardList.end()) {
        const std::uint32_t added = reward.Amount;
        reward = *place;
        reward.Amount += added;
        place = rewardList.erase(place);
    } else if (const auto last = std::find_if(rewardList.rbegin(), rewardList.rend(), isSame);
               last != rewardList.rend()) {
        place = last.base();
    }
    for (std::uint32_t left = reward.Amount; left > 0; left -= reward.Amount) {
        reward.Amount = std::min(left, full);
        place = rewardList.insert(place, reward) + 1;
    }
}

bool BattleTreasureManager::IsTreasureGettable() const {
    return rewardList.size() < static_cast<std::size_t>(bsm->BattleDefine().TreasureLimit1);
}

void BattleTreasureManager::CheckLimit() {
    if (rewardList.size() > static_cast<std::size_t>(bsm->BattleDefine().TreasureLimit1))
        bsm->BattleUI()->OpenTreasureOrganizeWindow();
}

void BattleTreasureManager::DiscardTreasure(std::size_t index) {
    if (index >= rewardList.size()) return;
    const Reward& reward = rewardList[index];
    bsm->ActionHistoryManager()->RegistDiscardTreasureCommand(
        bsm->GameFrame(), bsm->GameTime(), reward.ItemId, static_cast<std::uint8_t>(reward.Category),
        static_cast<std::uint8_t>(reward.Amount), reward.WorldTreasureId);
    rewardList.erase(rewardList.begin() + static_cast<std::ptrdiff_t>(index));
    bsm->BattleUI()->UpdateTreasureLimitMark(*bsm);
}
