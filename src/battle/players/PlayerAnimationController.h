#pragma once

#include "battle/actors/AnimationControllerBase.h"

class PlayerAnimationEventTrigger;
class UpperBodyControler;

/// Moves a player's model in a battle.
class PlayerAnimationController : public AnimationControllerBase {
public:
    static constexpr std::string_view AvoidKey = "isAvoid", BuildingKey = "buildingPattern", SkillKey = "skillId",
                                      SpellKey = "spellPattern", FinishCastTimeKey = "finishCastTime", WinKey = "win",
                                      WalkKey = "walk", StandKey = "stand", HIdleKey = "hidle";

    /// Nothing moves until it has a body.
    void Setup();
    void SetBody(engine::SceneObject* body, std::uint32_t motionType);
    void Clear();
    void UpdateLogic(RoomFrame battleFrame) { UpdateStopFrame(battleFrame); }

    void StartStopFrame() override;
    void FinishStopFrame() override;
    void Move(float moveSpeed) override;
    void MoveOnlyParam(float moveSpeed);
    void MoveStop() override;
    bool IsMoving() const { return moveSpeed > 0; }
    void Attack(int attackId) override;
    bool IsAttackFinished(int attackId) const override;
    void FinishAttack() override;
    void PlayActionMotion(std::uint32_t actionId, float fadeDuration) override;
    void ToIdle() override;
    bool IsIdle() const;
    void ResetIdle();
    void Reset();

    void Avoid(bool isAvoid);
    void Wince();
    bool IsWinceFinished() const;
    void KnockBack();
    void Blow();
    bool IsFinishWakeUp() const;
    void Guard();
    bool IsFinishGuard() const;
    void Faint();
    void Paralysis();
    void ResetDamage();
    void Death();
    bool IsDeathLoop() const;
    void Revive();
    bool IsFinishRevive() const;

    void BuildingUp();
    void Building();
    bool IsFinishBuilding() const;
    void FinishBuilding();
    void UseSkill(std::uint32_t useSkillId);
    bool IsFinishSkill() const;
    void FinishSkill();
    void ResetSkill();
    void SetCastTime();
    void FinishCastTime();
    void UseSpell(std::int32_t spellPattern);
    void FinishUseSpell();
    bool IsFinishUseSpell(std::int32_t useSpellId) const;

    void Win();
    void Walk();
    void Stand();
    void HIdle();
    bool IsFinishedWinAnim() const;
    void SetPitch(float pitch);
    void SetYaw(float yaw);
    void ResetPitch();
    void ResetYaw();

    PROPERTY(engine::Ref<PlayerAnimationEventTrigger>, EventTrigger)
    PROPERTY(bool, DoingAction, false)
    PROPERTY(std::uint32_t, MotionType, 0)

private:
    float moveSpeed = 0;
    std::uint32_t skillFinishAnimNameHash = 0;
    engine::Ref<UpperBodyControler> upperBodyController;
};
