#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/players/Player.h"
#include "engine/Input.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/quest/QuestData.h"
#include "home/town/SceneHome.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "webapi/Quest.h"

namespace {

using engine::Driver;

/// Rooms for a quest, entered without the screens before.
class LobbyTest : public TownTest {
protected:
    static constexpr std::uint32_t questId = 10100;

    void EnterLobby(std::uint32_t room, bool isHost) {
        const std::string server = AppDelegator::Instance()->ConfigInstance()->ServerName();
        RecruitInfo info;
        info.condition = 1;
        info.jobs = {7, 7, 7, 7};
        home->ToQuestLobby(QuestData::CreateQuestData(questId, *home->TableContainer()),
                           OstravinsSharedUtil::MakeRoomName(server, Ostravins::BattleType::Quest, room), room, isHost,
                           info, isHost);
    }
    testing::AssertionResult OpenRoom() {
        using namespace Ostravins::WebApi::Quest;
        bool isOpen = false;
        Recruit(questId, 1, {7, 7, 7, 7}, 0, engine::Absent, engine::Absent,
                engine::Bind(home, [&](const Ostravins::WebApi::Bytes& bytes) {
                    QuestRecruitResponse answer;
                    if (!QuestRecruitResponse::Deserialize(answer, bytes)) return;
                    room = answer.room.rNum;
                    EnterLobby(room, true);
                    isOpen = true;
                }),
                nullptr);
        const auto result = Until([&] { return isOpen; });
        return result ? Settle<HomeQuestLobbyCtrl>() : result;
    }

    std::uint32_t room = 0;
};

TEST_F(LobbyTest, WhoStartsAloneStandsInTheBattle) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(OpenRoom());
    ASSERT_TRUE(Until([] { return Driver::Shows("Ready"); }));
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle"); }));
}

TEST_F(LobbyTest, TheMembersTalkWhileTheyWait) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(OpenRoom());
    ASSERT_TRUE(Until([] { return Driver::Shows("Ready"); }));
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    // Who has come in says something on the server.
    local.Game().Change([this](localworld::Accounts& accounts, localworld::Town& town) {
        auto& room = town.rooms.at(this->room);
        room.chat.push_back({.cNum = 1, .uID = room.members.front().uID, .message = "Anybody there?"});
        (void)accounts;
    });
    ASSERT_TRUE(Press("inputMessageButton"));
    engine::Input::FeedText("Here I am");
    StepSeconds(0.1);
    engine::Input::FeedKey(engine::Key::Enter, true);
    StepSeconds(0.1);
    engine::Input::FeedKey(engine::Key::Enter, false);
    EXPECT_TRUE(Until([] { return Driver::Shows("Anybody there?"); }));
    EXPECT_TRUE(Until([] { return Driver::Shows("Here I am"); }));
}

}  // namespace
