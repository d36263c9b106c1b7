#include "engine/Clock.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"

namespace {

using engine::Driver;

TEST_F(TownTest, ABoughtPackGivesItsDailyRewardOnce) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("daily_pack");
    TownWitness witness(*home, local.Game());
    constexpr int hasEnded = 33104;
    local.Game().RefuseOnce("home/receivelpbonus", hasEnded);
    ASSERT_TRUE(Press("packButton"));
    ASSERT_TRUE(ReadNotice("This pack has ended."));
    EXPECT_EQ(witness.Tell(),
              "shows dialogRoot/HomeDialog; hides rightSideObj0/packButton; grows HomeDialog/messageDialog; asks "
              "home/receivelpbonus");
    EXPECT_FALSE(Driver::Shows("packButton"));
    for (const char* place : {"toMyRoom", "toAdventure"}) {
        ASSERT_TRUE(Press(place));
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        StepSeconds(1);
    }
    EXPECT_TRUE(Driver::Shows("packFrash") && Driver::Shows("packStar")) << "its first day";
    witness.Tell();
    ASSERT_TRUE(Press("packButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("closeBtn"); }));
    StepSeconds(0.3);
    EXPECT_EQ(StateOf("HomeShopPack"),
              "What is in it | Until 06/22 0:00 | Day 1 | Crystal x10 | Day 2 | Potion x5 | Heals 300 HP. | Day 3 | "
              "Crystal x10 | Day 4 | Iron ore x10 | The smith powers up weapons with it. | Day 5 | Crystal x10 | "
              "Details | Close");
    EXPECT_EQ(witness.Tell(),
              "shows systemUiRoot/HomeLoginPackBonus; hides packButton/packBadge packFrash packStar; grows "
              "HomeShopPack/bg; asks home/receivelpbonus");
    ASSERT_TRUE(Until([] { return Driver::Shows("getTitle"); }));
    EXPECT_FALSE(Driver::Shows("packFrash") || Driver::Shows("packStar") || Driver::Shows("packBatch"));
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("getAnim")) << "the day is stamped";
    EXPECT_TRUE(Driver::Shows("Crystals x10")) << "what he received";
    EXPECT_EQ(
        PicturesOf("HomeLoginPackBonus"),
        "pack_4002, cell thing, kx_common_icon_crystal, cell thing, Potion, cell thing, kx_common_icon_crystal, cell "
        "thing, Iron ore, found in the ground, cell thing, kx_common_icon_crystal, cell thing, kx_common_icon_crystal");
    EXPECT_FALSE(Driver::Press("toTemple")) << "it would stay behind over the other place";
    EXPECT_EQ(StateOf("dialogRoot"), "");
    ASSERT_TRUE(Press("getCloseBtn"));
    ASSERT_TRUE(Until([] { return !Driver::Shows("getTitle"); }));
    ASSERT_TRUE(Press("closeBtn"));
    ASSERT_TRUE(Until([] { return !Driver::Shows("closeBtn"); }));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("packButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("closeBtn"); }));
    StepSeconds(2);
    EXPECT_FALSE(Driver::Shows("getTitle")) << "only to be looked at until tomorrow";
    EXPECT_TRUE(Driver::Shows("getAnim")) << "with its stamp";
    EXPECT_EQ(StateOf("dialogRoot"), "");
    Driver::Back();
    EXPECT_TRUE(Until([] { return !Driver::Shows("closeBtn"); })) << "the back key closes it";
    for (const char* place : {"toMyRoom", "toAdventure"}) {
        ASSERT_TRUE(Press(place));
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
        StepSeconds(1);
    }
    EXPECT_TRUE(Driver::Shows("packButton"));
    EXPECT_FALSE(Driver::Shows("packFrash") || Driver::Shows("packStar") || Driver::Shows("packBatch"))
        << "there is nothing to receive today";
    engine::Clock::Get().SetWall(engine::Clock::Get().UtcTicks() + 24 * 60 * 60 * engine::TicksPerSecond);
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    EXPECT_TRUE(Driver::Shows("packFrash") && Driver::Shows("packBatch") && !Driver::Shows("packStar"))
        << "the next day";
}

}  // namespace
