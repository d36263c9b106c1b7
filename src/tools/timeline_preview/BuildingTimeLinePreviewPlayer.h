/*
 * Declares the timeline player for buildings, which overrides three event handlers of its base
 * class and keeps a reference of the building's own type for them.
 */
#pragma once

#include "tools/timeline_preview/TimeLinePreviewPlayerBase.h"

class BattleBuilding;

/// Shows motions, sounds and effects only.
class BuildingTimeLinePreviewPlayer final : public TimeLinePreviewPlayerBase {
public:
    BuildingTimeLinePreviewPlayer(TimeLinePreviewManager& tlpManager, BattleBuilding& building);

protected:
    void EvtMotionPlay(const TimeLineData& data) override;
    void EvtEffectPlay(const TimeLineData& data) override;
    void EvtShakeCamera(const TimeLineData& data) override;

private:
    engine::Ref<BattleBuilding> building;
};
