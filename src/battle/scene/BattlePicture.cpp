#include "battle/scene/BattlePicture.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorParameter.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyTimeLinePlayer.h"
#include "battle/players/AvatarGenerator.h"
#include "battle/players/Player.h"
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

// Only what will hurt is filled with red; who stands there needs no more than a line.
constexpr Color friends{0.3f, 0.68f, 1, 0.85f}, enemies{1, 0.32f, 0.26f, 0.5f}, places{1, 0.95f, 0.7f, 1};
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
        const float angle = static_cast<float>(i) * engine::FullCircle / corners;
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

/// An enemy's next blow, once the player should see it coming.
struct Threat {
    float radius = 0, part = 0;  // of the time until it lands
};
std::optional<Threat> ThreatOf(const ActorBase& actor) {
    constexpr float sight = 50;  // sixtieths of a second before it
    const auto* enemy = dynamic_cast<const Enemy*>(&actor);
    const auto* action = enemy && enemy->GetCoprocessor() ? enemy->GetCoprocessor()->TimeLine() : nullptr;
    float radius = 0, left = 0;
    if (!action || enemy->ActorParameter()->Hp <= 0 || !action->NextBlow(radius, left) || left > sight)
        return std::nullopt;
    return Threat{radius, 1 - left / sight};
}

/// Whom a monster has swallowed is seen in its belly.
void DrawSwallowed(PictureArea& area, const Player& player) {
    constexpr bool alsoHidden = true;
    auto* model = player.Object()->GetInChildren<AvatarGenerator>(alsoHidden);
    looks::Eye eye;
    if (player.CurState() != Player::State::Held || !model || model->Object()->IsActive() || !looks::Eye::Find(eye))
        return;
    model->OnGround(area);
    area.AtDepth(eye.Depth(player.Position()), [body = engine::Ref(model)](PictureArea& all) {
        if (body) body->OnPicture(all);
    });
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
    constexpr float beforeAll = 0;  // whoever builds stands before the place
    DrawZone(area, place, radius, places);
    looks::Eye eye;
    if (!looks::Eye::Find(eye)) return;
    area.AtDepth(beforeAll, [=, written = std::string(word)](PictureArea& all) {
        const Vec3 seen = eye.See(place);
        if (seen.z > eye.nearest)
            all.WriteEdged(written, eye.OnScreen(seen), {0.5f, 0.5f}, 22 * engine::Screen::UnitScale(), engine::White,
                           {0.35f, 0.25f, 0.15f, 1});
    });
}

bool BattlePicture::IsAboutToStrike(const ActorBase& actor) { return ThreatOf(actor).has_value(); }

/// Blows land where the actor is, his ring lies where he is shown.
void BattlePicture::DrawActor(PictureArea& area, const ActorBase& actor) {
    const auto* parameter = actor.ActorParameter();
    const Vec3 feet = actor.Position() + Vec3(0, 0.02f, 0);
    if (!actor.IsActive() || !parameter || actor.ActorType() == ActorType::Bullet) return;
    if (const auto* player = dynamic_cast<const Player*>(&actor)) DrawSwallowed(area, *player);
    const bool isEnemy = actor.MySide() == 2;
    if (const auto* hits = isEnemy ? actor.HitCollisionController() : nullptr)
        for (const auto& attack : hits->AttackHitTriggers())
            if (attack && attack->IsEnabled()) {
                const Vec3 place = attack->Position();
                DrawZone(area, {place.x, feet.y, place.z}, attack->Width(), {Vec3(Danger), 0.8f});
            }
    if (const auto threat = ThreatOf(actor)) {
        DrawZone(area, feet, threat->radius, {Vec3(Danger), 0.75f});
        DrawZone(area, feet, threat->radius * threat->part, {Vec3(Danger), 0.9f});  // it fills until the blow lands
    }
    constexpr float person = 0.3f;  // another player's size of movement isn't his own
    const float size = actor.ActorType() == ActorType::Player ? person : std::max(actor.MoveHitSize(), person);
    const auto* enemy = dynamic_cast<const Enemy*>(&actor);
    if (parameter->Hp > 0 && !(enemy && enemy->IsHidden()))
        DrawRing(area, feet + looks::StagingOf(*actor.Object()).aside, size * 1.25f, isEnemy ? enemies : friends);
}
