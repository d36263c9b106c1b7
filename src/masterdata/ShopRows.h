#pragma once
// Shops, gacha, bonuses, missions and what players show each other.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define PAYMENT_ITEM_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, TotalCoin) TEXT(ItemID) TEXT(CoinType) TEXT(Cpid) COLUMN(uint16_t, Charged) \
    COLUMN(uint16_t, Free) COLUMN(uint16_t, GemP) COLUMN(uint16_t, GemF) COLUMN(uint16_t, CrystalPoint) \
    COLUMN(uint8_t, Platform) TEXT(Icon) COLUMN(uint16_t, PackageId) TEXT(JPY)
struct PaymentItem { ROW(PaymentItem, PAYMENT_ITEM_COLUMNS) };

#define GOLD_EXCHANGE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) TEXT(ItemID) TEXT(CoinType) COLUMN(uint32_t, NameMsgId) COLUMN(uint32_t, DescMsgId) \
    COLUMN(uint32_t, GoldBase) COLUMN(uint32_t, GoldExtra) COLUMN(uint32_t, SalePrice) TEXT(Icon)
struct GoldExchange { ROW(GoldExchange, GOLD_EXCHANGE_COLUMNS) };

#define SHOP_MENU_LIST_PAY_IN_CURRENCY_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(int16_t, SortNo) COLUMN(uint32_t, ItemSetId) COLUMN(uint8_t, StockNumber) \
    COLUMN(uint8_t, SaleMode) COLUMN(uint16_t, LoginPackageId) COLUMN(uint32_t, SaleStartDateTime) \
    COLUMN(uint32_t, SaleEndDateTime) COLUMN(uint32_t, SalePrice) TEXT(Banner) TEXT(DetailPath)
struct ShopMenuListPayInCurrency { ROW(ShopMenuListPayInCurrency, SHOP_MENU_LIST_PAY_IN_CURRENCY_COLUMNS) };

#define SHOP_MENU_LIST_PAY_IN_GEM_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, Charged) TEXT(ItemID) TEXT(CoinType) TEXT(Cpid) COLUMN(uint16_t, Free) \
    COLUMN(int16_t, SortNo) COLUMN(uint32_t, ItemSetId) COLUMN(uint32_t, SalePrice) COLUMN(uint8_t, StockNumber)
struct ShopMenuListPayInGem { ROW(ShopMenuListPayInGem, SHOP_MENU_LIST_PAY_IN_GEM_COLUMNS) };

#define SHOP_MENU_LIST_PAY_IN_GOLD_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(int16_t, SortNo) ARRAY(uint8_t, SaleGrRange) COLUMN(uint32_t, ItemSetId) \
    COLUMN(uint8_t, SaleMode) COLUMN(uint8_t, StockNumber) COLUMN(uint16_t, Weight) COLUMN(uint32_t, SalePrice)
struct ShopMenuListPayInGold { ROW(ShopMenuListPayInGold, SHOP_MENU_LIST_PAY_IN_GOLD_COLUMNS) };

#define SHOP_MENU_LIST_PAY_IN_ORB_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(int16_t, SortNo) COLUMN(uint32_t, ItemSetId) COLUMN(uint8_t, SaleMode) \
    COLUMN(uint8_t, StockNumber) COLUMN(uint32_t, SalePrice) COLUMN(uint32_t, SaleStartDateTime) \
    COLUMN(uint32_t, SaleEndDateTime)
struct ShopMenuListPayInOrb { ROW(ShopMenuListPayInOrb, SHOP_MENU_LIST_PAY_IN_ORB_COLUMNS) };

#define CRYSTAL_POINT_ITEM_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, RequirePoint) COLUMN(uint32_t, ExchangeItemSetID)
struct CrystalPointItem { ROW(CrystalPointItem, CRYSTAL_POINT_ITEM_COLUMNS) };

// Key: group id << 16 | id.
#define GACHA_NORMAL_SETTING_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, gachaId) COLUMN(uint16_t, menuId) COLUMN(int16_t, SortNo) TEXT(BannerJA) \
    TEXT(InformationPath) TEXT(ProbabilityPath) COLUMN(uint8_t, SelectNum) COLUMN(uint8_t, RequireTicketNum) \
    COLUMN(uint8_t, GachaType) COLUMN(uint8_t, SelectButtonID) COLUMN(uint32_t, TicketSpeechBalloonMessageID) \
    COLUMN(uint32_t, CrystalSpeechBalloonMessageID) COLUMN(uint32_t, HeadlineMessageID) \
    COLUMN(uint32_t, RequireEventID) COLUMN(uint32_t, RequireCrystal) COLUMN(uint8_t, TitleColorID) \
    COLUMN(uint8_t, TicketSpeechBalloonColorID) COLUMN(uint8_t, CrystalSpeechBalloonColorID) \
    COLUMN(uint8_t, ExecuteCount) COLUMN(uint32_t, MsgCaptionID) ARRAY(uint32_t, PageViewID) \
    COLUMN(uint32_t, RequireJobID) COLUMN(uint32_t, EventStartDateTime) COLUMN(uint32_t, EventEndDateTime) \
    COLUMN(uint32_t, RequireTicketID) COLUMN(int8_t, IsPaymentRestrict) COLUMN(int8_t, IsDailyFreePass)
