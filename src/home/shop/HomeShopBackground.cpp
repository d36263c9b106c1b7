#include "home/shop/HomeShopBackground.h"

#include "engine/Assets.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeCamera.h"

REGISTER_COMPONENT(HomeShopBackground)

void HomeShopBackground::CreateNpc(const engine::Template& clerkPrefab) {
    if (!clerk->ActorObject()) clerk->InstantiateActor(clerkPrefab);
}

void HomeShopBackground::ZoomClerk() {
    if (homeCamera) homeCamera->ZoomHomeCamera(0, nullptr, nullptr);
}
