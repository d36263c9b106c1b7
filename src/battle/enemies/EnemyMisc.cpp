/*
 * Answers what an enemy needs to know of the battle around it. Lazy filters narrow the managers'
 * lists by area and distance, and a few shared pickers then take one actor at random, by hate or
 * by the least value of a key. Overloads that get the scene gather the candidates themselves and
 * end in the same pickers as those that get a list. Conditions look an actor up by type and id and
 * compare one value of it, while the last part chooses areas and exits and lays out straight
 * moves. Picked actors come back as plain pointers, null when nobody fits.
 */
#include "battle/enemies/EnemyMisc.h"

#include <fmt/format.h>

#include <limits>
#include <optional>
#include <ranges>

#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/HateController.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapEvent.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/MapManager.h"
#include "engine/Crypto.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/MasterEnumerations.h"

using Vec3 = engine::Vec3;
using Ostravins::ElementalType;
using Ostravins::ParamType;
template <class T>
using Actors = EnemyMisc::Actors<T>;

namespace {

// Brings a random number below `count` by remainder: 17 with a count of 5 gives 2. A remainder by
// 0 is undefined, so callers turn away empty ranges before they draw.
std::ptrdiff_t Random(std::ptrdiff_t count) { return static_cast<std::ptrdiff_t>(engine::RandomNumber()) % count; }

// Builds the distance test once, with copies of its arguments, so that it can live on inside a
// lazy view. Both ends belong to the band: 2 to 10 takes a distance of exactly 10. 0 to 0, 5 to 5
// or a negative near is no band, and then every distance passes.
auto InBand(Vec3 position, float nearDst, float farDst) {
    const bool isBand = farDst > 0 && nearDst >= 0 && nearDst < farDst;
    return [=](const ActorBase& actor) {
        const float distance = engine::Distance(actor.Position(), position);
        return !isBand || (nearDst <= distance && distance <= farDst);
    };
}

// These only look on: whoever decides in a step takes no memory for it.

template <class T, class F>
auto Those(const Actors<T>& actors, F&& holds) {
    // The view refers to `actors` and asks `holds` anew on each walk, so the list must outlive it
    // and stay unchanged meanwhile. Null refs drop out before `holds` sees them, which lets the
    // predicates take a plain reference.
    return actors | std::views::filter([holds](const engine::Ref<T>& actor) { return actor && holds(*actor); });
}

auto PlayersIn(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position, float nearDst, float farDst) {
    return Those(
        EnemyMisc::GetActivePlayers(bsm), [=, inBand = InBand(position, nearDst, farDst)](const Player& player) {
            // InBand alone would treat 5 to 3 as no band and keep everyone; the test of the order
            // turns that into nobody. 0 to 0 passes it and still means any distance.
            return nearDst <= farDst && player.IsAffectToTarget(areaId) && inBand(player);
        });
}

auto PlayersAround(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst, float farDst) {
    return PlayersIn(bsm, enemy.AreaId(), enemy.Position(), nearDst, farDst);
}

auto BuildingsIn(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position, float nearDst, float farDst) {
    return Those(EnemyMisc::GetActiveBattleBuildings(bsm),
                 [=, inBand = InBand(position, nearDst, farDst)](const BattleBuilding& building) {
                     // Buildings must have exactly this area id, while players are asked through
                     // IsAffectToTarget.
                     return nearDst <= farDst && building.AreaId() == areaId && inBand(building);
                 });
}

template <class T, class Range>
Actors<T> ListOf(Range&& actors) {
    // Copies the refs out of the view, so the result no longer depends on the filter or on the
    // list behind it.
    Actors<T> list;
    for (const engine::Ref<T>& actor : actors) list.push_back(actor);
    return list;
}

template <class T, class Range>
T* RandomOf(Range&& all) {
    // The range is walked twice, once to count and once to reach the drawn place. The filter must
    // answer the same both times, or the second walk could run past the end.
    const auto count = std::ranges::distance(all);
    return count == 0 ? nullptr : (*std::ranges::next(all.begin(), Random(count))).Get();
}

/// With `checkCanTarget` the next one who can be aimed at; if nobody can, whoever was drawn.
template <class Range>
Player* RandomPlayerOf(Range&& players, bool checkCanTarget) {
    const auto count = std::ranges::distance(players);
    if (count == 0) return nullptr;
    auto at = std::ranges::next(players.begin(), Random(count));
    Player* const drawn = (*at).Get();
    // `left` starts at the count, so the search looks at each player at most once, and at none
    // without `checkCanTarget`. With three players, the second drawn and only the first
    // targetable, it goes second, third, first and returns the first.
    for (auto left = checkCanTarget ? count : 0; left > 0; --left) {
        if ((*at)->IsTargetable()) return (*at).Get();
        // Wraps to the front before the next look, so `at` is never dereferenced at the end.
        if (++at == players.end()) at = players.begin();
    }
    return drawn;
}

template <class T, class Range>
T* MostHatedOf(const Enemy& enemy, Range&& actors, bool checkCanTarget) {
    // Only the first HateParameterCount entries are searched; what lies behind them in the array
    // is ignored.
    const auto hated = enemy.HateController().GetHateArray().first(enemy.HateController().HateParameterCount());
    T* most = nullptr;
    // Starting below 0 lets an actor with a hate of 0 be chosen when nobody has more.
    std::int32_t highest = -1;
    for (const engine::Ref<T>& actor : actors) {
        const auto entry = std::ranges::find(hated, actor->ActorId(), &HateParameter::ActorId);
        // Actors without a hate entry are skipped, so the result can be null even for a full list.
        // An equal value does not replace the earlier one: hates of 10, 30 and 30 give the second
        // actor.
        if (entry == hated.end() || entry->Value <= highest || (checkCanTarget && !actor->IsTargetable())) continue;
        highest = entry->Value;
        most = actor.Get();
    }
    return most;
}

/// The first of those for whom `key` is least.
template <class Range, class F>
Player* LeastOf(Range&& players, bool checkCanTarget, F&& key) {
    Player* first = nullptr;
    // Empty until the first player passes, so no starting value has to be larger than every
    // possible key, whatever type `key` returns.
    std::optional<decltype(key(std::declval<const Player&>()))> least;
    for (const engine::Ref<Player>& player : players) {
        if (checkCanTarget && !player->IsTargetable()) continue;
        // The strict comparison keeps the earlier player on a tie: keys 40, 25, 25 give the
        // second. Callers who want the greatest pass a negated key.
        if (const auto value = key(*player); !least || value < *least) least = value, first = player.Get();
    }
    return first;
}

float HpRatio(const ActorBase& actor) {
    const auto& parameter = *actor.ActorParameter();
    // Both sides become float before the division, so 30 of 120 gives 0.25 and is not cut to a
    // whole number.
    return static_cast<float>(parameter.Hp) / static_cast<float>(parameter.MaxHp);
}

std::uint8_t HomeAreaId(const MapManager& map) {
    // Stands for "no home area". GetRandomNextAreaRoute compares exits with it, so without a home
    // no exit is held back unless it leads to id 255.
    constexpr std::uint8_t none = 255;
    const MapArea* home = map.GetHomeArea();
    return home ? home->AreaId() : none;
}

}  // namespace

