#include "home/myroom/HomeMyRoomBackground.h"

#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeCamera.h"

REGISTER_COMPONENT(HomeMyRoomBackground)

void HomeMyRoomBackground::Init(SceneHome* home) {
    InitPlayerAvatar(playerSpot);
    HomeBaseBackground::Init(home);
}

void HomeMyRoomBackground::Zoom(int place) {
    if (homeCamera) homeCamera->ZoomHomeCamera(place, nullptr, nullptr);
}
