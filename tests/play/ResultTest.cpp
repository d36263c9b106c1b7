#include <gmock/gmock.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/result/BattleResultReward.h"
#include "battle/result/BattleResultRewardItem.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "battle/result/pages/BattleResultFirstClearPage.h"
#include "battle/result/pages/BattleResultPlayerInfo.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "framework/LevelManager.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Account.h"
#include "localworld/game/BattleReport.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Routes.h"
#include "tests/support/Course.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayTest.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// What follows on a battle, whose room has told the game server how it went.
class ResultTest : public PlayTest {
protected:
    static constexpr std::uint32_t Quest = 10100, isFriend = 3, isBlocked = 4;

    static std::int64_t Me() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }
    void Finish(localworld::BattleReport report, bool isBackHome = false, std::uint32_t clears = 0,
                std::uint32_t quest = Quest) {
        Start();
        ASSERT_TRUE(PlayTo("Home"));
        local.Game().Change([](localworld::Accounts& accounts, auto&) {
            accounts.ById(Me())->user.gPoint = 40;
            accounts.ById(Me())->resultMP.mPointW = 40;
            accounts.ById(Me())->lastParty = localworld::Now();
        });
        Report(std::move(report), isBackHome, clears, quest);
    }
    /// From the town to the pages after it.
    void Report(localworld::BattleReport report, bool isBackHome = false, std::uint32_t clears = 0,
                std::uint32_t quest = Quest) {
        report.viewerID = Me(), report.battleID = quest;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            accounts.ById(Me())->quests = {{.qID = quest, .qState = 2, .clears = clears}};
        });
        local.Game().Report(std::move(report));
        for (const auto& member : BattleDataContainer::GetPartyMembers()) {
            const auto& user = member.UserData();
            KeepFriendStates({user});
            if (user.fState == isBlocked)
                Ostravins::Database::ClientDatabase::MyNgUserList()->OverwriteUserDatas({user});
        }
        BattleDataContainer::battleType = Ostravins::BattleType::Quest;
        BattleDataContainer::QuestId = quest;
        BattleDataContainer::IsBackHome = isBackHome;
        Quon::Sys::LevelManager::JumpScene("BattleResult", false, true, false);
        ASSERT_TRUE(world.StepUntil([&] { return IsAt("BattleResult"); }, 600));
    }
    /// One whom the player has fought beside.
    Ostravins::WebApi::Container::UserData Resident(const char* name) {
        Ostravins::WebApi::Container::UserData user{.uName = name, .jID = 110100};
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            user.uID = accounts.Find([&](const auto& account) { return account.user.uName == name; })->Id();
        });
        return user;
    }
    testing::AssertionResult LeafTo(const char* title) {
        return PlayUntil([&] {
            if (Driver::Shows(title)) return true;
            AutoFight::LeafOn();
            return false;
        });
    }
    testing::AssertionResult LeafHome() { return LeafOut("Home"); }
    testing::AssertionResult LeafOut(const char* scene) {
        return PlayUntil([&] {
            if (IsAt("BattleResult")) AutoFight::LeafOn();
            return IsAt(scene);
        });
    }
};

