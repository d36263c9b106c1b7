/*
 * Fills and runs one page of the gacha screen: either a plain picture, or a piece of equipment
 * with its name, parameters, traits, skills and a model or icon. Init resets the page, registers
 * its front part and fills the sections from the master tables. After that, SetForntUIActive
 * records whether the page is in view, and UpdateLogic brings the model and its back effect in
 * line with that once the model has been built. Finish must come last, because it lets go of the
 * front canvas manager and the effect player that the other methods use.
 */
#include "home/shop/gacha/HomeGachaPageListItem.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/FxParam.h"
#include "gameplay_common/ElementUI.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "gameplay_common/SkillItemUI.h"
#include "home/shop/gacha/GachaDataMng.h"
#include "home/shop/gacha/HomeGachaDetail.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/FrontCanvasManager.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Home/HomeGachaPageListItem", HomeGachaPageListItem)

using Ostravins::EquipGroup;
using Ostravins::GachaViewType;
using Ostravins::OstravinsSystemUtil;

namespace {

// The names are completed at run time: frame index 7 gives kx_gacha_frame_007, since D3 pads to
// three digits, while rarity 5 gives kx_gacha_text_rarity_5 without padding.
constexpr const char *BannerBgName = "kx_gacha_bg_001", *BannerFrameNameFormat = "kx_gacha_frame_{0:D3}",
                     *BannerRarityTextNameFormat = "kx_gacha_text_rarity_{0}",
                     *EquipNameImageFormat = "kx_gacha_banner_name_{0}";
constexpr std::uint32_t BackEffectReqNo = 799;
constexpr float backEffectScale = 0.5f;
/// What a page may show as a model, as a picture, or not at all.
enum ShownCategory : std::uint8_t { Weapon = 1, Armor, Accessory };

// The native size comes from the sprite, so it is set after the sprite has been assigned. Turning
// the object on matters because Clear switches several of these images off.
void ShowSprite(const SceneHome::SpriteTable& sprites, engine::Image* image, const std::string& name) {
    sprites->GetSpriteAndMaterial(name, image->sprite, image->material);
    image->SetNativeSize();
    image->Object()->SetActive(true);
}

// Maps a parameter type to its field, so that the sorted list of types can drive the display. Hp
// is cast to fit the common return type, and a type not listed here gives 0.
std::int32_t ValueOf(const Ostravins::BaseParameter& values, Ostravins::ParamType type) {
    using Ostravins::ParamType;
    switch (type) {
        case ParamType::Hp: return static_cast<std::int32_t>(values.Hp);
        case ParamType::Str: return values.Str;
        case ParamType::Def: return values.Def;
        case ParamType::Int: return values.Int;
        case ParamType::Mnd: return values.Mnd;
        case ParamType::Tec: return values.Tec;
        case ParamType::Cri: return values.Cri;
        case ParamType::Grd: return values.Grd;
    }
    return 0;
}

}  // namespace

