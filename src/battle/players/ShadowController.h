#pragma once

#include "framework/CustomBehaviour.h"

/// The round shadow under an actor.
class ShadowController : public Tavro::CustomBehaviour {
public:
    /// In centimetres.
    void SetUp(std::uint16_t sizeCm, std::int16_t zOffset);
    void SetEnabled(bool enabled) { shadowSprite->SetActive(enabled); }
    /// Under a node that may leave the ground; from then on whoever steps the actor moves its shadow.
    void SetRoot(engine::SceneObject* rootNode);
    void LateUpdateLogic();

private:
    PART(engine::SceneObject, shadowSprite);
    engine::Ref<engine::SceneObject> rootNode;
};
