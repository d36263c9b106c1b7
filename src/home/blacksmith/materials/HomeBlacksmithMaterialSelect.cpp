#include "home/blacksmith/materials/HomeBlacksmithMaterialSelect.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/blacksmith/parts/MaterialListItem.h"
#include "home/myroom/EquipmentCell.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(HomeBlacksmithMaterialDataList)
REGISTER_COMPONENT(AwakeStoneMaterialSelectList)
REGISTER_TEMPLATE("UI/Home/HomeBlacksmithMaterialSelect", HomeBlacksmithMaterialSelect)

using namespace Ostravins;

namespace {

constexpr const char *ListItemResourceName = "HomeEquipListItemObj", *ItemSetIconResourceName = "UI/Item/ItemSetIcon";
constexpr std::uint32_t singleSelectSE = 1100120;

}  // namespace

// --- the blocks

void HomeBlacksmithMaterialDataList::Set(
    std::string_view titleMsg, std::int64_t targetId, const Equipments& pieces, const EquipUse& use,
    const SceneHome& home, const engine::Template& equipIconObj, SelectEvent selectEvent, DetailEvent toEquipDetail) {
    Object()->SetActive(!pieces.empty());
    title->SetText(MessageText(titleMsg));
    target = targetId;
    shown = pieces.size();
    for (std::size_t i = 0; i < std::max(shown, equipIconList.size()); ++i) {
        if (i == equipIconList.size())
            equipIconList.push_back(equipIconObj.Make<EquipmentListItem>(iconFieldRect->Object()));
        EquipmentListItem& cell = *equipIconList[i];
        cell.Object()->SetActive(i < shown);
        if (i >= shown) continue;
        cell.ResetUI();
        cell.SetFunc(pieces[i], selectEvent, toEquipDetail);
        cell.SetClickSE(0, singleSelectSE);
        FillEquipmentCell(cell, home, pieces[i]);
        use.Mark(cell, pieces[i].eAid);
        cell.SetLock(pieces[i].IsLock());
        if (pieces[i].eAid == target) cell.SetAwakeTarget(true);
    }
}

void HomeBlacksmithMaterialDataList::UpdateIconStatus(const Equipments& costEquipments, const EquipUse& use,
                                                      bool isFull) {
    for (std::size_t i = 0; i < shown; ++i) {
        EquipmentListItem& cell = *equipIconList[i];
        const Equipment& piece = cell.GetEquipment();
        if (piece.eAid == target) continue;
        if (piece.IsLock() || use.IsWorn(piece.eAid)) {
            cell.SetNotSelectIcon(true);
            continue;
        }
        cell.SetCanselMultiSelect();
        cell.SetMask(false);
        const auto chosen = std::ranges::find(costEquipments, piece.eAid, &Equipment::eAid);
        if (chosen != costEquipments.end())
            cell.SetSelectAwakeMaterial(static_cast<int>(chosen - costEquipments.begin()) + 1);
        else if (isFull) cell.SetEnoughChosen();
    }
}

void AwakeStoneMaterialSelectList::Set(std::string_view titleMsg, const Items& stones, RowAction minus, RowAction plus,
                                       engine::Action release, const std::shared_ptr<engine::Template>& itemSetIcObj) {
    Object()->SetActive(!stones.empty());
    baseMaterialListItem->Object()->SetActive(false);
    title->SetText(MessageText(titleMsg));
    for (std::size_t i = 0; i < std::max(stones.size(), awakeStoneList.size()); ++i) {
        if (i == awakeStoneList.size()) {
            awakeStoneList.push_back(engine::Instantiate(baseMaterialListItem.Get(), iconFieldRect->Object()));
            awakeStoneList[i]->Init(0);
            awakeStoneList[i]->Set(minus, plus, release, nullptr, itemSetIcObj);
        }
        awakeStoneList[i]->Object()->SetActive(i < stones.size());
        if (i < stones.size()) awakeStoneList[i]->SetID(stones[i].iID);
    }
}

void AwakeStoneMaterialSelectList::UpdateListItemStatus(SceneHome* home, const std::vector<std::uint32_t>& cost,
                                                        const Items& stones, bool isFull) {
    for (std::size_t i = 0; i < stones.size(); ++i)
        awakeStoneList[i]->SetData(
            home, stones[i].iID, RewardCategory::Special,
            static_cast<std::uint32_t>(std::ranges::count(cost, stones[i].iID)), stones[i].num, isFull, isFull);
}

