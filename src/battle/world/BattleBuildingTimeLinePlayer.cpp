#include "battle/world/BattleBuildingTimeLinePlayer.h"

#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuilding.h"

BattleBuildingTimeLinePlayer::BattleBuildingTimeLinePlayer(BattleSceneManager& hub, BattleBuilding& owner)
    : TimeLinePlayerBase(hub, owner), building(&owner) {}

void BattleBuildingTimeLinePlayer::Start(std::shared_ptr<const TimeLineFlowData> flow) {
    const bool isThere = flow != nullptr;
    TimeLinePlayerBase::Start(std::move(flow));
    if (!isThere) building->ToIdle();  // only events end an action
}

void BattleBuildingTimeLinePlayer::EvtMotionPlay(const TimeLineData& data) {
    building->PlayMotion(data.MotionPlayEvent.MotionId, data.MotionPlayEvent.CrossFadeDuration);
}
void BattleBuildingTimeLinePlayer::EvtEffectPlay(const TimeLineData& data) {
    EffectPlay(bsm->EfxPlayerBattle(), data.EffectPlayEvent);
}
void BattleBuildingTimeLinePlayer::EvtCoolTimeStart(const TimeLineData&) { building->OnStartCoolTime(); }
void BattleBuildingTimeLinePlayer::EvtAttackNoWeapon(const TimeLineData& data) {
    if (building->IsControl())
        bsm->BattleLogic()->AttackNoWeaponCollision(data.AttackNoWeaponEvent, *building, nullptr);
}
void BattleBuildingTimeLinePlayer::EvtBulletFire(const TimeLineData& data) { building->OnFire(data.BulletFireEvent); }
void BattleBuildingTimeLinePlayer::EvtToIdle(const TimeLineData&) { building->ToIdle(); }
void BattleBuildingTimeLinePlayer::EvtShakeCamera(const TimeLineData& data) {
    if (building->IsControl()) TimeLinePlayerBase::EvtShakeCamera(data);
}
void BattleBuildingTimeLinePlayer::EvtBuildingAreaEffect(const TimeLineData& data) {
    building->OnSetAreaEffect(bsm->EfxPlayerBattle(), data.BuildingAreaEffectEvent);
}
void BattleBuildingTimeLinePlayer::EvtBuildingSummon(const TimeLineData&) {
    if (building->IsControl()) building->OnSummon();
}
void BattleBuildingTimeLinePlayer::EvtBuildingEffect(const TimeLineData& data) {
    building->AddOnFinishedEffectHandle(EffectPlay(bsm->EfxPlayerBattle(), data.BuildingEffectEvent));
}
