#include "GameClient.h"
#include "localworld/game/Members.h"

namespace localworld {

namespace {

class BattleRoutesTest : public GameServerTest {
protected:
    int Recruit(Json request = Json::object()) {
        request.update({{"qID", request.value("qID", 10100)}, {"rState", request.value("rState", 1)}});
        return Get("quest/recruit", request)["room"]["rNum"];
    }
    Json Members(int room) { return Get("quest/roommember", {{"rNum", room}}); }
};

TEST_F(BattleRoutesTest, QuestsOpenOneAfterAnother) {
    Play(1);
    const auto isOpen = [&](int quest) { return !Row(Get("quest/check"), "quests", "qID", quest).is_null(); };
    EXPECT_TRUE(isOpen(10100));
    EXPECT_FALSE(isOpen(10200));
    EXPECT_TRUE(IsRefused("quest/start", {{"qID", 10200}}));
    Fight(10100, BattleReport{.seconds = 20});
    EXPECT_FALSE(isOpen(10200)) << "a lost battle opens nothing";
    const Json won = Fight(10100, BattleReport{.isWon = true, .seconds = 20});
    EXPECT_FALSE(Row(won, "quests", "qID", 10200).is_null()) << "the answer that won it shows it";
    EXPECT_TRUE(isOpen(90100)) << "an emergency";
    Get("quest/start", {{"qID", 10100}});
    Fight(90100, BattleReport{.isWon = true});
    EXPECT_TRUE(IsRefused("quest/end", {{"qID", 10100}})) << "given up for the other";
    EXPECT_FALSE(isOpen(90100)) << "is over once it is dealt with";
    EXPECT_GT(Row(Get("quest/check"), "quests", "qID", 110100)["tEnd"], Now()) << "a daily one";
}

TEST_F(BattleRoutesTest, WhatWasUsedInABattleIsGone) {
    Play(1);
    const auto herbs = [&](const Json& answer) { return Row(answer, "portables", "slot", 0); };
    EXPECT_EQ(herbs(Get("player/check"))["num"], 10);
    EXPECT_EQ(herbs(Fight(10100, BattleReport{.used = {{5, 10010001, 3}}}))["num"], 10) << "filled from his store";
    EXPECT_EQ(Row(Get("player/check"), "items", "iID", 10010001)["num"], 7);
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).TakeItem(10010001, 7); });
    const Json none = herbs(Fight(10100, BattleReport{.used = {{5, 10010001, 12}}}));
    EXPECT_EQ(none["num"], 0);
    EXPECT_EQ(none["iID"], 10010001) << "it keeps its place, to be filled up";
}

TEST_F(BattleRoutesTest, FightingTogetherIsWorthPoints) {
    const std::int64_t other = Play(2);
    Play(1);
    const Json end = Fight(10100, BattleReport{.isWon = true, .partners = {other, 1003}});
    EXPECT_EQ(Rows(end, "matchings").size(), 2u);
    EXPECT_EQ(end["resultMP"]["mPointD"], 20);
    EXPECT_EQ(end["resultMP"]["mIsIDD"], Json({1})) << "the first step of the day";
    server->Change([&](Accounts& accounts, Town&) {
        const auto& presents = Player(accounts).pboxes;
        ASSERT_FALSE(presents.empty());
        EXPECT_EQ(presents.back().msgID.size(), 2u) << "its gift lies in the present box";
    });
    EXPECT_EQ(Row(Get("friend/list"), "friends", "uID", 1003)["fPoint"], 10);
    EXPECT_EQ(Get("home/check")["resultMP"]["mPointD"], 20);
    EXPECT_EQ(Fight(10100, BattleReport{.partners = {1003}})["resultMP"]["mIsIDD"], Json({2})) << "30 are enough";
    server->Change([&](Accounts& accounts, Town&) {
        std::uint32_t& last = Player(accounts).lastParty;
        const bool isMonday = (last / secondsOfDay + 3) % 7 == 0;
        last += isMonday ? secondsOfDay : -secondsOfDay;
    });
    EXPECT_EQ(Get("home/check")["resultMP"]["mPointD"], 0) << "a new day";
    EXPECT_EQ(Get("home/check")["resultMP"]["mPointW"], 30) << "of the same week";
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).lastParty -= 7 * secondsOfDay; });
    EXPECT_EQ(Fight(10100, std::nullopt)["resultMP"]["mPointW"], 0) << "a new week";
}

