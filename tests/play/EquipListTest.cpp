#include <fmt/format.h>

#include "engine/Canvas.h"
#include "gameplay_common/DeckManager.h"
#include "home/blacksmith/forge/HomeBlacksmithUI.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelect.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/myroom/HomeEquipmentDetail.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "tests/support/Allocations.h"
#include "tests/support/TownTest.h"
#include "ui/LimitedScrollListGrid.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using localworld::Account;
using Ostravins::EquipFuncType, Ostravins::EquipGroup, Ostravins::EquipParts;
using Ostravins::Database::ClientDatabase;
namespace Container = Ostravins::WebApi::Container;

class EquipListTest : public TownTest {
protected:
    testing::AssertionResult ToStorage(EquipGroup group = EquipGroup::Weapon) {
        home->ToMyRoom();
        if (auto came = Until([this] { return home->GetUIManager()->IsIdleState(); }); !came) return came;
        home->ToMyRoomStorageEquip(EquipFuncType::Detail, group);
        return Settle<HomeBlacksmithEquipSelectCtrl>();
    }
    static std::uint32_t Gold() {
        Container::Gold gold;
        ClientDatabase::MyAccount()->GetGold(gold);
        return gold.Total();
    }
    static std::size_t Owned() {
        engine::List<Container::Equipment> owned;
        ClientDatabase::MyAccount()->GetEquipments(owned);
        return owned.size();
    }
    static std::string TextOf(std::string_view name) {
        const engine::SceneObject* object = Driver::Find(name);
        return object ? object->Get<engine::Text>()->PlainText() : "";
    }
};

TEST_F(EquipListTest, SellsWhatWasChosenForWhatItIsWorth) {
    ASSERT_TRUE(ToTownWith([](Account& player) {
        std::vector<Container::Equipment> pieces{player.equipments[0]};
        for (std::uint32_t i = 0; i < 3; ++i)  // the newest stand last
            pieces.push_back({.eAid = 20 - i, .iID = 11010001, .eLV = 1, .syNum = i, .syLV = 1, .coLV = 1});
        pieces.push_back({.eAid = 30, .iID = 11010002, .eLV = 2, .syLV = 1, .coLV = 1});
        player.equipments = pieces;
    }));
    ASSERT_TRUE(ToStorage());
    Record("weapons_to_sell");
    const std::uint32_t before = Gold();
    ASSERT_TRUE(PressAndWait("sellButton"));
    EXPECT_FALSE(Driver::Shows("footer/sellButton"));
    EXPECT_FALSE(Driver::Press("footerSellDecisionButton")) << "nothing is chosen";
    for (const char* cell : {"Content/2", "Content/3", "Content/4"}) ASSERT_TRUE(Press(cell));
    EXPECT_EQ(TextOf("footerTotalGold"), "600");
    ASSERT_TRUE(Press("Content/3"));
    EXPECT_EQ(TextOf("footerTotalGold"), "400");
    EXPECT_EQ(TextOf("Content/4/multiSelectIcon/multiSelectNum"), "2");
    ASSERT_TRUE(Press("Content/1"));  // what is worn stays
    EXPECT_EQ(TextOf("footerSelectValue"), "2/20");

    ASSERT_TRUE(PressAndWait("footerSellDecisionButton"));
    Driver::Back();  // only the window closes
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("sellPopUpDecisionButton"));
    ASSERT_TRUE(PressAndWait("footerSellDecisionButton"));
    ASSERT_TRUE(Press("sellPopUpDecisionButton"));
    ASSERT_TRUE(Until([&] { return Gold() == before + 400; }));
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_EQ(Owned(), 3u);

    StepSeconds(1);
    ASSERT_TRUE(Press("Content/0"));  // one that was powered up
    ASSERT_TRUE(PressAndWait("footerSellDecisionButton"));
    ASSERT_TRUE(PressAndWait("sellPopUpDecisionButton"));
    EXPECT_TRUE(Driver::Shows("Some of them were powered up.\nSell them all the same?"));
    ASSERT_TRUE(Press("doubleLeftButton"));
    StepSeconds(1);
    EXPECT_EQ(Owned(), 3u);
    EXPECT_EQ(TextOf("footerSelectValue"), "1/20");
    Driver::Back();  // from the window
    StepSeconds(0.6);
    EXPECT_EQ(StateOf("HomeBlacksmithEquipSelect"),
              "[All] | Sword | Great | Spear | Axe | Bow | Wand | Lv.1 | 2 | 1 | Lv.1 | Cannot be sold | In use | Lv.1 "
              "| Weapon box | 3/50 | Extend");
    EXPECT_EQ(StateOf("commonHeader"), "Sell weapons | Sort: Kind | Filter: Off | Back | Sort");
    Driver::Back();  // to the storage
    StepSeconds(0.6);
    EXPECT_EQ(StateOf("HomeBlacksmithEquipSelect"),
              "[All] | Sword | Great | Spear | Axe | Bow | Wand | Lv.1 | 2 | Lv.1 | In use | Lv.1 | Weapon box | 3/50 "
              "| Extend | Sell");
    EXPECT_EQ(StateOf("commonHeader"), "Weapons | Sort: Kind | Filter: Off | Back | Sort");
    EXPECT_FALSE(Driver::Shows("footerSellDecisionButton"));
    ASSERT_TRUE(PressAndWait("sellButton"));
    EXPECT_EQ(TextOf("footerSelectValue"), "0/20");

    ASSERT_TRUE(ToTown());
    EXPECT_EQ(Gold(), before + 400);
    EXPECT_EQ(Owned(), 3u);
    ASSERT_TRUE(ToStorage(EquipGroup::Armor));
    ASSERT_TRUE(PressAndWait("sellButton"));
    EXPECT_EQ(StateOf("commonHeader"), "Sell armour | Sort: Kind | Filter: Off | Back | (Sort)");
}

