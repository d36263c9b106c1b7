#pragma once

#include <cstdint>

#include "framework/CustomBehaviour.h"

class BattleSceneManager;

/// One sparkle of the SparklingEffectManager.
class SparklingEffectObject : public Tavro::CustomBehaviour {
public:
    static constexpr std::uint32_t EffectId = 10003;
    static constexpr std::uint32_t EndTrigger = 7;

    void Init(BattleSceneManager& hub) { bsm = &hub; }
    void StartEffect(engine::SceneObject* target, engine::Action startCallback, engine::Action endCallback,
                     bool delayFlag);

private:
    void Appear(engine::Vec3 position);
    engine::Vec3 StartPosition(engine::Vec3 target) const;

    engine::Ref<BattleSceneManager> bsm;
    std::uint32_t effectHandle = 0;
};
