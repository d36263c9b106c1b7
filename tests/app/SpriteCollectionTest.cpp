#include "ui/SpriteCollection.h"

#include "app/AssetBundleManager.h"
#include "tests/app/StoreBench.h"

using namespace AssetBundles;

namespace {

/// Two pictures share the first material of a bundle, one has the second, which the bundle lacks.
class Banners : public StoreTest {
protected:
    Banners() {
        engine::BundleWriter writer;
        writer.Add("banner_0", engine::AssetKind::Material, "");
        Serve("banner", writer.Finish());
        ServeManifest({{"banner"}});
        Start();
        DownloadAll();
    }
    void Load(const Tavro::UI::SpriteCollection::Keys& keys) {
        banners.LoadAsync("banner", keys);
        EXPECT_TRUE(world.StepUntil([&] { return banners.UpdateLogic(), banners.IsLoadDone(); }, 20));
    }
    int References() { return AssetBundleManager::VirtualStorage()->GetFileDetail("banner")->ReferencedCounter(); }

    Tavro::UI::SpriteCollection banners{"banners", R"({"materials": ["banner_0", "banner_1"],
        "sprites": {"spring": {"size": [640, 200]}, "summer": {}, "lost": {"material": 1}}})"};
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
};

TEST_F(Banners, ComeWithTheirMaterial) {
    EXPECT_TRUE(banners.IsLoadDone());
    banners.LoadAsync("banner", {"spring", "summer"});
    EXPECT_FALSE(banners.IsLoadDone());
    EXPECT_FALSE(banners.GetSpriteAndMaterial("spring", sprite, material));
    Load({"spring"});
    EXPECT_TRUE(banners.GetSpriteAndMaterial("spring", sprite, material));
    EXPECT_EQ(sprite->size, engine::Vec2(640, 200));
    EXPECT_EQ(material->Name(), "banner_0");
    EXPECT_TRUE(banners.ContainsSprite("summer"));
    EXPECT_EQ(References(), 0);

    banners.Unload({"spring"});
    Load({"spring"});
    EXPECT_FALSE(banners.ContainsSprite("spring")) << "as long as its material stays";
    banners.Unload({"summer"});
    Load({"summer"});
    EXPECT_TRUE(banners.ContainsSprite("spring"));
}

TEST_F(Banners, AMissingMaterialIsDoneAndMayBeAskedForAgain) {
    for (int i = 0; i < 2; ++i) {
        Load({"lost"});
        EXPECT_FALSE(banners.ContainsSprite("lost"));
        EXPECT_EQ(References(), 0);
    }
    banners.LoadAsync("banner", {"spring"});
    banners.UnloadAll();
    EXPECT_TRUE(banners.IsLoadDone());
}

}  // namespace