TEST_F(EquipListTest, AnArchersOnlyBowCannotBeSold) {
    ASSERT_TRUE(ToTownWith([](Account& player) {
        constexpr std::uint32_t archer = 210100;
        const auto deck = std::ranges::find(player.decks, archer, &Container::Deck::jID);
        const auto bow = std::ranges::find(player.equipments, deck->slot1, &Container::Equipment::eAid);
        player.equipments = {player.equipments[0], *bow};
    }));
    ASSERT_TRUE(ToStorage());
    ASSERT_TRUE(PressAndWait("sellButton"));
    EXPECT_EQ(StateOf("Content/0"), "Lv.1 | A job's last one | Other set");
    Driver::Press("Content/0");
    EXPECT_EQ(TextOf("footerSelectValue"), "0/20");
}

TEST_F(EquipListTest, EachVisitBeginsWithAllAndSaysWhyThereIsNothing) {
    ASSERT_TRUE(ToTownWith([](Account& player) {
        localworld::Remove(player.equipments, [](const auto& piece) { return piece.iID / 10'000'000 == 3; });
    }));
    ASSERT_TRUE(CloseNotices());
    home->ToBlacksmithEquipSelect(EquipFuncType::SubEquipSelectAll, EquipGroup::Weapon, 2);
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    for (const char* button : {"weaponTypeToggles3", "footer/changeButton"}) ASSERT_TRUE(PressAndWait(button));
    ASSERT_TRUE(ToStorage());
    EXPECT_EQ(StateOf("weaponToggleRoot"), "[All] | Sword | Great | Spear | Axe | Bow | Wand");
    ASSERT_TRUE(ToStorage(EquipGroup::Accessory));
    EXPECT_EQ(StateOf("noneText"), "Nothing here yet.");
    home->ToBlacksmith();
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());
    ASSERT_TRUE(Press("compositeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    for (const char* button : {"sortButton", "sortTgl1", "rareTglList4", "HomeEquipSortFilter/bg/okButton"})
        ASSERT_TRUE(PressAndWait(button));
    EXPECT_EQ(StateOf("noneText"), "Nothing matches the filter.");
    for (const char* button : {"sortButton", "HomeEquipSortFilter/bg/resetButton", "HomeEquipSortFilter/bg/okButton",
                               "Content/0", "materialIconRoot/baseMaterialItem", "pageTabs/toggles1", "sortButton",
                               "sortTgl1", "rareTglList4", "HomeEquipSortFilter/bg/okButton"})
        ASSERT_TRUE(PressAndWait(button)) << button;
    EXPECT_EQ(StateOf("equipPage/noneText"), "Nothing matches the filter.") << "though there are materials";
}

TEST_F(EquipListTest, TellsWhatIsInUseAndKeepsWhatWasLockedWhileItWasChosen) {
    KeepLedger("pieces");
    constexpr std::int64_t worn = 31, sub = 32, othersSub = 33, free = 34;
    ASSERT_TRUE(ToTownWith([](Account& player) {
        constexpr std::uint32_t other = 210100;
        player.Begin(other);
        for (Container::Job& job : player.jobs) job.jLV = 4;  // for two slots
        for (const std::int64_t id : {worn, sub, othersSub})
            localworld::Append(player.equipments, {.eAid = id, .iID = 13010001, .eLV = 1, .syLV = 1, .coLV = 1});
        localworld::Append(player.equipments, {.eAid = free, .iID = 13010002, .eLV = 1, .syLV = 2, .coLV = 1});
        localworld::Append(player.decks, {.jID = other, .dID = 2, .slot1 = worn});
        localworld::Append(player.subdecks, {.jID = other, .dID = 2, .slot = 1, .eAid = othersSub});
        localworld::Append(player.subdecks, {.jID = player.user.jID, .dID = 1, .slot = 1, .eAid = sub});
    }));
    ASSERT_TRUE(ToStorage());
    Record("weapons_in_use");
    Heard();
    ASSERT_TRUE(PressAndWait("weaponTypeToggles3"));  // spears
    EXPECT_EQ(Heard(true), "1100120");
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | Other set | Lv.1 | Sub | Lv.1 | Other sub");
    EXPECT_EQ(PicturesOf("Content"),
              "cell 4, Storm spear, kx_common_icon_lance_02, cell 2, Long spear, kx_common_icon_lance_01, cell 2, Long "
              "spear, kx_common_icon_lance_01, cell 2, Long spear, kx_common_icon_lance_01");
    ASSERT_TRUE(PressAndWait("sellButton"));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | Other set | Lv.1 | Sub | Lv.1 | Other sub");
    for (const char* cell : {"Content/1", "Content/3", "Content/0"}) ASSERT_TRUE(Press(cell));
    EXPECT_EQ(
        StateOf("Content"), "Lv.1 | 3 | Lv.1 | Other set | 1 | Lv.1 | A job's last one | Sub | Lv.1 | Other sub | 2")
        << "the other job keeps a spear";
    ASSERT_TRUE(Driver::Hold("Content/3", 1));
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
    EXPECT_FALSE(Driver::Shows("footerSellDecisionButton")) << "it is about this piece only";
    local.Game().SetDelay([] { return engine::Time::Seconds(1); });
    ASSERT_TRUE(Press("lockButton"));
    Driver::Back();  // before the answer
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    local.Game().SetDelay(nullptr);
    EXPECT_EQ(StateOf("Content"), "Lv.1 | 2 | Lv.1 | Other set | 1 | Lv.1 | Sub | Lv.1 | Cannot be sold | Other sub");
    EXPECT_EQ(TextOf("footerSelectValue"), "2/20");
    EXPECT_EQ(std::ranges::count(home->DeckManager()->GetCurrentDeckEquip(), othersSub,
                                 &Ostravins::WebApi::Container::Equipment::eAid),
              0)
        << "what he wears stays";
    ASSERT_TRUE(PressAndWait("footerSellDecisionButton"));
    EXPECT_EQ(StateOf("HomeSellMenu/popup"),
              "Sell | Lv.1 | Lv.1 | These will be sold. | For 600 zell | Continue? | Back | Sell");
    ASSERT_TRUE(PressAndWait("sellPopUpDecisionButton"));
    for (const char* warning : {"are rare", "were powered up", "are in use"}) {
        EXPECT_EQ(StateOf("messageDialogRect"),
                  fmt::format("Sell | Some of them {}. / Sell them all the same? | No | Yes", warning));
        ASSERT_TRUE(PressAndWait("doubleRightButton"));
    }
    ASSERT_TRUE(Until([] { return Driver::Shows("0/20"); }));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Sub | Lv.1 | Cannot be sold | Other sub");
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("commonHeader"), "Sell weapons | Sort: Kind | Filter: Off | Back | Sort");
    EXPECT_TRUE(KnowsWhatHeOwns());
}

