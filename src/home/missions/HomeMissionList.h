#pragma once

#include "home/missions/MissionData.h"
#include "home/missions/RewardListCtrl.h"

class BaseToggle;
class HomeMissionListDetailPopup;
class HomeMissionListItem;
class UIMoveController;

/// What the player can do for a reward: missions, and those of the day. Missions whose reward was received have a list
/// of their own.
class HomeMissionList : public HomeBaseUI {
public:
    enum class MissionType : int { Normal, Daily };

    void SetPrefabs(std::shared_ptr<engine::Template> icon, std::shared_ptr<engine::Template> row) {
        iconPrefab = std::move(icon);
        rowPrefab = std::move(row);
    }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { scrollList->UpdateLogic(); }
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return scrollList; }
    /// The player has seen what the present tab shows.
    void ClearNews(engine::Action callback);

private:
    void LoadMissionData();
    void LoadDailyMissionData();
    /// Once a reward was received.
    void GetMissionRewardCalback();
    engine::List<std::uint32_t> GetOpenMissionIds() const;
    void CheckBatch();
    std::vector<MissionData>& Shown();
    void SetScroll();
    void ShowRow(HomeMissionListItem& row, int index);
    void ToPushCallback(int index);
    void ToggleCallback(MissionType type);
    /// To another list, which `change` makes the present one.
    void ChangeScroll(engine::Action change);
    void ShowChangeButton(float duration);

    PART(engine::ToggleGroup, tabs);
    PART(BaseToggle, missionTab, "tabs/");
    PART(BaseToggle, dailyTab, "tabs/");
    PART(engine::Image, missionBatch, "tabs/missionTab/");
    PART(engine::Image, dailyBatch, "tabs/dailyTab/");
    PART(LimitedScrollList, scrollList);
    PART(engine::Text, notDataDialogText);
    PART(FlipButton, changeButton);
    PART(UIMoveController, btnMoveCtrl, "changeButton");  // away from the daily missions
    PART(HomeMissionListDetailPopup, detailPopup);

    engine::Ref<SceneHome> home;
    std::shared_ptr<engine::Template> iconPrefab, rowPrefab;
    std::vector<MissionData> releaseMissionListDatas, receivedMissionListDatas, dailyListDatas;
    MissionType isMissionType = MissionType::Normal;
    bool isListType = true;  // of the normal ones, those that still give something
};

class HomeMissionListCtrl : public RewardListCtrl<HomeMissionList> {
public:
    HomeMissionListCtrl();
    void OnExitConnectStart() override;
    bool OnExitConnecting() override { return !isApiFinish; }

protected:
    void HandOver(HomeMissionList& ui) override;

private:
    bool isApiFinish = false;
};
