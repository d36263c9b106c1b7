#include "localworld/content/ContentServer.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "app/AssetBundleVirtualStorage.h"
#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "engine/Dressing.h"
#include "engine/Http.h"
#include "engine/Look.h"
#include "engine/Media.h"
#include "engine/Score.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/ConstConfig.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/MasterSet.h"
#include "tests/support/EmptyFolder.h"
#include "tests/support/WorldTest.h"
#include "webapi/VersionRecords.h"

using namespace AssetBundles;

namespace {

constexpr std::string_view bootKey = "0123456789abcdefghijABCDEFGHIJ01";

class ContentServerTest : public WorldTest {
protected:
    ~ContentServerTest() override {
        world.Reset();
        std::filesystem::remove_all(root);
    }
    /// As the client does it at its start: the list, the manifest, then all the rest.
    void DownloadEverything() {
        auto& storage = *AssetBundleManager::Initialize(root, server.BundleUrl(), 131072, true, false);
        AssetBundleFileInfos list;
        for (const auto& file : server.Versions())
            list.emplace_back(
                file.name.Get(),
                AssetBundleFileInfo{AssetBundleFileInfo::State::StoreLocalStorage, file.group, file.num, file.hash,
                                    file.size, "", file.cipherMode, file.cipherSalt, "", file.compression});
        int unneeded = 0;
        storage.RefreshFromAssetBundleFileInfos(list, unneeded);
        const auto download = storage.SyncDownload(30);
        ASSERT_TRUE(
            world.StepUntil([&] { return !download || download->IsDone() || !download->Error().empty(); }, 3000));
        EXPECT_EQ(download ? download->Error() : "", "");
        ASSERT_TRUE(AssetBundleManager::LoadManifest());
        EXPECT_TRUE(storage.IsAllAssetBundleStoreToLocalStorage());
    }

