#include <benchmark/benchmark.h>

#include "tests/support/Drawing.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Clock.h"
#include "tests/support/BattleTest.h"

namespace {

/// A quest that is under way, with as many enemies as its pools hold.
class FullBattle : public BattleTest {
public:
    using BattleTest::Battle;
    void TestBody() override {}

    bool Begin() {
        if (!PlayToBattle()) return false;
        StepSeconds(3);
        constexpr std::uint32_t slime = 100010001, firstNumber = 5000;
        for (std::uint32_t i = 0;; ++i) {
            const engine::Vec3 place(static_cast<float>(i % 8) * 6 - 21, 0, static_cast<float>(i / 8) * 6 - 12);
            Enemy* enemy = Battle()->EnemyManager()->SpawnEnemy(*Battle(), firstNumber + i, slime, 1, place, 0, 1,
                                                                false, false, 1, nullptr, 0, 0, true);
            if (!enemy) break;  // the pool is empty
            if (enemy->IsActive()) Battle()->SetActorUI(*enemy);
        }
        StepSeconds(1);
        return true;
    }
    void Frame() { world.Step(); }
    static void StepOnce() {
        Battle()->PreUpdateLogic();
        Battle()->UpdateLogic();
        Battle()->LateUpdateLogic();
    }
    static std::size_t Enemies() { return Battle()->EnemyManager()->GetActiveActors().size(); }
};

/// What the frame budget of a battle is spent on.
void StepOfAFullBattle(benchmark::State& state) {
    FullBattle battle;
    if (!battle.Begin()) return state.SkipWithError("the battle doesn't begin");
    for (auto _ : state) FullBattle::StepOnce();
    state.counters["enemies"] = static_cast<double>(FullBattle::Enemies());
}
BENCHMARK(StepOfAFullBattle)->Unit(benchmark::kMicrosecond);

/// The interface alone, drawn anew each time: plates, numbers, panels, icons and messages.
void InterfaceOfAFullBattle(benchmark::State& state) {
    FullBattle battle;
    if (!battle.Begin()) return state.SkipWithError("the battle doesn't begin");
    BattleSceneManager& hub = *FullBattle::Battle();
    std::uint64_t frames = 0;
    for (auto _ : state) {
        state.PauseTiming();
        if (frames++ % 60 == 0)
            for (const Enemy* enemy : hub.EnemyManager()->GetActiveActors())
                hub.BattleUI()->ViewDamage(Ostravins::ActorType::Enemy, enemy->ActorId(), 0, 12345, enemy->Position(),
                                           Ostravins::ActorType::Player, false);
        engine::Clock::Get().Advance(engine::Time::Seconds(1.0 / 60));
        state.ResumeTiming();
        hub.BattleUI()->UpdateLogic(hub);
    }
}
BENCHMARK(InterfaceOfAFullBattle)->Unit(benchmark::kMicrosecond);

/// For a machine without a graphics card.
void PictureOfAFullBattle(benchmark::State& state) {
    FullBattle battle;
    if (!battle.Begin()) return state.SkipWithError("the battle doesn't begin");
    Drawing drawing;
    for (auto _ : state) {
        state.PauseTiming();
        battle.Frame();
        state.ResumeTiming();
        drawing.Draw();
    }
    state.counters["enemies"] = static_cast<double>(FullBattle::Enemies());
}
BENCHMARK(PictureOfAFullBattle)->Unit(benchmark::kMicrosecond);

}  // namespace
