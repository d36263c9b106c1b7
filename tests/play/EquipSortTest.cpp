/*
 * Drives the smithy's sort and filter panel in a running town and compares the pieces it lists
 * with hand-worked answers. A test gets into town first, then makes a panel through the fixture,
 * which sets group and pieces before Init, and reads the list back as eAids. Choices travel from
 * the panel's toggles through okButton into the sort and filter prefs of the Config, which the
 * next panel starts from. Since those prefs outlive a panel, a test that opens several in a row
 * depends on what the one before stored or dropped.
 */
#include <ranges>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Assets.h"
#include "engine/Storage.h"
#include "home/blacksmith/parts/HomeEquipSortFilter.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "ui/BaseToggle.h"
#include "ui/CommonUI.h"

namespace {

using Equipment = Ostravins::WebApi::Container::Equipment;
using SortType = HomeEquipSortFilter::SortType;

class EquipSortTest : public TownTest {
protected:
    /// The smithy's list of those weapons.
    void Open(std::vector<Equipment> weapons, Ostravins::EquipGroup group = Ostravins::EquipGroup::Weapon) {
        // Make yields a new panel on each call and only the pointer is overwritten, so a test that
        // opens several destroys the former one itself.
        panel = engine::Resources::Load<engine::Template>("UI/Home/HomeEquipSortFilter")
                    ->Make<HomeEquipSortFilter>(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Front));
        panel->SetSortFilterPrefs(HomeEquipSortFilter::SortFilterType::BlacksmithBase);
        panel->SetSceneHome(home);
        panel->SetGroup(group);
        panel->SetEquip(std::move(weapons));
        panel->SetSortEquip(engine::Bind(panel, [] {}));
        panel->Init();
        StepSeconds(0.3);
    }
    std::vector<std::int64_t> Listed() {
        std::vector<std::int64_t> ids;
        for (const auto& data : panel->GetSortList()) ids.push_back(data->equip.eAid);
        return ids;
    }
    using Ids = std::vector<std::int64_t>;
    static std::string Read(const Ids& ids) {
        std::string text;
        for (const std::int64_t id : ids) text += (text.empty() ? "" : ",") + std::to_string(id);
        return text;
    }

    HomeEquipSortFilter* panel = nullptr;
    // A plain sword, a rarer one and a greatsword between them.
    const Equipment plain{.eAid = 11, .iID = 11010001, .eLV = 1, .syLV = 1, .coLV = 1},
        rare{.eAid = 12, .iID = 11010002, .eLV = 1, .syLV = 1, .coLV = 1},
        great{.eAid = 13, .iID = 12010001, .eLV = 1, .syLV = 2, .coLV = 1},
        old{.eAid = std::int64_t{1} << 32 | 1, .iID = 11010001, .eLV = 3, .syLV = 1, .coLV = 1};
};

TEST_F(EquipSortTest, WhatIsWornLeadsInTheOrderOfTheDeck) {
    ASSERT_TRUE(ToTown());
    Open({plain, rare, great, old, {.eAid = 14, .iID = 1}});
    // The usual order goes by falling iID: 12010001, 11010002, then the two of 11010001. Of those
    // two the lower eAid comes first here, though it comes last by rarity below.
    EXPECT_EQ(Listed(), Ids({great.eAid, rare.eAid, plain.eAid, old.eAid})) << "one that nobody knows is left out";
    panel->SetCurWeaponSort(SortType::Rare);
    EXPECT_EQ(Listed(), Ids({rare.eAid, great.eAid, old.eAid, plain.eAid}));
    panel->SetCurWeaponSort(SortType::New);
    // old.eAid is 4294967297; cut to 32 bits it would be 1, below 11, and this sword would drop to
    // the end.
    EXPECT_EQ(Listed().front(), old.eAid) << "numbers beyond 32 bits count whole";
    panel->SetCurWeaponSort(SortType::Awake);
    // great alone has syLV 2, the others have 1.
    EXPECT_EQ(Listed().front(), great.eAid);
    panel->SetCurWeaponSort(SortType::Rare);
    // By rarity alone the list is 12, 13, old, 11. The first set of ids brings 11 and 13 to the
    // front in the order given, the second puts 12 after them, and old keeps the tail.
    panel->SetEquippedData({plain.eAid, great.eAid}, {rare.eAid});
    EXPECT_EQ(Listed(), Ids({plain.eAid, great.eAid, rare.eAid, old.eAid}));
}