    const std::string root = EmptyFolder("content");
    localworld::ContentServer server{std::string(bootKey)};
};

TEST_F(ContentServerTest, TheBootFileIsOnlyForThoseWithTheKey) {
    server.SetAddresses({.api = "http://127.0.0.1:1/api", .billing = "b", .relayHost = "127.0.0.1", .relayPort = 4531});
    server.ChangeBoot(R"({"ForceUpdateInfo": {"NeedVersion": "2.0.0"}})");
    engine::HttpRequest request("GET", server.BootUrl() + "/WXPELDO/production/boot/ConstConfig100.bin?date=1");
    request.Send();
    ASSERT_TRUE(world.StepUntil([&] { return request.IsDone(); }));
    engine::Bytes file;
    ASSERT_TRUE(engine::FromBase64(request.Text(), file));
    const auto bytes = std::span(file);
    const auto plain = engine::DecryptAes(bytes.subspan(20), engine::AsBytes(bootKey), bytes.subspan(4, 16));
    ASSERT_TRUE(plain);
    Quon::ConstConfig config(engine::AsText(*plain));
    config.Apply(config.DefaultServerName());
    EXPECT_EQ(config.Current().ApiServerURI, "http://127.0.0.1:1/api");
    EXPECT_EQ(config.Current().AssetBundleURI, server.BundleUrl());
    EXPECT_EQ(config.Current().RelayMasterPort, 4531);
    EXPECT_EQ(config.Current().ForceUpdateInfo->NeedVersion, "2.0.0");
    EXPECT_FALSE(config.Current().ForceUpdateInfo->TitleText.empty());
}

TEST_F(ContentServerTest, HoldsWhatTheGameAsksFor) {
    DownloadEverything();
    const std::vector<AssetContainerNode> asked{
        {"master", Quon::MasterSet::MakeAssetName("EquipList"), engine::IsA<engine::BytesAsset>},
        {"icon", "ItemIconAtlas"},
        {"icon", "TipsCollection"},
        {"banner", "BannerCollection"},
        {"banner", "LoginImageCollection"},
        {"jobimage", "JobImageAtlas"},
        {"avataricon", "HairIconAtlas"},
        {"npc", "Chr_Npc_0070", engine::IsA<engine::Template>},
        {"bar", "Chr_obj_0120", engine::IsA<engine::Template>},
        {"character", "Assets/AssetBundle/Character/PlayerRootPrefab.prefab", engine::IsA<engine::Template>},
        {"game", "Assets/AssetBundle/Game/Camera/DemoCamera.prefab", engine::IsA<engine::Template>},
        {"mapobjects", "Assets/AssetBundle/mapobjects/Chr_obj_0031.prefab", engine::IsA<engine::Template>},
        {"enemies", "Assets/AssetBundle/enemy/models/enemy_100010001.prefab", engine::IsA<engine::Template>},
        {"minimap", "minimap_1", engine::IsA<engine::Sprite>},
        {"sound", "Assets/AssetBundle/sound/3100020.wav", engine::IsA<engine::SoundClip>},
        {"effect", "Assets/AssetBundle/effect/effect_1", engine::IsA<engine::Template>}};
    const auto load = AssetBundleManager::LoadAssetContainerAsync(asked);
    ASSERT_TRUE(world.StepUntil([&] { return load->IsDone(); }));
    for (const auto& node : asked)
        EXPECT_NE(load->GetAsset<engine::Asset>(node.AssetBundleName, node.AssetName), nullptr) << node.ConcatKey();
    for (const char* bundle : {"timeline", "avatar00", "playermotion", "equipmenteffects", "buildings", "summon",
                               "scenes5010100", "scenes5010700", "scenes5000101", "scenes5000100"})
        EXPECT_TRUE(AssetBundleManager::IsCached(bundle)) << bundle;
    const auto scene = AssetBundleManager::LoadLevelAsync("scenes5010600", "Env_inf_5010600", true);
    ASSERT_TRUE(world.StepUntil([&] { return scene->IsDone(); }));
    EXPECT_TRUE(world.IsLoaded("Env_inf_5010600"));
}

TEST_F(ContentServerTest, WhatIsSeenArrivesWithItsLook) {
    DownloadEverything();
    const std::vector<AssetContainerNode> things{
        {"npc", "Chr_Npc_0070"},
        {"mapobjects", "Assets/AssetBundle/mapobjects/Chr_obj_0031.prefab"},
        {"enemies", "Assets/AssetBundle/enemy/models/enemy_100010001.prefab"},
        {"effect", "Assets/AssetBundle/effect/effect_1"}};
    const auto load = AssetBundleManager::LoadAssetContainerAsync(things);
    ASSERT_TRUE(world.StepUntil([&] { return load->IsDone(); }));
    for (const auto& [bundle, name, isWanted] : things)
        EXPECT_FALSE(engine::LookOf(*load->GetAsset<engine::Template>(bundle, name)->Root()).IsEmpty()) << name;
    for (const std::string place : {"inf_5010100", "ouf_5010900", "ouf_5000101", "ouf_5000201", "ouf_5100100"}) {
        const auto scene = AssetBundleManager::LoadLevelAsync("scenes" + place.substr(4), "Env_" + place, false);
        ASSERT_TRUE(world.StepUntil([&] { return scene->IsDone(); }));
        EXPECT_EQ(engine::LookOf(*world.ActiveScene().Roots().at(0)).TextOf("kind"), "scene") << place;
    }
}

/// One that is missing in localworld/data/content/bundles_sounds.json or bundles_music.json is silent.
TEST_F(ContentServerTest, EverySoundHasNotesOfItsOwn) {
    DownloadEverything();
    const auto rowsOf = [](const std::string& sheet) {
        const auto file = engine::ReadFile(localworld::SheetFolder() + "/" + sheet + ".json");
        return nlohmann::json::parse(engine::AsText(*file), nullptr, true, true);
    };
    const auto check = [](const std::string& name, const std::shared_ptr<engine::SoundClip>& clip, bool loops) {
        ASSERT_TRUE(clip && clip->HasNotes()) << name;
        EXPECT_GT(clip->Notes().notes.size(), 0u) << name;
        EXPECT_EQ(clip->Notes().again >= 0, loops) << name;
    };
    std::vector<AssetContainerNode> asked;
    std::vector<bool> loops;
    for (const char* sheet : {"SoundRequestMain", "SoundRequestBgm"})
        for (const auto& row : rowsOf(sheet)) {
            std::string name = "Assets/AssetBundle/sound/" + row["Resource"].get<std::string>();
            if (row.contains("IsLeadInLoop")) name.replace(name.find('.'), name.npos, ".asset");
            asked.push_back({row["Bundle"], name, engine::IsA<engine::SoundClip>});
            loops.push_back(row.contains("IsLoop"));
        }
    const auto load = AssetBundleManager::LoadAssetContainerAsync(asked);
    ASSERT_TRUE(world.StepUntil([&] { return load->IsDone(); }));
    for (std::size_t i = 0; i < asked.size(); ++i)
        check(asked[i].AssetName, load->GetAsset<engine::SoundClip>(asked[i].AssetBundleName, asked[i].AssetName),
              loops[i]);
    for (const auto& row : rowsOf("BuildinSoundRequest"))
        check(row["Resource"], engine::Resources::Load<engine::SoundClip>(row["Resource"].get<std::string>()),
              row.contains("IsLoop"));
}

TEST_F(ContentServerTest, APublishedFileRaisesItsGroup) {
    DownloadEverything();
    server.Server().TakeRequests();
    server.Publish("story.mp4", "Extra", localworld::Bytes(100, 1));
    server.Publish("bar", "Standard", engine::BundleWriter().Finish());
    DownloadEverything();
    EXPECT_EQ(server.GroupVersions(), (std::map<std::string, int>{{"Extra", 2}, {"Master", 1}, {"Standard", 2}}));
    EXPECT_EQ(server.Server().TakeRequests(),
              (std::vector<std::string>{"/bundles/Standard2/Android/bar", "/bundles/Extra2/Android/story.mp4"}));
}

}  // namespace
