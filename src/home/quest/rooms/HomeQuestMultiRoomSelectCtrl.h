#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/quest/rooms/HomeQuestMultiRoomSelect.h"
#include "home/town/HomeScreenCtrl.h"

/// Asks the server for rooms, whenever the list wants others.
class HomeQuestMultiRoomSelectCtrl : public HomeScreenCtrl<HomeQuestMultiRoomSelect> {
public:
    HomeQuestMultiRoomSelectCtrl();
    /// Only rooms of that quest.
    void SetQuestFilter(HomeQuestMultiRoomSelect::Quest quest);

    void OnInitializeHeaderSetting() override;
    void OnLoadStart() override;
    void OnInitializeObject() override;
    void OnResumeStart() override;
    void OnBackKey() override;
    void OnSort() override { MainUI()->OnSort(); }

protected:
    void HandOver(HomeQuestMultiRoomSelect& ui) override;
    bool IsWaiting() override { return !roomApiFinished; }

private:
    using Rooms = engine::List<HomeQuestMultiRoomSelect::Room>;
    using Users = engine::List<HomeQuestMultiRoomSelect::RoomUser>;
    void SearchRoom(const SearchRoomInfo& info);
    void FindRoom(const SearchRoomInfo& info);
    void Show(const Rooms& found, const Users& members, const SearchRoomInfo& info);

    ServerCall check, search;
    Rooms rooms{engine::Absent};
    Users users{engine::Absent};
    bool roomApiFinished = false;
    HomeQuestMultiRoomSelect::Quest filterQuest;  // until there is a list to filter
};
