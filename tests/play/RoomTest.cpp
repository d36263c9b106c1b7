#include <fmt/format.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/players/Player.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/myroom/HomeEquipmentDetail.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/myroom/HomeMyRoomSubEquip.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/myroom/SubEquipManager.h"
#include "home/myroom/collection/HomeCollectionDetail.h"
#include "home/myroom/collection/HomeCollectionSelect.h"
#include "home/myroom/collection/HomeCollectionTop.h"
#include "home/myroom/palette/HomePaletteSelectList.h"
#include "home/quest/QuestShortcut.h"
#include "home/skillrune/HomeSkillRuneStorage.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "tests/support/InBattle.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

class RoomTest : public TownTest, protected InBattle {
protected:
    /// Of a player who has come so far.
    testing::AssertionResult ToRoom(std::uint32_t jobLevel = 1) {
        if (auto result = ToTown(); !result) return result;
        Change([jobLevel](localworld::Account& player) { player.PresentJob()->jLV = jobLevel; });
        return ToRoomAgain();
    }
    testing::AssertionResult ToRoomAgain() {
        if (auto result = ToTown(); !result) return result;
        home->ToMyRoom();
        return Settle<HomeMyRoomTopCtrl>();
    }
    Ostravins::DeckManager& Decks() { return *home->DeckManager(); }
    /// To the room, where the server hears of it.
    void LeaveWithoutSubEquipment() {
        EXPECT_EQ(StateOf("HomeMyRoomSubEquip/amountText"), "0/2");
        Driver::Back();
        ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
        Driver::Back();
        ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
        Change([](localworld::Account& player) {
            for (const auto& slot : player.subdecks) EXPECT_EQ(slot.eAid, 0);
        });
    }
};

