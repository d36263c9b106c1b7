#include "social/ChatApiManager.h"

#include "gameplay_common/ServerCall.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocketConstants.h"
#include "webapi/Quest.h"

using namespace Ostravins::WebApi;

namespace {

void TellRoom() {
    using Ostravins::Relay::OstravinsSocket;
    auto* relay = dynamic_cast<OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    if (relay && relay->HasPlace())
        relay->OnLobbyAction(static_cast<std::uint8_t>(Ostravins::SocketConstants::LobbyAction::None),
                             static_cast<std::uint32_t>(relay->MyActorNr()), engine::Absent);
}

}  // namespace

void ChatApiManager::Init(std::uint32_t rNum, StreamMessage onMessages) {
    time = 0;
    isWaitApi = false;
    roomNumber = rNum;
    msgNum = 0;
    StreamMessageCallback = std::move(onMessages);
    Refresh(false);
}

void ChatApiManager::UpdateLogic(float delta) {
    if (isWaitApi || isWaitGetMessage) return;
    time += delta;
    if (time <= refreshTime) return;
    Refresh(true);
    time = 0;
}

void ChatApiManager::Refresh(bool stream) {
    if (isWaitGetMessage) return;
    isWaitApi = isWaitGetMessage = true;
    ServerCall::Ask<Quest::QuestGetMessageResponse>(
        this, [this](auto received, auto failed) { Quest::GetMessage(roomNumber, msgNum, received, failed); },
        [this, stream](const Quest::QuestGetMessageResponse* answer) {
            isWaitApi = isWaitGetMessage = false;
            if (!answer) return;
            msgNum = std::max(msgNum, answer->cNum);  // a room that is gone answers 0
            if (stream && !answer->messages.IsAbsent()) StreamMessageCallback(answer->messages);
        });
}

void ChatApiManager::SendMessage(const std::string& text, std::uint32_t stampId, Ostravins::ChatTargetType target) {
    isWaitApi = true;
    ServerCall::Ask<Quest::QuestSendMessageResponse>(
        this,
        [&](auto received, auto failed) {
            Quest::SendMessage(roomNumber, stampId, text, static_cast<std::uint32_t>(target), received, failed);
        },
        [this](const Quest::QuestSendMessageResponse* answer) {
            isWaitApi = false;
            if (!answer || answer->cNum <= msgNum) return;
            Refresh(true);
            TellRoom();
        });
}
