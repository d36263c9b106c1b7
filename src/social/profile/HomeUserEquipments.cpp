#include "social/profile/HomeUserEquipments.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/SkillRuneSlotManager.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "social/profile/UserSlot.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(HomeUserEquipmentParts)
REGISTER_COMPONENT(HomeUserEquipments)

using namespace Ostravins;

// --- one part

void HomeUserEquipmentParts::Init(EquipParts parts, const engine::Template& runeSlots) {
    partsName->SetText(OstravinsSystemUtil::GetEquipPartsName(parts, false));
    // Hand, head, body and accessory; the left hand is the right one's picture turned round.
    partsIcon->SetImageSprite(std::clamp(static_cast<int>(parts) - 1, 0, 3));
    partsIcon->Object()->SetLocalScale({parts == EquipParts::LeftHand ? -1 : 1, 1, 1});
    CreateRuneSlot(runeSlots);
}

void HomeUserEquipmentParts::CreateRuneSlot(const engine::Template& runeSlots) {
    if (!sruneMng) sruneMng = runeSlots.Make<SkillRuneSlotManager>(runeSlotRoot);
}

void HomeUserEquipmentParts::SetExtraUI(const std::string& text, bool isLock) {
    levelCapLock->Object()->SetActive(isLock);
    partsNotUseName->SetText(text);
    notUseRoot->SetActive(true);
    useRoot->SetActive(false);
    bg->SetImageSprite(1);
}

void HomeUserEquipmentParts::SetEmpty() { SetExtraUI(MessageText("Msg_MyRoom_10012900")); }
void HomeUserEquipmentParts::SetTwoHandNotUse() { SetExtraUI(MessageText("Msg_MyRoom_10012700")); }
void HomeUserEquipmentParts::SetEquipLockUI(int openLevel) {
    SetExtraUI(MessageText("Msg_MyRoom_10012800", openLevel), true);
}

void HomeUserEquipmentParts::SetEquipment(const UserSlot& worn, const Runes& runes, const TableContainer& tables,
                                          const SpriteTable& icons, bool isLevelActive) {
    Master::EquipList row{};
    if (worn.iID == 0 || !tables.GetEquipment(worn.iID, row)) return SetEmpty();
    notUseRoot->SetActive(false);
    useRoot->SetActive(true);
    bg->SetImageSprite(0);
    const auto group = static_cast<EquipGroup>(row.EquipGroup);
    const DataCategory category =
        group == EquipGroup::Weapon  ? DataCategory::Weapon
        : group == EquipGroup::Armor ? DataCategory::Armor
                                     : DataCategory::Accessory;
    const std::string name = OstravinsSystemUtil::GetDataName(tables, category, row.NameMsgId, MsgAttribute::None);
    const bool hasLevels = isLevelActive && group != EquipGroup::Accessory;
    equipName->SetText(hasLevels && worn.eLV > 1 ? MessageText("Msg_Guild_10029900", name, worn.eLV) : name);
    EquipRarityDefineMng rules;
    rules.Init(tables, row.Rarity);
    const bool isMax = hasLevels && worn.coLV == rules.GetCompositeMaxLevel(worn.syLV);
    levelText->SetText(MessageText("Msg_Public_10012000"));
    levelValue->SetText(std::to_string(worn.coLV));
    for (const auto& part : {levelText, levelValue}) part->Object()->SetActive(hasLevels && !isMax);
    maxImage->Object()->SetActive(isMax);
    OstravinsSystemUtil::GetEquipTypeIcon(worn.iID, worn.syLV, icons, equipTypeIcon->sprite, equipTypeIcon->material);
    std::vector<std::int32_t> status;
    for (const std::uint32_t rune : runes) status.push_back(rune != 0 ? 1 : 0);
    sruneMng->Setup(
        worn.syLV, OstravinsSystemUtil::GetEquipSruneReleaseLevels(tables, row.Id, row.EquipGroup, row.Rarity), status,
        false);
}

// --- all of them

void HomeUserEquipments::Init(const engine::Template& runeSlots) {
    for (std::size_t i = 0; i < equipmentParamaters.size(); ++i)
        equipmentParamaters[i]->Init(static_cast<EquipParts>(i), runeSlots);
}

void HomeUserEquipments::SetActiveRuneSlotAll(bool isActive) {
    for (const auto& part : equipmentParamaters) part->SetActiveRuneSlot(isActive);
}

void HomeUserEquipments::SetEquipment(const WebApi::Container::UserData& user, const TableContainer& tables,
                                      const HomeUserEquipmentParts::SpriteTable& icons, bool isLevelActive) {
    constexpr std::uint8_t twoHanded = 2;
    Master::EquipList right{};
    const bool hasBothHandsFull =
        tables.GetEquipment(UserSlot(user.slot1).iID, right) && right.EquipCategory == twoHanded;
    Master::JobList job{};
    std::vector<std::uint8_t> openLevels;
    if (tables.GetJobList(user.jID, job)) openLevels = job.AccessorySlotOpenLevelValue(tables.JobAccessor());

    const HomeUserEquipmentParts::Runes noRunes{};
    const struct {
        const engine::List<std::uint32_t>& slot;
        const HomeUserEquipmentParts::Runes& runes;
    } worn[] = {
        {user.slot1, user.srunes1}, {user.slot2, user.srunes2}, {user.slot3, user.srunes3}, {user.slot4, user.srunes4},
        {user.ac1, noRunes},        {user.ac2, noRunes},        {user.ac3, noRunes}};
    constexpr std::size_t leftHand = 1, firstAccessory = 4;
    for (std::size_t i = 0; i < std::min(std::size(worn), equipmentParamaters.size()); ++i) {
        HomeUserEquipmentParts& part = *equipmentParamaters[i];
        const std::size_t accessory = i - firstAccessory;
        if (i == leftHand && hasBothHandsFull) part.SetTwoHandNotUse();
        else if (i >= firstAccessory && !worn[i].slot.IsAbsent() && accessory < openLevels.size() &&
                 user.jLV < openLevels[accessory])
            part.SetEquipLockUI(openLevels[accessory]);
        else part.SetEquipment(UserSlot(worn[i].slot), worn[i].runes, tables, icons, isLevelActive);
    }
}
