#include "platform_sdk/MorvathUtil.h"

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "platform_sdk/binding/AuthManager.h"
#include "platform_sdk/binding/BillingService.h"
#include "platform_sdk/binding/MorvathSDK.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/WebApiError.h"

REGISTER_COMPONENT(MorvathUtil)

using Morvath::AuthManager;
using Morvath::Error;
using Morvath::GameInfo;
using Morvath::ServiceManager;

namespace {

/// The first title comes before the master data, so its dialogs find their texts in the built-in sheet.
std::string Text(std::uint32_t id) {
    const std::string text = GameMessageUtil::GetMessage(id);
    return text.empty() ? BuiltinText(id) : text;
}

/// 0 after a success, and never after a failure, even if the SDK has left out the error.
std::int32_t CodeOf(bool isSuccess, const std::optional<Error>& error) {
    if (isSuccess) return 0;
    return error && error->hasError() ? error->getCode()
                                      : static_cast<int>(Morvath::AuthError::AuthServerInternalError);
}

}  // namespace

MorvathUtil* MorvathUtil::Instance() {
    static engine::Ref<MorvathUtil> morvathUtil;
    if (!morvathUtil) {
        engine::SceneObject* object = engine::SceneObject::Make("MorvathUtil");
        object->KeepAcrossScenes();
        morvathUtil = object->Add<MorvathUtil>();
    }
    return morvathUtil;
}

static bool IsSdkReady() {
    const auto sdk = MorvathSDK::getInstance();
    return sdk && sdk->isInitialized();
}

std::optional<engine::Routine> MorvathUtil::MorvathSDKInitialize() {
    clearValiable();
    SetMorvathConfiguration();
    setAuthCallback(AuthCallbackType::Initialize);
    if (IsSdkReady()) return std::nullopt;
    return DoSDKInitialize();
}

void MorvathUtil::clearValiable() {
    resetGuestUserHandlerCallback = nullptr;
    userDataMigrationHandlerCallback = nullptr;
    billingProductInfoVector = {};
}

engine::Routine MorvathUtil::DoSDKInitialize() {
    auto sdk = MorvathSDK::getInstance();
    if (!sdk)  // a build without the publisher's libraries
        SignInError(static_cast<int>(MorvathSDK::OnlineModeError::IsNotInitializedError));
    else if (!sdk->isInitializing())  // by a title that was left meanwhile
        sdk->initialize(config,
                        engine::Bind(this,
                                     [this](bool isSuccess, const auto&, const std::optional<Error>& error) {
                                         if (!isSuccess) SignInError(CodeOf(isSuccess, error));
                                     }),
                        Morvath::ThreadDispatcherHelper::Dispatcher());
    while (!IsSdkReady()) co_await engine::NextFrame();
}

void MorvathUtil::SetMorvathConfiguration() {
    config.setApplicationPhase(GameInfo::AppPhase)
        .setDebugLevel(GameInfo::AppDebugLevel)
        .setAllowAndroidInternalStorage(GameInfo::AllowInternalStorage)
        .setGuestResetTimeLimit(GameInfo::GuestResetTimeLimitInHours)
        .setHarnNoticeTimeoutSeconds(GameInfo::NoticeTimeoutSeconds)
        .setVemoAdapterTimeoutSeconds(GameInfo::VemoAdapterTimeoutSeconds)
        .setOffLineMode(GameInfo::OfflineMode)
        .setUILanguage(GameInfo::Language)
        .setGcmProjectNumber(GameInfo::GcmProjectNumber());
    config.networkConfiguration()
        .setMaximumOperationNumber(GameInfo::NetworkMaxOperationNumber)
        .setTimeout(GameInfo::NetworkTimeoutSeconds)
        .setMaximumCacheSize(GameInfo::NetworkMaxCacheSizeInBytes);
    Morvath::StringList hosts;
    for (const std::string& host : GameInfo::ValidHostsForQuib())
        if (const auto trimmed = engine::Trim(host); !trimmed.empty()) hosts.Add(std::string(trimmed));
    config.setValidHostsForQuib(hosts);
    config.dolmConfiguration()
        .setProjectName(GameInfo::DolmProjectName)
        .setServerDomain(GameInfo::DolmServerDomain())
        .setServerPort(GameInfo::DolmServerPort)
        .setStabilityKey(GameInfo::DolmStabilityKey());
}

