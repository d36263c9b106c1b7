#pragma once

#include "home/hall/HomeBaseBackground.h"

/// What may stand behind the friends' screens.
class HomeFriendBg : public HomeBaseBackground {
public:
    void Init(SceneHome* home) override;
};
