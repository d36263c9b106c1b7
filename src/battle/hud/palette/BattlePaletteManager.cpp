#include "battle/hud/palette/BattlePaletteManager.h"

#include <algorithm>

#include "battle/hud/palette/BattlePaletteItemController.h"
#include "battle/hud/palette/BattlePaletteSlot.h"
#include "battle/hud/palette/BattlePaletteUI.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GameSound.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Battle/BattlePaletteUI", BattlePaletteUI)

namespace {

constexpr std::uint32_t changeSkillSeRequestId = 1100090, OpenSingleTargetWindowSeId = 1100120,
                        CancelSingleTargetWindowSeId = 1100010;
constexpr std::uint8_t passiveSkillType = 2;

}  // namespace

using Data = BattleActionButtonData;

BattlePaletteManager::BattlePaletteManager(InitializeResourcePackage package)
    : paletteUI(package.PaletteUI),
      datas(BattleActionDatas::CreateButtonActionDatasFromAPIResponse(*package.Master, package.SkillTLDict)),
      stateFlg(package.WorldMode ? StateFlg::WorldMode : 0),
      battleUIAccessor(std::move(package.BattleUIAccessor)),
      bsmAccessor(std::move(package.BSMAccessor)),
      master(package.Master),
      skillTLDictCache(std::move(package.SkillTLDict)),
      skillSSO(std::move(package.SkillSSO)),
      commonSEPlayer(package.CommonSEPlayer) {
    constexpr const char *recastAnim = "UI/Battle/SkillButtonCtFullAnim",
                         *executeAnim = "UI/Battle/SkillButtonActiveAnim";
    for (std::int32_t i = 0; i < MaxSlotNum; ++i) {
        BattlePaletteSlot& slot = Slot(i);
        slot.Init(i);
        slot.SetCallback(engine::Bind(this, &BattlePaletteManager::SkillInvoke),
                         engine::Bind(this, &BattlePaletteManager::InvokeOpenSkillSelect),
                         engine::Bind(this, &BattlePaletteManager::OnSlotFlick));
        slot.InstantiateAnim(recastAnim, executeAnim);
    }
    itemController =
        engine::MakeOwn<BattlePaletteItemController>(BattlePaletteItemController::InitializeResourcePackage{
            .ItemUI = paletteUI->GetItemUI(),
            .PortableList = datas.portableList,
            .DeclareItemCallback = engine::Bind(this, &BattlePaletteManager::InvokeItem),
            .ItemSSO = std::move(package.ItemSSO),
            .RecastAnimResource = recastAnim,
            .ExecuteAnimResource = executeAnim,
            .CommonSEPlayer = package.CommonSEPlayer,
            .BattleSEPlayer = package.BattleSEPlayer});
}
BattlePaletteManager::~BattlePaletteManager() = default;

BattlePaletteSlot& BattlePaletteManager::Slot(std::int32_t index) const {
    return *paletteUI->GetSkillSlots().at(static_cast<std::size_t>(index));
}

/// None for an empty slot, and for no slot.
Data* BattlePaletteManager::GetActionData(std::int32_t slotIndex) const {
    if (slotIndex < 0 || slotIndex >= MaxSlotNum) return nullptr;
    const BattleActionShortCutData& shortCut = datas.shortCuts[static_cast<std::size_t>(slotIndex)];
    const auto index = static_cast<std::size_t>(shortCut.IndexAtSourceList);
    return shortCut.Id != 0 && index < datas.skillList.size() ? datas.skillList[index].get() : nullptr;
}

bool BattlePaletteManager::IsBlocked(const Data& data) const {
    return IsStateFlgActive(data.IsMagic ? StateFlg::Silence : StateFlg::Seal);
}

void BattlePaletteManager::PlayCommonSE(std::uint32_t id) {
    if (commonSEPlayer) commonSEPlayer->Request(id);
}

// --- what is shown

