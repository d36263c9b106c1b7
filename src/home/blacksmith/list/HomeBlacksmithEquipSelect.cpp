#include "home/blacksmith/list/HomeBlacksmithEquipSelect.h"

#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipSkillDetailDialog.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/blacksmith/list/HomeBlacksmithEquipToggles.h"
#include "home/blacksmith/list/SubEquipSelectMenu.h"
#include "home/blacksmith/parts/HomeChangeEquipmentPopup.h"
#include "home/myroom/SubEquipManager.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/myroom/shared/Numbered.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeUIController.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/HelpButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/UIScrollRectEx.h"
#include "ui/UIScrollRectSizeController.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipSelect", HomeBlacksmithEquipSelect)

using Ostravins::OstravinsSystemUtil, Ostravins::Database::ClientDatabase;
namespace Master = Ostravins::Master;
namespace Container = Ostravins::WebApi::Container;
using SortFilterType = HomeEquipSortFilter::SortFilterType;

bool HomeBlacksmithEquipSelect::IsSmith() const { return BsType() <= EquipFuncType::Awake; }
bool HomeBlacksmithEquipSelect::IsChangeEquip() const { return BsType() == EquipFuncType::ChangeEquip; }

// --- opening

void HomeBlacksmithEquipSelect::Init(SceneHome* homeScene) {
    SetHeaderProfileActive();
    home = homeScene;
    subEquip = home->DeckManager()->GetCurrentSubEquipManager();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    sellMenu = CommonUI::Instance()->SellMenu();
    boxExtension = CommonUI::Instance()->BoxExtension();
    scrollContent->SetIsScrollPos(false);
    PlaceFooter();
    // The smith goes on with what he listed last; only awakening is for accessories, too.
    const bool isKept = IsSmith() && equipGroup != EquipGroup::None &&
                        (equipGroup != EquipGroup::Accessory || BsType() == EquipFuncType::Awake);
    if (!isKept && equipmentDetailId == 0) equipGroup = EqType();
    if (auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) room->SetSimpleStatusUI(false);

    engine::List<Equipment> owned;
    ClientDatabase::MyAccount()->GetEquipments(owned);
    baseEquipList = owned.Copy();
    if (equipmentDetailId <= 0) {
        ScrollPosFormat();
        sellEquips.clear();
    }
    helpButton->SetButtonText(MessageText("Msg_Gacha_10000100"));
    helpButton->Setup(engine::Bind(this, [this] { home->ToGacha(); }));
    boxExtension->Init(home);
    chargeButton->Setup(engine::Bind(this, [this] {
        const auto box = equipGroup == EquipGroup::None ? BoxCategory::Item : static_cast<BoxCategory>(equipGroup);
        boxExtension->Open(box, false, engine::Bind(this, &HomeBlacksmithEquipSelect::SetStorageAmount));
    }));
    chargeButton->SetButtonText(MessageText("Msg_Shop_10007600"));
    ReadUseEquipParts();
    SetTitle();
    if (awakeningColorDisp) awakeningColorDisp->Object()->SetActive(false);
    MakeParts();
    sellButton->SetButtonText(MessageText("Msg_MyRoom_10006900"));
    sellButton->Setup(engine::Bind(this, &HomeBlacksmithEquipSelect::EnterSell));
    SetupSellMenu();
    SetupSubEquip();
    SetupPanel();
    equipmentDetailId = 0;
    SetButtonActive(chargeButton, chargeButton->Object()->IsActiveSelf() && !IsTutorial());
    const bool mayBeEmpty = BsType() == EquipFuncType::Sell || BsType() == EquipFuncType::Detail || IsChangeEquip();
    SetHeaderSortEnable(!IsTutorial() && !(mayBeEmpty && equipmentList.empty()));
    SetSideInStartPosition();
}

void HomeBlacksmithEquipSelect::PlaceFooter() {
    const auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>();
    const int place = room && room->IsChatUI() ? 1 : 0;
    footerMoveCtrl->MovePosition(place, 0, engine::Ease::Linear);
    listViewBottomMoveCtrl->MovePosition(
        place + (BsType() == EquipFuncType::SubEquipSelectAll ? subSelectMoveIndex : 0), 0, engine::Ease::Linear);
}

