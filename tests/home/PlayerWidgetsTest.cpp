#include <gmock/gmock.h>

#include "engine/Assets.h"
#include "engine/Driver.h"
#include "gameplay_common/EquipmentType.h"
#include "home/myroom/HomeEquipmentButton.h"
#include "home/myroom/HomeMyRoomEquipChangeName.h"
#include "home/myroom/HomeMyRoomEquipPartsStatus.h"
#include "home/shop/HomeShopPointItem.h"
#include "home/temple/HomeSkillButton.h"
#include "home/temple/SkillRuneEquipIconController.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableDefines.h"
#include "social/chat/ChatFixedWordItem.h"
#include "social/party/RoomFilterToggle.h"
#include "social/FriendMark.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/PressButton.h"

namespace {

using engine::Bind, engine::Driver;
using Ostravins::TableDefines;
using testing::ElementsAre;
namespace Container = Ostravins::WebApi::Container;
namespace Master = Ostravins::Master;

/// Small widgets that show what a player has.
class PlayerWidgetsTest : public WorldTest {
protected:
    template <class T>
    T* Build() {
        T* made = engine::Build<T>(nullptr, engine::Form::Full);
        Step();
        return made;
    }
    static engine::SceneObject* Part(const engine::Component* owner, std::string_view path) {
        return owner->Object()->Find(path);
    }
    TableContainer& Tables() { return const_cast<TableContainer&>(static_cast<const TableContainer&>(tables)); }
    MasterTables tables;
};

TEST_F(PlayerWidgetsTest, ADeckKeepsItsNameWhenThePlayerChangesHisMind) {
    auto* popup = Build<HomeMyRoomEquipChangeName>();
    std::vector<std::string> names;
    for (const char* button : {"okButton", "cancelButton"}) {
        popup->Setup("Which name?", "Old", 1280, Bind(popup, [&](const std::string& name) { names.push_back(name); }));
        popup->Open();
        StepSeconds(0.3);
        EXPECT_EQ(popup->Object()->AnchoredPosition().x, 0);
        Part(popup, "inputField")->Get<engine::InputField>()->SetText("New");
        EXPECT_TRUE(Driver::Press(button));
        StepSeconds(0.3);
        EXPECT_EQ(popup->Object()->AnchoredPosition().x, 1280);
    }
    EXPECT_THAT(names, ElementsAre("New", "Old"));
}

TEST_F(PlayerWidgetsTest, APartShowsItsValuesFromTheSmallestUp) {
    tables.Set<Master::EquipList>(
        TableDefines::EquipmentListNameCrc32, R"([{"Id": 100, "EquipGroup": 1, "Rarity": 1}])");
    tables.Set<Master::EquipUpgradeMaterial>(TableDefines::EquipUpgradeMaterialCrc32, R"([{"Id": [100, 5]}])");
    tables.Set<Master::MasterParameter>(
        TableDefines::MasterParameterDataCrc32, R"([{"Id": [100, 5], "HP": 300, "Str": 70, "Tec": 9}])");
    auto* status = Build<HomeMyRoomEquipPartsStatus>();
    const auto values = [&] {
        std::vector<std::string> shown;
        for (int i = 0; i < 8; ++i) {
            const auto* row = Part(status, "statusFeild/paramUiList" + std::to_string(i));
            if (row && row->IsActive()) shown.push_back(row->Find("param")->Get<engine::Text>()->GetText());
        }
        return shown;
    };
    status->Init(tables, {.eAid = 7, .iID = 100, .eLV = 5}, false, false, engine::Absent);
    EXPECT_THAT(values(), ElementsAre("9", "70", "300"));
    status->SetExtraUI("Nothing equipped");
    EXPECT_THAT(values(), ElementsAre());
}

TEST_F(PlayerWidgetsTest, RuneSlotsEndWithTheFirstThatNeverOpens) {
    auto* slots = Build<SkillRuneEquipIconController>();
    const auto shown = [&](std::vector<std::int8_t> levels, std::vector<std::int32_t> runes) {
        slots->Setup(levels, runes);
        int count = 0;
        for (std::size_t i = 0; i < slots->Object()->ChildCount(); ++i)
            count += slots->Object()->Child(i)->IsActiveSelf();
        return count;
    };
    EXPECT_EQ(shown({1, 3, 5}, {1, 0, 1, 1}), 3);
    EXPECT_EQ(shown({2, 0, 4}, {1}), 1);
    EXPECT_EQ(shown({}, {1}), 0);
}

TEST_F(PlayerWidgetsTest, AnEquipmentButtonShowsALevelAndWhenItIsTheHighest) {
    auto* button = Build<HomeEquipmentButton>();
    const auto level = [&](std::uint32_t value, Ostravins::EquipmentType type) {
        button->SetEquip(nullptr, nullptr, 3, value, 1, 20, type);
        const auto* back = Part(button, "button/partsRoot/enhanceLvBg");
        if (!back->IsActiveSelf()) return std::string("none");
        const auto* label = back->Find("enhanceLvLabel")->Get<engine::Text>();
        return label->GetText() + (label->color == engine::Black ? " max" : "");
    };
    using enum Ostravins::EquipmentType;
    EXPECT_EQ(level(0, Sword), "none");
    EXPECT_EQ(level(19, LightHelm), "19");
    EXPECT_TRUE(Part(button, "button/partsRoot/awakingImage")->IsActiveSelf());
    EXPECT_EQ(level(20, Accessory), "20 max");
    EXPECT_FALSE(Part(button, "button/partsRoot/awakingImage")->IsActiveSelf());
}

TEST_F(PlayerWidgetsTest, AFriendshipHasAStarForEachRank) {
    auto* mark = Build<FriendMark>();
    for (const std::uint32_t rank : {2u, 0u, 1u}) {
        mark->SetRank(rank, "");
        std::uint32_t shown = 0;
        for (std::size_t i = 0; i < mark->Object()->ChildCount(); ++i)
            shown += mark->Object()->Child(i)->Name().starts_with("stars") && mark->Object()->Child(i)->IsActiveSelf();
        EXPECT_EQ(shown, rank);
    }
}

TEST_F(PlayerWidgetsTest, APointRewardIsStampedOnceItIsReached) {
    auto* row = Build<HomeShopPointItem>();
    const auto icon = engine::Resources::Load<engine::Template>("UI/Item/ItemSetIcon");
    for (const auto& [points, isGet] : {std::pair{299u, false}, {300u, true}}) {
        row->SetUp(Tables(), *icon, points,
                   Bind(row, [](int) { return Master::CrystalPointItem{.RequirePoint = 300}; }), nullptr);
        row->Init(1);
        row->UpdateItem(0);
        EXPECT_EQ(row->IsGet(), isGet);
        EXPECT_EQ(Part(row, "stamp")->IsActiveSelf(), isGet);
    }
}

TEST_F(PlayerWidgetsTest, ASearchToggleTellsOnlyThatItIsOn) {
    auto* toggle = Build<RoomSearchToggle>();
    int told = 0;
    toggle->SetCallback(Bind(toggle, [&](Ostravins::RecruitCondition) { ++told; }));
    for (const bool isOn : {true, false, true}) toggle->SetIsOn(isOn);
    EXPECT_EQ(told, 2);
}

TEST_F(PlayerWidgetsTest, APhraseIsSaidAsItStands) {
    auto* item = Build<ChatFixedWordItem>();
    std::string said;
    item->SetCallback(Bind(item,
                           [](int index) {
                               return ChatFixedWordItem::FixedWordData{7u + index, "Help!", true};
                           }),
                      Bind(item, [&](std::uint32_t id, const std::string& text) { said = std::to_string(id) + text; }));
    item->Init(3);
    item->UpdateItem(2);
    Step();
    EXPECT_TRUE(Driver::Press("Help!"));
    StepSeconds(0.3);
    EXPECT_EQ(said, "9Help!");
}

// --- skills

TEST(UserSkillTest, TellsWhatHasToBeWorn) {
    for (const auto& [type, text] :
         {std::pair{129, "Only with two weapons\nOnly with a shield"},
          {254, ""},
          {255, "Only with a shield"},
          {6, "1 2 only"},
          {128, "Only with two weapons"}})
        EXPECT_EQ((HomeUserSkillData{.WeaponType = type}.EquipmentText()), text) << type;
}

TEST_F(PlayerWidgetsTest, SkillsComeFromTheJobAndFromWhatIsWorn) {
    tables.Set<Master::SkillMasterData>(TableDefines::SkillDataNameCrc32, R"([{"Id": 10}, {"Id": 11}])");
    tables.Set<Master::SkillUpgradeData>(
        TableDefines::SkillUpgradeDataNameCrc32, R"([{"Id": [10, 2], "CoolTime": 3500}, {"Id": [11, 4]}])");
    tables.Set<Master::PassiveMasterData>(TableDefines::PassiveDataNameCrc32, R"([{"Id": 20, "GroupId": 20}])");
    tables.Set<Master::PassiveUpgradeData>(TableDefines::PassiveUpgradeDataNameCrc32, R"([{"Id": [20, 1]}])");
    tables.Set<Master::EquipList>(TableDefines::EquipmentListNameCrc32, R"([
        {"Id": 100, "EquipGroup": 3, "SkillTypes": [1, 2, 1], "SkillGroupIds": [0, 20, 11]}])");
    tables.Set<Master::EquipUpgradeMaterial>(
        TableDefines::EquipUpgradeMaterialCrc32, R"([{"Id": [100, 5], "SkillLevels": [1, 1, 4]}])");
    auto* list = Build<HomeUserSkillList>();
    list->Init(Tables(), nullptr);
    list->SetSkillList({{.sID = 10, .sLV = 2}, {.sID = 10, .sLV = 9}, {.sID = 20, .sLV = 1}, {.sID = 99, .sLV = 1}},
                       {{.iID = 100, .eLV = 5}, {.iID = 101, .eLV = 5}});
    const auto show = [](const HomeUserSkillList::Skills& skills) {
        std::string shown;
        for (const auto& skill : skills)
            shown += std::to_string(skill.Id) + "." + std::to_string(skill.Level) + " of " +
                     std::to_string(skill.ActionTypeId) + " ";
        return shown;
    };
    EXPECT_EQ(show(list->ActiveSkills()), "10.2 of 10 11.4 of 3 ");
    EXPECT_EQ(show(list->PassiveSkills()), "20.1 of 10 20.1 of 3 ");
    EXPECT_EQ(list->ActiveSkills()[0].CooldownTime, 3u);
    EXPECT_TRUE(Part(list, "activeSkillRoot")->IsActive());
    Part(list, "passiveToggle")->Get<engine::Toggle>()->SetIsOn(true);
    EXPECT_TRUE(Part(list, "passiveSkillRoot")->IsActive());
}

TEST_F(PlayerWidgetsTest, ASkillButtonShowsItsCardWhileItIsPressed) {
    auto* button = Build<HomeSkillButton>();
    auto* card = Build<HomeUserSkillListItem>();
    card->Object()->SetActive(false);
    button->Setup({.Id = 1, .Level = 2, .Image = "icon", .Name = "Blow"}, true, nullptr);
    button->SetSkillDetail(card, Ostravins::PositionType::RightTop);
    auto* press = Part(button, "pressButton")->Get<PressButton>();
    press->OnPress();
    EXPECT_TRUE(card->Object()->IsActiveSelf());
    const engine::Vec2 own = button->Object()->Size(), its = card->Object()->Size();
    EXPECT_EQ(card->Object()->AnchoredPosition(), engine::Vec2(own.x / 2, (own.y + its.y) / 2));
    press->OnRelease();
    EXPECT_FALSE(card->Object()->IsActiveSelf());
    button->Setup({}, false, nullptr);
    EXPECT_FALSE(Part(button, "button")->IsActiveSelf());
}

}  // namespace
