#include "engine/Device.h"
#include "home/myroom/HomeEquipmentDetail.h"
#include "home/shop/HomeShopItem.h"
#include "home/shop/draw/GachaObjects.h"
#include "home/shop/draw/HomeGachaBackground.h"
#include "home/shop/draw/HomeGachaEffect.h"
#include "home/shop/gacha/GachaSelectRoutableList.h"
#include "home/shop/gacha/HomeGachaDetail.h"
#include "home/shop/gacha/HomeGachaTop.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "tests/support/Course.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/StageWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class GachaTest : public TownTest {
protected:
    testing::AssertionResult ToDetail(const char* entry) {
        if (auto came = ToTown(); !came) return came;
        if (auto closed = CloseNotices(); !closed) return closed;
        if (auto pressed = Press("toGacha"); !pressed) return pressed;
        if (auto settled = Settle<HomeGachaTopCtrl>(); !settled) return settled;
        if (auto pressed = Press(entry); !pressed) return pressed;
        return Settle<HomeGachaDetailCtrl>();
    }
    static std::size_t OwnedPieces() {
        engine::List<Ostravins::WebApi::Container::Equipment> pieces{};
        Ostravins::Database::ClientDatabase::MyAccount()->GetEquipments(pieces);
        return pieces.size();
    }
    static std::uint32_t Crystals() {
        Ostravins::WebApi::Container::Gem gems;
        Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
        return gems.Total();
    }
    testing::AssertionResult Shoot() {
        return Until([] { return Driver::Find("GachaPullFontAnim") && Driver::DragOn("arrowDrag", {0, -350}); });
    }
    /// Up to the crystal that waits for the arrow.
    testing::AssertionResult DrawTen() {
        if (auto came = ToTown(); !came) return came;
        local.Game().Change([](localworld::Accounts& accounts, localworld::Town& town) {
            accounts.All()[0]->gems.gemF = 330;  // just enough for ten, and for another
            town.random = [drawn = 0u]() mutable { return drawn += 37; };
        });
        if (auto came = ToDetail("0/button"); !came) return came;
        const std::size_t pieces = OwnedPieces();
        if (auto pressed = Press("draw2/button"); !pressed) return pressed;
        StepSeconds(0.3);
        StageWitness stage(*home);
        if (auto pressed = Press("HomeGachaConfirmPopup/dialog/okButton"); !pressed) return pressed;
        if (auto settled = Settle<HomeGachaEffectCtrl>(); !settled) return settled;
        StepSeconds(1);
        EXPECT_EQ(stage.Tell(),
                  "Chr_npc_0090 Talk, Talk, Talk, Talk; Chr_npc_0100 Talk; crystalObjects0 Next; crystalObjects1 Next; "
                  "crystalObjects2 Next; gachaCamera Next; shows Chr_npc_0090, Chr_npc_0090, Chr_npc_0100, "
                  "Chr_npc_0090, Chr_npc_0090; shines 501, 501..., 501..., 501..., 503, 505, 506 11, 639..., 639..., "
                  "639..., 639..., 762..., 799 2, 799 3")
            << "who stands there foretells the best of them";
        EXPECT_EQ(OwnedPieces(), pieces + 10);
        EXPECT_EQ(Crystals(), 30u);
        EXPECT_TRUE(KnowsWhatHeOwns());
        return Shoot();
    }
    /// Each piece that is new is shown by itself, until the player goes on.
    testing::AssertionResult GoOnToTheGrid() {
        const auto shown = Until([] { return Driver::Shows("HomeGachaEffect/okBtn") || (Driver::Back(), false); }, 90);
        if (!shown) return shown;
        StepSeconds(1);
        EXPECT_EQ(StateOf("HomeGachaEffect"), "OK | Results | SR | Orbs: 72");
        EXPECT_EQ(PicturesOf("HomeGachaEffect"),
                  "cell 3, Ember wand, kx_common_icon_rod_01, cell 2, Long spear, kx_common_icon_lance_01, cell 3, "
                  "Hunting bow, kx_common_icon_bow_01, cell 2, Greatsword, kx_common_icon_big_sword_01, cell 2, War "
                  "axe, kx_common_icon_axe_01, cell 3, Ember wand, kx_common_icon_rod_01, cell 2, Long spear, "
                  "kx_common_icon_lance_01, cell 4, Storm spear, kx_common_icon_lance_01, cell 3, Ember wand, "
                  "kx_common_icon_rod_01, cell 2, Long spear, kx_common_icon_lance_01, kx_common_icon_orb");
        return testing::AssertionSuccess();
    }
};