void HomeBlacksmithEquipSelect::ReadUseEquipParts() {
    // Which types there are for the right hand, the left one, the head and the body.
    static constexpr std::initializer_list<EquipmentType> parts[] = {
        {EquipmentType::Sword, EquipmentType::Blade, EquipmentType::Lance, EquipmentType::Axe, EquipmentType::Bow,
         EquipmentType::Rod},
        {EquipmentType::Shield},
        {EquipmentType::Hat, EquipmentType::HeavyHelm, EquipmentType::Circlet, EquipmentType::LightHelm},
        {EquipmentType::Robe, EquipmentType::Cloth, EquipmentType::HeavyArmor, EquipmentType::LightArmor}};
    useEquipParts = {};
    Container::UserMain user;
    Master::JobList job;
    ClientDatabase::MyAccount()->GetUserMain(user);
    if (!home->TableContainer()->GetJobList(user.jID, job)) return;
    for (std::size_t i = 0; i < useEquipParts.size(); ++i)
        for (const EquipmentType type : parts[i])
            useEquipParts[i] |= job.EquipmentType & 1u << (static_cast<int>(type) - 1);
}

void HomeBlacksmithEquipSelect::MakeParts() {
    if (!cellBase) {
        cellBase = templates.cell->Make<EquipmentListItem>(Object());
        cellBase->Object()->SetActive(false);
    }
    if (!skillDialog) {
        skillDialog = templates.skillDialog->Make<EquipSkillDetailDialog>(Object());
        skillDialog->Init(*home->TableContainer(), home->SkillIconScriptable(), templates.skill, nullptr);
        skillDialog->Object()->SetActive(false);
    }
    changePopup->Init(templates.cell, templates.runeSlot, skillDialog);
    if (!sortFilter) {
        sortFilter = engine::Resources::Load<engine::Template>("UI/Home/HomeEquipSortFilter")
                         ->Make<HomeEquipSortFilter>(Object());
        sortFilter->Object()->SetActive(false);
    }
}

void HomeBlacksmithEquipSelect::SetupSellMenu() {
    const bool isSell = BsType() == EquipFuncType::Sell;
    if (equipmentDetailId == 0) {
        sellMenu->SetEquipListItem(cellBase);
        sellMenu->Init(home, Ostravins::SellCategory::Equip);
        sellMenu->SetSellItemListData(engine::Bind(this, &HomeBlacksmithEquipSelect::SellListItemData));
        sellMenu->SetFooterResetButton(engine::Bind(this, &HomeBlacksmithEquipSelect::SellReset));
        sellMenu->SetPopupDecisionAction(engine::Bind(this, &HomeBlacksmithEquipSelect::PopupDecisionAction));
        sellMenu->SetFooterDecisionCallback(engine::Bind(this, [this](bool isOpen) { isPopup = isOpen; }));
    } else if (RemoveNumbered(sellEquips, [this](const SellEquipment& one) {
                   const auto now = std::ranges::find(baseEquipList, one.equip.eAid, &Equipment::eAid);
                   return now == baseEquipList.end() || now->IsLock();
               })) {
        ShowSellTotal();
    }
    if (isSell) sellMenu->OpenFooter();
    sellButton->Object()->SetActive(BsType() == EquipFuncType::Detail);
}

void HomeBlacksmithEquipSelect::SetupSubEquip() {
    const bool isOne = BsType() == EquipFuncType::SubEquipSelect, isAll = BsType() == EquipFuncType::SubEquipSelectAll;
    changeButton->Object()->SetActive(isOne || isAll);
    targetEquipment = isOne ? subEquip->GetTargetSubEquip() : Equipment{};
    subEquipSelectMenu->Object()->SetActive(isAll);
    if (!isAll) return;
    if (equipmentDetailId <= 0) selectEquipIds = subEquip->GetSubEquipIdsToEmptyPack();
    subEquipSelectMenu->Init(
        engine::Bind(this,
                     [this] {
                         subEquip->SetSubEquipAll(selectEquipIds);
                         home->ReturnUILevel();
                     }),
        engine::Bind(this, [this] {
            selectEquipIds.clear();
            ShowSubEquipCount();
            UpdateSubEquipSelect();
        }));
    ShowSubEquipCount();
}

