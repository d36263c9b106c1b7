#include "gameplay_common/RewardUtil.h"

#include "app/AppDelegator.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"

using Ostravins::DataCategory;
using Ostravins::ItemCategory;
using Ostravins::MsgAttribute;
using Ostravins::OstravinsSystemUtil;
using Ostravins::RewardCategory;
using Tavro::NameId;

namespace {

bool IsEquipment(RewardCategory category) {
    return category >= RewardCategory::Weapon && category <= RewardCategory::Accessory;
}

bool IsItem(RewardCategory category) {
    return category == RewardCategory::Material || category == RewardCategory::ConsumableItem ||
           category == RewardCategory::Special;
}

std::string Line(std::uint32_t kind, const std::string& name, std::uint32_t amount) {
    return MessageText("Msg_Battle_10000700", GameMessageUtil::GetMessage(kind), name, amount);
}

std::string Amount(std::uint32_t message, std::uint32_t amount) {
    return engine::FormatText(GameMessageUtil::GetMessage(message), amount);
}

template <class Row>
void TakeTexts(const Row& row, bool expectNameString, bool expectDescString, RewardUtil::RewardData& reward) {
    reward.NameMsgId = row.NameMsgId;
    reward.DescMsgId = row.DescMsgId;
    if (!expectNameString) reward.Name = RewardUtil::GetItemName(reward.Category, row.NameMsgId);
    if (!expectDescString) reward.Desc = RewardUtil::GetItemDesc(reward.Category, row.DescMsgId);
}

}  // namespace

void RewardUtil::GetRewardBoxData(const TableContainer& tables, std::uint32_t rewardBoxId, bool expectNameString,
                                  bool expectDescString, std::vector<RewardData>& rewards) {
    std::vector<Ostravins::Master::RewardData> rows;
    if (!tables.GetRewardBoxData(rewardBoxId, rows)) return;
    for (const auto& row : rows)
        GetRewardData(tables, row.ValueID, row.Quantity, static_cast<RewardCategory>(row.CategoryID), 1,
                      expectNameString, expectDescString, rewards.emplace_back());
}

void RewardUtil::GetRewardData(const TableContainer& tables, std::uint32_t valueId, std::uint32_t amount,
                               RewardCategory category, std::uint32_t level, bool expectNameString,
                               bool expectDescString, RewardData& rewardData) {
    rewardData.Category = category;
    const bool isRune = category == RewardCategory::SkillRune;
    const bool isAmount = category == RewardCategory::Gold || category == RewardCategory::FreeCrystal ||
                          category == RewardCategory::Exp || category == RewardCategory::SkillPoint;
    if (IsEquipment(category))
        return GetEquipmentData(tables, category, valueId, level, expectNameString, expectDescString, rewardData);
    if (!IsItem(category) && !isRune && !isAmount) return;
    rewardData.Amount = amount;
    if (isAmount) return;

    rewardData.ItemId = valueId;
    if (isRune) {
        Ostravins::Master::SkillRuneList rune;
        if (!tables.GetSkillRune(valueId, rune)) return;
        rewardData.NameMsgId = rewardData.DescMsgId = rune.NameMsgID;
        if (!expectNameString)
            rewardData.Name =
                OstravinsSystemUtil::GetDataName(tables, DataCategory::SkillRune, rune.NameMsgID, MsgAttribute::Indent);
        if (!expectDescString)
            rewardData.Desc = OstravinsSystemUtil::GetDataDesc(tables, DataCategory::SkillRune, valueId);
        rewardData.Rarity = 2;
    } else {
        Ostravins::Master::ItemList item;
        if (!tables.GetItemList(valueId, item)) return;
        TakeTexts(item, expectNameString, expectDescString, rewardData);
        rewardData.ItemCategory = static_cast<ItemCategory>(item.Category);
    }
}

void RewardUtil::GetEquipmentData(const TableContainer& tables, RewardCategory category, std::uint32_t valueId,
                                  std::uint32_t level, bool expectNameString, bool expectDescString,
                                  RewardData& rewardData) {
    rewardData.Category = category;
    rewardData.ItemId = valueId;
    rewardData.Amount = 1;
    rewardData.Level = level;
    Ostravins::Master::EquipList equip;
    if (!tables.GetEquipment(valueId, equip)) return;
    TakeTexts(equip, expectNameString, expectDescString, rewardData);
    rewardData.Rarity = static_cast<std::uint8_t>(equip.Rarity);
}

std::string RewardUtil::GetItemName(RewardCategory category, std::uint32_t nameMsgId) {
    if (!IsEquipment(category) && !IsItem(category) && category != RewardCategory::SkillRune) return "";
    return OstravinsSystemUtil::GetDataName(
        *AppDelegator::Instance()->TableContainer(), OstravinsSystemUtil::ConvertToDataFromReward(category), nameMsgId,
        MsgAttribute::None);
}

std::string RewardUtil::GetItemDesc(RewardCategory category, std::uint32_t descMsgId) {
    if (!IsEquipment(category) && !IsItem(category)) return "";
    return OstravinsSystemUtil::GetDataDesc(
        *AppDelegator::Instance()->TableContainer(), OstravinsSystemUtil::ConvertToDataFromReward(category), descMsgId);
}

std::string RewardUtil::GetRewardMessage(const RewardData& rewardData) {
    switch (rewardData.Category) {
        case RewardCategory::Weapon: return Line(NameId("Msg_Public_10000400"), rewardData.Name, rewardData.Amount);
        case RewardCategory::Armor: return Line(NameId("Msg_Public_10000500"), rewardData.Name, rewardData.Amount);
        case RewardCategory::Accessory: return Line(NameId("Msg_Public_10000600"), rewardData.Name, rewardData.Amount);
        case RewardCategory::SkillRune: return Line(NameId("Msg_Public_10000800"), rewardData.Name, rewardData.Amount);
        case RewardCategory::Material:
        case RewardCategory::ConsumableItem:
        case RewardCategory::Special:
            return GetRewardItemMessage(rewardData.ItemCategory, rewardData.Name, rewardData.Amount);
        case RewardCategory::Gold: return Amount(NameId("Msg_Battle_10001000"), rewardData.Amount);
        case RewardCategory::FreeCrystal: return Amount(NameId("Msg_Battle_10001700"), rewardData.Amount);
        case RewardCategory::Exp: return Amount(NameId("Msg_Battle_10001600"), rewardData.Amount);
        case RewardCategory::SkillPoint: return Amount(NameId("Msg_Battle_10000500"), rewardData.Amount);
        default: return "";
    }
}

std::string RewardUtil::GetRewardItemMessage(ItemCategory category, const std::string& name, std::uint32_t value) {
    const std::string line = OstravinsSystemUtil::Attibute(name, MsgAttribute::Indent, 0);
    switch (category) {
        case ItemCategory::Material: return Line(NameId("Msg_Public_10000700"), line, value);
        case ItemCategory::Battle: return Line(NameId("Msg_Public_10001200"), line, value);
        case ItemCategory::Special: return Line(NameId("Msg_Public_10001201"), line, value);
        default: return "";
    }
}
