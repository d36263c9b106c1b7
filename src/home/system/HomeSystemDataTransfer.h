#pragma once

#include "engine/Canvas.h"
#include "framework/StateMachine.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/OpenWindow.h"

class FlipButton;

/// Brings an account from one device to another. The town gives a code for it, or links the publisher's account; the
/// title's menu takes the code, or loads what belongs to that account.
class HomeSystemDataTransfer : public HomeBaseUI {
public:
    enum class PasswordCheckType : int { Valid, EmptyCode, EmptyPassword, InvalidCodeOrPassword };

    void UpdateLogic() override { fsm.UpdateLogic(); }
    void Open(engine::SceneObject* window, engine::Action callback = nullptr);
    void Close(engine::SceneObject* window, engine::Action callback = nullptr);
    void Reset();

    // --- in the town (HomeSystemDataTransfer_Town.cpp)
    void Init(SceneHome* homeScene) override;
    void Finish(SceneHome*) override {}
    PROPERTY(engine::Action, Linkage)
    PasswordCheckType CheckPassword() const;
    /// The callback runs when the code is there.
    void PublishCode(engine::Action callback);

    // --- in the title's menu
    /// At each opening.
    void InitFromTitleMenu(engine::Action closeAction);
    PasswordCheckType CheckCodeAndPasswordInput() const;
    void ApplyCodeTitle();
    void DataTransferRisultDialog(PasswordCheckType result, engine::Action closeAction);
    void VemoLoad();
    /// Whoever closes the window is about to play as who he is.
    void StopVemoLoad();

private:
    using Signal = Quon::FiniteStateMachine::Signal;

    /// Both hosts say much the same, the title's menu with texts that come with the program.
    void SetTexts(bool isTitle);
    /// `next` is the window that the warning leads to.
    void SetUp(bool isTitle, engine::Action collaborate, engine::SceneObject* next);
    void ClearInputs();
    void OpenPasswordErrorDialog(PasswordCheckType reason);
    void RequestAccount();
    void OnCodeApplied(bool isGood);

    // --- loading the data of the publisher's account
    void GoTo(void (HomeSystemDataTransfer::*state)(Signal)) { fsm.Transition({this, state}); }
    /// What an answer leads to; nothing when loading has begun anew meanwhile.
    engine::Action Later(void (HomeSystemDataTransfer::*state)(Signal));
    void VemoLoginStart(Signal signal);
    void AuthSignIn(Signal signal);
    void AccessTokenExpireCheck(Signal signal);
    void AuthReflesh(Signal signal);
    void AfterSignIn();
    void VemoLoadLogic(Signal signal);
    void SignInError(Signal signal);
    void LoadUserData();

    PART(engine::Text, transferLabel);
    PART(engine::Text, transferWord);
    PART(engine::Text, transferEx);
    PART(FlipButton, infoButton);
    PART(engine::Text, issueLabel);
    PART(engine::Text, issueWord);
    PART(FlipButton, issueButton);
    PART(engine::Text, vemoLabel);
    PART(engine::Text, vemoWord);
    PART(FlipButton, collaboButton);

    PART(engine::Image, warningBg, "warning/");
    PART(engine::Text, warningWindowTitle, "warningBg/");
    PART(engine::Text, warningWindowWord, "warningBg/");
    PART(engine::Text, warningWindowDetail, "warningBg/");
    PART(FlipButton, detailButton, "warningBg/");
    PART(FlipButton, warningLeftButton, "warningBg/");
    PART(FlipButton, warningRightButton, "warningBg/");

    PART(engine::Image, passBg, "password/");
    PART(engine::Text, passTitle, "passBg/");
    PART(engine::Text, passWord, "passBg/");
    PART(engine::Text, passWarning, "passBg/");
    PART(engine::InputField, input, "passBg/");
    PART(FlipButton, passLeftButton, "passBg/");
    PART(FlipButton, passRightButton, "passBg/");

    PART(engine::Image, codeBg, "codeShow/");
    PART(engine::Text, codeTitle, "codeBg/");
    PART(engine::Text, codeWord, "codeBg/");
    PART(engine::Text, codeWarning, "codeBg/");
    PART(engine::Text, codeText, "codeBg/");
    PART(engine::Text, code, "codeBg/");
    PART(engine::Text, passText, "codeBg/");
    PART(engine::Text, pass, "codeBg/");
    PART(engine::Text, expiredText, "codeBg/");
    PART(engine::Text, expired, "codeBg/");
    PART(FlipButton, codeButton, "codeBg/");

    PART(engine::Image, codeInputBg, "codeEntry/");
    PART(engine::Text, codeInputTitle, "codeInputBg/");
    PART(engine::Text, codeInputWord, "codeInputBg/");
    PART(engine::Text, codeInputText, "codeInputBg/");
    PART(engine::InputField, codeInput, "codeInputBg/");
    PART(engine::Text, passwordInputText, "codeInputBg/");
    PART(engine::InputField, passwordInput, "codeInputBg/");
    PART(FlipButton, codeInputLeftButton, "codeInputBg/");
    PART(FlipButton, codeInputRightButton, "codeInputBg/");

    Quon::FiniteStateMachine fsm;
    int run = 0;  // how often loading was begun
    MorvathUtil::SignInPtr signIn;
    engine::Action closeAction;
    ServerCall codeCall;
    ::OpenWindow open;
};

class HomeSystemDataTransferCtrl : public HomeScreenCtrl<HomeSystemDataTransfer> {
public:
    HomeSystemDataTransferCtrl()
        : HomeScreenCtrl(
              {.Place = GroupType::Common, .MainUI = "HomeSystemDataTransfer", .Title = "Msg_System_10000401"}) {}
    PROPERTY(engine::Action, Linkage)
    void OnBackKey() override;

private:
    void HandOver(HomeSystemDataTransfer& ui) override { ui.SetLinkage(Linkage()); }
};
