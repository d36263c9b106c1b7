#include "battle/scene/BattlePicture.h"

#include <algorithm>
#include <cmath>

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorParameter.h"
#include "battle/world/AttackHitTrigger.h"
#include "battle/world/HitCollisionController.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Media.h"
#include "engine/PictureArea.h"

using engine::Camera;
using engine::Color;
using engine::PictureArea;
using engine::Vec2;
using engine::Vec3;
using Ostravins::ActorType;

namespace {

constexpr float metresPerLine = 5, gridReach = 45;
constexpr Color line{0.76f, 0.81f, 0.74f, 1}, wall{0.45f, 0.5f, 0.45f, 1}, places{0.45f, 0.4f, 0.2f, 1};
constexpr Color friends{0.2f, 0.42f, 0.8f, 1}, enemies{0.8f, 0.28f, 0.2f, 1}, lost{0.6f, 0.6f, 0.6f, 1};

Vec2 OnScreen(const Camera& camera, Vec3 at) { return Vec2(camera.WorldToScreen(at)); }
float Depth(const Camera& camera, Vec3 at) { return camera.WorldToViewport(at).z; }

/// As much of it as lies before the camera.
void DrawLine(PictureArea& area, const Camera& camera, Vec3 from, Vec3 to, Color color) {
    const float least = camera.nearPlane, start = Depth(camera, from) - least, end = Depth(camera, to) - least;
    if (start <= 0 && end <= 0) return;
    if (start < 0) from = from + (to - from) * (start / (start - end));
    if (end < 0) to = from + (to - from) * (start / (start - end));
    area.Line(OnScreen(camera, from), OnScreen(camera, to), color);
}

void DrawRing(PictureArea& area, const Camera& camera, Vec3 middle, float radius, Color color) {
    constexpr int corners = 20;
    const auto corner = [&](int i) {
        const float angle = static_cast<float>(i) * 6.2831853f / corners;
        return middle + Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
    };
    for (int i = 0; i < corners; ++i) DrawLine(area, camera, corner(i), corner(i + 1), color);
}

/// Pixels of a metre there.
float Scale(const Camera& camera, Vec3 at) {
    return engine::Length(OnScreen(camera, at + camera.Object()->Right()) - OnScreen(camera, at));
}

/// Where the camera looks at the ground.
Vec3 Middle(const Camera& camera) {
    const Vec3 eye = camera.Object()->Position(), look = camera.Object()->Forward();
    const Vec3 at = eye + look * (look.y < -0.01f ? eye.y / -look.y : 0.0f);
    return {at.x, 0, at.z};
}

/// The body in the colour of its model, if that has one of its own. What nobody sees is clear.
Color Look(const ActorBase& actor, Color body) {
    const auto* model = actor.Object()->GetInChildren<engine::Renderer>(true);
    if (!model) return body;
    if (!model->isVisible || !model->Object()->IsActive()) return engine::Clear;
    if (model->materials.empty()) return body;
    const engine::Material& material = *model->materials[0];
    if (const Color color = material.GetColor(BattlePicture::MainTexture); color.a > 0) body = color;
    if (material.Name() == BattlePicture::FadingMaterial) body.a *= material.Float(BattlePicture::Transparency);
    return body;
}

const Camera* Eye() {
    const Camera* camera = Camera::Main();
    return camera && !camera->isOrthographic ? camera : nullptr;
}

}  // namespace

void BattlePicture::DrawGround(PictureArea& area) {
    const Camera* camera = Eye();
    if (!camera) return;
    const Vec3 middle = Middle(*camera);
    const auto first = [](float from) { return std::ceil(from / metresPerLine) * metresPerLine; };
    for (float x = first(middle.x - gridReach); x < middle.x + gridReach; x += metresPerLine)
        ::DrawLine(area, *camera, {x, 0, middle.z - gridReach}, {x, 0, middle.z + gridReach}, line);
    for (float z = first(middle.z - gridReach); z < middle.z + gridReach; z += metresPerLine)
        ::DrawLine(area, *camera, {middle.x - gridReach, 0, z}, {middle.x + gridReach, 0, z}, line);
}

