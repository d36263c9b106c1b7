#pragma once

#include "framework/CustomBehaviour.h"

/// Stands between the scenes of a jump that goes by way of it, so that the one before is gone when the next one loads.
class SceneConnect : public Tavro::CustomBehaviour {
public:
    void OnStart();
};
