#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "ui/HomeBaseUI.h"
#include "ui/InputMask.h"

class EquipSkillDetailDialog;
class EquipmentStatusUI;
class FlipButton;

/// What the screens of the smith's works share: the piece as it is and as it will be, the price, and the way to the
/// forge.
class HomeBlacksmithWorkUI : public HomeBaseUI {
public:
    /// Closes what lies over the screen, or leads back to the list.
    virtual void OnBackKey();
    /// Back to where the piece was chosen.
    static void ToEquipmentList(SceneHome* homeScene);
    static void ShowPriceTitle(SceneHome* homeScene, engine::Text& title, engine::Image& icon);
    /// In red, and false, when the player can't pay it.
    static bool ShowPrice(engine::Text& value, std::uint32_t money);

protected:
    void MakeStatusUI(const engine::Template& prefab, engine::SceneObject* root);
    void MakeSkillDetailDialog(const engine::Template& prefab, const std::shared_ptr<engine::Template>& skillPrefab);

    /// False when the player can't pay it; the button then leads to the shop.
    bool SetPrice(engine::Text& value, FlipButton& button, std::uint32_t money);
    /// The text is a format that takes its size. Without an action the button is off.
    void SetWorkButton(FlipButton& button, std::string_view textName, int size, engine::Action action);
    /// Locks input and covers the screen, as the scene at the forge does until it begins.
    void LeaveForForge();
    /// What lies over the screen goes with it.
    void HideScreen();

    engine::Ref<SceneHome> home;
    engine::Ref<EquipmentStatusUI> statusUI;
    engine::Ref<EquipSkillDetailDialog> skillDetailDialog;

private:
    InputMask::Lock forgeLock;
};
