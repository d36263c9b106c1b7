#include "home/system/HomeSystemDataTransfer.h"

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "platform_sdk/MorvathUtil.h"
#include "platform_sdk/binding/AuthManager.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Morvath.h"
#include "webapi/Title.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemDataTransfer", HomeSystemDataTransfer)

using Morvath::AuthProvider;
using Ostravins::OstravinsSystemUtil;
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

/// At once, and whatever became of the screen: a code is good once, and the account would be lost.
void TakeOver(const Ostravins::WebApi::Container::RcodeResult& account, engine::Action then) {
    AppDelegator* app = AppDelegator::Instance();
    app->WhenSaved(app->ConfigInstance()->TakeOver(account.viewerID, account.installID, account.pcode, account.pass),
                   std::move(then));
}

}  // namespace

// --- what both hosts share

void HomeSystemDataTransfer::SetTexts(bool isTitle) {
    const auto say = [isTitle](const char* town, const char* title) {
        return isTitle ? BuiltinText(title) : MessageText(town);
    };
    const std::tuple<engine::Text*, const char*, const char*> texts[] = {
        {transferLabel, "Msg_System_10000402", "Msg_Buildin_10002500"},
        {transferWord, "Msg_System_10000403", "Msg_Buildin_10002600"},
        {transferEx, "Msg_System_10000404", "Msg_Buildin_10002700"},
        {vemoLabel, "Msg_System_10000405", "Msg_Buildin_10002800"},
        {vemoWord, "Msg_System_10000406", "Msg_Buildin_10002900"},
        {issueLabel, "Msg_System_10000407", "Msg_Buildin_10003100"},
        {issueWord, "Msg_System_10000408", "Msg_Buildin_10003200"},
        {warningWindowTitle, "Msg_System_10000411", "Msg_Buildin_10003400"},
        {warningWindowWord, "Msg_System_10000412", "Msg_Buildin_10003500"},
        {warningWindowDetail, "Msg_System_10000413", "Msg_Buildin_10003600"}};
    for (const auto& [text, town, title] : texts) text->SetText(say(town, title));
    const std::tuple<FlipButton*, const char*, const char*> buttons[] = {
        {collaboButton, "Msg_System_10000305", "Msg_Buildin_10003000"},
        {issueButton, "Msg_System_10000410", "Msg_Buildin_10003300"},
        {detailButton, "Msg_System_10000414", "Msg_Buildin_10003700"},
        {warningLeftButton, "Msg_Public_10002500", "Msg_Buildin_10005100"},
        {warningRightButton, "Msg_Public_10000100", "Msg_Buildin_10005000"}};
    for (const auto& [button, town, title] : buttons) button->SetButtonText(say(town, title));
}

void HomeSystemDataTransfer::SetUp(bool isTitle, engine::Action collaborate, engine::SceneObject* next) {
    SetTexts(isTitle);
    const auto help = engine::Bind(this, [] { MorvathUtil::Instance()->ShowHelp(); });
    infoButton->Setup(help);
    detailButton->Setup(help);
    collaboButton->Setup(engine::Bind(this, [collaborate] { collaborate(); }));
    issueButton->Setup(engine::Bind(this, [this] { Open(warningBg->Object()); }));
    warningLeftButton->Setup(engine::Bind(this, [this] { Close(warningBg->Object()); }));
    warningRightButton->Setup(engine::Bind(this, [this, next] {
        Close(warningBg->Object());
        ClearInputs();
        Open(next);
    }));
    for (const engine::Image* window : {warningBg.Get(), passBg.Get(), codeBg.Get(), codeInputBg.Get()})
        window->Object()->Parent()->SetActive(false);
    ClearInputs();
}

void HomeSystemDataTransfer::ClearInputs() {
    for (engine::InputField* field : {input.Get(), codeInput.Get(), passwordInput.Get()}) field->SetText("");
}

void HomeSystemDataTransfer::Open(engine::SceneObject* window, engine::Action callback) {
    window->Parent()->SetActive(true);
    open = ::OpenWindow(window, engine::Bind(this, [this, window] { Close(window); }));
    window->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(window, {1, 1, 1}, WindowTime).OnComplete(std::move(callback)));
}

void HomeSystemDataTransfer::Close(engine::SceneObject* window, engine::Action callback) {
    open.Leave(
        engine::Play(engine::Scale(window, {0, 0, 0}, WindowTime).OnComplete(engine::Bind(window, [window, callback] {
            window->Parent()->SetActive(false);
            callback();
        }))));
}

