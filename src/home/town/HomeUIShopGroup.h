/*
 * Declares a shop place of the town, whose background can idle or zoom in on a clerk.
 */
#pragma once

#include "home/town/TownPlace.h"

class HomeUIShopGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomClerk };
    HomeUIShopGroup();
    void OnLoadFinish() override;
    void OnStartBgState(std::uint32_t state) override;
};
