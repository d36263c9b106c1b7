#include "engine/Physics.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <map>
#include <optional>

#include <nlohmann/json.hpp>

#include "engine/FrameParts.h"
#include "engine/SceneObject.h"
#include "engine/TemplateData.h"

namespace engine {

REGISTER_COMPONENT(Body)
REGISTER_COMPONENT(Collider)
REGISTER_COMPONENT(SphereCollider)
REGISTER_COMPONENT(CapsuleCollider)
REGISTER_COMPONENT(BoxCollider)

namespace {

constexpr float CellSize = 4;
constexpr int MostCells = 64;  // what covers more is compared with everything

/// A collider as it stands: a point, a line or a box, and how far it reaches beyond.
struct Shape {
    Vec3 center{0, 0, 0};
    std::array<Vec3, 3> half{};  // half edges; a line has one, a point none
    float radius = 0;
    bool isBox = false;

    Vec3 Reach() const {
        Vec3 reach{radius, radius, radius};
        for (const Vec3& edge : half) reach += glm::abs(edge);
        return reach;
    }
};

Shape ShapeOf(const Collider& collider) {
    const Mat4 world = collider.Object()->ToWorld();
    const Vec3 axes[3] = {Vec3(world[0]), Vec3(world[1]), Vec3(world[2])};
    const float scales[3] = {Length(axes[0]), Length(axes[1]), Length(axes[2])};
    Shape shape;
    shape.center = Vec3(world * Vec4(collider.center, 1));
    if (const auto* sphere = dynamic_cast<const SphereCollider*>(&collider)) {
        shape.radius = sphere->radius * std::max({scales[0], scales[1], scales[2]});
    } else if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider)) {
        const int along = std::clamp(capsule->axis, 0, 2);
        shape.radius = capsule->radius * std::max(scales[(along + 1) % 3], scales[(along + 2) % 3]);
        const float length = capsule->height / 2 * scales[along] - shape.radius;
        if (length > 0) shape.half[0] = Normalize(axes[along]) * length;
    } else if (const auto* box = dynamic_cast<const BoxCollider*>(&collider)) {
        shape.isBox = true;
        for (int i = 0; i < 3; ++i) shape.half[static_cast<std::size_t>(i)] = axes[i] * (box->size[i] / 2);
    }
    return shape;
}

/// From a point to the nearest one of the shape's core.
Vec3 ToCore(const Shape& shape, Vec3 point) {
    Vec3 nearest = shape.center;
    for (const Vec3& edge : shape.half)
        if (const float square = Dot(edge, edge); square > 0)
            nearest += edge * std::clamp(Dot(point - shape.center, edge) / square, -1.0f, 1.0f);
    return nearest - point;
}

/// The distance of a point from the outside; negative, or 0 in a box, within.
float DistanceTo(const Shape& shape, Vec3 point) { return Length(ToCore(shape, point)) - shape.radius; }

/// Whether two boxes keep apart along one of the directions that can part them.
bool BoxesMeet(const Shape& a, const Shape& b) {
    const auto parts = [&](Vec3 axis) {
        if (Dot(axis, axis) < 1e-12f) return false;
        float reach = 0;
        for (const Shape* box : {&a, &b})
            for (const Vec3& edge : box->half) reach += std::abs(Dot(edge, axis));
        return std::abs(Dot(b.center - a.center, axis)) > reach;
    };
    for (const Vec3& edge : a.half) {
        if (parts(edge)) return false;
        for (const Vec3& other : b.half)
            if (parts(Cross(edge, other))) return false;
    }
    return std::ranges::none_of(b.half, parts);
}

bool Meet(const Shape& a, const Shape& b) {
    if (a.isBox && b.isBox) return BoxesMeet(a, b);
    if (a.isBox) return Meet(b, a);
    // The distance from a convex thing along a line falls and then rises: close in on its lowest place.
    const float reach = a.radius + b.radius;
    const auto distance = [&](float at) { return Length(ToCore(b, a.center + a.half[0] * at)); };
    if (a.half[0] == Vec3{0, 0, 0}) return distance(0) <= reach;
    float from = -1, to = 1;
    for (int i = 0; i < 24; ++i) {
        const float left = from + (to - from) / 3, right = to - (to - from) / 3;
        const float atLeft = distance(left), atRight = distance(right);
        if (std::min(atLeft, atRight) <= reach) return true;
        (atLeft < atRight ? to : from) = atLeft < atRight ? right : left;
    }
    return distance((from + to) / 2) <= reach;
}

