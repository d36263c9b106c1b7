#pragma once

#include <cstdint>

#include "engine/Math.h"

namespace engine {

class SceneObject;
struct Shown;

/// How windows and lists come up: they rise, and the entries of a list one after another. Only the picture knows of it:
/// all can be pressed where it will stand from the first moment, and nobody waits. Asked for each flat thing in the
/// order of drawing.
class Rising {
public:
    /// Whoever takes a single picture sees all in its place.
    explicit Rising(bool isFollowed);
    /// Where it is drawn just now, if it belongs to what still rises.
    void Move(Shown& item);

private:
    struct Part {
        const SceneObject* object = nullptr;  // none: all stands
        float way = 0, alpha = 1;
        void Take(Shown& item);
    };
    /// `late` is how much later than the first of its kind it begins, from 0 to 1.
    Part Come(const Shown& item, const SceneObject& kind, float late, float way) const;

    const std::uint64_t frame;
    const double now;
    const bool isFollowed;
    const SceneObject* entries = nullptr;
    Rect view;  // of the list that they belong to
    Part window, entry;
};

}  // namespace engine