// --- the controller

HomeBlacksmithMaterialSelectCtrl::HomeBlacksmithMaterialSelectCtrl()
    : HomeScreenCtrl({.Place = GroupType::BlackSmith,
                      .MainUI = "HomeBlacksmithMaterialSelect",
                      .BgState = 3,
                      .Title = "Msg_Blacksmith_10006900",
                      .Templates = {ListItemResourceName, ItemSetIconResourceName}}) {}

void HomeBlacksmithMaterialSelectCtrl::HandOver(HomeBlacksmithMaterialSelect& ui) {
    ui.SetResources(Template(ListItemResourceName), Template(ItemSetIconResourceName));
    ui.SetData(Equipment(), *CostEquipments, CostAwakeStone);
}

// --- the screen

void HomeBlacksmithMaterialSelect::SetData(const Equipment& reqEquipment, const Equipments& reqCostEquipments,
                                           Stones reqCostAwakeStone) {
    awakeEquipment = reqEquipment;
    costEquipments = reqCostEquipments;
    costStones = std::move(reqCostAwakeStone);
    equipmentDetailId = 0;
    listScrollRect->SetNormalized({0, 1});
}

void HomeBlacksmithMaterialSelect::Init(SceneHome* homeScene) {
    home = homeScene;
    held.Stop();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    std::erase_if(costEquipments, [&](const Equipment& piece) { return piece.eAid == equipmentDetailId; });
    equipmentDetailId = 0;

    const TableContainer& tables = *home->TableContainer();
    Master::EquipList row;
    Master::EquipSynthesisMaterial step;
    tables.GetEquipment(awakeEquipment.iID, row);
    tables.GetEquipmentSynthesisData(awakeEquipment.iID, awakeEquipment.syLV + 1, step);
    maxNeedCost = step.RequireQuantity;
    possessionStones = AwakenStones(tables, row.Rarity);
    use.Read(tables);
    static constexpr const char* titles[] = {
        "Msg_Blacksmith_10006900", "Msg_Blacksmith_10006600", "Msg_Blacksmith_10006700", "Msg_Blacksmith_10006800"};
    SetHeaderTitleMsg(MessageText(titles[row.EquipGroup < std::size(titles) ? row.EquipGroup : 0]));
    materialCountText->SetText(MessageText("Msg_Blacksmith_10008000"));
    ShowPrice(step.RequireGold);
    ShowPieces();
    awakeStoneList->Set("Msg_Blacksmith_10017600", possessionStones,
                        engine::Bind(this, [this](MaterialListItem* cell) { MinusButtonCallback(cell->ID()); }),
                        engine::Bind(this, [this](MaterialListItem* cell) { PlusButtonCallback(cell->ID()); }),
                        engine::Bind(this, &HomeBlacksmithMaterialSelect::FinishAutoLogic), ItemSetIconResource);
    okButton->SetButtonText(MessageText("Msg_Public_10000100"));
    okButton->Setup(engine::Bind(this, &HomeBlacksmithMaterialSelect::Ok));
    resetButton->SetButtonText(MessageText("Msg_Public_10002900"));
    resetButton->Setup(engine::Bind(this, &HomeBlacksmithMaterialSelect::Reset));
    UpdateStatus();
    SetSideInStartPosition();
}

void HomeBlacksmithMaterialSelect::ShowPrice(std::uint32_t gold) {
    HomeBlacksmithWorkUI::ShowPriceTitle(home, *needGoldText, *needGoldImg);
    HomeBlacksmithWorkUI::ShowPrice(*needGoldValue, gold);
}

void HomeBlacksmithMaterialSelect::ShowPieces() {
    engine::List<Equipment> all{};
    Database::ClientDatabase::MyAccount()->GetEquipments(all);
    Equipments plain, improved;
    for (const Equipment& piece : all) {
        if (piece.iID != awakeEquipment.iID) continue;
        (piece.syNum == 0 && piece.eLV < 2 && piece.syLV < 2 ? plain : improved).push_back(piece);
    }
    const auto show = [this](HomeBlacksmithMaterialDataList& block, const char* title, const Equipments& pieces) {
        block.Set(title, awakeEquipment.eAid, pieces, use, *home, *EquipmentItemResource,
                  engine::Bind(this, &HomeBlacksmithMaterialSelect::SelectEquip),
                  engine::Bind(this, &HomeBlacksmithMaterialSelect::ToEquipmentDetail));
    };
    show(*materialList, "Msg_Blacksmith_10006900", plain);
    show(*enhancedMaterialList, "Msg_Blacksmith_10007000", improved);
}

