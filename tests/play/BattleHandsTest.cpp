#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/minimap/Minimap.h"
#include "battle/hud/plates/BattleActorNavigator.h"
#include "battle/hud/plates/BattleTargetMarker.h"
#include "battle/players/LevelUpParam.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/world/BuffController.h"
#include "battle/world/MapArea.h"
#include "battle/world/MapManager.h"
#include "battle/world/PickingPoint.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Paint.h"
#include "engine/Shown.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "realtime/TreasureMessages.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Pictures.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Senses.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"

namespace {

using engine::Driver;

/// What the player's hands do in a battle, by the buttons alone.
class BattleHandsTest : public BattleTest {
protected:
    testing::AssertionResult Press(std::string_view name) {
        StepSeconds(0.5);  // what has just opened grows for a moment
        return PlayUntil([name] { return Driver::Press(name); }, 5)
               << "\nnobody could press " << name << "\n"
               << Driver::Describe();
    }
    static void Gather(std::uint32_t count) {
        for (std::uint32_t i = 0; i < count; ++i)
            Battle()->BattleTreasureManager()->AddTreasure(std::array{RewardUtil::RewardData{
                .Category = Ostravins::RewardCategory::Recipe, .ItemId = 1 + i % 2, .Amount = 1}});
        Battle()->BattleTreasureManager()->CheckLimit();
    }
    /// Where marks of that kind lie on the small map, in metres from its middle.
    static std::vector<engine::Vec2> Marks(Minimap::PointerTypeRoot kind) {
        constexpr float scale = 4;
        std::vector<engine::Vec2> places;
        const auto* root = Driver::Find("mapTypeRoots" + std::to_string(static_cast<int>(kind)), false);
        for (const MinimapPointer* mark : root->AllInChildren<MinimapPointer>())
            if (mark->Object()->WorldScale().x > 0)
                places.emplace_back((mark->Object()->Position() - Driver::Find("smallView")->Position()) / scale);
        return places;
    }
    /// From the player, as the map has it.
    static engine::Vec2 Way(const Enemy& enemy) {
        const engine::Vec3 way = enemy.Position() - Own()->Position();
        return {way.x, way.z};
    }
    /// On the ground, under whom he aims at.
    static bool HasRing() {
        engine::Bitmap picture(engine::Screen::Width(), engine::Screen::Height());
        engine::MemorySheet sheet(picture.pixels.data(), picture.width, picture.height, picture.width);
        const engine::Rect screen{0, 0, static_cast<float>(picture.width), static_cast<float>(picture.height)};
        const engine::Paint::Target target(sheet, screen);
        engine::PictureArea area(screen);
        engine::World::Get().Find<BattleTargetMarker>()->OnGround(area);
        return std::ranges::any_of(picture.pixels, [](engine::Pixel pixel) { return pixel != 0; });
    }
    /// From so many metres away; tells where they grow.
    engine::Vec3 TapHerbs(float distance) {
        const MapArea& area = *Battle()->MapManager()->GetMapArea(Own()->AreaId());
        const engine::Vec3 herbs = area.GetPickingSpawnPoint(1)->PickingPoint()->Object()->Position();
        Own()->SetPosition(herbs - engine::Forward * distance);
        StepSeconds(1);  // the camera follows
        Driver::TapAt(engine::Vec2(engine::Camera::Main()->WorldToScreen(herbs + engine::Up * 0.5f)));
        return herbs;
    }
    /// With one more than it holds.
    static void FillBag() { Gather(Battle()->BattleDefine().TreasureLimit1 + 1u); }
};

TEST_F(BattleHandsTest, APotionIsDrunkFromThePalette) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    ASSERT_TRUE(Driver::Shows("x10")) << Driver::Describe();
    ASSERT_TRUE(Press("itemUI/mainSlot"));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("x10") && Driver::Shows("You aren't hurt")) << "while nothing hurts it is kept";
    ASSERT_TRUE(Driver::Hold("itemUI/mainSlot", 1.2));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("portableRoot"));
    Driver::Back();
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("portableRoot") || Battle()->BattleUI()->IsOpenBattleMenu());
    /// Whether the gauge of his HP warns him, by its frame and its number.
    const auto warns = [] {
        const auto* gauge = Driver::Find("BattlePlayerOwnerUI/hpBar", false);
        return std::pair(gauge->Find("dangerFrame")->IsActive(),
                         gauge->Find("hpText")->Get<engine::Text>()->GetColor() != engine::White);
    };
    EXPECT_EQ(warns(), std::pair(false, false));
    Own()->ActorParameter()->Hp = 1;
    Battle()->UpdatePlayerHp(Own()->ActorId(), 1, Own()->ActorParameter()->MaxHp);
    StepSeconds(0.2);
    EXPECT_EQ(warns(), std::pair(true, true));
    Witness witness(*Own());
    ASSERT_TRUE(Press("itemUI/mainSlot"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("x9"); }, 10)) << Driver::Describe();
    EXPECT_TRUE(PlayUntil([] { return Own()->ActorParameter()->Hp >= 300; }, 3));
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    EXPECT_EQ(witness.Tell(), "Action21, Idle; reads heal 300; shines 10001; sounds 1601230, 1601300");
    EXPECT_EQ(warns(), std::pair(false, false)) << "he is better";
    ASSERT_TRUE(Press("Heavy slash"));
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::UseSkill; }, 1)) << "his hands are free";
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    EXPECT_EQ(witness.Tell(), "Action11, Idle; shines 201; sounds 1601210; shakes");
    ASSERT_TRUE(Driver::Hold("itemUI/mainSlot", 1.2));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("portableRoot"));
    ASSERT_TRUE(FallUntil([] { return Own()->IsDead(); }));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("portableRoot")) << "he has fallen over his choice";
    EXPECT_EQ(warns(), std::pair(false, false)) << "it is too late";
}

