#pragma once

#include "home/town/HomeScreenCtrl.h"
#include "ui/LimitedScrollList.h"

/// Base of screens that are a list: its rows slide in and out one after the other, with what stands at the sides.
template <class UI>
class ListScreenCtrl : public HomeScreenCtrl<UI> {
public:
    void OnEnterAnimateStart() override {
        this->isFinishAnimation = !this->mainUI;
        if (!this->mainUI) return;
        this->UIManager->SetMainUIInastanceToFrontLayer(this->mainUI);
        this->mainUI->Object()->SetActive(true);
        moving = 2, ++turn;
        this->mainUI->InObjects(ThenOneLess());
        this->MainUI()->ScrollList()->InList(ThenOneLess());
    }
    void OnExitAnimateStart() override {
        this->isFinishAnimation = !this->mainUI;
        if (!this->mainUI) return;
        moving = 2, ++turn;
        this->mainUI->OutObjects(ThenOneLess());
        this->MainUI()->ScrollList()->OutList(ThenOneLess());
    }

protected:
    using HomeScreenCtrl<UI>::HomeScreenCtrl;

private:
    engine::Action ThenOneLess() {
        // Who is called away while it still slides in must not have to wait for what has ended already.
        return engine::Bind(this, [this, mine = turn] {
            if (mine == turn) this->isFinishAnimation = --moving == 0;
        });
    }
    int moving = 0, turn = 0;
};
