/*
 * Declares the controller of the friend list, which waits for its server call and hands its type
 * to the screen.
 */
#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/town/ListScreenCtrl.h"
#include "social/friend/HomeFriendList.h"

class HomeFriendListCtrl : public ListScreenCtrl<HomeFriendList> {
public:
    HomeFriendListCtrl();
    void OnInitializeHeaderSetting() override;
    void OnLoadStart() override;
    void OnSort() override { MainUI()->OnSort(); }
    void OnBackKey() override;
    void OnDeactivating() override;
    /* Starts as List, so a caller that wants another kind must set it. */
    PROPERTY(Ostravins::FriendDispType, Type, Ostravins::FriendDispType::List)

protected:
    bool IsWaiting() override { return list.IsWaiting(); }
    /* The screen gets the same type that chose the request. */
    void HandOver(HomeFriendList& ui) override { ui.SetType(Type()); }

private:
    void ClearNews(engine::Action callback);
    ServerCall list;
};
