#pragma once
// Triggers, overlap tests and rays on layers. Contacts of one step come sorted by trigger. Of what is solid only walls
// do anything: they hold bodies back.

#include <cstdint>
#include <span>

#include "engine/Fields.h"
#include "engine/Math.h"

namespace engine {

inline constexpr double PhysicsStep = 0.02;
using LayerMask = std::uint32_t;
inline constexpr LayerMask AllLayers = ~LayerMask{0};

/// Layers have numbers 0 to 31 and may have names. Names and who meets whom stand in the templates data file:
///   { "Layers": { "names": { "Attack": 9, "Defense": 10 }, "meetOnly": { "Attack": ["Defense"], "Defense": [] },
///     "walls": ["Building"] } }
/// A layer without an entry meets all that have none; of two, it is enough that one names the other. What is solid on a
/// layer of "walls" lets no body through that it meets.
int LayerByName(std::string_view name);  // -1: none
bool LayersMeet(int a, int b);
void SetLayersMeet(int a, int b, bool meet);

/// A body moves by its velocity in each physics step. Walls push its solid colliders aside, never up or down.
class Body : public Component {
public:
    Vec3 Velocity() const { return velocity; }
    void SetVelocity(Vec3 value) { velocity = value; }
    Vec3 Position() const;
    void SetPosition(Vec3 world);
    /// Where it is to be after the next physics step.
    void MovePosition(Vec3 world);
    float mass = 1;
    bool isKinematic = false;
    bool usesGravity = false;  // falls, as far as the ground
    void OnEnabled();
    void OnDisabled();

private:
    friend struct PhysicsWorld;
    Vec3 velocity{0, 0, 0}, target{0, 0, 0}, cameFrom{0, 0, 0};
    bool hasTarget = false;
};

class Collider : public Component {
public:
    virtual ~Collider() = default;
    FIELD(bool, isTrigger, true);
    FIELD(Vec3, center, 0, 0, 0);
    /// The box around it: its middle and how far it reaches from there, in the world.
    void Bounds(Vec3& center, Vec3& reach) const;
    void OnEnabled();
    void OnDisabled();

private:
    friend struct PhysicsWorld;
    Ref<engine::Body> body;    // the nearest one above it; what hangs on the same never meets
    std::uint32_t number = 0;  // a new one each time it is enabled, so that its contacts begin anew
};
class SphereCollider : public Collider {
public:
    FIELD(float, radius, 0.5f);
};
class CapsuleCollider : public Collider {
public:
    FIELD(float, radius, 0.5f);
    FIELD(float, height, 2);
    FIELD(int, axis, 1);  // 0 x, 1 y, 2 z
};
class BoxCollider : public Collider {
public:
    FIELD(Vec3, size, 1, 1, 1);
};

struct RayHit {
    engine::Collider* collider = nullptr;  // none: the ground
    Vec3 point{0, 0, 0}, normal{0, 1, 0};
    float distance = 0;
};

struct Physics {
    static constexpr float Gravity = -9.81f;
    /// Fills `found` and returns how many there are, at most its length.
    static std::size_t OverlapSphere(Vec3 center, float radius, LayerMask layers, std::span<Collider*> found);
    static std::size_t OverlapBox(Vec3 center, Vec3 half, Quat rotation, LayerMask layers, std::span<Collider*> found);
    /// The nearest; the ground at its height counts as layer `groundLayer`.
    static bool Raycast(Vec3 from, Vec3 direction, float length, LayerMask layers, RayHit& hit);
    static bool SphereCast(Vec3 from, float radius, Vec3 direction, float length, LayerMask layers, RayHit& hit);
    static void SetGround(float height, int groundLayer);
    static void RemoveGround();
};

}  // namespace engine
