#include "battle/scene/GameMain.h"

#include "battle/scene/BattleSceneManager.h"

GameMain::~GameMain() = default;
