// The way from a tap on the title into the game.

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "app/GameRecoveryManager.h"
#include "app/SceneTitle.h"
#include "app/UITitle.h"
#include "app/UserDataContainer.h"
#include "app/VersionController.h"
#include "framework/CRC32.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "platform_sdk/MorvathUtil.h"
#include "platform_sdk/binding/AuthManager.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Morvath.h"
#include "webapi/Player.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"

using Ostravins::Config;
using Ostravins::WebApi::WebApiClient;
using Ostravins::WebApi::WebApiError;
using AuthProvider = Morvath::AuthProvider;
namespace Player = Ostravins::WebApi::Player;

namespace {

void Alert(std::uint32_t text, engine::Action action) {
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        "", BuiltinText(text), BuiltinText("Msg_Buildin_10005000"), std::move(action), 0, true);
}

}  // namespace

void SceneTitle::VemoLoginStart(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) prevProviderID = Morvath::AuthManager::getInstance()->getProviderId();
    if (signal != Signal::Execute) return;
    if (!sdk->getAccessToken().empty()) return GoTo(&SceneTitle::AccessTokenExpireCheck);
    authProvider = AuthProvider::AuthProviderGuest;
    GoTo(&SceneTitle::AuthSignIn);
}

void SceneTitle::AccessTokenExpireCheck(Signal signal) {
    if (signal != Signal::Enter) return;
    using Answer = Ostravins::WebApi::Morvath::MorvathCheckTokenExpireResponse;
    ServerCall::Ask<Answer>(
        this,
        [](auto received, auto failed) {
            Ostravins::WebApi::Morvath::CheckTokenExpire(
                MorvathUtil::Instance()->getAccessTokenExpire(), received, failed);
        },
        [this](const Answer* answer) {
            if (!answer) GoTo(&SceneTitle::SignInError);
            else answer->result ? GoTo(&SceneTitle::AuthReflesh) : SignInAnew();
        });
}

/// As whoever he is: a guest, too, has no other way back to his player after a month away.
void SceneTitle::SignInAnew() {
    authProvider = Morvath::AuthManager::getInstance()->getProviderId();
    GoTo(&SceneTitle::AuthSignIn);
}

void SceneTitle::AuthSignIn(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) {
        sdk->AuthSignIn(authProvider);
    } else if (signal == Signal::Execute && sdk->AuthSignInProcess()) {
        AfterSignIn();
    }
}

void SceneTitle::AfterSignIn() {
    GoTo(MorvathUtil::Instance()->AuthResult() == MorvathUtil::AuthResultType::Success
             ? &SceneTitle::SetFriends
             : &SceneTitle::SignInError);
}

void SceneTitle::AuthReflesh(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) {
        sdk->AuthReflesh();
    } else if (signal == Signal::Execute && sdk->AuthSignInProcess()) {
        sdk->IsTokenUsedUp() ? SignInAnew() : AfterSignIn();
    }
}

void SceneTitle::SetFriends(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) {
        sdk->GameFriendsCallback = sdk->GameNonFriendsCallback = false;
        sdk->SetGameFriends();
        sdk->SetNonGameFriends();
    } else if (signal == Signal::Execute && sdk->GameFriendsCallback && sdk->GameNonFriendsCallback) {
        GoTo(&SceneTitle::SetPushNotification);
    }
}

void SceneTitle::SetPushNotification(Signal signal) {
    if (signal == Signal::Enter) MorvathUtil::Instance()->RegisterDeviceToken();
    else if (signal == Signal::Execute && MorvathUtil::Instance()->PushCallback()) GoTo(&SceneTitle::CheckEventVEMO);
}

void SceneTitle::CheckEventVEMO(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) {
        sdk->IsCheckByVEMOEventCallback = sdk->CheckByVEMOEvent = false;
        sdk->CheckAndShowDialogByVEMOEvent();
    } else if (signal == Signal::Execute && sdk->IsCheckByVEMOEventCallback) {
        sdk->CheckByVEMOEvent ? StartUp() : GoTo(&SceneTitle::LoginOrCreate);
    }
}

void SceneTitle::LoginOrCreate(Signal signal) {
    if (signal != Signal::Enter) return;
    Config* config = AppDelegator::Instance()->ConfigInstance();
    const auto auth = Morvath::AuthManager::getInstance();
    const AuthProvider provider = auth->getProviderId();
    config->SetVemoIds(auth->getUserKey(), static_cast<std::uint32_t>(provider), auth->getProviderKey());
    // Whoever has left his messenger's account is somebody else from now on, once the server knows him.
    if (provider != AuthProvider::AuthProviderVemo && prevProviderID == AuthProvider::AuthProviderVemo) Login("", "");
    else Login(config->PCode(), config->Pass());
}

void SceneTitle::Login(const std::string& pcode, const std::string& pass) {
    ServerCall::Ask<Player::PlayerLoginOrCreateResponse>(
        this,
        [&](auto received, auto failed) {
            const auto auth = Morvath::AuthManager::getInstance();
            Player::LoginOrCreate(Ostravins::OstravinsSystemUtil::GetPlatform(), auth->getUserKey(),
                                  auth->getAccessToken(), static_cast<std::int32_t>(auth->getProviderId()),
                                  auth->getProviderKey(), pcode, pass, received, failed);
        },
        [this, isByCode = !pcode.empty()](const auto* answer) {
            // An answer without an account must not take the place of the one that is stored.
            if (answer && answer->viewerID > 0) return OnLogin(*answer);
            if (WebApiError::WasRefusedFor(WebApiError::Supported::LoginAtOtherDevices)) return OnLoginAtOtherDevices();
            // Files of the device may have been lost. The publisher's account knows the player, too.
            if (isByCode && WebApiError::WasRefusedFor(WebApiError::Supported::NgTakeoverCode)) return Login("", "");
            LoginFailed();
        });
}

