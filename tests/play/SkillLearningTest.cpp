#include "engine/Canvas.h"
#include "gameplay_common/GameMessageUtil.h"
#include "home/temple/HomeTempleSkillLearning.h"
#include "home/temple/HomeTempleSkillSelect.h"
#include "home/temple/job/HomeTempleUI.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/Account.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// As it stands there, without its colour.
std::string Points() {
    const engine::SceneObject* value = Driver::Find("spValue");
    return value ? GameMessageUtil::GetReplaceRichTextString(value->Get<engine::Text>()->text, "") : "";
}

std::uint32_t Crystals() {
    Ostravins::WebApi::Container::Gem gems;
    Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
    return gems.Total();
}

TEST_F(TownTest, SkillPointsRaiseSkillsAndComeBack) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) { player.gems = {.gemF = 50}; }));  // just enough
    ASSERT_TRUE(CloseNotices());
    KeepLedger("skills");
    home->ToTempleSkillSelect(110100, true);
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    Record("skills");
    EXPECT_EQ(
        StateOf("skillList"),
        "(8) | Heavy slash | A heavy blow of 120% power. | Raise | 4 SP | (15) | Flame blade | A spell that sets "
        "the air before you on fire, 120% power. | Raise | 4 SP | (40) | Watchtower | Builds a tower that shoots "
        "(level 1). Tap the ground to place it. | Raise | 4 SP | (20) | First aid | Heals you or a friend: 200 HP. | "
        "Raise | 4 SP | Long life | HP +100 | Raise | 4 SP | Whirl | Hits all around with 120% power. | From Lv.2 | "
        "War cry | Everybody near strikes 10% harder for a while. | From Lv.3");
    constexpr std::uint32_t muchExperience = 2500;
    const std::uint32_t crystals = Crystals();
    ASSERT_TRUE(Press("skillList/4/button"));
    ASSERT_TRUE(Settle<HomeTempleSkillLearningCtrl>());
    ASSERT_TRUE(Press("cancelButton"));
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    for (const std::uint32_t price : {0u, 50u}) {  // the first time costs nothing
        TownWitness witness(*home, local.Game());
        ASSERT_TRUE(Press("skillList/4/button"));
        ASSERT_TRUE(Settle<HomeTempleSkillLearningCtrl>());
        StepSeconds(0.5);
        if (price == 0)
            EXPECT_EQ(witness.Tell(),
                      "shows header/gradation, uiRoot/HomeTempleSkillLearning; hides uiRoot/HomeTempleSkillSelect; "
                      "slides commonHeader/leftSideObjs0 rightSideObjs0");
        if (price == 0) EXPECT_EQ(PicturesOf("HomeTempleSkillLearning"), "passive_5003, passive_5003");
        if (price == 0)
            EXPECT_EQ(
                StateOf("HomeTempleSkillLearning"),
                "Warrior | SP | 4 | Long life | Lv.1 | HP +100 | Long life | Lv.2 | HP +200 | Raise this skill for "
                "4 SP? | Raise | Cancel");
        ASSERT_TRUE(Press("okButton"));
        ASSERT_TRUE(Until([] { return Driver::Shows("tapButton"); }));
        StepSeconds(2);
        StepSeconds(1);
        if (price == 0)
            EXPECT_EQ(witness.Tell(),
                      "shows uiRoots3/TempleSkillLearningEffect; fades TempleSkillLearningEffect/strengthBgAnim "
                      "titleImgCG; sounds 1100800; asks skill/upgrade");
        if (price == 0) EXPECT_EQ(PicturesOf("TempleSkillLearningEffect"), "passive_5003");
        if (price == 0)
            EXPECT_EQ(StateOf("TempleSkillLearningEffect"), "Lv.2 | Higher level | Tap to go on | Long life | HP +200");
        ASSERT_TRUE(Until([] { return Driver::Press("tapButton"); }));
        ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
        StepSeconds(0.5);
        if (price == 0)
            EXPECT_EQ(witness.Tell(),
                      "shows uiRoot/HomeTempleSkillSelect; hides header/gradation, uiRoot/HomeTempleSkillLearning, "
                      "uiRoots3/TempleSkillLearningEffect; slides commonHeader/leftSideObjs0 rightSideObjs0, "
                      "skillList/0 1 2 3 4 5 6");
        EXPECT_EQ(Points(), "0");
        EXPECT_TRUE(Driver::Shows("skillLevel"));
        EXPECT_TRUE(KnowsWhatHeOwns());
        StepSeconds(0.5);
        if (price == 0)
            EXPECT_EQ(
                StateOf("skillList"),
                "(8) | Heavy slash | A heavy blow of 120% power. | (Raise | 4 SP) | (15) | Flame blade | A spell that "
                "sets the air before you on fire, 120% power. | (Raise | 4 SP) | (40) | Watchtower | Builds a tower "
                "that shoots (level 1). Tap the ground to place it. | (Raise | 4 SP) | (20) | First aid | Heals you or "
                "a "
                "friend: 200 HP. | (Raise | 4 SP) | Long life | Lv.2 | HP +200 | (Raise | 6 SP) | Whirl | Hits all "
                "around "
                "with 120% power. | From Lv.2 | War cry | Everybody near strikes 10% harder for a while. | From Lv.3");
        ASSERT_TRUE(PressAndWait("resetButton"));
        if (price > 0)
            EXPECT_EQ(StateOf("HomeTempleSkillSelect/spResetPopup"),
                      "Reset skill points | You have | 50 | Reset all skills for 50 crystals? | Yes | No");
        ASSERT_TRUE(Press("Yes"));
        ASSERT_TRUE(Until([] { return Driver::Shows("Your skill points are back."); }));
        StepSeconds(0.5);
        if (price > 0)
            EXPECT_EQ(witness.Tell(),
                      "shows 0/button, 5/learningLvText, dialogRoot/HomeDialog, skillIcon/dedicatedImage, "
                      "skillIconRoot/HomeSkillListItemObj, skillList/0; hides 3/button, 4/button, 6/learningLvText, "
                      "skillIcon/coolTimeRoot dedicatedImage, skillIconRoot/HomeSkillListItemObj, skillList/5; slides "
                      "commonHeader/leftSideObjs0 rightSideObjs0, skillList/0 1 2 3 4 6; grows "
                      "HomeDialog/messageDialog; sounds 1100800; asks skill/upgrade, skill/reset");
        EXPECT_TRUE(Until([] { return Points() == "4" && !Driver::Shows("skillLevel"); }));
        EXPECT_EQ(Crystals(), crystals - price);
        StepSeconds(0.5);
        ASSERT_TRUE(Press("singleButton"));
        StepSeconds(0.5);
    }
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) { player.Learn(muchExperience); }));
    home->ToTempleSkillSelect(110100, true);
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    ASSERT_TRUE(Press("skillList/0/button"));
    ASSERT_TRUE(Settle<HomeTempleSkillLearningCtrl>());
    ASSERT_TRUE(Press("cancelButton"));
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    StepSeconds(0.5);
    ASSERT_TRUE(Driver::DragOn("skillListView", {0, 500}));
    ASSERT_TRUE(PressAndWait("Learn")) << "what a level has brought";
    ASSERT_TRUE(Settle<HomeTempleSkillLearningCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("HomeTempleSkillLearning"),
              "Warrior | SP | 16 | Thick skin | Lv.1 | DEF +10% | Learn this skill for 2 SP? | Learn | Cancel");
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("tapButton"); }));
    StepSeconds(3);
    EXPECT_EQ(StateOf("TempleSkillLearningEffect"), "New skill | Tap to go on | Thick skin | DEF +10%");
    ASSERT_TRUE(Press("tapButton"));
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(Points(), "14");
    EXPECT_TRUE(KnowsWhatHeOwns());
    ASSERT_TRUE(PressAndWait("resetButton"));
    ASSERT_TRUE(PressAndWait("Yes"));
    EXPECT_EQ(StateOf("messageDialogRect"),
              "Not enough crystals | You don't have enough crystals. / Go to the shop? | Back | To the shop");
    ASSERT_TRUE(PressAndWait("doubleLeftButton"));
    EXPECT_EQ(Points(), "14");
    isToldAll = false;  // which of them are new is told in their list alone
    EXPECT_TRUE(Driver::Shows("templeBatch"));
    ASSERT_TRUE(Press("toAdventure"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_FALSE(Driver::Shows("templeBatch")) << "he has seen what was new";
    ASSERT_TRUE(Press("toTemple"));
    ASSERT_TRUE(Settle<HomeTempleTopCtrl>());
    EXPECT_EQ(StateOf("HomeTemple"), "Jobs | Skills") << "nothing is new any more";
}

}  // namespace
