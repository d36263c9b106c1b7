#include "battle/scene/BattlePicture.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorParameter.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyTimeLinePlayer.h"
#include "battle/world/AttackHitTrigger.h"
#include "battle/world/HitCollisionController.h"
#include "engine/Canvas.h"
#include "looks/Scene.h"
#include "looks/Standing.h"

using engine::Color;
using engine::PictureArea;
using engine::Vec2;
using engine::Vec3;
using Ostravins::ActorType;

namespace {

constexpr Color friends{0.3f, 0.68f, 1, 1}, enemies{1, 0.32f, 0.26f, 1}, places{1, 0.95f, 0.7f, 1};
constexpr float lineWidth = 0.07f;  // metres

void DrawLine(PictureArea& area, const looks::Eye& eye, Vec3 from, Vec3 to, Color color) {
    Vec3 start = eye.See(from), end = eye.See(to);
    if (start.z < eye.nearest && end.z < eye.nearest) return;
    if (start.z < eye.nearest) start += (end - start) * ((eye.nearest - start.z) / (end.z - start.z));
    if (end.z < eye.nearest) end += (start - end) * ((eye.nearest - end.z) / (start.z - end.z));
    const float width = lineWidth * eye.focal;
    area.Limb(eye.OnScreen(start), width / start.z, eye.OnScreen(end), width / end.z, color);
}

void DrawRing(PictureArea& area, const looks::Eye& eye, Vec3 middle, float radius, Color color) {
    if (const auto oval = eye.SpotOnScreen(middle, radius); oval.scale > 0)
        return area.Ring(oval.middle, oval.radii, lineWidth * oval.scale, color);
    constexpr int corners = 28;
    const auto corner = [&](int i) {
        const float angle = static_cast<float>(i) * 6.2831853f / corners;
        return middle + Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
    };
    for (int i = 0; i < corners; ++i) DrawLine(area, eye, corner(i), corner(i + 1), color);
}

/// Marks lie on the ground, whichever of the two is met first, and under all that stands there.
template <class Draw>
void OnTopOfGround(PictureArea& area, Draw&& draw) {
    constexpr float behindAll = 1e5f;
    looks::Eye eye;
    if (looks::Eye::Find(eye)) area.AtDepth(behindAll, [=](PictureArea& all) { draw(all, eye); });
}

/// Where a blow will land: it fills until it does.
void DrawThreat(PictureArea& area, const TimeLinePlayerBase& action, Vec3 middle) {
    constexpr float sight = 50;  // sixtieths of a second before it
    float radius = 0, left = 0;
    if (!action.NextBlow(radius, left) || left > sight) return;
    BattlePicture::DrawZone(area, middle, radius, {1, 0.25f, 0.15f, 0.75f});
    BattlePicture::DrawZone(area, middle, radius * (1 - left / sight), {1, 0.25f, 0.15f, 0.9f});
}

}  // namespace

void BattlePicture::DrawGround(PictureArea& area) {
    static const looks::Scene meadow = [] {
        looks::Scene scene;
        for (const char* name : {"grass", "flower"}) scene.grows.push_back(looks::FindThing(name));
        return scene;
    }();
    if (looks::Eye eye; looks::Eye::Find(eye)) looks::DrawGround(area, meadow, eye, {0, 0, 0}, looks::TimeNow());
}

void BattlePicture::DrawLine(PictureArea& area, Vec3 from, Vec3 to, Color color) {
    OnTopOfGround(area, [=](PictureArea& all, const looks::Eye& eye) { ::DrawLine(all, eye, from, to, color); });
}

void BattlePicture::DrawRing(PictureArea& area, Vec3 middle, float radius, Color color) {
    OnTopOfGround(area, [=](PictureArea& all, const looks::Eye& eye) { ::DrawRing(all, eye, middle, radius, color); });
}

void BattlePicture::DrawZone(PictureArea& area, Vec3 middle, float radius, Color color) {
    OnTopOfGround(area, [=](PictureArea& all, const looks::Eye& eye) {
        const Color inside(Vec3(color), color.a * 0.3f);
        if (const auto oval = eye.SpotOnScreen(middle, radius); oval.scale > 0)
            all.Oval(oval.middle, oval.radii, inside);
        else eye.Spot(all, middle, {radius, radius}, inside);
        ::DrawRing(all, eye, middle, radius, color);
    });
}

void BattlePicture::DrawArrow(PictureArea& area, const engine::SceneObject& from, float start, float length) {
    constexpr float half = 0.14f, head = 0.8f, wing = 0.42f;
    const Vec3 forward = from.Forward(), side = from.Right(),
               foot = from.Position() + forward * start + Vec3(0, 0.03f, 0);
    const Vec3 neck = foot + forward * std::max(length - head, 0.0f), tip = foot + forward * length;
    OnTopOfGround(area, [=](PictureArea& all, const looks::Eye& eye) {
        for (const auto& [wider, color] :
             {std::pair(0.06f, Color(0.45f, 0.25f, 0.05f, 0.8f)), std::pair(0.0f, Pointing)})
            eye.Face(all,
                     {foot - side * (half + wider), neck - side * (half + wider), neck - side * (wing + 2 * wider),
                      tip + forward * (2 * wider), neck + side * (wing + 2 * wider), neck + side * (half + wider),
                      foot + side * (half + wider)},
                     color);
    });
}

void BattlePicture::DrawPlace(PictureArea& area, Vec3 place, float radius, std::string_view word) {
    DrawZone(area, place, radius, places);
    OnTopOfGround(area, [=, written = std::string(word)](PictureArea& all, const looks::Eye& eye) {
        const Vec3 seen = eye.See(place);
        if (seen.z > eye.nearest)
            all.WriteEdged(written, eye.OnScreen(seen), {0.5f, 0.5f}, 22 * engine::Screen::UnitScale(), engine::White,
                           {0.35f, 0.25f, 0.15f, 1});
    });
}

void BattlePicture::DrawActor(PictureArea& area, const ActorBase& actor) {
    const auto* parameter = actor.ActorParameter();
    const Vec3 feet = actor.Position() + Vec3(0, 0.02f, 0);
    if (!actor.IsActive() || !parameter || actor.ActorType() == ActorType::Bullet) return;
    const Color own = actor.MySide() == 2 ? enemies : friends;
    if (const auto* hits = actor.HitCollisionController())
        for (const auto& attack : hits->AttackHitTriggers())
            if (attack && attack->IsEnabled()) {
                const Vec3 place = attack->Position();
                DrawZone(area, {place.x, feet.y, place.z}, attack->Width(), {Vec3(own), 0.8f});
            }
    if (const auto* enemy = dynamic_cast<const Enemy*>(&actor); enemy && enemy->GetCoprocessor())
        if (const auto* action = enemy->GetCoprocessor()->TimeLine(); action && parameter->Hp > 0)
            DrawThreat(area, *action, feet);
    const float width = std::max(actor.MoveHitSize(), 0.3f);
    if (parameter->Hp > 0) DrawZone(area, feet, width * 1.25f, {Vec3(own), 0.85f});
}
