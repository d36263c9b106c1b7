#include <fmt/format.h>

#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ItemCategory.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;
using Ostravins::EquipFuncType, Ostravins::EquipGroup, Ostravins::ShopType, Ostravins::StorageMenuType;
using Equipment = Ostravins::WebApi::Container::Equipment;

/// A place of the town, and what is pressed there one after the other. "<" is the back key, and "!" is before what
/// can't be pressed.
struct Visit {
    void (*go)(SceneHome&);
    std::vector<const char*> presses;
};

/// The same places for somebody who has nothing and for somebody who has it all.
class MeansTest : public TownTest {
protected:
    void Go(const std::vector<Visit>& visits) {
        for (const auto& [go, presses] : visits) {
            go(*home);
            StepSeconds(0.2);
            ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
            StepSeconds(0.8);
            for (const std::string_view press : presses) {
                if (press == "<") Driver::Back();
                else if (press.starts_with('!')) EXPECT_FALSE(Driver::Press(press.substr(1))) << press;
                else EXPECT_TRUE(Press(press));
                StepSeconds(1);
            }
        }
    }
};

TEST_F(MeansTest, WhoHasNothingIsToldSoEverywhere) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.golds = {}, player.gems = {};
        player.user.sOrb = 0;
        const auto all = [](const auto&) { return true; };
        localworld::Remove(player.items, all), localworld::Remove(player.portables, all);
        localworld::Remove(player.srunes, all);
        constexpr std::uint32_t greatsword = 12010001;
        std::vector<Equipment> pieces(player.equipments.begin(), player.equipments.begin() + 3);
        pieces.push_back({.eAid = 8, .iID = greatsword, .eLV = 1, .syLV = 1, .coLV = 1, .flags = 1});  // locked
        player.equipments = pieces;
        for (auto& job : player.jobs) job.sPoint = 0;
    }));
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoom();
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    Record("nothing");
    Go({
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Items", "chargeButton", "BoxExtensionWindow/bg/ok"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Accessories"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Skill runes"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Special items"}},
        {[](SceneHome& town) { town.ToPalette(HomePaletteEditCtrl_ViewType::MyRoom, nullptr); }, {"itemPanel/slots0"}},
        {[](SceneHome& town) { town.ToMyRoomEquip(); }, {"accessorys0"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"powerupBtn", "Content/0"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"awakeBtn", "equipGroupToggles2"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"compositeBtn", "Content/0"}},
        {[](SceneHome& town) { town.ToTemple(); }, {"Skills"}},
        {[](SceneHome& town) { town.ToShopItem(ShopType::Zell); }, {"list/1", "doubleLeftButton"}},
        {[](SceneHome& town) { town.ToShop(); }, {}},
        {[](SceneHome& town) { town.ToShopItem(ShopType::Gem); }, {"list/1", "doubleLeftButton"}},
        {[](SceneHome& town) { town.ToShop(); }, {}},
        {[](SceneHome& town) { town.ToShopItem(ShopType::Orb); }, {}},
        {[](SceneHome& town) { town.ToShopGold(); }, {"0/crystalMenu/button", "doubleLeftButton"}},
        {[](SceneHome& town) { town.ToGacha(); }, {"0/button", "draw1/button"}},
    });
}

