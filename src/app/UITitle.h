#pragma once

#include <string>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class CommonButton;

namespace engine {
class Animator;
class Template;
}  // namespace engine

/// The title screen: all of it is a start button, and there is one for the menu.
class UITitle : public Tavro::CustomBehaviour {
public:
    void SetVersionText(const std::string& text) { versionText->SetText(text); }
    void SetCampanyText(const std::string& text) { campanyText->SetText(text); }
    void SetMenuButtonText(const std::string& text) { menuButtonText->SetText(text); }
    void SetStartButtonOnClick(engine::Action action);
    void SetMenuButtonOnClick(engine::Action action);
    void ActivateButton();
    void InactivateButton();
    void InactivateMenuButton();
    void StartIdleAnimation();
    /// A quick blink after the tap.
    void StartTapAnimation();
    void StopAnimation();
    void RestartBgAnim();
    void SetBackGround(const engine::Template& background);

private:
    void Pulse(float duration, engine::Ease ease);

    PART(engine::SceneObject, bgRoot);
    PART(engine::SceneObject, defaultBgObj, "bgRoot/");
    PART(engine::Animator, bgAnimator, "bgRoot/");
    PART(CommonButton, screenButton);
    PART(engine::Image, startLogo);
    PART(CommonButton, menuButton);
    PART(engine::Text, menuButtonText, "menuButton/");
    PART(engine::Text, versionText);
    PART(engine::Text, campanyText);
    engine::TweenHandle tween;
};