/// How far a round thing must go sideways to leave a wall, both seen from above.
Vec3 WayOut(const Shape& wall, Vec3 center, float radius) {
    constexpr Vec3 Flat{1, 0, 1};
    Shape base = wall;
    base.center.y = center.y;
    for (Vec3& edge : base.half) edge *= Flat;
    const float reach = wall.radius + radius;
    const Vec3 inwards = ToCore(base, center) * Flat;
    const float distance = Length(inwards);
    if (distance >= reach) return {0, 0, 0};
    if (distance > 1e-4f) return inwards * (1 - reach / distance);
    // It stands within: out by the nearest side.
    float shortest = std::numeric_limits<float>::max();
    Vec3 way = Right * reach;
    for (const Vec3& edge : base.half) {
        const Vec3 side = Normalize(Cross(Up, edge));
        if (side == Vec3{0, 0, 0}) continue;
        float depth = reach;
        for (const Vec3& other : base.half) depth += std::abs(Dot(other, side));
        const float at = Dot(center - base.center, side);
        depth -= std::abs(at);
        if (depth < shortest) shortest = depth, way = side * (at < 0 ? -depth : depth);
    }
    return way;
}

bool IsLayer(int layer) { return layer >= 0 && layer < 32; }
LayerMask Bit(int layer) { return IsLayer(layer) ? LayerMask{1} << layer : 0; }

struct Layers {
    std::map<std::string, int, std::less<>> names;
    std::array<LayerMask, 32> meets, holds{};
    LayerMask walls = 0;

    int Number(std::string_view name) const {
        const auto found = names.find(name);
        return found == names.end() ? -1 : found->second;
    }
    void Set(int a, int b, bool meet) {
        if (!IsLayer(a) || !IsLayer(b)) return;
        for (const int from : {a, b}) {
            LayerMask& mask = meets[static_cast<std::size_t>(from)];
            const LayerMask other = Bit(a + b - from);
            mask = meet ? mask | other : mask & ~other;
        }
    }

    Layers() {
        meets.fill(AllLayers);
        if (const nlohmann::json* data = ClassData("Layers")) Guard("layers of the data file", [&] { Read(*data); });
    }
    void Read(const nlohmann::json& data) {
        names = data.at("names");
        const auto& only = data.at("meetOnly");
        for (const auto& entry : only.items())
            for (int other = 0; other < 32; ++other) Set(Number(entry.key()), other, false);
        for (const auto& entry : only.items())
            for (const std::string other : entry.value()) Set(Number(entry.key()), Number(other), true);
        for (const std::string& name : data.value("walls", std::vector<std::string>())) walls |= Bit(Number(name));
        for (std::size_t layer = 0; layer < holds.size(); ++layer)
            if (walls & Bit(static_cast<int>(layer))) holds[layer] = ~walls;
        const nlohmann::json holders = data.value("holdBack", nlohmann::json::object());
        for (const auto& entry : holders.items())
            for (const std::string other : entry.value())
                if (const int layer = Number(entry.key()); IsLayer(layer))
                    holds[static_cast<std::size_t>(layer)] |= Bit(Number(other));
    }
    /// Whether what is solid on the one lets nothing of the other through: walls hold everybody back, other layers
    /// those whom "holdBack" names for them, as { "Enemy": ["Player"] }.
    bool Hold(int wall, int other) const {
        return IsLayer(wall) &&
               holds[static_cast<std::size_t>(wall)] & meets[static_cast<std::size_t>(wall)] & Bit(other);
    }
};
Layers& TheLayers() {
    static Layers layers;
    return layers;
}

struct Ground {
    float height;
    int layer;
};

}  // namespace

struct PhysicsWorld {
    struct Item {
        Collider* collider;
        Shape shape;
        Vec3 low, high;
        const void* owner;  // body, or the object itself
        LayerMask layer, meets;
        bool isTrigger;
        int x0, x1, z0, z1;
    };
    struct Entry {
        int x, z;
        std::uint32_t item;
    };
    struct Contact {
        std::uint32_t receiver, other;
        auto operator<=>(const Contact&) const = default;
    };

    std::vector<Ref<Body>> bodies;
    std::vector<Ref<Collider>> colliders;  // in the order of their numbers
    std::uint32_t lastNumber = 0;
    std::vector<Contact> contacts;  // sorted, both ways round
    std::optional<Ground> ground;
    struct Wall {
        Shape shape;
        Vec3 low, high;
        const Body* body;
        int layer;
    };
    std::vector<Wall> walls;