struct GachaNormalSetting { ROW(GachaNormalSetting, GACHA_NORMAL_SETTING_COLUMNS) };

#define GACHA_NORMAL_VIEW_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) ARRAY(uint8_t, Type) ARRAY(uint32_t, AvaterImage) ARRAY(uint8_t, RecommendItemCategory) \
    ARRAY(uint32_t, RecommendItemID) ARRAY(uint8_t, FrameUiImage) ARRAY(std::string, BackgroundUiImage)
struct GachaNormalViewList { ROW(GachaNormalViewList, GACHA_NORMAL_VIEW_LIST_COLUMNS) };

#define GACHA_NORMAL_AVATER_IMAGE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) ARRAY(uint8_t, RecommendItemCategory) ARRAY(uint32_t, RecommendItemID)
struct GachaNormalAvaterImage { ROW(GachaNormalAvaterImage, GACHA_NORMAL_AVATER_IMAGE_COLUMNS) };

#define LOGIN_BONUS_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint8_t, Category) COLUMN(uint8_t, WeeksToRotate) COLUMN(uint8_t, Priority) \
    COLUMN(uint32_t, StartTime) COLUMN(uint32_t, EndTime) COLUMN(uint32_t, ItemSetDay1) \
    COLUMN(uint32_t, ItemSetDay2) COLUMN(uint32_t, ItemSetDay3) COLUMN(uint32_t, ItemSetDay4) \
    COLUMN(uint32_t, ItemSetDay5) COLUMN(uint32_t, ItemSetDay6) COLUMN(uint32_t, ItemSetDay7)
struct LoginBonus { ROW(LoginBonus, LOGIN_BONUS_COLUMNS) };

#define LOGIN_BONUS_CAMPAIGN_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint8_t, campaignType) COLUMN(uint8_t, Priority) COLUMN(uint32_t, NameMsgId) \
    COLUMN(uint32_t, StartTime) COLUMN(uint32_t, EndTime) COLUMN(uint32_t, pboxTitleMsgID) \
    COLUMN(uint32_t, pboxDiscriptionMsgID) TEXT(TitleImage)
struct LoginBonusCampaign { ROW(LoginBonusCampaign, LOGIN_BONUS_CAMPAIGN_COLUMNS) };

#define LOGIN_BONUS_DAYS_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint16_t, Logins) COLUMN(uint32_t, ItemSetId)
struct LoginBonusDays { ROW(LoginBonusDays, LOGIN_BONUS_DAYS_COLUMNS) };

#define LOGIN_BONUS_MANAGEMENT_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint16_t, Duration) ARRAY(uint32_t, RewardId) TEXT(IconImage)
struct LoginBonusManagement { ROW(LoginBonusManagement, LOGIN_BONUS_MANAGEMENT_COLUMNS) };

#define LOGIN_PACKAGE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, ValidityDays) ARRAY(uint32_t, ItemSetIds) ARRAY(uint8_t, Rarity)
struct LoginPackage { ROW(LoginPackage, LOGIN_PACKAGE_COLUMNS) };

#define MISSION_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint8_t, MissionType) COLUMN(int16_t, SortNo) COLUMN(uint32_t, MsgTypeNameId) \
    ARRAY(uint8_t, MissionToOpen) COLUMN(uint32_t, JobToOpen) ARRAY(uint16_t, WorldToOpen) \
    COLUMN(uint16_t, JobLvAnyToOpen) COLUMN(int8_t, IsOpenAchieved) COLUMN(uint16_t, CheckApi) \
    COLUMN(alignas(4) uint8_t, CheckType) COLUMN(uint32_t, CheckX) COLUMN(uint32_t, CheckY) COLUMN(uint32_t, CheckZ) \
    ARRAY(uint32_t, SupportArray) COLUMN(uint32_t, ItemSetId) COLUMN(uint32_t, MsgNameId) \
    COLUMN(uint32_t, MsgCondId) COLUMN(uint32_t, MsgRewardId) COLUMN(uint32_t, MsgHintId) \
    COLUMN(uint32_t, MissionJoinPageId)
struct MissionList { ROW(MissionList, MISSION_LIST_COLUMNS) };

