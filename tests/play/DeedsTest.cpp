#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyTimeLinePlayer.h"
#include "battle/enemies/HateController.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerTimeLinePlayer.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "battle/world/MapArea.h"
#include "battle/world/MapManager.h"
#include "engine/Camera.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Witness.h"

namespace {

using engine::Driver;

/// What an action of the player's can bring about besides its blows.
class DeedsTest : public BattleTest {
protected:
    void Do(const std::string& event) {
        if (!player) player = std::make_unique<PlayerTimeLinePlayer>(*Battle(), *Own());
        Do(*player, event);
    }
    void Do(TimeLinePlayerBase& by, const std::string& event) {
        const std::string events = R"({"TimeLines": [{"TimeLineId": 1, "Events": [{"RaiseFrame": 0, "EventType": )" +
                                   event + R"(}]}, {"TimeLineId": 1, "Events": []}]})";
        by.Start(TimeLineGroup("test", events).GetTimeLine(1));
        by.UpdateLogic(Battle()->ClientRoomFrame());
        StepSeconds(0.3);
    }
    std::unique_ptr<PlayerTimeLinePlayer> player;
};

TEST_F(DeedsTest, ChangeMoreThanWhomTheyHit) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->SetPosition({40, 0, 0});
    ASSERT_TRUE(PlayUntil([] { return !Battle()->EnemyManager()->GetActiveActors().empty(); }, 20));

    Do(R"("InvincibleStart")");
    EXPECT_TRUE(Own()->IsInvincible());
    Do(R"("InvincibleFinish")");
    EXPECT_FALSE(Own()->IsInvincible());

    const engine::Vec3 forward = Own()->Forward();
    Do(R"("DirChange", "DirChangeType": "Self", "Angle": 90)");
    EXPECT_NEAR(engine::Dot(Own()->Forward(), forward), 0, 0.01f);
    Enemy& enemy = *Battle()->EnemyManager()->GetActiveActors().front();
    enemy.SetPosition(Own()->Position() - Own()->Forward() * 6.0f);
    Own()->LockOnTarget(&enemy);
    StepSeconds(0.1);
    Do(R"("DirChange", "DirChangeType": "ToEnemy", "Angle": 0)");
    EXPECT_GT(engine::Dot(Own()->Forward(), engine::Normalize(enemy.Position() - Own()->Position())), 0.99f);

    const std::string flash = R"("EffectPlay", "EffectId": 416, "Scale": [1, 1, 1], "PlaySpeed": 1)";
    auto& options = *AppDelegator::Instance()->ConfigInstance();
    EnemyTimeLinePlayer monster(*Battle(), enemy);
    Witness witness(*Own()), other(enemy);
    for (const auto& [isHis, isTheirs] : {std::pair(true, false), {false, true}}) {
        options.SetOptionPlayerSkillEffect(!isHis), options.SetOptionMonsterAttackEffect(!isTheirs);
        Do(flash);
        EXPECT_EQ(witness.Tell(), isHis ? "shines 416" : "") << "as he has chosen";
        (void)other.Tell();
        Do(monster, flash);
        EXPECT_EQ(other.Tell().ends_with("shines 416"), isTheirs);
        (void)witness.Tell();
    }
    options.SetOptionPlayerSkillEffect(0);

    const auto hate = [&] {
        HateParameter found;
        return enemy.HateController().TryGetParameter(found, Ostravins::ActorType::Player, Own()->ActorId())
                   ? found.Value
                   : 0;
    };
    const std::int32_t before = hate();
    Do(R"("RiseHate", "HateId": 1, "TargetType": "Self", "RangeType": "Self")");
    EXPECT_GT(hate(), before);

    const auto* camera = Battle()->BattleCameraManager()->GetFollowCamera()->GetCamera();
    const float view = camera->fieldOfView;
    Do(R"("SkillCameraStart", "ToFOV": 20)");
    StepSeconds(1);
    EXPECT_NEAR(camera->fieldOfView, 20, 0.1f);
    Do(R"("SkillCameraFinish")");
    StepSeconds(1);
    EXPECT_NEAR(camera->fieldOfView, view, 0.1f);

    EXPECT_FALSE(Driver::Shows("largeRoot"));
    Do(R"("BossShowMiniMap")");
    EXPECT_TRUE(Driver::Shows("largeRoot"));

    constexpr std::uint8_t next = 2, point = 1;
    const MapArea& area = *Battle()->MapManager()->GetMapArea(next);
    const engine::Vec3 way = area.GetAreaChangePosition(point), back = area.GetRespawnPosition(point);
    ASSERT_GT(engine::Distance(way, back), 3);
    for (const auto& [isRespawn, place] : {std::pair("true", back), std::pair("false", way)}) {
        Do(R"("AreaChange", "NextAreaId": 2, "NextPointId": 1, "isRespawnPosition": )" + std::string(isRespawn));
        EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
        EXPECT_EQ(Own()->AreaId(), next);
        EXPECT_LT(engine::Distance(Own()->Position(), place), 1);
    }
}

}  // namespace
