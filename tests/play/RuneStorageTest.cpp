#include "battle/actors/ActorParamContainer.h"
#include "battle/players/Player.h"
#include "engine/Canvas.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipmentType.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/myroom/storage/HomeMyRoomStorageTop.h"
#include "home/quest/QuestShortcut.h"
#include "home/skillrune/HomeSkillRuneStorage.h"
#include "home/skillrune/SkillRuneListItem.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/Account.h"
#include "tests/support/InBattle.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "ui/BaseToggle.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::EquipParts, Ostravins::Database::ClientDatabase;
namespace Container = Ostravins::WebApi::Container;
using Panel = HomeSkillRuneSortFilter;
using SortType = Panel::SortType;

class RuneStorageTest : public TownTest, protected InBattle {
protected:
    static std::vector<std::int64_t> Owned() {
        engine::List<Container::SkillRune> runes;
        ClientDatabase::MyAccount()->GetSkillRunes(runes);
        std::vector<std::int64_t> ids;
        for (const Container::SkillRune& rune : runes) ids.push_back(rune.srAid);
        return ids;
    }
    static std::vector<std::int64_t> Listed(Panel& panel) {
        std::vector<std::int64_t> ids;
        for (const auto& data : panel.GetSortList()) ids.push_back(data->rune.srAid);
        return ids;
    }
    using Ids = std::vector<std::int64_t>;
};

TEST_F(RuneStorageTest, SortsAndFilters) {
    ASSERT_TRUE(ToTown());
    auto* panel = engine::Resources::Load<engine::Template>("UI/Home/HomeSkillRuneSortFilter")
                      ->Make<Panel>(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Front));
    panel->SetSceneHome(home);
    constexpr std::uint32_t hide = 60010008, strength = 60010001, vigour = 60010003;
    panel->SetSkillRune({{.srAid = 5, .iID = hide}, {.srAid = 7, .iID = strength}, {.srAid = 6, .iID = vigour}});
    panel->SetSortFilterPrefs(Panel::SortFilterType::Equip);
    panel->SetSortRune(engine::Bind(panel, [] {}));
    panel->Init();
    EXPECT_EQ(Listed(*panel), Ids({5, 6, 7}));
    panel->SetCurSortType(SortType::New);
    EXPECT_EQ(Listed(*panel), Ids({7, 6, 5}));
    panel->SetCurSortType(SortType::STR);
    EXPECT_EQ(Listed(*panel), Ids({7, 5, 6})) << "what is alike stands as usual";
    EXPECT_GT(panel->GetSortList().front()->value, 0);
    EXPECT_EQ(panel->GetSortList().back()->value, 0) << "what lacks it follows";
    std::vector<Container::SkillRune> all;
    for (std::uint32_t i = 1; i <= 13; ++i) all.push_back({.srAid = i, .iID = 60010000 + i});
    panel->SetSkillRune(all);
    panel->SetCurSortType(SortType::New);
    panel->Open();
    StepSeconds(0.4);
    ASSERT_TRUE(Press("sortTgl1"));
    EXPECT_EQ(Passing(*panel->Object(), [&] { return Listed(*panel); }),
              "Kind: Parameters 13,9,8,7,6,5,4,3 Attack 1 Defence 12,11,10,2; Parameter: HP 3 STR 4,1 DEF 8,2 INT 5 "
              "MND 9 TEC 6 CRI 7 GRD 13; Ailment: Darkness 11 Poison 10 Faint 12; Equipment: Sword 4 Bow 6 Wand 5 All "
              "weapons 7,3,1 All headgear 13 All armour 12,11,10,9,8,2; ");
    panel->RewindAndClose();
    StepSeconds(0.4);
    EXPECT_EQ(Listed(*panel).size(), all.size());
}

