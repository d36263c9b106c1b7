#pragma once

#include <string>
#include <vector>

#include "battle/actors/LoadedAssetBundles.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Math.h"
#include "engine/Ref.h"

class BattleSceneManager;
class ClearCamera;
class DemoCamera;
class Enemy;
class FollowCamera;
class Player;
namespace Quon {
struct AssetFileInfo;
}
namespace Ostravins {
enum class GenderType : int;
}
namespace engine {
class SceneObject;
}  // namespace engine

/// The cameras of a battle: the one that follows the player, the one of staged scenes, and the one that films a
/// victory.
class BattleCameraManager : public engine::Referable {
public:
    using CameraType = OstravinsBattleUtil::CameraType;
    enum class ShakePattern : int { None = -1, Building, Critical, Guard, Wince, Knockback, Blow, Skill };

    explicit BattleCameraManager(BattleSceneManager& bsm);
    ~BattleCameraManager() override;
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();  // by CameraType

    void Setup(const LoadedAssetBundles& loadedAssetBundles);
    void SetupDemoCamera(const LoadedAssetBundles& loadedAssetBundles, const std::string& animatorPath);
    void SetTarget(engine::SceneObject* targetTransform);
    void UpdateLogic();
    void SwitchActiveCamera(CameraType cameraType);
    ::FollowCamera* GetFollowCamera() const { return followCamera; }
    ::DemoCamera* GetDemoCamera() const { return demoCamera; }
    void DestroyDemoCamera();
    /// Demo shakes the staged camera, Game the one that follows the player, Clear none.
    virtual void ShakeCamera(float duration, const engine::Vec3& shakeVec, CameraType cameraType);
    void ShakeCamera(ShakePattern shakePattern);
    /// Up and down, in hundredths.
    void ShakeCamera(std::uint32_t yShake);
    void SetClearMode(engine::SceneObject* targetTransform, engine::SceneObject* rootTransform,
                      std::uint32_t motionType, Ostravins::GenderType gender);
    PROPERTY(bool, IsAutoEyeModeControl, false)

private:
    void UpdateNormalCamera(::Player& player);
    void UpdateCameraEyeMode(::Player& player, float timespan);
    /// All of it; of a boss, some.
    bool CheckEnemyInView(const Enemy& enemy, bool isFocus) const;

    engine::Ref<BattleSceneManager> bsm;
    engine::Ref<::FollowCamera> followCamera;
    engine::Ref<::DemoCamera> demoCamera;
    engine::Ref<::ClearCamera> clearCamera;
    CameraType curCameraType = CameraType::Game;
    float checkEyeModeElapsedTime = 0;
    std::uint8_t playerLastAreaId = 255;  // none yet
};
