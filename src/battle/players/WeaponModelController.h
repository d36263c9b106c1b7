#pragma once

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

class AttackHitTrigger;

/// On the model of a weapon: what it hits with.
class WeaponModelController : public Tavro::CustomBehaviour {
public:
    static constexpr const char* TemplateName = "Avatar/Weapon";
    AttackHitTrigger* HitCollision() const { return hitCollision; }

private:
    PART(engine::Renderer, model, ".");
    PART(AttackHitTrigger, hitCollision);
};
