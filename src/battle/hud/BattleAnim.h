#pragma once

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"

/// Plays the one clip of an animated piece of the interface, with callbacks for what the clip tells on its way.
class BattleAnim : public Tavro::CustomBehaviour {
public:
    void Init();
    void StartAnim(bool deactiveOnFinished, bool isTouchObject);
    void StopAnim(bool isTouchObject);
    void RestartAnim(bool deactiveOnFinished) { SetTimeStartAnim(0, deactiveOnFinished); }
    /// With the time of a running copy, both blink in step.
    void SetTimeStartAnim(float time, bool deactiveOnFinished);
    float GetAnimTime() const;
    /// Goes on after a stop event, from where it was or from `time`.
    void ResumeAnim() { ResumeAnim(animStopTime); }
    void ResumeAnim(float time);

    void SetNextCallback(engine::Action callback) { toNextCallback = std::move(callback); }
    void SetFinishCallback(engine::Action callback) { toFinishCallback = std::move(callback); }
    void SetStopEventCallback(engine::Action callback) { onEventStopCallback = std::move(callback); }
    void SetStepEventCallback(engine::Callback<void(int)> callback) { onEventStepCallback = std::move(callback); }
    void SetIgnoreStopEvent(bool value) { isIgnoreStopEvent = value; }

    // --- told by the clip; owners may finish it at once
    void OnNext();
    void OnFinish();
    void OnEventStop();
    void OnEventStep(int step);
    void OnClipEvent(const engine::ClipEvent& event);

private:
    PART(engine::ClipPlayer, myAnimation, ".");

    engine::Action toNextCallback, toFinishCallback, onEventStopCallback;
    engine::Callback<void(int)> onEventStepCallback;
    bool deactiveOnFinished = false, isIgnoreStopEvent = false;
    float animStopTime = 0;
};
