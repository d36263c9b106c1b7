#include "home/shop/HomeShopItem.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollList.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Shop.h"

REGISTER_TEMPLATE("UI/Home/HomeShopItem", HomeShopItem)

using Ostravins::GameSound, Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory, Ostravins::ShopType;
using Ostravins::Database::ClientDatabase;
using namespace Ostravins::WebApi;
namespace Master = Ostravins::Master;

namespace {

constexpr const char *iconName = "UI/Item/ItemSetIcon", *rowName = "HomeShopListItem";

/// The part of an answer that is about that shop.
template <class Answer>
const HomeShopItem::Menu& MenuOf(ShopType type, const Answer& answer) {
    return type == ShopType::Zell ? answer.menuSG : type == ShopType::Orb ? answer.menuSO : answer.menuSC;
}

/// What the shop's dialogs say.
struct Words {
    const char *title, *question, *balance, *thanks, *received;
    Ostravins::IconCategory icon;
};
const Words& WordsOf(ShopType type) {
    using Ostravins::IconCategory;
    static constexpr Words zell{"Msg_Shop_10003002", "Msg_Shop_10003013", "Msg_Shop_10001403",
                                "Msg_Shop_10003020", "Msg_Shop_10003021", IconCategory::Gold},
        orb{"Msg_Shop_10002010", "Msg_Shop_10002029", "Msg_Shop_10001404",
            "Msg_Shop_10002026", "Msg_Shop_10002030", IconCategory::Orb},
        gem{"Msg_Shop_10008700", "Msg_Shop_10008800", "Msg_Shop_10001402",
            "Msg_Shop_10003020", "Msg_Shop_10003021", IconCategory::Gem};
    return type == ShopType::Zell ? zell : type == ShopType::Orb ? orb : gem;
}

/// What an item set is called, and how many that are.
struct Goods {
    std::string name;
    std::uint32_t quantity = 0;
    bool isSkillPoints = false;
};
bool ReadGoods(const TableContainer& tables, std::uint32_t itemSetId, Goods& goods) {
    Master::ItemSetData set{};
    if (!tables.Find(itemSetId, set)) return false;
    const auto categories = OstravinsSystemUtil::GetItemSetCategory(tables, set);
    goods.name = OstravinsSystemUtil::GetItemSetName(tables, set);
    goods.quantity = OstravinsSystemUtil::GetItemSetCount(tables, set);
    goods.isSkillPoints =
        !categories.empty() && static_cast<RewardCategory>(categories.front()) == RewardCategory::SkillPoint;
    return true;
}

std::string CreateDialogMessage(ShopType type, std::uint32_t price, const Goods& goods) {
    return type == ShopType::Orb && goods.isSkillPoints
               ? MessageText("Msg_Shop_10002023", price, goods.quantity)
               : MessageText(WordsOf(type).question, price, goods.name, goods.quantity);
}

}  // namespace

// --- the controller asks what is on offer

HomeShopItemCtrl::HomeShopItemCtrl()
    : ListScreenCtrl({.Place = GroupType::Shop,
                      .MainUI = "HomeShopItem",
                      .BgState = 1,
                      .Title = "Msg_Shop_10001401",
                      .Templates = {iconName, rowName}}) {}

void HomeShopItemCtrl::OnLoadStart() {
    ListScreenCtrl::OnLoadStart();
    CheckMenu(nullptr);
}

void HomeShopItemCtrl::CheckMenu(engine::Callback<void(const HomeShopItem::Menu*)> completion,
                                 ServerCall::Words refused) {
    asking.SendAndStore<Shop::ShopCheckMenuResponse>(
        this,
        [this](auto received, auto failed) { Shop::CheckMenu(static_cast<std::uint32_t>(Type()), received, failed); },
        [this, completion = std::move(completion)](const Shop::ShopCheckMenuResponse* answer) {
            if (!answer) return completion(nullptr);
            menu = MenuOf(Type(), *answer);
            completion(&menu);
        },
        std::move(refused));
}

