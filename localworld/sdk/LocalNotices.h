#pragma once

#include "localworld/sdk/LocalServices.h"

namespace localworld {

/// What the operator tells beside the game server, and the boards that open over the game.
class LocalNotices : public LocalService<Morvath::native::HarnNoticeService, Morvath::ServiceType::ServiceQuib> {
    using Payload = Morvath::native::NotificationPayload;
    using Banner = Morvath::native::NotificationBannerInfo;

public:
    struct Board {
        std::string title, text;
    };
    LocalNotices(SdkThread& thread, std::vector<Banner> banners, std::map<std::string, Board> boards);

    void SetNotices(Payload value);
    void SetWhiteListUser(bool value) { isWhiteListed = value; }

    void getNotice(bool isRequestToServer, const std::vector<std::int32_t>* types,
                   Morvath::native::Result<Payload> answer) override;
    void getBanners(const std::string& viewId, Morvath::native::Result<std::vector<Banner>> answer) override;
    bool isWhiteListUser() const override { return isWhiteListed; }
    void showBoard(Morvath::HarnNoticeServiceBoardCategory category, const std::string& documentId,
                   const std::string& boardTitle) override;
    void markNotificationRead(std::int64_t notificationId) override;
    void addValidUserHosts(const std::vector<std::string>& hostList) override;
    std::string moduleVersion() const override { return "local"; }
    /// All that there is, as the start of the SDK tells it.
    Payload Notices() const;

private:
    /// A page elsewhere than on these hosts is left out.
    std::string CheckedPage(const std::string& address) const;

    Payload notices;
    std::vector<Banner> banners;
    const std::map<std::string, Board> boards;
    std::vector<std::string> hosts;
    std::atomic<bool> isWhiteListed{false};
};

/// Documents to read inside the game.
class LocalDocuments
    : public LocalService<Morvath::native::InGameNoticeService, Morvath::ServiceType::ServiceInGameNotice> {
    using Document = Morvath::native::IGNDocumentContent;
    using Counts = std::vector<Morvath::native::NewDocumentCountWithCategory>;
    using Banner = Morvath::native::IGNBannerInfo;

public:
    static constexpr std::size_t pageSize = 20;
    LocalDocuments(SdkThread& thread, std::vector<Document> documents, std::vector<Banner> banners)
        : LocalService(thread), documents(std::move(documents)), banners(std::move(banners)) {}

    void fetchInfo(Morvath::native::Result<Morvath::native::IGNFetchedInfo> answer) override;
    void getBanners(const std::string& viewId, Morvath::native::Result<std::vector<Banner>> answer) override;
    void getDocumentList(std::int64_t nextSeq, const Categories* categories,
                         Morvath::native::Result<Morvath::native::IGNDocumentList> answer) override;
    void getDocumentNewCountList(const Categories* categories, Morvath::native::Result<Counts> answer) override;

private:
    Counts CountNew(const std::optional<Categories>& categories) const;

    const std::vector<Document> documents;
    const std::vector<Banner> banners;
};

/// The name by which a document tells its category.
const char* NameOf(Morvath::IGNDocumentCategory category);

}  // namespace localworld
