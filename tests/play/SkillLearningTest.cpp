#include "engine/Canvas.h"
#include "gameplay_common/GameMessageUtil.h"
#include "home/temple/HomeTempleSkillLearning.h"
#include "home/temple/HomeTempleSkillSelect.h"
#include "tests/support/TownTest.h"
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
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToTempleSkillSelect(110100, true);
    ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
    ASSERT_EQ(Points(), "4");
    const std::uint32_t crystals = Crystals();
    for (const std::uint32_t price : {0u, 50u}) {  // the first time costs nothing
        ASSERT_TRUE(Press("Raise"));
        ASSERT_TRUE(Settle<HomeTempleSkillLearningCtrl>());
        ASSERT_TRUE(Press("okButton"));
        ASSERT_TRUE(Until([] { return Driver::Press("tapButton"); }));
        ASSERT_TRUE(Settle<HomeTempleSkillSelectCtrl>());
        EXPECT_EQ(Points(), "0");
        EXPECT_TRUE(Driver::Shows("skillLevel"));
        EXPECT_TRUE(KnowsWhatHeOwns());
        StepSeconds(0.5);
        ASSERT_TRUE(Press("resetButton"));
        StepSeconds(0.5);
        ASSERT_TRUE(Press("Yes"));
        ASSERT_TRUE(Until([] { return Driver::Shows("Your skill points are back."); }));
        EXPECT_TRUE(Until([] { return Points() == "4" && !Driver::Shows("skillLevel"); }));
        EXPECT_EQ(Crystals(), crystals - price);
        StepSeconds(0.5);
        ASSERT_TRUE(Press("singleButton"));
        StepSeconds(0.5);
    }
}

}  // namespace
