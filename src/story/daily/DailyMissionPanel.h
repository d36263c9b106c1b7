#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "story/daily/DailyMissionManager.h"
#include "ui/ScalingWindow.h"

class ChangeSpriteImage;
class FlipButton;
namespace engine {
class Template;
}

/// A daily mission in one row.
class DailyMissionListItem : public Tavro::CustomBehaviour {
public:
    using DailyMissionData = DailyMissionManager_DailyMissionData;

    void Init(const DailyMissionData& data);
    /// It was counted, or is done.
    void UpdateProgress(const DailyMissionData& data);
    PROPERTY(std::uint32_t, MissionId, 0)

private:
    void ShowCleared(bool isCleared);

    PART(ChangeSpriteImage, icon);
    PART(engine::Image, clearIcon);
    PART(engine::Text, missionNameText);
    PART(engine::Text, areaNameText);
    PART(engine::SceneObject, infoRoot);
    PART(engine::Text, progressText, "infoRoot/");
    PART(engine::Text, progressValueText, "infoRoot/");
    PART(engine::Text, rewardText, "infoRoot/");
    PART(engine::Image, blackMask);
    PART(engine::Text, message, "blackMask/");
};

/// As many rows as there are missions.
class DailyMissionInfo : public Tavro::CustomBehaviour {
public:
    using DataList = DailyMissionManager::DataList;
    void SetData(const engine::Template& item, const DataList& dataList);
    /// Of the row with that mission, if there is one.
    void UpdateProgress(const DailyMissionManager_DailyMissionData& data);

private:
    /// At least so many.
    void CreatecItem(const engine::Template& item, std::size_t num);

    PART(engine::LayoutGroup, itemRoot, ".");
    std::vector<engine::Ref<DailyMissionListItem>> itemList;
};

/// The day's missions in a window.
class DailyMissionPanel : public Tavro::CustomBehaviour {
public:
    void SetPrefab(std::shared_ptr<engine::Template> prefab) { itemPrefab = std::move(prefab); }
    void Init();
    void Setup(const DailyMissionManager::DataList& dataList) { missionInfo->SetData(*itemPrefab, dataList); }
    void Open(bool doImmediate);
    void Close(bool doImmediate);
    bool IsOpen() const { return window.IsOpen(); }
    /// Runs when it has shrunk; who closes it at once needs no telling.
    void SetClosedCallback(engine::Action callback) { closedCallback = std::move(callback); }

private:
    PART(engine::Image, tweenTf);
    PART(engine::Text, title, "tweenTf/");
    PART(DailyMissionInfo, missionInfo, "tweenTf/");
    PART(FlipButton, closeButton, "tweenTf/");
    ScalingWindow window{0.1f};
    std::shared_ptr<engine::Template> itemPrefab;
    engine::Action closedCallback;
};
