#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/clan/ClanScreen.h"
#include "home/town/ListScreenCtrl.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/SocialRecords.h"

class BaseToggle;
class ClanRequestMark;

namespace Ostravins {
enum class ClanMemberListType : int { MemberList = 1, Request, Invitation };
}

/// Somebody in the clan, or who would like to be.
class HomeClanMemberItem : public LimitedScrollItem {
public:
    struct Choice {
        const char* caption = nullptr;  // none: there is no such button
        engine::Action action;
    };
    void SetData(const Ostravins::WebApi::Container::UserData& member, const Choice& top, const Choice& bottom);

private:
    PART(engine::Image, background);
    PART(engine::Text, playerName);
    PART(FlipButton, topBtn);
    PART(FlipButton, bottomBtn);
};

/// Who is in the clan, and who has asked to be.
class HomeClanManage : public ClanScreen {
public:
    using ClanMemberListType = Ostravins::ClanMemberListType;
    using UserData = Ostravins::WebApi::Container::UserData;
    using Members = engine::List<UserData>;

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { scroll->UpdateLogic(); }
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return scroll; }
    void SetMember(const Members& list) { received = list; }
    void ShowMembers();
    PROPERTY(engine::Callback<void(engine::Action)>, GetMemberList)
    PROPERTY(engine::Callback<void(engine::Action)>, GetPendingList)

private:
    void OnTglSearch();
    void Read(ClanMemberListType type, std::uint32_t dismissed = 0);
    void InOutList();
    void NoneActive();
    void ShowRow(HomeClanMemberItem& row, int index);
    void OpenApproval(const UserData& user);
    void OpenDenial(const UserData& user);
    void OpenExpulsion(const UserData& user);
    void OnApproval(std::uint32_t uID);
    void OnDenial(std::uint32_t uID);
    void OnExpulsion(std::uint32_t uID);
    template <class Answer, class Send>
    void Change(Send send, std::uint32_t uID);

    PART(LimitedScrollList, scroll);
    PART(engine::ToggleGroup, tabs);
    PARTS(BaseToggle, tgls, "tabs/");
    PART(ClanRequestMark, requests, "tabs/tgls1/");
    PART(engine::Image, nonePanel);
    PART(engine::Text, noneText, "nonePanel/");
    ClanMemberListType listType = ClanMemberListType::MemberList;  // the tab that is on
    Members received, members;                                     // the newest ones, and those in the list
    ClanMemberListType receivedType = listType, shownType = listType;
    ServerCall call;
};

class HomeClanManageCtrl : public ClanScreenCtrl<ListScreenCtrl<HomeClanManage>> {
public:
    HomeClanManageCtrl();
    void OnLoadStart() override;
    void OnResumeStart() override;

protected:
    bool IsWaiting() override { return call.IsWaiting(); }
    void HandOver(HomeClanManage& ui) override;

private:
    void GetMemberList(engine::Action callback);
    void GetPendingList(engine::Action callback);
    template <class Answer, class Send>
    void Fetch(Send send, engine::Action callback);

    HomeClanManage::Members received, members;  // the newest ones of either list, and who is in the clan
    ServerCall call;
};
