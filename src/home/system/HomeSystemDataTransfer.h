#pragma once

#include <cstdint>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"
#include "ui/InputMask.h"

class FlipButton;

namespace Ostravins::WebApi::Container {
struct RcodeResult;
}

/// Brings an account to this device: by a code from the old one, or with the publisher's account.
class HomeSystemDataTransfer : public Tavro::CustomBehaviour {
public:
    enum class PasswordCheckType : int { Valid, EmptyCode, EmptyPassword, InvalidCodeOrPassword };

    /// At each opening from the title's menu.
    void InitFromTitleMenu(engine::Action closeAction);
    void UpdateLogic() { fsm.UpdateLogic(); }
    void Open(engine::SceneObject* window, engine::Action callback = nullptr);
    void Close(engine::SceneObject* window, engine::Action callback = nullptr);
    PasswordCheckType CheckCodeAndPasswordInput() const;
    void ApplyCodeTitle();
    void DataTransferRisultDialog(PasswordCheckType result, engine::Action closeAction);
    void VemoLoad();
    PROPERTY(bool, IsOpen, false)  // kept by the title's menu

private:
    using Signal = Quon::FiniteStateMachine::Signal;

    void SetTexts();
    void OnCodeApplied(const std::vector<std::uint8_t>& answer);
    void ClearInputs();
    void TakeOver(const Ostravins::WebApi::Container::RcodeResult& account);

    // --- loading the data of the publisher's account
    void GoTo(void (HomeSystemDataTransfer::*state)(Signal)) { fsm.Transition({this, state}); }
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
    engine::Action closeAction;
    InputMask::Lock answerLock;
};
