#include "webapi/ClientDatabase.h"

#include <gtest/gtest.h>

#include "gameplay_common/StoreAnswer.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableDefines.h"
#include "webapi/Home.h"
#include "webapi/Player.h"

using namespace Ostravins;
using namespace Ostravins::Database;
using namespace Ostravins::WebApi::Container;
using engine::Absent;

namespace {

template <class R, class K>
std::vector<K> Column(const List<R>& list, K R::*field) {
    std::vector<K> values;
    for (const R& record : list) values.push_back(record.*field);
    return values;
}
UserJob MakeUserJob(std::uint32_t user, std::uint32_t job, std::uint32_t level) {
    UserJob made;
    made.uID = user, made.jID = job, made.jLV = level;
    return made;
}
Equipment MakeEquipment(std::int64_t own, std::uint32_t item) {
    Equipment made;
    made.eAid = own, made.iID = item;
    return made;
}
Item MakeItem(std::uint32_t id, std::uint32_t num) {
    Item made;
    made.iID = id, made.num = num;
    return made;
}

TEST(DBCell, MergesAndDeletesByTheKeysOfTheRecords) {
    DBMyFriend friends(3);
    friends.SetUserJobs({MakeUserJob(5, 1, 1), MakeUserJob(5, 2, 3), MakeUserJob(5, 2, 9)});
    List<UserJob> jobs{};
    friends.DeleteUserJobs({5, 2, 5});  // a key is missing
    friends.GetUserJobs(jobs);
    EXPECT_EQ(jobs.size(), 3u);
    friends.OverwriteUserJobs(List<UserJob>::Empty());
    friends.GetUserJobs(jobs);
    EXPECT_EQ(Column(jobs, &UserJob::jLV), (std::vector<std::uint32_t>{1, 9}));
    friends.OverwriteUserJobs({MakeUserJob(6, 1, 4), MakeUserJob(5, 1, 2)});
    friends.GetUserJobs(jobs);
    EXPECT_EQ(Column(jobs, &UserJob::jLV), (std::vector<std::uint32_t>{2, 9, 4}));
    friends.DeleteUserJobs({5, 2});
    friends.GetUserJobs(jobs);
    EXPECT_EQ(Column(jobs, &UserJob::jLV), (std::vector<std::uint32_t>{2, 4}));
}

TEST(DBCell, KeepsRecordsApartWhoseKeyTextsShareAChecksum) {
    DBMyAccount account(0);
    account.OverwriteEquipments({MakeEquipment(309234401, 1), MakeEquipment(981309550, 2)});
    account.OverwriteEquipments({MakeEquipment(981309550, 3)});
    List<Equipment> owned{};
    account.GetEquipments(owned);
    EXPECT_EQ(Column(owned, &Equipment::iID), (std::vector<std::uint32_t>{1, 3}));
}

TEST(DBCell, AbsentIsStoredAsAbsent) {
    DBPartyPlayer player(1);
    List<Medal> medals{};
    EXPECT_FALSE(player.GetMedals(medals));
    player.SetUsersData({}, List<Equipment>::Empty(), Absent);
    List<Equipment> subEquips{};
    EXPECT_TRUE(player.GetMedals(medals));
    EXPECT_TRUE(medals.IsAbsent());
    EXPECT_TRUE(player.GetSubEquips(subEquips));
    EXPECT_FALSE(subEquips.IsAbsent());

    DBQuest quests(0);
    quests.SetQuestBodys({QuestBody{}});
    quests.ClearQuestBodys();
    List<QuestBody> bodies{QuestBody{}};
    EXPECT_FALSE(quests.GetQuestBodys(bodies));
    EXPECT_TRUE(bodies.empty());
}

TEST(DBMyFriend, PicksThoseInExactlyOneState) {
    DBMyFriend friends(3);
    List<UserData> found{};
    friends.GetFittingUserDatas(FriendDispType::NG, found);
    EXPECT_TRUE(found.IsAbsent());
    List<UserData> all(std::size_t{3});
    all[0].fState = 4, all[1].fState = 12, all[2].fState = 8;
    friends.SetUserDatas(all);
    EXPECT_EQ(friends.GetFittingUserDataCount(FriendDispType::RequestNG), 1);
    friends.GetFittingUserDatas(FriendDispType::Send, found);
    EXPECT_FALSE(found.IsAbsent());
    EXPECT_TRUE(found.empty());
}

TEST(DBGroup, MembersKeepTheirPlaceAndOutliveTheirRemovalEmpty) {
    DBPartyPlayerGroup party(6);
    for (std::uint32_t i = 1; i <= 21; ++i) EXPECT_TRUE(party.SetMember(std::make_shared<DBPartyPlayer>(i)));
    EXPECT_EQ(party.CurrentMembersCount(), 21);
    EXPECT_GT(party.MembersLimit(), 20);
    const auto old = party.Members().front();
    UserData user;
    user.jLV = 7;
    old->SetUsersData(user, Absent, Absent);
    EXPECT_TRUE(party.SetMember(std::make_shared<DBPartyPlayer>(1)));
    EXPECT_EQ(party.CurrentMembersCount(), 21);
    EXPECT_EQ(party.Members().front()->ID(), 1u);
    EXPECT_EQ(party.Members().front()->Next(), party.GetMember(2).get());
    EXPECT_FALSE(old->GetUsersData(user));
    EXPECT_FALSE(party.SetMember(old));
    for (const auto& member : party.Members()) party.RemoveMember(member.get());
    EXPECT_EQ(party.CurrentMembersCount(), 0);
    EXPECT_EQ(party.GetMember(2), nullptr);
}

TEST(ClientDatabase, ItsCellsStayForTheWholeRun) {
    EXPECT_EQ(ClientDatabase::MyAccount(), ClientDatabase::Root().FindChild(0));
    EXPECT_NE(ClientDatabase::GetDBQuest(DBQuestGroup::Type::Default), nullptr);
    EXPECT_NE(ClientDatabase::GetDBWorld(DBWorldGroup::Type::Default), nullptr);
    EXPECT_EQ(ClientDatabase::Root().ChildCount(), 10);
}

/// What there is of 1 and 2 after an answer that tells of 2 and 3 with that mark.
template <class Answer>
std::string NewsAfter(std::uint32_t mark) {
    DBMyAccount& account = *ClientDatabase::MyAccount();
    account.SetNews({{.naID = 1, .num = 1}, {.naID = 2, .num = 1}});
    Answer answer;
    answer.news = {{.naID = 2, .num = 5}, {.naID = 3, .num = 5}};
    answer.updatednews = mark;
    Ostravins::Store(answer);
    List<News> news{};
    account.GetNews(news);
    account.SetNews(Absent);
    std::string told;
    for (const News& one : news) told += std::to_string(one.naID) + ":" + std::to_string(one.num) + " ";
    return told;
}

TEST(ClientDatabase, AnswersSayWhetherTheyTellAllOrWhatHasChanged) {
    using namespace Ostravins::WebApi;
    EXPECT_EQ(NewsAfter<Home::HomeClearNewsResponse>(0), "2:5 3:5 ");
    EXPECT_EQ(NewsAfter<Home::HomeClearNewsResponse>(1), "1:1 2:5 3:5 ");
    EXPECT_EQ(NewsAfter<Home::HomeClearNewsResponse>(2), "1:1 2:1 ") << "that says nothing";
    EXPECT_EQ(NewsAfter<Player::PlayerChangeResponse>(0), "2:5 3:5 ");
    EXPECT_EQ(NewsAfter<Player::PlayerChangeResponse>(2), "1:1 2:5 3:5 ") << "here it does";
}

class AccountTest : public testing::Test {
protected:
    AccountTest() {
        auto set = std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSet::Info>{});
        const auto add = [&]<class Row>(std::uint32_t id, std::string_view rows, Row*) {
            set->AccessorManager()->RegisterAccessor(
                id, std::make_shared<Quon::BinarySheet::Accessor<Row>>(
                        localworld::MakeSheet(Row::Table(), Row::Table().name, rows)));
        };
        add(TableDefines::ItemListNameCrc32,
            R"([{"Id":1,"Category":5},{"Id":2,"Category":4,"Type":3},{"Id":3,"Category":10}])",
            static_cast<Master::ItemList*>(nullptr));
        add(TableDefines::EquipmentListNameCrc32, R"([{"Id":1,"EquipGroup":1},{"Id":2,"EquipGroup":2}])",
            static_cast<Master::EquipList*>(nullptr));
        Quon::MasterManager::New()->Attach(set);
    }
    ~AccountTest() override { Quon::MasterManager::Destroy(); }
    DBMyAccount account{0};
};

