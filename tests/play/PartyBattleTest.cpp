#include <gtest/gtest.h>

#include <map>
#include <sstream>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Input.h"
#include "home/quest/QuestShortcut.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Partner.h"

namespace {

using engine::Driver;

/// A player whose machine draws as many frames a second as it can.
class PacedTest : public BattleTest {
protected:
    int pace = 60;
    void Pass(double seconds) {
        for (due += seconds; due >= 1.0 / pace; due -= 1.0 / pace) world.Step(engine::Time::Seconds(1.0 / pace));
    }

private:
    double due = 0;
};

/// The second player of the tests below, in his own process.
class DISABLED_PartnerTest : public PacedTest {
protected:
    localworld::Connection GetConnection() const override { return *localworld::World::Join(Partner::World()); }

    std::string Do(const std::string& command) {
        std::istringstream words(command);
        std::string verb;
        std::uint32_t number = 0;
        words >> verb >> number;
        if (verb == "home") return Start(), PlayTo("Home") ? "home" : "lost on the way home";
        if (verb == "open") return QuestShortcut::Take(firstQuest, number), "opening";
        if (verb == "join") return QuestShortcut::Join(firstQuest, number), "joining";
        if (verb == "world") return QuestShortcut::TakeWorld(number), "entering";
        if (verb == "stand") {
            const auto place = static_cast<float>(number);
            return Own()->SetPosition({place, 0, place}), "there";
        }
        if (verb == "pace") return pace = static_cast<int>(number), "done";
        if (verb == "pass") return Pass(number / 1000.0), "done";
        if (verb == "strike") return Strike(number) ? "struck" : "felled";
        if (verb == "press") return Driver::Press(command.substr(6)) ? "pressed" : Driver::Describe();
        if (verb == "standing") return Battle() ? Standing() : "no battle";
        return "what is " + command + "?";
    }
};

TEST_F(DISABLED_PartnerTest, Plays) {
    for (std::string command = Partner::NextCommand(); !command.empty(); command = Partner::NextCommand())
        Partner::Reply(Do(command));
}

/// Two players fight a quest together.
class PartyBattleTest : public PacedTest {
protected:
    /// For both, each at his own pace.
    void PassTogether(int milliseconds) {
        if (partner) partner->Tell("pass " + std::to_string(milliseconds));
        Pass(milliseconds / 1000.0);
        if (partner) partner->Answer();
    }
    testing::AssertionResult Together(const std::function<bool()>& holds, double seconds) {
        constexpr int span = 100;
        for (int time = 0; time < static_cast<int>(seconds * 1000); time += span) {
            if (holds()) return testing::AssertionSuccess();
            PassTogether(span);
        }
        return testing::AssertionFailure() << "it stands so: " << (Battle() ? Standing() : "no battle")
                                           << "\nand there: " << (partner ? partner->Ask("standing") : "nobody");
    }
    static bool IsFighting() { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }

    testing::AssertionResult PlayHomeTogether() {
        partner.emplace("DISABLED_PartnerTest.Plays", local.Folder(), folder + "/partner");
        partner->Tell("home");
        Start();
        if (auto arrived = PlayTo("Home"); !arrived) return arrived;
        const std::string answer = partner->Answer();
        return answer == "home" ? testing::AssertionSuccess() : testing::AssertionFailure() << answer;
    }
    testing::AssertionResult PlayToBattleTogether(bool isHost) {
        if (auto arrived = PlayHomeTogether(); !arrived) return arrived;
        if (isHost) QuestShortcut::Take(firstQuest, 2);
        else partner->Ask("open 2");
        if (auto made = Together([&] { return RoomNumber() != 0; }, 10); !made) return made;
        PassTogether(1000);  // who opened it is in it first
        if (isHost) partner->Ask("join " + std::to_string(RoomNumber()));
        else QuestShortcut::Join(firstQuest, RoomNumber());
        if (auto begun = Together(IsFighting, 60); !begun) return begun;
        return Together([&] {
            const std::string seen = Standing();
            return seen.find("enemy") != std::string::npos && seen == partner->Ask("standing");
        }, 30);
    }
    std::uint32_t RoomNumber() {
        std::uint32_t number = 0;
        local.Game().Change([&](localworld::Accounts&, localworld::Town& town) {
            for (const auto& [rNum, room] : town.rooms)
                if (room.shown.qID == firstQuest && room.members.front().uID >= localworld::firstPlayer) number = rNum;
        });
        return number;
    }

