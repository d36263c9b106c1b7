#include "battle/hud/palette/BattlePaletteItemController.h"

#include <algorithm>

#include "battle/hud/palette/BattlePaletteItemPortableSlot.h"
#include "battle/hud/palette/BattlePaletteItemSlot.h"
#include "battle/hud/palette/BattlePaletteItemUI.h"
#include "engine/Input.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GameSound.h"
#include "ui/SpriteScriptableObject.h"

namespace {

constexpr std::uint32_t ChangeItemSeId = 1601270, OpenPalleteSeId = 1601270, SelectItemSeId = 1100120;

}  // namespace

BattlePaletteItemController::BattlePaletteItemController(InitializeResourcePackage package)
    : itemUI(package.ItemUI),
      portableList(std::move(package.PortableList)),
      declareItemCallback(std::move(package.DeclareItemCallback)),
      itemSSO(std::move(package.ItemSSO)),
      commonSEPlayer(package.CommonSEPlayer),
      battleSEPlayer(package.BattleSEPlayer) {
    while (portableList.size() < maxSlotNum) {
        auto& empty = portableList.emplace_back(std::make_shared<BattleActionButtonData>());
        empty->SourceIndex = static_cast<std::int32_t>(portableList.size() - 1);
    }
    MainSlot().Init();
    MainSlot().SetCallback(engine::Bind(this, &BattlePaletteItemController::OnPushMainSlot),
                           engine::Bind(this, &BattlePaletteItemController::OnLongPressMainSlot),
                           engine::Bind(this, &BattlePaletteItemController::OnFlickMainSlot));
    MainSlot().InstantiateAnim(package.RecastAnimResource, package.ExecuteAnimResource);
    for (const auto& slot : itemUI->PortableSlots()) {
        slot->Init();
        slot->SetCallback(engine::Bind(this, &BattlePaletteItemController::OnPushPortableSlot));
        slot->InstantiateAnim(package.RecastAnimResource);
    }
    itemUI->InactivatePortableRoot();
    itemUI->InactivateNameRoot();
    SetupMainSlotMainIcon();
    MainSlot().InactivateSub();
}

BattlePaletteItemSlot& BattlePaletteItemController::MainSlot() const { return *itemUI->MainSlot(); }

// --- what is shown

float BattlePaletteItemController::TimerOf(const BattleActionButtonData& data) {
    return data.CurCooldownTime > 0 && data.CooldownTime > 0 ? data.CurCooldownTime / data.CooldownTime : 0;
}

std::string BattlePaletteItemController::GetValueMessage(std::uint32_t value) {
    const std::string text = MessageText("Msg_Public_10011900", value);
    return value > 0 ? text : MessageText("Msg_Public_10011200", text);
}

namespace {

/// The same on both of the main slot's pictures.
void ShowItem(const BattlePaletteItemSlot::Picture& picture, const BattleActionButtonData& data, float timer,
              const std::string& value, const SpriteScriptableObject* sprites) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (sprites) sprites->GetSpriteAndMaterial(data.Image, sprite, material);
    picture.SetIcon(sprite, material);
    picture.icon.SetColor(data.IsCantUse() ? engine::Grey : engine::White);
    picture.timer.fillAmount = timer;
    picture.value.SetText(value);
}

}  // namespace

void BattlePaletteItemController::SetupMainSlotMainIcon() {
    const BattleActionButtonData& data = MainEntry();
    if (data.Id == 0) return MainSlot().InactivateMain();
    MainSlot().ActivateMain();
    MainSlot().SetNameText(data.Name);
    ShowItem(MainSlot().Main(), data, TimerOf(data), GetValueMessage(data.Num), itemSSO.get());
}

void BattlePaletteItemController::SetupMainSlotSubIcon() {
    const BattleActionButtonData& data = MainEntry();
    MainSlot().ActivateSub();
    ShowItem(MainSlot().Sub(), data, TimerOf(data), GetValueMessage(data.Num), itemSSO.get());
}

