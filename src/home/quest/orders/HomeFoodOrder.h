#pragma once

#include <optional>

#include "gameplay_common/ServerCall.h"
#include "home/quest/orders/HomeDrinkMenu.h"
#include "home/quest/orders/HomeFoodMenu.h"

class NpcTalk;

/// At the guild's chef: a party orders here before it leaves. The player chooses in one of the two menus and comes back
/// to confirm.
class HomeFoodOrder : public HomeBaseUI {
public:
    enum class FoodType : int { Food, Drink, None };

    /// `isWorld`: from the lobby of a world, which needs no room yet.
    void SetData(std::shared_ptr<engine::Template> foodRow, std::shared_ptr<engine::Template> drinkRow, bool isWorld);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnBackKey();

private:
    void ShowOrderPage();
    void ShowConfirmationPage();
    void OpenMenu(FoodType type);
    void Order();
    void OrderFood();
    void OrderDrink();
    void ClearChoice();
    void ToLobby();
    bool IsRoomThere() const;

    PART(engine::SceneObject, orderRoot);
    PART(FlipButton, foodButton, "orderRoot/");
    PART(engine::Text, foodTitle, "orderRoot/foodButton/");
    PART(engine::Text, foodDesc, "orderRoot/foodButton/");
    PART(FlipButton, drinkButton, "orderRoot/");
    PART(engine::Text, drinkTitle, "orderRoot/drinkButton/");
    PART(engine::Text, drinkDesc, "orderRoot/drinkButton/");
    PART(engine::SceneObject, confirmRoot);
    PART(engine::SceneObject, itemRoot, "confirmRoot/");
    PART(FlipButton, okButton, "confirmRoot/");
    PART(FlipButton, cancelButton, "confirmRoot/");
    PART(NpcTalk, talkRoot);

    engine::Ref<SceneHome> home;
    std::shared_ptr<engine::Template> foodTemplate, drinkTemplate;
    engine::Ref<HomeFoodMenuListItem> foodItem;
    engine::Ref<HomeDrinkMenuListItem> drinkItem;
    std::optional<FoodItemData> selectMenuData;  // one of the two waits for the player's word
    std::optional<HomeDrinkMenu_HomeDrinkData> selectDrinkData;
    FoodType curFoodType = FoodType::None;
    ServerCall order;
    bool isWorld = false;
};

class HomeFoodOrderCtrl : public HomeScreenCtrl<HomeFoodOrder> {
public:
    HomeFoodOrderCtrl();
    PROPERTY(bool, IsWorld, false)
    void OnBackKey() override { MainUI()->OnBackKey(); }
    void OnInfo() override;

protected:
    void HandOver(HomeFoodOrder& ui) override;
};
