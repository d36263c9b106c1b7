#pragma once
// A player as the game server remembers one. A field is named as the entry of the answers that shows it.

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/Crypto.h"
#include "engine/KeptFile.h"
#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"

namespace localworld {

namespace Container = Ostravins::WebApi::Container;
using engine::List;
using engine::MaybeText;

/// Players' numbers begin here; those below belong to the guild's residents.
inline constexpr std::int64_t firstPlayer = 10000001;
inline constexpr std::uint32_t secondsOfDay = 24 * 3600;

/// Of a piece of equipment; each begins with 1.
struct EquipmentLevels {
    std::uint32_t upgrade = 1, synthesis = 1, composite = 1;
};

/// What players do again and again. Missions, achievements and medals count it; their sheets name it in CheckType.
enum class Deed : std::uint32_t {
    None,
    QuestWon,
    Upgraded,
    LevelReached,
    FriendWon,
    Drawn,
    WorldPlayed,
    Worn,
    Visited,
    EnemyBeaten,
    RaidWon
};
#define DEED_COUNT_FIELDS(F) F(uint32_t, deed, Key) F(uint32_t, what, Key2) F(uint32_t, num)
struct DeedCount {
    RECORD(DeedCount, DEED_COUNT_FIELDS)
};

/// How one player stands to another: since when, how often they fought side by side, and whether it was looked at.
#define BOND_FIELDS(F) F(uint32_t, uID, Key) F(uint32_t, fState) F(uint32_t, fPoint) F(uint32_t, tRcv) F(uint32_t, nu)
struct Bond {
    RECORD(Bond, BOND_FIELDS)
};

/// What a player does with a quest or a world.
enum BattleState : std::uint32_t { Open = 1, Started = 2 };
/// Of missions and medals.
enum MissionState : std::uint32_t { Running = 0, Done = 1, Taken = 3 };

/// Something that is paid with money: nobody gets it before the store has told that it is paid, nor twice.
#define ORDER_FIELDS(F) F(MaybeText, orderID) F(uint32_t, piID) F(uint32_t, state)
struct Order {
    RECORD(Order, ORDER_FIELDS)
    enum State : std::uint32_t { Started, Paid, Delivered };
};

/// Who may sign in as this player: whoever knows the pass of the code, or signed in to the publisher's account.
/// `clan`: that he leads. `clanAsked`: that he would like to join.
// clang-format off
#define ACCOUNT_FIELDS(F) \
    F(int64_t, viewerID) F(int64_t, installID) F(MaybeText, pcode) F(MaybeText, passHash) F(MaybeText, publisherID) \
    F(Container::UserMain, user) F(Container::UserInfo, info) F(Container::LoginData, login) \
    F(Container::Gold, golds) F(Container::Gem, gems) \
    F(List<Container::Job>, jobs) F(List<Container::Skill>, skills) \
    F(List<Container::Skill>, askills) F(List<Container::Skill>, pskills) F(List<Container::Launcher>, launchers) \
    F(List<Container::Equipment>, equipments) F(List<Container::SkillRune>, srunes) \
    F(List<Container::Deck>, decks) F(List<Container::SubDeck>, subdecks) F(List<Container::DeckSrune>, decksrunes) \
    F(List<Container::Item>, items) F(List<Container::PortableItem>, portables) \
    F(List<Container::CompoundRecipe>, recipes) \
    F(List<Container::Story>, stories) F(List<Container::History>, histories) \
    F(List<Container::LimitedEffect>, leffects) F(List<Container::News>, news) \
    F(List<Container::ShopPurchase>, purchases) \
    F(List<Container::Mission>, missions) F(List<Container::DailyMission>, dmissions) \
    F(List<Container::Medal>, medals) F(List<Container::Achivement>, achievements) \
    F(List<Container::QuestBody>, quests) F(List<Container::WorldBody>, worlds) \
    F(List<Container::PboxBody>, pboxes) F(List<Container::LoginPackageBonus>, lpbonuses) \
    F(Container::MatchingPoint, resultMP) F(uint32_t, lastParty) \
    F(Container::ClanDetail, clan) F(uint32_t, clanAsked) F(List<Bond>, bonds) F(List<uint32_t>, blocked) \
    F(List<uint32_t>, readAnnounces) F(List<DeedCount>, deeds) F(List<Order>, orders) \
    F(List<Container::CollectionEquipment>, seenEquipments) F(List<Container::CollectionItem>, seenItems) \
    F(List<Container::CollectionEnemy>, seenEnemies)
// clang-format on
struct Account {
    RECORD(Account, ACCOUNT_FIELDS)