TEST_F(GachaTest, ADrawIsPaidOnceAndShowsWhatTheStorageThenHolds) {
    ASSERT_TRUE(ToDetail("0/button"));
    const std::size_t pieces = OwnedPieces();
    const std::uint32_t crystals = Crystals();
    ASSERT_TRUE(Press("draw0/button"));
    StepSeconds(0.3);  // the window grows
    ASSERT_TRUE(Press("HomeGachaConfirmPopup/dialog/okButton"));
    Driver::Back();  // too late
    ASSERT_TRUE(Settle<HomeGachaEffectCtrl>());
    EXPECT_EQ(OwnedPieces(), pieces + 1);
    EXPECT_EQ(Crystals(), crystals) << "the first button takes the ticket";
    EXPECT_TRUE(KnowsWhatHeOwns());
    for (int shots = 0; shots < 3 && !Driver::Shows("HomeGachaEffect/nameText"); ++shots) {
        ASSERT_TRUE(Shoot());
        StepSeconds(12);
    }
    ASSERT_TRUE(Until([] { return Driver::Shows("HomeGachaEffect/nameText"); }));
    StepSeconds(3);
    Driver::TapAt(engine::Vec2(Driver::Find("HomeGachaEffect/nameText")->Position()));
    EXPECT_TRUE(Until([] { return Driver::Shows("HomeGachaEffect/EquipmentDetail"); })) << "a tap anywhere goes on";
}

