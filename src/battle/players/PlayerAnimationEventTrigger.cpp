#include "battle/players/PlayerAnimationEventTrigger.h"

#include "engine/Unbuilt.h"

void PlayerAnimationEventTrigger::OnClipEvent(const engine::ClipEvent&) { engine::Unbuilt(); }
