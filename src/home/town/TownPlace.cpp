#include "home/town/TownPlace.h"

#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "home/hall/HomeBaseBackground.h"
#include "home/hall/HomeCamera.h"
#include "home/town/HomeBackgroundManager.h"
#include "home/town/HomeUIManager.h"
#include "home/town/HomeUITicker.h"
#include "ui/CommonUI.h"

using Ostravins::GameSound;

namespace {
Ostravins::GameSoundPlayer* SoundPlayer() { return GameSound::FindSoundPlayer(GameSound::PlayerType::Common); }
constexpr float soundFadeTime = 0.2f;
}  // namespace

TownPlace::BgType TownPlace::GetBgType() { return BgType::Scene; }

std::string TownPlace::TickerText() { return GameMessageUtil::GetMessage(site.tickerMessage); }

void TownPlace::ShowTicker(const std::string& text) {
    HomeUITicker* ticker = CommonUI::Instance()->Ticker();
    ticker->SetMessages({text});
    ticker->StartBeginning();
}

void TownPlace::PlaySoundEnvironmental() {
    if (auto* player = SoundPlayer(); player && site.sound != 0) player->Request(site.sound);
}

void TownPlace::FadeOutSoundEnvironmental() {
    if (auto* player = SoundPlayer(); player && site.sound != 0) player->FadeOut(site.sound, 0, soundFadeTime);
}

void TownPlace::OnLoadStart() {
    for (const char* person : site.people)
        assetLoadManager->LoadAsyncFromAssetBundle(npcBundleName, person, engine::IsA<engine::Template>);
}

bool TownPlace::OnLoading() { return !assetLoadManager->IsFinish(); }

void TownPlace::OnFinalize() {
    FadeOutSoundEnvironmental();
    for (const char* person : site.people) assetLoadManager->UnloadAssetBundle(npcBundleName, person);
    UIGroupBase::OnFinalize();
}

HomeBaseBackground* TownPlace::Background() const { return uiManager->GetBackground(); }

void TownPlace::OnStartBgState(std::uint32_t state) {
    if (state != 0) return;
    if (HomeCamera* camera = Background() ? Background()->HomeCamera() : nullptr) camera->RestartCamera();
}
