#include "home/shop/store/HomeShopCrystal.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/ShopSheet.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollList.h"
#include "ui/ResultAnim.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Shop.h"

REGISTER_TEMPLATE("UI/Home/HomeShopCrystalItem", HomeShopCrystalItem)
REGISTER_TEMPLATE("UI/Home/HomeShopCrystal", HomeShopCrystal)
REGISTER_TEMPLATE("UI/Home/HomeShopCrystalTop", HomeShopCrystalTop)

using Ostravins::OstravinsSystemUtil, Ostravins::ShopCategory;
using Ostravins::Database::ClientDatabase;
using namespace Ostravins::WebApi;

namespace {

constexpr const char* rowName = "HomeShopCrystalItem";
constexpr std::uint32_t priceSize = 30;

std::string Digits(std::uint32_t number) { return GameMessageUtil::GetDigitSeparator(number); }

}  // namespace

// --- rows

void HomeShopCrystalItem::Show(const std::string& picture, bool isUsable, engine::Action buy) {
    crystalMenu->SetActive(true);
    inscriptionMenu->SetActive(false);
    icon->SetImageSprite(std::make_shared<engine::Sprite>(picture));
    buyText->SetText(MessageText("Msg_Shop_10004004"));
    buyText->SetColor(isUsable ? engine::White : engine::Grey);
    button->Setup(engine::Bind(this, [buy = std::move(buy)] { buy(); }));
    ActiveAnimStart();
}

void HomeShopCrystalItem::SetUpCrystal(const PaymentItem& item, const std::string& picture, std::uint32_t price,
                                       engine::Action buy) {
    constexpr int pointSize = 18;
    Show(picture, price != 0, std::move(buy));
    button->SetEnabled(price != 0);  // without one nobody knows what he would pay
    currencyIcon->Object()->SetActive(false);
    pointText->SetText(MessageText("Msg_Shop_10004009", item.CrystalPoint, pointSize));
    crystalText->SetText(MessageText("Msg_Shop_10004019"));
    crystalNumText->SetText(MessageText("Msg_Shop_10004020", item.GemP + item.GemF));
    freeCrystalText->Object()->SetActive(item.GemF != 0);
    freeCrystalText->SetText(MessageText("Msg_Shop_10004002", item.GemF));
    money->SetText(price == 0 ? ""
                              : MessageText("Msg_Shop_10004003",
                                            GameMessageUtil::GetSizeAdjustMessage(std::to_string(price), priceSize)));
}

void HomeShopCrystalItem::SetUpGold(SceneHome* home, const GoldExchange& item, const std::string& picture,
                                    bool isAffordable, engine::Action buy) {
    Show(picture, isAffordable, std::move(buy));
    button->SetEnabled(true);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::Gem, 0, sprite, material);
    currencyIcon->Object()->SetActive(true);
    currencyIcon->SetSprite(std::move(sprite));
    currencyIcon->material = std::move(material);
    pointText->SetText("");
    crystalText->SetText(MessageText("Msg_Shop_10008100", item.GoldBase + item.GoldExtra));
    crystalNumText->SetText("");
    freeCrystalText->Object()->SetActive(item.GoldExtra != 0);
    freeCrystalText->SetText(MessageText("Msg_Shop_10008200", item.GoldExtra));
    const std::string price =
        MessageText("Msg_Shop_10008300", GameMessageUtil::GetSizeAdjustMessage(Digits(item.SalePrice), priceSize));
    money->SetText(isAffordable ? price : GameMessageUtil::GetColorMessage(price, "red"));
}

void HomeShopCrystalItem::SetLastItem() {
    MorvathUtil* publisher = MorvathUtil::Instance();
    crystalMenu->SetActive(false);
    inscriptionMenu->SetActive(true);
    sctlButton->SetButtonText(MessageText("Msg_Shop_10004005"));
    sctlButton->Setup(engine::Bind(publisher, &MorvathUtil::ToEBIZRule));
    fslButton->SetButtonText(MessageText("Msg_Shop_10004006"));
    fslButton->Setup(engine::Bind(publisher, &MorvathUtil::ToToS));
}