std::string EnemyMisc::MoveCell::DebugString() const {
    const auto text = [](Vec3 v) { return fmt::format("({:.1f}, {:.1f}, {:.1f})", v.x, v.y, v.z); };
    return fmt::format("MoveCell : Dst{}/ Src{}/ Dir{}/ Distance={}/ Speed={}/ Timespan={}/ Starttime={}",
                       text(DstPosition), text(SrcPosition), text(Direction), Distance, Speed, Timespan, Starttime);
}

// --- who is there

const Actors<Enemy>& EnemyMisc::GetActiveEnemys(const BattleSceneManager& bsm) {
    // The enemy manager has to exist here; unlike for players and buildings there is no empty list
    // to fall back on.
    return bsm.EnemyManager()->GetActiveActors();
}

Actors<Enemy> EnemyMisc::GetActiveEnemys(const BattleSceneManager& bsm, std::uint8_t areaId) {
    return ListOf<Enemy>(Those(GetActiveEnemys(bsm), [areaId](const Enemy& enemy) {
        return enemy.IsAffectToTarget(areaId) && !enemy.IsDead();
    }));
}

Actors<Enemy> EnemyMisc::GetActiveEnemys(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position,
                                         float nearDst, float farDst) {
    return ListOf<Enemy>(
        Those(GetActiveEnemys(bsm), [areaId, inBand = InBand(position, nearDst, farDst)](const Enemy& enemy) {
            // Goes by area and distance alone, without asking IsDead as the overload by area does.
            // A near above far is simply no band here and keeps everyone in the area.
            return enemy.IsAffectToTarget(areaId) && inBand(enemy);
        }));
}

