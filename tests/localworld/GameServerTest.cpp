#include <sys/fsuid.h>
#include <sys/stat.h>
#include <unistd.h>

#include "GameClient.h"
#include "engine/Storage.h"
#include "localworld/game/SheetNumbers.h"

namespace localworld {

namespace {

TEST_F(GameServerTest, EveryRouteAnswersInItsForm) {
    SignIn({{"installID", 7}});
    const Routes routes;
    EXPECT_GE(routes.All().size(), 130u);
    for (const auto& [name, route] : routes.All()) {
        if (name == "player/login" || name == "player/loginorcreate") continue;
        SCOPED_TRACE(name);
        const Json answer = Ask(name);
        if (answer.contains("error")) continue;  // nothing to sell, to leave, to receive
        ASSERT_TRUE(answer.contains("res")) << answer;
        if (!route.answer) continue;
        for (const auto& entry : route.answer->fields) {
            if (entry.option == engine::FieldOption::Required)
                EXPECT_TRUE(answer["res"].contains(entry.name)) << entry.name;
            if (entry.type.kind == engine::FieldKind::Record && entry.type.isList && answer["res"].contains(entry.name))
                EXPECT_TRUE(answer["res"][entry.name]["cols"].is_array() &&
                            answer["res"][entry.name]["rows"].is_array())
                    << entry.name;
        }
    }
}

TEST_F(GameServerTest, ARequestThatComesAgainIsPaidOnce) {
    SignIn({{"installID", 7}});
    const std::uint32_t before = Ask("player/check")["res"]["golds"]["goldF"];
    const std::string body = Seal({{"viewerID", viewerID}, {"sk", sessionKey}, {"eAid", 1}});
    const Json first = Post("equipment/upgrade", body);
    const std::pair me(viewerID, sessionKey);
    SignIn({{"installID", 8}});
    for (int i = 0; i < 99; ++i) Ask("home/checknews");  // others play on while he looks after his line
    std::tie(viewerID, sessionKey) = me;
    const Json second = Post("equipment/upgrade", body);
    EXPECT_EQ(first["res"]["upgradeResult"]["eLV"], 2);
    EXPECT_EQ(first, second);
    EXPECT_EQ(Ask("player/check")["res"]["golds"]["goldF"], before - 200);
    EXPECT_EQ(server->Repeats(), 1);
}

TEST_F(GameServerTest, OnlyTheSignedInPlayerIsServed) {
    const Json identity = SignIn({{"installID", 7}});
    const Json stranger = Post("player/check", Seal({{"viewerID", viewerID}, {"sk", "guess"}}));
    EXPECT_EQ(stranger["error"], 20003);
    EXPECT_FALSE(stranger.contains("res"));
    const std::string before = sessionKey;
    SignIn({{"installID", 7}});
    EXPECT_EQ(Post("player/check", Seal({{"viewerID", viewerID}, {"sk", before}}))["error"], 20003)
        << "two devices play the same player";
    const Json guess = Post("player/loginorcreate", Seal({{"pcode", identity["pcode"]}, {"pass", "guess"}}));
    EXPECT_TRUE(guess.contains("error"));
    EXPECT_FALSE(guess.contains("sk"));
    EXPECT_TRUE(httplib::Client(server->Url()).Post("/player/check", "rubbish", "")->body.empty());
}

TEST_F(GameServerTest, PlayersAreRememberedAndARefusalChangesNothing) {
    const Json identity = SignIn({{"installID", 0}});
    EXPECT_TRUE(
        Ask("item/sell", {{"iID", {10010001, 99}}, {"num", {1, 1}}}).contains("error"));  // the second is not owned
    EXPECT_EQ(Rows(Ask("player/check"), "items")[0]["num"], 10);
    ASSERT_TRUE(Ask("quest/start", {{"qID", 10100}}).contains("res"));
    server->Report({.viewerID = viewerID, .battleID = 10100, .isWon = true, .seconds = 120});
    const auto startAnew = [&] {
        server.reset();
        server = std::make_unique<GameServer>(folder, std::string(key), content);
        SignIn({{"pcode", identity["pcode"]}, {"pass", identity["pass"]}});
        EXPECT_EQ(viewerID, identity["viewerID"]);
    };
    startAnew();
    const Json end = Ask("quest/end", {{"qID", 10100}});
    EXPECT_EQ(end["res"]["resultQC"]["nu"], 1);
    EXPECT_TRUE(Ask("quest/end", {{"qID", 10100}}).contains("error"));  // a battle is paid once

    constexpr std::uint32_t archer = 210100;
    const auto isArcher = [&](const auto& job) { return job.jID == archer; };
    server->Change([&](Accounts& accounts, Town&) { Remove(Player(accounts).jobs, isArcher); });
    startAnew();
    EXPECT_EQ(Rows(Ask("quest/check"), "quests")[0]["clears"], 1);
    EXPECT_EQ(Rows(Ask("home/checkmission"), "missions")[0]["msState"], 1);
    server->Change([&](Accounts& accounts, Town&) {
        EXPECT_NE(Find(Player(accounts).jobs, isArcher), nullptr) << "new in this version, and all may be it";
    });
}

TEST_F(GameServerTest, OnlyWhatTheRoomSawIsPaid) {
    SignIn({{"installID", 7}});
    const Json before = Ask("player/check")["res"];
    const Json silent = Fight(10100, std::nullopt);
    EXPECT_EQ(silent["resultQC"]["endState"], 0);
    EXPECT_EQ(silent["golds"], before["golds"]);

    const Json lost = Fight(10100, BattleReport{.seconds = 60, .experience = 120, .gathered = {{4, 20010003, 2}}});
    EXPECT_EQ(lost["resultQC"]["endState"], 0);
    EXPECT_EQ(lost["resultP"]["jLV"], 2) << "what was learned on the way stays";
    EXPECT_EQ(lost["resultHM"]["rows"].size(), 1u);

    const Json won = Fight(10100, BattleReport{.isWon = true, .seconds = 200, .gold = 30, .continues = 1});
    EXPECT_EQ(
        won["resultQC"],
        (Json{{"clearTime", 200}, {"bTimeUpdated", 1}, {"gold", 100}, {"gPoint", 5}, {"endState", 1}, {"nu", 1}}));
    EXPECT_EQ(won["golds"]["goldF"], before["golds"]["goldF"].get<int>() + 130);
    EXPECT_EQ(won["gems"]["gemF"], before["gems"]["gemF"].get<int>() + 5) << "the first time";
    EXPECT_TRUE(won.value("resultBN", Json{{"rows", Json::array()}})["rows"].empty())
        << "slow, alone, and raised again";

    const Json slower = Fight(10100, BattleReport{.isWon = true, .seconds = 300});
    EXPECT_EQ(slower["resultQC"]["bTimeUpdated"], 0);
    EXPECT_EQ(Rows({{"res", slower}}, "quests")[0]["bTime"], 200);
    EXPECT_FALSE(slower.contains("resultF") && !slower["resultF"]["rows"].empty());
}

TEST_F(GameServerTest, TheChangedRecordComesAlone) {
    SignIn({{"installID", 7}});
    const std::tuple<const char*, Json, const char*, const char*, int> cases[] = {
        {"equipment/lock", {{"eAid", 3}, {"flag", 1}}, "equipments", "eAid", 3},
        {"equipment/upgrade", {{"eAid", 4}}, "equipments", "eAid", 4},
        {"srune/lock", {{"srAid", 2}, {"flag", 1}}, "srunes", "srAid", 2},
        {"skill/upgrade", {{"tID", 1}, {"jID", 110100}, {"sID", 1001}}, "skills", "sID", 1001},
        {"home/medalreward", {{"mdID", 1}}, "medals", "mdID", 1}};
    server->Change([](Accounts& accounts, Town&) {
        Account& player = *accounts.All()[0];
        player.Give(6, 60010001, 1);
        player.jobs[0].sPoint = 10;
        player.medals = {{.mdID = 1, .mdState = 1}, {.mdID = 2}};
    });
    for (const auto& [route, request, entry, key, id] : cases) {
        const Json answer = Ask(route, request);
        ASSERT_EQ(Rows(answer, entry).size(), 1u) << route << answer;
        EXPECT_EQ(Rows(answer, entry)[0][key], id) << route;
        EXPECT_EQ(answer["res"][entry].value("updated", 0), 1) << route;
    }
    EXPECT_EQ(Rows(Ask("player/check"), "equipments").size(), 9u);
}

TEST_F(GameServerTest, SkillPointsBuySkillsAndComeBack) {
    SignIn({{"installID", 7}});
    const auto skill = [&](int sID) { return Row(Get("player/check"), "skills", "sID", sID)["sLV"]; };
    const auto learn = [&](int sID) {
        return Ask("skill/upgrade", {{"tID", sID == 5002 ? 2 : 1}, {"jID", 110100}, {"sID", sID}});
    };
    EXPECT_TRUE(learn(5002).contains("error")) << "seventh level";
    server->Change([&](Accounts& accounts, Town&) {
        Player(accounts).Learn(2100), Player(accounts).jobs[0].sPoint = 10;
    });
    EXPECT_EQ(skill(5002), 0);
    const Json learned = learn(5002);
    ASSERT_EQ(Rows(learned, "skills").size(), 1u) << learned;
    EXPECT_EQ(Rows(learned, "skills")[0]["sLV"], 1);
    EXPECT_EQ(Rows(learn(1001), "jobs")[0]["sPoint"], 4);
    EXPECT_TRUE(learn(1001).contains("error")) << "costs 6";

    const Json reset = Get("skill/reset", {{"jID", 110100}});
    EXPECT_EQ(Rows(reset, "jobs")[0]["sPoint"], 10);
    EXPECT_EQ(skill(5002), 0);
    EXPECT_EQ(reset["gems"]["gemF"], 100) << "the first is free";
    EXPECT_EQ(skill(1001), 1);
    EXPECT_EQ(Get("skill/reset", {{"jID", 110100}})["gems"]["gemF"], 50);
}

TEST_F(GameServerTest, WhatALevelBringsIsUsedAfterTheBattleToo) {
    SignIn({{"installID", 7}});
    constexpr std::uint32_t smash = 1002, bow = 2001;
    const auto palette = [&] { return Rows(Get("player/check"), "launchers")[0]["sID"]; };
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).Learn(100); });
    EXPECT_EQ(Row(Get("player/check"), "skills", "sID", smash)["sLV"], 1);
    EXPECT_EQ(palette(), Json({1001, 6001, 8001, 7001})) << "all four are taken";
    server->Change([&](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        player.launchers[0].sID[2] = bow;  // of no use with a sword
        player.PutOnPalette(smash);
        player.PutOnPalette(smash);
    });
    EXPECT_EQ(palette(), Json({1001, 6001, smash, 7001}));
    constexpr std::uint32_t whirl = 1003;
    server->Change([&](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        player.decks[0].slot1 = 0;  // the sword that lends the last one
        player.PutOnPalette(whirl);
    });
    EXPECT_EQ(palette(), Json({1001, 6001, smash, whirl}));
}

