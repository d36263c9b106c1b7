#pragma once

#include <any>
#include <array>
#include <cstdint>
#include <string>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class FlipButton;

/// A hint with a picture, over a battle of the tutorial.
class TutorialMissionPopup : public Tavro::CustomBehaviour {
public:
    /// The picture is one of its own, by name; without it none shows.
    void SetParam(const std::string& title, const std::string& desc, const std::string& btnText,
                  const std::string& imageId);
    void SetButtonCallback(engine::Action callback);
    void ButtonAction(const std::any& obj);
    /// By its place among `animeNames`.
    void StartAnim(std::uint32_t index);
    void SetWindowActive(bool active) { windowRoot->SetActive(active); }

private:
    static constexpr std::array animeNames{"TutorialMissionStartAnim", "TutorialMissionClearAnim"};

    PART(engine::ClipPlayer, anim, ".");
    PART(engine::SceneObject, windowRoot);
    PART(engine::LayoutGroup, rows, "windowRoot");
    PART(engine::Text, titleText, "windowRoot/");
    PART(ChangeSpriteImage, variableImage, "windowRoot/");
    PART(engine::Text, descText, "windowRoot/");
    PART(FlipButton, button, "windowRoot/");
    engine::Action btnCallback;
};
