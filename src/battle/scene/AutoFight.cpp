#include "battle/scene/AutoFight.h"

#include <algorithm>
#include <array>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "engine/Driver.h"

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
    if (isFight && reach(goal) <= armLength) return engine::Driver::Press(ground);
    // The camera looks along the map's z axis.
    const engine::Vec2 way(goal.x - me->Position().x, goal.z - me->Position().z);
    return engine::Driver::DragOn(ground, engine::Normalize(way) * dragLength, dragTime);
}

bool AutoFight::LeafOn() {
    return std::ranges::any_of(std::array{"toNextPanelButton", "windowBtn", "nextBtn", "toNextButton"},
                               [](const char* button) { return engine::Driver::Press(button); });
}
