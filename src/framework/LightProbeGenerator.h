#pragma once

#include "engine/Math.h"
#include "framework/CustomBehaviour.h"

/// Marks where a scene has light probes. Nothing at run time reads it.
class LightProbeGenerator : public Tavro::CustomBehaviour {
public:
    enum class LightProbePlacementType : int { Grid, Random };
    struct LightProbeArea {
        struct {
            engine::Vec3 Center{0, 0, 0}, Size{0, 0, 0};
        } ProbeVolume;
        engine::Vec3 Subdivisions{5, 5, 5};
        int RandomCount = 0;
    };
};
