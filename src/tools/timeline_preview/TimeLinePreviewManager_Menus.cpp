// The menus on the left, and what plays and stops on the right.

#include <fmt/format.h>

#include "battle/actors/TimeLineData.h"
#include "battle/players/Player.h"
#include "engine/Camera.h"
#include "engine/Gui.h"
#include "engine/Physics.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

using engine::Gui;
using Key = TimeLinePreviewKeyInput::Key;

namespace {

constexpr engine::Vec2 menuAreaSize{300, 500}, playMenuSize{400, 38};
constexpr const char* toTop = "トップへ";

engine::Rect MenuBox() {
    return {TimeLinePreviewManager::menuSpaceSize, Gui::Size().y - menuAreaSize.y - 4, menuAreaSize.x, menuAreaSize.y};
}

}  // namespace

engine::Rect TimeLinePreviewManager::Inside(engine::Rect box) {
    return {
        box.x + menuSpaceSize, box.y + menuSpaceSize, box.width - 2 * menuSpaceSize, box.height - 2 * menuSpaceSize};
}

void TimeLinePreviewManager::DrawGUI() {
    tlpInput.KeyDownCheck();
    drawFSM.UpdateLogic();
    optionMenuFSM.UpdateLogic();
}

bool TimeLinePreviewManager::GUIStateMainMenu(Signal signal) {
    if (signal != Signal::Execute) return true;
    Gui::Box(MenuBox());
    const Gui::Area area(Inside(MenuBox()));
    menuFSM.UpdateLogic();
    return true;
}

bool TimeLinePreviewManager::GUIStateAssetLoad(Signal signal) {
    if (signal == Signal::Execute) Gui::Box(MenuBox(), "アセットロード中");
    return true;
}

bool TimeLinePreviewManager::GUIStatePreview(Signal signal) {
    if (signal == Signal::Enter) {
        startedTimeLine = nullptr;
        beforeClientRoomFrame = RoomFrame{-1};
        timeLineIdLabels.clear();
        for (const auto& timeLine : curTimeLine->TimeLines)
            timeLineIdLabels.push_back(std::to_string(timeLine->TimeLineId));
    }
    if (signal == Signal::Exit) ResetPlayMenu();
    if (signal != Signal::Execute) return true;
    int chosen = -1;
    bool isLeaving = false;
    {
        Gui::Box(MenuBox());
        const Gui::Area area(Inside(MenuBox()));
        {
            const Gui::ScrollList list("timelines", scrollAreaHeight, scrollPosition);
            chosen = Gui::Choice(timeLineIdLabels, buttonHeight);
        }
        Gui::Space(Inside(MenuBox()).height - scrollAreaHeight - buttonHeight - 2 * Gui::Gap);
        isLeaving = Gui::Button(toTop, buttonHeight);
    }
    DrawPlayMenu();
    if (chosen >= 0 && previewPlayer) StartTimeLine(static_cast<std::size_t>(chosen));
    if (isLeaving) TransitionSystemState(SystemState::MainMenu);
    return true;
}

// --- the main menu's pages

bool TimeLinePreviewManager::DrawMainMenu(Signal signal) {
    if (signal == Signal::Enter) scrollPosition = {0, 0};
    if (signal != Signal::Execute) return true;
    using Self = TimeLinePreviewManager;
    struct Entry {
        const char* text;
        bool (Self::*page)(Signal);
    };
    for (const Entry& entry :
         {Entry{"プレイヤー", &Self::DrawPlayerMenu},
          {"エネミー", &Self::DrawEnemyMenu},
          {"召喚モンスター", &Self::DrawSMonsterMenu},
          {"建物", &Self::DrawBuildingMenu}})
        if (Gui::Button(entry.text, buttonHeight)) menuFSM.Transition({this, entry.page});
    return true;
}

int TimeLinePreviewManager::DrawListPage(Signal signal, const Labels& labels) {
    if (signal == Signal::Enter) scrollPosition = {0, 0};
    if (signal != Signal::Execute) return -1;
    int chosen = -1;
    {
        const Gui::ScrollList list("entries", scrollAreaHeight, scrollPosition);
        chosen = Gui::Choice(labels, buttonHeight);
    }
    if (Gui::Button(toTop, buttonHeight)) menuFSM.Transition({this, &TimeLinePreviewManager::DrawMainMenu});
    return chosen;
}

