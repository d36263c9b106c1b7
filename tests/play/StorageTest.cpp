#include "battle/actors/ActorParameter.h"
#include "battle/players/Player.h"
#include "engine/Canvas.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/myroom/storage/HomeMyRoomItemStorage.h"
#include "home/myroom/storage/HomeMyRoomMixing.h"
#include "home/myroom/storage/HomeMyRoomMixingCountWindow.h"
#include "home/myroom/storage/HomeMyRoomStorageTop.h"
#include "home/town/ScreenModes.h"
#include "home/quest/QuestShortcut.h"
#include "home/shop/store/HomeShopCrystal.h"
#include "localworld/game/GameServer.h"
#include "tests/support/InBattle.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"
#include "ui/LimitedScrollListGrid.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::Database::ClientDatabase;
namespace Container = Ostravins::WebApi::Container;

class StorageTest : public TownTest, protected InBattle {
protected:
    static std::uint32_t Count(std::uint32_t id) {
        engine::List<Container::Item> items;
        ClientDatabase::MyAccount()->GetItems(items);
        for (const Container::Item& item : items)
            if (item.iID == id) return item.num;
        return 0;
    }
    static constexpr std::uint32_t potion = 10010001, bomb = 10010003, jelly = 20010003;
};

TEST(StorageFrames, HoldNinetyNineEach) {
    const auto cells =
        HomeMyRoomItemStorage::Frames({{5, 7, 250, {}}, {5, 3, 10, {}}, {8, 9, 99, {}}, {9, 4, 100, {}}}, true);
    std::string shown;
    for (const auto& cell : cells) shown += std::to_string(cell.id) + "x" + std::to_string(cell.item.num) + ' ';
    EXPECT_EQ(shown, "4x99 4x1 9x99 3x10 7x99 7x99 7x52 ");
}

TEST(Mixing, IsLimitedByTheScarcerMaterial) {
    const auto most = [](std::uint32_t held1, std::uint32_t need1, std::uint32_t held2, std::uint32_t need2) {
        HomeMyRoomMixingRecipeItem first, second;
        first.possession = held1, first.count = need1;
        second.possession = held2, second.count = need2;
        return HomeMyRoomMixingCountWindow::MostMixes(first, second);
    };
    EXPECT_EQ(most(10, 3, 100, 2), 3u);
    EXPECT_EQ(most(5000, 1, 5000, 1), 999u);
    EXPECT_EQ(most(4, 0, 7, 1), 7u) << "what takes none of a material is not limited by it";
}