    // Kept from step to step, so that a step allocates nothing.
    std::vector<Item> items;
    std::vector<Entry> entries, sorted;
    std::vector<std::uint32_t> wide;
    std::vector<Contact> found, changes;
    std::array<std::uint32_t, 1025> starts{};

    static PhysicsWorld& Get() {
        static PhysicsWorld world;
        return world;
    }

    template <class T>
    static void Forget(std::vector<Ref<T>>& list, const T* gone) {
        std::erase_if(list, [gone](const Ref<T>& entry) { return !entry || entry.Get() == gone; });
    }

    Collider* ByNumber(std::uint32_t number) const {
        const auto at =
            std::ranges::find_if(colliders, [number](const Ref<Collider>& c) { return c && c->number == number; });
        return at == colliders.end() ? nullptr : at->Get();
    }

    void Add(Collider& collider) {
        collider.number = ++lastNumber;
        collider.body = collider.Object()->GetInParents<Body>();
        colliders.push_back(&collider);
    }
    static void Attach(Collider& collider, Body* body) { collider.body = body; }

    void MoveBodies() {
        const auto step = static_cast<float>(PhysicsStep);
        for (const Ref<Body>& entry : bodies) {
            Body* body = entry;
            if (!body) continue;
            if (body->hasTarget) {
                body->SetPosition(body->target);
                body->cameFrom = body->target;  // it jumps over what lies between
                body->hasTarget = false;
                continue;
            }
            body->cameFrom = body->Position();
            if (body->isKinematic) continue;
            if (body->usesGravity) body->velocity.y += Physics::Gravity * step;
            if (body->velocity == Vec3{0, 0, 0}) continue;
            Vec3 place = body->cameFrom + body->velocity * step;
            if (body->usesGravity && ground && place.y < ground->height) {
                place.y = ground->height;
                body->velocity.y = 0;
            }
            body->SetPosition(place);
        }
    }

    /// Solid colliders leave the walls and the bodies that they ran into in this step.
    void HoldBack() {
        walls.clear();
        const Layers& layers = TheLayers();
        LayerMask holders = 0, held = 0;
        for (std::size_t layer = 0; layer < layers.holds.size(); ++layer) {
            if (layers.holds[layer]) holders |= Bit(static_cast<int>(layer));
            held |= layers.holds[layer];
        }
        // Walls have the last word, so that nobody is pushed into one.
        for (const LayerMask part : {holders & ~layers.walls, layers.walls})
            ForEach(part, [this](const Collider& collider) {
                if (collider.isTrigger) return;
                const Shape shape = ShapeOf(collider);
                const Vec3 reach = shape.Reach();
                walls.push_back(
                    {shape, shape.center - reach, shape.center + reach, collider.body, collider.Object()->Layer()});
            });
        if (walls.empty()) return;
        ForEach(held, [this](const Collider& collider) {
            Body* body = collider.body;
            if (body && body->IsActiveAndEnabled() && !body->isKinematic && !collider.isTrigger)
                HoldBack(*body, collider);
        });
    }

    void HoldBack(Body& body, const Collider& collider) {
        const Shape shape = ShapeOf(collider);
        const Vec3 reach = shape.Reach(), moved = body.Position() - body.cameFrom;
        const float radius = std::max(reach.x, reach.z);
        // In steps shorter than itself, so that a fast one passes no thin wall.
        const int steps = std::clamp(ToInt(std::ceil(Length(moved) / std::max(radius, 0.01f))), 1, 32);
        Vec3 pushed{0, 0, 0};
        for (int i = 1; i <= steps; ++i) {
            const Vec3 behind = moved * (static_cast<float>(i) / static_cast<float>(steps) - 1);
            for (int round = 0; round < 4; ++round) {  // out of one may be into the next
                const Vec3 before = pushed;
                for (const Wall& wall : walls) {
                    const Vec3 center = shape.center + behind + pushed;
                    if (wall.body == &body || !TheLayers().Hold(wall.layer, collider.Object()->Layer()) ||
                        center.x - radius > wall.high.x || center.x + radius < wall.low.x ||
                        center.z - radius > wall.high.z || center.z + radius < wall.low.z ||
                        center.y - reach.y >= wall.high.y || center.y + reach.y <= wall.low.y)
                        continue;
                    pushed += WayOut(wall.shape, center, radius);
                }
                if (pushed == before) break;
            }
        }
        if (pushed != Vec3{0, 0, 0}) body.SetPosition(body.Position() + pushed);
    }

