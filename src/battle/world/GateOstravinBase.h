#pragma once

#include "framework/CustomBehaviour.h"

/// The middle of what a gate's guard watches over.
class GateOstravinBase : public Tavro::CustomBehaviour {
public:
    float Radius() const { return radius; }

private:
    FIELD(float, radius, 10);
};