void MorvathUtil::setAuthCallback(AuthCallbackType authCallbackType) {
    auto auth = AuthManager::getInstance();
    if (!auth) return;
    auth->setCredentialsChangedCallback(engine::Bind(this, [] {}));
    const bool isInitialize = authCallbackType == AuthCallbackType::Initialize,
               isTitle = authCallbackType == AuthCallbackType::TitleLinkage;
    if (isTitle) SetIsSelectedStartMigrateOrCancel(false);
    if (!isInitialize)
        SetUserDataMigrationOption(isTitle ? MigrationOption::AuthMigrationUserCancel
                                           : MigrationOption::AuthMigrateCurrentUserData);
    auth->setAuthUserDataMigrationOptionHandler(
        engine::Bind(this, [this, isInitialize, isTitle](const std::string&, const auto& reply) {
            userDataMigrationHandlerCallback = reply;
            if (isInitialize) return reply(MigrationOption::AuthMigrateCurrentUserData);
            if (!isTitle) return DispLoadOrMigrateSelectDialog();
            SetIsSelectedStartMigrateOrCancel(true);
            DispLoadOrCancelSelectDialog();
        }));
    auth->setAuthResetGuestUserHandler(engine::Bind(this, [this, isInitialize](const auto& reply) {
        resetGuestUserHandlerCallback = reply;
        if (isInitialize) reply(true);
    }));
}

engine::Action MorvathUtil::Choose(MigrationOption option) {
    return engine::Bind(this, [this, option, asking = lastSignIn] {
        SetUserDataMigrationOption(option);
        if (asking) asking->Choice = option;
        ReplyMigration(option);
    });
}

void MorvathUtil::ReplyMigration(MigrationOption option) const {
    if (userDataMigrationHandlerCallback) userDataMigrationHandlerCallback(option);
}

void MorvathUtil::displayAuthDialog() {
    const auto ask = [](std::uint32_t body, std::uint32_t right, engine::Action onRight, std::uint32_t left,
                        engine::Action onLeft) {
        CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
            Text(Tavro::NameId("Msg_System_10004200")), Text(body), Text(right), std::move(onRight), Text(left),
            std::move(onLeft));
    };
    if (resetGuestUserHandlerCallback) {
        const auto reply = [this](bool shouldReset) {
            return engine::Bind(this, [reply = resetGuestUserHandlerCallback, shouldReset] { reply(shouldReset); });
        };
        ask(Tavro::NameId("Msg_System_10004300"), Tavro::NameId("Msg_System_10004400"), reply(true),
            Tavro::NameId("Msg_System_10004500"), reply(false));
    } else if (userDataMigrationHandlerCallback) {
        const auto reply = [this](MigrationOption option) {
            return engine::Bind(this, [this, option] { ReplyMigration(option); });
        };
        ask(Tavro::NameId("Msg_System_10004700"), Tavro::NameId("Msg_System_10004800"),
            reply(MigrationOption::AuthLoadExistingUserData), Tavro::NameId("Msg_System_10004900"),
            reply(MigrationOption::AuthMigrateCurrentUserData));
    }
}

void MorvathUtil::DispLoadOrCancelSelectDialog() {
    CommonUI::Instance()->SystemDialog()->OpenMessageDoubleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10009100"), BuiltinText("Msg_Buildin_10008900"), BuiltinText("Msg_Buildin_10003000"),
        Choose(MigrationOption::AuthLoadExistingUserData), BuiltinText("Msg_Buildin_10000100"),
        Choose(MigrationOption::AuthMigrationUserCancel));
}

void MorvathUtil::DispLoadOrMigrateSelectDialog() {
    CommonUI::Instance()->Dialog()->OpenMessageTripleDialogAfterCloseMessage(
        Text(Tavro::NameId("Msg_System_10004200")), Text(Tavro::NameId("Msg_System_10004700")),
        Text(Tavro::NameId("Msg_System_10004800")), Choose(MigrationOption::AuthLoadExistingUserData),
        Text(Tavro::NameId("Msg_System_10004900")), Choose(MigrationOption::AuthMigrateCurrentUserData),
        Text(Tavro::NameId("Msg_Public_10001700")), Choose(MigrationOption::AuthMigrationUserCancel));
}

