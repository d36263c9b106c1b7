#pragma once

#include "platform_sdk/binding/ServiceManager.h"

namespace Morvath {

/// In blocks: start and sign-in, the request, the reservation, the store's answer, the verification.
enum class BillingError : int {
    BillingInitializedError = -62208,
    BillingAuthorizedError = -62209,
    BillingInvalidParameterError = -62224,
    BillingAlreadyInProgressError = -62225,
    BillingCanNotUseMarketError = -62226,
    BillingMarketConnectionError = -62227,
    BillingUnknownError = -62228,
    BillingReservationFailError = -62240,
    BillingReservationRefusalError = -62241,
    BillingReservationNetworkError = -62242,
    BillingReservationServerError = -62243,
    BillingReservationAuthorizationError = -62244,
    BillingReservationUnexpectedResponseError = -62245,
    BillingAppStoreFailError = -62272,
    BillingAppStoreCancelError = -62273,
    BillingAppStoreUnexpectedResponseError = -62274,
    BillingDeferredState = -62275,
    BillingVerificationFailError = -62304,
    BillingVerificationRefusalError = -62305,
    BillingVerificationNetworkError = -62306,
    BillingVerificationServerError = -62307,
    BillingVerificationAuthorizationError = -62308,
    BillingVerificationUnexpectedResponseError = -62309
};

/// The store.
class BillingService : public ServiceOf<native::BillingService, ServiceType::ServiceBilling> {
public:
    using BillingPurchaseCallbackDelegate =
        CallbackDelegate<bool, std::optional<std::string> /* result */, std::optional<std::string> /* returnParam */,
                         std::optional<Error>>;
    using BillingProductInfoCallbackDelegate = ResultDelegate<BillingProductInfoList>;
    using Text = const std::string&;

    using ServiceOf::ServiceOf;
    void initialize(BillingPurchaseCallbackDelegate callback, Delivery delivery) {
        Native().initialize(AwaitAnswer<BillingService>(std::move(callback), delivery));
    }
    void getProductInfo(const StringList& productIdList, BillingProductInfoCallbackDelegate callback,
                        Delivery delivery) {
        Native().getProductInfo(productIdList.Native(), AwaitAnswer<BillingService>(std::move(callback), delivery));
        ThrowPending();
    }

    /// `serviceUrl`: whom the store tells that it is paid. `returnParam` goes with the purchase and comes back.
    void doPurchase(Text productId, Text cpId, Text serviceUrl, BillingPurchaseCallbackDelegate callback,
                    Text returnParam, Text shopOrderId, Text comment, Delivery delivery) {
        Buy({productId, cpId, serviceUrl, returnParam, shopOrderId, comment}, std::move(callback), delivery);
    }
    void doPurchase(Text productId, Text cpId, Text serviceUrl, BillingPurchaseCallbackDelegate callback,
                    Text returnParam, Text shopOrderId, Delivery delivery) {
        Buy({productId, cpId, serviceUrl, returnParam, shopOrderId, {}}, std::move(callback), delivery);
    }
    void doPurchase(Text productId, Text cpId, Text serviceUrl, BillingPurchaseCallbackDelegate callback,
                    Text returnParam, Delivery delivery) {
        Buy({productId, cpId, serviceUrl, returnParam, {}, {}}, std::move(callback), delivery);
    }
    void doPurchase(Text productId, Text cpId, Text serviceUrl, BillingPurchaseCallbackDelegate callback,
                    Delivery delivery) {
        Buy({productId, cpId, serviceUrl, {}, {}, {}}, std::move(callback), delivery);
    }

    std::string getGameZoneId() const { return Native().getGameZoneId(); }
    /// False: it was not taken.
    bool setGameZoneId(const std::string& zoneId) { return Checked(Native().setGameZoneId(zoneId)); }

private:
    void Buy(const native::Purchase& purchase, BillingPurchaseCallbackDelegate callback, Delivery delivery) {
        Native().doPurchase(purchase, AwaitAnswer<BillingService>(std::move(callback), delivery));
        ThrowPending();
    }
};

}  // namespace Morvath