void HomeBlacksmithEquipSelect::SetupPanel() {
    const auto kind = [this] {
        if (IsSmith()) return SortFilterType::BlacksmithBase;
        if (BsType() <= EquipFuncType::Detail) return SortFilterType::Storage;
        if (!IsChangeEquip()) return SortFilterType::SubEquip;
        const auto parts = static_cast<int>(std::min(targetPartsData, EquipParts::Acc1));
        return static_cast<SortFilterType>(static_cast<int>(SortFilterType::EquipRight) + parts);
    };
    sortFilter->SetSortEquip(nullptr);
    sortFilter->SetSortFilterPrefs(kind());
    sortFilter->SetSceneHome(home);
    sortFilter->SetGroup(equipGroup);
    ReadUse();
    materials = Materials();
    looks.Clear();
    shortageDataList.clear();
    if (IsSmith()) {
        sortFilter->SetEquippedData(mainJobEquippedIds, mainJobSubEquippedIds);
        SetupEquipTypeToggle();
        SetEquipTypeToggleScrollList();
    } else {
        sortFilter->SetEquippedData({}, {});
        if (IsChangeEquip()) BuildChangeList();
        else SetCategoryToggle(equipGroup);
    }
    sortFilter->SetSortEquip(engine::Bind(this, &HomeBlacksmithEquipSelect::SetSortList));
    sortFilter->Init();
}

void HomeBlacksmithEquipSelect::ReadUse() {
    const TableContainer& tables = *home->TableContainer();
    for (Ids* ids : {&mainJobEquippedIds, &mainJobSubEquippedIds, &otherJobEquippedIds, &otherJobSubEquippedIds})
        ids->clear();
    const auto readDeck = [this] {
        mainJobEquippedIds = home->DeckManager()->GetDeckEquipIds();
        for (const std::int64_t eAid : subEquip->GetSubEquipIds())
            if (eAid != 0 && !std::ranges::count(mainJobSubEquippedIds, eAid)) mainJobSubEquippedIds.push_back(eAid);
    };
    if (IsChangeEquip()) return readDeck();
    engine::List<Container::Deck> decks;
    ClientDatabase::MyAccount()->GetDecks(decks);
    for (const Container::Deck& deck : decks) {
        if (BsType() == EquipFuncType::SubEquipSelect ||
            (BsType() == EquipFuncType::SubEquipSelectAll && deck.dID == subEquip->DeckID()))
            readDeck();
        else
            OstravinsSystemUtil::GetUseEquipment(
                tables, mainJobEquippedIds, mainJobSubEquippedIds, otherJobEquippedIds, otherJobSubEquippedIds);
    }
}

// --- which pieces

void HomeBlacksmithEquipSelect::BuildChangeList() {
    ShowToggleRoots(false, false, false);
    equipmentList.clear();
    std::ranges::copy_if(baseEquipList, std::back_inserter(equipmentList), [this](const Equipment& piece) {
        return CheckEquipType(piece);
    });
    ScrollInit(EquipmentType::None);
}

bool HomeBlacksmithEquipSelect::CheckEquipType(const Equipment& equipment) const {
    Master::EquipList row;
    if (!home->TableContainer()->GetEquipment(equipment.iID, row) || targetPartsData > EquipParts::Acc3) return false;
    if (targetPartsData >= EquipParts::Acc1) return row.EquipGroup == static_cast<int>(EquipGroup::Accessory);
    return row.EquipType > 0 && useEquipParts[static_cast<std::size_t>(targetPartsData)] >> (row.EquipType - 1) & 1;
}

void HomeBlacksmithEquipSelect::ShowToggleRoots(bool isGroup, bool isWeapon, bool isArmor) {
    equipGroupToggleRoot->SetActive(isGroup);
    weaponToggleRoot->SetActive(isWeapon);
    armorToggleRoot->SetActive(isArmor);
}

