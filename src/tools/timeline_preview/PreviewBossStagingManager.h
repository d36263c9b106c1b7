#pragma once

#include "masterdata/EnemyRows.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

class DemoCamera;
class EnemyTimeLinePreviewPlayer;

namespace Ostravins::Preview::BossStaging {

/// A boss that makes an entrance.
struct SettingData {
    std::uint32_t EnemyId = 0;
    std::string EnemyName, EnemyModelName, EnemyTimeLineName;
    Master::EnemyList EnemyData;
    Master::EnemyStagingData StagingData;
};

struct MapData {
    std::string name, bundle, model;
};
using MapContainer = std::vector<MapData>;

/// Plays the entrance of one boss after another. To the boss it is the hub of a battle in which there is nobody else.
class PreviewBossStagingManager : public TimeLinePreviewManager {
public:
    PreviewBossStagingManager();
    ~PreviewBossStagingManager() override;

    void PreLoadAssetBundles() override {}
    void Init() override;
    void Load(const std::string& mapSettings);
    /// Once all is loaded.
    void SetUp();
    void UpdateLogic() override;
    /// Whatever played before ends at once. False, and a line tells why, when the boss can't be shown.
    bool StartStagingAnimation(engine::SceneObject* rootTransform, const SettingData& enemyData);

    const std::vector<SettingData>& GetStagingData() const { return stagingDatas; }
    const MapContainer& GetMapContainer() const { return mapContainer; }
    const TimeLinePlayerBase* TimeLine() const;

private:
    void LoadEnemyList();
    void SetUpEnemyModels();
    void LoadMapSettings(const std::string& text);
    bool CreateEnemyInstance(engine::SceneObject* rootTransform, const SettingData& enemyData);
    bool CreateDemoCamera(engine::SceneObject* rootTransform, const SettingData& enemyData);
    bool StartTimeLine(const std::string& timeLineName);

    std::vector<SettingData> stagingDatas;
    MapContainer mapContainer;
    engine::Ref<Enemy> enemyInstance;
    engine::Ref<DemoCamera> demoCamera;
    engine::Own<EnemyTimeLinePreviewPlayer> timeLine;
};

}  // namespace Ostravins::Preview::BossStaging
