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
    /// All that can be read within it, in the order of its parts: "Sword | Lv. 4".
    static std::string TextsOf(std::string_view name);
    static std::string TextsOf(const engine::SceneObject& object);
    /// The name of the picture that it shows.
    static std::string PictureOf(std::string_view name);
};
