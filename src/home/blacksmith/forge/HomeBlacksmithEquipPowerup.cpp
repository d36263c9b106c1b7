/*
 * Shows a piece beside what it would be one upgrade level higher, with the materials and the
 * price, and sends the upgrade. Init makes the parts, reads the row for the next level and hands
 * it to ShowStatus and SetMaterial; whether materials are short then decides what the button does.
 * When the answer comes, the upgraded piece replaces the held one and the forge effect is opened
 * with it.
 */
#include "home/blacksmith/forge/HomeBlacksmithEquipPowerup.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipmentStatusUI.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/blacksmith/forge/HomeBlacksmithMaterialButton.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Equipment.h"

REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipPowerup", HomeBlacksmithEquipPowerupInfo)

using namespace Ostravins;

namespace {

// Each name stands both in the controller's Templates and in HandOver, so a new one has to be
// added in both places.
constexpr const char *EquipStatusResourceName = "EquipmentStatusUI",
                     *EquipmentIconResourceName = "HomeEquipListItemObj",
                     *SkillListItemResourceName = "HomeSkillListItemObj",
                     *EquipSkillDetailResourceName = "EquipSkillDetailDialog",
                     *ItemSetIconResourceName = "UI/Item/ItemSetIcon", *ItemDetailResourceName = "HomeItemDetailPopup";

}  // namespace

// --- the controller

HomeBlacksmithEquipPowerupCtrl::HomeBlacksmithEquipPowerupCtrl()
    : HomeScreenCtrl({.Place = GroupType::BlackSmith,
                      .MainUI = "HomeBlacksmithEquipPowerup",
                      .BgState = 2,
                      .Title = "Msg_Blacksmith_10014000",
                      .Templates = {EquipStatusResourceName, EquipmentIconResourceName, SkillListItemResourceName,
                                    EquipSkillDetailResourceName, ItemSetIconResourceName, ItemDetailResourceName}}) {}

void HomeBlacksmithEquipPowerupCtrl::HandOver(HomeBlacksmithEquipPowerupInfo& ui) {
    // The templates are passed by position, so their order has to follow the fields that they
    // fill.
    ui.SetTemplates(
        {Template(EquipStatusResourceName), Template(EquipmentIconResourceName), Template(SkillListItemResourceName),
         Template(EquipSkillDetailResourceName), Template(ItemSetIconResourceName), Template(ItemDetailResourceName)});
    ui.SetPowerupEquipment(PowerupEquipment());
}

// --- the screen

void HomeBlacksmithEquipPowerupInfo::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(true);
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    materialTitle->SetText(MessageText("Msg_Blacksmith_10010000"));
    ShowPriceTitle(home, *priceText, *priceImg);
    // The status display, the skill dialog and the item popup are made here, and the steps below
    // use them.
    MakeParts();
    const Equipment& piece = PowerupEquipment();
    Master::EquipUpgradeMaterial next;
    // Costs are kept under the level to be reached: a piece at eLV 4 reads the row for 5.
    home->TableContainer()->GetEquipmentUpgradeData(piece.iID, piece.eLV + 1, next);
    ShowStatus(next);
    // SetMaterial fills the buttons as well as answering whether something is short, so this one
    // line draws the whole lower part.
    SetUpgradeButton(SetMaterial(next), next.UpgradePrice);
    SetSideInStartPosition();
}

void HomeBlacksmithEquipPowerupInfo::MakeParts() {
    MakeStatusUI(*templates.status, statusUIRoot);
    MakeSkillDetailDialog(*templates.skillDetail, templates.skill);
    // The popup also tells that this has run before; a second Init stops here and makes no second
    // one.
    if (itemDetailPopup) return;
    itemDetailPopup = templates.itemDetail->Make<HomeItemDetailPopup>(Object());
    itemDetailPopup->Object()->SetActive(false);
    // This icon is the pattern that SetMaterial copies its buttons from.
    materialIcon->SetupEmpty();
}

void HomeBlacksmithEquipPowerupInfo::ShowStatus(const UpgradeRow& next) {
    const Equipment& piece = PowerupEquipment();
    const TableContainer& tables = *home->TableContainer();
    Master::MasterParameter parameter;
    Master::EquipList row;
    tables.GetMasterParameter(next.Id, parameter);
    tables.GetEquipment(piece.iID, row);
    const auto group = static_cast<EquipGroup>(row.EquipGroup);
    EquipParameter now, after;
    // The two calls differ in eLV alone, so the difference shown comes from the upgrade and not
    // from syLV or coLV.
    OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV, piece.syLV, piece.coLV, now);
    OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV + 1, piece.syLV, piece.coLV, after);

    statusUI->SetStatus(home, piece, now.BaseParameter, after.BaseParameter, templates.equipIcon, nullptr, false);
    statusUI->SetUpgradeLevel(true, piece.eLV + 1);
    // Takes the values after the upgrade first, the other way round from SetStatus.
    statusUI->SetCharacteristic(
        group, after.BaseParameter, now.BaseParameter, static_cast<std::uint16_t>(parameter.Killer));
    statusUI->SetSkill(
        tables, piece.iID, piece.eLV, piece.eLV + 1, home->SkillIconScriptable(), skillDetailDialog, true);
    statusUI->SetTitle(
        group != EquipGroup::Accessory,
        MessageText(group == EquipGroup::Weapon ? "Msg_Blacksmith_10014100" : "Msg_Blacksmith_10014200"));
}

