#pragma once
// A client that speaks to the local game server by hand.

#include "localworld/game/GameServer.h"

#include <httplib.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include <gtest/gtest.h>

#include "engine/Crypto.h"
#include "localworld/content/ContentServer.h"
#include "webapi/Message.h"
#include "tests/support/EmptyFolder.h"
#include "tests/support/SampleDay.h"

namespace localworld {

using Json = nlohmann::json;

class GameServerTest : public testing::Test {
protected:
    static constexpr std::string_view key = "01234567890123456789012345678901";

    GameServerTest() {
        engine::Clock::Get().SetWall(engine::ToTicks(sampleDay));
        server = std::make_unique<GameServer>(folder, std::string(key), content);
    }
    ~GameServerTest() override {
        server.reset();
        engine::Clock::Get().Reset();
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
        httplib::Client client(server->Url());
        client.set_read_timeout(60);  // the machine may be busy
        const auto answer = client.Post("/" + route, body, "application/json");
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
    /// What became of it, without its envelope; nothing when it was refused.
    Json Get(const std::string& route, Json request = Json::object()) {
        Json answer = Ask(route, std::move(request));
        EXPECT_TRUE(answer.contains("res")) << route << answer;
        return answer.value("res", Json::object());
    }
    bool IsRefused(const std::string& route, Json request = Json::object()) {
        return Ask(route, std::move(request)).contains("error");
    }
    Json SignIn(const Json& identity) {
        const Json answer = Post("player/loginorcreate", Seal(identity));
        viewerID = answer["res"]["viewerID"];
        sessionKey = answer["sk"];
        return answer["res"];
    }
    /// The player of that device; others may have been there in between.
    std::int64_t Play(int installID) {
        const auto [at, isNew] = sessions.try_emplace(installID);
        if (isNew) SignIn({{"installID", installID}}), at->second = {viewerID, sessionKey};
        std::tie(viewerID, sessionKey) = at->second;
        return viewerID;
    }
    /// The rows of an entry, as objects.
    static std::vector<Json> Rows(const Json& answer, const std::string& entry) {
        std::vector<Json> rows;
        const Json& result = answer.contains("res") ? answer["res"] : answer;
        if (!result.contains(entry)) return rows;
        const Json& table = result[entry];
        for (const Json& row : table["rows"]) {
            Json& object = rows.emplace_back();
            for (std::size_t i = 0; i < row.size(); ++i) object[table["cols"][i].get<std::string>()] = row[i];
        }
        return rows;
    }

    /// The one row of that key.
    static Json Row(const Json& answer, const std::string& entry, const std::string& column, std::int64_t id) {
        for (const Json& row : Rows(answer, entry))
            if (row[column] == id) return row;
        return {};
    }
    Account& Player(Accounts& accounts) { return *accounts.ById(viewerID); }
    /// The name of a quest's room, in which the first players of the world are.
    std::string OpenRoom(std::uint32_t quest, std::uint32_t players) {
        const std::uint32_t number = Get("quest/recruit", {{"qID", quest}})["room"]["rNum"];
        server->Change([&](Accounts&, Town& town) {
            town.rooms[number].members.clear();
            for (std::uint32_t i = 0; i < players; ++i)
                town.rooms[number].members.push_back({static_cast<std::uint32_t>(firstPlayer) + i, i, 0});
        });
        return "S1_q_" + std::to_string(number);
    }
    /// To the end of a battle, of which the room tells this.
    Json Fight(std::uint32_t quest, std::optional<BattleReport> report) {
        EXPECT_TRUE(Ask("quest/start", {{"qID", quest}}).contains("res"));
        if (report) report->viewerID = viewerID, report->battleID = quest, server->Report(*report);
        return Get("quest/end", {{"qID", quest}});
    }

    const std::string folder = EmptyFolder("players");
    ContentServer content{"0123456789abcdefghijABCDEFGHIJ01"};
    std::unique_ptr<GameServer> server;
    std::int64_t viewerID = 0;
    std::string sessionKey;
    std::map<int, std::pair<std::int64_t, std::string>> sessions;  // by device
};

}  // namespace localworld
