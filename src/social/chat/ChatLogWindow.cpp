#include "social/chat/ChatLogWindow.h"

#include <algorithm>

#include "ui/WidgetSound.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/MessageText.h"
#include "social/ChatManager.h"
#include "social/chat/ChatStampTable.h"
#include "ui/BaseToggle.h"
#include "ui/FlipButton.h"
#include "ui/UIScrollRectEx.h"

REGISTER_TEMPLATE("UI/ChatLogWindow", ChatLogWindow)
REGISTER_TEMPLATE("UI/ChatLogListItem", ChatLogListItem)

using Ostravins::ChatTargetType;

void ChatLogListItem::SetMessage(const MessageData& data) {
    msgData = data;
    UpdateMessage(data->Message);
}

void ChatLogListItem::UpdateMessage(const std::string& text) {
    // Players write names and texts: tags in them would change the rest.
    const std::string name =
        MessageText("Msg_Public_10026200", GameMessageUtil::GetReplaceRichTextString(msgData->Name, ""));
    message->SetText(OstravinsBattleUtil::GetUserNameByRelation(name, msgData->RelationFlag) +
                     GameMessageUtil::GetReplaceRichTextString(text, ""));
    Object()->SetSizeDelta({Object()->SizeDelta().x, message->PreferredHeight()});
}

void ChatLogWindow::Init(ChatManager* owner, std::shared_ptr<const ChatStampTable> stampTable) {
    chatManager = owner;
    stamps = std::move(stampTable);
    listItemPrefab = engine::Resources::Load<engine::Template>("UI/ChatLogListItem");
    Hide();
    logEmptyText->SetText(MessageText("Msg_Public_10025700"));
    const auto filter = engine::Bind(this, &ChatLogWindow::SetupList);
    partyToggle->SetWord(MessageText("Msg_Public_10025500"));
    partyToggle->SetCallback(filter);
    friendToggle->SetWord(MessageText("Msg_Public_10026400"));
    friendToggle->SetCallback(filter);
    closeBtn->SetClickSE(Quon::UI::BackSound);
    closeBtn->Setup(engine::Bind(this, &ChatLogWindow::Close));
}

void ChatLogWindow::Open() {
    ShowEmptyText();
    window.OpenOver(Object(), bgRect->Object(), engine::Bind(this, &ChatLogWindow::Close));
}

void ChatLogWindow::Close() { window.Close(); }
void ChatLogWindow::Hide() {
    window.Close();
    window.Finish();
}

const ChatLogWindow::MessageData& ChatLogWindow::GetMessageData(std::size_t index) const {
    return itemList.at(index)->MsgData();
}

void ChatLogWindow::SetButtonActive(FlipButton& button, bool isActive) {
    OstravinsBattleUtil::SetButtonActive(button, isActive);
    button.SetEnabled(!isActive);
}

void ChatLogWindow::ShowEmptyText() { logEmptyText->Object()->SetActive(itemList.empty()); }

bool ChatLogWindow::IsWanted(const ChatManager_MessageData& data) const {
    const bool isParty = partyToggle->IsOn(), isFriend = friendToggle->IsOn();
    return (!isParty && !isFriend) || (isParty && data.TargetType == ChatTargetType::Party) ||
           (isFriend && data.TargetType == ChatTargetType::Friend);
}

void ChatLogWindow::AddMessage(const MessageData& data) {
    if (!IsWanted(*data)) return;
    SetMessage(data);
    afterUpdateFrame = 0;
    ShowEmptyText();
}

void ChatLogWindow::SetupList() {
    ClearList();
    std::vector<MessageData> shown;
    for (const MessageData& data : chatManager->MsgDataList())
        if (IsWanted(*data)) shown.push_back(data);
    std::ranges::stable_sort(shown, {}, [](const MessageData& data) { return std::pair(data->Time, data->Id); });
    const std::size_t first = shown.size() - std::min(shown.size(), mostShown);
    for (std::size_t i = first; i < shown.size(); ++i) SetMessage(shown[i]);
    afterUpdateFrame = 0;
    ShowEmptyText();
}

void ChatLogWindow::SetMessage(const MessageData& data) {
    if (data->StampId != 0)
        if (const std::string said = CreateStampMessage(data->StampId); !said.empty()) data->Message = said;
    engine::Ref<ChatLogListItem> item;
    if (itemList.size() >= mostShown) {
        item = itemList.front();
        itemList.erase(itemList.begin());
    } else if (!listItemPool.empty()) {
        item = listItemPool.back();
        listItemPool.pop_back();
    } else {
        item = listItemPrefab->Make<ChatLogListItem>(list->Object());
    }
    item->Object()->SetSiblingIndex(static_cast<int>(list->Object()->ChildCount()) - 1);
    item->Object()->SetActive(true);
    item->SetMessage(data);
    itemList.push_back(item);
}

void ChatLogWindow::ClearList() {
    for (const auto& item : itemList) item->Object()->SetActive(false);
    listItemPool.insert(listItemPool.end(), itemList.begin(), itemList.end());
    itemList.clear();
}

std::string ChatLogWindow::CreateStampMessage(std::uint32_t stampId) const { return stamps->Text(stampId); }

void ChatLogWindow::UpdateOwnMessage(std::uint32_t ownMessageId, const std::string& text) {
    for (const auto& item : itemList)
        if (item->MsgData()->OwnMessageId == ownMessageId) return item->UpdateMessage(text);
}

void ChatLogWindow::OnFrame() {
    if (afterUpdateFrame < 0 || afterUpdateFrame++ <= 1) return;  // the list has its new size by then
    afterUpdateFrame = -1;
    scrollRect->SetNormalized({0, 0});
}
