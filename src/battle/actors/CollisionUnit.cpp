#include "battle/actors/CollisionUnit.h"

#include "battle/scene/BattlePicture.h"
#include "engine/Strings.h"

REGISTER_COMPONENT(Ostravins::CollisionUnitCircle2D)
REGISTER_COMPONENT(Ostravins::CollisionUnitCapsule2D)

namespace Ostravins {

using engine::FormatText;

std::string LineSegment2D::ToString() const {
    return FormatText("P0: ({0},{1}), P1: ({2},{3})", p0.x, p0.y, p1.x, p1.y);
}
std::string Circle2D::ToString() const { return FormatText("Position: ({0},{1}), Radius: {2}", p.x, p.y, r); }
std::string Capsule2D::ToString() const {
    const auto point = [](engine::Vec2 p) { return FormatText("({0:F1}, {1:F1})", p.x, p.y); };
    return FormatText("Position: P0{0}-P1{1}, Radius: {2}", point(seg.p0), point(seg.p1), r);
}

void CollisionUnitCircle2D::UpdatePosition() {
    TakePosition();
    Circle = {Pos + basePos2D, Radius};
}

void CollisionUnitCircle2D::Draw(engine::PictureArea& area) const {
    BattlePicture::DrawRing(area, InSpace(Circle.p), Circle.r, BattlePicture::Pointing);
}

void CollisionUnitCapsule2D::UpdatePosition() {
    TakePosition();
    Capsule = {{CapsuleP0 + basePos2D, CapsuleP1 + basePos2D}, CapsuleRadius};
}
void CollisionUnitCapsule2D::Draw(engine::PictureArea& area) const {
    const engine::Vec3 from = InSpace(Capsule.seg.p0), to = InSpace(Capsule.seg.p1);
    for (const engine::Vec3 end : {from, to}) BattlePicture::DrawRing(area, end, Capsule.r, BattlePicture::Pointing);
    BattlePicture::DrawLine(area, from, to, BattlePicture::Pointing);
}

}  // namespace Ostravins