// Can run again on an item that was already used: the old content is cleared before the new is
// filled in. A Top page stops after its picture; other pages go on to look up the equipment.
void HomeGachaPageListItem::Init(const engine::Template& baseEquipModelCtrlObj, SceneHome* home,
                                 const Ostravins::GachaViewData& viewData, int num, PageAction callback) {
    homeScene = home;
    viewNum = num;
    SetIndex(num);
    // Pages lie side by side, offset by their own width: with a width of 700, page 2 sits at x =
    // 1400.
    Object()->SetLocalPosition({static_cast<float>(num) * Object()->Size().x, 0, 0});
    effectPlayer = home->EffectPlayer();
    // The page starts out of view, so a model that finishes loading stays hidden until
    // SetForntUIActive(true) is called.
    isModelActive = false;
    Clear();
    RegisterFront();
    home->GachaBannerUIScriptable()->GetSpriteAndMaterial(
        engine::FormatText(BannerFrameNameFormat, viewData.FrameUiIndex), bgFrameImg->sprite, bgFrameImg->material);
    // A Top page has no equipment behind it, so its button is disabled and gets no handler.
    button->SetControllable(!viewData.IsType(GachaViewType::Top));
    if (viewData.IsType(GachaViewType::Top)) {
        ShowPicture(viewData);
        return;
    }
    const TableContainer& tables = *home->TableContainer();
    Ostravins::Master::EquipList row;
    tables.GetEquipment(viewData.ItemId, row);
    const Equipment preview = ShowEquipment(tables, row);
    // Other view types still show the texts and parameters from ShowEquipment, but neither a model
    // nor an accessory icon.
    if (viewData.IsType(GachaViewType::Equipment)) ShowModel(baseEquipModelCtrlObj, viewData, row, preview.syLV);
    // Relies on the three categories being consecutive: 1, 2 and 3 pass, while 0 or 4 leaves the
    // button without effect.
    const bool hasDetail = viewData.ItemCategory >= Weapon && viewData.ItemCategory <= Accessory;
    // The handler runs long after Init has returned, so callback, preview and hasDetail are
    // captured by value. The page number is reported first, before the scene is asked to move to
    // the equipment detail.
    button->Setup(engine::Bind(this, [this, callback, preview, hasDetail] {
        if (!hasDetail) return;
        callback(viewNum);
        homeScene->ToEquipDetail(preview, true, false);
    }));
}

// Switches off every section that is filled conditionally, so the fill steps need only turn on
// what they use. The model is deleted but its controller is kept, and ShowModel uses it again.
void HomeGachaPageListItem::Clear() {
    for (engine::SceneObject* part :
         {modelRoot.Get(), accImg->Object(), equipNameImg->Object(), compatibilityRoot.Get(), characteristicRoot.Get(),
          skillRoot.Get(), paramRoot.Get(), rarityImg->Object(), descriptRoot.Get()})
        part->SetActive(false);
    for (const auto& caption : itemTextList) caption->SetText("");
    equipRarity = 0;
    if (equipmentModelCtrl) equipmentModelCtrl->DeleteModel();
}

// The page number serves as the name of the front part, which keeps pages of this type apart.
// SetForntUIActive and UpdateLogic look the part up by the same name, so it must not change after
// this. Without a manager the page goes on without a front part.
void HomeGachaPageListItem::RegisterFront() {
    frontCanvasManager = homeScene->FrontCanvasManager();
    frontUiName = std::to_string(viewNum);
    if (!frontCanvasManager) return;
    frontCanvasManager->SetFrontUI(typeid(HomeGachaPageListItem), frontUI, frontUiName, typeid(HomeGachaDetail),
                                   HomeGachaDetail::FrontMaskName, false, false);
    frontCanvasManager->SetActiveUI(typeid(HomeGachaPageListItem), false);
}

// An empty name skips the sprite lookup. The effect is stopped because a picture page has no model
// for it to stand behind.
void HomeGachaPageListItem::ShowPicture(const Ostravins::GachaViewData& viewData) {
    if (!viewData.BgUiName.empty()) ShowSprite(homeScene->GachaBannerUIScriptable(), backgraound, viewData.BgUiName);
    BackEffectStop();
}

