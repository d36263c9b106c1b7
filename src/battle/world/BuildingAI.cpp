#include "battle/world/BuildingAI.h"

#include "battle/enemies/EnemyMisc.h"
#include "battle/enemies/Enemy.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/SpawnPoint.h"
#include "battle/world/SummonMonsterManager.h"
#include "masterdata/EnemyRows.h"

using Side = BattleBuildingBarrelAnimationAI::RotateSide;

namespace {

constexpr std::int32_t framesASecond = 300;

std::int32_t Frames(std::uint16_t milliseconds) { return milliseconds * framesASecond / 1000; }

engine::SceneObject* FindNamed(engine::SceneObject& object, const std::string& name) {
    if (object.Name() == name) return &object;
    for (std::size_t i = 0; i < object.ChildCount(); ++i)
        if (auto* found = FindNamed(*object.Child(i), name)) return found;
    return nullptr;
}

}  // namespace

BattleSceneManager& BattleBuildingAIBase::Hub() const { return building->Hub(); }

// --- attacks

void BattleBuildingAttackAI::Setup(const Ostravins::Master::BuildingTuningData& tuningData) {
    attackInterval = tuningData.Interval;
    prevAIRunFrame = Hub().ClientRoomFrame();
    searchRangeFar = tuningData.SearchRangeFar / 100.0;
    searchRangeNear = tuningData.SearchRangeNear / 100.0;
    SetNextCoolTime();
}

void BattleBuildingAttackAI::UpdateLogic() {
    const RoomFrame now = Hub().ClientRoomFrame();
    if (now - prevAIRunFrame <= attackInterval) return;
    prevAIRunFrame = now;
    if (searchRangeFar > 0 && !SearchEnemyInRange()) return SetNextCoolTime();
    attackCount -= attackInterval;
    if (attackCount <= 0) building->OnAction(true);
}

ActorBase* BattleBuildingAttackAI::TargetActor() const { return Hub().GetActor(targetType, targetId); }

void BattleBuildingAttackAI::SetTargetActor(const ActorBase* actor) {
    targetType = actor ? actor->ActorType() : Ostravins::ActorType::None;
    targetId = actor ? actor->ActorId() : 0;
}

std::optional<double> BattleBuildingAttackAI::DistanceInRing(const Enemy* enemy) const {
    if (!enemy || enemy->IsHidden()) return {};
    const engine::Vec3 way = enemy->Position() - building->Position();
    const double distance = engine::Dot(way, way);
    if (distance <= searchRangeNear * searchRangeNear || distance >= searchRangeFar * searchRangeFar) return {};
    return distance;
}

ActorBase* BattleBuildingAttackAI::SearchEnemy() {
    Enemy* nearest = nullptr;
    double least = 1'000'000;
    for (const auto& enemy : EnemyMisc::GetActiveEnemys(Hub()))
        if (const auto distance = DistanceInRing(enemy); distance && *distance < least)
            least = *distance, nearest = enemy;
    SetTargetActor(nearest);
    return nearest;
}

bool BattleBuildingAttackAI::SearchEnemyInRange() {
    for (const auto& enemy : EnemyMisc::GetActiveEnemys(Hub())) {
        if (!DistanceInRing(enemy)) continue;
        SetTargetActor(enemy);
        building->SetBarrelAttackAnimation(enemy->Position());
        return true;
    }
    SetTargetActor(nullptr);
    building->ResetBarrelAttackAnimation();
    return false;
}

void BattleBuildingAttackAI::OnFire(std::uint32_t bulletId) {
    // The shot appears where its target is: without one there is none.
    if (const ActorBase* target = TargetActor())
        Hub().BattleBuildingManager()->BuildingBulletManager().Shoot(
            bulletId, bulletId, *building, target->Position(), 0, building->IsControl());
}

// --- monsters

void BattleBuildingSpawnAI::Setup(const Ostravins::Master::BuildingTuningData& tuningData, std::uint32_t level) {
    initSpawnInterval = Frames(tuningData.InitInterval);
    normalSpawnInterval = Frames(tuningData.Interval);
    curState = initSpawnInterval >= 1 ? SpawnState::InitSpawn : SpawnState::NormalSpan;
    summonMax = tuningData.SummonLimit;
    summonMonsterId = tuningData.SummonMonsterId;
    summonMonsterLevel = level;
}

void BattleBuildingSpawnAI::UpdateLogic() {
    if (curSummonNum < summonMax && Hub().ClientRoomFrame() - prevSpawnTime > curSpawnInterval)
        building->OnAction(true);
}

void BattleBuildingSpawnAI::SetNextCoolTime() {
    curSpawnInterval = curState == SpawnState::InitSpawn ? initSpawnInterval : normalSpawnInterval;
}

