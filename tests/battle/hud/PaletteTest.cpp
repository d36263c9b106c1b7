#include "battle/hud/palette/BattlePaletteItemPortableSlot.h"
#include "battle/hud/palette/BattlePaletteItemSlot.h"
#include "battle/hud/palette/BattlePaletteItemUI.h"
#include "battle/hud/palette/BattlePaletteManager.h"
#include "battle/hud/palette/BattlePaletteSlot.h"
#include "battle/hud/palette/BattlePaletteUI.h"
#include "engine/Assets.h"
#include "engine/Driver.h"
#include "engine/Input.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/Course.h"
#include "tests/support/MasterTables.h"
#include "tests/support/Transcript.h"
#include "tests/support/WorldTest.h"
#include "webapi/ClientDatabase.h"

namespace {

namespace Master = Ostravins::Master;
namespace Wire = Ostravins::WebApi::Container;
using engine::Driver, engine::List, Ostravins::TableDefines;
using testing::Test;

constexpr std::uint32_t Job = 7, Sword = 100, Ring = 300;

/// A battle that writes down what the palette asks for, and accepts it.
struct Calls {
    std::vector<std::string> list;
    BattlePaletteManager* palette = nullptr;
    bool accepts = true, wastesItems = false;
};

struct TestInterface : BattlePaletteBattleUIAccessor {
    explicit TestInterface(Calls& calls) : BattlePaletteBattleUIAccessor(nullptr), calls(calls) {}
    void OpenSingleTarget(std::int32_t ailments, const std::string&, const std::string& name,
                          const std::string&) override {
        calls.list.push_back("target " + name + " " + std::to_string(ailments));
    }
    void CloseSingleTarget() override {
        calls.list.push_back("no target");
        calls.palette->OnCloseTargetSelect();
    }
    void OpenSkillSelectWindow(std::int32_t slot, std::span<const BattleActionShortCutData>,
                               const BattleActionButtonDatas& skills,
                               const std::shared_ptr<SpriteScriptableObject>&) override {
        calls.list.push_back("select " + std::to_string(slot) + " of " + std::to_string(skills.size()));
    }
    Calls& calls;
};

struct TestBattle : BattlePaletteBSMAccessor {
    explicit TestBattle(Calls& calls) : BattlePaletteBSMAccessor(nullptr), calls(calls) {}
    void DeclareUseSkill(const BattleActionButtonData& skill, std::int32_t slot, std::uint32_t target) override {
        calls.list.push_back("use " + skill.Name + " on " + std::to_string(target));
        if (calls.accepts) calls.palette->OnReadySkill(slot);
    }
    bool DeclareUseItem(const BattleActionButtonData& item) override {
        calls.list.push_back("item " + item.Name);
        if (calls.accepts && !calls.wastesItems) calls.palette->OnReadyItem();
        return !calls.wastesItems;
    }
    void DeclareCancelBuilding() override {
        calls.list.push_back("cancel building");
        calls.palette->OnCancelBuilding();
    }
    Calls& calls;
};

class PaletteTest : public WorldTest {
protected:
    PaletteTest() {
        tables.Set<Master::JobList>(TableDefines::JobListCrc32, R"([{"Id": 7, "JobNumber": 2}])");
        tables.Set<Master::SkillMasterData>(TableDefines::SkillDataNameCrc32, R"([
            {"Id": 1, "MaxLevel": 3, "SkillType": "Attack", "NameId": 1, "TargetType": "EnemyTarget"},
            {"Id": 2, "MaxLevel": 3, "IsMagic": 1, "SkillType": "Heal", "NameId": 2, "TargetType": "FriendTarget"},
            {"Id": 3, "MaxLevel": 3, "SkillType": "Building", "NameId": 3, "TargetType": "Self"},
            {"Id": 4, "MaxLevel": 3, "TargetJobs": 1, "SkillType": "Attack", "NameId": 1, "TargetType": "EnemyTarget"},
            {"Id": 5, "MaxLevel": 3, "MotionType": 5, "SkillType": "Attack", "NameId": 1, "TargetType": "EnemyTarget"},
            {"Id": 9, "MaxLevel": 9, "SkillType": "Attack", "NameId": 9, "TargetType": "EnemyTarget"}])");
        std::string upgrades = "[";
        for (int id : {1, 2, 3, 4, 5, 9})
            for (int level : {1, 2, 3})
                upgrades += std::string(upgrades.size() > 1 ? "," : "") + R"({"Id": )" +
                            std::to_string((id << 16) + level) + R"(, "CoolTime": 4000, "DescId": 1})";
        tables.Set<Master::SkillUpgradeData>(TableDefines::SkillUpgradeDataNameCrc32, upgrades + "]");
        tables.Set<Master::Message>(TableDefines::MessageNameSkillNameCrc32, R"([
            {"ID": 1, "ja": "Slash"}, {"ID": 2, "ja": "Heal"}, {"ID": 3, "ja": "Tower"}, {"ID": 9, "ja": "Grant"}])");
        tables.Set<Master::Message>(TableDefines::MessageDescSkillNameCrc32, R"([{"ID": 1, "ja": "It works."}])");
        tables.Set<Master::EquipList>(TableDefines::EquipmentListNameCrc32, R"([
            {"Id": 100, "EquipGroup": 1, "EquipType": 1, "SkillTypes": [1, 0, 0], "SkillGroupIds": [9, 0, 0]},
            {"Id": 300, "EquipGroup": 3, "EquipType": 12, "SkillTypes": [1, 0, 0], "SkillGroupIds": [9, 0, 0]}])");
        const auto key = [](std::uint32_t id, int level) {
            return std::to_string((std::uint64_t{id} << 16) + static_cast<std::uint64_t>(level));
        };
        tables.Set<Master::EquipUpgradeMaterial>(
            TableDefines::EquipUpgradeMaterialCrc32,
            R"([{"Id": )" + key(Sword, 5) + R"(, "SkillLevels": [2, 0, 0]}, {"Id": )" + key(Ring, 1) +
                R"(, "SkillLevels": [3, 0, 0]}])");
        tables.Set<Master::ItemList>(TableDefines::ItemListNameCrc32, R"([
            {"Id": 50, "NameMsgId": 1, "DescMsgId": 1, "BattleItemId": 1}, {"Id": 51, "NameMsgId": 2, "DescMsgId": 1, "BattleItemId": 1},
            {"Id": 52, "NameMsgId": 3, "DescMsgId": 1, "BattleItemId": 1}])");
        tables.Set<Master::Message>(TableDefines::MessageNameItemCrc32,
                                    R"([{"ID": 1, "ja": "Potion"}, {"ID": 2, "ja": "Bomb"}, {"ID": 3, "ja": "Herb"}])");
        tables.Set<Master::Message>(TableDefines::MessageDescItemCrc32, R"([{"ID": 1, "ja": "It helps."}])");
        tables.Set<Master::BattleItemMasterData>(
            TableDefines::BattleItemDataNameCrc32, R"([{"BattleItemId": 1, "CoolTime": 2000}])");

        account.SetUserMain({.jID = Job});
        account.SetFittingEquipments({{.eAid = 11, .iID = Sword, .eLV = 5}, {}, {.eAid = 22, .iID = Ring, .syLV = 1}});
        account.SetActiveSkills(
            {Skill(1), Skill(2), Skill(3), Skill(4), Skill(5), Wire::Skill{.jID = Job, .sID = 9, .sLV = 0}});
        account.SetLaunchers(
            {Wire::Launcher{.jID = Job, .type = {10, 10, 10, 3}, .sID = {1, 2, 3, 9}, .eAid = {0, 0, 0, 11}}});
        account.SetPortableItems({{.slot = 0, .iID = 50, .num = 2},
                                  {.slot = 1},
                                  {.slot = 2, .iID = 51, .num = 1},
                                  {.slot = 3, .iID = 52, .num = 1}});
    }
    ~PaletteTest() override {
        account.SetUserMain({});
        account.SetFittingEquipments(engine::Absent);
        account.SetActiveSkills(engine::Absent);
        account.SetLaunchers(engine::Absent);
        account.SetPortableItems(engine::Absent);
    }
    static Wire::Skill Skill(std::uint32_t id) { return {.jID = Job, .sID = id, .sLV = 1}; }

    void Open(bool isWorld = false) {
        BattlePaletteManager::InitializeResourcePackage package;
        package.BattleUIAccessor = std::make_unique<TestInterface>(calls);
        package.BSMAccessor = std::make_unique<TestBattle>(calls);
        package.PaletteUI = ui =
            engine::Resources::Load<engine::Template>("UI/Battle/BattlePaletteUI")->Make<BattlePaletteUI>();
        package.Master = tables.Sheets();
        package.WorldMode = isWorld;
        palette = std::make_unique<BattlePaletteManager>(std::move(package));
        calls.palette = palette.get();
        palette->SetPaletteInSkill();
        Step();
    }
    std::vector<std::string> Take() { return std::exchange(calls.list, {}); }
    bool Press(int slot) {
        const bool pressed = Driver::Press("skillSlots" + std::to_string(slot));
        StepSeconds(0.25);  // buttons rest for a moment after a press
        return pressed;
    }
    /// What each slot says, behind it whether it is grey or barred, and how much of its rest is left.
    std::string Slots() const {
        std::string all;
        for (const auto& slot : ui->GetSkillSlots()) {
            const auto shows = [&](const char* part) {
                const auto* object = slot->Object()->Find(part);
                return object->IsActive() && object->Get<engine::Image>()->IsEnabled();
            };
            const std::string name = TextsOf(*slot->Object());  // one that waits says "Cancel", which isn't here
            all += (all.empty() ? "" : ", ") + (!shows("icon") ? "nothing" : name.empty() ? "waits" : name);
            for (const auto& [part, word] :
                 {std::pair("grayoutImageObj", " grey"), std::pair("chainImageObj", " barred")})
                if (shows(part)) all += word;
            if (shows("timerImage") && slot->GetFillAmount() > 0)
                all += " " + std::to_string(std::lround(slot->GetFillAmount() * 100)) + "%";
        }
        return all;
    }
    /// What the row beside the item at hand holds, and whether it is grey.
    std::string Row() const {
        std::string all;
        for (const auto& slot : ui->GetItemUI()->PortableSlots()) {
            const auto* icon = slot->Object()->Find("button/icon");
            const bool isGrey = icon->Get<engine::Image>()->GetColor() == engine::Grey;
            all += (all.empty() ? "" : ", ") + (icon->IsActive() ? TextsOf(*slot->Object()) : "nothing") +
                   (icon->IsActive() && isGrey ? " grey" : "");
        }
        return all;
    }
    void Fight(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            palette->UpdateLogic(1.0f / 60);
            Step();
        }
    }

    MasterTables tables;
    Ostravins::Database::DBMyAccount& account = *Ostravins::Database::ClientDatabase::MyAccount();
    Calls calls;
    engine::Ref<BattlePaletteUI> ui;
    std::unique_ptr<BattlePaletteManager> palette;
};

