#include <gmock/gmock.h>

#include <nlohmann/json.hpp>
#include <ranges>

#include "battle/actors/ActorParamContainer.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/ElementUI.h"
#include "gameplay_common/EquipCompositeData.h"
#include "gameplay_common/EquipmentDetail.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/EquipmentStatusUI.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "home/myroom/SubEquipManager.h"
#include "home/temple/SkillRuneSlotManager.h"
#include "home/town/SceneHome.h"
#include "localworld/data/SheetRows.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/PlayTest.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"

namespace {

using namespace Ostravins;
using Ostravins::Database::ClientDatabase;
using testing::ElementsAre;
using Equipment = WebApi::Container::Equipment;
using SkillRune = WebApi::Container::SkillRune;

constexpr std::uint32_t warrior = 110100, sword = 11010001;

/// The sheets of the sample world, and an account over them.
class EquipmentViewsTest : public WorldTest {
protected:
    EquipmentViewsTest() {
        Load<Master::EquipList>(TableDefines::EquipmentListNameCrc32);
        Load<Master::EquipUpgradeMaterial>(TableDefines::EquipUpgradeMaterialCrc32);
        Load<Master::EquipSynthesisMaterial>(TableDefines::EquipSynthesisMaterialCrc32);
        Load<Master::EquipRarityDefine>(TableDefines::EquipRarityDefineCrc32);
        Load<Master::EquipCompositeRequireExpData>(TableDefines::EquipCompositeRequireExpDataCrc32);
        Load<Master::EquipCompositeDefine>(TableDefines::EquipCompositeDefineCrc32);
        Load<Master::MasterParameter>(TableDefines::MasterParameterDataCrc32);
        Load<Master::JobList>(TableDefines::JobListCrc32);
        Load<Master::JobLevelTable>(TableDefines::JobLevelTableCrc32);
        Load<Master::BattlePowerCalcParam>(TableDefines::BattlePowerCalcParamDataCrc32);
        Load<Master::SkillRuneList>(TableDefines::SkillRuneListNameCrc32);
        Load<Master::ItemList>(TableDefines::ItemListNameCrc32);
    }
    template <class Row>
    void Load(std::uint32_t id) {
        tables.Set<Row>(id, localworld::SheetRows(Row::Table().name, localworld::SheetFolder()).dump());
    }
    TableContainer& Tables() { return const_cast<TableContainer&>(static_cast<const TableContainer&>(tables)); }
    static Equipment Own(std::int64_t id, std::uint32_t item) {
        Equipment equipment;
        equipment.eAid = id;
        equipment.iID = item;
        equipment.eLV = equipment.syLV = equipment.coLV = 1;
        return equipment;
    }
    std::uint32_t Find(EquipmentType type, int category = 0) {
        for (const std::uint32_t id :
             tables->EquipmentAccessor()->GetAllIDs<std::uint32_t>(Quon::BinarySheet::DataType::UInt32)) {
            Master::EquipList row{};
            tables->GetEquipment(id, row);
            if (row.EquipType == static_cast<int>(type) && (category == 0 || row.EquipCategory == category)) return id;
        }
        ADD_FAILURE() << "the sample world has none of type " << static_cast<int>(type);
        return 0;
    }
    MasterTables tables;
};

class DeckTest : public EquipmentViewsTest {
protected:
    DeckTest() {
        auto* account = ClientDatabase::MyAccount();
        WebApi::Container::Job job;
        job.jID = warrior, job.dID = 9, job.jLV = 10;  // a deck that doesn't exist here
        account->SetJobs({job});
        account->SetDecks(engine::List<WebApi::Container::Deck>(0));
        account->SetDeckSrunes(engine::List<WebApi::Container::DeckSrune>(0));
        account->SetSubDecks(engine::List<WebApi::Container::SubDeck>(0));
        account->SetPassiveSkills(engine::List<WebApi::Container::Skill>(0));
        SkillRune rune1, rune2;
        rune1.srAid = 501, rune1.iID = 60010001;
        rune2.srAid = 502, rune2.iID = 60010002;
        runes = {rune1, rune2};
        account->SetSkillRunes({rune1, rune2});
        one = Own(1, sword);
        two = Own(2, Find(EquipmentType::Blade));
        shield = Own(3, Find(EquipmentType::Shield));
        ring = Own(4, Find(EquipmentType::Accessory));
        ring2 = Own(5, ring.iID);
        account->SetEquipments({one, two, shield, ring, ring2});
        decks.Set(warrior, Tables());
    }
    std::vector<SkillRune> runes;
    Equipment one, two, shield, ring, ring2;
    DeckManager decks;
};

TEST_F(DeckTest, AJobWithoutADeckGetsAnEmptyOne) {
    EXPECT_EQ(decks.Index(), 0);
    EXPECT_EQ(decks.GetCurrentDeck().dName.Get(), "デッキ1");
    EXPECT_EQ(decks.GetCurrentDeckEquip().size(), 7u);
    EXPECT_EQ(decks.GetCurrentDeckSrune().size(), 4u);
    EXPECT_TRUE(decks.GetDeckEquipIds().empty());
    int called = 0;
    decks.SetDeckApi(engine::Bind(&decks, [&] { ++called; }), 9);
    EXPECT_EQ(called, 1) << "nothing to send";
}

TEST_F(DeckTest, ATwoHandedWeaponEmptiesTheOtherHand) {
    const std::uint32_t bare = decks.GetTotalParameter();
    decks.ChangeEquipment(EquipParts::RightHand, {}, one);
    decks.ChangeEquipment(EquipParts::LeftHand, {}, shield);
    EXPECT_GT(decks.GetTotalParameter(), bare);
    const Equipment likeIt = Own(6, one.iID);
    decks.ChangeEquipment(EquipParts::RightHand, one, likeIt);
    EXPECT_THAT(decks.GetDeckEquipIds(), ElementsAre(6, 3)) << "the other one leaves room for the shield, too";
    decks.ChangeEquipment(EquipParts::RightHand, likeIt, one);
    decks.ChangeSrune(1, 0, {}, runes[0]);
    decks.ChangeSrune(0, 2, {}, runes[1]);
    EXPECT_THAT(decks.GetDeckEquipIds(), ElementsAre(1, 3));
    EXPECT_TRUE(OstravinsSystemUtil::IsUseShield(tables, {one, shield}));
    EXPECT_FALSE(OstravinsSystemUtil::IsUseShield(tables, {one, ring}));
    EXPECT_THAT(decks.GetDeckEquipSruneIds(), ElementsAre(60010002, 60010001));
    decks.ChangeEquipment(EquipParts::RightHand, one, two);
    Master::EquipList row{};
    tables->GetEquipment(two.iID, row);
    ASSERT_EQ(row.EquipCategory, 2) << "the sample's greatsword takes both hands";
    EXPECT_THAT(decks.GetDeckEquipIds(), ElementsAre(2));
    EXPECT_TRUE(decks.GetDeckSkillRunes().empty()) << "runes come off with their equipment";
    EXPECT_TRUE(decks.IsAvatarUpdate());
}

TEST_F(DeckTest, RunesMoveAndComeOff) {
    decks.ChangeEquipment(EquipParts::RightHand, {}, one);
    decks.ChangeSrune(0, 0, {}, runes[0]);
    decks.ChangeSrune(0, 2, {}, runes[0]);
    EXPECT_EQ(decks.GetDeckSruneAid(0, 0), 0);
    EXPECT_EQ(decks.UseCheck(501, false), 0);
    EXPECT_EQ(decks.GetSruneStatus(std::int64_t{1})[2], 1);
    decks.ChangeSrune(0, 2, runes[0], runes[0]);
    EXPECT_EQ(decks.UseCheck(501, false), -1);
    EXPECT_TRUE(decks.GetSruneStatus(std::int64_t{4}).IsAbsent());
}

TEST_F(DeckTest, AccessoriesSwapPlaces) {
    decks.ChangeEquipment(EquipParts::Acc2, {}, ring);
    decks.ReplacementAccessory(EquipParts::Acc1, {}, ring2);
    EXPECT_EQ(decks.GetDeckEquipParts(4).eAid, 0) << "it was not worn";
    decks.ReplacementAccessory(EquipParts::Acc1, {}, ring);
    EXPECT_EQ(decks.GetDeckEquipParts(4).eAid, 4);
    EXPECT_EQ(decks.GetDeckEquipParts(5).eAid, 0);
}

TEST_F(DeckTest, SubEquipmentLendsItsValues) {
    SubEquipManager& subs = *decks.GetCurrentSubEquipManager();
    ASSERT_GE(subs.GetSubEquipAmount(), 2);
    subs.SetChangeTargetIndex(99);
    subs.ChangeSubEquip(1);
    EXPECT_FALSE(subs.IsUpdate()) << "a slot that isn't open takes nothing";
    subs.SetSubEquipAll({1, 4});
    EXPECT_THAT(subs.GetSubEquipIdsToEmptyPack(), ElementsAre(1)) << "accessories lend nothing";
    subs.SetChangeTargetIndex(1);
    EXPECT_TRUE(subs.ReplaceSubEquip(1));
    EXPECT_EQ(subs.GetTargetSubEquip().eAid, 1);
    EXPECT_FALSE(subs.ReplaceSubEquip(2));
    subs.GetRecommendSubEquipData(SubEquipManager::SubEquipParamType::Str, {2});
    const auto ids = subs.GetSubEquipIdsToEmptyPack();
    EXPECT_THAT(ids, testing::UnorderedElementsAre(1, 3));
    EXPECT_GT(subs.GetSubEquipTotalParam(), 0);
    EXPECT_TRUE(subs.ReplaceSubEquip(ids[0] == subs.GetTargetSubEquip().eAid ? ids[1] : ids[0]));
    EXPECT_THAT(subs.GetSubEquipIdsToEmptyPack(), ElementsAre(ids[1], ids[0])) << "they change places";
    decks.ChangeEquipment(EquipParts::RightHand, {}, one);
    EXPECT_THAT(subs.GetSubEquipIdsToEmptyPack(), ElementsAre(3)) << "what is worn is lent no more";
}

TEST_F(EquipmentViewsTest, FeedingEquipmentRaisesIt) {
    tables.Set<Master::EquipCompositeRequireExpData>(
        TableDefines::EquipCompositeRequireExpDataCrc32,
        R"([{"Id": [1, 1], "RequireExp": 100}, {"Id": [1, 2], "RequireExp": 300}, {"Id": [1, 3], "RequireExp": 600}])");
    tables.Set<Master::EquipRarityDefine>(
        TableDefines::EquipRarityDefineCrc32,
        R"([{"Id": 1, "SynthesisLvMax": 1, "CompositeRequireGoldBase": 300, "CompositeRequireGoldAdjust": 50,
                                              "CompositeGainExpAdjust": 50, "CompositeGainExpBase": 100}])");
    tables.Set<Master::EquipCompositeDefine>(
        TableDefines::EquipCompositeDefineCrc32,
        R"([{"Id": 100, "SelectableMax": 2, "GainExpBonusByType": 150, "GainExpSuccessfulBonus": [120, 150]}])");
    Master::EquipCompositeDefine define{};
    tables->GetEquipCompositeDefine(100, define);
    EquipCompositeData data(Own(1, sword));
    Equipment material = Own(2, sword);
    material.syNum = 1;
    material.coExp = 40;
    data.SetCostEquip(material, define);

    struct Case { std::uint32_t cap, success, level, exp, impound, next; };
    for (const Case& c : {Case{5, 0, 3, 330, 30, 300}, {5, 2, 3, 495, 195, 300}, {3, 0, 3, 300, 1, 1}}) {
        const auto result = data.Calculation(tables, define, c.cap, c.success);
        EXPECT_EQ(result.level, c.level) << c.cap;
        EXPECT_EQ(result.materialExp, c.exp);
        EXPECT_EQ(result.impound, c.impound);
        EXPECT_EQ(result.nextNeed, c.next);
        EXPECT_EQ(result.requireGold, 660u);
        EXPECT_EQ(result.baseGauge, 0);
        EXPECT_EQ(data.IsExpOver(), c.cap == 3);
    }
    data.SetCostEquip(material, define);
    EXPECT_TRUE(data.CostEquipments().empty()) << "chosen again, it comes off, at the cap as well";
    for (const auto& [upgrade, awakenings, exp, isImproved] :
         {std::tuple(1, 0, 0, false), {2, 0, 0, true}, {1, 1, 0, true}, {1, 0, 1, true}}) {
        Equipment piece = Own(3, sword);
        piece.eLV = upgrade, piece.syNum = awakenings, piece.coExp = exp;
        EquipCompositeData chosen(Own(1, sword));
        chosen.SetCostEquip(piece, define);
        chosen.Calculation(tables, define, 5, 0);
        EXPECT_EQ(chosen.IsCostEquipUpgrade(), isImproved) << upgrade << awakenings << exp;
    }

    Equipment over = Own(1, sword);
    over.coLV = 3;
    over.coExp = 650;  // more than the cap takes
    EquipCompositeData full(over);
    EXPECT_EQ(full.Calculation(tables, define, 3, 0).materialExp, 0u);
}

