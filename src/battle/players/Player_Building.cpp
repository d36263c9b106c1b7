#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAnimationEventTrigger.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/WeaponModelController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/BattleBuildingManager.h"
#include "engine/Physics.h"
#include "gameplay_common/GameSound.h"
#include "realtime/ActionHistoryManager.h"

using Trigger = PlayerAnimationEventTrigger::BuildingTrigger;

BattleBuilding* Player::CarriedBuilding() const {
    return HaveReadyBuilding() ? bsm->BattleBuildingManager()->GetActor(ReadyBuildingId()) : nullptr;
}

/// False when the clip has not come there yet.
bool Player::TakeBuildingTrigger() {
    PlayerAnimationEventTrigger* clip = animationController->EventTrigger();
    if (!clip || clip->CurBuildingTrigger() != Trigger::BuildingThrowStart) return false;
    clip->SetCurBuildingTrigger(Trigger::None);
    return true;
}

// --- lifting and carrying

void Player::ReadyBuilding(std::uint32_t skillId, std::uint32_t skillLevel, std::uint32_t readyBuildingId,
                           std::uint32_t optionId) {
    To(&Player::ReadyBuildingLogic);  // a throw that still goes on ends with the building it has
    SetReadyBuildingId(readyBuildingId);
    SetBuildingOptionId(optionId);
    SetReadySkillId(skillId);
    SetReadySkillLevel(skillLevel);
}

bool Player::ReadyBuildingLogic(Signal signal) {
    constexpr std::uint32_t liftSound = 49;
    if (signal == Signal::Enter) {
        SetIsSuperArmor(true);
        SetCurState(State::ReadyBuilding);
        EnabledWeapons(false, true, true);
        animationController->BuildingUp();
        if (auto* sounds = bsm->SoundPlayerBattle().Get())
            sounds->Request(liftSound, OwenerActorId(), Object(), nullptr, nullptr);
    } else if (signal == Signal::Execute && CurState() != State::ReadyBuilding) {
        TellPlaceInTime();
    } else if (signal == Signal::Execute) {
        if (!HaveReadyBuilding()) return To(&Player::IdleLogic), true;  // it was taken from him
        BattleBuilding* building = CarriedBuilding();
        if (!building || !building->IsLoaded()) return true;
        building->Object()->SetActive(true);
        building->StartReadyBuildingAnim(weaponController ? weaponController->Object() : Object());
        SetCurState(State::ReadyBuildingIdle);
        SetIsSuperArmor(false);
        if (auto* clip = animationController->EventTrigger().Get()) clip->SetCurBuildingTrigger(Trigger::None);
    } else if (signal == Signal::Exit) {
        SetIsSuperArmor(false);
    }
    return true;
}

void Player::CheckPutonBuilding() {
    SetCanPutOnBuilding(false);
    if (!CarriedBuilding()) return;
    using Util = OstravinsBattleUtil;
    const Vec3 forward = Forward(), put = Position() + forward * BuildingPutForwardDistance;
    engine::Collider* found = nullptr;
    engine::RayHit hit;
    const bool isFrontFree =
        engine::Physics::OverlapSphere(put, 1, Util::BuildingPutonCheckLayer, {&found, 1}) == 0 &&
        !engine::Physics::Raycast(
            Position(), forward, BuildingSize / 2 + BuildingPutForwardDistance, Util::BuildingPutonCheckMapLayer, hit);
    SetStepBackOnBuilding(!isFrontFree && engine::Physics::OverlapBox(
                                              Position() - forward * 1.25f + engine::Up, CheckBehindExtents / 2.0f,
                                              Object()->Rotation(), Util::PlayerPositionCheckLayer, {&found, 1}) == 0);
    SetCanPutOnBuilding(isFrontFree || StepBackOnBuilding());
    bsm->UpdateBuildMarker(put, CanPutOnBuilding());
}

/// Others may hear what struck him before they see him lift it.
void Player::TellPutAway() {
    bsm->ActionHistoryManager()->RegistReadySkillCommand(
        bsm->GameFrame(), bsm->GameTime(), ReadySkillId(), 0, 0, 0, *this, true);
}

// --- throwing

void Player::BuildingByInput() {
    const BattleBuilding* building = CarriedBuilding();
    if (!building || !building->IsActive() || !building->IsReady()) return;
    const Vec3 target = Position() + Forward() * (StepBackOnBuilding() ? -BuildingSize / 2 : BuildingSize);
    if (IsControlPlayer()) bsm->BattleUI()->ExecuteReadyBuilding();
    bsm->PlayerManager()->RegistBuildingCommand(ReadySkillId(), ReadySkillLevel(), BuildingOptionId(), target, *this);
    isWaitCommand = true;
}

void Player::Building() { To(&Player::BuildingLogic); }

bool Player::BuildingLogic(Signal signal) {
    if (signal == Signal::Enter) {
        SetIsSuperArmor(true);
        SetCurState(State::Building);
        animationController->Building();
        SetMoveVector(StepBackOnBuilding() ? Forward() * -BuildingStepBackSpeed : Vec3(0, 0, 0));
        buildingStepBackStartPos = Position();
    } else if (signal == Signal::Execute) {
        if (TakeBuildingTrigger()) {
            if (BattleBuilding* building = CarriedBuilding()) building->StartBuildingAnim();
            isWaitCommand = false;
        }
        if (StepBackOnBuilding() && engine::Distance(Position(), buildingStepBackStartPos) > BuildingStepBackDistance)
            SetMoveVector({0, 0, 0});
        if (animationController->IsFinishBuilding()) To(&Player::IdleLogic);
    } else {
        // Whatever breaks the throw off, the room and the others have the building already.
        if (BattleBuilding* building = CarriedBuilding()) building->StartBuildingAnim();
        SetReadyBuildingId(0);
        SetReadySkillId(0);
        SetIsSuperArmor(false);
        animationController->FinishBuilding();
        isWaitCommand = false;
        EnabledWeapons(true, true, true);
        SetMoveVector({0, 0, 0});
        if (IsControlPlayer()) bsm->ExecuteSkillUI();
    }
    return true;
}

void Player::CancelReadyBuilding(bool isAnimReset) {
    if (!HaveReadyBuilding() || CurState() == State::Building) return;  // thrown is thrown
    bsm->BattleBuildingManager()->CancelBuilding(ActorId());
    if (IsControlPlayer()) bsm->CancelBuildingUI();
    SetReadySkillId(0);
    SetReadyBuildingId(0);
    isWaitCommand = false;
    EnabledWeapons(true, true, true);
    if (isAnimReset) animationController->FinishBuilding();
}
