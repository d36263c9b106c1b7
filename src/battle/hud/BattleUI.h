#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/actors/LoadedAssetBundles.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class ActorBase;
class BattleActorNavigator;
class BattleAnim;
class BattleBossStagingName;
class BattleDamageUIManager;
class BattleFloating;
class BattleFloatingManager;
class BattleGuideArrow;
class BattleInstanceMessageController;
class BattleInstanceWindowController;
class BattleLevelUp;
class BattleMarker;
class BattleMissionUIController;
class BattleOptionWindow;
class BattlePaletteManager;
class BattlePartyLifeUI;
class BattleProfileInfo;
class BattleQuestions;
class BattleSceneManager;
class BattleScreenTapAction;
class BattleSearchPlayerView;
class BattleTargetMarker;
class BattleTimerUI;
class BattleTreasureOrganizeWindow;
class BattleTreasureWindow;
class BattleStaging;
class BattleUIActionMsgManager;
class BattleUIPlayer;
class BattleUIResultPanel;
class BattleUISinglePlayerTarget;
class ChangeSpriteImage;
class ChatManager;
class BattleWindowBase;
class BoardEditUI;
class CustomVideoPlayer;
class Enemy;
class EnemySkillMessageDraw;
class FlipButton;
class HomeFriendList;
class HomeQuestPartyRecruit;
class LimitedEffectsView;
class MapRoot;
class Minimap;
class PlayerManager;
class PartyMemberMenuQuest;
class PartyMemberMenuWorld;
class PartyMenu;
class SkillButton;
class SkillSelectWindow;
class SpriteScriptableObject;
class StAilmentController;
class TableContainer;
class UISafeAreaScaler;
enum class BattleFloating_FloatingType : int;
enum class BattleSearchPlayerView_ListType : int;
enum class BattleTargetMarker_Type : int;
enum class Minimap_MiniMapState : int;
enum class NoticeEventType : int;
struct BattleActionButtonData;
struct BattleActionShortCutData;
struct BattleLevelUp_LevelUpParam;
struct ChatManager_MessageData;
class DailyMissionManager_DailyMissionData;
struct InstanceWindowData;
struct PlayerManager_UserInfo;
struct StatusEffectUi_Tables;
namespace Ostravins {
enum class ActorType : int;
enum class BattleFriendActionType : int;
enum class ChatTargetType : int;
enum class FriendDispType : std::uint32_t;
enum class IconCategory : int;
enum class PartyPlayStyle : int;
namespace WebApi::Container {
struct Medal;
struct UserData;
}  // namespace WebApi::Container
}  // namespace Ostravins
namespace Quon {
struct AssetFileInfo;
}
namespace engine {
class Camera;
template <class T>
class List;
}  // namespace engine

/// All that a player sees and touches on top of a battle. The hub makes it ready and steps it; everybody else reaches
/// it through the hub and pushes what is to be shown.
class BattleUI : public Tavro::CustomBehaviour {
public:
    using ActorType = Ostravins::ActorType;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using Transform = engine::SceneObject*;
    using UserData = Ostravins::WebApi::Container::UserData;
    using Medals = engine::List<Ostravins::WebApi::Container::Medal>;
    using DailyMissions = std::vector<std::shared_ptr<DailyMissionManager_DailyMissionData>>;
    using UseItemCallback = engine::Callback<bool(SkillButton*)>;
    enum class UIType : int { Battle, Staging, Max };
    enum class AssetType : int {
        StatusIcon,
        SkillIcon,
        SkillName,
        ItemIcon,
        JobIcon,
        ChatStamp,
        MaterialIcon,
        EquipmentIcon,
        MonsterIcon,
        EquipTypeIcon,
        WorldMapArea,
        MedalIcon,
        FoodIcon,
        Max
    };
    /// The icon sets, by AssetType. They must be loaded before Init.
    static const std::vector<Quon::AssetFileInfo>& AssetFileInfos();

    BattleUI();
    ~BattleUI() override;

