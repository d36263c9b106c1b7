/*
 * Declares the records and functions for looking up, listing, blocking and reporting players.
 * Answers that carry players repeat one pattern: UserData records come with separate lists of
 * UserJob and UserMedal, whose uID ties each row to its player. Those lists are flat, so a reader
 * must match rows by uID.
 */
#pragma once

#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiClient.h"

/// Other players: finding them, blocking them, reporting them.
namespace Ostravins::WebApi::User {

// Has no field list of its own: the common fields are the whole request, as in UserActivesRequest
// and UserNglistRequest.
struct UserUserDataRequest {
    RECORD(UserUserDataRequest, REQUEST_COMMON_FIELDS)
};

// userdata is one record, not a list, and is marked Required; the two lists are not.
#define USER_USER_DATA_RESPONSE_FIELDS(F) \
    F(Container::UserData, userdata, Required) F(List<Container::UserJob>, uJobs) \
    F(List<Container::UserMedal>, uMedals)
struct UserUserDataResponse {
    ANSWER(UserUserDataResponse, USER_USER_DATA_RESPONSE_FIELDS)
};

// uCode is text, though Search takes a number, because the leading zeros must survive.
#define USER_SEARCH_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(MaybeText, uCode)
struct UserSearchRequest {
    RECORD(UserSearchRequest, USER_SEARCH_REQUEST_FIELDS)
};

#define USER_SEARCH_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, users, Required) F(List<Container::UserJob>, uJobs) \
    F(List<Container::UserMedal>, uMedals)
struct UserSearchResponse {
    ANSWER(UserSearchResponse, USER_SEARCH_RESPONSE_FIELDS)
};

// uID is a list in spite of its name; the single form of Find sends a list of one.
#define USER_FIND_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<int64_t>, uID)
struct UserFindRequest {
    RECORD(UserFindRequest, USER_FIND_REQUEST_FIELDS)
};

// Each of the three lists has an updated number of its own, and no list is marked Required or
// Whole.
#define USER_FIND_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, users) F(List<Container::UserJob>, uJobs) F(List<Container::UserMedal>, uMedals) \
    F(uint32_t, updatedusers) F(uint32_t, updateduJobs) F(uint32_t, updateduMedals)
struct UserFindResponse {
    ANSWER(UserFindResponse, USER_FIND_RESPONSE_FIELDS)
};

struct UserActivesRequest {
    RECORD(UserActivesRequest, REQUEST_COMMON_FIELDS)
};

// All three lists are marked Whole and none has an updated number, the reverse of
// UserFindResponse.
#define USER_ACTIVES_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, users, Whole) F(List<Container::UserJob>, uJobs, Whole) \
    F(List<Container::UserMedal>, uMedals, Whole)
struct UserActivesResponse {
    ANSWER(UserActivesResponse, USER_ACTIVES_RESPONSE_FIELDS)
};

struct UserNglistRequest {
    RECORD(UserNglistRequest, REQUEST_COMMON_FIELDS)
};

#define USER_NGLIST_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, nglist, Whole) F(List<Container::UserJob>, uJobs, Whole) \
    F(List<Container::UserMedal>, uMedals, Whole)
struct UserNglistResponse {
    ANSWER(UserNglistResponse, USER_NGLIST_RESPONSE_FIELDS)
};

// type separates the two uses of this request: ClearNg sets it to 1 and SetNg does not set it.
#define USER_SET_NG_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, uID) F(uint32_t, type)
struct UserSetNgRequest {
    RECORD(UserSetNgRequest, USER_SET_NG_REQUEST_FIELDS)
};

// In UserNglistResponse nglist is marked Whole; here it is not, and updatednglist stands beside it
// instead.
#define USER_SET_NG_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, nglist) F(List<Container::UserJob>, uJobs) F(List<Container::UserMedal>, uMedals) \
    F(uint32_t, updatednglist) F(uint32_t, updateduJobs) F(uint32_t, updateduMedals)
struct UserSetNgResponse {
    ANSWER(UserSetNgResponse, USER_SET_NG_RESPONSE_FIELDS)
};

#define USER_REPORT_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, uID) F(MaybeText, desc)
struct UserReportRequest {
    RECORD(UserReportRequest, USER_REPORT_REQUEST_FIELDS)
};

#define USER_REPORT_RESPONSE_FIELDS(F) F(Container::ResultReport, report, Required)
struct UserReportResponse {
    ANSWER(UserReportResponse, USER_REPORT_RESPONSE_FIELDS)
};

void UserData(ReceivedAction receivedAction, ErrorAction errorAction);
void Search(uint32_t uCode, ReceivedAction receivedAction, ErrorAction errorAction);
// uID values are int64_t in both forms of Find but uint32_t in SetNg, ClearNg and Report, so a
// value above 4294967295 would not survive being passed to those three.
void Find(const engine::List<int64_t>& uID, ReceivedAction receivedAction, ErrorAction errorAction);
void Find(int64_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void Actives(ReceivedAction receivedAction, ErrorAction errorAction);
void Nglist(ReceivedAction receivedAction, ErrorAction errorAction);
void SetNg(uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void ClearNg(uint32_t uID, ReceivedAction receivedAction, ErrorAction errorAction);
void Report(uint32_t uID, const engine::MaybeText& desc, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::User
