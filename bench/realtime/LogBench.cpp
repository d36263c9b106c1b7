/*
 * Times the path of attack commands from received bytes through the log to the callback that
 * raises them. Each member has a packet of its own, built before the loop, and the counter shows
 * how many commands were raised per step.
 */
#include <benchmark/benchmark.h>

#include "realtime/ActionHistoryManager.h"
#include "realtime/ActionMessages.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;

/// One step of a battle in which each of 100 members sends 64 commands every tenth step: read, recorded and raised.
static void StepWithHundredMembers(benchmark::State& state) {
    constexpr int members = 100, commands = 64, every = 10;
    std::vector<std::vector<std::uint8_t>> packets;
    for (int member = 0; member < members; ++member) {
        engine::ByteWriter packet;
        for (int i = 0; i < commands; ++i) {
            ActorStartAttackElementSocketType attack;
            // Senders are numbered 2 to 101, so none of them is 1, the number the log is given as
            // its own.
            attack.ActorNr = static_cast<decltype(attack.ActorNr)>(member + 2);
            SyncBlob::Add(packet, attack);
        }
        packets.push_back(packet.bytes);
    }
    ActionHistoryManager log;
    log.Init();
    log.SetMyActorNr(1);
    int step = 0;
    std::int64_t raised = 0;
    for (auto _ : state) {
        const BattleStep now{++step};
        if (step % every == 0)
            for (const auto& packet : packets)
                SyncBlob::ReadAsClient(packet, [&](const auto& element) {
                    // Picks the messages by a field they have and not by name; for other types the
                    // body is empty.
                    if constexpr (requires { element.AttackPatternId; })
                        log.RegistAttackCommandFromRelay(now, element, ActorType::Player);
                });
        log.UpdateLogic(now, [&](ActionCommandData&) { return ++raised, false; });
    }
    // On average 100 * 64 / 10 = 640 commands arrive per step, the number to compare this with.
    state.counters["raised"] = benchmark::Counter(static_cast<double>(raised), benchmark::Counter::kAvgIterations);
}
BENCHMARK(StepWithHundredMembers);
