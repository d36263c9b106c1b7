/*
 * Starts a piece of music and a sound once each, as soon as both players are ready. StartUp sets
 * the volume, makes the players and waits for them; isLoadComplete then lets OnFrame make its two
 * requests.
 */
#include "tools/scenes/SceneSoundTest.h"

#include "app/AppDelegator.h"
#include "engine/Gui.h"
#include "framework/SoundManager.h"
#include "tools/PreparePreview.h"

REGISTER_SCENE("SoundTest", SceneSoundTest)

using engine::Gui;
using Ostravins::GameSound;

namespace {
constexpr std::uint32_t music = 11, sound = 1;
constexpr float musicFadeTime = 5;
}  // namespace

void SceneSoundTest::OnMade() { AppDelegator::Create(false); }
void SceneSoundTest::OnStart() { StartRoutine(StartUp()); }

engine::Routine SceneSoundTest::StartUp() {
    co_await PreparePreview("Dev00");
    Quon::Sys::SoundManager::Instance()->SetMasterVolume(1);
    sndBgmPlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::Bgm);
    sndCmnPlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::Common);
    while (!sndBgmPlayer->IsReady() || !sndCmnPlayer->IsReady()) co_await engine::NextFrame();
    isLoadComplete = true;
}

void SceneSoundTest::OnFrame() {
    if (!isLoadComplete) return;
    // std::exchange returns the old flag and sets it in one step, so each request goes out only in
    // the first frame after loading. The music fades in with the handle that its request returns.
    if (!std::exchange(isBgmRunning, true)) sndBgmPlayer->FadeIn(sndBgmPlayer->Request(music), musicFadeTime);
    if (!std::exchange(isSfxRunning, true)) sndCmnPlayer->Request(sound);
}

void SceneSoundTest::OnGui() {
    const Gui::Area area({8, 8, 400, 200});
    Gui::Label(isLoadComplete
                   ? "Music " + std::to_string(music) + " plays, sound " + std::to_string(sound) + " was played"
                   : "The sounds are loaded...");
}
