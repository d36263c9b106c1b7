#include <filesystem>
#include <fstream>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"
#include "app/Config.h"
#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "engine/KeptFile.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/content/ContentServer.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/GameServer.h"
#include "masterdata/MasterSet.h"
#include "masterdata/SoundRows.h"
#include "tests/support/BattleTest.h"
#include "tests/support/TownTest.h"
#include "webapi/WebApiError.h"

namespace {

using AssetBundles::AssetBundleManager;

TEST_F(TownTest, WhateverWentBadOnTheDiskIsFetchedAgainAndThePlayerArrives) {
    ASSERT_TRUE(ToTown());
    std::vector<std::string> names = AssetBundleManager::GetAllAssetBundleNames(), paths;
    const std::size_t bundles = names.size();
    names.push_back(AssetBundleManager::ManifestName());
    for (const std::string& name : names)
        if (AssetBundleManager::IsCached(name))
            paths.push_back(AssetBundleManager::VirtualStorage()->GetFileDetail(name)->FullPath());
    ASSERT_GT(paths.size(), 20u);
    const auto flip = [](std::vector<std::uint8_t>& bytes, double place) {
        bytes[static_cast<std::size_t>(place * static_cast<double>(bytes.size()))] ^= 0x5A;
    };
    const std::function<void(std::vector<std::uint8_t>&)> damages[] = {
        [&](auto& bytes) { flip(bytes, 0); }, [&](auto& bytes) { flip(bytes, 0.9); },
        [](auto& bytes) { std::ranges::fill(bytes, 0); }};  // as a power cut leaves files
    for (const auto& damage : damages) {
        SCOPED_TRACE(&damage - damages);
        End();
        for (const std::string& path : paths) {
            auto bytes = *engine::ReadFile(path);
            damage(bytes);
            ASSERT_TRUE(engine::WriteFileWhole(path, bytes));
        }
        // Several at once are asked for while the connection is bad.
        for (const char* name : {"/icon", "/sound", "/effect"}) local.Content().Server().BreakOnce(name, 10);
        Start();
        ASSERT_TRUE(PlayUntil([&] { return engine::Driver::Press("Retry"), IsAt("Home"); }));
        ASSERT_TRUE(ToTown());
        EXPECT_EQ(AssetBundleManager::GetAllAssetBundleNames().size(), bundles);
        EXPECT_TRUE(CloseNotices());
        EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
    }
}

/// Phones clear the folder when they run full, and when their owner asks for it, while the game waits behind.
TEST_F(TownTest, WhatTheDeviceHasClearedMeanwhileIsFetchedAgain) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    std::filesystem::remove_all(AssetBundleManager::VirtualStorage()->RootDir());
    Ostravins::WebApi::WebApiError::JumpToTitle();
    ASSERT_TRUE(PlayTo("Title"));
    EXPECT_TRUE(PlayUntil([this] { return engine::Driver::Press("Retry"), IsAt("Home"); }));
    EXPECT_TRUE(ToTown());
}

class ClearedFilesTest : public BattleTest {};

TEST_F(ClearedFilesTest, AQuestBeginsAllTheSame) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    StepSeconds(3);
    std::filesystem::remove_all(AssetBundleManager::VirtualStorage()->RootDir());
    EXPECT_TRUE(PlayToBattle());
}

/// The content server has each group in its present version only.
TEST_F(TownTest, NewContentLocksNobodyOutWheneverItComes) {
    auto& server = local.Content().Server();
    const auto retryTo = [this](const char* scene) {
        return PlayUntil([=, this] { return engine::Driver::Press("Retry"), IsAt(scene); }, 30);
    };
    Start();
    local.Game().TakeCalls();
    ASSERT_TRUE(
        PlayUntil([this] { return std::ranges::count(local.Game().TakeCalls(), "version/getcurrentall") != 0; }));
    local.Content().Publish("news", "Master", {1});
    ASSERT_TRUE(retryTo("Downloading")) << "as the title reads the list";
    server.TakeRequests();
    ASSERT_TRUE(PlayUntil([&] { return !server.TakeRequests().empty(); }));
    local.Content().Publish("news", "Standard", {1});
    ASSERT_TRUE(retryTo("Home")) << "during the download";

    // While a file is mended for which the town waits, and which is another one now.
    const std::string path = AssetBundleManager::VirtualStorage()->GetFileDetail("sound")->FullPath();
    const auto good = *engine::ReadFile(path);
    End();
    auto bad = good;
    bad[bad.size() * 9 / 10] ^= 0x5A;
    ASSERT_TRUE(engine::WriteFileWhole(path, bad));
    server.BreakOnce("/sound", 10);
    Start();
    ASSERT_TRUE(PlayUntil([] { return engine::Driver::Shows("Retry"); }));
    auto other = good;
    other.push_back(0);
    local.Content().Publish("sound", "Standard", other);
    ASSERT_TRUE(retryTo("Title"));
    ASSERT_TRUE(retryTo("Home")) << "in the town";
    EXPECT_TRUE(ToTown());
}