TEST_F(MeansTest, WhoHasItAllFindsNoMoreToGain) {
    isToldAll = false;  // that skills were looked at, the server remembers for the next visit
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        constexpr std::uint32_t flameSword = 11010002, ironSword = 11010001, hat = 21010001, charm = 31010002,
                                strengthRune = 60010001, potion = 10010001, mage = 310100;
        player.Learn(10'000'000);
        player.golds.goldF = 9'999'999;
        player.info.maxC1 = player.info.maxC2 = player.info.maxC3 = player.info.maxC4 = player.info.maxC6 = 10;
        const auto give =
            [&](std::uint32_t piece, int count, std::uint32_t power, std::uint32_t awakened, std::uint32_t level) {
                for (int i = 0; i < count; ++i)
                    localworld::Append(
                        player.equipments,
                        {.eAid = 100 + static_cast<std::int64_t>(player.equipments.size()),
                         .iID = piece,
                         .eLV = power,
                         .syLV = awakened,
                         .coLV = level});
            };
        give(flameSword, 1, 6, 3, 20);
        give(ironSword, 6, 1, 1, 1);
        // One of his swords is nearly as good as it gets; a mage has two of the others, and one is locked.
        player.equipments[0].coLV = 9, player.equipments[0].coExp = 3600;
        for (auto& job : player.jobs) job.jLV = std::max(job.jLV, 4u);  // for sub-equipment
        const std::size_t others = player.equipments.size() - 3;
        player.equipments[others].flags = 1;
        localworld::Append(player.decks, {.jID = mage, .dID = 2, .slot1 = player.equipments[others + 1].eAid});
        localworld::Append(
            player.subdecks, {.jID = mage, .dID = 1, .slot = 1, .eAid = player.equipments[others + 2].eAid});
        give(hat, 12, 1, 1, 1);
        give(charm, 12, 1, 3, 1);
        for (std::int64_t rune = 0; rune < 12; ++rune)
            localworld::Append(player.srunes, {.srAid = 100 + rune, .iID = strengthRune, .srLV = 1});
        for (auto& item : player.items) item.num = item.iID == potion ? 999 : 99;
    }));
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoom();
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    Record("plenty");
    Go({
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Items", "chargeButton", "<"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Accessories"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Skill runes"}},
        {[](SceneHome& town) { town.ToMyRoomMixing(); }, {"0/selectButton", "<"}},
        {[](SceneHome& town) { town.ToShopItem(ShopType::Zell); }, {"list/3", "<", "list/5", "<"}},
        {[](SceneHome& town) { town.ToShop(); }, {}},
        {[](SceneHome& town) { town.ToShopBox(); }, {"buttons0", "<", "buttons3", "<", "<"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"powerupBtn", "Content/1"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"awakeBtn", "Content/0", "materialIcons0/selectIcon"}},
        {[](SceneHome& town) { town.ToBlacksmith(); },
         {"compositeBtn", "Content/0", "materialIconRoot/baseMaterialItem", "plusBtn", "plusBtn", "plusBtn", "plusBtn",
          "plusBtn", "plusBtn", "pageTabs/toggles1"}},
        {[](SceneHome& town) {
             town.ToItemStorage(Ostravins::ItemCategory::Battle, StorageMenuType::InPouchSelect, 0, engine::Absent);
         },
         {"list/4", "!list/5", "list/4"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {}},
        {[](SceneHome& town) {
             town.ToItemStorage(Ostravins::ItemCategory::Battle, StorageMenuType::InPouch, 3, engine::Absent);
         },
         {"list/0"}},
        {[](SceneHome& town) { town.ToTempleJobSelect(); }, {}},
        {[](SceneHome& town) { town.ToTemple(); }, {"Skills"}},
        {[](SceneHome& town) { town.ToHomeMain(true); }, {"questButton"}},
    });
    Change([](localworld::Account& player) {
        std::string pouch;
        for (const auto& packed : player.portables)
            pouch += fmt::format("{}: {} x{}; ", packed.slot, packed.iID, packed.num);
        EXPECT_EQ(pouch, "0: 10010001 x10; 1: 10010002 x5; 2: 10010003 x5; 3: 10010003 x5; 4: 0 x0; ")
            << "a bomb in the slot that was open, and the others are filled up";
    });
}

/// His boxes are full and no fuller, and he has two of each thing and the price of one.
TEST_F(MeansTest, WhoHasJustEnoughLacksNothing) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        constexpr std::uint32_t bomb = 10010003;
        for (auto& item : player.items) item.num = 2;
        localworld::Remove(player.portables, [](const auto& packed) { return packed.iID == bomb; });
        std::vector<Equipment> pieces = player.equipments.Copy();
        pieces[5].syLV = 3, pieces[5].eLV = 5, pieces[5].coLV = 19;  // a step from the best that it can be
        player.equipments = pieces;
        player.golds.goldF = 1500, player.gems.gemF = 45, player.user.sOrb = 20;
        player.info.maxC1 = 6, player.info.maxC2 = 2, player.info.maxC3 = 1, player.info.maxC4 = 6,
        player.info.maxC6 = 6;
    }));
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoom();
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    Record("just_enough");
    Go({
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); },
         {"Items", "HomeMyRoomItemStorage/footer/sellButton", "Fire bomb", "sellSelect/plus", "<"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Weapons"}},
        {[](SceneHome& town) { town.ToMyRoomStorageTop(); }, {"Skill runes"}},
        {[](SceneHome& town) { town.ToMyRoomMixing(); },
         {"0/selectButton", "HomeMyRoomMixingCountWindow/bg/plus", "<"}},
        {[](SceneHome& town) { town.ToPalette(HomePaletteEditCtrl_ViewType::MyRoom, nullptr); },
         {"itemPanel/slots2", "Fire bomb", "itemPanel/slots2", "<", "<"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"compositeBtn"}},
        {[](SceneHome& town) { town.ToBlacksmith(); }, {"powerupBtn"}},
        {[](SceneHome& town) { town.ToShopItem(ShopType::Zell); }, {"list/3", "<"}},
        {[](SceneHome& town) { town.ToShop(); }, {}},
        {[](SceneHome& town) { town.ToShopItem(ShopType::Orb); }, {"list/2", "<"}},
        {[](SceneHome& town) { town.ToShop(); }, {}},
        {[](SceneHome& town) { town.ToShopGold(); }, {"1/crystalMenu/button", "<"}},
        {[](SceneHome& town) { town.ToHomeMain(true); }, {"questButton"}},
    });
    EXPECT_EQ(Screen(), "HomeQuestMultiSelect") << "no box has more than it holds";
}

