#include "tools/scenes/SceneDevelop.h"

#include "app/AppDelegator.h"
#include "battle/scene/BattlePicture.h"
#include "tools/scenes/DebugCamera.h"

REGISTER_SCENE("Develop", SceneDevelop)

void SceneDevelop::OnMade() {
    DebugCamera::UseMouse();
    AppDelegator::Create(false);
}

void SceneDevelop::OnStart() { MainCamera->Object()->LookAt({0, 0, 0}); }

void SceneDevelop::OnPicture(engine::PictureArea& area) { BattlePicture::DrawGround(area); }