void HomeBlacksmithEquipSelect::SetupEquipTypeToggle() {
    ShowToggleRoots(true, false, false);
    for (std::size_t i = 0; i < equipGroupToggles.size(); ++i) {
        HomeBlacksmithEquipGroupToggle& toggle = *equipGroupToggles[i];
        const auto group = static_cast<EquipGroup>(i + 1);
        toggle.Object()->SetActive(group != EquipGroup::Accessory || BsType() == EquipFuncType::Awake);
        toggle.SetGroup(equipGroupToggleGroup);
        toggle.SetToggleIconSprite(BsType());
        toggle.SetText(group);
        toggle.SetCallback(nullptr);
        toggle.SetIsOn(group == equipGroup);
        toggle.SetCover(group == equipGroup);
        toggle.SetCallback(engine::Bind(this, &HomeBlacksmithEquipSelect::EquipGroupToggleCallback));
    }
}

bool HomeBlacksmithEquipSelect::IsOfGroup(const Equipment& piece) const {
    Master::EquipList row;
    return home->TableContainer()->GetEquipment(piece.iID, row) && row.EquipGroup == static_cast<int>(equipGroup);
}

void HomeBlacksmithEquipSelect::ListGroup() {
    equipmentList.clear();
    std::ranges::copy_if(
        baseEquipList, std::back_inserter(equipmentList), [this](const Equipment& piece) { return IsOfGroup(piece); });
}

void HomeBlacksmithEquipSelect::SetEquipTypeToggleScrollList() {
    ListGroup();
    sortFilter->SetEquip(equipmentList);
    sortFilter->SetGroup(equipGroup);
    ScrollInit(EquipmentType::None);
}

void HomeBlacksmithEquipSelect::EquipGroupToggleCallback(int group, bool isOn) {
    if (!home) return;
    if (!isOn) return SaveToggleScrollPos(group, groupTglScrollPos);
    equipGroup = static_cast<EquipGroup>(group);
    scrollReset = true;
    SetEquipTypeToggleScrollList();
    SetTitle();
    for (const auto& toggle : equipGroupToggles) toggle->SetCover(toggle->IsOn());
    SetToggleScrollPos(group, groupTglScrollPos);
}

void HomeBlacksmithEquipSelect::SetCategoryToggle(EquipGroup group) {
    equipGroup = group;
    ListGroup();
    sortFilter->SetEquip(equipmentList);
    sortFilter->SetGroup(group);
    const bool isWeapon = group == EquipGroup::Weapon, isArmor = group == EquipGroup::Armor;
    ShowToggleRoots(false, isWeapon, isArmor);
    if (group == EquipGroup::Accessory) return ScrollInit(equipType);
    if (!isWeapon && !isArmor) return;
    if (isWeapon) SetupTypeToggles(weaponTypeToggles, weaponTglScrollPos);
    else SetupTypeToggles(armorTypeToggles, armorTglScrollPos);
    ScrollInit(equipType);
    changeButton->SetButtonText(MessageText(isWeapon ? "Msg_MyRoom_10000801" : "Msg_MyRoom_10000800"));
    changeButton->Setup(engine::Bind(this, [this, isWeapon] {
        scrollReset = true;
        SetCategoryToggle(isWeapon ? EquipGroup::Armor : EquipGroup::Weapon);
        SetTitle();
    }));
}

void HomeBlacksmithEquipSelect::SetupTypeToggles(const std::vector<engine::Ref<HomeBlacksmithEquipTypeToggle>>& toggles,
                                                 ScrollPositions& positions) {
    engine::ToggleGroup* group = &toggles == &weaponTypeToggles ? weaponToggleGroup : armorToggleGroup;
    for (const auto& toggle : toggles) {
        toggle->SetGroup(group);
        toggle->SetCallback(engine::Bind(this, [this, &positions](EquipmentType type) {
            if (!home) return;
            equipType = type;
            scrollReset = true;
            SetList(type);
            SetToggleScrollPos(static_cast<int>(type), positions);
        }));
        toggle->SetOffCallback(engine::Bind(this, [this, &positions](EquipmentType type) {
            if (home) SaveToggleScrollPos(static_cast<int>(type), positions);
        }));
        if (toggle->IsOn()) equipType = toggle->EquipType();
    }
}

// --- the cells

void HomeBlacksmithEquipSelect::ScrollInit(EquipmentType type) {
    if (scrollReset) ScrollPosFormat();
    SetList(type);
}

