#include "social/chat/RoomChat.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "framework/AppManager.h"
#include "framework/TimeBase.h"
#include "gameplay_common/BlockedPlayers.h"
#include "home/town/SceneHome.h"
#include "social/chat/ChatLogWindow.h"

using Ostravins::ChatTargetType;

namespace {
constexpr std::uint32_t friendState = 3;
}

void RoomChat::Begin(ChatManager* view, SceneHome* home, const Place& place, bool hasStampBalloons, FindSpeaker find) {
    chat = view;
    hasBalloons = hasStampBalloons;
    findSpeaker = std::move(find);
    chat->Init(
        home->GetSpriteScriptable(SceneHome::IconType::ChatStamp),
        home->GetSpriteScriptable(SceneHome::IconType::JobIcon),
        engine::Bind(this,
                     [this](const std::string& text) { chatApiManager.SendMessage(text, 0, chat->TargetType()); }),
        engine::Bind(this,
                     [this](std::uint32_t stampId) { chatApiManager.SendMessage("", stampId, chat->TargetType()); }),
        nullptr, nullptr, false, false, nullptr, nullptr);
    chat->SetUIRootActive(true);
    chatApiManager.Init(place.roomNumber, engine::Bind(this, &RoomChat::ChatStreamMessage));
    chatApiManager.SetMsgNum(place.chatNumber);
    chat->AddMessageToLogAll(place.logs);
}

void RoomChat::UpdateLogic() {
    if (!chat) return;
    chat->UpdateLogic();
    chatApiManager.UpdateLogic(Quon::Sys::AppManager::GetLimitedDeltaTime(2));
}

void RoomChat::Keep(SceneHome* home) const {
    if (!chat) return;
    home->SetMsgLogs(chat->GetMsgLog());
    home->SetChatNumber(chatApiManager.GetMsgNum());
}

void RoomChat::ChatStreamMessage(const engine::List<ChatApiManager::ChatMessage>& messages) {
    std::vector<ChatApiManager::ChatMessage> sorted(messages.begin(), messages.end());
    std::ranges::stable_sort(sorted, {}, &ChatApiManager::ChatMessage::cNum);
    for (const auto& message : sorted) {
        const Speaker speaker = findSpeaker(message.uID);
        if (!speaker.user || IsBlockedPlayer(message.uID)) continue;
        const bool isOwn = message.uID == AppDelegator::Instance()->ConfigInstance()->ViewerID();
        const bool isForFriends = message.target == static_cast<std::uint32_t>(ChatTargetType::Friend);
        if (!isForFriends || isOwn || speaker.user->fState == friendState) Show(message, speaker);
    }
}

void RoomChat::Show(const ChatApiManager::ChatMessage& message, const Speaker& speaker) {
    const std::string name = speaker.user->uName.Get();
    const std::string text =
        message.csID == 0 ? message.message.Get() : chat->ChatLogWindow()->CreateStampMessage(message.csID);
    if (message.csID != 0 && hasBalloons) chat->StampSprite(speaker.actorId, message.csID, false);
    else chat->SendMessage(name, text, 0, 0);
    const auto entry = std::make_shared<ChatManager::MessageData>();
    entry->SetData(speaker.actorId, text, message.csID, name, Quon::TimeBase::GetDateTimeFromUnixTime(message.tCH), 0,
                   static_cast<ChatTargetType>(message.target), 0);
    chat->AddMessageToLog(entry);
}
