#pragma once

#include <cmath>

#include "engine/SceneObject.h"
#include "engine/Tween.h"

/// Shakes what is flat around that place, to which it returns. `snaps`: by whole units.
inline engine::Tween ShakeAnchored(engine::SceneObject* object, engine::Vec2 place, float strength, double duration,
                                   int vibrato, float randomness, bool snaps = false) {
    const auto move = [object, place, snaps](engine::Vec3 by) {
        if (snaps) by = {std::round(by.x), std::round(by.y), 0};
        object->SetAnchoredPosition(place + engine::Vec2(by.x, by.y));
    };
    return engine::Shake(object, engine::Bind(object, move), {strength, strength, 0}, duration, vibrato, randomness);
}
