#pragma once

#include "engine/Assets.h"
#include "home/town/ListScreenCtrl.h"
#include "masterdata/ItemRows.h"
#include "ui/LimitedScrollItem.h"

class FlipButton;

/// A drink of the guild's bar. What it does lasts for a while.
struct HomeDrinkMenu_HomeDrinkData {
    Ostravins::Master::DrinkEffectMasterData MasterData;
    std::string Name, Desc;
    std::uint32_t TicketNum = 0;  // that the player has
    engine::SpritePtr IconSprite, GrayOutIconSprite, TicketIconSprite;
    engine::MaterialPtr IconMaterial, GrayOutIconMaterial, TicketIconMaterial;
    std::uint32_t EffectEnd = 0;  // Unix time, of the one that the player had before
};

class HomeDrinkMenuListItem : public LimitedScrollItem {
public:
    void SetData(const HomeDrinkMenu_HomeDrinkData& drink);
    void SetPressAction(engine::Action pressAction);
    void DisableButton();
    /// The time that is left of its effect, and whether that leaves room for another.
    void Refresh() override;

private:
    std::int64_t RestSeconds() const;
    void SetRestTime(std::int64_t seconds);
    void SetIcon();

    PART(FlipButton, button, ".");
    PART(engine::Image, icon);
    PART(engine::Text, nameText);
    PART(engine::Text, descText);
    PART(engine::Image, ticketIcon);
    PART(engine::Text, ticketCostValueText);
    PART(engine::Text, statusText);
    PART(engine::SceneObject, timeRootObj);
    PART(engine::Text, timeText, "timeRootObj/");

    HomeDrinkMenu_HomeDrinkData drinkData;
    std::int64_t shownSeconds = 0;
    bool canRefill = true;
};

/// What the bar has. Each drink costs one ticket.
class HomeDrinkMenu : public HomeBaseUI {
public:
    using HomeDrinkData = HomeDrinkMenu_HomeDrinkData;
    using OnDrink = engine::Callback<void(const HomeDrinkData&)>;

    void SetData(std::shared_ptr<engine::Template> row, OnDrink decide) {
        rowTemplate = std::move(row);
        ToDecideAction = std::move(decide);
    }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return scrollList; }
    /// The row that the tutorial points at; none without drinks.
    engine::SceneObject* GetTutorialFocusItem() const;

private:
    void MakeDrinks(const SceneHome& home);
    void ShowRow(HomeDrinkMenuListItem& row, int index);

    PART(engine::Text, ticketLabelText);
    PART(engine::Text, ticketValueText);
    PART(LimitedScrollList, scrollList);
    FIELD(std::uint32_t, ticketItemId, 63000100);
    FIELD(std::string, ticketIconName, "kx_common_icon_item_800170");
    std::shared_ptr<engine::Template> rowTemplate;
    OnDrink ToDecideAction;
    std::vector<HomeDrinkData> drinkDatas;
};

class HomeDrinkMenuCtrl : public ListScreenCtrl<HomeDrinkMenu> {
public:
    static constexpr const char* ListItemResourceName = "UI/Home/HomeDrinkListItem";

    HomeDrinkMenuCtrl();
    PROPERTY(HomeDrinkMenu::OnDrink, DecideAction)
    engine::SceneObject* GetTutorialFocusDrinkItem() const { return MainUI()->GetTutorialFocusItem(); }

protected:
    void HandOver(HomeDrinkMenu& ui) override { ui.SetData(Template(ListItemResourceName), DecideAction()); }
};
