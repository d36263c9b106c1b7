#include "app/AppDelegator.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleGuideArrow.h"
#include "battle/hud/messages/BattleTimerUI.h"
#include "battle/hud/messages/InstanceWindowData.h"
#include "battle/hud/minimap/Minimap.h"
#include "battle/hud/missions/BattleMissionUI.h"
#include "battle/hud/plates/BattleUIPlayer.h"
#include "battle/players/LevelUpParam.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Camera.h"
#include "engine/Paint.h"
#include "engine/Shown.h"
#include "engine/Strings.h"
#include "engine/TemplateData.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameSound.h"
#include "home/town/SceneHome.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"
#include "social/ChatManager.h"
#include "story/daily/DailyMissionManager.h"
#include "tests/support/Chance.h"
#include "tests/support/Course.h"
#include "tests/support/PlayTest.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::BattleType;

/// What a mark on the map has most of in its middle.
std::string ColourOf(MinimapPointer& mark) {
    constexpr int size = 24;
    engine::Bitmap picture(size, size);
    engine::MemorySheet sheet(picture.pixels.data(), size, size, size);
    const engine::Paint::Target target(sheet, {0, 0, size, size});
    engine::PictureArea area({0, 0, size, size});
    mark.OnPicture(area);
    const engine::Pixel pixel = picture.pixels[size * size / 2 + size / 2];
    const std::pair<std::uint32_t, const char*> parts[]{
        {pixel >> 16 & 255, "red, "}, {pixel >> 8 & 255, "green, "}, {pixel & 255, "blue, "}};
    return std::ranges::max_element(parts)->second;
}

struct Hourglass : BattleTimerUI {};
REGISTER_COMPONENT(Hourglass)

/// The battle's interface in front of the town, on a hub that has no battle.
class HudTest : public PlayTest {
protected:
    void Open(BattleType type) {
        Start();
        ASSERT_TRUE(PlayTo("Home"));
        world.Find<SceneHome>()->Object()->SetActive(false);  // its notices would hear the back key
        BattleDataContainer::battleType = type;
        hub = engine::MakeOwn<BattleSceneManager>();
        hub->SetTableContainer(AppDelegator::Instance()->TableContainer());
        Ostravins::OstravinsBattleDefine define;
        define.ContinueFlowLimitTime = {20, 20, 20, 20};
        hub->SetBattleDefine(std::move(define));
        hub->SetPartyLifeMax(3);
        ui = engine::Build<BattleUI>(CommonUI::Instance()->GetFixedUiRoot(), engine::Form::Full);
        hub->SetBattleUI(ui);
        ui->Init(*hub, 4, {}, Note("retire"), nullptr, Note("target"), Note("home"));
        camera = engine::SceneObject::Make("camera");
        ui->SetMainCamera(camera->Add<engine::Camera>());
        Ostravins::WebApi::Container::Gem gems;
        gems.gemF = 3000;
        Ostravins::Database::ClientDatabase::MyAccount()->SetGem(gems);
        // Once in each frame, as a battle's step does.
        engine::Play(engine::Tween(ui, 1e6, engine::Bind(&owner, [this](float) { ui->UpdateLogic(*hub); })));
        StepSeconds(0.5);
    }
    ~HudTest() override {
        BattleDataContainer::Reset();
        BattleDataContainer::BattleSyncSettings = {};
    }
    void Press(const char* text) {
        EXPECT_TRUE(Driver::Press(text)) << text << "\n" << Driver::Describe();
        StepSeconds(0.5);
    }
    engine::Action Note(std::string what) {
        return engine::Bind(&owner, [this, what = std::move(what)] { said.push_back(what); });
    }
    void ShowAnn() {
        auto* body = engine::SceneObject::Make("body");
        ui->SetMyPlayer(body, body, 1, 1, 1, 3, 0, "Ann", 80, 100, 1);
    }
    void AskForAnotherLife() {
        ui->QuestContinueFlow(300, Note("continue"), Note("give up"), Note("cancel"), false);
        StepSeconds(0.5);
    }
    std::vector<std::string> Take() { return std::exchange(said, {}); }
    struct Owner : engine::Referable {
    } owner;
    std::vector<std::string> said;
    engine::Own<BattleSceneManager> hub;
    BattleUI* ui = nullptr;
    engine::SceneObject* camera = nullptr;
};

