#pragma once

#include <cstdint>
#include <string>

#include "engine/Callback.h"
#include "engine/List.h"
#include "gameplay_common/ChatTargetType.h"
#include "webapi/SocialRecords.h"

/// The chat of a quest's room outside battles, which lies on the game server: sends, and asks for what is new, every
/// ten seconds and whenever a member tells the room that he has spoken. Own messages come back that way, too.
class ChatApiManager : public engine::Referable {
public:
    using ChatMessage = Ostravins::WebApi::Container::ChatMessage;
    using StreamMessage = engine::Callback<void(const engine::List<ChatMessage>&)>;

    /// What was said before stays unsaid.
    void Init(std::uint32_t rNum, StreamMessage onMessages);
    /// Each frame.
    void UpdateLogic(float delta);
    void Refresh(bool stream);
    /// Somebody has spoken.
    void RefreshSoon() { time = refreshTime; }
    /// A text, or "" and a stamp.
    void SendMessage(const std::string& text, std::uint32_t stampId, Ostravins::ChatTargetType target);
    /// The newest message that was seen.
    std::uint32_t GetMsgNum() const { return msgNum; }
    void SetMsgNum(std::uint32_t number) { msgNum = number; }

private:
    static constexpr float refreshTime = 10;
    bool isWaitApi = false, isWaitGetMessage = false;
    float time = 0;
    std::uint32_t msgNum = 0, roomNumber = 0;
    StreamMessage StreamMessageCallback;
};