TEST_F(PaletteTest, OffersWhatJobAndEquipmentGive) {
    const auto datas = BattleActionDatas::CreateButtonActionDatasFromAPIResponse(*tables.Sheets(), {});
    std::vector<std::uint32_t> ids;
    for (const auto& skill : datas.skillList) ids.push_back(skill->Id);
    // 4 is another job's, 5 needs a bow, and 9 isn't learnt but granted by two pieces.
    EXPECT_EQ(ids, (std::vector<std::uint32_t>{1, 2, 3, 9}));
    const auto& granted = *datas.skillList[3];
    EXPECT_EQ(granted.Level, 3);
    EXPECT_EQ(granted.ActionTypeId, BattleActionButtonType::AccessorySkill);
    EXPECT_EQ(granted.SourceId, 22);
    EXPECT_EQ(datas.shortCuts[3].IndexAtSourceList, 3);
    ASSERT_EQ(datas.portableList.size(), 4u);
    EXPECT_EQ(datas.portableList[0]->Name, "Potion");
    const auto learnt = [](std::uint32_t job, std::uint32_t level) {
        return Wire::Skill{.jID = job, .sID = 1, .sLV = level};
    };
    for (const auto& skills : {std::array{learnt(Job, 1), learnt(8, 3)}, std::array{learnt(8, 3), learnt(Job, 1)}}) {
        account.SetActiveSkills({skills[0], skills[1]});
        const auto same = BattleActionDatas::CreateButtonActionDatasFromAPIResponse(*tables.Sheets(), {});
        EXPECT_EQ(same.skillList[0]->Level, 3) << "two jobs have taught it";
    }
}

