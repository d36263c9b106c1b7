#pragma once

#include "framework/CustomBehaviour.h"

/// The round shadow under an actor.
class ShadowController : public Tavro::CustomBehaviour {
public:
    void SetEnabled(bool enabled) { shadowSprite->SetActive(enabled); }

private:
    PART(engine::SceneObject, shadowSprite);
};