void BattlePaletteManager::SetPaletteInSkill() {
    const std::vector<std::uint32_t> levels = datas.LevelsOfNextSkills(*master);
    auto next = levels.begin();
    for (std::int32_t i = 0; i < MaxSlotNum; ++i) {
        const Data* data = GetActionData(i);
        if (!data) {
            Slot(i).SetEmpty(next == levels.end() ? MessageText("Msg_Public_10003200")
                                                  : MessageText("Msg_MyRoom_10012800", *next++));
            continue;
        }
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        if (skillSSO) skillSSO->GetSpriteAndMaterial(data->Image, sprite, material);
        Slot(i).SetIcon(sprite, material);
    }
    SetAllSlotView();
}

void BattlePaletteManager::SetAllSlotView() {
    for (std::int32_t i = 0; i < MaxSlotNum; ++i)
        if (const Data* data = GetActionData(i)) SetSlotView(*data, i);
}

void BattlePaletteManager::SetSlotView(const Data& data, std::int32_t index) {
    const bool isBuilding = IsStateFlgActive(StateFlg::ReadyBuild);
    const bool isChoosing = IsStateFlgActive(StateFlg::TargetSelect);
    const bool isWaiting = (isBuilding && index == readyBuildingSlotIndex) ||
                           (!isBuilding && isChoosing && index == targetSelectSlotIndex);
    const bool isForbidden = IsBlocked(data) || (data.IsBuildSkill && IsStateFlgActive(StateFlg::WorldMode));

    BattlePaletteSlot& slot = Slot(index);
    slot.SetTimerImageActive(!IsBlocked(data));
    slot.SetGrayoutActive(isForbidden || (isBuilding && !isWaiting));
    slot.SetLabelText(isWaiting ? MessageText("Msg_Public_10008800") : data.Name);
    slot.SetChainImageAcive(isForbidden);
}

void BattlePaletteManager::UpdateLogic(float battleDeltaTime) {
    UpdateCoolTimer(battleDeltaTime);
    itemController->UpdateLogic(battleDeltaTime);
    // He still means it, unless he looks for something else.
    const bool isStillMeant = !IsStateFlgActive(StateFlg::TargetSelect) && itemController->IsAtRest();
    pressTime = isStillMeant ? std::max(0.0f, pressTime - battleDeltaTime) : 0;
    if (pressTime > 0) pressed();
}

void BattlePaletteManager::UpdateCoolTimer(float battleDeltaTime) {
    for (std::int32_t i = 0; i < MaxSlotNum; ++i) {
        Data* data = GetActionData(i);
        if (!data) continue;
        const std::int32_t rate =
            data->IsBuildSkill ? buildingCTBuffPer
            : data->IsMagic    ? magicCTBuffPer
                               : skillCTBuffPer;
        if (data->CurCooldownTime > 0)
            data->CurCooldownTime =
                std::max(0.0f, data->CurCooldownTime - static_cast<float>(rate) * battleDeltaTime / 100);
        if (data->IsCantUse()) continue;
        const float left = data->CooldownTime > 0 ? data->CurCooldownTime / data->CooldownTime : 0;
        BattlePaletteSlot& slot = Slot(i);
        if (left == 0 && slot.GetFillAmount() != 0) slot.PlayRecastAnim();
        slot.SetTimerImageFillAmount(left);
    }
}

void BattlePaletteManager::SetStAilment(bool seal, bool silence) {
    const std::uint32_t before = stateFlg;
    StateFlgOff(StateFlg::Seal | StateFlg::Silence);
    StateFlgOn((seal ? StateFlg::Seal : 0) | (silence ? StateFlg::Silence : 0));
    if (stateFlg != before) SetAllSlotView();
}

void BattlePaletteManager::SetBuff(std::int32_t ctBuff, std::int32_t magicCTBuff, std::int32_t buildingCTBuff) {
    skillCTBuffPer = ctBuff;
    magicCTBuffPer = magicCTBuff;
    buildingCTBuffPer = buildingCTBuff;
}

// --- what the player does

