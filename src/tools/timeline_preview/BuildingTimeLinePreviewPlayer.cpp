/*
 * Plays a timeline's events on a building. Motions go to the building itself, effects to the
 * shared effect player, and camera shakes to the base class.
 */
#include "tools/timeline_preview/BuildingTimeLinePreviewPlayer.h"

#include "battle/world/BattleBuilding.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

BuildingTimeLinePreviewPlayer::BuildingTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager,
                                                             BattleBuilding& building)
    : TimeLinePreviewPlayerBase(tlpManager, building), building(&building) {}

void BuildingTimeLinePreviewPlayer::EvtMotionPlay(const TimeLineData& data) {
    building->PlayMotion(data.MotionPlayEvent.MotionId, data.MotionPlayEvent.CrossFadeDuration);
}
void BuildingTimeLinePreviewPlayer::EvtEffectPlay(const TimeLineData& data) {
    EffectPlay(Ostravins::GameEffectPlayer::Instance(), data.EffectPlayEvent);
}

void BuildingTimeLinePreviewPlayer::EvtShakeCamera(const TimeLineData& data) {
    const std::int32_t own = bsm->MyActorNr();
    // The sign is tested before the cast, since -1 would turn into 4294967295. Only the owner of
    // the building feels its shake.
    if (own >= 0 && building->OwenerActorId() == static_cast<std::uint32_t>(own))
        TimeLinePreviewPlayerBase::EvtShakeCamera(data);
}
