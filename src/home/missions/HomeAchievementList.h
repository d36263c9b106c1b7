#pragma once

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"

class HomeAchievementCategoryItem;
class SwitchingToggleGroup;
class UIScrollRectEx;
struct CategoryData;

/// The player's feats, a tab for each kind.
class HomeAchievementList : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void Setup(const std::vector<CategoryData>& categories, const engine::Template& itemPrefab);

private:
    void ChangeView(int index);
    void SetInactiveToggleView(int index);
    /// The nearer a tab is to the open one, the further in front.
    std::vector<int> GetSiblingSortIds(int activeId) const;

    PART(SwitchingToggleGroup, toggleGroup);
    PART(UIScrollRectEx, scrollRect);
    PART(engine::LayoutGroup, scrollContentRoot, "scrollRect/Viewport/Content");
    PART(engine::ContentSizeFitter, contentSize, "scrollRect/Viewport/Content");
    std::vector<engine::Ref<HomeAchievementCategoryItem>> itemList;
};

class HomeAchievementListCtrl : public HomeScreenCtrl<HomeAchievementList> {
public:
    HomeAchievementListCtrl();
    void OnLoadStart() override;
    void OnActivating() override;

protected:
    bool IsWaiting() override { return achievements.IsWaiting(); }
    void HandOver(HomeAchievementList& ui) override;

private:
    void CallAchievementApi();
    ServerCall achievements;
};
