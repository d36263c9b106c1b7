#pragma once

#include "battle/players/ControllerHelper.h"
#include "battle/players/EquipmentController.h"

/// A node of some equipment that looks at nodes of whoever wears it: one look after the other, each about its own axis.
class WatchesConstraint : public EquipmentController {
public:
    void CopyController(const EquipmentController& ec) override;
    void InitController(engine::SceneObject* root) override;
    void UpdateController() override;
    virtual void OnMade() final;
    FIELD(std::vector<ControllerHelper::LookData>, looks);

private:
    engine::Quat initLocalRotation = engine::NoRotation;
};

/// The same with a single look.
class LookConstraint : public WatchesConstraint {
public:
    LookConstraint() { looks.resize(1); }
};
