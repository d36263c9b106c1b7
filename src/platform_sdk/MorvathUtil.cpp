#include "platform_sdk/MorvathUtil.h"

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "home/town/HomeUIDialog.h"
#include "platform_sdk/MorvathSDK.h"
#include "ui/CommonUI.h"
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

std::optional<engine::Routine> MorvathUtil::MorvathSDKInitialize() {
    userDataMigrationHandlerCallback = nullptr;
    SetMorvathConfiguration();
    setAuthCallback(AuthCallbackType::Initialize);
    if (MorvathSDK::getInstance()->isInitialized()) return std::nullopt;
    return DoSDKInitialize();
}

engine::Routine MorvathUtil::DoSDKInitialize() {
    MorvathSDK::getInstance()->initialize(config, engine::Bind(this, [this](const Error& error) {
        if (error.hasError()) SignInError(error.getCode());
    }));
    while (!MorvathSDK::getInstance()->isInitialized()) co_await engine::NextFrame();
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
        if (const auto trimmed = engine::Trim(host); !trimmed.empty()) hosts.emplace_back(trimmed);
    config.setValidHostsForQuib(hosts);
    config.dolmConfiguration()
        .setProjectName(GameInfo::DolmProjectName)
        .setServerDomain(GameInfo::DolmServerDomain())
        .setServerPort(GameInfo::DolmServerPort)
        .setStabilityKey(GameInfo::DolmStabilityKey());
}

void MorvathUtil::setAuthCallback(AuthCallbackType authCallbackType) {
    AuthManager* auth = AuthManager::getInstance();
    const bool isInitialize = authCallbackType == AuthCallbackType::Initialize,
               isTitle = authCallbackType == AuthCallbackType::TitleLinkage;
    if (isTitle) SetIsSelectedStartMigrateOrCancel(false);
    if (!isInitialize)
        SetUserDataMigrationOption(isTitle ? MigrationOption::AuthMigrationUserCancel
                                           : MigrationOption::AuthMigrateCurrentUserData);
    auth->setAuthUserDataMigrationOptionHandler(
        engine::Bind(this, [this, isInitialize, isTitle](const std::string&, const AuthManager::MigrationReply& reply) {
            userDataMigrationHandlerCallback = reply;
            if (isInitialize) return reply(MigrationOption::AuthMigrateCurrentUserData);
            if (!isTitle) return DispLoadOrMigrateSelectDialog();
            SetIsSelectedStartMigrateOrCancel(true);
            DispLoadOrCancelSelectDialog();
        }));
    auth->setAuthResetGuestUserHandler(engine::Bind(this, [isInitialize](const AuthManager::ResetReply& reply) {
        if (isInitialize) reply(true);
    }));
}

engine::Action MorvathUtil::Choose(MigrationOption option) {
    return engine::Bind(this, [this, option] {
        SetUserDataMigrationOption(option);
        if (userDataMigrationHandlerCallback) userDataMigrationHandlerCallback(option);
    });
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

void MorvathUtil::AuthSignIn(Morvath::AuthProvider authProvider) {
    setAuthCallback(AuthCallbackType::Initialize);
    AuthManager::getInstance()->signIn(authProvider, engine::Bind(this, &MorvathUtil::OnSignIn));
}

void MorvathUtil::AuthReflesh() { AuthManager::getInstance()->refresh(engine::Bind(this, &MorvathUtil::OnSignIn)); }

void MorvathUtil::OnSignIn(const Error& error) {
    if (!error.hasError()) return BillingServiceInitialize();
    SetAuthResult(static_cast<AuthResultType>(error.getCode()));
    AuthSignInProcess = true;
}

void MorvathUtil::BillingServiceInitialize() {
    if (auto* billing = ServiceManager::getInstance()->getService<Morvath::BillingService>())
        billing->initialize(nullptr);
    SetAuthResult(AuthResultType::Success);
    AuthSignInProcess = true;
}

void MorvathUtil::CheckLinkedVemoAccount() {
    setAuthCallback(AuthCallbackType::TitleLinkage);
    AuthManager::getInstance()->signIn(Morvath::AuthProvider::AuthProviderVemo,
                                       engine::Bind(this, [this](const Error& error) {
                                           SetAuthResult(static_cast<AuthResultType>(error.getCode()));
                                           AuthSignInProcess = true;
                                       }));
}

void MorvathUtil::ToLinkageAuthSignIn(engine::Action completeAction, engine::Action failedAction) {
    setAuthCallback(AuthCallbackType::Linkage);
    AuthManager::getInstance()->signIn(
        Morvath::AuthProvider::AuthProviderVemo, engine::Bind(this, [completeAction, failedAction](const Error& error) {
            engine::RunGuarded("account link", error.hasError() ? failedAction : completeAction);
        }));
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
    CommonUI::Instance()->FadeCtrl()->FadeOut(1.5f, engine::Bind(this, [] {
        CommonUI::Instance()->SetHeaderActive(false);
        CommonUI::Instance()->SetFooterActive(false);
        Ostravins::WebApi::WebApiError::LoadTitle();
    }));
    if (auto* music = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Bgm)) music->FadeOut(2);
}
