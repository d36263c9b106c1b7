/*
 * Packs assets into bundles in memory, or lays them out in a folder, and checks that each kind
 * loads back as the right type. A BundleWriter collects entries and Finish turns them into bytes;
 * these are opened by a request that ends at the next step, and the bundle then loads by name.
 * Entries for templates, scenes and data hold names, which lead to the classes registered at the
 * top. Damaged or unknown content has to give null instead of an asset.
 */
#include "engine/Assets.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/Media.h"
#include "engine/Fields.h"
#include "tests/support/EmptyFolder.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

// Has nothing of its own: finding one shows that the registered template or scene was really made.
class Lamp : public Component {};
REGISTER_TEMPLATE("AssetsTest/Lamp", Lamp)
REGISTER_SCENE("AssetsTestCellar", Lamp)

class IconTable : public Asset {
public:
    IconTable(std::string name, const std::string& description) : Asset(std::move(name)), description(description) {}
    const std::string description;
};
// Lets the "class" entry of a data asset's JSON choose this type.
REGISTER_DATA_ASSET(IconTable)

class Assets : public WorldTest {
protected:
    // Opens a bundle from memory and checks on the way that the request is not done before a step
    // and is done after it. The result is null when the bytes are damaged.
    std::shared_ptr<Bundle> Open(const std::vector<std::uint8_t>& bytes) {
        const auto request =
            BundleRequest::Open(std::make_unique<std::istringstream>(std::string(bytes.begin(), bytes.end())));
        EXPECT_FALSE(request->IsDone());
        Step();
        EXPECT_TRUE(request->IsDone());
        return request->Result();
    }
};

TEST_F(Assets, BundlesHoldEveryKind) {
    BundleWriter writer;
    writer.Add("assets/Lamp.prefab", AssetKind::Template, "AssetsTest/Lamp");
    writer.Add("icon", AssetKind::Sprite, R"({"size": [20, 30]})");
    writer.Add("bell", AssetKind::Sound, "");
    writer.Add("raw", AssetKind::Bytes, "abc");
    writer.Add("icons", AssetKind::Data, R"({"class": "IconTable", "names": []})");
    writer.Add("Cellar", AssetKind::Scene, "AssetsTestCellar");
    // The question mark allows the template to be unknown: hero becomes an object with just its
    // name, while villain, without the mark, gives null and a complaint.
    writer.Add("hero", AssetKind::Template, "Nobody?");
    writer.Add("villain", AssetKind::Template, "Nobody");
    const auto bundle = Open(writer.Finish());
    ASSERT_TRUE(bundle);
    // An entry stored with folder and extension is found without the folder, and without both. The
    // name has to match whole, so "amp" finds nothing.
    EXPECT_TRUE(bundle->Contains("Lamp.prefab") && bundle->Contains("Lamp") && !bundle->Contains("amp"));

    const auto load = bundle->LoadAsync("Lamp");
    EXPECT_FALSE(load->IsDone());
    Step();
    ASSERT_TRUE(load->IsDone());
    EXPECT_TRUE(load->As<Template>()->Make<Lamp>());
    EXPECT_EQ(std::dynamic_pointer_cast<Sprite>(bundle->Load("icon"))->size, Vec2(20, 30));
    EXPECT_TRUE(IsA<SoundClip>(*bundle->Load("bell")));
    EXPECT_EQ(std::dynamic_pointer_cast<BytesAsset>(bundle->Load("raw"))->Text(), "abc");
    EXPECT_TRUE(IsA<IconTable>(*bundle->Load("icons")));
    // Loading twice gives the same object, not an equal copy.
    EXPECT_EQ(bundle->Load("icons"), bundle->Load("icons"));
    EXPECT_EQ(std::dynamic_pointer_cast<Template>(bundle->Load("hero"))->Root()->Name(), "hero");
    EXPECT_FALSE(bundle->Load("villain"));
    EXPECT_TRUE(HasComplaint("Nobody of villain"));

    // The scene goes by the name of its entry, not by the registered "AssetsTestCellar" behind it,
    // and is there after the next step.
    world.LoadScene("Cellar");
    Step();
    EXPECT_TRUE(world.Find<Lamp>());
    EXPECT_EQ(world.ActiveScene().Name(), "Cellar");

    // A load still under way when its bundle closes has to end with null, or whoever waits for it
    // would wait for ever.
    const auto late = bundle->LoadAsync("icon");
    bundle->Close(true);
    Step();
    EXPECT_TRUE(late->IsDone() && !late->Result());
    EXPECT_FALSE(bundle->Contains("icon"));
}