    // --- the hub makes it ready, in this order, and steps it
    void Init(BattleSceneManager& bsm, int maxPlayerCount, const LoadedAssetBundles& loadAssetBundles,
              engine::Action retireCallback, engine::Action lockonTargetOffCallback,
              engine::Action changeTargetCallback, engine::Action toHomeCallback);
    void SetMainCamera(engine::Camera* mainCamera);
    void SetRoomData(const std::string& roomName) { (void)roomName; }
    void UpdateLogic(BattleSceneManager& bsm);
    void OnFrame();
    void Destroy() {}
    /// The battle is left, with a result or without: nothing that it has asked stays open.
    void LeaveWindows();
    void OnDestroy();

    void ChangeUIType(UIType type);
    SpriteTable GetIconScriptable(AssetType type) const;
    engine::Camera* GetUICamera() const { return UICamera; }
    BattleScreenTapAction* TapAction() const { return tapAction; }
    ::ChatManager* ChatManager() const { return chatManager; }
    ::BattleBossStagingName* BattleBossStagingName() const { return bossStagingName; }
    PROPERTY(engine::Ref<CustomVideoPlayer>, VideoPlayer)
    static bool IsWorldMode();
    PROPERTY(bool, IsPlayerAtBasePoint, false)
    bool IsWorldMimimapMode() const { return isWorldMimimapMode; }
    void SetWorldMimimapMode(bool flag);

    // --- actors: their plates, panels and pointers on the map; see BattleUI_Actors.cpp
    void SetMyPlayer(Transform transform, Transform infoRoot, std::uint32_t id, int genderId, std::uint32_t jobId,
                     std::uint32_t jobLevel, std::uint32_t weaponType, const std::string& name, std::int64_t hp,
                     std::int64_t maxHp, int playerIndex);
    void SetPlayer(Transform transform, Transform infoRoot, std::uint32_t id, int genderId, std::uint32_t jobId,
                   std::uint32_t weaponType, const std::string& name, std::int64_t hp, std::int64_t maxHp,
                   bool isControlPlayer, std::uint32_t jobLevel, engine::Color nameColor, int playerIndex);
    /// A player of the open world who is not of the party.
    void SetWorldNonPartyPlayer(Transform transform, Transform infoRoot, std::uint32_t id, int genderId,
                                std::uint32_t jobId, std::uint32_t weaponType, const std::string& name, std::int64_t hp,
                                std::int64_t maxHp, engine::Color nameColor);
    void SetEnemy(Enemy& enemy, std::uint32_t masterId, std::uint32_t level, std::int64_t hp, std::int64_t maxHp,
                  bool isBoss);
    void AddBossMinimapIcon(const ActorBase& actor);
    void SetBuilding(Transform transform, Transform infoRoot, bool isAreaEffectBuiding, std::uint32_t id,
                     std::int64_t hp, std::int64_t maxHp, ActorType ownerType, std::uint32_t ownerId);
    void SetGimmick(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp, std::int64_t maxHp,
                    float offsetHeight);
    void SetSummonMonster(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                          std::int64_t maxHp);
    void SetActorHud(ActorType actorType, Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                     std::int64_t maxHp);
    void SetGateOstravinUI(Transform transform, Transform infoRoot, const std::string& name,
                           const std::string& message);
    void SetGateOstravinMessageActive(bool isActive);

