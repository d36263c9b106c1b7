/*
 * Registers two templates under fixed names, each a bundle of the parts that its kind of model
 * needs.
 */
#include "battle/world/BattleBuilding.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/SpawnPoint.h"
#include "engine/Animation.h"
#include "engine/Media.h"

namespace {

class SummonMonsterModel : public Tavro::CustomBehaviour {
    PART(engine::Animator, animator, ".");
    PART(engine::Renderer, body, ".");
    PART(HitCollisionController, hits, ".");
};
// Unlike the summoned monster it has doors and a barrel, and a building controller takes the place
// of the plain animator.
class BuildingModel : public Tavro::CustomBehaviour {
    PART(BattleBuildingAnimationController, motions, ".");
    PART(engine::Renderer, body, ".");
    PART(HitCollisionController, hits, ".");
    PART(SpawnPositionController, doors, ".");
    PART(engine::SceneObject, barrel);
};

}  // namespace

REGISTER_TEMPLATE("SummonMonsterModel", SummonMonsterModel)
REGISTER_TEMPLATE("BuildingModel", BuildingModel)