TEST_F(ResultTest, AClearedQuestIsToldPageByPage) {
    Finish({.isWon = true, .seconds = 180, .gold = 1500, .gathered = {{4, 20010003, 1}, {4, 20010003, 1}}});
    ASSERT_TRUE(LeafTo("Result"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("questTime"); }, 5));
    EXPECT_FALSE(Driver::Shows("totalGrpText"));
    Driver::TapAt({360, 300});  // all at once
    StepSeconds(0.1);
    EXPECT_TRUE(Driver::Shows("totalGrpText"));
    const auto points = [](const char* name) { return Driver::Find(name)->Get<engine::Text>()->PlainText(); };
    EXPECT_EQ(points("grpText"), "10pt");
    EXPECT_EQ(points("totalGrpText"), "50pt");
    EXPECT_TRUE(Driver::Shows("New record!")) << Driver::Describe();
    EXPECT_EQ(PictureOf("clearObject"), "Best clear!");
    EXPECT_TRUE(Driver::Shows("clearObjAnim"));
    EXPECT_TRUE(Driver::Shows("noContBonus")) << "nobody had to be raised";
    EXPECT_FALSE(Driver::Find("noContBonus/rareTresureAnim", false)->IsActiveSelf()) << "a plain chest";
    EXPECT_EQ(TextsOf("resultPage"),
              "Result | 03:00 | New record! | Bonus | Time bonus | Party bonus | No life bought | "
              "x1 | Soft leather | Play with others for a bonus | x1 | Potion | Quest "
              "complete | Zell | 100 | Guild points | 10pt | Total "
              "guild points | 50pt");
    const auto pictures = [] { return PicturesOf(*Driver::Find("BattleResult", false)); };
    constexpr const char* won =
        "Best clear!, cell thing, Leather, found in the ground, cell thing, Potion, kx_common_icon_coin";
    EXPECT_EQ(pictures(), won);
    const auto* chest = Driver::Find("noContBonus/tresureAnim", false)->Get<engine::ClipPlayer>();
    EXPECT_FALSE(PlayUntil([chest] { return chest->IsPlaying(); }, 2)) << "it has opened";
    Transcript transcript("result");
    transcript.Note("Result");
    AutoFight::LeafOn();
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("ResultStampAnim"); }, 3)) << "for the first time";
    EXPECT_EQ(pictures(), std::string(won) + ", map_5000100, quest_10100");
    EXPECT_EQ(TextsOf("HomeQuestDetail"),
              "Trouble on the plain | Difficulty | Recommended power | 100 | Area | Green plain | Target | "
              "King slime Lv.1 | Time limit | 15 min | Description | Slimes keep the farmers from their fields.");
    StepSeconds(2);
    transcript.Note("Cleared for the first time");
    ASSERT_TRUE(LeafTo("First clear reward"));
    StepSeconds(2);
    EXPECT_EQ(pictures(), "kx_common_icon_crystal");
    transcript.Note("First clear reward");
    EXPECT_EQ(TextsOf("CommonUI"), "") << "nothing of the town lies over it";
    EXPECT_EQ(TextsOf("firstClearPage"), "First clear reward | ×5");
    EXPECT_FALSE(Driver::Shows("resultPage"));
    ASSERT_TRUE(AutoFight::LeafOn());
    ASSERT_TRUE(PlayUntil([] { return Driver::Shows("Treasure"); }, 5)) << "all was shown, so one press leads on";
    StepSeconds(2);
    EXPECT_TRUE(Driver::Shows("x2")) << Driver::Describe();
    transcript.Note("Treasure");
    Driver::TapAt(engine::Vec2(Driver::Find("ItemSetIcon")->Position()));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("HomeItemDetailPopup"); }, 2)) << "a tap on its picture";
    StepSeconds(1);
    transcript.Note("One of its things");
    EXPECT_EQ(transcript.Changes(), "");
    Driver::Back();
    StepSeconds(0.5);
    EXPECT_TRUE(KnowsWhatHeOwns());
    EXPECT_TRUE(LeafHome());
}

TEST_F(ResultTest, HoweverMuchAFirstClearBringsAllOfItIsSeen) {
    Finish({.isWon = true, .seconds = 180});
    ASSERT_TRUE(LeafTo("Result"));
    const auto load = [](const char* name) { return engine::Resources::Load<engine::Template>(name); };
    auto* page = world.Find<BattleResultFirstClearPage>(true);
    BattleResultReward reward;
    reward.AddReward(static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon), 11010002, 7, 0);
    page->SetReward(
        reward, load("UI/RewardItem").get(), load("UI/Item/ItemSetIcon").get(), *world.Find<BattleResultRewardPanel>());
    ASSERT_TRUE(LeafTo("First clear reward"));
    StepSeconds(4);
    const auto things = page->Object()->AllInChildren<BattleResultRewardItem>();
    EXPECT_EQ(things.size(), 7u);
    for (const auto* thing : things) {
        const float middle = thing->Object()->Position().x, half = thing->Object()->Size().x / 2;
        EXPECT_TRUE(middle - half > 0 && middle + half < 720) << middle;
    }
}

