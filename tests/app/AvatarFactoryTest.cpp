#include "battle/players/AvatarFactory.h"

#include "app/AssetBundleManager.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Animation.h"
#include "engine/Assets.h"
#include "tests/app/StoreBench.h"

using Ostravins::GenderType, Ostravins::WeaponType;

namespace {

class AvatarFactoryTest : public StoreTest {
protected:
    AvatarFactoryTest() {
        Put("avatar00", {{"Chr_ply_man_skeleton_asset", R"({"class": "AvatarData"})"},
                         {"Chr_ply_cmn_hacs_000000_asset", R"({"class": "AvatarData", "partName": "hacs"})"},
                         {"eyes_asset", R"({"class": "AvatarData", "partName": "face"})"}});
        Put("b1", {{"sword_asset", R"({"class": "AvatarData", "pieces": ["Avatar/Equipment1"]})"}});
        Put("playermotion",
            {{"PlayerAnimatorContainer", R"({"class": "PlayerAnimatorContainer", "BodyHomeAnimations": ["home", ""],
                                                             "BodySwdAnimations": ["swd", ""]})"}});
        ServeManifest({{"avatar00"}, {"b1"}, {"playermotion"}});
        Start();
        DownloadAll();
    }
    void Put(const char* bundle, const std::vector<std::pair<const char*, const char*>>& assets) {
        engine::BundleWriter writer;
        for (const auto& [name, about] : assets) writer.Add(name, engine::AssetKind::Data, std::string_view(about));
        Serve(bundle, writer.Finish());
    }
    void Build(const PlayerAvatarData& looks, bool isUseHomeMotion = false) {
        made = nullptr;
        factory->CreatePlayer(nullptr, looks, false, isUseHomeMotion, false,
                              engine::Bind(factory, [this](engine::SceneObject* model, const AvatarPartsContainer& c) {
                                  ++calls;
                                  made = model;
                                  parts = c;
                              }));
        EXPECT_FALSE(made) << "never inside the call";
        EXPECT_TRUE(world.StepUntil([this] { return made; }, 120));
    }
    AvatarFactory* factory = AvatarFactory::CreateInstance(nullptr);
    engine::SceneObject* made = nullptr;
    AvatarPartsContainer parts;
    int calls = 0;
};

TEST_F(AvatarFactoryTest, HandsOverAFigureWithWhatItCarriesAndWithoutWhatIsMissing) {
    PlayerAvatarData looks;
    looks.Gender = GenderType::Male;
    looks.EyePartName = "eyes";
    looks.HairPartName = "nowhere";
    Build(looks, true);
    EXPECT_TRUE(made->Find("Chr_ply_cmn_hacs_000000") && made->Find("eyes"));
    EXPECT_TRUE(HasComplaint("nowhere"));
    EXPECT_EQ(made->Get<engine::Animator>()->controller, "home");
    ASSERT_TRUE(parts.NodeData && parts.NodeData->RightHandRoot && parts.NodeData->LeftHandRoot);
    EXPECT_FALSE(parts.RightWeapon);

    looks.RightWeaponType = WeaponType::Sword;
    looks.RightWeaponPartAssetBundleName = "b1";
    looks.RightWeaponPartName = "sword";
    Build(looks);
    EXPECT_EQ(parts.MotionType, 1u);
    EXPECT_EQ(parts.RightWeapon->Name(), "sword");
    EXPECT_TRUE(parts.RightWeapon->IsBelow(parts.NodeData->RightHandRoot));
    looks.LeftWeaponType = WeaponType::Blade;
    Build(looks);
    EXPECT_FALSE(parts.RightWeapon) << "of two weapons none is the main one";
    EXPECT_EQ(made->Get<engine::Animator>()->controller, "swd") << "they move as a sword, or no motion ever ended";
    EXPECT_EQ(calls, 3);
}

TEST_F(AvatarFactoryTest, WhoHasLeftGetsNoModel) {
    auto* owner = engine::SceneObject::Make("owner")->Add<Tavro::CustomBehaviour>();
    factory->CreatePlayer(nullptr, {}, false, false, false, engine::Bind(owner, [this] { ++calls; }));
    engine::Destroy(owner->Object());
    Step(60);
    EXPECT_EQ(calls, 0);
    EXPECT_FALSE(world.FindObject("Skeleton"));
}

}  // namespace
