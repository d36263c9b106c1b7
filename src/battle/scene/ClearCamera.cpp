#include "battle/scene/ClearCamera.h"

#include "engine/Camera.h"
#include "gameplay_common/DemoCamera.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Game/Camera/ClearCamera.prefab", ClearCamera)

void ClearCamera::Play(std::uint32_t motionType, Ostravins::GenderType gender) {
    myAnimator->SetInt("Gender", static_cast<int>(gender));
    myAnimator->SetInt("Motion", static_cast<int>(motionType));
    myCamera->SetEnabled(true);
    myCamera->Object()->SetName("MainCamera");  // what it sees is what shows
    demoCamera->SetCamera(myCamera, true);
}
