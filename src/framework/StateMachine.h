#pragma once
// States are methods of their owner: fsm.Transition({this, &SceneTitle::SignIn}).

#include <array>
#include <cstddef>
#include <cstdint>
#include <cstring>

namespace Quon {

/// An {object, method} value: it compares, and it allocates nothing.
template <class Signature>
class StateFunction;

template <class R, class S>
class StateFunction<R(S)> {
public:
    StateFunction() = default;
    StateFunction(std::nullptr_t) {}
    template <class C, class B>
    StateFunction(C* owner, R (B::*function)(S)) : object(static_cast<B*>(owner)) {
        static_assert(sizeof(function) <= sizeof(method));
        std::memcpy(method.data(), &function, sizeof(function));
        call = [](void* owner, const std::byte* stored, S signal) -> R {
            R (B::*function)(S);
            std::memcpy(&function, stored, sizeof(function));
            return (static_cast<B*>(owner)->*function)(signal);
        };
    }
    R operator()(S signal) const { return call(object, method.data(), signal); }
    explicit operator bool() const { return call != nullptr; }
    /// The same method of the same object, though one was made through a base class.
    friend bool operator==(const StateFunction& a, const StateFunction& b) {
        return a.object == b.object && a.method == b.method;
    }

private:
    void* object = nullptr;
    std::array<std::byte, 16> method{};
    R (*call)(void*, const std::byte*, S) = nullptr;
};

/// One state function that is entered, executed and left. A transition takes effect inside the call, also from within
/// a state.
class FiniteStateMachine {
public:
    enum class Signal { Enter, Execute, Exit };
    using State = StateFunction<void(Signal)>;

    explicit FiniteStateMachine(State first = nullptr) : state(first) {
        if (state) first(Signal::Enter);
    }
    void Transition(State next) {
        if (const State old = state) old(Signal::Exit);
        state = next;
        ++visit;
        if (next) next(Signal::Enter);
    }
    void UpdateLogic() {
        if (const State now = state) now(Signal::Execute);
    }
    const State& Current() const { return state; }
    /// Another number after each transition: what runs late can tell by it whether its state still lasts.
    std::uint32_t Visit() const { return visit; }

private:
    State state;
    std::uint32_t visit = 0;
};

/// The same, but a state's execute step tells whether it goes on; one that has finished stays current and is stepped no
/// more. Each step of a state may lead on to another, which then stands: what the old one still says counts no more.
class BattleFSM {
public:
    enum class Signal { Enter, Execute, Exit };
    using State = StateFunction<bool(Signal)>;

    /// A state that is entered is stepped, too.
    explicit BattleFSM(State first = nullptr) { Transition(first); }
    void Transition(State next) {
        const unsigned turn = ++turns;
        if (const State old = std::exchange(state, nullptr)) old(Signal::Exit);
        if (turn != turns) return;
        state = next;
        isRunning = static_cast<bool>(next);
        if (next) next(Signal::Enter);
    }
    void UpdateLogic() {
        if (!isRunning || !state) return;
        const State now = state;
        const unsigned turn = turns;
        const bool goesOn = now(Signal::Execute);
        if (turn == turns) isRunning = goesOn;
    }
    bool IsRunning() const { return isRunning; }
    void SetIsRunning(bool value) { isRunning = value; }
    const State& Current() const { return state; }

private:
    State state;
    bool isRunning = false;
    unsigned turns = 0;  // how often it has changed
};

}  // namespace Quon

namespace Tavro {

/// Base of what is itself a machine: a level, some widgets. Its states take whole numbers as signals.
class StateMachine {
public:
    enum Signal : int { Enter = -4, Execute = -3, Exit = -2, Kill = -1 };
    using StateFunc = Quon::StateFunction<int(int)>;

    virtual ~StateMachine() = default;
    /// Without any signal.
    void SetStateFunc(StateFunc func) { myState = func; }
    int OnSignal(int signal) { return StateFunc(myState)(signal); }
    int OnUpdate() {
        isStateChange = false;
        return OnSignal(Execute);
    }
    int OnTransition(StateFunc newState) {
        OnSignal(Exit);
        myState = newState;
        OnSignal(Enter);
        isStateChange = true;
        return 0;
    }
    bool Equals(const StateMachine& other) const { return this == &other || myState == other.myState; }
    const StateFunc& MyState() const { return myState; }
    void SetMyState(StateFunc value) { myState = value; }
    /// Whether the last update changed the state.
    bool IsStateChange() const { return isStateChange; }
    void SetIsStateChange(bool value) { isStateChange = value; }

protected:
    int EmptyStateFunction(int) { return 0; }

private:
    StateFunc myState{this, &StateMachine::EmptyStateFunction};
    bool isStateChange = false;
};

}  // namespace Tavro
