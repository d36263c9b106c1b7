#pragma once

#include "platform_sdk/binding/ServiceManager.h"

namespace Morvath {

/// Documents that are read inside the game, and how many of them are new.
class InGameNoticeService : public ServiceOf<native::InGameNoticeService, ServiceType::ServiceInGameNotice> {
public:
    using FetchInfoCallbackDelegate = ResultDelegate<IGNFetchedInfo>;
    using GetBannersCallbackDelegate = ResultDelegate<IGNBannerInfoList>;
    using GetDocumentListCallbackDelegate = ResultDelegate<IGNDocumentList>;
    using GetDocumentNewCountListCallbackDelegate = ResultDelegate<NewDocumentCountWithCategoryList>;
    using Categories = std::vector<IGNDocumentCategory>;

    using ServiceOf::ServiceOf;
    void fetchInfo(FetchInfoCallbackDelegate callback, Delivery delivery) {
        Native().fetchInfo(AwaitAnswer<InGameNoticeService>(std::move(callback), delivery));
    }
    void getBanners(const std::string& viewId, GetBannersCallbackDelegate callback, Delivery delivery) {
        Native().getBanners(viewId, AwaitAnswer<InGameNoticeService>(std::move(callback), delivery));
        ThrowPending(module);
    }
    /// A listing begins with 0; each page tells where the next one begins.
    void getDocumentList(std::int64_t nextSeq, GetDocumentListCallbackDelegate callback, Delivery delivery) {
        Native().getDocumentList(nextSeq, nullptr, AwaitAnswer<InGameNoticeService>(std::move(callback), delivery));
    }
    void getDocumentList(std::int64_t nextSeq, const Categories& categoryTypeList,
                         GetDocumentListCallbackDelegate callback, Delivery delivery) {
        const auto types = NumbersOf(categoryTypeList);
        Native().getDocumentList(nextSeq, &types, AwaitAnswer<InGameNoticeService>(std::move(callback), delivery));
        ThrowPending(module);
    }
    void getDocumentNewCountList(GetDocumentNewCountListCallbackDelegate callback, Delivery delivery) {
        Native().getDocumentNewCountList(nullptr, AwaitAnswer<InGameNoticeService>(std::move(callback), delivery));
    }
    void getDocumentNewCountList(const Categories& categoryTypeList, GetDocumentNewCountListCallbackDelegate callback,
                                 Delivery delivery) {
        const auto types = NumbersOf(categoryTypeList);
        Native().getDocumentNewCountList(&types, AwaitAnswer<InGameNoticeService>(std::move(callback), delivery));
        ThrowPending(module);
    }

private:
    static constexpr Module module = Module::MorvathInGameNoticePlugin;
};

}  // namespace Morvath