    /// A maximum of 0 keeps the old one. Ailments may be none.
    void UpdateHp(ActorType actorType, std::uint32_t id, std::int64_t hp, std::int64_t maxHp,
                  const StAilmentController* stAilmentDatas);
    void UpdatePlayerHp(std::uint32_t id, std::int64_t hp, std::int64_t maxHp,
                        const StAilmentController* stAilmentDatas);
    /// `damageType` has the bits of OstravinsDamageParameter. Only over an actor with a plate.
    void ViewDamage(ActorType actorType, std::uint32_t id, int damageType, int damage, engine::Vec3 position,
                    ActorType offenseActorType, bool isPoision);
    void SetFloatingObjRelationFlag(std::uint32_t typedActorId, std::uint16_t relationFlag);
    void SetFloatingObjPlayStyle(std::uint32_t typedActorId, Ostravins::PartyPlayStyle style, bool inParty);
    void SetFloatingObjPlayerSeartchTarget(std::uint32_t, bool) {}
    void DeactiveActorUI(ActorType type, std::uint32_t actorId);
    void ActiveActorUI(ActorType type, std::uint32_t actorId);
    void UpdatePlayerJoin(std::uint32_t id, bool join);
    /// On panels, on the map and where one chooses whom to heal: whoever stands behind one who leaves moves up.
    void ShowPartyNumbers(PlayerManager& players);
    void SetPlayerIndexToPlayerUI(std::uint32_t actorId, int playerIndex);
    int GetPlayerUIIndex(std::uint32_t actorId) const;  // -1: no panel
    void SetMyPlayerIndexPlayerTarget(std::uint32_t actorId, int playerIndex);
    void SetMyPlayerIndexMiniMap(std::uint32_t actorId, int index);
    void AddSearchPlayerMinimapIcon(std::uint32_t actorId);
    void RemoveSearchPlayerMinimapIcon(std::uint32_t actorId);
    void RemoveMinimapActor(ActorType type, std::uint32_t actorId);
    void ShowMapPointer(std::uint32_t id, ActorType type);
    void HideMapPointer(std::uint32_t id, ActorType type);

    void RemoveAllActorFloatingUI();
    void RemoveZakoFloatingUI();
    void RemoveActorUI(ActorType type, std::uint32_t actorId);
    /// A player leaves the party but stays in the battle.
    void RemovePartyPlayerObject(std::uint32_t actorId);

    void EnableTargetMarker(BattleSceneManager& bsm, std::uint32_t actorId, ActorType actorType,
                            BattleTargetMarker_Type targetType);
    void UpdateTargetMarker(BattleSceneManager& bsm, BattleTargetMarker_Type targetType, std::uint32_t actorId,
                            ActorType actorType);
    void DisableTargetMarker();
    bool IsUseTargetMarker() const { return targetActorId != 0; }

    /// `targetPlayerId` is the number in the party, 0 for none.
    void StartSkillCutin(std::uint32_t actorId, std::uint32_t targetPlayerId, std::uint32_t skillId,
                         std::uint8_t rarity);
    void StartItemCutin(std::uint32_t actorId, std::uint32_t itemId);
    void RegisterActivityWindowMsg(std::uint32_t actorId, const std::string& message, std::uint8_t rarity);
    void StartLevelUpSequence(std::uint32_t actorId, const BattleLevelUp_LevelUpParam& param,
                              engine::Action onFinished);
    /// What there was still to tell of it follows as messages.
    void HideLevelUp();
    void StartLevelUpPortraitSequence(std::uint32_t playerActorId, std::uint32_t level);
    void AddControllPlayerJobExp(std::uint32_t exp);
    void OnRecoverPlayer(std::uint32_t actorId, std::int64_t hp, std::uint32_t exp,
                         std::span<const std::uint32_t> portableIds, std::span<const std::uint32_t> portableNums);

    // --- start, result and end; see BattleUI_Results.cpp
    void ShowStartBattle(bool isShowStartPanel, engine::Action onFinished);
    void SetClearResult(engine::Action callback);
    void SetGameOverResult(engine::Action callback);
    void SetRetireResult(engine::Action callback);
    void SetTimeUpResult(engine::Action callback);
    void SetMissionClearResult(engine::Action callback);
    void OnShowResult(bool isChatUIActive);
    void SetActiveTapToNext(bool isActive);
    void SetActiveScreenBtn(bool isActive);
    void SetWinResultMode();
    void OutUI(bool isWin);
    void OnBattleFinish();

