#pragma once

#include "framework/CustomBehaviour.h"

namespace FX {

/// Marks a camera that also shows effects, while it is enabled.
class FXCamera : public Tavro::CustomBehaviour {};

}  // namespace FX