TEST_F(RoomTest, SubEquipmentThatTheGameChoseMakesThePlayerStrongerForGood) {
    KeepLedger("sub_equipment");
    ASSERT_TRUE(ToRoom(4));
    Record("best_sub_equipment");
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    const std::uint32_t power = Decks().GetTotalParameter();
    ASSERT_TRUE(Press("subEquipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    ASSERT_TRUE(Press("recommendButton"));
    StepSeconds(0.3);  // it still grows
    ASSERT_TRUE(Press("HomeMyRoomSubEquip/recommendedPopup/rect/okButton"));
    ASSERT_TRUE(Until([this] { return Decks().GetCurrentSubEquipManager()->GetSubEquipped() == 2; }));
    const auto first = [this] { return Decks().GetCurrentSubEquipManager()->GetSubEquipList()[0].iID; };
    const std::uint32_t strongest = first();
    EXPECT_GT(Decks().GetTotalParameter(), power);
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("recommendButton"));
    ASSERT_TRUE(PressAndWait("recommendedPopup/rect/toggles1"));
    ASSERT_TRUE(PressAndWait("recommendedPopup/rect/toggles3"));  // the best for magic
    EXPECT_EQ(StateOf("recommendedPopup"),
              "Best choice | Attack | Defence | HP | Strength | Defence | [Intelligence] | Mind | Technique | Critical "
              "| Cancel | OK");
    EXPECT_EQ(PicturesOf("recommendedPopup"), "HP, STR, DEF, INT, MND, TEC, CRI");
    ASSERT_TRUE(PressAndWait("recommendedPopup/rect/okButton"));
    EXPECT_NE(first(), strongest);
    const std::uint32_t stronger = Decks().GetTotalParameter();
    EXPECT_GT(stronger, power);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    EXPECT_TRUE(Until([stronger] { return Driver::Shows(std::to_string(stronger)); })) << "the panel beside him";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());

    ASSERT_TRUE(ToRoomAgain());
    EXPECT_EQ(Decks().GetTotalParameter(), stronger);
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("equipments0/equipPartsButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(PressAndWait("Sub"));
    ASSERT_TRUE(Press("changePopup/contents/okButton"));
    ASSERT_TRUE(ReadNotice("This is used as sub-equipment.", "doubleRightButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("subEquipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    for (const char* answer : {"No", "Yes"}) {
        EXPECT_EQ(StateOf("HomeMyRoomSubEquip/amountText"), "1/2");
        ASSERT_TRUE(PressAndWait("HomeMyRoomSubEquip/resetButton"));
        EXPECT_EQ(StateOf("messageDialogRect"), "Reset | Take off all sub-equipment? | No | Yes");
        ASSERT_TRUE(PressAndWait(answer));
    }
    EXPECT_EQ(StateOf("HomeMyRoomSubEquip"),
              "Filled slots | 0/2 | Nothing equipped | Nothing equipped | Lv.6 | Lv.8 | Lv.10 | Lv.12 | Lv.14 | Lv.16 "
              "| (Reset) | Best choice | Equip all");
    LeaveWithoutSubEquipment();
}

TEST_F(RoomTest, SubEquipmentIsChosenPieceByPieceOrAllAtOnce) {
    constexpr std::uint32_t sword = 11010002, greatsword = 12010001, helm = 21010002, plate = 22010002, robe = 22010004,
                            shield = 17010001;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.PresentJob()->jLV = 4;  // for two slots
        for (const std::uint32_t id : {sword, greatsword, sword})
            player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon), id, 1);
        for (const std::uint32_t id : {helm, robe, plate, shield})
            player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Armor), id, 1);
    }));
    home->ToMyRoom();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    Record("sub_equipment");
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("subEquipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    const auto chosen = [this] {
        std::vector<std::uint32_t> ids;
        for (const auto& piece : Decks().GetCurrentSubEquipManager()->GetSubEquipList()) ids.push_back(piece.iID);
        return ids;
    };
    using Ids = std::vector<std::uint32_t>;
    EXPECT_EQ(StateOf("HomeMyRoomSubEquip/amountText"), "0/2");
    EXPECT_EQ(StateOf("scrollContent/2"), "Lv.6");
    ASSERT_TRUE(PressAndWait("scrollContent/2"));
    EXPECT_EQ(
        StateOf("scrollContent"), "Nothing equipped | Nothing equipped | Lv.6 | Lv.8 | Lv.10 | Lv.12 | Lv.14 | Lv.16");
    EXPECT_TRUE(Driver::Shows("HomeMyRoomSubEquip")) << "that slot is closed";
    const auto choose = [this](std::string_view slot, std::string_view tab, std::string_view piece) {
        for (auto step : {Press(slot), Settle<HomeBlacksmithEquipSelectCtrl>(), PressAndWait(tab), Press(piece)})
            if (!step) return step;
        return Settle<HomeMyRoomSubEquipCtrl>();
    };
    ASSERT_TRUE(choose("scrollContent/1", "weaponTypeToggles2", "Content/0"));
    EXPECT_EQ(chosen(), Ids({0, greatsword}));
    ASSERT_TRUE(choose("scrollContent/0", "weaponTypeToggles2", "Content/0"));
    EXPECT_EQ(chosen(), Ids({greatsword, 0})) << "it is one and goes over";
    ASSERT_TRUE(choose("scrollContent/1", "weaponTypeToggles2", "Content/1"));
    EXPECT_EQ(chosen(), Ids({greatsword, greatsword}));
    ASSERT_TRUE(choose("scrollContent/0", "weaponTypeToggles0", "Content/0"));
    EXPECT_EQ(chosen(), Ids({0, greatsword})) << "the first cell takes off";

    ASSERT_TRUE(Press("allSetButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(PressAndWait("weaponTypeToggles2"));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | Sub | 1") << "what he has there is chosen";
    ASSERT_TRUE(PressAndWait("weaponTypeToggles1"));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | Lv.1 | In use | Lv.1 | Lv.1");
    EXPECT_EQ(StateOf("subEquipSelectMenu/selectValue"), "1/2");
    for (int i = 0; i < 5; ++i) ASSERT_TRUE(Press("Content/" + std::to_string(i)));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | 2 | Lv.1 | Lv.1 | In use | Lv.1 | Lv.1")
        << "two are enough, and what is worn stays";
    ASSERT_TRUE(Press("subEquipSelectMenu/resetButton"));
    for (const char* cell : {"Content/4", "Content/2", "Content/1", "Content/4"}) ASSERT_TRUE(Press(cell));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | 1 | Lv.1 | In use | Lv.1 | Lv.1")
        << "one that is pressed again is left out";
    EXPECT_EQ(StateOf("subEquipSelectMenu/selectValue"), "1/2");
    ASSERT_TRUE(Driver::Hold("Content/0", 1));
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | 1 | Lv.1 | In use | Lv.1 | Lv.1") << "one was only looked at";
    ASSERT_TRUE(PressAndWait("weaponTypeToggles2"));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | Sub");
    ASSERT_TRUE(PressAndWait("weaponTypeToggles1"));
    EXPECT_EQ(StateOf("HomeBlacksmithEquipSelect"),
              "All | [Sword] | Great | Spear | Axe | Bow | Wand | Lv.1 | Lv.1 | 1 | Lv.1 | In use | Lv.1 | Lv.1 | "
              "Weapon box | 9/50 | Extend | To armour | Selected | 1/2 | Reset | OK");
    EXPECT_EQ(StateOf("commonHeader"), "Sub-equipment: all | Sort: Kind | Filter: Off | Back | Sort");
    ASSERT_TRUE(PressAndWait("footer/changeButton"));
    EXPECT_EQ(StateOf("HomeBlacksmithEquipSelect"),
              "[All] | Head | Body | Shield | Lv.1 | Lv.1 | Lv.1 | In use | Lv.1 | Lv.1 | In use | Lv.1 | Armour box | "
              "6/50 | Extend | To weapons | Selected | 1/2 | Reset | OK");
    const std::string
        heads =
            "cell 2, Steel helm, kx_common_icon_light_helmet_01, cell 1, Felt hat, kx_common_icon_triangular_hat_01",
        bodies =
            "cell 1, Scholar's robe, kx_common_icon_vestments_01, cell 2, Armour, kx_common_icon_armor_01, cell 1, "
            "Clothes, kx_common_icon_vestments_01",
        shields = "cell 1, Shield, kx_common_icon_shield_01";
    EXPECT_EQ(PicturesOf("Content"), bodies + ", " + heads + ", " + shields);
    for (const auto& [kind, pieces] :
         {std::pair("armorTypeToggles2", bodies), {"armorTypeToggles3", shields}, {"armorTypeToggles1", heads}}) {
        ASSERT_TRUE(PressAndWait(kind));
        EXPECT_EQ(PicturesOf("Content"), pieces);
    }
    ASSERT_TRUE(PressAndWait("footer/changeButton"));
    EXPECT_EQ(StateOf("Content"), "Lv.1 | Lv.1 | 1 | Lv.1 | In use | Lv.1 | Lv.1");
    ASSERT_TRUE(Press("subEquipSelectMenu/decisionButton"));
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    EXPECT_EQ(chosen(), Ids({sword, 0}));
    EXPECT_EQ(StateOf("HomeMyRoomSubEquip/amountText"), "1/2");
    EXPECT_EQ(StateOf("HomeMyRoomSubEquip/resetButton"), "Reset");
    EXPECT_EQ(PicturesOf("HomeMyRoomSubEquip"), "cell 3, Flame sword, kx_common_icon_sword_01");
    ASSERT_TRUE(Driver::Hold("scrollContent/0", 1));
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
    ASSERT_TRUE(PressAndWait("lockButton"));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_TRUE(KnowsWhatHeOwns());

    ASSERT_TRUE(ToRoomAgain());
    EXPECT_EQ(chosen(), Ids({sword, 0}));
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("subEquipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    ASSERT_TRUE(Press("allSetButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    for (const char* button : {"resetButton", "decisionButton"})
        ASSERT_TRUE(Press("subEquipSelectMenu/" + std::string(button)));
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    LeaveWithoutSubEquipment();
}

TEST_F(RoomTest, APiecesPageWaitsForItsLock) {
    ASSERT_TRUE(ToRoom());
    const auto first = [] {
        engine::List<Ostravins::WebApi::Container::Equipment> owned{};
        Ostravins::Database::ClientDatabase::MyAccount()->GetEquipments(owned);
        return owned[0];
    };
    ASSERT_FALSE(first().IsLock());
    home->ToEquipDetail(first(), true, true);
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
    StepSeconds(1);
    EXPECT_EQ(TextsOf("EquipmentDetail"),
              "Jobs | Iron sword | Back | Every member's first. The smith makes them by the dozen. | Sword | You can "
              "equip it | 20 | 5 | 2% | Power-up | 1 | Awakening | Lv.1/10 | Next 100 EXP | Skills | Sword wave | 1 | "
              "Status | Rune slots");
    EXPECT_FALSE(Driver::Shows("goldText")) << "it has the whole screen";
    EXPECT_TRUE(Driver::Find("EquipmentDetail/modelRoot", false) &&
                Driver::Find("EquipmentDetail/modelRoot", false)->IsActive());
    local.Game().SetDelay([] { return engine::Time::Seconds(1); });
    ASSERT_TRUE(Press("lockButton"));
    ASSERT_TRUE(Press("returnButton"));
    StepSeconds(0.5);
    EXPECT_EQ(Screen(), "HomeEquipmentDetail") << "the screen behind it would go on as if nothing were locked";
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>()) << "he needn't press it again";
    EXPECT_TRUE(first().IsLock());
    EXPECT_TRUE(Driver::Shows("toBlacksmith")) << "the town's footer is back";
}

