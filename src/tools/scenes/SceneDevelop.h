#pragma once

#include "framework/CustomBehaviour.h"

class DebugStage;

/// The system modules run, and nothing else is there: for a scene that is built for work on the game.
class SceneDevelop : public Tavro::CustomBehaviour {
public:
    void OnMade();

private:
    PART(DebugStage, stage);
};
