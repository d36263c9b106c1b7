#include <algorithm>

#include "framework/FadeController.h"
#include "gameplay_common/EquipCompositeData.h"
#include "gameplay_common/EquipmentListItem.h"
#include "home/blacksmith/forge/HomeBlacksmithEquipAwakeEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithEquipCompositeEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithEquipPowerup.h"
#include "home/blacksmith/forge/HomeBlacksmithEquipPowerupEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithUI.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/blacksmith/materials/HomeBlacksmithEquipAwake.h"
#include "home/blacksmith/materials/HomeBlacksmithEquipComposite.h"
#include "home/blacksmith/materials/HomeBlacksmithEquipCompositeMaterial.h"
#include "home/blacksmith/materials/HomeBlacksmithMaterialSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::WebApi::Container::Equipment;

class SmithyTest : public TownTest {
protected:
    static constexpr std::int64_t sword = 1;

    testing::AssertionResult ToSmithy() {
        for (const auto& step : {ToTown(), CloseNotices(), Press("toBlacksmith")})
            if (!step) return step;
        return Settle<HomeBlackSmithTopCtrl>();
    }
    /// As the client knows it.
    static Equipment Piece(std::int64_t eAid) {
        engine::List<Equipment> pieces{};
        Ostravins::Database::ClientDatabase::MyAccount()->GetEquipments(pieces);
        const auto* piece = std::ranges::find(pieces, eAid, &Equipment::eAid);
        return piece == pieces.end() ? Equipment() : *piece;
    }
    static std::uint32_t Gold() {
        Ostravins::WebApi::Container::Gold gold;
        Ostravins::Database::ClientDatabase::MyAccount()->GetGold(gold);
        return gold.Total();
    }
    /// From the smithy's menu to the work on the player's sword, which leads every list.
    template <class Work>
    testing::AssertionResult Begin(std::string_view menuButton) {
        if (auto pressed = Press(menuButton); !pressed) return pressed;
        if (auto listed = Settle<HomeBlacksmithEquipSelectCtrl>(); !listed) return listed;
        if (auto chosen = Press("Content/0"); !chosen) return chosen;
        return Settle<Work>();
    }
    /// Looks at the scene at the forge until that shows, and goes on.
    template <class Effect>
    testing::AssertionResult Watch(std::string_view result, bool isSkipped) {
        if (auto shown = Settle<Effect>(); !shown) return shown;
        if (Driver::Shows(result)) return testing::AssertionFailure() << "it was over at once";
        if (isSkipped && !Driver::Press("button")) return testing::AssertionFailure() << "nothing skips it";
        if (auto told = Until([result] { return Driver::Shows(result); }); !told) return told;
        StepSeconds(1);
        return Press("button");
    }
    testing::AssertionResult PressPiece(std::int64_t eAid) {
        const engine::SceneObject* list = Driver::Find("equipScrollContent");
        for (const EquipmentListItem* cell : list->AllInChildren<EquipmentListItem>())
            if (cell->GetEquipment().eAid == eAid)
                return Press(cell->Object()->Parent()->Name() + "/" + cell->Object()->Name());
        return testing::AssertionFailure() << "no cell shows " << eAid;
    }
    testing::AssertionResult BackToMenu() {
        Driver::Back();
        if (auto listed = Settle<HomeBlacksmithEquipSelectCtrl>(); !listed) return listed;
        Driver::Back();
        return Settle<HomeBlackSmithTopCtrl>();
    }
};