TEST_F(EquipmentViewsTest, ValuesCountUpAndDown) {
    auto* row = engine::SceneObject::Make("row")->Add<ParameterUI>();
    const auto text = [&](const char* part) { return row->Object()->Find(part)->Get<engine::Text>()->GetText(); };
    row->Setup(ParamType::Str, 0, 0, false);
    EXPECT_EQ(text("param"), "0");
    EXPECT_EQ(row->Object()->Find("param")->Get<engine::Text>()->color, engine::Grey);
    row->SetValue(100, 0, true);
    StepSeconds(0.25);
    const int half = std::stoi(text("param"));
    EXPECT_GT(half, 20);
    EXPECT_LT(half, 80);
    row->SetValue(7, 0, false);
    StepSeconds(1);
    EXPECT_EQ(text("param"), "7") << "the count that ran is over";

    const auto* gain = row->Object()->Find("addParam")->Get<engine::Text>();
    row->SetupBlacksmithParam(ParamType::Str, 0, 0);
    EXPECT_EQ(gain->color, engine::Grey);
    row->SetupBlacksmithParam(ParamType::Str, 7, 2);
    EXPECT_EQ(gain->color, engine::White);
}

TEST_F(EquipmentViewsTest, ElementsAndKillersHideWhenThereAreNone) {
    auto* attack = engine::SceneObject::Make("attack")->Add<ElementAttackUI>();
    BaseParameter values;
    EXPECT_FALSE(attack->Setup(values, values, false));
    EXPECT_FALSE(attack->Object()->IsActiveSelf());
    values.WaterAttack = 30;
    EXPECT_TRUE(attack->Setup(values, values, false));
    auto* killer = engine::SceneObject::Make("killer")->Add<KillerUI>();
    for (const auto& [flags, shows] : {std::pair{0x0006, true}, {0x0200, false}, {0, false}})
        EXPECT_EQ(killer->Setup(static_cast<std::uint16_t>(flags)), shows);
}

