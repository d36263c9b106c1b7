#include "home/blacksmith/materials/HomeBlacksmithEquipAwake.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/EquipCompositeData.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/EquipmentStatusUI.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/myroom/EquipmentCell.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Equipment.h"

REGISTER_COMPONENT(AwakeMaterialIcon)
REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipAwake", HomeBlacksmithEquipAwake)

using namespace Ostravins;

namespace {

constexpr const char *EquipStatusResourceName = "EquipmentStatusUI",
                     *EquipmentIconResourceName = "HomeEquipListItemObj",
                     *SkillListItemResourceName = "HomeSkillListItemObj",
                     *EquipSkillDetailResourceName = "EquipSkillDetailDialog",
                     *ItemSetIconResourceName = "UI/Item/ItemSetIcon",
                     *SkillRuneSlotResourceName = "UI/Home/SkillRuneSlotUI";
constexpr const char* dialogTitle = "Msg_Blacksmith_10007200";

/// By the kind of the piece: weapon, armour, accessory.
const char* ForGroup(EquipGroup group, const char* weapon, const char* armor, const char* accessory) {
    return group == EquipGroup::Weapon ? weapon : group == EquipGroup::Armor ? armor : accessory;
}

}  // namespace

// --- the places for materials

void AwakeMaterialIcon::Init(const engine::Template& equipListItemObj, const engine::Template& itemSetItemObj,
                             engine::Action select) {
    if (!equipListItem) {
        equipListItem = equipListItemObj.Make<EquipmentListItem>(iconRoot);
        equipListItem->SetButtonEnable(false);
        itemSetIcon = itemSetItemObj.Make<::itemSetIcon>(iconRoot);
    }
    selectIcon->Setup(engine::Bind(this, [select] { select(); }));
}

void AwakeMaterialIcon::Show(bool isInUse, engine::Component* content) {
    bg->SetImageSprite(isInUse ? 0 : 1);
    selectIcon->Object()->SetActive(isInUse);
    equipListItem->Object()->SetActive(content == equipListItem);
    itemSetIcon->Object()->SetActive(content == itemSetIcon);
}

void AwakeMaterialIcon::SetupEquip(const SceneHome& home, const Equipment& piece) {
    Show(true, equipListItem);
    FillEquipmentCell(*equipListItem, home, piece);
}

void AwakeMaterialIcon::SetupItem(const SceneHome& home, std::uint32_t id) {
    Show(true, itemSetIcon);
    itemSetIcon->SetItemIcon(&home, id, RewardCategory::Special);
}

// --- the controller

HomeBlacksmithEquipAwakeCtrl::HomeBlacksmithEquipAwakeCtrl()
    : HomeScreenCtrl(
          {.Place = GroupType::BlackSmith,
           .MainUI = "HomeBlacksmithEquipAwake",
           .BgState = 3,
           .Title = "Msg_Blacksmith_10015800",
           .Templates = {EquipStatusResourceName, EquipmentIconResourceName, SkillListItemResourceName,
                         EquipSkillDetailResourceName, ItemSetIconResourceName, SkillRuneSlotResourceName}}) {}

void HomeBlacksmithEquipAwakeCtrl::HandOver(HomeBlacksmithEquipAwake& ui) {
    ui.SetResources({Template(EquipStatusResourceName), Template(EquipmentIconResourceName),
                     Template(SkillListItemResourceName), Template(EquipSkillDetailResourceName),
                     Template(ItemSetIconResourceName), Template(SkillRuneSlotResourceName)});
    ui.SetEquipment(Equipment());
    ui.SetMaterials(materials);
}

// --- the screen

