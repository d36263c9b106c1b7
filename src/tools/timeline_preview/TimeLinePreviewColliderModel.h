#pragma once

#include "engine/Fields.h"
#include "engine/Media.h"

class ActorBase;
namespace timeline {
struct AttackNoWeaponEvent;
}

/// A plain thing of one colour, a metre across; the cylinder is two high, the plane ten wide.
class PreviewSolid : public engine::Renderer {
public:
    enum class Shape : int { Sphere, Cylinder, Plane };
    Shape shape = Shape::Sphere;
    engine::Color color = engine::White;
    void OnPicture(engine::PictureArea& area);
};

/// Shows how far an attack reaches. Sizes are centimetres.
class TimeLinePreviewColliderModel : public engine::Component {
public:
    enum class CapsulePivot : int { Center, Bottom };

    void CreateCapsule(float radius, float height, CapsulePivot pivot, engine::Color color);
    void CreateSphere(float radius, engine::Color color);
    /// In place of what `obj` shows.
    static void CreateNoWeaponCollision(engine::Ref<engine::SceneObject>& obj, const ActorBase& actor,
                                        const engine::SceneObject* rootNode, const timeline::AttackNoWeaponEvent& data,
                                        engine::Color color);

private:
    engine::SceneObject* Add(PreviewSolid::Shape shape, engine::Vec3 place, engine::Vec3 size, engine::Color color);
    engine::Ref<engine::SceneObject> sphere1, sphere2, cylinder;
};
