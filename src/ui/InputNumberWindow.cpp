#include "ui/InputNumberWindow.h"

#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(InputNumberWindow)

void InputNumberWindow::Init() {
    if (std::exchange(isInit, true)) return;
    yesButton->SetButtonText(MessageText("Msg_Public_10013800"));
    cancelButton->SetButtonText(MessageText("Msg_Public_10002500"));
    yesButton->Setup(engine::Bind(this, [this] { yesCallback(inputField->GetText()); }));
    cancelButton->Setup(engine::Bind(this, &InputNumberWindow::OnBackKey));
}

void InputNumberWindow::SetWord(const std::string& titleMsg, const std::string& topMsg, const std::string& bottomMsg,
                                const std::string& defaultString) {
    title->SetText(titleMsg);
    topWord->SetText(topMsg);
    bottomWord->SetText(bottomMsg);
    inputField->SetText(defaultString);
}

void InputNumberWindow::SetCallback(TextAction yes, engine::Action cancel) {
    yesCallback = std::move(yes);
    cancelCallback = std::move(cancel);
}

void InputNumberWindow::OnBackKey() { cancelCallback(); }
