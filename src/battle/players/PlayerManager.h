#pragma once

#include <array>
#include <map>

#include "battle/actors/ActorManagerBase.h"
#include "battle/players/Player.h"
#include "battle/players/RoomMembers.h"

class AvatarFactory;
class BattleSceneManager;
class TimeLineFlowData;
class TimeLineGroup;
struct BattleLevelUp_LevelUpParam;
namespace Quon {
struct AssetFileInfo;
}
namespace Ostravins {
struct BaseParameter;
struct WorldGetAllPlayerIdsSocketType;
namespace Master {
struct BattleItemMasterData;
struct SkillMasterData;
struct SkillUpgradeData;
}  // namespace Master
}  // namespace Ostravins

/// All players of a battle, what is known of the people in its room, and the timelines of what players do. Its themes:
/// PlayerManager.cpp, _Commands, _Members.
class PlayerManager final : public ActorManagerBase<Player> {
public:
    using Member = PlayerManager_Member;
    using UserInfo = PlayerManager_UserInfo;
    using QuestUserData = PlayerManager_QuestUserData;
    using UserData = Ostravins::WebApi::Container::UserData;
    using TimeLinePtr = std::shared_ptr<const TimeLineFlowData>;
    using BattleResultType = Ostravins::BattleResultType;
    struct OpenableJobData {
        std::uint32_t JobId = 0, JobLv = 0;  // opens when the present job has this level
    };
    enum class SkillEffectMode : int { None, Mine, Other };
    static constexpr const char* TimeLineAssetBundleName = "timeline";
    static constexpr const char* TimeLineFormat = "Assets/AssetBundle/timeline/Player/{}.asset";
    static constexpr std::size_t PlayersMaxNum = 8, QuestPlayerMaxNum = 4, RaidPlayerMaxNum = 20;
    static constexpr float SkillCameraDuration = 0.2f, SkillCameraFOV = 55, SkillCameraTargetRange = 5.76f,
                           SkillCameraToTargetLength = 1;

    explicit PlayerManager(BattleSceneManager& bsm);
    ~PlayerManager() override;

    // --- players and timelines; PlayerManager.cpp
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();
    static std::vector<Quon::AssetFileInfo> GetTimeLineBundleInfos();
    static std::string GetTimeLineAssetName(const std::string& fileName);
    void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) override;
    void SetUp() {}
    void Destroy() {}
    void UpdateLogic(RoomFrame battleFrame) override;
    /// None when all places are taken. The model comes later.
    ::Player* CreatePlayer(std::uint32_t userId, std::unique_ptr<Ostravins::ActorParamContainer> paramContainer,
                           const PlayerAvatarData& playerData, ::AvatarFactory& avatarFactory, std::uint8_t areaId,
                           engine::Vec3 spawnPos);
    /// The one of this device.
    ::Player* GetControlPlayer() const { return controlPlayer; }
    void SetControlPlayer(::Player* player) { controlPlayer = player; }
    std::uint32_t ControlPlayerActorNr() const;
    void RemoveActor(std::uint32_t actorId);
    void HideAllPlayer();
    void OnResult(BattleResultType resultType);
    void ClearBossActionCount();
    void HealAtHome(std::uint32_t actorId);
    /// None for an id without a timeline.
    TimeLinePtr GetAttackTimeLineFlowData(std::uint32_t attackId) const;
    TimeLinePtr GetSkillTimeLineFlowData(std::uint32_t skillId) const;
    TimeLinePtr GetItemTimeLineFlowData(std::uint32_t itemId) const;
    TimeLinePtr GetTimeLineFlowData(const TimeLineIndexData& indexData) const;
    std::map<std::uint32_t, TimeLinePtr> GetAllSkillTimeLine() const;
    void SkillCameraStart(::Player& player, std::int16_t toFOV);
    void SkillCameraFinish(::Player& player);

    // --- commands, players who come and go, level-up; PlayerManager_Commands.cpp
    void RegistMoveCommand(const ::Player& player);
    /// To the others only: here he stands there already.
    void TellPlace(const ::Player& player);
    void RegistAtkCommand(const ::Player& player, engine::Vec3 targetPosition);
    void RegistAvoidCommand(const ::Player& player);
    void RegistReadyBuildingCommand(std::uint32_t skillId, std::uint32_t skillLevel, std::uint32_t optionId);
    void RegistBuildingCommand(std::uint32_t skillId, std::uint32_t skillLevel, std::uint32_t optionId,
                               engine::Vec3 targetPosition, const ::Player& owenerPlayer);
    void UseSkill(const Ostravins::Master::SkillMasterData& skillData,
                  const Ostravins::Master::SkillUpgradeData& skillUpgradeData, std::uint32_t targetActorId);
    void UseItem(const Ostravins::Master::BattleItemMasterData& itemData);
    void OnRiseAction(const ActionCommandData& action);
    void SyncActor(const Ostravins::WorldSyncPlayerSocketType& command);
    void CreateSyncActorPlayer(const Ostravins::WorldSyncPlayerSocketType& command);
    void CreateWorldSyncPlayer(const Ostravins::WorldSyncPlayerSocketType& command) { CreateSyncActorPlayer(command); }
    void CreateQuestIntermediatePlayer(const Ostravins::WorldSyncPlayerSocketType& command);
    void DesyncActor(std::uint32_t actorId);
    /// He has changed before he could be shown.
    void Miss(std::uint32_t actorId) { missed.insert(actorId); }
    void SetWorldPlayerFloating(::Player& player);
    void LevelUp(std::uint32_t actorId, std::uint32_t deltaLevel, std::uint32_t battlePower, bool isRecovery);
    void CreateOpenableJobDatas();

    // --- members of the room; PlayerManager_Members.cpp
    UserInfo* MyUserInfo() const { return myUserInfo.get(); }
    /// The others of a battle in the open world.
    const std::vector<std::shared_ptr<UserInfo>>& UserInfos() const { return userInfoList; }
    std::array<QuestUserData, RaidPlayerMaxNum>& QuestPartyMemberDatas() { return questPartyMemberDatas; }
    void SetStartRoomMembersData(const engine::List<UserData>& roomMembers, const UserInfo::Jobs& uJobs,
                                 const engine::List<Ostravins::WebApi::Container::UserMedal>& uMedals);
    void CreateUserInfo(const Ostravins::WorldGetAllPlayerIdsSocketType& command);
    UserInfo& GetOrCreateUserInfo(std::uint32_t actorId);
    UserInfo* GetUserInfo(std::uint32_t actorId) const;
    void RemoveUserInfo(std::uint32_t actorId);
    UserInfo* GetUserInfoByViewerId(std::uint32_t viewerId) const;
    void JoinUser(std::uint32_t actorId, const UserData& userData, const UserInfo::Jobs& userJobs,
                  const UserInfo::MedalList& medals);
    void AskAgain(std::uint32_t actorId);
    /// He is in the room, but not yet to be seen here.
    bool IsComing(std::uint32_t actorId) const;
    /// Ask the server. The callback comes when it has told of the member.
    void WorldFindRoomMember(std::uint32_t actorId, std::uint32_t viewerId, engine::Action callback);
    void UpdateQuestUserDataByAPI(std::uint32_t actorId, std::uint32_t viewerId, engine::Action callback);
    void AddQuestUserData(std::uint32_t actorId, std::int32_t index);
    void SetQuestUserData(std::uint32_t actorId, std::int32_t index);
    void RemoveQuestUserData(std::uint32_t actorId);
    QuestUserData* GetQuestUserDataByActorId(std::uint32_t actorId);
    QuestUserData* GetQuestUserDataByViewerId(std::uint32_t viewerId);
    /// In the open world everybody, elsewhere those of the party.
    Member* GetMember(std::uint32_t actorId);
    /// The number that a member of the party goes by; 0 for others.
    std::int32_t PartyNumber(std::uint32_t actorId);
    std::vector<QuestUserData*> GetActiveQuestMemberList();
    /// 0 until the server has told of him.
    std::uint32_t ViewerIdOf(std::uint32_t actorId);

