#include "battle/world/MapEvent.h"

#include "battle/world/GatewayLinePoint.h"
#include "engine/Unbuilt.h"

REGISTER_COMPONENT(MapEvent)
REGISTER_COMPONENT(BasePoint)
REGISTER_COMPONENT(AreaChangePoint)

void BasePoint::Enable() { engine::Unbuilt(); }
void BasePoint::Disalbe() { engine::Unbuilt(); }
void BasePoint::PlayBaseEffect() { engine::Unbuilt(); }
void BasePoint::StopBaseEffect() { engine::Unbuilt(); }
void AreaChangePoint::Enable() { engine::Unbuilt(); }
void AreaChangePoint::Disalbe() { engine::Unbuilt(); }
