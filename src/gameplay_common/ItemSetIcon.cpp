#include "gameplay_common/ItemSetIcon.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"

// Screens ask for it in both spellings.
REGISTER_TEMPLATE("UI/Item/ItemSetIcon", itemSetIcon)
REGISTER_TEMPLATE("UI/Item/itemSetIcon", itemSetIcon)

using namespace Ostravins;

void itemSetIcon::SetIcon(const SceneHome* home, const Master::ItemSetData& itemSet) {
    const TableContainer& tables = *HomeShare::Tables();
    const std::vector<std::uint32_t> categories = OstravinsSystemUtil::GetItemSetCategory(tables, itemSet);
    const std::vector<std::uint32_t> ids = OstravinsSystemUtil::GetItemSetID(tables, itemSet);
    const auto category = static_cast<RewardCategory>(categories.empty() ? 0 : categories[0]);
    const std::uint32_t id = ids.empty() ? 0 : ids[0];
    Picture picture;
    if (Fill(tables, HomeShare::Icons(*home, HomeShare::IconType::EquipType), id, category, 1)) {
        num = OstravinsSystemUtil::GetItemSetCount(tables, itemSet);
        // Elsewhere orbs count as items, which have no picture of them.
        const IconCategory look =
            category == RewardCategory::Orb ? IconCategory::Orb
                                            : OstravinsSystemUtil::ConvertToIconFromReward(category);
        // All recipes look alike here.
        OstravinsSystemUtil::GetIcon(
            home, look, category == RewardCategory::Recipe ? 0 : id, picture.sprite, picture.material);
    }
    Show(picture, category == RewardCategory::SkillRune);
}

void itemSetIcon::SetIcon(const TableContainer& tableContainer, const SpriteTable& itemSprite,
                          const SpriteTable& equipTypeSprite, std::uint32_t id, RewardCategory category,
                          std::uint32_t syLv) {
    Picture picture;
    const bool isKnown = Fill(tableContainer, equipTypeSprite, id, category, syLv);
    if (category == RewardCategory::Orb) SetBgAndFrame(0);  // these tables have no orbs
    else if (isKnown)
        OstravinsSystemUtil::GetIcon(tableContainer, itemSprite, OstravinsSystemUtil::ConvertToIconFromReward(category),
                                     id, picture.sprite, picture.material);
    Show(picture, category == RewardCategory::SkillRune);
}

void itemSetIcon::SetItemIcon(const SceneHome* home, std::uint32_t id, RewardCategory category, std::uint32_t syLv) {
    SetIcon(*HomeShare::Tables(), HomeShare::Icons(*home, OstravinsSystemUtil::ConvertToHomeIconFromReward(category)),
            HomeShare::Icons(*home, HomeShare::IconType::EquipType), id, category, syLv);
}

bool itemSetIcon::Fill(const TableContainer& container, const SpriteTable& equipTypeSprite, std::uint32_t id,
                       RewardCategory category, std::uint32_t syLv) {
    runeFrame->Object()->SetActive(category == RewardCategory::SkillRune);
    if (equipTypeIcon) equipTypeIcon->Object()->SetActive(false);
    itemTypeIcon->Object()->SetActive(false);
    const auto look = [this](Category entry) { return SetBgAndFrame(static_cast<int>(entry)), true; };
    switch (category) {
        case RewardCategory::Weapon:
        case RewardCategory::Armor:
        case RewardCategory::Accessory: {
            Master::EquipList row{};
            const bool isKnown = container.GetEquipment(id, row);
            if (isKnown) SetEquipTypeIcon(id, syLv, static_cast<EquipmentType>(row.EquipType), equipTypeSprite);
            return look(static_cast<Category>(isKnown ? row.Rarity - 1 : 0));
        }
        case RewardCategory::Material: {
            const std::uint8_t type = GetMaterialType(container, id);
            SetItemTypeIcon(category, type);
            return look(static_cast<Category>(GetMaterialTypeiconIndex(type)));
        }
        case RewardCategory::ConsumableItem: SetItemTypeIcon(category, 0); return look(Category::BattleItem);
        case RewardCategory::SkillRune: return look(Category::Rune);
        case RewardCategory::Recipe:
        case RewardCategory::Special: return look(Category::SpecialItem);
        case RewardCategory::Gold:
        case RewardCategory::Orb: return look(Category::Gold);
        case RewardCategory::FreeCrystal: return look(Category::Gem);
        case RewardCategory::SkillPoint: return look(Category::SP);
        default: return look(Category::EquipN), false;
    }
}

