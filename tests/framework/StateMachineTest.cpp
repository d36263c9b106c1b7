/*
 * Checks three state machines by letting their states write down each signal they get and
 * comparing the resulting string. Owner holds the first two machines and serves them with its own
 * methods as states, while Machine derives from the third. The order of the signals is what
 * counts, so the log is cleared between the steps of a test.
 */
#include "framework/StateMachine.h"

#include <gtest/gtest.h>

#include <string>

using Quon::BattleFSM;
using Quon::FiniteStateMachine;

namespace {

/// States A and B write what they are told: "A0" is enter, "A1" execute, "A2" exit.
struct Owner {
    std::string calls;
    FiniteStateMachine fsm;
    BattleFSM battle;
    // moveOnInEnter makes a state leave while it is being entered; goesOn is what Fight returns,
    // and false finishes the state.
    bool moveOnInEnter = false, goesOn = true;

    void A(FiniteStateMachine::Signal signal) {
        // Written before the nested transition, so the log shows the signals in the order in which
        // they arrived.
        Say('A', static_cast<int>(signal));
        if (moveOnInEnter && signal == FiniteStateMachine::Signal::Enter) fsm.Transition({this, &Owner::B});
    }
    void B(FiniteStateMachine::Signal signal) { Say('B', static_cast<int>(signal)); }
    bool Fight(BattleFSM::Signal signal) {
        Say('F', static_cast<int>(signal));
        if (moveOnInEnter && signal == BattleFSM::Signal::Enter) battle.Transition(nullptr);
        return goesOn;
    }
    void Say(char state, int signal) { calls += state, calls += std::to_string(signal); }
};

struct Machine : Tavro::StateMachine {
    // The comma operator writes the signal and then returns 7. The different results of the two
    // states tell which one OnUpdate ran.
    int StateA(int signal) { return calls += std::to_string(signal), 7; }
    int StateB(int signal) { return calls += std::to_string(signal), 8; }
    std::string calls;
};

}  // namespace

TEST(FiniteStateMachine, TransitionsTakeEffectInsideTheCall) {
    Owner owner;
    owner.fsm.Transition({&owner, &Owner::A});
    owner.fsm.UpdateLogic();
    owner.fsm.Transition(nullptr);
    owner.fsm.UpdateLogic();
    EXPECT_EQ(owner.calls, "A0A1A2");
    owner.calls.clear();
    owner.fsm.Transition({&owner, &Owner::B});
    owner.moveOnInEnter = true;
    owner.fsm.Transition({&owner, &Owner::A});
    // B is entered and left, then A is entered. Inside that call A moves on, so it gets its exit
    // and B its second enter before the outer Transition returns.
    EXPECT_EQ(owner.calls, "B0B2A0A2B0");
    EXPECT_EQ(owner.fsm.Current(), FiniteStateMachine::State(&owner, &Owner::B));
}

TEST(BattleFSM, AFinishedStateIsSteppedNoMore) {
    Owner owner;
    owner.battle = BattleFSM({&owner, &Owner::Fight});
    owner.battle.UpdateLogic();
    EXPECT_EQ(owner.calls, "F0F1") << "it runs from its first state on";
    owner.calls.clear();
    owner.battle.Transition({&owner, &Owner::Fight});
    owner.battle.UpdateLogic();
    owner.goesOn = false;
    owner.battle.UpdateLogic();
    owner.battle.UpdateLogic();
    // The exit belongs to the state that ran before. The second execute returns false, and from
    // then on UpdateLogic sends nothing, not even an exit.
    EXPECT_EQ(owner.calls, "F2F0F1F1");
    EXPECT_FALSE(owner.battle.IsRunning());
    owner.moveOnInEnter = true;
    owner.battle.Transition({&owner, &Owner::Fight});
    EXPECT_FALSE(owner.battle.IsRunning());  // it left again while it was entered
}

TEST(StateMachine, TellsWhetherAnUpdateChangedTheState) {
    Machine machine, other;
    EXPECT_EQ(machine.OnUpdate(), 0);
    EXPECT_FALSE(machine.IsStateChange());
    machine.SetStateFunc({&machine, &Machine::StateA});
    EXPECT_EQ(machine.calls, "");
    EXPECT_EQ(machine.OnTransition({&machine, &Machine::StateB}), 0);
    // Setting a state sends no signal; a transition sends two at once and raises the flag that the
    // next OnUpdate clears.
    EXPECT_EQ(machine.calls, "-2-4");
    EXPECT_TRUE(machine.IsStateChange());
    EXPECT_EQ(machine.OnUpdate(), 8);
    EXPECT_FALSE(machine.IsStateChange());
    // Equality looks at the object and method of the state, not at the machine that holds it.
    other.SetStateFunc({&machine, &Machine::StateB});
    EXPECT_TRUE(machine.Equals(other));
    other.SetStateFunc({static_cast<Tavro::StateMachine*>(&machine), &Tavro::StateMachine::OnSignal});
    machine.SetStateFunc({&machine, &Machine::OnSignal});
    EXPECT_TRUE(machine.Equals(other)) << "one was made through the base class";
    other.SetStateFunc({&other, &Machine::OnSignal});
    EXPECT_FALSE(machine.Equals(other));
}
