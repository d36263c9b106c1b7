#include "battle/hud/palette/BattlePaletteSlot.h"

#include <cmath>

#include "battle/hud/BattleAnim.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/ShakeAnchored.h"
#include "ui/LongPressButton.h"

REGISTER_COMPONENT(BattlePaletteSlot)
REGISTER_TEMPLATE("UI/Battle/SkillButtonCtFullAnim", BattleAnim)
REGISTER_TEMPLATE("UI/Battle/SkillButtonActiveAnim", BattleAnim)

void BattlePaletteSlot::Init(std::int32_t index) {
    myIndex = index;
    orignalPos = Object()->AnchoredPosition();
    // The click that ends a long press or a flick is none.
    button->SetPushAction(engine::Bind(this, [this] {
        if (!button->IsLongPressed() && !isDragged) pushCallbackCache(myIndex);
    }));
    button->SetLongPressAction(engine::Bind(this, [this] { longPressCalllbackCache(myIndex); }));
}

void BattlePaletteSlot::SetCallback(Callback push, Callback longPress, Callback flick) {
    pushCallbackCache = std::move(push);
    longPressCalllbackCache = std::move(longPress);
    flickCallbackCache = std::move(flick);
}

void BattlePaletteSlot::InstantiateAnim(const char* recastAnimResource, const char* executeAnimResource) {
    recastAnim = OstravinsBattleUtil::InstantiateObj<BattleAnim>(recastAnimResource, effectRoot, false);
    executeAnim = OstravinsBattleUtil::InstantiateObj<BattleAnim>(executeAnimResource, effectRoot, false);
}

void BattlePaletteSlot::StopAllEffectAnim() {
    recastAnim->StopAnim(true);
    executeAnim->StopAnim(true);
}
void BattlePaletteSlot::PlayRecastAnim() { recastAnim->StartAnim(true, true); }
void BattlePaletteSlot::PlayExecuteAnim() { executeAnim->StartAnim(true, true); }

void BattlePaletteSlot::SetIcon(const engine::SpritePtr& sprite, const engine::MaterialPtr& material) {
    SetIconActive(true);
    emptyText->Object()->SetActive(false);
    for (engine::Image* image : {icon.Get(), timerImage.Get()}) {
        image->SetSprite(sprite);
        image->material = material;
    }
}

void BattlePaletteSlot::SetIconActive(bool active) {
    icon->Object()->SetActive(active);
    timerImage->Object()->SetActive(active);
}

void BattlePaletteSlot::SetEmpty(const std::string& text) {
    SetIconActive(false);
    emptyText->SetText(text);
    emptyText->Object()->SetActive(true);
    SetTimerImageActive(false);
    SetGrayoutActive(false);
    SetChainImageAcive(false);
    SetLabelText("");
}

void BattlePaletteSlot::SetTimerImageActive(bool active) {
    timerImage->fillAmount = 0;
    timerImage->SetEnabled(active);
}

void BattlePaletteSlot::PlayShake() { engine::Play(ShakeAnchored(Object(), orignalPos, 10, 0.2, 30, 90, true)); }

void BattlePaletteSlot::OnBeginDrag(engine::PointerEvent& event) {
    dragStartPos = event.position;
    dragStartTime = engine::Clock::Get().RealNow();
    isDragged = true;
}

void BattlePaletteSlot::OnEndDrag(engine::PointerEvent& event) {
    isDragged = false;
    if ((engine::Clock::Get().RealNow() - dragStartTime).InSeconds() > successTime) return;
    const engine::Vec2 way = event.position - dragStartPos;
    if (way.y >= successDistanceY && std::abs(way.x) <= successDistanceX) flickCallbackCache(myIndex);
}
