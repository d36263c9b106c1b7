#pragma once

#include "framework/CustomBehaviour.h"

/// Moves nodes of a model after its animation: hair that sways, a head that looks.
class EquipmentController : public Tavro::CustomBehaviour {
public:
    /// Takes over the settings of one of its own class.
    virtual void CopyController(const EquipmentController& ec) { (void)ec; }
    /// Finds its nodes below the model's root, in the pose of rest.
    virtual void InitController(engine::SceneObject* root) { (void)root; }
    virtual void CopyAndInitController(const EquipmentController& ec, engine::SceneObject* root) {
        CopyController(ec), InitController(root);
    }
    virtual void UpdateController() {}
};
