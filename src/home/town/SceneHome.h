#pragma once
// The town's root. Its ways to the screens are defined in the folder of the screens they lead to (SceneHome_Shop.cpp).

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/List.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"
#include "home/town/HomeShare.h"
#include "home/town/HomeUIManager.h"
#include "home/town/LevelHome.h"

class AssetLoadManager;
class ChangeSpriteImage;
class FrontCanvasManager;
class FunctionRestrictionManager;
class HomePaletteEditCtrl;
class HomePaletteSelectListCtrl;
class HomeUI;
class HomeUIDialog;
class LobbyRoom;
struct PlayerAvatarData;
class QuestData;
class TableContainer;
struct FoodItemData;
struct HomeDrinkMenu_HomeDrinkData;
struct RecruitInfo;
enum class HomePaletteEditCtrl_ViewType : int;
enum class LevelHomeRaidSelect_Scene : int;
enum class OstravinsSystemUtil_FacilityAdvType : int;

namespace FX {
class FXCamera;
}
namespace engine {
class Camera;
}
namespace Ostravins {
class ActorParamContainer;
class DeckManager;
class EquipCompositeData;
class GameEffectPlayer;
class GameSoundPlayer;
enum class AdventureEndActionType : int;
enum class CollectionType : int;
enum class EquipFuncType : int;
enum class EquipGroup : int;
enum class EquipParts : int;
enum class FriendDispType : std::uint32_t;
enum class ItemCategory : int;
enum class QuestPlayMode : int;
enum class QuestType : int;
enum class ShopType : int;
enum class SkillKind : int;
enum class StorageMenuType : int;
}  // namespace Ostravins
namespace Ostravins::Master {
struct BannerData;
}
namespace Ostravins::WebApi::Container {
struct Equipment;
struct GachaResult;
struct Job;
struct PboxBody;
struct PortableItem;
struct QuestBody;
struct Skill;
struct UserData;
}  // namespace Ostravins::WebApi::Container

/// The town. It asks the server for all that has changed, brings up what its screens share, and steps them.
class SceneHome : public Tavro::CustomBehaviour {
public:
    enum class CommonBgType : int { General, HideBlack };
    using UIControllType = UIControllerManager::UIControllType;
    using Quest = std::shared_ptr<QuestData>;
    template <class T>
    using List = engine::List<T>;
    using Banner = Ostravins::Master::BannerData;
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using Job = Ostravins::WebApi::Container::Job;
    using QuestBody = Ostravins::WebApi::Container::QuestBody;
    using UserData = Ostravins::WebApi::Container::UserData;

    static constexpr const char* ModelUiResourceName = "UI/ModelLight";
    static constexpr float EquipmentDetailFadeOutTime = 0.2f;

    SceneHome();
    ~SceneHome() override;

    // --- what the screens share
    HomeUIManager* GetUIManager() const { return uiManager.Get(); }
    engine::SceneObject* MainUiRoot() const { return mainUiRoot; }
    engine::SceneObject* SystemUiRoot() const { return systemUiRoot; }
    engine::SceneObject* CanvasRect() const { return rootCanvas; }
    HomeUI* HomeUIObject() const { return homeUI; }
    HomeUIDialog* Dialog() const { return dialog; }
    ::TableContainer* TableContainer() const;
    Ostravins::GameEffectPlayer* EffectPlayer() const;
    ::FrontCanvasManager* FrontCanvasManager() const { return frontCanvasMng; }
    ::FunctionRestrictionManager* FunctionRestrictionManager() const { return functionRestriction.Get(); }
    /// Below 1 on displays too short for the screens.
    float AspectScale() const { return aspectScale; }
    /// Everything is up and the first screen may be shown.
    bool IsStarted() const { return isStarted; }

    // --- the player
    /// The decks of the player's present job.
    Ostravins::DeckManager* DeckManager() const { return deckManager.Get(); }
    void SetDeckManager();
    /// What the player is worth in battle now, without food.
    Ostravins::ActorParamContainer* ParamContainer() const { return paramContainer.get(); }
    void SetActorParameter();
    void OnChangedJob() {
        SetActorParameter();
        SetDeckManager();
    }
    /// The player's own entry in the party, where the battle finds it. Nothing without a joined room.
    static void SetMyData();
    /// The looks of a player who wears these.
    static UserData MakeUserData(const Job& job, const List<Equipment>& equipments, bool isHideHelm);
    static PlayerAvatarData GetAvatarData(const ::TableContainer& tables, const Job& job,
                                          const List<Equipment>& equipments, bool isHideHelm);
    PlayerAvatarData GetAvatarData(const Job& job, const List<Equipment>& equipments, bool isHideHelm) const;
    /// As the player is dressed now.
    PlayerAvatarData CreateMyAvatarData() const;
    /// The same from the client database alone, for other scenes.
    static PlayerAvatarData MakeMyAvatarData(const ::TableContainer& tables);
    PlayerAvatarData CreateJobAvatarData(const Job& job) const;

