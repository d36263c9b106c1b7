#include "platform_sdk/binding/CallbackTable.h"

#include "engine/World.h"

namespace Morvath {

namespace {

class EngineThreadDispatcher : public IThreadDispatcher {
public:
    void Dispatch(std::function<void()> action) override { engine::Dispatcher::Post(std::move(action)); }
};

}  // namespace

IThreadDispatcher* ThreadDispatcherHelper::Dispatcher() {
    static EngineThreadDispatcher& dispatcher = *new EngineThreadDispatcher;
    return &dispatcher;
}

std::int32_t CallbackTable::Add(std::any callback, IThreadDispatcher* dispatcher) {
    const std::lock_guard lock(_callbacksLock);
    const std::int32_t context = _callbackContextId++;
    _pendingCallbacks.emplace(context, std::move(callback));
    if (dispatcher) _dispatchers.emplace(context, dispatcher);
    return context;
}

std::optional<CallbackTable::Pending> CallbackTable::Take(std::int32_t context) {
    const std::lock_guard lock(_callbacksLock);
    // It goes at once: a second answer must find nothing, even while the first is being handed over.
    auto callback = _pendingCallbacks.extract(context);
    const auto dispatcher = _dispatchers.extract(context);
    if (callback.empty()) return std::nullopt;
    return Pending{std::move(callback.mapped()), dispatcher.empty() ? nullptr : dispatcher.mapped()};
}

}  // namespace Morvath
