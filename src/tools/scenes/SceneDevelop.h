#pragma once

#include "engine/Fields.h"
#include "framework/CustomBehaviour.h"

class DebugCamera;
namespace engine {
class PictureArea;
}

/// An empty stage with the system modules running, for a scene that is built for work on the game.
class SceneDevelop : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnPicture(engine::PictureArea& area);

private:
    PART(DebugCamera, MainCamera);
};
