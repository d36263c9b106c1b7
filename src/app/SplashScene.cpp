#include "app/SplashScene.h"

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/AndroidPluginHelper.h"
#include "framework/FadeController.h"
#include "platform_sdk/AttributionManager.h"
#include "social/GameInvitation.h"
#include "ui/CommonUI.h"

REGISTER_SCENE("Splash", SplashScene)

void SplashScene::OnMade() { AppDelegator::Create(true); }

void SplashScene::OnStart() {
    AttributionManager::MeasureEvent(AttributionManager::EventType::AppStart);
    FadeController* fade = CommonUI::Instance()->FadeCtrl();
    fade->FadeOut(0);
    fade->FadeIn(fadeInTime, engine::Bind(this, [this] {
                     state = State::Disp;
                     currentTime = dispTime;
                 }));
}

void SplashScene::OnFrame() {
    if (state == State::Disp) {
        currentTime -= engine::Clock::Get().DeltaSeconds();
        if (currentTime > 0) return;
        state = State::Fade;
        CommonUI::Instance()->FadeCtrl()->FadeOut(fadeOutTime, engine::Bind(this, [this] {
                                                      state = State::SplashFinished;
                                                      AppDelegator::Instance()->SplashBootWithDialogPhase();
                                                  }));
    } else if (state == State::SplashFinished &&
               AppDelegator::Instance()->InitStateValue() >= AppDelegator::InitState::SelectServer) {
        state = State::SceneChanging;
        CheckExpansionFiles();
        SetLaunchOptions(AndroidPluginHelper::GetUrlSchemeParameters());
        // After a restart the server of before still holds.
        if (AppDelegator::Instance()->InitStateValue() == AppDelegator::InitState::SelectServer)
            AppDelegator::Instance()->SetServer();
        engine::World::Get().LoadScene("Title");
    }
}

void SplashScene::CheckExpansionFiles() {
    auto& device = engine::Device::Get();
    if (device.hasExpansionFolder && !(device.hasMainExpansion && device.hasPatchExpansion)) ++device.expansionFetches;
}

void SplashScene::LaunchFromScheme(const std::string& receiveMsg) {
    LaunchOptions options;
    for (const std::string& part : engine::Split(receiveMsg, '&'))
        if (const auto equals = part.find('='); equals != part.npos)
            options.emplace(part.substr(0, equals), part.substr(equals + 1));
    SetLaunchOptions(options);
}

void SplashScene::SetLaunchOptions(const LaunchOptions& launcOptions) {
    const auto room = launcOptions.find("qid");
    std::uint32_t number = 0;
    // Digits only: the link may come from anybody.
    if (room != launcOptions.end() && room->second &&
        room->second->find_first_not_of("0123456789") == std::string::npos &&
        engine::ParseNumber(*room->second, number) && number != 0)
        AppDelegator::Instance()->Invitation()->Init(true, number, "");
}
