#include "tests/support/InBattle.h"

#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/GameMain.h"
#include "engine/World.h"

BattleSceneManager* InBattle::Battle() {
    const GameMain* scene = engine::World::Get().Find<GameMain>();
    return scene ? scene->BattleSceneManager() : nullptr;
}

::Player* InBattle::Own() {
    const PlayerManager* players = Battle() ? Battle()->PlayerManager() : nullptr;
    return players ? players->GetControlPlayer() : nullptr;
}
