/*
 * Declares the records and functions for reading the friend list and for sending an action about
 * one user. Both answers hold friends with their jobs, medals and skills, but only the send answer
 * also reports relations and deletions.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiClient.h"

/// Friends: the list, and everything one player asks or answers another.
namespace Ostravins::WebApi::Friend {

struct FriendListRequest {
    RECORD(FriendListRequest, REQUEST_COMMON_FIELDS)
};

// The three per-user lists are marked Whole and have no updated number beside them; only news has
// one.
#define FRIEND_LIST_RESPONSE_FIELDS(F) \
    F(List<Container::UserData>, friends, Required) F(List<Container::UserJob>, uJobs, Whole) \
    F(List<Container::UserMedal>, uMedals, Whole) F(List<Container::UserSkill>, uSkills, Whole) \
    F(List<Container::News>, news) F(uint32_t, updatednews)
struct FriendListResponse {
    ANSWER(FriendListResponse, FRIEND_LIST_RESPONSE_FIELDS)
};

#define FRIEND_SEND_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, uID) F(uint32_t, action)
struct FriendSendRequest {
    RECORD(FriendSendRequest, FRIEND_SEND_REQUEST_FIELDS)
};

// The same per-user lists are unmarked here, and each has its own updated number. Removals arrive
// separately as int64_t lists.
#define FRIEND_SEND_RESPONSE_FIELDS(F) \
    F(List<Container::Relation>, relations) F(List<Container::UserData>, friends) F(List<Container::UserJob>, uJobs) \
    F(List<Container::UserMedal>, uMedals) F(List<Container::UserSkill>, uSkills) F(List<Container::News>, news) \
    F(uint32_t, updatedrelations) F(uint32_t, updatedfriends) F(uint32_t, updateduJobs) F(uint32_t, updateduMedals) \
    F(uint32_t, updateduSkills) F(uint32_t, updatednews) F(List<int64_t>, deletedrelations) \
    F(List<int64_t>, deletedfriends)
struct FriendSendResponse {
    ANSWER(FriendSendResponse, FRIEND_SEND_RESPONSE_FIELDS)
};

// From here on, an unqualified List in this namespace finds this function, so records that use the
// List type belong above it.
void List(ReceivedAction receivedAction, ErrorAction errorAction);
void Send(uint32_t uID, uint32_t action, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Friend
