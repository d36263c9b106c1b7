#include "gameplay_common/Friendship.h"

#include <algorithm>

#include "gameplay_common/FriendSendType.h"
#include "webapi/ClientDatabase.h"
#include "webapi/WebApiError.h"

using Ostravins::FriendDispType, Ostravins::FriendSendType;
using Ostravins::Database::ClientDatabase;
using Ostravins::WebApi::Container::UserData;

namespace {

UserData Stored(std::uint32_t uID) {
    engine::List<UserData> known{};
    ClientDatabase::MyFriend()->GetUserDatas(known);
    const auto user = std::ranges::find(known, uID, &UserData::uID);
    return user == known.end() ? UserData() : *user;
}

}  // namespace

bool IsBlockedPlayer(std::uint32_t uID) {
    engine::List<UserData> blocked{};
    ClientDatabase::MyNgUserList()->GetUserDatas(blocked);
    return std::ranges::find(blocked, uID, &UserData::uID) != blocked.end();
}

FriendDispType FriendStateOf(std::uint32_t uID) {
    constexpr std::uint32_t firstBlocked = 4, lastBlocked = 6;  // with what they were before
    const std::uint32_t state = Stored(uID).fState;
    const bool isBlocked = (state >= firstBlocked && state <= lastBlocked) || IsBlockedPlayer(uID);
    return isBlocked ? FriendDispType::NG : static_cast<FriendDispType>(state);
}

bool IsFriend(std::uint32_t uID) { return FriendStateOf(uID) == FriendDispType::List; }
std::uint32_t FriendPointsOf(std::uint32_t uID) { return Stored(uID).fPoint; }

const char* FriendRefusalText(FriendSendType type) {
    using Ostravins::WebApi::WebApiError;
    const bool isRequest = type == FriendSendType::Request;
    if (WebApiError::WasRefusedFor(WebApiError::Supported::FriendSendNone)) return "Msg_Friend_10007600";
    if (!isRequest && type != FriendSendType::Agreement) return nullptr;  // only a new friend needs room in the lists
    if (WebApiError::WasRefusedFor(WebApiError::Supported::FriendMyLimit))
        return isRequest ? "Msg_Friend_10003110" : "Msg_Friend_10003112";
    if (WebApiError::WasRefusedFor(WebApiError::Supported::FriendYourLimit))
        return isRequest ? "Msg_Friend_10003109" : "Msg_Friend_10003111";
    return nullptr;
}

void KeepFriendStates(const engine::List<UserData>& told) {
    std::vector<UserData> changed;
    for (const UserData& user : told)
        if (user.uID != 0 && user.fState != Stored(user.uID).fState) changed.push_back(user);
    if (!changed.empty()) ClientDatabase::MyFriend()->OverwriteUserDatas(changed);
}

void KeepFriendState(UserData user, std::uint32_t state) {
    user.fState = state;
    KeepFriendStates({user});
}