void BattlePaletteManager::SkillInvoke(std::int32_t slotIndex) {
    const Data* data = GetActionData(slotIndex);
    if (!data || IsStateFlgActive(StateFlg::ReadyLock)) return;
    Slot(slotIndex).PlayShake();
    if (IsBlocked(*data) || data->CurCooldownTime > 0 || data->IsCantUse()) return;
    if (IsStateFlgActive(StateFlg::ReadyBuild)) {
        if (slotIndex == readyBuildingSlotIndex) bsmAccessor->DeclareCancelBuilding();
        return;
    }
    if (IsStateFlgActive(StateFlg::TargetSelect)) {
        const std::int32_t chosen = targetSelectSlotIndex;
        PlayCommonSE(CancelSingleTargetWindowSeId);
        battleUIAccessor->CloseSingleTarget();
        if (slotIndex == chosen) return;
    }
    if (data->IsSingleTarget) return OpenSingleTarget(slotIndex);
    UseSkill(slotIndex, 0);
    if (data->IsBuildSkill) pressTime = 0;  // it changes what the next tap does, and so never comes late
}

void BattlePaletteManager::UseSkill(std::int32_t slotIndex, std::uint32_t targetPlayerId) {
    Declare(engine::Bind(this, [this, slotIndex, targetPlayerId] {
        if (const Data* data = GetActionData(slotIndex); data && !IsBlocked(*data))
            bsmAccessor->DeclareUseSkill(*data, slotIndex, targetPlayerId);
    }));
}

/// Whoever is struck or busy just now does it once he stands.
void BattlePaletteManager::Declare(engine::Action action) {
    pressed = std::move(action);
    pressTime = 1;
    pressed();
}

void BattlePaletteManager::OpenSingleTarget(std::int32_t slotIndex) {
    targetSelectSlotIndex = slotIndex;
    StateFlgOn(StateFlg::TargetSelect);
    SetAllSlotView();
    const Data& data = *GetActionData(slotIndex);
    battleUIAccessor->OpenSingleTarget(data.HealStAttribute, data.Image, data.Name, data.Desc);
    // Whoever is alone sees no list, and hears none.
    if (IsStateFlgActive(StateFlg::TargetSelect)) PlayCommonSE(OpenSingleTargetWindowSeId);
}

bool BattlePaletteManager::OnChoiceTargetPlayerId(std::uint32_t targetPlayerId) {
    const std::int32_t slot = targetSelectSlotIndex;
    UseSkill(slot, targetPlayerId);
    return readySlotIndex == slot;
}

void BattlePaletteManager::OnCloseTargetSelect() {
    targetSelectSlotIndex = -1;
    StateFlgOff(StateFlg::TargetSelect);
    SetAllSlotView();
}

void BattlePaletteManager::InvokeOpenSkillSelect(std::int32_t slotIndex) {
    if (IsStateFlgActive(StateFlg::ReadyLock | StateFlg::ReadyBuild | StateFlg::TargetSelect)) return;
    changingSlotIndex = slotIndex;
    pressTime = 0;
    battleUIAccessor->OpenSkillSelectWindow(slotIndex, datas.shortCuts, datas.skillList, skillSSO);
}

void BattlePaletteManager::InvokeItem(const Data& data) {
    Declare(engine::Bind(this, [this, &data] {
        const bool isFree = !IsStateFlgActive(StateFlg::ReadyLock | StateFlg::ReadyBuild);
        if (isFree && !bsmAccessor->DeclareUseItem(data)) pressTime = 0;
    }));
}

void BattlePaletteManager::SetSkillInSlot(const std::shared_ptr<Data>& data) {
    if (!data || changingSlotIndex < 0) return;
    BattleActionShortCutData& changing = datas.shortCuts[static_cast<std::size_t>(changingSlotIndex)];
    if (changing.Id != data->Id) {
        const auto other = std::ranges::find(datas.shortCuts, data->Id, &BattleActionShortCutData::Id);
        if (other != datas.shortCuts.end()) {
            std::swap(changing, *other);
        } else {
            data->SetFullCoolDownTime();
            changing.SetFromActionData(*data);
        }
        PlayCommonSE(changeSkillSeRequestId);
    }
    SetPaletteInSkill();
}