TEST_F(BattleHandsTest, HeRunsWhereOneThumbPointsWhateverTheOtherDoes) {
    using enum engine::TouchPhase;
    const auto touch = [this](int finger, engine::Vec2 place, engine::TouchPhase phase) {
        engine::Input::FeedTouch(1 + finger, place, phase);  // as many screens count them
        StepSeconds(0.1);
    };
    const auto runsRight = [this] {
        StepSeconds(0.4);
        return Own()->CurState() == ::Player::State::Move && engine::Dot(Own()->Forward(), engine::Right) > 0.9f;
    };
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->IncrInvincibleCount();
    Own()->SetPosition({40, 0, 0});
    StepSeconds(1);
    const engine::Vec2 key(Driver::Find("itemUI/mainSlot")->Position());
    touch(0, key, Began);
    touch(1, {250, 700}, Began);
    touch(0, key, Ended);
    touch(1, {350, 700}, Moved);
    EXPECT_TRUE(runsRight()) << "the other one was still on a key";
    for (const auto phase : {Began, Ended}) touch(0, {500, 800}, phase);
    EXPECT_TRUE(runsRight()) << "the other one has touched the field";
    touch(1, {350, 700}, Ended);
    StepSeconds(0.5);
    Driver::TapAt(engine::Vec2(Driver::Find("BattleGoalUI/bgRect")->Position()));
    StepSeconds(0.1);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Attack) << "what the quest is about only lies over the field";
}

TEST_F(BattleHandsTest, WhoWalksToHerbsStopsForWhateverElseComes) {
    using enum ::Player::State;
    const auto gets = [this](::Player::State state) {
        return PlayUntil([state] { return Own()->CurState() == state; }, 5);
    };
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->IncrInvincibleCount();
    Own()->ActorParameter()->Hp = 1;
    for (const auto& [key, action] : {std::pair("itemUI/mainSlot", UseItem), {"Heavy slash", UseSkill}}) {
        TapHerbs(6);
        ASSERT_TRUE(gets(Move));
        ASSERT_TRUE(Driver::Press(key));
        EXPECT_TRUE(gets(action)) << key;
        ASSERT_TRUE(gets(Idle));
    }
    const engine::Vec3 herbs = TapHerbs(6);
    ASSERT_TRUE(gets(Move));
    Own()->Blow(herbs, 5, 10, 0, false);
    ASSERT_TRUE(gets(Idle));
    const engine::Vec3 place = Own()->Position();
    StepSeconds(1);
    EXPECT_EQ(Own()->Position(), place) << "he is up again, and waits for the next tap";
}

TEST_F(BattleHandsTest, WhoHasAnEnemyInReachStrikesThoughHerbsGrowUnderTheFinger) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->IncrInvincibleCount();
    const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
    const auto near = std::ranges::find(enemies, Own()->AreaId(), [](const Enemy* enemy) { return enemy->AreaId(); });
    ASSERT_NE(near, enemies.end());
    Enemy* mob = *near;
    engine::Play(engine::Tween(
        mob, 10, engine::Bind(mob, [mob](float) { mob->SetPosition(Own()->Position() + engine::Right * 1.2f); })));
    TapHerbs(3);
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() != ::Player::State::Idle; }, 1));
    EXPECT_EQ(Own()->CurState(), ::Player::State::Attack);
}

TEST_F(BattleHandsTest, WhoeverIsAloneIsHealedWithoutAQuestion) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->ActorParameter()->Hp = 100;
    ASSERT_TRUE(Press("First aid"));
    EXPECT_FALSE(Driver::Shows("selectPlayerTarget"));
    EXPECT_TRUE(PlayUntil([] { return Own()->ActorParameter()->Hp >= 300; }, 5));
}

