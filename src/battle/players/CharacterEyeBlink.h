#pragma once

#include "engine/Media.h"
#include "framework/StateMachine.h"
#include "gameplay_common/OstravinsXorShift.h"

/// A face that shuts its eyes now and then, never at the same time as all others.
class CharacterEyeBlink : public engine::Component {
public:
    static constexpr const char* TemplateName = "Avatar/Face";

    CharacterEyeBlink();
    void SetCloseEye() { ShowEye(closeOffset); }
    void SetOpenEye() { ShowEye(openOffset); }

    void OnStart();
    void OnFrame() { fsm.UpdateLogic(); }

private:
    using Signal = Quon::FiniteStateMachine::Signal;
    void StateOpen(Signal signal);
    void StateClosed(Signal signal);
    void Close();
    void ShowEye(engine::Vec2 offset);

    PART(engine::Renderer, faceRenderer, ".");
    FIELD(bool, isActiveEyeBlink, true);
    FIELD(float, blinkTime, 0.4f);              // closed for so long, and open at least as long
    FIELD(float, blinkInterval, 3.0f);          // between two chances
    FIELD(int, randomThreshold, 30);            // of a hundred chances so many are let go
    FIELD(float, forceExecuteBlinkTime, 5.0f);  // nobody keeps them open longer
    FIELD(engine::Vec2, openOffset, 0, 0);      // of the eyes on the face's second texture
    FIELD(engine::Vec2, closeOffset, 0.5f, 0);

    engine::MaterialPtr faceMat;
    Quon::FiniteStateMachine fsm;
    Ostravins::OstravinsXorShift random;
    float blinkTimeRemining = 0, checkTime = 0, forceCheckTime = 0;
    bool isEyeBlink = false;
};