TEST_F(RoomTest, EachPieceTellsWhatItIsGoodFor) {
    constexpr std::tuple<std::uint32_t, const char*, const char*> pieces[]{
        {13010002,
         "Jobs | Storm spear | Back | It whistles before it strikes. Dragons know the sound. | Spear | You can equip "
         "it | 69 | 13 | 9% | Power-up | 3 | Awakening | Lv.2/15 | Next 300 EXP | ▲ | 25％ | Wind attack | Dragon "
         "slayer | Skills | Second blade | 1 | Status | Rune slots"

         ,
         "cell 4, Storm spear, kx_common_icon_lance_02, Rarity 4, kx_common_icon_job_110100, "
         "kx_common_icon_job_120100, type 3, STR, TEC, CRI, kx_common_object_awakening_select_off_1, "
         "kx_common_icon_lance_02, Wind, ⚔️, 🐉, passive_5001, socket, socket, socket shut"},
        {21010002,
         "Jobs | Steel helm | Back | Rings like a bell when it is hit. | Heavy helm | You can equip it | 16 | 2 | 21 | "
         "Power-up | 3 | Awakening | Lv.2/15 | Next 300 EXP | Skills | Thick skin | 1 | Status | Rune slots",
         "cell 2, Steel helm, kx_common_icon_light_helmet_02, Rarity 2, kx_common_icon_job_110100, "
         "kx_common_icon_job_120100, type 12, DEF, MND, HP, kx_common_object_awakening_select_off_1, "
         "kx_common_icon_light_helmet_02, passive_5002, socket, socket, socket shut"},
        {31010002,
         "Jobs | Ring of life | Back | HP +50. | Accessory | You can equip it | 55 | Awakening | Skills | Giant killer "
         "| "
         "1 | Status",
         "cell 3, Fine ring, kx_common_icon_accesorie_02, Rarity 3, kx_common_icon_job_0, type 16, HP, "
         "kx_common_object_awakening_select_off_1, kx_common_icon_accesorie_02, passive_5001, "
         "kx_common_object_31010002"},
    };
    ASSERT_TRUE(ToRoom());
    Transcript transcript("pieces");
    for (const auto& [piece, texts, pictures] : pieces) {
        home->ToEquipDetail({.eAid = 9, .iID = piece, .eLV = 3, .syLV = 2, .coLV = 2}, true, false);
        ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
        StepSeconds(1);
        transcript.Note("Piece " + std::to_string(piece));
        EXPECT_EQ(TextsOf("EquipmentDetail"), texts);
        EXPECT_EQ(PicturesOf("EquipmentDetail"), pictures);
        Driver::Back();
        ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    }
    constexpr std::uint32_t ironSword = 11010001;
    for (const auto& [level, experience] : {std::pair(2u, 150u), {14u, 10000u}, {15u, 10500u}}) {  // which is the most
        home->ToEquipDetail(
            {.eAid = 9, .iID = ironSword, .eLV = 4, .syLV = 2, .coExp = experience, .coLV = level, .flags = 1}, true,
            true);
        ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
        StepSeconds(1);
        transcript.Note("Level " + std::to_string(level));
        Driver::Back();
        ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(RoomTest, RunesThatTheServerDidNotTakeOffComeOffWithTheNextSave) {
    ASSERT_TRUE(ToTown());
    KeepLedger("rune_slots");
    Change([](localworld::Account& player) {
        player.decksrunes = {{.jID = 210100, .dID = 1, .slot = 1, .sr1 = 1}};  // of another job
    });
    ASSERT_TRUE(ToRoomAgain());
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    for (const char* button : {"runeSetButton", "runeResetAllButton", "Yes"}) {
        ASSERT_TRUE(Press(button));
        StepSeconds(0.5);
    }
    EXPECT_EQ(StateOf("runeResetAllButton"), "(Take all off)") << "there is none left";
    Driver::Back();
    StepSeconds(0.5);
    local.Game().RefuseOnce("deck/removesrune", 21103);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    home->ToHomeMain(true);  // whoever leaves the room saves once more
    EXPECT_TRUE(Until([this] {
        bool isOff = true;
        Change([&](localworld::Account& player) {
            for (const auto& slots : player.decksrunes) isOff = isOff && slots.sr1 == 0;
        });
        return isOff;
    }));
}

TEST_F(RoomTest, ADeckThatTheServerRefusesIsSentOnceMoreAndThenGivenUp) {
    ASSERT_TRUE(ToRoom());
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    const std::string before(Decks().GetCurrentDeck().dName);
    Decks().SetDeckName("another");
    Decks().GetCurrentSubEquipManager()->Reset();
    local.Game().RefuseOnce("deck/setdecks", 21103);
    Driver::Back();
    ASSERT_TRUE(ReadNotice("Something went wrong."));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_EQ(Decks().GetCurrentDeck().dName, "another");
    EXPECT_TRUE(Decks().GetCurrentSubEquipManager()->IsUpdate());
    local.Game().RefuseOnce("deck/setdecks", 21103);
    home->ToHomeMain(true);
    ASSERT_TRUE(ReadNotice("Something went wrong."));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    EXPECT_EQ(Decks().GetCurrentDeck().dName, before);
    EXPECT_FALSE(Decks().HasEdits()) << "or he would read so each time he leaves his room";
}

TEST_F(RoomTest, WhatIsNewIsExplainedOnce) {
    constexpr std::uint32_t guides = 110;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        std::vector<Ostravins::WebApi::Container::Story> stories = player.stories.Copy();
        std::erase_if(stories, [](const auto& story) { return story.evID == guides; });
        player.stories = stories;
    }));
    ASSERT_TRUE(CloseNotices());
    const auto explained = [this](void (*go)(SceneHome&), const char* button) {
        go(*home);
        StepSeconds(1);
        if (button) EXPECT_TRUE(PressAndWait(button));
        StepSeconds(1);
        const std::string guide = Driver::Shows("tipsUI") ? StateOf("tipsUI") : "";
        if (!guide.empty()) Driver::Back();
        StepSeconds(1);
        home->ToHomeMain(true);
        StepSeconds(2);
        return guide;
    };
    for (const auto& [go, button, guide] :
         {std::tuple<void (*)(SceneHome&), const char*, const char*>(
              [](SceneHome& town) { town.ToMyRoomEquip(); }, "runeSetButton",
              "Runes | They sit in your equipment. What was awakened has room for more. | OK"),
          {[](SceneHome& town) { town.ToMyRoomSubEquip(); }, nullptr,
           "Sub-equipment | What you carry in reserve lends you some of its strength. | OK"},
          {[](SceneHome& town) { town.ToMyRoomMixing(); }, nullptr,
           "Mixing | Two materials make something that helps in a fight. | OK"}}) {
        EXPECT_EQ(explained(go, button), guide);
        EXPECT_EQ(explained(go, button), "") << "he has read it";
    }
}

TEST_F(RoomTest, WhatIsStillLockedTellsWhatOpensIt) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        constexpr std::uint32_t guide = 100, untilTheFirstQuest = 0xFFF;
        for (auto& story : player.stories)
            if (story.evID == guide) story.steps = untilTheFirstQuest;
        player.items = engine::List<Ostravins::WebApi::Container::Item>::Empty();
    }));
    ASSERT_TRUE(CloseNotices());
    for (const auto& [go, button, feature] :
         {std::tuple<void (*)(SceneHome&), const char*, std::string>(
              [](SceneHome& town) { town.ToMyRoom(); }, "compoundButon", "Mixing items"),
          {[](SceneHome& town) { town.ToMyRoomEquip(); }, "subEquipButton", "Sub-equipment"},
          {[](SceneHome&) {}, "runeSetButton", "Skill runes"},
          {[](SceneHome& town) {
               town.ToItemStorage(Ostravins::ItemCategory::All, Ostravins::StorageMenuType::Detail);
           },
           "helpButton", "The shop"}}) {
        go(*home);
        StepSeconds(1);
        ASSERT_TRUE(PressAndWait(button));
        EXPECT_EQ(StateOf("messageDialogRect"), feature + " | Clear your first quest | OK");
        Driver::Back();
        StepSeconds(0.5);
    }
}