    // --- the room that the player is in, as lobbies leave it to the screens above them
    PROPERTY(bool, DoDrink, false)
    PROPERTY(Ostravins::QuestPlayMode, PlayMode, Ostravins::QuestPlayMode{})
    /// None outside of a quest's lobby and the screens above it.
    LobbyRoom* Room() const { return room.Get(); }
    void SetRoom(engine::Own<LobbyRoom> value);
    std::string RoomName() const;
    std::uint32_t RoomNumber() const;

    // --- cameras and models
    PROPERTY(bool, IsEquipChanged, false)
    PROPERTY(bool, IsQuestMasterZoom, false)
    PROPERTY(bool, IsWorldModeCamera, false)
    engine::Camera* UICamera() const { return uiCamera; }
    FX::FXCamera* FxCamera() const { return fxCamera; }
    /// The camera of models in front of the screens: its picture is a band in the middle, `viewPortWidth` of the
    /// screen.
    void SetActiveToModelCamera(bool isActive, float viewPortWidth, bool fxEnable);
    /// The part of the screen that a model in the middle takes: all of it, or on wide displays as much as a phone has.
    static float ModelViewWidth();
    /// The light of the models that screens show, from the front or from behind.
    void SetModelLight(bool isBack, bool isActive);
    bool IsModelLightRotation() const { return isModelLightRotation; }
    /// Flies the camera in front of the target, which then shows at that point of the interface; (0, 0, 0) is its
    /// middle. Without a direction it comes from where it is.
    void ZoomModel(engine::Camera* camera, engine::SceneObject* targetTransform, float duration,
                   engine::Vec3 uiTargetPoint, engine::Vec3 dir, engine::Action callback, float cameraDistance,
                   float fieldOfView);
    void SetCameraTransform(engine::Camera* camera, engine::SceneObject* toCameraTransform, float duration,
                            engine::Action callback, float fieldOfView);

    // --- icons
    using SpriteTable = LevelHome::SpriteTable;
    using IconType = LevelHome::IconScriptableType;
    const SpriteTable& GetSpriteScriptable(IconType type) const;
    const SpriteTable& GetSpriteIconCategory(Ostravins::IconCategory category) const;
    const SpriteTable& MonsterIconScriptable() const { return GetSpriteScriptable(IconType::Monster); }
    const SpriteTable& EquipmentIconScriptable() const { return GetSpriteScriptable(IconType::Equipment); }
    const SpriteTable& EquipTypeIconScriptable() const { return GetSpriteScriptable(IconType::EquipType); }
    const SpriteTable& SkillIconScriptable() const { return GetSpriteScriptable(IconType::Skill); }
    const SpriteTable& ConsumptionIconScriptable() const { return GetSpriteScriptable(IconType::ItemIcon); }
    const SpriteTable& MaterialIconScriptable() const { return GetSpriteScriptable(IconType::MaterialIcon); }
    const SpriteTable& QuestBannerScriptable() const { return GetSpriteScriptable(IconType::QuestBanner); }
    const SpriteTable& CommonIconScriptable() const { return GetSpriteScriptable(IconType::CommonIcon); }
    const SpriteTable& AccessoryScriptable() const { return GetSpriteScriptable(IconType::Accessory); }
    const SpriteTable& GachaBannerEquipNameScriptable() const {
        return GetSpriteScriptable(IconType::GachaBannerEquipName);
    }
    const SpriteTable& GachaBannerUIScriptable() const { return GetSpriteScriptable(IconType::GachaBannerUI); }
    const SpriteTable& MedalIconScriptable() const { return GetSpriteScriptable(IconType::Medal); }
    const LevelHome::Collection& GetHomeBannerScriptable() const { return homeLevel->HomeBannerScriptable(); }
    const LevelHome::Collection& GetLoginImageCollection() const { return homeLevel->LoginImageCollection(); }

