#include "ui/InputFieldDialog.h"

#include "ui/FlipButton.h"
#include "ui/LimitedInput.h"

REGISTER_COMPONENT(InputFieldDialog)

void InputFieldDialog::Init() {
    DialogBase::Init();
    button->Setup(engine::Bind(this, &InputFieldDialog::OnDecide));
    button->SetButtonText("OK");
}

void InputFieldDialog::Open(const InputFieldDialogParam& param) {
    Object()->SetActive(true);
    open = OpenWindow(Object(), nullptr, nullptr, OpenWindow::Layer::Own);
    Init();
    SetParam(param);
}

void InputFieldDialog::SetParam(const InputFieldDialogParam& param) {
    SetTitle(param.titleMsg);
    SetDesc(param.descMsgs);
    inputField->keyboard = param.keyboardType;
    inputField->validation = param.validation;
    characterLimit = param.characterLimit;
    LimitInput(inputField, characterLimit, engine::Bind(this, [this](const std::string& text) {
                   LetReadWhatIsLeft(*inputField, text, *button);
                   inputField->SetText(text);
               }));
    inputField->SetText(param.defaultMsg);
    placeHolderText->SetText(param.placeHolderMsg);
    button->SetButtonText(param.buttonMsg);
    inputFieldLE->preferredHeight = param.inputFieldHeight;
    decideCallback = param.decideCallback;
    contentFitter->Apply();
    ResizeBase();
    engine::PointerEvent tap;  // so that one can type at once
    inputField->OnPointerClick(tap);
}

void InputFieldDialog::SetDesc(const std::vector<std::string>& msgs) {
    for (std::size_t i = 0; i < std::min(msgs.size(), descTexts.size()); ++i) descTexts[i]->SetText(msgs[i]);
}

void InputFieldDialog::OnDecide() { decideCallback(inputField->GetText()); }
void InputFieldDialog::Close() {
    open.Leave();
    Hide();
}
