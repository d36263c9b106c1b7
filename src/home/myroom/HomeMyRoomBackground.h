#pragma once

#include "home/hall/HomeBaseBackground.h"

/// The player's room, where he stands himself.
class HomeMyRoomBackground : public HomeBaseBackground {
public:
    void Init(SceneHome* home) override;
    void ZoomTop() { Zoom(0); }
    void ZoomPlayer() { Zoom(1); }
    void ZoomMixing() { Zoom(2); }

private:
    void Zoom(int place);
    PART(HomeActorPoint, playerSpot);
};
