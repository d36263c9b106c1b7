#pragma once

#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/World.h"

/// Each test begins in an empty world at a fixed time, and ends by asking that the engine caught no errors.
class WorldTest : public testing::Test {
protected:
    WorldTest();
    ~WorldTest() override;
    void TearDown() override;

    engine::World& world = engine::World::Get();
    /// What was logged as a warning or an error since the test began.
    std::vector<std::string> complaints;
    bool HasComplaint(std::string_view part) const;
    /// For tests that make something throw on purpose.
    void ExpectCaughtErrors(int count);

    void Step(int frames = 1);
    void StepSeconds(double seconds);
};