TEST_F(SmithyTest, ASwordIsPoweredUpAwakenedAndFusedAndStaysSo) {
    constexpr std::int64_t spare = 201, fused[] = {202, 203};
    constexpr std::uint32_t flameSword = 11010002;
    ASSERT_TRUE(ToTown());
    local.Game().Change([&](localworld::Accounts& accounts, localworld::Town&) {
        localworld::Account& player = *accounts.All()[0];
        std::vector<Equipment> pieces = player.equipments.Copy();
        for (const std::int64_t id : {fused[0], fused[1], spare})
            pieces.push_back({.eAid = id, .iID = flameSword, .eLV = 1, .syLV = 1, .coLV = 1});
        player.equipments = pieces;
    });
    ASSERT_TRUE(ToSmithy());
    std::uint32_t gold = Gold();
    const auto pays = [&gold](std::uint32_t price) { return std::exchange(gold, Gold()) == gold + price; };

    ASSERT_TRUE(Begin<HomeBlacksmithEquipPowerupCtrl>("powerupBtn"));
    for (const std::uint32_t level : {2u, 3u, 4u}) {
        ASSERT_TRUE(Press("upgradeButton"));
        ASSERT_TRUE(Watch<HomeBlacksmithEquipPowerupEffectCtrl>("POWERED UP", level == 2));
        EXPECT_EQ(Piece(sword).eLV, level);
        EXPECT_TRUE(pays(level * 100));
        if (level < 4) ASSERT_TRUE(Settle<HomeBlacksmithEquipPowerupCtrl>()) << "there is more to be had";
    }
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>()) << "it can be no better before it is awakened";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());

    ASSERT_TRUE(Begin<HomeBlacksmithEquipAwakeCtrl>("awakeBtn"));
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    for (int stone = 0; stone < 2; ++stone) ASSERT_TRUE(Press("plusBtn"));
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(Press("goldAndOrbButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipAwakeEffectCtrl>("AWAKENED", true));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    EXPECT_EQ(Piece(sword).syLV, 2u);
    EXPECT_TRUE(pays(1000));
    ASSERT_TRUE(BackToMenu());

    ASSERT_TRUE(Begin<HomeBlacksmithEquipCompositeCtrl>("compositeBtn"));
    ASSERT_TRUE(Press("materialIconRoot/baseMaterialItem"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    ASSERT_TRUE(Press("plusBtn"));  // a whetstone
    ASSERT_TRUE(Press("pageTabs/toggles1"));
    StepSeconds(0.5);
    for (const std::int64_t id : fused) ASSERT_TRUE(PressPiece(id));
    ASSERT_TRUE(Press("okBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(Press("excuteBtn"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipCompositeEffectCtrl>("equipCompositeLevel", false));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    const Equipment finished = Piece(sword);
    EXPECT_GE(finished.coExp, 500u);
    EXPECT_GT(finished.coLV, 1u);
    EXPECT_TRUE(KnowsWhatHeOwns());

    ASSERT_TRUE(ToTown());
    const Equipment kept = Piece(sword);
    EXPECT_EQ(std::tuple(kept.eLV, kept.syLV, kept.coLV, kept.coExp),
              std::tuple(4u, 2u, finished.coLV, finished.coExp));
    for (const std::int64_t id : fused) EXPECT_EQ(Piece(id).iID, 0u) << "it was used up";
    EXPECT_EQ(Piece(spare).iID, flameSword) << "what was not chosen is still there";
}

TEST_F(SmithyTest, TheGaugeTellsOfNoLevelThatWasNotReached) {
    ASSERT_TRUE(ToSmithy());
    // Afterwards its 19th level is full but for a hundredth: less than the gauge rises in a frame.
    Ostravins::EquipCompositeData data({.eAid = 1, .iID = 11010001, .eLV = 1, .syLV = 3, .coExp = 18782, .coLV = 19});
    data.SetAbrasiveData(20040001, 1);
    CommonUI::Instance()->InputMask()->LockInput(InputMask::LockType::ConnectingImage);
    CommonUI::Instance()->FadeCtrl()->FadeOut(0.5f);
    home->ToBlacksmithEquipCompositeEffect(data, 0);
    ASSERT_TRUE(Until([] { return Driver::Shows("equipCompositeLevel"); }, 20));
    for (int i = 0; i < 60; ++i, Step()) ASSERT_FALSE(Driver::Shows("LEVEL UP"));
    EXPECT_TRUE(Driver::Shows("Lv.19  +200 EXP"));
}

TEST_F(SmithyTest, WhatCantBeComposedIsNotListedForIt) {
    ASSERT_TRUE(ToSmithy());
    ASSERT_TRUE(Press("awakeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(Press("equipGroupToggles2"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Accessory box"); }));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());
    ASSERT_TRUE(Press("compositeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    EXPECT_TRUE(Driver::Shows("Weapon box"));
}

TEST_F(SmithyTest, WhoIsCalledAwayFromTheForgeCanGoOn) {
    for (const double untilCalled : {0.1, 0.5, 1.0}) {
        ASSERT_TRUE(untilCalled > 0.1 ? Press("toBlacksmith") : ToSmithy());
        ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());
        ASSERT_TRUE(Begin<HomeBlacksmithEquipPowerupCtrl>("powerupBtn"));
        ASSERT_TRUE(Press("upgradeButton"));
        StepSeconds(untilCalled);
        home->ToHomeMain(true);
        ASSERT_TRUE(Settle<HomeGuildTopCtrl>(20)) << untilCalled;
    }
    EXPECT_TRUE(Press("toTemple"));
}

TEST_F(SmithyTest, WhoIsCalledAwayFromSortingHasChosenNothing) {
    ASSERT_TRUE(ToSmithy());
    ASSERT_TRUE(Press("compositeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(Press("sortButton"));
    StepSeconds(0.5);
    ASSERT_TRUE(Press("orderTgl1"));
    home->ToHomeMain(true);
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>(20));
    EXPECT_FALSE(Driver::Shows("HomeEquipSortFilter"));
    ASSERT_TRUE(Press("toBlacksmith"));
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());
    ASSERT_TRUE(Press("compositeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    EXPECT_TRUE(Driver::Shows("Sort: Kind"));
}

TEST_F(SmithyTest, TheBackKeyClosesFirstWhatLiesOverTheWork) {
    ASSERT_TRUE(ToSmithy());
    const auto back = [this](std::string_view button) {
        const auto pressed = Press(button);
        StepSeconds(0.5);
        Driver::Back();
        StepSeconds(0.5);
        return pressed;
    };
    ASSERT_TRUE(Begin<HomeBlacksmithEquipPowerupCtrl>("powerupBtn"));
    for (const char* button : {"infoBtn", "materialRoot/materialIcon/button"}) ASSERT_TRUE(back(button));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipPowerupCtrl>());
    EXPECT_TRUE(Press("infoBtn")) << "nothing covers it";
    StepSeconds(0.5);
    Driver::Back();
    StepSeconds(0.5);
    ASSERT_TRUE(BackToMenu());

    ASSERT_TRUE(Begin<HomeBlacksmithEquipCompositeCtrl>("compositeBtn"));
    ASSERT_TRUE(Press("materialIconRoot/baseMaterialItem"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    ASSERT_TRUE(Press("pageTabs/toggles1"));
    ASSERT_TRUE(back("sortButton"));
    EXPECT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    EXPECT_FALSE(Driver::Shows("HomeEquipSortFilter"));
}

TEST_F(SmithyTest, WhoIsCalledAwayIsNotBroughtBack) {
    using Day = localworld::GameServer::Day;
    ASSERT_TRUE(ToSmithy());
    ASSERT_TRUE(Begin<HomeBlacksmithEquipPowerupCtrl>("powerupBtn"));
    local.Game().SetDay(Day::Slow);
    ASSERT_TRUE(Press("upgradeButton"));
    home->ToHomeMain(true);
    StepSeconds(3);
    local.Game().SetDay(Day::Good);
    ASSERT_TRUE(Until([] { return Piece(sword).eLV == 2; })) << "what the server did is stored all the same";
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());

    ASSERT_TRUE(Press("toBlacksmith"));
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());
    ASSERT_TRUE(Begin<HomeBlacksmithEquipPowerupCtrl>("powerupBtn"));
    ASSERT_TRUE(Press("upgradeButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipPowerupEffectCtrl>());
    ASSERT_TRUE(Driver::Press("button"));
    ASSERT_TRUE(Until([] { return Driver::Shows("POWERED UP"); }));
    ASSERT_TRUE(Press("button"));
    StepSeconds(0.2);  // the screen still darkens
    home->ToHomeMain(true);
    StepSeconds(2);
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
}

}  // namespace
