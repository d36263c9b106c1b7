#pragma once

#include "home/town/TownPlace.h"

class HomeUIBlackSmithGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomComposite, ZoomPowerup, ZoomAwake, None };
    HomeUIBlackSmithGroup();
};
