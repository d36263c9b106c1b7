#include "battle/scene/AutoFight.h"

#include <algorithm>
#include <array>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Driver.h"
#include "engine/Physics.h"

namespace {

constexpr float armLength = 1.5f, concern = 6;

/// The nearest one, or the boss if there is one, unless somebody stands in the way.
const Enemy* FindOpponent(const BattleSceneManager& bsm, const Player& me) {
    const Enemy *nearest = nullptr, *boss = nullptr;
    const auto distance = [&](const Enemy& enemy) { return engine::Distance(enemy.Position(), me.Position()); };
    for (const auto& enemy : bsm.EnemyManager()->GetActiveActors()) {
        if (!enemy || enemy->IsDead() || (!bsm.IsWorldMode() && enemy->AreaId() != me.AreaId())) continue;
        if (enemy->IsBoss()) boss = enemy;
        if (!nearest || distance(*enemy) < distance(*nearest)) nearest = enemy;
    }
    return boss && distance(*nearest) > concern ? boss : nearest;
}

/// To a boss who is elsewhere: they wander.
const AreaChangePoint* FindExit(const BattleSceneManager& bsm, const Player& me) {
    const MapArea* area = bsm.MapManager()->GetMapArea(me.AreaId());
    const bool isBossAway = std::ranges::any_of(bsm.EnemyManager()->GetActiveActors(), [&](const auto& enemy) {
        return enemy && enemy->IsBoss() && !enemy->IsDead() && enemy->AreaId() != me.AreaId();
    });
    if (!area || !isBossAway) return nullptr;
    for (const auto& exit : area->GetAreaChangePoints())
        if (exit && exit->ToAreaId() != 0) return exit;
    return nullptr;
}

/// Straight on, or as little aside as it takes to pass a tree.
engine::Vec3 WayRound(engine::Vec3 from, engine::Vec3 way) {
    constexpr float body = 0.5f, ahead = 3, height = 0.8f;
    constexpr engine::LayerMask obstacles = 1u << OstravinsBattleUtil::LayerMapObstacle;
    for (const float turn : {0.0f, 40.0f, -40.0f, 75.0f, -75.0f, 110.0f, -110.0f}) {
        const engine::Vec3 tried = engine::Rotate(engine::FromEuler({0, turn, 0}), way);
        engine::RayHit hit;
        if (!engine::Physics::SphereCast(from + engine::Vec3(0, height, 0), body, tried, ahead, obstacles, hit))
            return tried;
    }
    return way;
}

}  // namespace

bool AutoFight::Act(const BattleSceneManager& bsm) {
    constexpr float dragLength = 150, dragTime = 0.4f;
    constexpr const char* ground = "tapAction";
    if (bsm.CurState() == BattleSceneManager::State::ClearWait) return engine::Driver::Press(ground);
    if (engine::Driver::Press("battleUI/screenBtn")) return true;  // the words of a lost battle
    if (bsm.CurState() != BattleSceneManager::State::BattleUpdate) return false;
    const Player* me = bsm.PlayerManager()->GetControlPlayer();
    if (!me || me->IsDead()) return false;
    const Enemy* opponent = FindOpponent(bsm, *me);
    const auto reach = [&](engine::Vec3 place) { return engine::Distance(place, me->Position()); };
    const AreaChangePoint* exit = FindExit(bsm, *me);
    const bool isFight = opponent && (!exit || opponent->IsBoss() || reach(opponent->Position()) <= concern);
    if (!isFight && !exit) return false;
    const engine::Vec3 goal = isFight ? opponent->Position() : exit->Object()->Position();
    if (isFight && reach(goal) <= armLength + opponent->GetBaseRadius()) return engine::Driver::Press(ground);
    // The camera looks along the map's z axis.
    const engine::Vec3 straight(goal.x - me->Position().x, 0, goal.z - me->Position().z),
        way = WayRound(me->Position(), engine::Normalize(straight));
    return engine::Driver::DragOn(ground, engine::Vec2(way.x, way.z) * dragLength, dragTime);
}

bool AutoFight::LeafOn() {
    return std::ranges::any_of(std::array{"toNextPanelButton", "windowBtn", "nextBtn", "toNextButton"},
                               [](const char* button) { return engine::Driver::Press(button); });
}