TEST_F(PaletteTest, ASkillRunsAndComesBack) {
    Open();
    ASSERT_TRUE(Press(0));
    EXPECT_EQ(Take(), std::vector<std::string>{"use Slash on 0"});
    Press(0);
    Press(3);
    EXPECT_EQ(Take(), std::vector<std::string>{}) << "while an action is on its way";
    palette->OnExecuteSkill();
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{}) << "while it recovers";
    palette->SetBuff(200, 100, 100);
    Fight(1);
    EXPECT_EQ(Slots(), "Slash 50%, Heal, Tower, Grant");
    Fight(0.9);
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{});
    Fight(0.2);
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Slash on 0"});
    palette->OnCancelSkill();  // a hit came first
    palette->OnExecuteSkill();
    EXPECT_EQ(Slots(), "Slash, Heal, Tower, Grant") << "nothing has run";
    Press(3);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Grant on 0"});
    palette->OnExecuteSkill();
    palette->SetBuff(100, 200, 200);
    Fight(1);
    EXPECT_EQ(Slots(), "Slash, Heal, Tower, Grant 75%");
    palette->OnReset();  // who gets up again is rested
    EXPECT_EQ(Slots(), "Slash, Heal, Tower, Grant");
    Press(3);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Grant on 0"});
}

TEST_F(PaletteTest, TellsWhatIsReadyAndWhatRecovers) {
    Open();
    const auto flick = [](float up) { Driver::DragOn("itemUI/mainSlot", {0, up}); };
    const engine::Vec2 item(Driver::Find("itemUI/mainSlot")->Position());
    const auto hold = [&] {
        engine::Input::FeedTouch(0, item, engine::TouchPhase::Began);
        Fight(1.2);
        engine::Input::FeedTouch(0, item, engine::TouchPhase::Ended);
    };
    const struct {
        const char* title;
        std::function<void()> happens;
        double seconds = 1;
    } scenes[] = {
        {"A skill is ready", [&] { Press(0); }},
        {"It is used", [&] { palette->OnExecuteSkill(); }, 4.5},
        {"A heal asks for whom", [&] { Press(1); }},
        {"For nobody", [&] { Press(1); }},
        {"A tower waits for its place", [&] { Press(2); }},
        {"It finds none", [&] { Press(2); }},
        {"Silence", [&] { palette->SetStAilment(false, true); }},
        {"It ends", [&] { palette->SetStAilment(false, false); }},
        {"The next item", [&] { flick(70); }},
        {"The one before", [&] { flick(-70); }},
        {"It is drunk", [&] { Driver::Press("itemUI/mainSlot"); }},
        {"It recovers", [&] { palette->OnExecuteSkill(); }, 2.5},
        {"All items", hold},
        {"One is chosen", [&] { Driver::Press("portableSlots2/button"); }}};
    Course course(*ui->Object());
    Transcript transcript("palette", "courses");
    for (const auto& scene : scenes) {
        scene.happens();
        Fight(scene.seconds);
        transcript.Write(scene.title, course.Tell());
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(PaletteTest, AsksWhomAHealServes) {
    Open();
    Press(1);
    EXPECT_EQ(Take(), std::vector<std::string>{"target Heal 0"});
    EXPECT_EQ(Slots(), "Slash, waits, Tower, Grant");
    Press(1);
    EXPECT_EQ(Take(), std::vector<std::string>{"no target"});
    EXPECT_EQ(Slots(), "Slash, Heal, Tower, Grant");
    Press(1);
    Take();
    palette->OnChoiceTargetPlayerId(3);
    palette->OnCloseTargetSelect();
    EXPECT_EQ(Take(), std::vector<std::string>{"use Heal on 3"});
    palette->OnExecuteSkill();
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Slash on 0"});
}

TEST_F(PaletteTest, ABuildingWaitsForItsPlace) {
    Open();
    Press(2);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Tower on 0"});
    EXPECT_EQ(Slots(), "Slash grey, Heal grey, waits, Grant grey");
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{});
    Press(2);
    EXPECT_EQ(Take(), std::vector<std::string>{"cancel building"});
    EXPECT_EQ(Slots(), "Slash, Heal, Tower, Grant");
    Press(2);
    palette->OnExecuteBuilding();
    Take();
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{}) << "while he puts it up";
    palette->OnExecuteSkill();
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Slash on 0"});
    Fight(0.1);
    EXPECT_EQ(Slots(), "Slash, Heal, Tower 98%, Grant");
    palette->SetBuff(100, 100, 200);
    Fight(1);
    EXPECT_EQ(Slots(), "Slash, Heal, Tower 48%, Grant");
}