    // --- what lies behind and above the screens
    void SetCommonBackground(CommonBgType index, bool isActive);
    void CommonBackgroundSetActive(bool isActive);
    void SetHeaderGradation(bool isActive);
    void DialogSetParent(engine::SceneObject* parent);
    void ResetDialog();
    void ScrollMaskSetParent(engine::SceneObject* parent);
    void SetScrollMask(engine::SceneObject* rect);
    void ScrollMaskReset();
    void RequestPlayBgm(std::uint32_t bgmId);
    void OnBackKey();
    void OnSort();
    void OnInfo();

    // --- entering screens: `prepare` gives the screen its arguments before its first step. A screen that is in front
    // already only takes them.
    template <class T>
    std::shared_ptr<T> EntryUI(UIControllType ctrlType, const std::function<void(T&)>& prepare = nullptr) {
        if (auto current = Current(prepare)) return current;
        ResetOverlays();
        return uiManager->EntryUI<T>(ctrlType, prepare);
    }
    /// For screens that stand in several places: with the state of the place's background.
    template <class T>
    std::shared_ptr<T> EntryUI(UIControllType ctrlType, std::uint32_t bgState,
                               const std::function<void(T&)>& prepare = nullptr) {
        if (auto current = Current(prepare)) return current;
        ResetOverlays();
        return uiManager->EntryUI<T>(ctrlType, bgState, prepare);
    }
    template <class T>
    std::shared_ptr<T> ResumeUI(UIControllType ctrlType, const std::function<void(T&)>& prepare = nullptr) {
        if (auto current = Current(prepare)) return current;
        ResetOverlays();
        return uiManager->ResumeUI<T>(ctrlType, prepare);
    }
    /// Back to that suspended screen; those above it are closed.
    template <class T>
    void ReturnUI() {
        uiManager->ReturnUI<T>();
        ResetOverlays();
    }
    /// Back to the screen that was suspended last.
    void ReturnUILevel();
    /// The top screen of a place: the place begins anew, and nothing remains to return to.
    template <class T>
    void EntryTop(bool reloadGroup = true, const std::function<void(T&)>& prepare = nullptr) {
        if (uiManager->IsStaying<T>()) return;
        if (reloadGroup) {
            uiManager->ReloadGroupRequest();
            uiManager->ClearStack();
        }
        ResetOverlays();
        uiManager->EntryUI<T>(UIControllType::Close, prepare);
    }

