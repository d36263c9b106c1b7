#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ProgressRecords.h"
#include "webapi/SocialRecords.h"

class AvatarFace;
class BattleSceneManager;
class ChangeSpriteImage;
class FlipButton;
class FriendMark;
class HomeUIManager;
class HomeUIDialog;
class PageIndexer;
class PagedScrollRect;
class ProfileJobStatus;
class ProfileMedalsList;
class ProfilePlayerStatus;
class ProfileSkillList;
class SceneBattleResult;
class SceneHome;
class SkillListItem;
class SpriteScriptableObject;
class TableContainer;
namespace engine {
class Template;
}
namespace Ostravins {
enum class BattleFriendActionType : int;
enum class FriendSendType : std::uint32_t;
}  // namespace Ostravins

/// One player's profile. Its owner sets what it shows, calls one of the set-ups, and opens it.
class ProfileUI : public Tavro::CustomBehaviour {
public:
    template <class T>
    using List = engine::List<T>;
    using Data = Ostravins::WebApi::Container::UserData;
    using DataAction = engine::Callback<void(const Data&)>;
    enum class PageDataType : int { Status, Medals, JobStatus, ActiveSkill, PassiveSkill, PageMax };
    enum class ButtonType : int { Positive, Negative };

    void SetUIObject(const engine::Template& SkillIconResource, const engine::Template& SkillDataListResource);

    PROPERTY(Data, UserData)
    PROPERTY(List<Ostravins::WebApi::Container::UserJob>, UserJobs, engine::Absent)
    PROPERTY(List<Ostravins::WebApi::Container::Medal>, UserMedals, engine::Absent)
    PROPERTY(List<Ostravins::WebApi::Container::UserSkill>, UserSkills, engine::Absent)
    PROPERTY(bool, IsOwnProfile, false)
    PROPERTY(std::uint32_t, Request, 0)
    /// From a list of friends, which is told what became of the player and then closes the profile itself.
    PROPERTY(bool, IsList, false)
    PROPERTY(engine::Action, PartyInviteCallback)
    /// Only lobbies set it: the own profile leads from there to the equipment, and changes nothing else.
    PROPERTY(engine::Action, EquipCallback)
    PROPERTY(engine::Callback<void(std::uint32_t)>, OnLobbyAction)
    PROPERTY(engine::Action, CloseCallBack)
    PROPERTY(DataAction, FriendListUpdateCallback)
    PROPERTY(DataAction, ResultCloseCallBack)

    // --- set-ups
    void Init(SceneHome* homeScene);
    void Init(BattleSceneManager* bsm);
    void InitBattleFriendAction(BattleSceneManager* bsm, Ostravins::BattleFriendActionType type);
    void Init(SceneBattleResult* sbr);

    void SetBattleButtonsConditions(bool isEnableInviteParty, bool isInvited, bool isActive);
    void UpdateLogic();
    void OnFrame() { UpdateLogic(); }
    void FixScrollContentPosition(engine::Vec3 scale);
    void Finish();
    /// What the player is asked or told here goes with the profile.
    void WithdrawQuestion() { question.Withdraw(); }
    void SetModelVisible(bool isVisible);
    void SetSlideButtonActive(bool isActive);
    bool IsOpenMedalDialog() const;
    void CloseMedalDialog();

private:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    struct Icons {
        SpriteTable job, skill, equipType, medal;
    };
    /// What the set-ups show besides the pages: the row of two buttons, the close button, and what one can do against
    /// a player.
    struct Shown {
        bool row = false, close = false, against = false;
    };