TEST_F(BattleHandsTest, AHealIsTakenBackWhereItWasChosen) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    GiveFriend();
    ASSERT_TRUE(Press("First aid"));
    ASSERT_TRUE(Driver::Shows("Heals you or a friend: 200 HP.")) << Driver::Describe();
    ASSERT_TRUE(Press("Cancel"));
    EXPECT_FALSE(Driver::Shows("selectPlayerTarget"));
    for (const char* button : {"partyButton", "menuButton", "bagButton"}) {
        ASSERT_TRUE(Press("First aid"));
        ASSERT_TRUE(Press(button));
        EXPECT_FALSE(Driver::Shows("selectPlayerTarget")) << "it makes room";
        StepSeconds(0.3);
        Driver::Back();
    }
    ASSERT_TRUE(Press("First aid"));
    Own()->KnockBack(Own()->Position() + engine::Forward, 10, 10, false, false);
    StepSeconds(0.1);
    ASSERT_TRUE(Driver::Press("BattleUISinglePlayerTargetObject"));
    StepSeconds(0.1);
    EXPECT_TRUE(Driver::Shows("selectPlayerTarget")) << "it waits until he can";
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    Own()->ActorParameter()->Hp = 1;
    ASSERT_TRUE(Press("itemUI/mainSlot"));
    EXPECT_TRUE(PlayUntil([] { return Own()->ActorParameter()->Hp >= 300; }, 5)) << "he may drink meanwhile";
    ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    Own()->ActorParameter()->Hp = 100;
    StepSeconds(0.2);
    const auto told = [] {
        return Driver::Find("BattleUISinglePlayerTargetObject/hpBarObj/hpText")->Get<engine::Text>()->PlainText();
    };
    EXPECT_EQ(told(), "100");
    Own()->ActorParameter()->Hp = 90;
    StepSeconds(0.2);
    EXPECT_EQ(told(), "90") << "also while he chooses";
    Witness witness(*Own());
    ASSERT_TRUE(Press("BattleUISinglePlayerTargetObject"));
    EXPECT_TRUE(PlayUntil([] { return Own()->ActorParameter()->Hp >= 300; }, 5));
    StepSeconds(1);
    EXPECT_THAT(witness.Tell(), testing::HasSubstr("heal 200; shines 10001"));
    EXPECT_FALSE(Driver::Shows("selectPlayerTarget"));

    constexpr std::uint32_t poison = 1, silence = 5, seal = 6;
    const auto ail = [this](std::uint32_t with) {
        Own()->StAilmentController()->GetStAilmentData(with)->Activate();
        StepSeconds(0.1);
    };
    ail(silence);
    EXPECT_FALSE(Driver::Shows("skillSlots0/chainImageObj")) << "he knows no magic";
    ail(seal);
    EXPECT_TRUE(Driver::Shows("skillSlots0/chainImageObj"));
    ail(poison);
    for (int i = 0; const char* icon : {"ailment_1", "ailment_5", "ailment_6"})
        EXPECT_EQ(PictureOf("BattlePlayerOwnerUI/ailmentBuffIcons/icon" + std::to_string(i++)), icon);
    Battle()->BattleUI()->OpenSingleTarget(1 << (poison - 1) | 1 << (seal - 1), "", "Cure", "");
    StepSeconds(0.1);
    EXPECT_EQ(PictureOf("BattleUISinglePlayerTargetObject/ailmentImage0"), "ailment_1");
    EXPECT_EQ(PictureOf("BattleUISinglePlayerTargetObject/ailmentImage1"), "ailment_6");
    EXPECT_FALSE(Driver::Shows("BattleUISinglePlayerTargetObject/ailmentImage2")) << "that stays";

    const auto warning = [this](double seconds) {
        StepSeconds(seconds);
        return TextsOf("enemySkillMessageDraw/rootObject") + " " + PictureOf("enemySkillMessageDraw/rootObject/bg");
    };
    BattleUI& ui = *Battle()->BattleUI();
    ui.ShowEnemySkillMessage("Gulp!", 1000, 2, 1);
    ui.ShowEnemySkillMessage("Jump!", 5000, 1, 0);
    EXPECT_EQ(warning(0.5), "Gulp! card red") << "that matters more";
    EXPECT_EQ(warning(0.6), "it doesn't show it doesn't show");
    ui.ShowEnemySkillMessage("Jump!", 5000, 1, 0);
    EXPECT_EQ(warning(0.1), "Jump! card gold");

    Own()->SetPosition({40, 0, 0});
    Own()->ActorParameter()->Hp = 200;
    EXPECT_FALSE(PlayUntil([] { return Own()->ActorParameter()->Hp > 200; }, 8)) << "poison gives him no rest";
    Own()->StAilmentController()->HealAll();
    EXPECT_TRUE(PlayUntil([] { return Own()->ActorParameter()->Hp > 200; }, 8));
    ASSERT_TRUE(Press("First aid"));
    ASSERT_TRUE(Driver::Shows("selectPlayerTarget"));
    ASSERT_TRUE(FallUntil([] { return Own()->IsDead(); }));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("selectPlayerTarget")) << "he has fallen over his choice";
}

TEST_F(BattleHandsTest, TheSmallMapShowsWhoIsAroundAndTheLargeOneTakesTheScreen) {
    using enum Minimap::PointerTypeRoot;
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->SetPosition({6, 0, -10});
    Own()->Object()->LookAt(Own()->Position() + engine::Right);
    StepSeconds(0.1);
    for (const engine::Vec2 mark : Marks(Player)) EXPECT_LT(engine::Length(mark), 0.1f) << "he stays in the middle";
    EXPECT_EQ(Marks(Other), std::vector{engine::Vec2(-6, -10)}) << "where he began";
    const auto* arrow = Driver::Find("mapTypeRoots5", false)->Child(0);
    EXPECT_NEAR(std::remainder(arrow->LocalEuler().z + 90, 360), 0, 1) << "to the right";
    const auto marks = Marks(Monster);
    std::size_t around = 0;
    for (const Enemy* enemy : Battle()->EnemyManager()->GetActiveActors())
        if (enemy->AreaId() == Own()->AreaId()) {
            ++around;
            EXPECT_TRUE(std::ranges::any_of(
                marks, [&](engine::Vec2 mark) { return engine::Length(mark - Way(*enemy)) < 0.5f; }));
        }
    EXPECT_EQ(marks.size(), around);
    Places places;
    Transcript transcript("marks_on_maps", "places");
    const auto noteMarks = [&](const std::string& title) {
        for (float at = 0; Enemy * enemy : Battle()->EnemyManager()->GetActiveActors())
            enemy->SetPosition({2 * ++at, 0, 3 * at - 15});  // or they are wherever they like
        Step();
        transcript.Write(title, places.Look([](const engine::Shown& item) {
            return item.Bounds().width > 0 && item.object->Path().find("/mapTypeRoots") != std::string::npos;
        }));
    };
    noteMarks("On the small map");
    Own()->SetPosition({9, 0, -4});
    Own()->Object()->LookAt(Own()->Position() + engine::Forward + engine::Right);
    Own()->LockOnTarget(*std::ranges::find(Battle()->EnemyManager()->GetActiveActors(), Own()->AreaId(),
                                           [](const Enemy* enemy) { return enemy->AreaId(); }));
    noteMarks("He has gone on and aims at somebody");
    const auto isLarge = [] { return Driver::Shows("minimap/largeRoot"); };
    for (const auto& [button, window] :
         {std::pair("menuButton", "BattleMenuQuest"), std::pair("bagButton", "BattleTreasureWindow"),
          std::pair("partyButton", "PartyMemberMenuQuest")}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
        EXPECT_TRUE(Driver::Shows(window));
        Battle()->BattleUI()->OpenMap();
        StepSeconds(0.5);
        EXPECT_TRUE(isLarge()) << Driver::Describe();
        EXPECT_FALSE(Driver::Shows(window));
        Driver::Back();
        StepSeconds(0.5);
        EXPECT_FALSE(isLarge());
        EXPECT_FALSE(Battle()->BattleUI()->IsOpenBattleMenu());
    }
    noteMarks("On the small one again");
    for (const char* other : {"bagButton", "menuButton", "First aid"}) {
        ASSERT_TRUE(Press("mapButton"));
        StepSeconds(0.5);
        EXPECT_TRUE(isLarge());
        EXPECT_EQ(Marks(Player).size(), 2u);
        EXPECT_TRUE(Marks(Monster).empty()) << "there they would only hide it";
        if (other == std::string("bagButton")) noteMarks("On the large one");
        Driver::Back();
        StepSeconds(0.5);
        ASSERT_TRUE(Press(other));
        StepSeconds(0.5);
        Driver::Back();
    }
    EXPECT_EQ(transcript.Changes(), "");
    Driver::Back();  // whoever is hit chooses nobody to heal, and so the last one opened the menu
    for (int time = 0; time < 2; ++time) {
        StepSeconds(0.5);
        Driver::TapAt(engine::Vec2(Driver::Find("smallView")->Position()));
        StepSeconds(0.5);
        EXPECT_TRUE(isLarge()) << "a tap on the small one does it, too";
        if (time == 0) Driver::Back();
        else Driver::TapAt({360, 320});
    }
    StepSeconds(0.5);
    EXPECT_FALSE(isLarge()) << "he tapped beside it";
}

