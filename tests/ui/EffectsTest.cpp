/*
 * Checks the displays of temporary effects and of skills against master tables that the tests
 * write themselves. The fixture sets a fixed server time, registers tables and texts, and only
 * then builds the view. Effects go from the client's account to the view, which turns them into
 * badges; these change and vanish as the server time goes on, by stepped frames or by a new time
 * set outright. The countdown of a window is measured against the same server time.
 */
#include "app/AppDelegator.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Driver.h"
#include "gameplay_common/SkillDetailDialog.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"
#include "ui/CommonWindow.h"
#include "ui/DropBonusUI.h"
#include "ui/LimitedEffectStatus.h"
#include "ui/LimitedEffectsView.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

using engine::Bind;
using engine::Driver;
using Ostravins::TableDefines;

namespace {

// End times are given as seconds from here, so Now + 630 means 630 s left.
constexpr std::uint32_t Now = 1'700'000'000;

/// With an application root that knows the server's time, and goes no further.
class Effects : public WorldTest {
protected:
    Effects() {
        app = AppDelegator::Create(false);
        app->SetEnabled(false);
        app->UpdateAPITime(Now);
        tables.Set<Ostravins::Master::DrinkEffectMasterData>(TableDefines::DrinkEffectMasterDataCrc32, R"([
            { "ID": 1, "IconImageName": "drink_1", "Values": [1, 1050] }, { "ID": 2, "IconImageName": "drink_2", "Values": [2, 500] }])");
        app->TableContainer()->Reload(*tables.Sheets());
        // Starts without any sheets of its own; the one sheet of texts is registered by hand. The
        // placeholder {0} takes the number, so 10 in "+{0}%" reads "+10%".
        const auto texts = std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSet::Info>{});
        texts->AccessorManager()->RegisterAccessor(
            TableDefines::GameMessageCrc32,
            std::make_shared<Quon::BinarySheet::Accessor<Ostravins::Master::Message>>(localworld::MakeSheet(
                Ostravins::Master::Message::Table(), "Message",
                R"([{"ID": "Msg_Public_10008000", "ja": "+{0}%"}, {"ID": "Msg_Battle_10022600", "ja": "Drop bonus"},
                    {"ID": "Msg_Battle_10022700", "ja": "MAX"}, {"ID": "Msg_Battle_10024100", "ja": "+{0}%"},
                    {"ID": "Msg_Public_10011600", "ja": "{0}"}])")));
        Quon::MasterManager::Instance()->Attach(texts);
        view = engine::Build<LimitedEffectsView>();
    }
    // The manager is a singleton and outlives the test, so the texts attached above have to be
    // taken out again.
    ~Effects() override { Quon::MasterManager::Instance()->Dispose(); }
    void Drink(std::initializer_list<LimitedEffectStatus::LimitedEffect> effects) {
        Ostravins::Database::ClientDatabase::MyAccount()->SetLimitedEffects(effects);
        view->UpdateLimtedEffectStatus();
        Step();
    }
    std::vector<LimitedEffectStatus*> Badges() const { return view->Object()->AllInChildren<LimitedEffectStatus>(); }
    static engine::Color ColorOf(const LimitedEffectStatus* badge) {
        return badge->Object()->Find("timeText")->Get<engine::Text>()->GetColor();
    }
    AppDelegator* app;
    MasterTables tables;
    LimitedEffectsView* view;
};

TEST_F(Effects, WarnNearTheirEndAndGo) {
    view->Init(std::make_shared<SpriteScriptableObject>("icons", R"({"sprites": ["*"]})"), false);
    // The second has ended a second ago and gets no badge. The third has no row in the table and
    // gets one all the same, so two are left.
    Drink({{1, Now + 630}, {2, Now - 1}, {300, Now + 5000}});
    ASSERT_EQ(Badges().size(), 2u);
    const auto* badge = Badges()[0];
    EXPECT_EQ(TextsOf(*badge->Object()), "+10%");
    EXPECT_EQ(badge->Object()->Find("icon")->Get<engine::Image>()->GetSprite()->Name(), "drink_1");
    const engine::Color white = ColorOf(badge);
    // 630 - 29 = 601 s are left and the text is still white; after 2 s more it's 599, below ten
    // minutes, and turns yellow.
    StepSeconds(29);
    EXPECT_EQ(ColorOf(badge), white);
    StepSeconds(2);
    const engine::Color yellow = ColorOf(badge);
    EXPECT_NE(yellow, white);
    // The longer time reaches the badge that's already there, leaving about 669 s, so it's white
    // again. The other effect is missing from this list, but its badge stays until its own time is
    // over.
    Drink({{1, Now + 700}});
    EXPECT_EQ(ColorOf(badge), white);
    EXPECT_EQ(Badges().size(), 2u);
    app->UpdateAPITime(Now + 700 - 59);
    Step(2);
    EXPECT_LT(ColorOf(badge).g, yellow.g) << "red comes last";
    app->UpdateAPITime(Now + 701);
    Step(2);
    EXPECT_EQ(Badges().size(), 1u);
}