    std::optional<Partner> partner;
};

TEST_F(PartyBattleTest, BothSeeTheSameAndWinTogether) {
    ASSERT_TRUE(PlayToBattleTogether(true));
    pace = 144;
    partner->Ask("pace 30");
    PassTogether(1000);
    EXPECT_EQ(Battle()->PlayerManager()->GetActiveActors().size(), 2u);
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(Together([&] {
        partner->Ask("strike " + std::to_string(boss));
        return !Strike(boss);
    }, 60));
    ASSERT_TRUE(Together([] { return Battle()->BattleResult() != Ostravins::BattleResultType::None; }, 40));
    PassTogether(1000);
    EXPECT_EQ(Standing(), partner->Ask("standing"));
}

TEST_F(PartyBattleTest, WhoOpenedTheRoomGoesAndTheOtherFightsOn) {
    ASSERT_TRUE(PlayToBattleTogether(false));
    EXPECT_FALSE(Battle()->IsHostPlayer());
    partner.reset();
    EXPECT_TRUE(Together([] { return Battle()->PlayerManager()->GetActiveActors().size() == 1; }, 30));
    EXPECT_TRUE(Together([] { return Battle()->IsHostPlayer(); }, 10));
    const std::uint32_t boss = Boss();
    ASSERT_TRUE(Together([&] { return !Strike(boss); }, 60));
    EXPECT_TRUE(Together([] { return Battle()->BattleResult() == Ostravins::BattleResultType::Win; }, 20));
}

/// Of an open world, who is seen far away depends on the moment when he came there. All whom both see are the same.
bool Agree(const std::string& one, const std::string& other) {
    const auto read = [](const std::string& standing, bool isEnemy) {
        std::map<std::string, std::string> all;
        std::istringstream entries(standing);
        for (std::string entry; std::getline(entries >> std::ws, entry, ',');)
            if (const auto end = entry.find(':'); end != entry.npos && entry.starts_with("enemy") == isEnemy)
                all[entry.substr(0, end)] = entry.substr(end);
        return all;
    };
    const auto mine = read(one, true), theirs = read(other, true);
    bool isShared = false;
    for (const auto& [enemy, hp] : mine) {
        const auto same = theirs.find(enemy);
        if (same == theirs.end()) continue;
        if (same->second != hp) return false;
        isShared = true;
    }
    return isShared && read(one, false) == read(other, false);
}

TEST_F(PartyBattleTest, TwoWalkTheOpenWorldAndSeeTheSame) {
    ASSERT_TRUE(PlayHomeTogether());
    partner->Ask("world 2");
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    EXPECT_TRUE(Together([&] {
        return Battle()->PlayerManager()->GetActiveActors().size() == 2 && Agree(Standing(), partner->Ask("standing"));
    }, 30));
    for (const int place : {0, 40, 80}) {
        Own()->SetPosition({static_cast<float>(place), 0, static_cast<float>(place)});
        partner->Ask("stand " + std::to_string(place));
        PassTogether(5000);
        EXPECT_TRUE(Together([&] { return Agree(Standing(), partner->Ask("standing")); }, 20)) << place;
    }
}

TEST_F(PartyBattleTest, AMemberIsInvitedByHand) {
    ASSERT_TRUE(PlayHomeTogether());
    partner->Ask("world 2");
    QuestShortcut::TakeWorld(2);
    ASSERT_TRUE(Together(IsFighting, 60));
    ASSERT_TRUE(Together([&] { return Battle()->PlayerManager()->GetActiveActors().size() == 2; }, 30));
    PassTogether(5000);
    const auto press = [&](const std::string& name) {
        PassTogether(667);
        return Together([&] { return Driver::Press(name); }, 5) << "\n" << name << "\n" << Driver::Describe();
    };
    for (const char* name :
         {"partyButton", "partyInfoBtn", "recruitButton", "scrollList/0", "rightButton", "yesButton"})
        ASSERT_TRUE(press(name));
    const auto accepts = [&] { return partner->Ask("press buttonAccept") == "pressed"; };
    ASSERT_TRUE(Together(accepts, 10));
    PassTogether(667);
    ASSERT_TRUE(Together(accepts, 10));
    EXPECT_TRUE(Together([] { return Battle()->PlayerManager()->MyUserInfo()->PartyId != 0; }, 10));

    for (const char* name : {"BattleSearchPlayerView/bgRect/closeBtn", "PartyMemberMenuWorld/bgRect/closeBtn",
                             "partyButton", "playerSearchBtn"})
        ASSERT_TRUE(press(name));
    PassTogether(667);
    engine::Vec3 corners[4];
    Driver::Find("scrollList/0/partyButton")->WorldCorners(corners);
    engine::Input::FeedTouch(0, engine::Vec2(corners[0] + corners[2]) * 0.5f, engine::TouchPhase::Began);
    PassTogether(1500);
    EXPECT_TRUE(Driver::Shows("partyInfoPanel")) << Driver::Describe();
}

}  // namespace
