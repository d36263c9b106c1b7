#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/players/PlayerAvatarData.h"
#include "battle/scene/BattleSceneManager.h"
#include "framework/AssetFileInfo.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "tools/timeline_preview/TimeLinePreviewKeyInput.h"

class AttackHitTrigger;
class BattleBuilding;
class PreviewBulletManager;
class SummonMonster;
class TimeLineGroup;
class TimeLinePlayerBase;
class TimeLinePreviewCamera;
namespace engine {
class Renderer;
}

struct TimeLineToolUtil {
    static constexpr float TimeLineMaxFrame = 600;
};

/// The timeline tool: plays the actions of players, enemies, summoned monsters and buildings on an empty stage. To the
/// actors it is the hub of a battle, so that they run as they do there. Its themes: TimeLinePreviewManager.cpp,
/// _States, _Resources, _Menus and _Options.
class TimeLinePreviewManager : public BattleSceneManager {
public:
    using Signal = Quon::BattleFSM::Signal;
    using PlayerType = Ostravins::GameSound::PlayerType;
    enum class PlayState : int { Play, Pause };
    enum class SystemState : int {
        MainMenu,
        EnemyAssetLoad,
        EnemyPreview,
        SummonMonsterAssetLoad,
        SummonPreview,
        PlayerTimeLineLoad,
        PlayerAssetLoad,
        PlayerPreview,
        BuildingAssetLoad,
        BuildingPreview
    };

    /// What an entry of a menu needs: its timelines and its model.
    class ResourceDataBase {
    public:
        ResourceDataBase() = default;
        ResourceDataBase(std::string timeLineName, std::string modelName, std::uint32_t masterId)
            : propertyTimeLineName(std::move(timeLineName)),
              propertyModelName(std::move(modelName)),
              propertyMasterId(masterId) {}
        virtual ~ResourceDataBase() = default;
        PROPERTY(std::string, TimeLineName)
        PROPERTY(std::string, ModelName)
        PROPERTY(std::uint32_t, MasterId, 0)
        virtual std::string GetModelPath() const { return {}; }
        virtual Quon::AssetFileInfo GetModelAssetFileInfo() const { return {{}, {}, nullptr}; }
    };
    class EnemyResourceData : public ResourceDataBase {
    public:
        using ResourceDataBase::ResourceDataBase;
        std::string GetModelPath() const override;
        Quon::AssetFileInfo GetModelAssetFileInfo() const override { return {"enemies", GetModelPath()}; }
    };
    class SummonMonsterResourceData : public ResourceDataBase {
    public:
        using ResourceDataBase::ResourceDataBase;
        std::string GetModelPath() const override;
        Quon::AssetFileInfo GetModelAssetFileInfo() const override { return {"summon", GetModelPath()}; }
    };
    class BuildingResourceData : public ResourceDataBase {
    public:
        using ResourceDataBase::ResourceDataBase;
        std::string GetModelPath() const override;
        Quon::AssetFileInfo GetModelAssetFileInfo() const override { return {"buildings", GetModelPath()}; }
    };

    static constexpr const char *playerObjName = "PlayerRoot", *enemyObjName = "EnemyRoot",
                                *sMonsterObjName = "SummonMonsterRoot", *buildingObjName = "BattleBuildingRoot",
                                *settingDirPath = "/TimeLineTool/Settings/",
                                *howtoFileName = "TimeLinePreviewHowto.txt";
    static constexpr float menuSpaceSize = 4, buttonHeight = 30, scrollAreaHeight = 400,
                           timeLineMaxFrame = TimeLineToolUtil::TimeLineMaxFrame;

    TimeLinePreviewManager();
    ~TimeLinePreviewManager() override;

    // --- set-up: PreInit, then Init and PostInit when IsDoneLoad
    void PreInit() override;
    void Init() override;
    void PostInit() override;
    void SetPreviewCamera(TimeLinePreviewCamera* camera);
    void SetStagePlane(engine::SceneObject* plane);
    void SetScaleBox(engine::SceneObject* box);
    void SetupEfxPlayer();
    void SetupSoundPlayer();

    // --- steps, one a frame on the game's clock: a pause is a clock that stands
    RoomFrame CalclientRoomFrame() const override;
    void PreUpdateLogic() override;
    void UpdateLogic() override;
    void FixedUpdateLogic() override;
    void LateUpdateLogic() override;
    void TransitionSystemState(SystemState state);
    SystemState CurSystemState() const { return curSystemState; }

