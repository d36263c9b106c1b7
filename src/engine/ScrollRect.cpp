#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Clock.h"

REGISTER_COMPONENT(engine::ScrollRect)

namespace engine {

namespace {
/// How far content gives way that is pulled by `over` beyond the edge of a view: ever less, never a view's length.
float Stretch(float over, float view) { return view > 0 ? over * 0.55f / (1 + std::abs(over) * 0.55f / view) : 0; }

constexpr float Least = 0.01f;  // smaller differences of size and place are none
}  // namespace

SceneObject* ScrollRect::View() const { return viewport ? viewport.Get() : Object(); }

/// In the view's own coordinates.
Rect ScrollRect::ContentRect() const {
    const SceneObject* view = View();
    if (content->Parent() == view) {
        const Vec2 place(content->LocalPosition()), scale(content->LocalScale());
        const Rect own = content->LocalRect();
        return {place.x + own.x * scale.x, place.y + own.y * scale.y, own.width * scale.x, own.height * scale.y};
    }
    Vec3 corners[4];
    content->WorldCorners(corners);
    const Vec2 least(view->PointToLocal(corners[0])), most(view->PointToLocal(corners[2]));
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

/// How far the content, moved by `move`, would have to go back to cover the view. Smaller content stands by its pivot.
Vec2 ScrollRect::Overshoot(Vec2 move) const {
    const Rect view = View()->LocalRect(), own = ContentRect();
    const Vec2 pivot = content->IsRect() ? content->Place().pivot : Vec2(0.5f);
    const auto back = [](float viewStart, float viewSize, float start, float size, float pivot) {
        if (size <= viewSize) return viewStart + (viewSize - size) * pivot - start;
        if (start > viewStart) return viewStart - start;
        return std::max(viewStart + viewSize - (start + size), 0.0f);
    };
    return {horizontal ? back(view.x, view.width, own.x + move.x, own.width, pivot.x) : 0,
            vertical ? back(view.y, view.height, own.y + move.y, own.height, pivot.y) : 0};
}

void ScrollRect::MoveContent(Vec2 move) {
    if (move != Vec2(0, 0)) content->SetAnchoredPosition(content->AnchoredPosition() + move);
}

Vec2 ScrollRect::Normalized() const {
    if (!content) return {0, 1};
    const Rect view = View()->LocalRect(), own = ContentRect();
    const Vec2 hidden = own.Size() - view.Size();
    return {hidden.x > Least ? (view.x - own.x) / hidden.x : 0, hidden.y > Least ? (view.y - own.y) / hidden.y : 1};
}

void ScrollRect::SetNormalized(Vec2 value) {
    if (!content) return;
    const Rect view = View()->LocalRect(), own = ContentRect();
    const Vec2 hidden = own.Size() - view.Size();
    Vec2 move{0, 0};
    if (hidden.x > Least) move.x = view.x - value.x * hidden.x - own.x;
    if (hidden.y > Least) move.y = view.y - value.y * hidden.y - own.y;
    if (std::abs(move.x) > Least) velocity.x = 0;
    if (std::abs(move.y) > Least) velocity.y = 0;
    MoveContent(move);
}

void ScrollRect::OnBeginDrag(PointerEvent& event) {
    if (event.button != 0 || !IsActiveAndEnabled() || !content) return;
    ScreenToRect(View(), event.position, nullptr, dragStart);
    const Rect own = ContentRect();
    contentStart = {own.x, own.y};
    dragging = true;
}

void ScrollRect::OnDrag(PointerEvent& event) {
    if (event.button != 0 || !dragging || !IsActiveAndEnabled() || !content) return;
    Vec2 finger;
    ScreenToRect(View(), event.position, nullptr, finger);
    const Rect own = ContentRect();
    Vec2 move = contentStart + finger - dragStart - Vec2(own.x, own.y);
    if (!horizontal) move.x = 0;
    if (!vertical) move.y = 0;
    if (movement != Movement::Unrestricted) {
        const Vec2 back = Overshoot(move), view = View()->Size();
        move += back;
        if (movement == Movement::Elastic) move -= Vec2(Stretch(back.x, view.x), Stretch(back.y, view.y));
    }
    MoveContent(move);
}

void ScrollRect::OnEndDrag(PointerEvent& event) {
    if (event.button == 0) dragging = false;
}

void ScrollRect::OnDisabled() {
    dragging = false;
    velocity = {0, 0};
}

void ScrollRect::OnScroll(PointerEvent& event) {
    if (!IsActiveAndEnabled() || !content) return;
    const Vec2 turned = event.scrollDelta * scrollSensitivity;
    Vec2 move = vertical ? Vec2(0, -turned.y) : horizontal ? Vec2(turned.y, 0) : Vec2(0, 0);
    if (movement != Movement::Unrestricted) move += Overshoot(move);
    MoveContent(move);
}

void ScrollRect::OnLateFrame() {
    if (!content) return;
    FollowBars();
    const float time = static_cast<float>(Clock::Get().RealDelta().InSeconds());
    if (!dragging && time > 0) Glide(time);
    const Rect own = ContentRect();
    const Vec2 position{own.x, own.y};
    const bool hasMoved = settled && position != lastPosition;
    if (dragging && hasInertia && settled && time > 0)
        velocity = Lerp(velocity, (position - lastPosition) / time, time * 10);
    lastPosition = position;
    settled = true;
    UpdateBars();
    if (hasMoved) changed.Raise(Normalized());
}

/// What goes on by itself: content runs on, and comes back from beyond the edge.
void ScrollRect::Glide(float time) {
    const Vec2 back = movement == Movement::Elastic ? Overshoot({0, 0}) : Vec2(0, 0);
    if (velocity == Vec2(0, 0) && back == Vec2(0, 0) && movement != Movement::Clamped) return;
    Vec2 move{0, 0};
    for (int axis = 0; axis < 2; ++axis) {
        if (std::abs(back[axis]) > Least) {
            const float step = back[axis] * (elasticity > 0 ? 1 - std::exp(-time / elasticity) : 1);
            move[axis] = std::abs(back[axis] - step) < 0.5f ? back[axis] : step;
            velocity[axis] = move[axis] == back[axis] ? 0 : move[axis] / time;
        } else {
            velocity[axis] *= hasInertia ? std::pow(decelerationRate, time) : 0;
            if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
            move[axis] = velocity[axis] * time;
        }
    }
    if (movement == Movement::Clamped) move += Overshoot(move);
    MoveContent(move);
}

void ScrollRect::FollowBars() {
    Vec2 value = Normalized();
    const Vec2 before = value;
    if (horizontalScrollbar && shownBars.x >= 0 && horizontalScrollbar->value != shownBars.x)
        value.x = horizontalScrollbar->value;
    if (verticalScrollbar && shownBars.y >= 0 && verticalScrollbar->value != shownBars.y)
        value.y = verticalScrollbar->value;
    if (value != before) SetNormalized(value);
}

void ScrollRect::UpdateBars() {
    if (!horizontalScrollbar && !verticalScrollbar) return;
    const Vec2 value = Normalized(), view = View()->Size(), own = ContentRect().Size();
    const auto update = [](Scrollbar* bar, float& shown, float value, float view, float own, int axis) {
        if (!bar) return;
        const float size = own > view && own > 0 ? view / own : 1;
        value = Clamp01(value);
        if (shown == value && bar->value == value && bar->size == size) return;
        shown = bar->value = value;
        bar->size = size;
        if (!bar->handle) return;
        RectPlace& place = bar->handle->Object()->Place();
        place = {{0, 0}, {1, 1}, place.pivot, {0, 0}, {0, 0}};
        place.anchorMin[axis] = value * (1 - size);
        place.anchorMax[axis] = place.anchorMin[axis] + size;
    };
    update(horizontalScrollbar, shownBars.x, value.x, view.x, own.x, 0);
    update(verticalScrollbar, shownBars.y, value.y, view.y, own.y, 1);
}

}  // namespace engine