#define DAILY_MISSION_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(int16_t, SortNo) COLUMN(uint16_t, AreaToOpen) COLUMN(uint16_t, MissionArea) \
    ARRAY(uint16_t, JobLevelToOpen) COLUMN(uint8_t, Group) COLUMN(uint8_t, Weight) \
    COLUMN(alignas(4) uint8_t, CheckType) COLUMN(uint32_t, CheckX) COLUMN(uint32_t, CheckY) \
    ARRAY(uint32_t, SupportArray) COLUMN(uint32_t, RewardExp) COLUMN(uint8_t, RewardType) \
    COLUMN(uint32_t, RewardValue) COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, MsgCondId) \
    COLUMN(uint32_t, MsgRewardId) COLUMN(uint32_t, MsgHintId)
struct DailyMissionList { ROW(DailyMissionList, DAILY_MISSION_LIST_COLUMNS) };

#define ACHIEVEMENT_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint8_t, Category) COLUMN(int16_t, SortNo) COLUMN(uint8_t, CheckType) \
    COLUMN(uint32_t, CheckX) COLUMN(uint32_t, CheckY) COLUMN(uint32_t, CheckZ) ARRAY(uint32_t, SupportArray) \
    COLUMN(uint32_t, MsgNameId) COLUMN(uint8_t, SubCategory) COLUMN(uint8_t, DefaultHide) \
    ARRAY(uint32_t, TrophyValues)
struct AchievementList { ROW(AchievementList, ACHIEVEMENT_LIST_COLUMNS) };

#define MEDAL_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(int16_t, SortNo) COLUMN(uint8_t, CheckType) COLUMN(uint32_t, CheckX) \
    COLUMN(uint32_t, CheckY) COLUMN(uint32_t, CheckZ) ARRAY(uint32_t, SupportArray) COLUMN(uint32_t, ItemSetId) \
    COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, MsgDescId) TEXT(Icon)
struct MedalList { ROW(MedalList, MEDAL_LIST_COLUMNS) };

#define FRIEND_RANK_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, Rank) COLUMN(uint8_t, ExpBonus) COLUMN(uint16_t, RequestPt)
struct FriendRank { ROW(FriendRank, FRIEND_RANK_COLUMNS) };

#define FUNCTION_RESTRICTION_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, ReleaseEventID) COLUMN(uint32_t, Flg)
struct FunctionRestriction { ROW(FunctionRestriction, FUNCTION_RESTRICTION_COLUMNS) };

#define MAIL_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(Title) TEXT(Message) COLUMN(uint32_t, RewardId1) COLUMN(uint32_t, RewardId2) \
    COLUMN(uint32_t, RewardId3)
struct MailData { ROW(MailData, MAIL_DATA_COLUMNS) };

#define MAIL_DELIVERY_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, MailType) COLUMN(uint8_t, value) COLUMN(uint32_t, UserSegmentId) \
    COLUMN(uint32_t, TargetMailId)
struct MailDeliveryData { ROW(MailDeliveryData, MAIL_DELIVERY_DATA_COLUMNS) };

#define USER_SEGMENT_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, MinLoginDays) COLUMN(uint16_t, MaxLoginDays) \
    COLUMN(uint16_t, MinRegistrationDate) COLUMN(uint16_t, MaxRegistrationDate) COLUMN(uint8_t, Device) \
    COLUMN(uint32_t, MinGameProgress) COLUMN(uint32_t, MaxGameProgress)
struct UserSegmentData { ROW(UserSegmentData, USER_SEGMENT_DATA_COLUMNS) };

#define BANNER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(int16_t, SortNo) COLUMN(uint32_t, BannerAttribute) \
    COLUMN(uint32_t, BannerTransitionType) COLUMN(uint32_t, TransitionID1) COLUMN(uint32_t, TransitionID2) \
    COLUMN(uint8_t, Category) COLUMN(int8_t, IsHidden) TEXT(BannerImage)
struct BannerData { ROW(BannerData, BANNER_DATA_COLUMNS) };

#define BANNER_MANAGEMENT_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint16_t, UserSegmentId) COLUMN(uint16_t, DisplayLocationId) TEXT(BannerImage) \
    COLUMN(uint8_t, MapPoint) COLUMN(uint8_t, OptionParam)
struct BannerManagement { ROW(BannerManagement, BANNER_MANAGEMENT_COLUMNS) };

#define CHAT_STAMP_CATEGORY_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(StampCategoryIconName)
struct ChatStampCategory { ROW(ChatStampCategory, CHAT_STAMP_CATEGORY_COLUMNS) };

#define CHAT_STAMP_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, StampMessageId) COLUMN(uint32_t, StampCategory) TEXT(StampFileName)
struct ChatStampData { ROW(ChatStampData, CHAT_STAMP_DATA_COLUMNS) };

}  // namespace Ostravins::Master