TEST_F(BattleHandsTest, AnEnemyNearbyIsAimedAt) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    const auto& enemies = Battle()->EnemyManager()->GetActiveActors();
    const auto near =
        std::ranges::find_if(enemies, [](const Enemy* enemy) { return enemy->AreaId() == Own()->AreaId(); });
    ASSERT_NE(near, enemies.end());
    const auto marker = [] {
        const auto* ring = engine::World::Get().Find<BattleTargetMarker>();
        return ring && Battle()->BattleUI()->IsUseTargetMarker() ? ring->CurType() : BattleTargetMarker::Type::None;
    };
    Own()->IncrInvincibleCount();
    /// How many mobs have one: of the boss it always shows.
    const auto names = [] {
        const std::string all = TextsOf(*Driver::Find("activeFloatingObjectRoot", false));
        return std::ranges::count(all.substr(0, all.find("King slime")), '|');
    };
    const auto locked = [] { return Marks(Minimap::PointerTypeRoot::LockMark); };
    EXPECT_EQ(names(), 0);
    EXPECT_TRUE(PlayUntil(
        [&] {
            Own()->SetPosition((*near)->Position() + engine::Vec3(-1, 0, 0));
            return marker() == BattleTargetMarker::Type::Auto;
        },
        3));
    StepSeconds(0.1);
    EXPECT_EQ(names(), 1) << "that of whom he strikes";
    EXPECT_TRUE(HasRing());
    EXPECT_EQ(PictureOf("changeTargetImage"), "✓");
    EXPECT_TRUE(locked().empty());
    ASSERT_TRUE(Press("changeTargetButton"));
    EXPECT_NE(Own()->LockOnTargetId(), 0u);
    EXPECT_TRUE(PlayUntil([&] { return marker() == BattleTargetMarker::Type::Lock; }, 3));
    StepSeconds(0.1);
    Enemy* target = Battle()->EnemyManager()->GetActor(Own()->LockOnTargetId());
    ASSERT_EQ(locked().size(), 1u);
    EXPECT_LT(engine::Length(locked()[0] - Way(*target)), 0.5f);
    const auto signs = [] { return PicturesOf(*Driver::Find("activeFloatingObjectRoot", false)); };
    const std::string before = signs();
    target->StAilmentController()->GetStAilmentData(1)->Activate();
    StepSeconds(0.1);
    EXPECT_EQ(before.find("ailment_1"), before.npos);
    EXPECT_NE(signs().find("ailment_1"), before.npos) << "it is poisoned";
    const auto* pointer = world.Find<TargetNavigator>();
    const auto isPointedTo = [pointer] { return pointer->Object()->Find("rootTrans")->LocalScale().x == 1; };
    EXPECT_FALSE(isPointedTo());
    target->SetPosition(Own()->Position() - engine::Forward * 9.0f);  // behind the camera
    EXPECT_TRUE(PlayUntil([&] { return isPointedTo(); }, 1));
    EXPECT_LT(pointer->Object()->Forward().z, -0.9f);
    target->PlayDestroyBlow(Own());
    EXPECT_TRUE(PlayUntil([] { return Own()->LockOnTargetId() == 0; }, 0.5)) << "it is dead";
    EXPECT_TRUE(PlayUntil([&] { return locked().empty() && !isPointedTo(); }, 0.5));

    // One of several is touched; the button goes on to the next farther one.
    std::vector<Enemy*> others;
    for (Enemy* enemy : enemies)
        if (!enemy->IsDead() && enemy->IsAffectToTarget(Own()->AreaId())) others.push_back(enemy);
    ASSERT_GE(others.size(), 3u);
    Own()->SetPosition({40, 0, 0});
    StepSeconds(0.5);
    const auto place = [&] {
        for (std::size_t i = 0; i < others.size(); ++i)  // three near, the others far away
            others[i]->SetPosition({i < 3 ? 41 + static_cast<float>(i) : 100, 0, 2});
    };
    place();
    for (const int behind : {0, 2}) others[behind]->SetPosition(others[1]->Position() + engine::Forward * 0.3f);
    Step();
    const engine::Vec3 middle = others[1]->Position() + engine::Vec3(0, others[1]->GetBaseHeight() / 2, 0);
    Driver::TapAt(engine::Vec2(engine::Camera::Main()->WorldToScreen(middle)));
    StepSeconds(0.2);
    EXPECT_EQ(Own()->LockOnTargetId(), others[1]->ActorId());
    const auto isFaced = [&] {
        return engine::Dot(Own()->Forward(), engine::Normalize(others[1]->Position() - Own()->Position())) > 0.9f;
    };
    EXPECT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Attack; }, 1) && isFaced());
    Own()->LockOnTarget(nullptr);
    others[0]->SetCanTargetLockOn(false);
    place();
    ASSERT_TRUE(Driver::Press("changeTargetButton"));
    StepSeconds(0.1);
    EXPECT_EQ(Own()->LockOnTargetId(), others[1]->ActorId()) << "the nearest one flies";
    others[0]->SetCanTargetLockOn(true);
    Own()->LockOnTarget(nullptr);
    for (const std::uint32_t next : {others[0]->ActorId(), others[1]->ActorId(), others[2]->ActorId(), 0u}) {
        StepSeconds(0.35);  // the button takes no second tap at once
        place();
        ASSERT_TRUE(Driver::Press("changeTargetButton"));
        StepSeconds(0.1);
        EXPECT_EQ(Own()->LockOnTargetId(), next);
    }
    const engine::Vec3 ways[] = {engine::Right, engine::Forward, -engine::Right};
    const auto struck = [&](std::size_t nearest) {
        for (std::size_t i = 0; i < std::size(ways); ++i)
            others[i]->SetPosition(Own()->Position() + ways[i] * (i == nearest ? 1.2f : 1.6f));
        Step();
        return Own()->AutoTargetActorId();
    };
    for (const std::size_t nearest : {0, 1, 2}) EXPECT_EQ(struck(nearest), others[nearest]->ActorId());
    others[2]->SetHidden(true);
    EXPECT_NE(struck(2), others[2]->ActorId()) << "it has burrowed";
    others[2]->SetHidden(false);
    Own()->LockOnTarget(others[1]);
    others[1]->SetCanTargetLockOn(false);
    EXPECT_NE(struck(1), others[1]->ActorId()) << "it flies off";
    EXPECT_EQ(Own()->LockOnTargetId(), 0u);
    others[1]->SetCanTargetLockOn(true);
    const auto ringUnder = [&](std::uint32_t id) {
        using Type = BattleTargetMarker::Type;
        Battle()->BattleUI()->EnableTargetMarker(*Battle(), id, Ostravins::ActorType::Enemy, Type::Lock);
        return Driver::Find("TargetLockOnAnimSprite", false)->LocalScale().x;
    };
    EXPECT_GT(ringUnder(Boss()), ringUnder(others[0]->ActorId()));
    for (const std::size_t met : {1, 0}) {
        Own()->LockOnTarget(met == 0 ? nullptr : others[met]);
        struck(0);
        Driver::TapAt({100, 700});
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Attack; }, 1));
        EXPECT_GT(engine::Dot(Own()->Forward(), ways[met]), 0.9f) << "whom he has chosen, or else the nearest";
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5));
    }
    for (Enemy* enemy : others) enemy->SetPosition({100, 0, 2});
    EXPECT_TRUE(PlayUntil([&] { return marker() == BattleTargetMarker::Type::None; }, 1));
    EXPECT_FALSE(HasRing()) << "it doesn't stay behind";
    Own()->SetPosition({0, 0, -60});
    EXPECT_TRUE(PlayUntil([] { return PictureOf("changeTargetImage") == "–"; }, 1)) << "there is nobody";
}

