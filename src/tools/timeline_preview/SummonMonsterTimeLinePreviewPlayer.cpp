/*
 * Passes the motion and idle events of a timeline on to a summoned monster; the rest is left to
 * the base class.
 */
#include "tools/timeline_preview/SummonMonsterTimeLinePreviewPlayer.h"

#include "battle/world/SummonMonster.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

SummonMonsterTimeLinePreviewPlayer::SummonMonsterTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager,
                                                                       SummonMonster& summonMonster)
    : TimeLinePreviewPlayerBase(tlpManager, summonMonster), summonMonster(&summonMonster) {}

// The length of the cross-fade comes from the event, so the timeline decides how softly one motion
// passes into the next.
void SummonMonsterTimeLinePreviewPlayer::EvtMotionPlay(const TimeLineData& data) {
    summonMonster->PlayMotion(data.MotionPlayEvent.MotionId, data.MotionPlayEvent.CrossFadeDuration);
}
void SummonMonsterTimeLinePreviewPlayer::EvtToIdle(const TimeLineData&) { summonMonster->ToIdle(); }
