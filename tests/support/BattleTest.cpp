#include "tests/support/BattleTest.h"

#include <algorithm>
#include <map>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitEventManager.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "home/quest/QuestShortcut.h"

testing::AssertionResult BattleTest::PlayToWorld(std::uint32_t worldId) {
    if (!IsAt("Home")) Start();
    if (auto arrived = PlayTo("Home"); !arrived) return arrived;
    QuestShortcut::TakeWorld(worldId);
    return PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; });
}

std::string BattleTest::Standing() {
    std::map<std::pair<bool, std::uint32_t>, const Ostravins::ActorParameter*> all;
    for (const auto& player : Battle()->PlayerManager()->GetActiveActors())
        all[{false, player->ActorId()}] = player->ActorParameter();
    for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors())
        all[{true, enemy->ActorId()}] = enemy->ActorParameter();
    std::string line;
    for (const auto& [who, numbers] : all)
        line += (who.first ? "enemy " : "player ") + std::to_string(who.second) + ": " + std::to_string(numbers->Hp) +
                "/" + std::to_string(numbers->MaxHp) + ", ";
    return line + "result " + std::to_string(static_cast<int>(Battle()->BattleResult()));
}

testing::AssertionResult BattleTest::PlayToBattle(std::uint32_t questId) {
    if (!IsAt("Home")) Start();
    if (auto arrived = PlayTo("Home"); !arrived) return arrived;
    QuestShortcut::Take(questId);
    auto result = PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; });
    if (!result && Battle()) result << "\nthe battle's state is " << static_cast<int>(Battle()->CurState());
    return result;
}

testing::AssertionResult BattleTest::FallUntil(const std::function<bool()>& holds) {
    constexpr std::uint32_t takesAll = 0xFFFFFFFF;
    return PlayUntil(
        [&] {
            if (holds()) return true;
            if (engine::Driver::Press("battleUI/screenBtn")) return false;
            if (!Battle() || !Own() || Own()->IsDead() || Own()->IsInvincible()) return false;
            const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
            if (!enemies.empty())
                Battle()->HitEventManager()->OnRiseHitEventWithoutCollision(
                    takesAll, 1, false, *enemies.front(), *Own(), Own()->Position(), Own()->Position(),
                    Ostravins::UseDamageEquipParamType::Total, 0);
            return false;
        },
        150);
}
