/*
 * Declares the calls that log a player in, set up and change the character, and move an account,
 * with the records for each. A field list macro feeds both the struct here and its table in the
 * source file, so a field is added in one place. The two login requests carry only their own
 * fields, while all later ones begin with the common fields. Answers mostly hold the player
 * records that a call touched, and some numbers named after them.
 */
#pragma once

#include "webapi/PlayerRecords.h"
#include "webapi/WebApiClient.h"

/// The player's own account and character.
namespace Ostravins::WebApi::Player {

// Both overloads of LoginOrCreate use this one list, so it holds fields that either of them leaves
// unset. uvID and appver are set by neither. The order is binding for the initializers:
// providerID, for example, has to stay behind accessToken.
#define PLAYER_LOGIN_OR_CREATE_REQUEST_FIELDS(F) \
    F(int64_t, installID) F(int32_t, platform) F(MaybeText, userKey) F(MaybeText, accessToken) F(int32_t, providerID) \
    F(MaybeText, providerKey) F(MaybeText, pcode) F(MaybeText, pass) F(int32_t, uvID) F(int32_t, appver)
struct PlayerLoginOrCreateRequest {
    RECORD(PlayerLoginOrCreateRequest, PLAYER_LOGIN_OR_CREATE_REQUEST_FIELDS)
};

// Both numbers are Required, but pcode and pass are not, so an answer can come without them.
#define PLAYER_LOGIN_OR_CREATE_RESPONSE_FIELDS(F) \
    F(int64_t, installID, Required) F(int64_t, viewerID, Required) F(MaybeText, pcode) F(MaybeText, pass)
struct PlayerLoginOrCreateResponse {
    ANSWER(PlayerLoginOrCreateResponse, PLAYER_LOGIN_OR_CREATE_RESPONSE_FIELDS)
};

// With no common fields in the list, this request consists of installID alone.
#define PLAYER_LOGIN_REQUEST_FIELDS(F) F(int64_t, installID)
struct PlayerLoginRequest {
    RECORD(PlayerLoginRequest, PLAYER_LOGIN_REQUEST_FIELDS)
};

// These are the two Required fields of the LoginOrCreate answer, without pcode and pass.
#define PLAYER_LOGIN_RESPONSE_FIELDS(F) F(int64_t, installID, Required) F(int64_t, viewerID, Required)
struct PlayerLoginResponse {
    ANSWER(PlayerLoginResponse, PLAYER_LOGIN_RESPONSE_FIELDS)
};

// This is the first request here that starts with the common fields. Init does not set them, so
// they are at their defaults when the record is handed over.
#define PLAYER_INIT_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, geID) F(uint32_t, hID)
struct PlayerInitRequest {
    RECORD(PlayerInitRequest, PLAYER_INIT_REQUEST_FIELDS)
};

// user and info are both Required. Of the four lists only jobs has a number, updatedjobs;
// equipments, items and portables have none to go by.
#define PLAYER_INIT_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user, Required) F(Container::UserInfo, info, Required) F(List<Container::Job>, jobs) \
    F(List<Container::Equipment>, equipments) F(List<Container::Item>, items) \
    F(List<Container::PortableItem>, portables) F(uint32_t, responseduser) F(uint32_t, responsedinfo) \
    F(uint32_t, updatedjobs)
struct PlayerInitResponse {
    ANSWER(PlayerInitResponse, PLAYER_INIT_RESPONSE_FIELDS)
};

// A comment with two slashes must not be put inside a list like this one. The backslashes join the
// lines first, so it would swallow the fields that follow.
#define PLAYER_SET_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(MaybeText, uName) F(uint32_t, geID) F(uint32_t, hID) F(uint32_t, hcID) \
    F(uint32_t, scID) F(uint32_t, ecID) F(uint32_t, voID) F(MaybeText, greeting)
struct PlayerSetRequest {
    RECORD(PlayerSetRequest, PLAYER_SET_REQUEST_FIELDS)
};

// user is not Required here, in contrast to the answer of Init.
#define PLAYER_SET_RESPONSE_FIELDS(F) F(Container::UserMain, user) F(uint32_t, responseduser)
struct PlayerSetResponse {
    ANSWER(PlayerSetResponse, PLAYER_SET_RESPONSE_FIELDS)
};

#define PLAYER_CHANGE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, jID)
struct PlayerChangeRequest {
    RECORD(PlayerChangeRequest, PLAYER_CHANGE_REQUEST_FIELDS)
};

// updatednews is marked ElseChanges, unlike the other two numbers in this list. The mark is the
// third argument of F and is lost if the entry is copied in its plain form. skills, askills and
// pskills share one element type, so only their names keep them apart.
#define PLAYER_CHANGE_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(List<Container::Deck>, decks) F(List<Container::DeckSrune>, decksrunes) \
    F(List<Container::Job>, jobs) F(List<Container::Launcher>, launchers) F(List<Container::Skill>, skills) \
    F(List<Container::Skill>, askills) F(List<Container::Skill>, pskills) F(List<Container::News>, news) \
    F(uint32_t, responseduser) F(uint32_t, updatednews, ElseChanges) F(uint32_t, updatedjobs)
struct PlayerChangeResponse {
    ANSWER(PlayerChangeResponse, PLAYER_CHANGE_RESPONSE_FIELDS)
};

// rID is a list, so one request can ask for several kinds at once; CheckAll uses this to ask for
// twenty.
#define PLAYER_CHECK_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(List<uint32_t>, rID)
struct PlayerCheckRequest {
    RECORD(PlayerCheckRequest, PLAYER_CHECK_REQUEST_FIELDS)
};

// Nothing is Required, since a request may name any selection of numbers. The four single records
// have their responsed numbers, but the lists have no updated ones, unlike in the answers to
// Change and SetRead.
#define PLAYER_CHECK_RESPONSE_FIELDS(F) \
    F(Container::UserMain, user) F(Container::UserInfo, info) F(Container::Gold, golds) F(Container::Gem, gems) \
    F(List<Container::Job>, jobs) F(List<Container::Skill>, skills) F(List<Container::Skill>, askills) \
    F(List<Container::Skill>, pskills) F(List<Container::Launcher>, launchers) \
    F(List<Container::Equipment>, equipments) F(List<Container::SkillRune>, srunes) F(List<Container::Deck>, decks) \
    F(List<Container::SubDeck>, subdecks) F(List<Container::DeckSrune>, decksrunes) F(List<Container::Item>, items) \
    F(List<Container::PortableItem>, portables) F(List<Container::Story>, stories) \
    F(List<Container::History>, histories) F(List<Container::LimitedEffect>, leffects) \
    F(List<Container::CompoundRecipe>, recipes) F(uint32_t, responseduser) F(uint32_t, responsedinfo) \
    F(uint32_t, responsedgolds) F(uint32_t, responsedgems)
struct PlayerCheckResponse {
    ANSWER(PlayerCheckResponse, PLAYER_CHECK_RESPONSE_FIELDS)
};

// SetRead takes one stID at a time, so several stories need several requests.
#define PLAYER_SET_READ_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, stID)
struct PlayerSetReadRequest {
    RECORD(PlayerSetReadRequest, PLAYER_SET_READ_REQUEST_FIELDS)
};

// stories is the one Required entry, and its number is the one marked ElseChanges. There are three
// skill lists but a single updatedskills, so no number exists for askills or pskills.
#define PLAYER_SET_READ_RESPONSE_FIELDS(F) \
    F(List<Container::Story>, stories, Required) F(List<Container::Job>, jobs) \
    F(List<Container::Equipment>, equipments) F(List<Container::Skill>, skills) F(List<Container::Skill>, askills) \
    F(List<Container::Skill>, pskills) F(Container::UserMain, user) F(List<Container::Item>, items) \
    F(uint32_t, updatedstories, ElseChanges) F(uint32_t, updatedequipments) F(uint32_t, updatedskills) \
    F(uint32_t, responseduser) F(uint32_t, updateditems) F(uint32_t, updatedjobs)
struct PlayerSetReadResponse {
    ANSWER(PlayerSetReadResponse, PLAYER_SET_READ_RESPONSE_FIELDS)
};

#define PLAYER_STORAGE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(uint32_t, storage) F(uint32_t, expand)
struct PlayerStorageRequest {
    RECORD(PlayerStorageRequest, PLAYER_STORAGE_REQUEST_FIELDS)
};

// Both records are Required, so unlike the answer to Set this one is not meant to come without
// them.
#define PLAYER_STORAGE_RESPONSE_FIELDS(F) \
    F(Container::UserInfo, info, Required) F(Container::Gem, gems, Required) F(uint32_t, responsedinfo) \
    F(uint32_t, responsedgems)
struct PlayerStorageResponse {
    ANSWER(PlayerStorageResponse, PLAYER_STORAGE_RESPONSE_FIELDS)
};

#define PLAYER_CHECK_RCODE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(MaybeText, pass)
struct PlayerCheckRcodeRequest {
    RECORD(PlayerCheckRcodeRequest, PLAYER_CHECK_RCODE_REQUEST_FIELDS)
};

// The answer to a check is an RcodeInfo, while applying gives an RcodeResult, so the two cannot
// share handling code without a conversion.
#define PLAYER_CHECK_RCODE_RESPONSE_FIELDS(F) F(Container::RcodeInfo, rcodeInfo, Required)
struct PlayerCheckRcodeResponse {
    ANSWER(PlayerCheckRcodeResponse, PLAYER_CHECK_RCODE_RESPONSE_FIELDS)
};

#define PLAYER_APPLY_RCODE_REQUEST_FIELDS(F) REQUEST_COMMON_FIELDS(F) F(MaybeText, rcode) F(MaybeText, pass)
struct PlayerApplyRcodeRequest {
    RECORD(PlayerApplyRcodeRequest, PLAYER_APPLY_RCODE_REQUEST_FIELDS)
};

#define PLAYER_APPLY_RCODE_RESPONSE_FIELDS(F) F(Container::RcodeResult, rcodeResult, Required)
struct PlayerApplyRcodeResponse {
    ANSWER(PlayerApplyRcodeResponse, PLAYER_APPLY_RCODE_RESPONSE_FIELDS)
};

// The order differs from the login request: accessToken comes last here, but before providerID
// there. An initializer copied from one to the other would not compile.
#define PLAYER_LOAD_USER_DATA_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(MaybeText, userKey) F(uint32_t, providerID) F(MaybeText, providerKey) \
    F(MaybeText, accessToken)
struct PlayerLoadUserDataRequest {
    RECORD(PlayerLoadUserDataRequest, PLAYER_LOAD_USER_DATA_REQUEST_FIELDS)
};

// The result type is the one that ApplyRcode returns, and it is Required in both.
#define PLAYER_LOAD_USER_DATA_RESPONSE_FIELDS(F) F(Container::RcodeResult, rcodeResult, Required)
struct PlayerLoadUserDataResponse {
    ANSWER(PlayerLoadUserDataResponse, PLAYER_LOAD_USER_DATA_RESPONSE_FIELDS)
};

// The fields with past in their names repeat the first three in the same order and with the same
// types. There is no past counterpart to accessToken.
#define PLAYER_MIGRATION_USER_REQUEST_FIELDS(F) \
    REQUEST_COMMON_FIELDS(F) F(MaybeText, userKey) F(uint32_t, providerID) F(MaybeText, providerKey) \
    F(MaybeText, accessToken) F(MaybeText, pastUserKey) F(uint32_t, pastProviderID) F(MaybeText, pastProviderKey)
struct PlayerMigrationUserRequest {
    RECORD(PlayerMigrationUserRequest, PLAYER_MIGRATION_USER_REQUEST_FIELDS)
};

// rcodeResult has no Required mark here, unlike in the answers to ApplyRcode and
// PlayerLoadUserData, so its presence should not be taken for granted.
#define PLAYER_MIGRATION_USER_RESPONSE_FIELDS(F) F(Container::RcodeResult, rcodeResult)
struct PlayerMigrationUserResponse {
    ANSWER(PlayerMigrationUserResponse, PLAYER_MIGRATION_USER_RESPONSE_FIELDS)
};

void LoginOrCreate(int64_t installID, int32_t platform, const engine::MaybeText& userkey,
                   const engine::MaybeText& accessToken, int32_t providerID, const engine::MaybeText& providerKey,
                   ReceivedAction receivedAction, ErrorAction errorAction);
// The overloads are told apart by their number of arguments, nine here and eight above, as neither
// has default values.
void LoginOrCreate(int32_t platform, const engine::MaybeText& userkey, const engine::MaybeText& accessToken,
                   int32_t providerID, const engine::MaybeText& providerKey, const engine::MaybeText& pcode,
                   const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction);
void Login(int64_t installID, ReceivedAction receivedAction, ErrorAction errorAction);
void Init(uint32_t geID, uint32_t hID, ReceivedAction receivedAction, ErrorAction errorAction);
void Set(const engine::MaybeText& uName, uint32_t geID, uint32_t hID, uint32_t hcID, uint32_t scID, uint32_t ecID,
         uint32_t voID, const engine::MaybeText& greeting, ReceivedAction receivedAction, ErrorAction errorAction);
void Change(uint32_t jID, ReceivedAction receivedAction, ErrorAction errorAction);
void Check(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction);
// This takes no list because the numbers are fixed in the source file.
void CheckAll(ReceivedAction receivedAction, ErrorAction errorAction);
void SetRead(uint32_t stID, ReceivedAction receivedAction, ErrorAction errorAction);
void Storage(uint32_t storage, uint32_t expand, ReceivedAction receivedAction, ErrorAction errorAction);
void CheckRcode(const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction);
void ApplyRcode(const engine::MaybeText& rcode, const engine::MaybeText& pass, ReceivedAction receivedAction,
                ErrorAction errorAction);
void PlayerLoadUserData(const engine::MaybeText& userKey, uint32_t providerID, const engine::MaybeText& providerKey,
                        const engine::MaybeText& accessToken, ReceivedAction receivedAction, ErrorAction errorAction);
// The unsigned numbers between the texts help the compiler to catch a skipped argument, but not
// two exchanged texts.
void PlayerMigrationUser(const engine::MaybeText& userKey, uint32_t providerID, const engine::MaybeText& providerKey,
                         const engine::MaybeText& accessToken, const engine::MaybeText& pastUserKey,
                         uint32_t pastProviderID, const engine::MaybeText& pastProviderKey,
                         ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Player
