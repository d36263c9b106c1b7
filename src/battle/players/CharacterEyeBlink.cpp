#include "battle/players/CharacterEyeBlink.h"

#include "engine/Clock.h"
#include "engine/Crypto.h"

REGISTER_TEMPLATE(CharacterEyeBlink::TemplateName, CharacterEyeBlink)

CharacterEyeBlink::CharacterEyeBlink() : random(engine::RandomNumber()) {}

void CharacterEyeBlink::OnStart() {
    if (!isActiveEyeBlink || !faceRenderer || faceRenderer->materials.empty()) return;
    faceMat = faceRenderer->materials.front() = faceRenderer->materials.front()->Copy();
    fsm.Transition({this, &CharacterEyeBlink::StateOpen});
}

void CharacterEyeBlink::ShowEye(engine::Vec2 offset) {
    if (faceMat) faceMat->SetColor("_SubTex", {offset.x, offset.y, 0, 0});
}

void CharacterEyeBlink::Close() {
    SetCloseEye();
    fsm.Transition({this, &CharacterEyeBlink::StateClosed});
}

void CharacterEyeBlink::StateOpen(Signal signal) {
    constexpr int hundred = 100;
    if (signal == Signal::Enter) {
        checkTime = blinkInterval;
        blinkTimeRemining = blinkTime;
        forceCheckTime = forceExecuteBlinkTime;
        isEyeBlink = false;
    }
    if (signal != Signal::Execute) return;
    const float time = engine::Clock::Get().DeltaSeconds();
    if (blinkTimeRemining > 0) blinkTimeRemining -= time;
    if (forceCheckTime > 0) forceCheckTime -= time;
    if (forceCheckTime <= 0) return Close();
    if (checkTime > 0 && (checkTime -= time) <= 0) {
        if (random.IsInRange(0, hundred, randomThreshold)) checkTime = blinkInterval;
        else isEyeBlink = true;
    }
    if (isEyeBlink && blinkTimeRemining <= 0) Close();
}

void CharacterEyeBlink::StateClosed(Signal signal) {
    if (signal == Signal::Enter) blinkTimeRemining = blinkTime;
    if (signal != Signal::Execute || (blinkTimeRemining -= engine::Clock::Get().DeltaSeconds()) > 0) return;
    SetOpenEye();
    fsm.Transition({this, &CharacterEyeBlink::StateOpen});
}
