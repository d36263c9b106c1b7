#include "battle/players/UpperBodyControler.h"

#include <cmath>
#include <numbers>

#include "engine/Clock.h"

REGISTER_COMPONENT(UpperBodyControler)

void UpperBodyControler::PitchAnimation(float timeLength, float angle, float agility) {
    pitchTimeLength = timeLength;
    pitchStartTime = engine::Clock::Get().Now().InSeconds();
    pitchAngle = angle;
    pitchAgility = agility;
    pitchState = animator ? animator->StateHash() : 0;
}

void UpperBodyControler::FinishPitchAnimation() {
    pitchTimeLength = -1;
    pitch = pitchAngle = 0;
}

void UpperBodyControler::OnStart() {
    animator = Object()->Get<engine::Animator>();
    baseYaw = yawTransform->LocalEuler();
    basePitch = pitchTransform->LocalEuler();
}

void UpperBodyControler::OnFrame() {
    pitchTransform->SetLocalEuler(basePitch);
    yawTransform->SetLocalEuler(baseYaw);
    if (pitchTimeLength <= 0) return;
    const auto passed = static_cast<float>(engine::Clock::Get().Now().InSeconds() - pitchStartTime);
    if (passed > pitchTimeLength || (animator && animator->StateHash() != pitchState)) return FinishPitchAnimation();
    const float swing = (1 - std::cos(2 * std::numbers::pi_v<float> * passed / pitchTimeLength)) / 2;
    pitch = pitchAngle * std::min(1.0f, pitchAgility * swing);
}

void UpperBodyControler::OnLateFrame() {
    if (pitch != 0) pitchTransform->SetLocalEuler(pitchTransform->LocalEuler() + engine::Vec3(pitch, 0, 0));
    if (yaw != 0) yawTransform->SetLocalEuler(yawTransform->LocalEuler() + engine::Vec3(0, yaw, 0));
}

void UpperBodyControler::OnClipEvent(const engine::ClipEvent& event) {
    constexpr float UsualAgility = 2;
    if (event.name == "OnPitch" && animator)
        PitchAnimation(animator->StateLength() - event.time, static_cast<float>(event.number), UsualAgility);
}
