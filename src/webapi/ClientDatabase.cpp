/*
 * Builds the tree of cells that holds the server's answers under one process-wide root, and adds
 * the friend filter and the party-player write, which work on the properties of a single cell.
 */
#include "webapi/ClientDatabase.h"

namespace Ostravins::Database {

using WebApi::Container::UserData;

void DBMyFriend::GetFittingUserDatas(FriendDispType type, List<UserData>& friends) const {
    List<UserData> all{};
    // Set before the early return, so friends never keeps what the caller had in it.
    friends = engine::Absent;
    if (!GetUserDatas(all) || all.IsAbsent()) return;
    std::vector<UserData> fitting;
    // Compared whole, not as bits: a user with state 1 is left out when List, 3, is asked for.
    for (const UserData& user : all)
        if (user.fState == static_cast<std::uint32_t>(type)) fitting.push_back(user);
    friends = fitting;
}

int DBMyFriend::GetFittingUserDataCount(FriendDispType type) const {
    List<UserData> fitting{};
    GetFittingUserDatas(type, fitting);
    return static_cast<int>(fitting.size());
}

void DBPartyPlayer::SetUsersData(const UserData& userData, const List<WebApi::Container::Equipment>& subEquips,
                                 const List<WebApi::Container::Medal>& medals) {
    SetProperty(Id(PropertyType::UserData), userData);
    SetProperty(Id(PropertyType::SubEquips), subEquips);
    SetProperty(Id(PropertyType::Medals), medals);
}

void DBRoot::Setup() {
    // The second argument only names the class to make; its value isn't read.
    const auto add = [this]<class T>(DataType type, T*) {
        auto cell = std::make_shared<T>(static_cast<std::uint32_t>(type));
        // Overwriting lets Setup run again: the old cell is released, so pointers taken from the
        // accessors earlier must be fetched anew.
        AddChild(cell, true);
        return cell;
    };
    add(DataType::MyAccount, static_cast<DBMyAccount*>(nullptr));
    add(DataType::MyHome, static_cast<DBMyHome*>(nullptr));
    add(DataType::MyCollection, static_cast<DBMyCollection*>(nullptr));
    add(DataType::MyFriend, static_cast<DBMyFriend*>(nullptr));
    add(DataType::MyNgUserList, static_cast<DBMyNgUserList*>(nullptr));
    add(DataType::MyClan, static_cast<DBMyClan*>(nullptr));
    add(DataType::PartyPlayer, static_cast<DBPartyPlayerGroup*>(nullptr));
    // Id 0 is Type::Default, under which GetDBQuest looks the member up; the world below follows
    // the same rule.
    add(DataType::Quest, static_cast<DBQuestGroup*>(nullptr))->SetMember(std::make_shared<DBQuest>(0));
    add(DataType::World, static_cast<DBWorldGroup*>(nullptr))->SetMember(std::make_shared<DBWorld>(0));
    add(DataType::Application, static_cast<DBApplication*>(nullptr));
}

DBRoot& ClientDatabase::Root() {
    static const auto root = std::make_shared<DBRoot>();
    return *root;
}

}  // namespace Ostravins::Database
