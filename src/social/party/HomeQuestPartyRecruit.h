#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/List.h"
#include "gameplay_common/RecruitInfo.h"
#include "gameplay_common/ServerCall.h"
#include "ui/HomeBaseUI.h"
#include "ui/OpenWindow.h"
#include "ui/ScalingWindow.h"
#include "webapi/SocialRecords.h"

class BattleSceneManager;
class FlipButton;
class HomeUIDialog;
class PartyRecruitPlayerInfo;
class PartyRecruitTggle;
class QuestData;
class SceneHome;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins::Database {
class DBMyAccount;
}

/// Whom a room looks for: who may come, with which jobs, how strong, with which password. As a screen it creates the
/// room; the lobby opens it to change what was said.
class HomeQuestPartyRecruit : public HomeBaseUI {
public:
    using Quest = std::shared_ptr<QuestData>;
    using UserData = Ostravins::WebApi::Container::UserData;
    using UserList = engine::List<UserData>;
    using RecruitAction = engine::Callback<void(const RecruitInfo&)>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    void SetQuest(Quest value) { quest = std::move(value); }
    /// What the server knows of the room.
    PROPERTY(RecruitInfo, PopUpRec)
    PROPERTY(bool, IsCreateRoom, false)
    /// Who is in the room already.
    PROPERTY(UserList, Players, UserList::Empty())

public:
    // --- as a screen
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    void OnBackKey();

    // --- above the lobby
    /// Rooms of the messenger can't be changed: tells so.
    bool IsVemoRecruit() const;
    void PopUpRecruit(const RecruitInfo& rec);
    void SetCloseCallback(engine::Action callback);
    void InitPopUp(SceneHome* homeScene, std::uint32_t roomID, RecruitAction callback);
    /// What was chosen meanwhile stays.
    void OnPlayersChanged(UserList players);
    void Reset();
    void ToggleReset();
    void RecReset();

    // --- in a battle; HomeQuestPartyRecruit_Battle.cpp
    void Init(BattleSceneManager* hub, engine::Action recruitCallback);
    void Open();

public:
    void OnMade();
    void OnPause(bool paused);

private:
    using Toggles = std::vector<engine::Ref<PartyRecruitTggle>>;

    void Setup(TableContainer* tables, const SpriteTable& jobIcons, engine::Action returnAction, bool isSlideAction,
               bool isAnimActive);
    void SetTextWord(bool isPopUp);
    void SetWindow(bool isPopUp);
    void SetToggleCallbacks();
    void ToggleSetNull();

    void ToQuest(std::uint32_t recruitState, RecruitAction callback);
    void OnRecruited(std::uint32_t roomNumber, const RecruitInfo& sent);
    bool CheckNgWord();
    void SendMessageForVemo(const std::string& questName, std::uint32_t questId, engine::Action callback);
    void FinishSharing();

    void PasswordInput();
    void OnPassword(const std::string& text);
    void EnablePassword(bool isEnable, const std::string& pass);
    void CommentInput();
    void SetComment(const std::string& comment);

    void SetUserDataInfo(const Ostravins::Database::DBMyAccount& account);
    void ShowMembers(const std::vector<const UserData*>& members);
    void ShowQuestMembers();
    void CloseInBattle();
    void SortBySeat();
    void PlayerInfoUISort();
    void JobSelectButtonAction(int index);
    void OnJobChosen(Ostravins::RecruitJobType type);
    void OpenJobSelect();
    void CloseJobSelect();

    PART(engine::SceneObject, sheet);  // in the town; a lobby and a battle show behind it
    PART(engine::Image, blackBoard, engine::Optional);
    PART(engine::Image, menuBg);
    PART(engine::Text, menuTitle, "menuBg/");
    PART(engine::Text, jobCaption, "menuBg/");
    PARTS(engine::SceneObject, playerSlot, "menuBg/");
    PARTS(PartyRecruitPlayerInfo, playersInfo, "menuBg/");
    PART(engine::Text, conditionCaption, "menuBg/");
    PART(engine::ToggleGroup, conditionRow, "menuBg/");
    PARTS(PartyRecruitTggle, conditionToggles, "conditionRow/");
    PART(engine::Text, levelCaption, "menuBg/");
    PART(engine::ToggleGroup, levelRow, "menuBg/");
    PARTS(PartyRecruitTggle, levelToggles, "levelRow/");
    PART(engine::Text, passwordCaption, "menuBg/");
    PART(engine::ToggleGroup, passwordRow, "menuBg/");
    PARTS(PartyRecruitTggle, passwordToggles, "passwordRow/");
    PART(FlipButton, passwordButton, "menuBg/");
    PART(engine::Text, inputPassword, "passwordButton/");
    PART(engine::Text, commentCaption, "menuBg/");
    PART(FlipButton, commentButton, "menuBg/");
    PART(engine::Text, defaultComment, "commentButton/");
    PART(engine::Text, inputComment, "commentButton/");
    PART(FlipButton, closeButton, "menuBg/");
    PART(FlipButton, recruitButton, "menuBg/");
    PART(engine::Text, aloneHint, "menuBg/");
    PART(engine::Button, jobSelectRoot);
    PART(engine::Image, jobSelectWindow, "jobSelectRoot/");
    PART(engine::Text, jobSelectCaption, "jobSelectWindow/");
    PART(engine::ToggleGroup, jobTypeRow, "jobSelectWindow/");
    PARTS(PartyRecruitTggle, jobTypeToggles, "jobTypeRow/");
    PART(engine::Text, warning, "jobSelectWindow/");

    FIELD(float, menuSize, 740);
    FIELD(float, menuPopSize, 860);
    FIELD(float, recBtPos, 150);

    engine::Ref<SceneHome> home;          // or
    engine::Ref<BattleSceneManager> bsm;  // in a battle
    ::OpenWindow overBattle;
    bool isFirstOpen = true;
    engine::Ref<HomeUIDialog> uiDialog;
    engine::Ref<TableContainer> container;
    Quest quest;
    std::uint32_t roomId = 0;  // when it exists already

    Ostravins::RecruitCondition condition = Ostravins::RecruitCondition::All;
    std::vector<std::uint32_t> jobTypes;  // by the members' seats
    Ostravins::RecruitLevelType levelType = Ostravins::RecruitLevelType::All;
    bool isPassword = false;
    std::string password;

    int selectIndex = 0, selectSlot = 0;
    ScalingWindow jobSelect;
    engine::Action toQuest, returnBtnCallback;
    ServerCall recruiting;
    InputMask::Lock sharing;
    engine::Action vemoSendMessageFinishedCallback;
};
