#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Ref.h"

class BattleSceneManager;
namespace command {
struct BattleChatCommand;
}

/// Keeps the texts of a battle's chat, which commands name by their numbers, and shows what others say.
class BattleChatManager : public engine::Referable {
public:
    std::int32_t RegisterMessage(const std::string& message) {
        chatMessageList.push_back(message);
        return static_cast<std::int32_t>(chatMessageList.size()) - 1;
    }
    /// "" for a number without a text.
    std::string GetMessage(std::int32_t handle) const {
        return static_cast<std::size_t>(handle) < chatMessageList.size()
                   ? chatMessageList[static_cast<std::size_t>(handle)]
                   : "";
    }
    void ReceiveBattleChat(BattleSceneManager& bsm, std::uint32_t actorId, const command::BattleChatCommand& command);
    void ReceiveEventMessage(BattleSceneManager& bsm, const std::string& title, const std::string& message);

private:
    std::vector<std::string> chatMessageList;
};