TEST_F(EquipSortTest, EachKindOfPieceIsFilteredByWhatItHas) {
    ASSERT_TRUE(ToTown());
    using Ostravins::EquipGroup;
    // `orders` holds the label of each order offered and the eAids in that order, `filters` the
    // eAids listed under each choice. Both follow from the levels given to the pieces below and
    // from the game's item data, so a change to either needs new strings.
    struct Case {
        const char* kind;
        EquipGroup group;
        std::vector<std::uint32_t> pieces;
        const char *orders, *filters;
    };
    const Case cases[]{
        {"weapons",
         EquipGroup::Weapon,
         {11010001, 11010002, 13010002, 15010001, 16010001},
         "Kind 5,4,3,2,1; Rarity 3,2,5,4,1; STR 3,2,1,4,5; INT 5,2,4,3,1; Level 1,2,3,4,5; Power-up 4,3,2,5,1; "
         "Awakening 3,5,2,4,1; New 5,4,3,2,1; ",
         "Rarity: ★1 5,4,1 ★3 2 ★4 3; Parameter: STR 5,4,3,2,1 INT 5,2 MND 5 TEC 5,4,3,2,1 CRI 5,4,3,2,1; Element: "
         "Fire 2 Wind 3; Rune slots: 1 4,1 2 5,2 3 3; "},
        {"armour",
         EquipGroup::Armor,
         {21010001, 21010002, 22010001, 22010002, 22010004, 17010001},
         "Kind 5,4,3,2,1,6; Rarity 4,2,5,3,1,6; DEF 4,6,2,3,5,1; MND 3,5,4,1,6,2; GRD 6,5,4,3,2,1; Level "
         "1,2,3,4,5,6; Power-up 4,3,2,6,5,1; Awakening 3,6,5,2,4,1; New 6,5,4,3,2,1; ",
         "Rarity: ★1 6,5,3,1 ★2 4,2; Parameter: HP 6,5,4,3,2,1 DEF 6,5,4,3,2,1 INT 1 MND 6,5,4,3,2,1 GRD 6; "
         "Resistance:; Ailment:; Kind: Heavy helm 2 Hat 1 Heavy armour 4 Clothes 5,3 Shield 6; Rune slots: 1 4,1 2 5,2 "
         "3 6,3; "},
        {"accessories",
         EquipGroup::Accessory,
         {31010001, 31010002},
         "Kind 2,1; Rarity 2,1; HP 2,1; STR 1,2; DEF 2,1; INT 2,1; MND 2,1; TEC 2,1; CRI 2,1; Awakening 2,1; New 2,1; ",
         "Rarity: ★2 1 ★3 2; Parameter: HP 2 STR 1; Resistance:; Ailment:; "},
    };
    Transcript transcript("sorting");
    for (const auto& [kind, group, ids, orders, filters] : cases) {
        std::vector<Equipment> pieces;
        // The three levels run in different patterns so that their orders differ. For the five
        // weapons eLV is 1,2,3,4,1, which gives Power-up 4,3,2,5,1; syLV is 1,2,3,1,2, which gives
        // Awakening 3,5,2,4,1; coLV falls from 10 to 6, which gives Level 1,2,3,4,5. Ties go to
        // the higher iID.
        for (std::uint32_t i = 0; i < ids.size(); ++i)
            pieces.push_back({.eAid = i + 1, .iID = ids[i], .eLV = 1 + i % 4, .syLV = 1 + i % 3, .coLV = 10 - i});
        Open(pieces, group);
        panel->Open();
        StepSeconds(0.8);
        transcript.Note("Sorting " + std::string(kind));
        const engine::SceneObject& rows = *panel->Object()->Find("bg/scrollRect/Viewport/Content");
        std::string sorted;
        // SortType values double as the numbers of the toggles. An order whose toggle is inactive
        // is not offered for this group, as with Level for accessories, and stays out of `sorted`.
        for (int sort = 0; sort <= static_cast<int>(SortType::New); ++sort) {
            if (!rows.Find("sortListItems0/orderTgl" + std::to_string(sort))->IsActive()) continue;
            panel->SetCurWeaponSort(SortType(sort));
            panel->SetCurArmorSort(SortType(sort));
            panel->SetCurAccessorySort(SortType(sort));
            sorted += panel->SortText() + " " + Read(Listed()) + "; ";
        }
        EXPECT_EQ(sorted, orders);
        ASSERT_TRUE(Press("sortTgl1"));
        StepSeconds(0.5);
        transcript.Note("Filtering " + std::string(kind));
        // The loop above ended on New, so the ids under each choice stand from the highest down,
        // as in "★1 5,4,1". Rune slots follow syLV: one for weapons 1 and 4, two for 2 and 5,
        // three for 3.
        EXPECT_EQ(Passing(*panel->Object(), [this] { return Listed(); }), filters);
        transcript.Note("No filter of " + std::string(kind) + " any more");
        // Rewinding keeps the filters just tried out of the prefs; the loop further down relies on
        // that when it first expects no toggle to be on.
        panel->RewindAndClose();
        StepSeconds(0.3);
        engine::Destroy(panel->Object());
    }
    EXPECT_EQ(transcript.Changes(), "");

    for (const auto& shown : cases) {
        std::size_t chosen = 0;
        // The first round finds nothing on and turns all on, the second must find all on and turns
        // them off, the third must find none again. Each round has a new panel, so the toggles can
        // know this only from the stored prefs.
        for (const bool isWanted : {true, false, false}) {
            Open({plain}, shown.group);
            panel->Open();
            StepSeconds(0.3);
            ASSERT_TRUE(Press("sortTgl1"));
            StepSeconds(0.3);
            const auto choices = panel->Object()->Find("bg/scrollRect/Viewport/Content")->AllInChildren<BaseToggle>();
            EXPECT_EQ(std::ranges::count_if(choices, &BaseToggle::IsOn), chosen) << shown.kind << ", as he left them";
            for (BaseToggle* choice : choices) choice->SetIsOn(isWanted);
            chosen = isWanted ? choices.size() : 0;
            ASSERT_TRUE(Press("okButton"));
            StepSeconds(0.3);
            engine::Destroy(panel->Object());
        }
    }
}

