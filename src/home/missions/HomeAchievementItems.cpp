#include "home/missions/HomeAchievementItems.h"

#include <algorithm>

#include "gameplay_common/MessageText.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ProgressRecords.h"

REGISTER_COMPONENT(HomeAchievementItem)
REGISTER_COMPONENT(HomeAchievementSubcategoryItem)
REGISTER_TEMPLATE("UI/Home/HomeAchievementCategoryItem", HomeAchievementCategoryItem)

using Ostravins::Master::AchievementList;

namespace {

/// The entry of that id, at the end if it is new.
template <class T>
T& Entry(std::vector<T>& list, std::uint8_t id) {
    const auto found = std::ranges::find(list, id, &T::Id);
    return found != list.end() ? *found : list.emplace_back(T{.Id = id});
}

template <std::size_t N>
std::string NameOf(const char* const (&names)[N], std::uint8_t id) {
    return id < N ? MessageText(names[id]) : "";
}

/// Shows as many copies of the first one as there are things to show, and fills them.
template <class Item, class Data>
void ShowAll(std::vector<engine::Ref<Item>>& items, Item* first, const std::vector<Data>& data) {
    if (items.empty()) items.push_back(first);
    while (items.size() < data.size())
        items.push_back(engine::Instantiate(first->Object(), first->Object()->Parent())->template Get<Item>());
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->Object()->SetActive(i < data.size());
        if (i < data.size()) items[i]->Setup(data[i]);
    }
}

}  // namespace

std::string CategoryData::GetCategoryMsg() const {
    static constexpr const char* names[] = {"Msg_Guild_10015600", "Msg_Guild_10015700", "Msg_Guild_10015800"};
    return NameOf(names, Id);
}

std::string CategoryData::SubcategoryData::GetSubcategoryMsg() const {
    static constexpr const char* names[] = {
        "",
        "Msg_Guild_10015900",
        "Msg_Guild_10016000",
        "Msg_Guild_10016100",
        "Msg_Guild_10016200",
        "Msg_Guild_10016300",
        "Msg_Guild_10016400"};
    return NameOf(names, Id);
}

std::vector<CategoryData> CategoryData::MakeAchievementDataList(
    const engine::List<Ostravins::WebApi::Container::Achivement>& achievements, const TableContainer& tables) {
    auto rows = tables.All<AchievementList>();
    std::ranges::stable_sort(rows, {}, &AchievementList::SortNo);
    const auto& names = tables.AchievementNameAccessor();
    std::vector<CategoryData> categories;
    for (const AchievementList& row : rows) {
        const auto record = std::ranges::find(achievements, row.ID, &Ostravins::WebApi::Container::Achivement::acID);
        const std::uint32_t count = record == achievements.end() ? 0 : record->num;
        if (count == 0 && row.DefaultHide == 1) continue;
        const auto trophies = row.TrophyValuesValue(tables.AchievementListAccessor());
        const auto next = std::ranges::find_if(trophies, [count](std::uint32_t value) { return value > count; });
        Entry(Entry(categories, row.Category).Subcategories, row.SubCategory)
            .Achievements.push_back({.Name = names ? OstravinsAccessorUtil::GetMessage(row.MsgNameId, *names) : "",
                                     .Count = count,
                                     .TrophyCount = static_cast<int>(next - trophies.begin())});
    }
    return categories;
}

void HomeAchievementItem::Setup(const CategoryData::AchievementData& achievement) {
    nameText->SetText(achievement.Name);
    countText->SetText(GameMessageUtil::GetDigitSeparator(achievement.Count));
    bronzeTrophyIcon->Object()->SetActive(achievement.TrophyCount >= 1);
    silverTrophyIcon->Object()->SetActive(achievement.TrophyCount >= 2);
    goldTrophyIcon->Object()->SetActive(achievement.TrophyCount >= 3);
    crownIcon->Object()->SetActive(achievement.TrophyCount >= 3);
}

void HomeAchievementSubcategoryItem::Setup(const CategoryData::SubcategoryData& subcategory) {
    labelText->Object()->SetActive(subcategory.Id != 0);
    labelText->SetText(subcategory.GetSubcategoryMsg());
    ShowAll(itemList, origAchievementItem.Get(), subcategory.Achievements);
    ShowLines(subcategory.Achievements.size());
    Object()->SetSizeDelta({Object()->SizeDelta().x, layout->PreferredSize().y});  // what follows stands below
}

void HomeAchievementSubcategoryItem::ShowLines(std::size_t rows) {
    if (lineList.empty()) lineList.push_back(origLineItem->Object());
    while (lineList.size() < rows) lineList.push_back(engine::Instantiate(origLineItem->Object(), Object()));
    for (std::size_t i = 0; i < lineList.size(); ++i) {
        if (i < itemList.size()) itemList[i]->Object()->SetAsLastSibling();
        lineList[i]->SetAsLastSibling();
        lineList[i]->SetActive(i + 1 < rows);
    }
}

void HomeAchievementCategoryItem::Setup(const CategoryData& category) {
    ShowAll(itemList, origSubCategoryItem.Get(), category.Subcategories);
}