TEST_F(GachaTest, WhatItHoldsCanBeRead) {
    ASSERT_TRUE(ToDetail("0/button"));
    Record("draws");
    EXPECT_EQ(StateOf("buttonRoot"), "Tickets: 1 | With a ticket | 30 | With crystals | 300 | With crystals");
    StepSeconds(0.5);
    TownWitness witness(*home, local.Game());
    EXPECT_EQ(StateOf("HomeGachaDetail"),
              "Arms of the guild | Details | Chances | Elements | Values | Skills | Sword | 20％ | Strong arm | 2 | 13 "
              "| 23 | 7% | The values are those at its highest level. | Its blade never cools. | Values | Greatsword | "
              "13 | 4 | 3% | The values are those at its highest level. | Heavy enough to end an "
              "argument at once. | From 01/01 00:00 to 12/31 00:00 | Tickets: 1 | With a ticket | 30 | With crystals | "
              "300 | With crystals | ◀ | ▶");
    EXPECT_EQ(
        PicturesOf("HomeGachaDetail"),
        " , kx_gacha_bg_001, kx_gacha_frame_001, Flame sword, type 1, Fire, ⚔️, R, passive_5001, STR, 6, 1, 1, "
        "INT, "
        "TEC, CRI, kx_gacha_bg_001, kx_gacha_frame_001, Greatsword, type 2, N+, STR, 9, 2, 1, DEF, TEC, CRI, Draw "
        "once, Draw ticket,  , Draw once, kx_common_icon_crystal,  , Draw ten, kx_common_icon_crystal,  ");
    ASSERT_TRUE(Press("rightButtons0"));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(), "slides Viewport/Content; sounds 1100060");
    ASSERT_TRUE(PressAndWait("draw2/button"));
    EXPECT_EQ(StateOf("messageDialogRect"),
              "Not enough crystals | You don't have enough crystals. / Go to the shop? | Back | To the shop")
        << "ten are too dear";
    ASSERT_TRUE(PressAndWait("doubleLeftButton"));
    witness.Tell();
    ASSERT_TRUE(PressAndWait("draw1/button"));
    EXPECT_EQ(witness.Tell(), "shows HomeGachaDetail/HomeGachaConfirmPopup; grows HomeGachaConfirmPopup/dialog");
    EXPECT_EQ(StateOf("HomeGachaConfirmPopup"),
              "Arms of the guild | You have | 100 | Pay 30 crystals / for “Arms of the guild” x1? | Draw | Back");
    ASSERT_TRUE(PressAndWait("HomeGachaConfirmPopup/dialog/cancelButton"));
    ASSERT_TRUE(Press("detailButton"));
    ASSERT_TRUE(Until([] { return !engine::WebView::All().empty(); }));
    const engine::Vec4 edges = engine::WebView::All()[0]->margins;
    EXPECT_GT(engine::Screen::Width() - edges.x - edges.z, 400);
    EXPECT_GT(engine::Screen::Height() - edges.y - edges.w, 400);
    ASSERT_TRUE(Driver::Shows("draw2"));
    witness.Tell();
    for (int i = 0; i < 2; ++i) Driver::Back(), StepSeconds(1);
    ASSERT_TRUE(Settle<HomeGachaTopCtrl>());
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/title, uiRoot/HomeGachaTop; hides leftSideObjs0/returnButton, "
              "uiRoot/HomeGachaDetail; slides Content/0 1 2, commonHeader/leftSideObjs0 "
              "rightSideObjs0");
    EXPECT_EQ(StateOf("HomeGachaTop") + "; " + PicturesOf("HomeGachaTop"),
              "Until 12/31 00:00 | Until 12/31 00:00 | Until 12/31 00:00; Arms of the guild, Choose your own, One for "
              "the road");
    ASSERT_TRUE(Press("1/button"));
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(
        StateOf("HomeGachaDetail"),
        "Choose your own | Details | Chances | Values | Spear | 23 | 9% | The values are those at its highest "
        "level. | Keeps wolves at a polite distance. | Elements | Values | Skills | Spear | 25％ | Dragon slayer | "
        "Second blade | 1 | 30 | 11% | The values are those at its highest level. | It whistles before it "
        "strikes. Dragons know the sound. | From 01/01 00:00 to 12/31 00:00 | 150 | With crystals | ◀ | ◀ | ▶ | "
        "▶");
    EXPECT_EQ(
        PicturesOf("HomeGachaDetail"),
        " , kx_gacha_bg_001, kx_gacha_frame_001, Long spear, type 3, N+, STR, 0, 0, 1, TEC, CRI, "
        "kx_gacha_bg_001, kx_gacha_frame_001, Storm spear, type 3, Wind, ⚔️, 🐉, SR, passive_5001, STR, 8, 3, 1, "
        "TEC, CRI, "
        "kx_gacha_window_select_001, kx_gacha_window_select_001, kx_gacha_window_select_002, "
        "kx_gacha_window_select_002, kx_gacha_window_select_001, Draw once, kx_common_icon_crystal,  ");
    for (const auto& [arrow, isSecond] : {std::pair("rightButtons1", true), {"leftButtons1", false}}) {
        ASSERT_TRUE(Press(arrow));
        StepSeconds(1);
        if (isSecond)
            EXPECT_EQ(StateOf("HomeGachaDetail"),
                      "Choose your own | Details | Chances | Values | Axe | 1 | 15% | The values are those at its "
                      "highest level. | It felled trees before it fell on slimes. | From 01/01 00:00 to 12/31 00:00 | "
                      "150 | With crystals | ◀ | ▶");
        ASSERT_TRUE(Press("percentButton"));
        ASSERT_TRUE(Until([] { return !engine::WebView::All().empty(); }));
        const std::string& page = engine::WebView::All()[0]->url;
        EXPECT_NE(page.find(isSecond ? "/gacha/4_odds.html" : "/gacha/2_odds.html"), std::string::npos) << page;
        Driver::Back();
        StepSeconds(1);
        if (isSecond)
            EXPECT_EQ(PicturesOf("HomeGachaDetail/routableList"),
                      "kx_gacha_window_select_002, kx_gacha_window_select_002, kx_gacha_window_select_001, "
                      "kx_gacha_window_select_001, kx_gacha_window_select_002");
    }
    EXPECT_TRUE(StateOf("HomeGachaDetail").find("| Spear |") != std::string::npos) << "the first again";
    Transcript swipes("draw", "courses");
    Course course(*Driver::Find("HomeGachaDetail/routableList"));
    for (const auto& [distance, kind] : {std::pair(-200.0f, "| Axe |"), {200.0f, "| Spear |"}}) {
        ASSERT_TRUE(Driver::DragOn("HomeGachaDetail/routableList", {distance, 0}));
        StepSeconds(1);
        EXPECT_TRUE(StateOf("HomeGachaDetail").find(kind) != std::string::npos) << "by a finger";
        swipes.Write(distance < 0 ? "A finger goes to the left" : "And to the right", course.Tell());
    }
    EXPECT_EQ(swipes.Changes(), "");
    const auto* choices = Driver::Find("HomeGachaDetail/routableList")->Get<GachaSelectRoutableList>();
    ASSERT_TRUE(std::ranges::any_of(choices->GetItems(), [&](const auto& item) {
        return choices->StepsTo(*item) != 0 && Driver::Press(item->Object());
    }));
    StepSeconds(1);
    EXPECT_TRUE(StateOf("HomeGachaDetail").find("| Axe |") != std::string::npos) << "whoever taps its picture has it";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGachaTopCtrl>());
    ASSERT_TRUE(Press("2/button"));
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>());
    EXPECT_EQ(StateOf("buttonRoot"), "Tickets: 1 | With a ticket");
    EXPECT_FALSE(Driver::Shows("rightButtons0"));
    EXPECT_FALSE(Driver::Shows("draw2")) << "this one is drawn from one by one";
}