TEST_F(Effects, TheDropBonusIsLookedUpEveryTenSeconds) {
    view->Init(nullptr, true);
    Drink({{1, Now + 630}});
    const auto shows = [&](std::int64_t survived) {
        view->UpdateLogic(survived);
        return view->Object()->GetInChildren<DropBonusUI>() != nullptr;
    };
    EXPECT_FALSE(shows(0));
    Step();
    EXPECT_FALSE(shows(6000));
    // UpdateLogic() must go on being called, as the view looks at the time survived just every ten
    // seconds. The call with 0 was such a look, so 6000 counts only some 600 frames later, ten
    // seconds at 60 a second.
    for (int i = 0; i < 60 * 10; ++i) shows(6000), Step();
    EXPECT_TRUE(shows(6000));
    const engine::SceneObject* bonus = view->Object()->GetInChildren<DropBonusUI>()->Object();
    EXPECT_EQ(bonus->SiblingIndex() + 1, bonus->Parent()->ChildCount()) << "behind what he drank";
    EXPECT_EQ(TextsOf(*bonus), "Drop bonus | +10.0%");
    const auto looks = [bonus](const char* part) { return bonus->Find(part)->Get<engine::Graphic>()->GetColor(); };
    const auto picture = [bonus](const char* part) { return bonus->Find(part)->Get<engine::Image>()->GetSprite(); };
    // A set, so two entries at the end mean that the two rates have different pictures.
    std::set<engine::SpritePtr> ranks;
    for (const bool isMost : {true, false}) {
        bonus->Get<DropBonusUI>()->UpdateParam(isMost, isMost ? 20.0f : 2.5f);
        EXPECT_EQ(bonus->Find("maxText")->IsActive(), isMost);
        EXPECT_EQ(looks("rateText") == engine::White, !isMost);
        EXPECT_EQ(TextsOf(*bonus), isMost ? "Drop bonus | +20.0% | MAX" : "Drop bonus | +2.5%");
        EXPECT_EQ(picture("icon")->Name(), isMost ? "🌟" : "🍀");
        ranks.insert(picture("rank"));
    }
    EXPECT_EQ(ranks.size(), 2u);
    // 3 still gives rank 0 and 3.5 already 1. Beyond the range the rank isn't held at 5: 25 gives
    // 0 again.
    EXPECT_EQ(OstravinsBattleUtil::GetDropBonusRank(3), 0);
    EXPECT_EQ(OstravinsBattleUtil::GetDropBonusRank(3.5f), 1);
    EXPECT_EQ(OstravinsBattleUtil::GetDropBonusRank(20), 5);
    EXPECT_EQ(OstravinsBattleUtil::GetDropBonusRank(25), 0);
}

TEST_F(Effects, AWindowCountsDownToAServerTime) {
    auto* window = CommonWindow::OpenNoButtonWindow("Wait", "Title", nullptr);
    int limits = 0;
    // The end is given in ticks of the server time. After 1.5 s, 3.5 s are left, and the whole
    // division makes it "left 3". The last callback closes the window itself and must run just
    // once, though frames go on after the end.
    window->SetUpdateCallback(
        app->ServerTime() + 5 * engine::TicksPerSecond,
        Bind(view, [](std::int64_t left) { return "left " + std::to_string(left / engine::TicksPerSecond); }),
        Bind(view, [&] { ++limits, window->Close(); }));
    StepSeconds(1.5);
    EXPECT_TRUE(Driver::Shows("left 3"));
    StepSeconds(4);
    EXPECT_EQ(limits, 1);
    EXPECT_FALSE(Driver::Find("CommonWindow"));
}

TEST_F(Effects, ASkillIsShownInDetail) {
    tables.Set<Ostravins::Master::SkillMasterData>(
        TableDefines::SkillDataNameCrc32, R"([{ "Id": 7, "MaxLevel": 5, "IsMagic": 1, "NameId": 70 }])");
    // The Id joins skill and level: 7 * 65536 + 3 = 458755, matching Setup() with 7 and 3 below.
    tables.Set<Ostravins::Master::SkillUpgradeData>(
        TableDefines::SkillUpgradeDataNameCrc32, R"([{ "Id": 458755, "Level": 3, "CoolTime": 1999, "DescId": 71 }])");
    tables.Set<Ostravins::Master::Message>(
        TableDefines::MessageNameSkillNameCrc32, R"([{ "ID": 7, "ja": "Fire" }, { "ID": 70, "ja": "Fire" }])");
    tables.Set<Ostravins::Master::Message>(TableDefines::MessageDescSkillNameCrc32, R"([{ "ID": 71, "ja": "Burns" }])");
    auto* dialog = engine::Build<SkillDetailDialog>();
    int closed = 0;
    dialog->SetCloseButtonCallback(Bind(dialog, [&] { ++closed; }));
    const auto icons = std::make_shared<SpriteScriptableObject>("icons", R"({ "sprites": ["*"] })");
    dialog->Setup(tables, icons, 7, 3);
    Step();
    EXPECT_TRUE(Driver::Shows("Fire")) << Driver::Describe();
    EXPECT_TRUE(Driver::Shows("Burns"));
    EXPECT_TRUE(Driver::Shows("coolTimeValue"));
    EXPECT_TRUE(Driver::Press("closeButton"));
    dialog->OnBackKey();
    EXPECT_EQ(closed, 2);
    // Has to clear what the skill before had shown.
    dialog->Setup(tables, icons, 8, 0);  // there is none
    Step();
    EXPECT_FALSE(Driver::Shows("Fire") || Driver::Shows("coolTimeValue") || Driver::Shows("levelBg"));
}

}  // namespace
