#include "app/SceneConnect.h"

#include "framework/LevelManager.h"

REGISTER_SCENE("Connect", SceneConnect)

void SceneConnect::OnStart() { Quon::Sys::LevelManager::JumpNextScene(); }
