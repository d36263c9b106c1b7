#pragma once

#include "battle/actors/ActorBase.h"

class PlayerAnimationController;
struct AvatarPartsContainer;

/// The guard at the base of a world: greets the player and removes enemies that come too near.
class GateOstravin : public ActorBase {
public:
    enum class State : int { Idle, Chase, Attack, Return };
    static constexpr float messageViewTime = 10;  // seconds
    static constexpr std::uint32_t AttackMotionId = 10;

    GateOstravin();
    ~GateOstravin() override;
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void SetUp(BattleSceneManager& hub);
    void SetupInitPos(Vec3 initPos, std::uint8_t areaId);

private:
    engine::Ref<BattleSceneManager> bsm;
};