void HomeShopItemCtrl::HandOver(HomeShopItem& ui) {
    SetHeaderTitleMsg(MessageText(Type() == ShopType::Zell  ? "Msg_Shop_10003000"
                                  : Type() == ShopType::Orb ? "Msg_Shop_10002000"
                                                            : "Msg_Shop_10008700"));
    ui.SetTemplates(Template(rowName), Template(iconName));
    ui.SetOffer(Type(), menu, engine::Bind(this, [this](engine::Callback<void(const HomeShopItem::Menu*)> completion) {
                    CheckMenu(std::move(completion), ServerCall::Silence);  // a sale has ended: nobody asked
                }));
}

void HomeShopItemCtrl::OnEnterAnimateStart() {
    ListScreenCtrl::OnEnterAnimateStart();
    Home()->SetHeaderGradation(true);
}
void HomeShopItemCtrl::OnExitAnimateFinish() {
    ListScreenCtrl::OnExitAnimateFinish();
    Home()->SetHeaderGradation(false);
}

// --- the shop

void HomeShopItem::SetTemplates(TemplatePtr rowPrefab, TemplatePtr iconPrefab) {
    listItem = std::move(rowPrefab);
    itemPrefab = std::move(iconPrefab);
}

void HomeShopItem::SetOffer(ShopType shopType, const Menu& shopMenu, AskMenu askForMenu) {
    type = shopType;
    menu = shopMenu;
    checkMenu = std::move(askForMenu);
}

void HomeShopItem::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(true);
    possessionWindow->SetActive(false);
    isLimit = false;
    CommonUI::Instance()->BoxExtension()->Init(home);
    ResetList();
    list->SetListOutPos();
    SetSideInStartPosition();
}

void HomeShopItem::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeShopItem::UpdateLogic() {
    list->UpdateLogic();
    UpdateLimit();
}

std::uint32_t HomeShopItem::Held() const {
    const auto* account = ClientDatabase::MyAccount();
    Container::UserMain user;
    Container::Gold gold;
    Container::Gem gem;
    switch (type) {
        case ShopType::Zell: return account->GetGold(gold), gold.Total();
        case ShopType::Orb: return account->GetUserMain(user), user.sOrb;
        case ShopType::Gem: return account->GetGem(gem), gem.Total();
    }
    return 0;
}

void HomeShopItem::SetLineUp() {
    offers = ShopOffer::Read(type, menu);
    nextSaleEnd = 0;
    for (const ShopOffer& offer : offers) LimitedMenuSetUp(offer);
}

/// The end of its sale is waited for.
void HomeShopItem::LimitedMenuSetUp(const ShopOffer& offer) {
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    const std::int64_t start = Quon::TimeBase::GetDateTimeFromUnixTime(offer.SaleStartDateTime),
                       end = Quon::TimeBase::GetDateTimeFromUnixTime(offer.SaleEndDateTime);
    const bool isOn = offer.SaleEndDateTime != 0 && start < now && now < end;
    if (isOn && (nextSaleEnd == 0 || end < nextSaleEnd)) nextSaleEnd = end;
}

void HomeShopItem::ResetList() {
    SetLineUp();
    noneText->Object()->SetActive(offers.empty());
    noneText->SetText(MessageText("Msg_Public_10028300"));
    list->Fill<HomeShopListItem>(
        *listItem, static_cast<int>(offers.size()), engine::Bind(this, [this](HomeShopListItem& row, int index) {
            const ShopOffer& offer = offers.at(static_cast<std::size_t>(index));
            row.SetUp(home, type, offer, Held(), *itemPrefab, engine::Bind(this, [this, offer] { SelectItem(offer); }));
        }));
}

// --- sales that end

void HomeShopItem::UpdateLimit() {
    if (isLimit || nextSaleEnd == 0 || engine::Clock::Get().RealNow().InSeconds() < retryAt ||
        AppDelegator::Instance()->ServerTime() < nextSaleEnd)
        return;
    AskForNewMenu();
}

void HomeShopItem::AskForNewMenu() {
    constexpr double retryPause = 10;
    isLimit = true;
    checkMenu(engine::Bind(this, [this](const Menu* newMenu) {
        if (!newMenu) {
            isLimit = false;
            retryAt = engine::Clock::Get().RealNow().InSeconds() + retryPause;
            return;
        }
        menu = *newMenu;
        question.Withdraw();  // the offer has gone
        home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText("Msg_Shop_10005400"), MessageText("Msg_Shop_10005500"), MessageText("Msg_Public_10000100"),
            engine::Bind(this, [this] {
                isLimit = false;
                ResetList();
            }));
    }));
}

