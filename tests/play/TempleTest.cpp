#include <gmock/gmock.h>

#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/temple/HomeTempleSkillLearning.h"
#include "home/temple/HomeTempleSkillSelect.h"
#include "home/temple/job/HomeTempleJobChange.h"
#include "home/temple/job/HomeTempleJobChangeEffect.h"
#include "home/temple/job/HomeTempleJobSelect.h"
#include "home/temple/job/HomeTempleUI.h"
#include "localworld/game/GameServer.h"
#include "social/ReleaseEffect.h"
#include "tests/support/Course.h"
#include "tests/support/Figures.h"
#include "tests/support/TownTest.h"
#include "tests/support/StageWitness.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class TempleTest : public TownTest {
protected:
    testing::AssertionResult ToTemple() {
        home->ToTemple();
        return Settle<HomeTempleTopCtrl>();
    }
    static std::uint32_t PresentJob() {
        Ostravins::WebApi::Container::UserMain user;
        Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
        return user.jID;
    }
};

TEST_F(TempleTest, ALevelOpensAJobWhichIsCelebratedOnceAndTaken) {
    constexpr std::uint32_t warrior = 110100, knight = 120100, muchExperience = 6000;
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    Record("temple");
    home->ToTempleJobSelect();
    ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("jobList"),
              "Current job | Warrior | Lv.1/20 | Next 100 EXP | SP | 4 | Sub-equipment | 0 | 600 | 35 | 30 | 10 | 15 | "
              "20 | 6% | Archer | Lv.1/20 | Next 100 EXP | SP | 4 | Sub-equipment | 0 | 450 | 32 | 20 | 15 | 20 | 35 | "
              "6% | Mage | Lv.1/20 | Next 100 EXP | SP | 4 | Sub-equipment | 0 | 400 | 12 | 15 | 40 | 30 | 20 | 6% | "
              "You cannot take this job yet. | A Knight needs: | Warrior Lv.10");
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        accounts.All()[0]->Learn(muchExperience);
        accounts.All()[0]->PresentJob()->jLV = 10;  // just enough
        for (auto& deck : accounts.All()[0]->decks) deck.SetHacsEnable(false);
    });
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(ToTemple());
    ASSERT_EQ(PresentJob(), warrior);
    ASSERT_TRUE(Until([] { return Driver::Shows("New job!"); }));
    StepSeconds(2);
    Transcript celebration("new_job");
    celebration.Note("A new job");
    EXPECT_EQ(celebration.Changes(), "");
    ASSERT_TRUE(Until([] { return Driver::Press("ReleaseEffectUI/tapButton"); }));
    ASSERT_TRUE(Until([] { return !Driver::Shows("New job!"); }));

    StepSeconds(0.5);
    EXPECT_EQ(StateOf("HomeTemple") + "; " + PicturesOf("HomeTemple"), "Jobs | 1 | Skills | 5; ");
    ASSERT_TRUE(Press("Skills"));
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeTempleTopCtrl>());
    EXPECT_FALSE(Driver::Shows("New job!")) << "once";
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("jobChangeButton"));
    ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows leftSideObjs0/returnButton, title/titleObj, uiRoot/HomeTempleJobSelect; hides "
              "rightSideObjs0/infoButton, title/topTitleObj, uiRoot/HomeTemple; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, jobList/0 1 2 3");
    const auto* mark = Driver::Find("1/newIconRoot")->AllInChildren<engine::CanvasGroup>().at(0);
    for (const bool isFaint : {true, false})
        EXPECT_TRUE(Until([&] { return isFaint ? mark->alpha < 0.5f : mark->alpha > 0.9f; }, 3)) << "it blinks";
    EXPECT_EQ(StateOf("jobList"),
              "Current job | Warrior | Lv.10/20 | Next 600 EXP | SP | 24 | Sub-equipment | 5 | 1680 | 98 | 84 | 28 | "
              "42 | 56 | 15% | Knight | Lv.1/20 | Next 100 EXP | SP | 0 | Sub-equipment | 0 | 750 | 40 | 40 | 10 | 20 "
              "| 20 | 6% | Archer | Lv.1/20 | Next 100 EXP | SP | 4 | Sub-equipment | 0 | 450 | 32 | 20 | 15 | 20 | 35 "
              "| 6% | Mage | Lv.1/20 | Next 100 EXP | SP | 4 | Sub-equipment | 0 | 400 | 12 | 15 | 40 | 30 | 20 | 6%");
    EXPECT_EQ(PicturesOf("jobList"),
              "job_110100_m, HP, STR, DEF, INT, MND, TEC, CRI, job_120100_m, HP, STR, DEF, INT, MND, TEC, CRI, "
              "job_210100_m, HP, STR, DEF, INT, MND, TEC, CRI, job_310100_m, HP, STR, DEF, INT, MND, TEC, CRI");
    ASSERT_TRUE(Press("1/button"));
    ASSERT_TRUE(Settle<HomeTempleJobChangeCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeTempleTopCtrl>());
    ASSERT_TRUE(Press("jobChangeButton"));
    ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    ASSERT_TRUE(Press("1/button"));
    ASSERT_TRUE(Settle<HomeTempleJobChangeCtrl>());
    StepSeconds(0.5);
    witness.Tell();
    EXPECT_EQ(PicturesOf("HomeTempleJobChange"), "job_120100, type 1, type 3, type 7, type 11, type 12");
    EXPECT_EQ(
        StateOf("HomeTempleJobChange"), "A warrior who stands before the others. | Equipment | Skills | Change job");
    ASSERT_TRUE(Press("Skills"));
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    StepSeconds(0.6);
    EXPECT_EQ(
        StateOf("UILayer/uiRoot"),
        "Knight | SP | 0 | (12) | Whirl | Hits all around with 120% power. | (20) | First aid | Heals you or a "
        "friend: 200 HP. | Thick skin | DEF +10% | Heavy slash | A heavy blow of 120% power. | From Lv.2 | "
        "Palisade | Builds a wall that stops enemies (level 1). Tap the ground to place it. | From Lv.3 | Watchtower "
        "| Builds a tower that shoots (level 1). Tap the ground to place it. | From Lv.4 | Ward | Everybody near is "
        "hurt 10% less for a while. | From Lv.5");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeTempleJobChangeCtrl>());
    ASSERT_TRUE(Press("changeButton"));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("messageDialogRect"),
              "Change job | Each job keeps its own level, equipment and skills. / Change your job? | Back | Change job")
        << "the first time";
    EXPECT_EQ(
        witness.Tell(),
        "shows uiRoots3/HomeDialog; slides commonHeader/leftSideObjs0 rightSideObjs0; grows HomeDialog/messageDialog");
    ASSERT_TRUE(Press("doubleRightButton"));
    StageWitness stage(*home);
    ASSERT_TRUE(Settle<HomeTempleJobChangeEffectCtrl>(30));
    const auto isSeen = [](const char* who) { return Driver::Find(who, false)->IsActive(); };
    EXPECT_TRUE(isSeen("beforePlayer") && !isSeen("afterPlayer"));
    EXPECT_THAT(FiguresSeen(),
                testing::Contains(testing::StartsWith("beforePlayer: right equip_11010001, Chr_ply_cmn_hacs_000000")))
        << "he still wears what a warrior does, with his hat hidden";
    ASSERT_TRUE(Until([] { return Driver::Shows("jobName"); }, 30));
    EXPECT_TRUE(!isSeen("beforePlayer") && isSeen("afterPlayer"));
    StepSeconds(3);
    EXPECT_EQ(
        stage.Tell(),
        "Chr_npc_0050 Talk, Idle; HomeTempleJobChangeEffect Change; Skeleton HIdle, Win, WinLoop; mayaCamera Change; "
        "shows afterPlayer, mayaCamera, Chr_npc_0050; hides MainCamera, Chr_npc_0050; shines 465, 466, 672");
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeTempleJobChangeEffect; hides HomeCommonUI/footer header, leftSideObjs0/returnButton "
              "title, statusBarCtrl/statusBarBg, uiRoot/HomeTempleJobChange, uiRoots3/HomeDialog; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0; grows HomeTempleJobChangeEffect/jobNameFrame; sounds "
              "1100450, 1100460, 1100150; asks player/change, player/setread");
    EXPECT_EQ(StateOf("HomeTempleJobChangeEffect"), "Tap to go on | New job: Knight!");
    ASSERT_TRUE(
        Until([this] { return Driver::Press("button"), home->GetUIManager()->IsCurCtrlType<HomeTempleTopCtrl>(); }));
    EXPECT_EQ(PresentJob(), knight);
    EXPECT_TRUE(KnowsWhatHeOwns());
    StepSeconds(1);
    EXPECT_EQ(stage.Tell(), "shows MainCamera, Chr_npc_0050; hides afterPlayer, mayaCamera, Chr_npc_0050")
        << "all stands as before";
    EXPECT_EQ(witness.Tell(),
              "shows HomeCommonUI/footer header, leftSideObjs0/title, rightSideObjs0/infoButton, "
              "statusBarCtrl/statusBarBg, uiRoot/HomeTemple; hides uiRoot/HomeTempleJobChangeEffect; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0; sounds 1100980");

    ASSERT_TRUE(ToTown()) << "and after a new start";
    EXPECT_EQ(PresentJob(), knight);
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(ToTemple());
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("New job!"));
    home->ToMyRoomEquip();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("HomeMyRoomEquip"),
              "Acc. 1 | (Nothing equipped) | (Acc. 2 | (Lv.5)) | (Acc. 3 | (Lv.10)) | Right hand | (Lv.1) | Left hand "
              "| (Lv.1) | Head | (Nothing equipped) | Hat | Body | (Lv.1) | Sub- / equipment | 0/0 | Skill runes | "
              "(Take all off)")
        << "a knight has a shield";
    EXPECT_EQ(
        PicturesOf("HomeMyRoomEquip"),
        "cell 1, Iron sword, kx_common_icon_sword_01, cell 1, Shield, kx_common_icon_shield_01, Head hidden, cell "
        "1, Clothes, kx_common_icon_vestments_01");
    ASSERT_TRUE(Press("equipments1/equipPartsButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    EXPECT_EQ(StateOf("HomeBlacksmithEquipSelect"), "Take off | Lv.1 | In use | Armour box | 4/50 | Extend");
    ASSERT_TRUE(PressAndWait("Content/0"));
    EXPECT_EQ(StateOf("changePopup"), "Take this armour off? | Wooden shield | (Lv.1) | 15 | 5 | 10 | 20% | No | Yes");
    ASSERT_TRUE(Press("changePopup/contents/okButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    EXPECT_EQ(StateOf("equipments1"), "Left hand | (Nothing equipped)");

    ASSERT_TRUE(ToTemple());
    ASSERT_TRUE(Press("jobChangeButton"));
    ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    EXPECT_EQ(StateOf("jobList/0"),
              "Current job | Knight | Lv.1/20 | Next 100 EXP | SP | 0 | Sub-equipment | 0 | 750 | 40 | 40 | 10 | 20 | "
              "20 | 6%");
    ASSERT_TRUE(Press("jobList/1/button"));
    ASSERT_TRUE(Settle<HomeTempleJobChangeCtrl>());
    ASSERT_TRUE(PressAndWait("changeButton"));
    StageWitness skipped(*home);
    ASSERT_TRUE(Settle<HomeTempleJobChangeEffectCtrl>(30));
    ASSERT_TRUE(Until([] { return Driver::Press("HomeTempleJobChangeEffect/button"); }));  // who can't wait
    ASSERT_TRUE(Until([] { return Driver::Shows("jobName"); }, 2));
    EXPECT_TRUE(!isSeen("beforePlayer") && isSeen("afterPlayer"));
    StepSeconds(1);
    EXPECT_EQ(StateOf("HomeTempleJobChangeEffect"), "Tap to go on | New job: Warrior!");
    EXPECT_EQ(skipped.Tell(),
              "Chr_npc_0050 Talk; HomeTempleJobChangeEffect Change, Idle; Skeleton HIdle, Win; mayaCamera Change, "
              "Skip; shows afterPlayer, mayaCamera; hides MainCamera; shines 465 7..., 466...");
    ASSERT_TRUE(Press("HomeTempleJobChangeEffect/button"));
    ASSERT_TRUE(Settle<HomeTempleTopCtrl>());
    EXPECT_EQ(PresentJob(), warrior);
    StepSeconds(0.5);
    ASSERT_TRUE(Press("Skills"));
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    StepSeconds(0.5);
    EXPECT_EQ(
        StateOf("skillList"),
        "(8) | Heavy slash | A heavy blow of 120% power. | Raise | 4 SP | (15) | Flame blade | A spell that sets "
        "the air before you on fire, 120% power. | Raise | 4 SP | (40) | Watchtower | Builds a tower that shoots "
        "(level 1). Tap the ground to place it. | Raise | 4 SP | (20) | First aid | Heals you or a friend: 200 HP. | "
        "Raise | 4 SP | Long life | HP +100 | Raise | 4 SP | (12) | Whirl | Hits all around with 120% power. | "
        "Raise | 4 SP | (30) | War cry | Everybody near strikes 10% harder for a while. | Raise | 4 SP");
    Transcript shows("temple", "courses");
    for (const char* result :
         {"Warrior | SP | 24 | Heavy slash | Lv.1 | A heavy blow of 120% power. | Cool time 8 | Heavy slash | Lv.2 | A "
          "heavy blow of 140% power. | Cool time 7 | Raise this skill for 4 SP? | Raise | Cancel; Lv.2 | Higher level "
          "| Tap to go on "
          "| Heavy slash | A heavy blow of 140% power. | Cool time 7; skill_1001",
          "Warrior | SP | 20 | Heavy slash | Lv.2 | A heavy blow of 140% power. | Cool time 7 | Heavy slash | MAX | A "
          "heavy blow of 160% power. | Cool time 7 | Raise this skill for 6 SP? | Raise | Cancel; MAX | Higher level "
          "| Tap to go on "
          "| Heavy slash | A heavy blow of 160% power. | Cool time 7; skill_1001"}) {
        ASSERT_TRUE(Press("skillList/0/button"));
        ASSERT_TRUE(Settle<HomeTempleSkillLearningCtrl>());
        const std::string offer = StateOf("HomeTempleSkillLearning");
        Course course(*CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Front));
        ASSERT_TRUE(Press("HomeTempleSkillLearning/okButton"));
        ASSERT_TRUE(Until([] { return Driver::Shows("tapButton"); }));
        StepSeconds(3);
        shows.Write("A skill is raised", course.Tell());
        EXPECT_EQ(offer + "; " + StateOf("TempleSkillLearningEffect") + "; " + PicturesOf("TempleSkillLearningEffect"),
                  result);
        ASSERT_TRUE(Press("tapButton"));
        ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
        StepSeconds(0.5);
    }
    EXPECT_EQ(StateOf("skillList/0"), "(7) | Heavy slash | Lv.3 | A heavy blow of 160% power.")
        << "it can be no better";
    ASSERT_TRUE(Driver::DragOn("skillListView", {0, 500}));
    StepSeconds(1);
    const std::string place = StateOf("skillList");
    ASSERT_TRUE(Press("Raise"));
    ASSERT_TRUE(Settle<HomeTempleSkillLearningCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    EXPECT_EQ(StateOf("skillList"), place) << "where he was";
    home->ToMyRoomEquip();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(PicturesOf("HomeMyRoomEquip"),
              "cell 1, Iron sword, kx_common_icon_sword_01, cell 1, Felt hat, kx_common_icon_triangular_hat_01, Head "
              "hidden, cell 1, Clothes, kx_common_icon_vestments_01")
        << "what a warrior wears";

    home->ToTempleJobSelect();
    ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    ASSERT_TRUE(Press("jobList/1/button"));
    ASSERT_TRUE(Settle<HomeTempleJobChangeCtrl>());
    ASSERT_TRUE(PressAndWait("changeButton"));
    StageWitness watched(*home);
    ASSERT_TRUE(Settle<HomeTempleJobChangeEffectCtrl>(30));
    Course change(*Driver::Find("HomeTempleJobChangeEffect"));
    ASSERT_TRUE(Until([] { return Driver::Shows("jobName"); }, 30));
    StepSeconds(3);
    shows.Write("A knight again", change.Tell());
    EXPECT_EQ(shows.Changes(), "");
    EXPECT_EQ(watched.Tell(),
              "Chr_npc_0050 Talk, Idle; HomeTempleJobChangeEffect Change; Skeleton HIdle, Win, WinLoop; mayaCamera "
              "Change; shows afterPlayer, mayaCamera; hides MainCamera; shines 465, 466, 672")
        << "as if he had skipped none";
}

TEST_F(TempleTest, EachJobTellsHowFarItIs) {
    constexpr std::uint32_t archer = 210100, mage = 310100, fifthLevel = 1000, strongArm = 5001, longLife = 5003;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.Learn(fifthLevel);
        for (auto& skill : player.pskills)
            if (skill.sID == strongArm || skill.sID == longLife) skill.sLV = skill.sID == strongArm ? 1 : 3;
        player.PresentJob()->sPoint = 2;  // just enough for one more
        for (auto& job : player.jobs) {
            if (job.jID == archer) job.jLV = 20, job.jExp = 21000;
            if (job.jID == mage) job.jLV = 19, job.jExp = 18050;
        }
    }));
    ASSERT_TRUE(CloseNotices());
    home->ToTempleJobSelect();
    ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    Record("jobs");
    const auto readToTheEnd = [this] {
        StepSeconds(0.5);
        const bool isMoved = Driver::DragOn("skillListView", {0, 500});
        StepSeconds(1);
        return isMoved;
    };
    for (const char* job : {"jobList/1/button", "jobList/2/button", "jobList/3/button", "jobList/0/button"}) {
        ASSERT_TRUE(PressAndWait(job));
        ASSERT_TRUE(Press("Skills"));
        ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
        ASSERT_TRUE(readToTheEnd());
        Driver::Back();
        ASSERT_TRUE(Settle<HomeTempleJobChangeCtrl>());
        Driver::Back();
        ASSERT_TRUE(Settle<HomeTempleJobSelectCtrl>());
    }
    ASSERT_TRUE(ToTemple());
    ASSERT_TRUE(Press("Skills"));
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    ASSERT_TRUE(readToTheEnd());
    ASSERT_TRUE(PressAndWait("resetButton"));
    ASSERT_TRUE(PressAndWait("Yes"));
}