TEST_F(GameServerTest, AJobEndsWithItsLastLevel) {
    SignIn({{"installID", 7}});
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).Learn(1'000'000); });
    EXPECT_EQ(Row(Get("player/check"), "jobs", "jID", 110100)["jLV"], 20);
}

TEST_F(GameServerTest, ThePaletteKnowsWhereItsSkillsComeFrom) {
    SignIn({{"installID", 7}});
    const Json answer =
        Ask("job/setlauncherbag",
            {{"type", {1, 20, 10, 0}},
             {"sID", {1001, 1002, 1001, 0}},
             {"tAid", {4, 1, 0, 0}},
             {"iID", {10010002, 0, 0, 10010001}}});
    const Json launcher = Rows(answer, "launchers")[0];
    EXPECT_EQ(launcher["eAid"], Json({4, 0, 0, 1})) << "what needs another weapon waits for it";
    EXPECT_EQ(launcher["srAid"], Json({0, 1, 0, 0}));
    const auto pouch = Rows(answer, "portables");
    ASSERT_EQ(pouch.size(), 4u);
    EXPECT_EQ(pouch[0], (Json{{"slot", 0}, {"iID", 10010002}, {"num", 5}}));
    EXPECT_EQ(pouch[3]["iID"], 10010001);

    const Json onlyOneType = {
        {"type", {1}}, {"sID", {1001, 1002}}, {"iID", {0, 0}}, {"tAid", {4, 1}}, {"eAid", {4, 0}}, {"srAid", {0, 1}}};
    for (const char* route : {"job/setlauncher", "job/setlauncherbag"}) EXPECT_TRUE(IsRefused(route, onlyOneType));
}

