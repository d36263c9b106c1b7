#include "localworld/sdk/LocalNotices.h"

#include "engine/ServerClock.h"
#include "engine/Strings.h"
#include "localworld/sdk/LocalBoard.h"

namespace localworld {

using namespace Morvath;

namespace {

/// "" for an address without one.
std::string HostOf(const std::string& address) {
    const std::size_t start = address.find("://");
    if (start == std::string::npos) return "";
    std::string host = address.substr(start + 3, address.find_first_of("/?#", start + 3) - start - 3);
    host = host.substr(host.find('@') + 1);  // none: the whole of it
    return engine::ToLower(host.substr(0, host.find(':')));
}

bool IsAsked(const std::optional<std::vector<std::int32_t>>& types, int type) {
    return !types || std::ranges::find(*types, type) != types->end();
}
std::optional<std::vector<std::int32_t>> Copy(const std::vector<std::int32_t>* types) {
    return types ? std::optional(*types) : std::nullopt;
}

template <class Banner>
std::vector<Banner> OfView(const std::vector<Banner>& banners, const std::string& viewId) {
    std::vector<Banner> shown;
    for (const Banner& banner : banners)
        if (banner.ViewId == viewId) shown.push_back(banner);
    return shown;
}

}  // namespace

// --- the operator's notices

LocalNotices::LocalNotices(SdkThread& thread, std::vector<Banner> banners, std::map<std::string, Board> boards)
    : LocalService(thread), banners(std::move(banners)), boards(std::move(boards)) {}

void LocalNotices::SetNotices(Payload value) {
    const std::lock_guard lock(mutex);
    notices = std::move(value);
}

LocalNotices::Payload LocalNotices::Notices() const {
    const std::lock_guard lock(mutex);
    Payload now = notices;
    now.AddedNoticesCount = 0;
    for (native::NotificationInfo& notice : now.NotificationInfoList) {
        notice.ContentUrl = CheckedPage(notice.ContentUrl);
        now.AddedNoticesCount += !notice.Confirmed;
        now.IsMaintenance |= notice.Type == NotificationInfo_Type::TypeMaintenance;
        now.IsForceUpdate |= notice.Type == NotificationInfo_Type::TypeForceupdate;
    }
    return now;
}

std::string LocalNotices::CheckedPage(const std::string& address) const {
    return std::ranges::find(hosts, HostOf(address)) == hosts.end() ? "" : address;
}

void LocalNotices::getNotice(bool, const std::vector<std::int32_t>* types, native::Result<Payload> answer) {
    thread.Answer("getNotice", answer, [this, types = Copy(types)] {
        Payload now = Notices();
        std::erase_if(now.NotificationInfoList,
                      [&](const auto& notice) { return !IsAsked(types, static_cast<int>(notice.Type)); });
        return now;
    });
}

void LocalNotices::getBanners(const std::string& viewId, native::Result<std::vector<Banner>> answer) {
    thread.Answer("getBanners", answer, [this, viewId] {
        const std::lock_guard lock(mutex);
        return OfView(banners, viewId);
    });
}

void LocalNotices::showBoard(HarnNoticeServiceBoardCategory category, const std::string& documentId,
                             const std::string& boardTitle) {
    const bool isHelp = category == HarnNoticeServiceBoardCategory::HarnNoticeBoardHelp && documentId.empty();
    thread.Note("showBoard " + documentId);
    const auto board = boards.find(isHelp ? "help" : documentId);
    const Board shown = board == boards.end() ? Board{"", "There is no such page."} : board->second;
    engine::Dispatcher::Post([title = boardTitle.empty() ? shown.title : boardTitle, text = shown.text] {
        OpenBoard(title, text);
    });
}

void LocalNotices::markNotificationRead(std::int64_t notificationId) {
    const std::lock_guard lock(mutex);
    const auto mark = [&](native::NotificationInfo& notice) {
        if (notice.NoticeId != notificationId) return;
        notice.Confirmed = true;
        notice.MarkTime = engine::ServerSeconds();
    };
    std::ranges::for_each(notices.NotificationInfoList, mark);
    std::ranges::for_each(banners, mark);
}

void LocalNotices::addValidUserHosts(const std::vector<std::string>& hostList) {
    const std::lock_guard lock(mutex);
    for (const std::string& host : hostList)
        if (!host.empty()) hosts.push_back(engine::ToLower(host));
}

// --- documents

const char* NameOf(IGNDocumentCategory category) {
    switch (category) {
        case IGNDocumentCategory::CategoryEvent: return "CategoryEvent";
        case IGNDocumentCategory::CategoryImportant: return "CategoryImportant";
        case IGNDocumentCategory::CategoryCampaign: return "CategoryCampaign";
        case IGNDocumentCategory::CategoryUpdate: return "CategoryUpdate";
        case IGNDocumentCategory::CategoryMaintenance: return "CategoryMaintenance";
        case IGNDocumentCategory::CategoryOthers: return "CategoryOthers";
        case IGNDocumentCategory::CategoryUnknown: break;
    }
    return "CategoryUnknown";
}

LocalDocuments::Counts LocalDocuments::CountNew(const std::optional<Categories>& categories) const {
    Counts counts;
    for (int id = 0; id <= static_cast<int>(IGNDocumentCategory::CategoryOthers); ++id) {
        if (!IsAsked(categories, id)) continue;
        const std::string name = NameOf(IGNDocumentCategory{id});
        const auto count = std::ranges::count_if(documents, [&](const Document& document) {
            return document.NewBadge && document.DocumentCategory == name;
        });
        counts.push_back({.Category = NewDocumentCountWithCategory_Category{id},
                          .CategoryString = name,
                          .NewCount = static_cast<std::int32_t>(count)});
    }
    return counts;
}

void LocalDocuments::fetchInfo(native::Result<native::IGNFetchedInfo> answer) {
    thread.Answer("fetchInfo", answer, [this] {
        native::IGNFetchedInfo info{.NewDocumentCountList = CountNew({})};
        for (const auto& count : info.NewDocumentCountList) info.AllNewDocumentCount += count.NewCount;
        return info;
    });
}

void LocalDocuments::getBanners(const std::string& viewId, native::Result<std::vector<Banner>> answer) {
    thread.Answer("getDocumentBanners", answer, [this, viewId] { return OfView(banners, viewId); });
}

void LocalDocuments::getDocumentList(std::int64_t nextSeq, const Categories* categories,
                                     native::Result<native::IGNDocumentList> answer) {
    thread.Answer("getDocumentList", answer, [this, nextSeq, categories = Copy(categories)] {
        std::vector<std::string> names;
        if (categories)
            for (const std::int32_t id : *categories) names.emplace_back(NameOf(IGNDocumentCategory{id}));
        native::IGNDocumentList page;
        // The number is the place of the page's first document; 0 leads to the first page, and away from the last.
        for (auto at = static_cast<std::size_t>(std::max<std::int64_t>(nextSeq, 0)); at < documents.size(); ++at) {
            if (page.DocumentList.size() == pageSize) {
                page.NextSeq = static_cast<std::int64_t>(at);
                break;
            }
            if (!categories || std::ranges::find(names, documents[at].DocumentCategory) != names.end())
                page.DocumentList.push_back(documents[at]);
        }
        return page;
    });
}

void LocalDocuments::getDocumentNewCountList(const Categories* categories, native::Result<Counts> answer) {
    thread.Answer(
        "getDocumentNewCountList", answer, [this, categories = Copy(categories)] { return CountNew(categories); });
}

}  // namespace localworld