TEST_F(TempleTest, ItsMarkGoesAsSoonAsTheLastNewThingIsLookedAt) {
    constexpr std::uint32_t archer = 210100, heavySlash = 1001;
    const auto mark = [] { return Driver::Shows("toTemple/badge"); };
    for (const bool isJob : {true, false}) {
        ASSERT_TRUE(ToTownWith([isJob](localworld::Account& player) {
            player.PresentJob()->sPoint = 10;
            for (auto& job : player.jobs) job.nu = isJob && job.jID == archer;
            for (auto& skill : player.pskills) skill.nu = 0;
            for (auto& skill : player.askills)
                skill.nu = !isJob && skill.jID == player.user.jID && skill.sID == heavySlash;
        }));
        ASSERT_TRUE(CloseNotices());
        ASSERT_TRUE(ToTemple());
        EXPECT_TRUE(mark());
        ASSERT_TRUE(Press(isJob ? "jobChangeButton" : "Skills"));
        ASSERT_TRUE(isJob ? Settle<HomeTempleJobSelectCtrl>() : Settle<HomeTempleSkillSelectCtrl>());
        EXPECT_TRUE(mark()) << "in the list it is still new";
        ASSERT_TRUE(Press(isJob ? "jobList/1/button" : "skillList/0/button"));
        ASSERT_TRUE(isJob ? Settle<HomeTempleJobChangeCtrl>() : Settle<HomeTempleSkillLearningCtrl>());
        EXPECT_FALSE(mark());
        Driver::Back();
        ASSERT_TRUE(isJob ? Settle<HomeTempleJobSelectCtrl>() : Settle<HomeTempleSkillSelectCtrl>());
        EXPECT_FALSE(Driver::Shows("newIconRoot/CommonNewAnim"));
    }
}

}  // namespace