void HomeSystemDataTransfer::Reset() {
    for (const engine::Image* window : {warningBg.Get(), passBg.Get(), codeBg.Get()}) Close(window->Object());
}

// --- the title's menu takes a code

void HomeSystemDataTransfer::InitFromTitleMenu(engine::Action inCloseAction) {
    closeAction = std::move(inCloseAction);
    SetUp(true, engine::Bind(this, &HomeSystemDataTransfer::VemoLoad), codeInputBg->Object());
    codeInputTitle->SetText(BuiltinText("Msg_Buildin_10003800"));
    codeInputWord->SetText(BuiltinText("Msg_Buildin_10003900"));
    codeInputText->SetText(BuiltinText("Msg_Buildin_10004000"));
    passwordInputText->SetText(BuiltinText("Msg_Buildin_10004100"));
    codeInputLeftButton->SetButtonText(BuiltinText("Msg_Buildin_10005100"));
    codeInputRightButton->SetButtonText(BuiltinText("Msg_Buildin_10005200"));
    for (FlipButton* button :
         {infoButton.Get(), collaboButton.Get(), issueButton.Get(), detailButton.Get(), warningLeftButton.Get(),
          warningRightButton.Get(), codeInputLeftButton.Get(), codeInputRightButton.Get()})
        button->SetSoundPlayerType(Ostravins::GameSound::PlayerType::BuildinSe);
    codeInputLeftButton->Setup(engine::Bind(this, [this] { Close(codeInputBg->Object()); }));
    codeInputRightButton->Setup(engine::Bind(this, [this] {
        const PasswordCheckType result = CheckCodeAndPasswordInput();
        if (result == PasswordCheckType::Valid) ApplyCodeTitle();
        else DataTransferRisultDialog(result, engine::Bind(this, &HomeSystemDataTransfer::ClearInputs));
    }));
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
    if (AppDelegator::Instance()->ConfigInstance()->Save()) return RequestAccount();
    // No code is spent yet, and he has a player to go on with.
    CommonUI::Instance()->SystemDialog()->OpenMessageDoubleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10006000"), BuiltinText("Msg_Buildin_10006100"), BuiltinText("Msg_Buildin_10007000"),
        engine::Bind(this, &HomeSystemDataTransfer::ApplyCodeTitle), BuiltinText("Msg_Buildin_10005100"), nullptr);
}

void HomeSystemDataTransfer::RequestAccount() {
    AppDelegator* app = AppDelegator::Instance();
    const Ostravins::Config* config = app->ConfigInstance();
    const auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::ConnectingImage);
    const engine::Callback<void(bool)> tell = engine::Bind(this, &HomeSystemDataTransfer::OnCodeApplied);
    ServerCall::Ask<Title::TitleApplyRcodeResponse>(
        app,
        [&](auto received, auto failed) {
            Title::ApplyRcode(codeInput->GetText(), passwordInput->GetText(), config->PCode(), config->Pass(),
                              static_cast<std::uint32_t>(OstravinsSystemUtil::GetPlatform()), received, failed);
        },
        [app, lock, tell](const auto* answer) {
            lock->Release();
            if (answer) TakeOver(answer->rcodeResult, engine::Bind(app, [tell] { tell(true); }));
        },
        [tell] {
            const bool isWrong = WebApiError::WasRefusedFor(WebApiError::Supported::NgTakeoverCode);
            if (isWrong) tell(false);
            return isWrong;
        });
}

void HomeSystemDataTransfer::OnCodeApplied(bool isGood) {
    if (isGood) {
        Close(codeInputBg->Object());
        DataTransferRisultDialog(PasswordCheckType::Valid, closeAction);
    } else {
        DataTransferRisultDialog(
            PasswordCheckType::InvalidCodeOrPassword, engine::Bind(this, &HomeSystemDataTransfer::ClearInputs));
    }
}

// --- the publisher's account

void HomeSystemDataTransfer::VemoLoad() {
    ++run;
    fsm = Quon::FiniteStateMachine({this, &HomeSystemDataTransfer::VemoLoginStart});
}

void HomeSystemDataTransfer::StopVemoLoad() {
    ++run;
    fsm = Quon::FiniteStateMachine();
    MorvathUtil::Instance()->GiveUp(signIn);
}

engine::Action HomeSystemDataTransfer::Later(void (HomeSystemDataTransfer::*state)(Signal)) {
    return engine::Bind(this, [this, state, asked = run] {
        if (run == asked) GoTo(state);
    });
}