    void FindContacts() {
        items.clear();
        for (const Ref<Collider>& entry : colliders) {
            Collider* collider = entry;
            if (!collider) continue;
            const int layer = collider->Object()->Layer();
            Item item{.collider = collider, .shape = ShapeOf(*collider), .isTrigger = collider->isTrigger};
            const Vec3 reach = item.shape.Reach();
            item.low = item.shape.center - reach;
            item.high = item.shape.center + reach;
            const Body* body = collider->body;
            item.owner = body ? static_cast<const void*>(body->Object()) : collider->Object();
            item.layer = Bit(layer);
            item.meets = IsLayer(layer) ? TheLayers().meets[static_cast<std::size_t>(layer)] : 0;
            const auto cell = [](float at) { return ToInt(std::clamp(std::floor(at / CellSize), -1e6f, 1e6f)); };
            item.x0 = cell(item.low.x), item.x1 = cell(item.high.x);
            item.z0 = cell(item.low.z), item.z1 = cell(item.high.z);
            items.push_back(item);
        }

        entries.clear();
        wide.clear();
        found.clear();
        starts.fill(0);
        const auto bucket = [](int x, int z) {
            return (static_cast<std::uint32_t>(x) * 73856093u ^ static_cast<std::uint32_t>(z) * 19349663u) % 1024;
        };
        for (std::uint32_t i = 0; i < items.size(); ++i) {
            const Item& item = items[i];
            const std::int64_t width = std::int64_t{item.x1} - item.x0 + 1, depth = std::int64_t{item.z1} - item.z0 + 1;
            if (width > MostCells || depth > MostCells || width * depth > MostCells) {
                for (std::uint32_t other = 0; other < items.size(); ++other)
                    if (other != i && (other > i || std::ranges::find(wide, other) == wide.end()))
                        Compare(item, items[other]);
                wide.push_back(i);
                continue;
            }
            for (int x = item.x0; x <= item.x1; ++x)
                for (int z = item.z0; z <= item.z1; ++z) {
                    entries.push_back({x, z, i});
                    ++starts[bucket(x, z) + 1];
                }
        }
        for (std::size_t i = 1; i < starts.size(); ++i) starts[i] += starts[i - 1];
        sorted.resize(entries.size());
        auto next = starts;
        for (const Entry& entry : entries) sorted[next[bucket(entry.x, entry.z)]++] = entry;
        for (std::size_t b = 0; b + 1 < starts.size(); ++b)
            for (std::uint32_t i = starts[b]; i < starts[b + 1]; ++i)
                for (std::uint32_t j = i + 1; j < starts[b + 1]; ++j) {
                    const Entry &a = sorted[i], &c = sorted[j];
                    if (a.x != c.x || a.z != c.z) continue;
                    const Item &one = items[a.item], &other = items[c.item];
                    // Two that share several cells are compared in the first of them only.
                    if (a.x == std::max(one.x0, other.x0) && a.z == std::max(one.z0, other.z0)) Compare(one, other);
                }
        std::ranges::sort(found);
    }

    void Compare(const Item& a, const Item& b) {
        if (!(a.meets & b.layer) || !(a.isTrigger || b.isTrigger) || a.owner == b.owner) return;
        if (a.low.x > b.high.x || b.low.x > a.high.x || a.low.y > b.high.y || b.low.y > a.high.y ||
            a.low.z > b.high.z || b.low.z > a.high.z || !Meet(a.shape, b.shape))
            return;
        found.push_back({a.collider->number, b.collider->number});
        found.push_back({b.collider->number, a.collider->number});
    }

    /// What is in `now` and not in `before`. One that was disabled meanwhile is told of nothing.
    void TellChanges(const std::vector<Contact>& now, const std::vector<Contact>& before,
                     void (*ComponentType::*hook)(Component*, Collider&)) {
        changes.clear();
        std::ranges::set_difference(now, before, std::back_inserter(changes));
        for (std::size_t i = 0; i < changes.size(); ++i) {
            Collider *receiver = ByNumber(changes[i].receiver), *other = ByNumber(changes[i].other);
            if (!receiver || !other) continue;
            SceneObject& object = *receiver->Object();
            Tell(object, hook, *other);
            if (Body* body = receiver->body; body && body->Object() != &object) Tell(*body->Object(), hook, *other);
        }
    }

    void Step() {
        MoveBodies();
        HoldBack();
        FindContacts();
        std::swap(contacts, found);  // `found` is what was before
        TellChanges(found, contacts, &ComponentType::triggerExit);
        TellChanges(contacts, found, &ComponentType::triggerEnter);
    }

    template <class F>
    void ForEach(LayerMask layers, F act) const {
        for (const Ref<Collider>& entry : colliders)
            if (Collider* collider = entry; collider && (Bit(collider->Object()->Layer()) & layers)) act(*collider);
    }
};

