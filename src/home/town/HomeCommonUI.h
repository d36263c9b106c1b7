#pragma once

#include "framework/CustomBehaviour.h"

class HomeUIFooter;
class HomeUIHeader;
class HomeUITicker;
class SceneHome;

/// Holds the town's header, footer and ticker for the overlay.
class HomeCommonUI : public Tavro::CustomBehaviour {
public:
    HomeUIHeader* Header() const { return header; }
    HomeUIFooter* Footer() const { return footer; }
    HomeUITicker* Ticker() const { return ticker; }
    void Init();
    void UpdateLogic();

private:
    PART(HomeUIHeader, header);
    PART(HomeUIFooter, footer);
    PART(HomeUITicker, ticker);
};

/// Fills the header when the home scene starts, and leads its buttons to the scene.
class HomeUI : public Tavro::CustomBehaviour {
public:
    void Init(SceneHome* home);
    void SetHeaderActive(bool isActive);
    void SetFooterActive(bool isActive);
    void UpdateGold(std::uint32_t amount);
    void UpdateDiamond(std::uint32_t amount);
    void UpdateSkillOrb(std::uint32_t amount);
};
