#include <benchmark/benchmark.h>

#include "tests/support/Drawing.h"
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
    Drawing drawing;
    for (auto _ : state) {
        state.PauseTiming();
        hall.Frame();
        state.ResumeTiming();
        drawing.Draw();
    }
}
BENCHMARK(PictureOfTheTown)->Unit(benchmark::kMicrosecond);

}  // namespace
