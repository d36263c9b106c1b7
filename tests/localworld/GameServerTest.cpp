#include "localworld/game/GameServer.h"

#include <httplib.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include <gtest/gtest.h>

#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "localworld/content/ContentServer.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Message.h"

using namespace localworld;
using Json = nlohmann::json;

namespace {

constexpr std::string_view key = "01234567890123456789012345678901";

/// A client that speaks the protocol by hand.
class GameServerTest : public testing::Test {
protected:
    GameServerTest() { server = std::make_unique<GameServer>(folder, std::string(key), content); }
    ~GameServerTest() override {
        server.reset();
        std::filesystem::remove_all(folder);
    }

    std::string Seal(const Json& request) {
        const engine::Bytes iv = engine::RandomBytes(16);
        Container::TransferData transfer;
        transfer.tHeader.iv = iv;
        transfer.tBody = *engine::EncryptAes(Json::to_msgpack(request), engine::AsBytes(key), iv);
        const auto bytes = Quon::Serialization::WriteMap(Container::TransferData::Table(), &transfer);
        return {bytes.begin(), bytes.end()};
    }
    Json Post(const std::string& route, const std::string& body) {
        const auto answer = httplib::Client(server->Url()).Post("/" + route, body, "application/json");
        if (!answer || answer->status != 200 || answer->body.empty()) return {};
        const Json sealed = Json::from_msgpack(answer->body);
        const auto bytes = [](const Json& value) -> engine::Bytes { return value.get_binary(); };
        const auto plain =
            engine::DecryptAes(bytes(sealed["tBody"]), engine::AsBytes(key), bytes(sealed["tHeader"]["iv"]));
        return plain ? Json::from_msgpack(*plain) : Json();
    }
    Json Ask(const std::string& route, Json request = Json::object()) {
        request.update({{"viewerID", viewerID}, {"sk", sessionKey}, {"uvID", 1}, {"appver", 1}});
        return Post(route, Seal(request));
    }
    Json SignIn(const Json& identity) {
        const Json answer = Post("player/loginorcreate", Seal(identity));
        viewerID = answer["res"]["viewerID"];
        sessionKey = answer["sk"];
        return answer["res"];
    }
    /// The rows of an entry, as objects.
    static std::vector<Json> Rows(const Json& answer, const std::string& entry) {
        std::vector<Json> rows;
        const Json& table = answer.at("res").at(entry);
        for (const Json& row : table["rows"]) {
            Json& object = rows.emplace_back();
            for (std::size_t i = 0; i < row.size(); ++i) object[table["cols"][i].get<std::string>()] = row[i];
        }
        return rows;
    }

    const std::string folder = testing::TempDir() + "players." + std::to_string(getpid());
    ContentServer content{"0123456789abcdefghijABCDEFGHIJ01"};
    std::unique_ptr<GameServer> server;
    std::int64_t viewerID = 0;
    std::string sessionKey;
};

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
            if (entry.isRequired) EXPECT_TRUE(answer["res"].contains(entry.name)) << entry.name;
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
    const Json first = Post("equipment/upgrade", body), second = Post("equipment/upgrade", body);
    EXPECT_EQ(first["res"]["upgradeResult"]["eLV"], 2);
    EXPECT_EQ(first, second);
    EXPECT_EQ(Ask("player/check")["res"]["golds"]["goldF"], before - 100);
    EXPECT_EQ(server->Repeats(), 1);
}

TEST_F(GameServerTest, OnlyTheSignedInPlayerIsServed) {
    const Json identity = SignIn({{"installID", 7}});
    const Json stranger = Post("player/check", Seal({{"viewerID", viewerID}, {"sk", "guess"}}));
    EXPECT_EQ(stranger["error"], 20009);
    EXPECT_FALSE(stranger.contains("res"));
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
    const Json end = Ask("quest/end", {{"qID", 10100}});
    EXPECT_EQ(end["res"]["resultQC"]["nu"], 1);
    EXPECT_TRUE(Ask("quest/end", {{"qID", 10100}}).contains("error"));  // a battle is paid once

    server.reset();
    server = std::make_unique<GameServer>(folder, std::string(key), content);
    SignIn({{"pcode", identity["pcode"]}, {"pass", identity["pass"]}});
    EXPECT_EQ(viewerID, identity["viewerID"]);
    EXPECT_EQ(Rows(Ask("quest/check"), "quests")[0]["clears"], 1);
    EXPECT_EQ(Rows(Ask("home/checkmission"), "missions")[0]["msState"], 1);
}

