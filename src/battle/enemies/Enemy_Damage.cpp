#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/players/NodeData.h"
#include "battle/players/ShadowController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEvent.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Media.h"
#include "gameplay_common/CombatArithmetic.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "looks/Standing.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableDefines.h"

using Ostravins::ActorType;

namespace {

constexpr std::uint32_t SandEffectId = 405, EffectFinishTrigger = 7, ParalysisSizeTrigger = 8;
constexpr float DestroyBlowSpeed = 9, BlowBrake = 0.2f;

template <class Row>
std::shared_ptr<Quon::BinarySheet::Accessor<Row>> Sheet(std::uint32_t id) {
    return BattleSceneManager::TableAccessorManager()->GetAccessor<Row>(id);
}

bool IsDying(Enemy::State state) {
    return state == Enemy::State::Dead || state == Enemy::State::DeathBlow || state == Enemy::State::DeadWait;
}

}  // namespace

void Enemy::ReceivedDamage(DamageCommand cmd) {
    auto& parameter = *ActorParameter();
    if (parameter.Hp <= 0 && cmd.RemainHp < 1) return;
    offenseId = OstravinsSharedUtil::ConvertActorIdToWithType(cmd.OffenseActorId, cmd.OffenseActorType);
    coprocessor->OnEventDamage(cmd.Damage, cmd.RemainHp, cmd.IsHeal);
    ActorBase::ReceivedDamage(cmd);
    if (!IsBoss()) OnDamaged();
    if (parameter.Hp > 0) {
        if (IsDead()) SetIsReviveFromLag(true);
    } else if (!IsBoss()) OnDead();  // a boss dies when the room says so
}

void Enemy::OnDamaged() {
    SetIsDamaged(true);
    if (zako->Provoke()) currentAIPlanInterval = 0;
}

void Enemy::Wince(bool isFaint) {
    if (isAbilityMusou) return;
    coprocessor->OnEventWince();
    SetIsFaint(isFaint);
}

void Enemy::Faint() { coprocessor->OnEventFaint(); }
void Enemy::HitStop(int hitStopFrame, int delayFrame) { coprocessor->OnEventHitStop(hitStopFrame, delayFrame); }
void Enemy::Down(float time) { coprocessor->OnEventDown(time); }
void Enemy::Paralysis() { coprocessor->OnEventParalysis(); }

void Enemy::RiseStAilment(command::StAilmentCommand& command) {
    using Row = Ostravins::Master::StAilmentMasterData;
    using Type = Ostravins::Master::StAilmentType;
    Row row;
    const auto sheet = Sheet<Row>(Ostravins::TableDefines::StAilmentDataNameCrc32);
    if (!sheet || !sheet->FindUInt32(command.StAilmentId, row)) return;
    if (row.Type == Type::Faint) Faint();
    if (row.Type == Type::Paralysis) Paralysis();
    coprocessor->OnEventStAilment(row);
}

bool Enemy::CanHit(const HitEventManager_HitEvent& hitEvent) const {
    if (isHidden) {
        // Only magic reaches what hides.
        Ostravins::Master::DamageParamMasterData row;
        const auto sheet =
            Sheet<Ostravins::Master::DamageParamMasterData>(Ostravins::TableDefines::DamageParamDataNameCrc32);
        if (sheet && sheet->FindCompositeKey(hitEvent.AttackId, hitEvent.Level, row) &&
            !Ostravins::OstravinsDamageParameter::IsMagicSource(row.DamageSource))
            return false;
    }
    return ActorBase::CanHit(hitEvent);
}

void Enemy::SetSuperArmor(SuperArmorType type) {
    superArmorFlag |= 1u << static_cast<unsigned>(type);
    SetIsSuperArmor(true);
}

void Enemy::ClrSuperArmor(SuperArmorType type) {
    superArmorFlag &= ~(1u << static_cast<unsigned>(type));
    SetIsSuperArmor(superArmorFlag != 0);
}

void Enemy::Die() {
    SetIsReviveFromLag(false);
    SetIsEnableAI(false);
    if (!std::exchange(isStatusDead, true)) coprocessor->OnEventDeath();
}

void Enemy::Revive() {
    if (IsReceiveDestroyCommand()) return;
    isStatusDead = false;
    ClearDestroyBlow();
    SetIsReviveFromLag(false);
    SetIsEnableAI(true);
    nextAIStateReserv.reset();  // decided in its former life
    BattleSceneManager().UpdateActorHp(ActorType::Enemy, ActorId(), ActorParameter()->Hp, ActorParameter()->MaxHp);
    animationController->ResetDamage();
    SetNextState(State::Idle, true);
}

void Enemy::OnDead() {
    Die();
    if (!IsDying(CurrentMainState())) PlayDestroyBlow(nullptr);
}

