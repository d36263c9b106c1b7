#include "engine/Clock.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Members.h"
#include "localworld/game/Progress.h"
#include "localworld/game/Routes.h"
#include "tests/localworld/GameClient.h"
#include "tests/support/Chance.h"
#include "tests/support/Ledger.h"

namespace localworld {

namespace {

/// What the game server answers and pays, theme by theme, as it stands in tests/play/ledger.
class AnswersTest : public GameServerTest {
protected:
    struct Call {
        const char* route;
        Json request = Json::object();
    };
    void SetUp() override {
        SetChance(1);
        for (const auto& [device, name] : {std::pair(2, "Ada"), std::pair(1, "Ben")})
            Play(device), Get("player/set", {{"uName", name}});
    }
    void TearDown() override {
        EXPECT_EQ(ledger->Changes(), "");
        ledger.reset();
    }
    static void Wait(int hours) { engine::Clock::Get().Advance(engine::Time::Seconds(3600.0 * hours)); }
    void Open(const std::string& name) {
        server->Change([](Accounts&, Town& town) { town.random = [draw = 0u]() mutable { return draw += 37; }; });
        ledger.emplace(*server, name, Ledger::SignIn::Told, Ledger::Answers::Told);
    }
    void Ask(std::initializer_list<Call> calls) {
        for (const auto& [route, request] : calls) GameServerTest::Ask(route, request);
    }

    std::optional<Ledger> ledger;
};

TEST_F(AnswersTest, InTheHall) {
    Open("answers_hall");
    Ask({{"home/check"}, {"home/check"}, {"home/checkbonus"}, {"home/routine"}, {"home/banner"}, {"home/announce"}});
    Ask({{"home/clearannouncenews", {{"anAid", {1}}}},
         {"home/clearnews", {{"naID", {2, 3, 10}}, {"msID", {1}}}},
         {"home/receivelpbonus"},
         {"home/receivelpbonus"},
         {"home/takefmenu", {{"fmID", 1}}},
         {"home/takefmenu", {{"fmID", 2}}},
         {"home/drink", {{"leID", 1}}},
         {"home/drink", {{"leID", 1}}},
         {"home/missionreward", {{"msID", 7}}},
         {"home/missionreward", {{"msID", 7}}}});
    for (const int hours : {24, 24, 72}) Wait(hours), Ask({{"home/check"}});
    Ask({{"pbox/read", {{"pAid", {1}}}},
         {"pbox/protect", {{"pAid", {1, 2}}}},
         {"pbox/protect", {{"pAid", {1}}, {"unset", true}}},
         {"pbox/receive", {{"pAid", {4, 5}}}},
         {"pbox/receive"},
         {"pbox/delete", {{"pAid", {4}}}}});
    for (const int hours : {24, 24, 24, 24}) Wait(hours), Ask({{"home/checkbonus"}});
    server->Change([this](Accounts& accounts, Town&) { Player(accounts).login.logins = 99; });
    Wait(24), Ask({{"home/check"}});  // his hundredth day
}

TEST_F(AnswersTest, InShopsAndWorkshops) {
    server->Change([this](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        player.golds = {.goldP = 100, .goldF = 50000}, player.gems = {.gemP = 200, .gemF = 300};
        for (const std::uint32_t material : {20010001, 20010002, 20030001, 20040001, 30010003})
            player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Material), material, 30);
    });
    Open("answers_shops");
    for (const int shop : {1, 2, 3}) Ask({{"shop/checkmenu", {{"shType", shop}}}});
    Ask({{"shop/buymenu", {{"shType", 1}, {"shID", 1003}}},
         {"shop/buymenu", {{"shType", 1}, {"shID", 1003}}},
         {"shop/buymenu", {{"shType", 2}, {"shID", 2002}}},
         {"shop/buymenu", {{"shType", 3}, {"shID", 3002}}},
         {"shop/resetmenu"},
         {"shop/exgold", {{"exglID", 2}}},
         {"player/storage", {{"storage", 1}, {"expand", 2}}},
         {"player/storage", {{"storage", 6}}},
         {"purchase/start", {{"piID", 3}}},
         {"purchase/check"},
         {"purchase/fix"}});
    Wait(24);
    Ask({{"shop/checkmenu", {{"shType", 1}}}, {"gacha/check"}});
    for (const std::int64_t menu : {1 << 16 | 1, 1 << 16 | 2, 2 << 16 | 1, 3 << 16 | 1})
        for (const int payment : {1, 2}) Ask({{"gacha/execute", {{"gmID", menu}, {"pType", payment}}}});
    Ask({{"equipment/upgrade", {{"eAid", 1}}},
         {"equipment/lock", {{"eAid", 6}, {"flag", 1}}},
         {"equipment/sell", {{"eAid", {6}}}},
         {"equipment/lock", {{"eAid", 6}, {"flag", 0}}},
         {"equipment/synthesis", {{"eAid", 1}, {"material", {6}}, {"sID", {20030001}}, {"sNum", {1}}}},
         {"equipment/composite", {{"eAid", 1}, {"material", {7}}, {"abrasives", {20040001}}, {"num", {3}}}},
         {"equipment/composite", {{"eAid", 1}, {"material", {8}}, {"tutorial", 1}}},
         {"equipment/sell", {{"eAid", {9}}}},
         {"equipment/sell", {{"eAid", {1}}}},
         {"item/sell", {{"iID", {20010001, 10010001}}, {"num", {2, 1}}}},
         {"item/mix", {{"miID", 1}, {"num", 2}}},
         {"item/setbag", {{"iID", {10010001, 10010003}}, {"num", {2, 9}}}},
         {"item/fullbag", {{"iID", {10010002, 10010001, 0}}}},
         {"home/collection", {{"rID", {1, 5}}}},
         {"home/collection"}});
    Ask({{"skill/upgrade", {{"tID", 1}, {"jID", 110100}, {"sID", 1001}}},
         {"skill/upgrade", {{"tID", 2}, {"jID", 110100}, {"sID", 5003}}},
         {"skill/reset", {{"jID", 110100}}},
         {"skill/reset", {{"jID", 110100}}},
         {"deck/set", {{"jID", 110100}, {"dID", 2}, {"dName", "Two"}, {"slot1", 1}, {"slot4", 2}}},
         {"deck/setsrune", {{"jID", 110100}, {"dID", 2}, {"srunes1", {1, 2}}, {"srunes4", {3}}}},
         {"deck/setsubdeck", {{"jID", 110100}, {"dID", 2}, {"slot", {4, 5}}}},
         {"job/setdeck", {{"jID", 110100}, {"dID", 2}}},
         {"job/setlauncherbag",
          {{"type", {20, 1}}, {"sID", {1001, 7001}}, {"tAid", {1, 2}}, {"iID", {10010001, 10010002}}}},
         {"srune/lock", {{"srAid", 1}, {"flag", 1}}},
         {"srune/sell", {{"srAid", {1}}}},
         {"srune/sell", {{"srAid", {2, 3}}}},
         {"deck/removesrune"},
         {"player/change", {{"jID", 210100}}},
         {"player/change", {{"jID", 120100}}}});
}

