#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "gameplay_common/ServerCall.h"
#include "social/chat/RoomChat.h"
#include "webapi/SocialRecords.h"

namespace Ostravins::Relay {
class OstravinsSocket;
}
namespace Ostravins::WebApi::Quest {
struct QuestRoomMemberResponse;
}

/// The room in which the player waits for a quest, alone or with others: who is there, and what they say. It is made
/// when he comes in and ends when he leaves, whichever way leads out. All screens of that time share it through the
/// town's scene.
class LobbyRoom : public engine::Referable {
public:
    using UserData = Ostravins::WebApi::Container::UserData;
    /// One whom the relay lists.
    struct Player {
        int actorId = 0;
        std::uint32_t viewerId = 0;  // none until he has said who he is
        bool isLeaving = false;      // he has said so
        bool operator==(const Player&) const = default;
    };
    using Players = std::vector<Player>;
    using Members = Ostravins::WebApi::Quest::QuestRoomMemberResponse;
    using MembersAction = engine::Callback<void(const Members*, const Players& before)>;
    static constexpr std::size_t MaxRoomMember = 4;

    LobbyRoom(std::string name, std::uint32_t number);
    const std::string Name;      // the relay's
    const std::uint32_t Number;  // the game server's
    RoomChat Chat;

    /// In the relay's order. True when somebody came, went, or looks different.
    bool ReadPlayers(const Ostravins::Relay::OstravinsSocket& socket);
    const Players& GetPlayers() const { return players; }
    /// Asks the game server what they are like: once more if that changes meanwhile, and after a pause if it was
    /// refused, for else a seat would show free where somebody waits. Who asked last hears each answer, or none.
    void AskMembers(MembersAction action);
    bool IsAskingMembers() const { return memberCall.IsWaiting() || retry.IsPlaying(); }
    /// As it tells them, by seat.
    const std::vector<UserData>& UserDatas() const { return userDatas; }
    /// The battle makes its players of them.
    static void KeepForBattle(const Members& answer);

    const Player* FindActor(int actorId) const;
    const Player* FindViewer(std::uint32_t viewerId) const;
    const UserData* FindUser(std::uint32_t uID) const;

    /// The friends among them, and what fighting beside each of them is worth.
    std::map<std::uint32_t, std::uint32_t> friendIds() const;
    /// Those among them whom the player has asked to be friends.
    std::set<std::uint32_t> friendSendIds() const;
    /// He counts no more, though the relay still lists him for a moment.
    void RoomLeave(int actorId);
    /// The last friend who has come since; none if none has.
    const UserData* NewFriend(const Players& before) const;
    std::uint32_t FriendPoints() const;
    /// The viewer who leads, as the relay's room says; 0 outside of one.
    static std::uint32_t Leader();

    bool isRoomCreate = false;  // the player has made it

private:
    void SetUserDatas(const engine::List<UserData>& members);

    ServerCall memberCall;
    MembersAction told;
    engine::TweenHandle retry;
    bool isStale = false;       // somebody came or went while the server was asked
    Players players, answered;  // now, and when the server told of them
    std::vector<UserData> userDatas;
    std::vector<UserData> former;  // have left: their last words may come later
};