    void Begin(TableContainer* tables, Icons iconSets);
    void Begin(BattleSceneManager* bsm);
    engine::Action AfterBattleRequest(BattleSceneManager* bsm);
    void Show(Shown shown);
    void SetNgButton(bool isBlocked);
    void SetCloseOnLeft();
    void SetButton(FlipButton* button, const char* text, engine::Action action, ButtonType look = ButtonType::Positive);
    static bool IsFriendList(HomeUIManager& screens);
    static bool IsFriendSearch(HomeUIManager& screens);
    bool IsBlocked() const;
    bool IsAsked() const;
    void CommonInit(PageDataType end, SceneHome* home = nullptr);
    void SetPlayerUI();
    void SetOwnValues();
    void UpdateSlideIndex(int index);
    void InitOther(HomeUIManager& screens);
    void TakeNewerData();
    bool CelebrateMedals();
    void ToEquipment(SceneHome* home);

    // --- what can be done: ProfileUI_Actions.cpp
    void FriendRequest(engine::Action callback);
    void FriendAgreement(engine::Action onAccesptCallback);
    void FriendBlock(engine::Action callback);
    void OpenFriendReleaseWindow();
    void Send(Ostravins::FriendSendType actionId, const char* title, const char* word, engine::Action callback);
    bool TellRefusal(Ostravins::FriendSendType actionId, engine::Action callback);
    void ToUpdateFriendList(engine::Action callback);
    bool IsLimitFriendCount(const char* word);
    void EndFriendAction();
    void NgApi(bool isNgState);
    void EndNg(bool isNg);
    bool IsNgListOver(bool isError);
    void OpenReportWindow();
    void ReportApi(const std::string& reportWord);
    void OpenNameChangeInputWindow();
    void OpenGreetingChangeInputWindow();
    void OpenInput(const char* title, const std::string& text, const char* emptyText, int limit,
                   std::function<void(const std::string&)> done);
    void SetPlayer(const std::string& name, const std::string& greeting);
    void TakeData(const List<Data>& users);
    void Tell(const char* title, const char* word, engine::Action callback = nullptr);
    /// What the server refused.
    bool TellRefused(const char* title, const char* word, engine::Action callback = nullptr);

    PART(engine::Image, bg);
    PART(engine::Text, userName);
    PART(FlipButton, renameButton);
    PART(ChangeSpriteImage, jobIcon);
    PART(AvatarFace, face, "jobIcon/");
    PART(engine::Text, jobName);
    PART(engine::SceneObject, friendMarkRoot);
    PART(engine::Text, grText);
    PART(engine::Text, gpText);
    PART(engine::Text, gpValue);
    PART(engine::Text, spText);
    PART(engine::Text, spValue);
    PART(engine::Text, subEquipText);
    PART(engine::Text, subEquipValue);
    PART(PagedScrollRect, pagedScrollRect);
    PART(engine::SceneObject, scrollContent, "pagedScrollRect/Viewport/Content");
    PART(ProfilePlayerStatus, profPlayerStatus, "pagedScrollRect/Viewport/Content/");
    PART(ProfileMedalsList, profMedalsList, "pagedScrollRect/Viewport/Content/");
    PART(ProfileJobStatus, profJobStatus, "pagedScrollRect/Viewport/Content/");
    PART(ProfileSkillList, profActiveSkillList, "pagedScrollRect/Viewport/Content/");
    PART(ProfileSkillList, profPassiveSkillList, "pagedScrollRect/Viewport/Content/");
    PART(PageIndexer, indexer);
    PART(FlipButton, leftSlideButton);
    PART(FlipButton, rightSlideButton);
    PART(engine::SceneObject, leftRightButtonRoot);
    PART(FlipButton, leftButton, "leftRightButtonRoot/");
    PART(FlipButton, rightButton, "leftRightButtonRoot/");
    PART(FlipButton, closeButton);
    PART(FlipButton, friendBreakButton);
    PART(FlipButton, ngButton);
    PART(FlipButton, reportButton);

    engine::Ref<TableContainer> container;
    Icons icons;
    engine::Ref<HomeUIDialog> dialog;
    HomeUIDialog::Question question;
    engine::Ref<FriendMark> friendMark;
    engine::Ref<SkillListItem> skillIcon;
    engine::Ref<engine::SceneObject> SkillDataListPrefab;
    int pageViewCount = 0;
    ServerCall call;
};