const Actors<Player>& EnemyMisc::GetActivePlayers(const BattleSceneManager& bsm) {
    // The function returns a reference, so the empty list must be static to outlive the call. It
    // also lets callers loop without asking whether there is a player manager.
    static const Actors<Player> none;
    return bsm.PlayerManager() ? bsm.PlayerManager()->GetActiveActors() : none;
}

Actors<Player> EnemyMisc::GetActivePlayers(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position,
                                           float nearDst, float farDst) {
    return ListOf<Player>(PlayersIn(bsm, areaId, position, nearDst, farDst));
}

const Actors<BattleBuilding>& EnemyMisc::GetActiveBattleBuildings(const BattleSceneManager& bsm) {
    static const Actors<BattleBuilding> none;
    return bsm.BattleBuildingManager() ? bsm.BattleBuildingManager()->GetActiveActors() : none;
}

Actors<BattleBuilding> EnemyMisc::GetActiveBattleBuildings(const BattleSceneManager& bsm, std::uint8_t areaId,
                                                           Vec3 position, float nearDst, float farDst) {
    return ListOf<BattleBuilding>(BuildingsIn(bsm, areaId, position, nearDst, farDst));
}

// --- one of them

Player* EnemyMisc::GetRandomPlayer(const Actors<Player>& players, bool checkCanTarget) {
    return RandomPlayerOf(players, checkCanTarget);
}
Player* EnemyMisc::GetRandomPlayer(const BattleSceneManager& bsm, bool checkCanTarget) {
    return GetRandomPlayer(GetActivePlayers(bsm), checkCanTarget);
}
Player* EnemyMisc::GetRandomPlayer(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position, float nearDst,
                                   float farDst, bool checkCanTarget) {
    // Draws straight from the filtered view, without building a list first.
    return RandomPlayerOf(PlayersIn(bsm, areaId, position, nearDst, farDst), checkCanTarget);
}

Player* EnemyMisc::GetHatePlayer(const Enemy& enemy, const Actors<Player>& players, bool checkCanTarget) {
    return MostHatedOf<Player>(enemy, players, checkCanTarget);
}
Player* EnemyMisc::GetHatePlayer(const BattleSceneManager& bsm, const Enemy& enemy, bool checkCanTarget) {
    return GetHatePlayer(enemy, GetActivePlayers(bsm), checkCanTarget);
}
Player* EnemyMisc::GetHatePlayer(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t areaId, float nearDst,
                                 float farDst, bool checkCanTarget) {
    // The band is measured from the enemy, but the area is the caller's choice and need not be the
    // enemy's own.
    return MostHatedOf<Player>(enemy, PlayersIn(bsm, areaId, enemy.Position(), nearDst, farDst), checkCanTarget);
}

Player* EnemyMisc::GetPositioningNearestPlayer(const Enemy& enemy, const Actors<Player>& players, bool checkCanTarget) {
    return LeastOf(players, checkCanTarget,
                   [&](const Player& player) { return engine::Distance(player.Position(), enemy.Position()); });
}
Player* EnemyMisc::GetPositioningNearestPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                               float farDst, bool checkCanTarget) {
    return GetPositioningNearestPlayer(
        enemy, ListOf<Player>(PlayersAround(bsm, enemy, nearDst, farDst)), checkCanTarget);
}
Player* EnemyMisc::GetPositioningFarestPlayer(const Enemy& enemy, const Actors<Player>& players, bool checkCanTarget) {
    // The negated distance makes the farthest the least: of 5 and 12 away, -12 is below -5, so the
    // one at 12 is taken.
    return LeastOf(players, checkCanTarget,
                   [&](const Player& player) { return -engine::Distance(player.Position(), enemy.Position()); });
}
Player* EnemyMisc::GetPositioningFarestPlayer(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst,
                                              float farDst, bool checkCanTarget) {
    return GetPositioningFarestPlayer(
        enemy, ListOf<Player>(PlayersAround(bsm, enemy, nearDst, farDst)), checkCanTarget);
}

