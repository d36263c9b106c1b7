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
struct CategoryData {
    struct AchievementData {
        std::string Name;
        std::uint32_t Count = 0;
        int TrophyCount = 0;  // bronze, silver, gold
    };
    struct SubcategoryData {
        std::uint8_t Id = 0;
        std::vector<AchievementData> Achievements;

        std::string GetSubcategoryMsg() const;
    };

    std::uint8_t Id = 0;
    std::vector<SubcategoryData> Subcategories;

    std::string GetCategoryMsg() const;
    static std::vector<CategoryData> MakeAchievementDataList(
        const engine::List<Ostravins::WebApi::Container::Achivement>& achievements, const TableContainer& tables);
};

class HomeAchievementItem : public Tavro::CustomBehaviour {
public:
    void Setup(const CategoryData::AchievementData& achievement);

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
    void Setup(const CategoryData::SubcategoryData& subcategory);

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
    void Setup(const CategoryData& category);

private:
    PART(engine::LayoutGroup, layout, ".");
    PART(HomeAchievementSubcategoryItem, origSubCategoryItem);
    std::vector<engine::Ref<HomeAchievementSubcategoryItem>> itemList;
};
