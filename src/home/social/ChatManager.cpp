/*
 * Keeps a bounded log of chat messages in memory, together with the chat's target and whether the
 * chat is visible. Init picks the target and empties the log. Messages then come in singly or as a
 * batch, and both ways number them from one running counter.
 */
#include "home/social/ChatManager.h"

#include "engine/Unbuilt.h"

using engine::Unbuilt;

REGISTER_COMPONENT(ChatManager)

void ChatManager::Init(SpriteTable, SpriteTable, engine::Callback<void(const std::string&)>,
                       engine::Callback<void(std::uint32_t)>, engine::Callback<void(std::uint32_t)>, engine::Action,
                       bool, bool isWorlddMode, engine::Action, engine::Action) {
    Unbuilt();
    SetTargetType(isWorlddMode ? Ostravins::ChatTargetType::Everyone : Ostravins::ChatTargetType::Party);
    isChatVisible = true;
    // Only the messages go. chatLogId is not set back here, so new ids keep rising and do not
    // repeat earlier ones.
    msgDataList.clear();
}
void ChatManager::UpdateLogic() {}
void ChatManager::Finish() {}
void ChatManager::SendMessage(const std::string&, const std::string&, std::uint16_t, std::uint32_t) { Unbuilt(); }
void ChatManager::StampSprite(std::uint32_t, std::uint32_t, bool) { Unbuilt(); }
void ChatManager::AddStampRoot(std::uint32_t, engine::SceneObject*, ChatBalloon_ArrowPos, bool) {}
void ChatManager::RemoveStampRoot(std::uint32_t) {}

void ChatManager::AddMessageToLog(const MessageDataPtr& data) {
    // The counter rises before it is used, so after id 4 comes id 5. The id is written into the
    // shared message itself, so other holders of the pointer see it.
    data->SetId(++chatLogId);
    msgDataList.push_back(data);
    // One message goes in and at most one, the oldest, goes out, which is enough to hold the log
    // at MaxLog.
    if (msgDataList.size() > MaxLog) msgDataList.erase(msgDataList.begin());
}
void ChatManager::AddMessageToLogAll(const std::vector<MessageDataPtr>& datas) {
    for (const auto& data : datas) AddMessageToLog(data);
}
// Changes the first message with that id and stops. An id that is not in the log, perhaps because
// the message has dropped out, changes nothing.
void ChatManager::UpdateOwnMessage(Ostravins::ChatTargetType, std::uint32_t id, const std::string& message) {
    for (const auto& data : msgDataList)
        if (data->OwnMessageId == id) return data->UpdateMessage(message);
}
void ChatManager::SetIsParty(bool) {}
void ChatManager::ViewInputArea(bool) { isChatVisible = true; }
void ChatManager::HideInputArea() { isChatVisible = false; }
void ChatManager::CloseInputArea() {}
bool ChatManager::IsOpenSomething() const { return false; }
void ChatManager::CloseSomething() {}
void ChatManager::SetUIRootParent(engine::SceneObject*) {}
void ChatManager::SetUIRootActive(bool) {}
void ChatManager::OnAgreeChatTerms() { Unbuilt(); }
::ChatLogWindow* ChatManager::ChatLogWindow() const { return nullptr; }
