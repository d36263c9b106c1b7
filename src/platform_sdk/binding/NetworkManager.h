#pragma once

#include "platform_sdk/SdkLibrary.h"

namespace Morvath {

/// Hears of every response, and of the bodies of streamed ones as they come; on the library's thread.
class NetworkManagerDataDelegate {
public:
    virtual ~NetworkManagerDataDelegate() = default;
    virtual void onResponse(std::uint32_t, const std::optional<NetworkResponse>&) {}
    virtual void onStream(std::uint32_t, const std::optional<Body>&) {}
};

/// The SDK's own HTTP.
class NetworkManager : public SdkOwned<native::NetworkManager> {
public:
    using NetworkResponseCallbackDelegate = CallbackDelegate<std::optional<NetworkResponse>>;

    using SdkOwned::SdkOwned;
    static std::optional<NetworkManager> getSharedNetworkManager() {
        const auto& library = SdkLibrary::Get();
        return ProxyOf<NetworkManager>(library ? library->Network() : nullptr);
    }
    void setTimeout(std::int32_t seconds) { Native().setTimeout(seconds); }
    /// Returns the request's id.
    std::int32_t send(const NetworkRequest& request, NetworkResponseCallbackDelegate callback, Delivery delivery) {
        // Not in one expression: a refused request's callback is forgotten only while its error is still there.
        const std::int32_t id =
            Native().send(request.Native(), AwaitAnswer<NetworkManager>(std::move(callback), delivery));
        ThrowPending();
        return id;
    }
    /// One at a time; it hears nothing more once its last holder is gone.
    void setDataDelegate(const std::shared_ptr<NetworkManagerDataDelegate>& delegate);
    void setDebugLevel(DebugLevel level) { Native().setDebugLevel(level); }
};

}  // namespace Morvath