TEST_F(ResultTest, ARareThingLiesInAFinerChest) {
    constexpr std::uint32_t wyvernsNest = 20200;
    Finish({.isWon = true, .seconds = 400}, false, 1, wyvernsNest);
    ASSERT_TRUE(LeafTo("Result"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("noContBonus/rareTresureAnim"); }, 5));
    ASSERT_TRUE(LeafTo("Treasure"));
    EXPECT_THAT(TextsOf("treasurePage"), testing::HasSubstr("Healing herb")) << "what else that bonus holds";
}

TEST_F(ResultTest, EachEndHasPagesOfItsOwn) {
    using enum Ostravins::RewardCategory;
    constexpr std::uint32_t ore = 20010001, potion = 10010001;
    const std::vector<localworld::BattleReport::Thing> found{
        {static_cast<std::uint32_t>(Material), ore, 7}, {static_cast<std::uint32_t>(ConsumableItem), potion, 1}};
    const struct {
        const char* name;
        localworld::BattleReport report;
        bool isBackHome;
        std::uint32_t clears;
    } ends[] = {
        {"Won again, but slowly",
         {.isWon = true, .seconds = 700, .gold = 30, .gathered = found, .continues = 1},
         false,
         3},
        {"Lost", {.seconds = 300, .gold = 20, .gathered = found}, false, 3},
        {"Given up with full hands", {.seconds = 300, .gold = 20, .gathered = found}, true, 0},
    };
    Transcript transcript("ends");
    for (const auto& end : ends) {
        Finish(end.report, end.isBackHome, end.clears);
        for (int page = 1; page < 12 && (StepSeconds(4), IsAt("BattleResult")); ++page) {
            transcript.NoteNews(end.name + std::string(", page ") + std::to_string(page));
            AutoFight::LeafOn();
        }
        EXPECT_TRUE(LeafHome()) << end.name;
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(ResultTest, EachPagePlaysInItsTime) {
    Ostravins::WebApi::Container::UserData ben;
    ben.uID = 1005, ben.uName = "Ben", ben.jID = 110100, ben.jLV = 3, ben.fState = isFriend, ben.fPoint = 30;
    BattleDataContainer::SetPartyMember(10, ben);
    Finish({.isWon = true,
            .seconds = 180,
            .gold = 1500,
            .gathered = {{4, 20010003, 2}, {4, 20010001, 1}},
            .partners = {1005}});
    Course course(*Driver::Find("BattleResult", false));
    Transcript transcript("result", "courses");
    for (const char* page : {"Result", "First clear", "Its reward", "Treasure", "Matching bonus", "Weekly bonus",
                             "All bonuses told", "Contribution"}) {
        StepSeconds(6);
        transcript.Write(page, course.Tell());
        EXPECT_TRUE(AutoFight::LeafOn()) << page;
    }
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(ResultTest, EachThingOfTheTreasureCanBeLookedAt) {
    using enum Ostravins::RewardCategory;
    const auto thing = [](Ostravins::RewardCategory category, std::uint32_t id, std::uint32_t count) {
        return localworld::BattleReport::Thing{static_cast<std::uint32_t>(category), id, count};
    };
    Finish({.seconds = 60,
            .gold = 1234,
            .gathered = {thing(Material, 20010001, 7), thing(SkillRune, 60010001, 1), thing(Weapon, 11010002, 2),
                         thing(Special, 30010001, 1), thing(Recipe, 2, 1), thing(Armor, 22010002, 1),
                         thing(Accessory, 31010002, 1), thing(ConsumableItem, 10010002, 3)}},
           true);
    ASSERT_TRUE(LeafTo("Treasure"));
    ASSERT_TRUE(PlayUntil([] { return Driver::Press("skipPanel"); }, 3));
    StepSeconds(0.2);
    EXPECT_FALSE(Driver::Shows("skipPanel")) << "all lie open";
    StepSeconds(1);
    EXPECT_EQ(Driver::Find("goldText")->Get<engine::Text>()->PlainText(), "1,234");
    const auto press = [this](int cell) {
        StepSeconds(0.3);
        return PlayUntil([&] { return Driver::Press("scrollContent/" + std::to_string(cell) + "/btn"); }, 3) << cell;
    };
    // Pieces of equipment come one by one, before the rest.
    const struct {
        const char *name, *picture, *words;
    } things[] = {
        {"Flame sword", "Flame sword of EquipmentIconAtlas", "x1"},
        {"Flame sword", "Flame sword of EquipmentIconAtlas", "x1"},
        {"Steel armour", "Armour of EquipmentIconAtlas", "x1"},
        {"Ring of life", "Fine ring of EquipmentIconAtlas", "x1"},
        {"Iron ore", "Iron ore of MaterialIconAtlas", "x7 | Iron ore"},
        {"Magic key", "Magic key of ItemIconAtlas", "x1 | Magic key"},
        {"High potion", "High potion of ItemIconAtlas", "x3 | High potion"},
        {"Rune of strength", "passive_5001 of SkillIconAtlas", "x1 | Rune of strength"}};
    Transcript transcript("treasure");
    transcript.Note("Treasure");
    int cell = 0;
    for (const auto& [name, picture, words] : things) {
        std::string pictures;
        for (const auto* image : Driver::Find("scrollContent/" + std::to_string(cell))->AllInChildren<engine::Image>())
            if (image->GetSprite())
                pictures +=
                    image->GetSprite()->Name() + (image->material ? " of " + image->material->Name() : "") + " | ";
        EXPECT_THAT(pictures, testing::HasSubstr(std::string(picture) + " | "));
        EXPECT_EQ(TextsOf("scrollContent/" + std::to_string(cell)), words);
        ASSERT_TRUE(press(cell++)) << Driver::Describe();
        EXPECT_TRUE(PlayUntil([name] { return Driver::Shows(name); }, 4)) << name << Driver::Describe();
        if (name == std::string("Iron ore"))
            EXPECT_THAT(
                TextsOf("HomeItemDetailPopup"), testing::HasSubstr(" 7 | The smith powers up weapons with it."));
        StepSeconds(1);
        transcript.Note(name);
        const auto* stage = Driver::Find("modelCamera", false);
        const auto* light = Driver::Find("ModelLight", false);
        EXPECT_EQ(stage->IsActive(), cell <= 4) << "equipment is seen from all sides";
        EXPECT_EQ(light->IsActive(), cell <= 4) << "and in its own light";
        Driver::Back();
        StepSeconds(1.5);
        EXPECT_FALSE(stage->IsActive() || light->IsActive());
        EXPECT_TRUE(Driver::Shows("treasurePage")) << name;
    }
    EXPECT_EQ(transcript.Changes(), "");
    EXPECT_TRUE(KnowsWhatHeOwns());

    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    engine::List<Ostravins::WebApi::Container::Equipment> pieces;
    account->GetEquipments(pieces);
    for (const char* level : {"3", "1"}) {  // his own piece, or how one comes if he has none
        auto owned = *level == '1' ? decltype(pieces)() : pieces;
        for (auto& piece : owned) piece.eLV = 3;
        account->SetEquipments(owned);
        ASSERT_TRUE(press(0));
        StepSeconds(1.5);
        EXPECT_EQ(Driver::Find("upgradeRoot/upgradeLv")->Get<engine::Text>()->PlainText(), level);
        Driver::Back();
        StepSeconds(1.5);
    }
    account->SetEquipments(pieces);
    local.Game().SetDelay([] { return engine::Time::Seconds(4); });
    for (const char* key : {"scrollContent/0/btn", "lockButton", "returnButton", "scrollContent/0/btn"}) {
        ASSERT_TRUE(PlayUntil([&] { return Driver::Press(key); }, 5)) << key;
        StepSeconds(1.5);
    }
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("lockButtonText"); }, 5)) << "the answer finds the piece again";
    local.Game().SetDelay(nullptr);
    Driver::Back();
    StepSeconds(1.5);
    account->SetSkillRunes(engine::Absent);
    ASSERT_TRUE(press(7));
    StepSeconds(1.5);
    EXPECT_EQ(PictureOf("runeRect/runeIcon"), "passive_5001") << "he has used it already";
    Driver::Back();
    StepSeconds(1.5);
    Driver::Back();
    EXPECT_TRUE(PlayUntil([this] { return IsAt("Home"); }, 20)) << "the back key leads on, too";
}

