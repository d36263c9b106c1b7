#include "tools/scenes/CameraMoveTest.h"

#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "battle/scene/BattlePicture.h"
#include "battle/scene/FollowCamera.h"
#include "engine/Clock.h"
#include "engine/Gui.h"

REGISTER_SCENE("CameraTest", CameraMoveTest)

using engine::Gui;
using engine::Vec3;

namespace {
constexpr float moveDuration = 0.2f;

/// The next one, after the last the first again.
std::int32_t Next(std::int32_t index, std::size_t count) {
    return count ? static_cast<std::int32_t>((static_cast<std::size_t>(index + 1)) % count) : index;
}
}  // namespace

void CameraMoveTest::OnMade() { AppDelegator::Create(false); }

void CameraMoveTest::OnStart() {
    followCamera->Init();
    followCamera->Setup();
    if (!testObjects.empty()) followCamera->SetFollowTarget(testObjects.front());
}

void CameraMoveTest::OnFrame() { followCamera->UpdateLogic(engine::Clock::Get().DeltaSeconds()); }

void CameraMoveTest::OnGui() {
    const Gui::Area area({0, 0, 300, 300});
    DrawButtons();
    if (subTargetIndex < 0 || testObjects.empty()) return;
    const Vec3 from = testObjects[static_cast<std::size_t>(targetIndex)]->Position();
    const Vec3 to = lockObjects[static_cast<std::size_t>(subTargetIndex)]->Position();
    const Vec3 half = (to - from) / 2.0f;
    Gui::Label(fmt::format("({:.1f}, {:.1f}, {:.1f})", half.x, half.y, half.z));
    followCamera->UpdateSubTargetPos(to, {0, 0, 0});
}

void CameraMoveTest::DrawButtons() {
    if (Gui::Button("Shake (building)")) followCamera->Shake(shakeDuration, shakeVec);
    if (Gui::Button("ChangeTarget") && !testObjects.empty()) {
        targetIndex = Next(targetIndex, testObjects.size());
        followCamera->MoveToTarget(testObjects[static_cast<std::size_t>(targetIndex)], changeTargetDuration, nullptr);
    }
    if (Gui::Button("MoveToPosition") && !testObjects.empty())
        followCamera->MoveToTargetPosition(testObjects.front()->Position(), moveDuration, nullptr);
    if (Gui::Button("BackToTarget")) followCamera->BackToTarget(moveDuration);
    if (Gui::Button("Rotate")) followCamera->Rotate(dirFromTarget, changeDirDuration);
    if (Gui::Button("Rotate To Default")) followCamera->RotateToDefault(changeDirDuration);
    if (Gui::Button("Zoom")) followCamera->SetZoom(zoomFov, zoomDuration);
    if (Gui::Button("Zoom To Default")) followCamera->SetDefaultZoom(zoomDuration);
    if (Gui::Button("Change SubTarget")) subTargetIndex = Next(subTargetIndex, lockObjects.size());
    for (const bool isImmediate : {false, true})
        if (Gui::Button(isImmediate ? "Remove SubTarget Immediate" : "Remove SubTarget")) {
            subTargetIndex = -1;
            followCamera->RemoveSubTarget(isImmediate);
        }
}

void CameraMoveTest::OnGround(engine::PictureArea& area) { BattlePicture::DrawGround(area); }

void CameraMoveTest::OnPicture(engine::PictureArea& area) {
    for (std::size_t i = 0; i < testObjects.size(); ++i)
        BattlePicture::DrawPlace(area, testObjects[i]->Position(), 1, "Target " + std::to_string(i));
    for (std::size_t i = 0; i < lockObjects.size(); ++i)
        BattlePicture::DrawPlace(area, lockObjects[i]->Position(), 0.6f, "Sub " + std::to_string(i));
}
