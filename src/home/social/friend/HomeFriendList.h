#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/social/friend/HomeFriendSortFilter.h"
#include "home/town/ListScreenCtrl.h"
#include "webapi/ClientDatabase.h"

class BattleSceneManager;
class FlipButton;
class HomeFriendListItem;

/// The player's friends, those who have asked to be, or those whom he has blocked.
class HomeFriendList : public HomeBaseUI {
public:
    using FriendDispType = Ostravins::FriendDispType;
    using User = Ostravins::WebApi::Container::UserData;

    void Init(SceneHome* homeScene) override;
    /// Over the battle; the callback runs when the player goes back.
    void OpenInBattle(BattleSceneManager& bsm, engine::Action closeCallback);
    void OnBackKeyForBattle();
    void UpdateLogic() override { friendList->UpdateLogic(); }
    void OnFrame();
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return friendList; }
    void OnSort();
    bool IsSorting() const { return sortFilter->IsOpen(); }
    PROPERTY(FriendDispType, Type, FriendDispType::List)

private:
    void InitBody();
    HomeFriendSortFilter::Users StoredUsers() const;
    void FriendsListUpdate(const HomeFriendSortFilter::Users& users);
    void ShowRow(HomeFriendListItem& row, int index);
    void ToProfile(std::size_t index, std::uint32_t request);
    void ToBattleProfile(const User& user, std::uint32_t request);
    void NewClear(User& user);
    void UpdateBody(const User& changed);

    PART(engine::Image, battleObjRoot);
    PART(engine::Text, battleTitle, "battleObjRoot/");
    PART(FlipButton, battleCloseBtn, "battleObjRoot/");
    PART(LimitedScrollList, friendList);
    PART(engine::Text, friendValue, "countRoot/");
    PART(engine::Text, noneText);
    PART(HomeFriendSortFilter, sortFilter);
    engine::Ref<SceneHome> home;
    engine::Ref<BattleSceneManager> battle;
    const TableContainer* tables = nullptr;
    std::shared_ptr<SpriteScriptableObject> jobSprites;
    engine::Action closeCallbackForBattle;
    HomeFriendSortFilter::Users friends;
};

class HomeFriendListCtrl : public ListScreenCtrl<HomeFriendList> {
public:
    HomeFriendListCtrl();
    void OnInitializeHeaderSetting() override;
    void OnLoadStart() override;
    void OnSort() override { MainUI()->OnSort(); }
    void OnBackKey() override;
    PROPERTY(Ostravins::FriendDispType, Type, Ostravins::FriendDispType::List)

protected:
    bool IsWaiting() override { return list.IsWaiting(); }
    void HandOver(HomeFriendList& ui) override { ui.SetType(Type()); }

private:
    ServerCall list;
};
