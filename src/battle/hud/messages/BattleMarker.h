#pragma once

#include <vector>

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class PictureArea;
}

/// A mark that stands in the battle, under a target or under a building that the player is about to place.
class BattleMarker : public Tavro::CustomBehaviour {
public:
    enum class Type : int { PlayerToMonster, MonsterToPlayer, AbleToBuild, UnableToBuild };

    void Init() { Object()->SetActive(false); }
    void SetSprite(Type type);
    /// Marks of buildings lie on the ground.
    void UpdatePosition(float x, float y, float z) { Object()->SetPosition({x, isForceGround ? 0.01f : y, z}); }

    void OnGround(engine::PictureArea& area);

private:
    PART(engine::SpriteRenderer, spriteRenderer, ".");
    FIELD(std::vector<engine::SpritePtr>, sprites);
    bool isForceGround = false;
};