TEST_F(BattleRoutesTest, ARoomIsShownAsItsKindAsks) {
    const std::tuple<Json, int> cases[] = {
        {{{"rState", 1}, {"pass", "12345"}}, 9}, {{{"rState", 17}}, 17}, {{{"rState", 1}, {"qID", 120100}}, 32}};
    for (const auto& [request, shown] : cases) {
        Play(1);
        const int room = Recruit(request);
        Play(2);
        const Json list = Get("quest/roomlist");
        EXPECT_EQ(Row(list, "partyN", "rNum", room)["rState"], shown);
        EXPECT_EQ(Rows(list, "partyW").size(), shown == 17 ? 1u : 0u);
        EXPECT_EQ(Rows(list, "partyE").size(), shown == 32 ? 1u : 0u);
        EXPECT_EQ(Rows(list, "partyN").size(), 1u) << "nobody leads two rooms";
        EXPECT_EQ(Rows(list, "rUsers").size(), 1u);
        const Json linked = Get("quest/checkroom", {{"rNum", room}});
        EXPECT_EQ(Rows(linked, "partyC"), Rows(list, "partyN")) << "whoever follows a link is told the same";
        EXPECT_EQ(Rows(linked, "rUsers"), Rows(list, "rUsers"));
    }
    Play(1);
    Recruit({{"rFP", 200}});
    Play(2);
    const std::tuple<Json, std::size_t> filters[] = {
        {{{"byGR", {1, 0, 0, 0}}}, 1u},  {{{"byGR", {0, 1, 0, 0}}}, 0u}, {{{"byFP", {200, 200}}}, 1u},
        {{{"byFP", {201, 900}}}, 0u},    {{{"byFP", {100, 199}}}, 0u},   {{{"byFP", {500, 0}}}, 1u},
        {{{"qID", {10100, 10200}}}, 1u}, {{{"qID", {10200}}}, 0u}};
    for (const auto& [filter, shown] : filters)
        EXPECT_EQ(Rows(Get("quest/roomlist", filter), "partyN").size(), shown) << filter;
}

TEST_F(BattleRoutesTest, ARoomForFriendsIsOpenToFriendsOnly) {
    const std::int64_t leader = Play(1), other = Play(2);
    const auto relate = [&](std::uint32_t state) {
        server->Change([&](localworld::Accounts& accounts, auto&) {
            accounts.ById(other)->bonds = {{.uID = static_cast<std::uint32_t>(leader), .fState = state}};
        });
    };
    Play(1);
    Recruit({{"rState", 2}, {"qID", 120100}});
    Play(2);
    EXPECT_TRUE(Rows(Get("quest/roomlist"), "partyE").empty()) << "an event's as well";
    Play(1);
    const int room = Recruit({{"rState", 2}, {"pass", "12345"}});
    Play(2);
    EXPECT_TRUE(Rows(Get("quest/roomlist"), "partyN").empty());
    EXPECT_TRUE(Rows(Get("quest/findroom", {{"pass", "12345"}}), "partyP").empty());
    EXPECT_EQ(Ask("quest/join", {{"rNum", room}, {"pass", "12345"}})["error"], 21102);
    relate(localworld::Friend);
    EXPECT_EQ(Rows(Get("quest/roomlist"), "partyN").size(), 1u);
    EXPECT_EQ(Rows(Get("quest/findroom", {{"pass", "12345"}}), "partyP").size(), 1u);
    EXPECT_TRUE(Rows(Get("quest/findroom", {{"pass", "54321"}}), "partyP").empty());
    Get("quest/join", {{"rNum", room}, {"pass", "12345"}});
    relate(localworld::Stranger);
    Get("quest/join", {{"rNum", room}});  // he comes back
}

