#include "battle/hud/palette/BattlePaletteItemSlot.h"

#include <cmath>

#include "battle/hud/BattleAnim.h"
#include "battle/scene/OstravinsBattleUtil.h"

REGISTER_COMPONENT(BattlePaletteItemSlot)

void BattlePaletteItemSlot::Picture::SetActive(bool isActive) const {
    for (engine::SceneObject* part : {icon.Object(), timer.Object(), value.Object()}) part->SetActive(isActive);
}

void BattlePaletteItemSlot::Picture::SetIcon(const engine::SpritePtr& sprite,
                                             const engine::MaterialPtr& material) const {
    for (engine::Image* image : {&icon, &timer}) {
        image->SetSprite(sprite);
        image->material = material;
    }
}

void BattlePaletteItemSlot::Init() { enablePointerUpEvent = isPressing = false; }

void BattlePaletteItemSlot::SetCallback(engine::Action push, engine::Action longPress,
                                        engine::Callback<void(bool)> flick) {
    pushCallback = std::move(push);
    longPressCallback = std::move(longPress);
    flickCallback = std::move(flick);
}

void BattlePaletteItemSlot::InstantiateAnim(const char* recastAnimResource, const char* executeAnimResource) {
    recastAnim = OstravinsBattleUtil::InstantiateObj<BattleAnim>(recastAnimResource, effectRoot, false);
    executeAnim = OstravinsBattleUtil::InstantiateObj<BattleAnim>(executeAnimResource, effectRoot, false);
}
void BattlePaletteItemSlot::PlayRecastAnim() { recastAnim->StartAnim(true, true); }
void BattlePaletteItemSlot::PlayExecuteAnim() { executeAnim->StartAnim(true, true); }

void BattlePaletteItemSlot::SetMainActive(bool isActive) {
    Main().SetActive(isActive);
    nameText->Object()->SetActive(isActive);
}

void BattlePaletteItemSlot::ResetMainIcon() {
    mainIconRoot->SetAnchoredPosition({0, 0});
    mainValueText->SetColor(engine::White);
    mainIcon->SetAlpha(1);
    mainTimerIcon->SetAlpha(subTimerIcon->GetColor().a);  // it stays a shade
}

void BattlePaletteItemSlot::OnPointerDown(engine::PointerEvent& event) {
    dragStartPos = event.position;
    enablePointerUpEvent = isPressing = true;
    pressingTime = engine::Clock::Get().RealNow();
    engine::Pointer::Select(Object());
}

void BattlePaletteItemSlot::UpdateLogic() {
    if (!isPressing || (engine::Clock::Get().RealNow() - pressingTime).InSeconds() < longPressThresholdTime) return;
    enablePointerUpEvent = isPressing = false;
    longPressCallback();
}

void BattlePaletteItemSlot::OnPointerUp(engine::PointerEvent& event) {
    const bool wasPressing = std::exchange(isPressing, false);
    if (!std::exchange(enablePointerUpEvent, false)) return;
    const float up = event.position.y - dragStartPos.y, aside = std::abs(event.position.x - dragStartPos.x);
    const bool isQuick = (engine::Clock::Get().RealNow() - pressingTime).InSeconds() <= successTime;
    if (std::abs(up) >= successDistanceOver && aside <= successDistanceFit && isQuick) flickCallback(up > 0);
    else if (wasPressing && aside <= dragThreshold && std::abs(up) <= dragThreshold) pushCallback();
}