/// Whatever the device has lost, the publisher's account or the player's own code finds him.
TEST_F(TownTest, WhoLostHisKeysComesBackToHisPlayer) {
    ASSERT_TRUE(ToTown());
    const auto viewer = [] { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); };
    const std::int64_t own = viewer();
    const auto remove = [this](std::initializer_list<const char*> files) {
        for (const char* file : files) std::filesystem::remove(folder + "/player/persistent/" + file);
    };
    const std::function<void()> losses[] = {
        [&] {
            remove({"secrets.key", "secrets.copy.key"});
        },
        [&] {
            remove({"secrets.json", "secrets.copy.json", "settings.json", "settings.copy.json"});
        },
        [&] {  // his sign-in at the publisher has run out
            const engine::KeptFile file(folder + "/player/publisher.json");
            std::string text;
            ASSERT_TRUE(file.Read([&](auto bytes) { return text = engine::AsText(bytes), true; }));
            const std::string key = "\"expires\": ";
            text.replace(text.find(key) + key.size(), 10, "1600000000");
            ASSERT_TRUE(file.Write(text));
        }};
    for (const auto& lose : losses) {
        End();
        lose();
        ASSERT_TRUE(ToTown()) << &lose - losses;
        EXPECT_EQ(viewer(), own) << &lose - losses;
    }
}

/// The game server may lack him for one start only.
TEST_F(TownTest, NobodyBecomesANewPlayerWithoutAWord) {
    ASSERT_TRUE(ToTown());
    const auto viewer = [] { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); };
    const std::int64_t own = viewer();
    engine::MaybeText code = "", publisher = "";
    const auto exchange = [&] {
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            std::swap(accounts.ById(own)->pcode, code);
            std::swap(accounts.ById(own)->publisherID, publisher);
        });
    };
    exchange();
    Start();
    ASSERT_TRUE(PlayUntil([] { return engine::Driver::Shows("Your player can't be found at the moment."); }));
    StepSeconds(0.5);
    ASSERT_TRUE(engine::Driver::Press("No"));
    StepSeconds(1);
    exchange();
    ASSERT_TRUE(ToTown());
    EXPECT_EQ(viewer(), own);

    End();
    for (const char* file :
         {"persistent/secrets.json", "persistent/secrets.copy.json", "publisher.json", "publisher.copy.json"})
        std::filesystem::remove(folder + "/player/" + file);
    Start();
    EXPECT_TRUE(PlayUntil([] { return engine::Driver::Shows("Your player can't be found at the moment."); }))
        << "all that led to him is lost";
}

/// One word of the data must not keep all players out.
TEST_F(TownTest, ASoundOrEffectWithoutItsBundleIsMissedByNobody) {
    engine::BundleWriter master;
    const auto replace = [](auto& bytes, const Quon::BinarySheet::RowTable& row, const std::string& sheet,
                            const char* first) {
        const std::string rows(engine::AsText(*engine::ReadFile(localworld::SheetFolder() + "/" + sheet + ".json")));
        bytes = localworld::MakeSheet(row, sheet, engine::ReplaceAll(rows, "[", first));
    };
    for (auto& [name, bytes] : localworld::MakeMasterSheets()) {
        if (name == Quon::MasterSet::MakeAssetName("SoundRequestMain"))
            replace(bytes, Ostravins::Master::SoundRequest::Table(), "SoundRequestMain",
                    R"([{"ReqNo": 3, "Bundle": "nowhere", "Resource": "3.wav", "Tag": "Common", "Command": "PLAY"},)");
        if (name == Quon::MasterSet::MakeAssetName("EffectRequestMain"))
            replace(bytes, Ostravins::Master::EffectRequest::Table(), "EffectRequestMain",
                    R"([{"ReqNo": 3, "Bundle": "nowhere", "Resource": "3", "Tag": "Home"},)");
        master.Add(name, engine::AssetKind::Bytes, bytes);
    }
    local.Content().Publish("master", "Master", master.Finish());
    EXPECT_TRUE(ToTown());
}

}  // namespace