TEST_F(HudTest, AnotherLifeIsBoughtInTwoSteps) {
    Open(BattleType::Quest);
    AskForAnotherLife();
    EXPECT_TRUE(Driver::Shows("Continue for 300 crystals?")) << Driver::Describe();
    EXPECT_TRUE(Driver::Shows("3000 → 2700"));
    EXPECT_TRUE(Driver::Shows("20 s left"));
    StepSeconds(5);
    EXPECT_TRUE(Driver::Shows("15 s left"));

    // Nothing that opens over it takes the question away, nor gives more time.
    ui->OpenOneButtonWindow("Somebody has left.", "Close", nullptr, "", true);
    StepSeconds(2);
    EXPECT_FALSE(Driver::Shows("Continue for 300 crystals?"));
    Press("Close");
    EXPECT_TRUE(Driver::Shows("Continue for 300 crystals?"));
    EXPECT_TRUE(Driver::Shows("12 s left"));

    Press("noButton");
    EXPECT_TRUE(Driver::Shows("Give up?"));
    Press("noButton");
    EXPECT_EQ(Take(), std::vector<std::string>{"cancel"});
    AskForAnotherLife();
    Press("yesButton");
    EXPECT_TRUE(Driver::Shows("Really continue?"));
    Press("noButton");
    EXPECT_TRUE(Driver::Shows("Continue for 300 crystals?"));
    Press("yesButton");
    Press("yesButton");
    EXPECT_EQ(Take(), std::vector<std::string>{"continue"});
    EXPECT_FALSE(Driver::Shows("CommonWindow"));

    AskForAnotherLife();
    Press("yesButton");
    StepSeconds(21);
    EXPECT_EQ(Take(), std::vector<std::string>{"give up"});
    EXPECT_FALSE(Driver::Shows("CommonWindow"));

    for (const auto& [cost, asked] : {std::pair(3000, "3000 → 0"), std::pair(3001, "OK")}) {  // in a world
        ui->WorldReviveFlow(static_cast<std::uint32_t>(cost), nullptr, nullptr, nullptr, false);
        StepSeconds(0.5);
        EXPECT_TRUE(Driver::Shows(asked)) << cost << Driver::Describe();
        ui->CloseCommonWindow();
        StepSeconds(0.5);
    }
}

TEST_F(HudTest, WhoeverAskedIsAnsweredWhenHisWindowIsTakenAway) {
    using Told = std::vector<std::string>;
    Open(BattleType::Quest);
    ui->OpenOneButtonWindow("The party is full.", "OK", Note("read"), "", true);
    ui->OpenTwoButtonWindow("Use a key?", "Yes", "No", Note("yes"), Note("no"), "", false);
    EXPECT_EQ(Take(), Told{"read"});
    ui->CloseCommonWindow();
    EXPECT_EQ(Take(), Told{"no"});

    ui->OpenTwoButtonWindow("Use a key?", "Yes", "No", Note("yes"), Note("no"), "", false);
    AskForAnotherLife();
    EXPECT_EQ(Take(), Told{"no"}) << "that comes first now";
    ui->CloseCommonWindow();

    // What only lies over the question about another life doesn't touch it.
    AskForAnotherLife();
    ui->OpenPartyInviteWindow("Ann", Note("invited"));
    StepSeconds(0.5);
    Press("OK");
    EXPECT_EQ(Take(), Told{"invited"});
    ui->CloseCommonWindow();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("CommonWindow")) << "there were two of them";
    EXPECT_EQ(Take(), Told{});
    AskForAnotherLife();
    ui->OpenPartyInviteWindow("Ann", Note("invited"));
    ui->CloseCommonWindow();  // somebody else has paid for it
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("CommonWindow"));
    EXPECT_EQ(Take(), Told{"invited"});

    // One question can lead to the next.
    ui->OpenPartyInviteWindow("Ann", engine::Bind(&owner, [this] { ui->OpenLeavePartyConfirmWindow(Note("left")); }));
    StepSeconds(0.5);
    Press("OK");
    Press("yesButton");
    EXPECT_EQ(Take(), Told{"left"});
}

