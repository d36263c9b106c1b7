#include "looks/Standing.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <utility>
#include <vector>

#include <fmt/format.h>

#include "engine/Animation.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Media.h"
#include "engine/SceneObject.h"
#include "looks/Scene.h"

namespace looks {
namespace {

/// How much shows of the window that it stands in; below 0 when it stands in the world.
float AlphaInWindow(const engine::SceneObject& object) {
    float alpha = 1;
    bool isInWindow = false;
    for (const engine::SceneObject* above = object.Parent(); above; above = above->Parent()) {
        isInWindow |= above->IsRect();
        if (const auto* group = above->Get<engine::CanvasGroup>()) alpha *= group->alpha;
    }
    return isInWindow ? alpha : -1;
}

float YawOf(const engine::SceneObject& object) {
    const Vec3 forward = object.Forward();
    return glm::degrees(std::atan2(forward.x, forward.z));
}

struct InSight {
    engine::Rect box;
    float depth;
};
/// Of this frame only.
std::vector<InSight>& AllInSight() {
    static std::vector<InSight> all;
    static std::uint64_t frame = 0;
    if (const std::uint64_t now = engine::Clock::Get().FrameCount(); std::exchange(frame, now) != now) all.clear();
    return all;
}

/// What was seen last of somebody in a crowd.
struct LastPicture {
    std::uint64_t who = 0, number = 0;
    std::string key;
    engine::Rect box{0, 0, 0, 0};  // about the feet
};
LastPicture& LastPictureOf(const engine::Animator* whose, std::uint64_t who) {
    constexpr std::size_t most = 500;
    static std::unordered_map<const engine::Animator*, LastPicture> all;
    if (all.size() > most) all.clear();
    const auto [entry, isNew] = all.try_emplace(whose);
    if (isNew || entry->second.who != who) entry->second = {who, all.size(), "", {}};
    return entry->second;
}

std::vector<Staging>& AllStaged() {
    static std::vector<Staging> all;
    return all;
}

}  // namespace

void Stage(std::vector<Staging> all) {
    constexpr float part = 0.2f, near = 0.02f;  // of the way in each frame, until there are so many metres left
    for (Staging& each : all) {
        const auto before = std::ranges::find(AllStaged(), each.actor, &Staging::actor);
        const Staging& from = before == AllStaged().end() ? Staging() : *before;
        each.aside = from.aside + (each.aside - from.aside) * part;
        each.turn = from.turn + std::remainder(each.turn - from.turn, 360.0f) * part;
    }
    for (const Staging& gone : AllStaged())
        if (gone.actor && engine::Length(gone.aside) > near &&
            std::ranges::find(all, gone.actor, &Staging::actor) == all.end())
            all.push_back({gone.actor, gone.reach, gone.aside * (1 - part), gone.turn * (1 - part)});
    AllStaged() = std::move(all);
}

const Staging& StagingOf(const engine::SceneObject& model) {
    static const Staging asHeIs;
    for (const engine::SceneObject* above = AllStaged().empty() ? nullptr : &model; above; above = above->Parent())
        for (const Staging& staging : AllStaged())
            if (staging.actor.Get() == above) return staging;
    return asHeIs;
}

Vec3 AsideAt(Vec3 place) {
    constexpr float fading = 0.6f;  // metres around a body in which it goes with him less and less
    Vec3 aside(0);
    float nearest = 1;  // in bodies
    for (const Staging& staging : AllStaged()) {
        if (!staging.actor) continue;
        const Vec3 way = place - staging.actor->Position();
        const float distance = std::hypot(way.x, way.z), part = distance / (staging.reach + fading);
        if (part >= nearest) continue;
        nearest = part;
        aside = staging.aside * std::min((staging.reach + fading - distance) / fading, 1.0f);
    }
    return aside;
}

float AlphaBefore(Vec2 feet, Vec2 size, float depth) {
    constexpr float least = 0.3f, none = 0.1f, full = 0.35f;
    float alpha = 1;
    for (const InSight& seen : AllInSight()) {
        if (depth >= seen.depth) continue;
        const float width = std::min(feet.x + size.x / 2, seen.box.x + seen.box.width) -
                            std::max(feet.x - size.x / 2, seen.box.x),
                    height = std::min(feet.y + size.y, seen.box.y + seen.box.height) - std::max(feet.y, seen.box.y);
        if (width <= 0 || height <= 0) continue;
        const float hidden = width * height / (seen.box.width * seen.box.height);
        alpha = std::min(alpha, engine::Lerp(1.0f, least, std::clamp((hidden - none) / (full - none), 0.0f, 1.0f)));
    }
    return alpha;
}

void KeepInSight(Vec3 feet, float width, float height, float before) {
    Eye eye;
    if (!Eye::Find(eye)) return;
    constexpr float farthest = 100;  // a boss's entrance is filmed far away from whoever will fight it
    const Vec3 seen = eye.See(feet);
    if (seen.z < eye.nearest || seen.z > farthest) return;
    const Vec2 at = eye.OnScreen(seen), size = Vec2(width, height) * (eye.focal / seen.z);
    AllInSight().push_back({{at.x - size.x / 2, at.y, size.x, size.y}, seen.z - before});
}

bool Eye::Find(Eye& eye) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || camera->isOrthographic) return false;
    const engine::Rect screen = engine::Screen::Area();
    eye.place = camera->Object()->Position();
    eye.toEye = glm::transpose(glm::mat3(glm::mat4_cast(camera->Object()->Rotation())));
    eye.focal = screen.height * camera->viewport.height / 2 / std::tan(glm::radians(camera->fieldOfView) / 2);
    eye.middle =
        Vec2(screen.width, screen.height) *
        Vec2(camera->viewport.x + camera->viewport.width / 2, camera->viewport.y + camera->viewport.height / 2);
    eye.nearest = camera->nearPlane;
    return true;
}

