#include "tools/scenes/CollisionTest.h"

#include "app/AppDelegator.h"
#include "battle/actors/CollisionUnit.h"
#include "battle/actors/CollisionUtil.h"
#include "battle/scene/BattlePicture.h"
#include "tools/scenes/DebugStage.h"

REGISTER_SCENE("CollisionTest", CollisionTest)

using engine::Color;
using engine::Vec2;
using engine::Vec3;
using Ostravins::CollisionUnit;
using Ostravins::CollisionUtil;
using Ostravins::LineSegment2D;

namespace {
constexpr std::int32_t framesOfARun = 240;
constexpr float moveHeight = 1.5f, pointSize = 0.5f, movesShown = 20;

Vec2 OnFloor(Vec3 at) { return {at.x, at.z}; }
Vec3 InSpace(Vec2 at, float height = 0) { return {at.x, height, at.y}; }

bool Hits(const CollisionUnit& unit, const LineSegment2D& move, LineSegment2D& contact, Vec2& normal) {
    if (unit.ShType() == CollisionUnit::ShapeType::Circle2D)
        return CollisionUtil::CalcCollisionSegmentToCircle2D(
            contact, normal, move, static_cast<const Ostravins::CollisionUnitCircle2D&>(unit).Circle);
    return CollisionUtil::CalcCollisionSegmentToCapsule2D(
        contact, normal, move, static_cast<const Ostravins::CollisionUnitCapsule2D&>(unit).Capsule);
}
}  // namespace

void CollisionTest::OnMade() { AppDelegator::Create(false); }

void CollisionTest::OnStart() {
    units.assign(circles.begin(), circles.end());
    units.insert(units.end(), capsules.begin(), capsules.end());
    StartRun();
}

void CollisionTest::StartRun() {
    player->SetPosition(startPoint->Position());
    plVec = engine::Normalize(endPoint->Position() - player->Position()) * Speed;
}

void CollisionTest::OnFrame() {
    isCollision = false;
    newVec = plVec;
    if (counter >= framesOfARun) {
        StartRun();
        counter = 0;
        return;
    }
    const Vec3 from = player->Position();
    if (isTest) newVec = Move(from);
    player->SetPosition(from + newVec);
    ++counter;
}

/// Of several hits the last one decides: each begins with the straight move again.
Vec3 CollisionTest::Move(Vec3 from) {
    const Vec2 straight = OnFloor(plVec);
    Vec2 move = straight;
    for (const auto& unit : units) {
        LineSegment2D contact;
        Vec2 surface;
        if (!Hits(*unit, {OnFloor(from), OnFloor(from) + straight}, contact, surface)) continue;
        isCollision = true;
        collisionP0 = contact.p0, collisionP1 = contact.p1, normal = surface;
        move = {0, 0};
        if (CollisionUtil::CalcCrossVector2D(straight, normal) == Vec2(0, 0)) continue;  // it ran straight into it
        const Vec2 slide = CollisionUtil::CalcSlideVector2D(straight, normal);
        move = slide * (engine::Length(straight) / engine::Length(slide));
    }
    return isCollision ? InSpace(move) : plVec;
}

void CollisionTest::OnPicture(engine::PictureArea& area) {
    constexpr Color red{0.8f, 0.1f, 0.1f, 1}, blue{0.1f, 0.2f, 0.9f, 1}, green{0.1f, 0.6f, 0.2f, 1},
        yellow{0.8f, 0.6f, 0, 1};
    const auto drawLine = [&](Vec3 start, Vec3 end, Color color) { BattlePicture::DrawLine(area, start, end, color); };
    for (const auto& unit : circles)
        BattlePicture::DrawRing(area, InSpace(unit->Circle.p), unit->Circle.r, engine::Grey);
    for (const auto& unit : capsules) {
        const auto& [segment, radius] = unit->Capsule;
        for (const Vec2 end : {segment.p0, segment.p1})
            BattlePicture::DrawRing(area, InSpace(end), radius, engine::Grey);
        const Vec2 way = engine::Normalize(segment.p1 - segment.p0), side = Vec2(-way.y, way.x) * radius;
        for (const Vec2 edge : {side, -side})
            drawLine(InSpace(segment.p0 + edge), InSpace(segment.p1 + edge), engine::Grey);
    }
    if (isCollision) {
        const Vec3 from = InSpace(collisionP0), to = InSpace(collisionP1);
        BattlePicture::DrawRing(area, from, pointSize, red);
        BattlePicture::DrawRing(area, to, pointSize, blue);
        drawLine(from, to, engine::Grey);
        drawLine(from, from + InSpace(normal), green);
    }
    BattlePicture::DrawRing(area, player->Position(), pointSize, engine::Black);
    const Vec3 above = InSpace(OnFloor(player->Position()), moveHeight);
    drawLine(above, above + plVec * movesShown, engine::Black);
    drawLine(above, above + newVec * movesShown, yellow);
}
