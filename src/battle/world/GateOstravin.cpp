#include "battle/world/GateOstravin.h"

#include "battle/world/GateOstravinBase.h"
#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("Assets/AssetBundle/Character/GateOstravinRootPrefab.prefab", GateOstravin)
REGISTER_COMPONENT(GateOstravinBase)

GateOstravin::GateOstravin() = default;
GateOstravin::~GateOstravin() = default;

void GateOstravin::Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) {
    engine::Unbuilt();
    ActorBase::Init(actorType, hub);
}

void GateOstravin::UpdateLogic(RoomFrame battleFrame) {
    engine::Unbuilt();
    ActorBase::UpdateLogic(battleFrame);
}

void GateOstravin::SetUp(BattleSceneManager&) { engine::Unbuilt(); }
void GateOstravin::SetupInitPos(Vec3, std::uint8_t) { engine::Unbuilt(); }
