#include "home/quest/QuestData.h"
#include "home/quest/recruit/HomeQuestPartyRecruit.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// The window in which a party is called together, opened for a new room.
class RecruitTest : public TownTest {
protected:
    static constexpr std::uint32_t questId = 10100;

    testing::AssertionResult ToWindow() {
        if (const auto result = ToTown(); !result) return result;
        if (const auto result = CloseNotices(); !result) return result;
        home->ToQuestPartyRecruit(QuestData::CreateQuestData(questId, *home->TableContainer()), true,
                                  SceneHome::List<SceneHome::UserData>::Empty());
        return Settle<HomeQuestPartyRecruitCtrl>();
    }
    localworld::QuestRoom Room() {
        localworld::QuestRoom room;
        local.Game().Change([&](auto&, localworld::Town& town) {
            if (!town.rooms.empty()) room = town.rooms.begin()->second;
        });
        return room;
    }
};

TEST_F(RecruitTest, ARoomIsOpenedAsTheWindowSays) {
    ASSERT_TRUE(ToWindow());
    Ostravins::WebApi::Container::UserMain me;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(me);
    me.score = 4321;
    Ostravins::Database::ClientDatabase::MyAccount()->SetUserMain(me);
    ASSERT_TRUE(Press("Friends"));
    ASSERT_TRUE(Press("Similar level"));
    ASSERT_TRUE(Press("playerSlot1/playersInfo1/button"));
    StepSeconds(0.3);  // it grows
    ASSERT_TRUE(Press("jobTypeRow/jobTypeToggles3"));
    ASSERT_TRUE(Press("passwordToggles1"));
    ASSERT_TRUE(Until([] { return Driver::Type("inputNumber/bg/inputField", "12345"); }));
    ASSERT_TRUE(Press("inputNumber/bg/buttons/yesButton"));
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    ASSERT_TRUE(Until([this] { return Room().shown.qID == questId; }));
    const localworld::QuestRoom room = Room();
    EXPECT_EQ(room.pass, "12345");
    EXPECT_EQ(room.shown.rState, 2u + 8u);
    EXPECT_EQ(room.shown.rFP, 4321u);
    EXPECT_EQ(std::vector(room.shown.rFlags.begin(), room.shown.rFlags.end()), (std::vector<std::uint32_t>{7, 4, 7, 7}));
    EXPECT_EQ(room.shown.greeting, "Nice to meet you!");
}

}  // namespace