bool TimeLinePreviewManager::DrawPlayerMenu(Signal signal) {
    if (const int chosen = DrawListPage(signal, playerTlNameList); chosen >= 0) {
        choicePlayerTimeLineName = playerTlNameList[static_cast<std::size_t>(chosen)];
        TransitionSystemState(SystemState::PlayerTimeLineLoad);
    }
    return true;
}

bool TimeLinePreviewManager::DrawEnemyMenu(Signal signal) {
    if (const int chosen = DrawListPage(signal, enemyTlLabels); chosen >= 0) {
        choiceEnemyData = enemyTlNameList[static_cast<std::size_t>(chosen)];
        TransitionSystemState(SystemState::EnemyAssetLoad);
    }
    return true;
}

bool TimeLinePreviewManager::DrawSMonsterMenu(Signal signal) {
    if (const int chosen = DrawListPage(signal, summonTlLabels); chosen >= 0) {
        choiceSummonData = summonTlNameList[static_cast<std::size_t>(chosen)];
        TransitionSystemState(SystemState::SummonMonsterAssetLoad);
    }
    return true;
}

bool TimeLinePreviewManager::DrawBuildingMenu(Signal signal) {
    if (const int chosen = DrawListPage(signal, buildingTlLabels); chosen >= 0) {
        choiceBuildingData = buildingTlNameList[static_cast<std::size_t>(chosen)];
        TransitionSystemState(SystemState::BuildingAssetLoad);
    }
    return true;
}

// --- playing

void TimeLinePreviewManager::DrawPlayMenu() {
    constexpr int frameFontSize = 30;
    const engine::Vec2 screen = Gui::Size();
    const engine::Rect box{screen.x - playMenuSize.x - menuSpaceSize, screen.y - playMenuSize.y - menuSpaceSize,
                           playMenuSize.x, playMenuSize.y};
    Gui::Box(box);
    const Gui::Area area(Inside(box));
    const Gui::Row row({6, 1, 1});
    Gui::Label(fmt::format("Frame : {:.2f}", PlayedFrames()), frameFontSize);
    const bool isPlaying = curPlayState == PlayState::Play;
    if (Gui::Button(isPlaying ? "||" : "▶︎", buttonHeight) || tlpInput.GetKeyDown(Key::R))
        isPlaying ? Pause() : Resume();
    if (Gui::Button("▶︎|", buttonHeight) || tlpInput.GetKeyDown(Key::T)) AdvanceFrame();
}

/// Only the dummy player can be moved over the stage.
void TimeLinePreviewManager::DragPlayerEvent() {
    constexpr float farthest = 1000, planeHalf = 5;
    const engine::Camera* camera = engine::Camera::Main();
    if (!engine::Input::MouseDown(0) || !camera || !stagePlane) {
        dragActor = nullptr;
        return;
    }
    Vec3 origin, direction;
    camera->ScreenRay(engine::Input::MousePosition(), origin, direction);
    if (!dragActor) {
        engine::RayHit hit;
        if (!engine::Physics::Raycast(origin, direction, farthest, engine::AllLayers, hit) || !hit.collider) return;
        const engine::SceneObject* top = hit.collider->Object();
        while (top->Parent()) top = top->Parent();
        if (top->Name() == playerObjName) dragActor = playerRoot;
        return;
    }
    const Vec3 normal = stagePlane->Up(), middle = stagePlane->Position(), scale = stagePlane->LocalScale();
    const float steepness = engine::Dot(normal, direction);
    const float distance = steepness == 0 ? -1 : engine::Dot(normal, middle - origin) / steepness;
    if (distance < 0) return;  // the ray never meets the floor
    Vec3 point = origin + direction * distance;
    const Vec3 reach = scale * planeHalf;
    point.x = std::clamp(point.x, middle.x - reach.x, middle.x + reach.x);
    point.z = std::clamp(point.z, middle.z - reach.z, middle.z + reach.z);
    dragActor->MovePosition(point);
    previewActorOriginPos = point;
}