void HomeBlacksmithEquipSelect::SetList(EquipmentType type) {
    ReadSortList(type);
    if (std::exchange(scrollReset, false)) {
        BuildCells();
        return scrollContent->SetScrollPos(1);
    }
    EachCell([this](EquipmentListItem& cell) {
        cell.SetViewItemCount(static_cast<int>(equipSortData.size()));
        if (!cell.Object()->IsActiveSelf()) return;
        SetEquipIconSE(&cell, true);
        cell.Refresh();
    });
}

void HomeBlacksmithEquipSelect::SetSortList() {
    ReadSortList(equipType);
    BuildCells();
    RestoreToggleScrollPos();
}

void HomeBlacksmithEquipSelect::ReadSortList(EquipmentType type) {
    using enum EquipmentType;
    static constexpr std::initializer_list<EquipmentType> heads{Hat, HeavyHelm, Circlet, LightHelm},
        bodies{Robe, Cloth, HeavyArmor, LightArmor};
    // The type was chosen among weapons or armour.
    if (equipGroup == EquipGroup::Accessory || IsSmith() || IsChangeEquip()) type = None;
    if (type == None) {
        sortFilter->SetEquip(equipmentList);
    } else {
        std::vector<Equipment> ofType;
        std::ranges::copy_if(equipmentList, std::back_inserter(ofType), [&](const Equipment& piece) {
            Master::EquipList row;
            home->TableContainer()->GetEquipment(piece.iID, row);
            const auto own = static_cast<EquipmentType>(row.EquipType);
            return type == Robe  ? std::ranges::count(bodies, own) > 0
                   : type == Hat ? std::ranges::count(heads, own) > 0
                                 : own == type;
        });
        sortFilter->SetEquip(std::move(ofType));
    }
    if (IsTutorial()) sortFilter->SetTutorialSortAndFilter();
    equipSortData = sortFilter->GetSortList();
    SetSortText();

    const bool canTakeOff = targetPartsData == EquipParts::LeftHand || targetPartsData >= EquipParts::Acc1;
    if ((BsType() == EquipFuncType::SubEquipSelect && targetEquipment.eAid > 0) ||
        (IsChangeEquip() && canTakeOff && targetEquipData.eAid > 0))
        equipSortData.insert(equipSortData.begin(), std::make_shared<EquipData>());
}

void HomeBlacksmithEquipSelect::BuildCells() {
    const auto count = static_cast<int>(equipSortData.size());
    scrollRect->SetEnabled(true);
    scrollContent->Setup(cellBase.Get(), count);
    SetStorageAmount();
    NoneTextActive(count);
    const auto select = engine::Bind(this, &HomeBlacksmithEquipSelect::SelectEquip);
    const auto pieceOf = engine::Bind(this, &HomeBlacksmithEquipSelect::GetEquipSortDataToEquipment);
    const auto fill = engine::Bind(this, &HomeBlacksmithEquipSelect::SetListItemData);
    const auto toDetail = engine::Bind(this, &HomeBlacksmithEquipSelect::ToEquipDetail);
    const auto sortDataOf = engine::Bind(this, &HomeBlacksmithEquipSelect::SortDataOf);
    int index = 0;
    for (const auto& item : scrollContent->ScrollItems()) {
        auto* cell = static_cast<EquipmentListItem*>(item.Get());
        cell->SetFunc(select, pieceOf, fill, toDetail);
        cell->SetSortFunc(sortDataOf);
        SetEquipIconSE(cell, true);
        cell->UpdateItem(index++);
    }
}

void HomeBlacksmithEquipSelect::EachCell(const std::function<void(EquipmentListItem&)>& action) {
    for (const auto& item : scrollContent->ScrollItems())
        if (item) action(static_cast<EquipmentListItem&>(*item));
}

HomeBlacksmithEquipSelect::Equipment HomeBlacksmithEquipSelect::GetEquipSortDataToEquipment(int index) const {
    return SortDataOf(index)->equip;
}

EquipmentListItem::SortData HomeBlacksmithEquipSelect::SortDataOf(int index) const {
    return equipSortData.at(static_cast<std::size_t>(index));
}

const EquipmentLook& HomeBlacksmithEquipSelect::LookOf(const Equipment& equipment) {
    return looks.Of(*home, equipment);
}

