#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "home/myroom/shared/HomeMyRoomMixingMaterial.h"
#include "masterdata/ItemRows.h"
#include "ui/LimitedScrollItem.h"

class FlipButton;
class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}

/// A recipe with what it takes. One that there are too few materials for can't be chosen.
class HomeMyRoomMixingListItem : public LimitedScrollItem {
public:
    using RecipeItem = HomeMyRoomMixingRecipeItem;
    using Recipe = Ostravins::Master::MixedItemRecipe;
    using SelectRecipeDelegate = engine::Callback<void(
        std::uint32_t recipeId, const RecipeItem& result, const RecipeItem& material1, const RecipeItem& material2)>;

    using LimitedScrollItem::Init;
    void Init(SceneHome* homeScene, const std::shared_ptr<engine::Template>& iconPrefab);
    void SetCallback(engine::Callback<Recipe(int)> getRecipe, SelectRecipeDelegate selectRecipe,
                     engine::Callback<std::uint32_t(std::uint32_t)> getItemNum);
    void UpdateItem(int index) override;
    /// Whether there are materials for one.
    bool SetFromRecipe(const Recipe& recipe);

private:
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, nameCountText);
    PART(engine::Text, descText);
    PART(engine::Text, possessionText);
    PART(HomeMyRoomMixingMaterial, material1);
    PART(HomeMyRoomMixingMaterial, material2);
    PART(FlipButton, selectButton);

    engine::Ref<SceneHome> home;
    engine::Ref<itemSetIcon> icon;
    std::uint32_t recipeId = 0;
    RecipeItem resultItem, material1Item, material2Item;
    engine::Callback<Recipe(int)> getRecipeFunc;
    SelectRecipeDelegate selectRecipeAction;
    engine::Callback<std::uint32_t(std::uint32_t)> getItemNumFunc;
};
