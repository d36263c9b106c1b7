#include "battle/scene/BattleCameraManager.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyMisc.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/ClearCamera.h"
#include "battle/scene/FollowCamera.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Physics.h"
#include "framework/AssetFileInfo.h"
#include "gameplay_common/DemoCamera.h"

namespace {

constexpr float EyeModeChangeTimespan = 2, checkEyeModeCheckTime = 0.25f, hitShakeDuration = 0.15f;
constexpr float FocusViewportOffset = 0.37f, EnemyFocusOffsetScale = 3;

struct CameraShakeValue {
    float duration, strength;
};
constexpr CameraShakeValue shakeInfos[] = {
    {0.5f, 1}, {0.15f, 1.25f}, {0.15f, 0.75f}, {0.15f, 1}, {0.15f, 1}, {0.15f, 1.5f}, {0.1f, 0.5f}};  // by ShakePattern

/// None when it was not loaded.
template <class T>
T* CreateCamera(const LoadedAssetBundles& loaded, BattleCameraManager::CameraType type) {
    const auto& file = BattleCameraManager::AssetFileInfos()[static_cast<std::size_t>(type)];
    const auto model = FindLoaded<engine::Template>(loaded, file.AssetName);
    return model ? model->Make<T>() : nullptr;
}

bool IsAutoZoom() { return AppDelegator::Instance()->ConfigInstance()->OptionAutoCameraZoomIsOn(); }

void DestroyObjectOf(engine::Component* component) {
    if (component) engine::Destroy(component->Object());
}

}  // namespace

BattleCameraManager::BattleCameraManager(BattleSceneManager& bsm) : bsm(&bsm) {}
BattleCameraManager::~BattleCameraManager() = default;

const std::vector<Quon::AssetFileInfo>& BattleCameraManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> files{
        {"game", "Assets/AssetBundle/Game/Camera/FollowCameraPrefab.prefab", engine::IsA<engine::Template>},
        {"game", "Assets/AssetBundle/Game/Camera/DemoCamera.prefab", engine::IsA<engine::Template>},
        {"game", "Assets/AssetBundle/Game/Camera/ClearCamera.prefab", engine::IsA<engine::Template>}};
    return files;
}

void BattleCameraManager::Setup(const LoadedAssetBundles& loadedAssetBundles) {
    DestroyObjectOf(followCamera);
    followCamera = CreateCamera<::FollowCamera>(loadedAssetBundles, CameraType::Game);
    if (followCamera) {
        followCamera->Object()->SetName("MainCamera");  // what shows of the battle is what this one sees
        followCamera->Init();
        followCamera->Setup();
    }
    clearCamera = CreateCamera<::ClearCamera>(loadedAssetBundles, CameraType::Clear);
    if (clearCamera) clearCamera->Object()->SetActive(false);
    SetIsAutoEyeModeControl(true);
}

void BattleCameraManager::SetupDemoCamera(const LoadedAssetBundles& loadedAssetBundles,
                                          const std::string& animatorPath) {
    demoCamera = CreateCamera<::DemoCamera>(loadedAssetBundles, CameraType::Demo);
    if (!demoCamera) return;
    demoCamera->Object()->SetActive(false);
    if (const auto clips = FindLoaded<engine::AnimatorOverride>(loadedAssetBundles, animatorPath))
        demoCamera->CameraAnimator()->controller = clips->Controller();
}

void BattleCameraManager::DestroyDemoCamera() {
    DestroyObjectOf(demoCamera);
    demoCamera = nullptr;
}

void BattleCameraManager::SetTarget(engine::SceneObject* targetTransform) {
    if (followCamera) followCamera->SetFollowTarget(targetTransform);
}

void BattleCameraManager::SwitchActiveCamera(CameraType cameraType) {
    curCameraType = cameraType;
    if (cameraType == CameraType::Clear) return;
    const bool isGame = cameraType == CameraType::Game;
    if (followCamera) followCamera->Object()->SetActive(isGame);
    if (demoCamera) demoCamera->Object()->SetActive(!isGame);
}

void BattleCameraManager::SetClearMode(engine::SceneObject* targetTransform, engine::SceneObject* rootTransform,
                                       std::uint32_t motionType, Ostravins::GenderType gender) {
    if (!followCamera || !clearCamera) return;
    followCamera->SetFollowTarget(targetTransform);
    followCamera->Object()->SetActive(false);
    clearCamera->Object()->SetActive(true);
    clearCamera->Object()->SetParent(rootTransform, false);
    clearCamera->Play(motionType, gender);
}

// --- shakes

void BattleCameraManager::ShakeCamera(float duration, const engine::Vec3& shakeVec, CameraType cameraType) {
    if (cameraType == CameraType::Demo && demoCamera) demoCamera->Shake(duration, shakeVec);
    if (cameraType == CameraType::Game && followCamera) followCamera->Shake(duration, shakeVec);
}

