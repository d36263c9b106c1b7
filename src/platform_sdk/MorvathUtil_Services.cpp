// Purchases, friends, push, and what the operator tells.

#include <nlohmann/json.hpp>

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "framework/CRC32.h"
#include "framework/ConstConfig.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/ShopRows.h"
#include "platform_sdk/AttributionManager.h"
#include "platform_sdk/MorvathUtil.h"
#include "platform_sdk/binding/BillingService.h"
#include "platform_sdk/binding/GraphService.h"
#include "platform_sdk/binding/HarnNoticeService.h"
#include "platform_sdk/binding/PushService.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/PlayerRecords.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiManager.h"

using Morvath::NotificationInfo;
using BoardCategory = Morvath::HarnNoticeServiceBoardCategory;

namespace {

constexpr std::int32_t friendsPage = 50;

template <class T>
std::optional<T> Service() {
    const auto services = Morvath::ServiceManager::getInstance();
    return services ? services->getService<T>() : std::nullopt;
}
template <class T>
std::optional<T> Friends() {
    const auto graph = Service<Morvath::GraphService>();
    return graph ? graph->getGraphInterface<T>() : std::nullopt;
}

}  // namespace

bool MorvathUtil::isUseBilling() const { return Service<Morvath::BillingService>().has_value(); }

void MorvathUtil::SetProductInfo(const std::string& productId) {
    billingProductInfo.reset();
    productInfoError = false;
    auto billing = Service<Morvath::BillingService>();
    if (!billing) return;
    billing->getProductInfo(
        {productId},
        engine::Bind(this,
                     [this, mine = ++productQuestion](
                         bool isSuccess, const std::optional<Morvath::BillingProductInfoList>& answer, const auto&) {
                         if (mine != productQuestion) return;
                         productInfoError = !isSuccess || !answer;
                         if (productInfoError) return;
                         billingProductInfoVector = answer->getProductList();
                         for (const auto& product : billingProductInfoVector) billingProductInfo = product;
                     }),
        true);
}

void MorvathUtil::DoPurchase(const std::string& orderId, const Ostravins::WebApi::Container::UserInfo& userInfo,
                             const Ostravins::Master::PaymentItem& paymentItem,
                             const PaymentItemAccessor& paymentItemAccessor) {
    doPurchaseError = false;
    purchaseOrder = orderId;
    unsettledOrders.insert(orderId);
    auto billing = Service<Morvath::BillingService>();
    if (!billing) return;
    // The store may not have told of the product; the purchase counts all the same.
    const auto onAnswer =
        engine::Bind(this, [this, orderId, product = billingProductInfo.value_or(Morvath::BillingProductInfo())](
                               bool isSuccess, const auto&...) {
            if (isSuccess) AttributionManager::MeasurePurchaseEvent(product.getPrice(), product.getCurrency());
            OnPurchase(orderId, isSuccess);
        });
    const bool isTaken = engine::Guard("a purchase", [&] {
        billing->doPurchase(
            paymentItem.ItemIDValue(paymentItemAccessor), paymentItem.CpidValue(paymentItemAccessor),
            Quon::WebApiManager::Instance()->GetBillingUri(), onAnswer,
            GetPurchaseReturnParam(userInfo, orderId, paymentItem, paymentItemAccessor), orderId, "", true);
    });
    if (!isTaken) OnPurchase(orderId, false);
}

void MorvathUtil::OnPurchase(const std::string& orderId, bool isSuccess) {
    const bool isWaitedFor = orderId == purchaseOrder;
    // What was delivered is done, and a late failure is nobody's. What was paid late is still to be delivered.
    if (unsettledOrders.erase(orderId) == 0 || !(isSuccess || isWaitedFor)) return;
    doPurchaseCallback = true;
    if (isWaitedFor) doPurchaseError = !isSuccess;
}

void MorvathUtil::DoPurchaseEnd(bool isDelivered) {
    doPurchaseCallback = doPurchaseError = false;
    if (isDelivered) unsettledOrders.erase(purchaseOrder);
    purchaseOrder.clear();
}