// Writes both overloads of one picker: the first works on a given list, the second gathers players
// around the enemy and calls the first. `key` is pasted into the lambda as text, so it must be an
// expression on a variable called `player`.
#define PLAYER_OF_LEAST(Name, key)                                                                          \
    Player* EnemyMisc::Name(const Actors<Player>& players, bool checkCanTarget) {                           \
        return LeastOf(players, checkCanTarget, [](const Player& player) { return key; });                  \
    }                                                                                                       \
    Player* EnemyMisc::Name(const BattleSceneManager& bsm, const Enemy& enemy, float nearDst, float farDst, \
                            bool checkCanTarget) {                                                          \
        return Name(ListOf<Player>(PlayersAround(bsm, enemy, nearDst, farDst)), checkCanTarget);            \
    }
// Points and ratio can name different players: with 300 of 1000 and 200 of 250, the lowest points
// are the second's, but the lowest ratio, 0.3 against 0.8, is the first's.
PLAYER_OF_LEAST(GetLowHealthPointPlayer, player.ActorParameter()->Hp)
PLAYER_OF_LEAST(GetHighHealthPointPlayer, -player.ActorParameter()->Hp)
PLAYER_OF_LEAST(GetLowHealthRatioPlayer, HpRatio(player))
PLAYER_OF_LEAST(GetHighHealthRatioPlayer, -HpRatio(player))

BattleBuilding* EnemyMisc::GetRandomBattleBuilding(const Actors<BattleBuilding>& buildings) {
    return RandomOf<BattleBuilding>(buildings);
}
BattleBuilding* EnemyMisc::GetRandomBattleBuilding(const BattleSceneManager& bsm) {
    return GetRandomBattleBuilding(GetActiveBattleBuildings(bsm));
}
BattleBuilding* EnemyMisc::GetRandomBattleBuilding(const BattleSceneManager& bsm, std::uint8_t areaId, Vec3 position,
                                                   float nearDst, float farDst) {
    return RandomOf<BattleBuilding>(BuildingsIn(bsm, areaId, position, nearDst, farDst));
}

BattleBuilding* EnemyMisc::GetHateBattleBuilding(const Enemy& enemy, const Actors<BattleBuilding>& buildings) {
    // The false means buildings are not asked whether they can be targeted; GetStandardHateActor
    // does ask them.
    return MostHatedOf<BattleBuilding>(enemy, buildings, false);
}
BattleBuilding* EnemyMisc::GetHateBattleBuilding(const BattleSceneManager& bsm, const Enemy& enemy) {
    return GetHateBattleBuilding(enemy, GetActiveBattleBuildings(bsm));
}
BattleBuilding* EnemyMisc::GetHateBattleBuilding(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t areaId,
                                                 float nearDst, float farDst) {
    return MostHatedOf<BattleBuilding>(enemy, BuildingsIn(bsm, areaId, enemy.Position(), nearDst, farDst), false);
}

