#pragma once

#include "framework/CustomBehaviour.h"

namespace engine {
class Camera;
}

/// On somebody's model: all that shows of him can be tapped, not only the middle under his name.
class HomeExtraTouchTrigger : public Tavro::CustomBehaviour {
public:
    /// In pixels, as the camera sees him.
    float Width(const engine::Camera& camera) const;
};
