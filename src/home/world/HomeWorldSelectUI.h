#pragma once

#include <vector>

#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"
#include "home/world/WorldAreaData.h"
#include "story/daily/DailyMissionPanel.h"

class HomeAllWorldCampaignInfo;
class HomeWorldAreaPanel;
class HomeWorldRoutableList;
class PageIndexer;

/// The open worlds: their areas turn in a ring, and the panel below it offers the maps of the one in the middle.
class HomeWorldSelectUI : public HomeBaseUI {
public:
    using WorldAreaData = HomeWorldSelectUICtrl_WorldAreaData;
    using WorldMapData = HomeWorldSelectUICtrl_WorldMapData;
    using Missions = DailyMissionManager::DataList;
    using TemplatePtr = std::shared_ptr<engine::Template>;

    void SetAreaDatas(std::vector<WorldAreaData> areas) { areaDatas = std::move(areas); }
    void SetTemplates(TemplatePtr areaItem, TemplatePtr missionItem);
    void SetMissions(Missions missions) { missionDataList = std::move(missions); }
    void SetDecideCallback(engine::Callback<void(const WorldMapData&)> callback) { decide = std::move(callback); }
    /// Told whether the missions' window is open.
    void SetMissionPanelCallback(engine::Callback<void(bool)> callback) { missionPanelChanged = std::move(callback); }
    /// The area in the middle.
    PROPERTY(int, RoutabaleIndex, 0)

public:
    void Init(SceneHome* home) override;
    void UpdateLogic() override;
    void Finish(SceneHome* home) override;
    /// Not while one area makes room for another.
    void Move(int sign);
    bool IsTweening() const { return curIncr != 0; }
    /// Above the header while the screen is in front.
    void SetDailyMissionPanelParent(engine::SceneObject* parent);
    engine::SceneObject* DecideButtonObj() const;
    void ShowAreas();

    void OnBeginDrag(engine::PointerEvent& event);
    void OnDrag(engine::PointerEvent&) {}  // only who hears of it is dragged at all
    void OnEndDrag(engine::PointerEvent& event);

private:
    void SetupCurAreaView();
    const WorldAreaData& GetAreaData(int index) const;
    void OpenDailyMission();
    void StartArrows();

    PART(engine::Image, background);
    PART(HomeWorldRoutableList, routableList);
    PART(engine::SceneObject, listArrows);
    PARTS(FlipButton, leftButtons, "listArrows/");
    PARTS(FlipButton, rightButtons, "listArrows/");
    PART(PageIndexer, pageIndexer);
    PART(HomeWorldAreaPanel, areaPanel);
    PART(HomeAllWorldCampaignInfo, campaignInfo);
    PART(FlipButton, dailyMissionButton);
    PART(FlipButton, searchButton);
    PART(FlipButton, decideButton);
    PART(DailyMissionPanel, missionPanel);
    FIELD(float, flickJudgeDistance, 60);

    engine::Ref<SceneHome> sceneHome;
    std::vector<WorldAreaData> areaDatas;
    TemplatePtr areaPrefab, missionPrefab;
    Missions missionDataList;
    engine::Callback<void(const WorldMapData&)> decide;
    engine::Callback<void(bool)> missionPanelChanged;
    int curIncr = 0;
    float startDragX = 0;
};

class HomeWorldSelectUICtrl : public HomeScreenCtrl<HomeWorldSelectUI> {
public:
    HomeWorldSelectUICtrl();
    void OnLoadStart() override;
    void OnActivating() override;
    void OnStartMain() override { ShowTutorialGuide(); }
    void OnDeactivating() override;
    void OnBackKey() override;
    void OnDelete() override;
    /// Which worlds are open, and what goes on there, may have changed since the player came to town.
    void CallWorldCheck();

protected:
    bool IsWaiting() override { return worldCall.IsWaiting(); }
    void HandOver(HomeWorldSelectUI& ui) override;

private:
    void SetAreas(HomeWorldSelectUI& ui);
    void ToLoddy(const HomeWorldSelectUI::WorldMapData& data);
    /// Points newcomers to the button that leads on.
    void ShowTutorialGuide();
    void HideTutorialGuide();

    ServerCall worldCall;
};