TEST_F(AccountTest, SortsItemsByUseAndCountsTheirFrames) {
    account.SetItems({MakeItem(1, 100), MakeItem(2, 99), MakeItem(3, 500), MakeItem(4, 7)});
    std::uint32_t frames = 0;
    List<Item> sorted{};
    account.GetItemFrameCount(frames);
    EXPECT_EQ(frames, 3u);
    account.GetNotSpecialItems(sorted);
    EXPECT_EQ(Column(sorted, &Item::iID), (std::vector<std::uint32_t>{1, 2}));
    account.GetSaleItems(sorted);
    EXPECT_EQ(Column(sorted, &Item::iID), (std::vector<std::uint32_t>{2}));
    account.OverwriteItems({MakeItem(2, 1000)});
    account.GetItemFrameCount(frames);
    EXPECT_EQ(frames, 13u);
    account.SetItems(Absent);
    EXPECT_TRUE(account.GetItems(sorted));
    EXPECT_TRUE(sorted.IsAbsent());
    account.GetSaleItems(sorted);
    EXPECT_FALSE(sorted.IsAbsent());
}

TEST_F(AccountTest, ReadsTheSubEquipmentAndRunesOfADeck) {
    List<Equipment> pieces{};
    account.GetSubEquips(3, 1, pieces);
    EXPECT_TRUE(pieces.IsAbsent());
    const auto sub = [](std::uint32_t slot, std::int64_t own) {
        SubDeck made;
        made.jID = 3, made.dID = 1, made.slot = slot, made.eAid = own;
        return made;
    };
    account.SetSubDecks({sub(2, 12), sub(0, 11), sub(5, 13)});
    account.SetEquipments({MakeEquipment(11, 1), MakeEquipment(12, 2)});
    List<std::int64_t> ids{};
    account.GetSubDeckIds(3, 1, 3, ids);
    EXPECT_EQ(ids.Copy(), (std::vector<std::int64_t>{11, 0, 12}));
    account.GetSubEquips(3, 1, pieces);
    EXPECT_EQ(Column(pieces, &Equipment::iID), (std::vector<std::uint32_t>{2, 1, 0}));

    DeckSrune set;
    set.jID = 3, set.dID = 1, set.slot = 3, set.sr1 = 21, set.sr3 = 22;
    account.SetDeckSrunes({set});
    SkillRune none, first, second;
    none.iID = 9, first.srAid = 21, first.iID = 7, second.srAid = 22, second.iID = 8;
    account.SetSkillRunes({none, first, second});
    const auto sets = account.GetDeckSrune(3, 1);
    EXPECT_EQ(Column(sets, &DeckSrune::slot), (std::vector<std::uint32_t>{1, 2, 3, 4}));
    EXPECT_EQ(account.GetSkillRuneIds(sets[2]).Copy(), (std::vector<std::uint32_t>{7, 0, 8}));
    account.DeleteSkillRunes({21});
    EXPECT_EQ(account.GetSkillRuneIds(sets[2]).Copy(), (std::vector<std::uint32_t>{0, 0, 8}));
}

