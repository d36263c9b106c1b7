#pragma once

#include "framework/CustomBehaviour.h"

/// A player's own face, beside what else is told of him.
class AvatarPortrait : public Tavro::CustomBehaviour {
public:
    /// Of whom the model is built, now or later.
    void SetOwner(engine::SceneObject* actor) { owner = actor; }
    void OnPicture(engine::PictureArea& area);

private:
    engine::Ref<engine::SceneObject> owner;
};