TEST_F(EquipSortTest, AStoredOrderThatNobodyKnowsIsTheUsualOne) {
    ASSERT_TRUE(ToTown());
    using Index = Ostravins::Config::SortFilterNameIndex;
    AppDelegator::Instance()->ConfigInstance()->GetSortFilterPrefs(Index::BlacksmithBaseWeapon).SortType = 77;
    Open({plain, rare});
    EXPECT_EQ(panel->CurWeaponSort(), SortType::Category);
    EXPECT_NE(panel->SortText(), "");

    auto& config = *AppDelegator::Instance()->ConfigInstance();
    const auto lists = std::views::iota(0, static_cast<int>(Index::Max));
    const auto order = [&](int list) -> int& { return config.GetSortFilterPrefs(Index(list)).SortType; };
    // Storing 2 in each list first gives the clear something to wipe. If it only reset the values
    // in memory, the load would bring the 2 back.
    for (const int list : lists) order(list) = 2;
    config.SaveToSortFilterPrefs();
    config.ClearToSortFilterPrefs();
    config.LoadToSortFilterPrefs();
    for (const int list : lists) EXPECT_EQ(order(list), 0) << list;
    // Nine different values show up a field that is skipped or swapped with another. They are
    // zeroed in memory after the save, so GetData can match only if the load really reads them
    // back.
    const std::array values{1, 2, 3, 4, 5, 6, 7, 8, 9};
    auto& choices = config.GetSortFilterPrefs(Index::BlacksmithBaseWeapon);
    choices.SetData(choices.Index, values);
    config.SaveToSortFilterPrefs();
    choices.SetData(choices.Index, std::array<int, 9>{});
    config.LoadToSortFilterPrefs();
    EXPECT_EQ(choices.GetData(), values);
}

