#pragma once

#include "home/town/TownPlace.h"

class ClanFooterUI;

/// The hall of the player's clan, with a footer of its own.
class HomeUIClanGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomSister, ZoomShopClerk, ZoomDesk, None };
    HomeUIClanGroup();
    void OnStart() override;
    void OnFinalize() override;

protected:
    std::string TickerText() override { return "クランの説明"; }
};