TEST_F(BattleRoutesTest, APartyStaysOpenInItsFightButWhoGoesAloneDoesNot) {
    for (const bool isAlone : {true, false}) {
        Play(1);
        const int room = Recruit({{"rState", 1}});
        Play(2);
        if (!isAlone) Get("quest/join", {{"rNum", room}});
        server->ReopenRoom(static_cast<std::uint32_t>(room));
        Play(3);
        EXPECT_EQ(Rows(Get("quest/roomlist"), "partyW").size(), isAlone ? 0u : 1u);
    }
}

TEST_F(BattleRoutesTest, ARoomIsShownToWhomItsLeaderLooksFor) {
    constexpr int tank = 1, healer = 4, all = 7;
    const std::tuple<Json, std::size_t> cases[] = {
        {{{"rFlags", {all, healer, tank, healer}}}, 1u},
        {{{"rFlags", {all, healer, healer, healer}}}, 0u},
        {{{"rFP", 210}}, 1u},
        {{{"rFP", 2000}}, 0u},
        {{{"rFP", 20}}, 0u}};
    for (const auto& [request, shown] : cases) {
        Play(1);
        const int room = Recruit(request);
        Play(2);
        EXPECT_EQ(Rows(Get("quest/roomlist"), "partyN").size(), shown) << request;
        EXPECT_EQ(IsRefused("quest/join", {{"rNum", room}}), shown == 0) << "his list may be older";
        Get("quest/checkroom", {{"rNum", room}});
        EXPECT_FALSE(IsRefused("quest/join", {{"rNum", room}})) << "whoever follows a link comes in";
    }
}

TEST_F(BattleRoutesTest, MembersSitOnSeatsOfTheirOwnAndTheNextOneLeads) {
    const std::int64_t first = Play(1);
    const int room = Recruit({{"pass", "12345"}});
    const std::int64_t second = Play(2);
    EXPECT_EQ(Ask("quest/join", {{"rNum", room}, {"pass", "guess"}})["error"], 21105);
    EXPECT_EQ(Get("quest/join", {{"rNum", room}, {"pass", "12345"}})["room"]["slot"], 1);
    const std::int64_t third = Play(3);
    EXPECT_EQ(Get("quest/join", {{"rNum", room}, {"pass", "12345"}})["room"]["slot"], 2);
    EXPECT_EQ(Rows(Get("quest/kick", {{"rNum", room}, {"uID", second}}), "roommembers").size(), 3u)
        << "he doesn't lead";

    server->LeaveRoom(room - 1, third);  // where he was before
    server->LeaveRoom(room, first);      // its connection was lost
    Play(2);
    EXPECT_EQ(Rows(Get("quest/kick", {{"rNum", room}, {"uID", third}}), "roommembers").size(), 1u);
    Play(3);
    EXPECT_EQ(Get("quest/join", {{"rNum", room}, {"pass", "12345"}})["room"]["slot"], 0) << "the seat that is free";
    Get("quest/leave", {{"rNum", room}});
    Play(2);
    Get("quest/leave", {{"rNum", room}});
    EXPECT_EQ(Ask("quest/checkroom", {{"rNum", room}})["error"], 21102);
}

TEST_F(BattleRoutesTest, WhoComesLateReadsHowStrongTheOthersAreByNow) {
    for (const bool isWorld : {false, true}) {
        const auto toWorld = [&] { return Get("home/check"), Get("world/start", {{"wID", 2}})["rNum"].get<int>(); };
        const std::int64_t first = Play(1);
        const int room = isWorld ? toWorld() : Recruit({{"rState", 1}});
        server->Rise(static_cast<std::uint32_t>(room), first, 2, 252);
        const auto level = [&] {
            const Json members = Get(isWorld ? "world/roommember" : "quest/roommember", {{"rNum", room}});
            return Row(members, isWorld ? "users" : "roommembers", "uID", first)["jLV"].get<int>();
        };
        EXPECT_EQ(level(), 1) << "his room adds to that what he has learned there";
        const std::int64_t late = Play(2);
        if (isWorld) toWorld();
        else Get("quest/join", {{"rNum", room}});
        EXPECT_EQ(level(), 2);
        for (const std::int64_t member : {first, late}) server->LeaveRoom(static_cast<std::uint32_t>(room), member);
    }
}

