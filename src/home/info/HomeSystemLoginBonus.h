#pragma once

#include <memory>

#include "home/town/HomeScreenCtrl.h"

class HomeLoginBonus;

/// The login bonus as it stands, to be looked at from the system menu.
class HomeSystemLoginBonus : public HomeBaseUI {
public:
    struct Templates {
        std::shared_ptr<engine::Template> window, week, icon, shine, glitter;
    };

    void SetTemplates(Templates value) { templates = std::move(value); }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

private:
    PART(engine::SceneObject, root);
    PART(engine::Text, noneText);
    Templates templates;
    engine::Ref<HomeLoginBonus> loginBonus;
};

class HomeSystemLoginBonusCtrl : public HomeScreenCtrl<HomeSystemLoginBonus> {
public:
    HomeSystemLoginBonusCtrl();
    void HandOver(HomeSystemLoginBonus& ui) override;
};