ActorBase* EnemyMisc::GetStandardHateActor(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t areaId,
                                           float nearDst, float farDst) {
    // One tally for each side. The sum decides how likely the side is to be chosen, `most` who is
    // taken from it. The sum has 64 bits so that adding many hate values does not overflow.
    struct Side {
        std::int64_t sum = 0;
        std::int32_t highest = 0;
        ActorBase* most = nullptr;
    } players, buildings;
    const auto inBand = InBand(enemy.Position(), nearDst, farDst);
    const auto& hate = enemy.HateController();
    for (const auto& entry : hate.GetHateArray().first(hate.HateParameterCount())) {
        if (entry.ActorType != ActorType::Player && entry.ActorType != ActorType::Building) continue;
        ActorBase* actor = bsm.GetActor(entry.ActorType, entry.ActorId);
        // Whoever fails here adds nothing to the sum either, so hate for somebody out of reach
        // does not make that side likelier.
        if (!actor || !actor->IsTargetable() || !actor->IsAffectToTarget(areaId) || !inBand(*actor)) continue;
        Side& side = entry.ActorType == ActorType::Player ? players : buildings;
        side.sum += entry.Value;
        // `highest` starts at 0, so only hate above 0 can set `most`. A sum of at least 1 needs
        // such an entry, so a side with that sum has somebody to return.
        if (entry.Value > side.highest) side.highest = entry.Value, side.most = actor;
    }
    const std::int64_t total = players.sum + buildings.sum;
    if (total < 1) return nullptr;
    // Draws the side in proportion to its hate, or takes the only one with a sum of at least 1.
    // With players at 30 and 20 and a building at 150, draws below 50 of 200 go to the players, a
    // quarter, and then give the one with 30.
    const bool isPlayer = players.sum >= 1 && (buildings.sum < 1 || Random(total) < players.sum);
    return isPlayer ? players.most : buildings.most;
}

// --- conditions

#define CHECKED_ACTOR                              \
    const ActorBase* actor = bsm.GetActor(type, id); \
    if (!actor) return false

bool EnemyMisc::ActorHealthPointComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                           CompOperation ope, std::int32_t compare) {
    // Declares `actor` from the parameters `bsm`, `type` and `id`, and leaves with false if there
    // is none. So even NotEqualTo is false for an actor who is gone.
    CHECKED_ACTOR;
    // The type is spelled out because Comparison needs both sides alike; 64 bits hold `compare`
    // without loss.
    return Comparison<std::int64_t>(ope, actor->ActorParameter()->Hp, compare);
}

bool EnemyMisc::ActorHealthRatioComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                           CompOperation ope, std::int32_t compare) {
    CHECKED_ACTOR;
    // The ratio becomes a percentage before it is compared: 45 of 60 is 0.75, so it is 75 that
    // meets `compare`.
    return Comparison(ope, engine::ToInt(HpRatio(*actor) * 100), compare);
}

bool EnemyMisc::ActorBaseParamComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                         ParamType paramType, CompOperation ope, std::int32_t compare) {
    CHECKED_ACTOR;
    const auto& parameter = *actor->ActorParameter();
    const auto holds = [&](std::int64_t value) { return Comparison(ope, static_cast<std::int32_t>(value), compare); };
    switch (paramType) {
        // Hp as a base parameter is the maximum; for the current value there is
        // ActorHealthPointComparison.
        case ParamType::Hp: return holds(parameter.MaxHp);
        case ParamType::Str: return holds(parameter.Str);
        case ParamType::Def: return holds(parameter.Def);
        case ParamType::Int: return holds(parameter.Int);
        case ParamType::Tec: return holds(parameter.Tec);
        case ParamType::Cri: return holds(parameter.Cri);
        // A parameter not listed makes the condition false under every operation, NotEqualTo
        // included.
        default: return false;
    }
}

// Conditions on elements always speak of 0.
bool EnemyMisc::ActorElementalAttackParamComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                                    ElementalType, CompOperation ope, std::int32_t compare) {
    CHECKED_ACTOR;
    // The element plays no part: for any actor who is there, LessThan 10 holds and GreaterThan 0
    // does not.
    return Comparison(ope, 0, compare);
}

bool EnemyMisc::ActorElementalDefenseParamComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                                     ElementalType elementalType, CompOperation ope,
                                                     std::int32_t compare) {
    return ActorElementalAttackParamComparison(bsm, type, id, elementalType, ope, compare);
}