TEST_F(BattleRoutesTest, ABattleTakesItsRoomOffTheLists) {
    Play(1);
    const int room = Recruit();
    Get("quest/start", {{"qID", 10100}});
    EXPECT_TRUE(Rows(Get("quest/roomlist"), "partyN").empty());
    EXPECT_EQ(Rows(Members(room), "roommembers").size(), 1u) << "the battle asks who is there";
    Play(2);
    EXPECT_EQ(Ask("quest/join", {{"rNum", room}})["error"], 21106);
    Play(1);
    Get("quest/setrecruit", {{"rNum", room}, {"rState", 17}, {"tEnd", 77}});
    EXPECT_TRUE(Rows(Get("quest/roomlist"), "partyW").empty()) << "nobody is asked to join himself";
    Play(2);
    const auto calls = Rows(Get("quest/roomlist"), "partyW");
    ASSERT_EQ(calls.size(), 1u) << "help is called";
    EXPECT_EQ(calls[0]["tEnd"], 77) << "as long as the battle goes on";
    Play(1);
    Get("quest/end", {{"qID", 10100}});
    EXPECT_TRUE(Rows(Get("quest/roomlist"), "partyN").empty());
}

TEST_F(BattleRoutesTest, WhoBeginsAnewWaitsInNoRoom) {
    const auto isOpen = [this](int room) { return !IsRefused("quest/findmember", {{"rNum", room}, {"uID", {1}}}); };
    Play(1);
    const int room = Recruit();
    EXPECT_TRUE(isOpen(room));
    SignIn({{"installID", 1}});
    EXPECT_FALSE(isOpen(room));
    const int second = Recruit();
    Get("quest/start", {{"qID", 10100}});
    SignIn({{"installID", 1}});
    EXPECT_TRUE(isOpen(second)) << "he may come back into his battle";
    Get("quest/end", {{"qID", 10100}});
    EXPECT_FALSE(isOpen(second)) << "from then on he reads how it ended";
}

TEST_F(BattleRoutesTest, OnlyMembersReadTheChat) {
    Play(1);
    const int room = Recruit();
    Get("quest/sendmessage", {{"rNum", room}, {"message", "Hello"}});
    EXPECT_EQ(Rows(Get("quest/getmessage", {{"rNum", room}, {"cNum", 0}}), "messages").size(), 1u);
    EXPECT_TRUE(Rows(Get("quest/getmessage", {{"rNum", room}, {"cNum", 1}}), "messages").empty());
    Play(2);
    EXPECT_TRUE(Rows(Get("quest/getmessage", {{"rNum", room}, {"cNum", 0}}), "messages").empty());
    Get("quest/sendmessage", {{"rNum", room}, {"message", "Let me in"}});
    Play(1);
    EXPECT_EQ(Rows(Get("quest/getmessage", {{"rNum", room}, {"cNum", 0}}), "messages").size(), 1u);
}

