#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "engine/Input.h"
#include "engine/TemplateData.h"
#include "tests/support/BattleTest.h"
#include "tests/support/ScreenFaults.h"
#include "tests/support/TownTest.h"
#include "ui/UISafeAreaManager.h"

namespace {

using engine::Driver;

struct Look {
    void (*go)(SceneHome&);
    std::vector<const char*> presses;  // one after the other, to the window that is looked at
};

TEST_F(TownTest, EveryScreenCanBeReadAndPressed) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    EXPECT_EQ(ScreenFaults(), "");
    const Look looks[] = {
        {[](SceneHome& town) { town.ToMissionList(); }, {"dailyTab", "scrollList/0"}},
        {[](SceneHome& town) { town.ToAchievement(); }, {}},
        {[](SceneHome& town) { town.ToWorldMap(); }, {"dailyMissionButton"}},
        {[](SceneHome& town) { town.ToFirend(); }, {}},
        {[](SceneHome& town) { town.ToFriendSearch(); }, {"copyButton"}},
        {[](SceneHome& town) { town.ToFoodOrder(false); }, {}},
        {[](SceneHome& town) { town.ToQuestMultiSelect(); }, {}},
        {[](SceneHome& town) { town.ToQuestMultiRoomList(); }, {}},
        {[](SceneHome& town) { town.ToSystemMenu(); }, {}},
        {[](SceneHome& town) { town.ToSystemOption(); }, {}},
        {[](SceneHome& town) { town.ToCrystalInfo(); }, {}},
        {[](SceneHome& town) { town.ToLoginBonus(); }, {}},
        {[](SceneHome& town) { town.ToMatching(); }, {"weeklyBonus/detailBtn"}},
        {[](SceneHome& town) { town.ToMyRoom(); }, {"HomeMyRoomSimpleStatus/tapBtn", "activeBtn"}},
        {[](SceneHome& town) { town.ToMyRoomEquip(); }, {"runeSetButton"}},
        {[](SceneHome& town) { town.ToMyRoomSubEquip(); }, {"recommendButton"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Special items", "Whetstone"}},
        {[](SceneHome& town) { town.ToCollectionTop(); }, {}},
        {[](SceneHome& town) { town.ToMyRoomMixing(); }, {"0/selectButton"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"Compose"}},
        {[](SceneHome& town) { town.ToTemple(); }, {"Skills"}},
        {[](SceneHome& town) { town.ToTempleJobSelect(); }, {"jobList/1/button"}},
        {[](SceneHome& town) { town.ToShop(); }, {"infoButton"}},
        {[](SceneHome& town) { town.ToShopGold(); }, {"0/crystalMenu/button"}},
        {[](SceneHome& town) { town.ToGacha(); }, {"Content/0/button"}},
    };
    for (const Look& look : looks) {
        look.go(*home);
        StepSeconds(0.2);
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        StepSeconds(0.7);
        SavePicture();
        EXPECT_EQ(ScreenFaults(), "");
        for (const char* press : look.presses) {
            EXPECT_TRUE(Press(press));
            StepSeconds(1);
            SavePicture();
            EXPECT_EQ(ScreenFaults(), "") << press;
        }
        for (std::size_t i = 0; i < look.presses.size(); ++i) Driver::Back(), StepSeconds(0.7);
    }
}

TEST_F(BattleTest, ItsScreenAndWindowsCanBeReadAndPressed) {
    ASSERT_TRUE(PlayToBattle());
    StepSeconds(3);
    EXPECT_EQ(ScreenFaults(), "");
    for (const char* window : {"menuButton", "partyButton"}) {
        ASSERT_TRUE(PlayUntil([window] { return Driver::Press(window); }, 5)) << window;
        StepSeconds(1);
        EXPECT_EQ(ScreenFaults(), "") << window;
        Driver::Back();
        StepSeconds(1);
    }
}

TEST_F(BattleTest, ItsScreenKeepsClearOfANotch) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    engine::Screen::SetSafeArea({0, 0, 720, 1180});
    AppDelegator::Instance()->SafeAreaManager()->CalculateSafeArea();
    ASSERT_TRUE(PlayToBattle());
    // It may reach into the notch as far as a status bar does.
    EXPECT_NEAR(Driver::Find("battleUI")->Size().y, 1180 + 44, 0.01f);
}

/// A name that nobody has is mistyped, and its screen stays undrawn.
TEST(TemplateDataTest, EveryBlockBelongsToATemplateOrAClass) {
    EXPECT_THAT(engine::StrayTemplateData(), testing::IsEmpty());
}

}  // namespace
