#include "battle/world/PickingPoint.h"

#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/GameEffectPlayer.h"

REGISTER_COMPONENT(PickingPoint)

void PickingPoint::Init(BattleSceneManager& hub, std::uint8_t areaId, std::uint8_t pointId) {
    bsm = &hub;
    SetAreaId(areaId), SetPointId(pointId);
}

void PickingPoint::Activate(std::vector<PickingItem> items, bool isPlayEffect) {
    SetIsActive(true);
    SetTouchable(true);
    if (isPlayEffect) PlayEffect();
    itemList = std::move(items);
}

void PickingPoint::PlayEffect() {
    if (auto* effects = bsm->EfxPlayerBattle().Get())
        effectHandler = effects->Play(EffectId, PointId() + AreaId() * 10u, Object()->Position());
}

void PickingPoint::StopEffect(bool isForce) {
    constexpr std::uint32_t fades = 7;
    auto* effects = bsm->EfxPlayerBattle().Get();
    if (!effects || effectHandler == 0) return;
    if (isForce) effects->StopHandleID(effectHandler);
    else effects->KickTriggerHandleID(effectHandler, fades);
    effectHandler = 0;
}

void PickingPoint::PickItem() {
    SetIsActive(false);
    StopEffect(false);
    SetTouchable(false);
}