TEST_F(BattleRoutesTest, AWorldKeepsItsPlayersFromStartToEnd) {
    const auto visitHall = [&] { Get("home/check"); };
    Play(1), visitHall();
    const Json start = Get("world/start", {{"wID", 2}});
    EXPECT_EQ(Rows(start, "worlds")[0]["wState"], 2);
    const int room = start["rNum"];
    Play(2);
    EXPECT_NE(Get("world/start", {{"wID", 2}})["rNum"], room) << "a first lesson is taken alone";
    Get("world/end", {{"wID", 2}});
    visitHall();
    const Json second = Get("world/start", {{"wID", 2}});
    EXPECT_EQ(second["rNum"], room);
    EXPECT_EQ(second["members"], 2);
    EXPECT_EQ(Rows(Get("world/roommember", {{"rNum", room}}), "users").size(), 2u);

    server->Report(
        {.viewerID = viewerID, .isWorld = true, .battleID = 2, .gold = 7, .boxes = {402, 402}, .maps = {1, 2, 3, 4}});
    const Json end = Get("world/end", {{"wID", 2}});
    EXPECT_EQ(Rows(end, "resultHM").size(), 1u) << "a box is opened once";
    const Json world = Row(end, "worlds", "wID", 2);
    EXPECT_EQ(world["rewards"], Json({401, 403}));
    EXPECT_EQ(world["maps"], Json({1, 2, 3, 4}));
    EXPECT_EQ(world["wState"], 1);
    EXPECT_TRUE(IsRefused("world/end", {{"wID", 2}}));
}

TEST_F(BattleRoutesTest, AChestGivesEachOfItsThingsByItsOwnOdds) {
    constexpr std::uint32_t chest = 503;  // an axe by 50, a bow by 30 and a sword by 20 percent
    Play(1);
    for (const auto& [chances, given] : {std::pair(std::vector{50u, 29u, 20u}, std::vector{14010001}),
                                         {{49u, 30u, 19u}, {13010001, 11010002}},
                                         {{99u, 99u, 99u}, {}}}) {
        Get("world/start", {{"wID", 2}});
        server->Change([&](Accounts& accounts, Town& town) {
            Find(Player(accounts).worlds, [](const auto& world) { return world.wID == 2; })->rewards = {chest};
            town.random = [chances, next = 0u]() mutable { return chances.at(next++); };
        });
        server->Report({.viewerID = viewerID, .isWorld = true, .battleID = 2, .boxes = {chest}});
        std::vector<int> found;
        for (const Json& thing : Rows(Get("world/end", {{"wID", 2}}), "resultHM")) found.push_back(thing["iID"]);
        EXPECT_EQ(found, given);
    }
}

TEST_F(BattleRoutesTest, AFriendsWorldIsJoinedWhileThereIsRoom) {
    Play(1);
    const Json friends = Get("world/checkfriend");
    EXPECT_EQ(Rows(friends, "users").size(), Rows(friends, "extraW").size());
    const Json mira = Row(friends, "extraW", "uID", 1001);
    EXPECT_EQ(mira["join"], 1);
    EXPECT_EQ(Get("world/start", {{"wID", mira["wID"]}, {"rNum", mira["rNum"]}})["members"], 2);
    EXPECT_EQ(Ask("world/start", {{"wID", 1}, {"rNum", 4711}})["error"], 22102);
    server->Change([&](Accounts&, Town& town) {
        auto& members = town.worldRooms[mira["rNum"]].members;
        for (std::uint32_t i = 0; members.size() < 100; ++i) members.push_back({5000 + i, i, 1});
    });
    Play(2);
    EXPECT_EQ(Ask("world/checkroom", {{"wID", mira["wID"]}, {"rNum", mira["rNum"]}})["error"], 22103);
    Get("home/check");
    EXPECT_NE(Get("world/start", {{"wID", mira["wID"]}})["rNum"], mira["rNum"]) << "he comes to one with a place";
}

TEST_F(BattleRoutesTest, AFriendsPartyIsTold) {
    const std::int64_t other = Play(2);
    const int room = Recruit();
    Play(1);
    EXPECT_TRUE(Rows(Get("quest/checkfriend"), "extraQ").empty()) << "a stranger's";
    server->Change([&](Accounts& accounts, Town&) {
        Append(Player(accounts).bonds, {.uID = accounts.ById(other)->Id(), .fState = 3});
    });
    const Json party = Rows(Get("quest/checkfriend"), "extraQ").at(0);
    EXPECT_EQ(party["rNum"], room);
    EXPECT_EQ(party["qID"], 10100);
    Play(2);
    Get("quest/start", {{"qID", 10100}});
    Play(1);
    EXPECT_TRUE(Rows(Get("quest/checkfriend"), "extraQ").empty()) << "nobody can join a battle that has begun";
}