TEST_F(ResultTest, WhoHadAskedThePlayerIsAFriendAtOnce) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    BattleDataContainer::SetPartyMember(10, Resident("Old Ned"));
    Finish({.seconds = 50});
    ASSERT_TRUE(LeafTo("Old Ned"));
    StepSeconds(1);
    ASSERT_TRUE(Driver::Press("contribution/reqruit"));
    ASSERT_TRUE(ReadNotice("You are friends now."));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("FriendMark"); }, 3));
    EXPECT_FALSE(Driver::Shows("Request sent"));
}

TEST_F(ResultTest, WhoFoughtAlongIsAskedToBeAFriend) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    const Ostravins::WebApi::Container::UserData member = Resident("Quill");
    BattleDataContainer::SetPartyMember(10, member);
    Ostravins::WebApi::Container::UserData suitor;  // blocked after he had asked
    suitor.uID = 1, suitor.uName = "Cai", suitor.jID = 110100, suitor.fState = isBlocked;
    BattleDataContainer::SetPartyMember(5, suitor);
    Finish({.seconds = 50});
    ASSERT_TRUE(LeafTo("Quill")) << "who has lost sees his companions at once";
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("Treasure"));
    local.Game().SetDay(localworld::GameServer::Day::Slow);
    ASSERT_TRUE(Driver::Press("contribution/reqruit")) << Driver::Describe();
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Press("contribution/reqruit")) << "it is on its way";
    local.Game().SetDay(localworld::GameServer::Day::Good);
    ASSERT_TRUE(ReadNotice("Your friend request has been sent."));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Request sent"); }, 3));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Press("contribution/reqruit"));
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        const auto& bonds = accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID())->bonds;
        EXPECT_TRUE(std::ranges::any_of(bonds, [&](const localworld::Bond& bond) { return bond.uID == member.uID; }));
    });
    EXPECT_TRUE(LeafHome());
}

