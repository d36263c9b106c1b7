/*
 * Checks loading assets from stored bundles: counted references, dependencies, variants, repair of
 * damaged files, and the AssetLoadManager that shares loads on top. Make serves bundles, starts
 * the store and downloads them; Load then steps the world until one asset has come and returns its
 * text. A load takes a reference on its bundle that stays when the load object is gone, so it has
 * to be given back through an unload before the bundle closes. Loads move on as frames are
 * stepped, which lets the tests look at the states in between.
 */
#include <stdexcept>

#include "app/AssetBundleManager.h"
#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "engine/Storage.h"
#include "tests/app/StoreBench.h"

using namespace AssetBundles;

namespace {

class BundleTest : public StoreTest {
protected:
    /// Downloads a bundle for each entry, with the text "<name>!" in it.
    void Make(const std::vector<ManifestEntry>& entries, int kind = 0) {
        for (const auto& entry : entries) {
            std::string name = entry.name;
            // The file is served under the name with a dot, while the manifest keeps the colon.
            std::ranges::replace(name, ':', '.');
            Serve(name, MakeSampleBundle(name + "!"), kind);
        }
        ServeManifest(entries);
        Start();
        DownloadAll();
    }
    AssetBundleVirtualStorage& Storage() { return *AssetBundleManager::VirtualStorage(); }
    int References(std::string_view name) { return Storage().GetFileDetail(name)->ReferencedCounter(); }
    bool IsOpen(std::string_view name) { return Storage().IsAssetBundleOpened(name, false); }
    // Leaves one reference behind for the caller to release. Even a bundle that is open already
    // gives a load that is not done at once.
    std::string Load(std::string_view name) {
        const auto load = AssetBundleManager::LoadAssetAsync(name, "text", engine::IsA<engine::BytesAsset>);
        EXPECT_FALSE(load->IsDone());
        EXPECT_TRUE(world.StepUntil([&] { return load->IsDone(); }, 20)) << name;
        const auto asset = load->GetAsset<engine::BytesAsset>();
        return asset ? std::string(asset->Text()) : "none";
    }
};

TEST_F(BundleTest, ReferencesCountLoadsAndDependenciesGoWithTheFirstRelease) {
    Make({{"x", {"d", "e:f"}}, {"d"}, {"e:f"}});
    EXPECT_EQ(Load("x"), "x!");
    EXPECT_EQ(Load("x"), "x!");
    EXPECT_EQ(References("x"), 2);
    // x was loaded twice, but its dependencies count it once. The first release therefore closes d
    // while x stays open with one reference; a release too many leaves the count at 0.
    EXPECT_EQ(References("d"), 1);
    EXPECT_TRUE(IsOpen("e.f")) << "the manifest writes its name with a colon";
    AssetBundleManager::UnloadAssetBundle("x");
    EXPECT_FALSE(IsOpen("d"));
    EXPECT_TRUE(IsOpen("x"));
    AssetBundleManager::UnloadAssetBundle("x");
    EXPECT_FALSE(IsOpen("x"));
    AssetBundleManager::UnloadAssetBundle("x");
    EXPECT_EQ(References("x"), 0);

    Load("x");
    Load("x");
    // Drops both references in one call, and the dependency with them.
    AssetBundleManager::ForceUnloadAssetBundleOptional("x", true, true);
    EXPECT_FALSE(IsOpen("x") || IsOpen("d"));
    EXPECT_EQ(References("x"), 0);
}

TEST_F(BundleTest, OpensEncipheredBundlesWithTheirKeyOnly) {
    Make({{"x"}}, 3);
    EXPECT_EQ(Load("x"), "x!");
    // At the next start nobody knows the key until the server's list has come.
    Start();
    // The manifest is readable without the list, so the load gets as far as the missing key and
    // waits there instead of ending with nothing.
    ASSERT_TRUE(AssetBundleManager::LoadManifest());
    const auto early = AssetBundleManager::LoadAssetAsync("x", "text");
    Step(5);
    EXPECT_FALSE(early->IsDone());
    Storage().RefreshFromAssetBundleFileInfos(list, unneeded);
    EXPECT_EQ(Load("x"), "x!");
}

TEST_F(BundleTest, WhatWentBadOnTheDiskIsFetchedAgainWhileItsLoadsWait) {
    Make({{"x", {"d"}}, {"d"}}, 2);
    const auto damage = [&](const char* name, std::size_t place) {
        Bytes damaged = files[name].stored;
        damaged[place] ^= 1;  // the scan cannot tell: it is enciphered
        ASSERT_TRUE(engine::WriteFileWhole(PathOf(name), damaged));
    };
    const auto load = [] { return AssetBundleManager::LoadAssetAsync("x", "text", engine::IsA<engine::BytesAsset>); };
    // d fails when it is opened, x later when the asset is looked up, so both ways into the repair
    // are taken. Two loads wait on it together.
    damage("d", 0);
    damage("x", files["x"].stored.size() - 10);  // it opens, but the asset has another name
    const auto first = load(), second = load();
    ASSERT_TRUE(world.StepUntil([&] { return first->IsDone() && second->IsDone(); }, 300));
    EXPECT_EQ(first->GetAsset<engine::BytesAsset>()->Text(), "x!");
    EXPECT_EQ(ReadWhole(PathOf("d")), files["d"].stored);
    // The repair must neither lose nor add a reference: two loads, two releases, and x is closed.
    for (int i = 0; i < 2; ++i) AssetBundleManager::UnloadAssetBundle("x");
    EXPECT_FALSE(IsOpen("x"));

    // What comes bad a second time is done, with none.
    damage("x", 0);
    const auto lost = load();
    ASSERT_TRUE(world.StepUntil([&] { return lost->IsDone(); }, 300));
    EXPECT_EQ(lost->GetAsset<engine::BytesAsset>(), nullptr);
}

TEST_F(BundleTest, WhatIsLeftAndAskedForAgainWhileItsFileComesAnewBringsWhatItNeeds) {
    Make({{"x", {"d"}}, {"d"}}, 2);
    Bytes damaged = files["x"].stored;
    damaged[0] ^= 1;
    ASSERT_TRUE(engine::WriteFileWhole(PathOf("x"), damaged));
    // Releasing this load also drops its claim on d, while the file of x is still to be fetched
    // anew. The second load must claim d again itself, or d would be closed when x opens.
    AssetBundleManager::LoadAssetAsync("x", "text");
    AssetBundleManager::UnloadAssetBundle("x");
    const auto again = AssetBundleManager::LoadAssetAsync("x", "text");
    ASSERT_TRUE(world.StepUntil([&] { return again->IsDone(); }, 300));
    EXPECT_TRUE(IsOpen("d"));
}

TEST_F(BundleTest, ALoadGivenUpBeforeItsEndLeavesNothingOpen) {
    Make({{"x"}});
    AssetBundleManager::LoadAssetAsync("x", "text")->Dispose();
    AssetBundleManager::UnloadAssetBundle("x");
    AssetBundleManager::LoadAssetAsync("missing", "text");  // and nobody keeps it
    Step(5);
    EXPECT_FALSE(IsOpen("x"));
    EXPECT_EQ(References("x"), 0);
    Storage().ApplyClearCache();
    EXPECT_FALSE(AssetBundleManager::IsCached("x")) << "nothing is under way that could hold it back";
}

TEST_F(BundleTest, ALoadOfAMissingBundleIsNeverDoneAndSaysSoOnce) {
    Make({{"x"}});
    const auto first = AssetBundleManager::LoadAssetAsync("none", "text"),
               second = AssetBundleManager::LoadAssetAsync("none", "text");
    Step(5);
    EXPECT_FALSE(first->IsDone() || second->IsDone());
    EXPECT_EQ(first->GetAsset<engine::Asset>(), nullptr);
    EXPECT_EQ(
        std::ranges::count_if(complaints, [](const std::string& line) { return line.ends_with("bundle none"); }), 1);
    // Unlike a missing bundle, a missing asset or one of another type ends the load, with none.
    const auto absent = AssetBundleManager::LoadAssetAsync("x", "no such asset");
    ASSERT_TRUE(world.StepUntil([&] { return absent->IsDone(); }, 20));
    EXPECT_EQ(absent->GetAsset<engine::Asset>(), nullptr);
    const auto other = AssetBundleManager::LoadAssetAsync("x", "text", engine::IsA<engine::Sprite>);
    ASSERT_TRUE(world.StepUntil([&] { return other->IsDone(); }, 20));
    EXPECT_EQ(other->GetAsset<engine::Asset>(), nullptr);
    other->Dispose();
    EXPECT_FALSE(other->IsDone());
}

TEST_F(BundleTest, TakesTheActiveVariant) {
    Make({{"face.hd"}, {"face.sd"}, {"voice.en"}, {"user", {"face.sd"}}});
    // sd is active at the start, so face.hd too leads to face.sd. After the change user has to
    // close, since the face it was opened with is no longer the active one.
    EXPECT_EQ(Load("face"), "face.sd!");
    EXPECT_EQ(Load("face.hd"), "face.sd!");
    EXPECT_EQ(Load("voice"), "voice.en!") << "none is active: the first one";
    EXPECT_EQ(Load("user"), "user!");
    EXPECT_TRUE(AssetBundleVariantsManager::SetVariant(VariantNames::hd, false, false));
    EXPECT_FALSE(IsOpen("user"));
    EXPECT_EQ(Storage().ActiveVariants, (std::vector<std::string>{"hd", "jp"}));
    EXPECT_FALSE(AssetBundleVariantsManager::SetVariant(VariantNames::hd, false, false));
    EXPECT_EQ(Load("face"), "face.hd!");
    AssetBundleVariantsManager::DeleteVariant(VariantNames::en);
    EXPECT_FALSE(AssetBundleVariantsManager::SetVariant(VariantNames::en, false, false));
    EXPECT_EQ(Storage().ActiveVariants, (std::vector<std::string>{"hd", "en"}));
    // Names may stand together after the dot: the known ones are cut off, and what remains is a
    // name of its own.
    EXPECT_EQ(AssetBundleVirtualStorage::MakeVariantNames("a.hdjpx"), (std::vector<std::string>{"hd", "jp", "x"}));
}

TEST_F(BundleTest, AContainerLoadsAFewAtATime) {
    std::vector<ManifestEntry> entries;
    std::vector<AssetContainerNode> nodes;
    for (int i = 0; i < 20; ++i) {
        entries.push_back({"b" + std::to_string(i)});
        nodes.push_back({entries.back().name, "text"});
    }
    Make(entries);
    const auto container = AssetBundleManager::LoadAssetContainerAsync(nodes);
    int open = 0;
    // No frame has passed yet: 8 of the 20 bundles hold a reference and the others wait their
    // turn.
    for (const auto& entry : entries) open += References(entry.name);
    EXPECT_EQ(open, 8);
    ASSERT_TRUE(world.StepUntil([&] { return container->IsDone(); }, 60));
    EXPECT_EQ(container->GetAsset<engine::BytesAsset>("b19", "text")->Text(), "b19!");
    EXPECT_EQ(container->GetAsset<engine::BytesAsset>("b19", "other"), nullptr);
    EXPECT_TRUE(AssetBundleManager::LoadAssetContainerAsync({})->IsDone());
    // A node given twice is refused, while an empty list is simply done.
    nodes.push_back(nodes.front());
    EXPECT_THROW(AssetBundleManager::LoadAssetContainerAsync(nodes), std::invalid_argument);
}

TEST_F(BundleTest, AReplacedBundleIsClosedAndItsUsersKeepWhatTheyHave) {
    Make({{"x"}});
    const auto load = AssetBundleManager::LoadAssetAsync("x", "text");
    ASSERT_TRUE(world.StepUntil([&] { return load->IsDone(); }));
    const auto asset = load->GetAsset<engine::BytesAsset>();
    Serve("x", MakeSampleBundle("newer"), 0, "Standard", 2);
    DownloadAll();
    // An asset already handed out keeps its old text after its bundle was closed; the next load
    // opens the new file.
    EXPECT_EQ(asset->Text(), "x!");
    EXPECT_FALSE(IsOpen("x"));
    EXPECT_EQ(Load("x"), "newer");
}

TEST_F(BundleTest, ASecondStartOfTheStoreEndsTheFirst) {
    Make({{"x"}});
    const auto waiting = AssetBundleManager::LoadAssetAsync("none", "text");
    Load("x");
    const auto* object = world.FindObject("AssetBundleManager");
    Start();
    Step(3);
    // The second start takes over the same object, closes its bundles and leaves the old load
    // undone.
    EXPECT_EQ(world.FindObject("AssetBundleManager"), object);
    EXPECT_FALSE(IsOpen("x") || waiting->IsDone());
}

// --- the town's loads

class AssetLoadManagerTest : public BundleTest {
protected:
    AssetLoadManagerTest() { Make({{"x"}}); }
    void Finish(AssetLoadManager& manager) {
        ASSERT_TRUE(world.StepUntil([&] { return manager.IsFinish(); }, 20));
    }
};

TEST_F(AssetLoadManagerTest, KeepsWhatIsGivenBackOnlyWhenRich) {
    for (const auto mode : {AssetLoadManager::MemoryMode::Low, AssetLoadManager::MemoryMode::Rich}) {
        const bool isRich = mode == AssetLoadManager::MemoryMode::Rich;
        AssetLoadManager manager(mode);
        EXPECT_TRUE(manager.IsFinish());
        const auto* node = manager.LoadAsyncFromAssetBundle("x", "text", nullptr);
        // Both requests share one node and one reference on the bundle. The node counts its own
        // users, so the first unload leaves 1.
        EXPECT_EQ(manager.LoadAsyncFromAssetBundle("x", "text", nullptr), node);
        EXPECT_EQ(References("x"), 1);
        EXPECT_EQ(manager.UnloadAssetBundle("x", "text"), 1);
        EXPECT_EQ(manager.GetResource<engine::Asset>("x", "text"), nullptr);
        Finish(manager);
        EXPECT_EQ(manager.GetResource<engine::BytesAsset>("x", "text")->Text(), "x!");
        EXPECT_EQ(node->LruPriority(), 1u);
        EXPECT_EQ(manager.UnloadAssetBundle("x", "text"), 0);
        // At zero users Low closes the bundle at once, while Rich keeps it for reuse until Purge.
        // Asking for the resource makes it used again, so the first Purge closes nothing.
        EXPECT_EQ(IsOpen("x"), isRich);
        if (isRich) {
            EXPECT_TRUE(node->IsUnused());
            EXPECT_NE(manager.GetResource<engine::Asset>("x", "text"), nullptr);
            EXPECT_EQ(manager.Purge(), 0) << "it is used again";
            manager.UnloadAssetBundle("x", "text");
            EXPECT_EQ(manager.Purge(), 1);
        }
        EXPECT_FALSE(IsOpen("x"));
    }
}

TEST_F(AssetLoadManagerTest, OneMissingTemplateHoldsUpNoScreen) {
    AssetLoadManager manager(AssetLoadManager::MemoryMode::Rich);
    manager.LoadAsyncFromResources("NoSuchScreen");
    // The three requests, with and without the flag, share one node, so UnloadAll gives back 1. It
    // is called before the load has ended, and the manager must still finish: a missing template
    // counts as done, with none and a complaint.
    EXPECT_EQ(
        manager.LoadAsyncFromResources("NoSuchScreen", true), manager.LoadAsyncFromResources("NoSuchScreen", false));
    EXPECT_EQ(manager.UnloadAll(), 1);
    Finish(manager);
    EXPECT_EQ(manager.GetResource("NoSuchScreen"), nullptr);
    EXPECT_TRUE(manager.IsFinish());
    EXPECT_TRUE(HasComplaint("UI/Home/NoSuchScreen"));
    EXPECT_EQ(manager.UnloadAll(), 0);
}

}  // namespace