    // --- src/home/top
    void ToHomeMain(bool reloadGroup);
    void ToHomeMainFromBanner(const Banner& banner, bool reloadGroup);
    void ToTutorialHomeMain();
    // --- src/home/missions
    void ToMissionList();
    void ToAchievement();
    void ToPresentBox(const List<Ostravins::WebApi::Container::PboxBody>& plist);
    // --- src/home/quest
    void ToQuestDetail(const Quest& questData, bool isCheckOnly);
    void ToFoodOrder(bool isWorld);
    void ToFoodMenuList(engine::Callback<void(const FoodItemData&)> orderDecideAction);
    // --- src/home/quest/choice
    void ToQuestMultiSelect();
    void ToQuestChapterSelect(Ostravins::QuestType type, bool isFilterMode, bool isBannerMode);
    void ToQuestSelectFromBanner(Ostravins::QuestType type, std::uint32_t id, bool isFilterMode, bool isBannerMode);
    void ToDrinkMenuList(engine::Callback<void(const HomeDrinkMenu_HomeDrinkData&)> orderDecideAction);
    // --- src/home/quest/recruit
    void ToQuestPartyRecruit(const Quest& questData, bool isCreateRoom, const List<UserData>& players);
    // --- src/home/quest/rooms
    void ToQuestMultiRoomList();
    void ReturnMultiQuestSelect(const Quest& data);
    void ToQuestSoloLobby(const Quest& questData, const std::string& roomName, std::uint32_t roomNumber);
    /// Another page of the raid screen in front.
    void ChangeCurrentUILevel(LevelHomeRaidSelect_Scene scene, int index);
    // --- src/home/lobby
    void ToQuestLobby(const Quest& questData, const std::string& roomName, std::uint32_t roomNumber, bool isHost,
                      const RecruitInfo& info, bool isChange);
    // --- src/home/world
    void ToWorldMap();
    void ToWorldSearchPlayer();
    void ToWorldLobby(std::uint32_t worldBattleId, std::uint32_t rNum);
    // --- src/home/myroom
    void ToMyRoom();
    /// The deck, or its runes.
    void ToMyRoomEquip(bool isDispType = true);
    /// The room and the chat of the lobby go along.
    void ToMyRoomEquipFromLobby();
    void ToMyRoomSubEquip();
    void ToEquipDetail(const Equipment& equipment, bool isBackground, bool isLockButton);
    // --- src/home/myroom/storage
    void ToMyRoomStorageTop();
    void ToItemStorage(Ostravins::ItemCategory storageType, Ostravins::StorageMenuType menuType);
    void ToItemStorage(Ostravins::ItemCategory storageType, Ostravins::StorageMenuType menuType, std::uint32_t slot,
                       const List<Ostravins::WebApi::Container::PortableItem>& items);
    void ToMyRoomMixing();
    // --- src/home/myroom/palette
    void ToPalette(HomePaletteEditCtrl_ViewType viewType, engine::Action backCallback);
    void ToPaletteSelect(std::uint32_t bgState, const std::function<void(HomePaletteSelectListCtrl&)>& prepare);
    std::shared_ptr<HomePaletteEditCtrl> ResumePalette();
    // --- src/home/myroom/collection
    void ToCollectionTop();
    void ToCollectionSelect(Ostravins::CollectionType cltType);
    void ResumeCollectionSelect();
    /// `id`: of the row in the type's own list.
    void ToCollectionDetail(Ostravins::CollectionType cltType, std::uint32_t id);
    // --- src/home/blacksmith/forge
    void ToBlacksmith();
    void ToBlacksmithEquipPowerup(const Equipment& equipment, Ostravins::EquipGroup equipType);
    void ToBlacksmithEquipPowerupEffect(const Equipment& equipment);
    void ToBlacksmithEquipAwakeEffect(const Equipment& equipment);
    /// `success`: 0 as planned, 1 well, 2 very well.
    void ToBlacksmithEquipCompositeEffect(const Ostravins::EquipCompositeData& equipCompositeData,
                                          std::uint32_t success);
    // --- src/home/blacksmith/list
    void ToBlacksmithEquipSelect(Ostravins::EquipFuncType blacksmithType, Ostravins::EquipGroup equipType,
                                 std::uint32_t bgState);
    void ToMyRoomEquipSelect(Ostravins::EquipFuncType blacksmithType, Ostravins::EquipParts parts,
                             Ostravins::EquipGroup equipGroup, const Equipment& equipment,
                             engine::Callback<void(Ostravins::EquipParts)> onChangeEquipAction);
    void ToMyRoomStorageEquip(Ostravins::EquipFuncType blacksmithType, Ostravins::EquipGroup equipType);
    // --- src/home/blacksmith/materials. Both screens work on the same chosen materials.
    using Equipments = std::shared_ptr<std::vector<Equipment>>;
    using AwakeStones = std::shared_ptr<std::vector<std::uint32_t>>;
    /// `isCostOverAnswered`: the player knows that these are more than needed.
    void ToBlacksmithEquipAwake(const Equipment& equip, Equipments costEquipments, AwakeStones costAwakeStone,
                                bool isCostOverAnswered = false);
    void ToBlacksmithMaterialSelect(const Equipment& equip, Equipments costEquipList, AwakeStones costAwakeStone);
    void ToBlacksmithEquipComposite(const std::shared_ptr<Ostravins::EquipCompositeData>& equipCompositeData);
    void ToBlacksmithEquipCompositeMaterialSelect(
        const std::shared_ptr<Ostravins::EquipCompositeData>& equipCompositeData);
    // --- src/home/temple/job
    void ToTemple();
    void ToTempleReturn();
    void ToTempleJobSelect();
    void ToTempleJobChange(const Job& job);
    void ToTempleJobChangeEffect(const Job& job, const Job& nowJob);
    // --- src/home/temple
    void ToTempleSkillSelect(std::uint32_t jID, bool isLeaningBtn);
    void ToTempleSkillLearning(const Ostravins::WebApi::Container::Skill& skill, Ostravins::SkillKind type,
                               bool isLearning);
    // --- src/home/skillrune
    void ToMyRoomRuneSelect(Ostravins::EquipParts parts, int slotNum);
    void ToSkillRuneStorage(Ostravins::StorageMenuType menuType);
    // --- src/home/shop
    void ToShop();
    void ToShop(const Banner& banner);
    void ToShopItem(Ostravins::ShopType type);
    void ToShopBox();
    // --- src/home/shop/store
    void ToShopCrystalTop();
    void ToShopCrystal();
    void ToShopGold();
    // --- src/home/shop/gacha
    void ToGacha();
    void ToGachaDetail(std::uint32_t gachaGroupId, bool isTutorial);
    // --- src/home/shop/draw
    void ToGachaEffect(const Ostravins::WebApi::Container::GachaResult& gachaResult);
    void ToTutorialGacha();
    // --- src/home/friend
    void ToFirend();
    void ToFriendSearch();
    void ToFriendList(Ostravins::FriendDispType type);
    void ToFriendCall();
    // --- src/home/clan
    void ToClan();
    void ToClanEntry();
    void ToClanMaking();
    void ToClanSearch();
    void ToClanRoom();
    void ToClanInfo();
    void ToClanManage();
    void ToClanSkill();
    void ToClanShop();
    void ToClanShopSelect();
    // --- src/home/system
    void ToSystemMenu();
    void ToSystemDataTransfer(engine::Action linkage);
    // --- src/home/options
    void ToSystemOption();
    // --- src/home/info
    void ToSystemCommonInfo(bool isCommonInfo);
    void ToSystemCredit();
    void ToSystemCopywriter();
    void ToCrystalInfo();
    void ToLoginBonus();
    void ToMatching();