// Fills a button for each material and answers true when at least one is short.
bool HomeBlacksmithEquipPowerupInfo::SetMaterial(const UpgradeRow& next) {
    const TableContainer& tables = *home->TableContainer();
    const auto ids = next.UpgradeMaterialItemIdValue(tables.EquipmentUpgradeAccessor());
    const auto amounts = next.UpgradeMaterialItemNumberValue(tables.EquipmentUpgradeAccessor());
    engine::List<WebApi::Container::Item> items{};
    Database::ClientDatabase::MyAccount()->GetItems(items);
    // Buttons are kept between calls, so those beyond the new number of materials would otherwise
    // go on showing old ones.
    for (const auto& button : materialItemObjects) button->SetupEmpty();
    bool isShort = false;
    for (std::size_t i = 0; i < ids.size(); ++i) {
        // Buttons are added only as they run out: with 3 there and 4 materials, one is made at
        // index 3. As i grows by one, the list is never more than one behind.
        if (i == materialItemObjects.size()) {
            materialItemObjects.push_back(engine::Instantiate(materialIcon.Get(), materialRoot->Object()));
            materialItemObjects[i]->Init(home, *templates.itemIcon,
                                         engine::Bind(this, &HomeBlacksmithEquipPowerupInfo::OpenMaterialDetailDialog));
        }
        // The list of amounts may be shorter than that of the ids; a material without an amount
        // needs 0.
        const std::uint32_t amount = i < amounts.size() ? amounts[i] : 0;
        Master::ItemList row;
        const bool isKnown = tables.GetItemList(ids[i], row);
        const auto category = static_cast<RewardCategory>(row.Category);
        const auto* owned = std::ranges::find(items, ids[i], &WebApi::Container::Item::iID);
        // A material that has no row or that the player doesn't own counts as short, even when the
        // amount is 0.
        if (isKnown && owned != items.end()) {
            materialItemObjects[i]->Setup(ids[i], category, amount, owned->num);
            // Owning 3 where 5 are needed makes the whole upgrade short, and later materials can't
            // undo it.
            isShort |= owned->num < amount;
        } else {
            materialItemObjects[i]->SetupUnknown(ids[i], category, amount);
            isShort = true;
        }
    }
    return isShort;
}

void HomeBlacksmithEquipPowerupInfo::SetUpgradeButton(bool isEmptyMaterial, std::uint32_t money) {
    // The price comes first: if SetPrice answers false, the button stays as it left it and the
    // materials no longer matter.
    if (!SetPrice(*priceValue, *upgradeButton, money)) return;
    // With materials short the button gets no callback, so UpgradeEquip can't be started from it.
    if (isEmptyMaterial) SetWorkButton(*upgradeButton, "Msg_Blacksmith_10004000", 30, nullptr);
    else
        SetWorkButton(*upgradeButton, "Msg_Blacksmith_10003800", 40,
                      engine::Bind(this, &HomeBlacksmithEquipPowerupInfo::UpgradeEquip));
}

void HomeBlacksmithEquipPowerupInfo::OpenMaterialDetailDialog(std::uint32_t itemId, RewardCategory category,
                                                              bool isUnknown) {
    const bool isMaterial = category == RewardCategory::Material;
    // Other categories open no popup. Of the three that do, Material has its own icons, while
    // ConsumableItem and Special share the consumption icons.
    if (!isMaterial && category != RewardCategory::ConsumableItem && category != RewardCategory::Special) return;
    itemDetailPopup->SetItemDetailWithUnknownCheck(
        *home->TableContainer(), itemId, category, isUnknown,
        isMaterial ? home->MaterialIconScriptable() : home->ConsumptionIconScriptable());
}

void HomeBlacksmithEquipPowerupInfo::UpgradeEquip() {
    using WebApi::Equipment::EquipmentUpgradeResponse;
    // Copied out because the answer comes later and has to be matched with the piece that was
    // sent.
    const std::int64_t eAid = PowerupEquipment().eAid;
    upgrade.SendAndStore<EquipmentUpgradeResponse>(
        this, [eAid](auto received, auto failed) { WebApi::Equipment::Upgrade(eAid, received, failed); },
        [this, eAid](const EquipmentUpgradeResponse* answer) {
            // Without an answer the screen stays as it is, with the old piece.
            if (!answer) return;
            const auto& pieces = answer->equipments;
            if (pieces.empty()) return ToEquipmentList(home);  // nothing to go on with
            const auto* own = std::ranges::find(pieces, eAid, &Equipment::eAid);
            // The list isn't empty at this point, so its first piece can stand in when none has
            // the same eAid. The held piece is replaced before the effect is opened, which is
            // given the new state.
            SetPowerupEquipment(own == pieces.end() ? pieces.front() : *own);
            LeaveForForge();
            home->ToBlacksmithEquipPowerupEffect(PowerupEquipment());
        });
}

void HomeBlacksmithEquipPowerupInfo::Finish(SceneHome*) {
    // Uses the scene kept by Init and not the argument, so Init must have run before.
    home->SetActiveToModelCamera(false, 1, false);
    HideScreen();
}
