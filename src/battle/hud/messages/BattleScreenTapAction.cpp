#include "battle/hud/messages/BattleScreenTapAction.h"

REGISTER_COMPONENT(BattleScreenTapAction)
