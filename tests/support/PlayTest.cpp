#include "tests/support/PlayTest.h"

#include <chrono>
#include <filesystem>
#include <thread>

#include "app/AssetBundleManager.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Storage.h"
#include "gameplay_common/GameSound.h"
#include "home/town/SceneHome.h"
#include "masterdata/MasterManager.h"
#include "webapi/ClientDatabase.h"

PlayTest::PlayTest() {
    // A day on which all events of the sample world are open.
    engine::Clock::Get().SetWall(engine::ToTicks({.year = 2026, .month = 6, .day = 15, .hour = 3}));
}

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

void PlayTest::End() {
    using Ostravins::GameSound;
    for (auto type = GameSound::PlayerType::Bgm; type <= GameSound::PlayerType::BuildinSe;
         type = static_cast<GameSound::PlayerType>(static_cast<int>(type) + 1))
        GameSound::RemoveSoundPlayer(type);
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
