#pragma once

#include "battle/actors/ActorBase.h"

/// A building of a player.
class BattleBuilding : public ActorBase {
public:
    enum class BuildingAreaEffect : int { None = 0, Regenerate = 1, Damage = 2, DamageAndPull = 3, BuffOnly = 255 };

    PROPERTY(bool, IsWall, false)
    PROPERTY(bool, IsDecoy, false)
    PROPERTY(BuildingAreaEffect, AreaEffectType, BuildingAreaEffect::None)
    /// An actor comes near it, or leaves.
    virtual void StartAreaEffect(BuildingAreaEffect areaEffectType, ActorBase& actor) = 0;
    virtual void EndAreaEffect(BuildingAreaEffect areaEffectType, ActorBase& actor) = 0;
    virtual void DestroyFromBuildingDestroyer() = 0;
};