void HomeShopCrystalItem::ActiveAnimStart() {
    if (anim->Object()->IsActiveSelf()) anim->StartAnywhere();
}

// --- the screen

HomeCrystalShopCtrl::HomeCrystalShopCtrl()
    : ListScreenCtrl({.Place = GroupType::Shop,
                      .MainUI = "HomeShopCrystal",
                      .BgState = 1,
                      .Title = "Msg_Shop_10004000",
                      .Templates = {rowName}}) {}

void HomeCrystalShopCtrl::HandOver(HomeShopCrystal& ui) {
    ui.SetRowPrefab(Template(rowName));
    ui.SetCategory(Category());
    CommonUI::Instance()->Header()->SetToShopButton(false);
}

void HomeShopCrystal::Init(SceneHome* homeScene) {
    home = homeScene;
    changeTypeAction = nullptr;
    Object()->SetActive(true);
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    SetHeaderTitleMsg(MessageText(category == ShopCategory::Crystal ? "Msg_Shop_10004000" : "Msg_Shop_10008000"));
    ShowList();
    crystalList->SetListOutPos();
    SetSideInStartPosition();
    purchase.Init(nullptr, nullptr);
    purchase.ResumeUnfinished();
}

void HomeShopCrystal::Finish(SceneHome*) {
    purchase.Stop();
    changeTypeAction = nullptr;
    CommonUI::Instance()->Header()->SetToShopButton(true);
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeShopCrystal::UpdateLogic() {
    crystalList->UpdateLogic();
    purchase.UpdateLogic();
}

void HomeShopCrystal::OnBackKey() {
    if (changeTypeAction) std::exchange(changeTypeAction, nullptr)();
    else home->ReturnUILevel();
}

void HomeShopCrystal::ShowList() {
    std::size_t count = 0;
    if (category == ShopCategory::Crystal) {
        Container::UserInfo user;
        ClientDatabase::MyAccount()->GetUserInfo(user);
        paymentItemList = home->TableContainer()->All<Ostravins::Master::PaymentItem>();
        std::erase_if(paymentItemList, [&](const PaymentItem& item) {
            return item.PackageId != 0 || (user.platform != 0 && item.Platform != user.platform);
        });
        count = paymentItemList.size() + 1;
    } else {
        goldExchangeList = ShopRows<GoldExchange>(Ostravins::TableDefines::GoldExchangeCrc32);
        count = goldExchangeList.size();
    }
    crystalList->Fill<HomeShopCrystalItem>(
        *rowPrefab, static_cast<int>(count), engine::Bind(this, &HomeShopCrystal::ShowRow));
}

void HomeShopCrystal::ShowRow(HomeShopCrystalItem& row, int index) {
    const auto i = static_cast<std::size_t>(index);
    if (category == ShopCategory::Crystal) {
        if (i >= paymentItemList.size()) return row.SetLastItem();
        const auto& sheet = home->TableContainer()->PaymentItemAccessor();
        const PaymentItem& item = paymentItemList[i];
        std::uint32_t price = 0;
        if (!engine::ParseNumber(item.JPYValue(sheet), price)) price = 0;
        return row.SetUpCrystal(
            item, item.IconValue(sheet), price, engine::Bind(this, [this, item] { purchase.SelectPaymentItem(item); }));
    }
    const GoldExchange& item = goldExchangeList.at(i);
    Container::Gem gems;
    ClientDatabase::MyAccount()->GetGem(gems);
    row.SetUpGold(home, item, item.IconValue(ShopSheet<GoldExchange>(Ostravins::TableDefines::GoldExchangeCrc32)),
                  gems.Total() >= item.SalePrice, engine::Bind(this, [this, item] { SelectGold(item); }));
}

// --- zell for crystals

void HomeShopCrystal::SwitchTo(ShopCategory next, engine::Action back) {
    purchase.Stop();  // what isn't shown any more must not cost money
    category = next;
    crystalList->SetScrollPos(1);
    Init(home);
    InObjects(nullptr);
    crystalList->InList(nullptr);
    changeTypeAction = std::move(back);
}

void HomeShopCrystal::SelectGold(const GoldExchange& row) {
    HomeUIDialog& dialog = *home->Dialog();
    Container::Gem gems;
    Container::Gold golds;
    ClientDatabase::MyAccount()->GetGem(gems);
    ClientDatabase::MyAccount()->GetGold(golds);
    if (gems.Total() < row.SalePrice) {
        return dialog.OpenMessageDoubleDialogAfterCloseMessage(
            MessageText("Msg_Public_10013300"), MessageText("Msg_Public_10013400"), MessageText("Msg_Public_10013700"),
            engine::Bind(this,
                         [this] {
                             SwitchTo(ShopCategory::Crystal,
                                      engine::Bind(this, [this] { SwitchTo(ShopCategory::Gold, nullptr); }));
                         }),
            MessageText("Msg_Public_10002500"), nullptr);
    }
    const std::uint32_t amount = row.GoldBase + row.GoldExtra, left = gems.Total() - row.SalePrice,
                        after = golds.Total() + amount;
    engine::SpritePtr gemIcon, goldIcon;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::Gem, 0, gemIcon, material);
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::Gold, 0, goldIcon, material);
    dialog.SetShopDialogCallback(
        MessageText("Msg_Public_10000100"),
        engine::Bind(
            this,
            [this, row] { home->Dialog()->CloseMessageDialog(engine::Bind(this, [this, row] { Exchange(row); })); }),
        MessageText("Msg_Public_10008800"), engine::Bind(this, [this] { home->Dialog()->CloseMessageDialog(); }));
    dialog.OpenShopDoubleDialog(
        MessageText("Msg_Shop_10008400"),
        MessageText("Msg_Shop_10008500", row.SalePrice, amount, gems.Total(), left, golds.Total(), after),
        MessageText("Msg_Shop_10001403"), Digits(golds.Total()),
        GameMessageUtil::GetColorMessage(Digits(after), "yellow"), goldIcon, MessageText("Msg_Shop_10001402"),
        Digits(gems.Total()), GameMessageUtil::GetColorMessage(Digits(left), "red"), gemIcon, material);
}