bool EnemyMisc::ActorStatusAilmentComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                             std::int32_t stAilmentType, CheckActiveOperation ope) {
    CHECKED_ACTOR;
    using Ailment = Ostravins::Master::StAilmentType;
    // The range is checked on the signed value, before the cast, since a negative number would
    // turn into a huge unsigned one.
    const bool isKnown = stAilmentType >= Ailment::Poison && stAilmentType <= Ailment::Seal;
    const StAilmentData* ailment =
        isKnown ? actor->StAilmentController()->GetStAilmentData(static_cast<std::uint32_t>(stAilmentType)) : nullptr;
    // Unknown types and missing data count as not active. Asked for IsNotActive they compare false
    // with false, so the condition holds.
    return (ailment && ailment->IsActive) == (ope == CheckActiveOperation::IsActive);
}

bool EnemyMisc::ActorPositionDistanceComparison(const BattleSceneManager& bsm, ActorType type, std::uint32_t id,
                                                Vec3 position, CompOperation ope, float compare) {
    CHECKED_ACTOR;
    return Comparison(ope, engine::Distance(actor->Position(), position), compare);
}

std::int32_t EnemyMisc::GetDamageParamElementOffset(ElementalType elementalType) {
    // Elements from Fire to Dark use their own number as the offset. Others give -1, which a
    // caller must sort out before indexing with it.
    return elementalType >= ElementalType::Fire && elementalType <= ElementalType::Dark
               ? static_cast<std::int32_t>(elementalType)
               : -1;
}

// --- where to go

MapArea* EnemyMisc::GetRandomArea(const BattleSceneManager& bsm) { return GetRandomAreaExcept(bsm, {}); }

MapArea* EnemyMisc::GetRandomAreaExcept(const BattleSceneManager& bsm, std::span<const std::uint8_t> exceptAreaIds) {
    const auto* map = bsm.MapManager().Get();
    // Both the manager and its root are checked because the list of areas is reached through them.
    if (!map || !map->GetMapRoot()) return nullptr;
    // An empty exception list leaves every area in the draw, and naming an id twice changes
    // nothing. If all are excepted, RandomOf returns null.
    return RandomOf<MapArea>(Those(map->GetMapRoot()->GetMapArea(), [exceptAreaIds](const MapArea& area) {
        return std::ranges::find(exceptAreaIds, area.AreaId()) == exceptAreaIds.end();
    }));
}

MapArea* EnemyMisc::GetRandomAreaStandard(const BattleSceneManager& bsm, const Enemy& enemy) {
    // A list of its own, so the additions below do not reach the enemy's.
    std::vector<std::uint8_t> except = enemy.GetNoEntryAreaIDs();
    except.push_back(enemy.AreaId());
    if (const auto* map = bsm.MapManager().Get(); map && map->GetHomeArea()) except.push_back(HomeAreaId(*map));
    return GetRandomAreaExcept(bsm, except);
}

AreaChangePoint* EnemyMisc::GetRandomNextAreaRoute(const BattleSceneManager& bsm, std::uint8_t areaId,
                                                   bool isContainHomeArea) {
    const auto* map = bsm.MapManager().Get();
    const MapArea* area = map ? map->GetMapArea(areaId) : nullptr;
    if (!area || area->GetAreaChangePoints().empty()) return nullptr;
    const auto& exits = area->GetAreaChangePoints();
    const std::uint8_t home = HomeAreaId(*map);
    const auto mayLeadTo = [&](std::uint8_t id) { return isContainHomeArea || id != home; };
    // A single exit needs no draw; it is taken or refused by the home rule alone.
    if (exits.size() == 1) return mayLeadTo(exits[0]->ToAreaId()) ? exits[0].Get() : nullptr;
    const std::size_t count = exits.size();
    auto at = static_cast<std::size_t>(Random(static_cast<std::ptrdiff_t>(count)));
    // Walks forwards or, by adding count - 1 under the remainder, backwards, since an unsigned
    // index cannot take a step of -1. With 4 exits from place 1, a step of 3 visits 1, 0, 3, 2.
    const std::size_t step = Random(2) == 0 ? 1 : count - 1;
    // Either step reaches each exit once within `count` turns, so a usable exit is always found if
    // there is one. Exits leading to area 0 are passed over.
    for (std::size_t i = 0; i < count; ++i, at = (at + step) % count)
        if (const std::uint8_t id = exits[at]->ToAreaId(); id != 0 && mayLeadTo(id)) return exits[at].Get();
    return nullptr;
}