TEST_F(GachaTest, WhoLacksTheOnlyTicketFindsWhereTheyAreSold) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        localworld::Remove(player.items, [](const auto&) { return true; });
    }));
    ASSERT_TRUE(ToDetail("2/button"));
    EXPECT_TRUE(Driver::Shows("You have no ticket for this."));
    ASSERT_TRUE(Press("helpButton"));
    ASSERT_TRUE(Settle<HomeShopItemCtrl>());
    EXPECT_TRUE(Driver::Shows("Draw ticket x1"));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>());
}

TEST_F(GachaTest, WhoLooksCloserAtAPieceFindsItsPageAgain) {
    constexpr const char* piece = "HomeGachaPageListItem/button";
    ASSERT_TRUE(ToDetail("0/button"));
    ASSERT_TRUE(PressAndWait("rightButtons0"));
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(Press(piece));
        ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
        EXPECT_TRUE(PicturesOf("HomeEquipmentDetail").starts_with("cell 2, Greatsword"));
        ASSERT_TRUE(Press("returnButton"));
        ASSERT_TRUE(Settle<HomeGachaDetailCtrl>());
    }
    Driver::Back();
    ASSERT_TRUE(Settle<HomeGachaTopCtrl>());
    ASSERT_TRUE(Press("0/button"));
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>());
    ASSERT_TRUE(Press(piece)) << "who comes anew begins at the first";
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
    EXPECT_TRUE(PicturesOf("HomeEquipmentDetail").starts_with("cell 3, Flame sword"));
}

TEST_F(GachaTest, APageThatIsClosedWhileItOpensStaysAway) {
    ASSERT_TRUE(ToDetail("0/button"));
    ASSERT_TRUE(Press("detailButton"));
    Step(3);
    Driver::Back();
    StepSeconds(1);
    EXPECT_TRUE(engine::WebView::All().empty());
    EXPECT_TRUE(Press("returnButton")) << "nothing covers the screen";
}

TEST_F(GachaTest, WhoIsCalledAwayFromTheQuestionGoesOn) {
    ASSERT_TRUE(ToDetail("0/button"));
    ASSERT_TRUE(Press("draw0/button"));
    ASSERT_TRUE(Until([] { return Driver::Shows("HomeGachaConfirmPopup/dialog/okButton"); }));
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>(20));
    EXPECT_TRUE(Press("toMyRoom")) << "nothing lies over the town";
}

TEST_F(GachaTest, ARefusedDrawIsTold) {
    ASSERT_TRUE(ToDetail("0/button"));
    Record("refused_draw");
    local.Game().RefuseOnce("gacha/execute", 33102);
    ASSERT_TRUE(Press("draw0/button"));
    StepSeconds(0.3);
    ASSERT_TRUE(Press("HomeGachaConfirmPopup/dialog/okButton"));
    EXPECT_TRUE(ReadNotice("This could not be bought."));
}

TEST_F(GachaTest, APieceThatTheGameDoesNotKnowLeavesAWayOut) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToGachaDetail(1, false);
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>(20));
    home->ToGachaEffect({.iID = std::vector<std::uint32_t>{99999999}, .nu = std::vector<std::uint32_t>{1}});
    ASSERT_TRUE(Shoot());
    const auto hasLeft = [this] { return home->GetUIManager()->IsCurCtrlType<HomeGachaDetailCtrl>(); };
    EXPECT_TRUE(Until([&] { return hasLeft() || (StepSeconds(0.5), Driver::Back(), false); }, 60));
}