TEST_F(PaletteTest, SilenceTakesMagicAndASealTheRest) {
    Open();
    palette->SetStAilment(false, true);
    EXPECT_EQ(Slots(), "Slash, Heal grey barred, Tower, Grant");
    Press(1);
    EXPECT_EQ(Take(), std::vector<std::string>{});
    palette->SetStAilment(true, false);
    EXPECT_EQ(Slots(), "Slash grey barred, Heal, Tower grey barred, Grant grey barred");
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{});
    Press(1);
    EXPECT_EQ(Take(), std::vector<std::string>{"target Heal 0"});
    palette->SetStAilment(false, false);
    EXPECT_EQ(Slots(), "Slash, waits, Tower, Grant");
    palette->OnChoiceTargetPlayerId(3);
    palette->OnCloseTargetSelect();
    palette->OnExecuteSkill();
    Fight(0.1);
    palette->SetStAilment(false, true);
    Fight(0.1);
    EXPECT_EQ(Slots(), "Slash, Heal grey barred, Tower, Grant") << "what is barred doesn't seem to come back soon";
    palette->SetStAilment(false, false);
    Fight(0.1);
    EXPECT_EQ(Slots(), "Slash, Heal 93%, Tower, Grant") << "but it does";
    palette->SetBuff(100, 200, 100);
    Fight(1);
    EXPECT_EQ(Slots(), "Slash, Heal 43%, Tower, Grant") << "and sooner";
    Open(true);
    EXPECT_EQ(Slots(), "Slash, Heal, Tower grey barred, Grant") << "nobody builds in the open world";
}

