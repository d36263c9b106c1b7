/*
 * Turns each guild hall action into one request: a function fills the matching record, then passes
 * it to SendRequest with a path and both callbacks. Most functions are independent of one another,
 * but one Checkmenu overload and CheckAll work by calling a sibling. The functions return nothing,
 * so results and errors reach the caller only through the callbacks. The tables at the top tie
 * each record to the field list its struct was built from.
 */
#include "webapi/Home.h"

namespace Ostravins::WebApi::Home {

// Each table has to name the same field list as the struct's RECORD or ANSWER line in the header,
// or the two would describe different fields. Request tables pass nullptr as the third argument,
// while answer tables pass a string. The spelling must match too, including Responce in the
// routine and check records.
RECORD_TABLE(HomeCheckMenuRequest, HOME_CHECK_MENU_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeCheckMenuResponse, HOME_CHECK_MENU_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeTakeFMenuRequest, HOME_TAKE_FMENU_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeTakeFMenuResponse, HOME_TAKE_FMENU_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeDrinkRequest, HOME_DRINK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeDrinkResponse, HOME_DRINK_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeCollectionRequest, HOME_COLLECTION_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeCollectionResponse, HOME_COLLECTION_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeCheckBonusRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeCheckBonusResponse, HOME_CHECK_BONUS_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeCheckNewsRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeCheckNewsResponse, HOME_CHECK_NEWS_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeClearNewsRequest, HOME_CLEAR_NEWS_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeClearNewsResponse, HOME_CLEAR_NEWS_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeClearFirstViewRequest, HOME_CLEAR_FIRST_VIEW_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeClearFirstViewResponse, HOME_CLEAR_FIRST_VIEW_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeCheckMissionRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeCheckMissionResponse, HOME_CHECK_MISSION_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeMissionRewardRequest, HOME_MISSION_REWARD_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeMissionRewardResponse, HOME_MISSION_REWARD_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeCheckMedalRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeCheckMedalResponse, HOME_CHECK_MEDAL_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeMedalRewardRequest, HOME_MEDAL_REWARD_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeMedalRewardResponse, HOME_MEDAL_REWARD_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeAchievementRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeAchievementResponse, HOME_ACHIEVEMENT_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeAnnounceRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeAnnounceResponse, HOME_ANNOUNCE_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeClearAnnounceNewsRequest, HOME_CLEAR_ANNOUNCE_NEWS_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeClearAnnounceNewsResponse, HOME_CLEAR_ANNOUNCE_NEWS_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeBannerRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeBannerResponse, HOME_BANNER_RESPONSE_FIELDS, "")
RECORD_TABLE(HomeRoutineRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(HomeRoutineResponce, HOME_ROUTINE_RESPONCE_FIELDS, "")
RECORD_TABLE(HomeCheckRequest, HOME_CHECK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeCheckResponce, HOME_CHECK_RESPONCE_FIELDS, "")
RECORD_TABLE(HomeReceivelpbonusRequest, HOME_RECEIVELPBONUS_REQUEST_FIELDS, nullptr)
RECORD_TABLE(HomeReceivelpbonusResponse, HOME_RECEIVELPBONUS_RESPONSE_FIELDS, "")

void Checkmenu(ReceivedAction receivedAction, ErrorAction errorAction) {
    // Both callbacks arrive by value and are moved onward, so nothing after this call may use
    // them. The braces leave every request field, old included, at its default.
    WebApiClient::SendRequest(
        "home/checkmenu", HomeCheckMenuRequest{}, std::move(receivedAction), std::move(errorAction));
}

// The number is unnamed and has no effect: Checkmenu(5, ...) sends the same request as the
// overload without it.
void Checkmenu(uint32_t, ReceivedAction receivedAction, ErrorAction errorAction) {
    Checkmenu(std::move(receivedAction), std::move(errorAction));
}

void TakeFMenu(uint32_t fmID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/takefmenu", HomeTakeFMenuRequest{.fmID = fmID}, std::move(receivedAction), std::move(errorAction));
}

void Drink(uint32_t leID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/drink", HomeDrinkRequest{.leID = leID}, std::move(receivedAction), std::move(errorAction));
}

void Collection(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // The list goes out as given. Nothing here drops duplicates or stops an empty list, so a call
    // with no IDs still sends a request.
    WebApiClient::SendRequest(
        "home/collection", HomeCollectionRequest{.rID = rID}, std::move(receivedAction), std::move(errorAction));
}

void CheckBonus(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/checkbonus", HomeCheckBonusRequest{}, std::move(receivedAction), std::move(errorAction));
}

void CheckNews(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/checknews", HomeCheckNewsRequest{}, std::move(receivedAction), std::move(errorAction));
}

void ClearNews(uint32_t naID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // The braces around naID wrap the single number in a list, because the request field holds
    // several: naID 7 is sent as a list containing just 7. jID, msID and dmID keep their defaults.
    WebApiClient::SendRequest(
        "home/clearnews", HomeClearNewsRequest{.naID = {naID}}, std::move(receivedAction), std::move(errorAction));
}

void ClearNews(uint32_t naID, uint32_t jID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Designated initializers must follow the order in which members are declared, so naID has to
    // stay ahead of jID in the header's field list for this to compile.
    WebApiClient::SendRequest("home/clearnews", HomeClearNewsRequest{.naID = {naID}, .jID = jID},
                              std::move(receivedAction), std::move(errorAction));
}

// A braced list with one number does not reach this overload. ClearNews(7, {3}, ...) converts {3}
// straight to uint32_t and picks the jID version, as does an empty {}, which gives jID 0. Two or
// more numbers, as in {3, 4}, do come here. Pass a named engine::List to be sure of this overload.
void ClearNews(uint32_t naID, const engine::List<uint32_t>& msID, ReceivedAction receivedAction,
               ErrorAction errorAction) {
    WebApiClient::SendRequest("home/clearnews", HomeClearNewsRequest{.naID = {naID}, .msID = msID},
                              std::move(receivedAction), std::move(errorAction));
}

void ClearFirstView(const engine::List<uint32_t>& fvID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // These requests stay plain aggregates: giving the record a constructor would break the .fvID
    // form used here and in the other wrappers.
    WebApiClient::SendRequest("home/clearfirstview", HomeClearFirstViewRequest{.fvID = fvID}, std::move(receivedAction),
                              std::move(errorAction));
}

void CheckMission(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/checkmission", HomeCheckMissionRequest{}, std::move(receivedAction), std::move(errorAction));
}

void MissionReward(uint32_t msID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Takes one mission ID per call, so claiming several rewards means several requests, each with
    // its own callbacks.
    WebApiClient::SendRequest("home/missionreward", HomeMissionRewardRequest{.msID = msID}, std::move(receivedAction),
                              std::move(errorAction));
}

void CheckMedal(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/checkmedal", HomeCheckMedalRequest{}, std::move(receivedAction), std::move(errorAction));
}

void MedalReward(uint32_t mdID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/medalreward", HomeMedalRewardRequest{.mdID = mdID}, std::move(receivedAction), std::move(errorAction));
}

void Achievement(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/achievement", HomeAchievementRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Announce(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/announce", HomeAnnounceRequest{}, std::move(receivedAction), std::move(errorAction));
}

void ClearAnnounceNews(const engine::List<uint32_t>& anAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    // anAid is a list, like fvID above, so several announcements can be cleared in one request.
    // ClearNews differs in taking a single naID and building the list itself.
    WebApiClient::SendRequest("home/clearannouncenews", HomeClearAnnounceNewsRequest{.anAid = anAid},
                              std::move(receivedAction), std::move(errorAction));
}

void Banner(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("home/banner", HomeBannerRequest{}, std::move(receivedAction), std::move(errorAction));
}

// The lower-case name is part of the interface, and callers must spell it this way.
void routine(ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest("home/routine", HomeRoutineRequest{}, std::move(receivedAction), std::move(errorAction));
}

// Takes the same kind of rID list as Collection but sends it to a different path and in a
// different request type, so the two are not interchangeable.
void Check(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "home/check", HomeCheckRequest{.rID = rID}, std::move(receivedAction), std::move(errorAction));
}

void CheckAll(ReceivedAction receivedAction, ErrorAction errorAction) {
    // The braces build a temporary list of seven IDs, 102 to 108 inclusive, which lives until
    // Check returns. An ID added later is not picked up by itself; it has to be written into this
    // list.
    Check({102, 103, 104, 105, 106, 107, 108}, std::move(receivedAction), std::move(errorAction));
}

void HomeReceivelpbonus(ReceivedAction receivedAction, ErrorAction errorAction) {
    // The request is sent with its defaults: this function sets neither viewerID nor sk.
    WebApiClient::SendRequest(
        "home/receivelpbonus", HomeReceivelpbonusRequest{}, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Home
