#pragma once

#include "home/town/TownPlace.h"

/// Where the menus stand: a picture behind them, no place in the town.
class HomeUICommonGroup : public UIGroupBase {
public:
    std::uint32_t GetBgmId() override { return TownPlace::BgmReqNum; }
    void OnLoadStart() override;
    void OnFinalize() override;
};