TEST_F(EquipSortTest, ChoicesCountOnceTheyAreConfirmed) {
    ASSERT_TRUE(ToTown());
    Open({plain, rare, great});
    panel->Open();
    StepSeconds(0.3);
    ASSERT_TRUE(Press("sortTgl1"));
    // Choice 0 is ★1, which plain has, and choice 2 is ★3, which rare has; great is of neither.
    ASSERT_TRUE(Press("rareTglList0"));
    EXPECT_EQ(Listed(), Ids({plain.eAid}));
    ASSERT_TRUE(Press("rareTglList2"));
    EXPECT_EQ(Listed(), Ids({rare.eAid, plain.eAid})) << "any of one row will do";
    // This is INT, which rare has and plain lacks.
    ASSERT_TRUE(Press("paramTglList3"));
    EXPECT_EQ(Listed(), Ids({rare.eAid})) << "but each row must be met";
    // A reference into the config, so each check below reads the value of that moment.
    const auto& stored = AppDelegator::Instance()->ConfigInstance()->GetSortFilterPrefs(
        Ostravins::Config::SortFilterNameIndex::BlacksmithBaseWeapon);
    ASSERT_TRUE(Press("sortTgl0"));
    ASSERT_TRUE(Press("orderTgl1"));
    panel->RewindAndClose();
    StepSeconds(0.3);
    EXPECT_EQ(stored.RareFill, 0);
    EXPECT_EQ(stored.SortType, 0);
    EXPECT_EQ(Listed().size(), 3u);

    panel->Open();
    StepSeconds(0.3);
    ASSERT_TRUE(Press("sortTgl1"));
    ASSERT_TRUE(Press("rareTglList0"));
    ASSERT_TRUE(Press("sortTgl0"));
    ASSERT_TRUE(Press("orderTgl1"));
    // One press stores both tabs: ★1 as RareFill 1 and orderTgl1 as sort 1, which is
    // SortType::Rare.
    ASSERT_TRUE(Press("okButton"));
    EXPECT_EQ(stored.RareFill, 1);
    EXPECT_EQ(engine::Settings::Get().GetInt("BlacksmithBaseWeaponSortType"), 1);
    EXPECT_EQ(panel->CurWeaponSort(), SortType::Rare);

    StepSeconds(0.3);
    panel->Open();
    StepSeconds(0.3);
    // The confirmed ★1 is still on, so ★3 joins it within the row, and INT then leaves only rare.
    for (const char* choice : {"sortTgl1", "paramTglList3", "rareTglList2"}) ASSERT_TRUE(Press(choice));
    EXPECT_EQ(Listed(), Ids({rare.eAid}));
    constexpr const char* last = "bg/scrollRect/Viewport/Content/filerListItems6/slotTglList2";
    // Choice 2 stands for three rune slots; rare, with syLV 1, has one.
    panel->Object()->Find(last)->Get<engine::Toggle>()->SetIsOn(true);
    EXPECT_EQ(Listed(), Ids({}));
    ASSERT_TRUE(Press("resetButton"));
    EXPECT_EQ(Listed().size(), 3u) << "no row limits them any longer";

    // The reset was not confirmed, so ★1 still holds after Cancel: of plain and rare only plain
    // passes, hence 1/2. The total counts the new pieces, not the three before.
    panel->Cancel();
    StepSeconds(0.3);
    panel->SetEquip({plain, rare});
    panel->Open();
    StepSeconds(0.3);
    EXPECT_EQ(StateOf("bg/num"), "Shown: 1/2") << "of what is listed by now";
}

}  // namespace