TEST_F(AnswersTest, AmongPeople) {
    Play(2);
    const std::int64_t ada = viewerID;
    Get("home/check");
    const std::int64_t ben = Play(1);
    server->Change([](Accounts& accounts, Town&) {
        std::vector<Bond> bonds;
        for (std::uint32_t id = 1; id <= 200; ++id) bonds.push_back({.uID = id, .fState = FriendState::Friend});
        accounts.ById(1005)->bonds = bonds;
    });
    Open("answers_people");
    Ask({{"friend/list"},
         {"user/userdata"},
         {"user/search", {{"uCode", std::to_string(ada)}}},
         {"user/find", {{"uID", {ada, 1002}}}},
         {"user/actives"},
         {"friend/send", {{"uID", ada}, {"action", 1}}},
         {"friend/send", {{"uID", 1005}, {"action", 1}}},
         {"friend/send", {{"uID", 1005}, {"action", 2}}},
         {"friend/send", {{"uID", 1006}, {"action", 1}}},
         {"friend/send", {{"uID", 1001}, {"action", 22}}},
         {"user/setng", {{"uID", 1002}}},
         {"user/nglist"},
         {"user/setng", {{"uID", 1002}, {"type", 1}}}});
    Play(2);
    Ask({{"friend/list"}, {"home/checknews"}, {"friend/send", {{"uID", ben}, {"action", 11}}}, {"friend/list"}});
    Play(1);
    Ask({{"friend/list"},
         {"clan/search", {{"clName", "Slime"}}},
         {"clan/set", {{"clName", "Menders"}, {"greeting", "Sit down."}, {"emblem", 3}, {"clType", 2}}},
         {"clan/pendingList", {{"clAid", 2}}}});
    Play(2);
    Ask({{"clan/join", {{"clAid", 2}}}});
    Play(1);
    Ask({{"clan/pendingList", {{"clAid", 2}}},
         {"clan/approval", {{"clAid", 2}, {"uID", ada}}},
         {"clan/member", {{"clAid", 2}}},
         {"clan/search"},
         {"clan/leave", {{"clAid", 2}}},
         {"clan/member", {{"clAid", 2}}},
         {"clan/join", {{"clAid", 1}}}});
    Play(2);
    Ask({{"clan/set", {{"clAid", 2}, {"clName", "Mended"}, {"emblem", 4}}}, {"clan/leave", {{"clAid", 2}}}});
}

