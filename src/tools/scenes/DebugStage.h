#pragma once

#include "framework/CustomBehaviour.h"

class DebugCamera;
namespace engine {
class PictureArea;
}

/// An empty ground and a free camera that looks at its middle.
class DebugStage : public Tavro::CustomBehaviour {
public:
    void OnStart();
    void OnGround(engine::PictureArea& area);

private:
    PART(DebugCamera, MainCamera);
};
