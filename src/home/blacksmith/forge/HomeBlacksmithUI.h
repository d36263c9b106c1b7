#pragma once

#include "home/town/TownTopUI.h"

class FlipButton;

/// The smithy: pieces are made one, strengthened or awakened here.
class HomeBlacksmithUI : public TownTopUI {
public:
    void Init(SceneHome* homeScene) override;
    PROPERTY(bool, IsLockPowerup, false)

private:
    PART(FlipButton, compositeBtn);
    PART(FlipButton, powerupBtn);
    PART(engine::SceneObject, powerupLockObj, "powerupBtn/");
    PART(FlipButton, awakeBtn);
};

class HomeBlackSmithTopCtrl : public TownTopCtrl<HomeBlacksmithUI> {
public:
    HomeBlackSmithTopCtrl()
        : TownTopCtrl({.Place = GroupType::BlackSmith,
                       .MainUI = "HomeBlacksmith",
                       .Title = "Msg_Blacksmith_10001700",
                       .HasReturn = false}) {}
    void HandOver(HomeBlacksmithUI& ui) override;
    void OnInfo() override;
};