TEST_F(AnswersTest, InRooms) {
    const std::int64_t ada = Play(2), ben = Play(1);
    Open("answers_rooms");
    Ask({{"quest/check"},
         {"quest/recruit",
          {{"qID", 10100}, {"rState", 1}, {"rFlags", {0, 1, 255, 0}}, {"greeting", "Come along!"}, {"pass", "bread"}}},
         {"quest/sendmessage", {{"rNum", 1}, {"message", "Anybody?"}, {"csID", 0}, {"target", 2}}}});
    Play(2);
    Ask({{"quest/roomlist"},
         {"quest/findroom", {{"pass", "bread"}}},
         {"quest/checkroom", {{"rNum", 1}}},
         {"quest/join", {{"rNum", 1}, {"pass", "water"}}},
         {"quest/join", {{"rNum", 1}, {"pass", "bread"}}},
         {"quest/sendmessage", {{"rNum", 1}, {"message", "Me!"}}},
         {"quest/getmessage", {{"rNum", 1}, {"cNum", 0}}},
         {"quest/kick", {{"rNum", 1}, {"uID", ben}}}});
    Wait(1);
    Play(1);
    Ask({{"quest/roommember", {{"rNum", 1}}},
         {"quest/findmember", {{"rNum", 1}, {"uID", {ada}}}},
         {"quest/setrecruit",
          {{"rNum", 1}, {"rState", 1}, {"rFlags", {0, 255, 0, 0}}, {"tEnd", Now() + 600}, {"greeting", "One more"}}}});
    Play(3);
    Ask({{"quest/checkroom", {{"rNum", 1}}}, {"quest/roomlist"}});  // the place for his job is taken
    Play(1);
    Ask({{"quest/setrecruit", {{"rNum", 1}, {"rState", 2}, {"rFP", 200}, {"greeting", "Friends only"}}},
         {"quest/start", {{"qID", 10100}}}});
    Play(2);
    Ask({{"quest/start", {{"qID", 10100}}}});
    for (const std::int64_t player : {ben, ada}) {
        Play(player == ben ? 1 : 2);
        server->Report(
            {.viewerID = player,
             .battleID = 10100,
             .isWon = true,
             .seconds = player == ben ? 200u : 800u,
             .experience = 300,
             .gold = 70,
             .gathered = {{4, 20010001, 3}, {1, 11010001, 1}},
             .used = {{5, 10010001, 2}},
             .partners = {player == ben ? ada : ben, 1001},
             .continues = player == ben ? 0u : 1u,
             .beaten = {100010001, 100010001, 100010002}});
        Ask({{"quest/end", {{"qID", 10100}}}, {"quest/end", {{"qID", 10100}}}, {"quest/check"}});
    }
    Ask({{"quest/start", {{"qID", 10100}}}, {"quest/revive"}, {"quest/restand"}});
    server->Report({.viewerID = ada, .battleID = 10100, .seconds = 30, .experience = 10, .gold = 1});
    Ask({{"quest/end", {{"qID", 10100}}},
         {"home/checkmedal"},
         {"home/medalreward", {{"mdID", 1}}},
         {"home/achievement"}});
}

TEST_F(AnswersTest, ForOneBattleAfterTheOther) {
    server->Change([this](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        player.user.gPoint = 285;
        player.launchers[0].sID[2] = 0;
        player.pboxes = engine::Absent;
    });
    Get("quest/start", {{"qID", 10100}});
    Open("answers_battles");
    Ask({{"home/takefmenu", {{"fmID", 1}}}, {"home/check"}});
    BattleReport first{
        .isWon = true, .seconds = 180, .experience = 100, .used = {{5, 10010001, 5}}, .partners = {1001}};
    BattleReport slower = first, faster = first;
    slower.seconds = 181, slower.beaten = {100010001, 100010001, 100010001, 100010001}, faster.seconds = 90;
    for (const auto& [quest, report] : {std::pair(10100, &first), std::pair(10100, &slower), std::pair(10200, &faster),
                                        std::pair(10200, &slower), std::pair(20100, &faster)}) {
        Ask({{"quest/start", {{"qID", quest == 10100 ? 10200 : 10100}}}});  // given up
        Fight(static_cast<std::uint32_t>(quest), *report);
    }
    for (const int days : {1, 2, 4, 1}) Wait(24 * days), Ask({{"home/check"}});  // from Monday on
    const std::uint32_t goal = Rows(Get("world/checkdailymission"), "dmissions")[0]["dmID"];
    server->ReportMission(viewerID, goal);
    Get("world/start", {{"wID", 1}});
    server->Report({.viewerID = viewerID, .isWorld = true, .battleID = 1, .missions = {{goal, 1}}});
    const Json done = {{"dmissions", Json::array({{{"jID", 110100}, {"dmID", goal}}})}};
    Ask({{"world/updatedailymission", done}, {"world/updatedailymission", done}, {"world/end", {{"wID", 1}}}});
}

