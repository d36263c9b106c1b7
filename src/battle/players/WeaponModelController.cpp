#include "battle/players/WeaponModelController.h"

REGISTER_TEMPLATE(WeaponModelController::TemplateName, WeaponModelController)