TEST_F(ResultTest, TheFirstClearAloneOpensAWorld) {
    const auto opened = [] { return UserDataContainer::Instance()->ReleaseWorldId(); };
    const auto rank = [this] {
        StepSeconds(2);
        return PictureOf("clearObject");
    };
    Finish({.isWon = true, .seconds = 181}, false, 1);
    ASSERT_TRUE(LeafTo("Result"));
    EXPECT_EQ(rank(), "Good clear!");
    EXPECT_FALSE(Driver::Shows("clearObjAnim"));
    EXPECT_EQ(opened(), 0u) << "it is open already";
    Finish({.isWon = true, .seconds = 300}, false, 1);
    ASSERT_TRUE(LeafTo("Result"));
    EXPECT_EQ(rank(), "Best clear!") << "in the very last second";
    Finish({.isWon = true, .seconds = 301});
    ASSERT_TRUE(LeafTo("Result"));
    EXPECT_EQ(rank(), "Clear");
    EXPECT_EQ(opened(), 2u);
}

TEST_F(ResultTest, AStoryFollowsOnceAndLeadsHome) {
    KeepLedger("result_story");
    constexpr std::uint32_t withStory = 10200;
    Finish({.isWon = true}, false, 0, withStory);
    ASSERT_TRUE(LeafTo("First clear reward"));
    StepSeconds(1);
    EXPECT_EQ(TextsOf("firstClearPage"), "First clear reward | x2 | High potion | ×5");
    EXPECT_EQ(PicturesOf(*Driver::Find("firstClearPage")), "cell thing, High potion, kx_common_icon_crystal");
    BattleDataContainer::IsEndByRelayError = true;  // as if it had ended with the program
    ASSERT_TRUE(LeafOut("Adventure"));
    EXPECT_FALSE(BattleDataContainer::IsEndByRelayError) << "or the next victory has no pages";
    EXPECT_TRUE(PlayUntil([this] {
        if (IsAt("Adventure")) Driver::TapAt({360, 640});
        return IsAt("Home");
    })) << Driver::Describe();
    Finish({.isWon = true}, false, 1, withStory);
    EXPECT_TRUE(LeafHome()) << "who has read it isn't told again";
}