TEST_F(EquipmentViewsTest, DigitsComeBackAfterANumberWithoutThem) {
    auto* caption = engine::SceneObject::Make("caption")->Add<CaptionParamUI>();
    const auto shown = [&] {
        std::string names;
        for (auto* image : caption->Object()->AllInChildren<engine::Image>())
            if (image->IsActiveAndEnabled() && image->Object()->Name().starts_with("paramNums"))
                names += image->GetSprite()->Name();
        return names;
    };
    caption->Setup(ParamType::Str, 305);
    EXPECT_EQ(shown(), "503");
    caption->Setup(ParamType::Str, 0);
    EXPECT_EQ(shown(), "");
    caption->Setup(ParamType::Cri, 7);
    EXPECT_EQ(shown(), "07");
}

TEST_F(EquipmentViewsTest, ACellShowsHowFarAPieceHasCome) {
    auto* cell = engine::Resources::Load<engine::Template>("UI/Home/HomeEquipListItemObj")->Make<EquipmentListItem>();
    cell->Init(1);
    const auto shows = [&](const char* part) { return cell->Object()->Find(part)->IsActiveSelf(); };
    struct Case { std::uint32_t level; bool text, full; };
    for (const Case& c : {Case{0, false, false}, {4, true, false}, {5, true, false}, {10, false, true}}) {
        cell->SetEquip(nullptr, nullptr, 1, 1, 2, c.level, 5, 10);
        EXPECT_EQ(shows("enhanceLvLabel"), c.text) << c.level;
        EXPECT_EQ(shows("maxEnchantImage"), c.full) << c.level;
        EXPECT_TRUE(shows("upgradeRankBg"));
    }
    cell->SetEquip(nullptr, nullptr, 1, 1, 2, 4, 5, 10);
    cell->SetSortValue(true, 77);
    EXPECT_FALSE(shows("enhanceLvLabel")) << "one number at a time";
    cell->SetMultipleSelect(3);
    EXPECT_TRUE(cell->IsMask());
    cell->SetCanselMultiSelect();
    EXPECT_FALSE(cell->IsMask());
    cell->SetLock(true);
    cell->SetNotSellIcon(0, 0);
    EXPECT_TRUE(cell->IsNotSellRarity());
    cell->SetEquip(nullptr, nullptr, 3, 1, 9, 9, 9, 10);
    EXPECT_FALSE(shows("upgradeRankBg")) << "accessories have no levels";
    EXPECT_FALSE(cell->IsMask());
}