void StepPhysics() { PhysicsWorld::Get().Step(); }
void ResetPhysics() {
    PhysicsWorld::Get() = PhysicsWorld();
    TheLayers() = Layers();
}

bool LayersMeet(int a, int b) { return IsLayer(a) && (TheLayers().meets[static_cast<std::size_t>(a)] & Bit(b)); }
void SetLayersMeet(int a, int b, bool meet) { TheLayers().Set(a, b, meet); }
int LayerByName(std::string_view name) { return TheLayers().Number(name); }

Vec3 Body::Position() const { return Object()->Position(); }
void Body::SetPosition(Vec3 world) { Object()->SetPosition(world); }
void Body::MovePosition(Vec3 world) {
    target = world;
    hasTarget = true;
}
void Body::OnEnabled() {
    PhysicsWorld::Get().bodies.push_back(this);
    for (Collider* collider : Object()->AllInChildren<Collider>())
        PhysicsWorld::Attach(*collider, collider->Object()->GetInParents<Body>());
}
void Body::OnDisabled() { PhysicsWorld::Forget(PhysicsWorld::Get().bodies, this); }

void Collider::Bounds(Vec3& center, Vec3& reach) const {
    const Shape shape = ShapeOf(*this);
    center = shape.center;
    reach = shape.Reach();
}
void Collider::OnEnabled() { PhysicsWorld::Get().Add(*this); }
void Collider::OnDisabled() { PhysicsWorld::Forget(PhysicsWorld::Get().colliders, this); }

namespace {
template <class F>
std::size_t Fill(std::span<Collider*> found, LayerMask layers, F overlaps) {
    std::size_t count = 0;
    PhysicsWorld::Get().ForEach(layers, [&](Collider& collider) {
        if (count < found.size() && overlaps(ShapeOf(collider))) found[count++] = &collider;
    });
    return count;
}
}  // namespace

std::size_t Physics::OverlapSphere(Vec3 center, float radius, LayerMask layers, std::span<Collider*> found) {
    return Fill(found, layers, [&](const Shape& shape) { return DistanceTo(shape, center) <= radius; });
}

std::size_t Physics::OverlapBox(Vec3 center, Vec3 half, Quat rotation, LayerMask layers, std::span<Collider*> found) {
    const Shape box{
        .center = center,
        .half = {Rotate(rotation, Right) * half.x, Rotate(rotation, Up) * half.y, Rotate(rotation, Forward) * half.z},
        .isBox = true};
    return Fill(found, layers, [&](const Shape& shape) { return Meet(box, shape); });
}

bool Physics::Raycast(Vec3 from, Vec3 direction, float length, LayerMask layers, RayHit& hit) {
    return SphereCast(from, 0, direction, length, layers, hit);
}

bool Physics::SphereCast(Vec3 from, float radius, Vec3 direction, float length, LayerMask layers, RayHit& hit) {
    constexpr float Touch = 1e-4f;
    direction = Normalize(direction);
    if (direction == Vec3{0, 0, 0}) return false;
    std::optional<RayHit> nearest;
    float reach = length;
    PhysicsWorld::Get().ForEach(layers, [&](Collider& collider) {
        const Shape shape = ShapeOf(collider);
        // Nothing lies within the distance from the shape, so that far it is safe to go.
        float at = 0;
        for (int i = 0; i < 128 && at <= reach; ++i) {
            const Vec3 point = from + direction * at;
            const float distance = DistanceTo(shape, point) - radius;
            if (distance <= Touch) {
                if (at == 0) return;  // what begins inside is not hit
                reach = at;
                const Vec3 normal = Normalize(-ToCore(shape, point - direction * 0.01f));  // seen from just before it
                nearest = RayHit{&collider, point - normal * radius, normal, at};
                return;
            }
            at += distance;
        }
    });
    const auto& ground = PhysicsWorld::Get().ground;
    if (ground && (Bit(ground->layer) & layers) && direction.y < 0 && from.y - radius >= ground->height) {
        const float at = (ground->height + radius - from.y) / direction.y;
        if (at <= reach) nearest = RayHit{nullptr, from + direction * at - Up * radius, Up, at};
    }
    if (nearest) hit = *nearest;
    return nearest.has_value();
}

void Physics::SetGround(float height, int groundLayer) { PhysicsWorld::Get().ground = Ground{height, groundLayer}; }
void Physics::RemoveGround() { PhysicsWorld::Get().ground.reset(); }

}  // namespace engine
