// What a tap on a piece does in each use of the list, and what is chosen in it.

#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipCompositeData.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelect.h"
#include "home/blacksmith/list/SubEquipSelectMenu.h"
#include "home/blacksmith/materials/SmithMaterials.h"
#include "home/blacksmith/parts/HomeChangeEquipmentPopup.h"
#include "home/myroom/SubEquipManager.h"
#include "home/myroom/shared/Numbered.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/UIControllerBase.h"
#include "ui/UIScrollRectEx.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Equipment.h"

using Ostravins::OstravinsSystemUtil, Ostravins::Database::ClientDatabase;
namespace Master = Ostravins::Master;
namespace Container = Ostravins::WebApi::Container;

void HomeBlacksmithEquipSelect::SelectEquip(const Equipment& equipment, EquipmentListItem* cell) {
    switch (BsType()) {
        case EquipFuncType::Composite:
        case EquipFuncType::Powerup:
        case EquipFuncType::Awake: return ToSmith(equipment);
        case EquipFuncType::Sell: return SelectSellEquip(equipment, cell);
        case EquipFuncType::Detail: return ToEquipDetail(equipment);
        case EquipFuncType::SubEquipSelect: return ReplaceSubEquip(equipment);
        case EquipFuncType::SubEquipSelectAll: return SelectSubEquip(cell);
        case EquipFuncType::ChangeEquip: return ChangeEquip(equipment);
    }
}

void HomeBlacksmithEquipSelect::ToSmith(const Equipment& equipment) {
    const EquipmentLook& look = LookOf(equipment);
    if (!look.isKnown) return;
    const Ostravins::EquipRarityDefineMng& rules = look.rules;
    SaveEquipGroupToggleScrollPos();
    if (BsType() == EquipFuncType::Composite && equipment.coLV < rules.GetCompositeMaxLevel(equipment.syLV))
        home->ToBlacksmithEquipComposite(std::make_shared<Ostravins::EquipCompositeData>(equipment));
    if (BsType() == EquipFuncType::Powerup && equipment.eLV < rules.GetUpgradeMaxLevel(equipment.syLV))
        home->ToBlacksmithEquipPowerup(equipment, equipGroup);
    if (BsType() == EquipFuncType::Awake && look.row.AttributeFlag != 1 && equipment.syLV < rules.SynthesisLvMax())
        home->ToBlacksmithEquipAwake(equipment, nullptr, nullptr);
}

void HomeBlacksmithEquipSelect::ToEquipDetail(const Equipment& equipment) {
    if (equipment.iID == 0 || CommonUI::Instance()->ButtonFocusGuide()->Object()->IsActive()) return;
    home->ToEquipDetail(equipment, true, true);
    equipmentDetailId = equipment.eAid;
    if (BsType() == EquipFuncType::Sell) {
        sellMenu->CloseFooter();
        CloseSellPopup();
    }
    SaveEquipGroupToggleScrollPos();
    SaveEquipTypeToggleScrollPos();
}

// --- are there materials for the next step?

void HomeBlacksmithEquipSelect::ReadMaterials() {
    if (std::exchange(materials.isRead, true)) return;
    const auto* account = ClientDatabase::MyAccount();
    account->GetMaterialItems(materials.materialItems);
    account->GetSpecialItems(materials.specialItemList);
    for (const Equipment& piece : baseEquipList) {
        if (IsFitted(piece.eAid)) continue;
        ++materials.freePieces[piece.iID];
        Master::EquipList row;
        const TableContainer& tables = *home->TableContainer();
        if (!piece.IsLock() && tables.GetEquipment(piece.iID, row) && row.AttributeFlag != 1 &&
            row.EquipGroup < materials.fusible.size() && CanSpare(tables, {piece.eAid}))
            materials.fusible[row.EquipGroup].insert(piece.iID);
    }
}

void HomeBlacksmithEquipSelect::CheckMaterialShortage(const Equipment& equipment, EquipmentListItem* cell) {
    const bool isComposite = BsType() == EquipFuncType::Composite;
    ReadMaterials();
    const auto [found, isNew] = shortageDataList.try_emplace(equipment.eAid);
    Master::EquipList row;
    if (isNew) found->second = home->TableContainer()->GetEquipment(equipment.iID, row) && IsShort(equipment, row);
    cell->SetMaterialShortage(found->second, !isComposite);
    cell->SetIsPushAct(!(found->second && isComposite));  // the others can be looked at all the same
}

bool HomeBlacksmithEquipSelect::IsShort(const Equipment& equipment, const Master::EquipList& row) const {
    switch (BsType()) {
        case EquipFuncType::Composite: return IsCompositeShort(equipment, row.EquipGroup);
        case EquipFuncType::Powerup: return IsPowerupShort(equipment);
        case EquipFuncType::Awake: return IsAwakeShort(equipment, row.Rarity);
        default: return false;
    }
}