void HomeBlacksmithEquipSelect::SetListItemData(const Equipment& equipment, EquipmentListItem* cell) {
    if (equipment.eAid <= 0) {  // stands for taking off what is worn
        cell->ResetUI();
        return cell->SetTakeOff();
    }
    const EquipmentLook& look = LookOf(equipment);
    if (look.isKnown) FillEquipmentCell(*cell, look, equipment);
    cell->ResetUI();
    cell->SetLock(equipment.IsLock());
    MarkUse(equipment.eAid, *cell);
    MarkMode(equipment, look, cell);

    using Sort = HomeEquipSortFilter::SortType;
    const Sort sort = sortFilter->CurrentSort();
    cell->SetSortValue(sort >= Sort::HP && sort <= Sort::GRD, cell->EquipData()->value);
    if (BsType() != EquipFuncType::Sell) return;
    SetSellSelectEquip(equipment, cell);
    const bool isFull = sellEquips.size() >= OstravinsSystemUtil::SellEquipmentMaxNum;
    SetEquipIconSE(cell, (!isFull || cell->IsSelect()) && !cell->IsNotSellRarity());
}

void HomeBlacksmithEquipSelect::MarkUse(std::int64_t eAid, EquipmentListItem& cell) const {
    const auto has = [eAid](const Ids& ids) { return std::ranges::count(ids, eAid) > 0; };
    if (has(mainJobEquippedIds)) cell.SetEquipUseMark(true, BsType() == EquipFuncType::Sell);
    else if (has(mainJobSubEquippedIds)) cell.SetSubEquipUseMark(true, false);
    else if (has(otherJobEquippedIds)) cell.SetOtherEquipUseMark(true, false);
    else if (has(otherJobSubEquippedIds)) cell.SetOtherSubEquipUseMark(true, false);
}

void HomeBlacksmithEquipSelect::MarkMode(const Equipment& equipment, const EquipmentLook& look,
                                         EquipmentListItem* cell) {
    const Master::EquipList& row = look.row;
    const Ostravins::EquipRarityDefineMng& rules = look.rules;
    const std::uint32_t stage = equipment.syLV;
    switch (BsType()) {
        case EquipFuncType::Composite:
            if (equipment.coLV < rules.GetCompositeMaxLevel(stage)) return CheckMaterialShortage(equipment, cell);
            return cell->SetCompositeLevelCap(true, equipment.coLV, rules.IsCompositeMaxLevelLimited(stage));
        case EquipFuncType::Powerup:
            if (equipment.eLV < rules.GetUpgradeMaxLevel(stage)) return CheckMaterialShortage(equipment, cell);
            return cell->SetUpgradeLevelCap(true, equipment.eLV, rules.IsUpgradeMaxLevelLimited(stage));
        case EquipFuncType::Awake:
            if (row.AttributeFlag == 1) return cell->SetNotAwakeIcon(true);
            if (stage < rules.SynthesisLvMax()) return CheckMaterialShortage(equipment, cell);
            return cell->SetAwakeLevelCap(true);
        case EquipFuncType::Sell:
            cell->SetNotSellIcon(row.AttributeFlag, row.GainOrbs);
            if (!cell->IsNotSellRarity() && !CanSell(equipment)) cell->SetLastOne();
            return;
        case EquipFuncType::Detail: return;
        case EquipFuncType::SubEquipSelect: return cell->SetSelect(equipment.eAid == targetEquipment.eAid);
        case EquipFuncType::SubEquipSelectAll:
            if (const auto found = std::ranges::find(selectEquipIds, equipment.eAid); found != selectEquipIds.end())
                cell->SetSelectSubEquip(static_cast<int>(found - selectEquipIds.begin()) + 1);
            return;
        case EquipFuncType::ChangeEquip: return cell->SetSelect(equipment.eAid == targetEquipData.eAid);
    }
}

void HomeBlacksmithEquipSelect::SellListItemData(const Equipment& equipment, EquipmentListItem* cell) {
    const EquipmentLook& look = LookOf(equipment);
    cell->Object()->SetActive(look.isKnown);
    if (!look.isKnown) return;
    FillEquipmentCell(*cell, look, equipment);
    cell->ResetUI();
    cell->SetLock(equipment.IsLock());
    cell->SetNotSellIcon(look.row.AttributeFlag, look.row.GainOrbs);
}