void itemSetIcon::Show(const Picture& picture, bool isRune) {
    SetIconScale(isRune);
    if (!picture.sprite) {
        icon->SetImageSprite(0);
        icon->Image()->material = nullptr;
        return;
    }
    icon->SetImageSpriteAndMaterial(picture.sprite, picture.material);
}

void itemSetIcon::SetEquipIcon(const SceneHome* home, std::uint32_t id, std::uint32_t syLV, RewardCategory category) {
    runeFrame->Object()->SetActive(false);
    itemTypeIcon->Object()->SetActive(false);
    Master::EquipList row{};
    const bool isKnown = HomeShare::Tables()->GetEquipment(id, row);
    SetBgAndFrame(isKnown ? row.Rarity - 1 : 0);
    SetEquipTypeIcon(
        id, syLV, static_cast<EquipmentType>(row.EquipType), HomeShare::Icons(*home, HomeShare::IconType::EquipType));
    Picture picture;
    if (category == RewardCategory::Weapon || category == RewardCategory::Armor ||
        category == RewardCategory::Accessory)
        OstravinsSystemUtil::GetIcon(
            home, OstravinsSystemUtil::ConvertToIconFromReward(category), id, picture.sprite, picture.material);
    Show(picture, false);
}

void itemSetIcon::SetIcon(const itemSetIcon& item) {
    const auto copyPlace = [](engine::SceneObject& to, const engine::SceneObject& from) {
        to.SetLocalPosition(from.LocalPosition());
        to.SetActive(from.IsActiveSelf());
    };
    iconBg->SetImageSprite(item.iconBg->Image()->GetSprite());
    iconFrame->SetImageSprite(item.iconFrame->Image()->GetSprite());
    itemTypeIcon->SetImageSprite(item.TypeIconIndex());
    copyPlace(*itemTypeIcon->Object(), *item.itemTypeIcon->Object());
    if (equipTypeIcon && item.equipTypeIcon) {
        equipTypeIcon->SetSprite(item.equipTypeIcon->GetSprite());
        equipTypeIcon->material = item.equipTypeIcon->material;
        equipTypeIcon->SetNativeSize();
        copyPlace(*equipTypeIcon->Object(), *item.equipTypeIcon->Object());
    } else if (equipTypeIcon) {
        equipTypeIcon->Object()->SetActive(false);
    }
    icon->Object()->SetLocalScale(item.icon->Object()->LocalScale());
    icon->SetImageSpriteAndMaterial(item.icon->Image()->GetSprite(), item.icon->Image()->material);
}

void itemSetIcon::SetActiveFrame(bool isActive) {
    iconBg->Image()->SetEnabled(isActive);
    iconFrame->Object()->SetActive(isActive);
}

void itemSetIcon::SetBgAndFrame(int index) {
    iconBg->SetImageSprite(index);
    iconFrame->SetImageSprite(index);
}

void itemSetIcon::SetIconScale(bool isRune) { icon->Object()->SetLocalScale(isRune ? iconRuneScale : iconScale); }

void itemSetIcon::SetEquipTypeIcon(std::uint32_t id, std::uint32_t syLv, EquipmentType type,
                                   const SpriteTable& spriteObj) {
    if (!equipTypeIcon) return;
    Picture mark;
    OstravinsSystemUtil::GetEquipTypeIcon(id, syLv, spriteObj, mark.sprite, mark.material);
    equipTypeIcon->Object()->SetActive(true);
    equipTypeIcon->SetSprite(mark.sprite);
    equipTypeIcon->material = mark.material;
    equipTypeIcon->SetNativeSize();
    equipTypeIcon->Object()->SetLocalPosition(OstravinsSystemUtil::RepositionEquipTypeIcon(type));
}

void itemSetIcon::SetItemTypeIcon(RewardCategory, std::uint8_t type) {
    SetTypeIconIndex(type);
    itemTypeIcon->SetImageSprite(type);
    itemTypeIcon->Object()->SetLocalScale(engine::Vec3(OstravinsSystemUtil::ItemTypeIconScale(type)));
    itemTypeIcon->Object()->SetLocalPosition(OstravinsSystemUtil::ItemTypeIconPosition(type));
    itemTypeIcon->Object()->SetActive(true);
}

std::uint8_t itemSetIcon::GetMaterialType(const TableContainer& container, std::uint32_t id) {
    Master::ItemList row{};
    container.GetItemList(id, row);
    return row.Type;
}

int itemSetIcon::GetMaterialTypeiconIndex(std::uint8_t type) {
    static constexpr Category entries[] = {
        Category::Mat, Category::CompoundItem, Category::StrengItem, Category::SaleItem};
    return static_cast<int>(type < std::size(entries) ? entries[type] : Category::Mat);
}