TEST_F(StorageTest, SellsSomeOfAnItem) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("storage");
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Press("storageButton"));
    ASSERT_TRUE(Settle<HomeMyRoomStorageTopCtrl>());
    StepSeconds(0.5);
    Transcript transcript("storage");
    transcript.Note("Storage");
    EXPECT_EQ(
        StateOf("HomeMyRoomStorageTop"),
        "Weapons | 6/50 | Armour | 2/50 | Accessories | 1/50 | Skill runes | 6/50 | Items | 6/50 | Special items");
    TownWitness witness(*home, local.Game());
    ASSERT_TRUE(Press("itemButton"));
    ASSERT_TRUE(Settle<HomeMyRoomItemStorageCtrl>());
    StepSeconds(0.5);
    transcript.Note("Items");
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeMyRoomItemStorage; hides uiRoot/HomeMyRoomStorageTop; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0");
    EXPECT_EQ(StateOf("HomeMyRoomItemStorage/footer"), "Item box | 6/50 | Extend | Sell");
    Container::Gold before, after;
    ClientDatabase::MyAccount()->GetGold(before);
    EXPECT_EQ(
        StateOf("list"),
        "Healing herb | x3 | Fire bomb | x5 | Slime jelly | x5 | High potion | x3 | Potion | x15 | Iron ore | x20");
    EXPECT_EQ(PicturesOf("list"),
              "cell thing, Herb, found alive, cell thing, Fire bomb, cell thing, Jelly, found alive, cell thing, High "
              "potion, cell thing, Potion, cell thing, Iron ore, found in the ground");
    ASSERT_TRUE(PressAndWait("Potion"));
    transcript.Note("Potion");
    EXPECT_EQ(
        StateOf("HomeItemDetailPopup"), "Potion | Owned:   15 | Heals 300 HP. / Up to 10 can be taken along. | Close");
    Driver::Back();
    StepSeconds(0.6);
    ASSERT_TRUE(PressAndWait("tabs2"));
    transcript.Note("Herbs and the like");
    EXPECT_EQ(StateOf("list"), "Healing herb | x3 | Slime jelly | x5");
    EXPECT_EQ(StateOf("HomeMyRoomItemStorage/footer"), "Item box | 6/50 | Extend | Sell") << "it holds more than these";
    ASSERT_TRUE(PressAndWait("tabs0"));
    witness.Tell();
    ASSERT_TRUE(PressAndWait("HomeMyRoomItemStorage/footer/sellButton"));
    ASSERT_TRUE(PressAndWait("Fire bomb"));
    transcript.Note("A bomb to sell");
    EXPECT_EQ(
        witness.Tell(), "shows HomeMyRoomItemStorage/singleSell; hides footer/sellButton; grows singleSell/scaleObj");
    ASSERT_TRUE(PressAndWait("sellSelect/minus"));  // one is the least
    EXPECT_EQ(StateOf("singleSell"),
              "Sell | How many? | Fire bomb | Fire bomb | Owned: 5 | 1 | 5 | 1 | - | + | 50 | Cancel | OK");
    EXPECT_EQ(PicturesOf("singleSell"), "cell thing, Fire bomb, kx_common_icon_coin");
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(PressAndWait("sellSelect/plus"));
    ASSERT_TRUE(PressAndWait("sellSelect/minus"));
    EXPECT_EQ(StateOf("singleSell"),
              "Sell | How many? | Fire bomb | Fire bomb | Owned: 5 | 1 | 5 | 2 | - | + | 100 | Cancel | OK");
    ASSERT_TRUE(PressAndWait("sellSelect/okButton"));
    transcript.Note("One last question");
    EXPECT_EQ(StateOf("singleSell"),
              "Sell | Fire bomb | Fire bomb | x2 | This will be sold. | For 100 zell | Continue? | No | Yes");
    witness.Tell();
    ASSERT_TRUE(PressAndWait("check/yesButton"));
    ASSERT_TRUE(Until([] { return Count(bomb) == 3; }));
    StepSeconds(0.5);
    EXPECT_EQ(
        witness.Tell(),
        "shows list/0 1 2 3; hides HomeMyRoomItemStorage/singleSell, list/0 1 2 3; sounds 1600070; asks item/sell");
    ClientDatabase::MyAccount()->GetGold(after);
    EXPECT_EQ(after.Total(), before.Total() + 100);
    EXPECT_TRUE(KnowsWhatHeOwns());
    StepSeconds(1);
    EXPECT_TRUE(Driver::Shows("Sell items")) << "there may be more to sell";
    transcript.Note("Sold");
    ASSERT_TRUE(PressAndWait("Fire bomb"));
    ASSERT_TRUE(PressAndWait("sellSelect/okButton"));
    Driver::Back();
    StepSeconds(0.6);
    EXPECT_FALSE(Driver::Shows("sellSelect"));
    EXPECT_TRUE(Driver::Shows("HomeMyRoomItemStorage/footer/sellButton")) << "from selling back to the storage";
    ASSERT_TRUE(PressAndWait("HomeMyRoomItemStorage/footer/sellButton"));
    ASSERT_TRUE(PressAndWait("Fire bomb"));
    EXPECT_TRUE(Driver::Shows("sellSelect")) << "it begins with how many";
    Driver::Back();
    StepSeconds(0.6);
    ASSERT_TRUE(PressAndWait("Fire bomb"));
    EXPECT_TRUE(Driver::Shows("HomeItemDetailPopup"));
    home->ToHomeMain(true);
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    EXPECT_FALSE(Driver::Shows("HomeItemDetailPopup")) << "it goes with the storage";
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(StorageTest, EachListBeginsAtItsTop) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        for (std::int64_t i = 0; i < 60; ++i) {
            localworld::Append(player.srunes, {.srAid = 100 + i, .iID = 60010001});
            localworld::Append(player.equipments, {.eAid = 100 + i, .iID = 13010001, .eLV = 1, .syLV = 1, .coLV = 1});
        }
        player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::ConsumableItem), potion, 6000);
    }));
    ASSERT_TRUE(CloseNotices());
    using enum Ostravins::StorageMenuType;
    for (void (*go)(SceneHome&) :
         {+[](SceneHome& town) { town.ToSkillRuneStorage(Detail); },
          +[](SceneHome& town) { town.ToItemStorage(Ostravins::ItemCategory::All, Detail); },
          +[](SceneHome& town) {
              town.ToMyRoomStorageEquip(Ostravins::EquipFuncType::Detail, Ostravins::EquipGroup::Weapon);
          }}) {
        for (int visit = 0; visit < 2; ++visit) {
            go(*home);
            StepSeconds(1);
            ASSERT_TRUE(Until([this] { return IsSettled(); }));
            const auto* grid = Driver::Find(Screen())->AllInChildren<LimitedScrollListGrid>().at(0);
            EXPECT_EQ(grid->ScrollPos(), 1);
            ASSERT_TRUE(Driver::DragOn(Screen(), {0, 500}));
            StepSeconds(1);
            EXPECT_LT(grid->ScrollPos(), 1);
            const float place = grid->ScrollPos();
            if (Driver::Shows("tabs1")) {
                ASSERT_TRUE(PressAndWait("tabs1"));
                EXPECT_EQ(grid->ScrollPos(), 1) << "each kind by itself";
                ASSERT_TRUE(Driver::DragOn(Screen(), {0, 500}));
                ASSERT_TRUE(PressAndWait("tabs0"));
                EXPECT_NEAR(grid->ScrollPos(), place, 0.01) << "it glided on a little";
                for (const char* step : {"footer/sellButton", "Potion", "sellSelect/okButton", "check/yesButton"})
                    ASSERT_TRUE(PressAndWait(step));
                StepSeconds(1);
                EXPECT_NEAR(grid->ScrollPos(), place, 0.05) << "there may be more to sell";
                Driver::Back();
                ASSERT_TRUE(PressAndWait("tabs2"));
                const std::string herbs = StateOf("list");
                ASSERT_TRUE(Press("toCrystalCharge"));
                ASSERT_TRUE(Settle<HomeCrystalShopCtrl>());
                Driver::Back();
                ASSERT_TRUE(Settle<HomeMyRoomItemStorageCtrl>());
                EXPECT_NE(StateOf("list"), herbs) << "back from the shop it shows all";
            } else {
                for (const char* step : {"sortButton", visit == 0 ? "orderTgl1" : "orderTgl0", "bg/okButton"})
                    ASSERT_TRUE(PressAndWait(step));
                EXPECT_EQ(grid->ScrollPos(), 1) << "in another order";
            }
            home->ToMyRoom();
            ASSERT_TRUE(Settle<HomeMyRoomTopCtrl>());
        }
    }
}

