#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <random>

#include "engine/NearLine.h"
#include "tests/support/Partner.h"
#include "tests/wander/Wanderer.h"

/// An evening of one player or of two, with what goes wrong meanwhile, under rules that hold after each step. All of it
/// follows from a number, or from the steps that it had before.
class Evening : public Wanderer {
protected:
    struct Step {
        int who = 0, wait = 0;  // milliseconds
        Move move;
        std::string Words() const { return std::to_string(who) + " " + std::to_string(wait) + " " + move.Words(); }
    };
    using Path = std::vector<Step>;
    static Path Read(const std::string& file);

    /// The rule that broke, with what shows it; nothing when everybody came home.
    std::string Spend(std::uint32_t seed, int steps);
    std::string Repeat(const Path& path, std::uint32_t seed);
    /// What they came to, and how often.
    std::string Tally();
    /// Told before it is done: it may be the last.
    std::function<void(const Step&)> onStep;

private:
    bool IsAlone() const override { return players == 1; }
    static constexpr int both = 2, nobody = 3;
    struct Event {
        const char* name;
        int often;
        bool needsTwo;
        void (Evening::*run)(const Move&);
    };
    static std::span<const Event> Events();

    Step Choose(std::mt19937& dice, int index);
    void Take(const Step& step);
    std::string Tell(int who, const std::string& command);
    void Accompany();
    void Await();
    int Latest();
    void Until(int moment);
    bool Wait(const std::function<bool()>& holds, int milliseconds, int span = 250);
    void Break(const std::string& rule, int who);

    void Arrive(std::uint32_t seed);
    void GoHome();
    void Check();
    void CheckSame();
    void CheckCompany();
    void CheckOwned(int who);
    void CheckBonds();
    void CheckGrowth(int who);
    void CheckRooms(int who);

    // --- what happens
    void SetOut(const Move& move);
    void Meet(const Move& move);
    void Settle(const Move& move);
    void GoOn(const Move& move);
    void Idle(const Move& move);
    void BadDay(const Move& move);
    void Refusals(const Move& move);
    void Notice(const Move& move);
    void CutLine(const Move& move);
    void LoseRelay(const Move& move);
    void Delay(const Move& move);
    void Restart(const Move& move);
    void EndIn(int milliseconds, bool isExcuse = true);
    void EndBadDay();

    std::optional<Partner> second;
    bool isOnHisWay = false, isAwaited = false;
    int accompaniedUntil = 0;
    struct Company : engine::Neighbour {
        explicit Company(Evening& evening) : evening(evening) {}
        void Step() override { evening.Accompany(); }
        Evening& evening;
    } company{*this};
    int players = 1, time = 0, badUntil = 0, excusedUntil = 0;
    int awaySince = 0;  // the relay
    /// Of what hangs below an object when somebody is home: the most so far, and how often there was more than ever.
    struct Crowd {
        int most = 0, rises = 0;
    };
    std::map<std::string, Crowd> crowds[both];
    std::string broken;
};
