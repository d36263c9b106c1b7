#include "app/AppDelegator.h"
#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Camera.h"
#include "engine/Tween.h"
#include "gameplay_common/GameSound.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "tests/support/PlayTest.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::BattleType;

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
        ui = engine::Build<BattleUI>(CommonUI::Instance()->GetFixedUiRoot(), engine::Form::Full);
        hub->SetBattleUI(ui);
        ui->Init(*hub, 4, {}, Note("retire"), nullptr, Note("target"), Note("home"));
        ui->SetMainCamera(engine::SceneObject::Make("camera")->Add<engine::Camera>());
        Ostravins::WebApi::Container::Gem gems;
        gems.gemF = 3000;
        Ostravins::Database::ClientDatabase::MyAccount()->SetGem(gems);
        // Once in each frame, as a battle's step does.
        engine::Play(engine::Tween(ui, 1e6, engine::Bind(&owner, [this](float) { ui->UpdateLogic(*hub); })));
        StepSeconds(0.5);
    }
    ~HudTest() override { BattleDataContainer::Reset(); }
    void Press(const char* text) {
        EXPECT_TRUE(Driver::Press(text)) << text << "\n" << Driver::Describe();
        StepSeconds(0.5);
    }
    engine::Action Note(std::string what) {
        return engine::Bind(&owner, [this, what = std::move(what)] { said.push_back(what); });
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
}

TEST_F(HudTest, WhoeverAskedIsAnsweredWhenHisWindowIsTakenAway) {
    using Told = std::vector<std::string>;
    Open(BattleType::Quest);
    ui->OpenOneButtonWindow("The party is full.", "OK", Note("read"), "", true);
    ui->OpenTwoButtonWindow("Use a key?", "Yes", "No", Note("yes"), Note("no"), "", false);
    EXPECT_EQ(Take(), Told{"read"});
    ui->CloseCommonWindow();
    EXPECT_EQ(Take(), Told{"no"});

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
}

TEST_F(HudTest, BannersTellTheStartAndTheEnd) {
    Open(BattleType::Quest);
    ui->ShowStartBattle(true, Note("started"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Start!")) << Driver::Describe();
    StepSeconds(4);
    EXPECT_EQ(Take(), std::vector<std::string>{"started"});
    ui->SetClearResult(Note("cleared"));
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("Quest clear!")) << Driver::Describe();
    StepSeconds(4);
    EXPECT_EQ(Take(), std::vector<std::string>{"cleared"});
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

}  // namespace
