#pragma once

#include <cstdint>
#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class FlipButton;
class SceneHome;
class itemSetIcon;
namespace Ostravins {
enum class RewardCategory : int;
}

/// One material that a power-up takes: how much of it, and how much the player has.
class HomeBlacksmithMaterialButton : public Tavro::CustomBehaviour {
public:
    using RewardCategory = Ostravins::RewardCategory;
    using ButtonEvent = engine::Callback<void(std::uint32_t itemId, RewardCategory category, bool isUnknown)>;

    void Init(SceneHome* homeScene, const engine::Template& baseItemSetIconObj, ButtonEvent buttonEvent);
    void Setup(std::uint32_t id, RewardCategory itemCategory, std::uint32_t amount, std::uint32_t possession);
    /// Of something that the player never had.
    void SetupUnknown(std::uint32_t id, RewardCategory itemCategory, std::uint32_t amount);
    void SetupEmpty() { Object()->SetActive(false); }

private:
    void Show(std::uint32_t id, RewardCategory itemCategory, std::uint32_t amount, bool isNew);

    PART(ChangeSpriteImage, bg);
    PART(FlipButton, button);
    PART(engine::Text, itemName);
    PART(engine::SceneObject, iconRoot);
    PART(engine::Image, unknown);
    PART(engine::Image, mask);
    PART(engine::Text, warning);
    PART(engine::Text, needText);
    PART(engine::Text, needCount);
    PART(engine::Text, possessionText);
    PART(engine::Text, possessionCount);
    PART(engine::Text, posWarning);
    engine::Ref<SceneHome> home;
    engine::Ref<itemSetIcon> icon;
    std::uint32_t itemId = 0;
    RewardCategory category{};
    bool isUnknown = false;
};
