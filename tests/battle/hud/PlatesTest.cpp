#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/hud/plates/BattleDamageUIManager.h"
#include "battle/hud/plates/BattleFloatingManager.h"
#include "battle/hud/plates/DamageNumbers.h"
#include "battle/hud/plates/HpBar.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/world/StatusEffectValue.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Driver.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/BattleSenses.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/SpriteScriptableObject.h"

namespace {

using engine::Driver, Ostravins::ActorType;
using Attributes = Ostravins::OstravinsDamageParameter;
using Kind = BattleFloating::FloatingType;

class PlatesTest : public WorldTest {
protected:
    PlatesTest() {
        const auto camera = [](const char* name) { return engine::SceneObject::Make(name)->Add<engine::Camera>(); };
        ui = camera("UICamera");
        battle = camera("MainCamera");
        battle->Object()->SetPosition({0, 0, -10});
        idle = Root("idle");
        shown = Root("shown");
        idle->SetActive(false);
        const auto load = [](const char* name) { return engine::Resources::Load<engine::Template>(name); };
        BattleFloatingManager::BattleFloatingSet set{
            .PlayerPrefab = load("UI/Battle/BattleFloatingPlayer"),
            .ZakoPrefab = load("UI/Battle/BattleFloatingZako"),
            .PlayerCount = 2,
            .ZakoCount = 3,
            .BossCount = 2};
        plates.Init(set, idle, shown, ui, battle, {1, 1, 1}, 0, nullptr);
        numbers.Init(idle);
    }
    static engine::SceneObject* Root(const char* name) {
        auto* root = engine::SceneObject::Make(name);
        root->Place();
        root->Stretch();
        return root;
    }
    BattleFloating* Show(const std::string& name, engine::Vec3 at) {
        BattleFloating* plate = plates.AllocObject(Kind::Zako);
        if (!plate) return nullptr;
        auto* actor = engine::SceneObject::Make(name + " himself");
        actor->SetPosition(at);
        plate->SetEnemy(name, 100, 100, 7, OstravinsBattleUtil::EnemyStrengthType::Normal);
        plate->SetTarget(actor, actor, nullptr, 0);
        return plate;
    }
    engine::Ref<engine::Camera> ui, battle;
    engine::Ref<engine::SceneObject> idle, shown;
    BattleFloatingManager plates;
    BattleDamageUIManager numbers;
};

TEST_F(PlatesTest, AreLentAsLongAsThereAreSome) {
    BattleFloating* first = Show("Wolf", {0, 0, 0});
    ASSERT_TRUE(first && Show("Bear", {1, 0, 0}) && Show("Boar", {2, 0, 0}));
    Step();
    EXPECT_TRUE(Driver::Shows("Wolf Lv.7"));
    EXPECT_EQ(Show("Fox", {3, 0, 0}), nullptr);
    EXPECT_EQ(plates.AllocObject(Kind::Boss), nullptr) << "there is no template for them here";
    plates.FreeObject(first);
    Step();
    EXPECT_FALSE(Driver::Shows("Wolf Lv.7"));
    EXPECT_EQ(Show("Fox", {3, 0, 0}), first);
}

TEST_F(PlatesTest, AreAsManyAsTheRoomShows) {
    BattleFloatingManager::BattleFloatingSet set;
    set.SetFromSyncSettings(
        {.PlayerSyncNum = 1,
         .EnemySyncNum = 2,
         .BossSyncNum = 3,
         .BuildingSyncNum = 4,
         .SMonsterSyncNum = 5,
         .GateOstravinSyncNum = 6});
    const auto plate = engine::Resources::Load<engine::Template>("UI/Battle/BattleFloatingPlayer");
    set.PlayerPrefab = set.ZakoPrefab = set.BossPrefab = set.OtherPrefab = set.GOPrefab = plate;
    BattleFloatingManager all;
    all.Init(set, idle, shown, ui, battle, {1, 1, 1}, 0, nullptr);
    for (const auto& [kind, count] : {std::pair(Kind::Player, 1), std::pair(Kind::Zako, 2), std::pair(Kind::Boss, 3),
                                      std::pair(Kind::Other, 4 + 5), std::pair(Kind::GO, 6)}) {
        int lent = 0;
        while (all.AllocObject(kind)) ++lent;
        EXPECT_EQ(lent, count) << static_cast<int>(kind);
    }
}

TEST_F(PlatesTest, StandWhereTheirActorIsSeen) {
    BattleFloating* plate = Show("Wolf", {0, 0, 0});
    const engine::Vec3 middle = plate->Object()->Position();
    EXPECT_NEAR(middle.x, engine::Screen::Width() / 2.0f, 1);
    EXPECT_NEAR(middle.y, engine::Screen::Height() / 2.0f, 1);
    battle->Object()->SetPosition({0, 0, 10});  // the actor is behind it now
    plates.UpdateLogic();
    Step();
    EXPECT_FALSE(Driver::Shows("Wolf Lv.7"));
}

TEST_F(PlatesTest, TellInAFightOnlyWhoIsHurt) {
    BattleFloating* plate = Show("Wolf", {0, 0, 0});
    const auto shown = [&](BattleFloating::Shows what) {
        plate->SetShows(what);
        plates.UpdateLogic();
        Step();
        return std::pair(Driver::Shows("Wolf Lv.7"), Driver::Shows("infoRoot/hpBar"));
    };
    using enum BattleFloating::Shows;
    EXPECT_EQ(shown(All), std::pair(true, true));
    EXPECT_EQ(shown(Wounds), std::pair(false, false));
    plate->UpdateHp(99);
    EXPECT_EQ(shown(Wounds), std::pair(false, true));
    EXPECT_EQ(shown(All), std::pair(true, true));
    const auto colour = [&](OstravinsBattleUtil::EnemyStrengthType strength) {
        plate->SetEnemy("Wolf", 100, 100, 7, strength);
        return Driver::Find("Wolf Lv.7")->Get<engine::Text>()->GetColor();
    };
    using enum OstravinsBattleUtil::EnemyStrengthType;
    EXPECT_NE(colour(Normal), colour(Strong)) << "whom one had better leave alone";
}

TEST_F(PlatesTest, NamesOfPlayersOnOneSpotCanBeRead) {
    auto* start = engine::SceneObject::Make("start");
    for (const char* name : {"Ann", "Ben"}) {
        BattleFloating* plate = plates.AllocObject(Kind::Player);
        plate->SetPlayer(name, 100, 100, engine::White);
        plate->SetTarget(start, start, nullptr, 0);
    }
    plates.UpdateLogic();
    Step();
    engine::Vec3 ann[4], ben[4];  // from the lower left, clockwise
    Driver::Find("Ann")->WorldCorners(ann);
    Driver::Find("Ben")->WorldCorners(ben);
    EXPECT_GE(ann[0].y, ben[1].y);
}

TEST_F(PlatesTest, InACrowdSomeNamesAreLeftOut) {
    BattleFloatingManager crowd;
    crowd.Init(
        {.PlayerPrefab = engine::Resources::Load<engine::Template>("UI/Battle/BattleFloatingPlayer"), .PlayerCount = 8},
        idle, shown, ui, battle, {1, 1, 1}, 0, nullptr);
    auto* start = engine::SceneObject::Make("start");
    for (int i = 0; i < 8; ++i) {
        BattleFloating* plate = crowd.AllocObject(Kind::Player);
        plate->SetPlayer("Player " + std::to_string(i), 100, 100, engine::White);
        plate->SetTarget(start, start, nullptr, 0);
    }
    crowd.UpdateLogic();
    Step();
    int read = 0;
    for (int i = 0; i < 8; ++i) read += Driver::Shows("Player " + std::to_string(i));
    EXPECT_GE(read, 3);
    EXPECT_LT(read, 8);
}

TEST_F(PlatesTest, CarryAMarkerAsLongAsItIsDocked) {
    BattleFloating* plate = Show("Wolf", {0, 0, 0});
    auto* target = engine::SceneObject::Make("target");
    auto* chest = engine::SceneObject::Make("chest");
    chest->SetPosition({0, 1, 0});
    plate->SetTarget(target, target, chest, 0);
    auto* ring = Root("ring");
    plate->AddChildTargetMarker(*ring);
    EXPECT_GT(ring->Position().y, plate->Object()->Position().y);
    target->SetPosition({2, 0, 0});
    const float before = ring->Position().x;
    plates.UpdateLogic();
    EXPECT_GT(ring->Position().x, before);
    plate->RemoveChildTargetMarker(*ring, shown);
    EXPECT_EQ(ring->Parent(), shown);
}

TEST_F(PlatesTest, HpBarShowsTheRestAndWhatWasLost) {
    auto* bar = engine::Build<HpBar>(nullptr, engine::Form::Full);
    bar->Init();
    const auto part = [&](const char* name) { return bar->Object()->Find(name); };
    const float full = part("hpBar")->Size().x;
    const auto band = [&](std::int64_t hp) {
        bar->InitMaxHp(hp, 100, nullptr);
        return part("hpBar")->Get<engine::Image>()->GetColor();
    };
    EXPECT_EQ(band(51), band(100));
    EXPECT_NE(band(50), band(51));
    EXPECT_EQ(band(50), band(21));
    EXPECT_NE(band(20), band(21));
    EXPECT_NE(band(20), band(51));
    StepSeconds(2);
    bar->InitMaxHp(80, 100, nullptr);
    bar->UpdateHp(30, nullptr);
    EXPECT_FLOAT_EQ(part("hpBar")->Size().x, full * 0.3f);
    EXPECT_FLOAT_EQ(part("damageBar")->Size().x, full * 0.8f);
    StepSeconds(0.8);
    EXPECT_FLOAT_EQ(part("damageBar")->Size().x, full * 0.3f);
    EXPECT_FALSE(part("dangerFrame")->IsActive());
    const auto colour = [&] { return part("hpBar")->Get<engine::Image>()->GetColor(); };
    const engine::Color middling = colour();
    bar->SetColor(engine::Grey);
    EXPECT_NE(colour(), middling);
    bar->SetColor(engine::White);
    EXPECT_EQ(colour(), middling) << "who has joined shows how he is";
    bar->UpdateHp(10, nullptr);
    EXPECT_TRUE(part("dangerFrame")->IsActive());
    bar->UpdateHp(0, nullptr);
    EXPECT_FALSE(part("dangerFrame")->IsActive());
    bar->UpdateHp(10, nullptr);
    StepSeconds(0.2);
    bar->UpdateLogic(RoomFrame(1));
    bar->Init();
    EXPECT_EQ(part("hpText")->Get<engine::Text>()->GetColor(), engine::White) << "who has it next is well";

    StAilmentController ailments;
    StAilmentData& curse = *ailments.GetStAilmentData(4);
    curse.Activate();
    curse.EndFrame = RoomFrame(900);
    bar->UpdateHp(50, &ailments);
    bar->UpdateLogic(RoomFrame(900));
    EXPECT_TRUE(part("curseBarImage")->IsActive());
    EXPECT_FLOAT_EQ(part("curseBarImage")->Size().x, full * 0.5f) << "it leaves in sight how much is lost";
    bar->UpdateLogic(RoomFrame(901));
    EXPECT_FALSE(part("curseBarImage")->IsActive());
    bar->InitMaxHp(5, 0, nullptr);  // a room that knows no maximum
    EXPECT_EQ(part("hpBar")->Size().x, 0);
}

TEST_F(PlatesTest, BuffsOfMealsHaveIconsOfTheirOwn) {
    using Ostravins::Master::BuffIconMasterData;
    MasterTables master;
    master.Set<BuffIconMasterData>(Ostravins::TableDefines::BuffIconMasterDataNameCrc32, R"([
        { "Type": 1, "Skill": ["buff_up", "buff_down"], "Cocking": ["meal_up", "meal_down"], "orderId": 1 }])");
    const StatusEffectUi::Tables tables{.buffs = master.Sheets()->GetAccessor<BuffIconMasterData>(
                                            Ostravins::TableDefines::BuffIconMasterDataNameCrc32)};
    auto* strip = engine::Build<StatusEffectUi>();
    strip->Init();
    strip->SetSpriteData(
        std::make_shared<SpriteScriptableObject>("icons", R"({ "sprites": ["buff_down", "meal_up"] })"));
    BuffController_BuffData stronger, weaker;
    stronger.TargetType = weaker.TargetType = 1;
    stronger.Percent = 5;
    weaker.Value = -10;
    EXPECT_TRUE(strip->SetBuff(stronger, tables, false));
    EXPECT_FALSE(strip->SetBuff(weaker, tables, false));
    EXPECT_FALSE(strip->SetBuff(stronger, tables, true));
    EXPECT_TRUE(strip->SetBuff(weaker, tables, true));
}

