#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "home/myroom/shared/HomeMyRoomMixingMaterial.h"
#include "ui/ScalingWindow.h"

class FlipButton;
class ResultAnim;
class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}

/// Asks how many to mix, and plays the mixing.
class HomeMyRoomMixingCountWindow : public Tavro::CustomBehaviour {
public:
    using RecipeItem = HomeMyRoomMixingRecipeItem;

    void Init(SceneHome* homeScene, const std::shared_ptr<engine::Template>& iconPrefab);
    void SetCallback(engine::Callback<void(std::uint32_t)> yesCallback, engine::Action noCallback);
    void Open(const RecipeItem& result, const RecipeItem& material1, const RecipeItem& material2);
    void SetRecipe(const RecipeItem& result, const RecipeItem& first, const RecipeItem& second);
    void Close();
    void PlayMix(engine::Action playSE, engine::Action finishCallback);
    bool IsOpen() const { return window.IsOpen(); }
    /// How many the materials suffice for.
    static std::uint32_t MostMixes(const RecipeItem& material1, const RecipeItem& material2);

private:
    void ShowCount(std::uint32_t count);

    PART(engine::Image, bg);
    PART(engine::Text, title, "bg/");
    PART(engine::Text, word, "bg/");
    PART(engine::Text, resultTitle, "bg/");
    PART(engine::SceneObject, resultIconRoot, "bg/");
    PART(engine::Text, resultItemName, "bg/");
    PART(engine::Text, resultItemDesc, "bg/");
    PART(engine::Text, resultItemPossessionText, "bg/");
    PART(engine::Text, resultItemPossession, "bg/");
    PART(engine::Text, materialTitle, "bg/");
    PART(HomeMyRoomMixingMaterial, material1, "bg/");
    PART(HomeMyRoomMixingMaterial, material2, "bg/");
    PART(engine::Text, nowCountText, "bg/");
    PART(FlipButton, minus, "bg/");
    PART(engine::Text, minCounText, "bg/");
    PART(engine::Slider, slider, "bg/");
    PART(engine::Text, maxCountText, "bg/");
    PART(FlipButton, plus, "bg/");
    PART(FlipButton, noButton, "bg/");
    PART(FlipButton, yesButton, "bg/");
    PART(ResultAnim, mixAnim);

    engine::Ref<SceneHome> home;
    std::shared_ptr<engine::Template> icons;
    engine::Ref<itemSetIcon> resultItem;
    RecipeItem resultRecipe, material1Recipe, material2Recipe;
    std::uint32_t selectCount = 1;
    ScalingWindow window;
};
