#pragma once
// Routines that go on over many frames, one step a frame:
//
//   engine::Routine SceneTitle::StartUp(int tries) {          // parameters by value: the call's are long gone later
//       while (!AppDelegator::Instance()->IsReady()) co_await engine::NextFrame();
//       co_await engine::Until(request);                       // anything with IsDone()
//       co_await LoadSheets();                                 // another routine, to its end
//   }
//   StartRoutine(StartUp(3));                                  // gone with its component

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "engine/Clock.h"

namespace engine {

struct NextFrame {};
/// Seconds of game time.
struct Wait { double seconds; };

class Routine {
public:
    struct promise_type {
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        std::suspend_always await_transform(NextFrame) { return {}; }
        std::suspend_always await_transform(Wait wait) {
            isReady = [end = Clock::Get().Now() + Time::Seconds(wait.seconds)] { return Clock::Get().Now() >= end; };
            return {};
        }
        template <class F>
        requires std::is_invocable_r_v<bool, F> std::suspend_always await_transform(F condition) {
            isReady = std::move(condition);
            return {};
        }
        std::suspend_always await_transform(Routine inner);

        std::function<bool()> isReady;   // none: the next frame will do
        std::unique_ptr<Routine> inner;  // runs to its end first
        std::exception_ptr failure;
    };

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine other) noexcept { return std::swap(handle, other.handle), *this; }
    ~Routine() {
        if (handle) handle.destroy();
    }
    /// One step; false at the end. Throws what the routine threw.
    bool Step();

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    std::coroutine_handle<promise_type> handle;
};

inline std::suspend_always Routine::promise_type::await_transform(Routine routine) {
    inner = std::make_unique<Routine>(std::move(routine));
    return {};
}

/// Waits for an operation object, raw or shared, that has IsDone().
template <class T>
auto Until(T operation) {
    return [operation = std::move(operation)] { return operation->IsDone(); };
}

}  // namespace engine
