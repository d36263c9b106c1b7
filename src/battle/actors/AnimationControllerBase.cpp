#include "battle/actors/AnimationControllerBase.h"

using engine::Animator;

namespace {

constexpr float FinishedTime = 0.99f, IdleFade = 0.5f;

bool HasFinished(const Animator& animator, std::uint32_t hash) {
    return animator.StateHash() == hash && animator.NormalizedTime() > FinishedTime;
}

}  // namespace

void AnimationControllerBase::Attack(int attackId) {
    animator->SetInt(AttackIdKey, attackId);
    attackHash = Animator::Hash("Base Layer.Attack.Attack" + std::to_string(attackId));
}

bool AnimationControllerBase::IsAttackFinished(int) const { return HasFinished(*animator, attackHash); }

void AnimationControllerBase::PlayActionMotion(std::uint32_t actionId, float fadeDuration) {
    if (IsCreated() && !animators.empty()) animators[0]->CrossFade("Action" + std::to_string(actionId), fadeDuration);
}

void AnimationControllerBase::ToIdle() {
    if (IsCreated() && !animators.empty()) animators[0]->CrossFade("Idle", IdleFade);
}

void AnimationControllerBase::SetStopFrame(RoomFrame stopFrame, RoomFrame delayFrame) {
    stopFinishFrame = stopFrame;
    stopDelayFinishFrame = delayFrame;
    if (delayFrame == RoomFrame{}) StartStopFrame();
}

void AnimationControllerBase::UpdateStopFrame(RoomFrame battleFrame) {
    if (stopDelayFinishFrame >= RoomFrame{1}) {
        if (battleFrame < stopDelayFinishFrame) return;
        StartStopFrame();
        stopDelayFinishFrame = {};
    } else if (stopFinishFrame > RoomFrame{} && battleFrame >= stopFinishFrame) {
        FinishStopFrame();
        stopFinishFrame = {};
    }
}

void AnimationControllerBase::SetInt(std::string_view key, int value) {
    ForEach([=](Animator& part) { part.SetInt(key, value); });
}
void AnimationControllerBase::SetBool(std::string_view key, bool value) {
    ForEach([=](Animator& part) { part.SetBool(key, value); });
}
void AnimationControllerBase::SetFloat(std::string_view key, float value) {
    ForEach([=](Animator& part) { part.SetFloat(key, value); });
}
void AnimationControllerBase::SetTrigger(std::string_view key) {
    ForEach([=](Animator& part) { part.SetTrigger(key); });
}
void AnimationControllerBase::SetEnabled(bool enabled) {
    ForEach([=](Animator& part) { part.SetEnabled(enabled); });
}

bool AnimationControllerBase::IsFinish(std::uint32_t hash) const {
    return !IsCreated() || (!animators.empty() && HasFinished(*animators[0], hash));
}
bool AnimationControllerBase::IsPlaying(std::uint32_t hash) const {
    return IsCreated() && !animators.empty() && animators[0]->StateHash() == hash;
}