TEST_F(AccountTest, FindsTheCurrentDeck) {
    account.SetFittingEquipments();  // without any deck
    List<Equipment> fitted{};
    account.GetFittingEquipments(fitted);
    EXPECT_EQ(fitted.size(), 7u);

    UserMain user;
    user.jID = 3;
    account.SetUserMain(user);
    Job job;
    job.jID = 3, job.dID = 2;
    account.SetJobs({job});
    Deck first, old, current;
    first.jID = 1, first.dID = 1, first.slot1 = 11;
    old.jID = 3, old.dID = 1;
    current.jID = 3, current.dID = 2, current.slot1 = 12, current.slot3 = 99, current.flags = 1;
    account.SetDecks({first, old, current});
    account.SetEquipments({MakeEquipment(11, 1), MakeEquipment(12, 2), MakeEquipment(12, 1)});
    account.SetFittingEquipments();
    account.GetFittingEquipments(fitted);
    EXPECT_EQ(fitted[0].iID, 2u);  // the first one of that id
    EXPECT_EQ(fitted[2].eAid, 0);

    UserData data;
    account.GetMyUserData(data);
    EXPECT_EQ(data.slot1[0], 2u);
    EXPECT_EQ(data.hidehelm, 1u);

    user.jID = 4;
    account.SetUserMain(user);
    account.SetFittingEquipments();
    account.GetFittingEquipments(fitted);
    EXPECT_EQ(fitted[0].eAid, 11);

    std::uint32_t weapons = 0;
    account.DeleteEquipments({11});
    account.GetWeaponFrameCount(weapons);
    EXPECT_EQ(weapons, 1u);  // the two of one id have become one, with the content of the later
}

}  // namespace
