#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/List.h"
#include "gameplay_common/RecruitInfo.h"
#include "gameplay_common/ServerCall.h"
#include "home/quest/rooms/BattleRoomEntry.h"
#include "ui/HomeBaseUI.h"
#include "ui/ScalingWindow.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

class BaseToggle;
class HomeQuestMultiRoomListItem;
class LongPressButton;
class PartyPlayerInfo;
class QuestData;
class RoomFilterToggle;

/// What rooms are asked for.
struct SearchRoomInfo {
    using Numbers = engine::List<std::uint32_t>;
    Numbers questID{engine::Absent};
    Numbers byGr{engine::Absent};     // for each rank of the leader, whether it will do; none: all
    Numbers byLevel{engine::Absent};  // his score, from and to
    Ostravins::RecruitCondition condition = Ostravins::RecruitCondition::All;
    engine::Action callback;
    bool isLock = false;  // the rooms with that password
    std::string pass;
};

/// The open rooms, by whom they want or by their password. A tap joins one.
class HomeQuestMultiRoomSelect : public HomeBaseUI {
public:
    using Quest = std::shared_ptr<QuestData>;
    using Room = Ostravins::WebApi::Container::QuestRoom;
    using RoomUser = Ostravins::WebApi::Container::QuestRoomUser;
    using Template = std::shared_ptr<engine::Template>;
    static constexpr const char *PartyPlayerInfoResourceName = "UI/PartyPlayerInfo",
                                *ListItemResourceName = "HomeQuestMultiRoomListItem";

    void SetTemplate(Template row) { rowTemplate = std::move(row); }
    void SetSearchAction(engine::Callback<void(const SearchRoomInfo&)> action) { SearchAction = std::move(action); }
    void SetRooms(const engine::List<Room>& rooms, const engine::List<RoomUser>& users);

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome*) override { Reset(); }
    void Reset();
    void OnResum() { Research(""); }

    // --- the filter; HomeQuestMultiRoomSelect_Filter.cpp
    void OnSort();
    void SetFilterQuestSelect(const Quest& data, bool isOpen);

private:
    using ToggleRef = engine::Ref<RoomFilterToggle>;

    void SetWords();
    void SetTabs();
    void OnTab(Ostravins::RecruitCondition tab);
    void ChangeRoomTagText();
    void AskPassword(engine::Callback<void(const std::string&)> found, engine::Action canceled);
    /// Of the tab; with a password where it asks for one.
    void Research(const std::string& pass);
    void SearchAgain();
    /// The next search belongs to another tab.
    bool LeavesTab() const;
    void SwitchTab();
    void SetupList();
    void ShowRow(HomeQuestMultiRoomListItem& row, int index);
    void ShowNotFound(bool isShown);

    void OnRoom(const Room& room);
    void Join(const Room& room, bool isLock, const std::string& pass);
    void OnJoined(const Room& room, const Room& answer, const std::string& pass);
    void OnRefused(const Room& room, bool isLock);
    void JoinError(const Room& room, const char* title, const char* word);
    void StartBattle(const Room& room, const Room& answer);

    std::vector<RoomUser> GetRoomUsers(std::uint32_t rNum) const;
    void OpenInfo(std::uint32_t roomNumber);
    void CloseInfo();

    void FilterTogglesInit();
    void FilterTogglesClear();
    bool IsOnFliter() const;
    bool IsFilterQuest() const;
    bool IsAnyRank() const;
    void ClearRanks();
    void ScoreDecCalc(bool isMax);
    void ScoreAddCalc(bool isMax);
    void SetFillterMinMax();
    void ResetScore();
    void QuestSelectCallback(bool isOn);
    void ShowFilterQuest();
    void OpenFilter();
    void CloseFilter();
    void ApplyFilter();

    PART(engine::ToggleGroup, tabs);
    PARTS(BaseToggle, searchToggles, "tabs/");
    PART(LimitedScrollList, scrollList);
    PART(engine::Image, notFound);
    PART(engine::Text, notFoundTitle, "notFound/");
    PART(engine::Text, notFoundWord, "notFound/");
    PART(FlipButton, researchButton);
    PART(engine::SceneObject, infoRoot);
    PART(engine::Image, infoWindow, "infoRoot/");
    PART(engine::Text, infoTitle, "infoWindow/");
    PART(engine::SceneObject, infoPlayers, "infoWindow/");
    PART(FlipButton, infoCloseButton, "infoWindow/");

    PART(engine::SceneObject, filterWindow);
    PART(engine::Image, filterBg, "filterWindow/");
    PART(engine::Text, rankText, "filterBg/");
    PARTS(RoomFilterToggle, gRankToggles, "filterBg/");
    PART(engine::Text, levelText, "filterBg/");
    PART(RoomFilterToggle, levelToggle, "filterBg/");
    PART(engine::Text, myScore, "filterBg/");
    PART(LongPressButton, minDec, "filterBg/");
    PART(engine::Text, minScoreText, "filterBg/");
    PART(LongPressButton, minAdd, "filterBg/");
    PART(LongPressButton, maxDec, "filterBg/");
    PART(engine::Text, maxScoreText, "filterBg/");
    PART(LongPressButton, maxAdd, "filterBg/");
    PART(RoomFilterToggle, questSelectTgl, "filterBg/");
    PART(FlipButton, questSelectButton, "filterBg/");
    PART(engine::Text, questSelectName, "questSelectButton/");
    PART(FlipButton, filterLeftButton, "filterBg/");
    PART(FlipButton, filterRightButton, "filterBg/");
    FIELD(std::uint32_t, scoreValue, 1000);
    FIELD(std::uint32_t, maxScore, 99000);

    engine::Ref<SceneHome> home;
    Template rowTemplate;
    engine::Callback<void(const SearchRoomInfo&)> SearchAction;
    std::vector<Room> Rooms;
    std::vector<RoomUser> Users;
    Objects rows;
    engine::Ref<PartyPlayerInfo> partyPlayerInfo;
    ScalingWindow info, filter;
    Ostravins::WebApi::Container::UserMain myUser;
    Ostravins::RecruitCondition condition = Ostravins::RecruitCondition::All;
    std::string password;  // of the last search by one
    bool isSearch = false;
    ServerCall joining;
    BattleRoomEntry battleRoom;

    std::vector<std::uint32_t> fillterScore;  // from and to; none before the first visit
    std::uint32_t defultMinScore = 0, defultMaxScore = 0;
    Quest quest;                // the rooms of that one only
    bool isQuestSwich = false;  // the next search begins at the tab that the filter belongs to
    bool isOpenFilter = false;
    bool isFillterOn = false;  // the filter holds for searches
};