TEST_F(EquipmentViewsTest, AJobsPictureStandsWhereThatJobShouldHoweverTheLastOneStood) {
    auto* picture = engine::SceneObject::Make("job")->Add<engine::Image>();
    for (const auto& [job, x] : {std::pair(120200u, 55.0f), {110100u, 0.0f}, {220100u, -10.0f}}) {
        OstravinsSystemUtil::SetJobImagePos(job, *picture);
        EXPECT_EQ(picture->Object()->LocalPosition().x, x) << job;
    }
}

TEST_F(EquipmentViewsTest, RuneSlotsOpenWithAwakening) {
    auto* slots = engine::Resources::Load<engine::Template>("UI/Home/SkillRuneSlotUI")->Make<SkillRuneSlotManager>();
    const std::int8_t releases[] = {-1, 2, 3};
    slots->Setup(2, releases, {1, 0, 0}, true);
    int active = 0, effects = 0;
    for (std::size_t i = 0; i < slots->Object()->ChildCount(); ++i) {
        const engine::SceneObject* slot = slots->Object()->Child(i);
        if (!slot->IsActiveSelf()) continue;
        ++active;
        effects += slot->Find("icon/unLockEfImg")->IsActiveSelf();
    }
    EXPECT_EQ(active, 3);
    EXPECT_EQ(effects, 1);
    slots->Setup(1, std::span(releases).first(1), {1}, false);
    EXPECT_EQ(std::ranges::count_if(std::views::iota(std::size_t{0}, slots->Object()->ChildCount()),
                                    [&](std::size_t i) { return slots->Object()->Child(i)->IsActiveSelf(); }),
              1)
        << "those of the piece before are gone";
}

