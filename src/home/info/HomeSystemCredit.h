#pragma once

#include "home/town/HomeScreenCtrl.h"
#include "ui/InputMask.h"

/// A page about who made the game, or about the rights of others.
class HomeSystemCredit : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    PROPERTY(bool, IsCredit, false)

private:
    PART(engine::SceneObject, webViewRect);
    InputMask::Lock opening;
};

class HomeSystemCreditCtrl : public HomeScreenCtrl<HomeSystemCredit> {
public:
    HomeSystemCreditCtrl()
        : HomeScreenCtrl({.Place = GroupType::Common, .MainUI = "HomeSystemCredit", .Title = "Msg_System_10000607"}) {}
    PROPERTY(bool, IsCredit, false)
    void OnInitializeObject() override;

private:
    void HandOver(HomeSystemCredit& ui) override { ui.SetIsCredit(IsCredit()); }
};
