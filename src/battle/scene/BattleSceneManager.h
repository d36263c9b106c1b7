#pragma once

#include <array>
#include <deque>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/actors/LoadedAssetBundles.h"
#include "engine/Callback.h"
#include "engine/Math.h"
#include "framework/StateMachine.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "gameplay_common/RewardUtil.h"

class ActionHistoryManager;
class ActorBase;
class ActorSource;
class AreaChangePoint;
class AvatarFactory;
class BattleBgmManager;
class BattleBuildingManager;
class BattleCameraManager;
class BattleChatManager;
class BattleCompany;
class BattleContinue;
class BattleExit;
class BattleLogic;
class BattleTreasureManager;
class BattleUI;
class BulletManager;
class DailyMissionManager;
class Enemy;
class EnemyManager;
class GateOstravinManager;
class GimmickManager;
class HitEventManager;
class MapManager;
class PathFinderManager;
class Player;
class PlayerManager;
class ServerCall;
class SkillButton;
class SparklingEffectManager;
class SummonMonsterManager;
class TableContainer;
class TimeLineFlowData;
class VictoryShow;
class WorldPartyManager;
struct ActionCommandData;
struct BattleActionButtonData;
struct BattleLevelUp_LevelUpParam;
struct BattleSceneManager_BattleReadyInfo;
struct PlayerAvatarData;
struct SpecialStateCommand;
enum class BattleTargetMarker_Type : int;
enum class CutinType : int { PlayerUseSkill, PlayerUseItem };
namespace command {
struct SpawnActorCommand;
}
namespace engine {
class SceneObject;
}
namespace Quon {
struct AssetFileInfo;
namespace BinarySheet {
class AccessorManager;
class GroupAccessorManager;
template <class T>
class Accessor;
}  // namespace BinarySheet
namespace FX {
class FxExpression;
}
}  // namespace Quon
namespace Ostravins {
class ActorParamContainer;
class GameEffectPlayer;
enum class BattleFriendActionType : int;
enum class ChatTargetType : int;
enum class PlayerSearchCommandType : int;
namespace Master {
struct QuestBattleList;
struct QuestClearTarget;
struct QuestEnemyList;
struct QuestStageData;
struct RaidBattleList;
struct RaidStageData;
struct SystemDefinesMaster;
struct WorldBattleList;
}  // namespace Master
namespace Relay {
class OstravinsSocket;
class SocketPlayer;
}  // namespace Relay
namespace WebApi {
namespace Container {
struct QuestBody;
}
}  // namespace WebApi

struct ActorGetRewardSocketType;
struct ActorRiseHateElementSocketType;
struct DestroyActorElementSocketType;
struct NoticeEventSocketType;
struct RecoverPlayerSocketType;
struct ResSpawnTutorialEnemySocketType;
struct SpawnActorElementSocketType;
struct SpawnEnemyElementSocketType;
struct WorldSyncPlayerSocketType;
}  // namespace Ostravins

/// A manager that the hub owns: none until Init has made it.
#define MANAGER(Name)                                    \
private:                                                 \
    engine::Own<::Name> manager##Name;                   \
                                                         \