TEST_F(PaletteTest, ASlotIsChangedByALongPressOrAFlick) {
    Open();
    ASSERT_TRUE(Driver::Hold("skillSlots0", 0.8));
    StepSeconds(0.25);
    EXPECT_EQ(Take(), std::vector<std::string>{"select 0 of 4"}) << "and the skill isn't used";
    ASSERT_TRUE(Driver::DragOn("skillSlots0", {0, 70}));
    StepSeconds(0.25);
    EXPECT_EQ(Take(), std::vector<std::string>{"select 0 of 4"});
    // One that stays within the slot is no tap either.
    engine::Vec3 corners[4];
    Driver::Find("skillSlots0")->WorldCorners(corners);
    const engine::Vec2 foot = engine::Vec2(corners[0] + corners[3]) * 0.5f;
    Driver::Drag(foot + engine::Vec2(0, 5), foot + engine::Vec2(0, 90));
    StepSeconds(0.25);
    EXPECT_EQ(Take(), std::vector<std::string>{"select 0 of 4"});
    ASSERT_TRUE(Driver::DragOn("skillSlots0", {100, 70}));
    StepSeconds(0.25);
    EXPECT_EQ(Take(), std::vector<std::string>{});

    const auto datas = BattleActionDatas::CreateButtonActionDatasFromAPIResponse(*tables.Sheets(), {});
    palette->SetSkillInSlot(datas.skillList[3]);  // stands in another slot: they change places
    EXPECT_EQ(Slots(), "Grant, Heal, Tower, Slash");
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Grant on 0"});
}