TEST_F(Assets, DamagedBundlesAreNone) {
    BundleWriter writer;
    writer.Add("a", AssetKind::Bytes, "abc");
    writer.Add("b", AssetKind::Bytes, "def");
    const auto whole = writer.Finish();
    // Cuts the bundle at each length from 0 to one byte short of whole. The last line of the test
    // opens the uncut bytes, which shows that the cut was the reason.
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(Open({whole.begin(), whole.begin() + static_cast<long>(length)})) << length;
    // The four bytes from the eighth on hold the number of entries. It now says 4294967295 where
    // two follow, and opening must fail instead of believing it.
    auto huge = whole;
    std::fill_n(huge.begin() + 8, 4, 0xFF);  // four thousand million entries
    EXPECT_FALSE(Open(huge));
    EXPECT_FALSE(BundleRequest::OpenNow("/nowhere/at/all"));
    EXPECT_TRUE(HasComplaint("/nowhere/at/all"));
    EXPECT_TRUE(Open(whole));
}

TEST_F(Assets, ResourcesComeFromFoldersAndClasses) {
    namespace fs = std::filesystem;
    const fs::path folder = EmptyFolder("resources");
    fs::create_directories(folder / "Master");
    // Just the last extension is dropped, so this file loads as "Master/Words.bin".
    std::ofstream(folder / "Master/Words.bin.bytes") << "words";
    // Describes assets that have no file of their own. The star also matches across slashes, as in
    // "Hero_man_0001/Prefab/Hero" below.
    std::ofstream(folder / "assets.json") << R"({
        "Movie/intro": { "kind": "Video", "length": 3 },
        "Sound/Mixer": { "kind": "Data", "class": "SoundMixer", "groups": ["All", "Bgm", "Voice", "Event"],
                         "within": { "Event": "Bgm" }, "yields": [{ "group": "Bgm", "to": "Voice", "share": 0.5 }] },
        "Hero_*": { "kind": "Template", "template": "AssetsTest/Lamp" },
        "Broken": { "kind": "Video", "length": "long" } })";
    // Lies beside the folder, within reach of "../secret": were it not there, a null for that name
    // would prove nothing.
    std::ofstream(folder.parent_path() / "secret.txt") << "secret";
    Resources::AddFolder(folder);

    const auto words = Resources::LoadAsync("Master/Words.bin");
    Step();
    ASSERT_TRUE(words->As<BytesAsset>());
    EXPECT_EQ(words->As<BytesAsset>()->Text(), "words");
    EXPECT_EQ(Resources::Load<VideoClip>("Movie/intro")->length, 3);
    const auto mixer = Resources::Load<SoundMixer>("Sound/Mixer");
    const auto loudness = [&](const char* group) { return mixer->Loudness(*mixer->FindGroups(group).at(0)); };
    // Bgm yields to Voice with a share of 0.5, so its loudness falls from 1 to 0.5 while Voice is
    // named here.
    mixer->LetYield({&*mixer->FindGroups("Voice").at(0)}, 5);
    EXPECT_EQ(loudness("Bgm"), 0.5f);
    // Event lies within Bgm, so silencing Bgm silences it too.
    mixer->SetFloat("BgmVolume", -80);
    EXPECT_EQ(loudness("Event"), 0);
    EXPECT_TRUE(Resources::Load<Template>("Hero_man_0001/Prefab/Hero")->Make<Lamp>());
    // A registered template loads by its name without any file, with the same object from both
    // forms of Load.
    EXPECT_EQ(Resources::Load<Template>("AssetsTest/Lamp"), Resources::Load("AssetsTest/Lamp"));
    EXPECT_FALSE(Resources::Load("Nothing"));
    EXPECT_TRUE(HasComplaint("Nothing"));
    EXPECT_FALSE(Resources::Load("../secret"));
    EXPECT_FALSE(Resources::Load("Broken"));
    ExpectCaughtErrors(1);
    fs::remove_all(folder);
    // This file is outside the removed folder and has to go separately.
    fs::remove(folder.parent_path() / "secret.txt");
}

}  // namespace
