#include "gameplay_common/HomeQuestRewardListItem.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestData.h"
#include "home/town/HomeShare.h"
#include "masterdata/TableContainer.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestRewardItem", HomeQuestRewardListItem)

using Ostravins::OstravinsSystemUtil;
using Ostravins::RewardCategory;

void HomeQuestRewardListItem::SetList(std::size_t index, const QuestData& quest, const SceneHome* home,
                                      const engine::Template& iconPrefab) {
    const TableContainer& tables = *HomeShare::Tables();
    const RewardCategory category = quest.FirstRewardCategory[index];
    const std::uint32_t id = quest.FirstRewardParam[index];
    const auto data = OstravinsSystemUtil::ConvertToDataFromReward(category);
    const bool isCounted = category == RewardCategory::Material || category == RewardCategory::ConsumableItem ||
                           category == RewardCategory::Special;
    SetNumAndName(true, "", 0);  // some have none, such as orbs
    if (const std::uint32_t name = OstravinsSystemUtil::GetDataNameID(tables, data, id))
        SetNumAndName(!isCounted, OstravinsSystemUtil::GetDataName(tables, data, name, Ostravins::MsgAttribute::None),
                      quest.FirstRewardParamValue[index]);
    if (!icon) icon = iconPrefab.Make<itemSetIcon>(iconRoot);
    icon->SetItemIcon(home, id, category);
}

void HomeQuestRewardListItem::SetNumAndName(bool isOnce, const std::string& name, std::uint32_t count) {
    nameText->SetText(name);
    num->SetText(isOnce ? "" : engine::FormatText(format, count));
}