void BattleBuildingSpawnAI::OnSummon() {
    Hub().SummonMonsterManager()->RegistSpawnCommand(
        summonMonsterId, summonMonsterLevel, *building,
        spawnPositions ? spawnPositions->GetSpawnPosition() : building->Position());
    prevSpawnTime = Hub().ClientRoomFrame();
    ++curSummonNum;
    if (++spawnedNum >= summonMax) curState = SpawnState::NormalSpan;
}

// --- revenge

void BattleBuildingRevengeAI::Setup(const Ostravins::Master::BuildingTuningData& tuningData) {
    interval = Frames(tuningData.Interval);
}

void BattleBuildingRevengeAI::UpdateLogic() {
    if (isWatching && isDamaged && Hub().ClientRoomFrame() >= canAttackStartTime) building->OnAction(true);
    isDamaged = false;
}

void BattleBuildingRevengeAI::SetNextCoolTime() { canAttackStartTime = Hub().ClientRoomFrame() + interval; }

// --- the part that turns

void BattleBuildingBarrelAnimationAI::Setup(const Ostravins::Master::BuildingAnimation& row,
                                            const std::string& rootName, const std::vector<std::int16_t>& range,
                                            engine::SceneObject& model) {
    rotateRoot = FindNamed(model, rootName);
    // Nothing turns in no time.
    if (!rotateRoot || row.RotateTime == 0 || range.size() < 3) {
        rotateRoot = nullptr;
        return;
    }
    rotateTime = row.RotateTime;
    rotateInterWait = row.RotateWait;
    rotateAxis = Vec3(range[0], range[1], range[2]) / static_cast<float>(rotateTime);
    const Vec3 most{range[0], range[1], range[2]};
    limitL = rotateRoot->LocalRotation() * engine::FromEuler(most);
    limitR = rotateRoot->LocalRotation() * engine::FromEuler(-most);
}

void BattleBuildingBarrelAnimationAI::StartAnimation() {
    isStart = true;
    rotateCnt = rotateTime / 2;
    rotateInterCnt = rotateInterWait / 2;
}

void BattleBuildingBarrelAnimationAI::UpdateLogic() {
    if (isInAttack || !rotateRoot || !isStart) return;
    if (rotateInterCnt >= 1) {
        --rotateInterCnt;
        return;
    }
    rotateRoot->SetLocalRotation(
        rotateRoot->LocalRotation() * engine::FromEuler(rotateAxis * static_cast<float>(rotateDir)));
    if (--rotateCnt > 0) return;
    rotateCnt = rotateTime;
    rotateInterCnt = rotateInterWait;
    rotateDir = -rotateDir;
}

std::int32_t BattleBuildingBarrelAnimationAI::CheckLineSide(Vec3 pos, Vec3 lineStart, Vec3 lineEnd) {
    const auto whole = [](float value) { return std::int64_t{engine::ToInt(value)}; };
    const std::int64_t side =
        (whole(pos.z) - whole(lineStart.z)) * whole(lineEnd.x) +
        whole(pos.x) * (whole(lineStart.z) - whole(lineEnd.z)) + (whole(lineEnd.z) - whole(pos.z)) * whole(lineStart.x);
    return side > 0 ? 1 : side < 0 ? -1 : 0;
}

void BattleBuildingBarrelAnimationAI::Aim(Vec3 target) {
    const Vec3 own = building->Position(), right = engine::Rotate(building->Object()->Rotation(), engine::Right);
    const auto back = building->Object()->Rotation() * engine::AngleAxis(180, engine::Up);
    SetAttackAngle(static_cast<Side>(CheckLineSide(
        target, own + engine::Rotate(building->Object()->Rotation(), right), own + engine::Rotate(back, right))));
}

void BattleBuildingBarrelAnimationAI::SetAttackAngle(Side inSide) {
    if (rotateRoot) {
        if (inSide == Side::L) rotateRoot->SetLocalRotation(limitL);
        else if (inSide == Side::R) rotateRoot->SetLocalRotation(limitR);
        else if (inSide == Side::C) rotateRoot->SetLocalRotation(engine::NoRotation);
    }
    attackDir = inSide;
    isInAttack = true;
}

void BattleBuildingBarrelAnimationAI::ResetAttackAngle() {
    isInAttack = false;
    if (attackDir == Side::C) {
        rotateCnt = rotateTime / 2;
        rotateInterCnt = rotateInterWait / 2;
    } else if (attackDir != Side::None) {
        rotateCnt = rotateTime;
        rotateInterCnt = rotateInterWait;
        rotateDir = attackDir == Side::R ? 1 : -1;
    }
    attackDir = Side::None;
}
