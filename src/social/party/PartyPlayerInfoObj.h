#pragma once

#include "social/PartyPlayerInfo.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

class AvatarFace;
class ChangeSpriteImage;
class FlipButton;
class FriendMark;
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins::Master {
struct JobList;
}

/// One member of a party, or the place that waits for one.
class PartyPlayerInfoObj : public Tavro::CustomBehaviour {
public:
    using UserData = PartyPlayerInfo::UserData;
    using UserJobs = PartyPlayerInfo::UserJobs;
    using Medals = PartyPlayerInfo::Medals;
    using PlayerDatas = PartyPlayerInfo::PlayerDatas;
    using ProfileAction = PartyPlayerInfo::ProfileAction;
    using IdAction = engine::Callback<void(std::uint32_t)>;
    enum class RecruitState : int { Member, NoTime, Recruitable, Recruiting, None };

    void Init(std::shared_ptr<SpriteScriptableObject> jobIcons, bool hasFriendMark);
    void InitFriendEffect();
    void SetToProfile(ProfileAction action) { toProfile = std::move(action); }
    void SetToKick(IdAction action) { toKick = std::move(action); }
    void SetBattleProfileCallback(IdAction action) { battleProfileCallback = std::move(action); }
    void SetRecruitCallback(engine::Action callback);

    /// Friends have no mark without the tables.
    void SetUser(const TableContainer* container, const PlayerDatas& user);
    /// His own face instead of his job's sign.
    void ShowFace(const TableContainer& tables, const UserData& user);
    void SetActiveKickButton(bool isActive);
    void SetLeaderTag(bool isLeader);
    /// The bonus that he gives as a friend; or on the player's own panel, what all his friends give.
    void SetFriendEffect(bool isOwn, bool isFriend, std::uint32_t value);
    /// A tap shows his profile, or throws him out.
    void SetUpButton(const UserData& user, const UserJobs& jobs, const Medals& medals);
    void SetBattleButton(std::uint32_t viewerId);

    void SetRecruit(RecruitState state);
    void SetRecruitText(const std::string& text);
    void SetNoMember();
    void SetNoMemberQuest(bool isHost, bool isRecruiting, bool isNoTime);
    std::uint32_t ID() const { return id; }

public:
    void OnFrame();

private:
    void Clear();
    void SetJob(const PlayerDatas& user);
    void SetQuestRecruiting(bool isActive, const char* text);

    PART(FlipButton, button, ".");
    PART(engine::SceneObject, playerRoot);
    PART(ChangeSpriteImage, playerJob, "playerRoot/");
    PART(AvatarFace, face, "playerJob/");
    PART(engine::Text, playerLevel, "playerRoot/");
    PART(engine::Text, playerName, "playerRoot/");
    PART(engine::Text, playerJobName, "playerRoot/");
    PART(engine::Text, playerPowerText, "playerRoot/");
    PART(engine::Text, playerPower, "playerRoot/");
    PART(engine::SceneObject, friendMarkRoot, "playerRoot/");
    PART(engine::SceneObject, friendEffect, "playerRoot/");
    PART(engine::Text, friendEffectTitle, "friendEffect/");
    PART(engine::Text, friendEffectMark, "friendEffect/");
    PART(engine::Text, friendEffectExp, "friendEffect/");
    PART(engine::Text, friendEffectValue, "friendEffect/");
    PART(engine::SceneObject, friendEffectMember, "playerRoot/");
    PART(engine::Text, friendEffectMemberTitle, "friendEffectMember/");
    PART(engine::Text, friendEffectMemberValue, "friendEffectMember/");
    PART(engine::Image, leaderTag, "playerRoot/");
    PART(FlipButton, kickButton, "playerRoot/", engine::Optional);
    PART(engine::SceneObject, recruitRoot);
    PART(engine::Image, recruitProgressCircle, "recruitRoot/");
    PART(FlipButton, recruitButton, "recruitRoot/");
    PART(engine::Text, recruitText, "recruitRoot/");
    PART(engine::Text, bottomText, "recruitRoot/");
    PART(engine::Image, ringObj, "recruitRoot/");

    engine::Ref<FriendMark> friendMark;
    std::shared_ptr<SpriteScriptableObject> jobSprite;
    std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::JobList>> jobTable;
    ProfileAction toProfile;
    IdAction toKick, battleProfileCallback;
    std::uint32_t id = 0;
    RecruitState curRecruitState = RecruitState::None;
};