TEST_F(PaletteTest, ALearntSkillTakesAFreeSlotOnce) {
    account.SetLaunchers(engine::Absent);
    account.SetActiveSkills({Skill(1)});
    Open();
    const std::uint8_t types[] = {1, 2, 1};
    const std::uint32_t ids[] = {2, 3, 2};
    palette->SetLearningSkill(types, ids, true);
    Press(0);
    EXPECT_EQ(Take(), std::vector<std::string>{"target Heal 0"});
    Press(1);
    EXPECT_EQ(Take(), std::vector<std::string>{});
    EXPECT_EQ(Slots(), "waits, nothing, nothing, nothing");
}

TEST_F(PaletteTest, WhoeverCantActDoesOnceHeStandsWhatHePressedLast) {
    Open();
    const std::string potion = "itemUI/mainSlot", slash = "skillSlots0", heal = "skillSlots1", tower = "skillSlots2",
                      grant = "skillSlots3";
    const auto doesAfter = [&](double seconds, const std::vector<std::string>& pressed) {
        calls.accepts = false;
        for (const std::string& key : pressed) EXPECT_TRUE(Driver::Press(key));
        Fight(seconds);
        Take();
        calls.accepts = true;
        Fight(0.5);
        const auto done = Take();
        palette->OnCancelSkill();  // struck again
        Fight(0.5);
        EXPECT_EQ(Take(), std::vector<std::string>{});
        return testing::PrintToString(done);
    };
    EXPECT_EQ(doesAfter(0.8, {potion}), R"({ "item Potion" })");
    EXPECT_EQ(doesAfter(0.8, {slash}), R"({ "use Slash on 0" })");
    EXPECT_EQ(doesAfter(0.8, {slash, potion}), R"({ "item Potion" })");
    EXPECT_EQ(doesAfter(0.8, {potion, grant}), R"({ "use Grant on 0" })");
    EXPECT_EQ(doesAfter(1.1, {potion}), "{}") << "by now he wants something else";
    EXPECT_EQ(doesAfter(0.1, {tower}), "{}") << "the next tap would build instead of striking";
    ASSERT_TRUE(Driver::Press(slash));
    ASSERT_TRUE(Driver::Press(potion));
    EXPECT_EQ(Take(), std::vector<std::string>{"use Slash on 0"});
    palette->OnExecuteSkill();
    Fight(0.1);
    EXPECT_EQ(Take(), std::vector<std::string>{"item Potion"}) << "one after the other";
    palette->OnCancelSkill();
    palette->ResetAllCoolTime();
    EXPECT_EQ(doesAfter(0.1, {slash, heal}), "{}") << "he is asked whom to heal";
    calls.accepts = false;
    palette->OnChoiceTargetPlayerId(3);
    palette->OnCloseTargetSelect();  // at once, when he is alone
    Take();
    calls.accepts = true;
    Fight(0.5);
    EXPECT_EQ(Take(), std::vector<std::string>{"use Heal on 3"});
    palette->OnCancelSkill();

    const auto doesInstead = [&](const std::string& pressed, const std::function<void()>& looks) {
        calls.accepts = false;
        Driver::Press(pressed);
        looks();
        calls.accepts = true;
        Take();
        Fight(1);
        return testing::PrintToString(Take());
    };
    EXPECT_EQ(doesInstead(potion, [&] { Driver::DragOn(potion, {0, 70}); }), "{}") << "it is another item";
    calls.wastesItems = true;
    EXPECT_EQ(doesInstead(potion, [&] { calls.wastesItems = false; }), "{}") << "nothing hurt as he pressed";
    EXPECT_EQ(doesInstead(slash, [&] { Driver::Hold(slash, 0.8); }), "{}") << "it may be another skill";
}

