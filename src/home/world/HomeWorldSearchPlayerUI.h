/*
 * Declares the screen that lists friends who are in open worlds. The controller owns the friend
 * call and builds FriendInfo records from the users and worlds it is given, and HandOver passes
 * data on to the UI. The UI keeps its own list, the sort filter and a second server call for the
 * room behind a tapped entry. Sorting and the back key reach the controller first, which forwards
 * them to the UI.
 */
#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"
#include "home/world/PlayerSearchSortFilter.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class FlipButton;
class LimitedScrollList;

/// A friend and the world that he is in.
class HomeWorldSearchPlayerItem : public LimitedScrollItem {
public:
    using FriendInfo = HomeWorldSearchPlayerUICtrl_FriendInfo;
    void SetupFriendData(const FriendInfo& info, const SceneHome& home);
    void SetButtonAction(engine::Action action);

private:
    PART(FlipButton, bgButton);
    PART(ChangeSpriteImage, hostJobImage, "bgButton/");
    PART(engine::Text, hostLevel, "bgButton/");
    PART(engine::Text, hostName, "bgButton/");
    PART(ChangeSpriteImage, friendImage, "bgButton/");
    PART(engine::SceneObject, lockIcon, "bgButton/");
    PART(engine::Text, lockLabel, "bgButton/lockIcon/");
    PART(engine::Text, powerLabel, "bgButton/");
    PART(engine::Text, powerValueText, "bgButton/");
    PART(engine::Text, worldNameLabel, "bgButton/");
    PART(engine::Text, worldNameText, "bgButton/");
    PART(engine::Text, difficultyLabel, "bgButton/");
    PART(engine::Text, stars, "bgButton/");
    PART(engine::Text, averageLabel, "bgButton/");
    PART(engine::Text, averageText, "bgButton/");
};

/// The worlds in which friends are; a tap leads into one.
class HomeWorldSearchPlayerUI : public HomeBaseUI {
public:
    using FriendInfo = HomeWorldSearchPlayerUICtrl_FriendInfo;
    using Friends = std::vector<FriendInfo>;
    using TemplatePtr = std::shared_ptr<engine::Template>;

    // The shared pointer is moved in, so the template lives at least as long as this UI holds it.
    void SetItemPrefab(TemplatePtr prefab) { playerPrefab = std::move(prefab); }
    void SetReloadAction(engine::Action action) { reloadAction = std::move(action); }
    /// Without what was chosen at the last one.
    void BeginSearch() { sortFilter->Forget(); }
    void SetFriendsInfo(const Friends& infos);
    void Init(SceneHome* home) override;
    void UpdateLogic() override;
    void Finish(SceneHome*) override {}
    void SetupHomeList();
    void OnSort();
    void OnBackKey();

private:
    void SetSortText();
    void OnFriendPushAction(const FriendInfo& info);
    void CheckRoom(const FriendInfo& info);
    void TellRefusal(const char* text);

    PART(LimitedScrollList, roomList);
    PART(FlipButton, reloadButton);
    PART(engine::SceneObject, roomNotFoundWindow);
    PART(engine::Text, notFoundWord, "roomNotFoundWindow/");
    PART(PlayerSearchSortFilter, sortFilter);

    engine::Ref<SceneHome> cachedHomeScene;
    TemplatePtr playerPrefab;
    Friends friendsInfo;  // as they are shown
    // Starts true, so nobody counts as present until a list has been set.
    bool isNone = true;   // nobody is in any world
    engine::Action reloadAction;
    // Separate from the controller's friendCall; the controller's IsWaiting does not cover it.
    ServerCall roomCall;
};

class HomeWorldSearchPlayerUICtrl : public HomeScreenCtrl<HomeWorldSearchPlayerUI> {
public:
    HomeWorldSearchPlayerUICtrl();
    void OnInitializeHeaderSetting() override;
    void OnLoadStart() override;
    void OnResumeStart() override;
    // Goes straight through MainUI(), so the UI must exist by the time sorting or the back key can
    // arrive.
    void OnSort() override { MainUI()->OnSort(); }
    void OnBackKey() override { MainUI()->OnBackKey(); }

protected:
    // Only the friend call counts here; whatever else is running does not make the screen wait.
    bool IsWaiting() override { return friendCall.IsWaiting(); }
    void HandOver(HomeWorldSearchPlayerUI& ui) override;

private:
    void CallFriendCheck(engine::Action done);
    // Users and worlds come as two lists, while a FriendInfo holds one of each together with the
    // world's WorldBattleList row.
    void MakeFriendInfo(const engine::List<Ostravins::WebApi::Container::UserData>& users,
                        const engine::List<Ostravins::WebApi::Container::WorldExtra>& worlds);
    void Reload();

    // A vector of its own, not shared with the UI's friendsInfo; a change here reaches the screen
    // only when it is passed on again.
    HomeWorldSearchPlayerUI::Friends friendsInfo;
    ServerCall friendCall;
};
