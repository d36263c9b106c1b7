#pragma once
// The friends graph. Answers tell first whether it went well, then whether they come from the cache.

#include "platform_sdk/binding/ServiceManager.h"

namespace Morvath {

template <class T>
using GraphDelegate =
    CallbackDelegate<bool /* isSuccess */, bool /* isCache */, std::optional<T>, std::optional<Error>>;
using GetUserProfileCallbackDelegate = GraphDelegate<UserProfile>;
using GetUserProfilesCallbackDelegate = GraphDelegate<UserProfileList>;
using GetPagingUserProfilesCallbackDelegate = GraphDelegate<GraphProfileResponse>;
using GetPagingUserKeysCallbackDelegate = GraphDelegate<GraphKeyResponse>;

/// The signed-in player's own profile.
class ProfileGraphInterface : public SdkOwned<native::ProfileGraph> {
public:
    using SdkOwned::SdkOwned;
    void getProfile(GetUserProfileCallbackDelegate callback, bool isWithProviderInfo, CacheLoadControl cachePolicy,
                    Delivery delivery) {
        Ask({.isWithProviderInfo = isWithProviderInfo, .cachePolicy = cachePolicy}, std::move(callback), delivery);
    }
    void getProfile(GetUserProfileCallbackDelegate callback, Delivery delivery) {
        Ask({}, std::move(callback), delivery);
    }

private:
    void Ask(const native::GraphQuery& query, GetUserProfileCallbackDelegate callback, Delivery delivery) {
        Native().getProfile(query, AwaitAnswer<ProfileGraphInterface>(std::move(callback), delivery));
    }
};

/// Friends who play the game.
class GameFriendsGraphInterface : public SdkOwned<native::GameFriendsGraph> {
public:
    using SdkOwned::SdkOwned;
    void getGameFriends(const StringList& userKeyListOfFriends, GetUserProfilesCallbackDelegate callback,
                        bool isWithProviderInfo, CacheLoadControl cachePolicy, Delivery delivery) {
        AskThese(userKeyListOfFriends, {.isWithProviderInfo = isWithProviderInfo, .cachePolicy = cachePolicy},
                 std::move(callback), delivery);
    }
    void getGameFriends(const StringList& userKeyListOfFriends, GetUserProfilesCallbackDelegate callback,
                        Delivery delivery) {
        AskThese(userKeyListOfFriends, {}, std::move(callback), delivery);
    }

    void getGameFriends(GetPagingUserProfilesCallbackDelegate callback, std::int32_t offset, std::int32_t limit,
                        bool isWithProviderInfo, CacheLoadControl cachePolicy, Delivery delivery) {
        AskPage({offset, limit, isWithProviderInfo, cachePolicy}, std::move(callback), delivery);
    }
    void getGameFriends(GetPagingUserProfilesCallbackDelegate callback, std::int32_t offset, std::int32_t limit,
                        Delivery delivery) {
        AskPage({offset, limit}, std::move(callback), delivery);
    }
    void getGameFriends(GetPagingUserProfilesCallbackDelegate callback, std::int32_t offset, Delivery delivery) {
        AskPage({offset}, std::move(callback), delivery);
    }
    void getGameFriends(GetPagingUserProfilesCallbackDelegate callback, Delivery delivery) {
        AskPage({}, std::move(callback), delivery);
    }

