#include "home/quest/choice/HomeQuestChapter.h"
#include "home/quest/choice/HomeQuestMultiSelect.h"
#include "home/quest/orders/HomeDrinkMenu.h"
#include "home/town/SceneHome.h"

void SceneHome::ToQuestMultiSelect() { EntryUI<HomeQuestMultiSelectCtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToQuestChapterSelect(Ostravins::QuestType type, bool isFilterMode, bool isBannerMode) {
    ToQuestSelectFromBanner(type, 0, isFilterMode, isBannerMode);
}

void SceneHome::ToQuestSelectFromBanner(Ostravins::QuestType type, std::uint32_t id, bool isFilterMode,
                                        bool isBannerMode) {
    EntryUI<HomeQuestChapterCtrl>(UIControllType::InvisibleSuspend, [&](HomeQuestChapterCtrl& screen) {
        screen.SetChoice({type, isFilterMode, isBannerMode, id});
    });
}

void SceneHome::ToDrinkMenuList(engine::Callback<void(const HomeDrinkMenu_HomeDrinkData&)> orderDecideAction) {
    EntryUI<HomeDrinkMenuCtrl>(UIControllType::InvisibleSuspend, [&](HomeDrinkMenuCtrl& screen) {
        screen.SetDecideAction(orderDecideAction);
    });
}
