#pragma once

#include "engine/Canvas.h"
#include "home/town/HomeScreenCtrl.h"

/// What the player owns of both currencies, bought and given.
class HomeGameCreditsInfo : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome*) override {}

private:
    PART(engine::Text, titleText);
    PART(engine::Text, descText);
    PART(engine::Text, purchaseGemLabelText);
    PART(engine::Text, purchaseGenValueText);
    PART(engine::Text, freeGemLabelText);
    PART(engine::Text, freeGemValueText);
    PART(engine::Text, purchaseGoldLabelText);
    PART(engine::Text, purchaseGoldValueText);
    PART(engine::Text, freeGoldLabelText);
    PART(engine::Text, freeGoldValueText);
};

class HomeGameCreditsInfoCtrl : public HomeScreenCtrl<HomeGameCreditsInfo> {
public:
    HomeGameCreditsInfoCtrl()
        : HomeScreenCtrl(
              {.Place = GroupType::Common, .MainUI = "HomeGameCreditsInfoWindow", .Title = "Msg_System_10000500"}) {}
};
