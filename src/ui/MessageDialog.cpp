#include "ui/MessageDialog.h"

#include "ui/FlipButton.h"

REGISTER_COMPONENT(MessageDialog)

void MessageDialog::Init() {
    cacheCallbacks = {};
    const std::pair<FlipButton*, int> slots[] = {{singleButton, 0},      {doubleRightButton, 0}, {doubleLeftButton, 1},
                                                 {tripleRightButton, 0}, {tripleLeftButton, 1},  {tripleDownButton, 2}};
    for (const auto& [button, slot] : slots)
        button->Setup(engine::Bind(this, [this, slot = slot] { CallCachedCallback(slot); }));
}

void MessageDialog::SetWordTextLayout(const std::string& titleMsg, const std::string& word, bool isAlert,
                                      bool isSystemFont) {
    const bool showsIcon = alertIcon && isAlert;
    if (alertIcon) alertIcon->Object()->SetActive(showsIcon);
    title->Object()->SetActive(!showsIcon);
    if (!showsIcon) title->SetText(titleMsg);
    message->Object()->SetActive(!isSystemFont);
    systemMessage->Object()->SetActive(isSystemFont);
    (isSystemFont ? systemMessage : message)->SetText(word);
    SetLayout();
}

void MessageDialog::SetLayout() {
    for (const engine::Text* text : {message.Get(), systemMessage.Get()})
        text->Object()->SetSize({text->Object()->Size().x, text->PreferredHeight()});
    textSizeFiltter->Apply();
    textLayoutGroup->Apply();
    baseSizeFiltter->Apply();
    baseLayoutGroup->Apply();
}

void MessageDialog::ShowButtons(const engine::LayoutGroup* rect, std::array<engine::Action, 3> callbacks) {
    for (const engine::LayoutGroup* buttons : {singleRect.Get(), doubleRect.Get(), tripleRect.Get()})
        buttons->Object()->SetActive(buttons == rect);
    cacheCallbacks = std::move(callbacks);
}

void MessageDialog::SetNoneDialog() { ShowButtons(nullptr, {}); }

void MessageDialog::SetSingleDialog(const std::string& buttonText, engine::Action buttonAction) {
    singleButton->SetButtonText(buttonText);
    ShowButtons(singleRect, {std::move(buttonAction)});
}

void MessageDialog::SetDoubleDialog(const std::string& rightText, engine::Action rightAction,
                                    const std::string& leftText, engine::Action leftAction) {
    doubleRightButton->SetButtonText(rightText);
    doubleLeftButton->SetButtonText(leftText);
    ShowButtons(doubleRect, {std::move(rightAction), std::move(leftAction)});
}

void MessageDialog::SetTripleDialog(const std::string& rightText, engine::Action rightAction,
                                    const std::string& leftText, engine::Action leftAction, const std::string& downText,
                                    engine::Action downAction) {
    tripleRightButton->SetButtonText(rightText);
    tripleLeftButton->SetButtonText(leftText);
    tripleDownButton->SetButtonText(downText);
    ShowButtons(tripleRect, {std::move(rightAction), std::move(leftAction), std::move(downAction)});
}

void MessageDialog::OnBackKey() {
    if (singleRect->Object()->IsActiveSelf()) CallCachedCallback(0);
    else if (doubleRect->Object()->IsActiveSelf()) CallCachedCallback(1);
    else if (tripleRect->Object()->IsActiveSelf()) CallCachedCallback(2);
}

void MessageDialog::CallCachedCallback(int index) { cacheCallbacks.at(static_cast<std::size_t>(index))(); }