void BattleCameraManager::ShakeCamera(ShakePattern shakePattern) {
    if (shakePattern == ShakePattern::None) return;
    const CameraShakeValue& shake = shakeInfos[static_cast<std::size_t>(shakePattern)];
    ShakeCamera(shake.duration, {0, shake.strength, 0}, CameraType::Game);
}

void BattleCameraManager::ShakeCamera(std::uint32_t yShake) {
    if (yShake != 0) ShakeCamera(hitShakeDuration, {0, static_cast<float>(yShake) / 100, 0}, CameraType::Game);
}

// --- how near it comes

void BattleCameraManager::UpdateLogic() {
    if (curCameraType != CameraType::Game || !followCamera) return;
    ::Player* player = bsm->PlayerManager()->GetControlPlayer();
    if (IsAutoEyeModeControl() && player) UpdateNormalCamera(*player);
    followCamera->UpdateLogic(bsm->GameDeltaTime());
}

void BattleCameraManager::UpdateNormalCamera(::Player& player) {
    const bool isNewArea = BattleDataContainer::battleType == Ostravins::BattleType::Quest &&
                           player.AreaId() != std::exchange(playerLastAreaId, player.AreaId());
    if (isNewArea) {
        UpdateCameraEyeMode(player, 0);
        followCamera->RemoveSubTarget(true);
    } else if ((checkEyeModeElapsedTime += bsm->GameDeltaTime()) > checkEyeModeCheckTime) {
        UpdateCameraEyeMode(player, EyeModeChangeTimespan);
        checkEyeModeElapsedTime = 0;
    }
    if (!IsAutoZoom() || player.LockOnTargetId() == 0) {
        if (followCamera->IsSubTargetExist()) followCamera->RemoveSubTarget(false);
    } else if (const Enemy* enemy = bsm->EnemyManager()->GetActor(player.LockOnTargetId())) {
        followCamera->UpdateSubTargetPos(enemy->Position(), player.Position());
    }
}

void BattleCameraManager::UpdateCameraEyeMode(::Player& player, float timespan) {
    using EyeMode = ::FollowCamera::EyeMode;
    const EyeMode current = followCamera->GetEyeMode();
    if (!IsAutoZoom()) {
        if (current != EyeMode::Standard)
            followCamera->SetEyeMode(EyeMode::Standard, player.WeaponType(), false, false, timespan);
        return;
    }
    // It stays near a little longer than it takes to come near.
    float radius = current == EyeMode::Focus ? followCamera->GetExteriorBossCameraDistance()
                                             : followCamera->GetInteriorBossCameraDistance();
    const auto widen = [&](const Enemy& enemy) {
        if (enemy.IsBoss()) radius *= OstravinsBattleUtil::GetFollowCameraFocusAdjustScale(enemy.SizeRank());
    };
    EyeMode mode = EyeMode::Standard;
    const bool isLockOn = player.LockOnTargetId() != 0;
    bool isBoss = false;
    if (isLockOn) {
        const Enemy* enemy = bsm->EnemyManager()->GetActor(player.LockOnTargetId());
        mode = current;
        if (enemy) {
            widen(*enemy);
            isBoss = enemy->IsBoss();
            const float distance = engine::Distance(enemy->Position(), player.Position());
            mode = distance <= radius ? EyeMode::Focus
                   : distance >= followCamera->ZoomOutDistance()
                       ? EyeMode::ZoomOut
                       : EyeMode::Standard;
            if (distance > followCamera->LockLimitDistance()) player.LockOnTarget(nullptr);
        }
    } else {
        for (const auto& enemy : EnemyMisc::GetActiveEnemys(*bsm)) {
            if (!enemy || !enemy->IsAffectToTarget(player.AreaId())) continue;
            widen(*enemy);
            if (enemy->IsDead() || engine::Distance(enemy->Position(), player.Position()) > radius ||
                !CheckEnemyInView(*enemy, current == EyeMode::Focus))
                continue;
            mode = EyeMode::Focus;
            break;
        }
    }
    followCamera->SetEyeMode(mode, player.WeaponType(), isLockOn, isBoss, timespan);
}

bool BattleCameraManager::CheckEnemyInView(const Enemy& enemy, bool isFocus) const {
    const engine::CapsuleCollider* body = enemy.GetMoveCollider();
    if (!body) return false;
    const float offset = isFocus ? FocusViewportOffset : 0;
    const engine::Vec3 center = body->Object()->Position() + body->center;
    const engine::Vec3 corner(
        enemy.GetBaseRadius() * EnemyFocusOffsetScale / 2, -enemy.GetBaseHeight() * EnemyFocusOffsetScale / 2, 0);
    const bool isLeftIn = followCamera->IsInView(center - corner, offset);
    const bool isRightIn = followCamera->IsInView(center + corner, offset);
    return enemy.IsBoss() ? isLeftIn || isRightIn : isLeftIn && isRightIn;
}