TEST_F(GameServerTest, OnlyWhatTheRoomSawIsPaid) {
    SignIn({{"installID", 7}});
    const auto fight = [&](std::optional<BattleReport> report) {
        EXPECT_TRUE(Ask("quest/start", {{"qID", 10100}}).contains("res"));
        if (report) report->viewerID = viewerID, report->battleID = 10100, server->Report(*report);
        return Ask("quest/end", {{"qID", 10100}})["res"];
    };
    const Json before = Ask("player/check")["res"];
    const Json silent = fight(std::nullopt);
    EXPECT_EQ(silent["resultQC"]["endState"], 0);
    EXPECT_EQ(silent["golds"], before["golds"]);

    const Json lost = fight(BattleReport{.seconds = 60, .experience = 120, .gathered = {{4, 20010003, 2}}});
    EXPECT_EQ(lost["resultQC"]["endState"], 0);
    EXPECT_EQ(lost["resultP"]["jLV"], 2) << "what was learned on the way stays";
    EXPECT_EQ(lost["resultHM"]["rows"].size(), 1u);

    const Json won = fight(BattleReport{.isWon = true, .seconds = 200, .gold = 30, .continues = 1});
    EXPECT_EQ(won["resultQC"],
              (Json{{"clearTime", 200}, {"bTimeUpdated", 1}, {"gold", 100}, {"gPoint", 10}, {"endState", 1}, {"nu", 1}}));
    EXPECT_EQ(won["golds"]["goldF"], before["golds"]["goldF"].get<int>() + 130);
    EXPECT_EQ(won["gems"]["gemF"], before["gems"]["gemF"].get<int>() + 5) << "the first time";
    EXPECT_TRUE(won.value("resultBN", Json{{"rows", Json::array()}})["rows"].empty()) << "slow, alone, and raised again";

    const Json slower = fight(BattleReport{.isWon = true, .seconds = 300});
    EXPECT_EQ(slower["resultQC"]["bTimeUpdated"], 0);
    EXPECT_EQ(Rows({{"res", slower}}, "quests")[0]["bTime"], 200);
    EXPECT_FALSE(slower.contains("resultF") && !slower["resultF"]["rows"].empty());
}

TEST_F(GameServerTest, TheChangedRecordComesAlone) {
    SignIn({{"installID", 7}});
    const std::tuple<const char*, Json, const char*, const char*, int> cases[] = {
        {"equipment/lock", {{"eAid", 3}, {"flag", 1}}, "equipments", "eAid", 3},
        {"equipment/upgrade", {{"eAid", 4}}, "equipments", "eAid", 4},
        {"srune/lock", {{"srAid", 2}, {"flag", 1}}, "srunes", "srAid", 2}};
    server->Change([](Accounts& accounts, Town&) { accounts.All()[0]->Give(6, 60010001, 1); });
    for (const auto& [route, request, entry, key, id] : cases) {
        const Json answer = Ask(route, request);
        ASSERT_EQ(Rows(answer, entry).size(), 1u) << route << answer;
        EXPECT_EQ(Rows(answer, entry)[0][key], id) << route;
        EXPECT_EQ(answer["res"][entry]["updated"], 1) << route;
    }
    EXPECT_EQ(Rows(Ask("player/check"), "equipments").size(), 5u);
}

