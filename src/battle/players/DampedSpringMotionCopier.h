#pragma once

#include <limits>

#include "framework/CustomBehaviour.h"

/// Follows another node's place and turn as on a damped spring, with lag and overshoot.
class DampedSpringMotionCopier : public Tavro::CustomBehaviour {
    using Vec3 = engine::Vec3;
    using Quat = engine::Quat;

public:
    enum class eMotionCopyingType : int { INSTANT_REPOSITIONING, VIA_DAMPED_SPRING, NO_MOTION_COPYING };

    struct PositionalSpringTweaksAndState {
        enum class eFreezeType : int { DONT_FIX_INITIAL_RELATIVE_POSITION, IN_WORLD_FRAME, IN_SOURCE_LOCAL_FRAME };
        /// Of what is shown, along the source's own axes.
        struct ScalesAndLimits {
            static constexpr float most = std::numeric_limits<float>::max();
            Vec3 displacementScale{1, 1, 1}, maxDisplacement{most, most, most}, minDisplacement{-most, -most, -most};
        };
        engine::Ref<engine::SceneObject> sourceObject;
        eMotionCopyingType motionCopyingType = eMotionCopyingType::VIA_DAMPED_SPRING;
        float dampingCriticality = 1;
        Vec3 naturalFrequency{4, 4, 4};  // along the axes of the world
        bool applySpringInMovingReferenceFrame = true;
        eFreezeType fixRelativePositionAtStart = eFreezeType::IN_WORLD_FRAME;
        ScalesAndLimits scalesAndLimits;

        Vec3 frozenLocalOffset{0, 0, 0}, frozenWorldlOffset{0, 0, 0};
        Vec3 lastSourcePosition{0, 0, 0}, lastPosition{0, 0, 0}, springVelocity{0, 0, 0};
        Vec3 Target() const;
    };
    struct RotationalSpringTweaksAndState {
        engine::Ref<engine::SceneObject> sourceObject;
        eMotionCopyingType motionCopyingType = eMotionCopyingType::VIA_DAMPED_SPRING;
        float dampingCriticality = 1, naturalFrequency = 4;
        bool applySpringInMovingReferenceFrame = true, fixRelativeOrientationAtStart = true;

        Quat frozenLocalOffset = engine::NoRotation, lastSourceRotation = engine::NoRotation,
             lastRotation = engine::NoRotation;
        Vec3 springVelocity{0, 0, 0};
    };

    /// The next step puts it where it is to be.
    void Reset() { resetOnNextUpdate = true; }
    void ApplyPositionalSpring(float zDt);
    void ApplyRotationalSpring(float zDt);
    void OnStart();
    void OnStep();

    FIELD(PositionalSpringTweaksAndState, positionalSpring);
    FIELD(RotationalSpringTweaksAndState, rotationalSpring);

private:
    bool resetOnNextUpdate = false;
};