TEST_F(PaletteTest, ItemsAreUsedAndTurnedByFlicks) {
    Open();
    const std::string slot = "itemUI/mainSlot";
    ASSERT_TRUE(Driver::Press(slot));
    EXPECT_EQ(Take(), std::vector<std::string>{"item Potion"});
    palette->OnExecuteSkill();
    Driver::Press(slot);
    EXPECT_EQ(Take(), std::vector<std::string>{}) << "while it recovers";
    Driver::DragOn(slot, {0, 70});
    Fight(1);
    Driver::Press(slot);
    EXPECT_EQ(Take(), std::vector<std::string>{"item Bomb"}) << "the empty place between is passed over";
    palette->OnExecuteSkill();
    Driver::DragOn(slot, {0, -70});
    Fight(3);
    Driver::Press(slot);
    EXPECT_EQ(Take(), std::vector<std::string>{"item Potion"});
    palette->OnCancelSkill();

    // A long press shows the others; one of them takes the place.
    engine::Vec3 corners[4];
    ui->GetItemUI()->MainSlot()->Object()->WorldCorners(corners);
    const auto at = engine::Vec2(corners[0] + corners[2]) * 0.5f;
    const auto open = [&] {
        engine::Input::FeedTouch(0, at, engine::TouchPhase::Began);
        Fight(1.2);
        engine::Input::FeedTouch(0, at, engine::TouchPhase::Ended);
        Fight(0.1);
    };
    open();
    EXPECT_TRUE(palette->IsOpenPortableItem());
    EXPECT_TRUE(Driver::Shows("Bomb"));
    Driver::TapAt({5, 5});
    Fight(1);
    EXPECT_FALSE(palette->IsOpenPortableItem());
    Take();
    palette->OnExecuteSkill();  // the tap was at a skill
    open();
    ASSERT_TRUE(Driver::Press("portableSlots2/button")) << Driver::Describe();
    Fight(1);
    EXPECT_FALSE(palette->IsOpenPortableItem());
    Driver::Press(slot);
    EXPECT_EQ(Take(), std::vector<std::string>{"item Herb"});
    palette->OnExecuteSkill();
    Fight(3);
    Driver::Press(slot);
    EXPECT_EQ(Take(), std::vector<std::string>{}) << "there is none left";
    open();
    EXPECT_EQ(Row(), "Potion, nothing, Bomb grey");
    ASSERT_TRUE(Driver::Press("portableSlots0/button")) << Driver::Describe();
    Fight(1);
    const std::uint32_t ids[] = {51, 50}, used[] = {1, 1};
    palette->SetPortableItemNum(ids, used);  // of a battle taken up again
    Driver::Press(slot);
    EXPECT_EQ(Take(), std::vector<std::string>{});
    Fight(1);
    open();
    EXPECT_EQ(Row(), "nothing, Bomb grey, Herb grey");
}

TEST_F(PaletteTest, AnItemAloneIsNotTurned) {
    account.SetPortableItems({{.slot = 0, .iID = 50, .num = 0}});
    Open();
    Driver::Press("itemUI/mainSlot");
    EXPECT_EQ(Take(), std::vector<std::string>{}) << "all were drunk in another fight";
    account.SetPortableItems({{.slot = 0, .iID = 50, .num = 2}});
    engine::Destroy(ui->Object());
    Open();
    Driver::DragOn("itemUI/mainSlot", {0, 70});
    ASSERT_TRUE(Driver::Press("itemUI/mainSlot"));
    EXPECT_EQ(Take(), std::vector<std::string>{"item Potion"}) << "at once";
}

}  // namespace
