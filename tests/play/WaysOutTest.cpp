#include <algorithm>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"
#include "framework/FadeController.h"
#include "framework/Fx.h"
#include "framework/LevelManager.h"
#include "localworld/content/ContentServer.h"
#include "tests/support/BattleTest.h"
#include "ui/CommonUI.h"

namespace {

using AssetBundles::AssetBundleManager;
using engine::Driver;

/// Nothing of what was left comes along.
class WaysOut : public BattleTest {
protected:
    /// The operator tells of maintenance when the player comes back to the game, wherever he is.
    testing::AssertionResult BeCalledAway() {
        AppDelegator::Instance()->Maintenance();
        return PlayUntil([this] { return IsAt("Title"); });
    }
};

TEST_F(WaysOut, OfADownloadLeaveItsFilesToTheNextOne) {
    const auto missing = [] {
        return std::ranges::count_if(AssetBundleManager::GetAllAssetBundleNames(), [](const auto& name) {
            return !AssetBundleManager::IsCached(name);
        });
    };
    Start();
    ASSERT_TRUE(PlayTo("Downloading"));
    const auto all = missing();
    ASSERT_TRUE(world.StepUntil([&] { return missing() < all; }, 3000));
    local.Content().Server().SetPause(std::chrono::milliseconds(300));
    ASSERT_TRUE(BeCalledAway());
    ASSERT_TRUE(PlayTo("Downloading"));
    StepSeconds(2);
    EXPECT_TRUE(IsAt("Downloading")) << missing() << " files are missing";
    local.Content().Server().SetPause(std::chrono::milliseconds(0));
    EXPECT_TRUE(PlayTo("Home"));
}

TEST_F(WaysOut, OfAWorldLeadBackToIt) {
    ASSERT_TRUE(PlayToWorld(2));
    StepSeconds(2);
    Battle()->BattleUI()->ToHomeCallback();
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("CommonWindow"));
    ASSERT_TRUE(BeCalledAway());
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("CommonWindow")) << "nobody could answer it any more";
    ASSERT_TRUE(PlayUntil([this] { return IsAt("GameBattle") || IsAt("BattleResult"); }));
    EXPECT_TRUE(IsAt("GameBattle")) << "it counts as lost";
}

TEST_F(WaysOut, OfALoadingScreenTakeItsTipsAlong) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    StepSeconds(2);
    CommonUI::Instance()->FadeCtrl()->FadeOut(0, nullptr, Ostravins::FadePatternType::Tips);
    ASSERT_TRUE(PlayUntil([] { return CommonUI::Instance()->IsOpenTips(); }, 10));
    ASSERT_TRUE(BeCalledAway());
    StepSeconds(4);
    EXPECT_FALSE(CommonUI::Instance()->IsOpenTips());
}

TEST_F(WaysOut, OfABattleEndWhatWaitsForIt) {
    ASSERT_TRUE(PlayToBattle());
    BattleSceneManager* battle = Battle();
    Quon::Sys::LevelManager::JumpScene("Title", false, true, true);
    // The screen is covered in the very frame in which the battle goes.
    bool hasRun = false;
    CommonUI::Instance()->FadeCtrl()->FadeOut(0.01f, engine::Bind(battle, [&hasRun] { hasRun = true; }));
    ASSERT_TRUE(PlayUntil([this] { return !IsAt("GameBattle"); }));
    EXPECT_FALSE(hasRun) << "its screen was gone";
    for (const engine::SceneObject* root : world.AllRoots())
        for (const auto* effect : root->AllInChildren<Quon::FX::Fx>())
            EXPECT_FALSE(effect->Object()->IsActive()) << effect->ReqNo;
}

}  // namespace
