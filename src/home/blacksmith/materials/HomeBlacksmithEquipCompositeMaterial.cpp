#include "home/blacksmith/materials/HomeBlacksmithEquipCompositeMaterial.h"

#include <algorithm>
#include <numeric>

#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/blacksmith/materials/CompositeMaterialSelectMenuUI.h"
#include "home/blacksmith/parts/MaterialListItem.h"
#include "home/myroom/EquipmentCell.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/WidgetSound.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(CompositeMaterialToggle)
REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipCompositeMaterial", HomeBlacksmithEquipCompositeMaterial)

using namespace Ostravins;
using SortType = HomeEquipSortFilter::SortType;

namespace {

constexpr const char *ListItemResourceName = "HomeEquipListItemObj", *ItemSetIconResourceName = "UI/Item/ItemSetIcon",
                     *MaterialItemResourceName = "MaterialListItem", *SortFilterResourceName = "HomeEquipSortFilter";
constexpr std::uint32_t CompositeDefineId = 100, singleSelectSE = 1100120;
constexpr float slideTime = 0.2f;

CommonUIHeader& Header() { return *CommonUI::Instance()->CommonHeader(); }

}  // namespace

// --- the tabs

void CompositeMaterialToggle::OnMade() {
    onImageFrame->Object()->SetActive(false);
    toggle->OnValueChanged().Add(engine::Bind(this, &CompositeMaterialToggle::OnValueChanged));
}

void CompositeMaterialToggle::SetIsOn(bool value) {
    isQuiet = true;
    toggle->SetIsOn(value);
    isQuiet = false;
}

void CompositeMaterialToggle::Setup(const std::string& text, engine::Action onChosen) {
    toggleText->SetText(text);
    callback = std::move(onChosen);
}

void CompositeMaterialToggle::OnValueChanged(bool isOn) {
    onImageFrame->Object()->SetActive(isOn);
    if (!isOn) return;
    callback();
    if (!isQuiet) Quon::UI::PlayWidgetSound(singleSelectSE);
}

void CompositeMaterialToggle::SetSelectCount(std::size_t count) {
    selectCountUI->SetActive(count > 0);
    selectCount->SetText(std::to_string(count));
}

// --- the controller

HomeBlacksmithEquipCompositeMaterialCtrl::HomeBlacksmithEquipCompositeMaterialCtrl()
    : HomeScreenCtrl({.Place = GroupType::BlackSmith,
                      .MainUI = "HomeBlacksmithEquipCompositeMaterial",
                      .BgState = 1,
                      .Title = "Msg_Blacksmith_10011600",
                      .Templates = {ListItemResourceName, ItemSetIconResourceName, MaterialItemResourceName,
                                    SortFilterResourceName}}) {}

void HomeBlacksmithEquipCompositeMaterialCtrl::OnInitializeHeaderSetting() {
    HomeScreenCtrl::OnInitializeHeaderSetting();
    headerSetting->SortActive = true;
    headerSetting->AttachmentData = std::make_shared<HeaderSortData>();
}

void HomeBlacksmithEquipCompositeMaterialCtrl::HandOver(HomeBlacksmithEquipCompositeMaterial& ui) {
    ui.SetResources({Template(ListItemResourceName), Template(ItemSetIconResourceName),
                     Template(MaterialItemResourceName), Template(SortFilterResourceName)});
    ui.SetCostData(std::make_shared<Ostravins::EquipCompositeData>(*EquipCompositeData()));
}

void HomeBlacksmithEquipCompositeMaterialCtrl::OnBackKey() {
    HomeScreenCtrl::OnBackKey();
    MainUI()->ToggleReset();
}

// --- the screen