TEST_F(GachaTest, EachKindOfPieceIsShownInItsOwnWay) {
    constexpr std::uint32_t armour = 22010002, bow = 15010001;
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToGachaDetail(1, false);
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>(20));
    home->ToGachaEffect({.iID = std::vector<std::uint32_t>{armour, bow}, .nu = std::vector<std::uint32_t>{1, 1}});
    ASSERT_TRUE(Shoot());
    Record("drawn_pieces");
    for (int taps = 0; taps < 20 && !Driver::Shows("HomeGachaEffect/okBtn"); ++taps) {
        StepSeconds(2);
        Driver::Back();
    }
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("HomeGachaEffect/okBtn"));
}

TEST_F(GachaTest, TheRarestPieceHasItsGreatShow) {
    ASSERT_TRUE(ToDetail("0/button"));
    local.Game().Change([](auto&, localworld::Town& town) { town.random = [] { return 99u; }; });
    StepSeconds(0.1);  // at this moment its crystal looks worse than it is
    ASSERT_TRUE(Press("draw0/button"));
    StepSeconds(0.3);
    ASSERT_TRUE(Press("HomeGachaConfirmPopup/dialog/okButton"));
    StageWitness stage(*home);
    Heard();
    ASSERT_TRUE(Settle<HomeGachaEffectCtrl>());
    Record("rarest_draw");
    ASSERT_TRUE(Until([] { return Driver::Find("GachaPullFontAnim") != nullptr; }));
    StepSeconds(0.5);
    EXPECT_EQ(stage.Tell(),
              "Chr_npc_0090 Talk, Talk, Talk; Chr_npc_0100 Talk, Talk; crystalObjects0 Next; gachaCamera Next; shows "
              "Chr_npc_0100, Chr_npc_0090, Chr_npc_0100, Chr_npc_0090, Chr_npc_0090; shines 501, 503, 503..., 505, 506 "
              "11, 639..., 639..., 639..., 762..., 762..., 799 2, 799 3");
    EXPECT_EQ(Heard(), "1100300, 1100440");
    Driver::DragOn("arrowDrag", {0, -60});
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("GachaPullFontAnim")) << "that was too weak";
    EXPECT_EQ(Heard(), "1100310, 1100920");
    ASSERT_TRUE(Driver::DragOn("arrowDrag", {0, -120})) << "from the string there is little room below";
    StepSeconds(1);
    ASSERT_TRUE(Until([] { return Driver::Shows("GachaPullFontAnim"); }, 20)) << "it turned out better";
    EXPECT_EQ(PicturesOf("GachaPullFontAnim"), "It got better: once more");
    EXPECT_EQ(stage.Tell(),
              "Chr_npc_0090 Idle, Idle, Idle, Talk; Chr_npc_0100 Idle, Idle, Talk; shows crystalObjects0, "
              "crystalObjects1, crystalObjects2, Chr_npc_0090, Chr_npc_0100; hides crystalObjects0, crystalObjects1, "
              "crystalObjects2, Chr_npc_0100, Chr_npc_0090; shines 503 8..., 508, 591, 639, 639, 639, 762, 762");
    EXPECT_EQ(Heard(), "1100310, 1100920, 1100320, 1100330");
    ASSERT_TRUE(Shoot());
    EXPECT_TRUE(Until([] { return Driver::Shows("Dragon sword"); }, 30));
    EXPECT_TRUE(Until([] { return Driver::Shows("SSR"); }));
    StepSeconds(2);
    EXPECT_EQ(stage.Tell(),
              "Chr_npc_0090 Idle; Chr_npc_0100 Idle; hides arrowObject, crystalObjects0, crystalObjects1, "
              "crystalObjects2; shines 505 9, 506 11 8 9, 508, 587..., 591, 639, 639, 639, 762, 762");
    EXPECT_EQ(Heard(), "1100440, 1100310, 1100920, 1100320, 1100330, 1100390, 1100360");
    EXPECT_EQ(StateOf("HomeGachaEffect"), "SSR | Dragon sword | Tap to go on | You can equip it | Orbs: 25");
    EXPECT_EQ(PicturesOf("HomeGachaEffect"), "cell 5, Dragon sword, kx_common_icon_sword_01, kx_common_icon_orb");
    EXPECT_FALSE(HasComplaint("effect") || HasComplaint("sound"));
}

