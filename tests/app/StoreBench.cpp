/*
 * Backs a store with a server that answers out of memory, so that tests can download bundles.
 * Serve builds a content file and enters it three times: in bodies for the server, in list for the
 * store and in files for the checks of a test. Start has to run before DownloadAll, which fetches
 * the store from the manager, hands it list, selects each name and steps the world until the
 * download ends or fails.
 */
#include "tests/app/StoreBench.h"

#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "engine/Assets.h"
#include "engine/Storage.h"
#include "tests/support/EmptyFolder.h"

using namespace AssetBundles;

Bytes MakeSampleBundle(std::string_view text) {
    engine::BundleWriter writer;
    writer.Add("text", engine::AssetKind::Bytes, text);
    return writer.Finish();
}

Bytes ReadWhole(const std::string& path) { return engine::ReadFile(path).value_or(Bytes()); }

// server is the last member, so mutex and bodies, which its callback uses, are built before it and
// destroyed after it.
StoreTest::StoreTest(bool hasVersion)
    : hasVersion(hasVersion), root(EmptyFolder("store")), server([this](const std::string& path) {
          const std::lock_guard lock(mutex);
          const auto found = bodies.find(path);
          return found == bodies.end() ? nullptr : found->second;
      }) {
    std::filesystem::remove_all(root);
}

StoreTest::~StoreTest() {
    world.Reset();
    std::filesystem::remove_all(root);
}

AssetBundleVirtualStorage& StoreTest::Start() {
    return *AssetBundleManager::Initialize(root, server.Url(), 131072, hasVersion, false);
}

void StoreTest::Put(const std::string& path, Bytes body) {
    const std::lock_guard lock(mutex);
    // A new pointer replaces the old one, so a body already handed to the server stays whole.
    bodies[path] = std::make_shared<Bytes>(std::move(body));
}

void StoreTest::Serve(const std::string& name, const Bytes& content, int form, const std::string& group, int version) {
    // Bit 0 compresses and bit 1 enciphers: 2 is enciphered only, 3 is both.
    const localworld::ContentFile file(
        name, group, content, {.isEnciphered = (form & 2) != 0, .isCompressed = (form & 1) != 0});
    const AssetBundleFileInfo info{
        .StateValue = AssetBundleFileInfo::State::RegisterOnly,
        .Directory = group,
        .DirectoryVersion = version,
        .Hash = file.hash,
        .Size = static_cast<std::uint32_t>(file.stored.size()),
        .CipherMode = file.form.isEnciphered,
        .CipherSalt = file.cipherSalt,
        .Compression = file.form.isCompressed};
    // Without a version the group is missing from the path too, so one name in two groups would
    // share a body.
    Put((hasVersion ? "/" + info.DirectoryWithVersion() : "") + "/" + Utility::GetPlatformWithDetailName() + "/" + name,
        *file.Sent());
    // A name served again replaces its entry, so Serve adds no duplicate.
    const auto listed = std::ranges::find(list, name, &AssetBundleFileInfos::value_type::first);
    if (listed == list.end()) list.emplace_back(name, info);
    else listed->second = info;
    files[name] = {info, file.stored, *file.Sent()};
}

void StoreTest::ServeManifest(const std::vector<ManifestEntry>& entries) {
    Serve(AssetBundleManager::ManifestName(), localworld::MakeManifest(entries), 1);
}

void StoreTest::DownloadAll() {
    AssetBundleVirtualStorage& storage = *AssetBundleManager::VirtualStorage();
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    std::vector<std::string> names;
    for (const auto& [name, info] : list) names.push_back(name);
    EXPECT_TRUE(storage.SelectAssetBundleStoreToLocalStorageDirect(names));
    if (const auto download = storage.SyncDownload(30)) {
        ASSERT_TRUE(world.StepUntil([&] { return download->IsDone() || !download->Error().empty(); }));
        ASSERT_EQ(download->Error(), "");
    }
    // Loading has to succeed exactly when the store knows a manifest.
    EXPECT_EQ(AssetBundleManager::LoadManifest(), storage.GetFileDetail(AssetBundleManager::ManifestName()) != nullptr);
}

// Throws for a name that was not served.
std::string StoreTest::PathOf(const std::string& name) const {
    return root + "/" + Utility::GetPlatformWithDetailName() + "/" + files.at(name).info.Directory + "/" +
           AssetBundleVirtualStorage::MakeFilename(name, files.at(name).info);
}

std::vector<std::string> StoreTest::FilesOnDisk() const {
    std::vector<std::string> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
        if (entry.is_regular_file()) paths.push_back(entry.path().string());
    // The iterator promises no order.
    std::ranges::sort(paths);
    return paths;
}
