#include <filesystem>
#include <set>

#include <gmock/gmock.h>

#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/TemplateData.h"
#include "tests/support/BattleTest.h"
#include "tests/support/ScreenFaults.h"
#include "tests/support/TownTest.h"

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
        EXPECT_EQ(ScreenFaults(), "");
        for (const char* press : look.presses) {
            EXPECT_TRUE(Press(press));
            StepSeconds(1);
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

/// All files of that kind below a folder of the program.
std::string TextOf(const std::string& folder, const std::string& ending) {
    std::string text;
    for (const auto& file : std::filesystem::recursive_directory_iterator(engine::ProgramFolder() + folder))
        if (file.path().extension() == ending) text += engine::AsText(*engine::ReadFile(file.path().string()));
    return text;
}

std::set<std::string> MessagesIn(const std::string& text) {
    std::set<std::string> names;
    for (std::size_t at = 0; (at = text.find("\"Msg_", at)) != text.npos; ++at)
        names.insert(text.substr(at, text.find('"', at + 1) + 1 - at));
    return names;
}

/// A message without a row leaves an empty place on its screen.
TEST(MessagesTest, EveryOneThatTheGameAsksForHasARow) {
    const std::set<std::string> rows = MessagesIn(TextOf("/localworld/data/sheets", ".json"));
    for (const std::string& name : MessagesIn(TextOf("/src", ".cpp"))) EXPECT_TRUE(rows.contains(name)) << name;
}

/// A name that nobody has is mistyped, and its screen stays undrawn.
TEST(TemplateDataTest, EveryBlockBelongsToATemplateOrAClass) {
    EXPECT_THAT(engine::StrayTemplateData(), testing::IsEmpty());
}

}  // namespace