void HomeShopCrystal::Exchange(const GoldExchange& row) {
    if (exchanging.IsWaiting()) return;  // the button can be pressed until its window has closed
    const auto tell = [this](const char* title, const std::string& word) {
        home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText(title), word, MessageText("Msg_Public_10000100"), nullptr);
    };
    exchanging.SendAndStore<Shop::ShopExgoldResponse>(
        this, [&](auto received, auto failed) { Shop::Exgold(row.ID, received, failed); },
        [this, tell, amount = row.GoldBase + row.GoldExtra](const Shop::ShopExgoldResponse* answer) {
            if (!answer) return;
            ShowList();
            tell("Msg_Shop_10003020", MessageText("Msg_Shop_10003023", amount));
        },
        [tell] { return tell("Msg_Shop_10001406", MessageText("Msg_Shop_10001407")), true; });
}

// --- what crystals are for

void HomeShopCrystalTop::Init(SceneHome* homeScene) {
    const struct {
        const char* text;
        engine::Action open;
    } ways[] = {{"Msg_Shop_10005700", engine::Bind(homeScene, &SceneHome::ToShopBox)},
                {"Msg_Shop_10005800", engine::Bind(homeScene, &SceneHome::ToShopGold)},
                {"Msg_Shop_10005900",
                 engine::Bind(homeScene, [homeScene] { homeScene->ToShopItem(Ostravins::ShopType::Gem); })}};
    for (std::size_t i = 0; i < std::min(buttons.size(), std::size(ways)); ++i) {
        buttons[i]->SetButtonText(MessageText(ways[i].text));
        buttons[i]->Setup(engine::Bind(this, [open = ways[i].open] { open(); }));
    }
    SetSideInStartPosition();
    Object()->SetActive(true);
}

void HomeShopCrystalTop::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}
