#include "framework/Fader.h"

#include <cmath>

#include "engine/PictureArea.h"

REGISTER_COMPONENT(FadeMaterial)

void FadeMaterial::OnMade() {
    Graphic::OnMade();
    SetAlpha(0);
    takesPointer = false;  // dialogs below it must stay usable; who fades locks the input
    if (!material) material = std::make_shared<engine::Material>("Fade");
}
void FadeMaterial::SetColor(engine::Color value) {
    color = {engine::Vec3(value), color.a};
    material->SetColor("_Color", value);
}
void FadeMaterial::SetRange(float range) {
    SetAlpha(range);
    material->SetFloat("_Range", 1 - range);
}
void FadeMaterial::OnPicture(engine::PictureArea& area) { area.Fill(area.place, GetColor()); }

namespace Quon::FX {

REGISTER_COMPONENT(Fader)

void Fader::Init() {
    if (fadeMaterial) fadeMaterial->SetRange(0);
    curState = State::Idle;
    curAlpha = 0;
}

void Fader::SetColor(engine::Color color) {
    if (fadeMaterial) fadeMaterial->SetColor(color);
}

void Fader::Fade(float targetAlpha, float timespan, engine::Action complete) {
    if (fadeMaterial) fadeMaterial->SetEnabled(true);
    curState = State::Fading;
    dstAlpha = targetAlpha;
    if (timespan > EPSILON && std::abs(targetAlpha - curAlpha) > EPSILON) {
        srcAlpha = curAlpha;
        completeAction = std::move(complete);
        fadeTime = timespan;
        elapsedTime = 0;
    } else {
        curAlpha = srcAlpha = targetAlpha;
        Stop(std::move(complete));
    }
}

void Fader::Stop(engine::Action complete) {
    if (curState == State::Idle) return;
    completeAction = nullptr;
    curState = State::Idle;
    if (fadeMaterial) {
        fadeMaterial->SetRange(curAlpha);
        if (curAlpha <= 0) fadeMaterial->SetEnabled(false);
    }
    engine::RunGuarded("end of a fade", complete);
}

void Fader::OnUpdate(float deltaTime) {
    if (curState != State::Fading) return;
    elapsedTime += deltaTime;
    const bool isOver = elapsedTime >= fadeTime;
    curAlpha = isOver ? dstAlpha : srcAlpha + elapsedTime / fadeTime * (dstAlpha - srcAlpha);
    if (fadeMaterial) fadeMaterial->SetRange(curAlpha);
    if (isOver) Stop(completeAction);
}

}  // namespace Quon::FX
