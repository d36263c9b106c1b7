#pragma once

#include <cstdint>

#include "framework/CustomBehaviour.h"
#include "webapi/ProgressRecords.h"
#include "webapi/SocialRecords.h"

class BattleSceneManager;
class FrontCanvasManager;
class SceneBattleResult;
class SceneHome;
namespace engine {
class Template;
}
namespace Ostravins {
enum class BattleFriendActionType : int;
}

/// One player's profile. Its owner sets what it shows, calls one of the set-ups, and opens it.
class ProfileUI : public Tavro::CustomBehaviour {
public:
    template <class T>
    using List = engine::List<T>;
    using Data = Ostravins::WebApi::Container::UserData;
    using DataAction = engine::Callback<void(const Data&)>;

    void SetUIObject(const engine::Template& SkillIconResource, const engine::Template& SkillDataListResource);

    PROPERTY(Data, UserData)
    PROPERTY(List<Ostravins::WebApi::Container::UserJob>, UserJobs, engine::Absent)
    PROPERTY(List<Ostravins::WebApi::Container::Medal>, UserMedals, engine::Absent)
    PROPERTY(List<Ostravins::WebApi::Container::UserSkill>, UserSkills, engine::Absent)
    PROPERTY(bool, IsOwnProfile, false)
    PROPERTY(std::uint32_t, Request, 0)
    PROPERTY(bool, IsList, false)
    PROPERTY(engine::Action, PartyInviteCallback)
    PROPERTY(engine::Action, EquipCallback)
    PROPERTY(engine::Callback<void(std::uint32_t)>, OnLobbyAction)
    PROPERTY(engine::Ref<::FrontCanvasManager>, FrontCanvasManager)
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
    void FixScrollContentPosition(engine::Vec3 scale);
    void Finish();
    void SetModelVisible(bool isVisible);
    void SetSlideButtonActive(bool isActive);
    bool IsOpenMedalDialog() const;
    void CloseMedalDialog();
};
