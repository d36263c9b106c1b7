#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/players/Player.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/quest/QuestData.h"
#include "home/town/SceneHome.h"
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

}  // namespace
