#pragma once

#include "engine/Component.h"
#include "engine/Fields.h"

namespace Tavro {

/// Base of nearly every component that the game defines: screens, widgets, actors, effects, scene roots.
class CustomBehaviour : public engine::Component {
public:
    /// Its slot in the SceneObjectPool that made it; 0 until a pool sets it.
    int PoolIndex() const { return poolIndex; }
    void SetPoolIndex(int value) { poolIndex = value; }

private:
    int poolIndex = 0;
};

}  // namespace Tavro
