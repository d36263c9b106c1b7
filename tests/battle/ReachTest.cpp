#include <gmock/gmock.h>

#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleLogic.h"
#include "tests/support/EnemyBench.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Range = RangeAttackType;
using Whom = RangeTargetActorType;

namespace {

/// Whom an action reaches that names no single target.
class ReachTest : public EnemyBench {
protected:
    ReachTest() {
        me = Join(1);
        Join(2, {0, 0, 3});
        Join(3, {3, 0, 0});
        for (const auto& [id, place] : {std::pair(4u, engine::Vec3(0, 0, -3)), std::pair(5u, engine::Vec3(0, 0, 5))}) {
            Enemy* enemy = Spawn(id, Slime, place);
            enemy->SetIsEnableAI(false);
        }
        StepBattle(3);
    }
    std::vector<std::uint32_t> Reached(ActorBase& by, Range range, Whom whom, int width, int length = 0,
                                       int ahead = 0) {
        std::vector<std::uint32_t> ids;
        for (const ActorBase* actor :
             bsm.BattleLogic()->GetInsideTargetRangeActors(by, range, whom, width, length, ahead))
            ids.push_back(actor->ActorId());
        return ids;
    }
    static Whom Both(bool isSelfMeant) { return static_cast<Whom>(isSelfMeant ? 7 : 6); }
    BenchPlayer* me;
};

TEST_F(ReachTest, IsACircleOrALineAhead) {
    EXPECT_THAT(Reached(*me, Range::Circle, Both(true), 350), ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(Reached(*me, Range::Circle, Both(false), 350), ElementsAre(2, 3, 4));
    EXPECT_THAT(Reached(*me, Range::Circle, Whom::Player, 350), ElementsAre(2, 3));
    EXPECT_THAT(Reached(*me, Range::Circle, Whom::Enemy, 350), ElementsAre(4));
    EXPECT_THAT(Reached(*me, Range::Circle, Both(false), 150, 0, 400), ElementsAre(2, 5)) << "ahead of him";
    EXPECT_THAT(Reached(*me, Range::Capsule, Both(false), 50, 600), ElementsAre(2, 5));
    EXPECT_THAT(Reached(*me, Range::Capsule, Both(false), 50, 300), ElementsAre(2));
    me->Object()->SetLocalEuler({0, 90, 0});
    EXPECT_THAT(Reached(*me, Range::Circle, Both(false), 150, 0, 400), ElementsAre(3));
    bsm.PlayerManager()->GetActor(2)->SetAreaId(2);
    static_cast<BenchPlayer*>(bsm.PlayerManager()->GetActor(3))->isFallen = true;
    EXPECT_THAT(Reached(*me, Range::Circle, Whom::Player, 350), IsEmpty()) << "one is elsewhere, one has fallen";
}

TEST_F(ReachTest, OrIsOneWhoIsMeant) {
    const auto one = [&](ActorBase& by, Range range) { return Reached(by, range, Whom::None, 0); };
    for (const Range range : {Range::AutoTarget, Range::LockonTarget, Range::SupportPlayer})
        EXPECT_THAT(one(*me, range), IsEmpty());
    me->SetAutoTargetActorType(Ostravins::ActorType::Enemy);
    me->SetAutoTargetActorId(4);
    me->LockOnTarget(Enemies().GetActor(5));
    me->SetSupportPlayerTargetId(3);
    EXPECT_THAT(one(*me, Range::Self), ElementsAre(1));
    EXPECT_THAT(one(*me, Range::AutoTarget), ElementsAre(4));
    EXPECT_THAT(one(*me, Range::LockonTarget), ElementsAre(5));
    EXPECT_THAT(one(*me, Range::SupportPlayer), ElementsAre(3));
    EXPECT_THAT(one(*bsm.PlayerManager()->GetActor(2), Range::Self), IsEmpty()) << "his own device sees to it";
    EXPECT_THAT(one(*Enemies().GetActor(4), Range::Self), ElementsAre(4));
    EXPECT_THAT(one(*Enemies().GetActor(4), Range::AutoTarget), IsEmpty());
}

}  // namespace