void HomeBlacksmithEquipCompositeMaterial::Init(SceneHome* homeScene) {
    home = homeScene;
    held.Stop();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    const TableContainer& tables = *home->TableContainer();
    for (const auto& toggle : toggles) toggle->SetGroup(toggleGroup);
    Master::EquipList base;
    tables.GetEquipment(CostData->BaseEquip().iID, base);
    equipGroup = static_cast<EquipGroup>(base.EquipGroup);
    if (const auto former = std::exchange(baseId, base.Id); former != baseId) ToggleReset();
    EquipRarityDefineMng rules;
    rules.Init(tables, base.Rarity);
    coLvMax = rules.GetCompositeMaxLevel(CostData->BaseEquip().syLV);
    tables.GetEquipCompositeDefine(CompositeDefineId, compositeDefine);
    use.Read(tables);
    CostData->DropUnusable();
    ReadPieces(base);
    ReadAbrasives();
    MakeSortFilter();

    menuUI->Init(home, engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::ToMenuOKButtonCallback),
                 engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::ToMenuResetButtonCallback));
    toggles[Abrasives]->Setup(
        MessageText("Msg_Blacksmith_10011900"), engine::Bind(this, [this] { ShowPage(Abrasives, slideTime); }));
    toggles[Pieces]->Setup(equipGroup == EquipGroup::Weapon  ? MessageText("Msg_Blacksmith_10011700")
                           : equipGroup == EquipGroup::Armor ? MessageText("Msg_Blacksmith_10011800")
                                                             : "",
                           engine::Bind(this, [this] { ShowPage(Pieces, slideTime); }));
    SetSortList();
    FillAbrasives();
    UpdateUI(false);
    ShowPage(toggles[Pieces]->IsOn() ? Pieces : Abrasives, 0);
    SetSideInStartPosition();
}

void HomeBlacksmithEquipCompositeMaterial::ReadPieces(const Master::EquipList& base) {
    constexpr std::uint16_t neverUsedUp = 1;
    const TableContainer& tables = *home->TableContainer();
    engine::List<Equipment> all{};
    Database::ClientDatabase::MyAccount()->GetEquipments(all);
    equipmentList.clear();
    std::uint32_t inBox = 0;
    for (const Equipment& piece : all) {
        Master::EquipList row;
        const bool isOfGroup = tables.GetEquipment(piece.iID, row) && row.EquipGroup == base.EquipGroup;
        if (isOfGroup) ++inBox;
        if (isOfGroup && piece.iID != base.Id && row.AttributeFlag != neverUsedUp) equipmentList.push_back(piece);
    }
    menuUI->SetAmount(equipGroup, inBox);
}

void HomeBlacksmithEquipCompositeMaterial::ReadAbrasives() {
    engine::List<WebApi::Container::Item> items{};
    Database::ClientDatabase::MyAccount()->GetSpecialItems(items);
    abrasiveDataList.clear();
    for (const std::uint32_t id :
         OstravinsSystemUtil::GetUseAbrasiveIDs(*home->TableContainer(), CostData->BaseEquip().iID)) {
        const auto* owned = std::ranges::find(items, id, &WebApi::Container::Item::iID);
        abrasiveDataList.push_back({.iID = id, .num = owned == items.end() ? 0 : owned->num});
    }
}

void HomeBlacksmithEquipCompositeMaterial::MakeSortFilter() {
    if (!sortFilter) {
        sortFilter = resources.sortFilter->Make<HomeEquipSortFilter>(Object());
        sortFilter->Object()->SetActive(false);
    }
    sortFilter->SetSortFilterPrefs(HomeEquipSortFilter::SortFilterType::BlacksmithComposite);
    sortFilter->SetSceneHome(home);
    sortFilter->SetGroup(equipGroup);
    sortFilter->SetOnUpdateCollback(engine::Bind(this, [this] { equipScrollContent->SetScrollPos(1); }));
    sortFilter->SetEquip(equipmentList);
    sortFilter->SetSortEquip(engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::SetSortList));
    sortFilter->Init();
}

// --- pieces

void HomeBlacksmithEquipCompositeMaterial::SetSortList() {
    sortFilter->SetEquip(equipmentList);
    sortedEquipDataList = sortFilter->GetSortList();
    SetSortText();
    equipScrollContent->Setup(
        resources.equipmentItem->Root()->Get<EquipmentListItem>(), static_cast<int>(sortedEquipDataList.size()));
    const engine::Callback<EquipmentListItem::SortData(int)> sortDataOf =
        engine::Bind(this, [this](int at) { return sortedEquipDataList.at(static_cast<std::size_t>(at)); });
    int index = 0;
    for (const auto& item : equipScrollContent->ScrollItems()) {
        auto* cell = static_cast<EquipmentListItem*>(item.Get());
        cell->SetFunc(engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::SelectEquip),
                      engine::Bind(this, [sortDataOf](int at) { return sortDataOf(at)->equip; }),
                      engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::SetListItemData),
                      engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::ToEquipDetail));
        cell->SetSortFunc(sortDataOf);
        cell->SetClickSE(0, singleSelectSE);
        cell->UpdateItem(index++);
    }
    const char* group = equipGroup == EquipGroup::Weapon ? "Msg_Public_10000400" : "Msg_Public_10000500";
    noneText->SetText(!sortedEquipDataList.empty() ? ""
                      : equipmentList.empty()      ? MessageText("Msg_Blacksmith_10013500")
                                                   : MessageText("Msg_Public_10028400", MessageText(group)));
}

