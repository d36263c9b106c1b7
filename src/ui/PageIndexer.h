#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"

class ChangeSpriteImage;

/// The dots below a paged view. They show for a while when a page is turned.
class PageIndexer : public Tavro::CustomBehaviour {
public:
    void Init();
    /// As many dots, the first one marked, none shown yet.
    void Setup(int count);
    /// Marks the page and shows the dots.
    void ActivateIndex(int index);
    void SetActiveIndex(int index);
    int GetUsingIconCount() const { return static_cast<int>(usingIconCount); }
    void SetCanvasGroupAlpha(float alpha) { canvasGroup->alpha = alpha; }
    float GetCanvasGroupAlpha() const { return canvasGroup->alpha; }
    void UpdateLogic();
    void OnFrame() { UpdateLogic(); }

private:
    using Signal = Quon::FiniteStateMachine::Signal;
    void CreateIcon(int count);
    void Fade(float alpha);
    void StateFadeIn(Signal signal);
    void StateIdle(Signal signal);
    void StateFadeOut(Signal signal);

    PART(ChangeSpriteImage, origIndexIcon);
    FIELD(float, iconSpan, 32);

    std::vector<engine::Ref<ChangeSpriteImage>> iconInstances;  // the first ones are in use
    std::size_t usingIconCount = 0;
    engine::Ref<ChangeSpriteImage> activeIndexIcon;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    Quon::FiniteStateMachine fsm;
    engine::TweenHandle tween;
    float waitTime = 0;
    bool isInit = false;
};
