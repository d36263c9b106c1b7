#pragma once
// How an answer of the publisher's library finds the callback that waits for it.

#include <any>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <tuple>

#include "engine/Callback.h"
#include "platform_sdk/binding/Error.h"
#include "platform_sdk/binding/SdkException.h"
#include "platform_sdk/binding/ThreadDispatcher.h"

namespace Morvath {

/// What a caller hands over. Objects and texts may be missing in an answer: std::optional.
template <class... A>
using CallbackDelegate = engine::Callback<void(const A&...)>;
/// Whether it went well, the result, and what went wrong.
template <class T>
using ResultDelegate = CallbackDelegate<bool, std::optional<T>, std::optional<Error>>;
using DoneDelegate = CallbackDelegate<bool, std::optional<Error>>;

namespace native {

/// By which the library answers a request, once, from a thread of its own. Objects need to live only for the call.
template <class... A>
struct Answer {
    void (*wrapper)(A..., std::intptr_t context);
    std::intptr_t context;
    void operator()(A... arguments) const { wrapper(arguments..., context); }
};
template <class T>
using Result = Answer<bool, const T*, const Error*>;
using Done = Answer<bool, const Error*>;

}  // namespace native

/// The requests of a class that wait for their answers. One that is never answered waits until the program ends.
class CallbackTable {
public:
    struct Pending {
        std::any callback;
        IThreadDispatcher* dispatcher = nullptr;
    };
    std::int32_t Add(std::any callback, IThreadDispatcher* dispatcher);
    /// Nothing for a request that is not known or was answered.
    std::optional<Pending> Take(std::int32_t context);

private:
    std::int32_t _callbackContextId = 0;
    std::mutex _callbacksLock;
    std::map<std::int32_t, std::any> _pendingCallbacks;
    std::map<std::int32_t, IThreadDispatcher*> _dispatchers;
};

/// Kept for the whole run, since the library may answer at any time.
template <class Class>
CallbackTable& CallbacksOf() {
    static CallbackTable& table = *new CallbackTable;
    return table;
}

/// Optional objects cross as pointers, everything else as it is.
template <class T>
struct Crossing {
    using Native = T;
    static T Wrap(Native value) { return value; }
};
template <class T>
struct Crossing<std::optional<T>> {
    using Native = const HeldBy<T>*;
    static std::optional<T> Wrap(Native held) {
        if constexpr (IsRecord<T>) return ProxyOf<T>(const_cast<HeldBy<T>*>(held));
        else return held ? std::optional(*held) : std::nullopt;
    }
};

template <class Class, class... A>
void DeliverAnswer(typename Crossing<A>::Native... arguments, std::intptr_t context) {
    auto pending = CallbacksOf<Class>().Take(static_cast<std::int32_t>(context));
    if (!pending) return;
    engine::Guard("SDK answer", [&] {
        auto callback = std::any_cast<CallbackDelegate<A...>>(std::move(pending->callback));
        const std::tuple<A...> views{Crossing<A>::Wrap(arguments)...};
        if (!pending->dispatcher) return std::apply(callback, views);
        // The library's objects end with this call; a copy of a view is an object of its own.
        pending->dispatcher->Dispatch(
            [callback = std::move(callback), copies = std::make_shared<const std::tuple<A...>>(views)] {
                std::apply(callback, *copies);
            });
    });
}

/// A callback that was noted, for the time of the call that asks. A request that the library refuses has no answer.
template <class Class, class Answer>
class Asking {
public:
    explicit Asking(Answer answer) : answer(answer) {}
    Asking(const Asking&) = delete;
    ~Asking() {
        if (SWIGPendingException::IsAnyPending()) CallbacksOf<Class>().Take(static_cast<std::int32_t>(answer.context));
    }
    operator Answer() const { return answer; }

private:
    const Answer answer;
};

/// Notes the callback and gives the library its way back to it.
template <class Class, class... A>
auto AwaitAnswer(engine::Callback<void(const A&...)> callback, Delivery delivery) {
    using Answer = native::Answer<typename Crossing<A>::Native...>;
    return Asking<Class, Answer>(
        Answer{&DeliverAnswer<Class, A...>, CallbacksOf<Class>().Add(std::move(callback), delivery.dispatcher)});
}

}  // namespace Morvath
