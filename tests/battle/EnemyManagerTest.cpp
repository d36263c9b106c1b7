#include <gmock/gmock.h>

#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyDetector.h"
#include "battle/enemies/EnemyStagingEventPlayer.h"
#include "battle/enemies/EnemyWeaponContainer.h"
#include "battle/enemies/HateController.h"
#include "engine/Animation.h"
#include "engine/TemplateData.h"
#include "engine/TemplateBuilder.h"
#include "framework/AssetFileInfo.h"
#include "gameplay_common/CameraShaker.h"
#include "gameplay_common/DemoCamera.h"
#include "tests/support/EnemyBench.h"

using Ostravins::ActorType;
using testing::ElementsAre;

namespace {

/// What is kept of all enemies, and the small things that each has.
class EnemyManagerTest : public EnemyBench {};

TEST_F(EnemyManagerTest, ItCountsThoseThatHaveAPlace) {
    const auto known = [&] {
        std::vector<std::uint32_t> ids;
        EnemyManager::EnemyIdent ident;
        for (std::int32_t i = 0; Enemies().GetEnemyIdents(i, ident); ++i) ids.push_back(ident.ActorId);
        EXPECT_EQ(Enemies().CurrentEnemyCount(), ids.size());
        std::ranges::sort(ids);
        return ids;
    };
    Enemy* first = Spawn(1);
    Spawn(2, Wolf), Spawn(3);
    StepBattle(2);
    EXPECT_THAT(known(), ElementsAre(1, 2, 3));
    first->ForceExecuteDestroy();
    StepBattle(2);
    EXPECT_THAT(known(), ElementsAre(2, 3));
    EnemyManager::EnemyIdent none{1, 1};
    EXPECT_FALSE(Enemies().GetEnemyIdents(-1, none));
    EXPECT_EQ(none.ActorId, 0u);
    engine::SceneObject* model = Enemies().LoadModel(Wolf, 1);
    EXPECT_TRUE(model && model->GetInChildren<engine::Animator>(true));
    EXPECT_FALSE(Enemies().LoadModel(Wolf, 99));
}

TEST_F(EnemyManagerTest, WhoEntersAnAreaMeetsThoseInIt) {
    Spawn(1, KingSlime);
    Enemy *mob = Spawn(2), *elsewhere = Spawn(3), *vine = Spawn(4, LurkingVine);
    StepBattle(2);
    elsewhere->SetAreaId(2);
    const auto outside = [&] { return std::pair(mob->IsOutsideMode(), elsewhere->IsOutsideMode()); };
    for (Enemy* enemy : {mob, elsewhere}) enemy->SetOutsideMode(true);
    EXPECT_FALSE(Enemies().OnPlayerAreaChange(1, false)) << "another player";
    EXPECT_EQ(outside(), std::pair(true, true));
    EXPECT_FALSE(Enemies().OnPlayerAreaChange(2, true));
    EXPECT_EQ(outside(), std::pair(true, false));
    EXPECT_TRUE(Enemies().OnPlayerAreaChange(1, true)) << "a boss is there";
    EXPECT_EQ(outside(), std::pair(false, false));
    EXPECT_TRUE(vine->IsHidden() && !mob->IsHidden()) << "whoever lies in wait still does";
    Enemies().OnPlayerAreaChange(2, true);
    mob->SetOutsideMode(true);
    mob->ReceiveDestroyCommand(0);
    EXPECT_TRUE(StepUntil([&] { return !Enemies().GetActor(2); }, 300)) << "another player has felled it meanwhile";
}

TEST_F(EnemyManagerTest, ItsEntranceCanBeShownAndSkippedAndChangesNoFight) {
    Enemies().SetupStagingEnemy(KingSlime, engine::SceneObject::Make("nowhere"));
    EXPECT_FALSE(Enemies().UpdateStagingEnemy()) << "whoever has no entrance is there at once";
    const std::vector ids{EnemyManager::CreateActionId(KingSlime, 1)};
    Enemies().SetupEnemyResources(Load(EnemyManager::GetResourceBundleInfos(ids)), *sheets, ids, {{KingSlime}});
    EXPECT_FALSE(EnemyManager::GetEffectTagList().empty()) << "they are loaded by it";
    const auto& sounds = EnemyManager::GetSoundTagList();
    EXPECT_FALSE(sounds.empty());
    EXPECT_EQ(std::set(sounds.begin(), sounds.end()).size(), sounds.size());
    Enemies().SetRandomSeed(5);
    for (const bool isSkipped : {false, true}) {
        auto* stage = engine::SceneObject::Make("stage");
        stage->SetPosition({0, 0, 40});
        Enemies().SetupStagingEnemy(KingSlime, stage);
        EXPECT_EQ(Enemies().RandomSeed(), 5u);
        const auto shown = stage->AllInChildren<Enemy>();
        ASSERT_EQ(shown.size(), 1u);
        EXPECT_EQ(shown[0]->Position(), stage->Position());
        EXPECT_EQ(Enemies().GetActor(shown[0]->ActorId()), nullptr) << "nobody can fight it";
        if (isSkipped) Enemies().SkipStaging();
        int steps = 0;
        while (steps < 900 && Enemies().UpdateStagingEnemy()) StepBattle(), ++steps;
        EXPECT_EQ(steps == 0, isSkipped) << steps;
        EXPECT_LT(steps, 900);
    }
}

TEST_F(EnemyManagerTest, ItsEntranceShakesTheCameraAsItsClipTells) {
    auto* camera = engine::FindTemplate("Assets/AssetBundle/Game/Camera/DemoCamera.prefab")->Make<DemoCamera>();
    auto* clips = engine::SceneObject::Make("boss")->Add<EnemyStagingEventPlayer>();
    clips->Init(bsm, nullptr, camera);
    const auto shakes = [&](const char* text) {
        clips->OnClipEvent({.name = "OnShakeCamera", .text = text});
        return camera->Object()->Get<CameraShaker>()->IsShaking();
    };
    for (const char* senseless : {"", "1", "0,1", "1,0", "one,1"}) EXPECT_FALSE(shakes(senseless)) << senseless;
    EXPECT_TRUE(shakes("0.5,1"));
    engine::Destroy(clips->Object());
    Step();
    EXPECT_FALSE(camera->Object()->Get<CameraShaker>()->IsShaking()) << "it ends with the entrance";
}

TEST_F(EnemyManagerTest, ItNoticesByDistanceAndSight) {
    EnemyDetector::DetectCaps caps;
    caps.Ranges = {2, 5, 10};
    caps.ViewAngle = 60;
    caps.Increases = {1001, 400, 300};
    caps.IncreaseOutRange = -100;
    // How many looks it takes until it has noticed somebody.
    const auto looks = [&](std::uint32_t kind, ActorType type, engine::Vec3 place) {
        Enemy* enemy = Spawn(1, kind);
        enemy->Object()->SetRotation(engine::NoRotation);
        EnemyDetector detector(*enemy);
        detector.SetCaps(caps, type == ActorType::Building ? 2 : type == ActorType::Player ? 0 : 1);
        int count = 1;
        while (count < 9 && !detector.UpdateTargetDetection(type, 7, place)) ++count;
        detector.RemoveTarget(type, 7);
        int again = 1;
        while (again < 9 && !detector.UpdateTargetDetection(type, 7, place)) ++again;
        EXPECT_EQ(again, count) << "it is forgotten";
        enemy->ForceExecuteDestroy();
        StepBattle(2);
        return count;
    };
    for (const ActorType type : {ActorType::Player, ActorType::Enemy, ActorType::SummonMonster, ActorType::Building}) {
        EXPECT_EQ(looks(Slime, type, {0, 3, -2}), 1) << "height does not count";
        EXPECT_EQ(looks(Slime, type, {0, 0, -5}), 3);
        EXPECT_EQ(looks(Slime, type, {0, 0, 9}), 4);
        EXPECT_EQ(looks(Slime, type, {0, 0, 11}), 9);
    }
    EXPECT_EQ(looks(KingSlime, ActorType::Player, {0, 0, 9}), 1) << "a boss sees ahead";
    EXPECT_EQ(looks(KingSlime, ActorType::Player, {9, 0, 0}), 4);
    EXPECT_EQ(looks(KingSlime, ActorType::Player, {0, 0, 11}), 9) << "too far to see";
}

TEST_F(EnemyManagerTest, ItsSpecialStrengthBreaksByActionsOrWounds) {
    using namespace Ostravins::AIShared;
    Enemy* boss = Spawn(1, KingSlime);
    EnemyAIData mind;
    mind.Setup(boss, &bsm);
    BreakOperationClass byAction{.Ope = BreakOperation::Actioned, .MonitorActionId = 3};
    boss->SetBuffBreakOperation(byAction);
    mind.SetAction(BehaviorActionType::Attack, 2);
    EXPECT_FALSE(boss->BuffBreakOperation()[0].IsDone);
    mind.SetAction(BehaviorActionType::Attack, 3);
    EXPECT_TRUE(boss->BuffBreakOperation()[0].IsDone);
    mind.SetAction(BehaviorActionType::None, 3);
    EXPECT_EQ(mind.ActionId, 0);
    mind.SetTargetActor(Join(7));
    EXPECT_EQ(std::pair(mind.TargetActorType, mind.TargetActorId), std::pair(ActorType::Player, 7u));
    mind.SetAction(BehaviorActionType::Attack, 3);
    mind.Clear();
    EXPECT_EQ(std::tuple(mind.ActionType, mind.ActionId, mind.TargetActorType, mind.TargetActorId),
              std::tuple(BehaviorActionType::None, 0, ActorType::None, 0u));

    BreakOperationClass any{.Ope = BreakOperation::DamageStored, .StoredDamage = 30},
        magic{.Ope = BreakOperation::MagicDamageStored, .damageType = 2, .StoredDamage = 30};
    for (const std::uint32_t kind : {1u, 2u}) any.StoreDamage(kind, 15), magic.StoreDamage(kind, 15);
    EXPECT_TRUE(any.IsDone);
    EXPECT_FALSE(magic.IsDone);
    magic.StoreDamage(2, 15);
    EXPECT_TRUE(magic.IsDone);
}

TEST_F(EnemyManagerTest, ItsArmourHoldsUntilAllOfItIsGone) {
    using enum Enemy::SuperArmorType;
    Enemy* boss = Spawn(1, KingSlime);
    std::string armour;
    const auto then = [&] { armour += boss->IsSuperArmor() ? '1' : '0'; };
    then();
    for (const auto type : {Attack, Musou}) boss->SetSuperArmor(type), then();
    for (const auto type : {Attack, Attack, Musou}) boss->ClrSuperArmor(type), then();
    EXPECT_EQ(armour, "011110");
}

TEST_F(EnemyManagerTest, ItDrawsOneWeaponOrAll) {
    engine::AddTemplateData(R"({"EnemyWeaponContainer": {"weapons": 3}})", "test");
    auto* weapons = engine::Build<EnemyWeaponContainer>();
    const auto drawn = [&](bool isDrawn, std::int32_t index) {
        weapons->ChangeEnable(isDrawn, index);
        std::string all;
        for (std::size_t i = 0; i < 3; ++i) all += weapons->Object()->Child(i)->IsActive() ? '1' : '0';
        return all;
    };
    EXPECT_EQ(drawn(false, 1), "101");
    EXPECT_EQ(drawn(false, -1), "000");
    EXPECT_EQ(drawn(true, 2), "001");
}

TEST_F(EnemyManagerTest, HateIsForgottenTogetherOrWithWhoHasGone) {
    HateController hate;
    Join(7), Join(8);
    for (const std::uint32_t id : {7u, 8u, 9u}) hate.SetHate(ActorType::Player, id, static_cast<std::int32_t>(id));
    hate.SetHate(ActorType::Building, 7, 3);
    const auto players = [&] {
        std::vector<std::pair<std::uint32_t, std::int32_t>> all;
        std::vector<HateParameter> found;
        hate.TryGetParameters(found, ActorType::Player);
        for (const auto& one : found) all.emplace_back(one.ActorId, one.Value);
        std::ranges::sort(all);
        return all;
    };
    hate.TrimHateParameters(bsm);
    EXPECT_THAT(players(), ElementsAre(std::pair(7, 7), std::pair(8, 8)));
    HateParameter highest;
    EXPECT_FALSE(hate.TryGetParameter(highest, ActorType::Building, 7));
    EXPECT_TRUE(hate.TryGetHighestParameter(highest));
    EXPECT_EQ(highest.ActorId, 8u);
    hate.SetHate(ActorType::Player, 7, 9);
    EXPECT_TRUE(hate.TryGetHighestParameter(highest));
    EXPECT_EQ(highest.ActorId, 7u) << "whoever came later is hated less";
    hate.ResetAllHate();
    EXPECT_THAT(players(), ElementsAre(std::pair(7, 0), std::pair(8, 0)));
    hate.Clear();
    EXPECT_FALSE(hate.TryGetHighestParameter(highest));
}

}  // namespace
