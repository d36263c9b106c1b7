/*
 * Declares the popup for one campaign gift. It can be reused: the made parts stay, while each
 * SetUp replaces the gift and the callback.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"

class ChangeSpriteImage;
class FlipButton;
class ResultAnim;
class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Container {
struct CampaignLoginBonus;
}

/// A campaign's gift of the day.
class HomeCampeignBonus : public Tavro::CustomBehaviour {
public:
    using Prefab = std::shared_ptr<engine::Template>;

    void SetResolutionScale(float scale);
    // The templates are used only while the matching part has not been made yet.
    void Init(SceneHome* home, const Prefab& itemSetPrefab, const Prefab& shinePrefab, const Prefab& glitterPrefab);
    /// Opens it after that time. The callback runs when it has closed.
    void SetUp(const Ostravins::WebApi::Container::CampaignLoginBonus& data, float delay, engine::Action callback);
    // The callback runs after the window has closed, not when closing begins.
    void Close(engine::Action callback);

private:
    PARTS(engine::SceneObject, scaleObj);
    PART(engine::SceneObject, rect);
    // The image on `rect` itself, not a child of it.
    PART(engine::Image, panel, "rect");
    PART(ChangeSpriteImage, titleImage, "rect/");
    PART(engine::SceneObject, shineRoot, "rect/");
    PART(engine::SceneObject, iconRoot, "rect/");
    PART(engine::SceneObject, glitterRoot, "rect/");
    PART(engine::Text, itemNameText, "rect/");
    PART(FlipButton, btn, "rect/");

    engine::Ref<SceneHome> home;
    engine::Ref<itemSetIcon> icon;
    // Made by Init below shineRoot and glitterRoot, and started anew at each opening.
    engine::Ref<ResultAnim> getShineAnim, getGlitterAnim;
    ScalingWindow window;
    // Kept from SetUp until the player closes the window, as the button and the window's close
    // action both pass it to Close.
    engine::Action onClosedCallback;
};
