#include "story/AdvLogWindow.h"

#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(AdvLogText)
REGISTER_COMPONENT(AdvLogItem)
REGISTER_COMPONENT(AdvLogWindow)

void AdvLogText::SetMessage(const std::string& message) {
    messageText->SetText(message);
    messageText->Object()->SetSize({messageText->Object()->Size().x, messageText->PreferredHeight()});
}

float AdvLogText::GetHeight() const {
    return messageText->Object()->Size().y - messageText->Object()->AnchoredPosition().y;
}

void AdvLogItem::Init() { originalText->Object()->SetActive(false); }

void AdvLogItem::AddMessage(std::uint32_t characterId, const std::string& name, const std::string& message) {
    if (!textList.empty() && characterId == lastCharacterId) {
        if (!newestMessage.empty()) newestMessage += "\n\n";
        newestMessage += message;
    } else {
        lastCharacterId = characterId;
        newestMessage = message;
        GetNewLogText()->SetName(name);
    }
    textList.back()->SetMessage(newestMessage);
    UpdateSizeDelta();
}

void AdvLogItem::UpdateSizeDelta() {
    Object()->SetSizeDelta({Object()->SizeDelta().x, height + textList.back()->GetHeight()});
}

AdvLogText* AdvLogItem::GetNewLogText() {
    if (!textList.empty()) height += textList.back()->GetHeight() + span;
    AdvLogText* entry = textList.empty() ? originalText.Get() : engine::Instantiate(originalText.Get(), Object());
    entry->Object()->SetActive(true);
    entry->Object()->SetAnchoredPosition({0, -height});
    return textList.emplace_back(entry);
}

void AdvLogWindow::Init() {
    item->Init();
    Hide();
    titleText->SetText(MessageText("Msg_Public_10025800"));
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    closeButton->Setup(engine::Bind(this, &AdvLogWindow::Hide));
}

void AdvLogWindow::Show() {
    open = OpenWindow(Object(), engine::Bind(this, &AdvLogWindow::Hide));
    Object()->SetActive(true);
}
void AdvLogWindow::Hide() {
    open.Leave();
    Object()->SetActive(false);
}
