#include "battle/enemies/Enemy.h"

#include "battle/enemies/EnemyRecords.h"
#include "engine/Unbuilt.h"

void Enemy::ZakoAISetup(bool) { engine::Unbuilt(); }
void Enemy::ZakoExtraAISetup(const Ostravins::Master::EnemyZakoAIParam&) { engine::Unbuilt(); }
void Enemy::ZakoAIProcess() { engine::Unbuilt(); }
void Enemy::ZakoAIAssaultProcess() { engine::Unbuilt(); }
void Enemy::ZakoAICounterProcess() { engine::Unbuilt(); }
void Enemy::ZakoAIMoveFunc(ActorBase*, bool (Enemy::*)(const ActorBase&)) { engine::Unbuilt(); }

bool Enemy::ZakoAIMoveCheckPlayer(const ActorBase&) {
    engine::Unbuilt();
    return false;
}

bool Enemy::ZakoAIMoveCheckDamaged(const ActorBase&) {
    engine::Unbuilt();
    return false;
}

void Enemy::ZakoAIAssaultAttack(ActorBase*) { engine::Unbuilt(); }
void Enemy::ZakoAIAttack(Vec3, std::int32_t) { engine::Unbuilt(); }
void Enemy::ZakoAIMove(Vec3) { engine::Unbuilt(); }
void Enemy::ZakoAIFirstAssault(ActorBase&) { engine::Unbuilt(); }
void Enemy::ZakoAILinkAttack(std::uint32_t, ::Ostravins::ActorType) { engine::Unbuilt(); }

bool Enemy::CheckAndEscape(bool) {
    engine::Unbuilt();
    return false;
}

bool Enemy::CheckAssaultRange(ActorBase*, ActorBase*&) {
    engine::Unbuilt();
    return false;
}

ActorBase* Enemy::ZakoAISearchPlayer() {
    engine::Unbuilt();
    return nullptr;
}

void Enemy::ZakoAIChangeAssault() { engine::Unbuilt(); }
void Enemy::ZakoAIChangeSearch() { engine::Unbuilt(); }

engine::Vec3 Enemy::GetZakoAIRandomMoveDir() {
    engine::Unbuilt();
    return {};
}

std::int32_t Enemy::GetRandomInterval(std::int32_t, std::int32_t) {
    engine::Unbuilt();
    return {};
}

bool Enemy::RiseSpecialAction() {
    engine::Unbuilt();
    return false;
}

void Enemy::SetForceTarget(ActorBase*, RoomFrame) { engine::Unbuilt(); }

ActorBase* Enemy::SetForceTarget(RoomFrame) {
    engine::Unbuilt();
    return nullptr;
}

ActorBase* Enemy::SetForceTargetForBoss(RoomFrame) {
    engine::Unbuilt();
    return nullptr;
}

bool Enemy::IsFinishTimeForceTarget() const {
    engine::Unbuilt();
    return false;
}

void Enemy::ResetForceTarget() { engine::Unbuilt(); }
void Enemy::ResetForceTargetForBoss() { engine::Unbuilt(); }
void Enemy::ResetForceTargetLimit(std::uint16_t) { engine::Unbuilt(); }
void Enemy::ResetExtraAIParam() { engine::Unbuilt(); }
void Enemy::ResetTarget() { engine::Unbuilt(); }

float Enemy::GetBaseShortRange() const {
    engine::Unbuilt();
    return {};
}

float Enemy::GetBaseMiddleRange() const {
    engine::Unbuilt();
    return {};
}

const Ostravins::Master::EnemyZakoExtraAIParam& Enemy::ExtraParam() const {
    engine::Unbuilt();
    static const Ostravins::Master::EnemyZakoExtraAIParam none;
    return none;
}