std::string MorvathUtil::GetPurchaseReturnParam(
    const Ostravins::WebApi::Container::UserInfo& userInfo, const std::string& orderId,
    const Ostravins::Master::PaymentItem& paymentItem, const PaymentItemAccessor& paymentItemAccessor) {
    const auto number = [](auto value) { return std::to_string(value); };
    const auto text = [](const std::string& value) {
        return value.empty() ? nlohmann::ordered_json() : nlohmann::ordered_json(value);
    };
    const nlohmann::ordered_json context = {
        {"viewerID", number(Ostravins::WebApi::WebApiClient::GetUserSessionID())},
        {"platform", number(userInfo.platform)},
        {"shop_order_id", orderId},
        {"payment_item_id", number(paymentItem.ID)},
        {"item_id", text(paymentItem.ItemIDValue(paymentItemAccessor))},
        {"coin_type", text(paymentItem.CoinTypeValue(paymentItemAccessor))},
        {"amount", number(paymentItem.Charged)},
        {"crystal_pay", number(paymentItem.Charged)},
        {"crystal_free", number(paymentItem.Free)}};
    // The order's id comes from a server, and may be no proper text.
    return context.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

void MorvathUtil::SetGameFriends() {
    if (auto friends = Friends<Morvath::GameFriendsGraphInterface>())
        friends->getGameFriendUserKeys(
            engine::Bind(
                this,
                [this](bool isSuccess, bool, const std::optional<Morvath::GraphKeyResponse>& answer, const auto&) {
                    if (!isSuccess || !answer) return;
                    for (const std::string& key : answer->userKeys()) gameFriendsUserKeys.push_back(key);
                }),
            0, friendsPage, Morvath::CacheLoadControl::PreferNetwork, true);
    GameFriendsCallback = true;
}

void MorvathUtil::SetNonGameFriends() {
    if (auto friends = Friends<Morvath::NonGameFriendsGraphInterface>())
        friends->getNonGameFriends(
            engine::Bind(
                this,
                [this](bool isSuccess, bool, const std::optional<Morvath::GraphProfileResponse>& answer, const auto&) {
                    if (isSuccess && answer) gameNonFriends = answer->userProfiles();
                }),
            0, friendsPage, Morvath::CacheLoadControl::PreferNetwork, true);
    GameNonFriendsCallback = true;
}

void MorvathUtil::RegisterDeviceToken() {
    auto push = Service<Morvath::PushService>();
    SetPushCallback(!push);
    if (push) push->registerDeviceToken(engine::Bind(this, [this] { SetPushCallback(true); }), true);
}

void MorvathUtil::CheckAndShowDialogByVEMOEvent() {
    using Type = Morvath::HarnNoticeServiceType;
    auto notices = Service<Morvath::HarnNoticeService>();
    IsCheckByVEMOEventCallback = !notices;
    CheckByVEMOEvent = false;
    if (!notices) return;
    const auto onAnswer = engine::Bind(
        this, [this, mine = ++noticeQuestion, isWhiteListUser = notices->isWhiteListUser()](
                  bool isSuccess, const std::optional<Morvath::NotificationPayload>& payload, const auto&) {
            if (mine != noticeQuestion) return;
            IsCheckByVEMOEventCallback = true;
            if (isSuccess && payload) OnNotices(*payload, isWhiteListUser);
        });
    const bool isAsked = engine::Guard("the operator's notices", [&] {
        notices->getNotice(true, {Type::HarnNoticeForceUpdate, Type::HarnNoticeMaintenance}, onAnswer, true);
    });
    if (!isAsked) IsCheckByVEMOEventCallback = true;  // the game goes on without them
}

void MorvathUtil::OnNotices(const Morvath::NotificationPayload& payload, bool isWhiteListUser) {
    MaintenanceType outcome = MaintenanceType::None;
    for (const NotificationInfo& notice : payload.getNotificationInfoList()) {
        if (notice.getType() == NotificationInfo::Type::TypeForceupdate) {
            const std::string& link = payload.getAppInfo().getMarketAppLink();
            AppDelegator::Instance()->ForceUpdate(
                {.AppStoreUrl = link,
                 .GooglePlayUrl = link,
                 .TitleText = BuiltinText("Msg_Buildin_10001000"),
                 .BodyText = BuiltinText("Msg_Buildin_10001100"),
                 .ButtonText = BuiltinText("Msg_Buildin_10001200")});
            CheckByVEMOEvent = true;
            return;
        }
        if (notice.getType() == NotificationInfo::Type::TypeMaintenance) outcome = MaintenanceType::Maintenance;
    }
    if (outcome != MaintenanceType::Maintenance || isWhiteListUser) return;
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialog(
        BuiltinText("Msg_Buildin_10001300"), BuiltinText("Msg_Buildin_10001400"), BuiltinText("Msg_Buildin_10000100"),
        engine::Bind(this, [] { AppDelegator::Instance()->Maintenance(); }));
    CheckByVEMOEvent = true;
}

void MorvathUtil::ShowBoard(BoardCategory category, const std::string& documentId, const std::string& title) {
    if (auto notices = Service<Morvath::HarnNoticeService>()) notices->showBoard(category, documentId, title);
}

void MorvathUtil::ShowNotice(const std::string& documentId, const std::string& title) {
    ShowBoard(BoardCategory::HarnNoticeBoardNotice, documentId, title);
}
void MorvathUtil::ShowHelp() { ShowBoard(BoardCategory::HarnNoticeBoardHelp, "", ""); }
void MorvathUtil::ShowTerm(const std::string& documentId, const std::string& title) {
    ShowBoard(BoardCategory::HarnNoticeBoardTerms, documentId, title);
}

void MorvathUtil::ToAoS() {
    ShowTerm(AppDelegator::Instance()->ConstConfigInstance()->Current().VEMOAoSId, MessageText("Msg_System_10000602"));
}
void MorvathUtil::ToEBIZRule() {
    ShowTerm(
        AppDelegator::Instance()->ConstConfigInstance()->Current().VEMOEBIZRuleId, MessageText("Msg_System_10012100"));
}
void MorvathUtil::ToToS() {
    ShowTerm(AppDelegator::Instance()->ConstConfigInstance()->Current().VEMOToSId, MessageText("Msg_System_10012000"));
}
