#pragma once

#include "home/town/TownPlace.h"

class HomeBlacksmithBackground;

class HomeUIBlackSmithGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomComposite, ZoomPowerup, ZoomAwake, None };
    HomeUIBlackSmithGroup();
    void OnLoadFinish() override;
    void OnStartBgState(std::uint32_t state) override;
    void OnFinalize() override;

private:
    HomeBlacksmithBackground* Forge() const;
};
