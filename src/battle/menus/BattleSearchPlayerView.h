#pragma once

#include "battle/menus/BattleSearchPlayerSortFilter.h"
#include "battle/menus/BattleWindowBase.h"
#include "ui/LimitedScrollItem.h"

class BattlePartyJoinWindow;
class ChangeSpriteImage;
class FriendMark;
class HomeHeaderSortInfo;
class LimitedScrollList;
class LongPressButton;
class PartyPlayerInfo;
enum class BattleSearchPlayerView_ListType : int;

class BattleSearchPlayerListItem : public LimitedScrollItem {
public:
    void Setup(const BattleSceneManager& bsm, const PlayerManager_UserInfo& userInfo);
    void SetPressAction(engine::Action action);
    /// While his party is held.
    void SetPartyAction(engine::Action action);

private:
    PART(FlipButton, bgButton, ".");
    PART(ChangeSpriteImage, jobImage);
    PART(engine::Text, userName);
    PART(engine::Text, level);
    PART(engine::Text, jobName);
    PART(engine::Text, battlePower);
    PART(ChangeSpriteImage, playStyleImage);
    PART(engine::Text, playStyleText);
    PART(LongPressButton, partyButton);
    PART(engine::Text, partyButtonText, "partyButton/");
    PART(engine::Text, partyMemberNum, "partyButton/");
    PART(engine::SceneObject, friendMarkRoot);
    engine::Ref<FriendMark> friendMark;
};

/// The players of an open world. From their profiles they are invited to the party.
class BattleSearchPlayerView : public BattleWindowBase {
public:
    using ListType = BattleSearchPlayerView_ListType;

    void Init(BattleSceneManager& bsm) override;
    using BattleWindowBase::Open;
    void Open(ListType listType, engine::Action backCallback);
    /// What was given to run when the player goes back runs at every close.
    void Close(bool doImmediate) override;
    void OnBackKey() override { OnBackKeyForBattle(); }
    void OnBackKeyForBattle();
    void SetupList();
    /// Invites somebody of the list.
    void OnPushListItemButton(int index, const PlayerManager_UserInfo& userInfo);
    void OnFrame();

private:
    void ShowList();
    void OnPushListItem(const PlayerManager_UserInfo& userInfo);
    void CloseProfileCallback(bool isPartyInvited);
    void ClosePartyInfo();
    void OnPushPartyButton(const PlayerManager_UserInfo& userInfo, engine::Vec3 position);

    PART(LimitedScrollList, scrollList, "bgRect/");
    PART(engine::Text, listEmptyMsg, "bgRect/");
    PART(FlipButton, reloadBtn, "bgRect/");
    PART(FlipButton, sortBtn, "bgRect/");
    PART(HomeHeaderSortInfo, sortInfo, "bgRect/");
    PART(BattleSearchPlayerSortFilter, sortFilterPanel);
    PART(engine::Image, partyInfoPanel);
    PART(engine::Image, partyInfoArrowTop, "partyInfoPanel/");
    PART(engine::Image, partyInfoArrowBottom, "partyInfoPanel/");
    engine::Ref<PartyPlayerInfo> partyPlayerInfo;
    PART(BattlePartyJoinWindow, partyJoinWnd);
    BattleSearchPlayerSortFilter::UserInfos userInfos;
    ListType curListType{};
    float partyInfoPlace = 0;  // of the list when a party was opened
};
