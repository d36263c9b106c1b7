/*
 * Declares the top screen of the player's room and its controller, which passes the lock state of
 * mixing to the screen for Init to apply.
 */
#pragma once

#include "home/town/TownTopUI.h"

class FlipButton;

/// The player's room: storage, mixing, equipment and the battle palette.
class HomeMyRoomTop : public TownTopUI {
public:
    void Init(SceneHome* homeScene) override;
    // Starts as false: without a HandOver, Init would show mixing as open.
    PROPERTY(bool, IsLockCompound, false)
    void SetLockActive(bool isLock);

private:
    PART(FlipButton, storageButton);
    PART(FlipButton, compoundButon);
    PART(engine::SceneObject, compoundLockObj, "compoundButon/");
    PART(FlipButton, equipButton);
    PART(FlipButton, palletButton);
};

class HomeMyRoomTopCtrl : public TownTopCtrl<HomeMyRoomTop> {
public:
    HomeMyRoomTopCtrl()
        : TownTopCtrl({.Place = GroupType::MyRoom,
                       .MainUI = "HomeMyRoomTop",
                       .Title = "Msg_MyRoom_10010600",
                       .HasReturn = false}) {}
    void HandOver(HomeMyRoomTop& ui) override;
};
