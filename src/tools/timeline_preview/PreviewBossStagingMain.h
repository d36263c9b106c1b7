#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class Image;
class PictureArea;
}  // namespace engine

namespace Ostravins::Preview::BossStaging {

class PreviewBossStagingManager;
struct MapData;

/// What lies outside the usual picture, in black.
class AspectMask : public Tavro::CustomBehaviour {
    PART(engine::Image, upper);
    PART(engine::Image, lower);
};

/// Shows how the bosses enter, on any map. The key Z opens and closes the menu.
class PreviewBossStagingMain : public Tavro::CustomBehaviour {
public:
    PreviewBossStagingMain();
    ~PreviewBossStagingMain();
    PreviewBossStagingManager* Manager() const { return manager.Get(); }

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnGui();
    void OnGround(engine::PictureArea& area);

private:
    engine::Routine StartUp();
    engine::Routine LoadMap(MapData mapData);
    void DrawBosses(float height);
    void DrawMaps(float height);
    void DrawSwitches();

    static constexpr const char* TmpAspectMaskName = "Common/720x1280/TmpAspectMask";
    PART(engine::SceneObject, rootTransform);
    FIELD(std::string, mapSettings);  // the file that lists the maps
    engine::Ref<engine::SceneObject> tmpMask;
    engine::Vec2 enemyListPosition{0, 0}, mapListPosition{0, 0};
    std::string currentMap;
    bool isMapLoading = false;
    bool isMenuEnabled = true, isAutoHideMenuAtPlay = true, isDrawDebugMask = true;
    engine::Own<PreviewBossStagingManager> manager;
};

}  // namespace Ostravins::Preview::BossStaging