TEST_F(AnswersTest, InWorldsAndRaids) {
    server->Change([](Accounts& accounts, Town&) {
        for (const auto& player : accounts.All())
            player->Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Special), 30010004, 2);
    });
    const std::int64_t ada = Play(2), ben = Play(1);
    for (const int player : {1, 2}) Play(player), Get("home/check");
    Open("answers_worlds");
    Play(1);
    Ask({{"world/check"}, {"world/checkfriend"}});
    const int number = Get("world/start", {{"wID", 1}})["rNum"];
    Play(2);
    Ask({{"world/checkroom", {{"wID", 1}, {"rNum", number}}},
         {"world/start", {{"wID", 1}}},
         {"world/roommember", {{"rNum", number}}},
         {"world/findmember", {{"rNum", number}, {"uID", {ben}}}},
         {"world/revive", {{"wID", 1}}},
         {"world/checkdailymission"}});
    server->Report(
        {.viewerID = ada,
         .isWorld = true,
         .battleID = 1,
         .seconds = 100,
         .experience = 20,
         .gold = 5,
         .used = {{7, 30010001, 1}},
         .boxes = {401, 402},
         .maps = {1, 2, 3, 4},
         .beaten = {100010001},
         .missions = {{1, 2}, {2, 1}},
         .missionsEnd = Midnight(Now())});
    Ask({{"world/end", {{"wID", 1}}}, {"world/end", {{"wID", 1}}}, {"world/start", {{"wID", 2}}}});
    Ask({{"raid/start", {{"iID", 30010004}, {"rLV", 3}, {"greeting", "To arms!"}}}, {"raid/list"}});
    Play(1);
    Ask({{"raid/list"}});
    Ask({{"raid/start", {{"rNum", 2}}}, {"raid/start", {{"rNum", 3}}}, {"raid/end", {{"rNum", 3}}}, {"raid/list"}});
    server->Change([&](Accounts& accounts, Town& town) {
        for (auto& [rNum, raid] : town.raids) raid.hp = 0;
        for (auto& [rNum, room] : town.worldRooms) room.members.clear();  // all have closed their programs
        accounts.ById(ben)->bonds = {{.uID = static_cast<std::uint32_t>(ada), .fState = FriendState::Friend}};
    });
    Ask({{"raid/list"}, {"world/checkfriend"}});
}

TEST_F(AnswersTest, ToWhoeverComesAndGoes) {
    server->Change([this](Accounts& accounts, Town&) { Player(accounts).stories = engine::Absent; });
    Open("answers_accounts");
    Ask({{"player/set", {{"uName", ""}}},
         {"player/set", {{"uName", "The Operator"}}},
         {"player/set", {{"uName", "Cleo"}, {"greeting", "Hm."}, {"geID", 2}, {"hcID", 3}, {"voID", 2}}},
         {"player/init", {{"geID", 1}, {"hID", 103}}},
         {"player/setread", {{"stID", 100 << 16 | 3}}},
         {"player/setread", {{"stID", 100 << 16 | 3}}},
         {"player/checkrcode", {{"pass", "secret"}}},
         {"version/getcurrent"},
         {"title/announce"},
         {"morvath/checktokenexpire", {{"accessTokenExpire", 1}}}});
    server->Change([this](Accounts& accounts, Town&) { Player(accounts).publisherID = "of the old device"; });
    const auto code = [this] { return Get("player/checkrcode", {{"pass", "secret"}})["rcodeInfo"]; };
    const Json late = code();
    Wait(8 * 24);
    const Json good = code();
    Play(3);
    for (const Json& one : {late, good, good})
        Ask({{"title/applyrcode", {{"rcode", one["rcode"]}, {"rcPass", "secret"}}}});
}

}  // namespace

}  // namespace localworld