    // --- questions and notices; see BattleUI_Windows.cpp
    void CloseCommonWindow() { CloseCommonWindow(nullptr); }
    void CloseCommonWindow(engine::Action closeCallback);
    void OpenWorldBackWindow(engine::Action backCallback, engine::Action cancelCallback);
    void OpenLeavePartyConfirmWindow(engine::Action leaveCallback);
    void OpenRespondPartyInviteWindow(const std::string& name, engine::Action yesCallback,
                                      engine::Action cancelCallback);
    void OpenChangeSearchTargetWindow(const std::string& curName, const std::string& newName,
                                      engine::Action yesCallback, engine::Action cancelCallback);
    void OpenTwoButtonWindow(const std::string& mainText, const std::string& yesText, const std::string& noText,
                             engine::Action yesCallback, engine::Action cancelCallback, const std::string& titleText,
                             bool isBtnInverse);
    void OpenPartyInviteWindow(const std::string& userName, engine::Action callback);
    void OpenPartyInviteTargetNotExistWindow(const std::string& userName, engine::Action callback);
    void OpenSearchTargetNotExistWindow(const std::string& userName, engine::Action callback);
    void OpenFinishPlayerSearchWindow(const std::string& userName, engine::Action callback);
    void OpenOneButtonWindow(const std::string& mainText, const std::string& buttonText, engine::Action closeCallback,
                             const std::string& titleText, bool closeCommonWindow);
    void OpenNoButtonWindow(const std::string& mainText, const std::string& titleText, bool closeCommonWindow);
    void RetireQuestBattle();
    void ToHomeCallback();
    void OpenOfflineWindow(engine::Action closeCallback, std::int64_t errorCode);
    /// Whether to spend crystals on another life; the last of the callbacks leaves the question open to the hub.
    void QuestContinueFlow(std::uint32_t cost, engine::Action callback, engine::Action noCrystalReviceCallback,
                           engine::Action cancelCallback, bool isReopen);
    void WorldReviveFlow(std::uint32_t cost, engine::Action callback, engine::Action noCrystalCallback,
                         engine::Action cancelCallback, bool isReopen);

    // --- menus, map, palette and messages; see BattleUI_Menus.cpp
    void OpenPartyMemberMenu(engine::Action backCallback);
    /// Somebody came, went, or leads now.
    void UpdatePartyMemberMenu();
    bool IsOpenPartyWindow() const;
    void BackPartyWindow();
    void SwitchLayoutPartyMenu(const PlayerManager_UserInfo& userInfo);
    void OpenBattleMenu();
    bool IsOpenBattleMenu() const;
    void OpenTreasureOrganizeWindow();
    bool IsTreasureOrganizeWindowOpen() const;
    void UpdateTreasureLimitMark(BattleSceneManager& bsm);
    void OnGetTreasure(BattleSceneManager& bsm);
    void OpenSkillSelectWindow(int slotIndex, std::span<const BattleActionShortCutData> skillShortCuts,
                               const std::vector<std::shared_ptr<BattleActionButtonData>>& skillList,
                               const SpriteTable& skillSSO);
    void CloseSkillSelectWindow();
    void OpenSearchPlayerView(BattleSearchPlayerView_ListType listType, engine::Action backCallback);
    void CloseSearchPlayerView();
    void UpdateSearchPlayerView();
    /// Whoever is shown may have joined another party.
    void UpdateUserProfile();
    void OpenUserProfileWindow(const PlayerManager_UserInfo& userInfo,
                               engine::Callback<void(bool isPartyInvited)> closeCallbak);
    void OpenUserProfileWindow(std::uint32_t viewerId);
    void OpenUserProfileWindow(const UserData& userData, const Medals& medals, engine::Action closeCallbak,
                               engine::Callback<void(const UserData&)> resultCallback);
    void OpenProfileFriendAction(const UserData& userData, const Medals& medals, Ostravins::BattleFriendActionType type,
                                 engine::Callback<void(bool)> closeCallbak,
                                 engine::Callback<void(const UserData&)> resultCallback);
    void OpenQuestRecruit(BattleSceneManager& bsm);
    void OpenOptionWindow(bool inParty, engine::Action backCallback);
    void OpenFriendList(Ostravins::FriendDispType type, engine::Action closeCallback);
    void CloseFriendList();
    void OpenSingleTarget(int ailmentAttribute, const std::string& spriteName, const std::string& skillName,
                          const std::string& skillDesc);
    void CloseSingleTarget();
    void ClosePortableItem();
    /// The menu, bag, map and party buttons.
    void SetButtonActive(bool active);
    void SetButtonActive(FlipButton* btn, bool active);
    void ActivateMenuButton();
    engine::Vec3 GetBagButtonPos() const;
    void OpenBag() {}
    void UpdateMenuNewMark(BattleSceneManager&) {}