// --- texts

std::string HomeBlacksmithEquipSelect::GroupName() const {
    static constexpr const char* names[] = {"", "Msg_Public_10000400", "Msg_Public_10000500", "Msg_Public_10000600"};
    return equipGroup == EquipGroup::None ? "" : MessageText(names[static_cast<int>(equipGroup)]);
}

void HomeBlacksmithEquipSelect::SetTitle() {
    using LabelType = CommonHeaderTitle::TitleLabelType;
    static constexpr const char *groups[] = {"Msg_MyRoom_10005400", "Msg_MyRoom_10005500", "Msg_MyRoom_10005600"},
                                *sales[] = {"Msg_MyRoom_10006100", "Msg_MyRoom_10006200", "Msg_MyRoom_10006300"},
                                *boxes[] = {"Msg_Public_10008100", "Msg_Public_10008200", "Msg_Public_10008300"};
    const std::size_t group = equipGroup == EquipGroup::None ? 0 : static_cast<std::size_t>(equipGroup) - 1;
    const auto title = [&] {
        switch (BsType()) {
            case EquipFuncType::Composite: return "Msg_Blacksmith_10010600";
            case EquipFuncType::Powerup: return "Msg_Blacksmith_10013700";
            case EquipFuncType::Awake: return "Msg_Blacksmith_10015600";
            case EquipFuncType::SubEquipSelect: return "Msg_MyRoom_10017000";
            case EquipFuncType::SubEquipSelectAll: return "Msg_MyRoom_10017100";
            case EquipFuncType::Sell: return sales[group];
            case EquipFuncType::Detail: return groups[group];
            case EquipFuncType::ChangeEquip: break;
        }
        return groups[targetPartsData == EquipParts::RightHand ? 0 : targetPartsData < EquipParts::Acc1 ? 1 : 2];
    };
    SetHeaderTitleMsg(MessageText(title()));
    SetHeaderTitleLabelType(BsType() == EquipFuncType::Sell ? LabelType::Sell : LabelType::Default);
    storageName->SetText(MessageText(boxes[group]));
}

/// Of all that is in the box, whatever of it the list shows.
void HomeBlacksmithEquipSelect::SetStorageAmount() {
    std::uint32_t room = 0;
    if (equipGroup != EquipGroup::None)
        room = OstravinsSystemUtil::GetNowBoxStorage(static_cast<BoxCategory>(equipGroup));
    const auto amount =
        std::ranges::count_if(baseEquipList, [this](const Equipment& piece) { return IsOfGroup(piece); });
    const bool isOver = room < amount;
    storageValue->SetText(engine::FormatText(
        isOver ? "<color=red>{0}<size=20>/{1}</size></color>" : "{0}<size=20>/{1}</size>", amount, room));
}

void HomeBlacksmithEquipSelect::NoneTextActive(int count) {
    noneRoot->SetActive(count == 0);
    const bool hasSome = !equipmentList.empty();
    // Whoever dresses in a lobby would be led away from it.
    helpButton->Object()->SetActive(!hasSome && CommonUI::Instance()->Footer()->Object()->IsActiveSelf());
    if (count == 0)
        noneText->SetText(MessageText(hasSome ? "Msg_Public_10028400" : "Msg_Public_10028300", GroupName()));
}

void HomeBlacksmithEquipSelect::SetSortText() {
    SetHeaderSortMsg(sortFilter->SortText());
    SetHeaderRefineOn(sortFilter->IsFilterActive());
}

void HomeBlacksmithEquipSelect::ScrollPosFormat() {
    const bool hasToggles = equipGroup == EquipGroup::Accessory ? BsType() == EquipFuncType::Awake : !IsChangeEquip();
    scrollRectSizeCtrl->SetScrollListSize(hasToggles ? refineListPos : notRefineListPos, listViewBottom);
    scrollRectSizeCtrl->SetScrollRectOffset(0, BsType() == EquipFuncType::Sell ? sellScrollRectOffset : 0);
}

