/*
 * Sends the calls about the player's account and character, one route under player for each kind
 * of call. Each function copies its arguments into a request record by name and passes it on with
 * the two actions, which are moved because they are not needed here afterwards. CheckAll is the
 * exception: it builds no record and goes through Check. No state is held between calls, so this
 * code does not enforce that a login comes before the calls that follow it.
 */
#include "webapi/Player.h"

namespace Ostravins::WebApi::Player {

// Each call has a pair of tables, request first and answer second. The struct and the field list
// on a line must be the same pair as in the header, because the table describes the members of
// that struct. A new call needs its own two lines here.
RECORD_TABLE(PlayerLoginOrCreateRequest, PLAYER_LOGIN_OR_CREATE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerLoginOrCreateResponse, PLAYER_LOGIN_OR_CREATE_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerLoginRequest, PLAYER_LOGIN_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerLoginResponse, PLAYER_LOGIN_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerInitRequest, PLAYER_INIT_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerInitResponse, PLAYER_INIT_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerSetRequest, PLAYER_SET_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerSetResponse, PLAYER_SET_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerChangeRequest, PLAYER_CHANGE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerChangeResponse, PLAYER_CHANGE_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerCheckRequest, PLAYER_CHECK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerCheckResponse, PLAYER_CHECK_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerSetReadRequest, PLAYER_SET_READ_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerSetReadResponse, PLAYER_SET_READ_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerStorageRequest, PLAYER_STORAGE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerStorageResponse, PLAYER_STORAGE_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerCheckRcodeRequest, PLAYER_CHECK_RCODE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerCheckRcodeResponse, PLAYER_CHECK_RCODE_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerApplyRcodeRequest, PLAYER_APPLY_RCODE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerApplyRcodeResponse, PLAYER_APPLY_RCODE_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerLoadUserDataRequest, PLAYER_LOAD_USER_DATA_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerLoadUserDataResponse, PLAYER_LOAD_USER_DATA_RESPONSE_FIELDS, "")
RECORD_TABLE(PlayerMigrationUserRequest, PLAYER_MIGRATION_USER_REQUEST_FIELDS, nullptr)
RECORD_TABLE(PlayerMigrationUserResponse, PLAYER_MIGRATION_USER_RESPONSE_FIELDS, "")

void LoginOrCreate(int64_t installID, int32_t platform, const engine::MaybeText& userkey,
                   const engine::MaybeText& accessToken, int32_t providerID, const engine::MaybeText& providerKey,
                   ReceivedAction receivedAction, ErrorAction errorAction) {
    // This form identifies the player by installID and leaves pcode and pass at their defaults,
    // along with uvID and appver. The parameter is spelled userkey but the field userKey, so the
    // designator and its value differ in case.
    const PlayerLoginOrCreateRequest request{
        .installID = installID,
        .platform = platform,
        .userKey = userkey,
        .accessToken = accessToken,
        .providerID = providerID,
        .providerKey = providerKey};
    WebApiClient::SendRequest("player/loginorcreate", request, std::move(receivedAction), std::move(errorAction));
}

void LoginOrCreate(int32_t platform, const engine::MaybeText& userkey, const engine::MaybeText& accessToken,
                   int32_t providerID, const engine::MaybeText& providerKey, const engine::MaybeText& pcode,
                   const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Here pcode and pass are given and installID is the field left at its default. The two
    // overloads share record and route, so the filled fields are all that distinguishes them. The
    // designators skip installID, which is allowed as long as the rest keep the order of the field
    // list.
    const PlayerLoginOrCreateRequest request{
        .platform = platform,
        .userKey = userkey,
        .accessToken = accessToken,
        .providerID = providerID,
        .providerKey = providerKey,
        .pcode = pcode,
        .pass = pass};
    WebApiClient::SendRequest("player/loginorcreate", request, std::move(receivedAction), std::move(errorAction));
}

void Login(int64_t installID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Only installID is sent, as this record has no other field and no common ones.
    WebApiClient::SendRequest(
        "player/login", PlayerLoginRequest{.installID = installID}, std::move(receivedAction), std::move(errorAction));
}

void Init(uint32_t geID, uint32_t hID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // geID and hID have the same type and stand next to each other, so swapped arguments compile
    // without a warning.
    WebApiClient::SendRequest(
        "player/init", PlayerInitRequest{.geID = geID, .hID = hID}, std::move(receivedAction), std::move(errorAction));
}

void Set(const engine::MaybeText& uName, uint32_t geID, uint32_t hID, uint32_t hcID, uint32_t scID, uint32_t ecID,
         uint32_t voID, const engine::MaybeText& greeting, ReceivedAction receivedAction, ErrorAction errorAction) {
    // All eight fields are sent together, and there is no form that sets just one of them. A
    // caller that changes only the greeting still has to supply the name and the six numbers.
    // Those six are all uint32_t in a row, so their order in the call needs care.
    const PlayerSetRequest request{
        .uName = uName,
        .geID = geID,
        .hID = hID,
        .hcID = hcID,
        .scID = scID,
        .ecID = ecID,
        .voID = voID,
        .greeting = greeting};
    WebApiClient::SendRequest("player/set", request, std::move(receivedAction), std::move(errorAction));
}

void Change(uint32_t jID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // The single jID is a plain number here, while Check takes a list.
    WebApiClient::SendRequest(
        "player/change", PlayerChangeRequest{.jID = jID}, std::move(receivedAction), std::move(errorAction));
}

void Check(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction) {
    // The list is passed on as it is: it is neither sorted nor freed of duplicates, and an empty
    // one is still sent.
    WebApiClient::SendRequest(
        "player/check", PlayerCheckRequest{.rID = rID}, std::move(receivedAction), std::move(errorAction));
}

void CheckAll(ReceivedAction receivedAction, ErrorAction errorAction) {
    // The twenty numbers are fixed and have gaps: 4 is followed by 7, and 16 by 22. They cannot be
    // replaced by a range. The braces build a temporary list that lasts until the call to Check
    // has returned. A number added to this list is asked for by every caller of CheckAll.
    Check({1, 3, 4, 7, 8, 11, 12, 13, 14, 15, 16, 22, 24, 31, 32, 33, 41, 42, 51, 52}, std::move(receivedAction),
          std::move(errorAction));
}

void SetRead(uint32_t stID, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "player/setread", PlayerSetReadRequest{.stID = stID}, std::move(receivedAction), std::move(errorAction));
}