void BattlePicture::DrawLine(PictureArea& area, Vec3 from, Vec3 to, Color color) {
    if (const Camera* camera = Eye()) ::DrawLine(area, *camera, from, to, color);
}

void BattlePicture::DrawRing(PictureArea& area, Vec3 middle, float radius, Color color) {
    if (const Camera* camera = Eye()) ::DrawRing(area, *camera, middle, radius, color);
}

void BattlePicture::DrawArrow(PictureArea& area, const engine::SceneObject& from, float start, float length) {
    constexpr float wing = 0.7f;
    const Vec3 forward = from.Forward(), side = from.Right() * wing;
    const Vec3 foot = from.Position() + forward * start, tip = foot + forward * length;
    for (const Vec3 end : {foot, tip - forward * wing + side, tip - forward * wing - side})
        DrawLine(area, tip, end, Pointing);
}

void BattlePicture::DrawPlace(PictureArea& area, Vec3 place, float radius, std::string_view word) {
    const Camera* camera = Eye();
    if (!camera || Depth(*camera, place) < camera->nearPlane) return;
    ::DrawRing(area, *camera, place, radius, places);
    area.Write(word, OnScreen(*camera, place), {0.5f, 0.5f}, 18 * engine::Screen::UnitScale(), places);
}

void BattlePicture::DrawWall(PictureArea& area, Vec3 middle, Vec3 size) {
    const Camera* camera = Eye();
    if (!camera) return;
    const float x = size.x / 2, z = size.z / 2;
    const Vec3 corners[] = {{-x, 0, -z}, {x, 0, -z}, {x, 0, z}, {-x, 0, z}};
    for (std::size_t i = 0; i < 4; ++i)
        ::DrawLine(area, *camera, middle + corners[i], middle + corners[(i + 1) % 4], wall);
}

void BattlePicture::DrawActor(PictureArea& area, const ActorBase& actor) {
    const Camera* camera = Eye();
    const auto* parameter = actor.ActorParameter();
    const Vec3 feet = actor.Position();
    if (!camera || !actor.IsActive() || !parameter || Depth(*camera, feet) < camera->nearPlane) return;
    const Color own = actor.MySide() == 2 ? enemies : friends;
    if (actor.ActorType() == ActorType::Bullet)
        return area.Disc(OnScreen(*camera, feet), 0.2f * Scale(*camera, feet), own);

    if (const auto* hits = actor.HitCollisionController())
        for (const auto& attack : hits->AttackHitTriggers())
            if (attack && attack->IsEnabled())
                area.Disc(OnScreen(*camera, attack->Position()), attack->Width() * Scale(*camera, attack->Position()),
                          {own.r, own.g, own.b, 0.35f});
    const bool isDead = parameter->Hp <= 0;
    const Color body = Look(actor, isDead ? lost : own);
    if (body.a <= 0) return;
    // The ring tells how broad it is; a giant's figure must not hide the fight.
    const float width = std::max(actor.MoveHitSize(), 0.3f), pixels = std::min(width, 0.8f) * Scale(*camera, feet);
    const Vec3 head = feet + Vec3(0, isDead ? width : std::clamp(width * 2, 1.2f, 2.4f), 0);
    ::DrawRing(area, *camera, feet, width * 1.2f, body);
    ::DrawLine(area, *camera, feet, feet + actor.Forward() * (width + 0.6f), body);
    const Vec2 low = OnScreen(*camera, feet), high = OnScreen(*camera, head);
    area.Fill({low.x - pixels * 0.6f, low.y, pixels * 1.2f, std::max(high.y - low.y, 1.0f)}, body);
    area.Disc(high, pixels * 0.75f, body);
}
