#include "home/system/AccountLink.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/World.h"
#include "framework/FadeController.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "realtime/RelayManager.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Player.h"
#include "webapi/WebApiError.h"

namespace Player = Ostravins::WebApi::Player;
using Ostravins::WebApi::WebApiError;
using MigrationOption = MorvathUtil::MigrationOption;

namespace {

void Tell(const char* text, engine::Action then) {
    CommonUI::Instance()->SetSystemDialogRoot();
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_System_10004600"), MessageText(text), MessageText("Msg_Public_10000100"), std::move(then));
}

}  // namespace

void AccountLink::Start(engine::Action toTitle) {
    AppDelegator* app = AppDelegator::Instance();
    MorvathUtil::Instance()->ToLinkageAuthSignIn(
        engine::Bind(app,
                     [app, toTitle](const MorvathUtil::SignIn& signIn) {
                         WhenFree(engine::Bind(app, [=] { OnSucceedVemoSignIn(signIn, toTitle); }));
                     }),
        engine::Bind(app, [](const MorvathUtil::SignIn& signIn) {
            // Whoever cancels knows it.
            if (signIn.Choice != MigrationOption::AuthMigrationUserCancel) Tell("Msg_System_10005400", nullptr);
        }));
}

void AccountLink::WhenFree(engine::Action then) { AppDelegator::Instance()->StartRoutine(Wait(std::move(then))); }

engine::Routine AccountLink::Wait(engine::Action then) {
    const auto isFree = [] {
        engine::World& world = engine::World::Get();
        const SceneHome* home = world.Find<SceneHome>();
        const auto* relay = Quon::Sys::RelayManager::Client();
        // What comes up sooner is closed by the first screen.
        return (home ? home->IsStarted() && home->GetUIManager()->IsIdleState()
                     : world.IsLoaded(WebApiError::TitleSceneName)) &&
               CommonUI::Instance()->FadeCtrl()->IsFadeState() == FadeController::FadeState::None &&
               !(relay && relay->HasPlace());
    };
    while (!isFree()) co_await engine::NextFrame();
    then();
}

void AccountLink::OnSucceedVemoSignIn(const MorvathUtil::SignIn& signIn, const engine::Action& toTitle) {
    const MigrationOption choice = signIn.Choice.value_or(MigrationOption::AuthMigrateCurrentUserData);
    if (choice == MigrationOption::AuthLoadExistingUserData) LoadExistingUser(toTitle);
    else if (choice == MigrationOption::AuthMigrateCurrentUserData) MigrateCurrentUser(toTitle);
}

void AccountLink::LoadExistingUser(engine::Action toTitle) {
    AppDelegator* app = AppDelegator::Instance();
    ServerCall::Ask<Player::PlayerLoadUserDataResponse>(
        app,
        [](auto received, auto failed) {
            const auto auth = Morvath::AuthManager::getInstance();
            Player::PlayerLoadUserData(auth->getUserKey(), static_cast<std::uint32_t>(auth->getProviderId()),
                                       auth->getProviderKey(), auth->getAccessToken(), received, failed);
        },
        [app, toTitle](const auto* answer) {
            if (!answer) return;
            const auto& account = answer->rcodeResult;
            app->WhenSaved(
                app->ConfigInstance()->TakeOver(account.viewerID, account.installID, account.pcode, account.pass),
                engine::Bind(app, [toTitle] { OpenBackTitleDialog(toTitle); }));
        },
        nullptr);
}

void AccountLink::MigrateCurrentUser(engine::Action toTitle) {
    AppDelegator* app = AppDelegator::Instance();
    const auto auth = Morvath::AuthManager::getInstance();
    const Ostravins::Config& past = *app->ConfigInstance();
    const std::string userKey = auth->getUserKey(), providerKey = auth->getProviderKey();
    const auto provider = static_cast<std::uint32_t>(auth->getProviderId());
    ServerCall::Ask<Player::PlayerMigrationUserResponse>(
        app,
        [&](auto received, auto failed) {
            Player::PlayerMigrationUser(userKey, provider, providerKey, auth->getAccessToken(), past.VemoUserKey(),
                                        past.VemoProviderId(), past.VemoProviderKey(), received, failed);
        },
        [=](const auto* answer) {
            if (!answer) return;
            app->ConfigInstance()->SetVemoIds(userKey, provider, providerKey);
            OpenBackTitleDialog(toTitle);
        },
        nullptr);
}

void AccountLink::OpenBackTitleDialog(engine::Action toTitle) {
    const engine::Action leave = engine::Bind(AppDelegator::Instance(), [toTitle] {
        if (toTitle.IsAlive()) toTitle();
        else WebApiError::GoTitle();
    });
    WhenFree(engine::Bind(AppDelegator::Instance(), [leave] { Tell("Msg_System_10005300", leave); }));
}
