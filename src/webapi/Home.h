/*
 * Declares the guild hall's records and the functions that send them. Every call has its own
 * request and answer struct, built from field lists, even where two requests carry the same
 * fields. Many answers pair player data with a responsed or updated number for the same name, so a
 * field and its number should be added or removed together. The check answer gathers much of what
 * the narrower calls return, but with different marks, so code shared between them cannot expect
 * the same fields to be Required.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiClient.h"

/// The guild hall: meals, bonuses, news, missions, medals, and what changed since the last visit.
namespace Ostravins::WebApi::Home {

// old is part of the request, but neither Checkmenu overload sets it.
#define HOME_CHECK_MENU_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, old)
struct HomeCheckMenuRequest {
    RECORD(HomeCheckMenuRequest, HOME_CHECK_MENU_REQUEST_FIELDS)
};

// menus is Required here, while the same list in the check answer is unmarked.
#define HOME_CHECK_MENU_RESPONSE_FIELDS(F) F(List<Container::FoodMenu>, menus, Required)
struct HomeCheckMenuResponse {
    ANSWER(HomeCheckMenuResponse, HOME_CHECK_MENU_RESPONSE_FIELDS)
};

#define HOME_TAKE_FMENU_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, fmID)
struct HomeTakeFMenuRequest {
    RECORD(HomeTakeFMenuRequest, HOME_TAKE_FMENU_REQUEST_FIELDS)
};

// histories is the only field in this header marked Changes, so it should not be handled like the
// unmarked lists without checking what that mark does.
#define HOME_TAKE_FMENU_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::Gold, golds) F(List<Container::History>, histories, Changes) \
    F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(uint32_t, updatedhistories)
struct HomeTakeFMenuResponse {
    ANSWER(HomeTakeFMenuResponse, HOME_TAKE_FMENU_RESPONSE_FIELDS)
};

#define HOME_DRINK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, leID)
struct HomeDrinkRequest {
    RECORD(HomeDrinkRequest, HOME_DRINK_REQUEST_FIELDS)
};

// Here the ElseWhole mark sits on the number, updateditems, not on the list it belongs to.
// leffects has no number of its own.
#define HOME_DRINK_RESPONSE_FIELDS(F) \
    F(List<Container::LimitedEffect>, leffects) F(List<Container::Item>, items) F(uint32_t, updateditems, ElseWhole)
struct HomeDrinkResponse {
    ANSWER(HomeDrinkResponse, HOME_DRINK_RESPONSE_FIELDS)
};

#define HOME_COLLECTION_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, rID)
struct HomeCollectionRequest {
    RECORD(HomeCollectionRequest, HOME_COLLECTION_REQUEST_FIELDS)
};

// Weapons, armors and accessories share one element type, and materials and items share another,
// so the compiler will not notice if two lists of the same type are mixed up. There are no updated
// numbers in this answer.
#define HOME_COLLECTION_RESPONSE_FIELDS(F) \
    F(List<Container::CollectionEquipment>, weapons) F(List<Container::CollectionEquipment>, armors) \
    F(List<Container::CollectionEquipment>, accessories) F(List<Container::CollectionItem>, materials) \
    F(List<Container::CollectionItem>, items) F(List<Container::CollectionEnemy>, enemies)
struct HomeCollectionResponse {
    ANSWER(HomeCollectionResponse, HOME_COLLECTION_RESPONSE_FIELDS)
};

struct HomeCheckBonusRequest {
    RECORD(HomeCheckBonusRequest, REQUEST_COMMON_FIELDS)
};

// login and bonus are Required, while the other bonus lists may be handled as optional. The user,
// golds and gems fields are single records with responsed numbers; the equipment, item, rune and
// recipe lists have updated numbers instead.
#define HOME_CHECK_BONUS_RESPONSE_FIELDS(F) \
    F(Container::LoginData, login, Required) F(List<Container::WeeklyLoginBonus>, wbonuses) \
    F(Container::LoginBonus, bonus, Required) F(List<Container::LoginPackageBonus>, lpbonuses) \
    F(List<Container::CampaignLoginBonus>, lcbonuses) F(Container::UserMain, user) F(Container::Gold, golds) \
    F(Container::Gem, gems) F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) \
    F(List<Container::SkillRune>, srunes) F(List<Container::CompoundRecipe>, recipes) F(uint32_t, responseduser) \
    F(uint32_t, responsedgolds) F(uint32_t, responsedgems) F(uint32_t, updatedequipments) F(uint32_t, updateditems) \
    F(uint32_t, updatedsrunes) F(uint32_t, updatedrecipes)
struct HomeCheckBonusResponse {
    ANSWER(HomeCheckBonusResponse, HOME_CHECK_BONUS_RESPONSE_FIELDS)
};

struct HomeCheckNewsRequest {
    RECORD(HomeCheckNewsRequest, REQUEST_COMMON_FIELDS)
};

// The news list stands alone here, without the updatednews that accompanies it in the clearing and
// reward answers.
#define HOME_CHECK_NEWS_RESPONSE_FIELDS(F) F(List<Container::News>, news)
struct HomeCheckNewsResponse {
    ANSWER(HomeCheckNewsResponse, HOME_CHECK_NEWS_RESPONSE_FIELDS)
};

// The order matters to callers that name members: naID, then jID, then msID, then dmID. The
// ClearNews functions set naID and at most one of jID and msID.
#define HOME_CLEAR_NEWS_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, naID) F(uint32_t, jID) F(List<uint32_t>, msID) F(List<uint32_t>, dmID)
struct HomeClearNewsRequest {
    RECORD(HomeClearNewsRequest, HOME_CLEAR_NEWS_REQUEST_FIELDS)
};

// Clearing news can bring back jobs, skills and missions as well as news. Of the five updated
// numbers, only updatedskills is marked ElseWhole, so skills should not be assumed to behave like
// the rest.
#define HOME_CLEAR_NEWS_RESPONSE_FIELDS(F) \
    F(List<Container::News>, news) F(List<Container::Job>, jobs) F(List<Container::Skill>, skills) \
    F(List<Container::Mission>, missions) F(List<Container::DailyMission>, dmissions) F(uint32_t, updatednews) \
    F(uint32_t, updatedjobs) F(uint32_t, updatedskills, ElseWhole) F(uint32_t, updatedmissions) \
    F(uint32_t, updateddmissions)
struct HomeClearNewsResponse {
    ANSWER(HomeClearNewsResponse, HOME_CLEAR_NEWS_RESPONSE_FIELDS)
};

#define HOME_CLEAR_FIRST_VIEW_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, fvID)
struct HomeClearFirstViewRequest {
    RECORD(HomeClearFirstViewRequest, HOME_CLEAR_FIRST_VIEW_REQUEST_FIELDS)
};

// Only jobs and medals come back, each with its updated number, even though the request names its
// entries by fvID alone.
#define HOME_CLEAR_FIRST_VIEW_RESPONSE_FIELDS(F) \
    F(List<Container::Job>, jobs) F(List<Container::Medal>, medals) F(uint32_t, updatedjobs) \
    F(uint32_t, updatedmedals)
struct HomeClearFirstViewResponse {
    ANSWER(HomeClearFirstViewResponse, HOME_CLEAR_FIRST_VIEW_RESPONSE_FIELDS)
};

struct HomeCheckMissionRequest {
    RECORD(HomeCheckMissionRequest, REQUEST_COMMON_FIELDS)
};

// Both updated numbers are marked ElseWhole. The same two numbers appear without that mark in the
// news-clearing answer, so the mark belongs to this answer and not to the field name.
#define HOME_CHECK_MISSION_RESPONSE_FIELDS(F) \
    F(List<Container::Mission>, missions) F(List<Container::DailyMission>, dmissions) \
    F(uint32_t, updatedmissions, ElseWhole) F(uint32_t, updateddmissions, ElseWhole)
struct HomeCheckMissionResponse {
    ANSWER(HomeCheckMissionResponse, HOME_CHECK_MISSION_RESPONSE_FIELDS)
};

#define HOME_MISSION_REWARD_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, msID)
struct HomeMissionRewardRequest {
    RECORD(HomeMissionRewardRequest, HOME_MISSION_REWARD_REQUEST_FIELDS)
};

// Holds the same reward fields as the medal reward answer, with missions in place of medals. A new
// kind of reward would need its list and its number in both.
#define HOME_MISSION_REWARD_RESPONSE_FIELDS(F) \
    F(List<Container::Mission>, missions) F(Container::UserMain, user) F(Container::Gold, golds) \
    F(Container::Gem, gems) F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) \
    F(List<Container::SkillRune>, srunes) F(List<Container::CompoundRecipe>, recipes) F(List<Container::News>, news) \
    F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(uint32_t, responsedgems) F(uint32_t, updatedmissions) \
    F(uint32_t, updatedequipments) F(uint32_t, updateditems) F(uint32_t, updatedsrunes) F(uint32_t, updatedrecipes) \
    F(uint32_t, updatednews)
struct HomeMissionRewardResponse {
    ANSWER(HomeMissionRewardResponse, HOME_MISSION_REWARD_RESPONSE_FIELDS)
};

struct HomeCheckMedalRequest {
    RECORD(HomeCheckMedalRequest, REQUEST_COMMON_FIELDS)
};

// Medals come without an updated number here, whereas the first-view and medal reward answers
// include updatedmedals.
#define HOME_CHECK_MEDAL_RESPONSE_FIELDS(F) F(List<Container::Medal>, medals)
struct HomeCheckMedalResponse {
    ANSWER(HomeCheckMedalResponse, HOME_CHECK_MEDAL_RESPONSE_FIELDS)
};

#define HOME_MEDAL_REWARD_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, mdID)
struct HomeMedalRewardRequest {
    RECORD(HomeMedalRewardRequest, HOME_MEDAL_REWARD_REQUEST_FIELDS)
};

// The fields are those of the mission reward answer in a slightly different order: news sits next
// to medals at the front. Code should go by name, not by position.
#define HOME_MEDAL_REWARD_RESPONSE_FIELDS(F) \
    F(List<Container::Medal>, medals) F(List<Container::News>, news) F(Container::UserMain, user) \
    F(Container::Gold, golds) F(Container::Gem, gems) F(List<Container::Equipment>, equipments) \
    F(List<Container::Item>, items) F(List<Container::SkillRune>, srunes) F(List<Container::CompoundRecipe>, recipes) \
    F(uint32_t, responseduser) F(uint32_t, responsedgolds) F(uint32_t, responsedgems) F(uint32_t, updatedmedals) \
    F(uint32_t, updatednews) F(uint32_t, updatedequipments) F(uint32_t, updateditems) F(uint32_t, updatedsrunes) \
    F(uint32_t, updatedrecipes)
struct HomeMedalRewardResponse {
    ANSWER(HomeMedalRewardResponse, HOME_MEDAL_REWARD_RESPONSE_FIELDS)
};

struct HomeAchievementRequest {
    RECORD(HomeAchievementRequest, REQUEST_COMMON_FIELDS)
};

// The element type is spelled Achivement, while the field is achievements; both spellings must be
// kept.
#define HOME_ACHIEVEMENT_RESPONSE_FIELDS(F) F(List<Container::Achivement>, achievements)
struct HomeAchievementResponse {
    ANSWER(HomeAchievementResponse, HOME_ACHIEVEMENT_RESPONSE_FIELDS)
};

struct HomeAnnounceRequest {
    RECORD(HomeAnnounceRequest, REQUEST_COMMON_FIELDS)
};

#define HOME_ANNOUNCE_RESPONSE_FIELDS(F) F(List<Container::Announce>, announces)
struct HomeAnnounceResponse {
    ANSWER(HomeAnnounceResponse, HOME_ANNOUNCE_RESPONSE_FIELDS)
};

#define HOME_CLEAR_ANNOUNCE_NEWS_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, anAid)
struct HomeClearAnnounceNewsRequest {
    RECORD(HomeClearAnnounceNewsRequest, HOME_CLEAR_ANNOUNCE_NEWS_REQUEST_FIELDS)
};

// Announcements and news are both returned, each with its own updated number, so clearing
// announcements can also change the news a client holds.
#define HOME_CLEAR_ANNOUNCE_NEWS_RESPONSE_FIELDS(F) \
    F(List<Container::Announce>, announces) F(List<Container::News>, news) F(uint32_t, updatedannounces) \
    F(uint32_t, updatednews)
struct HomeClearAnnounceNewsResponse {
    ANSWER(HomeClearAnnounceNewsResponse, HOME_CLEAR_ANNOUNCE_NEWS_RESPONSE_FIELDS)
};

struct HomeBannerRequest {
    RECORD(HomeBannerRequest, REQUEST_COMMON_FIELDS)
};

#define HOME_BANNER_RESPONSE_FIELDS(F) F(List<Container::Banner>, banners)
struct HomeBannerResponse {
    ANSWER(HomeBannerResponse, HOME_BANNER_RESPONSE_FIELDS)
};

struct HomeRoutineRequest {
    RECORD(HomeRoutineRequest, REQUEST_COMMON_FIELDS)
};

// The only answer in this header whose single field is a bool. It is marked Required.
#define HOME_ROUTINE_RESPONCE_FIELDS(F) F(bool, purchaseCheck, Required)
struct HomeRoutineResponce {
    ANSWER(HomeRoutineResponce, HOME_ROUTINE_RESPONCE_FIELDS)
};

// This has the same fields as the collection request but is a separate type, so changing one list
// leaves the other alone.
#define HOME_CHECK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, rID)
struct HomeCheckRequest {
    RECORD(HomeCheckRequest, HOME_CHECK_REQUEST_FIELDS)
};

// This is the widest answer here. It contains every field of the bonus check, yet login and bonus
// lose their Required mark, and menus does too compared with the menu check. Missions, medals,
// banners, news and announcements have no updated numbers, while equipment, items, runes and
// recipes do. A handler should therefore not assume that any given part is present.
#define HOME_CHECK_RESPONCE_FIELDS(F) \
    F(uint32_t, timeBase) F(List<Container::Medal>, medals) F(List<Container::Banner>, banners) \
    F(List<Container::FoodMenu>, menus) F(List<Container::Mission>, missions) \
    F(List<Container::DailyMission>, dmissions) F(List<Container::News>, news) F(List<Container::Announce>, announces) \
    F(Container::LoginData, login) F(List<Container::WeeklyLoginBonus>, wbonuses) F(Container::LoginBonus, bonus) \
    F(List<Container::LoginPackageBonus>, lpbonuses) F(List<Container::CampaignLoginBonus>, lcbonuses) \
    F(Container::UserMain, user) F(Container::Gold, golds) F(Container::Gem, gems) \
    F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) F(List<Container::SkillRune>, srunes) \
    F(List<Container::CompoundRecipe>, recipes) F(Container::MatchingPoint, resultMP) \
    F(Container::ClanDetail, clandetail) F(List<Container::ShopMenu>, purchases) F(uint32_t, responseduser) \
    F(uint32_t, responsedgolds) F(uint32_t, responsedgems) F(uint32_t, updatedequipments) F(uint32_t, updateditems) \
    F(uint32_t, updatedsrunes) F(uint32_t, updatedrecipes) F(uint32_t, responsedresultMP)
struct HomeCheckResponce {
    ANSWER(HomeCheckResponce, HOME_CHECK_RESPONCE_FIELDS)
};

// This request lists its own fields instead of starting with REQUEST_COMMON_FIELDS, so a change to
// the common list does not reach it. Anything that must also apply here has to be added by hand.
#define HOME_RECEIVELPBONUS_REQUEST_FIELDS(F) F(int64_t, viewerID) F(MaybeText, sk)
struct HomeReceivelpbonusRequest {
    RECORD(HomeReceivelpbonusRequest, HOME_RECEIVELPBONUS_REQUEST_FIELDS)
};

// A subset of the bonus check's answer: it keeps lpbonuses and the player data with its numbers,
// and leaves out login, wbonuses, bonus and lcbonuses.
#define HOME_RECEIVELPBONUS_RESPONSE_FIELDS(F) \
    F(List<Container::LoginPackageBonus>, lpbonuses) F(Container::UserMain, user) F(Container::Gold, golds) \
    F(Container::Gem, gems) F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) \
    F(List<Container::SkillRune>, srunes) F(List<Container::CompoundRecipe>, recipes) F(uint32_t, responseduser) \
    F(uint32_t, responsedgolds) F(uint32_t, responsedgems) F(uint32_t, updatedequipments) F(uint32_t, updateditems) \
    F(uint32_t, updatedsrunes) F(uint32_t, updatedrecipes)
struct HomeReceivelpbonusResponse {
    ANSWER(HomeReceivelpbonusResponse, HOME_RECEIVELPBONUS_RESPONSE_FIELDS)
};

void Checkmenu(ReceivedAction receivedAction, ErrorAction errorAction);
// The number exists only in the signature; the call behaves exactly like the overload above.
void Checkmenu(uint32_t, ReceivedAction receivedAction, ErrorAction errorAction);
void TakeFMenu(uint32_t fmID, ReceivedAction receivedAction, ErrorAction errorAction);
void Drink(uint32_t leID, ReceivedAction receivedAction, ErrorAction errorAction);
void Collection(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction);
void CheckBonus(ReceivedAction receivedAction, ErrorAction errorAction);
void CheckNews(ReceivedAction receivedAction, ErrorAction errorAction);
void ClearNews(uint32_t naID, ReceivedAction receivedAction, ErrorAction errorAction);
// Because jID and the list version of this call share a name, the type of the second argument
// decides which field is filled.
void ClearNews(uint32_t naID, uint32_t jID, ReceivedAction receivedAction, ErrorAction errorAction);
void ClearNews(uint32_t naID, const engine::List<uint32_t>& msID, ReceivedAction receivedAction,
               ErrorAction errorAction);
void ClearFirstView(const engine::List<uint32_t>& fvID, ReceivedAction receivedAction, ErrorAction errorAction);
void CheckMission(ReceivedAction receivedAction, ErrorAction errorAction);
void MissionReward(uint32_t msID, ReceivedAction receivedAction, ErrorAction errorAction);
void CheckMedal(ReceivedAction receivedAction, ErrorAction errorAction);
void MedalReward(uint32_t mdID, ReceivedAction receivedAction, ErrorAction errorAction);
void Achievement(ReceivedAction receivedAction, ErrorAction errorAction);
void Announce(ReceivedAction receivedAction, ErrorAction errorAction);
void ClearAnnounceNews(const engine::List<uint32_t>& anAid, ReceivedAction receivedAction, ErrorAction errorAction);
void Banner(ReceivedAction receivedAction, ErrorAction errorAction);
void routine(ReceivedAction receivedAction, ErrorAction errorAction);
void Check(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction);
// Shorthand for Check with a fixed set of IDs; use Check itself to ask for fewer.
void CheckAll(ReceivedAction receivedAction, ErrorAction errorAction);
void HomeReceivelpbonus(ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Home