TEST_F(EquipListTest, TakesTwentyPiecesAndScrollsThroughThousands) {
    ASSERT_TRUE(ToTownWith([](Account& player) {
        player.info.maxC1 = 2000;
        std::vector<Container::Equipment> pieces = player.equipments.Copy();
        for (std::int64_t i = 0; i < 1000; ++i)
            pieces.push_back({.eAid = 100 + i, .iID = 13010001, .eLV = 1, .syLV = 1, .coLV = 1});
        player.equipments = pieces;
    }));
    ASSERT_TRUE(ToStorage());
    EXPECT_EQ(TextOf("storageValue"), "1006/2000");
    ASSERT_TRUE(PressAndWait("chargeButton"));
    EXPECT_EQ(StateOf("messageDialogRect"), "Extend Weapon box | Weapon box cannot be extended any more. | OK");
    Driver::Back();
    StepSeconds(0.5);
    auto* list = Driver::Find("HomeBlacksmithEquipSelect")->Get<HomeBlacksmithEquipSelect>();
    auto* grid = Driver::Find("scrollRect/Viewport/Content")->Get<LimitedScrollListGrid>();
    const std::function<void()> scroll = [&] {
        for (const float place : {0.9f, 0.89f, 0.0f, 1.0f}) {
            grid->SetScrollPos(place);
            list->UpdateLogic();
        }
    };
    scroll();
    EXPECT_EQ(CountAllocations(scroll), 0u) << "it takes no memory while it scrolls";
    grid->SetScrollPos(0.5f);
    StepSeconds(0.5);
    ASSERT_TRUE(Driver::Hold("Content/500", 1));
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    EXPECT_NEAR(grid->ScrollPos(), 0.5, 0.001) << "the list is where he left it";
    ASSERT_TRUE(PressAndWait("weaponTypeToggles3"));
    EXPECT_EQ(grid->ScrollPos(), 1);
    grid->SetScrollPos(0.25f);
    ASSERT_TRUE(PressAndWait("weaponTypeToggles0"));
    EXPECT_NEAR(grid->ScrollPos(), 0.5, 0.001);
    ASSERT_TRUE(PressAndWait("weaponTypeToggles3"));
    EXPECT_NEAR(grid->ScrollPos(), 0.25, 0.001) << "each kind by itself";
    ASSERT_TRUE(PressAndWait("weaponTypeToggles0"));
    grid->SetScrollPos(1);
    ASSERT_TRUE(PressAndWait("sellButton"));
    for (int i = 3; i < 24; ++i) ASSERT_TRUE(Press("Content/" + std::to_string(i)));
    EXPECT_EQ(TextOf("footerSelectValue"), "20/20");

    const std::size_t owned = Owned();
    ASSERT_TRUE(PressAndWait("footerSellDecisionButton"));
    ASSERT_TRUE(Press("sellPopUpDecisionButton"));
    ASSERT_TRUE(Until([&] { return Owned() == owned - 20; }));
    ASSERT_TRUE(ToTown());
    EXPECT_EQ(Owned(), owned - 20);
}