void Enemy::PlayDestroyBlow(ActorBase* offense) {
    if (IsBoss()) return;
    Die();
    ActorParameter()->Hp = 0;
    isDestroyBlow = true;
    ActorBase* attacker = nullptr;
    if (isNeedDestroyBlow) {
        attacker = BattleSceneManager().GetActor(offenseId);
        if (!attacker) attacker = offense;
    }
    if (!attacker) {
        SetNextState(State::Destroy, false);
        return;
    }
    Vec3 from = attacker->Position();
    if (attacker->ActorType() == ActorType::Bullet)
        if (const auto* hits = attacker->HitCollisionController())
            if (const auto* trigger =
                    hits->AttackHitTriggers().empty() ? nullptr : hits->AttackHitTriggers().front().Get())
                from = trigger->StartPosition();
    Blow(from, static_cast<float>(BlowMaxDist()), DestroyBlowSpeed, MasterEnemyParam().BlowWeight, false);
}

void Enemy::ClearDestroyBlow() {
    isDestroyBlow = false;
    hitCollisionController->ActivateDefenseHitCollision();
}

void Enemy::Blow(Vec3 hitPosition, float power, float speed, int weight, bool isFaint) {
    if (isAbilityMusou) return;
    coprocessor->OnEventBlow(hitPosition, power);
    CalcBlowVector(hitPosition, power, speed, weight != 0 ? weight : MasterEnemyParam().Weight,
                   BattleSceneManager().GameRealTime(), isFaint, false);
    transitonBlowFinishTime = actionTime;
    if (actionTime > 0) SetNextState(isDestroyBlow ? State::DeathBlow : State::Blow, isDestroyBlow);
    if (!isDestroyBlow) return;
    blowSpeed *= 2;
    SetMoveVector({0, 0, 0});
    FaceHitPosition();
    hitCollisionController->DeactivateDefenseHitCollision();
}

void Enemy::KnockBack(Vec3 hitPosition, float power, float speed, bool isGuard, bool isFaint) {
    if (isAbilityMusou) return;
    coprocessor->OnEventKnockBack(hitPosition, power, isGuard);
    CalcKnockBackVector(hitPosition, power, speed, BattleSceneManager().GameRealTime(), isFaint);
    if (actionTime > 0) SetNextState(State::Blow, false);
}

float Enemy::ActionSeconds() const { return BattleSceneManager().GameRealTime() - actionStartTime; }

bool Enemy::BlowLogic(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            FaceHitPosition();
            hitCollisionController->DeactivateDefenseHitCollision();
            if (isDestroyBlow) animationController->DeathBlow();
            else {
                animationController->Blow();
                SetMoveVector(moveDist);
            }
            playSandEffect();
            break;
        case Signal::Execute: {
            if (blowSpeed > 0) blowSpeed = std::max(blowSpeed - BlowBrake, 0.0f);
            SetMoveVector(blowNormal * blowSpeed);
            if (isDestroyBlow) {
                if (IsEndFestroyBlow) TransitionState(State::Destroy);
            } else if (ActionSeconds() > actionTime) FinishDamage();
            break;
        }
        case Signal::Exit:
            StopEffect(knockbackEffectHandle);
            SetMoveVector({0, 0, 0});
            hitCollisionController->ActivateDefenseHitCollision();
            if (GetNextState() == State::Blow) break;
            if (IsBoss()) nextAIStateReserv.reset();  // told for where it was
            OnFinishedAction();
            break;
    }
    return true;
}

bool Enemy::DeathBlowLogic(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            SetCurrentMainState(State::DeathBlow);
            FaceHitPosition();
            hitCollisionController->DeactivateDefenseHitCollision();
            animationController->DeathBlow();
            playSandEffect();
            break;
        case Signal::Execute:
            if (animationController->IsBlowPlaying()) {
                if (blowSpeed > 0)
                    blowSpeed = std::max(blowSpeed - static_cast<float>(Div(GetBlowWeight(), blowWeightRatio)), 0.0f);
                SetMoveVector(blowNormal * blowSpeed);
            }
            // The death itself takes this step too while it still flies.
            if (ActionSeconds() > transitonBlowFinishTime && CurrentMainState() == State::DeathBlow)
                TransitionState(State::Destroy);
            break;
        case Signal::Exit:
            SetMoveVector({0, 0, 0});
            StopEffect(knockbackEffectHandle);
            break;
    }
    return true;
}

bool Enemy::KnockBackLogic(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            FaceHitPosition();
            animationController->KnockBack();
            playSandEffect();
            SetMoveVector(moveDist);
            break;
        case Signal::Execute:
            knockbackSpeed -= static_cast<float>(Div(GetBaseWeight(), knockbackWeightRatio));
            SetMoveVector(knockbackNormal * knockbackSpeed);
            if (ActionSeconds() > actionTime || knockbackSpeed < 0) {
                FinishDamage();
                SetMoveVector({0, 0, 0});
            }
            break;
        case Signal::Exit:
            StopEffect(knockbackEffectHandle);
            SetMoveVector({0, 0, 0});
            break;
    }
    return true;
}

