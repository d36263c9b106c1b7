#pragma once

#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/world/AttackHitTrigger.h"

/// Lies in ambush: it stays hidden until somebody comes near.
class Enemy104003000 : public EnemyCoprocessor {
public:
    void OnEventStart() override;
    void OnEventDamage(std::int32_t damage, std::int32_t remainHp, bool isHeal) override;
    bool OnEnterMainStateHidden() override;
    bool OnExitMainStateHidden() override;
    void OnHit(const AttackHitTrigger& hitInfo, ActorBase& defenseActor, Vec3 hitPosition);
    void RaiseAppear();

private:
    void Appear();
    PART(AttackHitTrigger, umbushTrigger);
    bool isHidden = false;
};