private:
    void SetupTimeLine(const LoadedAssetBundles& loadedAssetBundles);
    void SetupAttackTimeLineGroups();
    void SetupSkillTimeLineGroups();
    void SetupItemTimeLineGroups();
    void TakeControlPlayer(::Player& player);
    static void PlaceInWorld(::Player& player);
    void UpdateTargetMarker(const ::Player& player);
    PlayerAvatarData MakeLooks(const Ostravins::WorldSyncPlayerSocketType& command,
                               const Ostravins::ActorParamContainer& parameters);
    void Meet(const Ostravins::WorldSyncPlayerSocketType& command, engine::Time since);
    void ShowPlayer(::Player& player, engine::Color nameColor);
    BattleLevelUp_LevelUpParam DescribeLevelUp(const ::Player& player, const Ostravins::BaseParameter& before,
                                               std::uint32_t deltaLevel);

    using TimeLineIndex = std::map<std::uint32_t, TimeLineIndexData>;

    engine::Ref<BattleSceneManager> bsm;
    engine::Ref<::Player> controlPlayer;
    TimeLineIndex normalAttackTimeLineIndexDatas, skillTimeLineIndexDatas, itemTimeLineIndexDatas;
    std::map<std::string, std::shared_ptr<TimeLineGroup>> timeLineGroups;
    SkillEffectMode skillEffectMode = SkillEffectMode::None;
    // What it says of the last skill stays for the next one.
    command::UseSkillCommand useSkillCommand{};
    std::vector<OpenableJobData> OpenableJobDataList;

    std::shared_ptr<UserInfo> myUserInfo;
    std::vector<std::shared_ptr<UserInfo>> userInfoList;
    engine::List<UserData> startRoomMembers{engine::Absent};
    UserInfo::Jobs startUserJobs{engine::Absent};
    engine::List<Ostravins::WebApi::Container::UserMedal> startUserMedals{engine::Absent};
    std::set<std::uint32_t> askedAnew;   // of whom the room tells once more
    std::set<std::uint32_t> missed;      // who are no longer as it told
    std::set<std::uint32_t> neighbours;  // in the open world, as many as can be shown
    std::array<QuestUserData, RaidPlayerMaxNum> questPartyMemberDatas;
};
