#include <algorithm>

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Media.h"
#include "engine/Physics.h"
#include "engine/TemplateBuilder.h"

namespace engine {

namespace {

constexpr Vec2 ScreenSize{720, 1280};
constexpr float Gap = 8;

struct Box {
    SceneObject* child;
    Vec2 size, corner;  // the upper left one, y downwards
};

/// Rows below one another in columns of that height; gives the room they take.
Vec2 Flow(std::vector<Box>& boxes, float height) {
    Vec2 corner{0, 0}, all{0, 0};
    for (Box& box : boxes) {
        if (corner.y > 0 && corner.y + box.size.y > height) corner = {all.x + Gap, 0};
        box.corner = corner;
        all = glm::max(all, corner + box.size);
        corner.y += box.size.y + Gap;
    }
    return all;
}

Vec2 BareSize(const SceneObject& object) {
    // A control's picture is as large as the control.
    if (const auto* control = object.Get<Selectable>(); control && control->Type().bareSize)
        return *control->Type().bareSize;
    Vec2 size{0, 0};
    for (const auto& component : object.Components())
        if (const Vec2* bare = component->Type().bareSize) size = glm::max(size, *bare);
    return size;
}

bool StandsInSpace(const SceneObject& object) {
    const bool isPutThere = !object.IsRect() && object.LocalPosition() != Vec3(0);
    return isPutThere || object.Get<Collider>() || object.Get<Body>() || object.Get<Renderer>() || object.Get<Camera>();
}

/// What has something flat on it or below it is flat, but for things that stand in space.
bool FindFlat(SceneObject& object) {
    bool isFlat =
        std::ranges::any_of(object.Components(), [](const auto& component) { return component->Type().bareSize; });
    for (std::size_t i = 0; i < object.ChildCount(); ++i) isFlat |= FindFlat(*object.Child(i));
    isFlat = isFlat && !StandsInSpace(object);
    if (isFlat) object.Place();
    return isFlat;
}

/// The data file says where it is.
bool IsPlaced(const SceneObject& object) { return object.AnchoredPosition() != Vec2(0); }

bool Covers(const SceneObject& object) { return object.Place().anchorMax != object.Place().anchorMin; }

/// A view shows its content from the start, which hangs there and grows away from it.
void PlaceContent(const ScrollRect& scroll) {
    if (!scroll.content || !scroll.viewport || scroll.content->Parent() != scroll.viewport) return;
    RectPlace& place = scroll.content->Place();
    if (scroll.vertical) place = {{0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, scroll.BareSize.y}};
    else place = {{0, 0}, {0, 1}, {0, 0.5f}, {0, 0}, {scroll.BareSize.x, 0}};
}

/// Places all below it and gives the size that it needs, at most `shape` times as wide as high where it has many parts.
Vec2 Stack(SceneObject& object, float shape) {
    std::vector<Box> boxes;
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        SceneObject& child = *object.Child(i);
        if (!child.IsRect()) {
            if (StandsInSpace(child)) continue;
            child.Stretch();  // a mere holder: what comes into it later gets the room that its parent has
        }
        const Vec2 size = Stack(child, 1);
        if (!Covers(child) && !IsPlaced(child)) boxes.push_back({&child, size, {}});
    }
    if (const auto* scroll = object.Get<ScrollRect>()) PlaceContent(*scroll);

    float height = ScreenSize.y / 4;
    Vec2 all = Flow(boxes, height);
    while (all.x > std::max(all.y, height) * shape) all = Flow(boxes, height *= 1.25f);
    for (const Box& box : boxes)
        box.child->SetAnchoredPosition(Vec2(box.corner.x - all.x / 2, all.y / 2 - box.corner.y) +
                                       box.size * Vec2(0.5f, -0.5f));

    const Vec2 size = glm::max(BareSize(object), boxes.empty() ? Vec2(0) : all + 2 * Gap);
    if (Covers(object)) return size;
    if (object.SizeDelta() != RectPlace().sizeDelta) return object.SizeDelta();  // the data file says it
    object.SetSizeDelta(size);
    return size;
}

void Shrink(SceneObject& object, Vec2 factor) {
    if (!object.IsRect()) return;
    object.SetSizeDelta(object.SizeDelta() * factor);
    object.SetAnchoredPosition(object.AnchoredPosition() * factor);
    for (std::size_t i = 0; i < object.ChildCount(); ++i) Shrink(*object.Child(i), factor);
}

}  // namespace

void ArrangeTemplate(SceneObject& root) {
    if (!FindFlat(root)) return;
    const Vec2 size = Stack(root, ScreenSize.x / ScreenSize.y);
    if (size.x > ScreenSize.x || size.y > ScreenSize.y) Shrink(root, glm::min(Vec2(1), ScreenSize / size));
}

}  // namespace engine
