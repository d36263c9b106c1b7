#pragma once

#include "home/town/ListScreenCtrl.h"

/// Base of the lists of what the player can receive. The hall rests behind them, and a window shows one thing in full.
template <class UI>
class RewardListCtrl : public ListScreenCtrl<UI> {
public:
    void OnEnterAnimateStart() override {
        ListScreenCtrl<UI>::OnEnterAnimateStart();
        this->Home()->SetHeaderGradation(true);
    }
    void OnExitAnimateFinish() override {
        ListScreenCtrl<UI>::OnExitAnimateFinish();
        this->Home()->SetHeaderGradation(false);
    }

protected:
    using ListScreenCtrl<UI>::ListScreenCtrl;
};
