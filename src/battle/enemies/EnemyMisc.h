/*
 * Offers enemy logic a set of static queries, with no object to create, and the small value types
 * that carry a move or a timer. A turn can run from a list of actors to one chosen target, on to a
 * straight path to it, and end in a MoveCell that times the leg. Times are passed in by the caller
 * and not read from a clock here, so values that are compared must come from the same one.
 * Functions starting with Try, and CalcTargetAreaPath, report failure by their result and reset
 * their output first.
 */
#pragma once

#include <compare>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/Ref.h"
#include "engine/Math.h"
#include "gameplay_common/ActorType.h"

// Only pointers and references to these appear below, so their names suffice. Code that looks
// inside a returned actor or area must include its header itself.
class ActorBase;
class AreaChangePoint;
class BattleBuilding;
class BattleSceneManager;
class Enemy;
class MapArea;
class Player;
namespace Ostravins {
// The underlying type is given so that the enums can be named here without their enumerators; it
// must match the full definition.
enum class ElementalType : int;
enum class ParamType : int;
}  // namespace Ostravins

/// What enemies ask of the battle around them. A band of distances from `nearDst` to `farDst` counts only when it is
/// one: far above 0 and near below far. Random choices differ from client to client.
class EnemyMisc {
public:
    using Vec3 = engine::Vec3;
    using ActorType = Ostravins::ActorType;
    template <class T>
    using Actors = std::vector<engine::Ref<T>>;

    // Read from left to right with the actor's value first: LessThan with a `compare` of 50 asks
    // whether the actor has less than 50.
    enum class CompOperation : int {
        LessThan,
        LessThanOrEqualTo,
        EqualTo,
        NotEqualTo,
        GreaterThanOrEqualTo,
        GreaterThan
    };
    enum class CheckActiveOperation : int { IsActive, IsNotActive };

    struct AreaPoint {
        std::int32_t AreaNo = 0, PointNo = 0;
    };
    /// One straight leg of a move.
    struct MoveCell {
        // Direction has length 1 and points from source to destination; it stays zero when both
        // are the same point.
        Vec3 DstPosition{0, 0, 0}, SrcPosition{0, 0, 0}, Direction{0, 0, 0};
        float Distance = 0, Speed = 0;      // a second
        // The leg ends at Starttime + Timespan. Started at 20 with a distance of 10 and a speed of
        // 2, it takes 5 seconds and ends at 25.
        float Timespan = 0, Starttime = 0;  // seconds
        std::string DebugString() const;
    };
    /// By the battle's real time, BattleSceneManager::GameRealTime.
    struct Timer {
        // A new or cleared timer has 0 for both and so counts as elapsed at any time from 0 on.
        float Start = 0, Limit = 0;  // seconds
        void Reset(float now, float limit) { Start = now, Limit = limit; }
        void Clear() { *this = {}; }
        // The limit itself counts as elapsed: after Reset(10, 3) this is false at 12.5 and true at
        // 13.
        bool CheckElapsed(float now) const { return now - Start >= Limit; }
        // Measures from the same start against another limit and leaves the stored one as it is.
        bool CheckElapsed(float now, float limit) const { return now - Start >= limit; }
        // Runs on past the limit, and is negative if `now` lies before the start.
        float GetElapsed(float now) const { return now - Start; }
    };

    // --- who is there, in the order of the managers
    static const Actors<Enemy>& GetActiveEnemys(const BattleSceneManager& bsm);
    /// Only the living.
    static Actors<Enemy> GetActiveEnemys(const BattleSceneManager& bsm, std::uint8_t areaId);
    // The dead are not sorted out here.
    static Actors<Enemy> GetActiveEnemys(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position,
                                         float nearDst, float farDst);
    // Empty, not an error, when the scene has no player manager.
    static const Actors<Player>& GetActivePlayers(const BattleSceneManager& bsm);
    // A near above far gives an empty list; 0 to 0 asks for the area alone.
    static Actors<Player> GetActivePlayers(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position,
                                           float nearDst, float farDst);
    static const Actors<BattleBuilding>& GetActiveBattleBuildings(const BattleSceneManager& bsm);
    // Takes buildings of exactly this area, by the same rules for near and far as for players.
    static Actors<BattleBuilding> GetActiveBattleBuildings(const BattleSceneManager& bsm, std::uint8_t areaId,
                                                           Vec3 position, float nearDst, float farDst);

