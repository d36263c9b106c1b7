#pragma once
// Documents and banners that are read inside the game.

#include "platform_sdk/binding/NoticeRecords.h"

namespace Morvath {

enum class IGNServiceError : int {
    IGNUnknownError = -63760,
    IGNInitializedError = -63761,
    IGNNetworkError = -63762,
    IGNServerError = -63763,
    IGNParameterError = -63764,
    IGNNoDataError = -63765
};
enum class IGNDocumentCategory : int {
    CategoryEvent, CategoryImportant, CategoryCampaign, CategoryUpdate, CategoryMaintenance, CategoryOthers,
    CategoryUnknown = 99
};
enum class NewDocumentCountWithCategory_Category : int {
    Event, Important, Campaign, Update, Maintenance, Others, Unknown = 99
};
enum class IGNInfoBase_Type : int { TypeIGNBanner, TypeUnknown = 99 };
enum class IGNInfoBase_Status : int { StatusOpened, StatusSuspended, StatusDeleted };

#define NEW_COUNT_FIELDS(F) \
    F(NewDocumentCountWithCategory_Category, Category) F(std::string, CategoryString) F(std::int32_t, NewCount)
#define FETCHED_INFO_FIELDS(F) \
    F(NewDocumentCountWithCategoryList, NewDocumentCountList) F(std::int32_t, AllNewDocumentCount)
#define DOCUMENT_FIELDS(F)                                                                  \
    F(std::string, DocumentId) F(std::int64_t, Revision) F(std::int64_t, Registered)        \
    F(std::int64_t, Updated) F(std::int64_t, Open) F(std::int64_t, Close) F(bool, NewBadge) \
    F(std::string, Title) F(std::string, Content) F(std::string, FmtRegistered)
#define DOCUMENT_CONTENT_FIELDS(F)                                                                   \
    F(std::string, DocumentCategory) F(std::string, ListDisplayType) F(std::string, BannerImageUrl1) \
    F(std::string, BannerImageUrl2) F(std::string, SubText) F(std::string, LinkType) F(std::string, LandingUrl)
#define DOCUMENT_LIST_FIELDS(F) F(IGNDocumentContentList, DocumentList) F(std::int64_t, NextSeq)
#define IGN_INFO_FIELDS(F) NOTICE_FIELDS(F, IGNInfoBase_Type, IGNInfoBase_Status)
#define IGN_BANNER_FIELDS(F) SHOWN_BANNER_FIELDS(F, IGN_COLOR_RGBA_8888) F(std::int32_t, Weight)

SDK_COLOR(IGN_COLOR_RGBA_8888)

namespace native {
struct NewDocumentCountWithCategory { SDK_FIELDS(NewDocumentCountWithCategory, NEW_COUNT_FIELDS) };
struct IGNDocumentBase { SDK_FIELDS(IGNDocumentBase, DOCUMENT_FIELDS) };
struct IGNDocumentContent : IGNDocumentBase { SDK_FIELDS(IGNDocumentContent, DOCUMENT_CONTENT_FIELDS) };
struct IGNInfoBase { SDK_FIELDS(IGNInfoBase, IGN_INFO_FIELDS) NOTICE_MARKS(SDK_FIELD_) };
struct IGNBannerInfo : IGNInfoBase { SDK_FIELDS(IGNBannerInfo, IGN_BANNER_FIELDS) };
}  // namespace native

/// How many documents of a category are new.
class NewDocumentCountWithCategory : public Record<native::NewDocumentCountWithCategory> {
    SDK_RECORD(NewDocumentCountWithCategory, NEW_COUNT_FIELDS)
    using Category = NewDocumentCountWithCategory_Category;
};
SDK_LIST(NewDocumentCountWithCategoryList, NewDocumentCountWithCategory)

class IGNDocumentBase : public Record<native::IGNDocumentBase> {
    SDK_RECORD(IGNDocumentBase, DOCUMENT_FIELDS)
};

class IGNDocumentContent : public DerivedRecord<IGNDocumentBase, native::IGNDocumentContent> {
public:
    using DerivedRecord::DerivedRecord;
    DOCUMENT_CONTENT_FIELDS(SDK_ACCESS_)
};
SDK_LIST(IGNDocumentContentList, IGNDocumentContent)

class IGNInfoBase : public Record<native::IGNInfoBase> {
    SDK_RECORD(IGNInfoBase, IGN_INFO_FIELDS)
    NOTICE_INNER_ACCESS(SDK_INNER_ACCESS_)
    using Type = IGNInfoBase_Type;
    using Status = IGNInfoBase_Status;
};

class IGNBannerInfo : public DerivedRecord<IGNInfoBase, native::IGNBannerInfo> {
public:
    using DerivedRecord::DerivedRecord;
    IGN_BANNER_FIELDS(SDK_ACCESS_)
};
SDK_LIST(IGNBannerInfoList, IGNBannerInfo)

namespace native {
struct IGNFetchedInfo { SDK_FIELDS(IGNFetchedInfo, FETCHED_INFO_FIELDS) };
struct IGNDocumentList { SDK_FIELDS(IGNDocumentList, DOCUMENT_LIST_FIELDS) };
}  // namespace native

class IGNFetchedInfo : public Record<native::IGNFetchedInfo> {
    SDK_RECORD(IGNFetchedInfo, FETCHED_INFO_FIELDS)
    NewDocumentCountWithCategoryList newDocumentCountList() const { return getNewDocumentCountList(); }
};

/// A page of documents, and where the next begins.
class IGNDocumentList : public Record<native::IGNDocumentList> {
    SDK_RECORD(IGNDocumentList, DOCUMENT_LIST_FIELDS)
    IGNDocumentContentList documentList() const { return getDocumentList(); }
};

}  // namespace Morvath