void BattlePaletteItemController::SetupPortableSlotIcon(BattlePaletteItemPortableSlot& slot, std::size_t index) {
    const BattleActionButtonData& data = Entry(index);
    slot.SetIndex(static_cast<std::int32_t>(index % maxSlotNum));
    if (data.Id == 0) return slot.SetEmpty();
    slot.Activate();
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (itemSSO) itemSSO->GetSpriteAndMaterial(data.Image, sprite, material);
    slot.SetIcon(sprite, material);
    slot.SetIconColor(data.IsCantUse() ? engine::Grey : engine::White);
    slot.SetTimerAmount(TimerOf(data));
    slot.SetValueText(GetValueMessage(data.Num));
    slot.SetNameText(data.Name);
}

// --- each step

bool BattlePaletteItemController::IsTouchedElsewhere() const {
    if (!engine::Input::MousePressed(0) && engine::Input::Touches().empty()) return false;
    const engine::SceneObject* selected = engine::Pointer::Selected();
    return !selected ||
           (selected != MainSlot().Object() && std::ranges::none_of(itemUI->PortableSlots(), [&](const auto& slot) {
                return slot->ButtonObject() == selected;
            }));
}

void BattlePaletteItemController::UpdateLogic(float battleDeltaTime) {
    if (IsStateFlgActive(StateFlg::SelectPortableItem) && IsTouchedElsewhere()) ClosePortable();
    UpdateAnimations();
    UpdateCoolTime(battleDeltaTime);
    MainSlot().UpdateLogic();
}

void BattlePaletteItemController::UpdateAnimations() {
    if (IsStateFlgActive(StateFlg::FlickAnim) && !itemUI->IsPlayFlickAnim()) {
        SetupMainSlotMainIcon();
        MainSlot().ResetMainIcon();
        MainSlot().InactivateSub();
        StateFlgOff(StateFlg::FlickAnim);
    }
    if (!IsStateFlgActive(StateFlg::PortableOpenAnim | StateFlg::PortableCloseAnim) || itemUI->IsPlayPortableAnim())
        return;
    if (IsStateFlgActive(StateFlg::PortableOpenAnim)) StateFlgOn(StateFlg::SelectPortableItem);
    if (IsStateFlgActive(StateFlg::PortableCloseAnim)) {
        itemUI->InactivatePortableRoot();
        itemUI->InactivateNameRoot();
    }
    StateFlgOff(StateFlg::PortableOpenAnim | StateFlg::PortableCloseAnim);
}

void BattlePaletteItemController::UpdateCoolTime(float battleDeltaTime) {
    const bool isRowShown =
        IsStateFlgActive(StateFlg::PortableOpenAnim | StateFlg::PortableCloseAnim | StateFlg::SelectPortableItem);
    for (std::size_t i = 0; i < portableList.size(); ++i) {
        BattleActionButtonData& data = *portableList[i];
        if (data.Id == 0 || data.CurCooldownTime <= 0) continue;
        data.CurCooldownTime = std::max(0.0f, data.CurCooldownTime - battleDeltaTime);
        const bool isOver = data.CurCooldownTime <= 0;
        if (i == mainSlotDataIndex) {
            const auto picture = IsStateFlgActive(StateFlg::FlickAnim) ? MainSlot().Sub() : MainSlot().Main();
            picture.timer.fillAmount = TimerOf(data);
            if (isOver) MainSlot().PlayRecastAnim();
        } else if (isRowShown) {
            for (const auto& slot : itemUI->PortableSlots()) {
                if (slot->GetIndex() != static_cast<std::int32_t>(i)) continue;
                slot->SetTimerAmount(TimerOf(data));
                if (isOver) slot->PlayRecastAnim();
            }
        }
    }
}

// --- what the player does

void BattlePaletteItemController::OnPushMainSlot() {
    if (IsStateFlgActive(StateFlg::FlickAnim | StateFlg::PortableOpenAnim | StateFlg::PortableCloseAnim |
                         StateFlg::ReadyLock))
        return;
    if (IsStateFlgActive(StateFlg::SelectPortableItem)) return ClosePortable();
    const BattleActionButtonData& data = MainEntry();
    if (data.Id != 0 && !data.IsCantUse() && data.CurCooldownTime <= 0) declareItemCallback(data);
}

