#include "battle/scene/BattleCameraManager.h"

#include "framework/AssetFileInfo.h"
#include "battle/scene/FollowCamera.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"
#include "gameplay_common/DemoCamera.h"

BattleCameraManager::BattleCameraManager(BattleSceneManager& bsm) : bsm(&bsm) {}
BattleCameraManager::~BattleCameraManager() = default;
const std::vector<Quon::AssetFileInfo>& BattleCameraManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> files{
        {"game", "Assets/AssetBundle/Game/Camera/FollowCameraPrefab.prefab", engine::IsA<engine::Template>},
        {"game", "Assets/AssetBundle/Game/Camera/DemoCamera.prefab", engine::IsA<engine::Template>},
        {"game", "Assets/AssetBundle/Game/Camera/ClearCamera.prefab", engine::IsA<engine::Template>}};
    return files;
}
void BattleCameraManager::Init() { engine::Unbuilt(); }
void BattleCameraManager::Setup(const LoadedAssetBundles&) { engine::Unbuilt(); }
void BattleCameraManager::SetupDemoCamera(const LoadedAssetBundles&, const std::string&) { engine::Unbuilt(); }
void BattleCameraManager::SetTarget(engine::SceneObject*) { engine::Unbuilt(); }
void BattleCameraManager::UpdateLogic() { engine::Unbuilt(); }
void BattleCameraManager::SwitchActiveCamera(CameraType) { engine::Unbuilt(); }
void BattleCameraManager::DestroyDemoCamera() { engine::Unbuilt(); }
void BattleCameraManager::ShakeCamera(float, const engine::Vec3&, CameraType) { engine::Unbuilt(); }
void BattleCameraManager::ShakeCamera(ShakePattern) { engine::Unbuilt(); }
void BattleCameraManager::ShakeCamera(std::uint32_t) { engine::Unbuilt(); }
void BattleCameraManager::SetClearMode(engine::SceneObject*, engine::SceneObject*, std::uint32_t,
                                       Ostravins::GenderType) {
    engine::Unbuilt();
}
void BattleCameraManager::UpdateNormalCamera() { engine::Unbuilt(); }
void BattleCameraManager::UpdateCameraEyeMode(::Player&, float, float, float) { engine::Unbuilt(); }
BattleCameraManager::ViewState BattleCameraManager::CheckEnemyInView(const Enemy&, bool) const {
    engine::Unbuilt();
    return {};
}
