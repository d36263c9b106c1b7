#include "battle/result/BattleResultPage.h"

#include <algorithm>

#include "battle/result/BattleResultReward.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "engine/Tween.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

using Ostravins::DataCategory, Ostravins::OstravinsSystemUtil;

namespace {

constexpr float canvasRefarenceResolutionX = 1080;
constexpr double sideInOutDuration = 0.2, sideInOutDelayDistance = 0.1;

using RewardData = BattleResultPage::RewardData;

RewardData CreateRewardData(Ostravins::RewardCategory category, const BattleResultReward::Drops& drop,
                            const std::string& name, bool isOnece) {
    return {drop.id, category, drop.num, drop.aId, name, isOnece};
}

/// One by one.
void PartitionRewardData(RewardData data, std::vector<RewardData>& rewardData) {
    constexpr std::uint32_t copiesMax = 99;
    const std::uint32_t copies = std::clamp(data.Amount, 1u, copiesMax);
    data.Amount = std::min(data.Amount, 1u);
    rewardData.insert(rewardData.end(), copies, data);
}

}  // namespace

void BattleResultPage::Setup() {
    for (const auto& part : pageSlideObjects)
        part->SetAnchoredPosition(part->AnchoredPosition() + engine::Vec2(canvasRefarenceResolutionX, 0));
    sndCmnPlayer = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Home);
}

void BattleResultPage::InObject(engine::Action completeCallback) {
    Slide(-canvasRefarenceResolutionX, pageSlideObjects, std::move(completeCallback));
}
/// The last one goes first.
void BattleResultPage::OutObject(engine::Action completeCallback) {
    Slide(
        canvasRefarenceResolutionX, {pageSlideObjects.rbegin(), pageSlideObjects.rend()}, std::move(completeCallback));
}

void BattleResultPage::Slide(float way, const std::vector<engine::Ref<engine::SceneObject>>& parts,
                             engine::Action completeCallback) {
    if (parts.empty()) return completeCallback();
    double delay = 0;
    for (const auto& part : parts) {
        engine::Tween move =
            engine::MoveAnchored(part, part->AnchoredPosition() + engine::Vec2(way, 0), sideInOutDuration);
        move.Delay(std::exchange(delay, delay + sideInOutDelayDistance));
        if (part == parts.back()) move.OnComplete(completeCallback);
        engine::Play(std::move(move));
    }
}

void BattleResultPage::SetScrollListSize(engine::SceneObject& list, const engine::SceneObject& bottom) {
    const float height = list.LocalPosition().y - bottom.LocalPosition().y;
    list.SetSize({list.Size().x, height / list.LocalScale().y});
}

std::vector<BattleResultPage::RewardData> BattleResultPage::CreateRewardDatas(const BattleResultReward& reward,
                                                                              BattleResultRewardPanel& brrp) {
    using Category = Ostravins::RewardCategory;
    const TableContainer& tables = *brrp.TableContainer();
    std::vector<RewardData> rewards;
    const auto addEach = [&](Category category, const BattleResultReward::Drops& drop, const std::string& name) {
        PartitionRewardData(CreateRewardData(category, drop, name, false), rewards);
    };
    const auto nameIdOf = [&](DataCategory category, std::uint32_t id) {
        return OstravinsSystemUtil::GetDataNameID(tables, category, id);
    };
    const auto nameOf = [&](DataCategory category, std::uint32_t nameId) {
        return OstravinsSystemUtil::GetDataName(tables, category, nameId, Ostravins::MsgAttribute::None);
    };

    for (const auto& drop : reward.Weapons) addEach(Category::Weapon, drop, "");
    for (const auto& drop : reward.Armors) addEach(Category::Armor, drop, "");
    for (const auto& drop : reward.Accessorys) addEach(Category::Accessory, drop, "");
    for (const auto& drop : reward.Items) {
        Ostravins::Master::ItemList row{};
        if (!tables.GetItemList(drop.id, row)) continue;
        const auto category = static_cast<Category>(row.Category);
        if (category == Category::Special || category == Category::ConsumableItem || category == Category::Material)
            rewards.push_back(CreateRewardData(category, drop, nameOf(DataCategory::Item, row.NameMsgId), false));
    }
    for (const auto& drop : reward.Runes)
        if (const std::uint32_t nameId = nameIdOf(DataCategory::SkillRune, drop.id))
            addEach(Category::SkillRune, drop, nameOf(DataCategory::SkillRune, nameId));
    for (const auto& drop : reward.Recipe) {
        const std::uint32_t nameId = nameIdOf(DataCategory::Recipe, drop.id);
        if (nameId == 0) continue;
        const std::string name = nameOf(DataCategory::Recipe, nameId);
        addEach(Category::Recipe, drop, name);
        SetIsMessage(true);
        brrp.SystemMsgEnqueue(MessageText("Msg_Battle_10021800", name.substr(0, name.find_first_of("\n\r"))));
    }
    return rewards;
}
