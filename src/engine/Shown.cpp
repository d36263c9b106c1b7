#include "engine/Shown.h"

#include <algorithm>
#include <limits>
#include <set>
#include <string>
#include <unordered_map>

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Dressing.h"
#include "engine/Log.h"
#include "engine/Physics.h"
#include "engine/World.h"

REGISTER_COMPONENT(engine::Backdrop)
REGISTER_COMPONENT(engine::Label)

namespace engine {

namespace {

enum Trait : unsigned {
    IsCanvas = 1, IsGroup = 2, IsMask = 4, IsScroll = 8, IsGraphic = 16, IsBackdrop = 32, Listens = 64,
    IsDrawn = 128, IsSlider = 256
};

/// Asked of each class once: a frame with a finger on the screen looks at every flat thing.
unsigned TraitsOf(const Component& component) {
    static std::unordered_map<const ComponentType*, unsigned> known;
    const ComponentType& type = component.Type();
    const auto [entry, isNew] = known.try_emplace(&type, 0);
    if (isNew) {
        const auto is = [&]<class T>(T*, unsigned trait) { return dynamic_cast<const T*>(&component) ? trait : 0u; };
        entry->second =
            is(static_cast<Canvas*>(nullptr), IsCanvas) | is(static_cast<CanvasGroup*>(nullptr), IsGroup) |
            is(static_cast<Mask*>(nullptr), IsMask) | is(static_cast<ScrollRect*>(nullptr), IsScroll) |
            is(static_cast<Graphic*>(nullptr), IsGraphic | IsDrawn) | is(static_cast<Backdrop*>(nullptr), IsBackdrop) |
            is(static_cast<Selectable*>(nullptr), IsDrawn) | is(static_cast<Slider*>(nullptr), IsSlider) |
            is(static_cast<Appearance*>(nullptr), IsDrawn) | is(static_cast<Label*>(nullptr), IsDrawn) |
            (type.picture ? IsDrawn : 0u) | (type.pointerDown || type.pointerClick || type.drag ? Listens : 0u);
    }
    return entry->second;
}

/// What an object hands down to its children.
struct Above {
    Mat4 toScreen;
    Rect clip;
    const SceneObject* viewport;  // of the nearest scroll view, until it is reached
    float alpha;
    int order;
    bool takesPointer, isInteractable, isClosing;
};

Mat4 Local(const SceneObject& object) {
    const Vec3 scale = object.LocalScale();
    Mat4 local = glm::mat4_cast(object.LocalRotation());
    local[0] *= scale.x, local[1] *= scale.y, local[2] *= scale.z;
    local[3] = Vec4(object.LocalPosition(), 1);
    return local;
}

/// Once for each: nobody would find out why a screen stays empty.
void TellOfHole(const SceneObject& hole) {
    static auto& told = *new std::set<std::string>;
    for (std::size_t i = 0; i < hole.ChildCount(); ++i)
        if (const SceneObject& lost = *hole.Child(i); lost.IsRect() && told.insert(lost.Path()).second)
            LogWarning(lost.Path() + " can't be seen: it is flat, and what it lies on is not");
}

void Look(SceneObject& object, Above above, std::vector<Shown>& all) {
    if (!object.IsActiveSelf()) return;
    above.toScreen = object.Parent() && object.Parent()->IsRect() ? above.toScreen * Local(object) : object.ToWorld();
    bool isHit = false, isDrawn = false, clips = above.viewport == &object;
    const Backdrop* backdrop = nullptr;
    const ScrollRect* scroll = nullptr;
    for (const auto& component : object.Components()) {
        const unsigned traits = TraitsOf(*component);
        isDrawn |= traits & IsDrawn;
        if (!traits || !component->IsActiveAndEnabled()) continue;
        if (traits & IsCanvas) {
            const auto& canvas = static_cast<const Canvas&>(*component);
            if (canvas.order) above.order = canvas.order;
            above.takesPointer = above.takesPointer && canvas.takesPointer;
            above.isClosing = above.isClosing || canvas.closing.IsPlaying();
        }
        if (traits & IsGroup) {
            const auto& group = static_cast<const CanvasGroup&>(*component);
            above.alpha = group.alpha * (group.ignoresParents ? 1 : above.alpha);
            above.takesPointer = group.blocksPointer && (group.ignoresParents || above.takesPointer);
            above.isInteractable = group.isInteractable && (group.ignoresParents || above.isInteractable);
        }
        if (traits & IsMask) clips = true;
        if (traits & IsScroll) {
            scroll = static_cast<const ScrollRect*>(component.get());
            above.viewport = scroll->View();
            if (above.viewport == &object) clips = true;
        }
        if (traits & IsGraphic) isHit = isHit || static_cast<const Graphic&>(*component).takesPointer;
        if (traits & IsBackdrop) backdrop = static_cast<const Backdrop*>(component.get());
        // A bar that only shows how far something is lies on cards that want the tap.
        const bool isBar = traits & IsSlider && !static_cast<const Slider&>(*component).interactable;
        if (traits & Listens && !isBar) isHit = true;
    }
    const bool isShrunk = above.toScreen[0] == Vec4(0) || above.toScreen[1] == Vec4(0);  // as windows are that closed
    if (backdrop && !isShrunk)
        all.push_back({&object, Mat4(1), Screen::Area(), Screen::Area(), above.alpha, above.order, above.takesPointer,
                       above.isInteractable, above.isClosing, true, nullptr, backdrop});
    Shown shown{
        &object,
        above.toScreen,
        object.LocalRect(),
        above.clip,
        above.alpha,
        above.order,
        above.takesPointer && isHit,
        above.isInteractable,
        above.isClosing,
        isDrawn,
        scroll};
    all.push_back(shown);
    if (clips) above.clip = shown.Bounds();
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        if (SceneObject& child = *object.Child(i); child.IsRect()) Look(child, above, all);
        else if (child.IsActiveSelf()) TellOfHole(child);
    }
}

/// A thing of the world that wants to be touched is so where its collider is seen, below all that is flat.
void LookAtBody(SceneObject& object, std::vector<Shown>& all) {
    const auto listens = [](const auto& component) {
        const ComponentType& type = component->Type();
        return (type.pointerDown || type.pointerClick || type.drag) && component->IsActiveAndEnabled();
    };
    if (std::ranges::none_of(object.Components(), listens)) return;
    const auto* collider = object.Get<Collider>();
    const Camera* camera = Camera::Main();
    if (!collider || !collider->IsActiveAndEnabled() || !camera) return;
    Vec3 center, reach;
    collider->Bounds(center, reach);
    const Vec3 middle = camera->WorldToScreen(center);
    if (middle.z <= camera->nearPlane) return;
    const float wide = std::max(reach.x, reach.z);
    const float across = Distance(camera->WorldToScreen(center + camera->Object()->Right() * wide), middle);
    const float up = Distance(camera->WorldToScreen(center + camera->Object()->Up() * reach.y), middle);
    Mat4 toScreen(1);
    toScreen[3] = Vec4(middle.x, middle.y, 0, 1);
    all.push_back(
        {&object,
         toScreen,
         {-across, -up, 2 * across, 2 * up},
         Screen::Area(),
         1,
         std::numeric_limits<int>::min(),
         true,
         true,
         false,
         false});
}

/// What is flat may hang under things of the world.
void Search(SceneObject& object, const Above& start, std::vector<Shown>& all) {
    if (object.IsRect()) return Look(object, start, all);
    if (!object.IsActiveSelf()) return;
    LookAtBody(object, all);
    for (std::size_t i = 0; i < object.ChildCount(); ++i) Search(*object.Child(i), start, all);
}

}  // namespace

