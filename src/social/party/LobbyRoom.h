#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "social/chat/RoomChat.h"
#include "webapi/SocialRecords.h"

namespace Ostravins::Relay {
class OstravinsSocket;
}

/// The room in which the player waits with others for a quest: who is there, and what they say. It is made when he
/// comes in and ends when he leaves, whichever way leads out. All screens of that time share it through the town's
/// scene.
class LobbyRoom : public engine::Referable {
public:
    using UserData = Ostravins::WebApi::Container::UserData;
    /// One whom the relay lists.
    struct Player {
        int actorId = 0;
        std::uint32_t viewerId = 0;  // none until he has said who he is
        bool operator==(const Player&) const = default;
    };
    using Players = std::vector<Player>;
    static constexpr std::size_t MaxRoomMember = 4;

    LobbyRoom(std::string name, std::uint32_t number);
    const std::string Name;      // the relay's
    const std::uint32_t Number;  // the game server's
    RoomChat Chat;

    /// In the relay's order. True when somebody came, went, or looks different.
    bool ReadPlayers(const Ostravins::Relay::OstravinsSocket& socket);
    const Players& GetPlayers() const { return players; }
    /// As the game server tells them, by seat.
    void SetUserDatas(const engine::List<UserData>& members);
    const std::vector<UserData>& UserDatas() const { return userDatas; }

    const Player* FindActor(int actorId) const;
    const Player* FindViewer(std::uint32_t viewerId) const;
    const UserData* FindUser(std::uint32_t uID) const;

    std::map<std::uint32_t, std::uint32_t> friendIds;  // the friends among them, with what each is worth
    std::vector<std::uint32_t> friendSendIds;          // who was asked to be one
    bool isRoomCreate = false;                         // the player has made it, and told it nothing yet
    bool isChangeHost = false;                         // he leads because the host has left

private:
    Players players;
    std::vector<UserData> userDatas;
};
