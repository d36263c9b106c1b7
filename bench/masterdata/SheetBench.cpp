/*
 * Compares a search in a binary sheet with a binary search in a plain vector of the same rows, and
 * times opening and checking many sheets. Both searches run through FindAll with the same keys and
 * the same way of reporting a hit, so their difference is that of the lookup alone.
 */
#include <random>

#include <benchmark/benchmark.h>

#include "localworld/data/SheetWriter.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/ItemRows.h"

using Ostravins::Master::ItemList;
using namespace Quon::BinarySheet;

namespace {

constexpr std::uint32_t Rows = 10'000;

// Ids are 0, 3, 6 and so on, in ascending order, which the binary search in FindInAVector relies
// on.
std::vector<std::uint8_t> MakeItems(std::uint32_t rows) {
    std::string json;
    for (std::uint32_t i = 0; i < rows; ++i)
        json +=
            (i ? R"(, {"Id": )" : R"({"Id": )") + std::to_string(3 * i) + R"(, "SellPrice": 5, "Thumbnail": "icon"})";
    return localworld::MakeSheet(ItemList::Table(), "ItemList", "[" + json + "]");
}
std::vector<std::uint32_t> MakeKeys() {
    std::mt19937 random(1);
    std::vector<std::uint32_t> keys(1 << 20);
    // Keys run from 0 to 29999 and only multiples of 3 exist, so about two in three searches miss:
    // 12 is row 4, 13 is nowhere. The fixed seed repeats them on each run.
    for (auto& key : keys) key = random() % (3 * Rows);
    return keys;
}

// The search is a template parameter, so the compiler can inline it into the loop.
template <class Find>
void FindAll(benchmark::State& state, Find find) {
    const auto keys = MakeKeys();
    std::size_t at = 0;
    ItemList row;
    for (auto _ : state) benchmark::DoNotOptimize(find(keys[at++ % keys.size()], row));
}

void FindInASheet(benchmark::State& state) {
    const Accessor<ItemList> sheet(MakeItems(Rows));
    FindAll(state, [&](std::uint32_t key, ItemList& row) { return sheet.FindUInt32(key, row); });
}
BENCHMARK(FindInASheet);

/// What a find in a sheet is measured by.
void FindInAVector(benchmark::State& state) {
    const Accessor<ItemList> sheet(MakeItems(Rows));
    std::vector<ItemList> rows(Rows);
    for (std::uint32_t i = 0; i < Rows; ++i) sheet.GetRow(static_cast<int>(i), rows[i]);
    FindAll(state, [&](std::uint32_t key, ItemList& row) {
        const auto found = std::ranges::lower_bound(rows, key, {}, &ItemList::Id);
        // A miss clears the row and returns false; the comma joins both into one statement.
        if (found == rows.end() || found->Id != key) return row = {}, false;
        return row = *found, true;
    });
}
BENCHMARK(FindInAVector);

/// 200 sheets of together 20 MB.
void OpenAndVerify(benchmark::State& state) {
    // Enough rows for about 100 kB. The one file is opened 200 times, which makes the 20 MB.
    const auto file = std::make_shared<const std::vector<std::uint8_t>>(MakeItems(100'000 / ItemList::Table().bytes));
    const std::uint8_t zeros[4]{};
    for (auto _ : state)
        for (int i = 0; i < 200; ++i)
            if (!AccessorManager::CreateAccessorInstance(file, rowType<ItemList>)->DeepValidation(zeros))
                state.SkipWithError("damaged");
}
BENCHMARK(OpenAndVerify)->Unit(benchmark::kMillisecond);

}  // namespace
