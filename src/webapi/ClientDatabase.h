/*
 * Gives the parts of the player's server-side state their own cell classes, and ClientDatabase as
 * the static way to them. An accessor looks its cell up by DataType below the single root, where
 * Setup has put it. In a cell, PropertyType numbers the values, and the DB_ macros make typed
 * getters and setters over those numbers, some with merging and deletion by key. Groups hold
 * members as children instead, found by id. StoreList chooses between replacing and merging when
 * an answer arrives.
 */
#pragma once

#include "webapi/DBCell.h"
#include "webapi/DBMyAccount.h"
#include "webapi/VersionRecords.h"

namespace Ostravins {

// Compared for equality with a user's fState, so List is a state of its own and not Send and
// Request together, though 1 + 2 = 3.
enum class FriendDispType : std::uint32_t { Send = 1, Request = 2, List = 3, NG = 4, RequestNG = 8 };

namespace Database {

/// The other players in the town.
class DBMyHome : public DBCell {
public:
    enum class PropertyType : std::uint32_t { FoodMenu, ActiveUsers, ActiveUserJobs, ActiveUserMedals, Num };
    // No room for children, so AddChild on this cell returns false. Num counts the kinds, so a new
    // one goes before it.
    explicit DBMyHome(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    // Makes GetFoodMenus and SetFoodMenus over the property FoodMenu. DB_LIST gives no Overwrite,
    // so these lists can't be merged by key.
    DB_LIST(FoodMenu, FoodMenus, FoodMenu)
    DB_LIST(UserData, ActiveUsers, ActiveUsers)
    DB_LIST(UserJob, ActiveUserJobs, ActiveUserJobs)
    DB_LIST(UserMedal, ActiveUserMedals, ActiveUserMedals)
};

/// The collection book.
class DBMyCollection : public DBCell {
public:
    enum class PropertyType : std::uint32_t {
        CollectionWeapons, CollectionArmors, CollectionAccessories, CollectionMaterials, CollectionItems,
        CollectionEnemies, Num
    };
    explicit DBMyCollection(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    // Weapons, armors and accessories share one record type; only the property number keeps the
    // three lists apart.
    DB_LIST(CollectionEquipment, CollectionWeapons, CollectionWeapons)
    DB_LIST(CollectionEquipment, CollectionArmors, CollectionArmors)
    DB_LIST(CollectionEquipment, CollectionAccessories, CollectionAccessories)
    DB_LIST(CollectionItem, CollectionMaterials, CollectionMaterials)
    DB_LIST(CollectionItem, CollectionItems, CollectionItems)
    DB_LIST(CollectionEnemy, CollectionEnemies, CollectionEnemies)
};

/// Delete keys are the key values of each record, one record after the other.
#define DB_USER_LISTS                                     \
    DB_MERGED_LIST(UserData, UserDatas, UserDatas)        \
    DB_DELETE(UserData, UserDatas, UserDatas, std::int64_t) \
    DB_MERGED_LIST(UserJob, UserJobs, UserJobs)           \
    DB_DELETE(UserJob, UserJobs, UserJobs, std::int64_t)  \
    DB_MERGED_LIST(UserMedal, UserMedals, UserMedals)     \
    DB_DELETE(UserMedal, UserMedals, UserMedals, std::int64_t)

class DBMyFriend : public DBCell {
public:
    // UserDatas is 1 here and 0 in DBMyNgUserList. DB_USER_LISTS works in both, since PropertyType
    // is looked up in the class where the macro is expanded.
    enum class PropertyType : std::uint32_t {
        Relations, UserDatas, UserJobs, UserMedals, UserSkills, NgUserRelations, Num
    };
    explicit DBMyFriend(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    DB_USER_LISTS
    DB_MERGED_LIST(Relation, Relations, Relations)
    DB_DELETE(Relation, Relations, Relations, std::int64_t)
    DB_MERGED_LIST(UserSkill, UserSkills, UserSkills)
    DB_DELETE(UserSkill, UserSkills, UserSkills, std::int64_t)

    /// Those in exactly that state; absent before any list was stored.
    void GetFittingUserDatas(FriendDispType type, List<WebApi::Container::UserData>& friends) const;
    // Filters into a temporary list and takes its size; whoever needs the users too should call
    // GetFittingUserDatas once and count those.
    int GetFittingUserDataCount(FriendDispType type) const;
};

/// Players whom this one has blocked.
class DBMyNgUserList : public DBCell {
public:
    enum class PropertyType : std::uint32_t { UserDatas, UserJobs, UserMedals, NgUserRelations, Num };
    explicit DBMyNgUserList(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    DB_USER_LISTS
};

class DBMyClan : public DBCell {
public:
    enum class PropertyType : std::uint32_t { ClanDetail, ClanLists, ClanMembers, Num };
    explicit DBMyClan(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    DB_RECORD(ClanDetail, ClanDetail, ClanDetail)
    DB_MERGED_LIST(ClanList, ClanLists, ClanLists)
    bool GetClanMembers(List<WebApi::Container::ClanMember>& value) const { return GetProperty(Members, value); }
    // Writes the ClanMembers list, whatever the name suggests; GetClanMembers reads it back.
    void SetCollectionAccessories(const List<WebApi::Container::ClanMember>& value) { SetProperty(Members, value); }
    // Merges into ClanMembers by the key fields of ClanMember. The ClanDetail property is left
    // alone; SetClanDetail writes that one.
    void OverwriteClanDetail(const List<WebApi::Container::ClanMember>& value) { OverwriteProperty(Members, value); }

private:
    static constexpr auto Members = static_cast<std::uint32_t>(PropertyType::ClanMembers);
};

/// One player of the present room, by his actor number.
class DBPartyPlayer : public DBCell {
public:
    enum class PropertyType : std::uint32_t { UserData, SubEquips, FoodEffect, Medals, Num };
    explicit DBPartyPlayer(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    bool GetUsersData(WebApi::Container::UserData& value) const {
        return GetProperty(Id(PropertyType::UserData), value);
    }
    bool GetSubEquips(List<WebApi::Container::Equipment>& value) const {
        return GetProperty(Id(PropertyType::SubEquips), value);
    }
    bool GetMedals(List<WebApi::Container::Medal>& value) const { return GetProperty(Id(PropertyType::Medals), value); }
    // Writes three of the four properties and leaves FoodEffect as it was.
    void SetUsersData(const WebApi::Container::UserData& userData, const List<WebApi::Container::Equipment>& subEquips,
                      const List<WebApi::Container::Medal>& medals);

private:
    static constexpr std::uint32_t Id(PropertyType type) { return static_cast<std::uint32_t>(type); }
};

class DBQuest : public DBCell {
public:
    // QuestBody must stay first: ClearQuestBodys removes property 0 by its bare number.
    enum class PropertyType : std::uint32_t { QuestBody, Num };
    explicit DBQuest(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    DB_MERGED_LIST(QuestBody, QuestBodys, QuestBody)
    DB_DELETE(QuestBody, QuestBodys, QuestBody, std::uint32_t)
    void ClearQuestBodys() { RemoveProperty(0); }
};

class DBWorld : public DBCell {
public:
    // The order is bound to the methods below, which remove 0, 1 and 2 by bare number. A new kind
    // put in front of Campaign would take 2, and CleaCampaigns would then remove that one instead.
    enum class PropertyType : std::uint32_t { WorldBody, WorldExtra, Campaign, Num };
    explicit DBWorld(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    DB_MERGED_LIST(WorldBody, WorldBodys, WorldBody)
    DB_DELETE(WorldBody, WorldBodys, WorldBody, std::uint32_t)
    void CleaWorldBodys() { RemoveProperty(0); }
    DB_MERGED_LIST(WorldExtra, WorldExtras, WorldExtra)
    DB_DELETE(WorldExtra, WorldExtras, WorldExtra, std::uint32_t)
    void CleaWorldExtras() { RemoveProperty(1); }
    DB_MERGED_LIST(Campaign, Campaigns, Campaign)
    DB_DELETE(Campaign, Campaigns, Campaign, std::uint32_t)
    void CleaCampaigns() { RemoveProperty(2); }
};

class DBPartyPlayerGroup : public DBGroup<DBPartyPlayer> {
public:
    static constexpr int InitMembersLimit = 20;
    // The limit becomes the size of the child pool; the group itself has no properties.
    explicit DBPartyPlayerGroup(std::uint32_t id) : DBGroup(id, InitMembersLimit) {}
};
class DBQuestGroup : public DBGroup<DBQuest> {
public:
    // Setup adds one quest with id 0, the value of Default. A further type needs its own member,
    // or GetDBQuest returns null for it.
    enum class Type : std::uint32_t { Default };
    static constexpr int InitMembersLimit = 4;
    explicit DBQuestGroup(std::uint32_t id) : DBGroup(id, InitMembersLimit) {}
};
class DBWorldGroup : public DBGroup<DBWorld> {
public:
    enum class Type : std::uint32_t { Default };
    static constexpr int InitMembersLimit = 4;
    explicit DBWorldGroup(std::uint32_t id) : DBGroup(id, InitMembersLimit) {}
};

class DBApplication : public DBCell {
public:
    enum class PropertyType : std::uint32_t { VersionIDs, Num };
    explicit DBApplication(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}
    DB_LIST(VersionID, VersionIDs, VersionIDs)
};

class DBRoot : public DBCell {
public:
    // Each value before Num is the id of a child of the root. A new one needs a line in Setup and
    // an accessor in ClientDatabase.
    enum class DataType : std::uint32_t {
        MyAccount, MyHome, MyCollection, MyFriend, MyNgUserList, MyClan, PartyPlayer, Quest, World, Application, Num
    };
    // Num makes room for the ten cells; the root has no properties. Setup runs here, so the cells
    // are there as soon as the root is.
    DBRoot() : DBCell(0, static_cast<int>(DataType::Num), 0) { Setup(); }
    /// All cells anew and empty.
    void Setup();
};

/// A list of an answer with what it says of itself: 0 for whole, 1 for only what changed. Others, and none, change
/// nothing.
template <class Cell, class R>
void StoreList(Cell* cell, std::uint32_t updated, const engine::List<R>& list,
               void (Cell::*set)(const engine::List<R>&), void (Cell::*overwrite)(const engine::List<R>&)) {
    // Past the test updated can only be 0 or 1, which leaves a plain choice between two methods.
    // The cell isn't checked, so it must not be null.
    if (!list.IsAbsent() && updated <= 1) (cell->*(updated == 1 ? overwrite : set))(list);
}

/// The player's server-side state in memory. Screens write what the server answers and read what they show; nothing of
/// it is stored on the device. It lives for the whole run, and begins anew with whoever signs in.
class ClientDatabase {
public:
    static DBRoot& Root();
    // The root owns the cell, and the pointer holds only until Setup puts a new one in its place;
    // ask again instead of keeping it.
    static DBMyAccount* MyAccount() { return Cell<DBMyAccount>(DBRoot::DataType::MyAccount); }
    static DBMyHome* MyHome() { return Cell<DBMyHome>(DBRoot::DataType::MyHome); }
    static DBMyCollection* MyCollection() { return Cell<DBMyCollection>(DBRoot::DataType::MyCollection); }
    static DBMyFriend* MyFriend() { return Cell<DBMyFriend>(DBRoot::DataType::MyFriend); }
    static DBMyNgUserList* MyNgUserList() { return Cell<DBMyNgUserList>(DBRoot::DataType::MyNgUserList); }
    static DBMyClan* MyClan() { return Cell<DBMyClan>(DBRoot::DataType::MyClan); }
    static DBPartyPlayerGroup* PartyPlayerGroup() { return Cell<DBPartyPlayerGroup>(DBRoot::DataType::PartyPlayer); }
    static DBQuestGroup* QuestGroup() { return Cell<DBQuestGroup>(DBRoot::DataType::Quest); }
    static DBWorldGroup* WorldGroup() { return Cell<DBWorldGroup>(DBRoot::DataType::World); }
    static DBApplication* Application() { return Cell<DBApplication>(DBRoot::DataType::Application); }
    static DBQuest* GetDBQuest(DBQuestGroup::Type type) {
        // The temporary shared pointer ends here, but the group still owns the quest: the raw
        // pointer holds until that member is removed or replaced.
        return QuestGroup()->GetMember(static_cast<std::uint32_t>(type)).get();
    }
    static DBWorld* GetDBWorld(DBWorldGroup::Type type) {
        return WorldGroup()->GetMember(static_cast<std::uint32_t>(type)).get();
    }

private:
    template <class T>
    static T* Cell(DBRoot::DataType type) {
        // Not checked at run time: T must be the class that Setup made for this type. A missing
        // child gives null.
        return static_cast<T*>(Root().FindChild(static_cast<std::uint32_t>(type)));
    }
};

}  // namespace Database
}  // namespace Ostravins