    // --- out of the town
    /// From a lobby whose room starts the quest. A refused start stays in the town, and says so.
    void ToQuest(const Quest& questData, engine::Action refused = nullptr);
    void ToWorldBattle();
    /// Asks the joined room to start the battle.
    void OnPusehdToQuestButton();
    void JumpBattleScene();
    void ToAdventure(std::uint32_t advId, Ostravins::AdventureEndActionType endActionType,
                     OstravinsSystemUtil_FacilityAdvType returnType);
    /// Closes the screen and its place first.
    void ToAdventureAndRemoveUI(std::uint32_t advId, OstravinsSystemUtil_FacilityAdvType returnType);
    /// What somebody has changed in his room is sent as he leaves it. False where there is nothing to wait for.
    bool LeaveRoom();
    void CheckUnfinishedQuestBattle(engine::Callback<void(bool, const QuestBody&)> callback);

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnDestroy();

private:
    engine::Routine StartUp();
    engine::Routine LogIn();
    engine::Routine AskServer();
    void SetAspectScale();
    void EnterFirstScreen();
    void BackKeyAction();
    bool BackKeyFilter();
    void HideFrame();
    void FadeOutBgm();
    engine::Routine LeaveForStory(std::uint32_t advId, OstravinsSystemUtil_FacilityAdvType returnType);
    void ResetOverlays() {
        ResetDialog();
        ScrollMaskReset();
    }
    /// The screen in front, with new arguments, if it is one of these and not being left.
    template <class T>
    std::shared_ptr<T> Current(const std::function<void(T&)>& prepare) {
        if (!uiManager->IsStaying<T>()) return nullptr;
        auto screen = uiManager->GetCurController<T>();
        if (prepare) prepare(*screen);
        return screen;
    }

    PART(engine::SceneObject, rootCanvas, ".");
    PART(ChangeSpriteImage, commonBg, engine::Optional);
    PART(engine::SceneObject, headerGradation, engine::Optional);
    PART(engine::SceneObject, mainUiRoot);
    PART(engine::SceneObject, systemUiRoot);
    PART(HomeUI, homeUI);
    PART(engine::Camera, modelCamera);
    PART(FX::FXCamera, modelFxCamera, "modelCamera");
    PART(engine::Camera, uiCamera);
    PART(FX::FXCamera, fxCamera, "uiCamera");
    PART(::FrontCanvasManager, frontCanvasMng, engine::Optional);

    engine::Ref<LevelHome> homeLevel;
    engine::Ref<HomeUIDialog> dialog;
    engine::Ref<engine::SceneObject> scrollMask, modelLight;
    engine::Own<AssetLoadManager> assetLoadManager;
    engine::Own<HomeUIManager> uiManager;
    engine::Own<Ostravins::DeckManager> deckManager;
    engine::Own<LobbyRoom> room;
    std::unique_ptr<Ostravins::ActorParamContainer> paramContainer;
    engine::Own<::FunctionRestrictionManager> functionRestriction;
    engine::Ref<Ostravins::GameSoundPlayer> sndBgmPlayer;
    std::uint32_t nowBgmId = 0;
    float aspectScale = 1;
    bool isStarted = false, isModelLightRotation = false;
};
