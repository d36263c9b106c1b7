#pragma once

#include <list>

#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

/// Shakes its object, after whatever else places it in the frame.
class CameraShaker : public Tavro::CustomBehaviour {
public:
    /// With `keepStartPosition` it shakes about where the object stands now, and ends there; without it, about wherever
    /// the object is put each frame.
    void ShakePosition(float duration, engine::Vec3 shakeStrength, int vibrato, float random, bool keepStartPosition);
    /// Ends the last shake where it stands.
    void ForceStop();
    bool IsShaking() const { return !shakes.empty(); }
    void AddStartPosition(engine::Vec3 startPosition, engine::Vec3 shakeVec);
    void AddUpdatePositon(engine::Vec3 shakeVec);
    void OnLateFrame();

private:
    struct Shake {
        engine::Vec3 startPosition, offset;
        bool keepStartPosition;
        engine::TweenHandle tween;
    };
    std::list<Shake> shakes;  // whose places the tweens write to
    engine::TweenHandle last;
};