TEST_F(GameServerTest, TheTutorialBringsWhatItsNextStepNeeds) {
    server->Change([](Accounts&, Town& town) { town.hasTutorial = true; });
    Play(7);
    constexpr int lastBattle = 100 << 16 | 5, ticket = 30010003;
    EXPECT_TRUE(Rows(Get("player/check"), "stories").empty());
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(Row(Get("player/setread", {{"stID", lastBattle}}), "items", "iID", ticket)["num"], 2) << i;
}

TEST_F(GameServerTest, APlayerIsLostOnlyWithBothHisFiles) {
    const std::int64_t player = Play(7);
    const std::string file = folder + "/" + std::to_string(player);
    const auto restart = [&] { server = std::make_unique<GameServer>(folder, std::string(key), content); };
    server.reset();
    std::filesystem::resize_file(file + ".json", std::filesystem::file_size(file + ".json") / 2);
    restart();
    EXPECT_EQ(Play(7), player);
    server.reset();
    std::string text(engine::AsText(*engine::ReadFile(file + ".json")));
    text[text.find("\"uName\": \"") + 10] ^= 1;
    for (const char* ending : {".json", ".copy.json"}) engine::WriteFileWhole(file + ending, text, true);
    restart();
    EXPECT_EQ(Play(7), player) << "one bit is wrong in both, and he can still be read";
    server.reset();
    for (const char* ending : {".json", ".copy.json"}) engine::WriteFileWhole(file + ending, "spoilt", true);
    restart();
    EXPECT_NE(Play(8), player);
    server.reset();
    restart();
    EXPECT_NE(Play(9), player) << "his number is his also when nothing of him can be read";
    EXPECT_EQ(engine::AsText(*engine::ReadFile(file + ".json.damaged")), "spoilt");
}

