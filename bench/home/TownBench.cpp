#include <benchmark/benchmark.h>

#include "bench/DrawFrames.h"
#include "tests/support/TownTest.h"

namespace {

class GuildHall : public TownTest {
public:
    void TestBody() override {}
    bool Begin() { return ToTown() && CloseNotices(); }
    void Frame() { world.Step(); }
};

/// While nobody touches anything.
void FrameOfTheTown(benchmark::State& state) {
    GuildHall hall;
    if (!hall.Begin()) return state.SkipWithError("the town doesn't open");
    for (auto _ : state) hall.Frame();
}
BENCHMARK(FrameOfTheTown)->Unit(benchmark::kMicrosecond);

/// The fullest screen of the town, for a machine without a graphics card.
void PictureOfTheTown(benchmark::State& state) {
    GuildHall hall;
    if (!hall.Begin()) return state.SkipWithError("the town doesn't open");
    DrawFrames(state, hall);
}
BENCHMARK(PictureOfTheTown)->Unit(benchmark::kMicrosecond);

}  // namespace