void HomeBlacksmithEquipCompositeMaterial::SetSortText() {
    SetHeaderSortMsg(sortFilter->SortText());
    SetHeaderRefineOn(sortFilter->IsFilterActive());
}

void HomeBlacksmithEquipCompositeMaterial::SetListItemData(const Equipment& equipment, EquipmentListItem* cell) {
    cell->ResetUI();
    FillEquipmentCell(*cell, looks.Of(*home, equipment), equipment);
    use.Mark(*cell, equipment.eAid);
    const auto& chosen = CostData->CostEquipments();
    const auto at = std::ranges::find(chosen, equipment.eAid, &Equipment::eAid);
    if (at != chosen.end()) cell->SetSelectCompositeSelect(static_cast<int>(at - chosen.begin()) + 1);
    else if (CostData->IsMaxLevel() || CostData->IsSelectedMaterialMax()) cell->SetEnoughChosen();
    if (equipment.IsLock()) {
        cell->SetLock(true);
        cell->SetNotSelectIcon(true);
    } else if (!use.IsWorn(equipment.eAid) && !CanGo(equipment)) {
        cell->SetLastOne();
    }
    const SortType sort = sortFilter->CurrentSort();
    cell->SetSortValue(sort >= SortType::HP && sort <= SortType::GRD, cell->EquipData()->value);
}

void HomeBlacksmithEquipCompositeMaterial::SelectEquip(const Equipment& equipment, EquipmentListItem*) {
    if (use.IsWorn(equipment.eAid) || equipment.IsLock() || !CanGo(equipment))
        home->ToEquipDetail(equipment, true, true);
    else SetSelectEquip(equipment);
}

/// Not a job's last weapon or clothes, besides what is chosen.
bool HomeBlacksmithEquipCompositeMaterial::CanGo(const Equipment& equipment) const {
    std::vector<std::int64_t> ids{equipment.eAid};
    for (const Equipment& chosen : CostData->CostEquipments()) ids.push_back(chosen.eAid);
    return CanSpare(*home->TableContainer(), std::move(ids));
}

void HomeBlacksmithEquipCompositeMaterial::SetSelectEquip(const Equipment& equipment) {
    CostData->SetCostEquip(equipment, compositeDefine);
    UpdateUI(false);
}

void HomeBlacksmithEquipCompositeMaterial::ToEquipDetail(const Equipment& equipment) {
    if (!UserDataContainer::Instance()->IsTutorialSequencing() && equipment.iID != 0)
        home->ToEquipDetail(equipment, true, true);
}

// --- whetstones

void HomeBlacksmithEquipCompositeMaterial::FillAbrasives() {
    notDataDialogText->SetText(abrasiveDataList.empty() ? MessageText("Msg_Blacksmith_10013400") : "");
    abrasiveScrollContent->Fill<MaterialListItem>(
        *resources.materialItem, static_cast<int>(abrasiveDataList.size()),
        engine::Bind(this, [this](MaterialListItem& row, int index) {
            row.Set(engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::MinusButtonCallback),
                    engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::PlusButtonCallback),
                    engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::ButtonFinishCallback),
                    engine::Bind(this, &HomeBlacksmithEquipCompositeMaterial::SetAbrasiveListData), resources.itemIcon);
            row.SetIndex(index);
            SetAbrasiveListData(&row);
        }));
}

void HomeBlacksmithEquipCompositeMaterial::SetAbrasiveListData(MaterialListItem* row) {
    const auto index = static_cast<std::size_t>(row->Index());
    if (index >= abrasiveDataList.size()) return;
    const auto& [id, owned] = abrasiveDataList[index];
    row->SetData(home, id, RewardCategory::Special, CountOf(id), owned, CostData->IsMaxLevel(),
                 CostData->IsSelectedMaterialMax());
}

std::uint32_t HomeBlacksmithEquipCompositeMaterial::CountOf(std::uint32_t id) const {
    const auto chosen = CostData->AbrasiveDatas().find(id);
    return chosen == CostData->AbrasiveDatas().end() ? 0 : chosen->second;
}

void HomeBlacksmithEquipCompositeMaterial::SetCount(std::uint32_t id, std::uint32_t count) {
    CostData->SetAbrasiveData(id, count);
    UpdateUI(false);
}

