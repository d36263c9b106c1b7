/*
 * Moves one text through three states for each message: a tween brings it in from the right, a
 * timer holds it, and a scroll takes it out to the left, where Next picks the following message.
 * StartBeginning sets this going, and the states advance as UpdateLogic is called.
 */
#include "home/town/HomeUITicker.h"

#include "engine/Clock.h"

REGISTER_COMPONENT(HomeUITicker)

void HomeUITicker::Init() { fsm = Quon::FiniteStateMachine(); }

void HomeUITicker::StartBeginning() {
    curIndex = 0;
    StartAnim();
}

void HomeUITicker::StartAnim() {
    if (messages.empty()) return;
    // curIndex must lie inside the list; after SetMessages with a shorter list, StartBeginning
    // makes sure of that.
    text->SetText(messages[static_cast<std::size_t>(curIndex)]);
    fsm.Transition({this, &HomeUITicker::StateEntry});
}

void HomeUITicker::Next() {
    if (messages.empty()) return;
    // Wraps round: with three messages, 2 is followed by 0. A single message follows itself.
    curIndex = (curIndex + 1) % static_cast<int>(messages.size());
    StartAnim();
}

void HomeUITicker::StateEntry(Signal signal) {
    engine::SceneObject* moving = text->Object();
    if (signal == Signal::Enter) {
        const float y = moving->AnchoredPosition().y;
        // Starts one ticker width to the right and keeps its height, so that just x is animated.
        moving->SetAnchoredPosition({Object()->Size().x, y});
        tweener = engine::Play(engine::MoveAnchored(moving, {entryPosX, y}, entryTweenDuration));
    } else if (signal == Signal::Execute) {
        if (!tweener.IsPlaying()) fsm.Transition({this, &HomeUITicker::StateWait});
    } else {
        tweener = {};
    }
}

void HomeUITicker::StateWait(Signal signal) {
    // One expression serves all three signals: Enter loads the delay, Exit zeroes it, and Execute
    // counts it down by the time since the last frame.
    delaySec = signal == Signal::Enter  ? entryDelaySec
               : signal == Signal::Exit ? 0
                                        : delaySec - engine::Clock::Get().DeltaSeconds();
    if (signal == Signal::Execute && delaySec <= 0) fsm.Transition({this, &HomeUITicker::StateScroll});
}

void HomeUITicker::StateScroll(Signal signal) {
    if (signal != Signal::Execute) return;
    engine::SceneObject* moving = text->Object();
    const engine::Vec2 at =
        moving->AnchoredPosition() - engine::Vec2{moveSpeed * engine::Clock::Get().DeltaSeconds(), 0};
    moving->SetAnchoredPosition(at);
    // Gone once it has moved its own width past zero: at speed 50, a text 200 wide that starts
    // from 26 needs a little over 4.5 seconds.
    if (at.x < -moving->Size().x) Next();
}
