#include "battle/scene/BattleTreasureManager.h"

#include <algorithm>

#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"
#include "realtime/ActionHistoryManager.h"

BattleTreasureManager::BattleTreasureManager(BattleSceneManager& bsm) : bsm(&bsm) {}

void BattleTreasureManager::AddTreasure(std::span<const RewardData> rewards) {
    using Category = Ostravins::RewardCategory;
    ++changes;
    for (const RewardData& reward : rewards) {
        switch (reward.Category) {
            case Category::Gold: SetZellAmount(ZellAmount() + reward.Amount); break;
            case Category::Material:
            case Category::ConsumableItem:
            case Category::Special: Stack(reward); break;
            default: rewardList.push_back(std::make_shared<RewardData>(reward));
        }
    }
}

/// What a stack has no room for follows it.
void BattleTreasureManager::Stack(const RewardData& reward) {
    constexpr std::uint32_t stackMax = 99;
    const auto isSame = [&](const Reward& entry) {
        return entry->Category == reward.Category && entry->ItemId == reward.ItemId;
    };
    std::uint32_t amount = reward.Amount;
    auto at = std::ranges::find_if(
        rewardList, [&](const Reward& entry) { return isSame(entry) && entry->Amount < stackMax; });
    if (at != rewardList.end()) {
        const std::uint32_t more = std::min(amount, stackMax - (*at)->Amount);
        (*at++)->Amount += more;
        amount -= more;
    } else if (const auto last = std::find_if(rewardList.rbegin(), rewardList.rend(), isSame);
               last != rewardList.rend()) {
        at = last.base();
    }
    while (amount > 0) {
        const Reward entry = std::make_shared<RewardData>(reward);
        entry->Amount = std::min(amount, stackMax);
        amount -= entry->Amount;
        at = rewardList.insert(at, entry) + 1;
    }
}

bool BattleTreasureManager::IsTreasureGettable() const {
    return rewardList.size() < bsm->BattleDefine().TreasureLimit1;
}
void BattleTreasureManager::CheckLimit() {
    if (rewardList.size() > bsm->BattleDefine().TreasureLimit1) bsm->BattleUI()->OpenTreasureOrganizeWindow();
}

void BattleTreasureManager::DiscardTreasure(Reward reward, std::uint32_t amount) {
    const auto at = std::ranges::find(rewardList, reward);
    if (at == rewardList.end()) return;
    amount = std::min(amount, reward->Amount);
    bsm->ActionHistoryManager()->RegistDiscardTreasureCommand(
        bsm->GameFrame(), bsm->GameTime(), reward->ItemId, static_cast<std::uint8_t>(reward->Category),
        static_cast<std::uint8_t>(amount), reward->WorldTreasureId);
    reward->Amount -= amount;
    rewardList.erase(at);
    if (reward->Amount > 0) Stack(*reward);  // what has come in since may have begun another
    ++changes;
    bsm->BattleUI()->UpdateTreasureLimitMark(*bsm);
}
