#include "battle/enemies/Enemy.h"

#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager_WorldEnemyInfo.h"
#include "battle/enemies/EnemyRecords.h"
#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/EnemyRootPrefab.prefab", Enemy)

Enemy::Enemy()
    : master(engine::MakeOwn<Enemy_MasterData>()),
      hate(engine::MakeOwn<Enemy_Hate>()),
      zako(engine::MakeOwn<Enemy_ZakoAI>()) {}
Enemy::~Enemy() = default;

void Enemy::Init(::Ostravins::ActorType actorType, ::BattleSceneManager& bsm) {
    engine::Unbuilt();
    ActorBase::Init(actorType, bsm);
}

bool Enemy::Setup(::BattleSceneManager&, std::uint32_t, std::uint32_t, std::uint32_t, Vec3, engine::Quat, Vec3,
                  std::int32_t, std::uint8_t, bool, bool, WorldEnemyInfo*, std::uint32_t, std::uint32_t, bool) {
    engine::Unbuilt();
    return false;
}

void Enemy::Clear() {
    engine::Unbuilt();
    ActorBase::Clear();
}

void Enemy::SetOutsideMode(bool) { engine::Unbuilt(); }
void Enemy::UpdateStrength(std::uint32_t) { engine::Unbuilt(); }
void Enemy::SetWeakPattern() { engine::Unbuilt(); }

void Enemy::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorBase::UpdateLogic(battleFrame);
}

void Enemy::LateUpdateLogic() {
    engine::Unbuilt();
    ActorBase::LateUpdateLogic();
}

void Enemy::FixedUpdateLogic() {
    engine::Unbuilt();
    ActorBase::FixedUpdateLogic();
}

void Enemy::OnSyncFromRelay(std::int32_t) { engine::Unbuilt(); }

bool Enemy::IsModelVisible() const {
    engine::Unbuilt();
    return false;
}

bool Enemy::IsThereOwner() const {
    engine::Unbuilt();
    return false;
}

bool Enemy::IsAIHosting() const {
    engine::Unbuilt();
    return false;
}

bool Enemy::CheckHost(const ::BattleSceneManager&) const {
    engine::Unbuilt();
    return false;
}

bool Enemy::IsActionTimeCompleted() const {
    engine::Unbuilt();
    return false;
}

const Ostravins::Master::EnemyList& Enemy::MasterEnemyParam() const {
    engine::Unbuilt();
    static const Ostravins::Master::EnemyList none;
    return none;
}

float Enemy::GetBaseMoveSpeed() const {
    engine::Unbuilt();
    return {};
}

float Enemy::GetBaseHeight() const {
    engine::Unbuilt();
    return {};
}

float Enemy::GetBaseRadius() const {
    engine::Unbuilt();
    return {};
}

float Enemy::GetBaseDefenseHitSize() const {
    engine::Unbuilt();
    return {};
}

std::int32_t Enemy::GetBaseWeight() const {
    engine::Unbuilt();
    return {};
}

std::int32_t Enemy::GetBlowWeight() const {
    engine::Unbuilt();
    return {};
}

std::string Enemy::GetTimeLineName() const {
    engine::Unbuilt();
    return {};
}

std::uint32_t Enemy::MoveSoundReqNo() const {
    engine::Unbuilt();
    return {};
}

std::uint32_t Enemy::AreaEnterEffectReqNo() const {
    engine::Unbuilt();
    return {};
}

std::uint32_t Enemy::AreaEnterSoundReqNo() const {
    engine::Unbuilt();
    return {};
}

std::uint32_t Enemy::AreaExitEffectReqNo() const {
    engine::Unbuilt();
    return {};
}

std::uint32_t Enemy::AreaExitSoundReqNo() const {
    engine::Unbuilt();
    return {};
}

std::uint8_t Enemy::MoveCameraShake() const {
    engine::Unbuilt();
    return {};
}

std::uint8_t Enemy::AreaEnterCameraShake() const {
    engine::Unbuilt();
    return {};
}

std::uint8_t Enemy::AreaExitCameraShake() const {
    engine::Unbuilt();
    return {};
}

void Enemy::SetPathPositions(std::vector<Vec3>) { engine::Unbuilt(); }
void Enemy::SetAIRequest() { engine::Unbuilt(); }

bool Enemy::IsInActionListIndex(std::int32_t) const {
    engine::Unbuilt();
    return false;
}

bool Enemy::GetActionListByIndex(std::int32_t, std::uint32_t&) const {
    engine::Unbuilt();
    return false;
}

void Enemy::SetBuffBreakOperation(const Ostravins::AIShared::BreakOperationClass&) { engine::Unbuilt(); }
void Enemy::ResetBuffBreakOperation() { engine::Unbuilt(); }
