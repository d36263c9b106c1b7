#include "battle/enemies/EnemyCoprocessor.h"

namespace {

/// Species that behave like any other.
class Enemy00001 : public EnemyCoprocessor {};
class Enemy190001000 : public EnemyCoprocessor {};

/// For models that move like players: what their clips tell of steps and doors concerns no enemy.
class AvatarEnemyBlank : public EnemyCoprocessor {
public:
    void OnClipEvent(const engine::ClipEvent&) {}
};

/// Marks such a model.
class AvatarEnemyController : public Tavro::CustomBehaviour {};

}  // namespace

REGISTER_COMPONENT(Enemy00001)
REGISTER_COMPONENT(Enemy190001000)
REGISTER_COMPONENT(AvatarEnemyBlank)
REGISTER_COMPONENT(AvatarEnemyController)
