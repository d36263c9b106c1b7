#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ItemCategory.h"

class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}

/// What a recipe makes, or one of the things that it takes.
struct HomeMyRoomMixingRecipeItem {
    std::string name, desc;
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    std::uint32_t possession = 0;  // how many the player holds
    std::uint32_t count = 0;       // of one mix
    std::uint32_t id = 0;
    Ostravins::ItemCategory category{};

    /// By its type in the recipe.
    static HomeMyRoomMixingRecipeItem Make(const SceneHome& home, std::uint8_t type, std::uint32_t itemId,
                                           std::uint32_t count, std::uint32_t possession);
};

/// A material of a recipe, red when the player holds too few.
class HomeMyRoomMixingMaterial : public Tavro::CustomBehaviour {
public:
    /// In the window where the player says how many to make.
    void SetMaterialItem(SceneHome* home, const std::shared_ptr<engine::Template>& iconPrefab,
                         const HomeMyRoomMixingRecipeItem& item);
    /// In a list, with how many the player holds.
    void SetMaterialItem(engine::SpritePtr sprite, engine::MaterialPtr material, const std::string& name,
                         std::uint32_t needCount, std::uint32_t possession);
    void SetMaterialItem(engine::SpritePtr sprite, engine::MaterialPtr material, const std::string& name,
                         std::uint32_t needCount);
    void ChangeNeedWindowCount(std::uint32_t newCount, std::uint32_t newPossession, const std::string& text);
    /// Of one in a list.
    void ChangeNeedCount(std::uint32_t newCount, std::uint32_t newPossession);

private:
    void SetPicture(engine::SpritePtr sprite, engine::MaterialPtr picture);
    void SetPossessionColor(std::uint32_t needCount);

    PART(engine::SceneObject, iconRoot);
    PART(engine::Image, itemImage);
    PART(engine::Text, text);
    PART(engine::Text, possessionText);
    PART(engine::Text, possesion);
    engine::Ref<itemSetIcon> icon;
    std::string itemName;
    std::uint32_t possession = 0;
};
