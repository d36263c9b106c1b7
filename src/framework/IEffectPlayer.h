#pragma once

#include <cstdint>

#include "engine/Callback.h"
#include "engine/Math.h"

namespace engine {
class SceneObject;
}

namespace Quon::FX {

class FxExpression;

/// The effect has ended, by itself or because it was stopped.
using FxComplete = engine::Callback<void()>;

/// What the application root steps and ends.
class IEffectPlayer {
public:
    virtual ~IEffectPlayer() = default;
    virtual void UpdateLogic() = 0;
    virtual void Destroy() = 0;
};

/// Where an effect stands. With a target, position and rotation are offsets from what is traced of it.
struct FxCoord {
    engine::Vec3 Position{0, 0, 0};
    engine::Quat Rotation = engine::NoRotation;
    engine::Vec3 Scale{1, 1, 1};
    bool TracePosition = false, TraceRotation = false;
    bool TraceOffset = false;  // the offset turns with the target
    engine::Ref<engine::SceneObject> TargetTrans;
};

/// The ways to ask for an effect. Each gives a handle, or 0 when the frame takes no more requests or knows no such
/// effect.
class FxPlays {
public:
    using Transform = engine::SceneObject;
    using Expression = const FxExpression*;  // may be none

    virtual std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, const FxCoord& coord, Expression expression,
                               FxComplete complete) = 0;

    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, engine::Vec3 position,
                       Expression expression = nullptr, FxComplete cb = nullptr) {
        return Play(reqNo, thisId, FxCoord{position}, expression, std::move(cb));
    }
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, engine::Vec3 position, engine::Quat rotation,
                       Expression expression = nullptr, FxComplete cb = nullptr) {
        return Play(reqNo, thisId, FxCoord{position, rotation}, expression, std::move(cb));
    }
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, engine::Vec3 position, engine::Quat rotation,
                       engine::Vec3 scale, Expression expression = nullptr, FxComplete cb = nullptr) {
        return Play(reqNo, thisId, FxCoord{position, rotation, scale}, expression, std::move(cb));
    }
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, Transform* transform, bool tracePosition,
                       bool traceRotation, bool traceOffset, Expression expression = nullptr, FxComplete cb = nullptr) {
        return Play(
            reqNo, thisId, transform, {0, 0, 0}, tracePosition, traceRotation, traceOffset, expression, std::move(cb));
    }
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, Transform* transform, engine::Vec3 position,
                       bool tracePosition, bool traceRotation, bool traceOffset, Expression expression = nullptr,
                       FxComplete cb = nullptr) {
        return Play(reqNo, thisId, transform, position, engine::NoRotation, tracePosition, traceRotation, traceOffset,
                    expression, std::move(cb));
    }
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, Transform* transform, engine::Vec3 position,
                       engine::Quat rotation, bool tracePosition, bool traceRotation, bool traceOffset,
                       Expression expression = nullptr, FxComplete cb = nullptr) {
        return Play(reqNo, thisId, transform, position, rotation, {1, 1, 1}, tracePosition, traceRotation, traceOffset,
                    expression, std::move(cb));
    }
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, Transform* transform, engine::Vec3 position,
                       engine::Quat rotation, engine::Vec3 scale, bool tracePosition, bool traceRotation,
                       bool traceOffset, Expression expression = nullptr, FxComplete cb = nullptr);

protected:
    ~FxPlays() = default;
};

}  // namespace Quon::FX
