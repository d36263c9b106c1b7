#pragma once

#include <any>

#include "ui/AnimatedButton.h"

/// A button of a battle's menu. It flashes when it is clicked, and takes no event for 0.2 seconds then.
class BattleMenuButton : public AnimatedButton {
public:
    BattleMenuButton();
    using ButtonAction = engine::Callback<void(int menuType, const std::any& pushObject)>;
    enum class ActionType : int {
        Normal,
        Click,
        Highlight,
        Online,
        Offline,
        FadeIn,
        FadeOut,
        Flash,
        FlashRestore
    };

    virtual void Setup(int type, ButtonAction action, std::any pushObject = {});
    bool IsOnline() const { return isOnline; }
    bool IsClicking() const { return isClicking; }
    bool IsTouching() const { return isTouching; }
    /// Until its next step.
    bool IsTouchTrg() const { return isTouchTrg; }
    bool IsReleaseTrg() const { return isReleaseTrg; }

    void OnUIEvent(const Quon::UI::UIEvent& ev) override;
    void OnFrame();

protected:
    virtual void OnTouchClick() {}
    virtual void OnTouchEnter() {}
    virtual void OnTouchExit() {}
    virtual void OnTouch() {}  // each frame
    virtual void OnOnline() {}
    virtual void OnOffline() {}

private:
    void SetOnline(bool value);
    void Click();
    void Touch();
    void Release();

    PART(engine::Image, effectImg, engine::Optional);
    int menuType = -1;
    ButtonAction cbButtonAction;
    std::any cbPushObject;
    bool isOnline = true, isClicking = false, isTouching = false, isTouchTrg = false, isReleaseTrg = false;
    float clickingTimer = 0;
};
