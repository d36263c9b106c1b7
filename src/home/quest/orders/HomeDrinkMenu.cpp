#include "home/quest/orders/HomeDrinkMenu.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "framework/TimeBase.h"
#include "gameplay_common/MessageText.h"
#include "home/town/SceneHome.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeDrinkMenu", HomeDrinkMenu)
REGISTER_TEMPLATE("UI/Home/HomeDrinkListItem", HomeDrinkMenuListItem)

using namespace Ostravins;

// --- a row

void HomeDrinkMenuListItem::SetData(const HomeDrinkMenu_HomeDrinkData& drink) {
    drinkData = drink;
    nameText->SetText(drink.Name);
    descText->SetText(drink.Desc);
    ticketIcon->SetSprite(drink.TicketIconSprite);
    ticketIcon->material = drink.TicketIconMaterial;
    ticketIcon->SetNativeSize();
    ticketCostValueText->SetText(MessageText("Msg_Guild_10005301", 1));
    statusText->SetText(MessageText("Msg_Guild_10005302"));
    const std::int64_t rest = RestSeconds();
    SetRestTime(rest);
    canRefill = rest < drink.MasterData.ResetAvailableTime;
    SetIcon();
}

std::int64_t HomeDrinkMenuListItem::RestSeconds() const {
    return (Quon::TimeBase::GetDateTimeFromUnixTime(drinkData.EffectEnd) - AppDelegator::Instance()->ServerTime()) /
           engine::TicksPerSecond;
}

void HomeDrinkMenuListItem::SetRestTime(std::int64_t seconds) {
    shownSeconds = seconds;
    timeRootObj->SetActive(seconds > 0);
    timeText->SetText(seconds > 0 ? MessageText("Msg_Guild_10034000") + " " +
                                        GameMessageUtil::GetLimitedEffectRestTime(seconds * engine::TicksPerSecond)
                                  : "");
}

void HomeDrinkMenuListItem::SetIcon() {
    const bool isUsable = canRefill && drinkData.TicketNum != 0;
    statusText->Object()->SetActive(!canRefill);
    icon->SetSprite(isUsable ? drinkData.IconSprite : drinkData.GrayOutIconSprite);
    icon->material = isUsable ? drinkData.IconMaterial : drinkData.GrayOutIconMaterial;
    icon->SetNativeSize();
    button->SetControllable(isUsable);
}

void HomeDrinkMenuListItem::Refresh() {
    const std::int64_t rest = RestSeconds();
    if (!Object()->IsActive() || rest == shownSeconds || (rest < 0 && shownSeconds < 0)) return;
    SetRestTime(rest);
    if (std::exchange(canRefill, rest < drinkData.MasterData.ResetAvailableTime) != canRefill) SetIcon();
}

void HomeDrinkMenuListItem::SetPressAction(engine::Action pressAction) {
    button->Setup(engine::Bind(this, [pressAction] { pressAction(); }));
}

void HomeDrinkMenuListItem::DisableButton() { button->SetEnabled(false); }

// --- the menu

void HomeDrinkMenu::Init(SceneHome* home) {
    SetHeaderProfileActive();
    Object()->SetActive(true);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    MakeDrinks(*home);
    ticketLabelText->SetText(MessageText("Msg_Guild_10005300"));
    scrollList->Fill<HomeDrinkMenuListItem>(
        *rowTemplate, static_cast<int>(drinkDatas.size()), engine::Bind(this, &HomeDrinkMenu::ShowRow));
    scrollList->SetListOutPos();
    SetSideInStartPosition();
}

void HomeDrinkMenu::MakeDrinks(const SceneHome& home) {
    const TableContainer& tables = *home.TableContainer();
    engine::List<WebApi::Container::Item> items{};
    engine::List<WebApi::Container::LimitedEffect> effects{};
    Database::ClientDatabase::MyAccount()->GetItems(items);
    Database::ClientDatabase::MyAccount()->GetLimitedEffects(effects);
    const auto owned = std::ranges::find(items, ticketItemId, &WebApi::Container::Item::iID);
    const std::uint32_t tickets = owned == items.end() ? 0 : owned->num;
    ticketValueText->SetText(MessageText("Msg_Guild_10005301", tickets));

    const auto text = [](const auto& sheet, std::uint32_t id) {
        return sheet ? OstravinsAccessorUtil::GetMessage(id, *sheet) : "";
    };
    const auto& icons = *home.GetSpriteScriptable(SceneHome::IconType::FoodIcon);
    const auto& sheet = tables.DrinkDataAccessor();
    drinkDatas.clear();
    for (const Master::DrinkEffectMasterData& row : tables.All<Master::DrinkEffectMasterData>()) {
        HomeDrinkMenu_HomeDrinkData& drink = drinkDatas.emplace_back();
        drink.MasterData = row;
        drink.Name = text(tables.DrinkNameAccessor(), row.NameMsgId);
        drink.Desc = text(tables.DrinkDescAccessor(), row.DescMsgId);
        drink.TicketNum = tickets;
        icons.GetSpriteAndMaterial(row.IconImageNameValue(sheet), drink.IconSprite, drink.IconMaterial);
        icons.GetSpriteAndMaterial(row.GrayOutIconNameValue(sheet), drink.GrayOutIconSprite, drink.GrayOutIconMaterial);
        home.ConsumptionIconScriptable()->GetSpriteAndMaterial(
            ticketIconName, drink.TicketIconSprite, drink.TicketIconMaterial);
        const auto effect = std::ranges::find(effects, row.ID, &WebApi::Container::LimitedEffect::leID);
        if (effect != effects.end()) drink.EffectEnd = effect->tEnd;
    }
}

void HomeDrinkMenu::ShowRow(HomeDrinkMenuListItem& row, int index) {
    const auto drink = static_cast<std::size_t>(index);
    row.SetData(drinkDatas[drink]);
    row.SetPressAction(engine::Bind(this, [this, drink] { ToDecideAction(drinkDatas[drink]); }));
}

void HomeDrinkMenu::UpdateLogic() {
    scrollList->UpdateLogic();
    scrollList->RefreshItems();
}

void HomeDrinkMenu::Finish(SceneHome* home) {
    SetOriginalPosition();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
}

engine::SceneObject* HomeDrinkMenu::GetTutorialFocusItem() const {
    for (const auto& row : scrollList->ScrollItems())
        if (row->Object()->IsActive()) return row->Object();
    return nullptr;
}

HomeDrinkMenuCtrl::HomeDrinkMenuCtrl()
    : ListScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeDrinkMenu",
                      .BgState = 2,
                      .Title = "Msg_Guild_10005100",
                      .Templates = {ListItemResourceName}}) {}
