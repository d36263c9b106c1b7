#include "home/missions/HomeAchievementList.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <numeric>

#include "home/missions/HomeAchievementItems.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/SwitchingToggle.h"
#include "ui/UIScrollRectEx.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"

REGISTER_TEMPLATE("UI/Home/HomeAchievementList", HomeAchievementList)

using Ostravins::Database::ClientDatabase;
namespace Home = Ostravins::WebApi::Home;

namespace {
constexpr const char* itemName = "HomeAchievementCategoryItem";
}

void HomeAchievementList::Init(SceneHome*) {
    Object()->SetActive(true);
    SetSideInStartPosition();
}

void HomeAchievementList::UpdateLogic() { scrollRect->UpdateLogic(); }
void HomeAchievementList::Finish(SceneHome*) { SetOriginalPosition(); }

void HomeAchievementList::Setup(const std::vector<CategoryData>& categories, const engine::Template& itemPrefab) {
    std::vector<std::string> names;
    for (std::size_t i = 0; i < categories.size(); ++i) {
        if (i == itemList.size())
            itemList.push_back(itemPrefab.Make<HomeAchievementCategoryItem>(scrollContentRoot->Object()));
        itemList[i]->Setup(categories[i]);
        names.push_back(categories[i].GetCategoryMsg());
    }
    toggleGroup->Setup(names, engine::Bind(this, &HomeAchievementList::ChangeView),
                       engine::Bind(this, &HomeAchievementList::SetInactiveToggleView));
}

void HomeAchievementList::SetInactiveToggleView(int index) {
    toggleGroup->GetToggle(index)->SetTextColor(engine::Grey);
}

std::vector<int> HomeAchievementList::GetSiblingSortIds(int activeId) const {
    std::vector<int> tabs(static_cast<std::size_t>(std::min(toggleGroup->Count(), static_cast<int>(itemList.size()))));
    std::iota(tabs.begin(), tabs.end(), 0);
    std::ranges::stable_sort(tabs, std::greater(), [activeId](int tab) { return std::abs(tab - activeId); });
    return tabs;
}

void HomeAchievementList::ChangeView(int index) {
    for (std::size_t i = 0; i < itemList.size(); ++i) itemList[i]->Object()->SetActive(static_cast<int>(i) == index);
    toggleGroup->GetToggle(index)->SetTextColor(engine::White);
    toggleGroup->SortSibling(GetSiblingSortIds(index));
}

HomeAchievementListCtrl::HomeAchievementListCtrl()
    : HomeScreenCtrl({.Place = GroupType::Common,
                      .MainUI = "HomeAchievementList",
                      .Title = "Msg_Guild_10015500",
                      .Templates = {itemName}}) {}

void HomeAchievementListCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    CallAchievementApi();
}

void HomeAchievementListCtrl::CallAchievementApi() {
    achievements.SendAndStore<Home::HomeAchievementResponse>(
        this, Home::Achievement, [](const Home::HomeAchievementResponse*) {});
}

void HomeAchievementListCtrl::HandOver(HomeAchievementList& ui) {
    engine::List<Ostravins::WebApi::Container::Achivement> counts{};
    ClientDatabase::MyAccount()->GetAchivements(counts);
    ui.Setup(
        CategoryData::MakeAchievementDataList(counts, *HomeScreenCtrl::Home()->TableContainer()), *Template(itemName));
}

void HomeAchievementListCtrl::OnActivating() {
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    HomeScreenCtrl::OnActivating();
}