    void getGameFriendUserKeys(GetPagingUserKeysCallbackDelegate callback, std::int32_t offset, std::int32_t limit,
                               CacheLoadControl cachePolicy, Delivery delivery) {
        AskKeys({offset, limit, false, cachePolicy}, std::move(callback), delivery);
    }
    void getGameFriendUserKeys(GetPagingUserKeysCallbackDelegate callback, std::int32_t offset, std::int32_t limit,
                               Delivery delivery) {
        AskKeys({offset, limit}, std::move(callback), delivery);
    }
    void getGameFriendUserKeys(GetPagingUserKeysCallbackDelegate callback, std::int32_t offset, Delivery delivery) {
        AskKeys({offset}, std::move(callback), delivery);
    }
    void getGameFriendUserKeys(GetPagingUserKeysCallbackDelegate callback, Delivery delivery) {
        AskKeys({}, std::move(callback), delivery);
    }

private:
    using Query = const native::GraphQuery&;
    void AskThese(const StringList& userKeys, Query query, GetUserProfilesCallbackDelegate callback,
                  Delivery delivery) {
        Native().getGameFriends(
            userKeys.Native(), query, AwaitAnswer<GameFriendsGraphInterface>(std::move(callback), delivery));
        ThrowPending(Module::MorvathGraphPlugin);
    }
    void AskPage(Query query, GetPagingUserProfilesCallbackDelegate callback, Delivery delivery) {
        Native().getGameFriends(query, AwaitAnswer<GameFriendsGraphInterface>(std::move(callback), delivery));
    }
    void AskKeys(Query query, GetPagingUserKeysCallbackDelegate callback, Delivery delivery) {
        Native().getGameFriendUserKeys(query, AwaitAnswer<GameFriendsGraphInterface>(std::move(callback), delivery));
    }
};

/// Friends who don't.
class NonGameFriendsGraphInterface : public SdkOwned<native::NonGameFriendsGraph> {
public:
    using SdkOwned::SdkOwned;
    void getNonGameFriends(GetPagingUserProfilesCallbackDelegate callback, std::int32_t offset, std::int32_t limit,
                           CacheLoadControl cachePolicy, Delivery delivery) {
        Ask({offset, limit, false, cachePolicy}, std::move(callback), delivery);
    }
    void getNonGameFriends(GetPagingUserProfilesCallbackDelegate callback, std::int32_t offset, std::int32_t limit,
                           Delivery delivery) {
        Ask({offset, limit}, std::move(callback), delivery);
    }
    void getNonGameFriends(GetPagingUserProfilesCallbackDelegate callback, std::int32_t offset, Delivery delivery) {
        Ask({offset}, std::move(callback), delivery);
    }
    void getNonGameFriends(GetPagingUserProfilesCallbackDelegate callback, Delivery delivery) {
        Ask({}, std::move(callback), delivery);
    }

private:
    void Ask(const native::GraphQuery& query, GetPagingUserProfilesCallbackDelegate callback, Delivery delivery) {
        Native().getNonGameFriends(query, AwaitAnswer<GameFriendsGraphInterface>(std::move(callback), delivery));
    }
};

/// By whose account the player is signed in.
class GraphProvider : public SdkOwned<native::GraphProvider> {
public:
    using SdkOwned::SdkOwned;
    /// For a class of the game's own, which tells its `providerId`; the library asks it as long as it lives.
    GraphProvider();
    GraphProvider(const GraphProvider& other) : SdkOwned(other) {}
    GraphProvider& operator=(const GraphProvider&) = delete;
    ~GraphProvider() override;
    virtual AuthProvider providerId() const {
        return director ? AuthProvider::AuthProviderNone : Native().providerId();
    }
    std::int32_t SwigDirectorproviderId() const { return static_cast<std::int32_t>(providerId()); }

private:
    explicit GraphProvider(native::DirectedGraphProvider* made) : SdkOwned(made, true), director(made) {
        SwigDirectorConnect();
    }
    void SwigDirectorConnect();

