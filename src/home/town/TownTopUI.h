#pragma once

#include "home/town/HomeScreenCtrl.h"
#include "masterdata/BattleRows.h"

/// The menu with which a place of the town opens.
class TownTopUI : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    /// The session goes on while the player only looks.
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

protected:
    engine::Ref<SceneHome> home;

private:
    Ostravins::Master::SystemDefinesMaster sysDef;
};

/// Going back from it leads to the guild hall.
template <class UI>
class TownTopCtrl : public HomeScreenCtrl<UI> {
public:
    void OnBackKey() override { this->Home()->ToHomeMain(true); }

protected:
    using HomeScreenCtrl<UI>::HomeScreenCtrl;
};
