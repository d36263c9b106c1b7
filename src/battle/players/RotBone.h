#pragma once

#include <string>

#include "battle/players/InertiaBone.h"

/// Turns towards where the model's movement pulls it, as another bone sees it: by default its parent.
class RotBone : public InertiaBone {
public:
    void InitController(engine::SceneObject* root) override;
    void UpdateController() override;
    void OnMade();
    void OnStart();
    engine::SceneObject* TargetBone() const { return targetBone; }
    FIELD(std::string, targetBoneName);

private:
    Vec3 WorldMoveVector(Vec3 delta) const;

    FIELD(Axis, limitationAxis, Axis::none);
    FIELD(Vec3, scaleAxis, 0.2f, 1, 1);
    engine::Ref<engine::SceneObject> targetBone;
    Vec3 boneAxis{0, 0, 0};
    Quat prevQt = engine::NoRotation;
};

/// The same by one angle about an axis.
class RotationBone : public InertiaBone {
public:
    void InitController(engine::SceneObject*) override { OnStart(); }
    void UpdateController() override;
    void OnStart();

private:
    FIELD(Axis, limitationAxis, Axis::none);
    FIELD(Vec3, boneAxis, 0, -1, 0);
    FIELD(Vec3, scaleAxis, 0.2f, 1, 1);
    engine::Ref<engine::SceneObject> limitationBone;
    float prevAngle = 0;
    Vec3 prevAxis{0, 1, 0};
};
