#pragma once

#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

/// Inflicts the master data's poison on an actor that nobody sees.
class StAilmentTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnFrame();
    void OnGui();

private:
    engine::Routine StartUp();
    static RoomFrame Now();
    void Poison();

    Ostravins::ActorParameter actorParameter;
    StAilmentController stAilmentController;
};