MapArea* EnemyMisc::GetRandomNextArea(const BattleSceneManager& bsm, std::uint8_t areaId, bool isContainHomeArea) {
    const AreaChangePoint* route = GetRandomNextAreaRoute(bsm, areaId, isContainHomeArea);
    // A route can only have come from an existing map manager, so it is used here without a second
    // check.
    return route ? bsm.MapManager()->GetMapArea(route->ToAreaId()) : nullptr;
}

bool EnemyMisc::TryGetRandomBossSpawnPointIdPosition(const BattleSceneManager& bsm, std::uint8_t areaId,
                                                     std::uint8_t& spawnPointId, Vec3& position) {
    // Both results are set before anything can fail, so after false they hold 255 and the origin,
    // not the caller's old values.
    spawnPointId = 255;
    position = {0, 0, 0};
    const auto* map = bsm.MapManager().Get();
    const MapArea* area = map ? map->GetMapArea(areaId) : nullptr;
    const SpawnPoint* point = area ? RandomOf<SpawnPoint>(area->GetAllBossSpawnPoints()) : nullptr;
    if (!point) return false;
    spawnPointId = point->PointId();
    position = area->GetBossSpawnPosition(spawnPointId);
    return true;
}

bool EnemyMisc::CalcTargetAreaPath(const BattleSceneManager& bsm, const Enemy& enemy, std::uint8_t targetAreaId,
                                   Vec3 offsetPosition, float maxRange, std::vector<Vec3>& positions) {
    positions.clear();
    const auto* map = bsm.MapManager().Get();
    const MapArea* target = map ? map->GetMapArea(targetAreaId) : nullptr;
    if (!target) return false;
    // The way from one area's global position to the other's, plus the offset, is laid onto the
    // enemy's own position, so the enemy keeps its place relative to the area unless the way is
    // cut short.
    Vec3 way = target->GlobalPosition() - enemy.GetMapAreaGlobalPosition(bsm) + offsetPosition;
    // Shortens the way but keeps its direction: areas 100 apart with a `maxRange` of 30 take an
    // enemy from x = 5 to x = 35. The path is not tested for obstacles here.
    if (engine::Length(way) > maxRange) way = engine::Normalize(way) * maxRange;
    positions = {enemy.Position(), enemy.Position() + way};
    return true;
}

bool EnemyMisc::TryGetPathPositions(const Enemy& agent, Vec3 target, std::vector<Vec3>& positions) {
    positions.clear();
    // The ray starts at the body centre but takes direction and length from the agent's position,
    // so it runs parallel to the path that is returned.
    const Vec3 from = agent.BodyCenter()->Position(), way = target - agent.Position();
    engine::RayHit obstacle;
    // The mask has only the bit of the map obstacle layer, so other layers do not block the way.
    // On a hit `positions` stays empty from the clear above.
    if (engine::Physics::Raycast(
            from, engine::Normalize(way), engine::Length(way), 1u << OstravinsBattleUtil::LayerMapObstacle, obstacle))
        return false;
    positions = {agent.Position(), target};
    return true;
}

bool EnemyMisc::TryGetMoveCellPointToPoint(MoveCell& cell, float speed, Vec3 dst, Vec3 src, float now) {
    // The smallest float above 0, so the tests below turn away exactly 0 and less, however slow or
    // short a real move is.
    constexpr float least = std::numeric_limits<float>::denorm_min();
    // Clears what the last move left, so a refused speed yields an empty cell. `dst` and `src` are
    // copies, so a caller may pass the old cell's own DstPosition as the new start.
    cell = {};
    if (speed < least) return false;
    cell.DstPosition = dst;
    cell.SrcPosition = src;
    cell.Distance = engine::Distance(dst, src);
    cell.Speed = speed;
    cell.Starttime = now;
    // A move to the same point still succeeds, with no direction and no time, as a vector of
    // length 0 has no direction to normalize. Otherwise 12 at a speed of 4 takes 3 seconds.
    if (cell.Distance >= least) {
        cell.Direction = engine::Normalize(dst - src);
        cell.Timespan = cell.Distance / speed;
    }
    return true;
}
