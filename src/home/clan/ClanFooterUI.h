#pragma once

#include "framework/CustomBehaviour.h"

class ClanRequestMark;
class FlipButton;
class SceneHome;

/// The way between the clan's screens, in place of the town's.
class ClanFooterUI : public Tavro::CustomBehaviour {
public:
    void Init(SceneHome* home);

private:
    PART(FlipButton, toGuild);
    PART(FlipButton, toClanRoom);
    PART(FlipButton, toClanInfo);
    PART(ClanRequestMark, requests, "toClanInfo/");
    PART(FlipButton, toClanSkill);
    PART(FlipButton, toClanShop);
    PART(FlipButton, toClanSearch);
};
