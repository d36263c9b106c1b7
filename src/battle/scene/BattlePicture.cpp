#include "battle/scene/BattlePicture.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorParameter.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Picture.h"

using engine::Color;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float unitsPerMetre = 24, metresPerLine = 5;
constexpr Color line{0.76f, 0.81f, 0.74f, 1}, words{0.15f, 0.15f, 0.2f, 1};
constexpr Color friends{0.25f, 0.45f, 0.75f, 1}, enemies{0.75f, 0.3f, 0.25f, 1}, lost{0.6f, 0.6f, 0.6f, 1};

/// Where the main camera's view meets the ground.
Vec2 Middle() {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || camera->isOrthographic) return {0, 0};
    const Vec3 eye = camera->Object()->Position(), look = camera->Object()->Forward();
    const float way = look.y < -0.01f ? eye.y / -look.y : 0;
    return {eye.x + look.x * way, eye.z + look.z * way};
}

float Scale() { return unitsPerMetre * engine::Screen::UnitScale(); }

}  // namespace

void BattlePicture::DrawGround(engine::PictureArea& area) {
    const Vec2 middle = Middle(), screen = area.place.Center(), reach = area.place.Size() / 2.0f / Scale();
    const auto first = [](float from) { return std::ceil(from / metresPerLine) * metresPerLine; };
    for (float x = first(middle.x - reach.x); x < middle.x + reach.x; x += metresPerLine) {
        const float at = screen.x + (x - middle.x) * Scale();
        area.Line({at, area.place.y}, {at, area.place.y + area.place.height}, line);
    }
    for (float z = first(middle.y - reach.y); z < middle.y + reach.y; z += metresPerLine) {
        const float at = screen.y + (z - middle.y) * Scale();
        area.Line({area.place.x, at}, {area.place.x + area.place.width, at}, line);
    }
}

void BattlePicture::DrawActor(engine::PictureArea& area, const ActorBase& actor) {
    const auto* parameter = actor.ActorParameter();
    if (!actor.IsActive() || !parameter) return;
    const Vec3 position = actor.Position();
    const Vec2 at = area.place.Center() + (Vec2(position.x, position.z) - Middle()) * Scale();
    const float unit = engine::Screen::UnitScale();
    const Color own = parameter->Hp <= 0 ? lost : actor.MySide() == 2 ? enemies : friends;
    area.Disc(at, 12 * unit, own);
    area.Write(actor.Object()->Name(), at + Vec2(0, 16 * unit), {0.5f, 0}, 16 * unit, words);
    const Rect bar{at.x - 30 * unit, at.y - 24 * unit, 60 * unit, 6 * unit};
    const auto whole = static_cast<float>(std::max<std::int64_t>(parameter->MaxHp, 1));
    const float left = static_cast<float>(parameter->Hp) / whole;
    area.Fill({bar.x, bar.y, bar.width * std::clamp(left, 0.0f, 1.0f), bar.height}, own);
    area.Frame(bar, words);
    area.Write(fmt::format("{}/{}", parameter->Hp, parameter->MaxHp), at - Vec2(0, 28 * unit), {0.5f, 1}, 14 * unit,
               words);
}
