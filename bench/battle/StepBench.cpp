/*
 * Measures a crowded battle from several sides: its logic alone, its interface alone, and the
 * drawing of its picture, with an open world and a crowd of players as further scenes. FullBattle
 * plays the game up to the wanted place and must have begun before anything else is asked of it,
 * since the other helpers reach the battle through it. If that fails, the benchmark is skipped
 * with an error. In the picture benchmarks the world moves on while the timer is paused, so only
 * the drawing counts.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/plates/BattleFloatingManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Animation.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Picture.h"
#include "bench/DrawFrames.h"
#include "tests/support/BattleTest.h"

namespace {

/// A quest that is under way, with as many enemies as its pools hold.
class FullBattle : public BattleTest {
public:
    using BattleTest::Battle, BattleTest::StepSeconds;
    // The fixture is used as a plain object outside the test runner; the empty body is there only
    // so that it can be created.
    void TestBody() override {}

    bool Begin() {
        if (!PlayToBattle()) return false;
        StepSeconds(3);
        constexpr std::uint32_t slime = 100010001, firstNumber = 5000;
        // The loop has no bound of its own: it ends when SpawnEnemy returns null, so the count
        // follows the size of the pool.
        for (std::uint32_t i = 0;; ++i) {
            // Eight to a row, 6 apart, with x from -21 to 21. Enemy 10 has column 2 and row 1 and
            // stands at x = -9, z = -6.
            const engine::Vec3 place(static_cast<float>(i % 8) * 6 - 21, 0, static_cast<float>(i / 8) * 6 - 12);
            Enemy* enemy = Battle()->EnemyManager()->SpawnEnemy(
                *Battle(), firstNumber + i, slime, 1, place, 0, 1, false, false, 1, nullptr, 0, 0, true);
            if (!enemy) break;  // the pool is empty
            if (enemy->IsActive()) Battle()->SetActorUI(*enemy);
        }
        StepSeconds(1);
        return true;
    }
    bool BeginWorld() {
        if (!PlayToWorld(1)) return false;
        StepSeconds(3);
        return true;
    }
    // A step of the whole world, unlike StepOnce, which runs only the three logic phases of the
    // battle.
    void Frame() { world.Step(); }
    // The phases must keep this order, and one call of each makes up one step. Needs a battle that
    // has begun.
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
        // At a sixtieth of a second per pass this gives each active enemy a new damage number once
        // a second, beginning with the first pass, so numbers keep appearing however long the loop
        // runs.
        if (frames++ % 60 == 0)
            for (const Enemy* enemy : hub.EnemyManager()->GetActiveActors())
                hub.BattleUI()->ViewDamage(Ostravins::ActorType::Enemy, enemy->ActorId(), 0, 12345, enemy->Position(),
                                           Ostravins::ActorType::Player, false);
        // The world isn't stepped in this loop, so the clock is moved by hand; otherwise the
        // interface would be updated at the same moment again and again.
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
    DrawFrames(state, battle);
    state.counters["enemies"] = static_cast<double>(FullBattle::Enemies());
}
BENCHMARK(PictureOfAFullBattle)->Unit(benchmark::kMicrosecond);

/// With all that stands on its way to the horizon.
void PictureOfAnOpenWorld(benchmark::State& state) {
    FullBattle battle;
    if (!battle.BeginWorld()) return state.SkipWithError("the world doesn't open");
    DrawFrames(state, battle);
}
BENCHMARK(PictureOfAnOpenWorld)->Unit(benchmark::kMicrosecond);

/// As many players as an open world holds, each with his plate, around the one who watches.
class Crowd {
public:
    // Needs a battle that has begun: it takes the interface, the cameras and the data and position
    // of the controlled player from it. Each member gets an empty object as its place, a model
    // hung under it and a plate that follows it.
    explicit Crowd(int members) : factory(AvatarFactory::CreateInstance(nullptr)) {
        BattleSceneManager& hub = *FullBattle::Battle();
        const auto root = [&](const char* name) {
            auto* made = engine::SceneObject::Make(name, hub.BattleUI()->Object());
            made->Place();
            made->Stretch();
            return made;
        };
        engine::SceneObject *idle = root("idle plates"), *shown = root("plates");
        // What hangs under an inactive object isn't shown, so plates that wait under this root
        // stay out of the picture.
        idle->SetActive(false);
        const BattleFloatingManager::BattleFloatingSet set{
            .PlayerPrefab = engine::Resources::Load<engine::Template>("UI/Battle/BattleFloatingPlayer"),
            .PlayerCount = members};
        plates.Init(set, idle, shown, hub.BattleUI()->GetUICamera(), engine::Camera::Main(), {1, 1, 1}, 0, nullptr);
        const Player& me = *hub.PlayerManager()->GetControlPlayer();
        for (int i = 0; i < members; ++i) {
            constexpr int row = 10;
            auto* place = engine::SceneObject::Make("member");
            // Ten to a row around the player. Member 23 has column 3 and row 2 and is shifted by x
            // = -1.3, z = 1.2.
            place->SetPosition(me.Position() + engine::Vec3(static_cast<float>(i % row) * 0.9f - 4, 0,
                                                            static_cast<float>(i / row) * 1.6f - 2));
            runners.push_back(place);
            factory->CreatePlayer(
                hub.GroupAccessorManager(), me.GetPlayerData(), false, false, false,
                engine::Bind(place, [place, i](engine::SceneObject* model, const AvatarPartsContainer&) {
                    model->SetParent(place, false);
                    model->SetLocalPosition({0, 0, 0});
                    model->SetLocalEuler({0, 0, 0});
                    // Every second member runs. The starting phase differs, so that they don't
                    // move in unison: member 10 begins at 3/7 of the animation.
                    if (auto* animator = model->GetInChildren<engine::Animator>(); animator && i % 2 == 0)
                        animator->Play("Run", -1, static_cast<float>(i % 7) / 7);
                }));
            BattleFloating* plate = plates.AllocObject(BattleFloating::FloatingType::Player);
            plate->SetPlayer("Member " + std::to_string(i), 80, 100, engine::White);
            plate->SetTarget(place, place, nullptr, 1.4f);
        }
    }
    /// All run in circles, so that each is seen from all sides.
    void Step() {
        // Two degrees a step close the circle after 180 steps. At 0.04 each that is a way of 7.2,
        // or a radius of about 1.15.
        constexpr float stride = 0.04f, turn = 2;
        degrees += turn;
        for (std::size_t i = 0; i < runners.size(); ++i) {
            // The heading is set before the move, because Forward depends on it. The 47 degrees
            // between neighbours keep them from all facing the same way.
            runners[i]->SetLocalEuler({0, degrees + static_cast<float>(i * 47), 0});
            runners[i]->SetPosition(runners[i]->Position() + runners[i]->Forward() * stride);
        }
        // Comes after the moves, so that the plates are placed by the new positions.
        plates.UpdateLogic();
    }

private:
    // Plain pointers to objects of the world, in the order of the members; the crowd doesn't
    // delete them.
    std::vector<engine::SceneObject*> runners;
    float degrees = 0;
    engine::Ref<AvatarFactory> factory;
    BattleFloatingManager plates;
};

/// The fullest picture there is. With half of a core to spare, it and the step may take 8 ms together.
void PictureOfABattleOfAHundred(benchmark::State& state) {
    FullBattle battle;
    if (!battle.Begin()) return state.SkipWithError("the battle doesn't begin");
    // 99 and the player who watches make a hundred.
    Crowd crowd(99);
    battle.StepSeconds(2);
    Drawing drawing;
    // The loop of DrawFrames is written out here because the crowd has to move as well while the
    // timer is paused.
    for (auto _ : state) {
        state.PauseTiming();
        battle.Frame();
        crowd.Step();
        state.ResumeTiming();
        drawing.Draw();
    }
    state.counters["enemies"] = static_cast<double>(FullBattle::Enemies());
    // Saved after the loop, so it costs no measured time, and only if the variable names a folder.
    if (const char* folder = std::getenv("OSTRAVINS_SHOTS")) engine::Picture::Save(std::string(folder) + "/crowd.png");
}
BENCHMARK(PictureOfABattleOfAHundred)->Unit(benchmark::kMicrosecond);

}  // namespace