void HomeBlacksmithMaterialSelect::UpdateStatus() {
    const std::string text =
        GameMessageUtil::GetFractionMessage(std::to_string(Chosen()), 25, std::to_string(maxNeedCost), 20);
    materialCountValue->SetText(
        Chosen() > maxNeedCost ? GameMessageUtil::FormatColorMessage(MsgColorCode::Red, text) : text);
    UpdateButton();
    UpdateMaterialDataList();
}

void HomeBlacksmithMaterialSelect::UpdateButton() {
    ButtonActive(okButton, Chosen() > 0 && Chosen() >= maxNeedCost);
    ButtonActive(resetButton, Chosen() > 0);
}

void HomeBlacksmithMaterialSelect::UpdateMaterialDataList() {
    const bool isFull = Chosen() == maxNeedCost;
    materialList->UpdateIconStatus(costEquipments, use, isFull);
    enhancedMaterialList->UpdateIconStatus(costEquipments, use, isFull);
    awakeStoneList->UpdateListItemStatus(home, *costStones, possessionStones, isFull);
}

void HomeBlacksmithMaterialSelect::SelectEquip(const Equipment& equipment, EquipmentListItem*) {
    if (use.IsWorn(equipment.eAid) || equipment.eAid == awakeEquipment.eAid || equipment.IsLock())
        return ToEquipmentDetail(equipment);
    const auto isSame = [&](const Equipment& piece) { return piece.eAid == equipment.eAid; };
    if (std::erase_if(costEquipments, isSame) == 0) {
        if (Chosen() != 0 && Chosen() >= maxNeedCost) return;
        costEquipments.push_back(equipment);
    }
    UpdateStatus();
}

void HomeBlacksmithMaterialSelect::ToEquipmentDetail(const Equipment& equipment) {
    equipmentDetailId = equipment.eAid;
    home->ToEquipDetail(equipment, true, true);
}

// --- stones

void HomeBlacksmithMaterialSelect::MinusButtonCallback(std::uint32_t id) {
    held.Start(engine::Bind(this, [this, id] { return RemoveStone(id); }));
}

void HomeBlacksmithMaterialSelect::PlusButtonCallback(std::uint32_t id) {
    held.Start(engine::Bind(this, [this, id] { return AddStone(id); }), 1);
}

void HomeBlacksmithMaterialSelect::FinishAutoLogic() {
    held.Stop();
    UpdateStatus();  // the held button stayed as it was
}

bool HomeBlacksmithMaterialSelect::AddStone(std::uint32_t id) {
    const auto owned = std::ranges::find(possessionStones, id, &WebApi::Container::Item::iID);
    if (owned == possessionStones.end() || costStones->size() >= maxNeedCost ||
        std::ranges::count(*costStones, id) >= static_cast<std::ptrdiff_t>(owned->num))
        return false;
    costStones->push_back(id);
    UpdateStatus();
    return true;
}

bool HomeBlacksmithMaterialSelect::RemoveStone(std::uint32_t id) {
    const auto last = std::find(costStones->rbegin(), costStones->rend(), id);
    if (last == costStones->rend()) return false;
    costStones->erase(std::next(last).base());
    UpdateStatus();
    return true;
}

// --- leaving

void HomeBlacksmithMaterialSelect::Ok() {
    const bool isCostOver = Chosen() > maxNeedCost;
    const engine::Action goOn = engine::Bind(this, [this, isCostOver] {
        home->ToBlacksmithEquipAwake(
            awakeEquipment, std::make_shared<Equipments>(costEquipments), costStones, isCostOver);
    });
    if (isCostOver) AskToGoOn("Msg_Blacksmith_10007600", "Msg_Blacksmith_10007700", goOn);
    else goOn();
}

void HomeBlacksmithMaterialSelect::Reset() {
    costEquipments.clear();
    costStones->clear();
    UpdateStatus();
}

void HomeBlacksmithMaterialSelect::UpdateLogic() { held.UpdateLogic(); }

void HomeBlacksmithMaterialSelect::Finish(SceneHome* homeScene) {
    held.Stop();
    SetOriginalPosition();
    homeScene->CommonBackgroundSetActive(false);
    Object()->SetActive(false);
}
