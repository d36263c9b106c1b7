#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/players/InertiaBone.h"

/// Flutters behind its model, within what other bones leave it.
class FlutterBone : public InertiaBone {
public:
    enum class SolutionStrategy : int { And, Or, average };

    /// One limit, as a bone sees it.
    struct TargetData {
        engine::Ref<engine::SceneObject> target;
        std::string targetName, reserveTargetName;
        float weight = 1;
        bool bLimitationAxis = true;  // flattens one axis; else it limits the angles
        Axis limitationAxis = Axis::none;
        engine::Vec3 limitationEulerMin{-90, -90, -90}, limitationEulerMax{90, 90, 90}, baseAxis{0, 0, 0};

        /// `out` is the direction that is left. Whether anything was taken away.
        bool WorldMoveVector(engine::Vec3 delta, engine::Vec3& out);
        bool WorldMoveVector(engine::Quat rot, engine::Vec3 delta, engine::Vec3& out);
        void InitTarget(engine::SceneObject* root);
        static float CorrectAngle(float degrees);
    };

    void CopyController(const EquipmentController& ec) override;
    void InitController(engine::SceneObject* root) override;
    void UpdateController() override;
    void OnMade();
    FIELD(SolutionStrategy, solutionStrategy, SolutionStrategy::And);
    FIELD(std::vector<std::shared_ptr<TargetData>>, targets);  // shared with its copies

private:
    Vec3 WorldMoveVector(Vec3 delta) const;
    Vec3 Limit(Vec3 direction) const;

    FIELD(Vec3, scaleAxis, 0.2f, 1, 1);
    Vec3 boneAxis{0, 0, 0};
    Quat prevQt = engine::NoRotation;
};
