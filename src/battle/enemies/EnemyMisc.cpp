#include "battle/enemies/EnemyMisc.h"

#include "battle/enemies/Enemy.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuilding.h"
#include "engine/Unbuilt.h"

std::string EnemyMisc::MoveCell::DebugString() const {
    engine::Unbuilt();
    return {};
}

const EnemyMisc::Actors<Enemy>& EnemyMisc::GetActiveEnemys(const BattleSceneManager&) {
    engine::Unbuilt();
    static const EnemyMisc::Actors<Enemy> none;
    return none;
}

EnemyMisc::Actors<Enemy> EnemyMisc::GetActiveEnemys(const BattleSceneManager&, std::uint8_t) {
    engine::Unbuilt();
    return {};
}

EnemyMisc::Actors<Enemy> EnemyMisc::GetActiveEnemys(const BattleSceneManager&, std::uint8_t, Vec3, float, float) {
    engine::Unbuilt();
    return {};
}

const EnemyMisc::Actors<Player>& EnemyMisc::GetActivePlayers(const BattleSceneManager&) {
    engine::Unbuilt();
    static const EnemyMisc::Actors<Player> none;
    return none;
}

EnemyMisc::Actors<Player> EnemyMisc::GetActivePlayers(const BattleSceneManager&, std::uint8_t, Vec3, float, float) {
    engine::Unbuilt();
    return {};
}

const EnemyMisc::Actors<BattleBuilding>& EnemyMisc::GetActiveBattleBuildings(const BattleSceneManager&) {
    engine::Unbuilt();
    static const EnemyMisc::Actors<BattleBuilding> none;
    return none;
}

EnemyMisc::Actors<BattleBuilding> EnemyMisc::GetActiveBattleBuildings(const BattleSceneManager&, std::uint8_t, Vec3,
                                                                      float, float) {
    engine::Unbuilt();
    return {};
}

Player* EnemyMisc::GetRandomPlayer(const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetRandomPlayer(const BattleSceneManager&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetRandomPlayer(const BattleSceneManager&, std::uint8_t, Vec3, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetHatePlayer(const Enemy&, const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetHatePlayer(const BattleSceneManager&, const Enemy&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetHatePlayer(const BattleSceneManager&, const Enemy&, std::uint8_t, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetPositioningNearestPlayer(const Enemy&, const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetPositioningNearestPlayer(const BattleSceneManager&, const Enemy&, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetPositioningFarestPlayer(const Enemy&, const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetPositioningFarestPlayer(const BattleSceneManager&, const Enemy&, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetLowHealthPointPlayer(const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetLowHealthPointPlayer(const BattleSceneManager&, const Enemy&, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetLowHealthRatioPlayer(const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetLowHealthRatioPlayer(const BattleSceneManager&, const Enemy&, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetHighHealthPointPlayer(const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetHighHealthPointPlayer(const BattleSceneManager&, const Enemy&, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetHighHealthRatioPlayer(const Actors<Player>&, bool) {
    engine::Unbuilt();
    return nullptr;
}

Player* EnemyMisc::GetHighHealthRatioPlayer(const BattleSceneManager&, const Enemy&, float, float, bool) {
    engine::Unbuilt();
    return nullptr;
}

BattleBuilding* EnemyMisc::GetRandomBattleBuilding(const Actors<BattleBuilding>&) {
    engine::Unbuilt();
    return nullptr;
}

BattleBuilding* EnemyMisc::GetRandomBattleBuilding(const BattleSceneManager&) {
    engine::Unbuilt();
    return nullptr;
}

BattleBuilding* EnemyMisc::GetRandomBattleBuilding(const BattleSceneManager&, std::uint8_t, Vec3, float, float) {
    engine::Unbuilt();
    return nullptr;
}

BattleBuilding* EnemyMisc::GetHateBattleBuilding(const Enemy&, const Actors<BattleBuilding>&) {
    engine::Unbuilt();
    return nullptr;
}

BattleBuilding* EnemyMisc::GetHateBattleBuilding(const BattleSceneManager&, const Enemy&) {
    engine::Unbuilt();
    return nullptr;
}

BattleBuilding* EnemyMisc::GetHateBattleBuilding(const BattleSceneManager&, const Enemy&, std::uint8_t, float, float) {
    engine::Unbuilt();
    return nullptr;
}

ActorBase* EnemyMisc::GetStandardHateActor(const BattleSceneManager&, const Enemy&, std::uint8_t, float, float) {
    engine::Unbuilt();
    return nullptr;
}

bool EnemyMisc::ActorHealthPointComparison(const BattleSceneManager&, ActorType, std::uint32_t, CompOperation,
                                           std::int32_t) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::ActorHealthRatioComparison(const BattleSceneManager&, ActorType, std::uint32_t, CompOperation,
                                           std::int32_t) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::ActorBaseParamComparison(const BattleSceneManager&, ActorType, std::uint32_t, Ostravins::ParamType,
                                         CompOperation, std::int32_t) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::ActorElementalAttackParamComparison(const BattleSceneManager&, ActorType, std::uint32_t,
                                                    Ostravins::ElementalType, CompOperation, std::int32_t) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::ActorElementalDefenseParamComparison(const BattleSceneManager&, ActorType, std::uint32_t,
                                                     Ostravins::ElementalType, CompOperation, std::int32_t) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::ActorStatusAilmentComparison(const BattleSceneManager&, ActorType, std::uint32_t, std::int32_t,
                                             CheckActiveOperation) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::ActorPositionDistanceComparison(const BattleSceneManager&, ActorType, std::uint32_t, Vec3,
                                                CompOperation, float) {
    engine::Unbuilt();
    return false;
}

std::int32_t EnemyMisc::GetDamageParamElementOffset(Ostravins::ElementalType) {
    engine::Unbuilt();
    return {};
}

MapArea* EnemyMisc::GetRandomArea(const BattleSceneManager&) {
    engine::Unbuilt();
    return nullptr;
}

MapArea* EnemyMisc::GetRandomAreaExcept(const BattleSceneManager&, std::span<const std::uint8_t>) {
    engine::Unbuilt();
    return nullptr;
}

MapArea* EnemyMisc::GetRandomAreaStandard(const BattleSceneManager&, const Enemy&) {
    engine::Unbuilt();
    return nullptr;
}

AreaChangePoint* EnemyMisc::GetRandomNextAreaRoute(const BattleSceneManager&, std::uint8_t, bool) {
    engine::Unbuilt();
    return nullptr;
}

MapArea* EnemyMisc::GetRandomNextArea(const BattleSceneManager&, std::uint8_t, bool) {
    engine::Unbuilt();
    return nullptr;
}

bool EnemyMisc::TryGetRandomBossSpawnPointIdPosition(const BattleSceneManager&, std::uint8_t, std::uint8_t&, Vec3&) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::CalcTargetAreaPath(const BattleSceneManager&, const Enemy&, std::uint8_t, Vec3, float,
                                   std::vector<Vec3>&) {
    engine::Unbuilt();
    return false;
}

bool EnemyMisc::TryGetMoveCellPointToPoint(MoveCell&, float, Vec3, Vec3, float) {
    engine::Unbuilt();
    return false;
}
