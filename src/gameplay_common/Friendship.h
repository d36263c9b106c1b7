#pragma once

#include <cstdint>

#include "engine/List.h"

namespace Ostravins {
enum class FriendDispType : std::uint32_t;
enum class FriendSendType : std::uint32_t;
}
namespace Ostravins::WebApi::Container {
struct UserData;
}

/// Whether this player has blocked that one, whose words he then doesn't see.
bool IsBlockedPlayer(std::uint32_t uID);
/// What that player is to this one, by the last that the server or he himself has told of it. Records of players tell
/// it as it was when they came.
Ostravins::FriendDispType FriendStateOf(std::uint32_t uID);
bool IsFriend(std::uint32_t uID);
/// As the server has told them last.
std::uint32_t FriendPointsOf(std::uint32_t uID);
/// Why the server refused to do that: the request is gone, or one of the two has too many friends. None if it was for
/// something else.
const char* FriendRefusalText(Ostravins::FriendSendType type);

/// The states in these records hold from now on.
void KeepFriendStates(const engine::List<Ostravins::WebApi::Container::UserData>& told);
void KeepFriendState(Ostravins::WebApi::Container::UserData user, std::uint32_t state);