TEST_F(GameServerTest, NobodyIsMissingWhoseFilesCanNotBeReadToday) {
    const std::string file = folder + "/" + std::to_string(Play(1));
    for (const char* ending : {".json", ".copy.json"}) chmod((file + ending).c_str(), 0);
    const ::uid_t mine = geteuid();
    setfsuid(mine == 0 ? 65534 : mine);  // root reads everything
    EXPECT_THROW(Accounts{folder}, std::runtime_error) << "he would be asked to begin anew";
    setfsuid(mine);
}

TEST_F(GameServerTest, APayThatFoundNoRoomIsKeptAsSoonAsThereIsSome) {
    Play(7);
    Get("quest/start", {{"qID", 10100}});
    std::filesystem::rename(folder, folder + ".away");
    engine::WriteFileWhole(folder, "in the way");
    server->Report({.viewerID = viewerID, .battleID = 10100, .isWon = true, .seconds = 60});
    std::filesystem::remove(folder);
    std::filesystem::rename(folder + ".away", folder);
    server.reset();
    server = std::make_unique<GameServer>(folder, std::string(key), content);
    SignIn({{"installID", 7}});
    EXPECT_EQ(Get("quest/end", {{"qID", 10100}})["resultQC"]["endState"], 1);
}

TEST_F(GameServerTest, ACodeServesUntilTheOtherDeviceHasSignedIn) {
    const std::int64_t player = Play(1);
    const Json code = Get("player/checkrcode", {{"pass", "secret"}})["rcodeInfo"]["rcode"];
    const auto apply = [&] {
        server.reset();  // both may play on this machine, one after the other
        server = std::make_unique<GameServer>(folder, std::string(key), content);
        return Post("title/applyrcode", Seal({{"rcode", code}, {"rcPass", "secret"}}));
    };
    Json moved;
    for (const char* answer : {"lost with the device's power", "kept"}) {
        moved = apply()["res"]["rcodeResult"];
        ASSERT_EQ(moved["viewerID"], player) << answer;
    }
    EXPECT_EQ(SignIn({{"pcode", moved["pcode"]}, {"pass", moved["pass"]}})["viewerID"], player);
    EXPECT_TRUE(apply().contains("error"));
}

TEST_F(GameServerTest, ACodeOfAPlayerWhoIsLostIsRefused) {
    const std::string file = folder + "/" + std::to_string(Play(1));
    const Json code = Get("player/checkrcode", {{"pass", "secret"}})["rcodeInfo"]["rcode"];
    server.reset();
    for (const char* ending : {".json", ".copy.json"}) std::filesystem::remove(file + ending);
    server = std::make_unique<GameServer>(folder, std::string(key), content);
    EXPECT_TRUE(Post("title/applyrcode", Seal({{"rcode", code}, {"rcPass", "secret"}})).contains("error"));
}

