#include "localworld/Stay.h"

#include <signal.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "engine/Http.h"
#include "engine/MessageSocket.h"
#include "engine/MovedServers.h"
#include "engine/World.h"
#include "tests/support/EmptyFolder.h"
#include "tests/support/Partner.h"
#include "webapi/WebApiClient.h"

namespace localworld {

namespace {

constexpr const char* worldVariable = "HOSTED_WORLD";

std::string PidFile(const std::string& folder) { return folder + ".pid"; }

/// This program again, as the one that plays the world.
std::vector<std::string> Host(const std::string& folder) {
    return {"/usr/bin/env",
            "-u",
            "GTEST_TOTAL_SHARDS",
            "-u",
            "GTEST_SHARD_INDEX",
            "-u",
            "TEST_TMPDIR",  // the folder of who starts it, whom it outlives
            worldVariable + ("=" + folder),
            std::filesystem::read_symlink("/proc/self/exe"),
            "--gtest_also_run_disabled_tests",
            "--gtest_filter=DISABLED_StayTest.Hosts"};
}

/// As in two programs that share nothing but the world's folder.
class StayTest : public testing::Test {
protected:
    ~StayTest() override {
        std::filesystem::remove_all(folder);
        std::filesystem::remove(PidFile(folder));
    }
    static bool Until(const std::function<bool()>& holds) {
        for (int i = 0; i < 3000 && !holds(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return holds();
    }
    bool IsPlayed() const { return Attendance(Stay::Gate(folder)).IsTaken(Attendance::Server); }
    bool KillWorld() const {
        pid_t program = 0;
        std::ifstream(PidFile(folder)) >> program;
        return program > 0 && kill(program, SIGKILL) == 0 && Until([this] { return !IsPlayed(); });
    }

    const std::string folder = EmptyFolder("stay");
};

TEST(DISABLED_StayTest, Hosts) {
    const std::string folder = std::getenv(worldVariable);
    std::ofstream(PidFile(folder)) << getpid();
    HostWorld(folder);
}

TEST(DISABLED_StayTest, Plays) {
    std::optional<Stay> stay;
    for (std::string command = Partner::NextCommand(); !command.empty(); command = Partner::NextCommand()) {
        stay.emplace(Partner::World(), Host(Partner::World()), true);
        Partner::Reply(stay->GetConnection().gameUrl);
    }
}

TEST_F(StayTest, TheWorldOutlivesWhoeverStartedItAndEndsWithTheLast) {
    std::filesystem::create_directories(folder + "/world.log");  // where it can't write, it keeps no log
    std::optional<Partner> first;
    first.emplace("DISABLED_StayTest.Plays", folder, folder + ".partner");
    const std::string url = first->Ask("come");
    {
        Stay second(folder, Host(folder), true);
        EXPECT_EQ(second.GetConnection().gameUrl, url);
        first.reset();  // it crashes
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        EXPECT_TRUE(World::Join(folder));
    }
    EXPECT_TRUE(Until([&] { return !IsPlayed(); }));
    std::filesystem::remove_all(folder + ".partner");
}

TEST_F(StayTest, WhoeverComesAtTheSameMomentFindsTheSameWorld) {
    Partner other("DISABLED_StayTest.Plays", folder, folder + ".partner");
    other.Tell("come");
    const Stay own(folder, Host(folder), true);
    EXPECT_EQ(other.Answer(), own.GetConnection().gameUrl);
    std::filesystem::remove_all(folder + ".partner");
}

TEST_F(StayTest, AKilledWorldComesBackWhereItWas) {
    Stay stay(folder, Host(folder), true);
    const Connection before = stay.GetConnection();
    ASSERT_TRUE(KillWorld());
    EXPECT_TRUE(Until([&] { return stay.KeepUp(), Attendance(Stay::Gate(folder)).IsTaken(Attendance::Open); }));
    const auto again = World::Join(folder);
    ASSERT_TRUE(again);
    EXPECT_EQ(again->gameUrl, before.gameUrl);
    EXPECT_EQ(again->bootUrl, before.bootUrl);
    EXPECT_EQ(again->relayUrl, before.relayUrl);
}

TEST_F(StayTest, WhoeverPlaysFindsAWorldThatCameBackElsewhere) {
    Stay stay(folder, Host(folder), true);
    const Connection before = stay.GetConnection();
    ASSERT_TRUE(KillWorld());
    const auto portOf = [](const std::string& url) { return std::stoi(url.substr(url.rfind(':') + 1)); };
    // Other programs have taken its ports. They don't answer.
    const engine::MessageListener others[] = {
        engine::MessageListener(portOf(before.gameUrl)), engine::MessageListener(portOf(before.relayUrl))};
    EXPECT_EQ(others[0].Port(), portOf(before.gameUrl));
    ASSERT_TRUE(Until([&] { return stay.KeepUp(), stay.GetConnection().gameUrl != before.gameUrl; }));
    engine::HttpRequest request("GET", before.gameUrl + "/");
    request.Send();
    EXPECT_TRUE(Until([&] { return engine::World::Get().Step(), request.IsDone(); }));
    EXPECT_EQ(request.Status(), 404);
    EXPECT_NE(stay.GetConnection().relayUrl, before.relayUrl);
    EXPECT_EQ(engine::WhereNow(before.relayUrl), stay.GetConnection().relayUrl);
}

TEST_F(StayTest, AWorldThatIsKilledAtItsStartIsStartedOnceMore) {
    std::vector<std::string> line = Host(folder);
    line.insert(line.begin(),
                {"/bin/sh", "-c", R"([ -e "$0/killed" ] || { touch "$0/killed"; kill -9 $$; }; exec "$@")", folder});
    const Stay stay(folder, line, true);
    EXPECT_TRUE(World::Join(folder));
}

TEST_F(StayTest, TheWorldsTimeGoesOnWithWhoeverFellBehind) {
    Stay stay(folder, Host(folder), false);
    const Attendance attendance(Stay::Gate(folder));
    auto& passed = attendance.Passed();
    const auto live = [&](int seconds) {
        engine::Clock::Get().Advance(engine::Time::Seconds(seconds));
        const std::int64_t before = passed;
        stay.KeepUp();
        return static_cast<double>(passed - before) / engine::TicksPerSecond;
    };
    live(1);
    EXPECT_NEAR(live(5), 5, 0.01);
    passed += 60 * engine::TicksPerSecond;  // another one has lived through a minute meanwhile, and left
    EXPECT_EQ(live(1), 0) << "nobody pushes who is behind";
    EXPECT_NEAR(live(5), 5, 0.2);
}

TEST_F(StayTest, AKeyThatWentBadOnTheDiskIsReplaced) {
    Connection stored = World(folder).GetConnection();
    stored.webApiKey[7] = 'x';
    ASSERT_TRUE(stored.Save(folder + "/connection.json"));
    const Connection next = World(folder).GetConnection();
    EXPECT_TRUE(Ostravins::WebApi::WebApiClient::SetCipherKey(next.webApiKey)) << "no player could sign in";
    EXPECT_EQ(next.sdkKey, stored.sdkKey);
}

TEST_F(StayTest, ACopiedWorldListensElsewhere) {
    const std::string copy = folder + ".copy";
    const std::string url = World(folder).GetConnection().gameUrl;
    EXPECT_EQ(World(folder).GetConnection().gameUrl, url);
    std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
    EXPECT_FALSE(World::Join(copy));
    EXPECT_NE(World(copy).GetConnection().gameUrl, url) << "its players would go on here when the other one breaks";
    std::filesystem::remove_all(copy);
}

TEST_F(StayTest, AWorldThatCannotRunIsTold) { EXPECT_THROW(Stay(folder, {"/bin/false"}, true), std::runtime_error); }

}  // namespace

}  // namespace localworld