// Shows the equipment as it would be at its highest levels, and returns those levels so that the
// detail view opened by the button matches the page.
HomeGachaPageListItem::Equipment HomeGachaPageListItem::ShowEquipment(const TableContainer& tables,
                                                                      const EquipList& row) {
    equipRarity = static_cast<std::uint8_t>(row.Rarity);
    Ostravins::EquipRarityDefineMng rules;
    rules.Init(tables, row.Rarity);
    // Order matters: the rarity gives the highest syLv, and that value in turn gives the limits
    // for eLv and coLv.
    const std::uint32_t syLv = rules.SynthesisLvMax(), eLv = rules.GetUpgradeMaxLevel(syLv),
                        coLv = rules.GetCompositeMaxLevel(syLv);
    // The upgrade row for this equipment at eLv supplies the id of the master parameters, which
    // are read below for Killer.
    Ostravins::Master::EquipUpgradeMaterial upgrade;
    tables.GetEquipmentUpgradeData(row.Id, eLv, upgrade);
    Ostravins::Master::MasterParameter master;
    tables.GetMasterParameter(upgrade.Id, master);
    Ostravins::EquipParameter best;
    OstravinsSharedUtil::GetEquipParameter(tables, row.Id, eLv, syLv, coLv, best);
    const Ostravins::BaseParameter& values = best.BaseParameter;
    const auto group = static_cast<EquipGroup>(row.EquipGroup);
    const auto type = static_cast<Ostravins::EquipmentType>(row.EquipType);

    ShowSprite(
        homeScene->GachaBannerEquipNameScriptable(), equipNameImg, engine::FormatText(EquipNameImageFormat, row.Id));
    compatibilityRoot->SetActive(true);
    // Equipment types count from 1 and the sprites from 0, so type 1 uses sprite 0.
    compatibilityIcon->SetImageSprite(static_cast<int>(row.EquipType) - 1);
    compatibilityText->SetText(OstravinsSystemUtil::GetEquipmentTypeName(type));
    descriptRoot->SetActive(true);
    using Ostravins::DataCategory;
    // Any group other than armor or accessory is described from the weapon texts.
    descriptText->SetText(OstravinsSystemUtil::GetDataDesc(
        tables,
        group == EquipGroup::Armor       ? DataCategory::Armor
        : group == EquipGroup::Accessory ? DataCategory::Accessory
                                         : DataCategory::Weapon,
        row.DescMsgId));
    ShowSprite(
        homeScene->GachaBannerUIScriptable(), rarityImg, engine::FormatText(BannerRarityTextNameFormat, row.Rarity));
    ShowSprite(homeScene->GachaBannerUIScriptable(), backgraound, BannerBgName);

    paramRoot->SetActive(true);
    warningText->SetText(MessageText("Msg_Gacha_10002400"));
    // All rows are hidden first, because the sorted list may be shorter than the number of rows.
    for (const auto& shown : paramUIList) shown->Object()->SetActive(false);
    const auto types = OstravinsSystemUtil::SortEquipParamType(group, type, values);
    // The first type goes to the caption and the rest to the rows, hence i - 1 and the bound i <=
    // size. With 6 types and 3 rows, i runs from 0 to 3: one caption, three rows, and the last two
    // types are left out.
    for (std::size_t i = 0; i < types.size() && i <= paramUIList.size(); ++i) {
        if (i == 0) {
            captionParamUI->Setup(types[i], ValueOf(values, types[i]));
        } else {
            paramUIList[i - 1]->Object()->SetActive(true);
            paramUIList[i - 1]->Setup(types[i], ValueOf(values, types[i]), 0, false);
        }
    }
    // The same values are passed as current and previous, so there is no difference between the
    // two to display.
    SetCharacteristic(group, values, values, master.Killer);
    SetSkill(tables, row.Id, eLv, homeScene->SkillIconScriptable());
    // Has to follow SetCharacteristic and SetSkill, since both may hide their root. A caption is
    // written only for a section that is still on; the others keep the empty text from Clear.
    const std::pair<const char*, const engine::SceneObject*> captions[] = {
        {"Msg_Gacha_10001700", compatibilityRoot},
        {"Msg_Gacha_10001800", characteristicRoot},
        {"Msg_Gacha_10001900", paramRoot},
        {"Msg_Gacha_10002500", skillRoot}};
    for (std::size_t i = 0; i < std::min(std::size(captions), itemTextList.size()); ++i)
        if (captions[i].second->IsActiveSelf()) itemTextList[i]->SetText(MessageText(captions[i].first));
    return {.iID = row.Id, .eLV = eLv, .syLV = syLv, .coLV = coLv};
}