void HomeBlacksmithEquipAwake::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(true);
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    needMaterialTitle->SetText(MessageText("Msg_Blacksmith_10010000"));
    equipPosText->SetText(MessageText("Msg_Blacksmith_10016500"));
    awakePosText->SetText(MessageText("Msg_Blacksmith_10016600"));
    ShowPriceTitle(home, *goMoneyText, *goMoneyImg);
    MakeStatusUI(*resources.status, statusUIRoot);
    MakeSkillDetailDialog(*resources.skillDetail, resources.skill);

    const TableContainer& tables = *home->TableContainer();
    Master::EquipSynthesisMaterial step;
    tables.GetEquipmentSynthesisData(Equipment().iID, Equipment().syLV + 1, step);
    requireQuantity = step.RequireQuantity;
    requireGold = step.RequireGold;
    needMaterialText->SetText(MessageText(
        "Msg_Blacksmith_10016400", 22,
        GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, std::to_string(requireQuantity))));
    use.Read(tables);
    DropUnusable(*materials.pieces);
    ShowStatus();
    CountPossessions();
    SetMaterial();
    resetBtn->SetButtonText(MessageText("Msg_Public_10002900"));
    resetBtn->Setup(engine::Bind(this, &HomeBlacksmithEquipAwake::Reset));
    SetSideInStartPosition();
}

void HomeBlacksmithEquipAwake::ShowStatus() {
    const TableContainer& tables = *home->TableContainer();
    const Record& piece = Equipment();
    const std::uint32_t next = piece.syLV + 1;
    Master::EquipList row;
    Master::EquipUpgradeMaterial upgrade;
    Master::MasterParameter parameter;
    tables.GetEquipment(piece.iID, row);
    tables.GetEquipmentUpgradeData(piece.iID, piece.eLV, upgrade);
    tables.GetMasterParameter(upgrade.Id, parameter);
    equipGroup = static_cast<EquipGroup>(row.EquipGroup);
    rarity = row.Rarity;
    EquipRarityDefineMng rules;
    rules.Init(tables, rarity);
    EquipParameter now, after;
    OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV, piece.syLV, piece.coLV, now);
    OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV, next, piece.coLV, after);

    statusUI->SetStatus(
        home, piece, now.BaseParameter, after.BaseParameter, resources.equipIcon, resources.runeSlot, true);
    statusUI->SetAwakeLevel(
        true, piece.iID, next, static_cast<EquipmentType>(row.EquipType), home->EquipTypeIconScriptable());
    statusUI->SetTitle(true, MessageText(ForGroup(equipGroup, "Msg_Blacksmith_10015900", "Msg_Blacksmith_10016000",
                                                  "Msg_Blacksmith_10016100")));
    if (equipGroup == EquipGroup::Accessory) {
        statusUI->SetCharacteristic(
            equipGroup, after.BaseParameter, now.BaseParameter, static_cast<std::uint16_t>(parameter.Killer));
        statusUI->SetSkill(tables, piece.iID, piece.syLV, next, home->SkillIconScriptable(), skillDetailDialog, true);
    } else {
        statusUI->SetCompoisteLevelCapRelease(rules.GetCompositeMaxLevel(piece.syLV), rules.GetCompositeMaxLevel(next));
        statusUI->SetUpgradeLevelCapRelease(rules.GetUpgradeMaxLevel(piece.syLV), rules.GetUpgradeMaxLevel(next));
    }
}

void HomeBlacksmithEquipAwake::CountPossessions() {
    engine::List<Record> pieces{};
    Database::ClientDatabase::MyAccount()->GetEquipments(pieces);
    equipPosValue->SetText(std::to_string(std::ranges::count_if(
        pieces, [&](const Record& piece) { return piece.iID == Equipment().iID && piece.eAid != Equipment().eAid; })));
    std::uint32_t stones = 0;
    for (const auto& stone : AwakenStones(*home->TableContainer(), rarity)) stones += stone.num;
    awakePosValue->SetText(GameMessageUtil::GetDigitSeparator(stones));
}

void HomeBlacksmithEquipAwake::ChooseMaterials() {
    home->ToBlacksmithMaterialSelect(Equipment(), materials.pieces, materials.stones);
}

void HomeBlacksmithEquipAwake::SetMaterial() {
    const engine::Action select = engine::Bind(this, &HomeBlacksmithEquipAwake::ChooseMaterials);
    const auto& pieces = *materials.pieces;
    const auto& stones = *materials.stones;
    for (std::size_t i = 0; i < materialIcons.size(); ++i) {
        AwakeMaterialIcon& place = *materialIcons[i];
        place.Init(*resources.equipIcon, *resources.itemIcon, select);
        if (i >= requireQuantity) place.SetEmpty();
        else if (i < pieces.size()) place.SetupEquip(*home, pieces[i]);
        else if (i < materials.Count()) place.SetupItem(*home, stones[i - pieces.size()]);
        else place.SetSelectIcon();
    }
    ButtonActive(resetBtn, materials.Count() > 0);
    SetAwakeButton();
}

