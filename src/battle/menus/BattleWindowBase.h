#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class BattleSceneManager;
class FlipButton;

/// A window over a battle: made hidden once, then opened and closed. Leaving it by going back runs what was given for
/// that, once.
class BattleWindowBase : public Tavro::CustomBehaviour {
public:
    virtual ~BattleWindowBase() = default;
    virtual void Init(BattleSceneManager& bsm);
    /// Without a back action the one given before stays.
    virtual void Open(bool doImmediate, engine::Action backCallback);
    virtual void Close(bool doImmediate);
    virtual void Back(bool doImmediate);
    void ExecuteBack();
    virtual void OnBackKey() { Back(false); }
    bool IsOpen() const { return Object()->IsActiveSelf(); }

protected:
    PART(engine::SceneObject, bgRect);
    PART(engine::Image, background, "bgRect");
    PART(engine::Text, title, "bgRect/");
    PART(FlipButton, closeBtn, "bgRect/");
    PART(FlipButton, backBtn, "bgRect/");
    FIELD(float, openCloseDuration, 0.1f);
    FIELD(std::uint32_t, CloseBtnSEID, 1100010);
    engine::Ref<BattleSceneManager> bsm;

private:
    void ScaleTo(float size, engine::Action onComplete);
    OpenWindow open;
    engine::Action backCallback;
    engine::TweenHandle scaling;
};