    bool MinimapLoadComlete() const;
    bool MinimapInit() const;
    void SetMapData(MapRoot* mapRoot, std::uint32_t minimapId, engine::Vec3 basePoint, std::uint8_t baseArea,
                    std::uint32_t baseMapId);
    void OpenMap();
    void ForceSetMiniMapState(Minimap_MiniMapState mapState);
    int GetWorldMapComplate() const;
    /// Whether it changed since the last call.
    bool GetWorldMapPassData(std::vector<std::int64_t>& passData);

    void ReadySkill(SkillButton* button);
    void ReadyPaletteSlot(int slotIndex);
    void ReadyPaletteItemSlot();
    void ReadyBuildingPaletteSlot(int slotIndex);
    void ExecuteSkill();
    void ExecuteReadyBuilding();
    void CancelSkill();
    void CancelBuilding();
    void ResetSkillCoolTimeAll();
    void ResetPaletteManager();
    void SetLearningSkill(std::span<const std::uint8_t> skillTypes, std::span<const std::uint32_t> skillIDs,
                          bool isRecovery);
    /// In per cent, 100 is the normal speed.
    void UpdateCoolTimeBuff(int skillPerValue, int magicPerValue, int buildingPerValue);
    void UpdateBuildMarker(engine::Vec3 pos, bool canBuild);

    /// The end callback always comes, even if the message never shows.
    void RegisterInstanceMessage(const std::string& message, engine::Action endCallback);
    /// Before all that waits to be read, which the end callback awaits, too.
    void RegisterFirstInstanceMessage(const std::string& message, engine::Action endCallback);
    void RegisterInstanceSkillMsg(Ostravins::IconCategory category, std::uint32_t skillId, const std::string& message,
                                  engine::Action endCallback);
    void RegisterInstanceJobMsg(std::uint32_t jobId, int genderId, const std::string& message,
                                engine::Action endCallback);
    void StopInstanceMessage();
    void RegisterInstanceWindow(const InstanceWindowData& data);
    void RegisterCommonMessages(std::span<const std::string> messages, bool insertBlankAtTop);
    void ShowEnemySkillMessage(const std::string& msg, std::int32_t dispTime, std::int32_t priority,
                               std::int32_t msgType);
    void AddMessageChatLog(const std::shared_ptr<ChatManager_MessageData>& data);
    void UpdateOwnChatMessage(Ostravins::ChatTargetType targetType, std::uint32_t messageId,
                              const std::string& message);
    void DisplayEventMessage(BattleSceneManager& bsm, NoticeEventType type, std::span<const std::int32_t> paramList);

    void SetTimer(std::int64_t endTime);
    void StartTimer();
    void SetRemainSec(float time);
    void SetPartyLife(int max);
    void OnDecreasePartyLife(int partyLife);
    void ResetPartyLife();
    void ResetDailyMission(const DailyMissions& missionList, bool isAnim);
    void UpdateDailyMission(const DailyMissionManager_DailyMissionData& data);
    void StartTutorialGuide(Transform playerTrans, engine::Vec3 destination);
    void CreateVideoPlayer();
    void DestroyVideoPlayer();
    void HideSafeAreaOutside();
    void ShowSafeAreaOutside();

private:
    using Plate = std::pair<std::uint32_t, engine::Ref<BattleFloating>>;
    using Panel = std::pair<std::uint32_t, engine::Ref<BattleUIPlayer>>;

