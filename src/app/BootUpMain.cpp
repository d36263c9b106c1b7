#include "app/BootUpMain.h"

#include "app/AppDelegator.h"
#include "engine/Assets.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "framework/LevelManager.h"

REGISTER_SCENE("BootUp", BootUpMain)
REGISTER_SCENE("ServerSelect", SceneServerSelect)
REGISTER_SCENE("Game", SceneGame)
REGISTER_COMPONENT(GameInputManager)

using InitState = AppDelegator::InitState;

void BootUpMain::OnStart() {
    videoPlayer->clip = engine::Resources::Load<engine::VideoClip>("Movie/ostravins_opening");
    videoPlayer->Play();
}

void BootUpMain::OnFrame() {
    if (!videoPlayer || videoPlayer->FrameCount() == 0) return;
    const bool isTouched = engine::Input::MouseDown(0) || !engine::Input::Touches().empty();
    if (isTouched || videoPlayer->Frame() >= videoPlayer->FrameCount()) ToTitle();
}

void BootUpMain::ToTitle() { engine::World::Get().LoadScene("ServerSelect"); }

void SceneServerSelect::OnStart() { StartRoutine(StartUp()); }

engine::Routine SceneServerSelect::StartUp() {
    AppDelegator* app = AppDelegator::Create(false);
    while (app->InitStateValue() < InitState::SelectServer) co_await engine::NextFrame();
    app->SetServer();
    Quon::Sys::LevelManager::JumpScene("Title", false, true, false);
}

void SceneGame::OnMade() { AppDelegator::Create(false); }
void SceneGame::OnStart() { StartRoutine(StartUp()); }

engine::Routine SceneGame::StartUp() {
    co_await AppDelegator::Instance()->WaitUntilReady();
    isReady = true;
}
