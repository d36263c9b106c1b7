#include "home/system/HomeSystemDataTransfer.h"

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUIDialog.h"
#include "platform_sdk/MorvathSDK.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/Morvath.h"
#include "webapi/Title.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemDataTransfer", HomeSystemDataTransfer)

using Morvath::AuthProvider;
using Ostravins::OstravinsSystemUtil;
using Ostravins::WebApi::Bytes;
using Ostravins::WebApi::WebApiClient;
using Ostravins::WebApi::WebApiError;
using Tavro::NameId;
namespace Title = Ostravins::WebApi::Title;

namespace {

constexpr float WindowTime = 0.2f;

void Tell(std::uint32_t title, const std::string& text, std::uint32_t button, engine::Action then = nullptr) {
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        BuiltinText(title), text, BuiltinText(button), std::move(then));
}

void TellOfAccount(const std::string& text) {
    Tell(NameId("Msg_Buildin_10009100"), text, NameId("Msg_Public_10000100"));
}

}  // namespace

void HomeSystemDataTransfer::InitFromTitleMenu(engine::Action inCloseAction) {
    closeAction = std::move(inCloseAction);
    SetTexts();
    for (FlipButton* button :
         {infoButton.Get(), collaboButton.Get(), issueButton.Get(), detailButton.Get(), warningLeftButton.Get(),
          warningRightButton.Get(), codeInputLeftButton.Get(), codeInputRightButton.Get()})
        button->SetSoundPlayerType(Ostravins::GameSound::PlayerType::BuildinSe);

    const auto help = engine::Bind(this, [] { MorvathUtil::Instance()->ShowHelp(); });
    infoButton->Setup(help);
    detailButton->Setup(help);
    collaboButton->Setup(engine::Bind(this, &HomeSystemDataTransfer::VemoLoad));
    issueButton->Setup(engine::Bind(this, [this] { Open(warningBg->Object()); }));
    warningLeftButton->Setup(engine::Bind(this, [this] { Close(warningBg->Object()); }));
    warningRightButton->Setup(engine::Bind(this, [this] {
        Close(warningBg->Object());
        ClearInputs();
        Open(codeInputBg->Object());
    }));
    codeInputLeftButton->Setup(engine::Bind(this, [this] { Close(codeInputBg->Object()); }));
    codeInputRightButton->Setup(engine::Bind(this, [this] {
        const PasswordCheckType result = CheckCodeAndPasswordInput();
        if (result == PasswordCheckType::Valid) ApplyCodeTitle();
        else DataTransferRisultDialog(result, engine::Bind(this, &HomeSystemDataTransfer::ClearInputs));
    }));
    for (const engine::Image* window : {warningBg.Get(), codeInputBg.Get()})
        window->Object()->Parent()->SetActive(false);
    ClearInputs();
}

void HomeSystemDataTransfer::SetTexts() {
    const std::pair<engine::Text*, std::uint32_t> texts[] = {
        {transferLabel, NameId("Msg_Buildin_10002500")},     {transferWord, NameId("Msg_Buildin_10002600")},
        {transferEx, NameId("Msg_Buildin_10002700")},        {vemoLabel, NameId("Msg_Buildin_10002800")},
        {vemoWord, NameId("Msg_Buildin_10002900")},          {issueLabel, NameId("Msg_Buildin_10003100")},
        {issueWord, NameId("Msg_Buildin_10003200")},         {warningWindowTitle, NameId("Msg_Buildin_10003400")},
        {warningWindowWord, NameId("Msg_Buildin_10003500")}, {warningWindowDetail, NameId("Msg_Buildin_10003600")},
        {codeInputTitle, NameId("Msg_Buildin_10003800")},    {codeInputWord, NameId("Msg_Buildin_10003900")},
        {codeInputText, NameId("Msg_Buildin_10004000")},     {passwordInputText, NameId("Msg_Buildin_10004100")}};
    for (const auto& [text, id] : texts) text->SetText(BuiltinText(id));
    const std::pair<FlipButton*, std::uint32_t> buttons[] = {
        {collaboButton, NameId("Msg_Buildin_10003000")},       {issueButton, NameId("Msg_Buildin_10003300")},
        {detailButton, NameId("Msg_Buildin_10003700")},        {warningLeftButton, NameId("Msg_Buildin_10005100")},
        {warningRightButton, NameId("Msg_Buildin_10005000")},  {codeInputLeftButton, NameId("Msg_Buildin_10005100")},
        {codeInputRightButton, NameId("Msg_Buildin_10005200")}};
    for (const auto& [button, id] : buttons) button->SetButtonText(BuiltinText(id));
}

