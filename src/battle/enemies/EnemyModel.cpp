#include "battle/enemies/species/Enemy104003000.h"
#include "battle/enemies/species/Enemy211002000.h"
#include "battle/players/ModelTextureChanger.h"
#include "battle/players/NodeData.h"
#include "battle/world/HitCollisionController.h"
#include "engine/Animation.h"
#include "engine/Media.h"

namespace {

/// What every enemy's model has. Those of some species bring their behaviour with them.
class EnemyModel : public Tavro::CustomBehaviour {
    PART(engine::Animator, animator, ".");
    PART(engine::Renderer, body, ".");
    PART(HitCollisionController, hits, ".");
    PART(NodeData, nodes, ".");
};
/// Of one that changes its colour.
class ColoredEnemyModel : public Tavro::CustomBehaviour {
    PART(EnemyModel, model, ".");
    PART(ModelTextureChanger, colors, ".");
};
class Enemy104003000Model : public Tavro::CustomBehaviour {
    PART(EnemyModel, model, ".");
    PART(Enemy104003000, behaviour, ".");
};
class Enemy211002000Model : public Tavro::CustomBehaviour {
    PART(ColoredEnemyModel, model, ".");
    PART(Enemy211002000, behaviour, ".");
};

}  // namespace

REGISTER_TEMPLATE("EnemyModel", EnemyModel)
REGISTER_TEMPLATE("ColoredEnemyModel", ColoredEnemyModel)
REGISTER_TEMPLATE("Enemy104003000Model", Enemy104003000Model)
REGISTER_TEMPLATE("Enemy211002000Model", Enemy211002000Model)
