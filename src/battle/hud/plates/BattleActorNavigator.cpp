#include "battle/hud/plates/BattleActorNavigator.h"

#include "battle/scene/BattlePicture.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Tween.h"

REGISTER_COMPONENT(BattleActorNavigator)
REGISTER_TEMPLATE("UI/Battle/TargetNavigator", TargetNavigator)

void TargetNavigator::SetVisible(bool on) {
    constexpr double fadeDuration = 0.3;
    const float to = on ? 1 : 0;
    for (engine::SpriteRenderer* sprite : {circleSprite.Get(), shadowSprite.Get()})
        engine::Play(engine::Fade(sprite, to, fadeDuration));
    engine::Play(engine::Scale(rootTrans, {to, to, to}, fadeDuration));
}

void TargetNavigator::OnGround(engine::PictureArea& area) {
    constexpr float length = 2.5f;
    if (const float shown = rootTrans->LocalScale().x; shown > 0)
        BattlePicture::DrawArrow(area, *Object(), 1, length * shown);
}

void BattleActorNavigator::Init() {
    navigator = OstravinsBattleUtil::InstantiateObj<TargetNavigator>("UI/Battle/TargetNavigator", nullptr, true);
    isActive = true;
    SetVisible(false);
}

void BattleActorNavigator::SetVisible(bool on) {
    isVisible = on;
    if (navigator) navigator->SetVisible(on);
}

void BattleActorNavigator::UpdateLogic(bool isUseTargetMarker, const engine::SceneObject& player, bool isTargetVisible,
                                       engine::Vec3 targetPos) {
    if (!isActive || !navigator) return;
    const bool isNeeded = isUseTargetMarker && !isTargetVisible;
    if (isNeeded != isVisible) SetVisible(isNeeded);
    navigator->Object()->SetPosition(player.Position() + engine::Vec3(0, 0.01f, 0));
    navigator->Object()->LookAt(targetPos);
}

void BattleActorNavigator::SetActive(bool on) {
    isActive = on;
    if (!on && navigator) navigator->Object()->SetActive(false);
}