void HomeSystemDataTransfer::Open(engine::SceneObject* window, engine::Action callback) {
    window->Parent()->SetActive(true);
    window->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(window, {1, 1, 1}, WindowTime).OnComplete(std::move(callback)));
}

void HomeSystemDataTransfer::Close(engine::SceneObject* window, engine::Action callback) {
    engine::Play(engine::Scale(window, {0, 0, 0}, WindowTime).OnComplete(engine::Bind(window, [window, callback] {
        window->Parent()->SetActive(false);
        callback();
    })));
}

// --- a code

void HomeSystemDataTransfer::ClearInputs() {
    codeInput->SetText("");
    passwordInput->SetText("");
}

auto HomeSystemDataTransfer::CheckCodeAndPasswordInput() const -> PasswordCheckType {
    if (codeInput->GetText().empty()) return PasswordCheckType::EmptyCode;
    return passwordInput->GetText().empty() ? PasswordCheckType::EmptyPassword : PasswordCheckType::Valid;
}

void HomeSystemDataTransfer::DataTransferRisultDialog(PasswordCheckType result, engine::Action then) {
    static constexpr std::pair<std::uint32_t, std::uint32_t> texts[] = {
        {NameId("Msg_Buildin_10004400"), NameId("Msg_Buildin_10004500")},
        {NameId("Msg_Buildin_10004200"), NameId("Msg_Buildin_10004700")},
        {NameId("Msg_Buildin_10004300"), NameId("Msg_Buildin_10004600")},
        {NameId("Msg_Buildin_10004300"), NameId("Msg_Buildin_10004800")}};
    const auto& [title, text] = texts[static_cast<std::size_t>(result)];
    Tell(title, BuiltinText(text), NameId("Msg_Buildin_10005000"), std::move(then));
}

void HomeSystemDataTransfer::ApplyCodeTitle() {
    answerLock = InputMask::Lock(InputMask::LockType::ConnectingImage);
    const Ostravins::Config* config = AppDelegator::Instance()->ConfigInstance();
    Title::ApplyRcode(codeInput->GetText(), passwordInput->GetText(), config->PCode(), config->Pass(),
                      static_cast<std::uint32_t>(OstravinsSystemUtil::GetPlatform()),
                      engine::Bind(this, &HomeSystemDataTransfer::OnCodeApplied),
                      engine::Bind(this, [this] { answerLock.Release(); }));
}

void HomeSystemDataTransfer::OnCodeApplied(const std::vector<std::uint8_t>& bytes) {
    answerLock.Release();
    Title::TitleApplyRcodeResponse answer;
    WebApiClient::ForgetErrorCode();
    if (Title::TitleApplyRcodeResponse::Deserialize(answer, bytes)) {
        TakeOver(answer.rcodeResult);
        DataTransferRisultDialog(PasswordCheckType::Valid, engine::Bind(this, [this] {
                                     Close(codeInputBg->Object());
                                     closeAction();
                                 }));
    } else if (WebApiClient::LastErrorCode() ==
               static_cast<std::int32_t>(WebApiError::GetSupportedErrorCode(WebApiError::Supported::NgTakeoverCode))) {
        DataTransferRisultDialog(PasswordCheckType::InvalidCodeOrPassword,
                                 engine::Bind(this, &HomeSystemDataTransfer::ClearInputs));
    }
}

void HomeSystemDataTransfer::TakeOver(const Ostravins::WebApi::Container::RcodeResult& account) {
    // At once: a code is good once, and a game that ends now would lose the account.
    AppDelegator::Instance()->ConfigInstance()->TakeOver(account.viewerID, account.installID, account.pcode,
                                                         account.pass);
}

// --- the publisher's account

void HomeSystemDataTransfer::VemoLoad() {
    fsm = Quon::FiniteStateMachine({this, &HomeSystemDataTransfer::VemoLoginStart});
}

