/*
 * Turns the camera to the origin once at the start and draws the shared ground.
 */
#include "tools/scenes/DebugStage.h"

#include "battle/scene/BattlePicture.h"
#include "tools/scenes/DebugCamera.h"

REGISTER_COMPONENT(DebugStage)

void DebugStage::OnStart() { MainCamera->Object()->LookAt({0, 0, 0}); }
void DebugStage::OnGround(engine::PictureArea& area) { BattlePicture::DrawGround(area); }
