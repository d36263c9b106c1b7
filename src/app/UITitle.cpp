#include "app/UITitle.h"

#include "engine/Animation.h"
#include "engine/Assets.h"
#include "ui/CommonButton.h"

REGISTER_COMPONENT(UITitle)

namespace {
constexpr float targetAlpha = 0.3f, idleDuration = 1, startedDuration = 0.1f;
constexpr engine::Ease idleEase = engine::Ease::InQuad, startedEase = engine::Ease::InFlash;
}

void UITitle::SetStartButtonOnClick(engine::Action action) {
    screenButton->Setup(engine::Bind(this, [action](const std::any&) { engine::RunGuarded("start button", action); }));
}

void UITitle::SetMenuButtonOnClick(engine::Action action) {
    menuButton->Setup(engine::Bind(this, [action](const std::any&) { engine::RunGuarded("menu button", action); }));
}

void UITitle::ActivateButton() { screenButton->interactable = menuButton->interactable = true; }
void UITitle::InactivateButton() { screenButton->interactable = menuButton->interactable = false; }
void UITitle::InactivateMenuButton() { menuButton->interactable = false; }

void UITitle::Pulse(float duration, engine::Ease ease) {
    StopAnimation();
    tween = engine::Play(engine::Fade(startLogo, targetAlpha, duration).SetEase(ease).Repeat(-1, engine::Loop::Yoyo));
}

void UITitle::StartIdleAnimation() { Pulse(idleDuration, idleEase); }
void UITitle::StartTapAnimation() { Pulse(startedDuration, startedEase); }

void UITitle::StopAnimation() {
    if (!tween) return;
    engine::Stop(tween);
    tween = {};
    startLogo->color = {1, 1, 1, 1};
}

void UITitle::RestartBgAnim() { bgAnimator->SetTrigger(engine::Animator::Hash("Restart")); }

void UITitle::SetBackGround(const engine::Template& background) {
    background.Make(bgRoot);
    defaultBgObj->SetActive(false);
}
