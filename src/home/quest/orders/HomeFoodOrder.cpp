#include "home/quest/orders/HomeFoodOrder.h"

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/quest/NpcTalk.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "realtime/OstravinsSocket.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"

REGISTER_TEMPLATE("UI/Home/HomeFoodOrder", HomeFoodOrder)

using Ostravins::NpcTalkScene;
using Ostravins::OstravinsSystemUtil;
using namespace Ostravins::WebApi;

void HomeFoodOrder::SetData(std::shared_ptr<engine::Template> foodRow, std::shared_ptr<engine::Template> drinkRow,
                            bool isWorldMode) {
    foodTemplate = std::move(foodRow);
    drinkTemplate = std::move(drinkRow);
    isWorld = isWorldMode;
    ClearChoice();  // of whoever was called away from it
}

void HomeFoodOrder::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(true);
    CommonUI* common = CommonUI::Instance();
    common->SetLimitedEffectStatusActive(true);
    common->Header()->SetPositionLES(HomeUIHeader::LtdRootPosType::FoodOrder);
    SetHeaderInfoActive(true);
    SetHeaderProfileActive();
    const bool isChosen = selectMenuData || selectDrinkData;
    orderRoot->SetActive(!isChosen);
    confirmRoot->SetActive(isChosen);
    if (isChosen) ShowConfirmationPage();
    else ShowOrderPage();
    talkRoot->In(Ostravins::NpcType::Alicia, isChosen ? NpcTalkScene::CookingConfirm : NpcTalkScene::CookingTop);
    SetSideInStartPosition();
}

void HomeFoodOrder::ShowOrderPage() {
    Container::UserMain user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    const bool alreadyEating = user.fmID != 0;
    curFoodType = FoodType::None;
    SetHeaderTitleMsg(MessageText("Msg_Guild_10004100"));
    foodTitle->SetText(MessageText(alreadyEating ? "Msg_Guild_10004600" : "Msg_Guild_10004200"));
    foodDesc->SetText(alreadyEating ? "" : MessageText("Msg_Guild_10004300"));
    OstravinsSystemUtil::SetButtonEnabled(*foodButton, !alreadyEating);
    foodButton->Setup(engine::Bind(this, [this] { OpenMenu(FoodType::Food); }));
    drinkTitle->SetText(MessageText("Msg_Guild_10004400"));
    drinkDesc->SetText(MessageText("Msg_Guild_10004500"));
    drinkButton->Setup(engine::Bind(this, [this] { OpenMenu(FoodType::Drink); }));
}

void HomeFoodOrder::ShowConfirmationPage() {
    if (!foodItem) {
        foodItem = foodTemplate->Make<HomeFoodMenuListItem>(itemRoot);
        foodItem->DisableButton();
        drinkItem = drinkTemplate->Make<HomeDrinkMenuListItem>(itemRoot);
        drinkItem->DisableButton();
    }
    foodItem->Object()->SetActive(selectMenuData.has_value());
    drinkItem->Object()->SetActive(selectDrinkData.has_value());
    if (selectMenuData) foodItem->SetData(*selectMenuData);
    if (selectDrinkData) drinkItem->SetData(*selectDrinkData);
    SetHeaderTitleMsg(MessageText(selectMenuData ? "Msg_Guild_10005000" : "Msg_Guild_10005400"));
    okButton->SetButtonText(MessageText("Msg_Public_10000200"));
    okButton->Setup(engine::Bind(this, &HomeFoodOrder::Order));
    cancelButton->SetButtonText(MessageText("Msg_Public_10000300"));
    cancelButton->Setup(engine::Bind(this, [this] { OpenMenu(curFoodType); }));
}

void HomeFoodOrder::UpdateLogic() {
    if (selectDrinkData && drinkItem) drinkItem->Refresh();
}

void HomeFoodOrder::Finish(SceneHome*) {
    CommonUI* common = CommonUI::Instance();
    common->Header()->SetPositionLES(HomeUIHeader::LtdRootPosType::Common);
    common->SetLimitedEffectStatusActive(false);
    SetHeaderInfoActive(false);
    SetOriginalPosition();
}

void HomeFoodOrder::OpenMenu(FoodType type) {
    talkRoot->Out();
    ClearChoice();
    curFoodType = type;
    if (type == FoodType::Food) {
        home->ToFoodMenuList(engine::Bind(this, [this](const FoodItemData& food) {
            if (!food.EnoughGold) return;
            selectMenuData = food;
            home->ReturnUILevel();
        }));
    } else if (type == FoodType::Drink) {
        home->ToDrinkMenuList(engine::Bind(this, [this](const HomeDrinkMenu_HomeDrinkData& drink) {
            selectDrinkData = drink;
            home->ReturnUILevel();
        }));
    }
}

void HomeFoodOrder::ClearChoice() {
    selectMenuData.reset();
    selectDrinkData.reset();
}

// --- the order

void HomeFoodOrder::Order() {
    if (!IsRoomThere()) return ToLobby();
    talkRoot->Out();
    OutObjects(engine::Bind(this, [this] { selectMenuData ? OrderFood() : OrderDrink(); }));
}

void HomeFoodOrder::OrderFood() {
    order.SendAndStore<Home::HomeTakeFMenuResponse>(
        this, [id = selectMenuData->FoodId](auto received, auto failed) { Home::TakeFMenu(id, received, failed); },
        [this](const Home::HomeTakeFMenuResponse*) {
            home->SetActorParameter();
            ToLobby();
        });
}

void HomeFoodOrder::OrderDrink() {
    order.SendAndStore<Home::HomeDrinkResponse>(
        this, [id = selectDrinkData->MasterData.ID](auto received, auto failed) { Home::Drink(id, received, failed); },
        [this](const Home::HomeDrinkResponse* answer) {
            if (answer) {
                CommonUI::Instance()->Header()->UpdateLimitedEffectStatus();
                home->SetDoDrink(true);
            }
            home->SetActorParameter();
            ToLobby();
        });
}

/// Which tells of a room that has ended meanwhile.
void HomeFoodOrder::ToLobby() {
    talkRoot->Out();
    ClearChoice();
    home->ReturnUILevel();
}

bool HomeFoodOrder::IsRoomThere() const {
    const auto* client = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    return isWorld || (client && client->HasPlace());
}

void HomeFoodOrder::OnBackKey() {
    if ((selectMenuData || selectDrinkData) && IsRoomThere()) OpenMenu(curFoodType);
    else ToLobby();
}

// --- the controller

HomeFoodOrderCtrl::HomeFoodOrderCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeFoodOrder",
                      .BgState = 2,
                      .Title = "Msg_Guild_10004100",
                      .Templates = {HomeFoodMenuCtrl::FoodItemResourceName, HomeDrinkMenuCtrl::ListItemResourceName}}) {
}

void HomeFoodOrderCtrl::HandOver(HomeFoodOrder& ui) {
    ui.SetData(
        Template(HomeFoodMenuCtrl::FoodItemResourceName), Template(HomeDrinkMenuCtrl::ListItemResourceName), IsWorld());
}

void HomeFoodOrderCtrl::OnInfo() { OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Food); }
