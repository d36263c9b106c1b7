#pragma once

#include "engine/Translated.h"
#include "home/clan/ClanFooterUI.h"
#include "home/town/TownPlace.h"

/// The hall of the player's clan, with a footer of its own.
class HomeUIClanGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomSister, ZoomShopClerk, ZoomDesk, None };
    HomeUIClanGroup();
    void OnLoadFinish() override;
    void OnStart() override;
    void OnStartBgState(std::uint32_t state) override;
    void OnFinalize() override;

protected:
    std::string TickerText() override { return engine::Translated("クランの説明"); }

private:
    engine::Ref<ClanFooterUI> footer;
};
