#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

/// A value over time between keys with tangents. Without keys it is 0; outside its keys it keeps the last value.
class Curve {
public:
    struct Key { float time = 0, value = 0, inTangent = 0, outTangent = 0; };
    Curve() = default;
    explicit Curve(std::vector<Key> keys);
    /// Takes other keys, and no memory when it has had as many before.
    void SetKeys(std::span<const Key> given);
    static Curve Linear(float fromTime, float from, float toTime, float to);

    float Evaluate(float time) const;
    const std::vector<Key>& Keys() const { return keys; }
    float Length() const { return keys.empty() ? 0 : keys.back().time; }

private:
    std::vector<Key> keys;
};

}  // namespace engine
