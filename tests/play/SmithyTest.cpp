#include <fmt/format.h>

#include <algorithm>

#include "engine/Shown.h"
#include "framework/FadeController.h"
#include "gameplay_common/EquipCompositeData.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/IconCategory.h"
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"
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
#include "home/hall/HomeCamera.h"
#include "home/myroom/HomeEquipmentDetail.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "tests/support/Course.h"
#include "tests/support/StageWitness.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "ui/UIScrollRectEx.h"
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
        int place = 0;
        while (place < 2 && !IsSeenFrom(place)) ++place;
        if (auto chosen = Press("Content/0"); !chosen) return chosen;
        if (auto begun = Settle<Work>(); !begun || IsSeenFrom(place)) return begun;
        return testing::AssertionFailure() << "the list was seen from the place of another work";
    }
    /// How each result shows from now on is held against that file of tests/play/courses.
    void KeepCourses(const std::string& name) { courses.emplace(name, "courses"); }
    void TearDown() override {
        if (courses) EXPECT_EQ(courses->Changes(), "");
        TownTest::TearDown();
    }
    /// Looks at the scene at the forge until that shows, and goes on.
    template <class Effect>
    testing::AssertionResult Watch(std::string_view result, bool isSkipped) {
        StageWitness stage(*home);
        Heard();
        if (auto shown = Settle<Effect>(); !shown) return shown;
        Course course(*Driver::Find("frontCanvasMng"));
        if (Driver::Shows(result)) return testing::AssertionFailure() << "it was over at once";
        if (PicturesOf("baseEquipmentRoot").empty() || Driver::Shows("resultObjectParent"))
            return testing::AssertionFailure() << "the piece isn't worked on";
        if (isSkipped && !Driver::Press("button")) return testing::AssertionFailure() << "nothing skips it";
        if (auto came = Until([result] { return Driver::Shows(result); }); !came) return came;
        StepSeconds(3);
        staged = stage.Tell();
        told = StateOf("frontCanvasMng") + "; " + PicturesOf("frontCanvasMng");
        heard = Heard();
        if (courses) courses->Write(std::string(result), course.Tell());
        return Press("button");
    }
    testing::AssertionResult PressPiece(std::int64_t eAid, std::string_view list = "equipScrollContent",
                                        double seconds = 0) {
        for (const EquipmentListItem* cell : Driver::Find(list)->AllInChildren<EquipmentListItem>())
            if (cell->GetEquipment().eAid == eAid && Driver::Hold(cell->Object(), seconds))
                return testing::AssertionSuccess();
        return testing::AssertionFailure() << "no cell shows " << eAid;
    }
    /// At the page that a held piece opens; then back.
    template <class Screen>
    testing::AssertionResult LockOrFree(std::int64_t eAid, std::string_view list = "equipScrollContent") {
        for (const auto& step :
             {PressPiece(eAid, list, 1), Settle<HomeEquipmentDetailCtrl>(), PressAndWait("lockButton")})
            if (!step) return step;
        Driver::Back();
        return Settle<Screen>();
    }
    /// The camera has flown to that place of the forge.
    bool IsSeenFrom(int place) const {
        const auto* forge = home->GetUIManager()->GetBackground<HomeBlacksmithBackground>();
        return forge->Object()->GetInChildren<HomeCamera>()->CheckZoomIndex(place);
    }
    std::string staged, told, heard;
    std::optional<Transcript> courses;

    testing::AssertionResult BackToMenu() {
        Driver::Back();
        if (auto listed = Settle<HomeBlacksmithEquipSelectCtrl>(); !listed) return listed;
        Driver::Back();
        return Settle<HomeBlackSmithTopCtrl>();
    }
};

