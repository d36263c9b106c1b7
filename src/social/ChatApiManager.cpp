#include "social/ChatApiManager.h"

#include "gameplay_common/GameMessageUtil.h"
#include "webapi/Quest.h"

using namespace Ostravins::WebApi;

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
    const auto end = [this] { isWaitApi = isWaitGetMessage = false; };
    Quest::GetMessage(roomNumber, msgNum,
                      engine::Bind(this,
                                   [this, stream, end](const Bytes& bytes) {
                                       end();
                                       Quest::QuestGetMessageResponse answer;
                                       if (!Quest::QuestGetMessageResponse::Deserialize(answer, bytes)) return;
                                       msgNum = std::max(msgNum, answer.cNum);  // a room that is gone answers 0
                                       if (stream && !answer.messages.IsAbsent())
                                           StreamMessageCallback(answer.messages);
                                   }),
                      engine::Bind(this, end));
}

void ChatApiManager::SendMessage(const std::string& text, std::uint32_t stampId, Ostravins::ChatTargetType target) {
    isWaitApi = true;
    Quest::SendMessage(
        roomNumber, stampId, GameMessageUtil::GetReplaceRichTextString(text, ""), static_cast<std::uint32_t>(target),
        engine::Bind(this,
                     [this](const Bytes& bytes) {
                         isWaitApi = false;
                         Quest::QuestSendMessageResponse answer;
                         if (Quest::QuestSendMessageResponse::Deserialize(answer, bytes) && answer.cNum > msgNum)
                             Refresh(true);
                     }),
        engine::Bind(this, [this] { isWaitApi = false; }));
}
