#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// A clan's emblem.
class ClanIcon : public Tavro::CustomBehaviour {
    PART(engine::Image, icon);
    PART(engine::Image, frame);
};

/// What the player's clan is and has.
class ClanStatusUI : public Tavro::CustomBehaviour {
public:
    void Init();
    void SetStatus();

private:
    PART(engine::Image, panel);
    PART(engine::Text, clanName);
    PART(engine::Slider, expGauge);
    PART(engine::Text, nextLevelExp);
    PART(engine::Text, memberText);
    PART(engine::Text, memberCount);
    PART(engine::Text, redGoldText);
    PART(engine::Text, redGoldValue);
    PART(ClanIcon, clanIcon);
};
