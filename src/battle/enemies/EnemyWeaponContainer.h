#pragma once

#include "framework/CustomBehaviour.h"

/// The weapons on an enemy's model, which its actions show and hide.
class EnemyWeaponContainer : public Tavro::CustomBehaviour {
public:
    /// -1: all of them.
    void ChangeEnable(bool isEnable, std::int32_t index);

private:
    PARTS(engine::SceneObject, weapons);
};
