/*
 * Runs the stage on which timelines are previewed. OnStart sets the camera and the floor, then
 * leaves the rest to StartUp, a routine that spreads the loading over several frames. Until that
 * sets isSetUp, the frame callbacks do nothing and OnGui shows a loading text; afterwards they
 * hand each phase of the frame on to TimeLinePreviewManager. OnPicture adds a list of the events
 * of the timeline that was started.
 */
#include "tools/timeline_preview/TimeLineToolScene.h"

#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "battle/actors/TimeLineData.h"
#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/Media.h"
#include "engine/PictureArea.h"
#include "tools/PreparePreview.h"
#include "tools/timeline_preview/TimeLinePreviewCamera.h"
#include "tools/timeline_preview/TimeLinePreviewColliderModel.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"
#include "tools/timeline_preview/TimeLinePreviewScaleBox.h"

REGISTER_SCENE("TimeLineTool", TimeLineToolScene)

TimeLineToolScene::TimeLineToolScene() = default;
// Defined here, where TimeLinePreviewManager is a complete type; the header only declares it, and
// previewMng has to be able to delete it.
TimeLineToolScene::~TimeLineToolScene() = default;

void TimeLineToolScene::OnMade() { AppDelegator::Create(false); }

void TimeLineToolScene::OnStart() {
    constexpr float lookDown = 13, planeScale = 4;
    previewCamera->Object()->SetLocalEuler({lookDown, 0, 0});
    stagePlane->shape = PreviewSolid::Shape::Plane;
    stagePlane->color = engine::Grey;
    stagePlane->Object()->SetLocalScale(engine::Vec3(planeScale));
    StartRoutine(StartUp());
}

engine::Routine TimeLineToolScene::StartUp() {
    co_await PreparePreview();
    engine::AmbientLight::Get().ground = engine::White;
    previewMng = engine::MakeOwn<TimeLinePreviewManager>();
    previewMng->PreInit();
    while (!previewMng->IsDoneLoad()) co_await engine::NextFrame();
    // Waits for IsDoneLoad. PostInit in turn comes after the camera, floor and box have been
    // handed over.
    previewMng->Init();
    previewCamera->Setup();
    previewMng->SetPreviewCamera(previewCamera);
    previewMng->SetStagePlane(stagePlane->Object());
    previewMng->SetScaleBox(scaleBox->Object());
    previewMng->PostInit();
    // Last, since from here on the callbacks use the manager without a null check.
    isSetUp = true;
}

void TimeLineToolScene::OnFrame() {
    if (!isSetUp) return;
    previewMng->PreUpdateLogic();
    previewMng->UpdateLogic();
}
void TimeLineToolScene::OnStep() {
    if (isSetUp) previewMng->FixedUpdateLogic();
}
void TimeLineToolScene::OnLateFrame() {
    if (isSetUp) previewMng->LateUpdateLogic();
}
void TimeLineToolScene::OnGui() {
    if (isSetUp) return previewMng->DrawGUI();
    const engine::Gui::Area area({8, 8, 300, 100});
    engine::Gui::Label("アセットロード中");
}

/// Nobody draws what happens in an action, so it stands there in words: dark what has been, pale what is to come.
void TimeLineToolScene::OnPicture(engine::PictureArea& area) {
    constexpr engine::Color past{0.1f, 0.15f, 0.3f, 1}, future{0.65f, 0.65f, 0.65f, 1};
    const auto played = isSetUp ? previewMng->StartedTimeLine() : nullptr;
    if (!played) return;
    const float unit = engine::Screen::UnitScale(), lineHeight = 20 * unit;
    // y grows upwards, so writing starts near the top and each line takes 1.2 line heights off it:
    // 24 units for a height of 20.
    engine::Vec2 at{12 * unit, area.place.height - 12 * unit};
    const auto write = [&](const std::string& line, engine::Color color) {
        area.Write(line, at, {0, 1}, lineHeight, color);
        at.y -= lineHeight * 1.2f;
    };
    write("TimeLine " + std::to_string(played->TimeLineId), past);
    // At frame 30 an event raised at 30 is already past, one at 31 still to come.
    const float now = previewMng->PlayedFrames();
    for (const TimeLineData& event : played->TimeLineDatas)
        write(fmt::format("{:4}  {}", event.RaiseFrame, NameOf(event.EventType)),
              static_cast<float>(event.RaiseFrame) <= now ? past : future);
}