TEST_F(RoomTest, OnePieceGivesItsRunesBack) {
    ASSERT_TRUE(ToTown());
    Change([](localworld::Account& player) {
        player.srunes = {{.srAid = 1, .iID = 60010001}, {.srAid = 2, .iID = 60010001}};
        player.decksrunes = {{.jID = player.user.jID, .dID = 1, .slot = 1, .sr1 = 1},
                             {.jID = player.user.jID, .dID = 1, .slot = 4, .sr1 = 2}};
    });
    ASSERT_TRUE(ToRoomAgain());
    Record("runes_of_a_piece");
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    StepSeconds(0.5);
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(PressAndWait("runeSetButton"));
    EXPECT_EQ(witness.Tell(),
              "shows HomeMyRoomEquip/grayOutMask, addInfoMask/skillRuneUI; hides equipPartsButton/hacsChangeBtn; "
              "slides HomeMyRoomEquip/runeResetAllButton runeSetButton");
    EXPECT_EQ(
        StateOf("HomeMyRoomEquip"),
        "Acc. 1 | (Nothing equipped) | (Acc. 2 | (Lv.5)) | (Acc. 3 | (Lv.10)) | (Right hand | (Lv.1)) | Rune of "
        "strength | (Awaken / +1) | (Awaken / +2) | Take all off | (Left hand | (Nothing equipped)) | (Head | (Lv.1)) "
        "| Empty | (Awaken / +1) | (Awaken / +2) | (Take all off) | (Body | (Lv.1)) | Rune of strength | (Awaken / "
        "+1) | (Awaken / +2) | Take all off | Sub- / equipment | 0/0 | Skill runes | Take all off");
    EXPECT_EQ(PicturesOf("HomeMyRoomEquip"),
              "cell 1, Iron sword, kx_common_icon_sword_01, passive_5001, cell 1, Felt hat, "
              "kx_common_icon_triangular_hat_01, cell 1, Clothes, kx_common_icon_vestments_01, passive_5001");
    ASSERT_TRUE(Press("equipments0/addInfoMask/skillRuneUI/iconRoot/HomeSkillRuneListItemObj"));
    ASSERT_TRUE(Settle<HomeSkillRuneStorageCtrl>());
    EXPECT_EQ(StateOf("HomeSkillRuneStorage"),
              "Take off | Rune of strength | Usable: All weapons | Body | Rune of strength | Usable: All weapons | "
              "Right hand | Skill rune box | 2/50 | Extend");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("equipments0/addInfoMask/skillRuneUI/resetBtn"));
    ASSERT_TRUE(ReadNotice("Take off all runes of the right hand?", "Yes"));
    StepSeconds(0.5);
    EXPECT_EQ(PicturesOf("HomeMyRoomEquip"),
              "cell 1, Iron sword, kx_common_icon_sword_01, cell 1, Felt hat, kx_common_icon_triangular_hat_01, cell "
              "1, Clothes, kx_common_icon_vestments_01, passive_5001");
    EXPECT_EQ(StateOf("runeResetAllButton"), "Take all off") << "one is left";
    witness.Tell();
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows equipPartsButton/hacsChangeBtn; hides HomeMyRoomEquip/grayOutMask, addInfoMask/skillRuneUI; "
              "slides HomeMyRoomEquip/runeResetAllButton runeSetButton");
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_TRUE(Until([this] {
        std::vector<std::int64_t> worn;
        Change([&](localworld::Account& player) {
            for (const auto& slots : player.decksrunes)
                if (slots.sr1 != 0) worn.push_back(slots.sr1);
        });
        return worn == std::vector<std::int64_t>{2};
    }));
}

TEST_F(RoomTest, AStrongerSwordIsWornByPressesAndStaysOn) {
    constexpr std::uint32_t sword = 11010002;
    ASSERT_TRUE(ToTown());
    KeepLedger("equipment");
    Change([](localworld::Account& player) {
        player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon), sword, 1);
        player.PresentJob()->dID = 9;  // a deck that was never made
    });
    ASSERT_TRUE(ToRoomAgain());
    Record("dressing");
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(
        witness.Tell(),
        "shows header/playerRoot, leftSideObjs0/returnButton, title/titleObj, uiRoot/HomeMyRoomEquip; hides "
        "header/gradation, title/topTitleObj, uiRoot/HomeMyRoomTop; slides commonHeader/leftSideObjs0 rightSideObjs0");
    const std::uint32_t power = Decks().GetTotalParameter();
    ASSERT_NE(Decks().GetDeckEquipParts(0).iID, sword);

    ASSERT_TRUE(Press("equipments0/equipPartsButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    engine::SceneObject* cell = nullptr;
    for (int i = 0; !cell; ++i) {
        cell = Driver::Find("Content/" + std::to_string(i));
        ASSERT_TRUE(cell) << "the sword is not in the list";
        if (cell->Get<EquipmentListItem>()->GetEquipment().iID != sword) cell = nullptr;
    }
    witness.Tell();
    ASSERT_TRUE(Driver::Press(cell));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "shows HomeBlacksmithEquipSelect/changePopup; grows changePopup/contents");
    ASSERT_TRUE(Press("changePopup/contents/okButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeMyRoomEquip, uiRoots0/HomeMyRoomSimpleStatus; hides header/gradation, "
              "rightSideObjs0/sortButton, title/sortInfo, uiRoot/HomeBlacksmithEquipSelect; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0; sounds 1100040");
    EXPECT_TRUE(Driver::Find("equip_11010002", false)) << "he holds it";
    const std::uint32_t stronger = Decks().GetTotalParameter();
    EXPECT_GT(stronger, power);
    EXPECT_TRUE(Until([stronger] { return Driver::Shows(std::to_string(stronger)); })) << "the panel beside him";
    EXPECT_EQ(StateOf("HomeMyRoomSimpleStatus/paramController"),
              "715 | (+115) | 97 | (+62) | 43 | (+13) | 17 | (+7) | 28 | (+13) | 28 | (+8) | 10% | (+4%)");
    ASSERT_TRUE(Press("hacsChangeBtn"));
    StepSeconds(0.5);
    EXPECT_EQ(PicturesOf("equipments2"), "cell 1, Felt hat, kx_common_icon_triangular_hat_01, Head hidden");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, title/topTitleObj, uiRoot/HomeMyRoomTop; hides header/playerRoot, "
              "leftSideObjs0/returnButton, title/titleObj, uiRoot/HomeMyRoomEquip; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0; sounds 1100040; asks deck/setdecks");

    ASSERT_TRUE(ToRoomAgain());
    EXPECT_EQ(Decks().GetDeckEquipParts(0).iID, sword);
    EXPECT_EQ(Decks().GetTotalParameter(), stronger);
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    EXPECT_EQ(StateOf("HomeMyRoomEquip"),
              "Acc. 1 | (Nothing equipped) | (Acc. 2 | (Lv.5)) | (Acc. 3 | (Lv.10)) | Right hand | (Lv.1) | Left hand "
              "| (Nothing equipped) | Head | (Lv.1) | Hat | Body | (Lv.1) | Sub- / equipment | 0/0 | Skill runes | "
              "(Take all off)");
    Change([](localworld::Account& player) {
        EXPECT_EQ(player.PresentJob()->dID, 1u) << "the one he saved";
        EXPECT_TRUE(std::ranges::any_of(player.decks, [](const auto& deck) { return deck.IsHideHacs(); }));
    });
    EXPECT_TRUE(SceneHome::MakeMyAvatarData(*home->TableContainer()).IsHideHacs)
        << "on his portrait and in stories, too";

    const auto strength = Decks().GetActorParameter(Decks().Index()).GetTotalParameter().Str;
    QuestShortcut::Take(10100);
    ASSERT_TRUE(PlayUntil([] { return Own() != nullptr; }));
    EXPECT_EQ(Own()->ParamContainer()->GetTotalParameter().Str, strength) << "what he wears is what fights";
}