    // --- BattleUI.cpp
    void SetFloatingVisivle(bool isVisible);
    template <class T>
    T* MakeWidget(const char* resource, engine::SceneObject* parent, bool isActive = true) const;
    void ReadIcons(const LoadedAssetBundles& loadAssetBundles);
    void MakePalette(BattleSceneManager& bsm);
    void InitChat();
    void InitFooterItems(engine::Action changeTargetCallback);
    void TakeSidesOut();
    void SendChat(const std::string& message);
    void SendStamp(std::uint32_t stampId);
    void CloseSmallThings();
    void UpdateDrawn(BattleSceneManager& bsm);
    void UpdateBossTarget(const BattleSceneManager& bsm);
    void ArrangeFight(BattleSceneManager& bsm);
    void UpdateNavigator(BattleSceneManager& bsm);
    void ChooseWhatShows(std::uint32_t typedActorId, BattleFloating& plate) const;
    void UpdateBackKey();
    void OnBackKey();
    void OnBackKeyForTutorial();
    static bool IsUnderOverlay();

    // --- BattleUI_Menus.cpp
    void OpenPartyMenu();
    void ClosePartyWindow();
    void CloseBattleMenu();
    void ToMenuCallback() { OpenBattleMenu(); }
    void OpenTreasureWindow();
    void CloseTreasureWindow();
    bool IsTreasureWindowOpen() const;
    void ToTreasureCallback() { OpenTreasureWindow(); }
    void SetSkillInSlot(const std::shared_ptr<BattleActionButtonData>& data);
    void OnOptionWindowClose();
    void OnMapOpen();
    void CloseLargeMap();
    void EnableBuildMarker();
    void DisableBuildMarker();
    void StopInstanceWindow();
    void MakeWindows(BattleSceneManager& bsm);
    void MakePartyWindows(BattleSceneManager& bsm);
    BattleWindowBase* PartyMemberWindow() const;
    void RaisePartyWindows();

    // --- BattleUI_Actors.cpp
    void RemoveActorFloatingUI(std::uint32_t typedActorId);
    void SetChangeTargetButtonImage(bool isLockOn);
    void SetControllPlayerJobExp(std::uint32_t exp);
    BattleFloating* AllocFloating(std::uint32_t typedActorId, BattleFloating_FloatingType kind);
    BattleFloating* FindFloating(std::uint32_t typedActorId) const;
    BattleFloating* AddPlayerFloating(Transform transform, Transform infoRoot, std::uint32_t id,
                                      const std::string& name, std::int64_t hp, std::int64_t maxHp,
                                      engine::Color nameColor);
    void AddBossFloating(Enemy& enemy, const std::string& name, std::uint32_t level, std::int64_t hp,
                         std::int64_t maxHp);
    void AddEnemyFloating(Enemy& enemy, const std::string& name, std::uint32_t level, std::int64_t hp,
                          std::int64_t maxHp);
    void AddBuildingFloating(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                             std::int64_t maxHp);
    void AddSummonMonsterFloating(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                                  std::int64_t maxHp);
    void AddGimmickFloating(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                            std::int64_t maxHp, float offsetHeight);
    void AddGateOstravinFloating(Transform transform, Transform infoRoot, const std::string& name,
                                 const std::string& message);
    /// What has no name, only HP.
    void AddThing(std::uint32_t typedActorId, Transform transform, Transform infoRoot, std::int64_t hp,
                  std::int64_t maxHp, float offsetHeight);
    BattleUIPlayer* FindPanel(std::uint32_t actorId) const;
    void SetPlayerStatus(std::uint32_t actorId, int genderId, std::uint32_t jobId, const std::string& playerName,
                         std::int64_t hp, std::int64_t maxHp, bool isControlPlayer, std::uint32_t jobLevel,
                         int playerIndex);
    BattleUIPlayer* TakePanel(bool isControlPlayer);
    void RemovePanel(std::uint32_t actorId);
    void OnPartyMemberChange();

