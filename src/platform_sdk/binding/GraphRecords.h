#pragma once
// The signed-in player's friends, as the publisher knows them.

#include "platform_sdk/binding/Containers.h"

namespace Morvath {

enum class AuthProvider : int {
    AuthProviderNone,
    AuthProviderGuest,
    AuthProviderFACEBOOK,
    AuthProviderVemo,
    AuthProviderSorud,
    AuthProviderGoogle,
    AuthProviderFirst = AuthProviderNone,
    AuthProviderLAST = AuthProviderGoogle
};

/// Where an answer comes from.
enum class CacheLoadControl : int { AlwaysNetwork, PreferNetwork, PreferCache, AlwaysCache };
enum class GraphEventType : int {
    GraphEventInvitation = 1, GraphEventPresent, GraphEventBrags, GraphEventReservedMax = 99
};
enum class GraphError : int {
    GraphInvalidParameterError = -1024,
    GraphUnsupportedProviderError = -1025,
    GraphExpiredAccessTokenError = -1026,
    GraphInternalServerError = -1040,
    GraphNoDataError = -1041,
    GraphEventInvalidParameterError = -1056,
    GraphEventInvalidAccountError = -1057,
    GraphEventInternalServerError = -1072,
    GraphEventInvalidServiceError = -1073,
    GraphEventUnsupportedServiceProviderError = -1074,
    GraphEventUnsupportedEventProcedureError = -1075,
    GraphEventNotCompletedError = -1076,
    GraphInvalidResponseFormatError = -1088
};

#define USER_PROFILE_FIELDS(F)                                                     \
    F(std::string, UserKey) F(std::string, DisplayName) F(std::string, PictureUrl) \
    F(AuthProvider, ProviderId) F(std::string, ProviderKey)
/* A page of a longer list. */
#define GRAPH_PAGE_FIELDS(F) \
    F(std::int32_t, offset) F(std::int32_t, limit) F(std::int32_t, count) F(std::int32_t, total)
#define KEY_RESPONSE_FIELDS(F) GRAPH_PAGE_FIELDS(F) F(StringList, userKeys)
#define PROFILE_RESPONSE_FIELDS(F) GRAPH_PAGE_FIELDS(F) F(UserProfileList, userProfiles)

namespace native {
struct UserProfile { SDK_FIELDS(UserProfile, USER_PROFILE_FIELDS) };
}
class UserProfile : public Record<native::UserProfile> {
    SDK_RECORD(UserProfile, USER_PROFILE_FIELDS)
    SDK_COMPARISON(UserProfile)
};
SDK_LIST(UserProfileList, UserProfile)

namespace native {
struct GraphKeyResponse { SDK_FIELDS(GraphKeyResponse, KEY_RESPONSE_FIELDS) };
struct GraphProfileResponse { SDK_FIELDS(GraphProfileResponse, PROFILE_RESPONSE_FIELDS) };
}  // namespace native

#define SDK_PROPERTY_(type, name)                                            \
    type name() const { return ::Morvath::FromNative<type>(Native().name); } \
    void set_##name(const type& value) { Native().name = ::Morvath::ToNative(value); }
class GraphKeyResponse : public Record<native::GraphKeyResponse> {
public:
    using Record::Record;
    KEY_RESPONSE_FIELDS(SDK_PROPERTY_)
};
class GraphProfileResponse : public Record<native::GraphProfileResponse> {
public:
    using Record::Record;
    PROFILE_RESPONSE_FIELDS(SDK_PROPERTY_)
};

}  // namespace Morvath