    // --- one of them, or none
    static Player* GetRandomPlayer(const Actors<Player>& players, bool checkCanTarget);
    // `checkCanTarget` is a preference here: a player who cannot be targeted still comes back if
    // no other can. In the pickers by hate, distance and health it is a condition, and they return
    // null instead.
    static Player* GetRandomPlayer(const BattleSceneManager& bsm, bool checkCanTarget);
    static Player* GetRandomPlayer(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position, float nearDst,
                                   float farDst, bool checkCanTarget);
    // Null also when the enemy has no hate entry for any of the players.
    static Player* GetHatePlayer(const Enemy& enemy, const Actors<Player>& players, bool checkCanTarget);
    static Player* GetHatePlayer(const BattleSceneManager& bsm, const Enemy& enemy, bool checkCanTarget);
    static Player* GetHatePlayer(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t areaId, float nearDst,
                                 float farDst, bool checkCanTarget);
    // On equal distance the one earlier in the list wins, as in the other pickers by a least or
    // greatest value.
    static Player* GetPositioningNearestPlayer(const Enemy& enemy, const Actors<Player>& players, bool checkCanTarget);
    // Considers players for the enemy's own area, with the band measured from where it stands.
    static Player* GetPositioningNearestPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                               float farDst, bool checkCanTarget);
    static Player* GetPositioningFarestPlayer(const Enemy& enemy, const Actors<Player>& players, bool checkCanTarget);
    static Player* GetPositioningFarestPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                              float farDst, bool checkCanTarget);
    // Compares current points, whatever the maximum; use the ratio pickers to find who is worst
    // off for their size.
    static Player* GetLowHealthPointPlayer(const Actors<Player>& players, bool checkCanTarget);
    static Player* GetLowHealthPointPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                           float farDst, bool checkCanTarget);
    static Player* GetLowHealthRatioPlayer(const Actors<Player>& players, bool checkCanTarget);
    static Player* GetLowHealthRatioPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                           float farDst, bool checkCanTarget);
    static Player* GetHighHealthPointPlayer(const Actors<Player>& players, bool checkCanTarget);
    static Player* GetHighHealthPointPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                            float farDst, bool checkCanTarget);
    static Player* GetHighHealthRatioPlayer(const Actors<Player>& players, bool checkCanTarget);
    static Player* GetHighHealthRatioPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                            float farDst, bool checkCanTarget);
    static BattleBuilding* GetRandomBattleBuilding(const Actors<BattleBuilding>& buildings);
    static BattleBuilding* GetRandomBattleBuilding(const BattleSceneManager& bsm);
    static BattleBuilding* GetRandomBattleBuilding(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position,
                                                   float nearDst, float farDst);
    // No hate entry for any building gives null; targetability is not asked.
    static BattleBuilding* GetHateBattleBuilding(const Enemy& enemy, const Actors<BattleBuilding>& buildings);
    static BattleBuilding* GetHateBattleBuilding(const BattleSceneManager& bsm, const Enemy& enemy);
    static BattleBuilding* GetHateBattleBuilding(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t areaId,
                                                 float nearDst, float farDst);
    /// Weighs players against buildings.
    static ActorBase* GetStandardHateActor(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t areaId,
                                           float nearDst, float farDst);

    // --- conditions; false when the actor is gone
    template <class T>
    static bool Comparison(CompOperation ope, const T& lhs, const T& rhs) {
        // There is no default case, so a number outside the enum, such as one cast from data,
        // falls through to false.
        switch (ope) {
            case CompOperation::LessThan: return lhs < rhs;
            case CompOperation::LessThanOrEqualTo: return lhs <= rhs;
            case CompOperation::EqualTo: return lhs == rhs;
            case CompOperation::NotEqualTo: return lhs != rhs;
            case CompOperation::GreaterThanOrEqualTo: return lhs >= rhs;
            case CompOperation::GreaterThan: return lhs > rhs;
        }
        return false;
    }
    static bool ActorHealthPointComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                           CompOperation ope, std::int32_t compare);
    // `compare` is a percentage: 25 stands for a quarter of the maximum.
    static bool ActorHealthRatioComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                           CompOperation ope, std::int32_t compare);
    // Hp means the maximum here. Parameters other than the six handled ones give false.
    static bool ActorBaseParamComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                         Ostravins::ParamType paramType, CompOperation ope, std::int32_t compare);
    static bool ActorElementalAttackParamComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                                    Ostravins::ElementalType elementalType, CompOperation ope,
                                                    std::int32_t compare);
    static bool ActorElementalDefenseParamComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                                     Ostravins::ElementalType elementalType, CompOperation ope,
                                                     std::int32_t compare);
    // A type outside the known range counts as not active, so IsNotActive holds for it as long as
    // the actor is there.
    static bool ActorStatusAilmentComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                             std::int32_t stAilmentType, CheckActiveOperation ope);
    // EqualTo and NotEqualTo compare the floats exactly, without tolerance.
    static bool ActorPositionDistanceComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                                Vec3 position, CompOperation ope, float compare);
    // -1 for an element without an offset.
    static std::int32_t GetDamageParamElementOffset(Ostravins::ElementalType elementalType);

    // --- where to go
    static MapArea* GetRandomArea(const BattleSceneManager& bsm);
    // The ids are only read during the call. Null if there is no map or every area is excepted.
    static MapArea* GetRandomAreaExcept(const BattleSceneManager& bsm, std::span<const std::uint8_t> exceptAreaIds);
    // Leaves out the enemy's no-entry areas, the area it is in and the home area, so on a small
    // map there may be none left.
    static MapArea* GetRandomAreaStandard(const BattleSceneManager& bsm, const Enemy& enemy);
    // Gives the exit itself, so the caller learns where to cross and not only which area follows.
    // Without `isContainHomeArea`, exits to the home area are refused, even if that leaves none.
    static AreaChangePoint* GetRandomNextAreaRoute(const BattleSceneManager& bsm, std::uint8_t areaId,
                                                   bool isContainHomeArea);
    static MapArea* GetRandomNextArea(const BattleSceneManager& bsm, std::uint8_t areaId, bool isContainHomeArea);
    // After false, `spawnPointId` is 255 and `position` the origin, so test the result before
    // using them.
    static bool TryGetRandomBossSpawnPointIdPosition(const BattleSceneManager& bsm, std::uint8_t areaId,
                                                     std::uint8_t& spawnPointId, Vec3& position);
    // On success `positions` holds two points, the enemy's place and an end at most `maxRange`
    // away, which may lie short of the target area.
    static bool CalcTargetAreaPath(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t targetAreaId,
                                   Vec3 offsetPosition, float maxRange, std::vector<Vec3>& positions);
    /// Enemies walk straight: none when something of the map stands between.
    static bool TryGetPathPositions(const Enemy& agent, Vec3 target, std::vector<Vec3>& positions);
    // The destination comes before the source. False only for a speed of 0 or less; a distance of
    // 0 is a valid move that takes no time.
    static bool TryGetMoveCellPointToPoint(MoveCell& cell, float speed, Vec3 dst, Vec3 src, float now);
};