    // --- BattleUI_LateWindows.cpp
    BattleProfileInfo& ProfileInfo();

    // --- BattleUI_Results.cpp
    void StartUISlideIn();
    void StartUISlideOut(bool isWin);
    void SetScreenBtnCallback(engine::Action callback) { screenBtnCallback = std::move(callback); }
    void CloseAllWindow();
    void SetResult(int resultType, engine::Action callback);
    void ToReward(int resultType, const engine::Action& callback);
    void Slide(engine::SceneObject* root, engine::Vec2 to, bool isUpright, engine::Action onComplete = nullptr);

    // --- BattleUI_Windows.cpp
    void OpenQuestRetireConfirmWindow(engine::Action yesCallback, engine::Action cancelCallback);
    void OpenQuestContinueConfirmWindow(std::uint32_t cost, std::uint32_t total, engine::Action callback,
                                        engine::Action noCrystalReviceCallback, engine::Action cancelCallback);
    void OnAcceptQuestContinue(engine::Action callback, engine::Action reopen, engine::Action noCrystalReviceCallback);
    void OpenQuestGiveUpConfirmWindow(engine::Action noCrystalReviceCallback, engine::Action cancelCallback);
    void OpenWorldReviveConfirmWindow(std::uint32_t cost, std::uint32_t total, engine::Action callback,
                                      engine::Action cancelCallback, engine::Action noCrystalCallback, bool isReopen);
    void OnAcceptWorldRevive(engine::Action callback, engine::Action reopen, engine::Action noCrystalCallback);
    void OpenWorldRetireConfirmWindow(engine::Action noCrystalCallback, engine::Action cancelCallback);

    // Lowest first: what is declared later lies above it.
    PART(BattleScreenTapAction, tapAction);
    PART(engine::Camera, UICamera);
    PART(engine::SceneObject, floatingObjectRoot);  // hidden: of idle plates
    PART(engine::SceneObject, damageUIRoot);        // hidden: of idle numbers
    PART(engine::SceneObject, activeFloatingObjectRoot);
    PART(BattleActorNavigator, targetEnemyNavigator);
    PARTS(engine::SceneObject, UITypeRoots);  // by UIType

    PART(engine::SceneObject, leftSideOutPosition, "UITypeRoots0/");
    PART(engine::SceneObject, leftSideRoot, "UITypeRoots0/");
    PART(engine::SceneObject, playersInfoRoot, "leftSideRoot/");
    PART(engine::SceneObject, limitedEffectRoot, "leftSideRoot/");
    PART(BattleMissionUIController, missionUIController, "leftSideRoot/");
    PART(engine::SceneObject, actionMessageRoot, "UITypeRoots0/");
    PART(EnemySkillMessageDraw, enemySkillMessageDraw, "UITypeRoots0/");

    PART(engine::SceneObject, rightSideOutPosition, "UITypeRoots0/");
    PART(engine::SceneObject, rightSideRoot, "UITypeRoots0/");
    PART(engine::SceneObject, infoRoot, "rightSideRoot/");  // of quests
    PART(BattleTimerUI, timer, "infoRoot/");
    PART(engine::SceneObject, partyLifeRoot, "infoRoot/");
    PART(FlipButton, menuButton, "rightSideRoot/");
    PART(FlipButton, bagButton, "rightSideRoot/");
    PART(engine::Image, treasureLimitMark, "bagButton/");
    PART(engine::Text, treasureLimitText, "treasureLimitMark/");
    PART(FlipButton, mapButton, "rightSideRoot/");
    PART(Minimap, minimap, "rightSideRoot/");