void HomeBlacksmithEquipAwake::SetAwakeButton() {
    EquipRarityDefineMng rules;
    rules.Init(*home->TableContainer(), rarity);
    const bool isPayable = SetPrice(*goMoneyValue, *goldAndOrbButton, requireGold);
    if (Equipment().syLV >= rules.SynthesisLvMax())
        SetWorkButton(*goldAndOrbButton, "Msg_Blacksmith_10005000", 0, nullptr);
    else if (isPayable && materials.Count() < requireQuantity)
        SetWorkButton(*goldAndOrbButton, "Msg_Blacksmith_10017100", 30,
                      engine::Bind(this, &HomeBlacksmithEquipAwake::ChooseMaterials));
    else if (isPayable)
        SetWorkButton(*goldAndOrbButton, "Msg_Blacksmith_10006400", 40,
                      engine::Bind(this, &HomeBlacksmithEquipAwake::AskCostOver));
}

void HomeBlacksmithEquipAwake::Reset() {
    materials.pieces->clear();
    materials.stones->clear();
    SetMaterial();
}

void HomeBlacksmithEquipAwake::AskCostOver() {
    // Stones that were chosen stay chosen when the player leaves their screen by the back key.
    if (materials.Count() <= std::max<std::size_t>(requireQuantity, materials.agreed)) return AskUse();
    AskToGoOn(
        "Msg_Blacksmith_10007600", "Msg_Blacksmith_10007700", engine::Bind(this, &HomeBlacksmithEquipAwake::AskUse));
}

void HomeBlacksmithEquipAwake::AskUse() {
    if (std::ranges::none_of(*materials.pieces, [this](const Record& piece) { return use.IsUsed(piece.eAid); }))
        return SynthesisEquip();
    AskToGoOn(dialogTitle,
              ForGroup(equipGroup, "Msg_Blacksmith_10018500", "Msg_Blacksmith_10019000", "Msg_Blacksmith_10019100"),
              engine::Bind(this, &HomeBlacksmithEquipAwake::SynthesisEquip));
}

void HomeBlacksmithEquipAwake::SynthesisEquip() {
    using WebApi::Equipment::EquipmentSynthesisResponse;
    engine::List<std::int64_t> ids{engine::Absent};
    engine::List<std::uint32_t> stones{engine::Absent}, counts{engine::Absent};
    if (!materials.pieces->empty()) {
        ids = engine::List<std::int64_t>(materials.pieces->size());
        std::ranges::transform(*materials.pieces, ids.begin(), &Record::eAid);
    }
    if (!materials.stones->empty()) {
        std::vector<std::uint32_t> kinds, amounts;
        for (const std::uint32_t id : *materials.stones) {
            if (std::ranges::find(kinds, id) != kinds.end()) continue;
            kinds.push_back(id);
            amounts.push_back(static_cast<std::uint32_t>(std::ranges::count(*materials.stones, id)));
        }
        stones = kinds;
        counts = amounts;
    }
    synthesis.SendAndStore<EquipmentSynthesisResponse>(
        this,
        [&](auto received, auto failed) {
            WebApi::Equipment::Synthesis(Equipment().eAid, ids, stones, counts, received, failed);
        },
        [this](const EquipmentSynthesisResponse* answer) {
            if (!answer) return;
            materials.pieces->clear();
            materials.stones->clear();
            Record piece = Equipment();
            piece.iID = answer->synthesisResult.iID;
            piece.syNum = answer->synthesisResult.syNum;
            piece.syLV = answer->synthesisResult.syLV;
            SetEquipment(piece);
            LeaveForForge();
            home->ToBlacksmithEquipAwakeEffect(piece);
        });
}

void HomeBlacksmithEquipAwake::Finish(SceneHome*) { HideScreen(); }