    std::uint32_t Id() const { return static_cast<std::uint32_t>(viewerID); }
    /// One of the guild, whom nobody plays.
    bool IsResident() const { return viewerID < firstPlayer; }
    std::uint32_t Count(std::uint32_t itemId) const;
    /// What there is not enough of is not taken, and the answer is false.
    bool TakeItem(std::uint32_t itemId, std::uint32_t count);
    bool PayGold(std::uint32_t amount);
    bool PayGems(std::uint32_t amount);
    /// `category`: an Ostravins::RewardCategory. The answer is the own number of a piece of equipment or a rune.
    std::int64_t Give(std::uint32_t category, std::uint32_t id, std::uint32_t count, EquipmentLevels levels = {});
    void GiveItemSet(std::uint32_t itemSetId);
    /// Into the present box, with a title and a word by their message ids.
    void Send(std::uint32_t itemSetId, std::uint32_t now, std::uint32_t title, std::uint32_t word);
    /// Experience of the present job, with the levels and skill points that come of it.
    void Learn(std::uint32_t experience);
    /// Where a button is free or of no use now, as the battle does it with a new skill.
    void PutOnPalette(std::uint32_t sID);
    /// Whether other jobs have come far enough for it.
    bool MayBegin(std::uint32_t jID) const;
    /// A job with all that one begins it with.
    void Begin(std::uint32_t jID);
    Container::Job* PresentJob();
    /// Counts it for missions, achievements and medals. `what`: the quest, job, enemy it was done with.
    void Did(Deed deed, std::uint32_t what = 0, std::uint32_t times = 1);
    std::uint32_t Times(Deed deed, std::uint32_t what) const;
};

// Lists keep their length for life, since answers share them: a change of length makes another.
template <class T>
void Append(List<T>& list, const T& record) {
    std::vector<T> all = list.Copy();
    all.push_back(record);
    list = all;
}
template <class T, class Is>
void Remove(List<T>& list, Is is) {
    std::vector<T> all = list.Copy();
    std::erase_if(all, is);
    list = all;
}
template <class T, class Is>
T* Find(const List<T>& list, Is is) {
    for (T& record : list)
        if (is(record)) return &record;
    return nullptr;
}
/// The record that is meant, made if there is none.
template <class T, class Is>
T& Get(List<T>& list, Is is, const T& otherwise) {
    if (T* found = Find(list, is)) return *found;
    Append(list, otherwise);
    return list.back();
}

/// All players, each in a readable file that only the owner can open, and after them the residents.
class Accounts {
public:
    explicit Accounts(std::string folder);
    template <class Is>
    Account* Find(Is is) {
        for (const auto& account : all)
            if (is(*account)) return account.get();
        return nullptr;
    }
    Account* ById(std::int64_t viewerID) {
        return Find([&](const Account& account) { return account.viewerID == viewerID; });
    }
    Account& Create(std::int64_t installID);
    bool Save(const Account& account);
    /// As it was saved last.
    void Restore(Account& account) const;
    /// A call begins; Undo takes back what it has saved until then.
    void Begin() { former.clear(); }
    void Undo();
    const std::vector<std::unique_ptr<Account>>& All() const { return all; }

private:
    engine::KeptFile FileOf(std::int64_t viewerID) const;
    void Add(std::unique_ptr<Account> account);
    void AddResidents();
    const std::string folder;
    std::vector<std::unique_ptr<Account>> all;
    std::int64_t lastID = firstPlayer - 1;
    std::map<std::int64_t, engine::Bytes> saved;   // of each player, as a message
    std::map<std::int64_t, engine::Bytes> former;  // before this call; empty: he is new
    std::set<std::int64_t> unsure;                 // whose file could not be written
};

}  // namespace localworld