TEST_F(PlatesTest, DamageIsDrawnInDigits) {
    struct {
        int damage, type;
        ActorType by;
        bool isPoison;
        const char* told;  // with its colour
        float scale;
    } const cases[] = {
        {123456, Attributes::CriticalAttribute, ActorType::Player, false, "weak 99999 Critical!", 1.15f},
        {40, 0, ActorType::Enemy, false, "hit 40", 1},
        {41, Attributes::CriticalAttribute | Attributes::WeakAttribute, ActorType::Enemy, false, "hit 41 Critical!",
         1.15f},
        {42, Attributes::CriticalAttribute | Attributes::KillerAttribute, ActorType::Player, false, "weak 42 Critical!",
         1.15f},
        {43, Attributes::KillerAttribute, ActorType::Building, false, "weak 43 Weak point!", 1},
        {44, Attributes::GuardAttribute, ActorType::SummonMonster, false, "hurt 44 Guard", 0.85f},
        {45, Attributes::GuardAttribute | Attributes::WeakAttribute, ActorType::Enemy, false, "hit 45 Weak point!",
         1.15f},
        {7, 0, ActorType::Player, true, "poison 7", 1},
        {9, Attributes::WeakAttribute, ActorType::Player, true, "weak 9 Weak point!", 1},
        {0, Attributes::ResistAttribute, ActorType::Player, false, "Resist", 0.85f},
        {12, Attributes::ResistAttribute, ActorType::Player, false, "hurt 12 Resist", 0.85f},
        {0, Attributes::MissAttribute | Attributes::HealAttribute, ActorType::Player, false, "Miss", 1},
        {55, Attributes::HealAttribute, ActorType::Player, false, "heal 55", 1},
    };
    BattleFloating* plate = Show("Wolf", {0, 0, 0});
    NumberReader reader;
    reader.Find();
    for (const auto& test : cases) {
        numbers.ViewDamage(*plate, test.damage, {0, 0, 0}, test.type, test.by, test.isPoison);
        StepSeconds(0.15);
        const auto read = reader.Read();
        ASSERT_EQ(read.size(), 1u) << test.told;
        EXPECT_EQ(read[0].text, test.told);
        EXPECT_FLOAT_EQ(plate->Object()->GetInChildren<DamageNumbers>()->Object()->LocalScale().x, test.scale)
            << test.told;
        for (int i = 0; i < 60; ++i) {
            numbers.UpdateLogic();
            Step();
        }
        EXPECT_FALSE(plate->Object()->GetInChildren<DamageNumbers>()) << "it goes back when it is over";
    }
    for (int i = 0; i < 33; ++i) numbers.ViewDamage(*plate, 1, {0, 0, 0}, 0, ActorType::Player, false);
    EXPECT_EQ(plate->Object()->AllInChildren<DamageNumbers>().size(), 32u);
}

