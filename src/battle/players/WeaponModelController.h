#pragma once

#include "framework/CustomBehaviour.h"

class AttackHitTrigger;

/// On the model of a weapon: what it hits with.
class WeaponModelController : public Tavro::CustomBehaviour {
public:
    AttackHitTrigger* HitCollision() const { return hitCollision; }

private:
    PART(AttackHitTrigger, hitCollision);
};
