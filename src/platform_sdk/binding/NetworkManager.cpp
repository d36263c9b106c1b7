#include "platform_sdk/binding/NetworkManager.h"

namespace Morvath {

void NetworkManager::setDataDelegate(const std::shared_ptr<NetworkManagerDataDelegate>& delegate) {
    if (!delegate) return Native().setDataDelegate({});
    const std::weak_ptr<NetworkManagerDataDelegate> listener = delegate;
    Native().setDataDelegate(
        {.onResponse =
             [listener](std::uint32_t request_id, const native::NetworkResponse* response) {
                 if (const auto held = listener.lock())
                     engine::Guard("network delegate", [&] {
                         held->onResponse(request_id, Crossing<std::optional<NetworkResponse>>::Wrap(response));
                     });
             },
         .onStream =
             [listener](std::uint32_t request_id, const Body& data) {
                 if (const auto held = listener.lock())
                     engine::Guard("network delegate", [&] {
                         held->onStream(request_id, data.empty() ? std::nullopt : std::optional(data));
                     });
             }});
}

}  // namespace Morvath
