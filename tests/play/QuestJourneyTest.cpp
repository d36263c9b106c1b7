#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/quest/HomeQuestDetailCtrl.h"
#include "home/quest/choice/HomeQuestChapter.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/quest/recruit/HomeQuestPartyRecruitCtrl.h"
#include "tests/support/InBattle.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;

/// From the guild hall into a quest and back, all by hand.
class QuestJourneyTest : public TownTest, protected InBattle {
protected:
    testing::AssertionResult ToChapter() {
        for (const auto& step : {ToTown(), CloseNotices(), Press("questButton"), Settle<HomeQuestMultiSelectCtrl>(),
                                 Press("questButton"), Settle<HomeQuestChapterCtrl>()})
            if (!step) return step;
        const auto isOpen = [] { return Driver::Shows("Trouble on the plain"); };
        if (!Until(isOpen, 1)) EXPECT_TRUE(Press("Chapter")) << "it isn't the only one any more";
        return Until(isOpen);
    }
};

TEST_F(QuestJourneyTest, AQuestIsChosenFoughtAndBroughtHome) {
    KeepLedger("quest", Ledger::SignIn::Told);
    ASSERT_TRUE(ToChapter());
    EXPECT_FALSE(Driver::Shows("clearStamp"));
    Transcript transcript("chapter");
    StepSeconds(1);
    transcript.Note("Its first quest awaits him");
    ASSERT_TRUE(Press("Trouble on the plain"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    ASSERT_TRUE(Press("goQuestButton"));
    ASSERT_TRUE(Settle<HomeQuestPartyRecruitCtrl>());
    ASSERT_TRUE(Press("menuBg/recruitButton"));
    ASSERT_TRUE(Settle<HomeQuestLobbyCtrl>());
    ASSERT_TRUE(Until([] { return Driver::Shows("Ready"); }));
    ASSERT_TRUE(Press("toQuestButton"));
    ASSERT_TRUE(PlayUntil([] { return Battle() != nullptr; }));
    ASSERT_TRUE(PlayUntil(
        [this] {
            FightBoss();
            return IsAt("BattleResult");
        },
        120));
    ASSERT_TRUE(PlayUntil([this] {
        if (IsAt("BattleResult"))
            for (const char* button : {"toNextPanelButton", "windowBtn", "nextBtn", "toNextButton"})
                if (Driver::Press(button)) break;
        return IsAt("Home");
    }));
    EXPECT_TRUE(KnowsWhatHeOwns());
    ASSERT_TRUE(ToChapter());
    EXPECT_TRUE(Driver::Shows("clearStamp")) << "it was won before the game ended";
    StepSeconds(1);
    transcript.Note("It was won");
    ASSERT_TRUE(Press("Trouble on the plain"));
    ASSERT_TRUE(Settle<HomeQuestDetailCtrl>());
    StepSeconds(1);
    transcript.Note("About it");
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
