#include "battle/players/ShadowController.h"

REGISTER_TEMPLATE("Proto/Shadow/PlayerShadow", ShadowController)

namespace {
constexpr float AboveGround = 0.01f;
}

void ShadowController::SetUp(std::uint16_t sizeCm, std::int16_t zOffset) {
    const float size = static_cast<float>(sizeCm) / 100;
    shadowSprite->SetLocalScale({size, size, shadowSprite->LocalScale().z});
    shadowSprite->SetLocalPosition({0, AboveGround, static_cast<float>(zOffset) / 100});
}

void ShadowController::SetRoot(engine::SceneObject* node) {
    rootNode = node;
    LateUpdateLogic();
}

void ShadowController::LateUpdateLogic() {
    if (!rootNode) return;
    const engine::Vec3 root = rootNode->Position();
    shadowSprite->SetPosition({root.x, AboveGround, root.z});
    shadowSprite->SetRotation(engine::FromEuler({90, 0, 0}));
}
