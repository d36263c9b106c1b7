#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/List.h"
#include "framework/CustomBehaviour.h"

class TableContainer;
namespace Ostravins::WebApi::Container {
struct Achivement;
}

/// What the player has done in his life, sorted as the screen shows it.
struct AchievementCategory {
    struct Achievement {
        std::string Name;
        std::uint32_t Count = 0;
        int TrophyCount = 0;  // bronze, silver, gold
    };
    struct Subcategory {
        std::uint8_t Id = 0;
        std::vector<Achievement> Achievements;
    };

    std::uint8_t Id = 0;
    std::vector<Subcategory> Subcategories;

    std::string Name() const;
    static std::vector<AchievementCategory> Make(
        const engine::List<Ostravins::WebApi::Container::Achivement>& achievements, const TableContainer& tables);
};

class HomeAchievementItem : public Tavro::CustomBehaviour {
public:
    void Setup(const AchievementCategory::Achievement& achievement);

private:
    PART(engine::Text, nameText);
    PART(engine::Text, countText);
    PART(engine::Image, bronzeTrophyIcon);
    PART(engine::Image, silverTrophyIcon);
    PART(engine::Image, goldTrophyIcon);
    PART(engine::Image, crownIcon);
};

/// The rows of one subject, below its name if it has one.
class HomeAchievementSubcategoryItem : public Tavro::CustomBehaviour {
public:
    void Setup(const AchievementCategory::Subcategory& subcategory);

private:
    void ShowLines(std::size_t rows);
    PART(engine::LayoutGroup, layout, ".");
    PART(engine::Text, labelText);
    PART(HomeAchievementItem, origAchievementItem);
    PART(engine::Image, origLineItem);
    std::vector<engine::Ref<HomeAchievementItem>> itemList;
    std::vector<engine::Ref<engine::SceneObject>> lineList;  // one between two rows
};

/// All subjects of one tab.
class HomeAchievementCategoryItem : public Tavro::CustomBehaviour {
public:
    void Setup(const AchievementCategory& category);

private:
    PART(engine::LayoutGroup, layout, ".");
    PART(HomeAchievementSubcategoryItem, origSubCategoryItem);
    std::vector<engine::Ref<HomeAchievementSubcategoryItem>> itemList;
};
