// What an area looks like: ways on its ground, and walls that look as solid as they are, with a passage at each exit.

#include <algorithm>
#include <cmath>
#include <vector>

#include "battle/world/MapArea.h"
#include "engine/Dressing.h"
#include "looks/Scene.h"
#include "looks/Standing.h"

using engine::Vec3;

// Nothing is drawn when no eye is found. Ways and walls share one scene, so both match the look of
// the area's object.
void MapArea::OnGround(engine::PictureArea& area) {
    looks::Eye eye;
    if (!looks::Eye::Find(eye)) return;
    const looks::Scene& scene = looks::SceneOf(engine::LookOf(*Object()));
    const Vec3 middle = Object()->Position();
    std::vector<std::vector<Vec3>> ways;
    // A way is four points relative to the middle, pushed aside by 6% of its length, first to one
    // side and then to the other, which gives a slight S. For a way of (0, 0, 10) they are (0, 0,
    // 0), (0.6, 0, 3.3), (-0.6, 0, 6.7) and (0, 0, 10).
    const auto lead = [&](Vec3 to) {
        const Vec3 way = to - middle, aside(way.z * 0.06f, 0, -way.x * 0.06f);
        ways.push_back({Vec3(0), way * 0.33f + aside, way * 0.67f - aside, way});
    };
    if (basePoint && scene.ways.empty()) lead(basePoint->Object()->Position());
    for (const auto& exit : areaChangePoints)
        if (exit && exit->ToAreaId() != 0) lead(exit->Object()->Position());
    looks::DrawWays(area, eye, ways, middle, scene.way);
    // A wall with an appearance of its own is left out here, or it would show twice.
    for (const auto& wall : walls)
        if (wall && scene.edge && !wall->Object()->Get<engine::Appearance>()) DrawWall(area, eye, scene, *wall);
}

void MapArea::DrawWall(engine::PictureArea& area, const looks::Eye& eye, const looks::Scene& scene,
                       const engine::BoxCollider& wall) const {
    // What stands between the player and whoever watches him lets the fight shine through.
    constexpr float step = 1.5f, leastDepth = 9.9f, nearest = 2.5f, clear = 0.4f;
    constexpr float farthest = 14;  // what stands beyond a wall reaches no further from it
    const bool runsAlongX = wall.size.x > wall.size.z;
    const Vec3 middle = wall.Object()->Position(), along = runsAlongX ? engine::Right : engine::Forward;
    const Vec3 outward = engine::Normalize(middle - Object()->Position());
    // The dot product picks the longer side: a size of (2, 3, 12) gives a half of 6.
    const float half = engine::Dot(wall.size, along) / 2;
    const auto stand = [&](const looks::Thing* thing, Vec3 place, float yaw, float size) {
        const float depth = eye.Depth(place);
        const bool isBefore = depth < leastDepth;
        // Nearer than 2.5 nothing is drawn. From there to 9.9 only the edge is, faintly; what
        // grows beyond it would hide the fight.
        if (depth < nearest || (isBefore && thing != scene.edge) || !eye.Sees(place, 3 * size)) return;
        // Copies what it captures, since the locals of this call may be gone when the drawing
        // runs.
        area.AtDepth(depth, [=](engine::PictureArea& all) {
            looks::View view = eye.ViewOf(place, yaw);
            view.scale *= size;
            const float wide = step * view.scale;
            view.alpha = isBefore ? clear : looks::AlphaBefore(view.feet, {wide, wide}, depth);
            looks::DrawThing(all, *thing, engine::Clear, view, looks::TimeNow(), !isBefore);
        });
    };
    int count = 0;
    // A half of 6 gives nine places, from -6 to 6. The count goes on over skipped places too, so
    // an exit doesn't change what stands elsewhere.
    for (float at = -half; at <= half; at += step, ++count) {
        const Vec3 place = middle + along * at;
        // A scattered number from 0 to below 1 that depends only on the count and the wall, so
        // nothing jumps between frames.
        const float chance =
            std::abs(std::fmod(std::sin(static_cast<float>(count) * 12.9898f + middle.x + middle.z) * 43758.5f, 1.0f));
        if (!eye.Sees(place, farthest) || IsOpenAt(place)) continue;
        stand(scene.edge, place, (runsAlongX ? 0.0f : 90.0f), 1);
        // Every second place gets something beyond, in turn: with three things, counts 0, 2, 4 and
        // 6 take things 0, 1, 2 and 0.
        if (count % 2 == 0 && !scene.beyond.empty())
            stand(scene.beyond[static_cast<std::size_t>(count / 2) % scene.beyond.size()],
                  place + outward * (2.5f + 5 * chance) + along * chance, 360 * chance, 1.1f + 0.7f * chance);
    }
}

/// Between the pillars of a passage, which hedges flank.
bool MapArea::IsOpenAt(Vec3 place) const {
    constexpr float deep = 4.5f, half = 2.6f;
    return std::ranges::any_of(areaChangePoints, [&](const engine::Ref<AreaChangePoint>& exit) {
        if (!exit || exit->ToAreaId() == 0) return false;
        // The larger offset from the area's centre tells which way the passage runs. An exit at
        // (20, 0, 3) runs along x: places less than 4.5 from it in x and less than 2.6 in z are
        // open.
        const Vec3 out = glm::abs(CalcLocalPosition(exit->Object()->Position())),
                   way = glm::abs(place - exit->Object()->Position());
        return out.x > out.z ? way.x < deep && way.z < half : way.z < deep && way.x < half;
    });
}
