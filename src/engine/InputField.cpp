#include "engine/Canvas.h"
#include "engine/Strings.h"

REGISTER_COMPONENT(engine::InputField)

namespace engine {

void InputField::SetText(std::string_view value) {
    std::string next =
        characterLimit > 0 ? Utf16Part(value, 0, static_cast<std::size_t>(characterLimit)) : std::string(value);
    if (text == next) return;
    text = std::move(next);
    ShowText();
    OnValueChanged.Raise(std::string(text));
}

/// What the keyboard offers, and what the game lets pass of it.
char32_t InputField::Accept(char32_t typed) const {
    if (typed < ' ' && typed != '\n') return 0;
    if (keyboard == Keyboard::Number && !(typed >= '0' && typed <= '9') && typed != '-' && typed != '.') return 0;
    if (keyboard == Keyboard::Ascii && typed >= 0x80) return 0;
    const bool isDigit = typed >= '0' && typed <= '9', isLetter = (typed | 0x20) >= 'a' && (typed | 0x20) <= 'z';
    if (validation != Validation::None && !isDigit && !(isLetter && validation == Validation::LettersAndDigits))
        return 0;
    const int place = static_cast<int>(Utf16Length(text));
    if (validator.IsAlive()) typed = validator(text, place, typed);
    return characterLimit > 0 && place + (typed < 0x10000 ? 1 : 2) > characterLimit ? 0 : typed;
}

void InputField::Type(std::string_view typed) {
    const std::string before = text;
    bool isDone = false;
    while (!typed.empty() && !isDone) {
        const char32_t point = NextCodePoint(typed);
        isDone = point == '\n' && !multiline;
        if (isDone) break;
        if (const char32_t taken = Accept(point)) AppendUtf8(text, taken);
    }
    if (text != before) {
        ShowText();
        OnValueChanged.Raise(std::string(text));
    }
    if (isDone) EndEdit();
}

void InputField::Backspace() {
    std::string shorter = text;
    DropLastCharacter(shorter);
    SetText(shorter);
}

void InputField::EndEdit() {
    if (!focused) return;
    focused = false;
    ShowText();
    OnEndEdit.Raise(std::string(text));
}

void InputField::ShowText() {
    if (textComponent)
        textComponent->SetText(keyboard == Keyboard::Password ? std::string(Utf16Length(text), '*') : text);
    if (placeholder) placeholder->SetEnabled(text.empty() && !focused);  // or the caret would stand in it
}

void InputField::OnEnabled() {
    Selectable::OnEnabled();
    ShowText();
}

void InputField::OnDisabled() {
    EndEdit();
    Selectable::OnDisabled();
}

void InputField::OnPointerClick(PointerEvent& event) {
    if (event.button != 0 || !IsInteractable()) return;
    Select();
    if (ScreenKeyboard::IsVisible()) ScreenKeyboard::Open("")->Close();  // or the other one would take the letters
    focused = true;
    ShowText();
}

void InputField::OnDeselected() {
    Selectable::OnDeselected();
    EndEdit();
}

}  // namespace engine
