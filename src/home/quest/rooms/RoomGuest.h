#pragma once

#include <cstdint>
#include <string>

class SceneHome;
namespace Ostravins::WebApi::Container {
struct QuestRoom;
}

/// Whom the server has let into a room that another player leads.
struct RoomGuest {
    static std::string RoomName(std::uint32_t roomNumber);
    /// `room`: as lists show it.
    static void ToLobby(SceneHome* home, const Ostravins::WebApi::Container::QuestRoom& room, std::uint32_t roomNumber,
                        const std::string& pass);
};
