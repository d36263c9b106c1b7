#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "social/ChatApiManager.h"
#include "social/ChatManager.h"

class SceneHome;
namespace Ostravins::WebApi::Container {
struct UserData;
}

/// What is said in a quest's room while its members wait in the town: sends the player's words, and shows and logs what
/// the server tells of the others, on whichever screen he is.
class RoomChat : public engine::Referable {
public:
    using UserData = Ostravins::WebApi::Container::UserData;
    using ChatLog = std::vector<ChatManager::MessageDataPtr>;
    struct Speaker {
        std::uint32_t actorId = 0;
        const UserData* user = nullptr;  // none: not, or not yet, known as a member
    };
    using FindSpeaker = engine::Callback<Speaker(std::uint32_t uID)>;

    explicit RoomChat(FindSpeaker find) : findSpeaker(std::move(find)) {}

    /// That screen shows it from now on, with all that was said. Without balloons stamps are shown as what they say.
    void ShowOn(ChatManager* view, SceneHome* home, bool hasStampBalloons);
    void UpdateLogic();
    void RefreshSoon() { chatApiManager.RefreshSoon(); }
    /// Somebody has spoken whom the room doesn't know yet. Once the members are known anew he is heard, or was none.
    bool HasNewcomers() const { return !waiting.empty(); }
    void HearNewcomers();
    const ChatLog& MsgLogs() const { return msgLogs; }
    std::uint32_t ChatNumber() const { return chatApiManager.GetMsgNum(); }

private:
    using ChatMessage = ChatApiManager::ChatMessage;

    void ChatStreamMessage(const engine::List<ChatMessage>& messages);
    void Take(const ChatMessage& message);
    void Hear(const ChatMessage& message, const Speaker& speaker);
    void Show(const ChatMessage& message, const Speaker& speaker);

    engine::Ref<ChatManager> chat;
    ChatApiManager chatApiManager;
    FindSpeaker findSpeaker;
    std::vector<ChatMessage> waiting;  // for a screen that shows them, or until the room knows who speaks
    ChatLog msgLogs;
    bool hasBalloons = false, isBegun = false;
};