TEST_F(RuneStorageTest, SellsSome) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("runes");
    constexpr std::uint32_t otherJob = 120100;
    constexpr std::int64_t vigour = 2, antidote = 6;
    ClientDatabase::MyAccount()->OverwriteDeckSrunes({{.jID = otherJob, .dID = 1, .sr1 = antidote, .sr3 = vigour}});
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Press("storageButton"));
    ASSERT_TRUE(Settle<HomeMyRoomStorageTopCtrl>());
    StepSeconds(0.5);
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("runeButton"));
    ASSERT_TRUE(Settle<HomeSkillRuneStorageCtrl>());
    StepSeconds(0.5);
    Transcript transcript("runes_to_sell");
    transcript.Note("Runes");
    EXPECT_EQ(witness.Tell(),
              "shows rightSideObjs0/sortButton, title/sortInfo, uiRoot/HomeSkillRuneStorage, uiRoots1/HomeSellMenu; "
              "hides uiRoot/HomeMyRoomStorageTop; slides commonHeader/leftSideObjs0 rightSideObjs0");
    EXPECT_EQ(StateOf("HomeSkillRuneStorage/footer"), "Skill rune box | 6/50 | Extend | Sell");
    Container::Gold before, after;
    ClientDatabase::MyAccount()->GetGold(before);
    const std::size_t owned = Owned().size();
    EXPECT_EQ(StateOf("Content"),
              "Rune of the antidote | Usable: All armour | Other set | Rune of hide | Usable: All armour | Rune of the "
              "edge | Usable: Sword | Rune of the edge | Usable: Sword | Rune of vigour | Usable: All weapons | Other "
              "set | Rune of strength | Usable: All weapons");
    EXPECT_EQ(
        PicturesOf("Content"), "passive_5108, passive_5106, passive_5102, passive_5102, passive_5101, passive_5001");
    Heard();
    ASSERT_TRUE(PressAndWait("Rune of hide"));
    Driver::Back();
    StepSeconds(0.6);
    EXPECT_EQ(Heard(true), "1100120");
    witness.Tell();
    ASSERT_TRUE(PressAndWait("HomeSkillRuneStorage/footer/sellButton"));
    transcript.Note("To sell");
    EXPECT_EQ(StateOf("commonHeader"), "Sell skill runes | Sort: Kind | Filter: Off | Back | Sort");
    EXPECT_EQ(witness.Tell(), "shows HomeSellMenu/footer; hides footer/sellButton; slides footer/footerRect");
    ASSERT_TRUE(PressAndWait("Rune of hide"));
    ASSERT_TRUE(PressAndWait("Rune of strength"));
    ASSERT_TRUE(PressAndWait("Rune of vigour"));
    EXPECT_EQ(Heard(true), "1100120 x4");
    transcript.Note("Three are chosen");
    EXPECT_EQ(StateOf("Content"),
              "Rune of the antidote | Usable: All armour | Other set | Rune of hide | Usable: All armour | 1 | Rune of "
              "the edge | Usable: Sword | Rune of the edge | Usable: Sword | Rune of vigour | Usable: All weapons | "
              "Other set | 3 | Rune of strength | Usable: All weapons | 2"

    );
    EXPECT_EQ(StateOf("footerRect"), "Number | 3/20 | Zell | 600 | Reset | Sell");
    ASSERT_TRUE(Driver::Hold("Rune of strength", 1));
    StepSeconds(0.6);
    transcript.Note("One is looked at");
    EXPECT_EQ(StateOf("HomeItemDetailPopup"), "Rune of strength | STR +10% | Close");
    ASSERT_TRUE(PressAndWait("lockButton"));
    Driver::Back();
    StepSeconds(0.6);
    transcript.Note("It is locked");
    EXPECT_EQ(StateOf("Content"),
              "Rune of the antidote | Usable: All armour | Other set | Rune of hide | Usable: All armour | 1 | Rune of "
              "the edge | Usable: Sword | Rune of the edge | Usable: Sword | Rune of vigour | Usable: All weapons | "
              "Other set | 2 | Rune of strength | Usable: All weapons | Cannot be sold"

    );
    EXPECT_EQ(StateOf("footerRect"), "Number | 2/20 | Zell | 500 | Reset | Sell");
    ASSERT_TRUE(PressAndWait("footerSellDecisionButton"));
    transcript.Note("Sell?");
    EXPECT_EQ(
        StateOf("popupRect"),
        "Sell | Rune of hide | Usable: All armour | Rune of vigour | Usable: All weapons | These will be sold. | For "
        "500 zell | Continue? | Back | Sell");
    ASSERT_TRUE(PressAndWait("sellPopUpDecisionButton"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Some of these runes are in use.\nSell them?"); }));
    EXPECT_EQ(Owned().size(), owned);
    StepSeconds(0.5);
    transcript.Note("Though one is in use?");
    witness.Tell();
    ASSERT_TRUE(Press("doubleRightButton"));
    ASSERT_TRUE(Until([&] { return Owned().size() == owned - 2; }));
    StepSeconds(1);
    transcript.Note("Sold");
    EXPECT_EQ(witness.Tell(),
              "shows 3/mask notSellText, normalRoot/lockImage; hides 1/mask sellValue, Content/4 5, "
              "HomeSellMenu/popup, uiRoots3/HomeDialog; slides footer/footerRect; sounds 1600070; asks srune/sell");
    ClientDatabase::MyAccount()->GetGold(after);
    EXPECT_EQ(after.Total(), before.Total() + 500);
    EXPECT_TRUE(KnowsWhatHeOwns());
    ASSERT_TRUE(Until([] { return !Driver::Shows("Rune of hide"); }));
    EXPECT_TRUE(Driver::Shows("Sell skill runes")) << "there may be more to sell";
    StepSeconds(0.6);
    ASSERT_TRUE(PressAndWait("Rune of the edge"));
    Driver::Back();
    EXPECT_TRUE(Driver::Shows("HomeSkillRuneStorage")) << "from selling back to the storage";
    StepSeconds(0.6);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomStorageTopCtrl>());
    ASSERT_TRUE(Press("runeButton"));
    ASSERT_TRUE(Settle<HomeSkillRuneStorageCtrl>());
    ASSERT_TRUE(PressAndWait("HomeSkillRuneStorage/footer/sellButton"));
    EXPECT_FALSE(Driver::Press("footerSellDecisionButton")) << "nothing is chosen any longer";
    Driver::Back();
    ASSERT_TRUE(Driver::Press("HomeSkillRuneStorage/footer/sellButton")) << "while the other footer still slides out";
    StepSeconds(0.6);
    EXPECT_TRUE(Driver::Shows("footerSellDecisionButton"));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(RuneStorageTest, FillsAndEmptiesASlot) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        std::vector<Container::Equipment> pieces = player.equipments.Copy();
        pieces[0].syLV = 2;  // with a second slot
        player.equipments = pieces;
    }));
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Press("equipButton"));
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    Transcript transcript("rune_slots");
    StepSeconds(0.5);
    transcript.Note("Equipment");
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(Driver::Press("runeSetButton"));  // again while they still widen
    ASSERT_TRUE(PressAndWait("runeSetButton"));
    transcript.Note("Rune slots");
    EXPECT_FALSE(Driver::Press("equipments0/equipPartsButton")) << "now it is about the runes";
    const auto held = [this] {
        return home->DeckManager()->GetDeckSruneAid(static_cast<int>(EquipParts::RightHand), 0);
    };
    std::string list, offer;
    const auto open = [this](std::size_t slot) {
        const auto* slots = Driver::Find("equipments0/addInfoMask/skillRuneUI/iconRoot");
        if (!Driver::Press(slots->AllInChildren<SkillRuneListItem>().at(slot)->Object()))
            return testing::AssertionFailure() << "the slot is shut";
        return Settle<HomeSkillRuneStorageCtrl>();
    };
    const auto choose = [&](std::size_t slot, std::string_view rune) {
        auto result = open(slot);
        StepSeconds(0.6);
        list = StateOf("HomeSkillRuneStorage");
        transcript.Note("Runes for slot " + std::to_string(slot));
        if (result) result = PressAndWait(rune);
        if (result) result = PressAndWait("cancelButton");  // he thinks again
        if (result) result = PressAndWait(rune);
        transcript.Note(std::string(rune));
        offer = StateOf("skillRuneChangePopup");
        if (result) result = Press("okButton");
        return result ? Settle<HomeMyRoomEquipCtrl>() : result;
    };
    const auto strength = [this] {
        auto& decks = *home->DeckManager();
        const auto& total = decks.GetActorParameter(decks.Index()).GetTotalParameter();
        return std::pair(total.Hp, total.Str);
    };
    const auto without = strength();
    ASSERT_TRUE(open(0));
    StepSeconds(0.6);
    ASSERT_TRUE(PressAndWait("Rune of the antidote"));
    transcript.Note("One for armour");
    EXPECT_TRUE(Driver::Shows("HomeItemDetailPopup") && !Driver::Shows("skillRuneChangePopup"))
        << "for armour only, it can just be read";
    for (int back = 0; back < 2; ++back) Driver::Back(), StepSeconds(0.6);
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(open(0));
    ASSERT_TRUE(PressAndWait("Rune of vigour"));
    ASSERT_TRUE(PressAndWait("canvas/cancelButton"));
    EXPECT_FALSE(Driver::Shows("skillRuneChangePopup")) << "he thinks better of it";
    EXPECT_EQ(held(), 0);
    Driver::Back();
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(choose(0, "Rune of vigour"));
    EXPECT_EQ(
        list,
        "Rune of the antidote | Usable: All armour | Rune of hide | Usable: All armour | Rune of the edge | Usable: "
        "Sword | "
        "Rune of the edge | Usable: Sword | Rune of vigour | Usable: All weapons | Rune of strength | Usable: All "
        "weapons | Skill rune box | 6/50 | Extend");
    EXPECT_EQ(held(), 2);
    EXPECT_EQ(offer, "Usable: All weapons | Rune of vigour | HP +100 | Set this rune? | No | Yes");
    ASSERT_TRUE(open(0));
    ASSERT_TRUE(PressAndWait("Rune of vigour"));
    EXPECT_TRUE(Driver::Shows("HomeItemDetailPopup")) << "it sits there already";
    for (int back = 0; back < 2; ++back) Driver::Back(), StepSeconds(0.6);
    ASSERT_TRUE(Settle<HomeMyRoomEquipCtrl>());
    ASSERT_TRUE(choose(0, "Rune of strength"));
    EXPECT_EQ(list,
              "Take off | Rune of the antidote | Usable: All armour | Rune of hide | Usable: All armour | Rune of the "
              "edge | Usable: "
              "Sword | Rune of the edge | Usable: Sword | Rune of vigour | Usable: All weapons | Right hand | Rune of "
              "strength "
              "| Usable: All weapons | Skill rune box | 6/50 | Extend");
    EXPECT_EQ(held(), 1);
    EXPECT_EQ(offer,
              "Now | Usable: All weapons | Rune of vigour | HP +100 | After | Usable: All weapons | Rune of strength | "
              "STR +10% | Cancel | Equip");
    ASSERT_TRUE(choose(0, "Content/0")) << "takes out what is there";
    EXPECT_EQ(held(), 0);
    EXPECT_EQ(offer, "Usable: All weapons | Rune of strength | STR +10% | Take this rune out? | No | Yes");
    ASSERT_TRUE(choose(0, "Rune of vigour"));
    ASSERT_TRUE(choose(1, "Rune of the edge"));
    EXPECT_EQ(held(), 2) << "the other slot is another";
    EXPECT_NE(home->DeckManager()->GetDeckSruneAid(static_cast<int>(EquipParts::RightHand), 1), 0);
    StepSeconds(0.5);
    transcript.Note("Two slots are full");
    StepSeconds(0.5);
    Driver::Back();  // from the runes to the pieces
    StepSeconds(0.5);
    Driver::Back();
    ASSERT_TRUE(Until([] {
        engine::List<Container::DeckSrune> decks;
        ClientDatabase::MyAccount()->GetDeckSrunes(decks);
        return std::ranges::any_of(decks, [](const auto& deck) { return deck.sr1 == 2; });
    })) << "the server keeps it";
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_EQ(transcript.Changes(), "");

    const auto with = strength();
    EXPECT_EQ(with.first, without.first + 100);
    QuestShortcut::Take(10100);
    ASSERT_TRUE(PlayUntil([] { return Own() != nullptr; }));
    const auto& own = Own()->ParamContainer()->GetTotalParameter();
    EXPECT_EQ(std::pair(own.Hp, own.Str), with) << "the rune fights along, and what he has learned";
}

}  // namespace