    // --- playing
    void Play();
    void Pause();
    void Resume();
    void ResetPlayMenu();
    PlayState CurPlayState() const { return curPlayState; }
    /// Paused, it plays one frame; playing, it pauses.
    void AdvanceFrame() { isFrameAdvance = true; }
    void StartTimeLine(std::size_t index);
    /// In the timeline's own frames, since it was started.
    float PlayedFrames() const;
    TimeLinePlayerBase* PreviewPlayer() const { return previewPlayer.Get(); }
    const std::shared_ptr<TimeLineGroup>& CurTimeLine() const { return curTimeLine; }
    /// None until one of the group on show was started.
    const std::shared_ptr<const TimeLineFlowData>& StartedTimeLine() const { return startedTimeLine; }
    void StopAllSound();
    void PauseAllSound();
    void ResumeAllSound();
    void StopAllEfx();
    /// -1: it never comes back.
    static float GetToIdleFrame(const TimeLineFlowData* flow);

    // --- what the actors on show ask for
    Ostravins::OstravinsXorShift& XorShift() { return xorShift; }
    void SetRandSeed(std::uint32_t seed) { xorShift = Ostravins::OstravinsXorShift(seed); }
    PROPERTY(bool, IsDrawAttackCollider, false)
    /// None when it is not loaded.
    engine::SceneObject* GetModel(const std::string& modelName) const;
    Ostravins::GameSoundPlayer* GetSoundPlayer(PlayerType type) const;
    void ChangeEnemyDirFromPlayerRoot(Enemy& enemy, float yAngle);
    void OnRiseHitEvent(const AttackHitTrigger& hitInfo, ActorBase& defenseActor, Vec3 hitPosition);
    ::PreviewBulletManager* PreviewBulletManager() const;

    // --- resources (TimeLinePreviewManager_Resources.cpp)
    virtual void PreLoadAssetBundles();
    virtual void AddLoadAssetBundles(const std::vector<Quon::AssetFileInfo>& files);
    void UnloadAssetBundles();
    bool IsDoneLoad() const;
    static std::string GetTimeLinePath(const std::string& folderName, const std::string& timeLineName);
    static Quon::AssetFileInfo GetTimeLineAssetFileInfo(const std::string& path);
    void AddModelResource(const std::string& timeLinePath, const std::string& timeLineName,
                          const std::string& modelPath, const std::string& modelName);
    /// The player's own file, else the one that comes with the program; "" when there is neither.
    static std::string LoadTextFile(const std::string& fileName);

    // --- the interface, drawn once a frame (TimeLinePreviewManager_Menus.cpp, _Options.cpp)
    void DrawGUI();
    /// What a box leaves for its content.
    static engine::Rect Inside(engine::Rect box);

protected:
    std::shared_ptr<TimeLineGroup> FindTimeLine(const std::string& name) const;
    const LoadedAssetBundles& LoadedAssets() const { return loadAssetBundles; }

private:
    using State = Quon::BattleFSM::State;
    using AvatarIds = std::vector<std::uint32_t>;
    using Labels = std::vector<std::string>;

    // Logic (TimeLinePreviewManager_States.cpp)
    bool LogicStateMainMenu(Signal signal);
    bool LogicStateEnemyAssetLoad(Signal signal);
    bool LogicStateEnemyPreview(Signal signal);
    bool LogicStateSMonsterAssetLoad(Signal signal);
    bool LogicStateSMonsterPreview(Signal signal);
    bool LogicStatePlayerTimeLineLoad(Signal signal);
    bool LogicStatePlayerAssetLoad(Signal signal);
    bool LogicStatePlayerPreview(Signal signal);
    bool LogicStateBuildingAssetLoad(Signal signal);
    bool LogicStateBuildingPreview(Signal signal);
    bool LateUpdateLogicStateEnemyPreview(Signal signal);
    bool FixedUpdateLogicStateEnemyPreview(Signal signal);
    bool FixedUpdateLogicStateSummonMonsterPreview(Signal signal);
    bool FixedUpdateLogicStatePlayerPreview(Signal signal);
    bool SubUpdateStatePlayerLoad(Signal signal);
    void LoadActor(Signal signal, const ResourceDataBase& choice, const char* folder, SystemState next);
    void StepFrameAdvance();
    template <class Actor>
    void StepPreview(Actor& actor);
    /// Tells why nothing is shown, and goes back to the menu.
    void GiveUp(const std::string& reason);
    template <class F>
    void ForSounds(F&& tell);

    // Menus; each page is a state
    bool GUIStateMainMenu(Signal signal);
    bool GUIStateAssetLoad(Signal signal);
    bool GUIStatePreview(Signal signal);
    bool DrawMainMenu(Signal signal);
    bool DrawPlayerMenu(Signal signal);
    bool DrawEnemyMenu(Signal signal);
    bool DrawSMonsterMenu(Signal signal);
    bool DrawBuildingMenu(Signal signal);
    /// The line that was pressed, or -1.
    int DrawListPage(Signal signal, const Labels& labels);
    void DrawPlayMenu();
    void DragPlayerEvent();

