#include <ranges>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Assets.h"
#include "engine/Storage.h"
#include "home/blacksmith/parts/HomeEquipSortFilter.h"
#include "tests/support/TownTest.h"
#include "ui/CommonUI.h"

namespace {

using engine::Driver;
using Equipment = Ostravins::WebApi::Container::Equipment;
using SortType = HomeEquipSortFilter::SortType;

class EquipSortTest : public TownTest {
protected:
    /// The smithy's list of those weapons.
    void Open(std::vector<Equipment> weapons, Ostravins::EquipGroup group = Ostravins::EquipGroup::Weapon) {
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
    EXPECT_EQ(Listed(), Ids({great.eAid, rare.eAid, plain.eAid, old.eAid})) << "one that nobody knows is left out";
    panel->SetCurWeaponSort(SortType::Rare);
    EXPECT_EQ(Listed(), Ids({rare.eAid, great.eAid, old.eAid, plain.eAid}));
    panel->SetCurWeaponSort(SortType::New);
    EXPECT_EQ(Listed().front(), old.eAid) << "numbers beyond 32 bits count whole";
    panel->SetCurWeaponSort(SortType::Awake);
    EXPECT_EQ(Listed().front(), great.eAid);
    panel->SetCurWeaponSort(SortType::Rare);
    panel->SetEquippedData({plain.eAid, great.eAid}, {rare.eAid});
    EXPECT_EQ(Listed(), Ids({plain.eAid, great.eAid, rare.eAid, old.eAid}));
}

TEST_F(EquipSortTest, EachKindOfPieceIsFilteredByWhatItHas) {
    ASSERT_TRUE(ToTown());
    using Ostravins::EquipGroup;
    for (const auto& [group, rows] : {std::pair(EquipGroup::Weapon, "rare param matAtk slot "),
                                      {EquipGroup::Armor, "rare param matDef bad armor slot "},
                                      {EquipGroup::Accessory, "rare param matDef bad "}}) {
        Open({}, group);
        panel->Open();
        StepSeconds(0.3);
        ASSERT_TRUE(Press("sortTgl1"));
        std::string shown;
        int row = 0;
        for (const char* name : {"rare ", "param ", "matAtk ", "matDef ", "bad ", "armor ", "slot "})
            if (panel->Object()
                    ->Find("bg/scrollRect/Viewport/Content/filerListItems" + std::to_string(row++))
                    ->IsActive())
                shown += name;
        EXPECT_EQ(shown, rows);
        panel->RewindAndClose();
        StepSeconds(0.3);
        engine::Destroy(panel->Object());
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
    for (const int list : lists) order(list) = 2;
    config.SaveToSortFilterPrefs();
    config.ClearToSortFilterPrefs();
    config.LoadToSortFilterPrefs();
    for (const int list : lists) EXPECT_EQ(order(list), 0) << list;
}

TEST_F(EquipSortTest, ChoicesCountOnceTheyAreConfirmed) {
    ASSERT_TRUE(ToTown());
    Open({plain, rare, great});
    panel->Open();
    StepSeconds(0.3);
    ASSERT_TRUE(Press("sortTgl1"));
    ASSERT_TRUE(Press("rareTglList0"));
    EXPECT_EQ(Listed(), Ids({plain.eAid}));
    ASSERT_TRUE(Press("rareTglList2"));
    EXPECT_EQ(Listed(), Ids({rare.eAid, plain.eAid})) << "any of one row will do";
    ASSERT_TRUE(Press("paramTglList3"));
    EXPECT_EQ(Listed(), Ids({rare.eAid})) << "but each row must be met";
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
    ASSERT_TRUE(Press("okButton"));
    EXPECT_EQ(stored.RareFill, 1);
    EXPECT_EQ(engine::Settings::Get().GetInt("BlacksmithBaseWeaponSortType"), 1);
    EXPECT_EQ(panel->CurWeaponSort(), SortType::Rare);

    StepSeconds(0.3);
    panel->Open();
    StepSeconds(0.3);
    for (const char* choice : {"sortTgl1", "paramTglList3", "rareTglList2"}) ASSERT_TRUE(Press(choice));
    EXPECT_EQ(Listed(), Ids({rare.eAid}));
    constexpr const char* last = "bg/scrollRect/Viewport/Content/filerListItems6/slotTglList2";
    panel->Object()->Find(last)->Get<engine::Toggle>()->SetIsOn(true);
    EXPECT_EQ(Listed(), Ids({}));
    ASSERT_TRUE(Press("resetButton"));
    EXPECT_EQ(Listed().size(), 3u) << "no row limits them any longer";
}

}  // namespace
