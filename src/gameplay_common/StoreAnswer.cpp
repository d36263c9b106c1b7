/*
 * Copies a server answer into the client database without knowing the answer's type, by walking
 * its field table. Each record field is matched with the rows of keptParts, and Mark decides
 * whether the part is replaced, merged, set whole or left alone. Deletions follow once all parts
 * are stored, then the account's SetFittingEquipments, and last the pouch if the answer has items
 * but no portables.
 */
#include "gameplay_common/StoreAnswer.h"

#include <string>

#include "gameplay_common/Pouch.h"
#include "webapi/ClientDatabase.h"

namespace Container = Ostravins::WebApi::Container;
using namespace Ostravins::Database;

namespace {

/// What lists say of themselves under "updated" and their name, as StoreList takes it; and one that is replaced even by
/// nothing.
constexpr std::uint32_t replaces = 0, merges = 1, isAll = ~0u;

/// A record or a list of the client database, by its name in answers.
struct Kept {
    // Not unique: "purchases" and "uJobs" occur more than once, and only the record type or the
    // people list tells such rows apart.
    std::string_view name;
    const engine::RecordTable& (*record)();
    // The value points at the record, or at an engine::List of it, that `record` names. The
    // functions cast it unchecked, so both must name the same type.
    void (*store)(std::uint32_t mark, const void* value);
    // Null for parts that are not deleted by key; StoreAnswer skips those.
    void (*erase)(const void* keys) = nullptr;
    const char* people = "";  // the list of those whose things they are, if not the player's own; it lies beside them
};

// The macros below call these accessors when something is stored, so building the constant table
// fetches no database object.
DBMyAccount* Account() { return ClientDatabase::MyAccount(); }
DBMyFriend* Friends() { return ClientDatabase::MyFriend(); }
DBMyNgUserList* Blocked() { return ClientDatabase::MyNgUserList(); }
DBMyHome* Town() { return ClientDatabase::MyHome(); }
DBQuest* Quests() { return ClientDatabase::GetDBQuest(DBQuestGroup::Type::Default); }
DBWorld* Worlds() { return ClientDatabase::GetDBWorld(DBWorldGroup::Type::Default); }

// A list marked isAll goes straight to the setter, even when it is absent or empty. Every other
// mark is left to StoreList, which gets both the setter and the overwriting method to choose from.
template <class Cell, class R>
void KeepList(Cell* cell, std::uint32_t mark, const void* value, void (Cell::*set)(const engine::List<R>&),
              void (Cell::*overwrite)(const engine::List<R>&)) {
    const auto& list = *static_cast<const engine::List<R>*>(value);
    if (mark == isAll) (cell->*set)(list);
    else StoreList(cell, mark, list, set, overwrite);
}

// For a record the mark is a plain flag: 0 leaves the stored record as it was, anything else
// writes it. A record without a "responsed" field gets 0 from Mark and is therefore not written,
// unless its option is Changes.
#define KEPT_RECORD(name, Record, Name)                                        \
    {name, &Container::Record::Table, [](std::uint32_t isSent, const void* value) { \
         if (isSent != 0) Account()->Set##Name(*static_cast<const Container::Record*>(value)); \
     }}
// Pastes the name into both Set and Overwrite, so the class needs the two methods with the same
// list type.
#define KEEP_LIST(Cell, Class, Name) \
    [](std::uint32_t mark, const void* value) { KeepList(Cell(), mark, value, &Class::Set##Name, &Class::Overwrite##Name); }
// The "deleted" field must be a list of exactly this key type, because the cast is unchecked.
#define ERASE_LIST(Cell, Name, Key) \
    [](const void* keys) { Cell()->Delete##Name(*static_cast<const engine::List<Key>*>(keys)); }
#define KEPT_LIST(name, Record, Name) {name, &Container::Record::Table, KEEP_LIST(Account, DBMyAccount, Name)}
#define DELETED_LIST(name, Record, Name) \
    {name, &Container::Record::Table, KEEP_LIST(Account, DBMyAccount, Name), ERASE_LIST(Account, Name, std::int64_t)}
/// Always sent whole.
#define WHOLE_LIST(people, name, Record, Cell, Name)                                  \
    {name, &Container::Record::Table,                                                  \
     [](std::uint32_t mark, const void* value) {                                       \
         const auto& list = *static_cast<const engine::List<Container::Record>*>(value); \
         if (mark == isAll || !list.IsAbsent()) Cell()->Set##Name(list);               \
     },                                                                                \
     nullptr, people}
// Gives no erase function, so a "deleted" field for such a list removes nothing.
#define OTHERS_LIST(people, name, Record, Cell, Class, Name) \
    {name, &Container::Record::Table, KEEP_LIST(Cell, Class, Name), nullptr, people}
#define FRIEND_LIST(name, Record, Name)                                            \
    {name, &Container::Record::Table, KEEP_LIST(Friends, DBMyFriend, Name),        \
     ERASE_LIST(Friends, Name, std::int64_t), "friends"}

// Several rows may feed the same store, as "recipes" and "recipess" do. The other way round, one
// field may go to several stores: "uJobs" is written for friends, blocked users and town users
// alike if the answer carries all three of their lists.
constexpr Kept keptParts[] = {
    {"clandetail", &Container::ClanDetail::Table,
     [](std::uint32_t isSent, const void* value) {
         // Spelled out because KEPT_RECORD writes to the account, and this record belongs to the
         // clan.
         if (isSent != 0)
             ClientDatabase::MyClan()->SetClanDetail(*static_cast<const Container::ClanDetail*>(value));
     }},
    KEPT_RECORD("user", UserMain, UserMain),
    KEPT_RECORD("info", UserInfo, UserInfo),
    KEPT_RECORD("golds", Gold, Gold),
    KEPT_RECORD("gems", Gem, Gem),
    KEPT_LIST("jobs", Job, Jobs),
    KEPT_LIST("skills", Skill, Skills),
    KEPT_LIST("askills", Skill, ActiveSkills),
    KEPT_LIST("pskills", Skill, PassiveSkills),
    KEPT_LIST("launchers", Launcher, Launchers),
    DELETED_LIST("equipments", Equipment, Equipments),
    DELETED_LIST("srunes", SkillRune, SkillRunes),
    KEPT_LIST("decks", Deck, Decks),
    KEPT_LIST("subdecks", SubDeck, SubDecks),
    KEPT_LIST("decksrunes", DeckSrune, DeckSrunes),
    KEPT_LIST("items", Item, Items),
    KEPT_LIST("portables", PortableItem, PortableItems),
    KEPT_LIST("recipes", CompoundRecipe, CompoundRecipes),
    KEPT_LIST("recipess", CompoundRecipe, CompoundRecipes),
    KEPT_LIST("stories", Story, Stories),
    KEPT_LIST("histories", History, Histories),
    WHOLE_LIST("", "leffects", LimitedEffect, Account, LimitedEffects),
    KEPT_LIST("news", News, News),
    KEPT_LIST("announces", Announce, Announce),
    KEPT_LIST("medals", Medal, Medals),
    KEPT_LIST("missions", Mission, Missions),
    KEPT_LIST("dmissions", DailyMission, DailyMissions),
    KEPT_LIST("achievements", Achivement, Achivements),
    KEPT_LIST("matchings", Matching, Matchings),
    KEPT_LIST("purchases", ShopPurchase, ShopPurchases),
    KEPT_LIST("purchases", ShopMenu, ShopMenuPurchases),
    WHOLE_LIST("", "wbonuses", WeeklyLoginBonus, Account, WeeklyLoginBonus),
    WHOLE_LIST("", "lpbonuses", LoginPackageBonus, Account, LoginPackBonus),
    WHOLE_LIST("", "lcbonuses", CampaignLoginBonus, Account, CampaignLoginBonus),
    OTHERS_LIST("", "quests", QuestBody, Quests, DBQuest, QuestBodys),
    OTHERS_LIST("", "worlds", WorldBody, Worlds, DBWorld, WorldBodys),
    OTHERS_LIST("", "campaigns", Campaign, Worlds, DBWorld, Campaigns),
    FRIEND_LIST("friends", UserData, UserDatas),
    FRIEND_LIST("relations", Relation, Relations),
    FRIEND_LIST("uJobs", UserJob, UserJobs),
    FRIEND_LIST("uMedals", UserMedal, UserMedals),
    FRIEND_LIST("uSkills", UserSkill, UserSkills),
    OTHERS_LIST("nglist", "nglist", UserData, Blocked, DBMyNgUserList, UserDatas),
    OTHERS_LIST("nglist", "uJobs", UserJob, Blocked, DBMyNgUserList, UserJobs),
    OTHERS_LIST("nglist", "uMedals", UserMedal, Blocked, DBMyNgUserList, UserMedals),
    WHOLE_LIST("users", "users", UserData, Town, ActiveUsers),
    WHOLE_LIST("users", "uJobs", UserJob, Town, ActiveUserJobs),
    WHOLE_LIST("users", "uMedals", UserMedal, Town, ActiveUserMedals)};

/// What the answer says of one of its parts, in its fields or under "updated" or "responsed" and the part's name.
std::uint32_t Mark(const engine::RecordTable& table, const void* answer, const engine::FieldInfo& part, bool isWhole) {
    using enum engine::FieldOption;
    // Decided by the part's own option, before any mark in the answer is looked at.
    if (part.option == Changes) return merges;
    // The list "items" is looked up as "updateditems", the record "gems" as "responsedgems".
    const engine::FieldInfo* found = table.Find((part.type.isList ? "updated" : "responsed") + std::string(part.name));
    // Without a mark field, a list counts as complete if the whole answer or the part itself is
    // declared so. Otherwise the result is 0, which means replace to StoreList but not sent to a
    // record.
    if (!found) return part.type.isList && (isWhole || part.option == Whole) ? isAll : replaces;
    const std::uint32_t mark = *found->In<std::uint32_t>(answer);
    // 0 and 1 are taken as they are. For a larger number the option of the mark field, not of the
    // part, decides: with ElseWhole a 5 becomes 0, with ElseChanges it becomes 1, and with neither
    // it is passed on as 5.
    return mark <= merges ? mark : found->option == ElseWhole ? replaces : found->option == ElseChanges ? merges : mark;
}

// Rows of the player's own have an empty people name and always apply. A friends row applies only
// if the answer's table has a "friends" field, which keeps lists of the same name apart.
bool IsIn(const engine::RecordTable& table, const Kept& kept) { return !*kept.people || table.Find(kept.people); }

void StorePart(const engine::RecordTable& table, const void* answer, const engine::FieldInfo& field, bool isWhole) {
    // The name is needed as a string to build the other field names. With "deletedequipments" but
    // no "updatedequipments", the list is merged, so that the few things it holds don't replace
    // the rest.
    const std::string name = field.name;
    // After a sale a list tells what is gone, and at most what was given instead.
    const bool isSale = table.Find("deleted" + name) && !table.Find("updated" + name);
    // The search goes on after a match, since one field can belong to more than one row.
    for (const Kept& kept : keptParts)
        if (kept.record == field.type.record && kept.name == name && IsIn(table, kept))
            kept.store(isSale ? merges : Mark(table, answer, field, isWhole), field.In(answer));
}

}  // namespace

void Ostravins::StoreAnswer(const engine::RecordTable& table, const void* answer, bool isWhole) {
    // Marks and deleted keys are not records; they are passed over here and looked up by name
    // where they are needed.
    for (const engine::FieldInfo& field : table.fields)
        if (field.type.kind == engine::FieldKind::Record) StorePart(table, answer, field, isWhole);
    // Runs after every store, so a thing that is both sent and named as deleted ends up gone.
    for (const Kept& kept : keptParts)
        if (kept.erase && IsIn(table, kept))
            if (const auto* keys = table.Find("deleted" + std::string(kept.name))) kept.erase(keys->In(answer));
    // Has to follow the stores and deletions, so that it works on the equipment as the answer
    // leaves it.
    Account()->SetFittingEquipments();
    // Answers that know the bag have filled it already.
    if (table.Find("items") && !table.Find("portables")) FillPouch();
}
