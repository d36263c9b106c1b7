#include "battle/enemies/species/Enemy104003000.h"

REGISTER_COMPONENT(Enemy104003000)

void Enemy104003000::OnEventStart() {
    umbushTrigger->Setup(enemy, engine::Bind(this, &Enemy104003000::OnHit), nullptr, nullptr, 0);
    umbushTrigger->SetCollisionSize(enemy->SearchDestination(), 0);
    umbushTrigger->Activate();
    isHidden = true;
    enemy->SetIsIgnorePull(true);
}

bool Enemy104003000::OnEnterMainStateHidden() {
    enemy->SetAIBlocking(true);
    return true;
}

bool Enemy104003000::OnExitMainStateHidden() {
    enemy->SetAIBlocking(false);
    return true;
}

void Enemy104003000::OnHit(const AttackHitTrigger&, ActorBase&, Vec3) { RaiseAppear(); }

void Enemy104003000::OnEventDamage(std::int32_t damage, std::int32_t, bool isHeal) {
    if (damage < 0 && !isHeal) RaiseAppear();
}

void Enemy104003000::RaiseAppear() {
    constexpr std::int32_t ambush = 3;
    if (!isHidden) return;
    enemy->SetActionId(ambush);
    Appear();
}

void Enemy104003000::Appear() {
    enemy->SetNextState(Enemy::State::Attack, true);
    umbushTrigger->Deactivate();
    isHidden = false;
    enemy->SetIsIgnorePull(false);
}