bool HomeBlacksmithEquipSelect::IsAwakeShort(const Equipment& equipment, std::uint8_t rarity) const {
    const TableContainer& tables = *home->TableContainer();
    Master::EquipSynthesisMaterial step;
    if (!tables.GetEquipmentSynthesisData(equipment.iID, equipment.syLV + 1, step)) return false;
    const auto free = materials.freePieces.find(equipment.iID);
    std::uint64_t count = free == materials.freePieces.end() ? 0 : free->second;
    if (count > 0 && !IsFitted(equipment.eAid)) --count;  // itself
    for (const Container::Item& item : materials.specialItemList)
        if (Master::EquipCompositeAwakenStone stone;
            tables.GetEquipCompositeAwakenStone(item.iID, stone) && stone.AwakenTargetFlag >> ((rarity - 1) & 31) & 1)
            count += item.num;
    return count < step.RequireQuantity;
}

bool HomeBlacksmithEquipSelect::IsPowerupShort(const Equipment& equipment) const {
    const TableContainer& tables = *home->TableContainer();
    Master::EquipUpgradeMaterial step;
    if (materials.materialItems.IsAbsent() || !tables.GetEquipmentUpgradeData(equipment.iID, equipment.eLV + 1, step))
        return false;
    const auto ids = step.UpgradeMaterialItemIdValue(tables.EquipmentUpgradeAccessor());
    const auto counts = step.UpgradeMaterialItemNumberValue(tables.EquipmentUpgradeAccessor());
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const auto owned = std::ranges::find(materials.materialItems, ids[i], &Container::Item::iID);
        if (owned == materials.materialItems.end() || owned->num < (i < counts.size() ? counts[i] : 0)) return true;
    }
    return false;
}

bool HomeBlacksmithEquipSelect::IsCompositeShort(const Equipment& equipment, std::uint8_t group) const {
    if (group >= materials.fusible.size()) return true;
    const auto& kinds = materials.fusible[group];
    if (kinds.size() > kinds.count(equipment.iID)) return false;  // another kind of the same group
    for (const std::uint32_t id : OstravinsSystemUtil::GetUseAbrasiveIDs(*home->TableContainer(), equipment.iID)) {
        const auto owned = std::ranges::find(materials.specialItemList, id, &Container::Item::iID);
        if (owned != materials.specialItemList.end() && owned->num > 0) return false;
    }
    return true;
}

// --- selling

void HomeBlacksmithEquipSelect::EnterSell() {
    SetBsType(EquipFuncType::Sell);
    SetTitle();
    ScrollPosFormat();
    sellMenu->OpenFooter();
    sellButton->Object()->SetActive(false);
    SetList(equipType);
}

void HomeBlacksmithEquipSelect::LeaveSell() {
    SetBsType(EquipFuncType::Detail);
    SetTitle();
    ScrollPosFormat();
    sellMenu->CloseFooter();
    sellButton->Object()->SetActive(true);
    SellReset();
    SetList(equipType);
}

/// Not a job's last weapon or clothes, besides what is chosen.
bool HomeBlacksmithEquipSelect::CanSell(const Equipment& equipment) const {
    std::vector<std::int64_t> ids{equipment.eAid};
    for (const SellEquipment& one : sellEquips) ids.push_back(one.equip.eAid);
    return CanSpare(*home->TableContainer(), std::move(ids));
}

std::uint32_t HomeBlacksmithEquipSelect::PriceOf(const Equipment& equipment) const {
    Master::EquipList row;
    home->TableContainer()->GetEquipment(equipment.iID, row);
    return (equipment.syNum + 1) * row.SellPriceBase;
}

void HomeBlacksmithEquipSelect::SelectSellEquip(const Equipment& equipment, EquipmentListItem* cell) {
    const TableContainer& tables = *home->TableContainer();
    Master::EquipUpgradeMaterial level;
    Master::EquipList row;
    if (!tables.GetEquipmentUpgradeData(equipment.iID, equipment.eLV, level) ||
        !tables.GetEquipment(equipment.iID, row) || cell->IsEquip() || equipment.IsLock() || cell->IsNotSellRarity())
        return;
    const auto isSame = [&](const SellEquipment& one) { return one.equip.eAid == equipment.eAid; };
    if (!ToggleNumbered(sellEquips, {equipment}, isSame, OstravinsSystemUtil::SellEquipmentMaxNum)) return;
    EachCell([](EquipmentListItem& other) { other.Refresh(); });
    ShowSellTotal();
}

void HomeBlacksmithEquipSelect::ShowSellTotal() {
    std::uint32_t total = 0;
    for (const SellEquipment& one : sellEquips) total += PriceOf(one.equip);
    sellMenu->ShowChoice(sellEquips, total);
}

