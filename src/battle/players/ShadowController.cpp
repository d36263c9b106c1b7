#include "battle/players/ShadowController.h"

REGISTER_COMPONENT(ShadowController)
