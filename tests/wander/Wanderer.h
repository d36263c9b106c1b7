#pragma once

#include <map>
#include <span>
#include <string>

#include "localworld/game/Account.h"
#include "tests/support/TwoPlayers.h"

/// One thing that a player does, or that befalls him: "press 12 footer/toAdventure".
struct Move {
    std::string kind;
    int number = 0;  // each kind makes of it what it needs
    std::string what;

    explicit Move(const std::string& words);
    Move(std::string kind, int number, std::string what)
        : kind(std::move(kind)), number(number), what(std::move(what)) {}
    std::string Words() const { return kind + " " + std::to_string(number) + " " + what; }
};

/// By name, a line each when it is written.
struct Facts : std::map<std::string, std::string> {
    Facts() = default;
    explicit Facts(const std::string& written);
    std::string Written() const;
    static Facts Owned(const localworld::Account& account);
};

/// A player without a plan, on his own device: of all that he could do now he does something, wherever he is.
class Wanderer : public PacedTest {
protected:
    Wanderer() { pace = 30; }
    virtual bool IsAlone() const = 0;
    /// One command, of whoever lets him play.
    std::string Do(const std::string& command);
    /// Milliseconds of his evening.
    int Now() const;
    /// The program starts anew, at that moment of the evening.
    void Begin(int moment);

private:
    struct Kind {
        const char* name;
        int inTown, inBattle;  // how often
        void (Wanderer::*run)(const Move&);
    };
    struct Rule {
        const char* name;
        std::string (Wanderer::*breach)();  // what breaks it now, or nothing
    };
    static std::span<const Kind> Kinds();
    static std::span<const Rule> Rules();

    std::string Where() const { return std::string(world.ActiveScene().Name()); }
    static bool IsFighting();
    static bool IsCutOff();
    static bool IsReturning();
    Move Choose(std::uint32_t seed);
    std::string ChooseButton(std::uint32_t dice);
    void PassUntil(int moment);
    static void Sleep(engine::Time span);
    void WakeUp();

    // --- what he does
    void Press(const Move& move);
    void PressTwice(const Move& move);
    void Hold(const Move& move);
    void Drag(const Move& move);
    void Back(const Move& move);
    void Type(const Move& move);
    void BeAway(const Move& move);
    void Follow(const Move& move);
    void Fight(const Move& move);
    void Suffer(const Move& move);
    void Fell(const Move& move);
    void Leave(const Move& move);

    /// One touch on a road, by the names of its buttons; without one, or beside it, towards home. `passed`: how many
    /// buttons he passes by.
    void On(const std::string& towards, int passed = 0);
    bool LeaveBattle();
    bool FightOn();
    bool Close();
    bool IsHome() const;

    // --- what he sees
    std::string Ask();
    std::string CaughtError();
    std::string ImpossibleRequest();
    static std::string ShownLine(const std::string& part);
    std::string OpenPlace();
    std::string CodeWithoutReason();
    std::string MissingText();
    std::string LastingState();
    std::string Lasting(const std::vector<std::string>& states);
    static std::map<std::uint32_t, std::int64_t> Possessions();
    void CountHaul();
    std::string Unpack() const;
    std::string LostHaul();
    std::string NoShield();
    std::string WrongPrey();
    std::string Twin();
    std::string LastRequest() const;
    static Facts Company();
    static Facts Seen();
    static localworld::Account Mine();
    Facts CountObjects() const;

    void Note(const std::string& what);
    void CountTrail();

    Facts tally;
    std::int64_t countedUntil = -1;  // frames
    int lastResult = 0;
    std::string road;
    std::map<std::string, int> pressed;
    int start = 0, patience = 0, excusedUntil = 0;
    int noEntryUntil = 0;  // whoever was in a room comes back to it, but no other opens
    int wakesAt = 0;       // 0: he doesn't sleep
    std::uint32_t crystalsSeen = 0;
    std::int64_t lookedAt = 0, lifeBought = 0;  // the battle's frame when he counted his crystals, and before fewer
    std::map<std::string, int> lastingSince;
    std::string excusedCode;  // told on a bad day, and not closed yet
    bool isLossExcused = false, hasPulledUp = false;
    /// Of a fight: what he saw himself win.
    struct Haul {
        bool isOut = false, isSure = true, isWorld = false, isWon = false;
        std::map<std::uint32_t, std::int64_t> before;  // his possessions
        localworld::Container::Job job;                // as it was before
        std::uint32_t victories = 0;                   // before
        std::int64_t gold = 0, shownGold = 0, unseenGold = 0;
        std::map<std::uint32_t, std::int64_t> things, missions;
        std::string difference;
    } haul;
};
