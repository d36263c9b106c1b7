#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/lobby/HomeLobbyBase.h"
#include "home/lobby/LobbyLoads.h"
#include "home/quest/rooms/BattleRoomEntry.h"
#include "home/town/HomeScreenCtrl.h"
#include "story/daily/DailyMissionManager.h"
#include "ui/ScalingWindow.h"

class BattleMenuWorld;
class SpriteScriptableObject;

/// The last stop before an open world. The player stands there alone: the others are met in the world itself, whose
/// room is joined only when he goes.
class HomeWorldLobbyUI : public HomeLobbyBase {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    /// `rNum`: a friend's room, or 0 for whichever the server finds.
    void SetId(std::uint32_t id, std::uint32_t rNum) { questId = id, roomNumber = rNum; }
    void CreateDetail(const engine::Template& detail, SpriteTable worldPictures);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    int GetViewerIdToActorIndex(std::uint32_t) const override { return 0; }
    void OnBackKey();
    engine::SceneObject* GoButtonObj() const;

private:
    void OnMyselfChanged() override;
    void ShowMeal(bool isBack);
    void ShowWorld();
    void StartWorldBattle();
    bool TellRefusal();
    void OpenChangeDateDialog();
    void MissionSet();
    /// A day has ended since the player read its goals.
    bool CheckTimeEndMission() const;
    void Conect(std::uint32_t rNum);
    void OnReceivedStartBattle();
    void OpenWorldDetail();
    void CloseWorldDetail();
    void ReleaseRoom();

    PART(FlipButton, goButton);
    PART(FlipButton, releaseRoom);
    PART(engine::Text, worldName);
    PART(engine::Text, worldLevel);
    PART(engine::SceneObject, menuRoot);

    engine::Ref<BattleMenuWorld> menuWorld;
    ScalingWindow detailWindow;
    SpriteTable mapSprites;
    DailyMissionManager::DataList missionDataList;  // as the detail shows it
    std::uint32_t questId = 0, roomNumber = 0;
    bool alreadyFoodEffect = false;  // this visit
    ServerCall startCall;
    BattleRoomEntry room;
};

class HomeWorldLobbyCtrl : public HomeScreenCtrl<HomeWorldLobbyUI> {
public:
    HomeWorldLobbyCtrl();
    PROPERTY(std::uint32_t, WorldBattleId, 0)
    PROPERTY(std::uint32_t, rNum, 0)

public:
    void OnLoadStart() override;
    void OnStartMain() override;
    void OnDeactivating() override;
    void OnBackKey() override { MainUI()->OnBackKey(); }
    void OnInfo() override;
    void OnComebackFrontLayer() override;
    void OnDelete() override;

protected:
    bool IsWaiting() override { return loads.IsWaiting(); }
    void HandOver(HomeWorldLobbyUI& ui) override;

private:
    LobbyLoads loads;
};