void SceneTitle::OnLogin(const Player::PlayerLoginOrCreateResponse& answer) {
    Config* config = AppDelegator::Instance()->ConfigInstance();
    const bool hasCode = !answer.pcode.empty() && !answer.pass.empty();
    const engine::Action enter = engine::Bind(this, [this, config, answer, hasCode] {
        Ostravins::Database::ClientDatabase::Root().Setup();  // may hold what another player was told in this run
        config->SetViewerID(answer.viewerID);
        const bool isNew = config->InstallID() != answer.installID;
        const bool isKept =
            !hasCode || config->TakeOver(answer.viewerID, answer.installID, answer.pcode, answer.pass) || !isNew;
        AppDelegator::Instance()->WhenSaved(
            isKept, engine::Bind(this, [this] { GoTo(&SceneTitle::AssetBundleVersionCheck); }));
    });
    if (!hasCode || config->InstallID() == 0 || config->InstallID() == answer.installID) return enter();
    // The player of this device may only be missing today: his code is the one thing that finds him again.
    CommonUI::Instance()->SystemDialog()->OpenMessageDoubleDialogAfterCloseMessage(
        "", BuiltinText("Msg_Buildin_10009810"), BuiltinText("Msg_Public_10000200"), enter,
        BuiltinText("Msg_Public_10000300"), engine::Bind(this, &SceneTitle::StartUp), 0, true);
}

void SceneTitle::OnLoginAtOtherDevices() {
    Alert(Tavro::NameId("Msg_Buildin_10008800"), engine::Bind(this, [this] {
              AppDelegator::Instance()->ConfigInstance()->ClearIdAndResetMemory();
              StartUp();
          }));
}

void SceneTitle::AssetBundleVersionCheck(Signal signal) {
    using State = AssetBundleVersionCheckState;
    if (signal == Signal::Enter) {
        AssetBundleVersionCheckStateValue = State::WabApiWaitting;
        AppDelegator::Instance()->VersionControllerValue()->GetServerCurrent(
            engine::Bind(this, &SceneTitle::OnVersions));
    } else if (signal == Signal::Execute && AssetBundleVersionCheckStateValue == State::ReloadedMaster) {
        AssetBundleVersionCheckStateValue = State::None;
        ToNextScene();
    }
}

void SceneTitle::OnVersions(int master, int standard, int extra) {
    if (master < 0) return LoginFailed();  // that is no new version
    AppDelegator* app = AppDelegator::Instance();
    if (std::tie(master, standard, extra) == app->ConfigInstance()->CurrentVersion().Numbers())
        return GoTo(&SceneTitle::UnfinishBattleCheck);
    AssetBundleVersionCheckStateValue = AssetBundleVersionCheckState::RealodingMaster;
    app->ReloadMaster(engine::Bind(
        this, [this] { AssetBundleVersionCheckStateValue = AssetBundleVersionCheckState::ReloadedMaster; }));
}

void SceneTitle::UnfinishBattleCheck(Signal signal) {
    if (signal == Signal::Enter) {
        isFinishQuestCheck = isFinishWorldCheck = false;
        isIgnoreMovie = true;
        subFsm.Transition({this, &SceneTitle::CheckUnfinishQuestBattle});
    } else if (signal == Signal::Execute && isFinishQuestCheck && isFinishWorldCheck) {
        isIgnoreMovie = false;
        GoTo(&SceneTitle::StoriesPlayerCheck);
    }
}

void SceneTitle::CheckUnfinishQuestBattle(Signal signal) {
    if (signal == Signal::Enter)
        GameRecoveryManager::CheckUnfinishedQuestBattle(
            engine::Bind(this,
                         [this](bool isFound, const GameRecoveryManager::QuestBody& quest) {
                             GameRecoveryManager::Remember(isFound, quest);
                             isFinishQuestCheck = true;
                         }),
            engine::Bind(this, &SceneTitle::LoginFailed));
    else if (signal == Signal::Execute && isFinishQuestCheck)
        subFsm.Transition({this, &SceneTitle::CheckUnfinishWorldBattle});
}

void SceneTitle::CheckUnfinishWorldBattle(Signal signal) {
    if (signal == Signal::Enter)
        GameRecoveryManager::CheckUnfinishedWorldBattle(
            engine::Bind(this,
                         [this](bool isFound, const GameRecoveryManager::WorldBody& world) {
                             GameRecoveryManager::Remember(isFound, world);
                             isFinishWorldCheck = true;
                         }),
            engine::Bind(this, &SceneTitle::LoginFailed));
    else if (signal == Signal::Execute && isFinishWorldCheck) subFsm.Transition(nullptr);
}

void SceneTitle::StoriesPlayerCheck(Signal signal) {
    if (signal != Signal::Enter) return;
    isIgnoreMovie = true;
    TutorialManager::CheckStories(
        engine::Bind(this,
                     [this] {
                         isIgnoreMovie = false;
                         ToNextScene();
                     }),
        engine::Bind(this, &SceneTitle::LoginFailed));
}

void SceneTitle::SignInError(Signal signal) {
    if (signal != Signal::Enter) return;
    if (MorvathUtil::Instance()->AuthResult() != MorvathUtil::AuthResultType::AccessTokenPurged) return LoginFailed();
    MorvathUtil::Instance()->ResetUser();
    OnLoginAtOtherDevices();
}

void SceneTitle::LoginFailed() {
    if (!AppDelegator::IsNoticeOpen()) Alert(Tavro::NameId("Msg_Buildin_10009800"), nullptr);
    StartUp();
}