TEST_F(EquipmentViewsTest, TheDetailPageComesInAndGoes) {
    auto* page = engine::Resources::Load<engine::Template>("UI/EquipmentDetail")->Make<EquipmentDetail>();
    page->Init();
    std::int64_t returned = 0;
    Equipment accessory = Own(7, Find(EquipmentType::Accessory));
    page->Setup(accessory, Tables(), true, {}, engine::Absent,
                engine::Bind(page, [&](const Equipment& equipment) { returned = equipment.eAid; }));
    EXPECT_FALSE(page->Object()->Find("rightObj/upgradeRoot")->IsActiveSelf());
    EXPECT_TRUE(page->Object()->Find("accImg")->IsActiveSelf());
    const auto mark = [page] {
        return page->Object()->Find("leftObj/typeIcon")->Get<engine::Image>()->GetSprite()->Name();
    };
    EXPECT_EQ(mark(), "type 16");
    EXPECT_NE(page->Object()->Find("leftObj")->LocalPosition().x, 0);
    page->UpdateLogic();
    StepSeconds(0.5);
    EXPECT_EQ(page->Object()->Find("leftObj")->LocalPosition().x, 0);
    page->OnBack();
    EXPECT_EQ(returned, 7);
    EXPECT_FALSE(page->Object()->IsActiveSelf());
    page->Setup(Own(8, sword), Tables(), false, {}, engine::Absent, nullptr);
    EXPECT_EQ(mark(), "type 1");
}

