/*
 * Measures what it costs to take in attack messages and run the command log. One packet is built
 * once and read again for each member, so decoding is timed but building is not. The log hands
 * commands to a callback, whose sum keeps the work from being optimised away.
 */
#include <benchmark/benchmark.h>

#include "realtime/ActionHistoryManager.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;

/// One step of a battle in which 100 members send 64 commands each with every tenth step.
static void CommandsOfAHundredMembers(benchmark::State& state) {
    engine::ByteWriter packet;
    ActorStartAttackElementSocketType attack;
    for (int i = 0; i < 64; ++i) {
        // Spreads the commands over frames 0 to 9: the first four get 7 each, the others 6.
        attack.ClientRoomFrame = i % 10;
        SyncBlob::Add(packet, attack);
    }
    ActionHistoryManager log;
    log.Init();
    std::int64_t risen = 0;
    for (BattleStep now{}; auto _ : state) {
        if (Count(++now) % 10 == 0)
            for (int member = 0; member < 100; ++member)
                SyncBlob::ReadAsClient(packet.bytes, [&]<class Element>(const Element& element) {
                    if constexpr (std::same_as<Element, ActorStartAttackElementSocketType>)
                        log.RegistAttackCommandFromRelay(now, element, ActorType::Player);
                });
        log.UpdateLogic(now, [&](const ActionCommandData& command) {
            risen += command.AttackCommand.AttackId + 1;
            return false;
        });
    }
    benchmark::DoNotOptimize(risen);
}
BENCHMARK(CommandsOfAHundredMembers);