public:                                                  \
    ::Name* Name() const { return manager##Name.Get(); } \
    void Set##Name(engine::Own<::Name> value) { manager##Name = std::move(value); }
/// The same for those that have actors: the hub steps them, and GetActor finds what they have by its type.
#define ACTOR_MANAGER(Name, Type)                        \
private:                                                 \
    engine::Own<::Name> manager##Name;                   \
                                                         \
public:                                                  \
    ::Name* Name() const { return manager##Name.Get(); } \
    template <class Manager>                             \
    void Set##Name(engine::Own<Manager> value) {         \
        SetActorSource(ActorType::Type, value.Get());    \
        manager##Name = std::move(value);                \
    }

/// The hub of a battle: its clocks, its states, its managers and what they need of each other. What it does for a theme
/// stands in a source of its own: BattleSceneManager_Send.cpp, _Receive.cpp and so on. A preview replaces what is
/// virtual, so its constructor does nothing.
class BattleSceneManager : public engine::Referable {
public:
    using ActorType = Ostravins::ActorType;
    using BattleResultType = Ostravins::BattleResultType;
    using BattleReadyInfo = BattleSceneManager_BattleReadyInfo;
    using LevelUpParam = BattleLevelUp_LevelUpParam;
    using Signal = Quon::FiniteStateMachine::Signal;
    using SkillTimeLines = std::map<std::uint32_t, std::shared_ptr<const TimeLineFlowData>>;  // by skill id
    using Vec3 = engine::Vec3;
    enum class State : int {
        Init,
        NewMapMovie,
        MapLoading,
        MyPlayerLoading,
        OtherPlayerLoading,
        BossStaging,
        ReadyBattleWaiting,
        BattleUpdate,
        WaitResult,
        Result,
        ClearEffect,
        ClearWait,
        BackToHome
    };
    enum class MainState : int { Main, Continue, Asked };
    enum class SoundPlayType : int { Not3D, Pos, Transform };

    BattleSceneManager();
    ~BattleSceneManager() override;

    // --- clocks
    PROPERTY(RoomFrame, ClientRoomFrame, {})
    PROPERTY(BattleStep, GameFrame, {})
    PROPERTY(std::int64_t, GameStartTime, 0)  // date ticks of the server's time
    PROPERTY(LocalTime, GameTime, {})         // real time, counted by the battle's steps
    PROPERTY(float, GameRealTime, 0)          // the same in seconds
    PROPERTY(float, GameDeltaTime, 0)         // seconds of this step
    virtual RoomFrame CalclientRoomFrame() const;
    static std::int64_t GetUtcFrame(std::int64_t targetUtc);
    /// A call in so many seconds of the server's time.
    void AddDelayMethod(float delaySec, engine::Action func);

    // --- room and quest
    PROPERTY(std::int32_t, MyActorNr, 0)
    bool IsMe(std::int64_t actorNr) const { return MyActorNr() >= 0 && actorNr == MyActorNr(); }
    PROPERTY(std::string, RoomName)
    /// Who leads, as the relay's room says; without one the player himself.
    std::uint32_t HostActorId() const;
    bool IsHostPlayer() const { return IsMe(HostActorId()); }
    PROPERTY(std::int32_t, PartyLifeMax, 0)
    PROPERTY(std::int32_t, PartyLife, 0)
    PROPERTY(float, QuestTimeLimit, 0)  // seconds from its start, also for who comes late; 0 for none
    /// Server time, in date ticks.
    std::int64_t QuestEndTime() const;
    /// Seconds; all that there is until the battle has begun.
    float QuestRemainTime() const;
    PROPERTY(std::uint32_t, MapId, 0)
    PROPERTY(std::uint32_t, LastBuildingId, 0)
    PROPERTY(bool, IsQuestRecruited, false)
    const Ostravins::WebApi::Container::QuestBody& CurQuestData() const;
    void SetCurQuestData(const Ostravins::WebApi::Container::QuestBody& value);
    const Ostravins::Master::SystemDefinesMaster& SystemDefine() const;
    PROPERTY(Ostravins::OstravinsBattleDefine, BattleDefine)
    std::uint32_t StageId() const { return stageId; }
    State CurState() const { return curState; }
    PROPERTY(MainState, CurMainState, MainState::Main)  // BattleContinue writes it
    bool IsZakoTargetQuest() const { return isZakoTargetQuest; }
    std::int32_t ZakoTargetMax() const { return zakoTargetMax; }
    std::int32_t CurrentZakoTargetNum() const { return currentZakoTargetNum; }
    const std::vector<std::uint32_t>& CheckEncountIds() const { return checkEncountIds; }  // bosses not yet met
    PROPERTY(std::uint64_t, TotalSendBytes, 0)
    PROPERTY(std::uint64_t, TotalRecvBytes, 0)
    static bool IsWorldMode();
    bool IsInitializing() const;
    // Nothing in the game sets these.
    PROPERTY(bool, DebugIsOfflineMode, false)
    PROPERTY(bool, IsImmortalBoss, false)
    PROPERTY(bool, IsImmortalZako, false)
    PROPERTY(bool, IsImmortalPlayer, false)
    PROPERTY(bool, IsImmortalSummon, false)
    PROPERTY(bool, IsImmortalBuilding, false)

    // --- managers
    MANAGER(ActionHistoryManager)
    ACTOR_MANAGER(PlayerManager, Player)
    ACTOR_MANAGER(GateOstravinManager, NPC)
    ACTOR_MANAGER(EnemyManager, Enemy)
    ACTOR_MANAGER(GimmickManager, Gimmick)
    ACTOR_MANAGER(BattleBuildingManager, Building)
    ACTOR_MANAGER(SummonMonsterManager, SummonMonster)
    ACTOR_MANAGER(BulletManager, Bullet)
    MANAGER(BattleCameraManager)
    MANAGER(HitEventManager)
    MANAGER(PathFinderManager)
    MANAGER(BattleLogic)
    MANAGER(SparklingEffectManager)
    MANAGER(BattleBgmManager)
    MANAGER(BattleChatManager)
    MANAGER(BattleCompany)
    MANAGER(BattleContinue)
    MANAGER(BattleExit)
    MANAGER(VictoryShow)
    MANAGER(WorldPartyManager)
    MANAGER(DailyMissionManager)
    MANAGER(BattleTreasureManager)
    // Components, which the scene owns
    PROPERTY(engine::Ref<::BattleUI>, BattleUI)
    PROPERTY(engine::Ref<::AvatarFactory>, AvatarFactory)
    PROPERTY(engine::Ref<::MapManager>, MapManager)
    // What lives longer than a battle
    PROPERTY(engine::Ref<::TableContainer>, TableContainer)
    static Quon::BinarySheet::AccessorManager* TableAccessorManager();
    static Quon::BinarySheet::GroupAccessorManager* GroupAccessorManager();
    PROPERTY(engine::Ref<Ostravins::GameSoundPlayer>, SoundPlayerBgm)
    PROPERTY(engine::Ref<Ostravins::GameSoundPlayer>, SoundPlayerSystem)
    PROPERTY(engine::Ref<Ostravins::GameSoundPlayer>, SoundPlayerVoice)
    PROPERTY(engine::Ref<Ostravins::GameSoundPlayer>, SoundPlayerBattle)
    PROPERTY(engine::Ref<Ostravins::GameEffectPlayer>, EfxPlayerBattle)

    // --- actors
    /// The player of this device, as PlayerManager::GetControlPlayer tells it.
    ActorBase* ControlPlayer() const;
    /// Who has the actors of a type.
    void SetActorSource(ActorType type, ActorSource* source);
    /// Not the gate's guard.
    ActorBase* GetActor(std::uint32_t actorId) const;
    ActorBase* GetActor(ActorType actorType, std::uint32_t actorId) const;
    /// Whether it is another area of a quest than the one where the player of this device is, or is on his way to: who
    /// stands there rests, and shows nothing.
    bool IsElsewhere(std::uint8_t areaId) const;

    // --- master data, with the sheet of the rows; false and nothing when it lacks them
    template <class T>
    using Sheet = std::shared_ptr<Quon::BinarySheet::Accessor<T>>;
#define SHEET_LOOK_UP(Name, Row) \
    static bool Name(std::uint32_t id, Ostravins::Master::Row& row, Sheet<Ostravins::Master::Row>& sheet); \
    static bool Name(std::uint32_t id, Ostravins::Master::Row& row) {                                       \
        Sheet<Ostravins::Master::Row> sheet;                                                                \
        return Name(id, row, sheet);                                                                        \
    }
    SHEET_LOOK_UP(TryGetQuestBattleList, QuestBattleList)
    SHEET_LOOK_UP(TryGetQuestStageData, QuestStageData)
    SHEET_LOOK_UP(TryGetWorldBattleList, WorldBattleList)
    SHEET_LOOK_UP(TryGetRaidBattleList, RaidBattleList)
    SHEET_LOOK_UP(TryGetRaidStageData, RaidStageData)
#undef SHEET_LOOK_UP
    /// All of the quest's targets; false when it has none.
    static bool TryGetQuestClearTargetArray(
        const Ostravins::Master::QuestBattleList& quest, const Sheet<Ostravins::Master::QuestBattleList>& questSheet,
        std::vector<Ostravins::Master::QuestClearTarget>& rows, Sheet<Ostravins::Master::QuestClearTarget>& sheet);
    static bool TryGetQuestClearTargetArray(const Ostravins::Master::QuestBattleList& quest,
                                            std::vector<Ostravins::Master::QuestClearTarget>& rows);

    // --- sounds and effects; what happens far away is neither heard nor seen, and gives 0
    /// Softer when another player did it, so that he hears his own blows among those of his party.
    std::uint32_t PlaySe(Ostravins::GameSound::PlayerType soundPlayerType, std::uint32_t reqNo, std::uint8_t riseAreaId,
                         float delay, const ActorBase* doer = nullptr);
    std::uint32_t PlaySe(Ostravins::GameSound::PlayerType soundPlayerType, std::uint32_t reqNo, std::uint8_t riseAreaId,
                         SoundPlayType sePlayType, float delay, const ActorBase* doer = nullptr);
    std::uint32_t PlaySe(Ostravins::GameSound::PlayerType soundPlayerType, std::uint32_t reqNo, std::uint8_t riseAreaId,
                         Vec3 position, float delay);
    std::uint32_t PlaySe(Ostravins::GameSound::PlayerType soundPlayerType, std::uint32_t reqNo, std::uint8_t riseAreaId,
                         engine::SceneObject* transform, float delay);
    std::uint32_t PlayEffect(const ActorBase* playActor, Ostravins::GameEffectPlayer* effectPlayer,
                             std::uint32_t playEffectId, std::uint32_t thisId, engine::SceneObject* targetTransform,
                             Vec3 position, engine::Quat rotation, Vec3 scale, bool isFollowPosition,
                             bool isFollowRotate, bool isFollowPositionOffset,
                             const Quon::FX::FxExpression* expression);

    // --- frame steps, called by GameMain
    virtual void PreUpdateLogic();
    virtual void UpdateLogic();
    virtual void FixedUpdateLogic();
    virtual void LateUpdateLogic();
    void BattleUpdate();

    // --- set-up, in this order
    virtual void PreInit();
    bool IsDone() const;  // everything that PreInit asked for has come
    virtual void Init();
    void SetUp();
    virtual void PostInit();
    void Destroy();
    void GetStageAppearEnemyIds(std::vector<std::uint64_t>& enemyIds);
    std::vector<std::uint32_t> GetStageAppearBuildingIds() const;
    std::vector<std::uint32_t> GetStageAppearSummonMonsterIds() const;

    // --- the course of the battle
    virtual void ChangeState();
    void BackToHome(bool isTutorial);
    void SetBattleResult(BattleResultType battleResult, std::uint32_t finalTargetId);
    BattleResultType BattleResult() const { return battleResult; }
    /// Fade, and run the action when the screen is covered, or clear, whoever else fades it.
    static void WhenCovered(float fadeTime, engine::Action action);
    static void WhenClear(float fadeTime, engine::Action action);
    virtual void SetControlPlayerAI(::Player& player);
    ::Player* CreateFirstPlayer(std::uint32_t actorNr);
    /// Players begin side by side, or nobody could read the names.
    engine::Vec3 GetStartPosition(std::uint32_t actorNr) const;
    void GameStart();

    // --- the room
    /// None when the relay's client is not the game's.
    static Ostravins::Relay::OstravinsSocket* Socket();
    void NetworkUpdateLogic();
    /// What the player has explored since he last told it.
    void SendMappingData();
    void FinishBattleByRelayError(bool isCheckUnfinishBattle, std::int32_t errorCode);
    /// Takes what the room and the others tell. Most of it rises with the commands, a few steps later.
    void OnResponseBattleSync(std::span<const std::uint8_t> syncBlob, RoomFrame serverRoomFrame);
    void OnResponseRiseHate(RoomFrame serverRoomFrame, const Ostravins::ActorRiseHateElementSocketType& hateData);

    // --- commands
    /// Applies one. True: the others that are due wait for the next step.
    bool OnRiseAction(const ActionCommandData& action);
    void DecideBossAI(const ActionCommandData& action);
    void DeclareUseSkill(const BattleActionButtonData& skillData, std::int32_t slotIndex, std::uint32_t targetPlayerId);
    /// False when it would be wasted.
    bool DeclareUseItem(const BattleActionButtonData& itemData);
    void CallbackBuildingCancel();

    // --- actors appear, go elsewhere and fall
    void SpawnActor(const ActionCommandData& action);
    void SpawnEnemy(const command::SpawnActorCommand& spawnCommand, std::uint32_t effectId, std::uint32_t effectTrigger,
                    bool isActiveAtFirst);
    /// Those that wait for this enemy.
    void SpawnEnemy(Enemy& enemy, std::uint32_t effectId, std::uint32_t effectTrigger);
    void ForgetBrood(std::uint32_t motherId);
    std::unique_ptr<Ostravins::ActorParamContainer> CreateParamContainerFromRelayCommand(
        const Ostravins::WorldSyncPlayerSocketType& command);
    void OnPlayerEnterAreaChangePoint(std::uint32_t actorId, AreaChangePoint& changePoint);
    void OnFinishAreaChange();
    void OnBossAppears(Enemy& boss);
    void MeetBoss(Enemy& boss, std::uint8_t areaId);
    void EncountBoss(Enemy& enemy);
    void ShowAllBossToMiniMap();
    void OnUpdateStAilment(const ActionCommandData& action, RoomFrame clientRoomFrame);
    void OnResponseDestroyActor(const Ostravins::DestroyActorElementSocketType& message);
    void OnDeadPlayer(std::uint32_t actorId, std::uint8_t attribute);
    void OnDeadEnemy(std::uint32_t actorId);
    void OnEventLeaveFromRelay(Ostravins::Relay::SocketPlayer& player);
    void LeaveQuest(std::uint32_t actorId);
    void RequestStAilment(const ActorBase& ownerActor, const ActorBase& targetActor, std::uint32_t masterId);

    // --- display; a hub without one replaces all that is virtual
    virtual void UpdateUI();
    virtual void SetupUI(Ostravins::BattleType battleType);
    virtual void SetMyPlayerUI(::Player& player, const SkillTimeLines& timeLines, std::int32_t playerIndex);
    virtual void AddBossMiniMap(Enemy& enemy);
    virtual void SetActorUI(ActorBase& actor);
    virtual void ActiveActorUI(ActorType actorType, std::uint32_t actorId);
    virtual void DeactiveActorUI(ActorType actorType, std::uint32_t actorId);
    virtual void RemoveActorUI(ActorType actorType, std::uint32_t actorId);
    virtual void RemoveAllActorUI();
    virtual void UpdatePlayerHp(std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp);
    virtual void UpdateActorHp(ActorType actorType, std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp);
    virtual void LevelUpOwn(std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp, const LevelUpParam& param,
                            engine::Action onFinish, bool isRecovery);
    virtual void LevelUpOther(std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp, std::uint32_t level);
    virtual void UpdateTargetMarker(BattleTargetMarker_Type type, std::uint32_t actorId, ActorType actorType);
    virtual void ReadySkillUI(SkillButton* skillButton);
    virtual void CancelSkillUI();
    virtual void ExecuteSkillUI();
    virtual void CancelBuilding();
    virtual void StartCutIn(std::uint32_t actorId, CutinType type, std::uint32_t id, std::uint8_t rarity);
    virtual void UpdateBuildMarker(Vec3 targetPosition, bool canPut);
    virtual void ShowStartBattle(bool isShowStartPanel, engine::Action onFinish);
    virtual void ShowResult(BattleResultType battleResult, engine::Action onFinish);
    virtual void OpenOfflineWindow(engine::Action onClose, bool isCheckUnfinishBattle, std::int32_t errorCode);
    virtual void RegistCommonMessages(std::span<const std::string> messages, bool isInsertBlank);
    virtual void SetWinResultMode();
    virtual void OutUI();
    virtual void ShowEnemySkillMessage(const std::string& message, std::uint32_t dispTime, std::uint8_t priority,
                                       std::uint8_t messageType);
    void ReadyPaletteItem();
    void CancelBuildingUI();
    void ChangePlayerMotionBattleFailed();
    void OnRiseEnemySkill(const Enemy& enemy, std::uint32_t messageId, std::uint32_t dispTime, std::uint8_t priority,
                          std::uint8_t messageType);
    void StartTutorialGuide(std::uint8_t pointId);
    void ShowMissionClearResult(engine::Action onFinish);

    // --- rewards
    void GetRewardEnemyDrop(const Ostravins::ActorGetRewardSocketType& message);
    void OnGetTreasure();
    void PlayerRewardAction(Enemy& enemy);
    void OnPicking(engine::SceneObject& picked, std::span<const RewardUtil::RewardData> rewards);
    void OnTreasureBox(engine::SceneObject& box);

    // --- friends, parties and chat
    void JoinToParty(std::uint32_t actorId, std::uint16_t partyId);
    void SetQuestRecruited();
    bool CheckQuestRecruitable();
    void WorldPlayerSearch(Ostravins::PlayerSearchCommandType commandType, std::uint32_t actorId, bool isSendCommand);
    void UpdateFriendList(engine::Action onFinish);
    void OnFriendAction(Ostravins::BattleFriendActionType type, std::uint32_t viewerId);
    void SendBattleChat(const std::string& message, std::int32_t messageHandle, std::uint32_t stampId,
                        Ostravins::ChatTargetType targetType, std::uint32_t ownMessageId);

private:
    struct Receiver;
    struct DelayMethod {
        std::int64_t InvokeTime;
        engine::Action Func;
    };

    // --- set-up
    void AddAppearEnemyIds(std::uint32_t groupId, std::uint32_t lv, std::vector<std::uint64_t>& enemyIdList) const;
    /// At each of its levels.
    void LoadAppearEnemyIds(const Ostravins::Master::QuestEnemyList& questEnemyList,
                            std::vector<std::uint64_t>& enemyIdList) const;
    void AddPreLoadAssetBundles(std::span<const Quon::AssetFileInfo> fileInfos);
    void SetUpStage();
    void SetTreasureBox();
    void CreateGateOstravin();
    std::unique_ptr<Ostravins::ActorParamContainer> GetParamContainerAndBaseAvatarData(std::uint32_t actorNr,
                                                                                       PlayerAvatarData& avatarData);

    // --- the states of the battle, and what belongs to them
    void NewMapMovie(Signal signal);
    void MapLoad(Signal signal);
    void MyPlayerLoad(Signal signal);
    void OtherPlayerLoad(Signal signal);
    void WaitReadyBattle(Signal signal);
    void BossStaging(Signal signal);
    void BattleMainLogic(Signal signal);
    void WaitResultLogic(Signal signal);
    void ResultLogic(Signal signal);
    void ClearEffectLogic(Signal signal);
    void ClearWaitKeyLogic(Signal signal);
    void BackToHomeLogic(Signal signal);
    /// For what runs late: it counts only as long as the battle is in the state that asks for it now.
    engine::Action InThisState(void (BattleSceneManager::*what)());
    bool CheckWorldMoviePlay(std::uint32_t& eventStoryId, std::string& movieName) const;
    /// Empty where it was not downloaded.
    std::string MoviePath() const;
    void PlayNewMapMovie();
    void StartBossStaging();
    void SendReadyBattle();
    void OnResponseReadyBattle(const BattleReadyInfo& readyInfo);
    void FinishWaitReadyBattle();
    void OnStarted();
    bool CanExitBattle() const { return isCanExitBattleState && !isChangingArea; }
    void StartResult();
    /// A step after the battle is decided. One part that fails must not keep the player here.
    void StepShow(bool isWithEnemies);
    void GoTitleByAPIError();
    void LeaveScene();

    // --- each step
    template <class F>
    void ForManagers(std::initializer_list<ActorType> types, F&& step);
    void RaiseCommands();
    void UpdateDelayMethods();
    void LoadCampaignEnemies();
    void AddEnemySounds();
    void CheckWorldSync();
    void UpdateOnlineStatus(Ostravins::Relay::OstravinsSocket* socket);
    void RequestBattleSync(Ostravins::Relay::OstravinsSocket& socket);

    // --- what the room tells
    void OnResponseStartCampaign(std::span<const std::int32_t> campaignIds);
    void OnStartWorldCampaign(std::uint32_t campaignId);
    void OnResponseIntermediate(std::uint8_t playerIndex);
    void OnEventBattleTime(float time);
    void OnNoticeEvent(const Ostravins::NoticeEventSocketType& message);
    void GetRewardBackGround(const Ostravins::ActorGetRewardSocketType& message);
    void RecoverPlayer(const Ostravins::RecoverPlayerSocketType& message);

    // --- commands that rise, and what they do
    void ReadySkill(const ActionCommandData& action);
    void UseSkill(const ActionCommandData& action);
    void SyncBuilding(const ActionCommandData& action);
    void SpawnGimmick(const command::SpawnActorCommand& spawnCommand, std::uint32_t effectId);
    void AreaChange(const ActionCommandData& action);
    void RemoveBuildingBuff(ActorBase& actor);
    void RiseBuff(const ActionCommandData& action);
    void GoSpecialState(const ActionCommandData& action);
    void ReceivePlayerAutoHealCommand(const SpecialStateCommand& command);
    void OnDeadSummonMonster(std::uint32_t actorId);
    void ReviveActor(const ActionCommandData& action);
    void QuestContinue(const ActionCommandData& action);
    void OnLevelUpCommand(const ActionCommandData& action);
    void HealAtHome(const ActionCommandData& action);
    void BattleFinishByActor(const ActionCommandData& action);
    void ReceiveCampaignCommand(const ActionCommandData& action);
    void DailyMissionClear(const ActionCommandData& action);
    void ReceiveBattleChat(const ActionCommandData& action);
    void WorldPartyOrder(const ActionCommandData& action);

    // --- keys and the palette
    void ReadyPaletteSlot(std::int32_t slotIndex);
    void ReadyBuildingPaletteSlot(std::int32_t slotIndex);
    void CallbackLockonTargetOff();
    void CallbackChangeLockonTarget();

    // The course of the battle
    State curState = State::Init;
    Quon::FiniteStateMachine stateMachine;
    BattleResultType battleResult = BattleResultType::None;
    std::uint32_t stageId = 0;
    std::vector<std::uint32_t> stagingEnemyIds;
    bool isReadyBattle = false, isStagingFinish = false, isShowStartPanel = false;
    std::uint32_t battleStartSeed = 0;
    std::int64_t timeSet = 0;  // as the application tells it
    std::int32_t battleStartDelayFrame = 0;
    bool isRecoveredTreasure = false, isRecoveredPlayer = false;  // of a battle of the open world taken up again
    std::uint32_t worldMovieEvStId = 0;
    std::string worldMoviePath;
    bool isCanExitBattleState = false, isChangingArea = false;
    std::uint32_t resultBgmId = 18;
    // Party and quest
    bool isZakoTargetQuest = false;
    std::uint32_t zakoTargetId = 0;
    std::int32_t zakoTargetMax = 0, currentZakoTargetNum = 0;
    std::vector<std::int64_t> worldMapPassData;
    // The room
    std::int32_t syncCount = 0;
    bool isOnline = false, hasError = false, isRaidOpenDoor = false;
    RoomFrame checkSyncActorFrame{}, checkSendMappinDataFrame{};
    // Loading
    LoadedAssetBundles preLoadAssetBundles;
    bool hasPreLoads = false;
    std::map<std::string, std::int32_t> preLoadAssetBundleNames;  // loads started of each bundle
    std::deque<std::vector<std::uint64_t>> campaignEnemies;       // still to load, by campaign
    // Others
    std::vector<command::SpawnActorCommand> reserverdEnemy;
    std::vector<std::uint32_t> checkEncountIds;
    std::uint32_t totalBuffEffectCount = 0;
    std::vector<DelayMethod> DelayMethodList;
    Vec3 sePlayPos{0, 0, 0};
    engine::Ref<engine::SceneObject> sePlayTransform;
    std::array<engine::Ref<ActorSource>, 8> actorSources;  // by type
    engine::Own<Ostravins::WebApi::Container::QuestBody> curQuestData;
    engine::Own<Ostravins::Master::SystemDefinesMaster> systemDefine;
    engine::Own<ServerCall> friendCall;
};
#undef MANAGER
#undef ACTOR_MANAGER
