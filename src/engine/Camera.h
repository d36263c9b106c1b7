#pragma once

#include "engine/Fields.h"
#include "engine/Math.h"

namespace engine {

/// Projects for real; screen points are pixels from the lower left, with the distance as z.
class Camera : public Component {
public:
    FIELD(float, nearPlane, 0.3f);
    FIELD(float, farPlane, 1000);
    FIELD(float, fieldOfView, 60);  // vertical, in degrees
    FIELD(bool, isOrthographic, false);
    FIELD(float, orthographicSize, 5);  // half its height
    FIELD(float, depth, 0);
    Rect viewport{0, 0, 1, 1};  // of the screen, 0 to 1
    enum class ClearFlags { Skybox, SolidColor };
    ClearFlags clearFlags = ClearFlags::Skybox;  // kept for who asks; places bring their own sky
    Color background = Black;
    std::uint32_t layers = ~0u;

    /// The first active camera named "MainCamera", else the first active one.
    static Camera* Main();
    Vec3 WorldToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Vec3 WorldToViewport(Vec3 world) const;
    /// From the camera through a point of the screen.
    void ScreenRay(Vec2 screen, Vec3& origin, Vec3& direction) const;
    float Aspect() const;
    void OnEnabled();
    void OnDisabled();
};

}  // namespace engine