TEST_F(BattleHandsTest, ThePartyReadsWhatIsUsedAndWhatALevelHasBrought) {
    const auto balloon = [] {
        const auto* text = Driver::Find("activityWindow/activityWindowText");
        return text ? text->Get<engine::Text>()->GetText() : std::string();
    };
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    for (const char* button : {"inputRoot/stampButton", "stampBtnObject"}) ASSERT_TRUE(Press(button));
    StepSeconds(0.5);
    EXPECT_EQ(PictureOf("BattlePlayerOwnerUI/chatBalloonPos/ChatBalloon/ballonImage/stampImage"), "Help!");
    ASSERT_TRUE(Press("Heavy slash"));
    EXPECT_TRUE(PlayUntil([&] { return balloon() == "Heavy slash"; }, 3));
    const std::uint32_t level = Own()->ParamContainer()->Level();
    auto* poison = Own()->StAilmentController()->GetStAilmentData(1);
    poison->Activate();
    constexpr std::uint16_t strength = 2, defence = 3;
    auto& buffs =
        Own()->ParamContainer()->StatusEffectContainer().GetBuffController(StatusEffectContainer::BuffCategory::Skill);
    for (const auto& [kind, value] : {std::pair(strength, -10), std::pair(defence, 10)}) {
        BuffController_BuffData buff;
        buff.TargetType = kind, buff.Value = value, buff.IsActive = true;
        ASSERT_TRUE(buffs.Apply(buff));
    }
    Own()->ActorParameter()->Hp = 1;
    Witness witness(*Own());
    Own()->LevelUp(2);
    EXPECT_EQ(Own()->ParamContainer()->Level(), level + 2);
    EXPECT_EQ(Own()->ActorParameter()->Hp, Own()->ActorParameter()->MaxHp);
    EXPECT_FALSE(poison->IsActive || buffs.IsActiveCheck(strength)) << "nothing ails him any more";
    EXPECT_TRUE(buffs.IsActiveCheck(defence)) << "that does him good";
    BattleLevelUp_LevelUpParam gains;
    gains.LearningSkillTypes = {1}, gains.LearningSkillIDs = {1004};
    Battle()->BattleUI()->StartLevelUpSequence(Own()->ActorId(), gains, nullptr);
    Battle()->BattleUI()->SetWinResultMode();  // the battle is won by the same blow
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("BattleInstanceSkillObj/text"); }, 15));
    EXPECT_EQ(witness.Tell(), "sounds 1600010, 1601280; shakes");
}

