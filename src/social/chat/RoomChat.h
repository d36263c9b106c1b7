#pragma once

#include <cstdint>
#include <memory>

#include "social/ChatApiManager.h"
#include "social/ChatManager.h"

class SceneHome;
namespace Ostravins::WebApi::Container {
struct UserData;
}

/// The chat of a quest's room while its members wait in the town: sends what the player says, and shows and logs what
/// the server tells of the others. Screens hand its log on to each other through the town's scene.
class RoomChat : public engine::Referable {
public:
    using UserData = Ostravins::WebApi::Container::UserData;
    struct Speaker {
        std::uint32_t actorId = 0;
        const UserData* user = nullptr;  // none: not, or not yet, known as a member
    };
    using FindSpeaker = engine::Callback<Speaker(std::uint32_t uID)>;

    /// The room, and how far its chat was shown on the screens before.
    struct Place {
        std::uint32_t roomNumber = 0, chatNumber = 0;
        std::vector<ChatManager::MessageDataPtr> logs;
    };

    /// Without balloons stamps are shown as what they say.
    void Begin(ChatManager* view, SceneHome* home, const Place& place, bool hasStampBalloons, FindSpeaker find);
    void UpdateLogic();
    /// For the next screen of the room.
    void Keep(SceneHome* home) const;

private:
    void ChatStreamMessage(const engine::List<ChatApiManager::ChatMessage>& messages);
    void Show(const ChatApiManager::ChatMessage& message, const Speaker& speaker);

    engine::Ref<ChatManager> chat;
    ChatApiManager chatApiManager;
    FindSpeaker findSpeaker;
    bool hasBalloons = false;
};
