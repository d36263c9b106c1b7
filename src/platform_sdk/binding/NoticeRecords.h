/*
 * Builds the records by which the game reads notices, banners, colours and store data. Each field
 * list is expanded twice: into a struct in namespace native, which holds the data, and into the
 * getters and setters of a proxy class that points at such a struct. Adding a field to a list
 * therefore changes both sides at once. A banner derives from a notice on both sides, and a
 * payload holds the list of notices with the app data beside it. Order matters: a struct can hold
 * only types that are already declared above it.
 */
#pragma once
// What the operator tells beside the game server.

#include "platform_sdk/binding/Containers.h"

namespace Morvath {

// Numbers run up from 0, so HarnNoticePage is 4; the unknown kind is fixed at 99, which leaves
// room to add kinds before it without moving it.
enum class HarnNoticeServiceType : int {
    HarnNoticeForceUpdate, HarnNoticeMaintenance, HarnNoticeUpdate, HarnNoticeSystem, HarnNoticePage,
    HarnNoticeUnknown = 99
};
enum class HarnNoticeServiceBoardCategory : int { HarnNoticeBoardNotice, HarnNoticeBoardHelp, HarnNoticeBoardTerms };
// Written out one by one because they run downwards, where an enum by itself would count up.
enum class HarnNoticeServiceError : int {
    HarnNoticeUnknownError = -63744,
    HarnNoticeInitializedError = -63745,
    HarnNoticeNetworkError = -63746,
    HarnNoticeServerError = -63747,
    HarnNoticeParameterError = -63748,
    HarnNoticeNoDataError = -63749
};
// The first five kinds have the same numbers as in HarnNoticeServiceType, TypePage being 4 in
// both. TypeBanner, 5, has no partner there. A record starts with its fields zeroed, so a new
// notice reads TypeForceupdate and not TypeUnknown until its type is set.
enum class NotificationInfo_Type : int {
    TypeForceupdate, TypeMaintenance, TypeUpdate, TypeSystem, TypePage, TypeBanner, TypeUnknown = 99
};
// StatusOpened is 0 and thus the status of a newly made notice.
enum class NotificationInfo_Status : int { StatusOpened, StatusSuspended, StatusDeleted };
// The values 0, 1 and 2 equal the number of buttons in the names. A new banner starts at 0,
// without buttons.
enum class NotificationBannerInfo_Type : int {
    NotificationBannerNoButtonType, NotificationBannerOneButtonType, NotificationBannerTwoButtonType
};

/* Notices have these in common, wherever they come from. Times are the SDK's own. */
#define NOTICE_FIELDS(F, TYPE, STATUS)                                                          \
    F(std::int64_t, NoticeId) F(std::int64_t, Revision) F(STATUS, Status) F(std::string, Title) \
    F(std::string, Content) F(std::string, ContentUrl) F(TYPE, Type) F(std::string, TypeString) \
    F(std::int32_t, Format) F(bool, Immediately) F(bool, StartupOnly) F(bool, Repeat)           \
    F(std::int32_t, Interval) F(std::int64_t, Open) F(std::int64_t, Close) F(std::string, Link) \
    F(std::int32_t, BtnType) F(std::string, MarketAppLink)
/* The SDK's own marks. Two of them are published under a plain name, too. */
#define NOTICE_MARKS(F) F(bool, Confirmed) F(std::int64_t, MarkTime)
// BtnType and MarketAppLink stand in NOTICE_FIELDS too, so they get both plain and underscored
// accessors, which reach the same native field. The marks get the underscored ones only.
#define NOTICE_INNER_ACCESS(F) NOTICE_MARKS(F) F(std::int32_t, BtnType) F(std::string, MarketAppLink)
// Goes to the native field directly, without FromNative and ToNative. That suits numbers, flags
// and strings, which are the same type on both sides; a field that is itself a record would need
// the conversion of SDK_ACCESS_.
#define SDK_INNER_ACCESS_(type, Name)                 \
    type _get##Name() const { return Native().Name; } \
    void _set##Name(const type& value) { Native().Name = value; }

// Puts the notice's own enums into the common list and adds the extras after it.
#define NOTIFICATION_INFO_FIELDS(F)                                  \
    NOTICE_FIELDS(F, NotificationInfo_Type, NotificationInfo_Status) \
    F(StringStringMap, Extras)
#define APP_INFO_FIELDS(F) \
    F(std::string, Version) F(std::string, MarketAppLink) F(std::string, MarketBrowserLink) F(StringStringMap, Extras)
// The list type is written with its namespace because the field has the same name: a class may not
// use a name as a type and then declare it as a member. The count and the two flags are stored
// values; changing the list does not update them.
#define NOTIFICATION_PAYLOAD_FIELDS(F)                                                     \
    F(Morvath::NotificationInfoList, NotificationInfoList) F(NotificationAppInfo, AppInfo) \
    F(std::int32_t, AddedNoticesCount) F(bool, IsMaintenance) F(bool, IsForceUpdate)
// The order is part of the contract: SDK_COLOR fills the native struct by position with r, g, b,
// a. Swapping two entries would compile and silently swap the components.
#define COLOR_FIELDS(F) F(std::uint8_t, R) F(std::uint8_t, G) F(std::uint8_t, B) F(std::uint8_t, A)
#define BANNER_BUTTON_FIELDS(F) F(std::string, ButtonText) F(std::string, ButtonUrl) F(RGBA_8888, ButtonTextColor)
/* A banner's own texts, whichever library's colours it has. */
#define SHOWN_BANNER_FIELDS(F, COLOR)                                                               \
    F(std::string, ViewId) F(COLOR, BackgroundColor) F(std::string, TitleText) F(COLOR, TitleColor) \
    F(std::string, DescriptionText) F(COLOR, DescriptionColor)
// Both buttons are held by value, so they exist, with empty texts, whatever BannerType says. Look
// at BannerType before showing them.
#define NOTIFICATION_BANNER_FIELDS(F)                                            \
    SHOWN_BANNER_FIELDS(F, RGBA_8888) F(NotificationBannerInfo_Type, BannerType) \
    F(NotificationBannerButtonInfo, ButtonInfo1) F(NotificationBannerButtonInfo, ButtonInfo2)

/// Colours read and write their components by name.
#define SDK_COMPONENT_(type, Name)              \
    type Name() const { return Native().Name; } \
    void Set##Name(type value) { Native().Name = value; }
// Makes the native struct and its proxy in one go. A colour made without arguments is all zero,
// alpha included.
#define SDK_COLOR(Class)                                                                                              \
    namespace native {                                                                                                \
    struct Class { SDK_FIELDS(Class, COLOR_FIELDS) };                                                                 \
    }                                                                                                                 \
    class Class : public Record<native::Class> {                                                                      \
    public:                                                                                                           \
        using Record::Record;                                                                                         \
        Class(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a) : Record(new Held{r, g, b, a}, true) {} \
        COLOR_FIELDS(SDK_COMPONENT_)                                                                                  \
        std::string toJson() const { return ColorToJson(R(), G(), B(), A()); }                                        \
    };
// Components 255, 128, 0, 255 give {"r":255,"g":128,"b":0,"a":255}. The ints are written as they
// come, with no check of the range.
std::string ColorToJson(int r, int g, int b, int a);
SDK_COLOR(RGBA_8888)

namespace native {
// The marks are added outside the field list, which keeps them out of the plain accessors. The
// defaulted comparison still covers them: two notices with equal texts differ when only one is
// Confirmed.
struct NotificationInfo { SDK_FIELDS(NotificationInfo, NOTIFICATION_INFO_FIELDS) NOTICE_MARKS(SDK_FIELD_) };
struct NotificationAppInfo { SDK_FIELDS(NotificationAppInfo, APP_INFO_FIELDS) };
struct NotificationBannerButtonInfo { SDK_FIELDS(NotificationBannerButtonInfo, BANNER_BUTTON_FIELDS) };
// Must derive from the native notice: DerivedRecord keeps the pointer as one to the base and casts
// it back down for the banner's fields and for deletion.
struct NotificationBannerInfo : NotificationInfo { SDK_FIELDS(NotificationBannerInfo, NOTIFICATION_BANNER_FIELDS) };
}  // namespace native

/// One notice.
class NotificationInfo : public Record<native::NotificationInfo> {
    SDK_RECORD(NotificationInfo, NOTIFICATION_INFO_FIELDS)
    NOTICE_INNER_ACCESS(SDK_INNER_ACCESS_)
    using Type = NotificationInfo_Type;
    using Status = NotificationInfo_Status;
    StringStringMap extras() const { return getExtras(); }
};
SDK_LIST(NotificationInfoList, NotificationInfo)

/// Where the store has the game.
class NotificationAppInfo : public Record<native::NotificationAppInfo> {
    SDK_RECORD(NotificationAppInfo, APP_INFO_FIELDS)
    StringStringMap extras() const { return getExtras(); }
};

class NotificationBannerButtonInfo : public Record<native::NotificationBannerButtonInfo> {
    SDK_RECORD(NotificationBannerButtonInfo, BANNER_BUTTON_FIELDS)
};

/// A notice that is shown as a banner of a view.
class NotificationBannerInfo : public DerivedRecord<NotificationInfo, native::NotificationBannerInfo> {
public:
    using DerivedRecord::DerivedRecord;
    using NotificationBannerType = NotificationBannerInfo_Type;
    // Expanded by hand, since SDK_RECORD would inherit the constructors of Record and not those of
    // DerivedRecord. The getters of colours and buttons give views, so
    // getButtonInfo1().setButtonText(text) changes this banner itself.
    NOTIFICATION_BANNER_FIELDS(SDK_ACCESS_)
};
SDK_LIST(NotificationBannerInfoList, NotificationBannerInfo)

namespace native {
// Comes after the list class because the field's type is worked out from it.
struct NotificationPayload { SDK_FIELDS(NotificationPayload, NOTIFICATION_PAYLOAD_FIELDS) };
}
/// The answer to a question for notices.
class NotificationPayload : public Record<native::NotificationPayload> {
    SDK_RECORD(NotificationPayload, NOTIFICATION_PAYLOAD_FIELDS)
    Morvath::NotificationInfoList notificationInfoList() const { return getNotificationInfoList(); }
    // A view into the payload, which has to outlive it. Assigning the result to an existing
    // NotificationAppInfo makes a copy of its own; initialising a new variable with it keeps the
    // view.
    NotificationAppInfo appInfo() const { return getAppInfo(); }
};

}  // namespace Morvath