TEST_F(GameServerTest, SkillPointsBuySkillsAndComeBack) {
    SignIn({{"installID", 7}});
    const auto levels = [&](const char* entry) {
        std::map<int, int> found;
        for (const Json& skill : Rows(Ask("player/check"), entry))
            if (skill["jID"] == 110100) found[skill["sID"]] = skill["sLV"];
        return found;
    };
    server->Change([](Accounts& accounts, Town&) { accounts.All()[0]->jobs[0].sPoint = 10; });
    const Json learned = Ask("skill/upgrade", {{"tID", 2}, {"jID", 110100}, {"sID", 5001}});
    ASSERT_EQ(Rows(learned, "skills").size(), 1u) << learned;
    EXPECT_EQ(Rows(learned, "skills")[0]["sID"], 5001);
    EXPECT_EQ(Rows(Ask("skill/upgrade", {{"tID", 1}, {"jID", 110100}, {"sID", 1001}}), "jobs")[0]["sPoint"], 4);
    EXPECT_TRUE(Ask("skill/upgrade", {{"tID", 1}, {"jID", 110100}, {"sID", 1001}}).contains("error"));  // costs 6
    EXPECT_EQ(levels("pskills"), (std::map<int, int>{{5001, 1}, {5003, 1}}));
    EXPECT_EQ(levels("skills"), (std::map<int, int>{{1001, 2}, {5001, 1}, {5003, 1}}));

    const Json reset = Ask("skill/reset", {{"jID", 110100}});
    EXPECT_EQ(Rows(reset, "jobs")[0]["sPoint"], 10);
    EXPECT_EQ(reset["res"]["gems"]["gemF"], 100);  // the first is free
    EXPECT_EQ(levels("skills"), (std::map<int, int>{{1001, 1}, {5003, 1}}));
    EXPECT_EQ(Ask("skill/reset", {{"jID", 110100}})["res"]["gems"]["gemF"], 50);
}

TEST_F(GameServerTest, ThePaletteKnowsWhereItsSkillsComeFrom) {
    SignIn({{"installID", 7}});
    const Json answer = Ask("job/setlauncherbag", {{"type", {1, 20, 10, 0}},
                                                   {"sID", {1001, 1002, 1001, 0}},
                                                   {"tAid", {4, 1, 0, 0}},
                                                   {"iID", {10010002, 0, 0, 10010001}}});
    const Json launcher = Rows(answer, "launchers")[0];
    EXPECT_EQ(launcher["eAid"], Json({4, 0, 0, 0}));
    EXPECT_EQ(launcher["srAid"], Json({0, 1, 0, 0}));
    const auto pouch = Rows(answer, "portables");
    ASSERT_EQ(pouch.size(), 4u);
    EXPECT_EQ(pouch[0], (Json{{"slot", 0}, {"iID", 10010002}, {"num", 3}}));
    EXPECT_EQ(pouch[3]["iID"], 10010001);
}

TEST_F(GameServerTest, APlayerWhoCannotBeReadIsKept) {
    const Json identity = SignIn({{"installID", 7}});
    const std::string path = folder + "/" + std::to_string(viewerID) + ".json";
    server.reset();
    engine::WriteFileWhole(path, "spoilt", true);
    server = std::make_unique<GameServer>(folder, std::string(key), content);
    EXPECT_NE(SignIn({{"installID", 8}})["viewerID"], identity["viewerID"]);
    EXPECT_EQ(engine::AsText(*engine::ReadFile(path)), "spoilt");
}

TEST_F(GameServerTest, TwoPlayersBecomeFriends) {
    const auto play = [&](int installID) { return SignIn({{"installID", installID}})["viewerID"].get<std::int64_t>(); };
    const std::int64_t first = play(1), second = play(2);
    ASSERT_TRUE(Ask("friend/send", {{"uID", first}, {"action", 1}}).contains("res"));
    play(1);
    EXPECT_EQ(Rows(Ask("friend/list"), "friends")[0]["fState"], 2);
    ASSERT_TRUE(Ask("friend/send", {{"uID", second}, {"action", 11}}).contains("res"));
    EXPECT_EQ(Rows(Ask("friend/list"), "friends")[0]["fState"], 3);
    EXPECT_EQ(Ask("friend/send", {{"uID", second}, {"action", 22}})["res"]["friends"]["deleted"], Json({second}));
}

TEST_F(GameServerTest, ANewPlayerOwnsOnlyWhatThereIs) {
    SignIn({{"installID", 7}});
    const Json all = Ask("player/check");
    const std::tuple<const char*, const char*, const char*> references[] = {
        {"equipments", "iID", "EquipList"}, {"items", "iID", "ItemList"}, {"srunes", "iID", "SkillRuneList"},
        {"jobs", "jID", "JobList"}, {"askills", "sID", "SkillMasterData"}, {"pskills", "sID", "PassiveMasterData"}};
    for (const auto& [entry, column, sheet] : references) {
        const auto ids = SheetKeys(sheet);
        const auto rows = Rows(all, entry);
        EXPECT_FALSE(rows.empty()) << entry;
        for (const Json& row : rows)
            EXPECT_TRUE(std::ranges::find(ids, row[column].get<std::int64_t>()) != ids.end()) << entry << row;
    }
}

}  // namespace
