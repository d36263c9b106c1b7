#pragma once

#include <functional>

#include "engine/Clock.h"
#include "engine/Driver.h"
#include "localworld/World.h"
#include "tests/support/EmptyFolder.h"
#include "tests/support/Ledger.h"
#include "tests/support/WorldTest.h"

/// By the game's clock.
class Deadline {
public:
    explicit Deadline(double seconds) : end(engine::Clock::Get().RealNow() + engine::Time::Seconds(seconds)) {}
    bool IsAhead() const { return engine::Clock::Get().RealNow() < end; }

private:
    engine::Time end;
};

/// The whole game on a local world of its own, played as a person would.
class PlayTest : public WorldTest {
protected:
    PlayTest();
    ~PlayTest() override;

    /// The one that the program plays on.
    virtual localworld::Connection GetConnection() const { return local.GetConnection(); }
    /// The program starts anew. What the player and the local world remember stays.
    void Start(std::string_view scene = "Splash");
    bool IsAt(std::string_view scene) const;
    static constexpr const char* BrokenOff = "Your last quest was broken off";
    /// Presses the title's screen whenever it can be pressed, and reads on the way home that a quest was broken off,
    /// until it holds; tells what showed when it never did.
    testing::AssertionResult PlayUntil(const std::function<bool()>& holds, double seconds = 60);
    testing::AssertionResult PlayTo(std::string_view scene);
    /// A notice with that text comes up; it is read and closed.
    testing::AssertionResult ReadNotice(std::string_view text, std::string_view button = "singleRect/singleButton");
    /// His things and money on this device are those that the game server has of him.
    testing::AssertionResult KnowsWhatHeOwns();
    /// Each test that ends in the town asks that, unless it has changed something on one side alone.
    bool isToldAll = true;
    void End();
    /// What the game server is asked and what it keeps of the player from now on is held against that file of
    /// tests/play/ledger.
    void KeepLedger(const std::string& name, Ledger::SignIn signIn = Ledger::SignIn::Skipped);
    void TearDown() override;

    const std::string folder = EmptyFolder("play");
    /// After the local world: both it and a download that was cut may still write.
    struct Cleaner {
        const std::string& folder;
        ~Cleaner();
    } cleaner{folder};
    localworld::World local{folder + "/world", true};

private:
    std::unique_ptr<Ledger> ledger;
};
