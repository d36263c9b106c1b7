#pragma once
// Base of everything that is attached to a scene object.
//
// A component takes part in the frame by having a hook of the name below; the engine sees at compile time which ones
// a class has and calls only those. Hooks are public and not virtual. A derived class' own takes the place of its
// base's; where that must not happen, the base says `virtual void OnMade() final`. All are optional:
//   OnMade()                      it exists and its fields are set, also if it is made hidden
//   OnEnabled(), OnDisabled()     it begins or ceases to take part
//   OnStart()                     once, before its first OnFrame
//   OnFrame(), OnLateFrame()      each frame; OnStep() each physics step of 0.02 s
//   OnDestroy()                   it is going; its references still read
//   OnPause(bool paused), OnQuit()
//   OnTriggerEnter(Collider&), OnTriggerExit(Collider&)
//   OnClipEvent(const ClipEvent&) an event of a clip that plays on this object
//   OnPointerEnter/Exit/Down/Up/Click(PointerEvent&), OnBeginDrag/Drag/EndDrag(PointerEvent&), OnScroll(PointerEvent&)
//   OnSelected(), OnDeselected(), OnMove(MoveDirection, Vec2)
//   OnPicture(PictureArea&)       it draws itself, while somebody looks
//   OnGround(PictureArea&)        the same, below all that stands in the world
//   OnGui()                       once a frame: it draws controls by calls, see Gui.h

#include <cstdint>
#include <memory>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/Callback.h"
#include "engine/Math.h"
#include "engine/Ref.h"

namespace engine {

class SceneObject;
class Component;
class Collider;
class Routine;
struct ClipEvent;
class PictureArea;
struct PointerEvent;
struct FieldLayout;
enum class MoveDirection { Left, Up, Right, Down, None };

/// What the engine knows of a component class. One constant object a class, from TypeOf<T>().
struct ComponentType {
    const char* name;
    std::type_index id;
    std::unique_ptr<Component> (*make)();
    /// A component as a pointer to this class, or none if it is another: for references to classes that are only
    /// declared.
    void* (*cast)(Component*);

    /// Of what stands on a canvas: the size of an empty one.
    const Vec2* bareSize;

    void (*made)(Component*);
    void (*enabled)(Component*);
    void (*disabled)(Component*);
    void (*start)(Component*);
    void (*frame)(Component*);
    void (*lateFrame)(Component*);
    void (*step)(Component*);
    void (*destroy)(Component*);
    void (*pause)(Component*, bool);
    void (*quit)(Component*);
    void (*triggerEnter)(Component*, Collider&);
    void (*triggerExit)(Component*, Collider&);
    void (*clipEvent)(Component*, const ClipEvent&);
    void (*pointerEnter)(Component*, PointerEvent&);
    void (*pointerExit)(Component*, PointerEvent&);
    void (*pointerDown)(Component*, PointerEvent&);
    void (*pointerUp)(Component*, PointerEvent&);
    void (*pointerClick)(Component*, PointerEvent&);
    void (*beginDrag)(Component*, PointerEvent&);
    void (*drag)(Component*, PointerEvent&);
    void (*endDrag)(Component*, PointerEvent&);
    void (*scroll)(Component*, PointerEvent&);
    void (*selected)(Component*);
    void (*deselected)(Component*);
    void (*move)(Component*, MoveDirection, Vec2);
    void (*picture)(Component*, PictureArea&);
    void (*ground)(Component*, PictureArea&);
    void (*gui)(Component*);

    /// The declared fields, learned when the first component of the class is made.
    FieldLayout& (*fields)();
};

class Component : public Referable {
public:
    SceneObject* Object() const { return object; }
    const ComponentType& Type() const { return *type; }
    /// The component's own switch; it takes part only while its object is active, too.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    bool IsActiveAndEnabled() const { return running; }

    /// Starts a routine that goes on, one step a frame, until it ends or its component is gone. It also runs while the
    /// component is disabled; an inactive object ends it.
    void StartRoutine(Routine routine);
    void StopRoutines();

private:
    friend class SceneObject;
    friend class World;
    friend struct ObjectTree;
    void UpdateRunning();
    void Start();