/// He has put his phone away on the pages after his victory.
TEST_F(ResultTest, AStoryThatIsDueComesAtTheNextStart) {
    Finish({.isWon = true}, false, 0, 10200);
    ASSERT_TRUE(LeafTo("First clear reward"));
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        accounts.ById(Me())->Did(localworld::Deed::QuestWon, Quest);  // which has opened that one
    });
    Start();
    EXPECT_TRUE(PlayUntil([this] { return IsAt("Adventure"); }, 30));
}

TEST_F(ResultTest, AWorldThatHasOpenedIsToldAtTheNextStart) {
    Finish({.isWon = true});
    ASSERT_TRUE(LeafTo("Result"));
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("A new world is open!") || (Driver::Back(), false); }, 20));
}

TEST_F(ResultTest, ATapBringsInAllThatAFirstClearGives) {
    constexpr std::uint32_t withRingAndRune = 20200;
    Finish({.isWon = true}, false, 0, withRingAndRune);
    ASSERT_TRUE(LeafTo("First clear reward"));
    const auto* page = world.Find<BattleResultFirstClearPage>();
    ASSERT_TRUE(world.StepUntil([page] { return page->IsPageAction(); }, 60));
    ASSERT_TRUE(AutoFight::LeafOn());
    Step(5);
    const auto things = page->Object()->AllInChildren<BattleResultRewardItem>();
    EXPECT_EQ(things.size(), 2u);
    for (const auto* thing : things) EXPECT_GT(thing->ItemRect()->WorldScale().x, 0.5f);
}

/// The game stayed open over night, so what it knows of his points is yesterday's.
TEST_F(ResultTest, TodaysBonusIsToldThoughYesterdayBroughtAsMuch) {
    constexpr std::uint32_t quill = 1005;
    BattleDataContainer::SetPartyMember(10, {.uID = quill, .uName = "Quill", .jID = 110100});
    Finish({.isWon = true, .seconds = 500, .partners = {quill}}, false, 1);
    ASSERT_TRUE(LeafHome());
    StepSeconds(2);
    engine::Clock::Get().SetWall(engine::Clock::Get().UtcTicks() + 24 * 60 * 60 * engine::TicksPerSecond);
    StepSeconds(2);
    BattleDataContainer::SetPartyMember(10, {.uID = quill, .uName = "Quill", .jID = 110100});
    Report({.isWon = true, .seconds = 500, .partners = {quill}}, false, 1);
    ASSERT_TRUE(LeafTo("Matching bonus"));
    EXPECT_TRUE(PlayUntil([] { return Driver::Shows("Reached 10pt"); }, 6));
}