TEST_F(BattleRoutesTest, ARefusedCallLeavesEverybodyWhereHeWas) {
    const std::int64_t asked = Play(2);
    Play(1);
    const int room = Recruit();
    EXPECT_TRUE(IsRefused("world/start", {{"wID", 2}, {"rNum", 4711}}));
    EXPECT_EQ(Rows(Members(room), "roommembers").size(), 1u) << "he waits there still";

    // Of two who want to be his friends the second finds no room; neither of them has one more then.
    server->Change([&](Accounts& accounts, Town&) {
        Account& other = *accounts.ById(asked);
        for (std::uint32_t i = 0; i < 50; ++i) Append(other.bonds, {.uID = 20000000 + i, .fState = 3});
        Append(other.bonds, {.uID = Player(accounts).Id(), .fState = 1});
        Append(Player(accounts).bonds, {.uID = other.Id(), .fState = 2});
    });
    EXPECT_TRUE(IsRefused("friend/send", {{"uID", asked}, {"action", 11}}));
    EXPECT_EQ(Row(Get("friend/list"), "friends", "uID", asked)["fState"], 2);
}

TEST_F(BattleRoutesTest, ARaidGoesOnUntilItsBossOrTheLastPlayerIsGone) {
    constexpr std::uint32_t horn = 30010004;
    Play(2);
    Play(1);
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).Give(10, horn, 1); });
    const int raid = Get("raid/start", {{"iID", horn}, {"rLV", 1}})["rNum"];
    const auto row = [&] { return Row(Get("raid/list"), "participate", "rNum", raid); };
    EXPECT_EQ(row()["hp"], 10000);
    server->ReportBoss(static_cast<std::uint32_t>(raid), 50, 200);
    EXPECT_EQ(row()["hp"], 2500);
    server->Change([&](Accounts&, Town& town) {
        for (std::uint32_t i = 1; i < 20; ++i) town.raids.begin()->second.members.push_back({5000 + i, i, 1});
    });
    EXPECT_EQ(Get("raid/start", {{"rNum", raid}})["members"], 20) << "he comes back into a full one";

    const int gold = Get("player/check")["golds"]["goldF"];
    server->Report({.viewerID = viewerID, .battleID = 1, .gold = 300, .used = {{5, 10010001, 2}}});
    const Json after = Get("player/check");
    EXPECT_EQ(after["golds"]["goldF"], gold + 300) << "also if his game ends before the result";
    EXPECT_EQ(Row(after, "items", "iID", 10010001)["num"], 8) << "the rest fills his pouch";
    EXPECT_EQ(Get("raid/end", {{"rNum", raid}})["members"], 19);
    EXPECT_TRUE(IsRefused("raid/end", {{"rNum", raid}})) << "he has left";
    EXPECT_EQ(Get("player/check")["golds"]["goldF"], gold + 300) << "once";
    server->ReportBoss(static_cast<std::uint32_t>(raid), 0, 200);
    EXPECT_TRUE(row().is_null());
    EXPECT_TRUE(IsRefused("raid/start", {{"rNum", raid}})) << "out of a list of a moment ago";
}

TEST_F(BattleRoutesTest, PointsOfTheGuildBringARank) {
    Play(1);
    EXPECT_EQ(Fight(10100, BattleReport{.isWon = true, .seconds = 700})["resultQC"]["gPoint"], 3);
    for (const auto& [points, rank] : {std::pair(550, 2), std::pair(595, 3)}) {
        server->Change([&](Accounts& accounts, Town&) { Player(accounts).user.gPoint = points; });
        EXPECT_EQ(Fight(10100, BattleReport{.isWon = true, .seconds = 60})["user"]["gRank"], rank);
    }
}

}  // namespace

}  // namespace localworld