TEST_F(RoomTest, APieceThatIsLaidOffTakesItsRunesAlong) {
    constexpr std::int64_t shield = 601, helm = 602, edge = 3, hide = 5, antidote = 6;
    constexpr std::uint32_t archer = 210100, woodenShield = 17010001, steelHelm = 21010002;
    ASSERT_TRUE(ToTownWith([=](localworld::Account& player) {
        std::vector<Ostravins::WebApi::Container::Equipment> pieces = player.equipments.Copy();
        pieces[0].syLV = 3;  // with three slots
        pieces.push_back({.eAid = shield, .iID = woodenShield, .eLV = 1, .syLV = 1, .coLV = 1});
        pieces.push_back({.eAid = helm, .iID = steelHelm, .eLV = 1, .syLV = 1, .coLV = 1});
        player.equipments = pieces;
        for (auto& deck : player.decks)
            if (deck.jID == player.user.jID) deck.slot2 = shield;
        player.decksrunes = {{.jID = player.user.jID, .dID = 1, .slot = 1, .sr1 = edge},
                             {.jID = player.user.jID, .dID = 1, .slot = 2, .sr1 = hide},
                             {.jID = archer, .dID = 1, .slot = 4, .sr3 = antidote}};
    }));
    ASSERT_TRUE(CloseNotices());
    KeepLedger("laid_off");
    home->ToSkillRuneStorage(Ostravins::StorageMenuType::Detail);
    ASSERT_TRUE(Settle<HomeSkillRuneStorageCtrl>());
    Record("laid_off");
    ASSERT_TRUE(PressAndWait("HomeSkillRuneStorage/footer/sellButton"));
    Driver::Back();
    StepSeconds(0.6);
    for (const char* step : {"sortButton", "orderTgl2", "HomeSkillRuneSortFilter/bg/cancelBtn", "sortButton",
                             "orderTgl2", "HomeSkillRuneSortFilter/bg/okButton"})
        ASSERT_TRUE(PressAndWait(step));

    home->ToMyRoom();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(PressAndWait("runeSetButton"));
    ASSERT_TRUE(Press("equipments0/addInfoMask/skillRuneUI/iconRoot/HomeSkillRuneListItemObj"));
    ASSERT_TRUE(Settle<HomeSkillRuneStorageCtrl>());
    ASSERT_TRUE(PressAndWait("Rune of the edge"));
    ASSERT_TRUE(PressAndWait("skillRuneChangePopup/canvas/okButton"));
    ASSERT_TRUE(PressAndWait("doubleRightButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    StepSeconds(0.5);
    Driver::Back();
    StepSeconds(0.5);
    ASSERT_TRUE(PressAndWait("hacsChangeBtn"));
    for (const auto& [part, piece] : {std::pair("equipments0", "Content/0"), {"equipments2", "Content/0"}}) {
        ASSERT_TRUE(Press(std::string(part) + "/equipPartsButton"));
        ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
        ASSERT_TRUE(PressAndWait(piece));
        ASSERT_TRUE(Press("changePopup/contents/okButton"));
        ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
        StepSeconds(1);
    }
    ASSERT_TRUE(PressAndWait("runeSetButton"));
    Driver::Back();
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
}

TEST_F(RoomTest, ADeckHoldsEachThingInOnePlace) {
    ASSERT_TRUE(ToRoom());
    using enum Ostravins::EquipParts;
    using Equipment = Ostravins::DeckManager::Equipment;
    const auto worn = [this](Ostravins::EquipParts part) {
        return Decks().GetDeckEquipParts(static_cast<int>(part)).eAid;
    };
    const Equipment sword{.eAid = 901, .iID = 11010001}, greatsword{.eAid = 902, .iID = 12010001},
        ring{.eAid = 903, .iID = 31010001}, charm{.eAid = 904, .iID = 31010002};
    Decks().ChangeEquipment(LeftHand, {}, sword);
    Decks().ChangeEquipment(RightHand, {}, greatsword);
    EXPECT_EQ(worn(LeftHand), 0) << "it takes both hands";
    Decks().ChangeEquipment(Acc1, {}, ring);
    Decks().ChangeEquipment(Acc2, {}, charm);
    Decks().ReplacementAccessory(Acc1, ring, charm);
    EXPECT_EQ(worn(Acc1), charm.eAid);
    EXPECT_EQ(worn(Acc2), ring.eAid);
    Decks().ChangeEquipment(Acc3, {}, {.eAid = 907, .iID = 31010001});
    Decks().ReplacementAccessory(Acc2, ring, {.eAid = 907, .iID = 31010001});
    EXPECT_EQ(worn(Acc2), 907);
    EXPECT_EQ(worn(Acc3), ring.eAid);
    const Ostravins::DeckManager::SkillRune rune{.srAid = 905};
    for (const int part : {0, 3}) Decks().ChangeSrune(part, 1, {}, rune);
    EXPECT_EQ(Decks().GetDeckSruneAid(0, 1), 0);
    EXPECT_EQ(Decks().GetDeckSruneAid(3, 1), rune.srAid);
    Decks().ChangeEquipment(Body, {}, {.eAid = 906, .iID = 22010002});
    EXPECT_EQ(Decks().GetDeckSruneAid(3, 1), 0) << "it goes with the piece in which it sat";
    Decks().UpdateEquipment({.eAid = 906, .iID = 22010002, .eLV = 2});
    EXPECT_EQ(Decks().GetDeckEquipParts(3).eLV, 2u) << "the smith has improved what is worn";
}

TEST_F(RoomTest, LeavingTheDeckUnchangedAsksNothingOfTheServer) {
    ASSERT_TRUE(ToRoom());
    Record("looking_at_oneself");
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    local.Game().TakeCalls();
    ASSERT_TRUE(Driver::DragOn("HomeMyRoomPlayerCollider", {80, 0}));
    StepSeconds(0.5);
    const engine::Vec3 look = Driver::Find("face_101", false)->Forward();
    EXPECT_EQ(fmt::format("{:.1f} {:.1f}", look.x, look.z), "0.6 -0.8") << "he turns with the finger";
    EXPECT_TRUE(Driver::Shows("equipments0")) << "only a tap on him clears the view, not a turn";
    for (const bool isClear : {true, false}) {
        ASSERT_TRUE(PressAndWait("HomeMyRoomPlayerCollider"));
        for (const char* part : {"equipments0", "accessorys0", "runeSetButton", "returnButton"})
            EXPECT_NE(Driver::Shows(part), isClear) << part;
    }
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    for (const std::string& call : local.Game().TakeCalls()) EXPECT_FALSE(call.starts_with("deck/")) << call;

    constexpr std::int64_t greatsword = 8;
    Decks().ChangeEquipment(Ostravins::EquipParts::RightHand, Decks().GetDeckEquipParts(0),
                            {.eAid = greatsword, .iID = 12010001, .eLV = 1, .syLV = 1, .coLV = 1});
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    EXPECT_EQ(StateOf("equipments0") + "; " + StateOf("equipments1"), "Right hand | (Lv.1); Left hand | Not usable")
        << "it takes both hands";
    EXPECT_FALSE(Driver::Press("equipments1/equipPartsButton") && Settle<HomeBlacksmithEquipSelectCtrl>());
}

TEST_F(RoomTest, WhoLooksAtHimselfAmongHisRunesFindsHisEquipmentAgain) {
    ASSERT_TRUE(ToRoom());
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(PressAndWait("runeSetButton"));
    for (int taps = 0; taps < 3; ++taps) {
        ASSERT_TRUE(PressAndWait("HomeMyRoomPlayerCollider"));
        EXPECT_FALSE(Driver::Shows("runeSetButton")) << "it leads to where he is";
    }
    Driver::Back();
    StepSeconds(0.5);
    for (const char* part : {"equipments0", "accessorys0", "runeSetButton", "returnButton"})
        EXPECT_TRUE(Driver::Shows(part)) << part;
}

TEST_F(RoomTest, WhatIsChosenForThePaletteIsThereAfterARestart) {
    constexpr std::uint32_t feather = 10010004;
    constexpr double untilItOpens = 0.5;  // no window lies under the finger yet as it is lifted
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.Learn(20000);  // and some skills with it
        std::vector<Ostravins::WebApi::Container::Equipment> pieces = player.equipments.Copy();
        pieces[0].eLV = 4;  // which raises what it can do
        player.equipments = pieces;
        constexpr std::uint32_t whirl = 1002;
        for (auto& skill : player.askills)
            if (skill.sID == whirl) skill.sLV = 3;
        player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::ConsumableItem), feather, 3);
    }));
    home->ToMyRoom();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    Record("palette");
    KeepLedger("palette");
    using Best = Ostravins::SubEquipManager::SubEquipParamType;
    for (const auto& piece : Decks().GetCurrentSubEquipManager()->GetRecommendSubEquipData(Best::Str, {}))
        EXPECT_LT(piece.iID, 31000000u) << "accessories can't be worn there";
    ASSERT_TRUE(Press("palletButton"));
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    EXPECT_EQ(
        StateOf("HomePaletteEdit"),
        "Skills | Skills that you take into battle | Heavy slash | Watchtower | First aid | Sword wave | Items | "
        "Items that you take into battle | Potion | 10/10 | Storage | 20 | High potion | 5/5 | Storage | 3 | Fire "
        "bomb | 5/5 | Storage | 5 | No item | Tap to choose");
    StepSeconds(0.5);
    TownWitness witness(*home, local.Game());
    EXPECT_EQ(PicturesOf("HomePaletteEdit"),
              "skill_1001, skill_6001, skill_8001, skill_7001, Potion, High potion, Fire bomb");
    const auto choose = [this](std::string_view slot, std::string_view what, std::string& offer) {
        if (auto listed = Press(slot), came = Settle<HomePaletteSelectListCtrl>(); !listed || !came) return listed;
        offer = StateOf("HomePaletteSelectList");
        if (auto pressed = Press(what); !pressed) return pressed;
        return Settle<HomePaletteEditCtrl>();
    };
    std::string offer;
    ASSERT_TRUE(choose("skillPanel/slots0", "Flame blade", offer));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(), "slides commonHeader/leftSideObjs0 rightSideObjs0; sounds 1100090");
    EXPECT_EQ(offer,
              "Heavy slash | In palette | Flame blade | Watchtower | In palette | First aid | In palette | (3) | Whirl "
              "| War cry | Palisade | (2) | Sword wave | In palette");
    EXPECT_EQ(StateOf("skillPanel"),
              "Skills | Skills that you take into battle | Flame blade | Watchtower | First aid | Sword wave");
    ASSERT_TRUE(choose("skillPanel/slots1", "Flame blade", offer));
    EXPECT_EQ(offer,
              "Watchtower | In palette | Heavy slash | Flame blade | In palette | First aid | In palette | (3) | Whirl "
              "| War cry | Palisade | (2) | Sword wave | In palette");
    ASSERT_TRUE(choose("itemPanel/slots0", "High potion", offer));
    EXPECT_EQ(offer,
              "Potion | x20 | In palette | Return feather | x3 | Fire bomb | x5 | In palette | High potion | x3 | In "
              "palette");
    EXPECT_EQ(StateOf("itemPanel"),
              "Items | Items that you take into battle | High potion | 5/5 | Storage | 3 | Potion | 10/10 | Storage | "
              "20 | Fire bomb | 5/5 | Storage | 5 | No item | Tap to choose");
    ASSERT_TRUE(choose("itemPanel/slots1", "Return feather", offer));
    EXPECT_EQ(StateOf("itemPanel"),
              "Items | Items that you take into battle | High potion | 5/5 | Storage | 3 | Return feather | 1/1 | "
              "Storage | 2 | Fire bomb | 5/5 | Storage | 5 | No item | Tap to choose")
        << "what he carried there goes into the storage";
    ASSERT_TRUE(choose("itemPanel/slots3", "Potion", offer));
    EXPECT_EQ(offer,
              "Return feather | x2 | In palette | Fire bomb | x5 | In palette | High potion | x3 | In palette | Potion "
              "| x30");
    ASSERT_TRUE(choose("itemPanel/slots1", "Fire bomb", offer));
    const std::string skills = StateOf("skillPanel");
    EXPECT_EQ(skills, "Skills | Skills that you take into battle | Watchtower | Flame blade | First aid | Sword wave");
    EXPECT_EQ(StateOf("itemPanel"),
              "Items | Items that you take into battle | High potion | 5/5 | Storage | 3 | Fire bomb | 5/5 | Storage | "
              "5 | Return feather | 1/1 | Storage | 2 | Potion | 10/10 | Storage | 20");
    for (const auto& [slot, row, window, detail] :
         {std::array{"skillPanel/slots3", "Whirl", "skillDetailDialog",
                     "Whirl | 3 | 11 | Hits all around with 160% power. | Close"},
          {"skillPanel/slots3", "Sword wave", "skillDetailDialog",
           "Sword wave | 2 | 8 | The sword's own wave flies out with 140% power. | Close"},
          {"itemPanel/slots2", "Return feather", "HomeItemDetailPopup",
           "Return feather | Owned:    3 | Takes you back to town. / Up to 1 can be taken along. | Close"},
          {"itemPanel/slots2", "Potion", "HomeItemDetailPopup",
           "Potion | Owned:   20 | Heals 300 HP. / Up to 10 can be taken along. | Close"}}) {
        ASSERT_TRUE(Press(slot));
        ASSERT_TRUE(Settle<HomePaletteSelectListCtrl>());
        ASSERT_TRUE(Driver::Hold(row, untilItOpens));
        StepSeconds(0.6);
        EXPECT_EQ(StateOf(window), detail);
        for (int back = 0; back < 2; ++back) Driver::Back(), StepSeconds(0.6);
        ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    }
    EXPECT_EQ(StateOf("skillPanel"), skills) << "nothing was chosen";
    ASSERT_TRUE(Driver::Hold("skillPanel/slots1", untilItOpens));
    StepSeconds(0.6);
    EXPECT_EQ(StateOf("skillDetailDialog"),
              "Flame blade | 1 | 15 | A spell that sets the air before you on fire, 120% power. | Close");
    Driver::Back();
    StepSeconds(0.6);
    ASSERT_TRUE(Driver::Hold("itemPanel/slots1", untilItOpens));
    StepSeconds(0.6);
    EXPECT_EQ(StateOf("HomeItemDetailPopup"),
              "Fire bomb | Owned:    5 | Burns all enemies around. / Up to 5 can be taken along. | Close");
    Driver::Back();
    StepSeconds(0.6);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows title/topTitleObj, uiRoot/HomeMyRoomTop, uiRoots0/HomeMyRoomSimpleStatus; hides "
              "leftSideObjs0/returnButton, title/titleObj, uiRoot/HomePaletteEdit; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0; sounds 1100090, 1100090, 1100090, 1100090, 1100090; asks job/setlauncherbag");
    EXPECT_TRUE(KnowsWhatHeOwns());
    Change([](localworld::Account& player) {
        const auto& saved = player.launchers[0];
        EXPECT_EQ(std::tuple(saved.type.Copy(), saved.sID.Copy(), saved.eAid.Copy()),
                  std::tuple(std::vector<std::uint32_t>{10, 10, 10, 1},
                             std::vector<std::uint32_t>{6001, 1004, 8001, 7001}, std::vector<std::int64_t>{0, 0, 0, 1}))
            << "his sword lends the last one";
    });

    ASSERT_TRUE(ToRoomAgain());
    ASSERT_TRUE(Press("palletButton"));
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    EXPECT_EQ(StateOf("skillPanel"), skills);
    EXPECT_EQ(StateOf("itemPanel"),
              "Items | Items that you take into battle | High potion | 5/5 | Storage | 3 | Fire bomb | 5/5 | Storage | "
              "5 | Return feather | 1/1 | Storage | 2 | Potion | 10/10 | Storage | 20");
    ASSERT_TRUE(Press("itemPanel/slots2"));
    ASSERT_TRUE(Settle<HomePaletteSelectListCtrl>());
    EXPECT_EQ(StateOf("HomePaletteSelectList"),
              "Return feather | x2 | In palette | Fire bomb | x5 | In palette | High potion | x3 | In palette | Potion "
              "| x20 | In palette")
        << "also what is carried whole";
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("equipments0/equipPartsButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(PressAndWait("Content/0"));  // a greatsword
    ASSERT_TRUE(Press("changePopup/contents/okButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    ASSERT_TRUE(Press("palletButton"));
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    EXPECT_EQ(
        StateOf("skillPanel"),
        "Skills | Skills that you take into battle | Watchtower | Flame blade | First aid | No skill | Tap to choose")
        << "his sword has taken its skill along";
    ASSERT_TRUE(choose("skillPanel/slots3", "Whirl", offer));
    ASSERT_TRUE(Press("skillPanel/slots0"));
    ASSERT_TRUE(Settle<HomePaletteSelectListCtrl>());
    home->ToHomeMain(true);
    EXPECT_TRUE(Until([this] {
        std::uint32_t last = 0;
        constexpr std::uint32_t whirl = 1002;
        Change([&](localworld::Account& player) { last = player.launchers[0].sID[3]; });
        return last == whirl;
    })) << "also of somebody who is called away";
}

TEST_F(RoomTest, WhoseWindowIsClosedKeepsWhatHeChangedThere) {
    const auto close = [this] {
        ASSERT_TRUE(home->LeaveRoom());
        ASSERT_TRUE(Until([this] { return !home->GetUIManager()->IsRunning(); }, 2));
    };
    ASSERT_TRUE(ToRoom());
    ASSERT_TRUE(Press("palletButton"));
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    ASSERT_TRUE(Press("skillPanel/slots3"));
    ASSERT_TRUE(Settle<HomePaletteSelectListCtrl>());
    ASSERT_TRUE(Press("Flame blade"));
    ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
    close();
    constexpr std::uint32_t flameBlade = 1004;
    Change([=](localworld::Account& player) { EXPECT_EQ(player.launchers[0].sID[3], flameBlade); });

    ASSERT_TRUE(ToRoom(4));
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("subEquipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomSubEquipCtrl>());
    ASSERT_TRUE(Press("recommendButton"));
    StepSeconds(0.3);  // it still grows
    ASSERT_TRUE(Press("HomeMyRoomSubEquip/recommendedPopup/rect/okButton"));
    ASSERT_TRUE(Until([this] { return Decks().GetCurrentSubEquipManager()->GetSubEquipped() > 0; }));
    close();
    Change([](localworld::Account& player) {
        ASSERT_FALSE(player.subdecks.empty());
        EXPECT_NE(player.subdecks[0].eAid, 0);
    });
}

TEST_F(RoomTest, ASkillWaitsOnThePaletteForTheWeaponThatItNeeds) {
    ASSERT_TRUE(ToRoom());
    for (const auto& [weapon, lastSkill] :
         {std::pair("Content/0", "No skill | Tap to choose"), {"Content/1", "Sword wave"}}) {
        ASSERT_TRUE(Press("equipButton"));
        ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
        ASSERT_TRUE(Press("equipments0/equipPartsButton"));
        ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
        ASSERT_TRUE(PressAndWait(weapon));
        ASSERT_TRUE(Press("changePopup/contents/okButton"));
        ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
        Driver::Back();
        ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
        ASSERT_TRUE(Press("palletButton"));
        ASSERT_TRUE(Settle<HomePaletteEditCtrl>());
        EXPECT_TRUE(StateOf("skillPanel").ends_with(lastSkill)) << StateOf("skillPanel");
        Driver::Back();
        ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    }
}

TEST_F(RoomTest, WhoIsCalledAwayAsHeDressesIsNotBroughtBack) {
    ASSERT_TRUE(ToRoom());
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(Press("equipments0/equipPartsButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(PressAndWait("Content/0"));
    ASSERT_TRUE(Press("changePopup/contents/okButton"));
    home->ToHomeMain(true);
    StepSeconds(2);
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(RoomTest, TheBookTellsOfWhatThePlayerHasMet) {
    constexpr std::uint32_t slime = 100010001, greyfang = 100020002, wing = 20010002;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        for (const std::uint32_t enemy : {slime, greyfang})
            localworld::Append(player.seenEnemies, {.enID = enemy, .num = 1});
        localworld::Append(player.seenItems, {.iID = wing});
    }));
    std::string list, text;
    Record("book");
    const auto read = [this, &list, &text](std::string_view kind, std::string_view page) {
        home->ToCollectionTop();
        for (auto step : {Settle<HomeCollectionTopCtrl>(), Press(kind), Settle<HomeCollectionSelectCtrl>()})
            if (!step) return step;
        list = StateOf("HomeCollectionSelect") + "; " + PicturesOf("HomeCollectionSelect");
        if (auto pressed = Press(page); !pressed) return pressed;
        const auto opened = Settle<HomeCollectionDetailCtrl>();
        text = StateOf("uiRoot/FrontUI") + "; " + PicturesOf("uiRoot/FrontUI");
        StepSeconds(0.5);
        // How high its model stands, and how tall it is.
        const auto* enemies = Driver::Find("enemyModelRoot", false);
        for (const auto* model : {Driver::Find("equip_model", false), enemies ? enemies->Child(0) : nullptr})
            if (model) text += fmt::format("; {:.1f} {:.1f}", model->LocalPosition().y, model->LocalScale().y);
        return opened;
    };
    ASSERT_TRUE(read("HomeCollectionTop/weapon", "No. 001"));
    EXPECT_EQ(list,
              "No. 001 | No. 002 | No. 003 | No. 004 | No. 005 | No. 006 | No. 007 | No. 008 | No. 009 | No. 010 | No. "
              "011 | No. 012; Iron sword, kx_common_icon_sword_01, cell unknown, cell unknown, Greatsword, "
              "kx_common_icon_big_sword_01, cell unknown, cell unknown, Short bow, kx_common_icon_bow_01, Oak wand, "
              "kx_common_icon_rod_01, cell unknown, cell unknown, cell unknown, cell unknown");
    EXPECT_EQ(text, "Iron sword | No. 001 | Every member's first. The smith makes them by the dozen.; ; 0.0 1.0");
    ASSERT_TRUE(read("HomeCollectionTop/armor", "No. 001"));
    EXPECT_EQ(
        list,
        "No. 001 | No. 002 | No. 003 | No. 004 | No. 005 | No. 006 | No. 007 | No. 008 | No. 009 | No. 010 | No. 011; "
        "Felt hat, kx_common_icon_triangular_hat_01, cell unknown, Clothes, kx_common_icon_vestments_01, cell unknown, "
        "cell unknown, cell unknown, cell unknown, cell unknown, cell unknown, cell unknown, cell unknown");
    EXPECT_EQ(text, "Felt hat | No. 001 | Keeps off rain, sun and falling acorns.; ; -0.8 1.0");
    ASSERT_TRUE(read("HomeCollectionTop/accessary", "No. 001"));
    EXPECT_EQ(list, "No. 001 | No. 002; Ring, kx_common_icon_accesorie_01, cell unknown");
    EXPECT_EQ(
        text,
        "Ring of strength | No. 001 | STR +5. | Where to find it | A gift of the guild; kx_common_object_31010001");
    ASSERT_TRUE(read("HomeCollectionTop/battleItem", "No. 001"));
    EXPECT_EQ(list,
              "No. 001 | No. 002 | No. 003 | No. 004; cell thing, Potion, cell thing, High potion, cell thing, Fire "
              "bomb, cell unknown");
    EXPECT_EQ(text,
              "Potion | No. 001 | Heals 300 HP. | It tastes of mint, and of its cork. | Where to find it | Grey wolf / "
              "Goblin archer; Potion");
    ASSERT_TRUE(read("HomeCollectionTop/materialItem", "No. 002"));
    EXPECT_EQ(
        list,
        "No. 001 | No. 002 | No. 003 | No. 004 | No. 005; cell thing, Iron ore, found in the ground, cell thing, "
        "Leather, found in the ground, cell thing, Jelly, found alive, cell thing, Herb, found alive, cell unknown");
    EXPECT_EQ(text,
              "Soft leather | No. 002 | The smith powers up armour with it. | It creaks when it is about to rain. | "
              "Where to find it | Goblin "
              "archer / Green plain; Leather");
    ASSERT_TRUE(read("HomeCollectionTop/monster", "No. 001"));
    EXPECT_EQ(list,
              "No. 001 | No. 002 | No. 003 | No. 004 | No. 005 | No. 006 | No. 007 | No. 008; enemy_100010001, cell "
              "unknown, cell unknown, cell unknown, cell unknown, cell unknown, cell unknown, enemy_100020002");
    EXPECT_EQ(text,
              "Slime | No. 001 | Kind: Magical creature | Size: 1.2 m | Found at: Green plain | It has eaten nothing "
              "but grass so far.; ; -90.0 150.0");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeCollectionSelectCtrl>());
    ASSERT_TRUE(read("HomeCollectionTop/monster", "No. 008"));
    EXPECT_EQ(Driver::Find("enemyModelRoot", false)->ChildCount(), 1u) << "the slime is gone";
    ASSERT_TRUE(read("HomeCollectionTop/weapon", "No. 001")) << "without the gold of the boss before it";
}

TEST_F(RoomTest, TheBookShowsEachKindAlsoAfterItWasLeftFromAPage) {
    ASSERT_TRUE(ToRoom());
    const auto open = [this](const char* kind) {
        home->ToCollectionTop();
        if (auto settled = Settle<HomeCollectionTopCtrl>(); !settled) return settled;
        if (auto pressed = Press(kind); !pressed) return pressed;
        return Settle<HomeCollectionSelectCtrl>();
    };
    ASSERT_TRUE(open("HomeCollectionTop/weapon"));
    ASSERT_TRUE(Press("No. 001"));
    ASSERT_TRUE(Settle<HomeCollectionDetailCtrl>());
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    EXPECT_FALSE(Driver::Shows("pageTitleName"));
    ASSERT_TRUE(open("HomeCollectionTop/accessary"));
    EXPECT_FALSE(Driver::Shows("scrollContent/2")) << "there are two of them";
    home->ToMyRoom();
    ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
    ASSERT_TRUE(open("HomeCollectionTop/battleItem"));
    ASSERT_TRUE(Press("No. 001"));
    ASSERT_TRUE(Settle<HomeCollectionDetailCtrl>());
    EXPECT_TRUE(Driver::Shows("sourceListText")) << "where it is found";
}

}  // namespace
