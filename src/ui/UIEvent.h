#pragma once
// What happens to a control, as small objects. Screens raise some of them, too: button->OnUIEvent(UIEventOffline());

#include <cstdint>

#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/Math.h"
#include "framework/TimeBase.h"

namespace Quon {

class IEvent {
public:
    virtual ~IEvent() = default;
    virtual std::uint32_t GetID() const = 0;
};

namespace UI {

enum class UIEventType : int {
    UNKNOWN, ENABLE, DISABLE, ONLINE, OFFLINE, OPEN, CLOSE, VISIBLE, INVISIBLE, FADEIN, FADEOUT, SELECT, DESELECT,
    POINTERCLICK, POINTERDOWN, POINTERUP, POINTERENTER, POINTEREXIT, SCROLL, MOVE, BEGINDRAG, DRAG, ENDDRAG, DROP,
    BEGINHOVER, HOVER, ENDHOVER, LONGPRESS, GETITEM, Flick,
    USER  // a control's own kinds lie above it
};

class UIEvent : public IEvent {
public:
    /// Ticks of 100 ns.
    std::uint64_t Timestamp = TimeBase::CurrentTime();
    void RefreshTime() { Timestamp = TimeBase::CurrentTime(); }
    UIEventType Type() const { return static_cast<UIEventType>(GetID()); }
};

#define UI_EVENT_(Class, TypeNumber, Text)                                     \
    static constexpr std::uint32_t ID = static_cast<std::uint32_t>(TypeNumber); \
    static constexpr const char* Name = Text;                                  \
    std::uint32_t GetID() const override { return ID; }
#define UI_EVENT(Class, Type) \
    struct Class : UIEvent { UI_EVENT_(Class, UIEventType::Type, #Class) };
/// One with the place of the pointer, in pixels of the screen.
#define UI_POINTER_EVENT(Class, Type)                           \
    struct Class : UIEvent {                                    \
        UI_EVENT_(Class, UIEventType::Type, #Class)             \
        explicit Class(engine::Vec2 at = {0, 0}) : Position(at) {} \
        engine::Vec2 Position;                                  \
    };

UI_EVENT(UIEventEnable, ENABLE)
UI_EVENT(UIEventDisable, DISABLE)
UI_EVENT(UIEventOnline, ONLINE)
UI_EVENT(UIEventOffline, OFFLINE)
UI_EVENT(UIEventOpen, OPEN)
UI_EVENT(UIEventClose, CLOSE)
UI_EVENT(UIEventVisible, VISIBLE)
UI_EVENT(UIEventInvisible, INVISIBLE)
UI_EVENT(UIEventSelect, SELECT)
UI_EVENT(UIEventDeselect, DESELECT)
UI_POINTER_EVENT(UIEventPointerClick, POINTERCLICK)
UI_POINTER_EVENT(UIEventPointerDown, POINTERDOWN)
UI_POINTER_EVENT(UIEventPointerUp, POINTERUP)
UI_POINTER_EVENT(UIEventPointerEnter, POINTERENTER)
UI_POINTER_EVENT(UIEventPointerExit, POINTEREXIT)
UI_POINTER_EVENT(UIEventBeginDrag, BEGINDRAG)
UI_POINTER_EVENT(UIEventEndDrag, ENDDRAG)
UI_POINTER_EVENT(UIEventDrop, DROP)
UI_EVENT(UIEventBeginHover, BEGINHOVER)
UI_EVENT(UIEventHover, HOVER)
UI_EVENT(UIEventEndHover, ENDHOVER)
UI_EVENT(UIEventGetItem, GETITEM)

struct UIEventFadeIn : UIEvent {
    UI_EVENT_(UIEventFadeIn, UIEventType::FADEIN, "UIEventFadeIn")
    explicit UIEventFadeIn(float seconds = 0, engine::Action callback = nullptr)
        : Timespan(seconds), Callback(std::move(callback)) {}
    float Timespan;
    engine::Action Callback;
};
struct UIEventFadeOut : UIEvent {
    UI_EVENT_(UIEventFadeOut, UIEventType::FADEOUT, "UIEventFadeOut")
    explicit UIEventFadeOut(float seconds = 0, engine::Action callback = nullptr)
        : Timespan(seconds), Callback(std::move(callback)) {}
    float Timespan;
    engine::Action Callback;
};
struct UIEventScroll : UIEvent {
    UI_EVENT_(UIEventScroll, UIEventType::SCROLL, "UIEventScroll")
    engine::Vec2 ScrollDelta{0, 0};
};
struct UIEventMove : UIEvent {
    UI_EVENT_(UIEventMove, UIEventType::MOVE, "UIEventMove")
    UIEventMove(engine::MoveDirection direction, engine::Vec2 vector) : MoveDir(direction), MoveVector(vector) {}
    engine::MoveDirection MoveDir;
    engine::Vec2 MoveVector;
};
struct UIEventDrag : UIEvent {
    UI_EVENT_(UIEventDrag, UIEventType::DRAG, "UIEventDrag")
    UIEventDrag(engine::Vec2 at, engine::Vec2 delta) : Position(at), Delta(delta) {}
    engine::Vec2 Position, Delta;
};
struct UIEventLongPress : UIEvent { UI_EVENT_(UIEventLongPress, UIEventType::LONGPRESS, "UIEvenetLongPress") };
struct UIEventFlick : UIEvent {
    UI_EVENT_(UIEventFlick, UIEventType::Flick, "UIEventFlickRight")
    /// How far it went, in pixels.
    explicit UIEventFlick(engine::Vec2 velocity = {0, 0}) : Velocity(velocity) {}
    engine::Vec2 Velocity;
};
#undef UI_POINTER_EVENT
#undef UI_EVENT

class IUIEventListener {
public:
    virtual ~IUIEventListener() = default;
    virtual void OnUIEvent(const UIEvent& ev) = 0;
};

}  // namespace UI
}  // namespace Quon