TEST_F(SmithyTest, ASwordIsPoweredUpAwakenedAndFusedAndStaysSo) {
    constexpr std::int64_t spare = 201, fused[] = {202, 203};
    constexpr std::uint32_t flameSword = 11010002, ironOre = 20010001;
    ASSERT_TRUE(ToTown());
    KeepLedger("smithy");
    local.Game().Change([&](localworld::Accounts& accounts, localworld::Town& town) {
        town.random = [] { return 85u; };  // it will go better than planned
        localworld::Account& player = *accounts.All()[0];
        std::vector<Equipment> pieces = player.equipments.Copy();
        for (const std::int64_t id : {fused[0], fused[1], spare})
            pieces.push_back({.eAid = id, .iID = flameSword, .eLV = 1, .syLV = 1, .coLV = 1});
        player.equipments = pieces;
        player.TakeItem(ironOre, 11);  // the rest is just enough
    });
    ASSERT_TRUE(ToSmithy());
    Record("smithy");
    KeepCourses("forge");
    std::uint32_t gold = Gold();
    const auto pays = [&gold](std::uint32_t price) { return std::exchange(gold, Gold()) == gold + price; };

    ASSERT_TRUE(Begin<HomeBlacksmithEquipPowerupCtrl>("powerupBtn"));
    EXPECT_TRUE(IsSeenFrom(1));
    constexpr std::pair<std::uint32_t, const char*> offers[]{
        {2,
         "22 | (+2) | 5 | 2% | Power-up | 2 | Skills | Sword wave | 1 | Weapon | Materials | Iron ore | Needed | x2 | "
         "Owned | 9"},
        {3,
         "24 | (+2) | 6 | (+1) | 2% | Power-up | 3 | Skills | Sword wave | 1 | Weapon | Materials | Iron ore | Needed "
         "| x3 "
         "| Owned | "
         "7"},
        {4,
         "26 | (+2) | 6 | 2% | Power-up | 4 | Skills | Sword wave | 2 | Weapon | Materials | Iron ore | Needed | x4 | "
         "Owned | 4"},
    };
    for (const auto& [level, offer] : offers) {
        EXPECT_EQ(Driver::Shows("upImg"), level == 4) << "only then its skill rises";
        EXPECT_EQ(TextsOf("HomeBlacksmithEquipPowerup"),
                  fmt::format("Iron sword | Lv.1 | {} | Price | {} | Power up", offer, level * 100));
        ASSERT_TRUE(Press("upgradeButton"));
        ASSERT_TRUE(Watch<HomeBlacksmithEquipPowerupEffectCtrl>("POWERED UP", level == 2));
        EXPECT_EQ(Piece(sword).eLV, level);
        if (level == 3) EXPECT_EQ(told, "Iron sword | 24 | (+2) | 6 | (+1) | 2% | 3; STR, TEC, CRI");
        if (level == 3)
            EXPECT_EQ(staged,
                      "Chr_npc_0040 Talk, Idle; HomeBlacksmithEquipPowerupEffect End, Ingot, Forge; furnaceAnim Idle; "
                      "mayaCamera Shot1, Forge; shows "
                      "Chr_npc_0040, mayaCamera; hides Chr_npc_0030, hardeningMaterial, MainCamera, Chr_npc_0040; "
                      "shines 771, 772, 772, 773, 776, 778 8, 780 8 9 7, 782, 785 1 1 1 1 1 1 1 1 1 1 2; shakes");
        if (level == 3)
            EXPECT_EQ(heard, "1100500, 1100520 x10, 1100580, 1100590 x3, 1100540, 1100550, 1100250, 1100570 x3");
        EXPECT_TRUE(pays(level * 100));
        if (level < 4) ASSERT_TRUE(Settle<HomeBlacksmithEquipPowerupCtrl>()) << "there is more to be had";
    }
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>()) << "it can be no better before it is awakened";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());

    ASSERT_TRUE(Begin<HomeBlacksmithEquipAwakeCtrl>("awakeBtn"));
    EXPECT_TRUE(IsSeenFrom(2));
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    for (int stone = 0; stone < 2; ++stone) ASSERT_TRUE(Press("plusBtn"));
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    EXPECT_EQ(PicturesOf("materialRoot"), "cell thing, Awaken stone, cell thing, Awaken stone");
    ASSERT_TRUE(Press("goldAndOrbButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipAwakeEffectCtrl>("AWAKENED", true));
    EXPECT_EQ(staged,
              "Chr_npc_0040 Idle; HomeBlacksmithEquipAwakeEffect Ingot, End; mayaCamera Shot2, Result; shows "
              "Chr_npc_0030, Chr_npc_0040, mayaCamera; hides Chr_npc_0030, hardeningMaterial, MainCamera, "
              "Chr_npc_0040; shines 771, 773, 783");
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    EXPECT_EQ(Piece(sword).syLV, 2u);
    EXPECT_TRUE(pays(1000));
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    ASSERT_TRUE(Driver::Hold("plusBtn", 1));
    EXPECT_EQ(StateOf("materialCountValue"), "1/3") << "no more than he owns";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(BackToMenu());
    ASSERT_TRUE(Begin<HomeBlacksmithEquipPowerupCtrl>("powerupBtn"));
    EXPECT_FALSE(Driver::Shows("upImg")) << "its skill stays as it is";
    ASSERT_TRUE(BackToMenu());

    ASSERT_TRUE(Begin<HomeBlacksmithEquipCompositeCtrl>("compositeBtn"));
    EXPECT_TRUE(IsSeenFrom(0));
    ASSERT_TRUE(Press("materialIconRoot/baseMaterialItem"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    ASSERT_TRUE(Press("plusBtn"));  // a whetstone
    ASSERT_TRUE(Press("pageTabs/toggles1"));
    StepSeconds(0.5);
    for (const std::int64_t id : fused) ASSERT_TRUE(PressPiece(id));
    ASSERT_TRUE(Press("okBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(Press("excuteBtn"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipCompositeEffectCtrl>("LEVEL UP", false));
    EXPECT_EQ(told, "Iron sword | 33 | (+3) | 7 | 2% | Lv.4  +975 EXP; STR, TEC, CRI");
    EXPECT_EQ(staged,
              "HomeBlacksmithEquipCompositeEffect Ingot, Forge; mayaCamera Shot0, Forge; shows Chr_npc_0030, "
              "mayaCamera; hides Chr_npc_0030, hardeningMaterial, MainCamera, Chr_npc_0040; shines 580, 580, 767, 771, "
              "772, 772, 773, 775, 784 1 1 1 1 1 1 1 1 1 1 2; shakes");
    EXPECT_EQ(heard,
              "1100500, 1100520 x10, 1100530 x2, 1100540, 1100550, 1100230, 1100270 x5, 1100280, 1100270 x5, 1100280, "
              "1100270 x5, 1100280, 1100270 x5, 1100570 x3");
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    const Equipment finished = Piece(sword);
    EXPECT_GE(finished.coExp, 500u);
    EXPECT_GT(finished.coLV, 1u);
    EXPECT_TRUE(KnowsWhatHeOwns());

    ASSERT_TRUE(ToTown());
    const Equipment kept = Piece(sword);
    EXPECT_EQ(
        std::tuple(kept.eLV, kept.syLV, kept.coLV, kept.coExp), std::tuple(4u, 2u, finished.coLV, finished.coExp));
    for (const std::int64_t id : fused) EXPECT_EQ(Piece(id).iID, 0u) << "it was used up";
    EXPECT_EQ(Piece(spare).iID, flameSword) << "what was not chosen is still there";
}

TEST_F(SmithyTest, PiecesAreUsedUpOnlyAsThePlayerChoseAndAgreed) {
    constexpr std::int64_t plain = 301, improved = 302, locked = 303, sub = 304, rare = 305;
    constexpr std::uint32_t ironSword = 11010001, flameSword = 11010002, spear = 13010002;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.PresentJob()->jLV = 4;  // for sub-equipment
        player.equipments = std::vector<Equipment>{
            player.equipments[0],
            {.eAid = plain, .iID = ironSword, .eLV = 1, .syLV = 1, .coLV = 1},
            {.eAid = improved, .iID = ironSword, .eLV = 2, .syLV = 1, .coLV = 1},
            {.eAid = locked, .iID = ironSword, .eLV = 1, .syLV = 1, .coLV = 1},
            {.eAid = sub, .iID = flameSword, .eLV = 2, .syLV = 1, .coLV = 1},
            {.eAid = rare, .iID = spear, .eLV = 1, .syLV = 1, .coLV = 1}};
        player.equipments[3].flags = 1;
        localworld::Append(player.subdecks, {.jID = player.user.jID, .dID = 1, .slot = 0, .eAid = sub});
        localworld::Append(player.subdecks, {.jID = player.user.jID, .dID = 1, .slot = 1, .eAid = plain});
    }));
    ASSERT_TRUE(ToSmithy());
    Record("smithy_choices");
    ASSERT_TRUE(Begin<HomeBlacksmithEquipAwakeCtrl>("awakeBtn"));
    EXPECT_EQ(
        StateOf("HomeBlacksmithEquipAwake"),
        "Iron sword | (Lv.1) | 24 | (+4) | 6 | (+1) | 2% | Awakening | Weapon | Level limit 10 → 15 | Power-up limit 4 "
        "→ 5 | Materials | Same equipment: 2 | Same equipment | 3 | Awaken stones | 3 | Price | 1,000 | (Reset) "
        "| Choose materials");
    EXPECT_EQ(PicturesOf("materialRoot"), "");
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    const std::string_view pieces = "materialList", better = "enhancedMaterialList";
    const auto chosen = [] { return StateOf("materialCountValue"); };
    EXPECT_FALSE(Driver::Press("okButton")) << "nothing is chosen";
    ASSERT_TRUE(PressPiece(plain, pieces));
    EXPECT_EQ(chosen(), "1/2");
    EXPECT_FALSE(Driver::Press("HomeBlacksmithMaterialSelect/okButton")) << "one is not enough";
    ASSERT_TRUE(PressPiece(improved, better));
    EXPECT_EQ(StateOf("listScrollRect"),
              "Choose equipment | Lv.1 | To be awakened | In use | Lv.1 | Sub | 1 | Lv.1 | Not available | Improved "
              "equipment | Lv.1 | 2 | 2 | Awaken stones | Awaken stone | Use | 0 | Owned | 3 | - | +");
    EXPECT_EQ(
        PicturesOf("listScrollRect"),
        "cell 1, Iron sword, kx_common_icon_sword_01, cell 1, Iron sword, kx_common_icon_sword_01, 2, cell 1, Iron "
        "sword, kx_common_icon_sword_01, cell 1, Iron sword, kx_common_icon_sword_01, 2, cell thing, Awaken stone");
    ASSERT_TRUE(PressPiece(plain, pieces));
    EXPECT_EQ(StateOf("listScrollRect"),
              "Choose equipment | Lv.1 | To be awakened | In use | Lv.1 | Sub | Lv.1 | Not available | Improved "
              "equipment | Lv.1 | 2 | 1 | Awaken stones | Awaken stone | Use | 0 | Owned | 3 | - | +");
    for (int time = 0; time < 2; ++time) {
        ASSERT_TRUE(LockOrFree<HomeBlacksmithMaterialSelectCtrl>(improved, better));
        EXPECT_EQ(chosen(), "0/2") << "what was looked at is left out";
    }
    ASSERT_TRUE(PressPiece(improved, better));
    ASSERT_TRUE(Driver::Hold("plusBtn", 1));
    EXPECT_EQ(chosen(), "3/2") << "a held button goes on";
    ASSERT_TRUE(PressAndWait("HomeBlacksmithMaterialSelect/okButton"));
    EXPECT_EQ(StateOf("messageDialogRect"), "Too many | You have chosen more than needed. / Continue? | No | Yes");
    ASSERT_TRUE(PressAndWait("doubleLeftButton"));
    ASSERT_TRUE(Press("minusBtn"));
    EXPECT_EQ(chosen(), "2/2");
    ASSERT_TRUE(PressPiece(locked, pieces));
    ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>()) << "it can only be looked at";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    EXPECT_EQ(chosen(), "2/2");
    ASSERT_TRUE(Press("HomeBlacksmithMaterialSelect/resetButton"));
    EXPECT_EQ(chosen(), "0/2");
    ASSERT_TRUE(PressPiece(plain, pieces));
    ASSERT_TRUE(Press("plusBtn"));
    ASSERT_TRUE(Press("HomeBlacksmithMaterialSelect/okButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    ASSERT_TRUE(Press("minusBtn"));
    ASSERT_TRUE(Driver::Hold("plusBtn", 1));
    EXPECT_EQ(chosen(), "3/2");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(PressAndWait("goldAndOrbButton"));
    ASSERT_TRUE(ReadNotice("You have chosen more than needed.", "doubleLeftButton")) << "the stone stayed chosen";
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    ASSERT_TRUE(Press("minusBtn"));
    ASSERT_TRUE(Press("HomeBlacksmithMaterialSelect/okButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(PressAndWait("goldAndOrbButton"));
    EXPECT_EQ(StateOf("messageDialogRect"), "Awakening | A weapon in use will be consumed. / Continue? | No | Yes");
    ASSERT_TRUE(PressAndWait("doubleLeftButton"));
    EXPECT_EQ(Piece(sword).syLV, 1u);
    ASSERT_TRUE(PressAndWait("goldAndOrbButton"));
    ASSERT_TRUE(Press("doubleRightButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipAwakeEffectCtrl>("AWAKENED", false));
    EXPECT_EQ(told,
              "Iron sword | 24 | (+4) | 6 | (+1) | 2% | Lv.10 → Lv.15 | Power-up +4 → +5 | Rune slot 2 is open; STR, "
              "TEC, CRI");
    EXPECT_EQ(staged,
              "Chr_npc_0040 Talk, Idle; HomeBlacksmithEquipAwakeEffect Ingot, Forge; mayaCamera Shot2, Forge; shows "
              "Chr_npc_0030, Chr_npc_0040, "
              "mayaCamera; hides Chr_npc_0030, hardeningMaterial, MainCamera, Chr_npc_0040; shines 580, 580, 771, 772, "
              "772, 773, 774, 777, 779 8, 781, 783, 786 1 1 1 1 1 1 1 1 1 1 2; shakes");
    EXPECT_EQ(heard, "1100500, 1100520 x10, 1100530, 1100580, 1100530, 1100540, 1100550, 1100260, 1100570 x6");
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    EXPECT_EQ(Piece(sword).syLV, 2u);
    EXPECT_EQ(Piece(plain).iID, 0u);
    EXPECT_EQ(Piece(improved).iID, ironSword) << "it was left out again";
    ASSERT_TRUE(BackToMenu());

    ASSERT_TRUE(Begin<HomeBlacksmithEquipCompositeCtrl>("compositeBtn"));
    ASSERT_TRUE(Press("materialIconRoot/baseMaterialItem"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    StepSeconds(0.6);
    EXPECT_EQ(StateOf("HomeBlacksmithEquipCompositeMaterial"),
              "[Whetstones] | Weapons | Whetstone | Use | 0 | Owned | 5 | - | + | Weapon | Lv.1/15 | Next 100 EXP | 24 "
              "| 6 | 2% | Experience | 0 | Price | 0 | (Reset) | (OK)");
    for (const auto& [button, count] : {std::pair("plusBtn", "5"), {"minusBtn", "0"}}) {
        ASSERT_TRUE(Driver::Hold(button, 1.2));
        StepSeconds(0.5);
        EXPECT_EQ(TextsOf("0/useCountText"), count) << "no more than he owns, no less than none";
    }
    ASSERT_TRUE(Press("plusBtn"));
    ASSERT_TRUE(Press("plusBtn"));
    ASSERT_TRUE(PressAndWait("minusBtn"));
    EXPECT_EQ(StateOf("HomeBlacksmithEquipCompositeMaterial"),
              "[Whetstones | 1] | Weapons | Whetstone | Use | 1 | Owned | 5 | - | + | Weapon | Lv.2/15 | Next 100 EXP "
              "| 25 | (+1) | 6 | 2% | Experience | 200 | Price | 100 | Reset | OK");
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    ASSERT_TRUE(PressPiece(rare));
    ASSERT_TRUE(PressPiece(sub));
    StepSeconds(0.6);  // the values rise
    EXPECT_EQ(StateOf("HomeBlacksmithEquipCompositeMaterial"),
              "Whetstones | 1 | [Weapons | 2] | Lv.1 | 1 | Lv.1 | 2 | Sub | 2 | Weapon | Weapon box | 5/50 | Lv.4/15 | "
              "Next 375 EXP | 27 | (+3) | 6 | 2% | Experience | 625 | Price | 800 | Reset | OK");
    ASSERT_TRUE(PressPiece(rare));
    EXPECT_EQ(StateOf("equipScrollContent"), "Lv.1 | Lv.1 | 2 | Sub | 1");
    ASSERT_TRUE(PressAndWait("resetBtn"));
    EXPECT_EQ(StateOf("HomeBlacksmithEquipCompositeMaterial"),
              "Whetstones | [Weapons] | Lv.1 | Lv.1 | 2 | Sub | Weapon | Weapon box | 5/50 | Lv.1/15 | Next 100 EXP | "
              "24 | 6 | 2% | Experience | 0 | Price | 0 | (Reset) | (OK)");
    ASSERT_TRUE(PressPiece(sub));
    ASSERT_TRUE(PressAndWait("pageTabs/toggles0"));
    ASSERT_TRUE(Press("plusBtn"));
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    ASSERT_TRUE(PressPiece(rare));
    for (const char* pieces : {"Lv.1 | Not available | Lv.1 | 2 | Sub | 1", "Lv.1 | Lv.1 | 2 | Sub | 1"}) {
        ASSERT_TRUE(LockOrFree<HomeBlacksmithEquipCompositeMaterialCtrl>(rare));
        EXPECT_EQ(StateOf("equipScrollContent"), pieces);
    }
    ASSERT_TRUE(PressPiece(rare));
    ASSERT_TRUE(Press("okBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    EXPECT_EQ(StateOf("HomeBlacksmithEquipComposite"),
              "Iron sword | 27 | (+3) | 6 | 2% | Lv.4/15 | Next 375 EXP | Weapon | Experience | 625 | Materials | 1 | "
              "Price | 800 | Reset | Level up");
    EXPECT_EQ(PicturesOf("materialIconRoot"),
              "cell 3, Flame sword, kx_common_icon_sword_01, cell 4, Storm spear, kx_common_icon_lance_01, cell thing, "
              "Whetstone");
    ASSERT_TRUE(PressAndWait("excuteBtn"));
    EXPECT_EQ(StateOf("messageDialogRect"), "Level up | Rare weapons will be consumed. / Continue? | No | Yes");
    ASSERT_TRUE(PressAndWait("doubleRightButton"));
    EXPECT_EQ(StateOf("messageDialogRect"), "Level up | Powered-up weapons will be consumed. / Continue? | No | Yes");
    ASSERT_TRUE(PressAndWait("doubleRightButton"));
    EXPECT_EQ(StateOf("messageDialogRect"), "Level up | Weapons in use will be consumed. / Continue? | No | Yes");
    ASSERT_TRUE(Press("doubleRightButton"));
    local.Game().Change([](auto&, localworld::Town& town) { town.random = [] { return 99u; }; });
    ASSERT_TRUE(Watch<HomeBlacksmithEquipCompositeEffectCtrl>("LEVEL UP", true));
    EXPECT_EQ(told, "Iron sword | 28 | (+4) | 6 | 2% | Lv.5  +1250 EXP; STR, TEC, CRI") << "it could go no better";
    EXPECT_EQ(staged,
              "Chr_npc_0030 Idle; HomeBlacksmithEquipCompositeEffect Ingot, End; mayaCamera Shot0, Result; shows "
              "Chr_npc_0030, "
              "mayaCamera; hides Chr_npc_0030, hardeningMaterial, MainCamera, Chr_npc_0040; shines 767, 771, 773");
    EXPECT_EQ(heard,
              "1100550, 1100240, 1100270 x5, 1100280, 1100270 x5, 1100280, 1100270 x5, 1100280, 1100270 x5, 1100280, "
              "1100270 x3, 1100570 x3");
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    EXPECT_EQ(StateOf("HomeBlacksmithEquipComposite"),
              "Iron sword | 28 | 6 | 2% | Lv.5/15 | Next 250 EXP | Weapon | Experience | 0 | Materials | Price | 0 | "
              "(Reset) | Choose materials");
    for (const std::int64_t used : {rare, sub}) EXPECT_EQ(Piece(used).iID, 0u);
    EXPECT_TRUE(KnowsWhatHeOwns());
}

TEST_F(SmithyTest, AJobsLastWeaponIsNoMaterial) {
    ASSERT_TRUE(ToSmithy());
    ASSERT_TRUE(Begin<HomeBlacksmithEquipCompositeCtrl>("compositeBtn"));
    ASSERT_TRUE(Press("materialIconRoot/baseMaterialItem"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    EXPECT_TRUE(Driver::Shows("A job's last one"));
    constexpr std::int64_t bow = 4;
    ASSERT_TRUE(PressPiece(bow));
    EXPECT_TRUE(Settle<HomeEquipmentDetailCtrl>()) << "it can only be looked at";
}

TEST_F(SmithyTest, WhoLooksAtAMaterialFindsItsPlaceAgain) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        for (std::int64_t id = 301; id < 361; ++id)
            localworld::Append(player.equipments, {.eAid = id, .iID = 11010001, .eLV = 1, .syLV = 1, .coLV = 1});
    }));
    ASSERT_TRUE(ToSmithy());
    ASSERT_TRUE(Begin<HomeBlacksmithEquipAwakeCtrl>("awakeBtn"));
    const auto place = [] { return Driver::Find("listScrollRect")->Get<UIScrollRectEx>()->Normalized().y; };
    for (int visit = 0; visit < 2; ++visit) {
        ASSERT_TRUE(Press("materialIcons0/selectIcon"));
        ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
        EXPECT_EQ(place(), 1);
        ASSERT_TRUE(Driver::DragOn("listScrollRect", {0, 500}));
        StepSeconds(1);
        const float former = place();
        EXPECT_LT(former, 0.9);
        ASSERT_TRUE(Driver::Hold("iconFieldRect/HomeEquipListItemObj", 1));
        ASSERT_TRUE(Settle<HomeEquipmentDetailCtrl>());
        Driver::Back();
        ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
        EXPECT_NEAR(place(), former, 0.01);
        Driver::Back();
        ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    }
}

TEST_F(SmithyTest, ArmourIsImprovedUntilItCanBeNoBetter) {
    constexpr std::int64_t plate = 401, worn = 402, clothes = 403, used = 404;
    constexpr std::uint32_t plateArmour = 22010002, jerkin = 22010003, hat = 21010003, whetstone = 20040001,
                            leather = 20010002;
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        player.PresentJob()->jLV = 4;  // for sub-equipment
        for (const Equipment& piece :
             {Equipment{.eAid = plate, .iID = plateArmour, .eLV = 3, .syLV = 2, .coLV = 1},
              {.eAid = worn, .iID = plateArmour, .eLV = 1, .syLV = 1, .coLV = 1},
              {.eAid = 405, .iID = plateArmour, .eLV = 1, .syNum = 1, .syLV = 1, .coLV = 1},
              {.eAid = 406, .iID = plateArmour, .eLV = 1, .syLV = 2, .coLV = 1},
              {.eAid = clothes, .iID = jerkin, .eLV = 1, .syLV = 3, .coLV = 1},
              {.eAid = used, .iID = hat, .eLV = 2, .syLV = 1, .coLV = 1}})
            localworld::Append(player.equipments, piece);
        localworld::Append(player.subdecks, {.jID = player.user.jID, .dID = 1, .slot = 0, .eAid = worn});
        localworld::Append(player.subdecks, {.jID = player.user.jID, .dID = 1, .slot = 1, .eAid = used});
        for (const std::uint32_t item : {whetstone, leather})
            player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Material), item, 140);
        player.golds.goldF = 50000;
    }));
    ASSERT_TRUE(ToSmithy());
    Record("smithy_armour");
    const auto begin = [this](std::string_view menuButton, std::int64_t piece) {
        for (const auto& step : {Press(menuButton), Settle<HomeBlacksmithEquipSelectCtrl>(),
                                 PressAndWait("equipGroupToggles1"), PressPiece(piece, "HomeBlacksmithEquipSelect")})
            if (!step) return step;
        StepSeconds(1);
        return Until([this] { return IsSettled(); });
    };
    ASSERT_TRUE(begin("powerupBtn", plate));
    ASSERT_TRUE(Press("upgradeButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipPowerupEffectCtrl>("POWERED UP", true));
    EXPECT_EQ(
        told, "Steel armour | 37 | (+2) | 7 | 45 | (+3) | Thick skin rose to Lv.2 | 4; DEF, MND, HP, passive_5002");
    ASSERT_TRUE(Settle<HomeBlacksmithEquipPowerupCtrl>());
    ASSERT_TRUE(BackToMenu());

    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Ostravins::WebApi::Container::Gold gold;
    account->GetGold(gold);
    account->SetGold({.goldF = 1499});
    StepSeconds(1.5);
    ASSERT_TRUE(begin("awakeBtn", plate));
    ASSERT_TRUE(PressAndWait("Not enough zell"));
    EXPECT_EQ(StateOf("messageDialogRect"),
              "Not enough zell | You don't have enough zell. / Go to the shop? | Back | To the shop");
    Driver::Back();
    StepSeconds(0.5);
    account->SetGold(gold);
    StepSeconds(1.5);
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    ASSERT_TRUE(PressPiece(worn, "materialList"));
    const engine::Rect plus =
        std::ranges::find(engine::WhatShows(), Driver::Find("plusBtn"), &engine::Shown::object)->Bounds();
    const engine::Vec2 edge(plus.x, plus.Center().y);
    Driver::Drag(edge + engine::Vec2(1, 0), edge - engine::Vec2(6, 0), 0.8);
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("materialCountValue"), "2/3") << "a finger that has slid off holds nothing";
    ASSERT_TRUE(Driver::Hold("plusBtn", 1));
    ASSERT_TRUE(Press("HomeBlacksmithMaterialSelect/okButton"));
    ASSERT_TRUE(ReadNotice("You have chosen more than needed.", "doubleRightButton")) << "asked once";
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(PressAndWait("goldAndOrbButton"));
    ASSERT_TRUE(ReadNotice("Armour in use will be consumed.", "doubleRightButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipAwakeEffectCtrl>("AWAKENED", true));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>()) << "it is fully awakened";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());

    ASSERT_TRUE(begin("compositeBtn", clothes));
    ASSERT_TRUE(Driver::Hold("materialIconRoot/baseMaterialItem", 1)) << "as good as a press";
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    ASSERT_TRUE(PressPiece(used));
    ASSERT_TRUE(PressAndWait("pageTabs/toggles0"));
    ASSERT_TRUE(Driver::DragOn("plusBtn", {-80, 0}, 4));
    EXPECT_EQ(TextsOf("0/useCountText"), "3") << "a finger that slides off slowly holds it only for so long";
    std::string counts;
    for (const double seconds : {0.4, 0.8, 1.2, 2.0}) {
        ASSERT_TRUE(Driver::Hold("plusBtn", seconds));
        StepSeconds(0.5);
        counts += TextsOf("0/useCountText") + " ";
    }
    EXPECT_EQ(counts, "5 11 54 95 ") << "the longer it is held, the faster it goes on, to the highest level";
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    ASSERT_TRUE(Press("okBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(PressAndWait("excuteBtn"));
    for (const char* warning : {"Powered-up armour will be consumed.", "Armour in use will be consumed."})
        ASSERT_TRUE(ReadNotice(warning, "doubleRightButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipCompositeEffectCtrl>("LEVEL UP", true));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>()) << "it has reached its highest level";
    EXPECT_TRUE(KnowsWhatHeOwns());
}

TEST_F(SmithyTest, NoMoreIsTakenThanAPieceCanUse) {
    constexpr std::uint32_t ironSword = 11010001, greatsword = 12010001, archer = 210100;
    constexpr std::int64_t great = 8, practised = 501, archers = 502, last = 510, alike[] = {6, 7, 511},
                           nearlyDone = 512;
    ASSERT_TRUE(ToTownWith([=](localworld::Account& player) {
        std::vector<Equipment> pieces = player.equipments.Copy();
        pieces[0].coExp = 150, pieces[0].coLV = 2;
        for (std::int64_t id = practised; id <= last; ++id)
            pieces.push_back({.eAid = id, .iID = greatsword, .eLV = 1, .syLV = 1, .coLV = 1});
        std::ranges::find(pieces, practised, &Equipment::eAid)->coExp = 50;
        pieces.push_back({.eAid = alike[2], .iID = ironSword, .eLV = 1, .syLV = 1, .coLV = 1});
        pieces.push_back({.eAid = nearlyDone, .iID = ironSword, .eLV = 1, .syLV = 1, .coExp = 4300, .coLV = 9});
        player.equipments = pieces;
        player.info.maxC1 = 18;                     // just enough
        for (auto& job : player.jobs) job.jLV = 4;  // for sub-equipment
        localworld::Append(player.subdecks, {.jID = archer, .dID = 1, .slot = 0, .eAid = archers});
    }));
    local.Game().Change([](auto&, localworld::Town& town) { town.random = [] { return 0u; }; });
    ASSERT_TRUE(ToSmithy());
    Record("smithy_limits");
    KeepCourses("forge_limits");
    const auto toMaterials = [this] {
        const auto pressed = Press("materialIconRoot/baseMaterialItem");
        return pressed ? Settle<HomeBlacksmithEquipCompositeMaterialCtrl>() : pressed;
    };
    ASSERT_TRUE(Begin<HomeBlacksmithEquipCompositeCtrl>("compositeBtn"));
    ASSERT_TRUE(toMaterials());
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    for (std::int64_t id = practised; id < last; ++id) ASSERT_TRUE(PressPiece(id));
    ASSERT_TRUE(PressPiece(last));
    ASSERT_TRUE(PressPiece(great));
    StepSeconds(0.6);
    EXPECT_EQ(StateOf("pageTabs"), "Whetstones | [Weapons | 10]");
    ASSERT_TRUE(PressAndWait("pageTabs/toggles0"));
    ASSERT_TRUE(PressAndWait("plusBtn"));
    EXPECT_EQ(StateOf("pageTabs"), "[Whetstones] | Weapons | 10") << "nor a whetstone beside ten pieces";
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    ASSERT_TRUE(PressPiece(last));
    ASSERT_TRUE(PressAndWait("pageTabs/toggles0"));
    for (int time = 0; time < 2; ++time) ASSERT_TRUE(PressAndWait("plusBtn"));
    EXPECT_EQ(TextsOf("0/useCountText"), "2") << "they share a place";
    ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
    ASSERT_TRUE(Press("okBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(PressAndWait("excuteBtn"));
    for (const char* warning : {"Powered-up weapons will be consumed.", "Weapons in use will be consumed."})
        ASSERT_TRUE(ReadNotice(warning, "doubleRightButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipCompositeEffectCtrl>("LEVEL UP", false));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(BackToMenu());

    ASSERT_TRUE(Press("compositeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(PressPiece(nearlyDone, "HomeBlacksmithEquipSelect"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(toMaterials());
    ASSERT_TRUE(PressAndWait("pageTabs/toggles0"));
    for (int time = 0; time < 2; ++time) ASSERT_TRUE(PressAndWait("plusBtn"));
    EXPECT_EQ(TextsOf("0/useCountText"), "1") << "it is just enough for the highest level";
    ASSERT_TRUE(Press("okBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(Press("excuteBtn"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipCompositeEffectCtrl>("LEVEL UP", false));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlackSmithTopCtrl>());

    ASSERT_TRUE(Begin<HomeBlacksmithEquipAwakeCtrl>("awakeBtn"));
    const auto toPieces = [this] {
        const auto pressed = Press("materialIcons1/selectIcon");
        return pressed ? Settle<HomeBlacksmithMaterialSelectCtrl>() : pressed;
    };
    ASSERT_TRUE(toPieces());
    ASSERT_TRUE(PressAndWait("plusBtn"));
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    EXPECT_EQ(StateOf("goldAndOrbButton"), "Choose materials") << "one stone is chosen";
    ASSERT_TRUE(toPieces());
    ASSERT_TRUE(PressAndWait("minusBtn"));
    EXPECT_EQ(StateOf("materialCountValue"), "0/2");
    for (const std::int64_t id : alike) ASSERT_TRUE(PressPiece(id, "materialList"));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("materialCountValue"), "2/2");
    ASSERT_TRUE(Press("HomeBlacksmithMaterialSelect/okButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(PressAndWait("goldAndOrbButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeEffectCtrl>());
    StepSeconds(2.5);  // the ingot takes up power
    ASSERT_TRUE(Watch<HomeBlacksmithEquipAwakeEffectCtrl>("AWAKENED", true));
    EXPECT_EQ(heard, "1100550, 1100260, 1100570 x6") << "nothing more of the ingot";
    EXPECT_TRUE(KnowsWhatHeOwns());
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

TEST_F(SmithyTest, EachKindOfPieceIsWorkedOnInItsOwnWay) {
    struct Case {
        const char *smith, *kind, *screen, *texts, *pictures;
    };
    const Case cases[]{
        {"compositeBtn", "equipGroupToggles1", "HomeBlacksmithEquipComposite",
         "Felt hat | 5 | 5 | 5 | 2 | Lv.1/10 | Next 100 EXP | Armour | Experience | 0 | Materials | Price | 0 | "
         "(Reset) | Choose materials",
         "cell 1, Felt hat, kx_common_icon_triangular_hat_01, DEF, MND, HP, INT, kx_common_icon_coin"},
        {"powerupBtn", "equipGroupToggles1", "HomeBlacksmithEquipPowerup",
         "Felt hat | (Lv.1) | 5 | 5 | 5 | 2 | Power-up | 2 | Armour | Materials | Soft leather | Needed | x2 | None "
         "owned | Price | "
         "200 "
         "| (Not enough materials)",
         "cell 1, Felt hat, kx_common_icon_triangular_hat_01, DEF, MND, HP, INT, kx_common_icon_coin"},
        {"awakeBtn", "equipGroupToggles1", "HomeBlacksmithEquipAwake",
         "Felt hat | (Lv.1) | 6 | (+1) | 6 | (+1) | 6 | (+1) | 2 | Awakening | Armour | Level limit 10 → 15 | Power-up "
         "limit "
         "4 "
         "→ 5 | Materials | Same equipment: 2 | Same equipment | 0 | Awaken stones | 3 | Price | 1,000 | (Reset) | "
         "Choose materials"

         ,
         "cell 1, Felt hat, kx_common_icon_triangular_hat_01, DEF, MND, HP, INT, "
         "kx_common_object_awakening_select_off_1, kx_common_icon_triangular_hat_02, socket, socket shut, "
         "socket shut, kx_common_icon_coin"},
        {"awakeBtn", "equipGroupToggles2", "HomeBlacksmithEquipAwake",
         "Ring of strength | 5 | Awakening | Skills | Strong arm | 1 | Accessory | Materials | Same equipment: 2 | "
         "Same equipment | 0 | Awaken stones | 3 | Price | 1,000 | (Reset) | Choose materials",
         "cell 2, Ring, kx_common_icon_accesorie_01, STR, kx_common_object_awakening_select_off_1, "
         "kx_common_icon_accesorie_02, passive_5001, kx_common_icon_coin"}};
    ASSERT_TRUE(ToSmithy());
    Record("smithy_kinds");
    TownWitness witness(*home, local.Game());
    const auto settle = [this] { return Until([this] { return home->GetUIManager()->IsIdleState(); }); };
    for (const auto& [smith, kind, screen, texts, pictures] : cases) {
        ASSERT_TRUE(Press(smith));
        ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
        if (smith == cases[0].smith)
            EXPECT_EQ(witness.Tell(),
                      "shows leftSideObjs0/returnButton, rightSideObjs0/sortButton, title/sortInfo titleObj, "
                      "uiRoot/HomeBlacksmithEquipSelect, uiRoots1/HomeSellMenu; hides rightSideObjs0/infoButton, "
                      "title/topTitleObj, uiRoot/HomeBlacksmith; slides commonHeader/leftSideObjs0 rightSideObjs0");
        ASSERT_TRUE(PressAndWait(kind));
        ASSERT_TRUE(Press("Content/0"));
        StepSeconds(1);
        ASSERT_TRUE(settle());
        EXPECT_EQ(StateOf(screen), texts);
        EXPECT_EQ(PicturesOf(screen), pictures);
        if (smith == cases[0].smith) {
            EXPECT_EQ(
                witness.Tell(),
                "shows uiRoot/HomeBlacksmithEquipComposite; hides header/playerRoot, rightSideObjs0/sortButton, "
                "title/sortInfo, uiRoot/HomeBlacksmithEquipSelect; slides commonHeader/leftSideObjs0 rightSideObjs0");
            ASSERT_TRUE(Press("materialIconRoot/baseMaterialItem"));
            ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
            StepSeconds(0.6);
            EXPECT_EQ(witness.Tell(),
                      "shows rightSideObjs0/sortButton, uiRoot/HomeBlacksmithEquipCompositeMaterial; hides "
                      "uiRoot/HomeBlacksmithEquipComposite; slides commonHeader/leftSideObjs0 rightSideObjs0");
            ASSERT_TRUE(Press("plusBtn"));
            ASSERT_TRUE(PressAndWait("pageTabs/toggles1"));
            EXPECT_EQ(StateOf("HomeBlacksmithEquipCompositeMaterial"),
                      "Whetstones | 1 | [Armour] | Lv.1 | In use | Armour | Armour box | 2/50 | Lv.2/10 | Next 100 EXP "
                      "| 5 | 5 | 5 | 2 | Experience | 200 | Price | 100 | Reset | OK");
            ASSERT_TRUE(PressAndWait("menuUI/resetBtn"));
            EXPECT_TRUE(StateOf("menuUI").ends_with("| Experience | 0 | Price | 0 | (Reset) | (OK)"));
            ASSERT_TRUE(PressAndWait("pageTabs/toggles0"));
            ASSERT_TRUE(Press("plusBtn"));
            ASSERT_TRUE(Press("okBtn"));
            ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
            EXPECT_EQ(witness.Tell(),
                      "shows uiRoot/HomeBlacksmithEquipComposite; hides rightSideObjs0/sortButton, "
                      "uiRoot/HomeBlacksmithEquipCompositeMaterial; slides commonHeader/leftSideObjs0 rightSideObjs0");
            ASSERT_TRUE(PressAndWait("HomeBlacksmithEquipComposite/resetBtn"));
            EXPECT_EQ(StateOf(screen), texts) << "nothing is chosen any more";
        }
        ASSERT_TRUE(BackToMenu());
    }
    EXPECT_EQ(witness.Tell(),
              "shows header/playerRoot, rightSideObjs0/infoButton, title/topTitleObj, uiRoot/HomeBlacksmith; hides "
              "leftSideObjs0/returnButton, title/titleObj, uiRoot/HomeBlacksmithEquipComposite; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0");
    ASSERT_TRUE(Press("compositeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    EXPECT_TRUE(Driver::Shows("Weapon box")) << "accessories can't be composed";
    ASSERT_TRUE(Press("Content/0"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(Press("materialIconRoot/baseMaterialItem"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeMaterialCtrl>());
    EXPECT_TRUE(StateOf("pageTabs").starts_with("[Whetstones]")) << "each piece begins with them";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeBlacksmithEquipCompositeCtrl>());
    ASSERT_TRUE(BackToMenu());

    ASSERT_TRUE(Press("awakeBtn"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipSelectCtrl>());
    ASSERT_TRUE(PressAndWait("equipGroupToggles2"));
    ASSERT_TRUE(Press("Content/0"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(Press("materialIcons0/selectIcon"));
    ASSERT_TRUE(Settle<HomeBlacksmithMaterialSelectCtrl>());
    for (int stone = 0; stone < 2; ++stone) ASSERT_TRUE(Press("plusBtn"));
    ASSERT_TRUE(Press("okButton"));
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
    ASSERT_TRUE(Press("goldAndOrbButton"));
    ASSERT_TRUE(Watch<HomeBlacksmithEquipAwakeEffectCtrl>("AWAKENED", false));
    EXPECT_EQ(told, "Ring of strength | 5; STR");
    EXPECT_EQ(staged,
              "Chr_npc_0040 Talk, Idle; HomeBlacksmithEquipAwakeEffect Ingot, Forge; mayaCamera Shot2, Forge; shows "
              "Chr_npc_0030, Chr_npc_0040, mayaCamera; hides Chr_npc_0030, hardeningMaterial, MainCamera, "
              "Chr_npc_0040; shines 580, 580, 771, 772, 772, 773, 774, 777, 779 8, 781, 783, 786 1 1 1 1 1 1 1 1 1 1 "
              "2; shakes");
    EXPECT_EQ(heard, "1100500, 1100520 x10, 1100530, 1100580, 1100530, 1100540, 1100550, 1100260, 1100570");
    EXPECT_EQ(PicturesOf("HomeBlacksmithEquipAwakeEffect"), "kx_common_object_31010001");
    ASSERT_TRUE(Settle<HomeBlacksmithEquipAwakeCtrl>());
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
    Record("smithy_windows");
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
