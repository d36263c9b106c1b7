#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "localworld/game/GameServer.h"
#include "realtime/SocialMessages.h"
#include "story/daily/DailyMissionManager.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Course.h"
#include "tests/support/Pictures.h"
#include "tests/support/RoomWords.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"

namespace {

using engine::Driver;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

/// The windows that a player opens in a battle, and all that they tell.
class BattleMenusTest : public BattleTest {
protected:
    testing::AssertionResult Press(std::string_view name) {
        auto pressed = PlayUntil([name] { return Driver::Press(name); }, 5);
        StepSeconds(0.6);
        return pressed ? pressed : pressed << "\nnobody could press " << name << "\n" << Driver::Describe();
    }
    void Back() {
        Driver::Back();
        StepSeconds(0.6);
    }
    static std::string Pictures(const char* root) { return PicturesOf(*Driver::Find(root, false)); }
};

TEST_F(BattleMenusTest, OfAQuest) {
    constexpr const char* menu =
        "Overview | Close | Trouble on the plain | Details | Target | King slime | Time limit | 15 min | Best time | "
        "03:05 | Recommended power | 100 | Difficulty | Options | Retire";
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID())->quests = {
            {.qID = firstQuest, .qState = 2, .starts = 1, .clears = 1, .bTime = 185}};
    });
    Start();
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    EXPECT_THAT(
        TextsOf(*Battle()->BattleUI()->Object()),
        EndsWith("Lv.1 | Traveller | HP | 715 | Beat the king slime in the next field | 14:57 | Menu | Bag | Map | "
                 "Heavy slash | Watchtower | First aid | Sword wave | x10 | Potion | Target | Party | Stamps | Say "
                 "something | Log"));
    const float middle = engine::Screen::Width() / 2.0f;
    EXPECT_GT(Driver::Find("menuButton")->Position().x, middle);
    EXPECT_LT(Driver::Find("playersInfoRoot")->Position().x, middle);
    const auto* map = Driver::Find("smallMapImage");
    ASSERT_TRUE(map);
    EXPECT_GT(map->Size().x, 200);
    EXPECT_EQ(TextsOf("CommonUI"), "") << "nothing of the town lies over the fight";
    EXPECT_EQ(Pictures("leftSideRoot"), "job_110100_m, 0, Enemy");
    EXPECT_EQ(Pictures("rightSideRoot"), "minimap_1, 9, 9, 9, 9, 9, 9, 10, 11, 0") << "six mobs, the camp, the player";
    EXPECT_EQ(Pictures("paletteUIRoot"),
              "skill_1001, skill_1001, skill_6001, skill_6001, skill_8001, skill_8001, skill_7001, skill_7001, "
              "Potion, Potion");
    Witness witness(*Own());
    Transcript transcript("quest_menus");
    ASSERT_TRUE(Press("menuButton"));
    transcript.Note("Menu of a quest that was won before");
    EXPECT_EQ(TextsOf("BattleMenuQuest"), menu);
    EXPECT_EQ(PictureOf("BattleMenuQuest/bgRect/icon"), "quest_10100");
    EXPECT_TRUE(Driver::Shows("difficulty0"));
    EXPECT_FALSE(Driver::Shows("difficulty1"));
    ASSERT_TRUE(Press("questOptionBtn"));
    ASSERT_TRUE(Press("chatUIVisibleToggles1"));
    ASSERT_TRUE(Press("BattleOptionWindow/bgRect/closeBtn"));
    EXPECT_EQ(TextsOf("BattleMenuQuest"), menu) << "one way back";
    EXPECT_EQ(witness.Tell(), "");
    Back();
    EXPECT_EQ(TextsOf("chatManager"), "");
    ASSERT_TRUE(Press("menuButton"));
    ASSERT_TRUE(Press("questOptionBtn"));
    ASSERT_TRUE(Press("chatUIVisibleToggles0"));
    Back();
    Back();
    EXPECT_EQ(TextsOf("chatManager"), "Stamps | Say something | Log");
    ASSERT_TRUE(Press("menuButton"));
    ASSERT_TRUE(Press("retireBtn"));
    EXPECT_TRUE(Driver::Shows("Give up this quest?"));
    transcript.Note("Retire");
    ASSERT_TRUE(Press("noButton"));
    ASSERT_TRUE(Press("partyButton"));
    EXPECT_EQ(TextsOf("PartyMemberMenuQuest"),
              "Party members | Close | Lv.1 | Traveller | Warrior | Power | 221 | Not recruiting | Not recruiting | "
              "Not recruiting | Recruit");
    EXPECT_EQ(Pictures("PartyMemberMenuQuest"), "job_110100_m");
    Battle()->SetQuestTimeLimit(Battle()->QuestTimeLimit() - Battle()->QuestRemainTime() + 59);
    Battle()->GameStart();  // as if he had sat there for a quarter of an hour
    witness.Tell();
    ASSERT_TRUE(Press("recruitBtn"));
    EXPECT_EQ(witness.Tell(), "");
    EXPECT_EQ(TextsOf("CommonWindow"), "Recruit | There is not enough time left. | OK");
    transcript.Note("Too late to recruit");
    ASSERT_TRUE(Press("OK"));
    Back();
    ASSERT_TRUE(Press("partyButton"));
    EXPECT_THAT(TextsOf("PartyMemberMenuQuest"), HasSubstr("| Not recruiting | Recruiting is over. | Not"));
    transcript.Note("Party");
    Driver::Press("recruitBtn");
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("CommonWindow")) << "it is switched off";
    Back();
    ASSERT_TRUE(Press("bagButton"));
    EXPECT_EQ(TextsOf("BattleTreasureWindow"), "Treasure | Close | Bag | 0 | /30 | Zell | 0 | The bag is empty.");
    Back();
    ASSERT_TRUE(Driver::Hold("itemUI/mainSlot", 1.2));
    StepSeconds(1);
    EXPECT_EQ(TextsOf(*Driver::Find("itemUI", false)), "x5 | High potion | x5 | Fire bomb | No item | x10 | Potion");
    EXPECT_EQ(Pictures("portableRoot"), "High potion, High potion, Fire bomb, Fire bomb");
    transcript.Note("Choice of an item");
    Back();
    Driver::DragOn("itemUI/mainSlot", {0, 70});
    Step(3);
    EXPECT_EQ(Pictures("itemUI"), "Potion, Potion, High potion, High potion") << "one pushes the other out";
    StepSeconds(0.6);
    EXPECT_EQ(Pictures("itemUI"), "High potion, High potion");
    ASSERT_TRUE(Driver::Hold("skillSlots1", 0.8));
    StepSeconds(1);
    EXPECT_EQ(Pictures("windowRoot"), "skill_6001, Quest, skill_8001, skill_7001, skill_1004, skill_1001");
    EXPECT_EQ(TextsOf("SkillSelectWindow"),
              "Choose a skill | Close | Selected | Watchtower | First aid | In palette | Sword wave | In palette | "
              "Flame blade | Heavy slash | In palette");
    transcript.Note("Choice of a skill");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(BattleMenusTest, OfAWorld) {
    KeepLedger("world");
    constexpr const char* menu =
        "Overview | Close | Southland: Sunny hills | Lv.1 to 5 | Area level | Daily missions | Beat 3 goblin archers | "
        "Progress | 0/3 | 200 EXP | At Lowland: Sunken road | Beat 5 slimes | Southland: Sunny "
        "hills | Progress | 0/5 | 3 crystals | Beat 3 wolves | Southland: Sunny hills | Progress | 0/3 | 100 EXP | "
        "Options | Back to the guild";
    constexpr std::uint32_t wolves = 2;
    constexpr const char* party =
        "Party | Close | Way of playing | Open | Closed | Looking for a party | Any party | Others can invite you. | "
        "Party members | Player search | Friend requests | Leave party";
    ASSERT_TRUE(PlayToWorld(1));
    StepSeconds(3);
    EXPECT_THAT(TextsOf(*Battle()->BattleUI()->Object()),
                HasSubstr("Traveller | HP | 715 | Beat 5 slimes | 0/5 | Beat 3 wolves | 0/3 | Menu | Bag | Map | "));
    EXPECT_FALSE(Driver::Shows("rightSideRoot/infoRoot")) << "no time runs out";
    EXPECT_EQ(Pictures("leftSideRoot"), "job_110100_m, 0, Enemy, Enemy");
    EXPECT_THAT(Pictures("rightSideRoot"), StartsWith("minimap_3, minimap_3_lines, "));
    Transcript transcript("world_menus");
    transcript.Note("World");
    ASSERT_TRUE(Press("mapButton"));
    EXPECT_EQ(TextsOf("largeRoot"), "The map shows where you have been. | Tap to close | Sunny hills | 0%");
    EXPECT_TRUE(Driver::Shows("worldMapEffect") && Driver::Shows("worldMapLine"));
    EXPECT_FALSE(Driver::Shows("largeMapImage")) << "it would tell all at once";
    Back();
    ASSERT_TRUE(Press("menuButton"));
    EXPECT_EQ(TextsOf("BattleMenuWorld"), menu);
    transcript.Note("Menu");
    EXPECT_EQ(Pictures("windowRoot"), "world_1, Enemy, Enemy, Enemy");
    Course course(*Driver::Find("missionUIController"));
    local.Game().ReportMission(AppDelegator::Instance()->ConfigInstance()->ViewerID(), wolves);
    Ostravins::DailyMissionClearSocketType done;
    done.ActorNr = Battle()->MyActorNr(), done.MissionId = wolves;
    RoomSays(*Battle(), done);
    StepSeconds(1);
    EXPECT_EQ(TextsOf("BattleInstanceAchievementWindow"), "Cleared: Beat 3 wolves / 100 EXP | OK | Mission");
    transcript.Note("A mission done");
    StepSeconds(4);
    transcript.Write("Beside it", course.Tell());
    Battle()->BattleUI()->ResetDailyMission(Battle()->DailyMissionManager()->MissionDataList(), true);
    StepSeconds(1);
    transcript.Write("The missions of another day", course.Tell());
    StepSeconds(0.6);
    EXPECT_FALSE(Driver::Shows("BattleInstanceAchievementWindow")) << "the fight goes on";
    ASSERT_TRUE(Press("worldOptionBtn"));
    EXPECT_TRUE(Driver::Shows("Automatic zoom"));
    EXPECT_FALSE(Driver::Shows("BattleMenuWorld"));
    Back();
    EXPECT_THAT(TextsOf("BattleMenuWorld"), EndsWith("Beat 5 slimes | Southland: Sunny hills | Progress | 0/5 | "
                                                     "3 crystals | Options | Back to the guild"));
    ASSERT_TRUE(Press("worldBackBtn"));
    EXPECT_TRUE(Driver::Shows("Go back to town?"));
    transcript.Note("Back to the guild");
    EXPECT_FALSE(Driver::Shows("BattleMenuWorld"));
    ASSERT_TRUE(Press("noButton"));

    EXPECT_EQ(TextsOf("missionUIController"), "Beat 5 slimes | 0/5");
    ASSERT_TRUE(Press("partyButton"));
    EXPECT_EQ(TextsOf("PartyMenu"), party);
    transcript.Note("Party");
    const struct {
        const char *button, *window, *texts, *pictures;
    } ways[] = {
        {"partyInfoBtn", "PartyMemberMenuWorld",
         "Party members | Close | Lv.1 | Traveller | Warrior | Power | 221 | Recruit | Recruit | Recruit",
         "job_110100_m"},
        {"playerSearchBtn", "BattleSearchPlayerView",
         "Player search | Close | Traveller | Lv.1 | Warrior | Power 221 | Alone | Reload | Sort | Sort: Level "
         "| Filter: Off",
         "job_110100_m, ○"},
        {"friendRequestBtn", "HomeFriendList",
         "Close | Old Ned | Lv.4 | Rank 1 | Power | 302 | Last login: 1 min ago | Accept | Refuse", "job_110100_m"}};
    for (const auto& way : ways) {
        ASSERT_TRUE(Press(way.button));
        EXPECT_EQ(TextsOf(way.window), way.texts);
        EXPECT_EQ(Pictures(way.window), way.pictures);
        EXPECT_FALSE(Driver::Shows("PartyMenu"));
        transcript.Note(way.window);
        Back();
        EXPECT_EQ(TextsOf("PartyMenu"), party) << "it leads back from " << way.button;
    }
    ASSERT_TRUE(Press("playerSearchBtn"));
    Battle()->BattleUI()->OpenTreasureOrganizeWindow();  // a companion's blow has filled his bag
    StepSeconds(0.6);
    for (const char* window : {"BattleSearchPlayerView", "PartyMenu", "BattleTreasureOrganizeWindow"}) {
        EXPECT_TRUE(Driver::Shows(window));
        Back();
        EXPECT_FALSE(Driver::Shows(window)) << "what he is busy with lies above it";
    }
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