bool IsSeen(const engine::SceneObject& model, float tilt, View& view, Vec2 body) {
    const float size = model.WorldScale().y;
    if (size <= 0) return false;
    if (const float alpha = AlphaInWindow(model); alpha >= 0) {
        view = {.feet = Vec2(model.Position()), .scale = size, .yaw = YawOf(model), .alpha = alpha};
        return alpha > 0;
    }
    Eye eye;
    if (!Eye::Find(eye) || !eye.Sees(model.Position() + Vec3(0, size, 0), 2 * size)) return false;
    const Staging& staging = StagingOf(model);
    const Vec3 place = model.Position() + staging.aside;
    view = eye.ViewOf(place, YawOf(model) + staging.turn, tilt);
    view.alpha *= AlphaBefore(view.feet, body * (size * view.scale), eye.Depth(place));
    view.rim = staging.rim;
    view.light = LightOnActors();
    view.scale *= size;
    return true;
}

void DrawShadow(engine::PictureArea& area, const View& view, float radius) {
    const float flat = 0.25f + 0.6f * std::sin(glm::radians(view.pitch));
    const Vec2 half = glm::round(Vec2(radius, radius * flat) * (1.25f * view.scale));
    const Vec2 feet = glm::round(view.feet);
    const engine::Rect box{feet.x - half.x, feet.y - half.y, 3 * half.x, 2 * half.y};
    area.Keep(
        "shadow", box,
        [&](engine::PictureArea& inside) {
            // The light comes from the left, and none at all gets below the feet.
            inside.Glow(box.Center(), {box.width / 2, half.y}, {0.04f, 0.14f, 0.16f, 0.36f});
            inside.Glow(feet, half * 0.8f, {0.03f, 0.1f, 0.12f, 0.3f});
        },
        view.alpha);
}

Moment MomentOf(const engine::Animator* animator) {
    if (!animator) return {.time = TimeNow()};
    // Two who stand side by side don't breathe as one.
    const float own = static_cast<float>(reinterpret_cast<std::uintptr_t>(animator) / 64 % 37) * 0.3f;
    return {animator->StateHash(), animator->NormalizedTime(), TimeNow() + own, animator};
}