void HomeBlacksmithEquipCompositeMaterial::PlusButtonCallback(MaterialListItem* row) {
    if (held.IsHeld()) return;
    held.Start(engine::Bind(this, [this, id = row->ID()] {
        const auto owned = std::ranges::find(abrasiveDataList, id, &WebApi::Container::Item::iID);
        if (owned == abrasiveDataList.end() || CountOf(id) >= owned->num || CostData->IsMaxLevel()) return false;
        SetCount(id, CountOf(id) + 1);
        return true;
    }));
}

void HomeBlacksmithEquipCompositeMaterial::MinusButtonCallback(MaterialListItem* row) {
    if (held.IsHeld()) return;
    held.Start(engine::Bind(this, [this, id = row->ID()] {
        if (CountOf(id) == 0) return false;
        SetCount(id, CountOf(id) - 1);
        return true;
    }));
}

void HomeBlacksmithEquipCompositeMaterial::ButtonFinishCallback() {
    held.Stop();
    UpdateUI(false);  // the held button stayed as it was
}

// --- both

void HomeBlacksmithEquipCompositeMaterial::UpdateUI(bool isReset) {
    const EquipCompositeData::Result result =
        CostData->Calculation(*home->TableContainer(), compositeDefine, coLvMax, 0);
    menuUI->Set(*CostData, result, coLvMax, !isReset);
    menuUI->SetButton(CostData->IsSelectedMaterial());
    isListStale = true;
    toggles[Abrasives]->SetSelectCount(CostData->AbrasiveDatas().size());
    toggles[Pieces]->SetSelectCount(CostData->CostEquipments().size());
}

/// Once a frame, however much a held button has changed, and only what shows.
void HomeBlacksmithEquipCompositeMaterial::RefreshList() {
    if (!std::exchange(isListStale, false)) return;
    for (const auto& row : ShownList().ScrollItems())
        if (row->Object()->IsActiveSelf()) row->Refresh();
}

LimitedScrollListGrid& HomeBlacksmithEquipCompositeMaterial::ShownList() const {
    return toggles[Pieces]->IsOn() ? *equipScrollContent : *abrasiveScrollContent;
}

void HomeBlacksmithEquipCompositeMaterial::ShowPage(Page page, float duration) {
    isListStale = true;
    abrasivePage->SetActive(page == Abrasives);
    equipPage->SetActive(page == Pieces);
    menuUI->SetStorageUIActive(page == Pieces);
    if (page == Pieces) Header().InSortButton(duration, engine::Ease::OutQuad);
    else Header().OutSortButton(duration, engine::Ease::InQuad);
}

void HomeBlacksmithEquipCompositeMaterial::ToggleReset() {
    toggles[Abrasives]->SetIsOn(true);
    toggles[Pieces]->SetIsOn(false);
}

void HomeBlacksmithEquipCompositeMaterial::ToMenuOKButtonCallback() { home->ToBlacksmithEquipComposite(CostData); }

void HomeBlacksmithEquipCompositeMaterial::ToMenuResetButtonCallback() {
    CostData->Clear(*home->TableContainer(), compositeDefine, coLvMax);
    UpdateUI(true);
}

void HomeBlacksmithEquipCompositeMaterial::OnSort() {
    if (sortFilter->IsOpen()) sortFilter->RewindAndClose();
    else sortFilter->Open();
}

MaterialListItem* HomeBlacksmithEquipCompositeMaterial::GetTutorialFocusMaterialListItem(std::uint32_t itemId) const {
    for (const auto& row : abrasiveScrollContent->ScrollItems())
        if (auto* item = dynamic_cast<MaterialListItem*>(row.Get());
            item && item->Object()->IsActiveSelf() && item->ID() == itemId)
            return item;
    return nullptr;
}

int HomeBlacksmithEquipCompositeMaterial::ChosenAbrasives() const {
    return std::accumulate(CostData->AbrasiveDatas().begin(), CostData->AbrasiveDatas().end(), 0,
                           [](int sum, const auto& entry) { return sum + static_cast<int>(entry.second); });
}

void HomeBlacksmithEquipCompositeMaterial::UpdateLogic() {
    ShownList().UpdateLogic();
    held.UpdateLogic();
    RefreshList();
}

void HomeBlacksmithEquipCompositeMaterial::Finish(SceneHome* homeScene) {
    held.Stop();
    sortFilter->Finish();
    Header().InSortButton(0, engine::Ease::OutQuad);
    SetOriginalPosition();
    homeScene->CommonBackgroundSetActive(false);
    Object()->SetActive(false);
}
