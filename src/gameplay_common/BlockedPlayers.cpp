#include "gameplay_common/BlockedPlayers.h"

#include <algorithm>

#include "webapi/ClientDatabase.h"

using Ostravins::WebApi::Container::UserData;

bool IsBlockedPlayer(std::uint32_t uID) {
    engine::List<UserData> blocked{};
    Ostravins::Database::ClientDatabase::MyNgUserList()->GetUserDatas(blocked);
    return std::ranges::find(blocked, uID, &UserData::uID) != blocked.end();
}
