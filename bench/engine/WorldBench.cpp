/*
 * Measures the basic costs of the engine: a frame over many components, making objects from a
 * template, running tweens and a physics step with triggers. All benchmarks share the one world
 * and reset it first, so that objects of an earlier one don't count. The global operator new is
 * replaced to count allocations, which the first benchmark reports per frame.
 */
#include <cstdlib>
#include <new>

#include <benchmark/benchmark.h>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Physics.h"
#include "engine/TemplateData.h"
#include "engine/Tween.h"
#include "engine/World.h"

using namespace engine;

// Counts for the whole program, so only the difference between two readings means anything.
static std::size_t allocations = 0;
void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Memory now comes from malloc, so both forms of delete, with and without a size, have to give it
// back with free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace bench {

class Idle : public Component {
public:
    // Empty, so that what is measured is the cost of reaching the component and not its work.
    void OnFrame() {}
};

// Five objects: itself and its four parts.
class Cell : public Component {
public:
    PART(Text, name);
    PART(Image, icon);
    PART(Button, buy);
    PART(SceneObject, mark);
};

/// 50 objects: itself, nine cells of five and four texts.
class Panel : public Component {
public:
    PARTS(Cell, cells);
    PART(Text, a);
    PART(Text, b);
    PART(Text, c);
    PART(Text, d);
};
REGISTER_COMPONENT(Cell)
REGISTER_TEMPLATE("Bench/Panel", Panel)

}  // namespace bench

static void FrameOverIdleComponents(benchmark::State& state) {
    World& world = World::Get();
    world.Reset();
    for (int i = 0; i < state.range(0); ++i) SceneObject::Make("idle")->Add<bench::Idle>();
    // One step ahead of the count, so that what the first frame does once for new objects is left
    // out.
    world.Step();
    const std::size_t before = allocations;
    for (auto _ : state) world.Step();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameOverIdleComponents)->Arg(0)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);

static void MakeTemplateOf50Objects(benchmark::State& state) {
    World& world = World::Get();
    world.Reset();
    // The library may call this function several times; the static makes sure the data is added
    // only once.
    static const bool added = (AddTemplateData(R"({"Bench/Panel": {"cells": 9}})", "bench"), true);
    const auto panel = Resources::Load<Template>("Bench/Panel");
    // Nine cells and four texts are direct children, 13 in all. With the panel itself and four
    // parts in each cell that makes 50.
    if (!added || panel->Root()->ChildCount() != 13) state.SkipWithError("the template is not as meant");
    for (auto _ : state) {
        SceneObject* made = panel->Make();
        state.PauseTiming();
        // Clearing away happens while the timer is paused, so only Make is timed and objects don't
        // pile up.
        DestroyNow(made);
        world.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(MakeTemplateOf50Objects)->Unit(benchmark::kMicrosecond);

static void FrameWithTweens(benchmark::State& state) {
    World& world = World::Get();
    world.Reset();
    // The duration is so long that no tween ends during the measurement.
    for (int i = 0; i < 1000; ++i) Play(Move(SceneObject::Make("moved"), {1, 1, 1}, 1e6));
    world.Step();
    for (auto _ : state) world.Step();
}
BENCHMARK(FrameWithTweens)->Unit(benchmark::kMicrosecond);

/// 200 triggers that move among 200 others, on layers that meet only each other.
static void PhysicsStepWithTriggers(benchmark::State& state) {
    World& world = World::Get();
    world.Reset();
    std::vector<SceneObject*> moving;
    for (int i = 0; i < 400; ++i) {
        SceneObject* object = SceneObject::Make("trigger");
        object->SetLayer(i % 2 ? 9 : 10);
        // Rows of 20, 3 apart. Two radii add up to 2, so even after a shift of 0.1 no pair
        // touches: the step is spent on finding that out.
        object->SetPosition({static_cast<float>(i % 20) * 3, 0, static_cast<float>(i / 20) * 3});
        object->Add<SphereCollider>()->radius = 1;
        if (i % 2) moving.push_back(object);
    }
    for (const int layer : {9, 10}) SetLayersMeet(layer, layer, false);
    float way = 0.1f;
    for (auto _ : state) {
        for (SceneObject* object : moving) object->SetPosition(object->Position() + Vec3(way, 0, way));
        world.Step(Time::Seconds(0.02));
        // Turning back each time keeps the objects near their places, however many steps are run.
        way = -way;
    }
    // The layer rules outlast this function, so they are put back for whatever runs next.
    for (const int layer : {9, 10}) SetLayersMeet(layer, layer, true);
}
BENCHMARK(PhysicsStepWithTriggers)->Unit(benchmark::kMicrosecond);
