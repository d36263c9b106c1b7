#include "platform_sdk/MorvathUtil.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "home/system/AccountLink.h"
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
    setAuthCallback();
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

void MorvathUtil::setAuthCallback() {
    auto auth = AuthManager::getInstance();
    if (!auth) return;
    auth->setCredentialsChangedCallback(engine::Bind(this, [] {}));
    auth->setAuthUserDataMigrationOptionHandler(engine::Bind(this, [this](const std::string&, const auto& reply) {
        userDataMigrationHandlerCallback = reply;
        SignIn& asking = *Asking();
        asking.IsAsked = true;
        switch (asking.Kind) {
            case AuthCallbackType::Initialize: return reply(MigrationOption::AuthMigrateCurrentUserData);
            case AuthCallbackType::Linkage:
                return AccountLink::WhenFree(engine::Bind(this, &MorvathUtil::DispLoadOrMigrateSelectDialog));
            case AuthCallbackType::TitleLinkage:
                return asking.IsGivenUp ? reply(MigrationOption::AuthMigrationUserCancel)
                                        : DispLoadOrCancelSelectDialog();
        }
    }));
    auth->setAuthResetGuestUserHandler(engine::Bind(this, [this](const auto& reply) {
        resetGuestUserHandlerCallback = reply;
        if (Asking()->Kind == AuthCallbackType::Initialize) reply(true);
    }));
}

engine::Action MorvathUtil::Choose(MigrationOption option) {
    return engine::Bind(this, [this, option, asking = Asking()] {
        SetUserDataMigrationOption(option);
        asking->Choice = option;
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

Morvath::AuthManager::AuthManagerCallbackDelegate MorvathUtil::Await(std::shared_ptr<SignIn> signIn,
                                                                     SignInAction answered) {
    return engine::Bind(this, [this, signIn, answered](bool isSuccess, const auto& error) {
        std::erase(unanswered, signIn);
        signIn->Result = static_cast<AuthResultType>(CodeOf(isSuccess, error));
        signIn->IsAnswered = true;
        answered(*signIn);
    });
}

auto MorvathUtil::Begin(Morvath::AuthProvider provider, AuthCallbackType kind, SignInAction answered)
    -> std::shared_ptr<SignIn> {
    const auto signIn = unanswered.emplace_back(std::make_shared<SignIn>(SignIn{.Kind = kind}));
    AuthManager::getInstance()->signIn(provider, Await(signIn, std::move(answered)), true);
    return signIn;
}

auto MorvathUtil::AuthSignIn(Morvath::AuthProvider authProvider) -> SignInPtr {
    return lastSignIn = Begin(
               authProvider, AuthCallbackType::Initialize, engine::Bind(this, &MorvathUtil::BillingServiceInitialize));
}

auto MorvathUtil::AuthReflesh() -> SignInPtr {
    lastSignIn = std::make_shared<SignIn>();
    AuthManager::getInstance()->refresh(
        Await(lastSignIn, engine::Bind(this, &MorvathUtil::BillingServiceInitialize)), true);
    return lastSignIn;
}

void MorvathUtil::BillingServiceInitialize(const SignIn& signIn) {
    if (signIn.Result != AuthResultType::Success) return;
    if (auto billing = ServiceManager::getInstance()->getService<Morvath::BillingService>())
        billing->initialize(nullptr, true);
}

auto MorvathUtil::CheckLinkedVemoAccount() -> SignInPtr {
    return lastSignIn = Begin(Morvath::AuthProvider::AuthProviderVemo, AuthCallbackType::TitleLinkage, nullptr);
}

void MorvathUtil::GiveUp(const SignInPtr& signIn) {
    for (const auto& one : unanswered)
        if (one == signIn) one->IsGivenUp = true;
}

void MorvathUtil::ToLinkageAuthSignIn(SignInAction completeAction, SignInAction failedAction) {
    // Another one would end the one that is under way.
    if (std::ranges::find(unanswered, AuthCallbackType::Linkage, &SignIn::Kind) != unanswered.end()) return;
    Begin(Morvath::AuthProvider::AuthProviderVemo, AuthCallbackType::Linkage,
          engine::Bind(this, [completeAction, failedAction](const SignIn& signIn) {
              (signIn.Result == AuthResultType::Success ? completeAction : failedAction)(signIn);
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
    CommonUI::Instance()->FadeCtrl()->FadeOut(1.5f, engine::Bind(this, &Ostravins::WebApi::WebApiError::LoadTitle));
    if (auto* music = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Bgm)) music->FadeOut(2);
}
