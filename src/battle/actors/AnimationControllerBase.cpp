/*
 * Drives a model's animators and tells whether a state is playing or has played through. The
 * setters reach every part through ForEach, while cross-fades and state questions go to the first
 * part; attacks use `animator`. A hold is only noted by SetStopFrame, and UpdateStopFrame has to
 * be called as the battle goes on to start a delayed one and to end it.
 */
#include "battle/actors/AnimationControllerBase.h"

#include <charconv>
#include <cstring>

using engine::Animator;

namespace {

constexpr float FinishedTime = 0.99f, IdleFade = 0.5f;

// An animator that has already moved on to another state counts as not finished.
bool HasFinished(const Animator& animator, std::uint32_t hash) {
    return animator.StateHash() == hash && animator.NormalizedTime() > FinishedTime;
}

/// A numbered state, named without taking memory.
template <class Number>
std::uint32_t StateHash(std::string_view name, Number number) {
    // Name and digits must fit in here: the longer name has 24 characters and an int at most 11,
    // which makes 35.
    char text[48];
    std::memcpy(text, name.data(), name.size());
    const char* end = std::to_chars(text + name.size(), std::end(text), number).ptr;
    return Animator::Hash({text, static_cast<std::size_t>(end - text)});
}

}  // namespace

void AnimationControllerBase::Attack(int attackId) {
    animator->SetInt(AttackIdKey, attackId);
    attackHash = StateHash("Base Layer.Attack.Attack", attackId);
}

// The argument plays no part: the answer is about the latest Attack.
bool AnimationControllerBase::IsAttackFinished(int) const { return HasFinished(*animator, attackHash); }

void AnimationControllerBase::PlayActionMotion(std::uint32_t actionId, float fadeDuration) {
    if (IsCreated() && !animators.empty()) animators[0]->CrossFade(StateHash("Action", actionId), fadeDuration);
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
    // Both values are battle frames, not durations. With delay 15 and stop 20, the hold starts at
    // frame 15 and ends at 20. One call does only one of the two, so a first call at frame 25
    // starts it and the next ends it.
    if (stopDelayFinishFrame >= RoomFrame{1}) {
        if (battleFrame < stopDelayFinishFrame) return;
        StartStopFrame();
        stopDelayFinishFrame = {};
    } else if (stopFinishFrame > RoomFrame{} && battleFrame >= stopFinishFrame) {
        FinishStopFrame();
        // Cleared here as well, so that an override which doesn't do it isn't called again on each
        // update.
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
    // True before the model is there, so nobody waits for it; a created model without animators
    // gives false.
    return !IsCreated() || (!animators.empty() && HasFinished(*animators[0], hash));
}
bool AnimationControllerBase::IsPlaying(std::uint32_t hash) const {
    return IsCreated() && !animators.empty() && animators[0]->StateHash() == hash;
}
