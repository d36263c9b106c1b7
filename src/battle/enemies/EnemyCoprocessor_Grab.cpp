#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/players/NodeData.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Animation.h"
#include "gameplay_common/GameEffectPlayer.h"

namespace {

constexpr float CameraShakeDistance = 30;
constexpr std::int32_t RoomFramesPerSecond = 300;

}  // namespace

// --- holding and throwing a player. Every client shows it; only the player's own one does the damage.

void EnemyCoprocessor::OnEventToHoldPlayer(const timeline::EnemyActionToHoldPlayer& eventData) {
    switch (eventData.EventType) {
        case EnemyHoldEventType::Hold:
            enemy->Taken().GiveBack({this, &EnemyCoprocessor::SetHolding});  // whom it holds already
            if (!IsHitAttack(eventData.DamageParameterId)) return;
            holdNode = enemy->NodeData()->GetNode(eventData.value3);
            return HoldPlayer();
        case EnemyHoldEventType::ActionToHoldActor: return RaiseDamageToHoldPlayer(eventData.DamageParameterId);
        case EnemyHoldEventType::Throw:
            holdNode = enemy->NodeData()->GetNode(eventData.value3);
            return ThrowPlayer(eventData.DamageParameterId, static_cast<float>(eventData.value1),
                               static_cast<float>(eventData.value2));
    }
}

void EnemyCoprocessor::HoldPlayer() {
    holdPlayer = dynamic_cast<Player*>(Target());
    if (holdPlayer && holdPlayer->IsDead()) holdPlayer = nullptr;
    if (!holdPlayer) return;
    enemy->Taken().Take({this, &EnemyCoprocessor::SetHolding});
    holdPlayer->Held();
    if (!holdPlayer->IsControlPlayer()) return;
    CreateLookAtCamera();
    cameraLookAtTarget->SetPosition(holdPlayer->Position());
    if (auto* cameras = Hub().BattleCameraManager()) cameras->SetTarget(cameraLookAtTarget);
}

void EnemyCoprocessor::OnEventUpdate() {
    if (holdPlayer && !holdPlayer->IsActive()) holdPlayer = nullptr;  // he has left, and will soon be somebody else
    if (holdPlayer && holdNode) holdPlayer->SetPosition(holdNode->Position());
}

void EnemyCoprocessor::RaiseDamageToHoldPlayer(std::uint32_t damageParamId) {
    if (!holdPlayer || holdPlayer->IsDead() || !holdPlayer->IsControlPlayer()) return;
    holdPlayer->SetModelVisible(false);
    Hub().BattleLogic()->RaiseDamage(damageParamId, enemy->CurrentActionLevel(), *enemy, *holdPlayer);
}

void EnemyCoprocessor::ThrowPlayer(std::uint32_t damageParamId, float power, float speed) {
    if (!holdPlayer) return;
    Player& thrown = *holdPlayer;
    holdPlayer = nullptr;
    const Vec3 place = holdNode ? holdNode->Position() : enemy->Position(), back = -enemy->Forward();
    const float height = thrown.Position().y;
    thrown.SetModelVisible(true);
    thrown.SetPosition({place.x, 0, place.z});
    thrown.MonsterSpecialAttackBlow(thrown.Position() + Vec3(back.x, -height, back.z), power, speed, false);
    if (!thrown.IsControlPlayer()) return;
    if (auto* cameras = Hub().BattleCameraManager()) cameras->SetTarget(thrown.Object());
    if (damageParamId != 0)
        Hub().BattleLogic()->RaiseDamage(damageParamId, enemy->CurrentActionLevel(), *enemy, thrown);
}

void EnemyCoprocessor::SetHolding(bool isHolding) {
    // Without a speed the flight would never end.
    if (!isHolding) ThrowPlayer(0, 0, 1);
}

void EnemyCoprocessor::CreateLookAtCamera() {
    if (cameraLookAtTarget) return;
    cameraLookAtTarget = engine::SceneObject::Make("LookAt");
    cameraLookAtTarget->SetActive(false);
}

