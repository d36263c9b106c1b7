#include "ui/InputFieldWindow.h"

#include "engine/Strings.h"
#include "ui/FlipButton.h"
#include "ui/LimitedInput.h"

REGISTER_COMPONENT(InputFieldWindow)

void InputFieldWindow::Init() {
    buttonHeight = yesButton->Object()->Size().y;
    yesButton->Setup(engine::Bind(this, [this] {
        if (ClosesItself()) CloseWindow();
        yesCallback(inputField->GetText());
    }));
    cancelButton->Setup(engine::Bind(this, &InputFieldWindow::Cancel));
}

void InputFieldWindow::Cancel() {
    if (ClosesItself()) CloseWindow();
    cancelCallback();
}

void InputFieldWindow::OpenWindow(const std::string& titleMsg, const std::string& worninfMsg, int limit,
                                  const std::string& defaultString, const std::string& emptyMsg, bool isMultiline) {
    OpenWindow(titleMsg, "", worninfMsg, limit, defaultString, emptyMsg, isMultiline);
}

void InputFieldWindow::OpenWindow(const std::string& titleMsg, const std::string& topWordMsg,
                                  const std::string& worninfMsg, int limit, const std::string& defaultString,
                                  const std::string& emptyMsg, bool isMultiline) {
    multiline = isMultiline;
    inputField->multiline = isMultiline;
    SetInputOnEndEdit(limit);
    inputField->SetText(defaultString);
    inputFieldEmptyText->SetText(emptyMsg);
    title->SetText(titleMsg);
    if (topWord) topWord->SetText(topWordMsg);
    worning->SetText(worninfMsg);
    if (!worninfMsg.empty())
        worning->Object()->SetSizeDelta({worning->Object()->SizeDelta().x, worning->PreferredHeight()});
    Object()->SetActive(true);
    const engine::Action cancel = engine::Bind(this, &InputFieldWindow::Cancel);
    if (ClosesItself()) open = ::OpenWindow(Object(), cancel, cancel);
}

void InputFieldWindow::SetInputOnEndEdit(int limit) {
    characterLimit = limit;
    LimitInput(inputField, limit, engine::Bind(this, [this](const std::string& text) {
                   if (multiline) return;
                   LetReadWhatIsLeft(*inputField, text, *yesButton);
                   inputField->SetText(engine::ReplaceAll(engine::ReplaceAll(text, "\r", ""), "\n", ""));
               }));
}

void InputFieldWindow::SetCallback(TextAction yes, engine::Action cancel) {
    yesCallback = std::move(yes);
    cancelCallback = std::move(cancel);
}

void InputFieldWindow::SetButtonText(const std::string& ok, const std::string& cansel) {
    yesButton->SetButtonText(ok);
    cancelButton->SetButtonText(cansel);
}

void InputFieldWindow::ChangeWindowSize() {
    const auto setHeight = [](engine::Component* part, float height) {
        part->Object()->SetSize({part->Object()->Size().x, height});
    };
    engine::Text* text = inputField->textComponent;
    text->SetText(inputField->GetText());
    const float preferred = text->PreferredHeight(), height = preferred > 0 ? preferred : minTextHeight;
    const float inputHeight = height + 2 * textPadding;
    setHeight(inputField, inputHeight);
    setHeight(text, height);
    setHeight(bg, inputHeight + title->PreferredHeight() + buttonHeight + 4 * objectDistance);
}

void InputFieldWindow::CloseWindow() {
    open.Leave();
    Object()->SetActive(false);
}
void InputFieldWindow::OnBackKey() { cancelCallback(); }
