/*
 * Runs the scene in which boss entrances are watched. StartUp prepares the manager over several
 * frames and publishes it only at the end; until then OnFrame skips it and OnGui shows a line of
 * text instead of the lists. After that a button in the boss list starts an entrance, and one in
 * the map list starts LoadMap, which swaps the scene and moves the root on which the bosses stand.
 */
#include "tools/timeline_preview/PreviewBossStagingMain.h"

#include "app/AppDelegator.h"
#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManager.h"
#include "battle/scene/BattlePicture.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "tools/PreparePreview.h"
#include "tools/timeline_preview/PreviewBossStagingManager.h"

using Ostravins::Preview::BossStaging::AspectMask;
using Ostravins::Preview::BossStaging::PreviewBossStagingMain;
REGISTER_TEMPLATE("Common/720x1280/TmpAspectMask", AspectMask)
REGISTER_SCENE("BossStaging", PreviewBossStagingMain)

namespace Ostravins::Preview::BossStaging {

using engine::Gui;

PreviewBossStagingMain::PreviewBossStagingMain() = default;
PreviewBossStagingMain::~PreviewBossStagingMain() = default;

void PreviewBossStagingMain::OnMade() { AppDelegator::Create(false); }
void PreviewBossStagingMain::OnStart() { StartRoutine(StartUp()); }

engine::Routine PreviewBossStagingMain::StartUp() {
    co_await PreparePreview();
    auto made = engine::MakeOwn<PreviewBossStagingManager>();
    made->PreInit();
    made->Init();
    const auto maps = engine::Resources::Load<engine::BytesAsset>(mapSettings);
    // A file of maps that isn't found doesn't end the start-up; the bosses can still be shown
    // without a map.
    made->Load(maps ? std::string(maps->Text()) : "");
    while (!made->IsDoneLoad()) co_await engine::NextFrame();
    made->SetUp();
    const auto mask = engine::Resources::Load<engine::Template>(TmpAspectMaskName);
    tmpMask = mask ? mask->Make() : nullptr;
    if (tmpMask) tmpMask->SetAsFirstSibling();  // below the menu
    engine::AmbientLight::Get().ground = engine::White;
    // Comes last, since a set manager is the sign for OnFrame and OnGui that everything is loaded
    // and set up.
    manager = std::move(made);
}

// The map is taken by value because the routine goes on over later frames and must not depend on a
// reference held by its caller.
engine::Routine PreviewBossStagingMain::LoadMap(MapData mapData) {
    engine::World& world = engine::World::Get();
    if (!currentMap.empty()) world.UnloadScene(currentMap);
    currentMap = mapData.model;
    // While this is set DrawMaps disables its buttons, so a second load can't start and mix up
    // currentMap.
    isMapLoading = true;
    const auto load = AssetBundles::AssetBundleManager::LoadLevelAsync(mapData.bundle, mapData.model, true);
    while (!load->IsDone()) co_await engine::NextFrame();
    isMapLoading = false;
    // Boss and camera are children of the root at local zero, so moving it places them on the map.
    // If the map has no object named after its model, the root stays where it was.
    if (const engine::SceneObject* map = world.FindObject(mapData.model)) rootTransform->SetPosition(map->Position());
    engine::AmbientLight::Get().ground = engine::White;
}

void PreviewBossStagingMain::OnFrame() {
    // Read outside OnGui, so the key also brings back a menu that is hidden.
    if (engine::Input::KeyPressed(engine::Key::Z)) isMenuEnabled = !isMenuEnabled;
    if (manager) manager->UpdateLogic();
}

void PreviewBossStagingMain::OnGui() {
    if (!isMenuEnabled) return;
    const engine::Vec2 screen = Gui::Size();
    const Gui::Area area({8, 8, screen.x - 16, screen.y});
    if (!manager) return Gui::Label("The bosses are looked up...");
    const Gui::Row row(3);
    const float height = screen.y / 2;
    DrawBosses(height);
    DrawMaps(height);
    DrawSwitches();
}

void PreviewBossStagingMain::DrawBosses(float height) {
    const Gui::ScrollList list("bosses", height, enemyListPosition);
    for (const SettingData& boss : manager->GetStagingData()) {
        const std::string label = boss.EnemyName + '\n' + std::to_string(boss.EnemyId) + '\n' + boss.EnemyModelName;
        if (!Gui::Button(label, 3 * Gui::ButtonHeight)) continue;
        // The entrance is started first and the menu hidden only if that worked; after a refusal
        // the list stays open for another choice.
        if (manager->StartStagingAnimation(rootTransform, boss) && isAutoHideMenuAtPlay) isMenuEnabled = false;
    }
}

void PreviewBossStagingMain::DrawMaps(float height) {
    const Gui::ScrollList list("maps", height, mapListPosition);
    const Gui::Enabled enabled(!isMapLoading);
    for (const MapData& map : manager->GetMapContainer())
        if (Gui::Button(map.name + '\n' + map.model, 2 * Gui::ButtonHeight)) StartRoutine(LoadMap(map));
}

void PreviewBossStagingMain::DrawSwitches() {
    const Gui::Column column;
    Gui::Toggle("再生時にメニューを隠す", isAutoHideMenuAtPlay);
    if (Gui::Toggle("マスクの黒板有無", isDrawDebugMask) && tmpMask) tmpMask->SetActive(isDrawDebugMask);
    Gui::Label("Z: menu");
}

void PreviewBossStagingMain::OnGround(engine::PictureArea& area) { BattlePicture::DrawGround(area); }

}  // namespace Ostravins::Preview::BossStaging