TEST_F(GameServerTest, WhatCantBeKeptIsNotDoneAndSaysSo) {
    Play(7);
    const auto gold = Ask("player/check")["res"]["golds"]["goldF"];
    std::filesystem::rename(folder, folder + ".away");
    engine::WriteFileWhole(folder, "in the way");
    EXPECT_EQ(Ask("equipment/upgrade", {{"eAid", 1}})["error"], localworld::notKept);
    std::filesystem::remove(folder);
    std::filesystem::rename(folder + ".away", folder);
    EXPECT_EQ(Ask("player/check")["res"]["golds"]["goldF"], gold);
}

TEST_F(GameServerTest, TwoPlayersBecomeFriends) {
    constexpr int requests = 9;
    const std::int64_t first = Play(1), second = Play(2);
    ASSERT_TRUE(Ask("friend/send", {{"uID", first}, {"action", 1}}).contains("res"));
    Play(1);
    EXPECT_EQ(Rows(Ask("friend/list"), "friends")[0]["fState"], 2);
    ASSERT_TRUE(Ask("friend/send", {{"uID", second}, {"action", 11}}).contains("res"));
    EXPECT_EQ(Rows(Ask("friend/list"), "friends")[0]["fState"], 3);
    Play(3), Get("home/check");
    Play(1);
    EXPECT_EQ(Rows(Get("user/actives"), "users")[0]["uID"], second) << "though a stranger came later";
    const auto countFriends = [&] {
        server->Change([&](localworld::Accounts& accounts, auto&) {
            for (const std::int64_t id : {first, second})
                EXPECT_EQ(accounts.ById(id)->Times(localworld::Deed::FriendWon, 0), 4u) << "with three residents";
        });
    };
    countFriends();
    EXPECT_EQ(Ask("friend/send", {{"uID", second}, {"action", 22}})["res"]["friends"]["deleted"], Json({second}));

    Get("user/setng", {{"uID", second}});
    Play(2);
    EXPECT_EQ(Row(Get("friend/send", {{"uID", first}, {"action", 1}}), "relations", "uID", first)["fState"], 1)
        << "he doesn't notice";
    Play(1);
    const auto asks = [&] {
        return !Row(Get("friend/list"), "friends", "uID", second).is_null() &&
               !Row(Get("home/checknews"), "news", "naID", requests).is_null();
    };
    EXPECT_FALSE(asks());
    EXPECT_EQ(Rows(Get("user/nglist"), "nglist")[0]["nu"], 0) << "nor is he new among the blocked";
    Get("home/clearnews", {{"naID", {requests}}});  // of those whom he sees
    Get("user/setng", {{"uID", second}, {"type", 1}});
    EXPECT_TRUE(asks()) << "once he is forgiven";
    Get("user/setng", {{"uID", second}});
    EXPECT_FALSE(asks()) << "also who had asked before";
    Get("user/setng", {{"uID", second}, {"type", 1}});
    EXPECT_EQ(Row(Get("friend/send", {{"uID", second}, {"action", 11}}), "relations", "uID", second)["fState"], 3);
    countFriends();  // though they became friends twice
}

TEST_F(GameServerTest, ANewPlayerOwnsOnlyWhatThereIs) {
    SignIn({{"installID", 7}});
    const Json all = Ask("player/check");
    const std::tuple<const char*, const char*, const char*> references[] = {
        {"equipments", "iID", "EquipList"},    {"items", "iID", "ItemList"},
        {"srunes", "iID", "SkillRuneList"},    {"jobs", "jID", "JobList"},
        {"askills", "sID", "SkillMasterData"}, {"pskills", "sID", "PassiveMasterData"}};
    for (const auto& [entry, column, sheet] : references) {
        const auto ids = SheetKeys(sheet);
        const auto rows = Rows(all, entry);
        EXPECT_FALSE(rows.empty()) << entry;
        for (const Json& row : rows)
            EXPECT_TRUE(std::ranges::find(ids, row[column].get<std::int64_t>()) != ids.end()) << entry << row;
    }
}

}  // namespace

}  // namespace localworld
