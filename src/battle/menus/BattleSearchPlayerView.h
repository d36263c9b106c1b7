#pragma once

#include "battle/menus/BattleSearchPlayerSortFilter.h"
#include "battle/menus/BattleWindowBase.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class FriendMark;
class LimitedScrollList;
enum class BattleSearchPlayerView_ListType : int;

class BattleSearchPlayerListItem : public LimitedScrollItem {
public:
    void Setup(const BattleSceneManager& bsm, const PlayerManager_UserInfo& userInfo);
    void SetPressAction(engine::Action action);

private:
    PART(FlipButton, bgButton, ".");
    PART(ChangeSpriteImage, jobImage);
    PART(engine::Text, userName);
    PART(engine::Text, level);
    PART(engine::Text, jobName);
    PART(engine::Text, battlePower);
    PART(engine::Text, playStyleText);
    PART(engine::Text, partyMemberNum);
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
    void Close(bool doImmediate) override { Back(doImmediate); }
    void OnBackKeyForBattle();
    void SetupList();
    void OnFrame();

private:
    void ShowList();

    PART(LimitedScrollList, scrollList, "bgRect/");
    PART(engine::Text, listEmptyMsg, "bgRect/");
    PART(FlipButton, reloadBtn, "bgRect/");
    PART(FlipButton, sortBtn, "bgRect/");
    PART(BattleSearchPlayerSortFilter, sortFilterPanel);
    BattleSearchPlayerSortFilter::UserInfos userInfos;
    ListType curListType{};
};
