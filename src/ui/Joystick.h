#pragma once

#include <any>
#include <array>

#include "ui/UIControl.h"
#include "ui/UISelectableAnimation.h"

/// The knob of a stick: it follows the finger within its base, springs back, and tells a tap from a swipe.
class Joystick : public Quon::UI::UIJoystick {
public:
    enum class ActionType : int { Normal, Click, Flick };
    enum class Status : int { Normal, Touch, Release, Drag, Flick, Click };
    using JoystickAction = engine::Callback<void(Joystick*, ActionType, const std::any&)>;
    struct StateInfo {
        Status state = Status::Normal;
        std::uint64_t timestamp = 0;
        engine::Vec2 position{0, 0};  // in the base
    };
    static constexpr int STATEINFO_BUFSIZE = 16;
    static constexpr float EventClickSpanTime = 0.1f;

    bool IsTouching() const { return isTouching; }
    /// Until the end of the stick's next frame.
    bool IsTouchTrg() const { return isTouchTrigger; }
    bool IsReleaseTrg() const { return isReleaseTrigger; }
    bool IsClicking() const { return isClicking; }
    // --- pixels of the screen
    engine::Vec2 LastDownPoint() const { return downPoint; }
    engine::Vec2 LastUpPoint() const { return upPoint; }
    engine::Vec2 CurrentPoint() const { return curPoint; }
    /// From the middle, of length 1 at the edge.
    engine::Vec2 StickPosition() const { return stickPosition; }

    void SetStartPosition(engine::Camera* camera);
    void SetImage(engine::SpritePtr sprite);
    void SetJoystickAction(JoystickAction action, std::any obj = {});
    void AddJoystickAction(JoystickAction action) { cbJoyAction.Add(std::move(action)); }

    const StateInfo& currentStateInfo() const { return getStateInfo(0); }
    const StateInfo& lastStateInfo() const { return statebuf[static_cast<std::size_t>(oldBufPtr)]; }
    const StateInfo& prevStateInfo() const { return getStateInfo(1); }
    /// So many steps back, whatever the sign.
    const StateInfo& getStateInfo(int offset) const;

    void OnUIEvent(const Quon::UI::UIEvent& ev) override;
    void OnMade();
    void OnFrame();

private:
    const StateInfo& Push(Status status, const Quon::UI::UIEvent& ev, engine::Vec2 screen);
    void Press(const Quon::UI::UIEventPointerDown& ev);
    void Drag(const Quon::UI::UIEventDrag& ev);
    void Release(const Quon::UI::UIEventPointerUp& ev);
    void Click(const Quon::UI::UIEventPointerClick& ev);
    void SpringBack();

    PART(engine::Image, buttonImage, ".");
    PART(Quon::UI::UISelectableAnimation, anime, ".");
    FIELD(float, movableRadius, 100);
    FIELD(float, clickableRadius, 75);

    engine::Ref<engine::SceneObject> parentRectTransform;  // the base
    engine::Ref<engine::Camera> uiCamera;
    engine::Event<Joystick*, ActionType, const std::any&> cbJoyAction;
    std::any cbJoyObject;
    std::array<StateInfo, STATEINFO_BUFSIZE> statebuf;
    int curBufPtr = 0, oldBufPtr = 0;
    StateInfo startstate;
    engine::Vec3 startPosition{0, 0, 0};
    engine::Vec2 downPoint{0, 0}, upPoint{0, 0}, curPoint{0, 0}, stickPosition{0, 0};
    bool isTouching = false, isTouchTrigger = false, isReleaseTrigger = false, isClicking = false;
    float clickingTimer = 0;
};