TEST_F(MeansTest, WhatTheServerRefusesIsToldAndChangesNothing) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoom();
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    Record("refused");
    const std::pair<const char*, Visit> refusals[]{
        {"equipment/upgrade",
         {[](SceneHome& town) { town.ToBlacksmith(); }, {"powerupBtn", "Content/0", "upgradeButton"}}},
        {"equipment/composite",
         {[](SceneHome& town) { town.ToBlacksmith(); },
          {"compositeBtn", "Content/0", "materialIconRoot/baseMaterialItem", "plusBtn", "okBtn", "excuteBtn"}}},
        {"equipment/synthesis",
         {[](SceneHome& town) { town.ToBlacksmith(); },
          {"awakeBtn", "Content/0", "materialIcons0/selectIcon", "plusBtn", "plusBtn", "okButton",
           "goldAndOrbButton"}}},
        {"skill/upgrade",
         {[](SceneHome& town) { town.ToTemple(); },
          {"Skills", "skillList/0/button", "HomeTempleSkillLearning/okButton"}}},
        {"player/change",
         {[](SceneHome& town) { town.ToTempleJobSelect(); },
          {"jobList/1/button", "changeButton", "doubleRightButton"}}},
        {"item/mix",
         {[](SceneHome& town) { town.ToMyRoomMixing(); },
          {"0/selectButton", "HomeMyRoomMixingCountWindow/bg/yesButton"}}},
        {"srune/sell",
         {[](SceneHome& town) { town.ToSkillRuneStorage(StorageMenuType::Detail); },
          {"HomeSkillRuneStorage/footer/sellButton", "Rune of hide", "footerSellDecisionButton",
           "sellPopUpDecisionButton"}}},
        {"player/storage",
         {[](SceneHome& town) { town.ToMyRoomStorageTop(); },
          {"Items", "chargeButton", "BoxExtensionWindow/bg/ok", "buttons/ok"}}},
        {"shop/exgold", {[](SceneHome& town) { town.ToShopGold(); }, {"0/crystalMenu/button", "buttons/ok"}}},
        {"shop/buymenu", {[](SceneHome& town) { town.ToShopItem(ShopType::Zell); }, {"list/1", "buttons/ok"}}},
        {"equipment/sell",
         {[](SceneHome& town) { town.ToMyRoomStorageEquip(EquipFuncType::Detail, EquipGroup::Weapon); },
          {"sellButton", "Content/5", "footerSellDecisionButton", "sellPopUpDecisionButton"}}},
        {"item/sell",
         {[](SceneHome& town) { town.ToMyRoomStorageTop(); },
          {"Items", "HomeMyRoomItemStorage/footer/sellButton", "Fire bomb", "sellSelect/okButton", "check/yesButton"}}},
        {"item/setbag",
         {[](SceneHome& town) {
              town.ToItemStorage(Ostravins::ItemCategory::Battle, StorageMenuType::InPouchSelect, 0, engine::Absent);
          },
          {"Fire bomb", "entryButton"}}},
        {"skill/reset",
         {[](SceneHome& town) { town.ToTempleSkillSelect(110100, true); },
          {"skillList/4/button", "HomeTempleSkillLearning/okButton", "tapButton", "resetButton", "Yes"}}},
        {"home/missionreward", {[](SceneHome& town) { town.ToMissionList(); }, {"Change equipment"}}},
        {"home/takefmenu", {[](SceneHome& town) { town.ToFoodOrder(true); }, {"foodButton", "Meat stew", "okButton"}}},
        {"home/drink", {[](SceneHome& town) { town.ToFoodOrder(true); }, {"drinkButton", "Lucky juice", "okButton"}}},
    };
    std::string heard;
    for (const auto& [call, visit] : refusals) {
        constexpr int anyError = 21001;
        local.Game().RefuseOnce(call, anyError);
        Heard(), local.Game().TakeCalls();
        Go({visit});
        StepSeconds(2);
        EXPECT_EQ(std::ranges::count(local.Game().TakeCalls(), call), 1) << call;
        heard += std::string(call) + " " + Heard() + "; ";
        while (Driver::Shows("singleButton")) ASSERT_TRUE(PressAndWait("singleButton"));
        EXPECT_TRUE(KnowsWhatHeOwns()) << call;
        home->ToHomeMain(true);
        ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    }
    EXPECT_EQ(heard,
              "equipment/upgrade ; equipment/composite ; equipment/synthesis ; "
              "skill/upgrade ; player/change ; item/mix 1100290; srune/sell ; player/storage ; shop/exgold ; "
              "shop/buymenu ; equipment/sell ; item/sell ; item/setbag 1100960; skill/reset 1100800; "
              "home/missionreward ; home/takefmenu 2000101 x2; home/drink 2000101 x2; ")
        << "nothing sounds as if it were done";
}

}  // namespace
