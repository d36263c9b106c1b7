// Names, descriptions and icons of all that players can own.

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/store/HomeShopPack.h"
#include "home/town/HomeShare.h"
#include "masterdata/Accessor.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "ui/SpriteScriptableObject.h"

namespace Ostravins {

namespace {

template <class Sheet>
std::string Text(const Sheet& sheet, std::uint32_t id) {
    return sheet ? GameMessageUtil::GetMessage(*sheet, id) : "";
}

using HomeIcon = HomeShare::IconType;

struct Conversion {
    RewardCategory reward;
    DataCategory data;
    IconCategory icon;
    HomeIcon home;
};
constexpr Conversion conversions[] = {
    {RewardCategory::Weapon, DataCategory::Weapon, IconCategory::Weapon, HomeIcon::Equipment},
    {RewardCategory::Armor, DataCategory::Armor, IconCategory::Armor, HomeIcon::Equipment},
    {RewardCategory::Accessory, DataCategory::Accessory, IconCategory::Accessory, HomeIcon::Equipment},
    {RewardCategory::Material, DataCategory::Item, IconCategory::MaterialItem, HomeIcon::MaterialIcon},
    {RewardCategory::ConsumableItem, DataCategory::Item, IconCategory::ConsumptionItem, HomeIcon::ItemIcon},
    {RewardCategory::SkillRune, DataCategory::SkillRune, IconCategory::SkillRune, HomeIcon::Skill},
    {RewardCategory::Recipe, DataCategory::Recipe, IconCategory::Recipe, HomeIcon::ItemIcon},
    {RewardCategory::Special, DataCategory::Item, IconCategory::SpecialItem, HomeIcon::ItemIcon},
    {RewardCategory::Gold, DataCategory::Gold, IconCategory::Gold, HomeIcon::CommonIcon},
    {RewardCategory::FreeCrystal, DataCategory::Crystal, IconCategory::Gem, HomeIcon::CommonIcon},
    {RewardCategory::Orb, DataCategory::Orb, IconCategory::ConsumptionItem, HomeIcon::ItemIcon},
    {RewardCategory::Exp, DataCategory::Accessory, IconCategory::SkillPoint, HomeIcon::CommonIcon},
    {RewardCategory::SkillPoint, DataCategory::Accessory, IconCategory::SkillPoint, HomeIcon::CommonIcon},
};

Conversion Convert(RewardCategory category) {
    for (const Conversion& entry : conversions)
        if (entry.reward == category) return entry;
    return {category, DataCategory::Accessory, IconCategory::ConsumptionItem, HomeIcon::ItemIcon};
}

/// Calls `read` with the row that names the thing, if there is one.
template <class Read>
std::uint32_t FromRow(const TableContainer& tables, DataCategory category, std::uint32_t id, Read read) {
    switch (category) {
        case DataCategory::Weapon:
        case DataCategory::Armor:
        case DataCategory::Accessory: {
            Master::EquipList row;
            return tables.GetEquipment(id, row) ? read(row) : 0;
        }
        case DataCategory::Item: {
            Master::ItemList row;
            return tables.GetItemList(id, row) ? read(row) : 0;
        }
        case DataCategory::Recipe: {
            Master::MixedItemRecipe row;
            const auto& sheet = tables.RecipeAccessor();
            return sheet && sheet->FindUInt16(static_cast<std::uint16_t>(id), row) ? read(row) : 0;
        }
        default: return 0;
    }
}

std::string GetRuneDesc(const TableContainer& tables, std::uint32_t id) {
    Master::SkillRuneList rune;
    if (!tables.GetSkillRune(id, rune)) return "";
    Master::PassiveUpgradeData passive;
    Master::SkillUpgradeData skill;
    if (rune.SkillType == 2 && tables.GetPassiveUpgradeData(rune.UniqueSkill, rune.SkillLevel, passive))
        return OstravinsSystemUtil::GetPassiveDesc(tables, passive);
    if (rune.SkillType == 1 && tables.GetSkillUpgradeData(rune.UniqueSkill, rune.SkillLevel, skill))
        return OstravinsSystemUtil::GetSkillDesc(tables, skill);
    return "";
}

/// The key under which sprite tables know a thing; "" if it has none.
std::string IconKey(const TableContainer& tables, IconCategory category, std::uint32_t id) {
    switch (category) {
        case IconCategory::Gold: return "kx_common_icon_coin";
        case IconCategory::Gem: return "kx_common_icon_crystal";
        case IconCategory::Orb: return "kx_common_icon_orb";
        case IconCategory::SkillPoint: return "kx_common_icon_sp";
        case IconCategory::Recipe: return "kx_common_icon_item_800140";
        case IconCategory::ActiveSkill: {
            Master::SkillUpgradeData row;
            return tables.GetSkillUpgradeData(id, 1, row) ? row.IconImageNameValue(tables.SkillUpgradeAccessor()) : "";
        }
        case IconCategory::PassiveSkill: {
            Master::PassiveUpgradeData row;
            return tables.GetPassiveUpgradeData(id, 1, row)
                       ? row.IconImageNameValue(tables.PassiveUpgradeAccessor())
                       : "";
        }
        case IconCategory::SkillRune: {
            Master::SkillRuneList row;
            if (!tables.GetSkillRune(id, row) || row.SkillType < 1 || row.SkillType > 2) return "";
            return IconKey(
                tables, row.SkillType == 2 ? IconCategory::PassiveSkill : IconCategory::ActiveSkill, row.UniqueSkill);
        }
        case IconCategory::Weapon:
        case IconCategory::Armor:
        case IconCategory::Accessory: {
            Master::EquipList row;
            return tables.GetEquipment(id, row) ? row.UiIconValue(tables.EquipmentAccessor()) : "";
        }
        case IconCategory::MaterialItem:
        case IconCategory::ConsumptionItem:
        case IconCategory::SpecialItem: {
            Master::ItemList row;
            return tables.GetItemList(id, row) ? row.ThumbnailValue(tables.ItemListAccessor()) : "";
        }
        default: return "";
    }
}

}  // namespace

DataCategory OstravinsSystemUtil::ConvertToDataFromReward(RewardCategory category) { return Convert(category).data; }
IconCategory OstravinsSystemUtil::ConvertToIconFromReward(RewardCategory category) { return Convert(category).icon; }
HomeIcon OstravinsSystemUtil::ConvertToHomeIconFromReward(RewardCategory category) { return Convert(category).home; }

std::uint32_t OstravinsSystemUtil::GetDataNameID(const TableContainer& tables, DataCategory category,
                                                 std::uint32_t id) {
    Master::SkillRuneList rune;
    if (category == DataCategory::SkillRune) return tables.GetSkillRune(id, rune) ? rune.NameMsgID : 0;
    return FromRow(tables, category, id, [](const auto& row) { return row.NameMsgId; });
}

std::uint32_t OstravinsSystemUtil::GetDataDescID(const TableContainer& tables, DataCategory category,
                                                 std::uint32_t id) {
    return FromRow(tables, category, id, [](const auto& row) { return row.DescMsgId; });
}

std::string OstravinsSystemUtil::GetDataName(const TableContainer& tables, DataCategory category, std::uint32_t id,
                                             MsgAttribute attribute) {
    const auto text = [&]() -> std::string {
        switch (category) {
            case DataCategory::Weapon:
            case DataCategory::Armor:
            case DataCategory::Accessory: return Text(tables.EquipmentNameAccessor(), id);
            case DataCategory::Skill: return Text(tables.SkillNameAccessor(), id);
            case DataCategory::Passive: return Text(tables.PassiveNameAccessor(), id);
            case DataCategory::SkillRune: return Text(tables.RuneNameAccessor(), id);
            case DataCategory::Item: return Text(tables.ItemListNameAccessor(), id);
            case DataCategory::Recipe: return Text(tables.RecipeNameAccessor(), id);
            case DataCategory::Enemy: return Text(tables.EnemyNameAccessor(), id);
            case DataCategory::Job: return Text(tables.JobNameAccessor(), id);
            case DataCategory::ClanSkill: return Text(tables.ClanSkillNameAccessor(), id);
            case DataCategory::Gold: return MessageText("Msg_Public_10001100");
            case DataCategory::Crystal: return MessageText("Msg_Public_10001000");
            case DataCategory::Orb: return engine::Translated("オーブ");
        }
        return "";
    };
    return Attibute(text(), attribute, 0);
}

std::string OstravinsSystemUtil::GetDataDesc(const TableContainer& tables, DataCategory category, std::uint32_t id) {
    switch (category) {
        case DataCategory::Weapon:
        case DataCategory::Armor:
        case DataCategory::Accessory: return Text(tables.EquipmentDescAccessor(), id);
        case DataCategory::Skill: return Text(tables.SkillDescAccessor(), id);
        case DataCategory::Passive: return Text(tables.PassiveDescAccessor(), id);
        case DataCategory::SkillRune: return GetRuneDesc(tables, id);
        case DataCategory::Item: return Text(tables.ItemListDescAccessor(), id);
        case DataCategory::Recipe: return Text(tables.RecipeDescAccessor(), id);
        case DataCategory::Enemy: return Text(tables.EnemyDescAccessor(), id);
        case DataCategory::Job: return Text(tables.JobDescAccessor(), id);
        case DataCategory::ClanSkill: return Text(tables.ClanSkillDescAccessor(), id);
        default: return "";
    }
}

std::string OstravinsSystemUtil::Attibute(std::string_view message, MsgAttribute attribute, int limitLength) {
    const int bits = static_cast<int>(attribute);
    std::string text(message);
    if (bits & static_cast<int>(MsgAttribute::Indent)) {
        std::erase(text, '\n');
        return text;
    }
    const std::u16string units = engine::ToUtf16(message);
    const std::size_t limit = static_cast<std::size_t>(std::max(limitLength, 0));
    if (!(bits & static_cast<int>(MsgAttribute::NewLine)) || limit == 0 || units.size() <= limit) return text;
    std::u16string lines;
    std::size_t at = 0;
    while (at + limit < units.size()) {
        const std::u16string_view window = std::u16string_view(units).substr(at, limit);
        const std::size_t end = window.find(u'\n');
        lines += window.substr(0, end == window.npos ? limit : end);
        lines += u'\n';
        at += end == window.npos ? limit : end + 1;
    }
    return engine::ToUtf8(lines + units.substr(at));
}

std::vector<std::uint32_t> OstravinsSystemUtil::GetItemSetCategory(const TableContainer& tables,
                                                                   const Master::ItemSetData& itemSet) {
    return itemSet.CategoryValue(tables.ItemSetDataAccessor());
}
std::vector<std::uint32_t> OstravinsSystemUtil::GetItemSetID(const TableContainer& tables,
                                                             const Master::ItemSetData& itemSet) {
    return itemSet.ItemIdValue(tables.ItemSetDataAccessor());
}
std::vector<std::uint32_t> OstravinsSystemUtil::GetItemSetQuantity(const TableContainer& tables,
                                                                   const Master::ItemSetData& itemSet) {
    return itemSet.ItemQuantityValue(tables.ItemSetDataAccessor());
}
std::uint32_t OstravinsSystemUtil::GetItemSetCount(const TableContainer& tables, const Master::ItemSetData& itemSet) {
    const auto counts = GetItemSetQuantity(tables, itemSet);
    // One without a name of its own is called after its first thing.
    return counts.size() == 1 || (itemSet.NameMsgId == 0 && !counts.empty()) ? counts[0] : 1;
}
std::vector<std::uint8_t> OstravinsSystemUtil::GetItemSetCoLv(const TableContainer& tables,
                                                              const Master::ItemSetData& itemSet) {
    return itemSet.CompositeLVValue(tables.ItemSetDataAccessor());
}
std::vector<std::uint8_t> OstravinsSystemUtil::GetItemSetELv(const TableContainer& tables,
                                                             const Master::ItemSetData& itemSet) {
    return itemSet.UpgradeLVValue(tables.ItemSetDataAccessor());
}
std::vector<std::uint8_t> OstravinsSystemUtil::GetItemSetSyLv(const TableContainer& tables,
                                                              const Master::ItemSetData& itemSet) {
    return itemSet.SynthesisLVValue(tables.ItemSetDataAccessor());
}

std::string OstravinsSystemUtil::GetItemSetName(const TableContainer& tables, const Master::ItemSetData& itemSet,
                                                MsgAttribute attribute) {
    if (itemSet.NameMsgId != 0) return Attibute(Text(tables.ItemSetNameAccessor(), itemSet.NameMsgId), attribute, 0);
    const auto categories = GetItemSetCategory(tables, itemSet), ids = GetItemSetID(tables, itemSet);
    if (categories.empty() || ids.empty()) return "";
    const DataCategory category = ConvertToDataFromReward(static_cast<RewardCategory>(categories[0]));
    return GetDataName(tables, category, GetDataNameID(tables, category, ids[0]), attribute);
}

MsgAttribute OstravinsSystemUtil::GetNameAttribute(RewardCategory category) {
    const bool isItem = category == RewardCategory::Material || category == RewardCategory::ConsumableItem ||
                        category == RewardCategory::SkillRune || category == RewardCategory::Special;
    return isItem ? MsgAttribute::Indent : MsgAttribute::None;
}

std::string OstravinsSystemUtil::GetItemSetName(const TableContainer& tables, const Master::ItemSetData& itemSet) {
    const auto categories = GetItemSetCategory(tables, itemSet);
    return GetItemSetName(
        tables, itemSet,
        categories.empty() ? MsgAttribute::None : GetNameAttribute(static_cast<RewardCategory>(categories.front())));
}

std::string OstravinsSystemUtil::GetItemSetDesc(const TableContainer& tables, const Master::ItemSetData& itemSet) {
    if (itemSet.DescMsgId != 0) return Text(tables.ItemSetDescAccessor(), itemSet.DescMsgId);
    const auto categories = GetItemSetCategory(tables, itemSet), ids = GetItemSetID(tables, itemSet);
    if (categories.empty() || ids.empty()) return "";
    const DataCategory category = ConvertToDataFromReward(static_cast<RewardCategory>(categories[0]));
    return GetDataDesc(
        tables, category, category == DataCategory::SkillRune ? ids[0] : GetDataDescID(tables, category, ids[0]));
}

std::vector<HomeShopPack_PackData> OstravinsSystemUtil::GetItemSetPackData(const TableContainer& tables,
                                                                           const Master::ItemSetData& itemSet) {
    const auto categories = GetItemSetCategory(tables, itemSet), ids = GetItemSetID(tables, itemSet),
               counts = GetItemSetQuantity(tables, itemSet);
    const auto coLv = GetItemSetCoLv(tables, itemSet), syLv = GetItemSetSyLv(tables, itemSet),
               eLv = GetItemSetELv(tables, itemSet);
    std::vector<HomeShopPack_PackData> things(std::min({categories.size(), ids.size(), counts.size()}));
    for (std::size_t i = 0; i < things.size(); ++i) {
        HomeShopPack_PackData& thing = things[i];
        thing.Category = static_cast<RewardCategory>(categories[i]);
        thing.ID = ids[i];
        thing.Quantity = counts[i];
        if (i < std::min({coLv.size(), syLv.size(), eLv.size()}))
            thing.coLv = coLv[i], thing.syLv = std::max<std::uint32_t>(syLv[i], 1), thing.eLv = eLv[i];
    }
    return things;
}

std::string OstravinsSystemUtil::GetMaterialItemSourceInfo(const TableContainer& tables, std::uint32_t materialItemId) {
    const auto& sheet = tables.CollectionMaterialListAccessor();
    Master::CollectionMaterialList row;
    for (int i = 0; sheet && sheet->GetRow(i, row); ++i) {
        if (row.CollectionTargetId != materialItemId) continue;
        return GetSourceInfo(tables, row.SourceTypeValue(sheet), row.SourceMessageIdValue(sheet));
    }
    return "";
}

std::string OstravinsSystemUtil::GetSourceInfo(const TableContainer& tables, std::span<const std::uint8_t> types,
                                               std::span<const std::uint32_t> ids) {
    if (types.size() != ids.size()) return "";  // nobody knows which belong together
    std::string lines;
    for (std::size_t i = 0; i < types.size(); ++i) {
        const std::string line =
            types[i] == 0   ? GameMessageUtil::GetMessage(ids[i])
            : types[i] == 1 ? Text(tables.EnemyNameAccessor(), ids[i])
            : types[i] == 2 ? Text(tables.MapNameAccessor(), ids[i])
                            : "";
        if (!line.empty()) lines += line + "\n";
    }
    return lines;
}

void OstravinsSystemUtil::GetIcon(const TableContainer& tables, const SpriteTable& sprites, IconCategory category,
                                  std::uint32_t id, SpritePtr& sprite, MaterialPtr& material) {
    sprite = nullptr;
    material = nullptr;
    const std::string key = IconKey(tables, category, id);
    if (sprites && !key.empty()) sprites->GetSpriteAndMaterial(key, sprite, material);
}

void OstravinsSystemUtil::GetIcon(const SceneHome* home, IconCategory category, std::uint32_t id, SpritePtr& sprite,
                                  MaterialPtr& material) {
    GetIcon(*HomeShare::Tables(), HomeShare::Icons(*home, category), category, id, sprite, material);
}

void OstravinsSystemUtil::GetIcon(const BattleResultRewardPanel& panel, IconCategory category, std::uint32_t id,
                                  SpritePtr& sprite, MaterialPtr& material) {
    GetIcon(*panel.TableContainer(), panel.GetSpriteScriptableObject(category), category, id, sprite, material);
}

}  // namespace Ostravins