TEST_F(StorageTest, AMixedPotionThatWentIntoTheBagIsNotCountedInTheStore) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        localworld::Remove(player.items, [](const auto& item) { return item.iID == potion; });
        player.portables[0].num = 5;
    }));
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoomMixing();
    ASSERT_TRUE(Settle<HomeMyRoomMixingCtrl>());
    const std::string owned = TextsOf("0/possessionText");
    ASSERT_TRUE(PressAndWait("0/selectButton"));
    ASSERT_TRUE(Press("HomeMyRoomMixingCountWindow/bg/yesButton"));
    ASSERT_TRUE(Until([] { return !Driver::Shows("HomeMyRoomMixingCountWindow"); }));
    EXPECT_EQ(TextsOf("0/possessionText"), owned);
}

TEST_F(StorageTest, MixesAndPacksWhatCameOut) {
    constexpr std::uint32_t ore = 20010001;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.TakeItem(ore, 20);
        player.recipes = {{.rcID = 1}, {.rcID = 2}};
    }));
    ASSERT_TRUE(CloseNotices());
    KeepLedger("mixing");
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Press("compoundButon"));
    ASSERT_TRUE(Settle<HomeMyRoomMixingCtrl>());
    StepSeconds(0.5);
    Transcript transcript("mixing");
    transcript.Note("Recipes");
    TownWitness witness(*home, local.Game());
    const std::uint32_t potions = Count(potion), jellies = Count(jelly);
    EXPECT_EQ(StateOf("scrollList"),
              "Potion | Made from what slimes carry. | x15 | Owned | Needed (owned) | Slime jelly x1 (5) | "
              "Healing herb x1 (3) | Mix | "
              "High potion | A jelly and a pinch of iron make it strong. | x3 | Owned | Needed (owned) | Slime jelly "
              "x1 (5) | Iron ore "
              "x1 (0) | (Mix)");
    EXPECT_EQ(PicturesOf("scrollList"), "cell thing, Potion, Jelly, Herb, cell thing, High potion, Jelly, Iron ore");
    ASSERT_TRUE(PressAndWait("0/selectButton"));
    transcript.Note("Potion");
    EXPECT_EQ(StateOf("HomeMyRoomMixingCountWindow"),
              "Mix | How many? | Result | Potion | Made from what slimes carry. | After | 16 | Materials | Slime "
              "jelly x1 | After | 4 | Healing herb x1 | After | 2 | Make 1 | - | x1 | x3 | + | Cancel | Mix");
    ASSERT_TRUE(PressAndWait("HomeMyRoomMixingCountWindow/bg/plus"));
    transcript.Note("Two of them");
    EXPECT_EQ(StateOf("HomeMyRoomMixingCountWindow"),
              "Mix | How many? | Result | Potion | Made from what slimes carry. | After | 17 | Materials | Slime "
              "jelly x1 | After | 3 | Healing herb x1 | After | 1 | Make 2 | - | x1 | x3 | + | Cancel | Mix");
    ASSERT_TRUE(Press("HomeMyRoomMixingCountWindow/bg/yesButton"));
    ASSERT_TRUE(Until([&] { return Count(potion) == potions + 2; }));
    EXPECT_EQ(Count(jelly), jellies - 2);
    EXPECT_TRUE(KnowsWhatHeOwns());
    StepSeconds(0.3);
    EXPECT_TRUE(Driver::Shows("HomeMyRoomMixingCountWindow")) << "he sees it mixed to the end";
    ASSERT_TRUE(Until([] { return !Driver::Shows("HomeMyRoomMixingCountWindow"); }));
    StepSeconds(0.5);
    transcript.Note("Mixed");
    EXPECT_EQ(witness.Tell(), "sounds 1100140, 1100290; asks item/mix");
    EXPECT_EQ(StateOf("scrollList"),
              "Potion | Made from what slimes carry. | x17 | Owned | Needed (owned) | Slime jelly x1 (3) | "
              "Healing herb x1 (1) | Mix | "
              "High potion | A jelly and a pinch of iron make it strong. | x3 | Owned | Needed (owned) | Slime jelly "
              "x1 (3) | Iron ore "
              "x1 (0) | (Mix)");
    ASSERT_TRUE(PressAndWait("0/selectButton"));
    EXPECT_EQ(StateOf("HomeMyRoomMixingCountWindow"),
              "Mix | How many? | Result | Potion | Made from what slimes carry. | After | 18 | Materials | Slime "
              "jelly x1 | After | 2 | Healing herb x1 | After | 0 | Make 1 | (-) | x1 | x1 | (+) | Cancel | Mix")
        << "he has herbs for one";
    Driver::Back();
    StepSeconds(0.5);

    home->ToItemStorage(Ostravins::ItemCategory::Battle, Ostravins::StorageMenuType::InPouchSelect, 0, engine::Absent);
    ASSERT_TRUE(Settle<HomeMyRoomItemStorageCtrl>());
    StepSeconds(0.5);
    transcript.Note("For the pouch");
    EXPECT_EQ(StateOf("HomeMyRoomItemStorage"),
              "Fire bomb | x5 | High potion | x3 | Potion | x17 | Item box | 5/50 | Extend | 0/5 | (Reset) | (Put into "
              "the pouch)");
    for (const char* item : {"Potion", "High potion", "Fire bomb", "High potion"}) ASSERT_TRUE(PressAndWait(item));
    transcript.Note("Two are chosen");
    EXPECT_EQ(StateOf("HomeMyRoomItemStorage"),
              "Fire bomb | x5 | 2 | High potion | x3 | Potion | x17 | 1 | Item box | 5/50 | Extend | 2/5 | Reset | Put "
              "into the pouch")
        << "pressed again it is left out";
    const std::string chosen = StateOf("HomeMyRoomItemStorage");
    ASSERT_TRUE(Driver::Hold("High potion", 1));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("HomeMyRoomItemStorage"), chosen) << "a held one isn't";
    ASSERT_TRUE(PressAndWait("High potion"));
    ASSERT_TRUE(Press("entryButton"));
    ASSERT_TRUE(Settle<HomeMyRoomMixingCtrl>());
    engine::List<Container::PortableItem> packed;
    ClientDatabase::MyAccount()->GetPortableItems(packed);
    ASSERT_GE(packed.size(), 3u);
    EXPECT_EQ(packed[0].iID, potion);
    EXPECT_EQ(packed[1].iID, bomb);
    EXPECT_EQ(packed[0].num, 10u) << "no more than may be carried";
    EXPECT_EQ(packed[2].num, 3u) << "nor than there are";
    EXPECT_EQ(transcript.Changes(), "");

    QuestShortcut::Take(10100);
    ASSERT_TRUE(PlayUntil([] { return Own() != nullptr && Driver::Shows("mainSlot"); }));
    StepSeconds(3);
    Own()->ActorParameter()->Hp = 1;
    ASSERT_TRUE(Press("mainSlot"));
    EXPECT_TRUE(PlayUntil([] { return Own()->ActorParameter()->Hp > 1; }, 10)) << "it does him good";
}

}  // namespace
