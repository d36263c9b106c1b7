#pragma once
// Whatever runs later is made with Bind: it turns into nothing when its owner is gone.
//
//   button->OnClick().Add(Bind(this, &HomeLoginBonus::Stamp));
//   Ostravins::WebApi::Home::CheckNews(Bind(this, [this, id](auto bytes) { ... }), ...);

#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/Log.h"
#include "engine/Ref.h"

namespace engine {

template <class F>
struct Bound {
    Life owner;
    F function;
};

template <class T, class F>
auto Bind(T* owner, F function) {
    if constexpr (std::is_member_function_pointer_v<F>) {
        auto call = [ owner, function ]<class... A>(
            A && ... arguments) -> decltype(auto) requires std::is_invocable_v<F, T*, A...> {
            return (owner->*function)(std::forward<A>(arguments)...);
        };
        return Bound<decltype(call)>{owner->GetLife(), std::move(call)};
    } else {
        return Bound<F>{owner->GetLife(), std::move(function)};
    }
}
template <class T, class F>
auto Bind(const Ref<T>& owner, F function) {
    return Bind(&*owner, std::move(function));
}
template <class T, class F>
auto Bind(const std::shared_ptr<T>& owner, F function) {
    return Bind(owner.get(), std::move(function));
}

template <class Signature>
class Callback;

/// A function to be run later, or none. One whose owner is gone does nothing; so does none.
template <class R, class... A>
class Callback<R(A...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    /// What is bound may leave out the arguments altogether.
    template <class F>
    requires(std::is_invocable_v<F&, A...> || std::is_invocable_v<F&>) Callback(Bound<F> bound) {
        auto run = [function = std::move(bound.function)](A... arguments) mutable -> R {
            if constexpr (std::is_invocable_v<F&, A...>) return static_cast<R>(function(std::forward<A>(arguments)...));
            else return static_cast<R>(function());
        };
        body = std::make_shared<Body>(Body{std::move(bound.owner), std::move(run)});
    }

    R operator()(A... arguments) const {
        const auto running = body;  // it may replace itself while it runs
        if (!running || !running->owner.IsAlive()) return R();
        return running->run(std::forward<A>(arguments)...);
    }
    /// Whether one was set, though its owner may be gone.
    explicit operator bool() const { return body != nullptr; }
    bool IsAlive() const { return body && body->owner.IsAlive(); }
    /// The same bound function, not merely an equal one.
    friend bool operator==(const Callback& a, const Callback& b) { return a.body == b.body; }

private:
    struct Body {
        Life owner;
        std::function<R(A...)> run;
    };
    std::shared_ptr<Body> body;
};

using Action = Callback<void()>;

/// Runs a callback that must not take its caller down: forget your entry first, then call this.
template <class... A>
bool RunGuarded(const char* what, const Callback<void(A...)>& callback, std::type_identity_t<A>... arguments) {
    if (!callback.IsAlive()) return true;
    return Guard(what, [&] { callback(std::forward<A>(arguments)...); });
}

/// Listeners in the order in which they came. They may add and remove, themselves included, while it is raised.
template <class... A>
class Event {
public:
    using Listener = Callback<void(A...)>;
    void Add(Listener listener) { listeners.push_back(std::move(listener)); }
    void Remove(const Listener& listener) { std::erase(listeners, listener); }
    void Clear() { listeners.clear(); }
    bool IsEmpty() const { return listeners.empty(); }
    void Raise(A... arguments) {
        if (listeners.empty()) return;
        std::erase_if(listeners, [](const Listener& listener) { return !listener.IsAlive(); });
        const auto now = listeners;
        for (const Listener& listener : now) RunGuarded<A...>("listener", listener, arguments...);
    }

private:
    std::vector<Listener> listeners;
};

}  // namespace engine
