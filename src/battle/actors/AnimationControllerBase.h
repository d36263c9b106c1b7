#pragma once

#include <string_view>
#include <vector>

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/BattleTime.h"

/// Moves an actor's model, of which several parts may move together. Before the model is there, it does nothing.
class AnimationControllerBase : public Tavro::CustomBehaviour {
public:
    static constexpr std::string_view AttackIdKey = "attackId", MoveSpeedKey = "moveSpeed", DeathhKey = "isDeath",
                                      DamagePatternKey = "damagePattern", LoopKey = "isLoop", NextKey = "next",
                                      ActionKey = "action", ActionIdKey = "actionId", IdleKey = "idle";

    /// Holds the model still; the kinds say how.
    virtual void StartStopFrame() {}
    virtual void FinishStopFrame() { stopFinishFrame = {}; }
    virtual void Attack(int attackId);
    virtual bool IsAttackFinished(int attackId) const;
    virtual void FinishAttack() { animator->SetInt(AttackIdKey, 0); }
    virtual void Move(float moveSpeed) { animator->SetFloat(MoveSpeedKey, moveSpeed); }
    virtual void MoveStop() { Move(-1); }
    virtual void PlayActionMotion(std::uint32_t actionId, float fadeDuration);
    virtual void ToIdle();

    /// Still from `delayFrame` to `stopFrame`; at once when the delay is none.
    void SetStopFrame(RoomFrame stopFrame, RoomFrame delayFrame);
    void UpdateStopFrame(RoomFrame battleFrame);
    void SetInt(std::string_view key, int value);
    void SetBool(std::string_view key, bool value);
    void SetFloat(std::string_view key, float value);
    void SetTrigger(std::string_view key);
    void SetTrigger(std::string_view key, float) { SetTrigger(key); }
    void SetEnabled(bool enabled);
    void Next() { SetTrigger(NextKey); }
    void Loop(bool isLoop) { SetBool(LoopKey, isLoop); }
    bool IsFinish() const { return IsFinish(currentAnimHash); }
    bool IsFinish(std::uint32_t hash) const;
    bool IsPlaying(std::uint32_t hash) const;
    PROPERTY(bool, IsCreated, false)

protected:
    template <class F>
    void ForEach(F&& apply) {
        if (!IsCreated()) return;
        for (const auto& part : animators)
            if (part) apply(*part);
    }
    engine::Ref<engine::Animator> animator;
    std::vector<engine::Ref<engine::Animator>> animators;  // the first one answers questions
    std::uint32_t attackHash = 0, currentAnimHash = 0, winceAnimNameHash = 0;
    RoomFrame stopFinishFrame{}, stopDelayFinishFrame{};
};
