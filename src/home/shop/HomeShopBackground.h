#pragma once

#include "home/hall/HomeBaseBackground.h"

namespace engine {
class Template;
}

/// The shop, with its clerk.
class HomeShopBackground : public HomeBaseBackground {
public:
    void CreateNpc(const engine::Template& clerkPrefab);
    void ZoomClerk();

private:
    PART(HomeActorPoint, clerk);
};