TEST_F(BattleHandsTest, ALevelBringsAJobASlotAndRoomForMore) {
    constexpr std::uint32_t strengtheningMeal = 1;
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        localworld::Account& player = *accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        player.PresentJob()->jLV = 9;
        player.user.fmID = strengtheningMeal;
    });
    Start();
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Own()->SetPosition({40, 0, 0});
    StepSeconds(1);
    Own()->ActorParameter()->Hp = 1;
    for (const char* spent : {"itemUI/mainSlot", "Heavy slash"}) {
        ASSERT_TRUE(Press(spent));
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() != ::Player::State::Idle; }, 1)) << spent;
        ASSERT_TRUE(PlayUntil([] { return Own()->CurState() == ::Player::State::Idle; }, 5)) << spent;
    }
    Transcript transcript("tenth_level");
    transcript.NoteNews("Level 9, a skill and a potion not ready again");
    const std::int32_t before = Own()->ActorParameter()->Str;
    Battle()->PlayerManager()->LevelUp(Own()->ActorId(), 1, 300, false);
    EXPECT_GT(Own()->ActorParameter()->Str, before) << "his meal still works";
    for (int second = 1; second <= 12; ++second) {
        StepSeconds(1);
        transcript.NoteNews("After " + std::to_string(second) + " s");
    }
    Battle()->PlayerManager()->LevelUp(Own()->ActorId(), 1, 320, false);
    for (int second = 1; second <= 7; ++second) {
        StepSeconds(1);
        transcript.NoteNews("Level 11, after " + std::to_string(second) + " s");
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(BattleHandsTest, ASkillTellsOfItselfAsLongAsItIsHeld) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    ASSERT_TRUE(Driver::Hold("skillSlots1", 0.8));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("SkillSelectWindow"); }, 5));
    StepSeconds(0.5);
    for (const auto& [row, frame] :
         {std::pair("0", "frame building"), std::pair("1", "frame skill"), std::pair("3", "frame magic")})
        EXPECT_EQ(PictureOf("scrollList/" + std::string(row) + "/skillIcon/skillIcon/skillIconFrame"), frame);
    engine::Vec3 corners[4];
    Driver::Find("SkillSelectWindow/bgRect/scrollListView/Viewport/scrollList/0")->WorldCorners(corners);
    const engine::Vec2 middle = engine::Vec2(corners[0] + corners[2]) * 0.5f;
    engine::Input::FeedTouch(0, middle, engine::TouchPhase::Began);
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("pressUpWindow")) << "it must not count as leaving the skill";
    EXPECT_EQ(TextsOf("pressUpWindow"),
              "Watchtower | Builds a tower that shoots (level 1). Tap the ground to place it. | 40 | 1");
    EXPECT_EQ(PictureOf("pressUpWindow/bgRect/skillIconRoot/skillIconFrame"), "frame building");
    Driver::Find("pressUpWindow/bgRect")->WorldCorners(corners);
    EXPECT_GE(corners[0].x, 0);
    EXPECT_LE(corners[2].x, static_cast<float>(engine::Screen::Width()));
    Transcript transcript("held_skill");
    transcript.Note("Watchtower");
    EXPECT_EQ(transcript.Changes(), "");
    Ears ears;
    ears.Listen();
    engine::Input::FeedTouch(0, middle, engine::TouchPhase::Ended);
    Step(3);
    EXPECT_FALSE(Driver::Shows("pressUpWindow"));
    EXPECT_TRUE(std::ranges::none_of(ears.Listen(), Ears::IsPress)) << "it was heard as it came";
}

TEST_F(BattleHandsTest, AnotherSkillIsLaidOnASlot) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    ASSERT_TRUE(Driver::Hold("skillSlots1", 0.8));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("SkillSelectWindow"); }, 5));
    ASSERT_TRUE(Press("Flame blade"));
    EXPECT_TRUE(
        PlayUntil([] { return Driver::Find("skillSlots1/label")->Get<engine::Text>()->GetText() == "Flame blade"; }, 5))
        << Driver::Describe();
    EXPECT_GT(Driver::Find("skillSlots1/timerImage")->Get<engine::Image>()->fillAmount, 0.8f) << "it isn't ready yet";
}

TEST_F(BattleHandsTest, ATreasureIsLookedAtAndLeftBehind) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    Gather(2);
    Ostravins::ActorGetRewardSocketType fallen;
    fallen.Gold = 70;
    constexpr std::uint32_t spear = 13010002, rune = 60010001, ore = 20010001;
    using enum Ostravins::RewardCategory;
    fallen.ItemNum = 3;
    fallen.ItemCategories = std::vector{std::uint8_t(Weapon), std::uint8_t(SkillRune), std::uint8_t(Material)};
    fallen.ItemIds = std::vector{spear, rune, ore};
    fallen.ItemNums = std::vector<std::uint8_t>{1, 1, 4};
    Battle()->GetRewardEnemyDrop(fallen);
    EXPECT_EQ(Battle()->BattleTreasureManager()->ZellAmount(), 70u);
    ASSERT_TRUE(Press("bagButton"));
    StepSeconds(6);  // the messages go
    Transcript transcript("bag");
    transcript.Note("Bag");
    ASSERT_TRUE(Press("scrollList/0"));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("lockButton")) << "nothing is his before the battle ends";
    ASSERT_TRUE(Press("battleCloseBtn"));
    for (const char* button : {"scrollList/0", "battleCloseBtn", "scrollList/0", "battleDiscardBtn"})
        ASSERT_TRUE(Press(button));
    EXPECT_EQ(Battle()->BattleTreasureManager()->RewardList().size(), 4u);
    constexpr std::pair<const char*, const char*> things[]{
        {"scrollList/1", "Storm spear | Owned: 1 | It whistles before it strikes. Dragons know the sound."},
        {"scrollList/2", "Rune of strength | Owned: 1 | STR +10%"},
        {"scrollList/3", "Iron ore | Owned: 4 | The smith powers up weapons with it."},
    };
    for (const auto& [row, texts] : things) {
        ASSERT_TRUE(Press(row));
        StepSeconds(0.5);
        EXPECT_EQ(TextsOf("HomeItemDetailPopup"), std::string(texts) + " | Close | Leave behind");
        transcript.Note(row);
        ASSERT_TRUE(Press("battleCloseBtn"));
    }
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(Press(things[2].first));
    Battle()->GetRewardEnemyDrop(fallen);  // the fight goes on as he looks
    StepSeconds(0.5);
    EXPECT_THAT(TextsOf("HomeItemDetailPopup"), testing::HasSubstr("Iron ore | Owned: 8")) << "all that he would lose";
}