// Weapons and armor are shown as a rotating model, accessories as a large icon. The root is
// switched on while the model loads, and the callback given to Setup switches it off.
void HomeGachaPageListItem::ShowModel(const engine::Template& baseEquipModelCtrlObj,
                                      const Ostravins::GachaViewData& viewData, const EquipList& row,
                                      std::uint32_t awakeLevel) {
    if (viewData.ItemCategory == Weapon || viewData.ItemCategory == Armor) {
        modelRoot->SetActive(true);
        if (!equipmentModelCtrl) equipmentModelCtrl = baseEquipModelCtrlObj.Make<EquipmentModelController>(modelRoot);
        // Shown again by the next frame, if this is the page in view.
        equipmentModelCtrl->Setup(*homeScene->TableContainer(), row, awakeLevel, true,
                                  engine::Bind(this, [this] { modelRoot->SetActive(false); }), false);
    } else if (viewData.ItemCategory == Accessory) {
        OstravinsSystemUtil::GetAccessoryLargeIcon(
            *homeScene->TableContainer(), homeScene->AccessoryScriptable(), row.Id, accImg->sprite, accImg->material);
        accImg->SetNativeSize();
        accImg->Object()->SetActive(true);
    }
}

// Armor and accessories show the defense part, weapons show an element and a killer. If there is
// nothing to show, the whole section is hidden again, which also drops its caption in
// ShowEquipment.
void HomeGachaPageListItem::SetCharacteristic(EquipGroup equipGroup, const Ostravins::BaseParameter& param,
                                              const Ostravins::BaseParameter& prevParam, std::uint16_t killerType) {
    characteristicRoot->SetActive(true);
    if (equipGroup == EquipGroup::Armor || equipGroup == EquipGroup::Accessory) {
        elemAtkUI->Object()->SetActive(false);
        killerUI->Object()->SetActive(false);
        defenseRoot->SetActive(true);
        if (!elemCtrlUI->SetParamAndActive(param, prevParam, false, false, true)) characteristicRoot->SetActive(false);
    } else if (equipGroup == EquipGroup::Weapon) {
        using Ostravins::ElementalType;
        defenseRoot->SetActive(false);
        // The order must match the numeric values of ElementalType, because the position found is
        // cast to that type.
        const std::int32_t attacks[] = {param.FireAttack,  param.WaterAttack, param.WindAttack,
                                        param.EarthAttack, param.LightAttack, param.DarkAttack};
        // The first positive value wins: 0, 0, 30, 0, 0, 12 gives position 2 with attack 30, and
        // the 12 is not shown. If none is positive, Fire with 0 is passed.
        const auto* element = std::ranges::find_if(attacks, [](std::int32_t attack) { return attack > 0; });
        const bool hasElement = element != std::end(attacks);
        elemAtkUI->Object()->SetActive(true);
        elemAtkUI->Setup(hasElement ? static_cast<ElementalType>(element - attacks) : ElementalType::Fire,
                         hasElement ? *element : 0, true, false, false);
        killerUI->Object()->SetActive(true);
        // killerUI->Setup stands first in the condition so that it runs even when there is an
        // element; swapping the two would skip it for such weapons.
        if (!killerUI->Setup(killerType) && !hasElement) characteristicRoot->SetActive(false);
    }
}

// The section starts hidden and is turned on by the first skill that is present, so equipment
// without skills, or with a failed lookup, shows no skill section.
void HomeGachaPageListItem::SetSkill(const TableContainer& container, std::uint32_t id, std::uint32_t lv,
                                     const std::shared_ptr<SpriteScriptableObject>& sprites) {
    skillRoot->SetActive(false);
    Ostravins::Master::EquipList row;
    Ostravins::Master::EquipUpgradeMaterial upgrade;
    if (!container.GetEquipment(id, row) || !container.GetEquipmentUpgradeData(id, lv, upgrade)) return;
    const auto types = row.SkillTypesValue(container.EquipmentAccessor());
    const auto groups = row.SkillGroupIdsValue(container.EquipmentAccessor());
    const auto levels = upgrade.SkillLevelsValue(container.EquipmentUpgradeAccessor());
    // The types and groups come from the equipment row, the levels from the upgrade row, so their
    // lengths may differ. With 3, 3 and 2 entries, only slots 0 and 1 can be filled.
    const std::size_t known = std::min({types.size(), groups.size(), levels.size()});
    for (std::size_t i = 0; i < skillItemUI.size(); ++i) {
        // The range check comes first and guards the three index reads. A 0 in any of the lists
        // marks an empty slot.
        const bool isThere = i < known && types[i] != 0 && groups[i] != 0 && levels[i] != 0;
        skillItemUI[i]->Object()->SetActive(isThere);
        if (!isThere) continue;
        skillItemUI[i]->Setup(
            container, groups[i], levels[i], static_cast<Ostravins::SkillKind>(types[i]), false, sprites);
        skillItemUI[i]->ChangeGachaPageSkillUI();
        skillRoot->SetActive(true);
    }
}

