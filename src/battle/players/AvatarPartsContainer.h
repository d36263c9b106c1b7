#pragma once

#include <cstdint>

#include "engine/Ref.h"
#include "gameplay_common/EquipmentType.h"

class NodeData;
namespace engine {
class SceneObject;
}

/// A finished model and what it carries.
struct AvatarPartsContainer {
    engine::Ref<::NodeData> NodeData;
    engine::Ref<engine::SceneObject> Body;  // the model's root
    std::uint32_t MotionType = 0;           // the type of the main weapon, 7 for two weapons, 0 without one
    Ostravins::WeaponType LeftWeaponType{};
    engine::Ref<engine::SceneObject> LeftWeapon;
    Ostravins::WeaponType RightWeaponType{};
    engine::Ref<engine::SceneObject> RightWeapon;
};
