#include "social/chat/RoomChat.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "framework/AppManager.h"
#include "framework/TimeBase.h"
#include "gameplay_common/Friendship.h"
#include "home/town/SceneHome.h"
#include "social/chat/ChatLogWindow.h"

using Ostravins::ChatTargetType;

void RoomChat::ShowOn(ChatManager* view, SceneHome* home, bool hasStampBalloons) {
    const bool isFirst = !std::exchange(isBegun, true);
    chat = view;
    hasBalloons = hasStampBalloons;
    const auto send = [this](const std::string& text, std::uint32_t stampId) {
        chatApiManager.SendMessage(text, stampId, chat->TargetType());
    };
    chat->Init(home->GetSpriteScriptable(SceneHome::IconType::ChatStamp),
               home->GetSpriteScriptable(SceneHome::IconType::JobIcon),
               engine::Bind(this, [send](const std::string& text) { send(text, 0); }),
               engine::Bind(this, [send](std::uint32_t stampId) { send("", stampId); }), nullptr, nullptr, false, false,
               nullptr, nullptr);
    chat->SetUIRootActive(true);
    if (isFirst) chatApiManager.Init(home->RoomNumber(), engine::Bind(this, &RoomChat::ChatStreamMessage));
    chat->AddMessageToLogAll(msgLogs);
    for (const ChatMessage& message : std::exchange(waiting, {})) Take(message);
}

void RoomChat::UpdateLogic() {
    if (!chat) return;
    chat->UpdateLogic();
    chatApiManager.UpdateLogic(Quon::Sys::AppManager::GetLimitedDeltaTime(2));
}

void RoomChat::ChatStreamMessage(const engine::List<ChatMessage>& messages) {
    std::vector<ChatMessage> sorted(messages.begin(), messages.end());
    std::ranges::stable_sort(sorted, {}, &ChatMessage::cNum);
    for (const ChatMessage& message : sorted) Take(message);
}

void RoomChat::Take(const ChatMessage& message) {
    const Speaker speaker = findSpeaker(message.uID);
    if (chat && speaker.user) Hear(message, speaker);
    else waiting.push_back(message);
}

void RoomChat::HearNewcomers() {
    if (!chat) return;
    for (const ChatMessage& message : std::exchange(waiting, {}))
        if (const Speaker speaker = findSpeaker(message.uID); speaker.user) Hear(message, speaker);
}

void RoomChat::Hear(const ChatMessage& message, const Speaker& speaker) {
    if (IsBlockedPlayer(message.uID)) return;
    const bool isOwn = message.uID == AppDelegator::Instance()->ConfigInstance()->ViewerID();
    const bool isForFriends = message.target == static_cast<std::uint32_t>(ChatTargetType::Friend);
    if (isForFriends && !isOwn && !IsFriend(message.uID)) return;
    if (!isOwn) ChatManager::LetHear();
    Show(message, speaker);
}

void RoomChat::Show(const ChatMessage& message, const Speaker& speaker) {
    const std::string name = speaker.user->uName.Get();
    const std::string text =
        message.csID == 0 ? message.message.Get() : chat->ChatLogWindow()->CreateStampMessage(message.csID);
    if (message.csID != 0 && hasBalloons) chat->StampSprite(speaker.actorId, message.csID, false);
    else chat->SendMessage(name, text, 0, 0);
    const auto entry = std::make_shared<ChatManager::MessageData>();
    entry->SetData(speaker.actorId, text, message.csID, name, Quon::TimeBase::GetDateTimeFromUnixTime(message.tCH), 0,
                   static_cast<ChatTargetType>(message.target), 0);
    chat->AddMessageToLog(entry);
    msgLogs.push_back(entry);
    if (msgLogs.size() > ChatManager::MaxLog) msgLogs.erase(msgLogs.begin());
}
