#include "platform_sdk/binding/GraphService.h"

#include <deque>

#include "engine/Log.h"

namespace Morvath {

static const char* NameOf(AuthProvider provider) {
    constexpr const char* names[] = {"AuthProviderNone", "AuthProviderGuest", "AuthProviderFACEBOOK",
                                     "AuthProviderVemo", "AuthProviderSorud", "AuthProviderGoogle"};
    const auto index = static_cast<std::size_t>(provider);
    return index < std::size(names) ? names[index] : "?";
}

void GraphService::Ask(const StringList& userKeys, const native::GraphQuery& query,
                       GetUserProfilesCallbackDelegate callback, Delivery delivery) {
    Native().getUserProfiles(userKeys.Native(), query, AwaitAnswer<GraphService>(std::move(callback), delivery));
    ThrowPending(Module::MorvathGraphPlugin);
}

native::GraphProvider* GraphService::FindProvider(std::optional<AuthProvider> wanted) const {
    native::GraphProvider* provider = Native().getCurrentGraphProvider();
    if (!provider) {
        engine::LogWarning("Native handle of current graph provider is null!");
    } else if (!wanted) {
        engine::LogWarning("Cannot GetMethod 'ProviderId' from Morvath.GraphProvider");
    } else if (*wanted != provider->providerId()) {
        engine::LogWarning(std::string("provider type is not consistent: ") + NameOf(*wanted) +
                           " != " + NameOf(provider->providerId()));
    } else {
        return provider;
    }
    return nullptr;
}

GraphProvider::GraphProvider()
    : GraphProvider([] {
          static std::deque<native::DirectedGraphProvider> made;  // what the library has made, it keeps
          return &made.emplace_back();
      }()) {}

GraphProvider::~GraphProvider() {
    if (director) director->askProviderId = nullptr;
}

void GraphProvider::SwigDirectorConnect() {
    director->askProviderId = [this] { return SwigDirectorproviderId(); };
}

void VemoProviderGraphInterface::Dispose() {
    GraphProvider::Dispose();  // refuses first, when it owns
    ProfileGraphInterface::Dispose();
    GameFriendsGraphInterface::Dispose();
    NonGameFriendsGraphInterface::Dispose();
    swigCPtr = nullptr;
}

void VemoProviderGraphInterface::sendMessage(
    std::int32_t graphEventType, const StringList& providerKeyListOfReceivers, const std::string& messageContentJson,
    SendMessageCallbackDelegate callback, std::int32_t toChannel, const std::string& messageEventType,
    Delivery delivery) {
    Reach(swigCPtr).sendMessage(
        {graphEventType, providerKeyListOfReceivers.Native(), messageContentJson, toChannel, messageEventType},
        AwaitAnswer<VemoProviderGraphInterface>(std::move(callback), delivery));
    ThrowPending(Module::MorvathGraphPlugin);
}
void VemoProviderGraphInterface::sendMessage(
    std::int32_t graphEventType, const StringList& providerKeyListOfReceivers, const std::string& messageContentJson,
    SendMessageCallbackDelegate callback, std::int32_t toChannel, Delivery delivery) {
    sendMessage(graphEventType, providerKeyListOfReceivers, messageContentJson, std::move(callback), toChannel,
                GraphService::DEFAULT_MESSAGE_EVENT_TYPE, delivery);
}
void VemoProviderGraphInterface::sendMessage(std::int32_t graphEventType, const StringList& providerKeyListOfReceivers,
                                             const std::string& messageContentJson,
                                             SendMessageCallbackDelegate callback, Delivery delivery) {
    sendMessage(graphEventType, providerKeyListOfReceivers, messageContentJson, std::move(callback),
                GraphService::DEFAULT_MESSAGE_CHANNEL, delivery);
}

}  // namespace Morvath
