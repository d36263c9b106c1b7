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
#include "gameplay_common/GameSound.h"
#include "home/town/SceneHome.h"
#include "localworld/game/GameServer.h"
#include "masterdata/MasterManager.h"
#include "webapi/ClientDatabase.h"

namespace {

namespace Container = Ostravins::WebApi::Container;

std::set<std::string> Belongings(const Container::Gold& gold, const Container::Gem& gems,
                                 const engine::List<Container::Equipment>& pieces,
                                 const engine::List<Container::SkillRune>& runes,
                                 const engine::List<Container::Item>& items) {
    const auto line = [](const char* kind, auto... numbers) {
        std::string text = kind;
        ((text += " " + std::to_string(numbers)), ...);
        return text;
    };
    std::set<std::string> all{line("zell", gold.Total()), line("crystals", gems.gemP, gems.gemF)};
    for (const auto& piece : pieces)
        all.insert(line("piece", piece.eAid, piece.iID, piece.eLV, piece.syLV, piece.coLV, piece.coExp));
    for (const auto& rune : runes) all.insert(line("rune", rune.srAid, rune.iID));
    for (const auto& item : items)
        if (item.num != 0) all.insert(line("item", item.iID, item.num));
    return all;
}

}  // namespace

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

testing::AssertionResult PlayTest::KnowsWhatHeOwns() {
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Container::Gold gold;
    Container::Gem gems;
    engine::List<Container::Equipment> pieces;
    engine::List<Container::SkillRune> runes;
    engine::List<Container::Item> items;
    account->GetGold(gold);
    account->GetGem(gems);
    account->GetEquipments(pieces);
    account->GetSkillRunes(runes);
    account->GetItems(items);
    const auto known = Belongings(gold, gems, pieces, runes, items);
    std::set<std::string> owned;
    local.Game().Change([&](localworld::Accounts& accounts, auto&) {
        const auto& player = *accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID());
        owned = Belongings(player.golds, player.gems, player.equipments, player.srunes, player.items);
    });
    auto result = known == owned ? testing::AssertionSuccess() : testing::AssertionFailure();
    for (const std::string& thing : known)
        if (!owned.contains(thing)) result << "only here: " << thing << "\n";
    for (const std::string& thing : owned)
        if (!known.contains(thing)) result << "only on the server: " << thing << "\n";
    return result;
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
