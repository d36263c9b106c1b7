#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/clan/ClanScreen.h"

class ClanRequestMark;
class ClanStatusUI;

/// Where a member comes in.
class HomeClanRoom : public ClanScreen {
public:
    void Init(SceneHome* homeScene) override;

private:
    PART(ClanStatusUI, statusUI);
};

class HomeClanRoomCtrl : public ClanScreenCtrl<HomeScreenCtrl<HomeClanRoom>> {
public:
    HomeClanRoomCtrl();
    void OnBackKey() override;
};

/// What the clan tells of itself; from here it is led, or left.
class HomeClanInfo : public ClanScreen {
public:
    void Init(SceneHome* homeScene) override;

private:
    void ShowClan();
    void OnLeave();

    PART(ClanStatusUI, clanStatus);
    PART(engine::Image, greetingPanel);
    PART(engine::Text, greeting, "greetingPanel/");
    PART(engine::Text, guildLeaderText, "greetingPanel/");
    PART(engine::Text, playerName, "greetingPanel/");
    PART(engine::Text, recruitText, "greetingPanel/");
    PART(FlipButton, recruitBtn, "greetingPanel/");
    PART(FlipButton, mngBtn);
    PART(ClanRequestMark, requests, "mngBtn/");
    PART(FlipButton, leaveBtn);
    ServerCall leave;
};

class HomeClanInfoCtrl : public ClanScreenCtrl<HomeScreenCtrl<HomeClanInfo>> {
public:
    HomeClanInfoCtrl();
};
