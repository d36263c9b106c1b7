#pragma once

#include "home/quest/orders/FoodItemData.h"
#include "home/town/ListScreenCtrl.h"
#include "ui/LimitedScrollItem.h"

class FlipButton;

/// One thing that a meal does.
class HomeFoodMenuListItem_StatusEffectObj : public Tavro::CustomBehaviour {
public:
    void Show(const FoodItemData::StatusEffectData& effect);

private:
    PART(engine::Image, Icon);
    PART(engine::Text, Text);
};

class HomeFoodMenuListItem : public LimitedScrollItem {
public:
    using StatusEffectObj = HomeFoodMenuListItem_StatusEffectObj;

    void SetData(const FoodItemData& food);
    void SetPressAction(engine::Action pressAction);
    /// It only shows what was chosen.
    void DisableButton();

private:
    PART(FlipButton, button, ".");
    PART(engine::Image, icon);
    PART(engine::Text, nameText);
    PART(engine::Text, priceText);
    PART(engine::Text, warningText);
    PARTS(StatusEffectObj, statusEffects);
};

/// What the chef can cook.
class HomeFoodMenu : public HomeBaseUI {
public:
    using OnFood = engine::Callback<void(const FoodItemData&)>;

    void SetData(std::shared_ptr<engine::Template> row, OnFood decide) {
        rowTemplate = std::move(row);
        ToDecideAction = std::move(decide);
    }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { scrollList->UpdateLogic(); }
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return scrollList; }

private:
    void ShowRow(HomeFoodMenuListItem& row, int index);

    PART(LimitedScrollList, scrollList);
    std::shared_ptr<engine::Template> rowTemplate;
    OnFood ToDecideAction;
    std::vector<FoodItemData> foodDatas;
};

class HomeFoodMenuCtrl : public ListScreenCtrl<HomeFoodMenu> {
public:
    static constexpr const char* FoodItemResourceName = "UI/Home/HomeFoodListItem";

    HomeFoodMenuCtrl();
    PROPERTY(HomeFoodMenu::OnFood, DecideAction)

protected:
    void HandOver(HomeFoodMenu& ui) override { ui.SetData(Template(FoodItemResourceName), DecideAction()); }
};
