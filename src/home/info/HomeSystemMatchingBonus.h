#pragma once

#include "home/town/HomeScreenCtrl.h"
#include "social/MatchingBonus.h"

/// What playing with others has brought so far.
class HomeSystemMatchingBonus : public HomeBaseUI {
public:
    struct Templates { std::shared_ptr<engine::Template> bonus, detail, icon; };

    void SetTemplates(Templates value) { templates = std::move(value); }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

private:
    PART(engine::SceneObject, root);
    PART(engine::SceneObject, detailMask);
    PART(engine::SceneObject, detailRoot);
    Templates templates;
    engine::Ref<ResultMatchingBonus> matching;
    engine::Ref<MatchingDetailWindow> detailWindow;
};

class HomeSystemMatchingBonusCtrl : public HomeScreenCtrl<HomeSystemMatchingBonus> {
public:
    HomeSystemMatchingBonusCtrl();
    void OnInfo() override;

private:
    void HandOver(HomeSystemMatchingBonus& ui) override;
};
