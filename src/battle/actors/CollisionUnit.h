#pragma once

#include "battle/actors/CollisionShapes2D.h"
#include "framework/CustomBehaviour.h"

namespace Ostravins {

/// An obstacle on the ground. Its shape is taken when it starts; who moves it later updates it. It doesn't turn with
/// its object.
class CollisionUnit : public engine::Component {
public:
    enum class ShapeType : int { Capsule2D, Circle2D };
    ShapeType ShType() const { return type; }
    engine::Vec2 BasePos2D() const { return basePos2D; }
    virtual void UpdatePosition() = 0;
    void OnStart() { UpdatePosition(); }
#ifndef NDEBUG
    void OnFrame() {
        if (IsDebug) UpdatePosition();
    }
#endif
    /// Is seen, and in development builds follows its object.
    FIELD(bool, IsDebug, false);
    void OnGround(engine::PictureArea& area) const {
        if (IsDebug) Draw(area);
    }

protected:
    explicit CollisionUnit(ShapeType type) : type(type) {}
    virtual void Draw(engine::PictureArea& area) const = 0;
    /// As high as its object.
    engine::Vec3 InSpace(engine::Vec2 point) const { return {point.x, Object()->Position().y, point.y}; }
    void TakePosition() {
        const engine::Vec3 position = Object()->Position();
        basePos2D = {position.x, position.z};
    }
    engine::Vec2 basePos2D{0, 0};

private:
    const ShapeType type;
};

class CollisionUnitCircle2D : public CollisionUnit {
public:
    CollisionUnitCircle2D() : CollisionUnit(ShapeType::Circle2D) {}
    Circle2D Circle;
    FIELD(engine::Vec2, Pos, 0, 0);
    FIELD(float, Radius, 0.5f);
    void UpdatePosition() override;

private:
    void Draw(engine::PictureArea& area) const override;
};

class CollisionUnitCapsule2D : public CollisionUnit {
public:
    CollisionUnitCapsule2D() : CollisionUnit(ShapeType::Capsule2D) {}
    Capsule2D Capsule;
    FIELD(engine::Vec2, CapsuleP0, 0, 0);
    FIELD(engine::Vec2, CapsuleP1, 0, 0);
    FIELD(float, CapsuleRadius, 0.5f);
    void UpdatePosition() override;

private:
    void Draw(engine::PictureArea& area) const override;
};

}  // namespace Ostravins