void Storage(uint32_t storage, uint32_t expand, ReceivedAction receivedAction, ErrorAction errorAction) {
    // storage and expand travel in the same request, and neither is checked here against a range
    // or against the other.
    WebApiClient::SendRequest("player/storage", PlayerStorageRequest{.storage = storage, .expand = expand},
                              std::move(receivedAction), std::move(errorAction));
}

void CheckRcode(const engine::MaybeText& pass, ReceivedAction receivedAction, ErrorAction errorAction) {
    WebApiClient::SendRequest(
        "player/checkrcode", PlayerCheckRcodeRequest{.pass = pass}, std::move(receivedAction), std::move(errorAction));
}

void ApplyRcode(const engine::MaybeText& rcode, const engine::MaybeText& pass, ReceivedAction receivedAction,
                ErrorAction errorAction) {
    // Two texts are sent here, where CheckRcode sends pass alone. They have the same type, so the
    // designators show which one is which.
    WebApiClient::SendRequest("player/applyrcode", PlayerApplyRcodeRequest{.rcode = rcode, .pass = pass},
                              std::move(receivedAction), std::move(errorAction));
}

void PlayerLoadUserData(const engine::MaybeText& userKey, uint32_t providerID, const engine::MaybeText& providerKey,
                        const engine::MaybeText& accessToken, ReceivedAction receivedAction, ErrorAction errorAction) {
    // providerID is unsigned here but signed in LoginOrCreate. Braces reject a narrowing
    // conversion, so a parameter and its field have to change type together; an int32_t variable
    // would not compile in this place.
    const PlayerLoadUserDataRequest request{
        .userKey = userKey, .providerID = providerID, .providerKey = providerKey, .accessToken = accessToken};
    WebApiClient::SendRequest("player/loaduserdata", request, std::move(receivedAction), std::move(errorAction));
}

void PlayerMigrationUser(const engine::MaybeText& userKey, uint32_t providerID, const engine::MaybeText& providerKey,
                         const engine::MaybeText& accessToken, const engine::MaybeText& pastUserKey,
                         uint32_t pastProviderID, const engine::MaybeText& pastProviderKey,
                         ReceivedAction receivedAction, ErrorAction errorAction) {
    // The current identity comes first and the past one second, each with a user key, a provider
    // number and a provider key. Only the current one has an access token. The two sets have
    // matching types, so if a caller exchanges them the compiler stays silent and the request
    // names the accounts the wrong way round.
    const PlayerMigrationUserRequest request{
        .userKey = userKey,
        .providerID = providerID,
        .providerKey = providerKey,
        .accessToken = accessToken,
        .pastUserKey = pastUserKey,
        .pastProviderID = pastProviderID,
        .pastProviderKey = pastProviderKey};
    WebApiClient::SendRequest("player/migrationuser", request, std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Player