void HomeBlacksmithEquipSelect::SetButtonActive(FlipButton* button, bool isActive) {
    CommonUIHeader::SetButtonEnable(button, isActive);
}

// --- how far each list was scrolled

void HomeBlacksmithEquipSelect::SaveToggleScrollPos(int key, ScrollPositions& positions) {
    positions[key] = scrollContent->ScrollPos();
}
void HomeBlacksmithEquipSelect::SetToggleScrollPos(int key, ScrollPositions& positions) {
    scrollContent->SetScrollPos(positions.try_emplace(key, 1.0f).first->second);
}
void HomeBlacksmithEquipSelect::SaveEquipGroupToggleScrollPos() {
    const bool hasTypes = weaponToggleRoot->IsActiveSelf() || armorToggleRoot->IsActiveSelf();
    if (equipGroupToggleRoot->IsActiveSelf() || !hasTypes)
        SaveToggleScrollPos(static_cast<int>(equipGroup), groupTglScrollPos);
}
void HomeBlacksmithEquipSelect::SaveEquipTypeToggleScrollPos() {
    if (weaponToggleRoot->IsActiveSelf()) SaveToggleScrollPos(static_cast<int>(equipType), weaponTglScrollPos);
    if (armorToggleRoot->IsActiveSelf()) SaveToggleScrollPos(static_cast<int>(equipType), armorTglScrollPos);
}
void HomeBlacksmithEquipSelect::RestoreToggleScrollPos() {
    if (equipGroupToggleRoot->IsActiveSelf()) SetToggleScrollPos(static_cast<int>(equipGroup), groupTglScrollPos);
    else if (weaponToggleRoot->IsActiveSelf()) SetToggleScrollPos(static_cast<int>(equipType), weaponTglScrollPos);
    else if (armorToggleRoot->IsActiveSelf()) SetToggleScrollPos(static_cast<int>(equipType), armorTglScrollPos);
    else SetToggleScrollPos(static_cast<int>(equipGroup), groupTglScrollPos);
}

void HomeBlacksmithEquipSelect::ToggleReset() {
    equipGroup = EquipGroup::Weapon;
    equipType = EquipmentType::None;
    for (const auto& toggle : equipGroupToggles) {
        toggle->SetCallback(nullptr);
        toggle->SetIsOn(toggle == equipGroupToggles.front());
        toggle->SetCover(toggle->IsOn());
    }
    for (const auto* toggles : {&weaponTypeToggles, &armorTypeToggles})
        for (const auto& toggle : *toggles) {
            toggle->SetNullCallback();
            toggle->SetOffCallback(nullptr);
            toggle->NotSE();
            toggle->SetIsOn(toggle == toggles->front());
        }
    for (ScrollPositions* positions : {&groupTglScrollPos, &weaponTglScrollPos, &armorTglScrollPos}) positions->clear();
}

// --- each frame, and leaving

void HomeBlacksmithEquipSelect::UpdateLogic() {
    if (!home) return;
    scrollContent->UpdateLogic();
    if (sellMenu) sellMenu->UpdateLogic();
}

void HomeBlacksmithEquipSelect::OnSort() {
    if (sortFilter->IsOpen()) sortFilter->RewindAndClose();
    else sortFilter->Open();
}

void HomeBlacksmithEquipSelect::Return() {
    ToggleReset();
    scrollReset = true;
    if (IsChangeEquip()) ToMyRoomEquip();
    else home->ReturnUILevel();
}

void HomeBlacksmithEquipSelect::OnBackKey() {
    if (BsType() != EquipFuncType::Sell) return Return();
    if (isPopup) return CloseSellPopup();
    LeaveSell();
}

void HomeBlacksmithEquipSelect::Finish(SceneHome*) { Reset(); }

void HomeBlacksmithEquipSelect::Reset() {
    if (!home) return;  // it may end more than once
    SetOriginalPosition();
    if (sellMenu && equipmentDetailId == 0) {
        SellReset();
        sellMenu->CloseFooter();
        CloseSellPopup();
    }
    sortFilter->Finish();
    shortageDataList.clear();
    materials = Materials();
    home = nullptr;
    subEquip = nullptr;
    sellMenu = nullptr;
    Object()->SetActive(false);
}
