#pragma once

#include "home/town/HomeScreenCtrl.h"

class OptionBody;

class HomeSystemOption : public HomeBaseUI {
public:
    void CreateOptionBody(const engine::Template& body);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    /// The choices outlast the run.
    void Close();

private:
    PART(engine::SceneObject, contentRoot);
    engine::Ref<OptionBody> optionBody;
};

class HomeSystemOptionCtrl : public HomeScreenCtrl<HomeSystemOption> {
public:
    static constexpr const char* OptionResourceName = "UI/OptionBody";
    HomeSystemOptionCtrl()
        : HomeScreenCtrl({.Place = GroupType::Common,
                          .MainUI = "HomeSystemOption",
                          .Title = "Msg_System_10000201",
                          .Templates = {OptionResourceName}}) {}

private:
    void HandOver(HomeSystemOption& ui) override { ui.CreateOptionBody(*Template(OptionResourceName)); }
};