TEST_F(GachaTest, TenAtOnceStandInAGridEvenWhenTheFlightIsSkipped) {
    ASSERT_TRUE(DrawTen());
    Record("draw_of_ten");
    StepSeconds(0.5);
    Driver::Back();  // as a tap does
    ASSERT_TRUE(GoOnToTheGrid());
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("equipIconRoot/equipIcon"));
    StepSeconds(2);
    EXPECT_EQ(StateOf("HomeGachaEffect"),
              "SR | Jobs | Long spear | Keeps wolves at a polite distance. | Spear | You can equip it | 35 | 8 | 5% | "
              "Power-up | 1 | Awakening | Lv.1/10 | Next 100 EXP | Status | Rune slots");
    EXPECT_EQ(witness.Tell(),
              "shows HomeGachaEffect/EquipmentDetail; hides HomeGachaEffect/okBtn resultGainOrbRoot, "
              "resultTitleRoot/GachaResultTitleAnim; slides EquipmentDetail/leftObj rightObj");
    ASSERT_TRUE(Press("leftObj/backBtn"));
    StepSeconds(2);
    EXPECT_EQ(StateOf("HomeGachaEffect"), "OK | Results | SR | Orbs: 72");
    ASSERT_TRUE(Press("equipIconRoot/equipIcon"));
    StepSeconds(2);
    Driver::Back();
    StepSeconds(2);
    EXPECT_EQ(StateOf("HomeGachaEffect"), "OK | Results | SR | Orbs: 72") << "the back key leaves the page, too";
    ASSERT_TRUE(Press("HomeGachaEffect/okBtn"));
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>());
    std::vector<float> row;
    for (const auto& crystal : home->GetUIManager()->GetBackground<HomeGachaBackground>()->CrystalObjects())
        row.push_back(crystal->Object()->Position().x);
    EXPECT_EQ(row, (std::vector<float>{0, -1.3f, 1.3f})) << "the crystals stand side by side for the next draw";

    ASSERT_TRUE(PressAndWait("draw1/button"));
    ASSERT_TRUE(Press("HomeGachaConfirmPopup/dialog/okButton"));
    StageWitness stage(*home);
    ASSERT_TRUE(Settle<HomeGachaEffectCtrl>());
    ASSERT_TRUE(Shoot());
    ASSERT_TRUE(Until([] { return Driver::Shows("HomeGachaEffect/nameText"); }, 30)) << "now he waits";
    StepSeconds(2);
    EXPECT_EQ(stage.Tell(),
              "Chr_npc_0090 Idle, Idle, Talk, Idle, Idle, Idle; crystalObjects0 Next; crystalObjects1 Next; "
              "crystalObjects2 Next; gachaCamera Next; shows Chr_npc_0090, Chr_npc_0090, Chr_npc_0090, Chr_npc_0090, "
              "Chr_npc_0090; hides arrowObject; shines 501, 506 11, 508, 583, 591, 639, 639, 639, 639, 639");
    ASSERT_TRUE(Until([this] {
        return home->GetUIManager()->IsCurCtrlType<HomeGachaDetailCtrl>() || (StepSeconds(0.5), Driver::Back(), false);
    }));
}

TEST_F(GachaTest, WhoWaitsSeesTheFlightOfTen) {
    KeepLedger("draw");
    ASSERT_TRUE(DrawTen());
    for (int shots = 1; shots < 3 && !Driver::Shows("HomeGachaEffect/nameText"); ++shots) {
        StepSeconds(12);
        if (Driver::Find("GachaPullFontAnim")) Driver::DragOn("arrowDrag", {0, -350});
    }
    ASSERT_TRUE(Until([] { return Driver::Shows("HomeGachaEffect/nameText"); }, 30));
    ASSERT_TRUE(GoOnToTheGrid());
    ASSERT_TRUE(Press("HomeGachaEffect/okBtn"));
    ASSERT_TRUE(Settle<HomeGachaDetailCtrl>());
}

}  // namespace
