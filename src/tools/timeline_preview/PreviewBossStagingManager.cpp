/*
 * Finds the bosses that have an entrance, loads what they need and plays one entrance at a time.
 * Init must come first, as it sets the tables from which Load builds the boss list and the list of
 * files; SetUp follows once those files are loaded. StartStagingAnimation then replaces the enemy,
 * the camera and the timeline in that order, and UpdateLogic moves timeline and enemy on by one
 * common frame count. The same path helpers serve for loading and for finding an asset again, so
 * the two must stay in step.
 */
#include "tools/timeline_preview/PreviewBossStagingManager.h"

#include <nlohmann/json.hpp>

#include "app/AppDelegator.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Log.h"
#include "gameplay_common/DemoCamera.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "tools/timeline_preview/EnemyTimeLinePreviewPlayer.h"

namespace Ostravins::Preview::BossStaging {

using Util = OstravinsBattleUtil;

namespace {

const Quon::AssetFileInfo enemyFile{"character", "Assets/AssetBundle/Character/EnemyRootPrefab.prefab"};
// Taken from the battle's own table of cameras, so the preview loads the same file as a battle. As
// a function it reads that table only when called, not while globals are still being initialised.
const Quon::AssetFileInfo& DemoCameraFile() {
    return BattleCameraManager::AssetFileInfos()[static_cast<std::size_t>(BattleCameraManager::CameraType::Demo)];
}

std::string TimeLinePath(const SettingData& boss) {
    return TimeLinePreviewManager::GetTimeLinePath("Enemy", boss.EnemyTimeLineName);
}

// Gives false in every case, so a step can log its reason and fail in one return statement.
bool Refuse(const std::string& reason) {
    engine::LogWarning("the entrance can't be shown: " + reason);
    return false;
}

}  // namespace

PreviewBossStagingManager::PreviewBossStagingManager() = default;
PreviewBossStagingManager::~PreviewBossStagingManager() = default;

void PreviewBossStagingManager::Init() {
    // The lines below read through TableContainer(), so it has to be set before them. Without a
    // sheet of defines the default values of OstravinsBattleDefine stay in force.
    SetTableContainer(AppDelegator::Instance()->TableContainer());
    OstravinsBattleDefine defines;
    if (const auto& sheet = TableContainer()->BattleDefinesAccessor()) defines.LoadFromMaster(*sheet);
    SetBattleDefine(defines);
    SetRandSeed(0);
}

void PreviewBossStagingManager::Load(const std::string& mapSettings) {
    LoadEnemyList();
    LoadMapSettings(mapSettings);
}

void PreviewBossStagingManager::LoadEnemyList() {
    stagingDatas.clear();
    const auto& enemies = TableContainer()->EnemyListAccessor();
    const auto stagings =
        TableAccessorManager()->GetAccessor<Master::EnemyStagingData>(TableDefines::EnemyStagingDataNameCrc32);
    SettingData boss;
    // One SettingData is filled again for each row and copied into the list when it is complete.
    // GetRow ends the loop when there is no further row, and if either table is missing the list
    // stays empty.
    for (int i = 0; enemies && stagings && enemies->GetRow(i, boss.EnemyData); ++i) {
        const std::uint32_t staging = boss.EnemyData.StagingDataId;
        // Enemies without an entrance have 0 here. Those whose number isn't found in the staging
        // table are left out too, so every boss in the list has its StagingData.
        if (staging == 0 || !stagings->FindUInt32(staging, boss.StagingData)) continue;
        boss.EnemyId = boss.EnemyData.ID;
        boss.EnemyName = OstravinsSystemUtil::GetDataName(
            *TableContainer(), DataCategory::Enemy, boss.EnemyData.MsgNameId, MsgAttribute::None);
        boss.EnemyModelName = boss.EnemyData.ModelNameValue(*enemies);
        boss.EnemyTimeLineName = Util::GetEnemyTimeLineFileName(boss.EnemyData.TimeLineGroupId);
        stagingDatas.push_back(boss);
    }
    // Enemy template and camera are shared, then each boss adds three files: model, timeline and
    // camera animation. Five bosses make 2 + 5 * 3 = 17 entries.
    std::vector<Quon::AssetFileInfo> infos{enemyFile, DemoCameraFile()};
    for (const SettingData& staged : stagingDatas) {
        infos.push_back({"enemies", EnemyManager::GetModelPath(staged.EnemyModelName)});
        infos.push_back(GetTimeLineAssetFileInfo(TimeLinePath(staged)));
        // Under the name by which it is looked for; several bosses may share one.
        infos.push_back({"enemies", EnemyManager::GetStagingCameraAnimatorPath(staged.StagingData.StagingAnimationId),
                         engine::IsA<engine::AnimatorOverride>});
    }
    AddLoadAssetBundles(infos);
}

void PreviewBossStagingManager::LoadMapSettings(const std::string& text) {
    mapContainer.clear();
    // Parsing is told not to throw; bad text gives a discarded value, which is no object and so
    // ends in the warning below with an empty list.
    const auto all = nlohmann::json::parse(text, nullptr, false);
    const auto maps = all.is_object() ? all.find("MapDatas") : all.end();
    if (maps == all.end() || !maps->is_array()) return engine::LogWarning("the list of maps can't be read");
    for (const auto& map : *maps) {
        // A key that is missing or isn't a string gives an empty word, so one incomplete entry
        // still makes a MapData and doesn't stop the others from being read.
        const auto word = [&](const char* key) {
            const auto value = map.is_object() ? map.find(key) : map.end();
            return value != map.end() && value->is_string() ? value->template get<std::string>() : std::string();
        };
        mapContainer.push_back({word("name"), word("bundle"), word("model")});
    }
}

// The model resources are made from loaded files, so this may run only after IsDoneLoad has become
// true.
void PreviewBossStagingManager::SetUp() {
    SetUpEnemyModels();
    SetupEfxPlayer();
    SetupSoundPlayer();
}

void PreviewBossStagingManager::SetUpEnemyModels() {
    for (const SettingData& boss : stagingDatas)
        AddModelResource(TimeLinePath(boss), boss.EnemyTimeLineName, EnemyManager::GetModelPath(boss.EnemyModelName),
                         boss.EnemyModelName);
}

void PreviewBossStagingManager::UpdateLogic() {
    // The frame is set first so that timeline and enemy work with the same one. The timeline goes
    // before the enemy, so events it raises in this frame are already there when the enemy is
    // updated.
    SetClientRoomFrame(CalclientRoomFrame());
    if (timeLine) timeLine->UpdateLogic(ClientRoomFrame());
    if (!enemyInstance) return;
    enemyInstance->UpdatePreview(ClientRoomFrame());
    enemyInstance->LateUpdateLogic();
}

const TimeLinePlayerBase* PreviewBossStagingManager::TimeLine() const { return timeLine.Get(); }

// --- the entrance

bool PreviewBossStagingManager::StartStagingAnimation(engine::SceneObject* rootTransform,
                                                      const SettingData& enemyData) {
    // The order matters: the camera step uses the new enemy, and the timeline step uses both. The
    // first step that fails ends the chain, and what earlier steps made stays until the next
    // start.
    return CreateEnemyInstance(rootTransform, enemyData) && CreateDemoCamera(rootTransform, enemyData) &&
           StartTimeLine(enemyData.EnemyTimeLineName);
}

bool PreviewBossStagingManager::CreateEnemyInstance(engine::SceneObject* rootTransform, const SettingData& enemyData) {
    // The timeline refers to the enemy, so it is reset and dropped while that enemy still exists.
    if (timeLine) timeLine->Reset();
    timeLine = nullptr;
    if (enemyInstance) engine::Destroy(enemyInstance->Object());
    const auto root = FindLoaded<engine::Template>(LoadedAssets(), enemyFile.AssetName);
    enemyInstance = root ? root->Make<Enemy>() : nullptr;
    if (!enemyInstance) return Refuse("there is no template for enemies");
    if (!enemyInstance->SetupPreview(*this, 1, enemyData.EnemyId, Util::StagingBossLevel, {0, 0, 0}, engine::NoRotation,
                                     {1, 1, 1}, 0, Util::StagingBossArea, true)) {
        // An enemy that couldn't be set up is removed again and the reference cleared, or
        // UpdateLogic would go on updating it.
        engine::Destroy(enemyInstance->Object());
        enemyInstance = nullptr;
        return Refuse(enemyData.EnemyName + " has no data or no model");
    }
    enemyInstance->Object()->SetParent(rootTransform, false);
    enemyInstance->Object()->SetLocalPosition({0, 0, 0});
    return true;
}

bool PreviewBossStagingManager::CreateDemoCamera(engine::SceneObject* rootTransform, const SettingData& enemyData) {
    if (demoCamera) engine::Destroy(demoCamera->Object());
    const auto camera = FindLoaded<engine::Template>(LoadedAssets(), DemoCameraFile().AssetName);
    demoCamera = camera ? camera->Make<DemoCamera>() : nullptr;
    if (!demoCamera) return Refuse("there is no camera for it");
    demoCamera->Object()->SetParent(rootTransform, false);
    demoCamera->Object()->SetLocalPosition({0, 0, 0});
    // Stays off until StartTimeLine has found a timeline, so a refusal there doesn't leave this
    // camera switched on.
    demoCamera->Object()->SetActive(false);
    const std::string path = EnemyManager::GetStagingCameraAnimatorPath(enemyData.StagingData.StagingAnimationId);
    // Missing clips are no reason to refuse: the camera then keeps the controller it has from its
    // template.
    if (const auto clips = FindLoaded<engine::AnimatorOverride>(LoadedAssets(), path))
        demoCamera->CameraAnimator()->controller = clips->Controller();
    enemyInstance->SetShadowRoot();
    return true;
}

bool PreviewBossStagingManager::StartTimeLine(const std::string& timeLineName) {
    const auto group = FindTimeLine(timeLineName);
    const auto isStaging = [](const auto& one) { return one->TimeLineId == Util::StagingBossTimeLineId; };
    // Without a group there is nothing to search, and a default iterator stands in. It is never
    // compared or read, as the next line tests the group first.
    const auto flow = group ? std::ranges::find_if(group->TimeLines, isStaging) : decltype(group->TimeLines.begin()){};
    if (!group || flow == group->TimeLines.end()) return Refuse(timeLineName + " has no timeline for it");
    timeLine = engine::MakeOwn<EnemyTimeLinePreviewPlayer>(*this, *enemyInstance);
    timeLine->Start(*flow);
    // The camera is put in place while its object is still inactive, and its run starts only after
    // it has been switched on.
    demoCamera->ResetTransform();
    demoCamera->Object()->SetActive(true);
    demoCamera->StartCamera();
    return true;
}

}  // namespace Ostravins::Preview::BossStaging
