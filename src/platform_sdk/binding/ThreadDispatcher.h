#pragma once

#include <concepts>
#include <functional>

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

/// The last argument of every request: true or a dispatcher brings the answer to the main thread in a later frame;
/// false or none has it called at once on the library's own thread, perhaps before the request returns.
struct Delivery {
    Delivery(std::same_as<bool> auto dispatchCallbackOnMainThread)
        : dispatcher(dispatchCallbackOnMainThread ? ThreadDispatcherHelper::Dispatcher() : nullptr) {}
    Delivery(IThreadDispatcher* dispatcher) : dispatcher(dispatcher) {}
    IThreadDispatcher* dispatcher;
};

}  // namespace Morvath
