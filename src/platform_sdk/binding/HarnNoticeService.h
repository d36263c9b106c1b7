#pragma once

#include "platform_sdk/binding/ServiceManager.h"

namespace Morvath {

/// Notices that the operator publishes outside the game server, and the boards on the web.
class HarnNoticeService : public ServiceOf<native::HarnNoticeService, ServiceType::ServiceQuib> {
public:
    using GetNoticeCallbackDelegate = ResultDelegate<NotificationPayload>;
    using GetBannersCallbackDelegate = ResultDelegate<NotificationBannerInfoList>;

    using ServiceOf::ServiceOf;
    void getNotice(bool isRequestToServer, GetNoticeCallbackDelegate callback, Delivery delivery) {
        Native().getNotice(isRequestToServer, nullptr, AwaitAnswer<HarnNoticeService>(std::move(callback), delivery));
    }
    void getNotice(bool isRequestToServer, const std::vector<HarnNoticeServiceType>& noticeTypeList,
                   GetNoticeCallbackDelegate callback, Delivery delivery) {
        const auto types = NumbersOf(noticeTypeList);
        Native().getNotice(isRequestToServer, &types, AwaitAnswer<HarnNoticeService>(std::move(callback), delivery));
        ThrowPending();
    }
    void getBanners(const std::string& viewId, GetBannersCallbackDelegate callback, Delivery delivery) {
        Native().getBanners(viewId, AwaitAnswer<HarnNoticeService>(std::move(callback), delivery));
        ThrowPending();
    }

    /// Whom a maintenance does not stop.
    bool isWhiteListUser() const { return Native().isWhiteListUser(); }
    /// Opens over the game.
    void showBoard(HarnNoticeServiceBoardCategory category, const std::string& documentId,
                   const std::string& boardTitle) {
        Native().showBoard(category, documentId, boardTitle);
        ThrowPending();
    }
    void markNotificationRead(std::int64_t notificationId) { Native().markNotificationRead(notificationId); }
    void addValidUserHosts(const StringList& hostList) {
        Native().addValidUserHosts(hostList.Native());
        ThrowPending();
    }
    std::string moduleVersion() const { return Native().moduleVersion(); }
    /// Notices come in the language that the SDK was started with.
    void setNoticeLanguage(const std::string&) {}
};

}  // namespace Morvath
