#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

/// A panel that fades.
class BaseChangeUI : public Tavro::CustomBehaviour {
public:
    virtual void FadeIn(float duration) { FadeTween(1, duration, true); }
    virtual void FadeOut(float duration) { FadeTween(0, duration, false); }
    /// Hidden at the end, unless it is to be active.
    void FadeTween(float value, float duration, bool isActiveState);

private:
    PART(engine::CanvasGroup, canvas, ".");
    engine::TweenHandle sequence;
};

/// Shows one of several panels in one place.
class ChangeUIController : public Tavro::CustomBehaviour {
public:
    void Init();
    void SetChangeUIList(std::vector<engine::Ref<BaseChangeUI>> setUiList, int index);
    void InitializeChangeUI();
    /// Fades the old one out, runs the action, then fades the new one in. A change that still runs is finished first.
    virtual void ChangeUI(int nextIndex, engine::Action action = nullptr);

protected:
    PARTS(BaseChangeUI, changeUIList);
    FIELD(float, fadeTime, 0.2f);

private:
    BaseChangeUI* Panel(int index) const;
    int currentIndex = 0;
    engine::TweenHandle sequence;
};

/// Also judges whether a drag is a flick; a scroll view in it asks before it begins its own drag.
class FlickChangeUIController : public ChangeUIController {
public:
    bool Judgment(engine::Vec2 eventDataDelta);
    bool JudgmentResult() const { return judgmentResult; }

    virtual void OnBeginDrag(engine::PointerEvent&) {}
    virtual void OnDrag(engine::PointerEvent&) {}
    virtual void OnEndDrag(engine::PointerEvent&) {}

protected:
    FIELD(float, horizontalJudgmentValue, 0);  // pixels of one step; 0 switches the axis off
    FIELD(float, verticalJudgmentValue, 0);

private:
    bool judgmentResult = false;
};

/// Moves a rectangle to one of its stored places.
class UIMoveController : public Tavro::CustomBehaviour {
public:
    void MovePosition(int index, float duration, engine::Ease ease);
    /// Without time it jumps, and keeps its depth.
    void MovePosition(engine::Vec3 pos, float duration, engine::Ease ease);
    engine::SceneObject* UIRect() const { return rect; }
    const std::vector<engine::Vec3>& Positions() const { return position; }

private:
    PART(engine::SceneObject, rect, ".");
    FIELD(std::vector<engine::Vec3>, position);
    engine::TweenHandle moving;
};