// --- buying

void HomeShopItem::SelectItem(const ShopOffer& offer) {
    const TableContainer& tables = *home->TableContainer();
    const Words& words = WordsOf(type);
    Goods goods;
    if (!ReadGoods(tables, offer.ItemSetId, goods)) return;
    const std::uint32_t held = Held();
    if (held < offer.SalePrice)
        return type == ShopType::Zell ? OstravinsSystemUtil::NotGold(home) : OstravinsSystemUtil::NotGem(home);
    if (CommonUI::Instance()->BoxExtension()->IsItemSetCheckExcess(tables, offer.ItemSetId)) return;

    HomeUIDialog& dialog = *home->Dialog();
    dialog.SetShopDialogCallback(
        MessageText("Msg_Shop_10001300"), engine::Bind(this, [this, offer] { BuyPayInItem(offer); }),
        MessageText("Msg_Shop_10001301"), engine::Bind(this, [this] { question.Withdraw(); }));
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(home, words.icon, 0, sprite, material);
    dialog.OpenShopSingleDialog(
        MessageText(words.title), CreateDialogMessage(type, offer.SalePrice, goods), MessageText(words.balance),
        GameMessageUtil::GetDigitSeparator(held),
        GameMessageUtil::GetColorMessage(GameMessageUtil::GetDigitSeparator(held - offer.SalePrice), "red"),
        std::move(sprite), std::move(material));
    question = dialog.Asked();
}

void HomeShopItem::BuyPayInItem(const ShopOffer& offer) {
    constexpr std::uint32_t se = 1100110;
    if (buying.IsWaiting()) return;
    buying.SendAndStore<Shop::ShopBuyMenuResponse>(
        this,
        [&](auto received, auto failed) {
            Shop::BuyMenu(static_cast<std::uint32_t>(type), offer.ID, received, failed);
        },
        [this, offer](const Shop::ShopBuyMenuResponse* answer) {
            if (!answer) return;
            if (const Menu& now = MenuOf(type, *answer); !now.IsAbsent()) menu = now;
            auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Common);
            if (player && type != ShopType::Orb) player->Request(se);
            question.Withdraw();
            DispConfirmWindow(offer);
            ResetList();
        },
        [this] {
            question.Withdraw();
            home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
                MessageText("Msg_Shop_10001406"), MessageText("Msg_Shop_10001407"), MessageText("Msg_Public_10013700"),
                engine::Bind(this, &HomeShopItem::AskForNewMenu));
            return true;
        });
}

void HomeShopItem::DispConfirmWindow(const ShopOffer& offer) {
    constexpr std::uint32_t pointSize = 20;
    const TableContainer& tables = *home->TableContainer();
    const Words& words = WordsOf(type);
    Goods goods;
    Master::ItemSetData set{};
    if (!ReadGoods(tables, offer.ItemSetId, goods)) return;
    tables.Find(offer.ItemSetId, set);
    if (!possessionIcon) possessionIcon = itemPrefab->Make<itemSetIcon>(possessionIconRoot);
    possessionIcon->SetIcon(home, set);
    possessionTitle->SetText(MessageText(words.thanks));
    std::string word = MessageText(words.received, goods.name, goods.quantity);
    if (type == ShopType::Orb && goods.isSkillPoints) {
        Container::UserMain user;
        Container::Job job;
        ClientDatabase::MyAccount()->GetUserMain(user);
        ClientDatabase::MyAccount()->GetFittingJob(user.jID, job);
        word = MessageText("Msg_Shop_10002027", goods.quantity) + "\n\n" +
               GameMessageUtil::GetSizeAdjustMessage(
                   MessageText("Msg_Shop_10002028") + "　" +
                       GameMessageUtil::GetColorMessage(std::to_string(job.sPoint), "yellow"),
                   pointSize);
    }
    possessionWord->SetText(word);
    possessionButton->SetButtonText(MessageText("Msg_Shop_10001300"));
    const auto close = engine::Bind(this, [this] { possession.Close(); });
    possessionButton->Setup(close);
    possession.OpenOver(possessionWindow, possessionBg->Object(), close, nullptr, HomeUIDialog::Duration);
}
