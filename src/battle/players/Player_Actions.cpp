#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/PlayerTimeLinePlayer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitCollisionController.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableDefines.h"

using namespace Ostravins::Master;
using Ostravins::TableDefines;

namespace {

constexpr float metres = 100;  // the sheets count in centimetres

struct Aim {
    float pitch, yaw;
};
/// How far the upper body turns when it strikes while it runs, by weapon type.
constexpr Aim maleAims[] = {{30, -20}, {20, -10}, {30, -10}, {30, -10}, {0, 0}, {30, -20}};
constexpr Aim otherAims[] = {{45, -35}, {35, -40}, {25, -20}, {40, 0}, {0, 0}, {45, -35}};

}  // namespace

// --- what its weapon can do

void Player::CreateAttackData() {
    const auto* sheets = BattleSceneManager::TableAccessorManager();
    const auto weapons = sheets->GetAccessor<PlayerWeaponActionMaster>(TableDefines::PlayerWeaponActionDataNameCrc32);
    const auto attacks = sheets->GetAccessor<PlayerAttackMasterList>(TableDefines::PlayerAttackListNameCrc32);
    currentAttackData = nullptr;
    actionMasterData.clear();
    moveActionMasterData.clear();
    const auto weapon = static_cast<std::uint32_t>(WeaponType());
    if (PlayerWeaponActionMaster row; weapons && attacks && weapons->FindUInt32(weapon, row)) {
        const auto add = [&](std::vector<ActorActionData>& list, std::uint32_t id) {
            ActorActionData& action =
                list.emplace_back(engine::List<HitNodeType>{HitNodeType::RightHand}, engine::List<std::uint32_t>{id});
            PlayerAttackMasterList attack;
            if (!attacks->FindUInt32(id, attack)) return;
            action.AttackId = attack.AttackId;
            action.CollisionLength = attack.AutoTargetRange;
            action.CoolTime = static_cast<float>(attack.CoolTime) / 1000;
        };
        for (const std::uint32_t id : row.ActionIdsValue(*weapons)) add(actionMasterData, id);
        for (const std::uint32_t id : row.MoveActionIdsValue(*weapons)) add(moveActionMasterData, id);
        SetAttackData(0);
        if (currentAttackData) SetAutoTargetRange(static_cast<float>(currentAttackData->CollisionLength) / metres);
    }
    SetLockOnTargetType(::Ostravins::ActorType::None);
    SetAutoTargetActorType(::Ostravins::ActorType::None);
    if (weapon < 1 || weapon > std::size(maleAims)) return;
    const bool isMale = playerData.Gender == Ostravins::GenderType::Male;
    const Aim& aim = (isMale ? maleAims : otherAims)[weapon - 1];
    moveAttackAdjustPitch = aim.pitch, moveAttackAdjustYaw = aim.yaw;
}

void Player::SetAttackData(std::int32_t) {
    currentAttackData = actionMasterData.empty() ? nullptr : &actionMasterData.front();
}

// --- attacks

bool Player::AttackLogic(Signal signal) {
    if (signal == Signal::Enter) {
        // Others may still see him on his way to where he strikes: there he slides on.
        actionFrame = !IsControlPlayer() && (isAdded || CurState() == State::Move) ? MoveFrame() : 0;
        if (std::exchange(isAdded, false)) SetMoveTargetPosition(moveCommand.MoveCommand.TargetPosition);
        SetCurState(State::Attack);
        ForceMoveStop();
        animationController->MoveStop();
        SetAttackCount(AttackCount() + 1);
        SetAttackData(AttackCount());
        SetIsUnlockAttack(false);
        animationController->Attack(0);
        HitCollisionController()->DeactivateAllAttackHitCollision();
        SetCurrentActionId(currentAttackData ? currentAttackData->AttackId : 0);
        const Vec3 target = curCommand.AttackCommand.TargetPosition;
        Object()->LookAt({target.x, Position().y, target.z});
        SetCurrentActionLevel(1);
        timeLine->Start(bsm->PlayerManager()->GetAttackTimeLineFlowData(CurrentActionId()));
    } else if (signal == Signal::Execute) {
        isWaitCommand = false;
        if (!IsControlPlayer() && actionFrame >= 0) SlideOn();
        if (IsMoveAttack() && animationController->DoingAction() && StopMoveAttack()) {
            ForceMoveStop();
            animationController->MoveStop();
            animationController->SetPitch(moveAttackAdjustPitch);
            animationController->SetYaw(moveAttackAdjustYaw);
            SetIsMoveAttack(false);
            SetStopMoveAttack(false);
        }
        EndPlayedOutAction();
    } else {
        SetIsMoveAttack(false);
        animationController->ResetPitch();
        animationController->ResetYaw();
        timeLine->Reset();
        ForceMoveStop();
        HitCollisionController()->DeactivateAllAttackHitCollision();
    }
    return true;
}

/// Others can name actions that this client doesn't know, and a timeline can forget to end.
void Player::EndPlayedOutAction() {
    if (timeLine->IsOver()) ToIdle();
}

void Player::ActivateAttackCollision(HitNodeType nodeType, std::uint32_t damageParamId, std::uint32_t riseId,
                                     std::uint32_t collisionWidth, std::uint32_t collisionHeight) {
    if (!IsControlPlayer()) return;
    ::HitCollisionController& hits = *HitCollisionController();
    hits.SetAttackCollisionSize(
        nodeType, static_cast<float>(collisionWidth) / metres, static_cast<float>(collisionHeight) / metres);
    hits.SetAttackInfo(nodeType, damageParamId, CurrentActionLevel(), riseId, 1, 0, false, false);
    hits.ActivateAttackHitCollision(nodeType);
}

