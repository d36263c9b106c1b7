#include "tests/support/BattleTest.h"

#include <algorithm>
#include <map>

#include "battle/enemies/EnemyManager.h"
#include "battle/hud/plates/BattleUISinglePlayerTarget.h"
#include "battle/hud/plates/BattleUISinglePlayerTargetObject.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "home/quest/QuestShortcut.h"
#include "localworld/game/GameServer.h"

testing::AssertionResult BattleTest::PlayToWorld(std::uint32_t worldId) {
    if (!IsAt("Home")) Start();
    if (auto arrived = PlayTo("Home"); !arrived) return arrived;
    QuestShortcut::TakeWorld(worldId);
    return PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; });
}

std::string BattleTest::Standing() {
    std::map<std::pair<std::string, std::uint32_t>, const Ostravins::ActorParameter*> all;
    const auto add = [&all](const std::string& kind, const auto& manager) {
        for (const auto& actor : manager->GetActiveActors())
            if (actor->IsActive()) all[{kind, actor->ActorId()}] = actor->ActorParameter();
    };
    add("player", Battle()->PlayerManager());
    add("enemy", Battle()->EnemyManager());
    add("building", Battle()->BattleBuildingManager());
    add("monster", Battle()->SummonMonsterManager());
    add("thing", Battle()->GimmickManager());
    std::string line;
    for (const auto& [who, numbers] : all)
        line += who.first + " " + std::to_string(who.second) + ": " + std::to_string(numbers->Hp) + "/" +
                std::to_string(numbers->MaxHp) + ", ";
    // What flies when the battle ends stays in the air.
    const auto& bullets = Battle()->BulletManager()->GetActiveActors();
    if (!bullets.empty() && Battle()->BattleResult() == Ostravins::BattleResultType::None)
        line += std::to_string(bullets.size()) + " bullets, ";
    return line + "result " + std::to_string(static_cast<int>(Battle()->BattleResult()));
}

void BattleTest::Teach(std::int64_t viewerId, std::uint32_t job, const std::vector<std::uint32_t>& skills) {
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        localworld::Account& player = *accounts.ById(viewerId);
        player.user.jID = job;
        auto& launcher = *std::ranges::find(player.launchers, job, &Ostravins::WebApi::Container::Launcher::jID);
        for (std::size_t i = 0; i < skills.size(); ++i) {
            localworld::Append(player.askills, {.jID = job, .sID = skills[i], .sLV = 1});
            launcher.type[i] = 10, launcher.sID[i] = skills[i];
        }
    });
}

testing::AssertionResult BattleTest::PlayToBattle(std::uint32_t questId) {
    if (!IsAt("Home")) Start();
    if (auto arrived = PlayTo("Home"); !arrived) return arrived;
    QuestShortcut::Take(questId);
    auto result = PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; });
    if (!result && Battle()) result << "\nthe battle's state is " << static_cast<int>(Battle()->CurState());
    return result;
}

void BattleTest::GiveFriend() {
    constexpr std::uint32_t somebody = 99, warrior = 110100;
    auto* list = engine::Driver::Find("selectPlayerTarget", false);
    list->Get<BattleUISinglePlayerTarget>()->AddPlayer(somebody, 0, warrior, "Ada", nullptr, {}, 2, false);
    list->AllInChildren<BattleUISinglePlayerTargetObject>(true).back()->Object()->SetActive(false);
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