void DrawMoving(engine::PictureArea& area, const View& view, std::uint64_t who, const Moment& moment,
                const std::function<void(const Pen&, const Moment&)>& draw) {
    constexpr int crowd = 12;
    static std::uint64_t frame = 0;
    static int seen = 0, seenBefore = 0;
    if (const std::uint64_t now = engine::Clock::Get().FrameCount(); std::exchange(frame, now) != now)
        seenBefore = std::exchange(seen, 0);
    const auto draws = [&](engine::PictureArea& on, const View& from, const Moment& at) {
        Figure figure(from);
        draw(figure.Whole(), at);
        figure.Draw(on);
    };
    if (++seen,
        (std::max(seen, seenBefore) <= crowd && view.alpha >= 1) || view.tint.a > 0 || view.rim.a > 0 || moment.isMine)
        return draws(area, view, moment);

    constexpr float small = 95, breath = 2.4f;
    const bool isFar = view.scale < small;
    const float yawStep = isFar ? 45.0f : 24.0f, sizeStep = isFar ? 1.12f : 1.08f, steps = isFar ? 4.0f : 6.0f;
    // What is over stays so, what goes round comes back to the same.
    const float part = moment.progress < 1 ? moment.progress : 1 + std::fmod(moment.progress, 1.0f);
    const int yaw = engine::ToInt(std::round(std::fmod(view.yaw + 720, 360.0f) / yawStep)),
              size = engine::ToInt(std::round(std::log(view.scale) / std::log(sizeStep))),
              step = engine::ToInt(part * steps);
    View kept = view;
    kept.yaw = static_cast<float>(yaw) * yawStep;
    kept.scale = std::pow(sizeStep, static_cast<float>(size));
    kept.alpha = 1;
    kept.feet = {0, 0};
    const float progress = static_cast<float>(step) / steps;
    const int light = engine::ToInt(view.light.x * 99) * 10000 + engine::ToInt(view.light.y * 99) * 100 +
                      engine::ToInt(view.light.z * 99);
    std::string key = fmt::format("{} {} {} {} {} {}", who, moment.state, step, yaw, size, light);
    static std::unordered_map<std::string, engine::Rect> boxes;  // about the feet
    constexpr std::size_t most = 8000;
    if (boxes.size() > most) boxes.clear();
    auto known = boxes.find(key);
    // Nobody sees that each of a hundred waits for his turn; but all who turn at once would hold up the frame.
    LastPicture& last = LastPictureOf(moment.whose, who);
    const int madeAtOnce = isFar ? 6 : 18;
    const auto turns = static_cast<std::uint64_t>(std::max(seen, seenBefore) / madeAtOnce + 1);
    const auto at = [&](const engine::Rect& box) {
        return engine::Rect{std::round(view.feet.x) + box.x, std::round(view.feet.y) + box.y, box.width, box.height};
    };
    if ((frame + last.number) % turns != 0 && (known == boxes.end() || !area.IsKept(key, at(known->second))) &&
        area.IsKept(last.key, at(last.box)))
        return area.Keep(
            last.key, at(last.box), [](engine::PictureArea&) {}, view.alpha);
    const auto make = [&](const auto& use) {
        Figure figure(kept);
        draw(figure.Whole(), {moment.state, progress, progress * breath});
        return use(figure);
    };
    if (known == boxes.end())
        known = boxes
                    .emplace(key, make([](const Figure& figure) {
                                 const engine::Rect all = figure.Box();
                                 const Vec2 low = glm::floor(Vec2(all.x, all.y)),
                                            high = glm::ceil(Vec2(all.x + all.width, all.y + all.height));
                                 return engine::Rect{low.x, low.y, high.x - low.x, high.y - low.y};
                             }))
                    .first;
    last.box = known->second;
    kept.feet = glm::round(view.feet);
    area.Keep(
        key, at(last.box), [&](engine::PictureArea& inside) { make([&](Figure& figure) { figure.Draw(inside); }); },
        view.alpha);
    last.key = std::move(key);
}

float TimeNow() {
    return static_cast<float>(std::fmod(static_cast<double>(engine::Clock::Get().Now().nanos) * 1e-9, 1000.0));
}

}  // namespace looks
