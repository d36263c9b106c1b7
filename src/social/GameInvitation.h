#pragma once

#include <cstdint>
#include <string>

#include "engine/Ref.h"

class SceneHome;
namespace Ostravins::WebApi::Container {
struct QuestRoom;
}

/// A quest room to which a link has called the player, until the town takes him there.
class GameInvitation : public engine::Referable {
public:
    void Init(bool isInvitation, std::uint32_t roomNumber, const std::string& password) {
        SetIsInvitation(isInvitation);
        SetrNum(roomNumber);
        Setpass(password);
    }
    /// Takes the player to the room.
    void SetUp(SceneHome* home);
    /// It is over. Unless the player has joined, the town's header and footer come back.
    void NoneInvitation(bool isSuccess);
    PROPERTY(bool, IsInvitation, false)
    PROPERTY(std::uint32_t, rNum, 0)
    PROPERTY(std::string, pass)

private:
    void GetMyQuest();
    void GetRoom();
    void Join(const Ostravins::WebApi::Container::QuestRoom& room);
    void NotRelease();
    void NotRoom();
    /// Tells why, where the town shows again.
    void NotJoin(const char* word);
    void GiveUp();

    engine::Ref<SceneHome> home;
};