void HomeBlacksmithEquipSelect::SetSellSelectEquip(const Equipment& equipment, EquipmentListItem* cell) {
    for (const SellEquipment& one : sellEquips)
        if (one.equip.eAid == equipment.eAid) cell->SetSelectSell(one.index);
}

void HomeBlacksmithEquipSelect::SellReset() {
    sellEquips.clear();
    EachCell([](EquipmentListItem& cell) { cell.Refresh(); });
    ShowSellTotal();
}

void HomeBlacksmithEquipSelect::CloseSellPopup() {
    if (sellMenu && isPopup) sellMenu->ClosePopup(engine::Bind(this, [this] { isPopup = false; }));
}

void HomeBlacksmithEquipSelect::PopupDecisionAction() {
    std::vector<Warning> warnings;
    const auto warn = [&](Warning warning, auto is) {
        if (std::ranges::any_of(sellEquips, [&](const SellEquipment& one) { return is(one.equip); }))
            warnings.push_back(warning);
    };
    warn(Warning::Rarity, [this](const Equipment& piece) {
        constexpr int common = 3;
        Master::EquipList row;
        return home->TableContainer()->GetEquipment(piece.iID, row) && row.Rarity > common;
    });
    warn(Warning::Upgrade, [](const Equipment& piece) { return piece.eLV > 1 || piece.syLV > 1; });
    warn(Warning::Equipped, [this](const Equipment& piece) {
        return std::ranges::count(mainJobSubEquippedIds, piece.eAid) ||
               std::ranges::count(otherJobEquippedIds, piece.eAid) ||
               std::ranges::count(otherJobSubEquippedIds, piece.eAid);
    });
    SellExcutePopup(std::move(warnings));
}

void HomeBlacksmithEquipSelect::SellExcutePopup(std::vector<Warning> warnings) {
    static constexpr const char* texts[3][3] = {
        {"Msg_MyRoom_10007400", "Msg_MyRoom_10007500", "Msg_MyRoom_10020300"},
        {"Msg_MyRoom_10020700", "Msg_MyRoom_10020800", "Msg_MyRoom_10021100"},
        {"Msg_MyRoom_10020900", "Msg_MyRoom_10021000", "Msg_MyRoom_10019100"}};
    if (warnings.empty()) return Sell();
    const auto warning = static_cast<std::size_t>(warnings.front());
    warnings.erase(warnings.begin());
    const std::size_t group = equipGroup == EquipGroup::None ? 0 : static_cast<std::size_t>(equipGroup) - 1;
    SetReturnEnable(false);
    CommonUI::Instance()->SetFixedDialogRoot();  // above the window that lists them
    CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_MyRoom_10007100"), MessageText(texts[group][warning]), MessageText("Msg_Public_10000200"),
        engine::Bind(this,
                     [this, warnings] {
                         SetReturnEnable(true);
                         SellExcutePopup(warnings);
                     }),
        MessageText("Msg_Public_10000300"), engine::Bind(this, [this] { SetReturnEnable(true); }));
}

void HomeBlacksmithEquipSelect::SetReturnEnable(bool isEnable) {
    if (controller) controller->SetHeaderReturnEnable(isEnable);
}

void HomeBlacksmithEquipSelect::Sell() {
    using Answer = Ostravins::WebApi::Equipment::EquipmentSellResponse;
    if (sale.IsWaiting()) return;
    std::vector<std::int64_t> ids;
    for (const SellEquipment& one : sellEquips) ids.push_back(one.equip.eAid);
    sale.SendAndStore<Answer>(
        this, [&ids](auto received, auto failed) { Ostravins::WebApi::Equipment::Sell(ids, received, failed); },
        [this](const Answer* answer) {
            if (!answer) return;  // nothing was sold: the choice stays
            using Ostravins::GameSound;
            if (auto* sounds = GameSound::FindSoundPlayer(GameSound::PlayerType::Battle)) sounds->Request(sellSE);
            CloseSellPopup();
            SellReset();
            SaveEquipGroupToggleScrollPos();
            SaveEquipTypeToggleScrollPos();
            Init(home);
            InObjects(nullptr);
        });
}

// --- sub-equipment

void HomeBlacksmithEquipSelect::ReplaceSubEquip(const Equipment& equipment) {
    if (equipment.eAid > 0 && IsFitted(equipment.eAid)) return;
    ToggleReset();
    scrollReset = true;
    if (!subEquip->ReplaceSubEquip(equipment.eAid)) subEquip->ChangeSubEquip(equipment.eAid);
    home->ReturnUILevel();
}