void HomeSystemDataTransfer::VemoLoginStart(Signal signal) {
    if (signal != Signal::Execute) return;
    GoTo(MorvathUtil::Instance()->getAccessToken().empty() ? &HomeSystemDataTransfer::AuthSignIn
                                                           : &HomeSystemDataTransfer::AccessTokenExpireCheck);
}

void HomeSystemDataTransfer::AuthSignIn(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) {
        sdk->AuthSignInProcess = false;
        sdk->AuthSignIn(AuthProvider::AuthProviderGuest);
    } else if (signal == Signal::Execute && sdk->AuthSignInProcess) {
        AfterSignIn();
    }
}

void HomeSystemDataTransfer::AfterSignIn() {
    GoTo(MorvathUtil::Instance()->AuthResult() == MorvathUtil::AuthResultType::Success
             ? &HomeSystemDataTransfer::VemoLoadLogic
             : &HomeSystemDataTransfer::SignInError);
}

void HomeSystemDataTransfer::AccessTokenExpireCheck(Signal signal) {
    if (signal != Signal::Enter) return;
    namespace Api = Ostravins::WebApi::Morvath;
    Api::CheckTokenExpire(
        MorvathUtil::Instance()->getAccessTokenExpire(),
        engine::Bind(this,
                     [this](const Bytes& bytes) {
                         Api::MorvathCheckTokenExpireResponse answer;
                         const bool isGood =
                             Api::MorvathCheckTokenExpireResponse::Deserialize(answer, bytes) && answer.result;
                         GoTo(isGood ? &HomeSystemDataTransfer::AuthReflesh : &HomeSystemDataTransfer::SignInError);
                     }),
        engine::Bind(this, [this] { GoTo(&HomeSystemDataTransfer::SignInError); }));
}

void HomeSystemDataTransfer::AuthReflesh(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) {
        sdk->AuthSignInProcess = false;
        sdk->AuthReflesh();
    } else if (signal == Signal::Execute && sdk->AuthSignInProcess) {
        if (sdk->IsTokenUsedUp()) GoTo(&HomeSystemDataTransfer::AuthSignIn);
        else AfterSignIn();
    }
}

void HomeSystemDataTransfer::VemoLoadLogic(Signal signal) {
    MorvathUtil* sdk = MorvathUtil::Instance();
    if (signal == Signal::Enter) {
        if (Morvath::AuthManager::getInstance()->getProviderId() == AuthProvider::AuthProviderVemo) {
            TellOfAccount(BuiltinText("Msg_Buildin_10009700"));
            return fsm.Transition(nullptr);
        }
        sdk->AuthSignInProcess = false;
        sdk->CheckLinkedVemoAccount();
    } else if (signal == Signal::Execute && sdk->AuthSignInProcess) {
        fsm.Transition(nullptr);
        if (sdk->AuthResult() == MorvathUtil::AuthResultType::Success && sdk->IsSelectedStartMigrateOrCancel() &&
            sdk->UserDataMigrationOption() == MorvathUtil::MigrationOption::AuthLoadExistingUserData)
            LoadUserData();
    }
}

void HomeSystemDataTransfer::LoadUserData() {
    const auto* auth = Morvath::AuthManager::getInstance();
    Title::PlayerLoadUserData(auth->getUserKey(), static_cast<std::uint32_t>(auth->getProviderId()),
                              auth->getProviderKey(), auth->getAccessToken(),
                              static_cast<std::uint32_t>(OstravinsSystemUtil::GetPlatform()),
                              engine::Bind(this,
                                           [this](const Bytes& bytes) {
                                               Title::PlayerLoadUserDataResponse answer;
                                               if (!Title::PlayerLoadUserDataResponse::Deserialize(answer, bytes))
                                                   return;
                                               TakeOver(answer.rcodeResult);
                                               TellOfAccount(BuiltinText("Msg_Buildin_10009000"));
                                           }),
                              engine::Bind(this, [this] { GoTo(&HomeSystemDataTransfer::SignInError); }));
}

void HomeSystemDataTransfer::SignInError(Signal signal) {
    if (signal != Signal::Enter) return;
    TellOfAccount(MorvathUtil::Instance()->AddAuthErrorString(BuiltinText("Msg_Buildin_10009900")));
    fsm.Transition(nullptr);
}
