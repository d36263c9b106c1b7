/*
 * Draws the collision shapes of attacks as lines. A TimeLinePreviewColliderModel builds a sphere,
 * or a capsule of two spheres and a cylinder, as child objects that each carry a PreviewSolid.
 * PreviewSolid draws a shape of fixed unit size, and the object's scale gives it its real
 * measures. Sizes come in as hundredths and are turned into metres here.
 */
#include "tools/timeline_preview/TimeLinePreviewColliderModel.h"

#include <algorithm>
#include <cmath>

#include "battle/actors/ActorBase.h"
#include "battle/actors/TimeLineData.h"
#include "battle/scene/BattlePicture.h"
#include "engine/PictureArea.h"

using engine::SceneObject;
using engine::Vec3;
using Shape = PreviewSolid::Shape;

REGISTER_COMPONENT(PreviewSolid)
REGISTER_COMPONENT(TimeLinePreviewColliderModel)

namespace {
constexpr float Metres(float hundredths) { return hundredths / 100; }
}  // namespace

/// Its edges: rings in three planes, the two ends and the sides, or a grid.
void PreviewSolid::OnPicture(engine::PictureArea& area) {
    if (!isVisible) return;
    constexpr int corners = 16;
    const engine::Color opaque{color.r, color.g, color.b, 1};
    const auto draw = [&](Vec3 from, Vec3 to) {
        BattlePicture::DrawLine(area, Object()->PointToWorld(from), Object()->PointToWorld(to), opaque);
    };
    // The axes are those of the full width, so the half makes a ring of diameter 1. Corner 16
    // falls on corner 0 again and closes it.
    const auto ring = [&](Vec3 middle, Vec3 x, Vec3 y) {
        const auto corner = [&](int i) {
            const float angle = static_cast<float>(i) * engine::FullCircle / corners;
            return middle + (x * std::cos(angle) + y * std::sin(angle)) * 0.5f;
        };
        for (int i = 0; i < corners; ++i) draw(corner(i), corner(i + 1));
    };
    const Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    if (shape == Shape::Sphere) return ring({0, 0, 0}, x, y), ring({0, 0, 0}, y, z), ring({0, 0, 0}, z, x);
    if (shape == Shape::Plane) {
        // Eleven lines each way, from -5 to 5, make a grid 10 units wide before scaling.
        constexpr int half = 5;
        for (int i = -half; i <= half; ++i) {
            const auto at = static_cast<float>(i), end = static_cast<float>(half);
            draw({at, 0, -end}, {at, 0, end});
            draw({-end, 0, at}, {end, 0, at});
        }
        return;
    }
    // The ends lie at y = 1 and y = -1, so the cylinder is 2 high before scaling; its y scale is
    // therefore half the wanted length.
    for (const Vec3 end : {y, -y}) ring(end, x, z);
    for (const Vec3 side : {x, -x, z, -z}) draw(side * 0.5f - y, side * 0.5f + y);
}

SceneObject* TimeLinePreviewColliderModel::Add(Shape shape, Vec3 place, Vec3 size, engine::Color color) {
    SceneObject* made = SceneObject::Make(shape == Shape::Sphere ? "Sphere" : "Cylinder", Object());
    made->SetLocalPosition(place);
    made->SetLocalScale(size);
    auto* solid = made->Add<PreviewSolid>();
    solid->shape = shape;
    solid->color = color;
    return made;
}

void TimeLinePreviewColliderModel::CreateCapsule(float radius, float height, CapsulePivot pivot, engine::Color color) {
    // Height counts the round ends. Radius 50 and height 200 give width 1 and half 0.5; with the
    // pivot at the bottom the spheres sit at y 1 and 0, so the pivot is the centre of the lower
    // sphere, not its lowest point. A height below the width gives half 0, and the capsule shrinks
    // to a sphere.
    const float width = Metres(radius) * 2, half = std::max((Metres(height) - width) * 0.5f, 0.0f);
    const Vec3 middle{0, pivot == CapsulePivot::Bottom ? half : 0, 0}, end{0, half, 0};
    sphere1 = Add(Shape::Sphere, middle + end, Vec3(width), color);
    sphere2 = Add(Shape::Sphere, middle - end, Vec3(width), color);
    cylinder = Add(Shape::Cylinder, middle, {width, half, width}, color);
}

void TimeLinePreviewColliderModel::CreateSphere(float radius, engine::Color color) {
    sphere1 = Add(Shape::Sphere, {0, 0, 0}, Vec3(Metres(radius) * 2), color);
}

void TimeLinePreviewColliderModel::CreateNoWeaponCollision(
    engine::Ref<SceneObject>& obj, const ActorBase& actor, const SceneObject* rootNode,
    const timeline::AttackNoWeaponEvent& data, engine::Color color) {
    // The caller's former model is destroyed and its reference set to the new one, so each
    // reference holds one model at a time.
    engine::Destroy(obj.Get());
    obj = SceneObject::Make("ColliderModel");
    Vec3 base = actor.Position(), direction = actor.Forward();
    if (rootNode) {
        base = rootNode->Position();
        // The node is brought down to the ground, and the offset goes on in the direction from the
        // actor to it. With the actor at the origin, a node at (0, 1.5, 2) and zOffset 50, the
        // middle is (0, 0, 2.5).
        base.y = 0;
        direction = engine::Normalize(base - actor.Position());
    }
    const Vec3 middle = base + direction * Metres(static_cast<float>(data.zOffset));
    auto* model = obj->Add<TimeLinePreviewColliderModel>();
    const auto width = static_cast<float>(data.CollisionWidth);
    if (data.CollisionType != timeline::CollisionKind::Capsule) {
        obj->SetPosition(middle);
        return model->CreateSphere(width, color);
    }
    // Lying on the ground, it reaches forward from there.
    obj->SetRotation(engine::FromEuler({90, static_cast<float>(data.AdjustYAngle) + actor.RotationEuler().y, 0}));
    // Raised by its radius, so that the lying capsule touches the ground instead of sinking
    // halfway into it.
    obj->SetPosition(middle + engine::Up * Metres(width));
    model->CreateCapsule(width, static_cast<float>(data.CollisionHeight), CapsulePivot::Bottom, color);
}
