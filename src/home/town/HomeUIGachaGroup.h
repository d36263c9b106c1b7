#pragma once

#include "engine/Animation.h"
#include "home/town/TownPlace.h"

class HomeUIGachaGroup : public TownPlace {
public:
    HomeUIGachaGroup();
    engine::Animator* GetWaterfallAnimator() const { return waterfallAnimator; }
    engine::Animator* GetCloudAnimator() const { return cloudAnimator; }
    void OnLoadFinish() override;
    void OnStartBgState(std::uint32_t) override {}

private:
    engine::Ref<engine::Animator> waterfallAnimator, cloudAnimator;
};
