/*
 * A timeline player for one summoned monster, which it refers to but doesn't own; only the motion
 * and idle hooks are overridden.
 */
#pragma once

#include "tools/timeline_preview/TimeLinePreviewPlayerBase.h"

class SummonMonster;

/// Shows motions and sounds only.
class SummonMonsterTimeLinePreviewPlayer final : public TimeLinePreviewPlayerBase {
public:
    SummonMonsterTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager, SummonMonster& summonMonster);

protected:
    void EvtMotionPlay(const TimeLineData& data) override;
    void EvtToIdle(const TimeLineData& data) override;

private:
    engine::Ref<SummonMonster> summonMonster;
};
