#include "battle/hud/messages/BattleScreenTapAction.h"

#include "engine/Shown.h"

REGISTER_COMPONENT(BattleScreenTapAction)

engine::Vec2 BattleScreenTapAction::Place() const { return engine::PlaceOfPointer(finger); }