TEST_F(BattleHandsTest, TheBagShowsWhatEachThingIs) {
    using enum Ostravins::RewardCategory;
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    const struct {
        Ostravins::RewardCategory category;
        std::uint32_t id;
        const char *picture, *words;
    } things[] = {{Weapon, 11010001, "Iron sword", "Every member's first. The smith makes them by the dozen."},
                  {ConsumableItem, 10010001, "Potion", "Heals 300 HP."},
                  {Special, 30010001, "Magic key", "Opens locked treasure."},
                  {Material, 20010001, "Iron ore", "The smith powers up weapons with it."}};
    for (const auto& thing : things) {
        RewardUtil::RewardData reward;
        RewardUtil::GetRewardData(*Battle()->TableContainer(), thing.id, 1, thing.category, 1, false, false, reward);
        Battle()->BattleTreasureManager()->AddTreasure(std::array{reward});
    }
    ASSERT_TRUE(Press("bagButton"));
    for (const auto& thing : things) {
        const std::string cell = "scrollList/" + std::to_string(&thing - things);
        ASSERT_TRUE(Press(cell));
        EXPECT_EQ(PictureOf(cell + "/iconRoot/itemSetIcon/icon"), thing.picture);
        StepSeconds(0.5);
        EXPECT_TRUE(Driver::Shows(thing.words));
        ASSERT_TRUE(Press("battleCloseBtn"));
    }

    constexpr std::uint32_t ore = 20010001, jelly = 20010003;
    const auto gather = [](std::uint32_t id, std::uint32_t amount) {
        Battle()->BattleTreasureManager()->AddTreasure(
            std::array{RewardUtil::RewardData{.Category = Material, .ItemId = id, .Amount = amount}});
    };
    gather(ore, 196), gather(jelly, 5), gather(ore, 1), gather(ore, 10);
    std::vector<std::uint32_t> piles;
    for (const auto& pile : Battle()->BattleTreasureManager()->RewardList())
        if (pile->Category == Material) piles.push_back(pile->Amount);
    EXPECT_THAT(piles, testing::ElementsAre(99, 99, 10, 5)) << "equal things lie side by side";
}

TEST_F(BattleHandsTest, AFullBagIsPutInOrder) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    engine::Input::FeedTouch(0, {300, 600}, engine::TouchPhase::Began);
    StepSeconds(0.1);
    engine::Input::FeedTouch(0, {300, 800}, engine::TouchPhase::Moved);
    StepSeconds(0.5);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Move);
    Gather(Battle()->BattleDefine().TreasureLimit1);
    StepSeconds(0.2);
    EXPECT_FALSE(Driver::Shows("BattleTreasureOrganizeWindow")) << "it holds just so much";
    Gather(1);
    StepSeconds(0.5);
    EXPECT_EQ(Own()->CurState(), ::Player::State::Idle) << "nobody runs on below the window";
    engine::Input::FeedTouch(0, {300, 800}, engine::TouchPhase::Ended);
    for (const char* cell : {"scrollList/0", "scrollList/1", "scrollList/1", "scrollList/0"}) ASSERT_TRUE(Press(cell));
    StepSeconds(0.5);
    Driver::Press("discardBtn");
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Leave the chosen treasure behind?")) << "nothing is chosen";
    const auto chosen = [] {
        return std::ranges::count_if(
            Battle()->BattleTreasureManager()->RewardList(), [](const auto& thing) { return thing->IsSelected; });
    };
    for (const auto& [pressed, left] : {std::pair(16, 15), std::pair(15, 0)}) {  // so many at once
        for (int cell = 0; cell < pressed; ++cell) ASSERT_TRUE(Press("scrollList/" + std::to_string(cell)));
        EXPECT_EQ(chosen(), left);
    }
    const auto count = [] {
        const auto* text = Driver::Find("BattleTreasureOrganizeWindow/bgRect/amountText");
        return text ? text->Get<engine::Text>() : nullptr;
    };
    constexpr const char* last = "scrollList/30";
    EXPECT_FALSE(Driver::Shows(last));
    for (int i = 0; i < 4; ++i) Driver::DragOn("BattleTreasureOrganizeWindow/bgRect", {0, 400}), StepSeconds(0.3);
    EXPECT_TRUE(Driver::Shows(last)) << Driver::Describe();
    for (int i = 0; i < 4; ++i) Driver::DragOn("BattleTreasureOrganizeWindow/bgRect", {0, -400}), StepSeconds(0.3);
    ASSERT_TRUE(count()) << Driver::Describe();
    EXPECT_EQ(count()->GetColor(), engine::Color(1, 0, 0, 1));
    ASSERT_TRUE(Press("scrollList/0"));
    ASSERT_TRUE(Press("discardBtn"));
    ASSERT_TRUE(Press("yesButton"));
    ASSERT_TRUE(count()) << "it closes, and tells as it does";
    EXPECT_EQ(count()->PlainText(), "30");
    EXPECT_EQ(count()->GetColor(), engine::White) << "that is not too much";
    EXPECT_TRUE(PlayUntil([] { return !Battle()->BattleUI()->IsTreasureOrganizeWindowOpen(); }, 5));
    EXPECT_EQ(Battle()->BattleTreasureManager()->RewardList().size(), Battle()->BattleDefine().TreasureLimit1);
    EXPECT_TRUE(Driver::Shows("treasureLimitMark")) << "one more, and it begins anew";
    EXPECT_FALSE(Battle()->BattleTreasureManager()->IsTreasureGettable()) << "so he leaves chests closed";
    ASSERT_TRUE(Press("bagButton"));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("scrollList/29"));
    for (const float way : {400.0f, -400.0f}) {
        for (int i = 0; i < 4; ++i) Driver::DragOn("BattleTreasureWindow/bgRect", {0, way}), StepSeconds(0.3);
        EXPECT_EQ(Driver::Shows("scrollList/29"), way > 0);
    }
    for (const char* button : {"scrollList/0", "battleDiscardBtn"}) ASSERT_TRUE(Press(button));
    StepSeconds(0.5);
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("treasureLimitMark"));
    Ostravins::ActorGetRewardSocketType before;  // what the room tells whoever comes back
    before.ItemNum = 1, before.ItemCategories = std::vector{std::uint8_t(Ostravins::RewardCategory::Recipe)};
    before.ItemIds = std::vector{1u}, before.ItemNums = std::vector<std::uint8_t>{1};
    before.ActorNr = Battle()->MyActorNr(), before.IsBackGround = true;
    RoomSays(*Battle(), before);
    EXPECT_TRUE(Driver::Shows("treasureLimitMark"));
}

