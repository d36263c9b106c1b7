#pragma once

#include "home/town/HomeScreenCtrl.h"

/// What the controllers of the scenes at the forge have in common. The back key does what a tap does.
template <class UI>
class HomeBlacksmithForgeEffectCtrl : public HomeScreenCtrl<UI> {
public:
    void OnBackKey() override { this->MainUI()->OnNext(); }
    bool IsBackKeyAlwaysFree() override { return true; }

protected:
    static constexpr const char *modelName = "UI/EquipmentModel", *iconName = "UI/Item/ItemSetIcon";
    HomeBlacksmithForgeEffectCtrl(std::string mainUI, std::vector<std::string> titles)
        : HomeScreenCtrl<UI>({.Place = HomeUIManager_GroupType::BlackSmith,
                              .MainUI = std::move(mainUI),
                              .BgState = 4,  // the scene has its own camera
                              .HasReturn = false,
                              .Templates = With(std::move(titles))}) {}
    void HandOver(UI& ui) override { ui.SetTemplates(this->Template(modelName), this->Template(iconName)); }

private:
    static std::vector<std::string> With(std::vector<std::string> templates) {
        templates.insert(templates.end(), {modelName, iconName});
        return templates;
    }
};
