#pragma once

#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Math.h"
#include "engine/Ref.h"

/// What the battle asks of its cameras.
class BattleCameraManager : public engine::Referable {
public:
    /// Demo shakes the staged camera, Game the one that follows the player, Clear none.
    virtual void ShakeCamera(float duration, const engine::Vec3& shakeVec,
                             OstravinsBattleUtil::CameraType cameraType) = 0;
};