    // Options
    bool DrawCloseOptionMenu(Signal signal);
    bool DrawOptionTopMenu(Signal signal);
    bool DrawHowto(Signal signal);
    bool DrawSetting(Signal signal);
    bool DrawBackgroundSetting(Signal signal);
    bool DrawAvatarSettingTop(Signal signal);
    bool DrawAvatarHacsSetting(Signal signal);
    bool DrawAvatarBodySetting(Signal signal);
    bool DrawAvatarRightWeaponSetting(Signal signal);
    bool DrawAvatarLeftWeaponSetting(Signal signal);
    bool DrawPreviewLog(Signal signal);
    /// Closes the panel, or leads to that page.
    void DrawWayBack(bool (TimeLinePreviewManager::*page)(Signal));
    void DrawSettingButtons();
    void SwitchDummyPlayer();
    /// True when the slot was emptied.
    bool DrawAvatarPage(Signal signal, const AvatarIds& ids, const Labels& names, std::uint32_t& id,
                        std::uint32_t& level, std::string& partName);
    void ToOption(bool (TimeLinePreviewManager::*page)(Signal)) { optionMenuFSM.Transition({this, page}); }
    void InitOptionMenu();

    // Resources
    void TakeRootActors();
    /// False when there is none for such a player.
    bool LoadAvatar(std::uint32_t motionType);
    static void Hide(ActorBase& actor);
    void SetupPlayerList();
    void SetupEnemyList();
    void SetupSummonMonsterList();
    void SetupBuildingList();
    void SetupAvatarList();
    void CreatePlayer();
    void HidePlayer();
    void ClearRootObjects();
    void AddLog(std::string line) { logList.push_back(std::move(line)); }

    engine::Ref<::PreviewBulletManager> previewBulletManager;
    LoadedAssetBundles loadAssetBundles;
    std::vector<std::string> loadAssetBundleNames;  // one for each load, as each is released by itself
    engine::Ref<Player> playerRoot;
    engine::Ref<Enemy> enemyRoot;
    engine::Ref<SummonMonster> sMonsterRoot;
    engine::Ref<BattleBuilding> buildingRoot;
    engine::Ref<ActorBase> dragActor;
    Vec3 previewActorOriginPos{0, 0, 0};
    std::map<std::string, std::shared_ptr<TimeLineGroup>> timeLineDict;
    std::map<std::string, std::shared_ptr<engine::Template>> loadModelDict;
    Labels playerTlNameList, enemyTlLabels, summonTlLabels, buildingTlLabels;
    std::vector<EnemyResourceData> enemyTlNameList;
    std::vector<SummonMonsterResourceData> summonTlNameList;
    std::vector<BuildingResourceData> buildingTlNameList;
    EnemyResourceData choiceEnemyData;
    SummonMonsterResourceData choiceSummonData;
    BuildingResourceData choiceBuildingData;
    std::string choicePlayerTimeLineName;
    PlayState curPlayState = PlayState::Play;
    bool isFrameAdvance = false;
    Labels logList;
    engine::Own<TimeLinePlayerBase> previewPlayer;
    TimeLinePreviewKeyInput tlpInput;
    Ostravins::OstravinsXorShift xorShift{0};
    SystemState curSystemState = SystemState::MainMenu;
    Quon::BattleFSM updateLogicFSM, lateUpdateLogicFSM, fixedUpdateLogicFSM, drawFSM, subUpdateLogicFSM;
    std::shared_ptr<TimeLineGroup> curTimeLine;
    std::shared_ptr<const TimeLineFlowData> startedTimeLine;
    engine::Ref<TimeLinePreviewCamera> previewCamera;
    engine::Ref<engine::SceneObject> stagePlane, scaleBox;
    engine::Ref<engine::Renderer> stagePlaneRenderer;
    PlayerAvatarData avatarData;
    AvatarIds hacsIds, bodyIds, rightWeaponIds, leftWeaponIds;
    Labels hacsNames, bodyNames, rightWeaponNames, leftWeaponNames;
    std::uint32_t avatarBuild = 0;  // the last one that was asked for
    RoomFrame beforeClientRoomFrame{-1};
    Quon::BattleFSM menuFSM, optionMenuFSM;
    engine::Vec2 scrollPosition{0, 0}, optionScrollPosition{0, 0};
    Labels timeLineIdLabels;
    std::string howToText;
};
