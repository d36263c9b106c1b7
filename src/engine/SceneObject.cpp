/*
 * Keeps the tree of scene objects and works out whether each is active and where it stands.
 * Nothing about world placement is stored: it is computed on each call by climbing through
 * Around(), which picks what an object's place counts from. Objects with a rectangle count in
 * units that Screen::UnitScale() turns into screen ones at the top of the climb. Moves in the tree
 * go through ObjectTree::Detach and Enter, and UpdateActive then brings the flags and components
 * into line.
 */
#include "engine/SceneObject.h"

#include <algorithm>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/Input.h"
#include "engine/ObjectTree.h"
#include "engine/TemplateBuilder.h"
#include "engine/WorldParts.h"

namespace engine {

SceneObject::~SceneObject() = default;

SceneObject* SceneObject::Make(std::string name, SceneObject* parent) {
    SceneObject* made = ObjectTree::Enter(ObjectTree::MakeLoose(std::move(name)), parent, &World::Get().ActiveScene());
    // Being active takes a scene and an active parent, so this waits until the object is in the
    // tree.
    made->UpdateActive();
    return made;
}

void SceneObject::SetLayer(int value, bool withDescendants) {
    layer = value;
    if (!withDescendants) return;
    for (const auto& child : children) child->SetLayer(value, true);
}

// --- active or not

void SceneObject::SetActive(bool value) {
    activeSelf = value;
    UpdateActive();
}

/// Calls `visit` for each element of a list that it may change; who was seen before costs little when seen again.
template <class T, class F>
static void VisitEach(const std::vector<std::unique_ptr<T>>& list, F visit) {
    for (std::size_t i = 0; i < list.size();) {
        T* element = list[i].get();
        visit(*element);
        // If the slot no longer holds the same element, the list has shifted and the walk starts
        // over. When B leaves A, B, C during its own visit, A is visited again and then C, so a
        // visit must bear being repeated.
        i = i < list.size() && list[i].get() == element ? i + 1 : 0;
    }
}

bool SceneObject::UpdateActive() {
    if (!MarkActive()) return false;
    TellActive();
    return true;
}

/// First all flags, then all hooks: a parent that wakes already finds its children active.
bool SceneObject::MarkActive() {
    const bool now = activeSelf && scene && !gone && (!parent || parent->active);
    if (now == active) return false;
    // Set before the children are marked, as they read it through their parent.
    active = now;
    for (const auto& child : children) child->MarkActive();
    return true;
}

void SceneObject::TellActive() {
    TellComponents();
    VisitEach(children, [](SceneObject& child) {
        // A child that is switched off itself stays inactive whatever its parent does, so there is
        // nothing to tell it.
        if (child.activeSelf) child.TellActive();
    });
}

void SceneObject::TellComponents() {
    VisitEach(components, [this](Component& component) {
        component.UpdateRunning();
        if (!active) component.StopRoutines();
    });
}

// --- the tree

void SceneObject::SetParent(SceneObject* newParent, bool keepWorld) {
    if (newParent == parent || gone) return;
    // IsBelow counts an object as below itself, so this refuses the object itself as well as its
    // descendants, which would close a loop.
    if (newParent && (newParent->gone || newParent->IsBelow(this))) {
        LogWarning(Path() + " can't be put below " + newParent->Path());
        return;
    }
    // Read before the move, because these are computed through the old parents.
    const Vec3 worldPosition = keepWorld ? Position() : Vec3();
    const Quat worldRotation = keepWorld ? Rotation() : Quat();
    const Vec3 worldScale = keepWorld ? WorldScale() : Vec3();
    // An object already in a scene stays in it, even when it becomes a root.
    Scene* rootScene = scene ? scene : &World::Get().ActiveScene();
    if (auto self = ObjectTree::Detach(*this)) ObjectTree::Enter(std::move(self), newParent, rootScene);
    if (keepWorld) {
        // With its own scale at 1, WorldScale() gives what the surroundings contribute. A world
        // scale of 6 within 2 becomes 3; within 0 it becomes 0 instead of a division by zero.
        scale = Vec3(1);
        const Vec3 around = WorldScale();
        for (int i = 0; i < 3; ++i) scale[i] = around[i] != 0 ? worldScale[i] / around[i] : 0;
        SetRotation(worldRotation);
        SetPosition(worldPosition);
    }
    UpdateActive();
}

int SceneObject::SiblingIndex() const {
    if (!parent && !scene) return 0;
    const auto& siblings = parent ? parent->children : scene->roots;
    const auto at =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& child) { return child.get() == this; });
    // One that isn't in the list gets the list's size, which SetSiblingIndex recognises as past
    // the last and leaves alone.
    return static_cast<int>(at - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    if (!parent && !scene) return;
    auto& siblings = parent ? parent->children : scene->roots;
    const int from = SiblingIndex(), last = static_cast<int>(siblings.size()) - 1;
    if (from > last) return;
    const int to = std::clamp(index, 0, last);
    const auto begin = siblings.begin();
    // Only those between the two places shift, by one: moving A from 0 to 2 in A, B, C, D gives B,
    // C, A, D.
    if (from < to) std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else std::rotate(begin + to, begin + from, begin + from + 1);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (const auto& child : children) {
        if (child->name != first) continue;
        if (slash == std::string_view::npos) return child.get();
        // A dead end doesn't finish the search: with two children named A, "A/B" is also found
        // below the second.
        if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

bool SceneObject::IsBelow(const SceneObject* other) const {
    for (const SceneObject* at = this; at; at = at->parent)
        if (at == other) return true;
    return false;
}

void SceneObject::KeepAcrossScenes() {
    Scene* kept = &World::Get().parts->kept;
    if (!scene || scene == kept) return;
    // This only makes it a root of the scene it is in; the step after it carries it over to the
    // kept one.
    SetParent(nullptr);
    if (auto self = ObjectTree::Detach(*this)) ObjectTree::Enter(std::move(self), nullptr, kept);
}

std::string SceneObject::Path() const { return parent ? parent->Path() + '/' + name : name; }

Component* SceneObject::AddComponent(const ComponentType& type) {
    Component* component = ObjectTree::Attach(*this, type);
    BuildParts(*component);
    return component;
}

// --- place

namespace {
const RectPlace CenterPlace;

// From units around the screen's centre to screen coordinates: with the centre at 400, 300 and a
// unit of 2, the point 10, 5 lands on 420, 310. ToScreen is the inverse.
Vec3 FromScreen(Vec3 place) { return place * Screen::UnitScale() + Vec3(Screen::Area().Center(), 0); }
Vec3 ToScreen(Vec3 world) { return (world - Vec3(Screen::Area().Center(), 0)) / Screen::UnitScale(); }

/// Where in the parent the anchored position counts from.
Vec2 AnchorPoint(const RectPlace& place, const Rect& around) {
    // Between spread anchors the pivot picks the point: anchors 0 and 1 with pivot 0.5 give the
    // middle.
    const Vec2 anchor = place.anchorMin + (place.anchorMax - place.anchorMin) * place.pivot;
    return Vec2(around.x, around.y) + around.Size() * anchor;
}
}  // namespace

// For a rectangle whose parent has none, that parent counts only if a rectangle stands further up.
// Otherwise the result is null and the place counts from the screen.
const SceneObject* SceneObject::Around() const {
    if (!rect || !parent || parent->rect) return parent;
    for (const SceneObject* above = parent->parent; above; above = above->parent)
        if (above->rect) return parent;
    return nullptr;
}

/// The rectangle that its anchors lie in, from that one's pivot.
Rect SceneObject::RectAround() const {
    if (Around()) return Around()->LocalRect();
    // The whole screen with its centre as origin: 1920 wide at a unit of 2 runs from -480 to 480.
    const Vec2 size = Screen::Area().Size() / Screen::UnitScale();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

Vec3 SceneObject::LocalPosition() const {
    if (!rect) return position;
    // With a rectangle only z comes from `position`; x and y follow the anchors, and so move when
    // the surroundings change size.
    return {AnchorPoint(*rect, RectAround()) + rect->anchoredPosition, position.z};
}

void SceneObject::SetLocalPosition(Vec3 value) {
    position = value;
    if (rect) rect->anchoredPosition = Vec2(value) - AnchorPoint(*rect, RectAround());
}

Vec3 SceneObject::Position() const { return PointToWorld({0, 0, 0}); }

void SceneObject::SetPosition(Vec3 world) {
    const SceneObject* around = Around();
    SetLocalPosition(around ? around->PointToLocal(world) : rect ? ToScreen(world) : world);
}

Quat SceneObject::Rotation() const { return Around() ? Around()->Rotation() * rotation : rotation; }
void SceneObject::SetRotation(Quat world) {
    // Normalized so that rounding doesn't build up when rotations are read and set again and
    // again.
    rotation = Around() ? glm::normalize(glm::inverse(Around()->Rotation()) * world) : world;
}
Vec3 SceneObject::WorldScale() const {
    // Multiplies axis by axis and takes no account of rotations in between.
    return Around() ? Around()->WorldScale() * scale : rect ? Screen::UnitScale() * scale : scale;
}

void SceneObject::LookAt(Vec3 world, Vec3 up) {
    const Vec3 way = world - Position();
    // A target at nearly the same place gives no direction, so the rotation stays as it was.
    if (Length(way) > 1e-5f) SetRotation(LookRotation(way, up));
}

Mat4 SceneObject::ToWorld() const {
    // A point is scaled, then turned, then moved; PointToWorld follows the same order without
    // matrices and must be kept in step.
    const Mat4 local = glm::scale(glm::translate(Mat4(1), LocalPosition()) * glm::mat4_cast(rotation), scale);
    if (Around()) return Around()->ToWorld() * local;
    return rect ? glm::scale(glm::translate(Mat4(1), FromScreen({0, 0, 0})), Vec3(Screen::UnitScale())) * local : local;
}

Vec3 SceneObject::PointToWorld(Vec3 local) const {
    const Vec3 around = LocalPosition() + rotation * (scale * local);
    return Around() ? Around()->PointToWorld(around) : rect ? FromScreen(around) : around;
}

Vec3 SceneObject::PointToLocal(Vec3 world) const {
    const Vec3 around = Around() ? Around()->PointToLocal(world) : rect ? ToScreen(world) : world;
    Vec3 local = glm::inverse(rotation) * (around - LocalPosition());
    // Undoes PointToWorld in reverse. An axis scaled to 0 has lost its value and gives 0.
    for (int i = 0; i < 3; ++i) local[i] = scale[i] != 0 ? local[i] / scale[i] : 0;
    return local;
}

// --- rectangle

RectPlace& SceneObject::Place() {
    // Asking through a non-const object creates the rectangle, starting from the present position;
    // the const version creates nothing and lends a shared default.
    if (!rect) {
        rect = std::make_unique<RectPlace>();
        rect->anchoredPosition = position;
    }
    return *rect;
}

const RectPlace& SceneObject::Place() const { return rect ? *rect : CenterPlace; }

Vec2 SceneObject::OffsetMin() const { return Place().anchoredPosition - Place().sizeDelta * Place().pivot; }
Vec2 SceneObject::OffsetMax() const { return Place().anchoredPosition + Place().sizeDelta * (Vec2(1) - Place().pivot); }

// Moves the lower left corner and leaves the upper right where it is. With size 100, pivot 0.5 and
// position 0, a change from -50 to -30 gives size 80 and position 10, so the other edge stays at
// 50.
void SceneObject::SetOffsetMin(Vec2 value) {
    const Vec2 moved = value - OffsetMin();
    Place().sizeDelta -= moved;
    Place().anchoredPosition += moved * (Vec2(1) - Place().pivot);
}

// The counterpart: the lower left corner stays, so the position moves by the pivot's share of the
// growth.
void SceneObject::SetOffsetMax(Vec2 value) {
    const Vec2 moved = value - OffsetMax();
    Place().sizeDelta += moved;
    Place().anchoredPosition += moved * Place().pivot;
}

Rect SceneObject::LocalRect() const {
    if (!rect) return {};
    Vec2 size = rect->sizeDelta;
    // Spread anchors add their share of the surroundings: 200 wide, anchors 0 and 1 and a
    // sizeDelta of -20 make 180. When the anchors coincide, the climb through the parents is
    // spared.
    if (rect->anchorMin != rect->anchorMax) size += RectAround().Size() * (rect->anchorMax - rect->anchorMin);
    return {-size.x * rect->pivot.x, -size.y * rect->pivot.y, size.x, size.y};
}

void SceneObject::SetSize(Vec2 value) {
    RectPlace& place = Place();
    // Inverse of LocalRect: 180 wanted within 200 at full stretch stores -20.
    place.sizeDelta = value - RectAround().Size() * (place.anchorMax - place.anchorMin);
}

void SceneObject::WorldCorners(Vec3 (&corners)[4]) const {
    const Rect own = LocalRect();
    const float right = own.x + own.width, top = own.y + own.height;
    // In order: lower left, upper left, upper right, lower right, before any rotation.
    corners[0] = PointToWorld({own.x, own.y, 0});
    corners[1] = PointToWorld({own.x, top, 0});
    corners[2] = PointToWorld({right, top, 0});
    corners[3] = PointToWorld({right, own.y, 0});
}

void SceneObject::Stretch() {
    RectPlace& place = Place();
    // Without offset or extra size the rectangle matches its surroundings exactly; the pivot is
    // kept.
    place.anchorMin = place.anchoredPosition = place.sizeDelta = {0, 0};
    place.anchorMax = {1, 1};
}

}  // namespace engine
