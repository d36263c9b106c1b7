#include "battle/hud/BattleAnim.h"

#include "engine/SceneObject.h"

REGISTER_TEMPLATE("UI/Common_Loading", BattleAnim)

void BattleAnim::Init() { isIgnoreStopEvent = false; }

void BattleAnim::StartAnim(bool inDeactiveOnFinished, bool isTouchObject) {
    deactiveOnFinished = inDeactiveOnFinished;
    if (!myAnimation) return;
    if (isTouchObject) Object()->SetActive(true);
    myAnimation->SetSpeed(1);
    myAnimation->Play();
}

void BattleAnim::StopAnim(bool isTouchObject) {
    if (!myAnimation) return;
    myAnimation->Stop();
    if (isTouchObject) Object()->SetActive(false);
}

void BattleAnim::SetTimeStartAnim(float time, bool inDeactiveOnFinished) {
    StartAnim(inDeactiveOnFinished, true);
    if (myAnimation) myAnimation->SetTime(time);
}

float BattleAnim::GetAnimTime() const { return myAnimation ? myAnimation->Time() : 0; }

void BattleAnim::ResumeAnim(float time) {
    if (!myAnimation) return;
    myAnimation->SetTime(time);
    myAnimation->SetSpeed(1);
}

void BattleAnim::OnNext() { toNextCallback(); }

void BattleAnim::OnFinish() {
    toFinishCallback();
    if (deactiveOnFinished) Object()->SetActive(false);
}

void BattleAnim::OnEventStop() {
    if (isIgnoreStopEvent || !myAnimation) return;
    myAnimation->SetSpeed(0);  // holds its pose
    animStopTime = myAnimation->Time();
    onEventStopCallback();
}

void BattleAnim::OnEventStep(int step) { onEventStepCallback(step); }

void BattleAnim::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnNext") OnNext();
    else if (event.name == "OnFinish") OnFinish();
    else if (event.name == "OnEventStop") OnEventStop();
    else if (event.name == "OnEventStep") OnEventStep(event.number);
}
