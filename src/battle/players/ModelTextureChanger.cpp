#include "battle/players/ModelTextureChanger.h"

REGISTER_COMPONENT(ModelTextureChanger)