void HomeBlacksmithEquipSelect::SelectSubEquip(EquipmentListItem* cell) {
    const std::int64_t eAid = cell->GetEquipment().eAid;
    if (IsFitted(eAid)) return;
    if (std::erase(selectEquipIds, eAid) > 0) {
        UpdateSubEquipSelect();
    } else {
        if (static_cast<int>(selectEquipIds.size()) >= subEquip->GetSubEquipAmount()) return;
        selectEquipIds.push_back(eAid);
        cell->SetSelectSubEquip(static_cast<int>(selectEquipIds.size()));
    }
    ShowSubEquipCount();
}

void HomeBlacksmithEquipSelect::UpdateSubEquipSelect() {
    EachCell([this](EquipmentListItem& cell) {
        cell.SetCanselMultiSelect();
        const auto found = std::ranges::find(selectEquipIds, cell.GetEquipment().eAid);
        if (found != selectEquipIds.end()) cell.SetSelectSubEquip(static_cast<int>(found - selectEquipIds.begin()) + 1);
    });
}

void HomeBlacksmithEquipSelect::ShowSubEquipCount() {
    subEquipSelectMenu->SetSelectCount(static_cast<int>(selectEquipIds.size()), subEquip->GetSubEquipAmount());
}

// --- what the player wears

void HomeBlacksmithEquipSelect::ChangeEquip(const Equipment& equipment) {
    if (equipment.eAid <= 0 || !IsFitted(equipment.eAid)) {
        const bool isSub = equipment.eAid > 0 && std::ranges::count(mainJobSubEquippedIds, equipment.eAid) > 0;
        changePopup->Setup(
            home, targetEquipData, equipment, isSub,
            engine::Bind(this, [this, equipment] { OnPushEquipChangeButton(equipment); }), engine::Bind(this, [this] {
                SetTitle();
                SetHeaderSortEnable(true);
            }));
        return changePopup->Open(engine::Bind(this, [this] {
            SetHeaderTitleMsg(MessageText("Msg_MyRoom_10015300"));
            if (IsTutorial()) TutorialManager::Instance()->OnLogicEvent(Tavro::NameId("EntryEquipChangePopup"));
            SetHeaderSortEnable(false);
        }));
    }
    Master::EquipList row;
    if (!home->TableContainer()->GetEquipment(equipment.iID, row)) return;
    if (equipment.eAid == targetEquipData.eAid || row.EquipGroup != static_cast<int>(EquipGroup::Accessory))
        return ToEquipDetail(equipment);
    ToggleReset();
    scrollReset = true;
    home->DeckManager()->ReplacementAccessory(targetPartsData, targetEquipData, equipment);
    ToMyRoomEquip();
}

void HomeBlacksmithEquipSelect::OnPushEquipChangeButton(const Equipment& equipment) {
    ToggleReset();
    scrollReset = true;
    home->DeckManager()->ChangeEquipment(targetPartsData, targetEquipData, equipment);
    const auto changed = ChangeEquipAction();
    ToMyRoomEquip();
    changed(targetPartsData);
}

void HomeBlacksmithEquipSelect::ToMyRoomEquip() { home->ToMyRoomEquip(); }

// --- cells

void HomeBlacksmithEquipSelect::SetEquipIconSE(EquipmentListItem* cell, bool isPlay) {
    const bool isMulti = BsType() == EquipFuncType::Sell || BsType() == EquipFuncType::SubEquipSelectAll;
    cell->SetClickSE(isPlay && !isMulti ? singleSE : multiSE, singleSE);
    if (!isPlay && !cell->IsMask()) cell->SetMask(true);
}

EquipmentListItem* HomeBlacksmithEquipSelect::GetTutorialFocusEquipListItem() {
    const TableContainer& tables = *home->TableContainer();
    Container::UserMain user;
    ClientDatabase::MyAccount()->GetUserMain(user);
    Master::JobInitialDefineList first;
    Master::EquipList weapon, row;
    if (!tables.Find(user.jID, first) || !tables.GetEquipment(first.Slot1, weapon)) return nullptr;
    EquipmentListItem* best = nullptr;
    int bestRarity = -1;
    EachCell([&](EquipmentListItem& cell) {
        const Equipment& piece = cell.GetEquipment();
        if (!cell.Object()->IsActiveSelf() || piece.eAid == targetEquipData.eAid ||
            !tables.GetEquipment(piece.iID, row) || row.EquipType != weapon.EquipType)
            return;
        if (row.Rarity > bestRarity || (row.Rarity == bestRarity && cell.Index() < best->Index())) {
            best = &cell;
            bestRarity = row.Rarity;
        }
    });
    return best;
}

EquipmentListItem* HomeBlacksmithEquipSelect::GetTutorialFocusCompositeListItem() {
    EquipmentListItem* found = nullptr;
    EachCell([&](EquipmentListItem& cell) {
        if (!found && cell.Object()->IsActiveSelf() && IsFitted(cell.GetEquipment().eAid)) found = &cell;
    });
    return found;
}