TEST_F(HudTest, BannersTellTheStartAndTheEnd) {
    Open(BattleType::Quest);
    ShowAnn();
    const auto isThere = [] {
        return std::array{Driver::Shows("menuButton"), Driver::Shows("Ann"), Driver::Shows("Heavy slash")};
    };
    EXPECT_EQ(isThere(), (std::array{false, false, false})) << "all comes in when it begins";
    ui->ShowStartBattle(true, Note("started"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Start!")) << Driver::Describe();
    StepSeconds(4);
    EXPECT_EQ(Take(), std::vector<std::string>{"started"});
    EXPECT_EQ(isThere(), (std::array{true, true, true}));
    engine::Vec3 corners[4];
    Driver::Find("Ann")->Parent()->WorldCorners(corners);
    EXPECT_GT(corners[0].x, 1) << "not at the very edge";
    ui->SetClearResult(Note("cleared"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Quest clear!")) << Driver::Describe();
    StepSeconds(4);
    EXPECT_EQ(Take(), std::vector<std::string>{"cleared"});
    ui->OpenSingleTarget(0, "", "Cure", "");
    ui->RegisterCommonMessages(std::array<std::string, 1>{"Ben has left."}, false);
    ui->StartLevelUpSequence(1, {}, nullptr);
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Ben has left.") && Driver::Shows("levelUp/levelUpAnimRoot"));
    ui->SetWinResultMode();
    ui->OnBattleFinish();
    InstanceWindowData late;
    late.SetNormalTwoBtn("Come along?", "Yes", nullptr, "No", nullptr);
    ui->RegisterInstanceWindow(late);
    StepSeconds(1);
    for (const char* gone : {"Ben has left.", "levelUp/levelUpAnimRoot", "Come along?", "Cure"})
        EXPECT_FALSE(Driver::Shows(gone)) << gone;
    EXPECT_EQ(TextsOf("playersInfoRoot"), "Ann") << "with whom one talks";
    for (const char* part : {"expSlider", "hpBar", "playerIndexIcon"}) EXPECT_FALSE(Driver::Shows(part)) << part;
    EXPECT_TRUE(Driver::Shows("Say something"));
    for (const char* gone : {"menuButton", "smallMapImage", "paletteUIRoot"}) EXPECT_FALSE(Driver::Shows(gone));
    ui->OpenPartyInviteWindow("Ben", Note("invited"));
    ui->OpenNoButtonWindow("Wait.", "Party", false);
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Wait."));
    ui->LeaveWindows();
    Step();
    EXPECT_FALSE(Driver::Shows("CommonWindow")) << "nobody could close them any more";
    EXPECT_EQ(Take(), std::vector<std::string>{}) << "who asked has gone with the battle";
}

TEST_F(HudTest, EachWarningOfTheTimeHasItsPicture) {
    engine::AddTemplateData(R"({"Hourglass": {"warningSprites": {"sprites": ["hurry", "run", "too late"]}}})", "here");
    Start();
    auto* timer = engine::Build<Hourglass>(CommonUI::Instance()->GetFixedUiRoot(), engine::Form::Full);
    timer->StartTimer();
    for (const auto& [seconds, picture] : {std::pair(299, "hurry"), {181, "hurry"}, {179, "run"}, {61, "run"}}) {
        timer->SetTimer(AppDelegator::Instance()->ServerTime() + seconds * engine::TicksPerSecond);
        timer->UpdateTime();
        EXPECT_EQ(PictureOf("warningSprites"), picture) << seconds;
    }
    timer->Hide();
    timer->SetTimer(AppDelegator::Instance()->ServerTime() + 9 * engine::TicksPerSecond);
    timer->UpdateTime();
    EXPECT_FALSE(Driver::Find("countdownModeRoot", false)->IsActiveSelf()) << "the fight was over before";
}

TEST_F(HudTest, AllComesStaysAndGoesInItsTime) {
    constexpr std::uint32_t potion = 10010001, slash = 1001, warrior = 110100;
    using Ostravins::ActorType;
    BattleDataContainer::BattleSyncSettings = {.SMonsterSyncNum = 1};
    Open(BattleType::Quest);
    auto* wolf = engine::SceneObject::Make("wolf");
    wolf->SetPosition({0, 0, 10});
    ui->SetMyPlayer(wolf, wolf, 1, 1, warrior, 3, 0, "Ann", 80, 100, 1);
    const auto hurt = [&](std::int64_t hp) { return [&, hp] { ui->UpdateHp(ActorType::Player, 1, hp, 0, nullptr); }; };
    const auto setTimer = [&](int seconds) {
        return [&, seconds] {
            ui->SetTimer(AppDelegator::Instance()->ServerTime() + seconds * engine::TicksPerSecond);
            ui->StartTimer();
        };
    };
    const auto hit = [&](int kind, int damage) {
        return [&, kind, damage] {
            ui->ViewDamage(ActorType::SummonMonster, 5, kind, damage, {0, 0, 10}, ActorType::Player, false);
        };
    };
    BattleLevelUp_LevelUpParam gains;
    gains.MainParams = {30, 1, 2, 3, 4, 5, 0, 0};
    gains.SkillPoint = 1, gains.LastLv = 3, gains.CurLv = 4, gains.LastBp = 100, gains.CurBp = 130;
    const std::array<std::string, 2> news{"Ben has left.", "Cid has come."};
    const struct {
        const char* title;
        std::function<void()> happens;
        double seconds = 3;
    } scenes[] = {
        {"The battle begins", [&] { ui->ShowStartBattle(true, nullptr); }},
        {"Ann is hurt", hurt(30)},
        {"She is in danger", hurt(5), 1},
        {"She is well", hurt(100), 1},
        {"She gains experience", [&] { ui->AddControllPlayerJobExp(500); }},
        {"She reaches a level", [&] { ui->StartLevelUpSequence(1, gains, nullptr); }, 8},
        {"Others see it", [&] { ui->StartLevelUpPortraitSequence(1, 4); }, 5},
        {"She can learn no more", [&] { ui->StartLevelUpPortraitSequence(1, 20); }},
        {"She drinks a potion", [&] { ui->StartItemCutin(1, potion); }},
        {"She strikes", [&] { ui->StartSkillCutin(1, 0, slash, 2); }},
        {"A notice", [&] { ui->RegisterInstanceMessage("One", nullptr); }},
        {"News", [&] { ui->RegisterCommonMessages(news, true); }, 8},
        {"A life is lost", [&] { ui->OnDecreasePartyLife(2); }},
        {"All come back", [&] { ui->ResetPartyLife(); }},
        {"Five minutes are left", setTimer(301), 5},
        {"Three", setTimer(181), 5},
        {"One", setTimer(62), 4},
        {"None", setTimer(1), 3},
        {"A wolf", [&] { ui->SetActorHud(ActorType::SummonMonster, wolf, wolf, 5, 70, 70); }, 1},
        {"It is hit", hit(0, 12)},
        {"It is healed", hit(Ostravins::OstravinsDamageParameter::HealAttribute, 12)},
        {"The menu", [&] { ui->OpenBattleMenu(); }, 1},
        {"It closes", [] { Driver::Press("BattleMenuQuest/bgRect/closeBtn"); }, 1},
        {"The quest is won", [&] { ui->SetClearResult(nullptr); }, 4},
        {"The party talks", [&] { ui->SetWinResultMode(), ui->SetActiveTapToNext(false); }},
        {"Another one is lost", [&] { ui->SetGameOverResult(nullptr); }},
    };
    Course course(*ui->Object());
    Transcript transcript("hud", "courses");
    for (const auto& scene : scenes) {
        scene.happens();
        StepSeconds(scene.seconds);
        transcript.Write(scene.title, course.Tell());
    }
    EXPECT_EQ(transcript.Changes(), "");
}

/// In percents of the screen, as each stands or walks.
TEST_F(HudTest, WhatHangsOverPeopleGoesWithThem) {
    using Ostravins::ActorType;
    BattleDataContainer::BattleSyncSettings = {.PlayerSyncNum = 1, .BuildingSyncNum = 2, .SMonsterSyncNum = 1};
    Open(BattleType::Quest);
    const auto stand = [](const char* name, engine::Vec3 at) {
        auto* body = engine::SceneObject::Make(name);
        body->SetPosition(at);
        engine::SceneObject::Make("head", body)->SetLocalPosition({0, 2, 0});
        return body;
    };
    engine::SceneObject *ben = stand("Ben", {-3, 0, 12}), *wolf = stand("wolf", {2, 0, 12}),
                        *tower = stand("tower", {0, 0, 20}), *barrel = stand("barrel", {3, 0, 20});
    ui->SetWorldNonPartyPlayer(ben, ben->Child(0), 2, 1, 110100, 0, "Ben", 50, 100, engine::White);
    ui->SetSummonMonster(wolf, wolf->Child(0), 5, 70, 100);
    ui->SetBuilding(tower, tower->Child(0), false, 6, 30, 100, ActorType::Player, 1);
    ui->SetGimmick(barrel, barrel->Child(0), 7, 60, 100, 1);
    camera->SetPosition({0, 3, 0});
    const auto isOverPeople = [](const engine::Shown& item) {
        return item.Bounds().width > 0 && item.object->Path().find("/activeFloatingObjectRoot/") != std::string::npos;
    };
    Places places;
    Transcript transcript("hud_over_people", "places");
    const auto note = [&](const std::string& title) {
        Step(3);
        transcript.Write(title, places.Look(isOverPeople));
    };
    note("All stand");
    SetChance(1);
    ui->ViewDamage(ActorType::SummonMonster, 5, 0, 120, wolf->Child(0)->Position(), ActorType::Enemy, false);
    StepSeconds(0.2);
    note("The wolf is hit");
    ben->SetPosition({-3, 0, 24});
    wolf->SetPosition({2, 0, 8});
    note("Ben goes away, the wolf comes near");
    camera->SetRotation(engine::FromEuler({0, 15, 0}));
    note("One looks to the right");
    camera->SetRotation(engine::FromEuler({0, 180, 0}));
    note("One turns round");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(HudTest, WhatAMemberDoesIsReadInTurn) {
    constexpr std::uint32_t potion = 10010001, slash = 1001;
    Open(BattleType::Quest);
    ui->ShowStartBattle(false, nullptr);
    ShowAnn();
    const auto read = [this](double seconds) {
        StepSeconds(seconds);
        std::string words = TextsOf("activityWindow");
        for (const char* pane : {"Pane0", "Pane1", "Pane2"})
            if (Driver::Shows(std::string("activityWindow") + pane)) words += std::string(" in ") + pane;
        return words;
    };
    ui->StartItemCutin(1, potion);
    ui->StartSkillCutin(1, 1, slash, 2);
    ui->StartSkillCutin(7, 0, slash, 0);  // of somebody who has no panel
    EXPECT_EQ(read(0.8), "Potion in Pane0");
    EXPECT_EQ(read(1), "Heavy slash for Ann in Pane2");
    const auto* words = Driver::Find("activityWindowText")->Get<engine::Text>();
    EXPECT_GE(words->Object()->Size().x, words->PreferredWidth()) << "all of it";
    EXPECT_EQ(read(1), "it doesn't show");
}

TEST_F(HudTest, TheBackKeyClosesOneThingAtATime) {
    Open(BattleType::Quest);
    ui->ShowStartBattle(true, nullptr);
    StepSeconds(4);
    const auto back = [&] {
        Driver::Back();
        StepSeconds(0.7);
    };
    back();
    EXPECT_TRUE(ui->IsOpenBattleMenu());
    ui->RetireQuestBattle();
    StepSeconds(0.5);
    back();
    EXPECT_FALSE(Driver::Shows("Give up this quest?"));
    EXPECT_TRUE(ui->IsOpenBattleMenu());
    back();
    EXPECT_FALSE(ui->IsOpenBattleMenu());
    ui->RetireQuestBattle();
    StepSeconds(0.5);
    Press("yesButton");
    EXPECT_EQ(Take(), std::vector<std::string>{"retire"});
}

TEST_F(HudTest, AQuestionTellsWhatItIsAbout) {
    Open(BattleType::Quest);
    const std::string ann = "<b>Ann</b>";  // tags in a name stay out of the text
    const struct {
        std::function<void()> open;
        const char *texts, *answer;
    } questions[] = {
        {[&] { ui->OpenLeavePartyConfirmWindow(Note("leave")); }, "Leave party | Leave the party? | No | Yes", "leave"},
        {[&] { ui->OpenWorldBackWindow(Note("go"), Note("stay")); }, "To town | Go back to town? | No | Go back", "go"},
        {[&] { ui->OpenPartyInviteWindow(ann, Note("read")); }, "Invite to party | You invited Ann. | OK", "read"},
        {[&] { ui->OpenPartyInviteTargetNotExistWindow(ann, Note("read")); },
         "Invitation | Ann is no longer here. | OK", "read"},
        {[&] { ui->RetireQuestBattle(); }, "Retire | Give up this quest? | No | Retire", "retire"}};
    for (const auto& question : questions) {
        question.open();
        StepSeconds(0.5);
        EXPECT_EQ(TextsOf("CommonWindow"), question.texts);
        if (!Driver::Press("yesButton")) Press("OK");
        StepSeconds(0.5);
        EXPECT_EQ(Take(), std::vector<std::string>{question.answer});
        EXPECT_FALSE(Driver::Shows("CommonWindow"));
    }
    ui->OpenNoButtonWindow("Wait.", "Party", true);
    StepSeconds(0.5);
    EXPECT_EQ(TextsOf("CommonWindow"), "Party | Wait.");
    ui->OpenPartyInviteWindow("Ann", Note("read"));
    StepSeconds(0.5);
    Press("OK");
    ui->CloseCommonWindow();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Wait.")) << "though a notice lay over it";
}

TEST_F(HudTest, PanelsStandInTheOrderOfTheParty) {
    Open(BattleType::Quest);
    ui->ShowStartBattle(false, nullptr);
    ui->SetMapData(nullptr, Tavro::NameId("Minimap1"), {0, 0, 0}, 1, 0);
    ASSERT_TRUE(world.StepUntil([&] { return ui->MinimapLoadComlete(); }, 60));
    auto* body = engine::SceneObject::Make("body");
    const auto join = [&](std::uint32_t id, const char* name, int place) {
        ui->SetPlayer(body, body, id, 1, 1, 0, name, 50, 100, false, 7, engine::White, place);
    };
    /// Their texts, from the top, each behind its number.
    const auto panels = [&] {
        StepSeconds(0.3);
        std::map<float, std::string> byHeight;
        for (const BattleUIPlayer* panel : ui->Object()->AllInChildren<BattleUIPlayer>())
            byHeight[-panel->Object()->Position().y] =
                panel->Object()->Find("playerIndexIcon")->Get<engine::Image>()->GetSprite()->Name() + ": " +
                TextsOf(*panel->Object());
        std::string texts;
        for (const auto& [height, text] : byHeight) texts += text + "\n";
        return texts;
    };
    /// Of their marks on the map, from the last who came.
    const auto colours = [] {
        std::string all;
        for (MinimapPointer* mark : Driver::Find("mapTypeRoots5", false)->AllInChildren<MinimapPointer>())
            all += ColourOf(*mark);
        return all;
    };
    join(3, "Cid", 3);
    join(2, "Ben", 1);
    ui->SetMyPlayer(body, body, 1, 1, 1, 3, 0, "Ann", 80, 100, 2);
    EXPECT_EQ(panels(), "2: Lv.3 | Ann | HP | 80\n1: Lv.7 | Ben | HP | 50\n3: Lv.7 | Cid | HP | 50\n");
    EXPECT_EQ(colours(), "red, red, blue, blue, green, green, ");
    const auto top = [](const char* name) { return Driver::Find(name)->Parent()->LocalPosition().y; };
    const float height = Driver::Find("Ann")->Parent()->Size().y;
    const auto paint = [](const char* name) {
        std::map<std::string, engine::Color> all;
        for (const auto* part : Driver::Find(name)->Parent()->AllInChildren<engine::Graphic>())
            all[part->Object()->Name()] = part->GetColor();
        return all;
    };
    const auto fresh = paint("Cid"), ben = paint("Ben");
    EXPECT_EQ(top("Ann"), 0);
    EXPECT_LT(top("Ben"), -height) << "his own stands apart";
    EXPECT_EQ(top("Cid"), top("Ben") - height);
    ui->UpdatePlayerJoin(3, false);
    ui->UpdateHp(Ostravins::ActorType::Player, 2, 30, 0, nullptr);
    ui->StartLevelUpPortraitSequence(2, 8);
    EXPECT_EQ(
        panels(),
        "2: Lv.3 | Ann | HP | 80\n1: Lv.8 | Ben | HP | 30 | Level up!\n3: Lv.7 | Cid | HP | 50 | Getting ready\n");
    for (int time = 0; time < 3; ++time) ui->StartItemCutin(2, 10010001);
    StAilmentController ailments;
    ailments.GetStAilmentData(Ostravins::Master::StAilmentType::Curse)->Activate();
    ailments.GetStAilmentData(Ostravins::Master::StAilmentType::Curse)->EndFrame = RoomFrame(90000);
    ui->UpdateHp(Ostravins::ActorType::Player, 2, 30, 0, &ailments);
    EXPECT_TRUE(Driver::Shows("curseBarImage"));
    ui->UpdatePlayerJoin(2, false);
    ui->RemoveActorUI(Ostravins::ActorType::Player, 2);
    join(4, "Dan", 1);
    EXPECT_EQ(panels(), "2: Lv.3 | Ann | HP | 80\n1: Lv.7 | Dan | HP | 50\n3: Lv.7 | Cid | HP | 50 | Getting ready\n");
    EXPECT_EQ(paint("Dan"), ben) << "who has come is as he is";
    EXPECT_FALSE(Driver::Shows("curseBarImage"));
    ui->StartItemCutin(4, 10010001);
    StepSeconds(1.5);
    EXPECT_EQ(TextsOf("activityWindow"), "it doesn't show") << "what Ben had still to tell is gone with him";
    std::string pale;
    for (const auto& [part, colour] : paint("Cid"))
        if (fresh.contains(part) && colour != fresh.at(part)) pale += part + " ";
    EXPECT_EQ(pale, "damageBar hpBar hpText jobIcon ");
    ui->UpdatePlayerJoin(3, true);
    EXPECT_EQ(paint("Cid"), fresh);
    ui->OpenSingleTarget(0, "", "Cure", "Of all ills.");
    const std::string whom = TextsOf("selectPlayerTarget");
    EXPECT_TRUE(whom.starts_with("Cure | Of all ills. | Ann | ")) << "himself first";
    EXPECT_TRUE(whom.find("Dan") != whom.npos && whom.find("Ben") == whom.npos) << whom;
    ui->CloseSingleTarget();
    const float second = top("Dan");
    ui->RemoveActorUI(Ostravins::ActorType::Player, 4);
    EXPECT_EQ(panels(), "2: Lv.3 | Ann | HP | 80\n3: Lv.7 | Cid | HP | 50\n");
    EXPECT_EQ(top("Cid"), second) << "he closes up";
    for (const std::uint32_t id : {3, 1}) ui->RemoveActorUI(Ostravins::ActorType::Player, id);
    EXPECT_EQ(panels(), "");
}

TEST_F(HudTest, ALevelTellsWhatItHasBroughtOneAfterTheOther) {
    Open(BattleType::Quest);
    BattleLevelUp_LevelUpParam gains;
    gains.MainParams = {30, 1, 2, 3, 4, 5, 0, 0};
    gains.LearningSkillTypes = {1, 2}, gains.LearningSkillIDs = {1004, 5001};
    gains.OpendJobIds = {120100}, gains.OpenedAccSlotIds = {1}, gains.IsOpenSubEquipment = true;
    gains.SkillPoint = 2, gains.LastBp = 100, gains.CurBp = 130;
    ui->StartLevelUpSequence(1, gains, Note("told"));
    std::vector<std::string> news;
    std::string gained;
    for (int i = 0; i < 70; ++i) {
        StepSeconds(0.2);
        gained += TextsOf("levelUp");
        for (std::string& text : engine::Split(TextsOf("instanceMsgController"), '|'))
            if (text = engine::Trim(text); std::ranges::find(news, text) == news.end()) news.push_back(text);
    }
    for (const char* part : {"Power 130 (+30)", "HP | (+30)", "Strength | (+1)", "Defence | (+2)",
                             "Intelligence | (+3)", "Mind | (+4)", "Technique | (+5)", "Skill points | (+2)"})
        EXPECT_NE(gained.find(part), gained.npos) << part;
    EXPECT_EQ(Take(), std::vector<std::string>{"told"});
    std::erase(news, "");
    EXPECT_EQ(news, (std::vector<std::string>{
                        "New skill: Flame blade", "The temple teaches you Strong arm", "New job: Knight",
                        "Accessory slot 2 is open. / Fill it in “My room”.", "One more place for sub-equipment."}));
    for (const int more : {11, 22}) {  // one level upon the other
        gains.MainParams = {more};
        ui->StartLevelUpSequence(1, gains, nullptr);
        if (more == 11) StepSeconds(1.5);
    }
    EXPECT_TRUE(PlayUntil([] { return TextsOf("levelUp").find("HP | (+22)") != std::string::npos; }, 5));
}

TEST_F(HudTest, APlateThatWasHiddenIsSeenOverTheNext) {
    BattleDataContainer::BattleSyncSettings = {.BuildingSyncNum = 1};
    Open(BattleType::Quest);
    auto* tower = engine::SceneObject::Make("tower");
    tower->SetPosition({0, 0, 10});
    const auto build = [&](std::uint32_t id, std::int64_t hp) {
        ui->SetActorHud(Ostravins::ActorType::Building, tower, tower, id, hp, hp);
        StepSeconds(0.1);
    };
    build(5, 70);
    EXPECT_TRUE(Driver::Shows("70"));
    build(6, 80);
    EXPECT_FALSE(Driver::Shows("80")) << "there is only one";
    ui->DeactiveActorUI(Ostravins::ActorType::Building, 5);
    StepSeconds(0.1);
    EXPECT_FALSE(Driver::Shows("70")) << "it crumbles";
    ui->ActiveActorUI(Ostravins::ActorType::Building, 5);
    StepSeconds(0.1);
    EXPECT_TRUE(Driver::Shows("70")) << "it was raised again";
    ui->RemoveActorUI(Ostravins::ActorType::Building, 5);
    build(6, 80);
    EXPECT_TRUE(Driver::Shows("80"));
}

TEST_F(HudTest, LivesOfThePartyGoAndComeBack) {
    Open(BattleType::Quest);
    ui->ShowStartBattle(false, nullptr);
    const auto left = [&] {
        StepSeconds(1);
        std::string lives;
        for (const char* life : {"lifeObj1/body", "lifeObj2/body", "lifeObj3/body"})
            lives += Driver::Shows(life) ? '*' : '-';
        return lives;
    };
    EXPECT_EQ(left(), "***");
    ui->OnDecreasePartyLife(2);
    EXPECT_EQ(left(), "**-");
    ui->SetPartyLife(1);  // for one who comes late
    EXPECT_EQ(left(), "*--");
    ui->ResetPartyLife();
    EXPECT_EQ(left(), "***");
}

TEST_F(HudTest, GoalsOfTheDayMakeRoomWhenTheyAreReached) {
    Open(BattleType::World);
    ui->ShowStartBattle(false, nullptr);
    BattleUI::DailyMissions goals;
    using Type = Ostravins::DailyMissionType;
    for (const auto& [name, type] :
         {std::pair("wolves", Type::DefeatSpecificEnemy), std::pair("herbs", Type::GetSpecificItem),
          std::pair("elsewhere", Type::DefeatEnemy), std::pair("done", Type::DefeatEnemy),
          std::pair("slimes", Type::DefeatEnemy), std::pair("bats", Type::DefeatEnemy)}) {
        DailyMissionManager_DailyMissionData::Goal goal{
            .missionId = static_cast<std::uint32_t>(goals.size() + 1), .curCount = 1, .clearAmount = 3, .type = type};
        goal.missionName = name;
        goal.isCleared = goal.missionName == "done";
        goal.isActiveArea = goal.missionName != "elsewhere";
        goals.push_back(std::make_shared<DailyMissionManager_DailyMissionData>());
        goals.back()->Setup(goal);
    }
    ui->ResetDailyMission(goals, true);
    StepSeconds(1);
    /// Icon and text by the place from the top.
    const auto shown = [&] {
        std::map<int, std::string> byHeight;
        for (const BattleMissionUI* goal : ui->Object()->AllInChildren<BattleMissionUI>())
            byHeight[static_cast<int>(-goal->Object()->Position().y)] =
                goal->Object()->Find("bgRect/icon")->Get<engine::Image>()->GetSprite()->Name() + " " +
                TextsOf(*goal->Object());
        return byHeight;
    };
    const auto texts = [&] {
        std::string all;
        for (const auto& [height, text] : shown()) all += text + "\n";
        return all;
    };
    const auto before = shown();
    EXPECT_EQ(texts(), "Enemy wolves | 1/3\nItem herbs | 1/3\nEnemy slimes | 1/3\nEnemy bats | 1/3\n");
    goals[1]->UpdateCount(1);
    ui->UpdateDailyMission(*goals[1]);
    EXPECT_EQ(texts(), "Enemy wolves | 1/3\nItem herbs | 2/3\nEnemy slimes | 1/3\nEnemy bats | 1/3\n");
    goals[1]->SetClear();
    ui->UpdateDailyMission(*goals[1]);
    StepSeconds(4);
    EXPECT_EQ(texts(), "Enemy wolves | 1/3\nEnemy slimes | 1/3\nEnemy bats | 1/3\n");
    EXPECT_EQ(shown().rbegin()->first, before.rbegin()->first) << "the others close up from above";
    const int top = shown().begin()->first;
    goals.back()->SetClear();
    ui->UpdateDailyMission(*goals.back());
    StepSeconds(4);
    EXPECT_EQ(texts(), "Enemy wolves | 1/3\nEnemy slimes | 1/3\n");
    EXPECT_EQ(shown().begin()->first, top) << "few hang from above";

    auto* body = engine::SceneObject::Make("body");
    ui->StartTutorialGuide(body, {30, 0, 0});
    StepSeconds(0.1);
    const auto* arrow = world.Find<BattleGuideArrow>();
    ASSERT_TRUE(arrow) << "the way to the next goal";
    EXPECT_GT(arrow->Object()->Forward().x, 0.99f);
    body->SetPosition({29.5f, 0, 0});
    StepSeconds(0.1);
    EXPECT_FALSE(arrow->Object()->IsActive()) << "he is there";
}

}  // namespace
