#pragma once

#include "ui/DialogBase.h"
#include "ui/OpenWindow.h"

class FlipButton;

struct InputFieldDialogParam {
    using TextAction = engine::Callback<void(const std::string&)>;
    std::string titleMsg;
    std::vector<std::string> descMsgs;
    std::string defaultMsg, placeHolderMsg, buttonMsg;
    int characterLimit = 0;
    engine::InputField::Keyboard keyboardType = engine::InputField::Keyboard::Default;
    engine::InputField::Validation validation = engine::InputField::Validation::None;
    float inputFieldHeight = 0;
    TextAction decideCallback;
};

/// Asks for the character's name. It stays until whoever opened it has judged the name.
class InputFieldDialog : public DialogBase {
public:
    void Init() override;
    using DialogBase::Open;
    void Open(const InputFieldDialogParam& param);
    void SetParam(const InputFieldDialogParam& param);
    void SetDesc(const std::vector<std::string>& msgs);
    void OnDecide();
    engine::InputField& Field() const { return *inputField; }
    /// At once.
    void Close() override;

private:
    PART(engine::ContentSizeFitter, contentFitter, "contentRect");
    PARTS(engine::Text, descTexts, "contentRect/");
    PART(engine::InputField, inputField, "contentRect/");
    PART(engine::LayoutElement, inputFieldLE, "inputField");
    PART(engine::Text, placeHolderText, "inputField/Placeholder");
    PART(FlipButton, button, "contentRect/");

    int characterLimit = 0;
    InputFieldDialogParam::TextAction decideCallback;
    OpenWindow open;
};
