#include "tests/support/BattleTest.h"

#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/GameMain.h"
#include "home/quest/QuestShortcut.h"

BattleSceneManager* BattleTest::Battle() {
    const GameMain* scene = engine::World::Get().Find<GameMain>();
    return scene ? scene->BattleSceneManager() : nullptr;
}

::Player* BattleTest::Own() {
    const PlayerManager* players = Battle() ? Battle()->PlayerManager() : nullptr;
    return players ? players->GetControlPlayer() : nullptr;
}

testing::AssertionResult BattleTest::PlayToBattle(std::uint32_t questId) {
    if (!IsAt("Home")) Start();
    if (auto arrived = PlayTo("Home"); !arrived) return arrived;
    QuestShortcut::Take(questId);
    auto result = PlayUntil([] { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; });
    if (!result && Battle()) result << "\nthe battle's state is " << static_cast<int>(Battle()->CurState());
    return result;
}
