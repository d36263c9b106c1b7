#pragma once

#include "engine/Canvas.h"
#include "social/friend/FriendAnswer.h"
#include "social/friend/HomeFriendSortFilter.h"
#include "ui/HomeBaseUI.h"
#include "ui/LimitedScrollList.h"
#include "ui/OpenWindow.h"
#include "webapi/ClientDatabase.h"

class BattleSceneManager;
class FlipButton;
class HelpButton;
class HomeFriendListItem;
class SpriteScriptableObject;
class TableContainer;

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
    PROPERTY(FriendDispType, Type, FriendDispType::List)

private:
    void InitBody();
    bool IsSorted() const { return battle || Type() == FriendDispType::List; }
    void LeaveBattle();
    HomeFriendSortFilter::Users StoredUsers() const;
    void FriendsListUpdate(const HomeFriendSortFilter::Users& users);
    void GetFriendData(HomeFriendListItem& row, int index);
    void ToProfile(std::size_t index, std::uint32_t request);
    void ToBattleProfile(const User& user, std::uint32_t request);
    void Accept(const User& user);
    void ShowRest();
    void NewClear(User& user);
    void UpdateBody(const User& changed);

    PART(engine::Image, battleObjRoot);
    PART(FlipButton, battleCloseBtn, "battleObjRoot/");
    PART(LimitedScrollList, friendList);
    PART(engine::Text, friendValue, "countRoot/");
    PART(engine::Text, noneText);
    PART(HelpButton, helpButton, "noneText/");
    PART(HomeFriendSortFilter, sortFilter);
    engine::Ref<SceneHome> home;
    engine::Ref<BattleSceneManager> battle;
    engine::Ref<TableContainer> tables;
    std::shared_ptr<SpriteScriptableObject> jobSprites;
    FriendAnswer friendAnswer;
    engine::Action closeCallbackForBattle;
    bool isResorted = false;  // by the player, since he opened it
    ::OpenWindow overBattle;
    HomeFriendSortFilter::Users friends;
};