void BattlePaletteManager::SetLearningSkill(std::span<const std::uint8_t> skillTypes,
                                            std::span<const std::uint32_t> skillIDs, bool isRecovery) {
    if (skillTypes.size() != skillIDs.size() || skillIDs.empty()) return;
    for (std::size_t i = 0; i < skillIDs.size(); ++i)
        if (skillTypes[i] != passiveSkillType) datas.Learn(*master, skillTLDictCache, skillIDs[i]);
    SetPaletteInSkill();
    if (!isRecovery) PlayCommonSE(changeSkillSeRequestId);
}

// --- what the battle tells

void BattlePaletteManager::OnReadySkill(std::int32_t slotIndex) {
    const Data* data = GetActionData(slotIndex);
    if (!data) return;
    pressTime = 0;
    if (data->IsBuildSkill) {
        StateFlgOn(StateFlg::ReadyBuild);
        readyBuildingSlotIndex = slotIndex;
        return SetAllSlotView();
    }
    StateFlgOn(StateFlg::ReadyLock);
    readySlotIndex = slotIndex;
    Slot(slotIndex).PlayExecuteAnim();
}

void BattlePaletteManager::OnReadyItem() {
    pressTime = 0;
    StateFlgOn(StateFlg::ReadyLock);
    readySlotIndex = itemSlotIndex;
    itemController->OnReadyItem();
}

void BattlePaletteManager::OnExecuteBuilding() {
    StateFlgOff(StateFlg::ReadyBuild);
    StateFlgOn(StateFlg::ReadyLock);
    readySlotIndex = std::exchange(readyBuildingSlotIndex, -1);
    SetAllSlotView();
}

void BattlePaletteManager::OnExecuteSkill() {
    if (readySlotIndex < 0) return;
    const std::int32_t slot = std::exchange(readySlotIndex, -1);
    StateFlgOff(StateFlg::ReadyLock);
    if (slot == itemSlotIndex) return itemController->OnExecuteItem();
    Data* data = GetActionData(slot);
    if (!data) return;
    if (data->IsBuildSkill) Slot(slot).PlayExecuteAnim();
    if (!data->IsCantUse()) data->SetFullCoolDownTime();
    SetAllSlotView();
}

/// An accepted action can end in many ways without running; the palette must be free after each of them.
void BattlePaletteManager::OnCancelSkill() {
    readyBuildingSlotIndex = readySlotIndex = -1;
    StateFlgOff(StateFlg::ReadyLock | StateFlg::ReadyBuild);
    itemController->OnCancelItem();
    SetAllSlotView();
}

void BattlePaletteManager::OnReset() {
    ResetAllCoolTime();
    readySlotIndex = changingSlotIndex = readyBuildingSlotIndex = targetSelectSlotIndex = -1;
    StateFlgOff(StateFlg::ReadyLock | StateFlg::ReadyBuild | StateFlg::TargetSelect);
    SetAllSlotView();
    itemController->OnReset();
}

void BattlePaletteManager::ResetAllCoolTime() {
    for (std::int32_t i = 0; i < MaxSlotNum; ++i)
        if (Data* data = GetActionData(i)) {
            data->CurCooldownTime = 0;
            Slot(i).SetTimerImageFillAmount(0);
        }
    itemController->ResetAllCoolTime();
}

bool BattlePaletteManager::IsOpenPortableItem() const { return itemController->IsOpenPortable(); }
void BattlePaletteManager::ClosePortableItem() { itemController->ClosePortable(); }
void BattlePaletteManager::SetPortableItemNum(std::span<const std::uint32_t> portableIds,
                                              std::span<const std::uint32_t> portableNums) {
    itemController->SetPortableItemNum(portableIds, portableNums);
}
