#include "battle/world/PickingPoint.h"

#include <algorithm>

#include "battle/scene/BattleSceneManager.h"
#include "framework/FxParam.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

REGISTER_COMPONENT(PickingPoint)

void PickingPoint::Init(BattleSceneManager& hub, std::uint8_t areaId, std::uint8_t pointId) {
    bsm = &hub;
    SetAreaId(areaId), SetPointId(pointId);
}

void PickingPoint::Activate(std::vector<PickingItem> items, bool isPlayEffect) {
    SetIsActive(true);
    SetTouchable(true);
    itemList = std::move(items);
    if (isPlayEffect) PlayEffect();
}

void PickingPoint::PlayEffect() {
    constexpr std::uint32_t isRock = 2;  // else it's a plant
    Quon::FX::FxExpression look;
    if (IsDugUp()) look.SetTrigger(isRock);
    if (auto* effects = bsm->EfxPlayerBattle().Get())
        effectHandler = effects->Play(EffectId, PointId() + AreaId() * 10u, Object()->Position(), &look);
}

/// Whether any of it is found in the ground.
bool PickingPoint::IsDugUp() const {
    constexpr std::uint8_t inTheGround = 2;
    return std::ranges::any_of(itemList, [this](const PickingItem& item) {
        Ostravins::Master::ItemList row;
        return bsm->TableContainer()->GetItemList(item.itemId, row) && row.Type == inTheGround;
    });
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
