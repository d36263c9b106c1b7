#include "battle/world/MapManager.h"

REGISTER_COMPONENT(MapArea)
