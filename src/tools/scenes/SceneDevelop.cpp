/*
 * Creates the app for a scene whose only part is a stage.
 */
#include "tools/scenes/SceneDevelop.h"

#include "app/AppDelegator.h"
#include "tools/scenes/DebugStage.h"

REGISTER_SCENE("Develop", SceneDevelop)

void SceneDevelop::OnMade() { AppDelegator::Create(false); }
