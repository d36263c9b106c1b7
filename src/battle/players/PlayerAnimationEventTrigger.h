#pragma once

#include "engine/Callback.h"
#include "framework/CustomBehaviour.h"

/// On a character's skeleton: hears what the clips say.
class PlayerAnimationEventTrigger : public Tavro::CustomBehaviour {
public:
    enum class BuildingTrigger : int { None, ReadyBuildingStart, ReadyBuildingFinish, BuildingThrowStart };

    PROPERTY(BuildingTrigger, CurBuildingTrigger, BuildingTrigger::None)
    void SetFootStepsCallback(engine::Action callback) { footStepsCallback = std::move(callback); }
    void OnReadyBuildingStart() { SetCurBuildingTrigger(BuildingTrigger::ReadyBuildingStart); }
    void OnReadyBuildingFinish() { SetCurBuildingTrigger(BuildingTrigger::ReadyBuildingFinish); }
    void OnBuildingThrow() { SetCurBuildingTrigger(BuildingTrigger::BuildingThrowStart); }
    void OnResetBuilding() { SetCurBuildingTrigger(BuildingTrigger::None); }
    void OnFootSteps() { footStepsCallback(); }
    /// Calls the one of the above that the event names.
    void OnClipEvent(const engine::ClipEvent& event);

private:
    engine::Action footStepsCallback;
};
