/*
 * Times a bundle store in one scratch folder: how long it takes to start when the folder already
 * holds many files, and how long to fetch, decipher and unpack bundles from a server in the same
 * process. Both benchmarks take their content from MakeBundle. Each empties the folder before it
 * starts the store and again at the end, when it also resets the world, so neither finds what the
 * other left.
 */
#include <filesystem>
#include <random>

#include <benchmark/benchmark.h>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "app/AssetBundleVirtualStorage.h"
#include "engine/Assets.h"
#include "engine/Storage.h"
#include "engine/World.h"
#include "localworld/content/ContentFile.h"

using namespace AssetBundles;

namespace {

const std::string root = (std::filesystem::temp_directory_path() / "store.bench").string();

// The seed is the size, so a given size yields the same bundle on each run. Bytes take 40 values,
// which leaves a compressor something to do. All 20 entries hold the same first twentieth of the
// text: for 1 << 20 that is 52428 bytes each.
localworld::Bytes MakeBundle(std::size_t size) {
    std::mt19937 random(static_cast<unsigned>(size));
    std::string text(size, ' ');
    for (char& c : text) c = static_cast<char>(random() % 40);
    engine::BundleWriter writer;
    for (int i = 0; i < 20; ++i)
        writer.Add("Assets/AssetBundle/entry" + std::to_string(i), engine::AssetKind::Bytes,
                   std::string_view(text).substr(0, size / 20));
    return writer.Finish();
}

void ScanAtStart(benchmark::State& state) {
    std::filesystem::remove_all(root);
    const auto bundle = MakeBundle(100'000);
    // The index is glued to the end of the name, so the first file ends in "bundle0", the name
    // that IsCached asks for below.
    for (int i = 0; i < state.range(0); ++i)
        engine::WriteFileWhole(
            root + "/Android/Standard/h." + std::to_string(bundle.size()) + ".0.0.bundle" + std::to_string(i), bundle);
    for (auto _ : state) {
        AssetBundleManager::Initialize(root, "http://127.0.0.1/", 131072, true, false);
        if (!AssetBundleManager::IsCached("bundle0")) state.SkipWithError("nothing was found");
    }
    engine::World::Get().Reset();
    std::filesystem::remove_all(root);
}
BENCHMARK(ScanAtStart)->Arg(500)->Unit(benchmark::kMillisecond);

/// Compare with: curl -s URL | xz -dc --format=lzma > file, for each of them.
void DownloadAndDecode(benchmark::State& state) {
    constexpr int count = 20;
    const localworld::ContentFile file(
        "", "Standard", MakeBundle(1 << 20), {.isEnciphered = true, .isCompressed = true});
    // Whatever the first call has to prepare is done here, outside the timing.
    file.Sent();
    localworld::FileServer server([&](const std::string&) { return file.Sent(); });
    for (auto _ : state) {
        // Without this the second pass would find the bundles of the first. The removal is timed
        // along with the download.
        std::filesystem::remove_all(root);
        auto& storage = *AssetBundleManager::Initialize(root, server.Url(), 131072, true, false);
        for (int i = 0; i < count; ++i)
            storage.UpdateFileInfo(
                "bundle" + std::to_string(i),
                {.StateValue = AssetBundleFileInfo::State::StoreLocalStorage,
                 .Directory = "Standard",
                 .Hash = file.hash,
                 .Size = static_cast<std::uint32_t>(file.stored.size()),
                 .CipherMode = 1,
                 .Compression = 1});
        const auto download = storage.SyncDownload(30);
        if (!engine::World::Get().StepUntil([&] { return download->IsDone(); }))
            state.SkipWithError(download->Error().c_str());
    }
    // Counts the bytes as they are stored and sent, not as they are after unpacking.
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * count * file.stored.size()));
    engine::World::Get().Reset();
    std::filesystem::remove_all(root);
}
BENCHMARK(DownloadAndDecode)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
