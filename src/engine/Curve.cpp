/*
 * Keeps keys in order of time and blends smoothly between neighbours. The constructor and SetKeys
 * both sort, and the binary search in Evaluate relies on that.
 */
#include "engine/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Keys with equal times keep their given order, which decides the value after a jump.
void Sort(std::vector<Curve::Key>& keys) {
    const auto isEarlier = [](const Curve::Key& a, const Curve::Key& b) { return a.time < b.time; };
    // Sorting takes memory, and nearly all come sorted.
    if (!std::is_sorted(keys.begin(), keys.end(), isEarlier)) std::stable_sort(keys.begin(), keys.end(), isEarlier);
}

}  // namespace

Curve::Curve(std::vector<Key> given) : keys(std::move(given)) { Sort(keys); }

void Curve::SetKeys(std::span<const Key> given) {
    keys.assign(given.begin(), given.end());
    Sort(keys);
}

Curve Curve::Linear(float fromTime, float from, float toTime, float to) {
    // From 0 at time 0 to 10 at time 2 the slope is 5. Without time between the ends it is 0, not
    // a division by zero.
    const float slope = toTime > fromTime ? (to - from) / (toTime - fromTime) : 0;
    return Curve({{fromTime, from, slope, slope}, {toTime, to, slope, slope}});
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    // Finds the first key strictly later, so of several keys at this very time the last one
    // counts, and the span below is never 0.
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const Key &a = next[-1], &b = *next;
    // An infinite tangent holds the value up to the next key.
    if (!std::isfinite(a.outTangent) || !std::isfinite(b.inTangent)) return a.value;
    // Cubic Hermite blending. Tangents are per unit of time, hence the factor span. Halfway
    // between 0 and 1 with flat tangents it gives 0.75 - 0.25 = 0.5.
    const float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.inTangent;
}

}  // namespace engine