void BattlePaletteItemController::OnLongPressMainSlot() {
    if (stateFlg != 0) return;
    itemUI->ActivatePortableRoot();
    itemUI->ActivateNameRoot();
    std::size_t index = mainSlotDataIndex;
    for (const auto& slot : itemUI->PortableSlots()) SetupPortableSlotIcon(*slot, ++index);
    if (battleSEPlayer) battleSEPlayer->Request(OpenPalleteSeId);
    OpenPortable();
}
void BattlePaletteItemController::OpenPortable() {
    StateFlgOn(StateFlg::PortableOpenAnim);
    itemUI->PlayOpenPortableAnim();
}

std::int32_t BattlePaletteItemController::GetItemNextDataIndex(std::int32_t step) const {
    std::size_t index = mainSlotDataIndex;
    do index = (index + maxSlotNum + static_cast<std::size_t>(step)) % maxSlotNum;
    while (index != mainSlotDataIndex && Entry(index).Id == 0);
    return index == mainSlotDataIndex ? -1 : static_cast<std::int32_t>(index);
}

void BattlePaletteItemController::OnFlickMainSlot(bool isUp) {
    if (stateFlg != 0) return;
    const std::int32_t next = GetItemNextDataIndex(isUp ? 1 : -1);
    if (next < 0) return;
    mainSlotDataIndex = static_cast<std::size_t>(next);
    SetupMainSlotSubIcon();
    if (isUp) itemUI->PlayUpFlickAnim();
    else itemUI->PlayDownFlickAnim();
    StateFlgOn(StateFlg::FlickAnim);
    if (battleSEPlayer) battleSEPlayer->Request(ChangeItemSeId);
}

void BattlePaletteItemController::OnPushPortableSlot(std::int32_t index) {
    const auto chosen = static_cast<std::size_t>(index);
    if (!IsStateFlgActive(StateFlg::SelectPortableItem) || Entry(chosen).Id == 0) return;
    mainSlotDataIndex = chosen;
    SetupMainSlotMainIcon();
    if (commonSEPlayer) commonSEPlayer->Request(SelectItemSeId);
    ClosePortable();
}

void BattlePaletteItemController::ClosePortable() {
    if (!IsOpenPortable()) return;
    StateFlgOff(StateFlg::PortableOpenAnim | StateFlg::SelectPortableItem);
    StateFlgOn(StateFlg::PortableCloseAnim);
    itemUI->PlayClosePortableAnim();
}

// --- what the battle tells

void BattlePaletteItemController::OnExecuteItem() {
    StateFlgOff(StateFlg::ReadyLock);
    MainSlot().PlayExecuteAnim();
    BattleActionButtonData& data = MainEntry();
    data.UseItem();
    if (!data.IsCantUse()) data.SetFullCoolDownTime();
    SetupMainSlotMainIcon();
}

void BattlePaletteItemController::SetPortableItemNum(std::span<const std::uint32_t> portableIds,
                                                     std::span<const std::uint32_t> portableNums) {
    for (std::size_t i = 0; i < std::min(portableIds.size(), portableNums.size()); ++i) {
        const auto item = std::ranges::find_if(
            portableList, [&](const auto& data) { return data->Id != 0 && data->Id == portableIds[i]; });
        if (item != portableList.end()) (*item)->UseItem(portableNums[i]);
    }
    SetupMainSlotMainIcon();
}

void BattlePaletteItemController::ResetAllCoolTime() {
    for (const auto& data : portableList) data->CurCooldownTime = 0;
    MainSlot().Main().timer.fillAmount = MainSlot().Sub().timer.fillAmount = 0;
    for (const auto& slot : itemUI->PortableSlots()) slot->SetTimerAmount(0);
}

void BattlePaletteItemController::OnReset() {
    ClosePortable();
    ResetAllCoolTime();
    StateFlgOff(StateFlg::ReadyLock);
}