void HomeSystemDataTransfer::VemoLoginStart(Signal signal) {
    if (signal != Signal::Execute) return;
    GoTo(MorvathUtil::Instance()->getAccessToken().empty() ? &HomeSystemDataTransfer::AuthSignIn
                                                           : &HomeSystemDataTransfer::AccessTokenExpireCheck);
}

void HomeSystemDataTransfer::AuthSignIn(Signal signal) {
    if (signal == Signal::Enter) signIn = MorvathUtil::Instance()->AuthSignIn(AuthProvider::AuthProviderGuest);
    else if (signal == Signal::Execute && signIn->IsAnswered) AfterSignIn();
}

void HomeSystemDataTransfer::AfterSignIn() {
    GoTo(signIn->Result == MorvathUtil::AuthResultType::Success ? &HomeSystemDataTransfer::VemoLoadLogic
                                                                : &HomeSystemDataTransfer::SignInError);
}

void HomeSystemDataTransfer::AccessTokenExpireCheck(Signal signal) {
    if (signal != Signal::Enter) return;
    namespace Api = Ostravins::WebApi::Morvath;
    // Whoever has been away for long signs in anew.
    const engine::Action good = Later(&HomeSystemDataTransfer::AuthReflesh),
                         old = Later(&HomeSystemDataTransfer::AuthSignIn),
                         bad = Later(&HomeSystemDataTransfer::SignInError);
    ServerCall::Ask<Api::MorvathCheckTokenExpireResponse>(
        this,
        [](auto received, auto failed) {
            Api::CheckTokenExpire(MorvathUtil::Instance()->getAccessTokenExpire(), received, failed);
        },
        [=](const auto* answer) { (answer ? answer->result ? good : old : bad)(); });
}

void HomeSystemDataTransfer::AuthReflesh(Signal signal) {
    if (signal == Signal::Enter) {
        signIn = MorvathUtil::Instance()->AuthReflesh();
    } else if (signal == Signal::Execute && signIn->IsAnswered) {
        if (MorvathUtil::IsTokenUsedUp(signIn->Result)) GoTo(&HomeSystemDataTransfer::AuthSignIn);
        else AfterSignIn();
    }
}

void HomeSystemDataTransfer::VemoLoadLogic(Signal signal) {
    if (signal == Signal::Enter) {
        if (Morvath::AuthManager::getInstance()->getProviderId() == AuthProvider::AuthProviderVemo) {
            TellOfAccount(BuiltinText("Msg_Buildin_10009700"));
            return fsm.Transition(nullptr);
        }
        signIn = MorvathUtil::Instance()->CheckLinkedVemoAccount();
    } else if (signal == Signal::Execute && signIn->IsAnswered) {
        fsm.Transition(nullptr);
        const bool isGood = signIn->Result == MorvathUtil::AuthResultType::Success;
        if (isGood && signIn->Choice == MorvathUtil::MigrationOption::AuthLoadExistingUserData) LoadUserData();
        if (signIn->Choice) return;  // who was asked knows what came of it
        if (isGood) TellOfAccount(BuiltinText("Msg_Buildin_10009710"));
        else GoTo(&HomeSystemDataTransfer::SignInError);
    }
}

void HomeSystemDataTransfer::LoadUserData() {
    const engine::Action tell = engine::Bind(this, [] { TellOfAccount(BuiltinText("Msg_Buildin_10009000")); });
    // Or he might begin to play as somebody whom he is about to leave.
    const auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::ConnectingImage);
    ServerCall::Ask<Title::PlayerLoadUserDataResponse>(
        AppDelegator::Instance(),
        [](auto received, auto failed) {
            const auto auth = Morvath::AuthManager::getInstance();
            Title::PlayerLoadUserData(auth->getUserKey(), static_cast<std::uint32_t>(auth->getProviderId()),
                                      auth->getProviderKey(), auth->getAccessToken(),
                                      static_cast<std::uint32_t>(OstravinsSystemUtil::GetPlatform()), received, failed);
        },
        [tell, lock](const auto* answer) {
            lock->Release();
            if (answer) TakeOver(answer->rcodeResult, tell);
        },
        nullptr);
}

void HomeSystemDataTransfer::SignInError(Signal signal) {
    if (signal != Signal::Enter) return;
    const auto result = signIn ? signIn->Result : MorvathUtil::Instance()->AuthResult();
    TellOfAccount(
        MorvathUtil::AddAuthErrorString(BuiltinText("Msg_Buildin_10009900"), static_cast<std::int32_t>(result)));
    fsm.Transition(nullptr);
}
