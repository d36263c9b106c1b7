#pragma once

#include <span>

#include "looks/Figure.h"

namespace looks {

/// What a camera sees, ready to be asked for thousands of points.
struct Eye {
    Vec3 place{0, 0, 0};
    glm::mat3 toEye{1};  // right, up and away from it
    float focal = 1000;  // pixels that a metre takes at a metre's distance
    Vec2 middle{0, 0};   // of its picture
    float nearest = 0.3f;

    /// Of the camera that shows the world; false without one, or when it sees no depth.
    static bool Find(Eye& eye);

    /// As if all that it sees were turned by that many degrees about the place.
    void Turn(float degrees, Vec3 about);
    Vec3 See(Vec3 world) const { return toEye * (world - place); }
    Vec2 OnScreen(Vec3 seen) const { return middle + Vec2(seen) * (focal / seen.z); }
    float Depth(Vec3 world) const { return See(world).z; }
    bool Sees(Vec3 world, float radius) const;
    /// Where the ground ends on the screen.
    float Horizon() const;
    Vec3 Forward() const { return {toEye[0][2], toEye[1][2], toEye[2][2]}; }
    /// How a figure that stands there looks from here, turned that way. `tilt` is how much it is seen from above: 1 as
    /// it is, less for people, so that their faces show.
    View ViewOf(Vec3 feet, float yaw, float tilt = 1) const;
    /// As much of a flat piece as lies before it.
    void Face(engine::PictureArea& area, std::span<const Vec3> corners, engine::Tone tone) const;
    void Face(engine::PictureArea& area, std::initializer_list<Vec3> corners, engine::Tone tone) const {
        Face(area, std::span(corners.begin(), corners.size()), tone);
    }
    /// How a small circle on the ground looks: an oval, with the pixels that a metre takes there. Of one that is too
    /// near for that the scale is 0.
    struct Oval {
        Vec2 middle{0, 0}, radii{0, 0};
        float scale = 0;
    };
    Oval SpotOnScreen(Vec3 middle, float radius) const;
    /// An oval on the ground.
    void Spot(engine::PictureArea& area, Vec3 middle, Vec2 radii, engine::Tone tone) const;
};

}  // namespace looks
