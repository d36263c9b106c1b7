/*
 * Declares a component that shows a list of texts in turn, with a state machine that its owner
 * must tick through UpdateLogic.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"

/// Messages that slide in from the right, wait, and scroll out to the left, one after the other.
class HomeUITicker : public Tavro::CustomBehaviour {
public:
    void Init();
    // Restarts nothing: the text on screen stays until the next StartAnim or Next, so call
    // StartBeginning to show the new list from its first entry.
    void SetMessages(std::vector<std::string> list) { messages = std::move(list); }
    void StartBeginning();
    void StartAnim();
    void UpdateLogic() { fsm.UpdateLogic(); }
    void Next();

private:
    using Signal = Quon::FiniteStateMachine::Signal;
    void StateEntry(Signal signal);
    void StateWait(Signal signal);
    void StateScroll(Signal signal);

    PART(engine::Text, text);
    FIELD(float, entryPosX, 26);
    FIELD(float, entryTweenDuration, 0.25f);
    FIELD(float, entryDelaySec, 3);
    FIELD(float, moveSpeed, 50);
    std::vector<std::string> messages;
    int curIndex = 0;
    Quon::FiniteStateMachine fsm;
    engine::TweenHandle tweener;
    // Seconds left in StateWait.
    float delaySec = 0;
};