using TownTest = PlayTest;

TEST_F(TownTest, ACellThatShowedSomethingElseKeepsNoMarkOfIt) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    auto* icon = engine::Resources::Load<engine::Template>("UI/Item/ItemSetIcon")->Make<itemSetIcon>();
    const auto marks = [&] {
        std::string all;
        for (const auto* image : icon->Object()->AllInChildren<engine::Image>(true))
            for (const char* mark : {"itemTypeIcon", "equipTypeIcon", "runeFrame"})
                if (image->Object()->Name() == mark && image->Object()->IsActiveSelf()) all += std::string(mark) + " ";
        return all;
    };
    using enum RewardCategory;
    for (const auto& [category, id, shown] :
         {std::tuple(Material, 20010001u, "itemTypeIcon "), std::tuple(Weapon, sword, "equipTypeIcon "),
          std::tuple(SkillRune, 60010001u, "runeFrame "), std::tuple(Gold, 0u, "")}) {
        icon->SetItemIcon(world.Find<SceneHome>(), id, category, 1);
        EXPECT_EQ(marks(), shown);
    }
}

TEST_F(TownTest, OrbsHaveTheirPicture) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    const auto* home = world.Find<SceneHome>();
    MasterTables sets;
    sets.Set<Master::ItemSetData>(
        TableDefines::ItemSetDataCrc32, R"([{"ID": 1, "Category": [53], "ItemId": [0], "ItemQuantity": [5]}])");
    home->TableContainer()->Reload(*sets.Sheets());
    Master::ItemSetData row{};
    ASSERT_TRUE(sets->ItemSetDataAccessor()->GetRow(0, row));
    auto* icon = engine::SceneObject::Make("icon")->Add<itemSetIcon>();
    icon->SetIcon(home, row);
    EXPECT_EQ(icon->Object()->Find("icon")->Get<engine::Image>()->GetSprite()->Name(), "kx_common_icon_orb");
    EXPECT_TRUE(icon->Object()->Find("iconBg")->Get<engine::Image>()->IsEnabled());
}

TEST_F(TownTest, ASavedDeckFreesInputWhoeverHasLeft) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    auto* home = world.Find<SceneHome>();
    const auto isLocked = [] { return CommonUI::Instance()->InputMask()->IsMaskActive(); };
    ASSERT_TRUE(PlayUntil([&] { return !isLocked(); }, 10));
    int called = 0;
    const engine::Action count = engine::Bind(home, [&] { ++called; });
    home->DeckManager()->ResetDeckEquipSrune();
    home->DeckManager()->SetDeckApi(count, 9);
    EXPECT_TRUE(isLocked());
    ASSERT_TRUE(PlayUntil([&] { return called > 0; }, 10));
    EXPECT_FALSE(isLocked());
    home->DeckManager()->SetDeckApi(count, 9);
    EXPECT_EQ(called, 2) << "all is saved";
    {
        DeckManager decks;
        decks.Set(home->DeckManager()->Job().jID, *home->TableContainer());
        decks.SetDeckName("new");
        decks.SetDeckApi(nullptr, 0);
        EXPECT_TRUE(isLocked());
    }
    EXPECT_FALSE(isLocked());
}

}  // namespace