/// The fight goes on while he answers, and the question hides how much there is by now.
TEST_F(BattleHandsTest, AFullBagLeavesNoMoreBehindThanWasChosen) {
    constexpr std::uint32_t ore = 20010001, jelly = 20010003;
    const auto gather = [](std::uint32_t id, std::uint32_t amount) {
        Battle()->BattleTreasureManager()->AddTreasure(std::array{
            RewardUtil::RewardData{.Category = Ostravins::RewardCategory::Material, .ItemId = id, .Amount = amount}});
    };
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    gather(ore, 3), gather(jelly, 95);
    Gather(Battle()->BattleDefine().TreasureLimit1);
    StepSeconds(0.5);
    for (const char* key : {"scrollList/0", "scrollList/1", "discardBtn"}) ASSERT_TRUE(Press(key));
    StepSeconds(0.6);
    gather(ore, 5), gather(jelly, 10);  // more than the pile has room for
    ASSERT_TRUE(Press("yesButton"));
    StepSeconds(0.5);
    for (const auto& [id, amount] : {std::pair(ore, 5u), {jelly, 10u}})
        EXPECT_EQ(std::ranges::count_if(Battle()->BattleTreasureManager()->RewardList(),
                                        [&](const auto& pile) { return pile->ItemId == id && pile->Amount == amount; }),
                  1)
            << id;
}

TEST_F(BattleHandsTest, WindowsCloseOneByOneOrAllAtOnce) {
    const auto back = [this] {
        Driver::Back();
        StepSeconds(0.5);
    };
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    const BattleUI& ui = *Battle()->BattleUI();
    ASSERT_TRUE(Press("partyButton"));
    ASSERT_TRUE(Press("recruitBtn"));
    StepSeconds(0.5);
    Transcript transcript("recruit_in_battle");
    transcript.Note("Recruit");
    EXPECT_EQ(transcript.Changes(), "");
    FillBag();  // it opens by itself, below what the player is busy with
    StepSeconds(0.5);
    back();
    EXPECT_FALSE(Driver::Shows("Recruit players"));
    EXPECT_TRUE(ui.IsOpenPartyWindow());
    back();
    EXPECT_FALSE(ui.IsOpenPartyWindow());
    ASSERT_TRUE(Driver::Hold("scrollList/0", 0.8));
    StepSeconds(0.5);
    back();
    EXPECT_FALSE(Driver::Shows("HomeItemDetailPopup"));
    EXPECT_TRUE(ui.IsTreasureOrganizeWindowOpen());
    ASSERT_TRUE(Press("scrollList/0"));
    back();
    EXPECT_FALSE(ui.IsTreasureOrganizeWindowOpen());
    Battle()->BattleTreasureManager()->CheckLimit();
    StepSeconds(0.5);
    EXPECT_TRUE(ui.IsTreasureOrganizeWindowOpen());
    EXPECT_TRUE(std::ranges::none_of(Battle()->BattleTreasureManager()->RewardList(), [](const auto& thing) {
        return thing->IsSelected;
    })) << "he chooses anew";
    back();
    EXPECT_FALSE(ui.IsOpenBattleMenu());

    ASSERT_TRUE(Press("partyButton"));
    ASSERT_TRUE(Press("recruitBtn"));
    Battle()->BattleUI()->SetWinResultMode();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Recruit players")) << "its title would lie over the banner";
}

/// Some frames are so short that the fight makes no step in them.
TEST_F(BattleHandsTest, TheBackKeyIsHeardInEachFrame) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    for (const bool isDown : {true, false}) {
        engine::Input::FeedKey(engine::Key::Back, isDown);
        world.Step(engine::Time::Seconds(1.0 / 240));
    }
    EXPECT_TRUE(Battle()->BattleUI()->IsOpenBattleMenu());
}

}  // namespace
