#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Ref.h"

namespace engine {

class Scene;

/// Place of a canvas element: its edges hang between two anchors of the parent's rectangle.
struct RectPlace {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};
    Vec2 anchoredPosition{0, 0};  // of the pivot, from the anchors
    Vec2 sizeDelta{100, 100};     // the size, less the distance of the anchors
};

/// A thing of a scene: a name, a place, components and children. Its parent owns it; a scene owns the roots.
class SceneObject final : public Referable {
public:
    /// A new, active object under `parent`, or as a root of the active scene.
    static SceneObject* Make(std::string name, SceneObject* parent = nullptr);
    ~SceneObject() override;

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    int Layer() const { return layer; }
    void SetLayer(int value, bool withDescendants = false);

    // --- active or not
    bool IsActiveSelf() const { return activeSelf; }
    /// Whether it and all above it are active.
    bool IsActive() const { return active; }
    void SetActive(bool value);

    // --- the tree
    SceneObject* Parent() const { return parent; }
    /// The new parent's last child; none makes it a root. With `keepWorld` it stays where it is seen.
    void SetParent(SceneObject* newParent, bool keepWorld = true);
    std::size_t ChildCount() const { return children.size(); }
    SceneObject* Child(std::size_t index) const { return index < children.size() ? children[index].get() : nullptr; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }
    /// A child by name, or by path: "panel/title".
    SceneObject* Find(std::string_view path) const;
    bool IsBelow(const SceneObject* other) const;  // or is itself
    Scene* GetScene() const { return scene; }
    /// A root that goes on living when scenes change.
    void KeepAcrossScenes();
    std::string Path() const;

    // --- components
    template <class T>
    T* Add() {
        return static_cast<T*>(AddComponent(TypeOf<T>()));
    }
    Component* AddComponent(const ComponentType& type);
    template <class T>
    T* Get() const {
        for (const auto& component : components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    /// On this object or below it, in the order of the tree.
    template <class T>
    T* GetInChildren(bool alsoInactive = false) const {
        if (!active && !alsoInactive) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : children)
            if (T* found = child->activeSelf || alsoInactive ? child->GetInChildren<T>(alsoInactive) : nullptr)
                return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> AllInChildren(bool alsoInactive = false) const {
        std::vector<T*> all;
        CollectInChildren(all, alsoInactive);
        return all;
    }
    template <class T>
    T* GetInParents() const {
        for (const SceneObject* at = this; at; at = at->parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    std::span<const std::unique_ptr<Component>> Components() const { return components; }

    // --- place
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 value);
    Quat LocalRotation() const { return rotation; }
    void SetLocalRotation(Quat value) { rotation = value; }
    Vec3 LocalEuler() const { return ToEuler(rotation); }
    void SetLocalEuler(Vec3 degrees) { rotation = FromEuler(degrees); }
    Vec3 LocalScale() const { return scale; }
    void SetLocalScale(Vec3 value) { scale = value; }
    Vec3 Position() const;
    void SetPosition(Vec3 world);
    Quat Rotation() const;
    void SetRotation(Quat world);
    Vec3 WorldScale() const;
    Vec3 Forward() const { return Rotate(Rotation(), engine::Forward); }
    Vec3 Right() const { return Rotate(Rotation(), engine::Right); }
    Vec3 Up() const { return Rotate(Rotation(), engine::Up); }
    void LookAt(Vec3 world, Vec3 up = engine::Up);
    Mat4 ToWorld() const;
    Vec3 PointToWorld(Vec3 local) const;
    Vec3 PointToLocal(Vec3 world) const;

    // --- rectangle, for what is flat. What hangs under nothing flat lies in the whole screen: measured in its units
    // (see Screen::UnitScale) from the middle, with a unit of the world a pixel.
    bool IsRect() const { return rect != nullptr; }
    /// Makes it a canvas element, if it is none yet.
    RectPlace& Place();
    const RectPlace& Place() const;
    Vec2 AnchoredPosition() const { return Place().anchoredPosition; }
    void SetAnchoredPosition(Vec2 value) { Place().anchoredPosition = value; }
    Vec2 SizeDelta() const { return Place().sizeDelta; }
    void SetSizeDelta(Vec2 value) { Place().sizeDelta = value; }
    /// Distances of the lower left and upper right corner from their anchors.
    Vec2 OffsetMin() const;
    void SetOffsetMin(Vec2 value);
    Vec2 OffsetMax() const;
    void SetOffsetMax(Vec2 value);
    /// Its own rectangle, measured from its pivot.
    Rect LocalRect() const;
    Vec2 Size() const { return LocalRect().Size(); }
    /// Sets the size as it is seen, whatever the anchors.
    void SetSize(Vec2 value);
    /// Lower left, upper left, upper right, lower right.
    void WorldCorners(Vec3 (&corners)[4]) const;
    /// Fills the parent's rectangle.
    void Stretch();

private:
    friend class World;
    friend class Scene;
    friend struct ObjectTree;
    explicit SceneObject(std::string name) : name(std::move(name)) {}
    /// What its place counts from; none: the world, or the screen.
    const SceneObject* Around() const;
    Rect RectAround() const;
    bool UpdateActive();  // whether anything changed
    bool MarkActive();
    void TellActive();
    void TellComponents();
    template <class T>
    void CollectInChildren(std::vector<T*>& all, bool alsoInactive) const {
        if (!active && !alsoInactive) return;
        for (const auto& component : components)
            if (auto* found = dynamic_cast<T*>(component.get())) all.push_back(found);
        for (const auto& child : children) child->CollectInChildren(all, alsoInactive);
    }

    std::string name;
    SceneObject* parent = nullptr;
    Scene* scene = nullptr;  // none: a template's prototype, which takes no part in anything
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Component>> components;
    Vec3 position{0, 0, 0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1, 1, 1};
    std::unique_ptr<RectPlace> rect;
    int layer = 0;
    mutable SceneObject* copy = nullptr;  // while it is copied
    bool activeSelf = true, active = false, gone = false;
};

/// At the end of the frame. Destroying twice is destroying once; none is allowed.
void Destroy(SceneObject* object);
void Destroy(Component* component);
/// Every Ref reads none and OnDestroy runs at once; only the memory waits for the end of the frame.
void DestroyNow(SceneObject* object);
void DestroyNow(Component* component);

/// A copy of a template's or a living object, components, field values and children included; references inside the
/// original point into the copy. OnMade of the copy runs inside the call.
SceneObject* Instantiate(const SceneObject* source, SceneObject* parent = nullptr, bool keepWorld = false);
SceneObject* Instantiate(const SceneObject* source, Vec3 position, Quat rotation, SceneObject* parent = nullptr);
template <class T>
requires std::derived_from<T, Component> T* Instantiate(const T* source, SceneObject* parent = nullptr) {
    return source ? Instantiate(source->Object(), parent)->template Get<T>() : nullptr;
}

}  // namespace engine
