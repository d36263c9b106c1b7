#pragma once

#include "webapi/WebApiClient.h"

/// Raids: battles of up to twenty players against one boss. Each call is a value that screens keep and send through.
namespace Ostravins::WebApi::Raid {

#define RAID_PARTICIPATE_FIELDS(F) \
    F(MaybeText, uName) F(int64_t, uID) F(uint32_t, rNum) F(uint32_t, rb_id) F(uint32_t, rb_lv) F(int32_t, hp) \
    F(int32_t, time) F(uint32_t, progress) F(MaybeText, greeting) F(uint32_t, start_at) F(uint32_t, isEntry) \
    F(uint32_t, members)
#define RAID_LIST_RESPONSE_FIELDS(F) F(engine::List<Participate>, participate)
class List {
public:
    struct Request {
        RECORD(Request, REQUEST_COMMON_FIELDS)
    };
    struct Response {
        struct Participate {
            RECORD(Participate, RAID_PARTICIPATE_FIELDS)
        };
        ANSWER(Response, RAID_LIST_RESPONSE_FIELDS)
    };
    static void Send(ReceivedAction receivedAction, ErrorAction errorAction);
    static bool Deserialize(Response& outData, const Reply& reply) { return Response::Deserialize(outData, reply); }
};

#define RAID_START_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(uint32_t, iID) F(uint32_t, rLV) F(MaybeText, greeting) F(uint32_t, rNum)
#define RAID_START_RESPONSE_FIELDS(F) \
    F(uint32_t, rNum, Required) F(uint32_t, members, Required) F(uint32_t, raidID, Required)
class Start {
public:
    struct Request {
        RECORD(Request, RAID_START_REQUEST_FIELDS)
    };
    struct Response {
        ANSWER(Response, RAID_START_RESPONSE_FIELDS)
    };
    static void CreateJoin(uint32_t itemID, const MaybeText& greeting, ReceivedAction receivedAction,
                           ErrorAction errorAction);
    static void JoinRoom(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
    static bool Deserialize(Response& outData, const Reply& reply) { return Response::Deserialize(outData, reply); }
};

#define RAID_END_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, rNum)
#define RAID_END_RESPONSE_FIELDS(F) F(uint32_t, members, Required)
class End {
public:
    struct Request {
        RECORD(Request, RAID_END_REQUEST_FIELDS)
    };
    struct Response {
        ANSWER(Response, RAID_END_RESPONSE_FIELDS)
    };
    static void Send(uint32_t rNum, ReceivedAction receivedAction, ErrorAction errorAction);
    static bool Deserialize(Response& outData, const Reply& reply) { return Response::Deserialize(outData, reply); }
};

/// Asks what `End` asks: the server has no other call for the rewards.
using Reward = End;

}  // namespace Ostravins::WebApi::Raid