    SceneObject* object = nullptr;
    const ComponentType* type = nullptr;
    std::uint64_t order = 0;            // of creation in a scene; 0: in none yet
    mutable Component* copy = nullptr;  // while its object is copied
    bool enabled = true;
    bool running = false;  // enabled on an active object, and OnMade is done
    bool making = false, made = false, started = false, gone = false;
    bool hasRoutines = false;
};

namespace detail {

/// While the first component of a class is made, its field declarations are written down in its layout.
class FieldRecording {
public:
    explicit FieldRecording(FieldLayout& layout);
    ~FieldRecording();
    void Finish(const Component& made, std::size_t size);

private:
    FieldLayout* before;
};
FieldLayout& NewFieldLayout();
bool IsKnown(const FieldLayout& layout);
/// "Ostravins::HomeLoginBonus" out of what the compiler calls a function of that class.
const char* ClassName(const char* prettyFunction);

template <class T>
FieldLayout& FieldsOf() {
    static FieldLayout& layout = NewFieldLayout();
    return layout;
}

template <class T>
std::unique_ptr<Component> Make() {
    FieldLayout& layout = FieldsOf<T>();
    if (IsKnown(layout)) return std::make_unique<T>();
    FieldRecording recording(layout);
    auto made = std::make_unique<T>();
    recording.Finish(*made, sizeof(T));
    return made;
}

template <class T, class... A, class F>
constexpr auto Hook(F) -> void (*)(Component*, A...) {
    if constexpr (std::is_invocable_v<F, T&, A...>) return [](Component* c, A... a) { F{}(*static_cast<T*>(c), a...); };
    else return nullptr;
}

}  // namespace detail

#define ENGINE_HOOK_(Name, ...)                 \
    detail::Hook<T __VA_OPT__(, ) __VA_ARGS__>( \
        [](auto& c, auto&&... a) -> decltype(c.Name(a...)) { return c.Name(a...); })

template <class T>
const ComponentType& TypeOf() {
    static const ComponentType type{
        .name = detail::ClassName(__PRETTY_FUNCTION__),
        .id = typeid(T),
        .make = []() -> std::unique_ptr<Component> (*)() {
            if constexpr (std::is_default_constructible_v<T>) return &detail::Make<T>;
            else return nullptr;
        }(),
        .cast = [](Component* component) -> void* { return dynamic_cast<T*>(component); },
        .bareSize = []() -> const Vec2* {
            if constexpr (requires { T::BareSize; }) return &T::BareSize;
            else return nullptr;
        }(),
        .made = ENGINE_HOOK_(OnMade),
        .enabled = ENGINE_HOOK_(OnEnabled),
        .disabled = ENGINE_HOOK_(OnDisabled),
        .start = ENGINE_HOOK_(OnStart),
        .frame = ENGINE_HOOK_(OnFrame),
        .lateFrame = ENGINE_HOOK_(OnLateFrame),
        .step = ENGINE_HOOK_(OnStep),
        .destroy = ENGINE_HOOK_(OnDestroy),
        .pause = ENGINE_HOOK_(OnPause, bool),
        .quit = ENGINE_HOOK_(OnQuit),
        .triggerEnter = ENGINE_HOOK_(OnTriggerEnter, Collider&),
        .triggerExit = ENGINE_HOOK_(OnTriggerExit, Collider&),
        .clipEvent = ENGINE_HOOK_(OnClipEvent, const ClipEvent&),
        .pointerEnter = ENGINE_HOOK_(OnPointerEnter, PointerEvent&),
        .pointerExit = ENGINE_HOOK_(OnPointerExit, PointerEvent&),
        .pointerDown = ENGINE_HOOK_(OnPointerDown, PointerEvent&),
        .pointerUp = ENGINE_HOOK_(OnPointerUp, PointerEvent&),
        .pointerClick = ENGINE_HOOK_(OnPointerClick, PointerEvent&),
        .beginDrag = ENGINE_HOOK_(OnBeginDrag, PointerEvent&),
        .drag = ENGINE_HOOK_(OnDrag, PointerEvent&),
        .endDrag = ENGINE_HOOK_(OnEndDrag, PointerEvent&),
        .scroll = ENGINE_HOOK_(OnScroll, PointerEvent&),
        .selected = ENGINE_HOOK_(OnSelected),
        .deselected = ENGINE_HOOK_(OnDeselected),
        .move = ENGINE_HOOK_(OnMove, MoveDirection, Vec2),
        .picture = ENGINE_HOOK_(OnPicture, PictureArea&),
        .ground = ENGINE_HOOK_(OnGround, PictureArea&),
        .gui = ENGINE_HOOK_(OnGui),
        .fields = &detail::FieldsOf<T>,
    };
    return type;
}

}  // namespace engine
