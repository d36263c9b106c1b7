/*
 * Measures the worst single frame while a long equipment list opens, since one slow frame is what
 * a player notices. FullBox enters the town, fills the account on the local server and waits in
 * the player's own room; Open and Close then have to alternate, each starting where the other
 * ended. The benchmark reports the time that Open returns in place of the library's own.
 */
#include <algorithm>
#include <chrono>

#include <benchmark/benchmark.h>

#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"

namespace {

using Ostravins::WebApi::Container::Equipment;

/// A player whose box is full.
class FullBox : public TownTest {
public:
    void TestBody() override {}

    bool Begin() {
        if (!ToTown()) return false;
        local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
            localworld::Account& player = *accounts.All()[0];
            constexpr std::uint32_t kinds[] = {11010001, 11010002, 12010001, 13010001, 14010001, 15010001};
            player.info.maxC1 = 1100;
            std::vector<Equipment> pieces = player.equipments.Copy();
            // Added to what the player owns already. Piece 7 gets eAid 107, the second of the six
            // kinds, eLV 4 and coLV 8, so neighbours in the list differ.
            for (std::uint32_t i = 0; i < 1000; ++i)
                pieces.push_back({.eAid = 100 + i,
                                  .iID = kinds[i % std::size(kinds)],
                                  .eLV = 1 + i % 4,
                                  .syLV = 1,
                                  .coLV = 1 + i % 10});
            player.equipments = pieces;
        });
        // The town is entered a second time, so that the game fetches the account with the added
        // pieces.
        if (!ToTown() || !CloseNotices()) return false;
        home->ToMyRoom();
        return static_cast<bool>(Until([this] { return home->GetUIManager()->IsIdleState(); }));
    }
    /// The longest frame in seconds, from the tap until the list awaits the player; negative when it never does.
    double Open() {
        using Clock = std::chrono::steady_clock;
        home->ToMyRoomStorageEquip(Ostravins::EquipFuncType::Detail, Ostravins::EquipGroup::Weapon);
        std::chrono::duration<double> longest{0};
        // Gives up after 600 frames. Both conditions are needed: the list must be the current
        // screen, and the interface must have come to rest.
        for (int frame = 0; frame < 600; ++frame) {
            const auto begin = Clock::now();
            Step();
            longest = std::max<std::chrono::duration<double>>(longest, Clock::now() - begin);
            if (home->GetUIManager()->IsCurCtrlType<HomeBlacksmithEquipSelectCtrl>() &&
                home->GetUIManager()->IsIdleState())
                return longest.count();
        }
        return -1;
    }
    void Close() {
        // Goes back one level and lets two seconds pass, so that the next Open starts from a
        // settled screen.
        home->ReturnUILevel();
        StepSeconds(2);
    }
};

/// It must fit into a frame of 16 ms.
void OpenAListOfAThousandPieces(benchmark::State& state) {
    FullBox box;
    if (!box.Begin()) return state.SkipWithError("the town doesn't open");
    for (auto _ : state) {
        const double longest = box.Open();
        if (longest < 0) return state.SkipWithError("the list doesn't open");
        state.SetIterationTime(longest);
        box.Close();
    }
}
// The number of passes is fixed because the reported time is just one frame of each, a poor
// measure for the library to choose it by.
BENCHMARK(OpenAListOfAThousandPieces)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
