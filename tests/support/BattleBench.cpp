#include "tests/support/BattleBench.h"

REGISTER_COMPONENT(TestActor)
