#pragma once

#include <benchmark/benchmark.h>

#include "tests/support/Drawing.h"

/// How long the picture of a place takes, frame by frame.
template <class Place>
void DrawFrames(benchmark::State& state, Place& place) {
    Drawing drawing;
    for (auto _ : state) {
        state.PauseTiming();
        place.Frame();
        state.ResumeTiming();
        drawing.Draw();
    }
}