    native::DirectedGraphProvider* director = nullptr;  // the library's, if it was made for this
};

/// The messenger: the same requests, answered from its own friends, and messages to them.
class VemoProviderGraphInterface
    : public GraphProvider,
      public ProfileGraphInterface,
      public GameFriendsGraphInterface,
      public NonGameFriendsGraphInterface {
public:
    using Instance = native::VemoProviderGraph;
    using SendMessageCallbackDelegate = DoneDelegate;
    static constexpr AuthProvider ProviderId() { return AuthProvider::AuthProviderVemo; }

    explicit VemoProviderGraphInterface(Instance* cPtr, bool cMemoryOwn = false)
        : GraphProvider(cPtr, cMemoryOwn),
          ProfileGraphInterface(cPtr),
          GameFriendsGraphInterface(cPtr),
          NonGameFriendsGraphInterface(cPtr),
          swigCPtr(cPtr) {}
    static Instance* getCPtr(const VemoProviderGraphInterface* proxy) { return proxy ? proxy->swigCPtr : nullptr; }
    void Dispose() override;

    /// `graphEventType`: a GraphEventType. Receivers are named by their keys at the messenger.
    void sendMessage(std::int32_t graphEventType, const StringList& providerKeyListOfReceivers,
                     const std::string& messageContentJson, SendMessageCallbackDelegate callback,
                     std::int32_t toChannel, const std::string& messageEventType, Delivery delivery);
    void sendMessage(std::int32_t graphEventType, const StringList& providerKeyListOfReceivers,
                     const std::string& messageContentJson, SendMessageCallbackDelegate callback,
                     std::int32_t toChannel, Delivery delivery);
    void sendMessage(std::int32_t graphEventType, const StringList& providerKeyListOfReceivers,
                     const std::string& messageContentJson, SendMessageCallbackDelegate callback, Delivery delivery);

private:
    Instance* swigCPtr;
};

class GraphService : public ServiceOf<native::GraphService, ServiceType::ServiceGraph> {
public:
    enum class GraphServiceErrors : int {
        InvalidCredentialError = -62464,
        InvalidParameterError = -62465,
        UserCanceledError = -62466,
        ProviderPluginError = -62467
    };
    static constexpr std::int32_t GRAPH_OFFSET_MIN = Instance::offsetMin, GRAPH_LIMIT_MAX = Instance::limitMax,
                                  DEFAULT_MESSAGE_CHANNEL = Instance::defaultMessageChannel;
    static constexpr const char* DEFAULT_MESSAGE_EVENT_TYPE = Instance::defaultMessageEventType;

    using ServiceOf::ServiceOf;
    std::string moduleVersion() const { return Native().moduleVersion(); }
    std::optional<GraphProvider> getCurrentGraphProvider() const {
        return ProxyOf<GraphProvider>(Native().getCurrentGraphProvider());
    }
    void getUserProfiles(const StringList& userKeyList, GetUserProfilesCallbackDelegate callback,
                         bool isWithProviderInfo, CacheLoadControl cachePolicy, Delivery delivery) {
        Ask(userKeyList, {.isWithProviderInfo = isWithProviderInfo, .cachePolicy = cachePolicy}, std::move(callback),
            delivery);
    }
    void getUserProfiles(const StringList& userKeyList, GetUserProfilesCallbackDelegate callback, Delivery delivery) {
        Ask(userKeyList, {}, std::move(callback), delivery);
    }

    /// One of the interfaces above. That of a provider is none unless the player is signed in there.
    template <class T>
    std::optional<T> getGraphInterface() const {
        if constexpr (std::same_as<T, ProfileGraphInterface>) return ProxyOf<T>(Native().getProfileGraph());
        else if constexpr (std::same_as<T, GameFriendsGraphInterface>)
            return ProxyOf<T>(Native().getGameFriendsGraph());
        else if constexpr (std::same_as<T, NonGameFriendsGraphInterface>)
            return ProxyOf<T>(Native().getNonGameFriendsGraph());
        else if constexpr (!std::derived_from<T, GraphProvider>) return std::nullopt;
        else if constexpr (requires { T::ProviderId(); })
            return ProxyOf<T>(dynamic_cast<typename T::Instance*>(FindProvider(T::ProviderId())));
        else return FindProvider(std::nullopt), std::nullopt;
    }

private:
    void Ask(const StringList& userKeys, const native::GraphQuery& query, GetUserProfilesCallbackDelegate callback,
             Delivery delivery);
    /// The current provider, if it is the wanted one. Otherwise the log tells why not.
    native::GraphProvider* FindProvider(std::optional<AuthProvider> wanted) const;
};

}  // namespace Morvath