TEST_F(PlatesTest, NumbersOfOneSpotStandBesideEachOther) {
    BattleFloating* plate = Show("Wolf", {0, 0, 0});
    for (int i = 0; i < 6; ++i) numbers.ViewDamage(*plate, 88, {0, 0, 0}, 0, ActorType::Player, false);
    const auto all = plate->Object()->AllInChildren<DamageNumbers>();
    for (const auto* one : all)
        for (const auto* other : all) {
            const engine::Vec3 way = glm::abs(one->Object()->LocalPosition() - other->Object()->LocalPosition());
            const engine::Rect box = one->BoxOf(88, 0);
            EXPECT_TRUE(one == other || way.x >= box.width || way.y >= box.height) << way.x << " " << way.y;
        }
}

TEST_F(PlatesTest, NumbersStayWhereTheyBeganAndPlatesMakeWayForThem) {
    BattleFloating *wolf = Show("Wolf", {0, 0, 0}), *other = Show("Slime", {3, 0, 0});
    plates.UpdateLogic();
    numbers.ViewDamage(*wolf, 88, {0, 0, 0}, 0, ActorType::Player, false);
    const auto& number = *wolf->Object()->GetInChildren<DamageNumbers>()->Object();
    const engine::Vec3 began = number.Position();
    const auto alphaOf = [](const BattleFloating* plate) {
        return plate->Object()->GetInChildren<engine::CanvasGroup>()->alpha;
    };
    Driver::Find("Wolf himself", false)->SetPosition({-3, 0, 0});
    constexpr engine::Rect overTheOther{40, -1000, 2000, 2000};
    for (int i = 0; i < 10; ++i) {
        plates.UpdateLogic({}, std::array{overTheOther});
        numbers.UpdateLogic();
    }
    EXPECT_LT(engine::Distance(number.Position(), began), 0.01f);
    EXPECT_LT(alphaOf(other), 0.4f);
    EXPECT_EQ(alphaOf(wolf), 1);
    wolf->UpdateHp(0);
    for (int i = 0; i < 20; ++i) plates.UpdateLogic();
    EXPECT_LT(alphaOf(wolf), 0.05f) << "he is beaten";
    EXPECT_GT(alphaOf(other), 0.9f);
}

}  // namespace
