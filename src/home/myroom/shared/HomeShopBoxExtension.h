#pragma once

#include "home/town/HomeScreenCtrl.h"

class BoxExtension;

/// The shop's screen with a button for each storage box.
class HomeShopBoxExtension : public HomeBaseUI {
public:
    enum class Box : int { Weapon, Armor, Accessary, SkillRune, Item };

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    void Reset();
    void SetWindow(const engine::Template& window);
    ::BoxExtension* BoxExtension() const { return boxExtension; }

private:
    PARTS(FlipButton, buttons);
    engine::Ref<::BoxExtension> boxExtension;
};

class HomeShopBoxExtensionCtrl : public HomeScreenCtrl<HomeShopBoxExtension> {
public:
    HomeShopBoxExtensionCtrl();
    void HandOver(HomeShopBoxExtension& ui) override;
    void OnBackKey() override;
    void OnDelete() override;
};
