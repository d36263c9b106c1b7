#include "home/quest/orders/HomeFoodMenu.h"

#include "gameplay_common/MessageText.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Home/HomeFoodMenu", HomeFoodMenu)
REGISTER_TEMPLATE("UI/Home/HomeFoodListItem", HomeFoodMenuListItem)
REGISTER_COMPONENT(HomeFoodMenuListItem_StatusEffectObj)

void HomeFoodMenuListItem_StatusEffectObj::Show(const FoodItemData::StatusEffectData& effect) {
    Icon->SetSprite(effect.IconSprite);
    Icon->material = effect.IconMaterial;
    Icon->SetEnabled(effect.IconSprite != nullptr);
    Text->SetText(effect.Name);
}

void HomeFoodMenuListItem::SetData(const FoodItemData& food) {
    icon->SetSprite(food.IconSprite);
    icon->material = food.IconMaterial;
    icon->SetNativeSize();
    nameText->SetText(food.Name);
    const std::string price = MessageText("Msg_Public_10002400", food.Price);
    priceText->SetText(food.EnoughGold ? price : MessageText("Msg_Public_10011200", price));
    warningText->Object()->SetActive(!food.EnoughGold);
    warningText->SetText(MessageText("Msg_Guild_10031200"));
    for (std::size_t i = 0; i < statusEffects.size(); ++i) {
        const bool isThere = i < food.StatusEffectDatas.size();
        statusEffects[i]->Object()->SetActive(isThere);
        if (isThere) statusEffects[i]->Show(food.StatusEffectDatas[i]);
    }
}

void HomeFoodMenuListItem::SetPressAction(engine::Action pressAction) {
    button->Setup(engine::Bind(this, [pressAction] { pressAction(); }));
}

void HomeFoodMenuListItem::DisableButton() { button->SetEnabled(false); }

void HomeFoodMenu::Init(SceneHome* home) {
    SetHeaderProfileActive();
    Object()->SetActive(true);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    foodDatas = OrderDataFactory::MakeFoodDatas(
        *home->TableContainer(), *home->GetSpriteScriptable(SceneHome::IconType::FoodIcon),
        *home->GetSpriteScriptable(SceneHome::IconType::BuffStAilmentIcon));
    scrollList->Fill<HomeFoodMenuListItem>(
        *rowTemplate, static_cast<int>(foodDatas.size()), engine::Bind(this, &HomeFoodMenu::ShowRow));
    scrollList->SetListOutPos();
    SetSideInStartPosition();
}

void HomeFoodMenu::ShowRow(HomeFoodMenuListItem& row, int index) {
    const auto food = static_cast<std::size_t>(index);
    row.SetData(foodDatas[food]);
    row.SetPressAction(engine::Bind(this, [this, food] { ToDecideAction(foodDatas[food]); }));
}

void HomeFoodMenu::Finish(SceneHome* home) {
    SetOriginalPosition();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
}

HomeFoodMenuCtrl::HomeFoodMenuCtrl()
    : ListScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeFoodMenu",
                      .BgState = 2,
                      .Title = "Msg_Guild_10004700",
                      .Templates = {FoodItemResourceName}}) {}
