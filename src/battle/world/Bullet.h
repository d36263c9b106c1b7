#pragma once

#include "battle/actors/ActorBase.h"

namespace Ostravins::Master {
struct BulletMasterData;
}

/// What was shot, or put somewhere to hit who comes near. When it has ended, it waits for the room to say so.
class Bullet : public ActorBase {
public:
    enum class State : int { Idle, Move, Dead, None };

    Bullet();
    ~Bullet() override;
    bool IsDead() const override;
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    void PreUpdateLogic() override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void LateUpdateLogic() override;
    void ReceivedDamage(DamageCommand cmd) override;
    void ReceiveDestroyCommand(std::uint8_t attribute) override;

    void Setup(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t level, std::uint32_t riseId,
               const Ostravins::Master::BulletMasterData& bulletParam, ActorBase& owenerActor, Vec3 initPosition,
               ActorBase* targetActor, float offsetAngleX, float offsetAngleY, bool isIgnoreCollision);
    void Shot();
    void SetTarget(::Ostravins::ActorType type, std::uint32_t actorId, Vec3 targetPos);
    void ShotPreview();
    PROPERTY(State, CurState, State::Idle)

private:
    engine::Ref<BattleSceneManager> bsm;
};