TEST_F(EquipListTest, ShowsEachSmithWhatHeWorksOn) {
    constexpr std::uint32_t flameSword = 11010002, stormSpear = 13010002, hat = 21010003, whetstone = 20040001,
                            awakenStone = 20030001;
    constexpr std::int64_t alike = 7;
    ASSERT_TRUE(ToTownWith([](Account& player) {
        using Equipment = Container::Equipment;
        std::vector<Equipment> pieces = player.equipments.Copy();
        std::erase_if(pieces, [](const Equipment& piece) { return piece.eAid == alike; });
        pieces[0].syLV = 2;  // he wears it; one like it and two stones are just enough for the next step
        player.equipments = pieces;
        localworld::Append(
            player.equipments, Equipment{.eAid = 21, .iID = flameSword, .eLV = 4, .syLV = 1, .coLV = 10});
        localworld::Append(
            player.equipments, Equipment{.eAid = 22, .iID = flameSword, .eLV = 6, .syLV = 3, .coLV = 20});
        localworld::Append(player.equipments, Equipment{.eAid = 23, .iID = stormSpear, .eLV = 3, .syLV = 1, .coLV = 1});
        localworld::Append(player.equipments, Equipment{.eAid = 24, .iID = stormSpear, .eLV = 2, .syLV = 1, .coLV = 1});
        localworld::Append(player.equipments, Equipment{.eAid = 25, .iID = hat, .eLV = 1, .syLV = 1, .coLV = 1});
        std::vector<Container::Item> items = player.items.Copy();
        std::erase_if(items, [](const Container::Item& item) { return item.iID == whetstone; });
        for (Container::Item& item : items) item.num = item.iID == awakenStone ? 2 : 3;
        player.items = items;
    }));
    ASSERT_TRUE(CloseNotices());
    home->ToBlacksmith();
    Record("smithy_lists");
    struct Case {
        const char* button;
        bool hasAccessories;
        const char *title, *weapons, *armour;
    };
    const Case cases[]{
        {"compositeBtn", false, "What to level up? | Sort: Kind | Filter: Off | Back | Sort",
         "Lv.1 | In use | Lv.1 | Other set | Lv.1 | Other set | Lv.1 | 3 | Lv.1 | 2 | Lv.1 | Lv.10 | 4 | At its "
         "limit "
         "| 6 | All at MAX | Lv.1",
         "Lv.1 | In use | Lv.1 | In use | Lv.1 | Not enough"},
        {"powerupBtn", false, "What to power up? | Sort: Kind | Filter: Off | Back | Sort",
         "Lv.1 | In use | Lv.1 | Other set | Lv.1 | Other set | Lv.1 | 3 | Not enough | Lv.1 | 2 | Lv.1 | "
         "Lv.10 | 4 | At its limit | 6 | All at MAX | Lv.1",
         "Lv.1 | In use | Not enough | Lv.1 | In use | Not enough | Lv.1 | Not enough"},
        {"awakeBtn", true, "What to awaken? | Sort: Kind | Filter: Off | Back | Sort",
         "Lv.1 | In use | Lv.1 | Other set | Lv.1 | Other set | Lv.1 | 3 | Not enough | Lv.1 | 2 | Not enough | "
         "Lv.1 | Lv.10 | 4 | 6 | Fully awakened | Lv.1",
         "Lv.1 | In use | Lv.1 | In use | Lv.1"}};
    for (const auto& [button, hasAccessories, title, weapons, armour] : cases) {
        ASSERT_TRUE(Press(button));
        ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
        EXPECT_EQ(StateOf("commonHeader"), title);
        EXPECT_EQ(StateOf("Content"), weapons);
        EXPECT_EQ(Driver::Shows("equipGroupToggles2"), hasAccessories);
        Driver::Press("Content/7");  // one that can be no better
        StepSeconds(0.5);
        ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
        ASSERT_TRUE(Press("equipGroupToggles1"));
        EXPECT_EQ(StateOf("Content"), armour);
        EXPECT_EQ(TextOf("storageName"), "Armour box");
        ASSERT_TRUE(Press("returnButton"));
        ASSERT_TRUE(Press(button));
        ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
        EXPECT_EQ(
            StateOf("equipGroupToggleRoot"), hasAccessories ? "[Weapon] | Armour | Accessory" : "[Weapon] | Armour");
        if (hasAccessories) ASSERT_TRUE(Press("equipGroupToggles2"));
        ASSERT_TRUE(Press("returnButton"));
    }
    ASSERT_TRUE(Press("compositeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    EXPECT_EQ(StateOf("equipGroupToggleRoot"), "[Weapon] | Armour") << "after accessories";
    ASSERT_TRUE(PressAndWait("sortButton"));
    ASSERT_TRUE(PressAndWait("orderTgl3"));
    ASSERT_TRUE(PressAndWait("sortTgl1"));
    ASSERT_TRUE(PressAndWait("paramTglList1"));
    ASSERT_TRUE(PressAndWait("HomeEquipSortFilter/bg/okButton"));
    EXPECT_EQ(StateOf("commonHeader"), "What to level up? | Sort: STR | Filter: On | Back | Sort");
    EXPECT_EQ(StateOf("Content"),
              "24 | In use | 116 | All at MAX | 72 | At its limit | 58 | 53 | 45 | 20 | 18 | Other set | 4 | Other set")
        << "by what they are worth to him";
    ASSERT_TRUE(PressAndWait("equipGroupToggles1"));
    EXPECT_EQ(StateOf("commonHeader"), "What to level up? | Sort: Kind | Filter: Off | Back | Sort")
        << "armour by itself";
    ASSERT_TRUE(PressAndWait("equipGroupToggles0"));
    ASSERT_TRUE(ToStorage());
    EXPECT_EQ(StateOf("Content"),
              "Lv.1 | Other set | Lv.1 | Other set | Lv.1 | 3 | Lv.1 | 2 | Lv.1 | Lv.10 | 4 | 6 | Lv.1 | In use | Lv.1")
        << "what he wears leads at the smith only";
}

TEST_F(EquipListTest, OffersToTakeOffOnlyWhatCanBeMissing) {
    constexpr std::int64_t greatsword = 8, shield = 10;
    ASSERT_TRUE(ToTownWith([](Account& player) {
        localworld::Append(player.equipments, {.eAid = shield, .iID = 17010001, .eLV = 1, .syLV = 1, .coLV = 1});
        player.PresentJob()->jLV = 4;  // for sub-equipment
        localworld::Append(player.subdecks, {.jID = player.user.jID, .dID = 1, .slot = 0, .eAid = greatsword});
    }));
    ASSERT_TRUE(CloseNotices());
    Record("taking_off");
    const Container::Equipment sword{.eAid = 1, .iID = 11010001, .eLV = 1, .syLV = 1, .coLV = 1},
        ring{.eAid = 9, .iID = 31010001, .eLV = 1, .syLV = 1, .coLV = 1};
    const auto list = [&](EquipParts parts, EquipGroup group, const Container::Equipment& worn) {
        home->ToMyRoomEquipSelect(EquipFuncType::ChangeEquip, parts, group, worn, nullptr);
        return Settle<HomeBlacksmithEquipSelectCtrl>();
    };
    ASSERT_TRUE(list(EquipParts::RightHand, EquipGroup::Weapon, sword));
    EXPECT_EQ(TextOf("storageValue"), "6/50") << "what is in the box";
    EXPECT_TRUE(Driver::Shows("Content/3"));
    EXPECT_FALSE(Driver::Shows("Content/4")) << "the job can't hold more of it";
    ASSERT_TRUE(PressAndWait("Content/0"));
    EXPECT_TRUE(Driver::Shows("changePopup/contents/afterUI"));
    EXPECT_EQ(StateOf("changePopup"),
              "Iron sword | (Lv.1) | 20 | 5 | 2% | Skills | Sword wave | 1 | Now | Greatsword | (Lv.1) | 45 | (+25) | "
              "5 | (+5) "
              "| 2 | (-3) | 2% | After | Cancel | Equip");
    const std::string asked = StateOf("commonHeader");
    ASSERT_TRUE(PressAndWait("changePopup/contents/okButton"));
    EXPECT_EQ(
        StateOf("messageDialogRect"), "In use | This is used as sub-equipment. / Equip it all the same? | No | Yes");
    ASSERT_TRUE(PressAndWait("doubleLeftButton"));
    ASSERT_TRUE(PressAndWait("cancelButton"));
    EXPECT_EQ(asked + "; " + StateOf("commonHeader"),
              "Change equipment | Sort: Kind | Filter: Off | Back | (Sort); Weapons | Sort: Kind | Filter: Off | Back "
              "| Sort");
    home->ReturnUILevel();
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    ASSERT_TRUE(list(EquipParts::LeftHand, EquipGroup::Armor, {}));
    ASSERT_TRUE(PressAndWait("Content/0"));
    EXPECT_EQ(
        StateOf("changePopup"), "Equip this armour? | Wooden shield | (Lv.1) | 15 | 5 | 10 | 20% | Cancel | Equip");
    ASSERT_TRUE(PressAndWait("cancelButton"));
    home->ReturnUILevel();
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    ASSERT_TRUE(list(EquipParts::Acc1, EquipGroup::Accessory, ring));
    EXPECT_EQ(TextOf("storageValue"), "1/50");
    EXPECT_TRUE(Driver::Shows("Content/1")) << "the first cell takes off";
    EXPECT_FALSE(Driver::Shows("Content/0/iconFrame")) << "it shows no piece";
    ASSERT_TRUE(PressAndWait("Content/0"));
    EXPECT_TRUE(Driver::Shows("changePopup/contents/beforeUI"));
    EXPECT_FALSE(Driver::Shows("changePopup/contents/afterUI"));
    EXPECT_EQ(
        StateOf("changePopup"), "Take this accessory off? | Ring of strength | 5 | Skills | Strong arm | 1 | No | Yes");
}

TEST_F(EquipListTest, WhatIsWornAnywhereIsInUse) {
    constexpr std::uint32_t archer = 210100, ring = 31010001;
    ASSERT_TRUE(ToTownWith([](Account& player) {
        player.Begin(archer);
        for (std::int64_t id = 61; id <= 67; ++id)
            localworld::Append(player.equipments, {.eAid = id, .iID = ring, .eLV = 1, .syLV = 1, .coLV = 1});
        for (Container::Job& job : player.jobs) job.jLV = 10;  // for three accessories
        for (Container::Deck& deck : player.decks) {
            const std::int64_t first = deck.jID == archer ? 61 : 64;
            deck.ac1 = first, deck.ac2 = first + 1, deck.ac3 = first + 2;
        }
    }));
    ASSERT_TRUE(ToStorage(EquipGroup::Accessory));
    ASSERT_TRUE(PressAndWait("sellButton"));
    EXPECT_EQ(
        StateOf("Content"),
        "Other set | Other set | Other set | Cannot be sold | In use | Cannot be sold | In use | Cannot be sold | "
        "In use");
}

}  // namespace