void EnemyCoprocessor::DestroyLookAtCamera() {
    if (engine::SceneObject* target = cameraLookAtTarget) engine::Destroy(target);
    cameraLookAtTarget = nullptr;
}

void EnemyCoprocessor::OnEventDestroy() { DestroyLookAtCamera(); }

// --- whom it and its supporters are after

void EnemyCoprocessor::OnLockonEvent(const timeline::EnemyBossLockTargetToPlayer& targetEvent) {
    auto* effects = Hub().EfxPlayerBattle().Get();
    if (!effects) return;
    if (targetEvent.LockFlag) {
        lockedPlayer = enemy->GetTargetActor();
        if (!lockedPlayer || lockedPlayer->IsDead() || targetEvent.EffectId == 0) return;
        Quon::FX::FxExpression expression;
        expression.SetTrigger(targetEvent.EffectTrigger);
        enemy->Taken().GiveBack({this, &EnemyCoprocessor::SetMarking});  // whoever was marked before
        enemy->Taken().Take({this, &EnemyCoprocessor::SetMarking});
        lockEffectHandle = effects->Play(targetEvent.EffectId, 0, lockedPlayer->Object(), true, false, false,
                                         targetEvent.EffectTrigger != 0 ? &expression : nullptr);
    } else if (lockEffectHandle != 0 && targetEvent.EffectTrigger != 0) {
        effects->KickTriggerHandleID(lockEffectHandle, targetEvent.EffectTrigger);
        lockEffectHandle = 0;
    }
}

void EnemyCoprocessor::SetMarking(bool isMarking) {
    const std::uint32_t mark = isMarking ? 0 : std::exchange(lockEffectHandle, 0);
    if (auto* effects = Hub().EfxPlayerBattle().Get(); effects && mark != 0) effects->StopHandleID(mark);
}

void EnemyCoprocessor::OnSupportersTargetLockToPlayer(std::uint32_t originId, std::uint32_t time) {
    if (enemy->IsForceTarget()) return;
    const RoomFrame finish = Hub().ClientRoomFrame() + static_cast<std::int32_t>(time / 1000) * RoomFramesPerSecond;
    for (const auto& supporter : Hub().EnemyManager()->GetActiveActors())
        if (supporter && supporter->AreaId() == enemy->AreaId() && supporter->OriginId() == originId)
            supporter->ZakoAI().SetForceTarget(finish);
}

// --- what the clips of its model tell

void EnemyCoprocessor::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnAreaChangeExitEvent") OnAreaChangeExitEvent();
    else if (event.name == "OnAreaChangeEnterEvent") OnAreaChangeEnterEvent();
    else if (event.name == "OnFootStepEvent") OnFootStepEvent();
}

void EnemyCoprocessor::OnAreaChangeExitEvent() {
    Present(enemy->AreaExitEffectReqNo(), enemy->AreaExitSoundReqNo(), enemy->AreaExitCameraShake());
}
void EnemyCoprocessor::OnAreaChangeEnterEvent() {
    Present(enemy->AreaEnterEffectReqNo(), enemy->AreaEnterSoundReqNo(), enemy->AreaEnterCameraShake());
}
void EnemyCoprocessor::OnFootStepEvent() { Present(0, enemy->MoveSoundReqNo(), enemy->MoveCameraShake()); }

void EnemyCoprocessor::Present(std::uint32_t effect, std::uint32_t sound, std::uint8_t shake) {
    if (!enemy || !enemy->IsThereOwner()) return;
    if (effect != 0) OnEventPlayEffect(effect);
    if (sound != 0) OnEventPlaySound(sound);
    const Player* player = Hub().PlayerManager() ? Hub().PlayerManager()->GetControlPlayer() : nullptr;
    auto* cameras = Hub().BattleCameraManager();
    if (shake != 0 && cameras && player &&
        engine::Distance(player->Position(), enemy->Position()) < CameraShakeDistance)
        cameras->ShakeCamera(shake);
}
