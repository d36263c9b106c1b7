#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/Math.h"
#include "tests/support/WorldTest.h"

/// Looks at the pictures that the game draws of itself, on a small screen.
class DrawnTest : public WorldTest {
protected:
    DrawnTest();
    ~DrawnTest() override;
    void Draw();
    /// The darkest pixel of a box around a point, in units from the middle of the screen.
    int Darkest(engine::Vec2 middle, engine::Vec2 size = {4, 4}) const;

private:
    const std::string path = testing::TempDir() + "picture" + std::to_string(getpid()) + ".png";
    std::vector<std::uint8_t> pixels;
};
