/*
 * Buys room for the item box with crystals and checks that the purchase holds on the client after
 * a return to the town. The player gets exactly the price of two steps, then cancels, is refused
 * by the server, asks for more than he can pay, and at last pays. The steps share one extension
 * window, so each detour has to end with that window in front again.
 */
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/storage/HomeMyRoomItemStorage.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

TEST_F(TownTest, ABoxIsMadeLargerForCrystalsAndStaysSo) {
    // Reads the account afresh at each call, so it can be asked before and after paying.
    const auto crystals = [] {
        Ostravins::WebApi::Container::Gem gems;
        Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
        return gems.Total();
    };
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("box");
    // Client and server each keep their own count, so both are set to 20, the price of two steps
    // of ten.
    Ostravins::Database::ClientDatabase::MyAccount()->SetGem({.gemF = 20});  // just enough
    local.Game().Change([](localworld::Accounts& accounts, auto&) { accounts.All()[0]->gems = {.gemF = 20}; });
    home->ToItemStorage(Ostravins::ItemCategory::All, Ostravins::StorageMenuType::Detail);
    ASSERT_TRUE(Settle<HomeMyRoomItemStorageCtrl>());
    ASSERT_TRUE(Press("chargeButton"));
    StepSeconds(0.5);
    Transcript transcript("box");
    transcript.Note("Extend");
    ASSERT_TRUE(PressAndWait("BoxExtensionWindow/bg/ok"));
    ASSERT_TRUE(PressAndWait("shopDialog/bg/buttons/cansel"));
    // The next purchase fails once. The three presses ask for it, confirm it and close the notice,
    // which leads back to the extension window.
    local.Game().RefuseOnce("player/storage", 21001);
    for (const char* button : {"BoxExtensionWindow/bg/ok", "shopDialog/bg/buttons/ok", "singleButton"})
        ASSERT_TRUE(PressAndWait(button));
    // Dragged far right the slider stops at the dearest choice, far left at the cheapest. The dear
    // one is tried and can't be paid with 20 crystals; the cheap one is left standing for the next
    // step.
    for (const auto& [way, price] : {std::pair(1000.0f, "Price: 250 crystals"), {-1000.0f, "Price: 10 crystals"}}) {
        ASSERT_TRUE(Driver::DragOn("BoxExtensionWindow/bg/slider", {way, 0}));
        EXPECT_TRUE(Driver::Shows(price)) << "he may choose again";
        if (way < 0) continue;
        ASSERT_TRUE(PressAndWait("BoxExtensionWindow/bg/ok"));
        ASSERT_TRUE(PressAndWait("Back")) << "he can't pay for that";
    }
    // One step up from the cheapest choice: 10 becomes 20.
    ASSERT_TRUE(Press("BoxExtensionWindow/bg/add"));
    StepSeconds(0.3);
    transcript.Note("Twice as much");
    EXPECT_EQ(StateOf("BoxExtensionWindow"),
              "Extend Item box | 10 crystals for 10 more in the Item box | Item box now: 50 | Price: 20 crystals | 20 "
              "| - | 10 | 250 | + | Cancel | Extend");
    ASSERT_TRUE(Press("BoxExtensionWindow/bg/ok"));
    StepSeconds(0.5);
    transcript.Note("Pay?");
    // The dialog shows both sides of the bargain: crystals go from 20 to 0, room from 50 to 70.
    EXPECT_EQ(StateOf("shopDialog"),
              "Extend | Pay 20 crystals for 20 more in the Item box? | Crystals | 20 | 0 | → | Room | 50 | 70 | → | "
              "Cancel | OK");
    EXPECT_EQ(PicturesOf("shopDialog"), "kx_common_icon_crystal, kx_shop_icon_box_expansion_s");
    // Thirty presses in as many frames must buy once. A second purchase would show as a capacity
    // above 70.
    for (int frame = 0; frame < 30; ++frame) Driver::Press("buttons/ok"), Step();  // by an impatient finger
    const auto capacity = [] { return Ostravins::OstravinsSystemUtil::GetNowBoxStorage(BoxCategory::Item); };
    ASSERT_TRUE(Until([&] { return capacity() == 70; })) << "two steps of ten";
    EXPECT_EQ(Ostravins::OstravinsSystemUtil::GetNowBoxStorage(BoxCategory::SkillRune), 50u) << "this box alone";
    EXPECT_EQ(crystals(), 0u);
    EXPECT_TRUE(Until([] { return Driver::Shows("6/70"); }));
    EXPECT_TRUE(KnowsWhatHeOwns());
    StepSeconds(1);
    transcript.Note("Extended");
    EXPECT_EQ(transcript.Changes(), "");
    // Leaves the storage and comes back to the town, to see that the new numbers outlast the
    // screen.
    Driver::Back();
    ASSERT_TRUE(ToTown());
    EXPECT_EQ(capacity(), 70u);
    EXPECT_EQ(crystals(), 0u);
}

}  // namespace
