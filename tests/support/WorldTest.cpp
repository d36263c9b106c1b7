#include "tests/support/WorldTest.h"

#include <iostream>

#include "engine/Clock.h"
#include "engine/Driver.h"
#include "engine/Trail.h"
#include "tests/support/Chance.h"

WorldTest::WorldTest() {
    SetChance(1);
    world.Reset();
    engine::ForgetCaughtErrors();
    engine::ForgetTrail();
    engine::Clock::Get().SetWall(engine::ToTicks({.year = 2018, .month = 6, .day = 15, .hour = 3}));
    engine::SetLogReceiver([this](engine::LogLevel level, std::string_view line) {
        if (level != engine::LogLevel::Info) complaints.emplace_back(line);
    });
}

WorldTest::~WorldTest() {
    world.Reset();
    engine::SetLogReceiver(nullptr);
}

void WorldTest::TearDown() {
    ExpectCaughtErrors(0);
    if (HasFailure()) std::cout << "What happened before:\n" << engine::Trail() << engine::Driver::Describe() << "\n";
}

bool WorldTest::HasComplaint(std::string_view part) const {
    return std::ranges::any_of(complaints, [&](const std::string& line) { return line.find(part) != line.npos; });
}

void WorldTest::ExpectCaughtErrors(int count) {
    EXPECT_EQ(engine::CaughtErrors(), count);
    engine::ForgetCaughtErrors();
}

void WorldTest::Step(int frames) {
    for (int i = 0; i < frames; ++i) world.Step();
}

void WorldTest::StepSeconds(double seconds) {
    const engine::Time end = engine::Clock::Get().RealNow() + engine::Time::Seconds(seconds);
    while (engine::Clock::Get().RealNow() < end) world.Step();
}
