/*
 * Declares plain data records for players, quest rooms, worlds, chat messages and clans. Each is
 * written as a field list macro that applies F to a type, a name and, for some fields, a mark such
 * as Key; further parts of a key are marked Key2, Key3 and so on. WIRE_RECORD takes the list
 * inside the struct, and RECORD_TABLE in SocialRecords.cpp takes it again for the table. User.h
 * builds several of its answers from these records.
 */
#pragma once

#include "webapi/WireRecord.h"

namespace Ostravins::WebApi::Container {

// slot1 to slot4 are lists, while slot is a single number, so they are easy to mix up. Most lists
// hold uint32_t, but pskills and maps hold int64_t and could lose high bits if copied into the
// narrower type.
#define USER_DATA_FIELDS(F) \
    F(uint32_t, uID, Key) F(MaybeText, uName) F(uint32_t, geID) F(uint32_t, hID) F(uint32_t, hcID) F(uint32_t, scID) \
    F(uint32_t, ecID) F(uint32_t, voID) F(uint32_t, hidehelm) F(uint32_t, jID) F(uint32_t, jLV) F(uint32_t, score) \
    F(uint32_t, gRank) F(uint32_t, gPoint) F(MaybeText, greeting) F(uint32_t, tOL) F(uint32_t, flags) \
    F(List<uint32_t>, slot1) F(List<uint32_t>, slot2) F(List<uint32_t>, slot3) F(List<uint32_t>, slot4) \
    F(List<uint32_t>, ac1) F(List<uint32_t>, ac2) F(List<uint32_t>, ac3) F(List<uint32_t>, srunes1) \
    F(List<uint32_t>, srunes2) F(List<uint32_t>, srunes3) F(List<uint32_t>, srunes4) F(List<uint32_t>, effects) \
    F(List<int64_t>, pskills) F(List<uint32_t>, subdeckp) F(uint32_t, tStart) F(List<int64_t>, maps) \
    F(uint32_t, slot) F(uint32_t, fState) F(uint32_t, fPoint) F(uint32_t, nu) F(MaybeText, userKey) \
    F(uint32_t, lTime) F(uint32_t, fmID) F(uint32_t, position) F(uint32_t, tRcv)
struct UserData {
    WIRE_RECORD(UserData, USER_DATA_FIELDS)
};

// The key spans uID and jID: a player with uID 7 can have one record for jID 1 and another for jID
// 2.
#define USER_JOB_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, jID, Key2) F(uint32_t, jLV)
struct UserJob {
    WIRE_RECORD(UserJob, USER_JOB_FIELDS)
};

// mdID is a uint8_t, so it holds 0 to 255, and a larger number converted to it would wrap: 256
// becomes 0.
#define USER_MEDAL_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint8_t, mdID, Key2)
struct UserMedal {
    WIRE_RECORD(UserMedal, USER_MEDAL_FIELDS)
};

// No field is marked Key here, although uID comes first as in the other player records.
#define USER_SUB_DECK_FIELDS(F) \
    F(uint32_t, uID) F(uint32_t, iID) F(uint32_t, eLV) F(uint32_t, syLV) F(uint32_t, coLV)
struct UserSubDeck {
    WIRE_RECORD(UserSubDeck, USER_SUB_DECK_FIELDS)
};

// All four fields belong to the key, sLV included. The same uID, jID and sID with sLV 2 and with
// sLV 3 therefore make two different keys.
#define USER_SKILL_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, jID, Key2) F(uint32_t, sID, Key3) F(uint32_t, sLV, Key4)
struct UserSkill {
    WIRE_RECORD(UserSkill, USER_SKILL_FIELDS)
};

#define RELATION_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, fState)
struct Relation {
    WIRE_RECORD(Relation, RELATION_FIELDS)
};

#define MATCHING_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, mPoint)
struct Matching {
    WIRE_RECORD(Matching, MATCHING_FIELDS)
};

// No field is marked Key; mBonusIDD and mBonusIDW are single numbers, while mIsIDD and mIsIDW are
// lists.
#define MATCHING_POINT_FIELDS(F) \
    F(uint32_t, mPointW) F(uint32_t, mPointD) F(uint32_t, mBonusIDD) F(uint32_t, mBonusIDW) \
    F(List<uint32_t>, mIsIDD) F(List<uint32_t>, mIsIDW)
struct MatchingPoint {
    WIRE_RECORD(MatchingPoint, MATCHING_POINT_FIELDS)
};

#define QUEST_BODY_FIELDS(F) \
    F(uint32_t, qID, Key) F(uint32_t, qState) F(uint32_t, rNum) F(uint32_t, starts) F(uint32_t, clears) \
    F(uint32_t, bTime) F(uint32_t, tEnd)
struct QuestBody {
    WIRE_RECORD(QuestBody, QUEST_BODY_FIELDS)
};

// The key is rNum alone, so uID is ordinary data here. The field tSatrt is spelled differently
// from tStart in QuestRoomUser; code and the text template must use it as it stands.
#define QUEST_ROOM_FIELDS(F) \
    F(uint32_t, rNum, Key) F(uint32_t, rState) F(uint32_t, qState) F(uint32_t, rLV) F(uint32_t, rFP) \
    F(List<uint32_t>, rFlags) F(uint32_t, uID) F(uint32_t, qID) F(MaybeText, uName) F(uint32_t, geID) \
    F(uint32_t, jID) F(uint32_t, jLV) F(uint32_t, fState) F(uint32_t, fPoint) F(uint32_t, rMem) F(uint32_t, tEnd) \
    F(MaybeText, greeting) F(uint32_t, slot) F(uint32_t, tSatrt) F(MaybeText, userKey)
struct QuestRoom {
    WIRE_RECORD(QuestRoom, QUEST_ROOM_FIELDS)
};

// Keyed by rNum and then uID, which lets one room number appear with several players.
#define QUEST_ROOM_USER_FIELDS(F) \
    F(uint32_t, rNum, Key) F(uint32_t, uID, Key2) F(MaybeText, uName) F(uint32_t, geID) F(uint32_t, jID) \
    F(uint32_t, jLV) F(uint32_t, fState) F(uint32_t, fPoint) F(uint32_t, score) F(uint32_t, slot) \
    F(uint32_t, tStart) F(MaybeText, userKey)
struct QuestRoomUser {
    WIRE_RECORD(QuestRoomUser, QUEST_ROOM_USER_FIELDS)
};

#define QUEST_RECRUIT_ROOM_FIELDS(F) \
    F(uint32_t, rNum, Key)
struct QuestRecruitRoom {
    WIRE_RECORD(QuestRecruitRoom, QUEST_RECRUIT_ROOM_FIELDS)
};

#define QUEST_EXTRA_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, rNum) F(uint32_t, rState) F(uint32_t, qID)
struct QuestExtra {
    WIRE_RECORD(QuestExtra, QUEST_EXTRA_FIELDS)
};

#define WORLD_BODY_FIELDS(F) \
    F(uint32_t, wID, Key) F(uint32_t, wState) F(uint32_t, rNum) F(uint32_t, starts) F(List<uint32_t>, rewards) \
    F(List<int64_t>, maps)
struct WorldBody {
    WIRE_RECORD(WorldBody, WORLD_BODY_FIELDS)
};

#define WORLD_EXTRA_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, rNum) F(uint32_t, wID) F(uint32_t, join)
struct WorldExtra {
    WIRE_RECORD(WorldExtra, WORLD_EXTRA_FIELDS)
};

#define CHAT_MESSAGE_FIELDS(F) \
    F(uint32_t, cNum, Key) F(uint32_t, uID) F(uint32_t, csID) F(uint32_t, tCH) F(MaybeText, message) \
    F(uint32_t, target)
struct ChatMessage {
    WIRE_RECORD(ChatMessage, CHAT_MESSAGE_FIELDS)
};

#define CLAN_DETAIL_FIELDS(F) \
    F(uint32_t, clAid, Key) F(MaybeText, clName) F(uint32_t, emblem) F(uint32_t, clType) F(MaybeText, greeting) \
    F(uint32_t, members) F(uint32_t, clLv) F(uint32_t, clExp) F(uint32_t, clGold) F(uint32_t, csPoint)
struct ClanDetail {
    WIRE_RECORD(ClanDetail, CLAN_DETAIL_FIELDS)
};

// Holds the first six fields of ClanDetail in the same order; clLv, clExp, clGold and csPoint are
// in ClanDetail alone.
#define CLAN_LIST_FIELDS(F) \
    F(uint32_t, clAid, Key) F(MaybeText, clName) F(uint32_t, emblem) F(uint32_t, clType) F(MaybeText, greeting) \
    F(uint32_t, members)
struct ClanList {
    WIRE_RECORD(ClanList, CLAN_LIST_FIELDS)
};

#define CLAN_MEMBER_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, position)
struct ClanMember {
    WIRE_RECORD(ClanMember, CLAN_MEMBER_FIELDS)
};

#define CLAN_SKILL_FIELDS(F) \
    F(uint32_t, csID, Key) F(uint32_t, csLv)
struct ClanSkill {
    WIRE_RECORD(ClanSkill, CLAN_SKILL_FIELDS)
};

}  // namespace Ostravins::WebApi::Container
