#include "tests/app/StoreBench.h"

#include <httplib.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "engine/Assets.h"
#include "engine/ByteReader.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/Strings.h"

using namespace AssetBundles;

SampleFile MakeSampleFile(const Bytes& content, int kind, const std::string& group, int version) {
    SampleFile file{.stored = content};
    const bool isCompressed = kind & 1, isEnciphered = kind & 2;
    if (isEnciphered) {
        const Bytes key{0x12, 0xAB, 0x5C, 0xEF};
        for (std::size_t i = 0; i < file.stored.size(); ++i) file.stored[i] ^= key[i % key.size()];
        file.info.CipherSalt = engine::ToHex(key);
    }
    file.sent = isCompressed ? *engine::EncodeLzma(file.stored) : file.stored;
    file.info.StateValue = AssetBundleFileInfo::State::RegisterOnly;
    file.info.Directory = group;
    file.info.DirectoryVersion = version;
    file.info.Hash = engine::ToHex(engine::Md5(file.stored));
    file.info.Size = static_cast<std::uint32_t>(file.stored.size());
    file.info.CipherMode = isEnciphered;
    file.info.Compression = isCompressed;
    return file;
}

Bytes MakeSampleBundle(std::string_view text) {
    engine::BundleWriter writer;
    writer.Add("text", engine::AssetKind::Bytes, text);
    return writer.Finish();
}

Bytes MakeSampleManifest(const std::vector<SampleManifestEntry>& entries) {
    engine::ByteWriter head, pool;
    const auto text = [&](std::string_view value) {
        const auto offset = static_cast<std::uint32_t>(pool.bytes.size());
        pool.WriteBytes(engine::AsBytes(value));
        pool.Write<std::uint8_t>(0);
        return offset;
    };
    constexpr std::uint32_t sheetStart = 16;
    head.bytes.resize(32);
    for (const auto& entry : entries) {
        head.Write(0u);
        head.Write(text(entry.name));
        head.Write(text(entry.hash));
        head.Write(static_cast<std::uint32_t>(entry.dependencies.size()));
        for (const auto& dependency : entry.dependencies) head.Write(text(dependency));
    }
    const std::uint32_t numbers[] = {sheetStart, static_cast<std::uint32_t>(entries.size()), static_cast<std::uint32_t>(head.bytes.size()) - sheetStart};
    std::memcpy(head.bytes.data() + 16, numbers, sizeof(numbers));
    head.WriteBytes(pool.bytes);
    return head.bytes;
}

Bytes ReadWhole(const std::string& path) { return engine::ReadFile(path).value_or(Bytes()); }

// --- the server

SampleServer::SampleServer() : server(std::make_unique<httplib::Server>()) {
    server->set_keep_alive_timeout(1);
    server->Get(".*", [this](const httplib::Request& request, httplib::Response& answer) {
        const std::lock_guard lock(mutex);
        requests.push_back(request.path);
        const auto found = bodies.find(request.path);
        if (found == bodies.end()) {
            answer.status = 404;
            return;
        }
        std::size_t length = found->second.size();
        if (const auto cut = breaks.extract(request.path)) length = std::min(length, cut.mapped());
        answer.set_content_provider(found->second.size(), "application/octet-stream",
                                    [this, body = found->second, length](std::size_t offset, std::size_t, httplib::DataSink& sink) {
                                        if (offset >= length) return false;
                                        const auto wait = pause.load();
                                        if (wait.count() > 0) std::this_thread::sleep_for(wait);
                                        const std::size_t part = wait.count() > 0 ? 4096 : length;
                                        sink.write(reinterpret_cast<const char*>(body.data()) + offset, std::min(part, length - offset));
                                        return true;
                                    });
    });
    url = "http://127.0.0.1:" + std::to_string(server->bind_to_any_port("127.0.0.1")) + "/";
    thread = std::thread([this] { server->listen_after_bind(); });
    while (!server->is_running()) std::this_thread::yield();
}

SampleServer::~SampleServer() {
    server->stop();
    thread.join();
}

void SampleServer::Put(const std::string& path, Bytes body) {
    const std::lock_guard lock(mutex);
    bodies[path] = std::move(body);
}

void SampleServer::BreakOnce(const std::string& path, std::size_t after) {
    const std::lock_guard lock(mutex);
    breaks[path] = after;
}

std::vector<std::string> SampleServer::TakeRequests() {
    const std::lock_guard lock(mutex);
    return std::exchange(requests, {});
}

// --- the store

StoreTest::StoreTest(bool hasVersion)
    : hasVersion(hasVersion), root(testing::TempDir() + "store." + std::to_string(getpid())) {
    std::filesystem::remove_all(root);
}

StoreTest::~StoreTest() {
    world.Reset();
    std::filesystem::remove_all(root);
}

AssetBundleVirtualStorage& StoreTest::Start() { return *AssetBundleManager::Initialize(root, server.Url(), 131072, hasVersion, false); }

void StoreTest::Serve(const std::string& name, const Bytes& content, int kind, const std::string& group, int version) {
    SampleFile file = MakeSampleFile(content, kind, group, version);
    const std::string folder = hasVersion ? "/" + file.info.DirectoryWithVersion() : "";
    server.Put(folder + "/" + Utility::GetPlatformWithDetailName() + "/" + name, file.sent);
    const auto listed = std::ranges::find(list, name, &AssetBundleFileInfos::value_type::first);
    if (listed == list.end()) list.emplace_back(name, file.info);
    else listed->second = file.info;
    files[name] = std::move(file);
}

void StoreTest::ServeManifest(const std::vector<SampleManifestEntry>& entries) {
    Serve(AssetBundleManager::ManifestName(), MakeSampleManifest(entries), 1, "Standard");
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
    EXPECT_EQ(AssetBundleManager::LoadManifest(), storage.GetFileDetail(AssetBundleManager::ManifestName()) != nullptr);
}

std::string StoreTest::PathOf(const std::string& name) const {
    return root + "/" + Utility::GetPlatformWithDetailName() + "/" + files.at(name).info.Directory + "/" +
           AssetBundleVirtualStorage::MakeFilename(name, files.at(name).info);
}

std::vector<std::string> StoreTest::FilesOnDisk() const {
    std::vector<std::string> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
        if (entry.is_regular_file()) paths.push_back(entry.path().string());
    std::ranges::sort(paths);
    return paths;
}