void Player::DeactivateAttackCollision(HitNodeType nodeType) {
    if (IsControlPlayer()) HitCollisionController()->DeactivateAttackHitCollision(nodeType);
}

bool Player::GetAttackCollisionTransform(HitNodeType nodeType, engine::SceneObject*& transform) const {
    return HitCollisionController()->GetCollisionTransform(nodeType, transform);
}
bool Player::GetAttackCollisionCenter(HitNodeType nodeType, Vec3& center) const {
    return HitCollisionController()->GetCollisionCenter(nodeType, center);
}
bool Player::GetAttackCollisionRotation(HitNodeType nodeType, engine::Quat& rotation) const {
    return HitCollisionController()->GetCollisionRotation(nodeType, rotation);
}
bool Player::IsAttackCollisionCapsule(HitNodeType nodeType) const {
    return HitCollisionController()->IsCapsuleCollision(nodeType);
}

void Player::EnabledWeapons(bool enabled, bool isRight, bool isLeft) {
    if (isRight && rightHandWeapon) rightHandWeapon->SetActive(enabled);
    if (isLeft && leftHandWeapon) leftHandWeapon->SetActive(enabled);
}

void Player::StartNormalAttackCoolTime() {
    if (currentAttackData) currentAttackData->StartCoolTime();
}
bool Player::IsFinishedCoolTime() const { return !currentAttackData || currentAttackData->CurrentCoolTime <= 0; }
bool Player::IsLockedInputByAttack() const { return isWaitCommand || !IsFinishedCoolTime(); }

// --- skills

void Player::UseSkill(const SkillMasterData& skillParam, std::uint32_t skillId, std::uint32_t skillLevel,
                      ::Ostravins::ActorType targetActorType, std::uint32_t targetActorId) {
    SetUseSkillId(skillParam.Id);
    *skillData = skillParam;
    if (!IsControlPlayer()) {
        const bool isSupport =
            skillParam.SkillType == SkillTypeEnumerate::Heal || skillParam.SkillType == SkillTypeEnumerate::Buff;
        SetSupportPlayerTargetId(isSupport && targetActorType == ::Ostravins::ActorType::Player ? targetActorId : 0);
    }
    To(&Player::UseSkillLogic);
    SetCurrentActionId(skillId);
    SetCurrentActionLevel(skillLevel);
}

bool Player::UseSkillLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurState(State::UseSkill);
        SetIsSuperArmor(true);
        isPassedCoolTimeTrigger = false;
        if (skillData->IsMagic == 1) EnabledWeapons(false, true, true);
        baseAutoTargetRange = autoTargetRange;
        if (skillData->SkillType == SkillTypeEnumerate::Attack && skillData->AutoTargetRange != 0) {
            SetAutoTargetRange(static_cast<float>(skillData->AutoTargetRange) / metres);
            SetAutoTarget();
            if (IsControlPlayer() && LockOnTargetId() != 0 && !IsReachAttackToLockOnTarget())
                EnemySkillMessageDraw::Hint(*bsm, MessageText("MsgTooFarAway"));
        }
        timeLine->Start(bsm->PlayerManager()->GetSkillTimeLineFlowData(skillData->Id));
    } else if (signal == Signal::Execute) {
        EndPlayedOutAction();
    } else {
        timeLine->Reset();
        SetIsSuperArmor(false);
        EnabledWeapons(true, true, true);
        ForceMoveStop();
        HitCollisionController()->DeactivateAllAttackHitCollision();
        SetAutoTargetRange(baseAutoTargetRange);
        if (!IsControlPlayer()) {  // what he aims at next his own device tells
            SetAutoTargetActorType(::Ostravins::ActorType::None);
            SetAutoTargetActorId(0);
        }
    }
    return true;
}

void Player::SetSkillCamera(bool isOpen) {
    if (!isOpen) bsm->PlayerManager()->SkillCameraFinish(*this);  // the skill itself opens it
}

void Player::ExecuteSkill() {
    if (IsControlPlayer()) bsm->ExecuteSkillUI();
}

/// An item, or a skill that was accepted and hasn't begun, is given up as well: the palette waits for it.
void Player::CancelSkill() {
    if (std::exchange(isPassedCoolTimeTrigger, false)) ExecuteSkill();
    else if (IsControlPlayer() && CurState() != State::Building) bsm->CancelSkillUI();  // thrown is spent
    SetUseSkillId(0);
    SetUseItemId(0);
}

// --- items

void Player::UseItem(const ActionCommandData& command) {
    SetUseItemId(command.UseItemCommand.ItemId);
    SetCurrentActionLevel(command.UseItemCommand.ItemLevel);
    To(&Player::UseItemLogic);
}

bool Player::UseItemLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetCurState(State::UseItem);
        SetIsSuperArmor(true);
        isPassedCoolTimeTrigger = false;
        timeLine->Start(bsm->PlayerManager()->GetItemTimeLineFlowData(UseItemId()));
    } else if (signal == Signal::Execute) {
        EndPlayedOutAction();
    } else {
        timeLine->Reset();
        SetIsSuperArmor(false);
    }
    return true;
}