Morvath::AuthManager::AuthManagerCallbackDelegate MorvathUtil::AwaitSignIn(bool isBillingStarted) {
    lastSignIn = std::make_shared<SignIn>();
    return engine::Bind(this, [this, isBillingStarted, request = lastSignIn](bool isSuccess, const auto& error) {
        if (isSuccess && isBillingStarted) BillingServiceInitialize();
        request->Result = static_cast<AuthResultType>(CodeOf(isSuccess, error));
        request->IsAnswered = true;
        if (request != lastSignIn) return;  // who asked since waits for another answer
        SetAuthResult(request->Result);
        AuthSignInProcess = true;
    });
}

auto MorvathUtil::AuthSignIn(Morvath::AuthProvider authProvider) -> SignInPtr {
    setAuthCallback(AuthCallbackType::Initialize);
    AuthManager::getInstance()->signIn(authProvider, AwaitSignIn(true), true);
    return lastSignIn;
}

auto MorvathUtil::AuthReflesh() -> SignInPtr {
    AuthManager::getInstance()->refresh(AwaitSignIn(true), true);
    return lastSignIn;
}

void MorvathUtil::BillingServiceInitialize() {
    if (auto billing = ServiceManager::getInstance()->getService<Morvath::BillingService>())
        billing->initialize(nullptr, true);
}

auto MorvathUtil::CheckLinkedVemoAccount() -> SignInPtr {
    setAuthCallback(AuthCallbackType::TitleLinkage);
    AuthManager::getInstance()->signIn(Morvath::AuthProvider::AuthProviderVemo, AwaitSignIn(false), true);
    return lastSignIn;
}

void MorvathUtil::ToLinkageAuthSignIn(SignInAction completeAction, SignInAction failedAction) {
    setAuthCallback(AuthCallbackType::Linkage);
    lastSignIn = std::make_shared<SignIn>();
    AuthManager::getInstance()->signIn(
        Morvath::AuthProvider::AuthProviderVemo,
        engine::Bind(this,
                     [completeAction, failedAction, request = lastSignIn](bool isSuccess, const auto& error) {
                         request->Result = static_cast<AuthResultType>(CodeOf(isSuccess, error));
                         request->IsAnswered = true;
                         (isSuccess ? completeAction : failedAction)(*request);
                     }),
        true);
}

void MorvathUtil::ResetUser() { AuthManager::getInstance()->signOut(); }
std::string MorvathUtil::getAccessToken() const { return AuthManager::getInstance()->getAccessToken(); }
std::int64_t MorvathUtil::getAccessTokenExpire() const {
    return AuthManager::getInstance()->getAccessTokenExpireTime();
}

void MorvathUtil::SignInError(std::int32_t errorCode) {
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        Text(Tavro::NameId("Msg_System_10004200")),
        AddAuthErrorString(Text(Tavro::NameId("Msg_System_10005000")), errorCode),
        Text(Tavro::NameId("Msg_Public_10002500")), engine::Bind(this, &MorvathUtil::ToTitleScene));
}

std::string MorvathUtil::AddAuthErrorString(const std::string& orgText, std::int32_t errorCode) {
    const auto name = [errorCode]() -> std::string {
        switch (static_cast<AuthResultType>(errorCode)) {
            case AuthResultType::Success: return "Success";
            case AuthResultType::AccessTokenExpired: return "AccessTokenExpired";
            case AuthResultType::AccessTokenInvalid: return "AccessTokenInvalid";
            case AuthResultType::AccessTokenPurged: return "AccessTokenPurged";
        }
        return std::to_string(errorCode);
    };
    return orgText + "\n\n" + engine::FormatText("Error [ {0} ]", name());
}

void MorvathUtil::ToTitleScene() {
    CommonUI::Instance()->FadeCtrl()->FadeOut(1.5f, engine::Bind(this, &Ostravins::WebApi::WebApiError::LoadTitle));
    if (auto* music = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Bgm)) music->FadeOut(2);
}