TEST_F(ResultTest, WhoGaveUpAloneSeesWhatHeHas) {
    Finish({.seconds = 50}, true);
    ASSERT_TRUE(LeafTo("No treasure this time."));
    EXPECT_EQ(Driver::Find("goldText")->Get<engine::Text>()->PlainText(), "0");
    EXPECT_TRUE(LeafHome());
    constexpr std::uint32_t sword = 11010002;
    Finish({.gathered = {{static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon), sword, 36}}}, true);
    ASSERT_TRUE(LeafTo("Treasure"));
    EXPECT_EQ(Driver::Find("itemBg", false)->ChildCount(), 40u) << "a place for each, in whole rows";
}

TEST_F(ResultTest, APartyIsShownAtTheEnd) {
    KeepLedger("party_result");
    constexpr std::uint32_t mira = 1001, quill = 1005;
    for (std::uint32_t i = 1; i <= 3; ++i) {
        Ostravins::WebApi::Container::UserData member;
        member.uID = i == 3 ? mira : quill + i - 1, member.uName = "Partner " + std::to_string(i), member.jID = 110100,
        member.jLV = 3;
        if (i == 1) member.fState = isBlocked;
        if (i == 3) member.fState = isFriend, member.fPoint = 30;
        BattleDataContainer::SetPartyMember(static_cast<int>(i) * 10, member);
    }
    Finish({.isWon = true, .seconds = 500, .partners = {quill, quill + 1, mira}});
    ASSERT_TRUE(LeafTo("Treasure"));
    ASSERT_TRUE(LeafTo("Matching bonus"));
    StepSeconds(4);
    EXPECT_EQ(TextsOf("matchingPage"),
              "Matching bonus | Daily | Points now | 30/100pt | Next reward | 30pt to go | Details | x5 | x5 | 10pt | "
              "x10 | x10 | 30pt | x1 | 60pt | x1 | 100pt | Weekly | Points now | 70/500pt | Next reward | 80pt to go | "
              "Details | x10 | x10 | 50pt | x1 | 150pt | x1 | 300pt | x1 | 500pt | Partner 1 | Lv.3 | +10 | Partner 2 "
              "| Lv.3 | +10 | Partner 3 | Lv.3 | +10 | Friend points | 360 "
              "| OK | Rewards | Daily | Reached 10pt | Potion x5 | Rewards go to the present box. | OK");
    Transcript transcript("party_result");
    transcript.Note("Matching bonus");
    const auto bars = Driver::Find("matchingPage")->AllInChildren<engine::Slider>();
    EXPECT_EQ(
        std::ranges::count_if(
            bars, [](const auto* bar) { return bar->Object()->IsActive() && bar->Object()->Name() == "fPointSlider"; }),
        1)
        << "only friends have them";
    EXPECT_TRUE(Driver::Shows("Partner 1")) << Driver::Describe();
    EXPECT_TRUE(Driver::Shows("windowBtn"));
    Driver::Back();
    StepSeconds(1);
    EXPECT_THAT(TextsOf("matchingPage/window"), testing::HasSubstr("| Daily | Reached 30pt | Iron ore x10 |"));
    Driver::Back();
    StepSeconds(1);
    EXPECT_THAT(TextsOf("matchingPage/window"), testing::HasSubstr("| Weekly | Reached 50pt | Iron ore x10 |"));
    Driver::Back();
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("windowBtn"));
    EXPECT_TRUE(Driver::Shows("matchingPage"));
    transcript.Note("All rewards told");
    ASSERT_TRUE(Driver::Press("dayilyBonus/detailBtn"));
    StepSeconds(1);
    transcript.Note("Details");
    Driver::Back();
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("MatchingDetail"));
    EXPECT_TRUE(Driver::Shows("matchingPage"));
    ASSERT_TRUE(LeafTo("Friend request"));
    StepSeconds(1);
    transcript.Note("Contribution");
    EXPECT_EQ(TextsOf("contributionPage"),
              "Contribution | Partner 3 | Lv.3 | Job | Warrior | Power | 0 | Profile | Friend request | Partner 2 | "
              "Lv.3 | Job | Warrior | Power | 0 | Profile | Friend request | Partner 1 | Lv.3 | Job | Warrior | "
              "Power | 0 | Profile | Friend request | OK");
    EXPECT_EQ(PicturesOf(*Driver::Find("contributionPage")), "job_110100_f, ♥, ★, ★, job_110100_f, job_110100_f")
        << "a friend has his mark";
    const auto* first = Driver::Find("Partner 2");
    const auto* second = Driver::Find("Partner 1");
    ASSERT_TRUE(first && second) << Driver::Describe();
    EXPECT_GT(first->Position().y, second->Position().y) << "who came earlier, with more time left, stands on top";
    /// By their rows.
    const auto whoCanBeAsked = [] {
        std::string rows;
        for (const std::string& button : Driver::FreeButtons())
            if (const auto end = button.find("/contribution/reqruit"); end != button.npos) rows += button[end - 1];
        return rows;
    };
    EXPECT_EQ(whoCanBeAsked(), "1") << "nobody asks a friend, nor whom he has blocked";
    ASSERT_TRUE(Driver::Press("contribution/info"));
    StepSeconds(1);
    transcript.Note("Profile");
    Driver::Back();
    StepSeconds(2);
    EXPECT_FALSE(CommonUI::Instance()->CommonProfileUI()->IsOpen());
    EXPECT_TRUE(IsAt("BattleResult")) << "the page below stays";
    ASSERT_TRUE(Driver::Press("0/contribution/info"));
    StepSeconds(1);
    EXPECT_FALSE(Driver::Shows("ProfileUI/rightButton")) << "a friend needn't be asked";
    transcript.Note("A friend's profile");
    Driver::Back();
    StepSeconds(1);
    struct {
        const char *member, *button, *notice, *others;
    } const deeds[] = {{"1/contribution/info", "rightButton", "Your friend request has been sent.", ""},
                       {"2/contribution/info", "ngButton", "Partner 1 is not blocked any more.", "2"}};
    for (const auto& deed : deeds) {
        ASSERT_TRUE(Driver::Press(deed.member));
        StepSeconds(0.5);
        ASSERT_TRUE(Driver::Press(deed.button));
        ASSERT_TRUE(ReadNotice(deed.notice));
        StepSeconds(1);
        EXPECT_FALSE(CommonUI::Instance()->CommonProfileUI()->IsOpen());
        EXPECT_EQ(whoCanBeAsked(), deed.others) << Driver::Describe();
    }
    transcript.Note("One asked, one not blocked any more");
    EXPECT_EQ(transcript.Changes(), "");

    auto* row = engine::Build<BattleResultPlayerInfo>(nullptr, engine::Form::Full);
    row->SetFriendMark();
    /// How near a friend of so many points has come to the next rank.
    const auto friendship = [&](std::uint32_t points) {
        BattleDataContainer::SetUser({.uID = quill, .fPoint = points});
        KeepFriendState(BattleDataContainer::UserOf(quill), isFriend);
        row->SetMatchingData(10, {.ViewerId = quill}, *AppDelegator::Instance()->TableContainer(), nullptr);
        const auto* group = row->Object()->Find("matching/fPointGroup");
        const auto value = group->Find("fPointSlider")->Get<engine::Slider>()->Value();
        return TextsOf(*group) + " " + std::to_string(std::lround(value * 100)) + "%";
    };
    EXPECT_EQ(friendship(50), "Friend points | 50 50%");
    EXPECT_EQ(friendship(100), "Friend points | 100 33%");
    EXPECT_EQ(friendship(450), "Friend points | 450 75%");
    EXPECT_THAT(friendship(600), testing::StartsWith("Friend points | 600 | MAX"));
    engine::Destroy(row->Object());
    EXPECT_TRUE(LeafHome());
}

}  // namespace