    PART(engine::SceneObject, bottomSideOutPosition, "UITypeRoots0/");
    PART(engine::SceneObject, bottomSideRoot, "UITypeRoots0/");
    PART(engine::SceneObject, paletteUIRoot, "bottomSideRoot/");
    PART(FlipButton, changeTargetButton, "bottomSideRoot/");
    PART(ChangeSpriteImage, changeTargetImage, "changeTargetButton/");
    PART(FlipButton, partyButton, "bottomSideRoot/");
    PART(::ChatManager, chatManager, "bottomSideRoot/");

    PART(::BattleBossStagingName, bossStagingName, "UITypeRoots1/");
    PART(BattleUISinglePlayerTarget, selectPlayerTarget);
    PART(BattleLevelUp, levelUp);
    PART(engine::SceneObject, startAnimRoot);
    PART(BattleUIResultPanel, resultPanel);
    PART(FlipButton, screenBtn);
    PART(engine::Text, tapToNextText);
    PART(BattleInstanceMessageController, instanceMsgController);
    PART(engine::SceneObject, windowRoot);
    PART(BattleInstanceWindowController, instanceWndController);

    std::array<SpriteTable, static_cast<std::size_t>(AssetType::Max)> iconScriptables;
    bool isWorldMimimapMode = false;
    engine::Ref<BattleSceneManager> hub;
    engine::Ref<TableContainer> tableContainer;
    engine::Own<StatusEffectUi_Tables> statusIconTables;
    std::uint64_t drawnFrame = 0;  // the last one in which it was stepped
    engine::Ref<UISafeAreaScaler> safeArea;

    engine::Own<BattleStaging> staging;
    engine::Own<BattleFloatingManager> floatingManager;
    engine::Own<BattleDamageUIManager> damageUIManager;
    engine::Own<BattleUIActionMsgManager> actionMsgManager;
    engine::Own<BattlePaletteManager> paletteManager;
    engine::Own<BattleQuestions> questions;

    std::vector<Plate> floatingObjects;  // by typed actor id
    std::vector<std::uint32_t> bossConvertKeys;
    std::vector<Panel> playerObjectIndex;                // those in use, by actor id
    std::vector<engine::Ref<BattleUIPlayer>> playerUis;  // a place for each; the first is the player's own
    std::uint32_t myActorId = 0, myJobLevel = 0;

    engine::Ref<BattleProfileInfo> profileInfoWindow;
    engine::Ref<HomeFriendList> friendListView;
    engine::Ref<BattleSearchPlayerView> searchPlayerViewObject;
    engine::Ref<BattleOptionWindow> optionWindow;
    engine::Ref<BattleTargetMarker> targetMarker;
    std::uint32_t targetActorId = 0;  // typed; 0: none
    engine::Ref<BattleMarker> buildMarker;
    engine::Ref<BattleGuideArrow> tutorialGuideArrow;
    engine::Ref<BattlePartyLifeUI> partyLifeUI;
    engine::Ref<LimitedEffectsView> limitedEffectView;
    engine::Ref<BattleWindowBase> battleMenu;
    engine::Ref<PartyMenu> partyMenuObject;
    engine::Ref<PartyMemberMenuWorld> partyMemberMenuWorldObj;  // in the open world
    engine::Ref<PartyMemberMenuQuest> partyMemberMenuQuestObj;  // and elsewhere
    engine::Ref<HomeQuestPartyRecruit> questRecruitWindow;
    engine::Ref<BattleTreasureWindow> treasureWindow;
    engine::Ref<BattleTreasureOrganizeWindow> treasureOrganizeWindow;
    engine::Ref<SkillSelectWindow> skillSelectWindow;
    engine::Ref<BoardEditUI> boardEditUI;
    engine::Ref<BattleAnim> battleStartAnim;

    engine::Vec2 leftSidePosition{0, 0}, rightSidePosition{0, 0}, bottomSidePosition{0, 0};  // while they are in
    engine::Action onUISlideInFinished, screenBtnCallback, toHomeCallback, retireCallback;
    engine::TweenHandle promptBlink;
};
