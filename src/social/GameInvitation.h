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
        SetRoomNumber(roomNumber);
        SetPassword(password);
    }
    /// Takes the player to the room.
    void SetUp(SceneHome* home);
    /// It is over. Unless the player has joined, the town's header and footer come back.
    void NoneInvitation(bool isSuccess);
    PROPERTY(bool, IsInvitation, false)
    PROPERTY(std::uint32_t, RoomNumber, 0)
    PROPERTY(std::string, Password)

private:
    void GetRoom();
    void Join(const Ostravins::WebApi::Container::QuestRoom& room);
    /// Tells why, where the town shows again.
    void NotJoin(const char* word);
    void GiveUp();

    engine::Ref<SceneHome> home;
};
