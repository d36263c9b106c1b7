#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/Callback.h"
#include "engine/World.h"

namespace Morvath {

/// Takes an action from any thread and runs it on the main one.
class IThreadDispatcher {
public:
    virtual ~IThreadDispatcher() = default;
    virtual void Dispatch(std::function<void()> action) = 0;
};

struct ThreadDispatcherHelper {
    static IThreadDispatcher* Dispatcher();
};

/// Brings an answer of the SDK to the main thread, a frame later at the earliest; a second one finds nothing to call.
/// The arguments are copied, since they are the library's own. The clocks of a headless run wait for the answer.
template <class... A>
std::function<void(const A&...)> OnMainThread(engine::Callback<void(const A&...)> callback) {
    struct Pending {
        engine::Callback<void(const A&...)> callback;
        std::optional<engine::RealWork> work;  // until the library answers
    };
    auto pending = std::make_shared<Pending>();
    pending->callback = std::move(callback);
    pending->work.emplace();
    return [pending](const A&... arguments) {
        ThreadDispatcherHelper::Dispatcher()->Dispatch([pending, arguments...] {
            engine::RunGuarded("SDK answer", std::exchange(pending->callback, nullptr), arguments...);
        });
        pending->work.reset();  // the rest is done by the next frame
    };
}

}  // namespace Morvath