void HomeGachaPageListItem::UpdateLogic() {
    // Compares the wanted state with the actual one on each update. While the model is still
    // loading, SetModelActive returns without a change, so the attempt repeats until the model is
    // ready.
    if (modelRoot->IsActiveSelf() != isModelActive) SetModelActive(isModelActive);
    if (equipmentModelCtrl) equipmentModelCtrl->UpdateLogic();
    // The transform is handed over again on each update, so that the front part can follow a page
    // that is being scrolled.
    if (frontCanvasManager)
        frontCanvasManager->SetTransform(typeid(HomeGachaPageListItem), frontUiName, frontUIRoot,
                                         typeid(HomeGachaDetail), HomeGachaDetail::FrontMaskName);
}

// Switches the front part at once but only records the wish for the model; UpdateLogic carries it
// out. Without a manager, the wish is not recorded either.
void HomeGachaPageListItem::SetForntUIActive(bool isActive) {
    if (!frontCanvasManager) return;
    frontCanvasManager->SetActiveUI(typeid(HomeGachaPageListItem), frontUiName, isActive);
    isModelActive = isActive;
}

// Also false when no controller was ever made, as on a picture page, so SetModelActive does
// nothing there.
bool HomeGachaPageListItem::IsModelCreateComplete() const {
    return equipmentModelCtrl && equipmentModelCtrl->IsModelCreateComplete();
}

// Rotation, animation and back effect change together with the model, so a page out of view does
// not keep them running.
void HomeGachaPageListItem::SetModelActive(bool isActive) {
    if (!IsModelCreateComplete()) return;
    modelRoot->SetActive(isActive);
    equipmentModelCtrl->SetAutoRotate(isActive);
    if (isActive) {
        equipmentModelCtrl->SetAnimation(EquipmentModelController::ModelAnimation, 0);
        BackEffectPlay();
    } else {
        BackEffectStop();
    }
}

// Any earlier effect is stopped first, since its handle is about to be overwritten and it could no
// longer be stopped through this item.
void HomeGachaPageListItem::BackEffectPlay() {
    BackEffectStop();
    if (!effectPlayer) return;
    Quon::FX::FxExpression byRarity;
    // The rarity reaches the effect as a trigger, so equipRarity must already have been set by
    // ShowEquipment.
    byRarity.SetTrigger(equipRarity);
    modelBgEffectHandle = effectPlayer->Play(
        BackEffectReqNo, static_cast<std::uint32_t>(viewNum), modelBgEffectRoot, {0, 0, 0}, engine::NoRotation,
        {backEffectScale, backEffectScale, backEffectScale}, true, true, true, &byRarity);
}

// A handle of 0 means that nothing is playing. Resetting it here makes repeated calls harmless.
void HomeGachaPageListItem::BackEffectStop() {
    if (effectPlayer && modelBgEffectHandle != 0) effectPlayer->StopHandleID(modelBgEffectHandle);
    modelBgEffectHandle = 0;
}

// Each pointer is cleared only after its last use: hiding the front part needs the canvas manager,
// and stopping the effect needs the player. Both calls would silently do nothing if the pointers
// were cleared first.
void HomeGachaPageListItem::Finish() {
    if (equipmentModelCtrl) equipmentModelCtrl->Finish();
    SetForntUIActive(false);
    frontCanvasManager = nullptr;
    BackEffectStop();
    effectPlayer = nullptr;
}
