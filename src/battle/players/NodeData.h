#pragma once

#include "framework/CustomBehaviour.h"

/// The named nodes of a model, to which weapons, effects and bullets hold.
class NodeData : public Tavro::CustomBehaviour {
public:
    /// By the hash of its name, such as "RightHand" or "Extra03"; none for any other value.
    engine::SceneObject* GetNode(std::uint32_t nodeType) const;

    PART(engine::SceneObject, HeadRoot, engine::Optional);
    PART(engine::SceneObject, NeckRoot, engine::Optional);
    PART(engine::SceneObject, RightHandRoot, engine::Optional);
    PART(engine::SceneObject, LeftHandRoot, engine::Optional);
    PARTS(engine::SceneObject, Extras);                       // Extra01 and so on
    PART(engine::SceneObject, ShadowRoot, engine::Optional);  // under what flies
    PART(engine::SceneObject, TransStEffectA, engine::Optional);
    PART(engine::SceneObject, TransStEffectB, engine::Optional);
};
