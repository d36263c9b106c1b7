#include "tests/support/PlayTest.h"

#include <chrono>
#include <filesystem>
#include <set>
#include <thread>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Storage.h"
#include "home/town/SceneHome.h"
#include "localworld/game/GameServer.h"
#include "masterdata/MasterManager.h"
#include "tests/support/SampleDay.h"
#include "webapi/ClientDatabase.h"

namespace {

namespace Container = Ostravins::WebApi::Container;

/// Each of them as a text.
template <class... Lists>
std::set<std::string> Texts(const Lists&... lists) {
    std::set<std::string> texts;
    const auto add = [&texts](const auto& list) {
        for (const auto& record : list) texts.insert(record.DebugString());
    };
    (add(lists), ...);
    return texts;
}

}  // namespace

PlayTest::PlayTest() { engine::Clock::Get().SetWall(engine::ToTicks(sampleDay)); }

PlayTest::~PlayTest() {
    End();
    BattleDataContainer::Reset();
    BattleDataContainer::ResetPartyMemberDatas();
}

PlayTest::Cleaner::~Cleaner() {
    std::error_code failed;
    for (int i = 0; i < 100; ++i) {
        std::filesystem::remove_all(folder, failed);
        if (!failed) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
}

testing::AssertionResult PlayTest::KnowsWhatHeOwns() {
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Container::Gold gold;
    Container::Gem gems;
    Container::UserInfo info;
    account->GetGold(gold), account->GetGem(gems), account->GetUserInfo(info);
    const auto listOf = [account]<class T>(bool (Ostravins::Database::DBMyAccount::*get)(engine::List<T>&) const) {
        engine::List<T> list;
        (account->*get)(list);
        return list;
    };
    using Account = Ostravins::Database::DBMyAccount;
    const auto known = Texts(
        std::array{gold}, std::array{gems}, std::array{info}, listOf(&Account::GetItems),
        listOf(&Account::GetEquipments), listOf(&Account::GetSkillRunes), listOf(&Account::GetJobs),
        listOf(&Account::GetDecks), listOf(&Account::GetSubDecks), listOf(&Account::GetDeckSrunes),
        listOf(&Account::GetPortableItems), listOf(&Account::GetActiveSkills), listOf(&Account::GetPassiveSkills),
        listOf(&Account::GetLaunchers), listOf(&Account::GetCompoundRecipes), listOf(&Account::GetStories),
        listOf(&Account::GetHistories), listOf(&Account::GetShopPurchases), listOf(&Account::GetLimitedEffects),
        listOf(&Account::GetDailyMissions));
    std::set<std::string> owned;
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        const auto* his = accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        if (!his) return;
        const localworld::Account& player = *his;
        owned = Texts(std::array{player.golds}, std::array{player.gems}, std::array{player.info}, player.items,
                      player.equipments, player.srunes, player.jobs, player.decks, player.subdecks, player.decksrunes,
                      player.portables, player.askills, player.pskills, player.launchers, player.recipes,
                      player.stories, player.histories, player.purchases, player.leffects, player.dmissions);
    });
    auto result = known == owned ? testing::AssertionSuccess() : testing::AssertionFailure();
    for (const std::string& thing : known)
        if (!owned.contains(thing)) result << "only here: " << thing << "\n";
    for (const std::string& thing : owned)
        if (!known.contains(thing)) result << "only on the server: " << thing << "\n";
    return result;
}

void PlayTest::KeepLedger(const std::string& name, Ledger::SignIn signIn) {
    ledger = std::make_unique<Ledger>(local.Game(), name, signIn);
}

void PlayTest::TearDown() {
    if (ledger) EXPECT_EQ(ledger->Changes(), "");
    if (isToldAll && !HasFailure() && IsAt("Home")) EXPECT_TRUE(KnowsWhatHeOwns());
    if (IsAt("Home")) EXPECT_EQ(AppDelegator::Instance()->ConfigInstance()->RootBgmVolume(), 1) << "as loud as before";
    WorldTest::TearDown();
}

void PlayTest::End() {
    world.Reset();
    // As other tests find it.
    AssetBundles::AssetBundleManager::SetHiDetailAssetBundle(false);
    Quon::MasterManager::Destroy();
    UserDataContainer::Destroy();
    Ostravins::Database::ClientDatabase::MyAccount()->SetStories(engine::Absent);  // the tutorial counts them
}

void PlayTest::Start(std::string_view scene) {
    const std::int64_t now = engine::Clock::Get().UtcTicks();
    End();
    engine::Clock::Get().SetWall(now);
    engine::Device::Get().Reset();
    engine::Folders::SetRoot(folder + "/player");
    engine::Settings::Get().Reload();
    engine::Resources::AddFolder(local.Folder() + "/builtin");  // it lies in the program's package
    GetConnection().Apply(folder + "/player");
    world.LoadScene(scene);
    Step(2);
}

bool PlayTest::IsAt(std::string_view scene) const {
    if (world.ActiveScene().Name() != scene) return false;
    const SceneHome* home = scene == "Home" ? world.Find<SceneHome>() : nullptr;
    return scene != "Home" || (home && home->IsStarted() && home->GetUIManager()->IsIdleState());
}

testing::AssertionResult PlayTest::PlayUntil(const std::function<bool()>& holds, double seconds) {
    for (const Deadline deadline(seconds); deadline.IsAhead();) {
        if (holds()) return testing::AssertionSuccess();
        if (world.ActiveScene().Name() == "Title") engine::Driver::Press("uiTitle/screenButton");
        if (IsAt("BattleResult") && engine::Driver::Shows(BrokenOff)) engine::Driver::Press("singleRect/singleButton");
        Step(5);
    }
    return testing::AssertionFailure() << "it stopped in " << world.ActiveScene().Name() << ":\n"
                                       << engine::Driver::Describe();
}

testing::AssertionResult PlayTest::PlayTo(std::string_view scene) {
    return PlayUntil([&] { return IsAt(scene); });
}

testing::AssertionResult PlayTest::ReadNotice(std::string_view text, std::string_view button) {
    auto result = PlayUntil([&] { return engine::Driver::Shows(text); });
    StepSeconds(0.3);  // it still grows
    if (result) result = PlayUntil([&] { return engine::Driver::Press(button); });
    return result ? result : result << "\nexpected the notice: " << text;
}
