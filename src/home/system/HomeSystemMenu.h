#pragma once

#include <array>
#include <string>
#include <vector>

#include "home/town/ListScreenCtrl.h"
#include "social/profile/OwnProfile.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class FlipButton;
class HomeSystemMenuCtrl;

/// One entry of the menu.
class HomeSystemMenuItem : public LimitedScrollItem {
public:
    void UpdateItem(int index) override;
    void SetSystemMenu(HomeSystemMenuCtrl* ctrl);
    std::string GetLabel(int index) const;
    engine::Action GetAction(int index) const;
    void SetLabel(const std::string& value) { label->SetText(value); }
    void SetIcon(int index);
    void SetCallback(engine::Action callback);

private:
    PART(FlipButton, button);
    PART(engine::Text, label, "button/");
    PART(ChangeSpriteImage, icon, "button/");
    engine::Ref<HomeSystemMenuCtrl> systemMenuCtrl;
};

class HomeSystemMenu : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { scrollList->UpdateLogic(); }
    void Finish(SceneHome*) override {}
    void ListSetup(HomeSystemMenuCtrl* ctrl, const engine::Template& cell, const std::vector<std::string>& labels);
    LimitedScrollList* ScrollList() const { return scrollList; }

private:
    PART(LimitedScrollList, scrollList);
};

/// What the game offers beside playing: news, help, the player's own pages, options, the link to an account.
class HomeSystemMenuCtrl : public ListScreenCtrl<HomeSystemMenu> {
public:
    HomeSystemMenuCtrl();
    void OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager) override;
    void OnBackKey() override;
    std::string GetLabel(int index) const { return menuLabels.at(static_cast<std::size_t>(index)); }
    engine::Action GetAction(int index) const { return menuBtnActions.at(static_cast<std::size_t>(index)); }

    // --- the entries
    void ToNews();
    void ToHelp();
    void ToProfile() { ownProfile.Open(Home()); }
    void ToMatching();
    void ToLoginBonus();
    void ToCollection();
    void ToOption();
    void ToLinkage();
    void ToContactUs() { ToHelp(); }
    void ToCrystalInfo();
    void ToCommonInfoMenu();
    void ToTitle() { ToTitleScene(); }

    void ToTitleScene();
    void ToDataTransfer();

private:
    void HandOver(HomeSystemMenu& ui) override;

    std::vector<engine::Action> menuBtnActions;
    std::vector<std::string> menuLabels;
    OwnProfile ownProfile;
};