Rect Intersection(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0.0f),
            std::max(std::min(a.y + a.height, b.y + b.height) - y, 0.0f)};
}

bool Shown::Contains(Vec2 screen) const {
    if (!clip.Contains(screen)) return false;
    const Vec2 x(toScreen[0]), y(toScreen[1]), from = screen - Vec2(toScreen[3]);
    const float area = x.x * y.y - x.y * y.x;
    if (area == 0) return false;
    return rect.Contains({(from.x * y.y - from.y * y.x) / area, (x.x * from.y - x.y * from.x) / area});
}

Rect Shown::Bounds() const {
    Vec2 least = ToScreen({rect.x, rect.y}), most = least;
    for (const Vec2 corner : {Vec2(rect.x, rect.y + rect.height), Vec2(rect.x + rect.width, rect.y),
                              Vec2(rect.x + rect.width, rect.y + rect.height)}) {
        least = glm::min(least, ToScreen(corner));
        most = glm::max(most, ToScreen(corner));
    }
    return Intersection(clip, {least.x, least.y, most.x - least.x, most.y - least.y});
}

const std::vector<Shown>& WhatShows() {
    static std::vector<Shown> all, sorted;
    all.clear();
    const Above start{Mat4(1), Screen::Area(), nullptr, 1, 0, true, true, false};
    for (SceneObject* root : World::Get().AllRoots()) Search(*root, start, all);
    const auto isLower = [](const Shown& a, const Shown& b) { return a.order < b.order; };
    if (std::is_sorted(all.begin(), all.end(), isLower)) return all;
    // There are many elements and few orders, so this is quicker than to sort them.
    std::set<int> orders;
    for (const Shown& shown : all) orders.insert(shown.order);
    sorted.clear();
    for (const int order : orders)
        std::ranges::copy_if(all, std::back_inserter(sorted), [order](const Shown& one) { return one.order == order; });
    return sorted;
}

const Shown* Uppermost(const std::vector<Shown>& shown, Vec2 screen) {
    for (auto item = shown.rbegin(); item != shown.rend(); ++item)
        if (item->takesPointer && item->Contains(screen)) return item->isClosing ? nullptr : &*item;
    return nullptr;
}

}  // namespace engine
