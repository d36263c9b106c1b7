/*
 * Checks the store of bundles on the disk, from file names and manifests up to scanning,
 * downloading and clearing. The first tests work on single records; those on StoreTest use a
 * server and a folder that outlives a second Start, which stands for the next run of the program.
 * Serve puts a file on the server and into the list, RefreshFromAssetBundleFileInfos brings the
 * list into the records, a selection marks what is wanted, and SyncDownload gives an operation
 * that the stepped world carries out, or null when nothing is left to take. DownloadAll goes this
 * way in one call.
 */
#include <algorithm>
#include <filesystem>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "app/SceneDownloading.h"
#include "engine/Assets.h"
#include "engine/BundleManifest.h"
#include "engine/Device.h"
#include "engine/Storage.h"
#include "tests/app/StoreBench.h"

using namespace AssetBundles;
using State = AssetBundleFileInfo::State;

namespace {

// --- names

TEST(AssetBundleNames, CarryTheirRecord) {
    // A file name holds hash, size, cipher mode, compression and then the bundle's name, which may
    // itself hold dots; so the first four dots divide and the rest is the name.
    AssetBundleFileInfo info{.Hash = "ab12", .Size = 1234, .CipherMode = 1, .Compression = 1};
    EXPECT_EQ(AssetBundleVirtualStorage::MakeFilename("chara.hd", info), "ab12.1234.1.1.chara.hd");
    info.Hash = "";
    const std::string file = AssetBundleVirtualStorage::MakeFilename("chara.hd", info);
    EXPECT_EQ(file, "00000000000000000000000000000000.1234.1.1.chara.hd");

    AssetBundleFileInfo read;
    EXPECT_EQ(AssetBundleVirtualStorage::CreateFileInfo("/store/Extra/" + file, "", "", "", read), "chara.hd");
    EXPECT_EQ(read.StateValue, State::StoreLocalStorage);
    EXPECT_EQ(read.Directory, "Extra");
    EXPECT_EQ(read.Hash, AssetBundleVirtualStorage::nullHash);
    EXPECT_EQ(read.Size, 1234u);
    // Among the refused are paths without a folder, with a field too few, with a sign or letter in
    // a number, without a size or a name, and with a size of 4294967296, which is one more than 32
    // bits hold.
    for (const char* path : {"h.12.0.0.x", "/h.12.0.0.x", "/a/h.12.0.x", "/a/h.-1.0.0.x", "/a/h.+1.0.0.x",
                             "/a/h.1.0x.0.x", "/a/h..0.0.x", "/a/h.4294967296.0.0.x", "/a/h.1.0.0.", "/a/"})
        EXPECT_EQ(AssetBundleVirtualStorage::CreateFileInfo(path, "", "", "", read), "") << path;
}

TEST(AssetBundleNames, TheSameFileIsMergedAndStaysSelected) {
    AssetBundleFileInfo own{State::StoreLocalStorage, "Master", 1, "AB", 5, "", 1, "12", "", 0};
    const AssetBundleFileInfo newer{State::RegisterOnly, "Extra", 2, "ab", 5, "d", 1, "34", "", 1};
    // Hashes are compared without regard to case, and the size has to agree as well.
    EXPECT_TRUE(own.IsSameFile(newer));
    EXPECT_FALSE(own.IsSameFile({.Hash = "AB", .Size = 6}));
    // Directory, version and salt come from the newer record, while the own hash keeps its
    // spelling. StoreLocalStorage is not lowered to RegisterOnly, or a new list would make the
    // store forget what it has.
    own.MergeFrom(newer);
    EXPECT_EQ(own.StateValue, State::StoreLocalStorage);
    EXPECT_EQ(own.DirectoryWithVersion() + own.Hash + own.CipherSalt, "Extra2AB34");
    own.StateValue = State::None;
    own.MergeFrom(newer);
    EXPECT_EQ(own.StateValue, State::RegisterOnly);
    EXPECT_EQ(AssetBundleFileInfo::StringToByte("0aFF"), (Bytes{0x0A, 0xFF}));
    // A bad digit or an odd count gives nothing at all, not the bytes read so far.
    for (const char* bad : {"", "0", "0g", "012"}) EXPECT_TRUE(AssetBundleFileInfo::StringToByte(bad).empty()) << bad;
}

// --- the manifest

TEST(AssetBundleManifest, TellsNamesVariantsAndDependencies) {
    const AssetBundleSingleManifest manifest(localworld::MakeManifest(
        {{"chara.hd", {"tex", "a:b"}, "000102030405060708090a0b0c0d0e0f"},
         {"sound:bin", {"tex"}},
         {".hidden"},
         {"tex"}}));
    // Bundle names are told with a dot for the colon, dependencies as they were written: a:b keeps
    // its colon. A leading dot makes no variant, as nothing stands before it.
    EXPECT_EQ(manifest.GetAllAssetBundles(), (std::vector<std::string>{"chara.hd", "sound.bin", ".hidden", "tex"}));
    EXPECT_EQ(manifest.GetAllAssetBundlesWithVariant(), std::vector<std::string>{"chara.hd"});
    const auto needed = manifest.GetAllDependencies("chara.hd");
    EXPECT_EQ(std::vector(needed.begin(), needed.end()), (std::vector<std::string_view>{"tex", "a:b"}));
    EXPECT_TRUE(manifest.GetAllDependencies("tex").empty());
    EXPECT_TRUE(manifest.GetAllDependencies("unknown").empty());
    // The last byte is 0x0f, so the hash is read in the order written. A bundle without a hash
    // gives an empty one, while an unknown bundle throws.
    EXPECT_EQ(manifest.GetAssetBundleHash("chara.hd")[15], 15);
    EXPECT_EQ(manifest.GetAssetBundleHash("tex"), IAssetBundleManifest::Hash128{});
    EXPECT_THROW(manifest.GetAssetBundleHash("unknown"), std::out_of_range);
    EXPECT_TRUE(AssetBundleSingleManifest(localworld::MakeManifest({})).GetAllAssetBundles().empty());
}

TEST(AssetBundleManifest, MayBeAnAssetOfTheEngine) {
    // The wrapper must give the same answers from the engine's asset as AssetBundleSingleManifest
    // does from bytes, so that callers need not know which one they have.
    const AssetBundleManifestWrapper manifest(std::make_shared<engine::BundleManifest>(
        "manifest", R"({"chara.hd": {"hash": "000102030405060708090a0b0c0d0e0f", "needs": ["tex"]}, "tex": {}})"));
    EXPECT_EQ(manifest.GetAllAssetBundles(), (std::vector<std::string>{"chara.hd", "tex"}));
    EXPECT_EQ(manifest.GetAllAssetBundlesWithVariant(), std::vector<std::string>{"chara.hd"});
    ASSERT_EQ(manifest.GetAllDependencies("chara.hd").size(), 1u);
    EXPECT_EQ(manifest.GetAllDependencies("chara.hd")[0], "tex");
    EXPECT_TRUE(manifest.GetAllDependencies("unknown").empty());
    EXPECT_EQ(manifest.GetAssetBundleHash("chara.hd")[15], 15);
    EXPECT_EQ(manifest.GetAssetBundleHash("tex"), IAssetBundleManifest::Hash128{});
    EXPECT_THROW(manifest.GetAssetBundleHash("unknown"), std::out_of_range);
}

TEST(AssetBundleManifest, IsRefusedWhenItIsDamagedAnywhere) {
    const Bytes whole = localworld::MakeManifest({{"a", {"b", "c"}, "ff"}, {"b", {"c"}}, {"c"}});
    for (std::size_t length = 0; length + 1 < whole.size();
         ++length) {  // the last byte ends a hash, which may be missing
        const Bytes cut(whole.begin(), whole.begin() + static_cast<std::ptrdiff_t>(length));
        EXPECT_THROW(AssetBundleSingleManifest{cut}, std::runtime_error) << length;
    }
    // A bent byte may still yield a readable manifest, and that is accepted; an exception of
    // another type would fail the test.
    for (std::size_t at = 16; at < 80; ++at) {  // whatever it gives, it reads nothing beyond the bytes
        Bytes bent = whole;
        bent[at] = 0xFF;
        try {
            AssetBundleSingleManifest{bent};
        } catch (const std::runtime_error&) {}
    }
    // Two bundles of one name are refused, since a lookup by name could not tell them apart.
    EXPECT_THROW(AssetBundleSingleManifest(localworld::MakeManifest({{"a"}, {"a"}})), std::runtime_error);
}

// --- records and files

TEST_F(StoreTest, DownloadsWhatIsSelectedAndKnowsItAtTheNextStart) {
    EXPECT_FALSE(Start().IsAllAssetBundleStoreToLocalStorage());
    const Bytes text = Bytes(5000, 'x');
    for (int kind = 0; kind < 4; ++kind)
        Serve("file" + std::to_string(kind), text, kind, kind % 2 ? "Extra" : "Standard", 3);
    ServeManifest({{"file0"}, {"file1"}, {"file2"}, {"file3"}});
    auto& storage = *AssetBundleManager::VirtualStorage();
    // The number is what has yet to be fetched: the four files and the manifest.
    EXPECT_EQ(storage.RefreshFromAssetBundleFileInfos(list, unneeded), 5);
    EXPECT_EQ(storage.SyncDownload(30), nullptr) << "nothing is selected";
    DownloadAll();
    EXPECT_EQ(server.TakeRequests().front(), "/Standard3/Android/file0");
    for (const auto& [name, file] : files) EXPECT_EQ(ReadWhole(PathOf(name)), file.stored) << name;
    EXPECT_EQ(FilesOnDisk().size(), files.size()) << "nothing temporary is left";

    auto& next = Start();
    // The scan in Start has read the records from the file names, so the list adds nothing to
    // fetch and the server is not asked.
    EXPECT_EQ(next.RefreshFromAssetBundleFileInfos(list, unneeded), 0);
    EXPECT_EQ(unneeded, 0);
    EXPECT_TRUE(AssetBundleManager::LoadManifest());
    EXPECT_TRUE(next.IsAllAssetBundleStoreToLocalStorage());
    EXPECT_EQ(next.SyncDownload(30), nullptr);
    EXPECT_TRUE(AssetBundleManager::IsCached("file3"));
    EXPECT_EQ(AssetBundleManager::GetNakeidFileFullPath("file3", ""), PathOf("file3"));
    EXPECT_TRUE(server.TakeRequests().empty());
}

TEST_F(StoreTest, APlanTakesWhatItIsAskedForOnce) {
    Serve("a", Bytes(10));
    Serve("b", Bytes(20));
    auto& storage = Start();
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    // The unknown c makes the answer false, yet a and b are selected all the same.
    EXPECT_FALSE(storage.SelectAssetBundleStoreToLocalStorageDirect(std::vector<std::string>{"a", "b", "c"}));
    const std::vector<std::string> onlyB{"b"};
    ASSERT_EQ(storage.SyncDownload(30, onlyB)->Parts().size(), 1u);
    // The first plan was dropped right away and b is still taken, so no second plan downloads it
    // again. A plan dropped after a failure, by contrast, gives its files back.
    EXPECT_EQ(storage.SyncDownload(30, onlyB), nullptr);
    EXPECT_EQ(storage.SyncDownload(30)->Parts().front().Name, "a");
    EXPECT_EQ(storage.SyncDownload(30), nullptr);
}

TEST_F(StoreTest, TheScanJudgesEachFile) {
    const std::string folder = root + "/Android/Standard/";
    const Bytes bundle = MakeSampleBundle("text");
    Bytes damaged = bundle;
    damaged.resize(damaged.size() - 1);
    const auto put = [&](const std::string& name, const Bytes& bytes, std::size_t size) {
        ASSERT_TRUE(engine::WriteFileWhole(folder + "h." + std::to_string(size) + ".0.0." + name, bytes));
    };
    put("whole", bundle, bundle.size());
    // The name gives the shortened size, so it is the content that gives this bundle away. The
    // movie is no bundle, and there a matching size is enough.
    put("damaged", damaged, damaged.size());
    put("movie", Bytes(100, 7), 100);
    put("short", Bytes(99, 7), 100);
    ASSERT_TRUE(engine::WriteFileWhole(folder + "0123456789abcdef.part", Bytes(5)));

    auto& storage = Start();
    for (const char* name : {"whole", "movie"}) EXPECT_TRUE(AssetBundleManager::IsCached(name)) << name;
    for (const char* name : {"damaged", "short"}) EXPECT_EQ(storage.GetFileDetail(name), nullptr) << name;
    // Start has removed damaged and short. The .part file is merely marked and stays until
    // DeleteUnnessaryFiles.
    EXPECT_EQ(FilesOnDisk().size(), 3u);
    EXPECT_TRUE(storage.GetFileDetail(folder + "0123456789abcdef.part")->IsUnnessary());
    EXPECT_EQ(storage.DeleteUnnessaryFiles(), std::vector<std::string>{folder + "0123456789abcdef.part"});
    EXPECT_EQ(FilesOnDisk().size(), 2u);
}

TEST_F(StoreTest, OneUnreadableFileDoesNotHideTheOthers) {
    const std::string folder = root + "/Android/Standard/";
    for (const char* name : {"h.5.0.0.a", "h.5.0.0.z"}) ASSERT_TRUE(engine::WriteFileWhole(folder + name, Bytes(5)));
    std::filesystem::create_symlink("h.5.0.0.m", folder + "h.5.0.0.m");  // leads to itself
    // -1 tells that something could not be read, but the files beside it are recorded all the
    // same.
    EXPECT_EQ(Start().RefreshFromPhysicalStorage(unneeded), -1);
    EXPECT_TRUE(AssetBundleManager::IsCached("a") && AssetBundleManager::IsCached("z"));
    EXPECT_FALSE(AssetBundleManager::IsCached("m"));
}

// With false, addresses leave out directory and version: /Android/y instead of
// /Standard1/Android/y.
class UnversionedStoreTest : public StoreTest {
protected:
    UnversionedStoreTest() : StoreTest(false) {}
};

TEST_F(UnversionedStoreTest, ToleratesSizesAndPrefersTheLaterFile) {
    const std::string folder = root + "/Android/Standard/";
    const std::string names[] = {"x", "x2", "x3", "x4", "x5", "x6"};  // folders tell their files in any order
    for (const std::string& name : names) {
        // Both names claim 5 bytes and the later file has 3, so here it wins by its time though
        // its size differs; the versioned store drops such a file in its scan. The loser keeps a
        // record under its full path, where it can be found for deletion.
        const std::string early = folder + "b.5.0.0." + name, late = folder + "a.5.0.0." + name;
        ASSERT_TRUE(engine::WriteFileWhole(late, Bytes(3)));
        ASSERT_TRUE(engine::WriteFileWhole(early, Bytes(5)));
        // Sets the time by hand, since files written one after the other may get the same one.
        std::filesystem::last_write_time(late, std::filesystem::last_write_time(early) + std::chrono::seconds(9));
    }
    auto& storage = Start();
    for (const std::string& name : names) {
        EXPECT_EQ(storage.GetFileDetail(name)->FullPath(), folder + "a.5.0.0." + name);
        EXPECT_TRUE(storage.GetFileDetail(folder + "b.5.0.0." + name)->IsUnnessary());
    }

    Serve("y", Bytes(50), 1);
    DownloadAll();
    EXPECT_EQ(server.TakeRequests(), std::vector<std::string>{"/Android/y"});
    EXPECT_TRUE(AssetBundleManager::IsCached("y"));
}

TEST_F(StoreTest, AnUpdateTakesThePlaceOfTheOldFile) {
    Start();
    Serve("x", Bytes(10, 1));
    Serve("gone", Bytes(10));
    DownloadAll();
    // PathOf follows the current record, so the old path has to be taken before the new version is
    // served.
    const std::string old = PathOf("x");
    Serve("x", Bytes(20, 2), 0, "Standard", 2);
    list.erase(list.begin() + 1);
    DownloadAll();
    EXPECT_EQ(unneeded, 2);
    auto& storage = *AssetBundleManager::VirtualStorage();
    // gone has no successor and is listed by its name. The old x is listed by its path, because
    // its name now belongs to the new file.
    EXPECT_EQ(storage.DeleteUnnessaryFiles(), (std::vector<std::string>{"gone", old}));
    EXPECT_EQ(FilesOnDisk(), std::vector<std::string>{PathOf("x")});
    EXPECT_TRUE(AssetBundleManager::IsCached("x"));
}

TEST_F(StoreTest, AFileThatIsNeededAgainIsNeitherLoadedTwiceNorDeleted) {
    Serve("x", Bytes(10, 1));
    const Sample first = files["x"];
    Start();
    DownloadAll();
    Serve("x", Bytes(20, 2), 0, "Standard", 2);
    DownloadAll();  // both lie there: nobody cleaned up
    const Sample second = files["x"];
    // Forgets the requests so far, so that the check after the loop sees those of the loop alone.
    server.TakeRequests();
    // Whichever the scan prefers, the server's word counts.
    for (const Sample& wanted : {first, second, first}) {
        // The list now names one of the two files on the disk, and that one must be used whichever
        // is newer. The first comes round again to show that changing over did not lose it.
        list.front().second = wanted.info;
        files["x"] = wanted;
        Start();
        DownloadAll();
        EXPECT_TRUE(AssetBundleManager::IsCached("x"));
        EXPECT_EQ(ReadWhole(AssetBundleManager::GetNakeidFileFullPath("x", "")), wanted.stored);
    }
    EXPECT_TRUE(server.TakeRequests().empty());
    EXPECT_EQ(AssetBundleManager::VirtualStorage()->DeleteUnnessaryFiles().size(), 1u);
    EXPECT_EQ(FilesOnDisk(), std::vector<std::string>{PathOf("x")});
}

TEST_F(StoreTest, RefusesNamesThatLeadElsewhere) {
    auto& storage = Start();
    for (const char* name : {"../x", "a/b", "a\\b", "a\nb", ""})
        EXPECT_EQ(storage.UpdateFileInfo(name, {.Hash = "ab"}), 0) << name;
    // Names and hashes become parts of a path. A dot is refused in a hash because dots divide the
    // fields of the file name; in a bundle's name it may stand.
    for (const char* hash : {"../../x", "a.b", "\\"}) EXPECT_EQ(storage.UpdateFileInfo("x", {.Hash = hash}), 0) << hash;
    EXPECT_EQ(storage.UpdateFileInfo("scenes5010600", {.Hash = "not hexadecimal"}), 1);
}

TEST_F(StoreTest, AnUnlistedPlatformLosesNoForeignFile) {
    engine::Device::Get().platform = "Linux";
    const std::string foreign = root + "/other/h.5.0.0.program";
    ASSERT_TRUE(engine::WriteFileWhole(foreign, Bytes(3)));
    // On this platform neither cleaning nor clearing may touch a file that is not the store's, and
    // ClearCache answers false.
    Start().DeleteUnnessaryFiles();
    EXPECT_FALSE(AssetBundleManager::ClearCache(root));
    // The device is shared between tests, so its platform is put back.
    engine::Device::Get().Reset();
    EXPECT_EQ(FilesOnDisk(), std::vector<std::string>{foreign});
}

// --- downloads

TEST_F(StoreTest, ABrokenTransferWaitsForTheRetry) {
    Serve("plain", Bytes(1000, 1));
    Serve("packed", Bytes(2000, 2), 1);
    Serve("last", Bytes(3000, 3));
    auto& storage = Start();
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    storage.SelectAssetBundleStoreToLocalStorageDirect(std::vector<std::string>{"plain", "packed", "last"});
    // The second of three transfers breaks, so one file is stored, one has failed and one is not
    // begun.
    server.BreakOnce("/Standard1/Android/packed", 10);
    const auto download = storage.SyncDownload(30);
    EXPECT_EQ(download->Progress(), 0);
    ASSERT_TRUE(world.StepUntil([&] { return !download->Error().empty(); }));
    // More frames change nothing: the operation asks for no further file until it is told to
    // retry. The two requests are those for plain and packed.
    Step(5);
    auto status = download->GetDownloadStatus();
    EXPECT_EQ(status.TotalSize, 6000u);
    EXPECT_EQ(status.CurrentFileIndex, 1);
    EXPECT_EQ(status.CurrentFileSize, 2000u);
    EXPECT_FALSE(download->IsDone());
    EXPECT_EQ(server.TakeRequests().size(), 2u);
    EXPECT_EQ(FilesOnDisk(), std::vector<std::string>{PathOf("plain")});

    download->ResetErrorAndRetry();
    EXPECT_EQ(download->Error(), "");
    float progress = 0;
    ASSERT_TRUE(world.StepUntil([&] {
        if (download->IsDone()) return true;
        // Progress must not fall when the broken file starts again, and it must not reach 1 before
        // the end.
        EXPECT_LT(download->Progress(), 1);
        EXPECT_GE(download->Progress(), progress);
        progress = download->Progress();
        return false;
    }));
    // TakeRequests empties its record, so these are the requests since the retry; plain is not
    // fetched again.
    EXPECT_EQ(
        server.TakeRequests(), (std::vector<std::string>{"/Standard1/Android/packed", "/Standard1/Android/last"}));
    status = download->GetDownloadStatus();
    EXPECT_EQ(status.CurrentFileSize, 3000u);
    EXPECT_EQ(status.CurrentFileDownloadedSize, 3000u);
    EXPECT_EQ(download->Progress(), 1);
    EXPECT_EQ(FilesOnDisk().size(), 3u);
}

TEST_F(StoreTest, AForgottenFailureGivesItsFilesBack) {
    Serve("x", Bytes(1000));
    auto& storage = Start();
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    storage.SelectAssetBundleStoreToLocalStorageDirect(std::vector<std::string>{"x"});
    server.BreakOnce("/x", 10);
    auto download = storage.SyncDownload(30);
    ASSERT_TRUE(world.StepUntil([&] { return !download->Error().empty(); }));
    EXPECT_EQ(storage.SyncDownload(30), nullptr) << "it may still be retried";
    // The failed operation has to be let go before the next is asked for, because it holds x as
    // long as it may be retried.
    download = nullptr;
    download = storage.SyncDownload(30);
    ASSERT_NE(download, nullptr);
    ASSERT_TRUE(world.StepUntil([&] { return download->IsDone(); }));
    EXPECT_TRUE(AssetBundleManager::IsCached("x"));
}

TEST_F(StoreTest, WhatIsDamagedIsNeverStored) {
    Serve("packed", Bytes(2000, 2), 1);
    Serve("plain", Bytes(2000, 3));
    const auto path = [](const std::string& name) { return "/Standard1/Android/" + name; };
    Bytes bent = files["packed"].sent, cut = bent, shorter = files["plain"].sent;
    bent[bent.size() / 2] ^= 0x55;
    cut.resize(cut.size() - 8);
    shorter.pop_back();
    const struct {
        std::string name;
        Bytes body;
    } cases[] = {{"packed", bent},   {"packed", cut}, {"packed", {}}, {"packed", Bytes(100, 'x')},
                 {"plain", shorter}, {"plain", {}}};
    auto& storage = Start();
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    for (const auto& [name, body] : cases) {
        Put(path(name), body);
        const std::vector<std::string> only{name};
        storage.SelectAssetBundleStoreToLocalStorageDirect(only);
        const auto download = storage.SyncDownload(30, only);
        ASSERT_NE(download, nullptr);
        // Stops at either outcome, so that a body wrongly accepted is caught by the check for
        // IsDone below.
        ASSERT_TRUE(world.StepUntil([&] { return !download->Error().empty() || download->IsDone(); }));
        EXPECT_FALSE(download->IsDone()) << name << body.size();
        EXPECT_FALSE(AssetBundleManager::IsCached(name));
        EXPECT_FALSE(std::filesystem::exists(PathOf(name)));
        // Clears the failed operation away before the next case asks for the same name.
        storage.EndDownloads();
    }
    EXPECT_TRUE(FilesOnDisk().empty());
}

TEST_F(StoreTest, ANewListDuringADownloadKeepsTheRecordsTrue) {
    Serve("x", Bytes(1000, 1));
    Serve("y", Bytes(1000, 2));
    auto& storage = Start();
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    storage.SelectAssetBundleStoreToLocalStorageDirect(std::vector<std::string>{"x", "y"});
    const auto download = storage.SyncDownload(30);
    Step();  // x is under way
    // Taken now, as PathOf gives the new version's path once that is served.
    const std::string oldPath = PathOf("x");
    Serve("x", Bytes(500, 3), 0, "Standard", 2);
    list.pop_back();  // y is no longer listed
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    ASSERT_TRUE(world.StepUntil([&] { return download->IsDone(); }));
    // The running transfer brings the old version and stores it under its old name. That must not
    // make x count as cached, for the record already asks for version 2. y, dropped from the list,
    // is not stored at all.
    EXPECT_FALSE(AssetBundleManager::IsCached("x")) << "only the old file is there";
    EXPECT_EQ(FilesOnDisk(), std::vector<std::string>{oldPath});
    DownloadAll();
    EXPECT_TRUE(AssetBundleManager::IsCached("x"));
    storage.DeleteUnnessaryFiles();
    EXPECT_EQ(FilesOnDisk(), std::vector<std::string>{PathOf("x")});
}

TEST_F(UnversionedStoreTest, FilesOfTheApplicationAreReadThroughMemory) {
    ASSERT_TRUE(engine::WriteFileWhole(root + "/source/Android/movie", Bytes(300, 4)));
    auto& storage = *AssetBundleManager::Initialize(root, "file://" + root + "/source", 131072, false, true);
    // The record comes in as StoreLocalStorage, so the download takes it with no selection before.
    storage.UpdateFileInfo(
        "movie",
        {.StateValue = State::StoreLocalStorage, .Directory = "Extra", .Hash = "h", .Size = 300, .Compression = 1});
    const auto download = storage.SyncDownload(30);
    ASSERT_TRUE(world.StepUntil([&] { return download->IsDone(); })) << download->Error();
    EXPECT_EQ(ReadWhole(AssetBundleManager::GetNakeidFileFullPath("movie", "")), Bytes(300, 4));
}

// --- clearing

TEST_F(StoreTest, RoomIsNeededForWhatIsMissingAndForTheLargestToDecode) {
    Serve("plain", Bytes(10000));
    Serve("packed", Bytes(20000), 1);
    ServeManifest({{"plain"}, {"packed"}, {"unlisted"}});
    // Sets the size by hand, so that the required space rests on 20000 and not on what Serve put
    // there.
    for (auto& [name, info] : list)
        if (name == "packed") info.Size = 20000;
    auto& storage = Start();
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    const std::vector<std::string> manifest{AssetBundleManager::ManifestName()};
    // Fetches the manifest alone; plain and packed stay missing and count towards the space.
    storage.SelectAssetBundleStoreToLocalStorageDirect(manifest);
    const auto download = storage.SyncDownload(30, manifest);
    ASSERT_TRUE(world.StepUntil([&] { return download->IsDone(); }, 1000));
    ASSERT_TRUE(AssetBundleManager::LoadManifest());
    // Free space equal to what is required is not enough, one byte more is, and a negative amount
    // passes. 81920 is more than the 30000 bytes of both files, since whole sectors and room for
    // decoding are counted in.
    const std::pair<std::int64_t, bool> cases[] = {{81920, false}, {81921, true}, {-1, true}};
    for (const auto& [space, isEnough] : cases) {
        engine::Device::Get().freeSpace = space;
        std::int64_t free = 0, total = 0, required = 0;
        EXPECT_EQ(
            SceneDownloading::HasEnoughSpace(&storage, SceneDownloading::SectorSize, free, total, required), isEnough)
            << space;
        EXPECT_EQ(required, 81920);
    }
    engine::Device::Get().Reset();
}

TEST_F(StoreTest, ClearingMakesEverythingMissingWhateverGoesOn) {
    Serve("x", MakeSampleBundle("x"));
    Serve("y", Bytes(1000));
    ServeManifest({{"x"}, {"y"}});
    Start();
    DownloadAll();
    auto& storage = *AssetBundleManager::VirtualStorage();
    // A load that cannot end and a transfer under way are both there when the store is cleared.
    // Neither may hold the clearing back or leave a file behind.
    const auto endless = AssetBundleManager::LoadAssetAsync("missing", "text");
    Serve("y", Bytes(2000), 0, "Standard", 2);
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    storage.SelectAssetBundleStoreToLocalStorageDirect(std::vector<std::string>{"y"});
    const auto download = storage.SyncDownload(30);
    Step();
    EXPECT_TRUE(AssetBundleManager::ClearCache(root));
    EXPECT_TRUE(download->IsDone()) << "nobody waits for it for ever";
    Step(5);
    EXPECT_FALSE(AssetBundleManager::IsCached("x"));
    EXPECT_TRUE(FilesOnDisk().empty());
    DownloadAll();
    // x, y and the manifest come back, so the store can be used again after clearing without
    // another Start.
    EXPECT_EQ(FilesOnDisk().size(), 3u);
    EXPECT_FALSE(endless->IsDone());
}

TEST_F(StoreTest, APlainFileInAFoldersPlaceGivesWay) {
    Serve("x", MakeSampleBundle("x"));
    for (const char* folder : {"/Android", "/Android/Standard"}) {
        // A file lies where the store needs a folder, first for the platform and then one level
        // below. Clearing at the end of a round gives the next one an empty root.
        ASSERT_TRUE(engine::WriteFileWhole(root + folder, Bytes(1)));
        Start();
        DownloadAll();
        EXPECT_EQ(ReadWhole(PathOf("x")), files["x"].stored);
        EXPECT_TRUE(AssetBundleManager::ClearCache(root));
        EXPECT_TRUE(FilesOnDisk().empty());
    }
}

TEST_F(StoreTest, ClearingTakesBothDetailsFolders) {
    ASSERT_TRUE(engine::WriteFileWhole(root + "/Android/Standard/a", Bytes(1)));
    ASSERT_TRUE(engine::WriteFileWhole(root + "/AndroidHiDetail/Standard/a", Bytes(1)));
    EXPECT_TRUE(AssetBundleManager::ClearCache(root));
    // With the setting off, the file under AndroidHiDetail stays; with it on, both folders are
    // emptied.
    EXPECT_EQ(FilesOnDisk().size(), 1u);
    AssetBundleManager::SetHiDetailAssetBundle(true);
    ASSERT_TRUE(engine::WriteFileWhole(root + "/Android/Standard/a", Bytes(1)));
    EXPECT_TRUE(AssetBundleManager::ClearCache(root));
    // The setting is static and would otherwise reach the tests that follow.
    AssetBundleManager::SetHiDetailAssetBundle(false);
    EXPECT_TRUE(FilesOnDisk().empty());
}

}  // namespace
