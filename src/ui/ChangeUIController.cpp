/*
 * Fades panels, switches between them, judges flicks and moves a rectangle. ChangeUI queues the
 * steps of a switch, and each step starts the panel's own fade. An earlier tween is finished or
 * stopped before the next one starts.
 */
#include "ui/ChangeUIController.h"

#include <cmath>

REGISTER_COMPONENT(BaseChangeUI)
REGISTER_COMPONENT(ChangeUIController)
REGISTER_COMPONENT(FlickChangeUIController)
REGISTER_COMPONENT(UIMoveController)

void BaseChangeUI::FadeTween(float value, float duration, bool isActiveState) {
    // The old fade is finished before the object is activated; the other way round, its ending
    // could switch the object off again.
    engine::Complete(sequence);
    if (isActiveState) Object()->SetActive(true);
    sequence = engine::Play(engine::Fade(canvas, value, duration).OnComplete(engine::Bind(this, [this, isActiveState] {
        if (!isActiveState) Object()->SetActive(false);
    })));
}

void ChangeUIController::Init() {
    currentIndex = 0;
    InitializeChangeUI();
}

void ChangeUIController::SetChangeUIList(std::vector<engine::Ref<BaseChangeUI>> setUiList, int index) {
    changeUIList = std::move(setUiList);
    currentIndex = index;
    InitializeChangeUI();
}

BaseChangeUI* ChangeUIController::Panel(int index) const {
    return index >= 0 && index < static_cast<int>(changeUIList.size())
               ? changeUIList[static_cast<std::size_t>(index)].Get()
               : nullptr;
}

void ChangeUIController::InitializeChangeUI() {
    // An index outside the list leaves every panel faded out.
    for (const auto& panel : changeUIList)
        if (panel) panel->FadeOut(0);
    if (BaseChangeUI* panel = Panel(currentIndex)) panel->FadeIn(0);
}

void ChangeUIController::ChangeUI(int nextIndex, engine::Action action) {
    // The new index counts at once, so a further change fades out the panel that this one was
    // heading for.
    const int prev = std::exchange(currentIndex, nextIndex);
    engine::Complete(sequence);
    const auto fade = [this](int index, void (BaseChangeUI::*way)(float)) {
        return engine::Bind(this, [this, index, way] {
            if (BaseChangeUI* panel = Panel(index)) (panel->*way)(fadeTime);
        });
    };
    engine::Sequence change;
    // A fade only starts here, so the wait gives it time to end. With 0.2 the action runs at 0.2 s
    // and the change ends at 0.4 s.
    change.Then(fade(prev, &BaseChangeUI::FadeOut)).Wait(fadeTime);
    if (action) change.Then(std::move(action));
    change.Then(fade(nextIndex, &BaseChangeUI::FadeIn)).Wait(fadeTime);
    sequence = engine::Play(std::move(change));
}

bool FlickChangeUIController::Judgment(engine::Vec2 eventDataDelta) {
    const float x = std::abs(eventDataDelta.x), y = std::abs(eventDataDelta.y);
    // The longer axis picks the threshold, and a tie goes to the vertical one.
    const float threshold = x > y ? horizontalJudgmentValue : verticalJudgmentValue;
    return judgmentResult = threshold > 0 && std::max(x, y) > threshold;
}

void UIMoveController::MovePosition(int index, float duration, engine::Ease ease) {
    // An index outside the list, also a negative one, makes at() throw.
    MovePosition(position.at(static_cast<std::size_t>(index)), duration, ease);
}

void UIMoveController::MovePosition(engine::Vec3 pos, float duration, engine::Ease ease) {
    if (!rect) return;
    engine::Stop(moving);  // two at once would end where the longer one leads
    if (duration > 0) moving = engine::Play(engine::MoveAnchored(rect, pos, duration).SetEase(ease));
    else rect->SetAnchoredPosition(pos);
}