void Enemy::playSandEffect() {
    StopEffect(knockbackEffectHandle);
    if (efxPlayer) knockbackEffectHandle = efxPlayer->Play(SandEffectId, ActorId(), Object(), true, true, true);
}

void Enemy::StopEffect(std::uint32_t& handle) {
    if (handle != 0 && efxPlayer) efxPlayer->StopHandleID(handle);
    handle = 0;
}

/// Back from a reaction: to the next ailment that holds it, or to itself.
void Enemy::ChangeAfterDamageState() {
    const auto& ailments = *StAilmentController();
    if (ailments.Paralysis().IsActive) SetNextState(State::Paralysis, false);
    else SetNextState(IsFaint() || ailments.Faint().IsActive ? State::Faint : State::Idle, false);
}

void Enemy::FinishDamage() {
    animationController->ResetDamage();
    ChangeAfterDamageState();
}

bool Enemy::FaintLogic(Signal signal) {
    const auto& ailments = *StAilmentController();
    switch (signal) {
        case Signal::Enter:
            animationController->Faint();
            residentEffectHandle = PlayOnNode(FaintEffectId, NodeData()->TransStEffectA, infoRoot, nullptr);
            break;
        case Signal::Execute:
            if (ailments.Faint().IsActive) break;
            animationController->Loop(false);
            FinishDamage();
            break;
        case Signal::Exit:
            StopEffect(residentEffectHandle);
            SetIsFaint(false);
            break;
    }
    return true;
}

bool Enemy::ParalysisLogic(Signal signal) {
    switch (signal) {
        case Signal::Enter:
            SetCurrentMainState(State::Paralysis);
            animationController->Faint();
            if (const std::uint8_t size = MasterEnemyParam().SizeType; size <= 2)
                paralysiseEffectExtension.SetTrigger(ParalysisSizeTrigger + size);
            residentEffectHandle =
                PlayOnNode(ParalysisEffectId, NodeData()->TransStEffectB, Object(), &paralysiseEffectExtension);
            SetIsFaint(false);
            break;
        case Signal::Execute:
            if (StAilmentController()->Paralysis().IsActive) break;
            animationController->Loop(false);
            FinishDamage();
            break;
        case Signal::Exit:
            if (efxPlayer) efxPlayer->KickTriggerHandleID(residentEffectHandle, EffectFinishTrigger);
            residentEffectHandle = 0;
            break;
    }
    return true;
}

void Enemy::ReceiveDestroyCommand(std::uint8_t) {
    SetOutsideMode(false);
    if (CurrentMainState() == State::Reset) ExecuteDestroy();
    else if (!IsReceiveDestroyCommand()) {
        Die();
        if (!IsDying(CurrentMainState())) SetNextState(State::Destroy, false);
        SetIsReceiveDestroyCommand(true);
    }
    SetIsEnableAI(false);
}

bool Enemy::IsOnDeadSummonInvoke() const {
    const auto& extra = zako->ExtraParam();
    return extra.Condition == 1 && (extra.Type == 1 || extra.Type == 2);
}

/// However it goes, it gives back what it holds.
void Enemy::LeaveBattle() {
    SetIsActive(false);
    if (std::exchange(isDestroyed, true)) return;
    auto& bsm = BattleSceneManager();
    taken.BreakOff();
    bsm.ForgetBrood(ActorId());
    coprocessor->OnEventDestroy();
    ParamContainer()->StatusEffectContainer().Clear();
    bsm.RemoveActorUI(ActorType::Enemy, ActorId());
    shadow->SetRoot(Object());
    shadow->SetEnabled(false);
    bsm.EnemyManager()->AddDestroyObject(ActorId());
    bsm.EnemyManager()->RemoveEnemyIdent(MasterId(), ActorId());
}

void Enemy::ExecuteDestroy() {
    if (!isDestroyed && IsOnDeadSummonInvoke()) BattleSceneManager().SpawnEnemy(*this, 0, 0);
    LeaveBattle();
}

void Enemy::ForceExecuteDestroy() {
    SetIsReceiveDestroyCommand(true);
    SetIsEnableAI(false);
    LeaveBattle();
}

void Enemy::ExecuteEscape() {
    BattleSceneManager().OnDeadEnemy(ActorId());
    ExecuteDestroy();
}

void Enemy::SetEscapeShader() {
    if (!modelRenderer) return;
    const auto fading = std::make_shared<engine::Material>(looks::FadingMaterial);
    if (!modelRenderer->materials.empty())
        fading->SetColor(looks::MainTexture, modelRenderer->materials[0]->GetColor(looks::MainTexture));
    modelRenderer->materials = {fading};
    SetEscapeColor(1);
}

void Enemy::SetEscapeColor(float a) {
    if (!modelRenderer) return;
    for (const auto& material : modelRenderer->materials) material->SetFloat(looks::Transparency, a);
}
