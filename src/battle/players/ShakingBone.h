#pragma once

#include "battle/players/InertiaBone.h"

/// Swings around a fixed axis.
class ShakingBone : public InertiaBone {
public:
    void CopyController(const EquipmentController& ec) override;
    void InitController(engine::SceneObject*) override { CaptureRest(); }
    void UpdateController() override;
    void OnMade() { CaptureRest(); }
    FIELD(Axis, axis, Axis::x);

private:
    Quat localRotation = engine::NoRotation;
};
