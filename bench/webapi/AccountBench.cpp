/*
 * Times two uses of a player's equipment box: taking in a server answer that holds all of it, and
 * looking up a few pieces by id. Both need the master data first, so each benchmark calls
 * LoadMaster at its start and destroys the manager at its end; that manager is shared by the whole
 * program. The answer is built and enciphered once, ahead of the timing.
 */
#include <benchmark/benchmark.h>

#include "engine/Crypto.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableDefines.h"
#include "webapi/DBMyAccount.h"
#include "webapi/Message.h"

using namespace Ostravins;
using engine::List;
using WebApi::Container::Equipment;

namespace {

constexpr std::int64_t Owned = 5'000;
// Used both to encipher the answer and to decipher it; the two sides must agree. AES takes a key
// of 32 bytes and a vector of 16.
const engine::Bytes Key(32, '1'), Vector(16, 2);

void LoadMaster() {
    std::string rows;
    // Ids 0 to 499, the same range that MakeAnswer draws iID from, so each owned piece has its
    // row.
    for (int i = 0; i < 500; ++i) rows += (i ? R"(,{"Id":)" : R"({"Id":)") + std::to_string(i) + R"(,"EquipGroup":1})";
    auto set = std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSet::Info>{});
    set->AccessorManager()->RegisterAccessor(
        TableDefines::EquipmentListNameCrc32,
        std::make_shared<Quon::BinarySheet::Accessor<Master::EquipList>>(
            localworld::MakeSheet(Master::EquipList::Table(), "EquipList", "[" + rows + "]")));
    Quon::MasterManager::New()->Attach(set);
}

// Each row lists its eight values in the order of "cols". Piece 501 gets eAid 100000003507 and iID
// 1. The ids need more than 32 bits.
engine::Bytes MakeAnswer() {
    std::string rows;
    for (std::int64_t i = 0; i < Owned; ++i)
        rows += (i ? ",[" : "[") + std::to_string(100'000'000'000 + i * 7) + "," + std::to_string(i % 500) +
                ",30,4,99,123456,10,1]";
    const auto plain = Quon::Serialization::FromJson(
        R"({"sk":"key","res":{"equipments":{"cols":["eAid","iID","eLV","syNum","syLV","coExp","coLV","flags"],)"
        R"("updated":1,"rows":[)" +
        rows + "]}}}");
    return *engine::EncryptAes(*plain, Key, Vector);
}

/// An answer with the whole box: deciphered, decoded and merged into the box that is there.
void TakeTheWholeBox(benchmark::State& state) {
    LoadMaster();
    const engine::Bytes answer = MakeAnswer();
    Database::DBMyAccount account(0);
    List<Equipment> equipments{};
    // Each pass runs the whole chain from the enciphered bytes. From the second on, the account
    // has already been given the same pieces.
    for (auto _ : state) {
        const auto plain = engine::DecryptAes(answer, Key, Vector);
        const auto message = Quon::Serialization::Message::Parse(*plain);
        const auto entry = message->Root().Find("res").Find("equipments");
        if (!Quon::Serialization::ReadTable(entry, Equipment::Table(), equipments)) state.SkipWithError("refused");
        account.OverwriteEquipments(equipments);
    }
    Quon::MasterManager::Destroy();
}
BENCHMARK(TakeTheWholeBox)->Unit(benchmark::kMillisecond);

/// Ten look-ups by own id, as a screen makes them; the size of the box must not show.
void FindOwnedPieces(benchmark::State& state) {
    LoadMaster();
    Database::DBMyAccount account(0);
    List<Equipment> box(static_cast<std::size_t>(state.range(0)));
    // Ids are multiples of 7, so a piece's id isn't its index.
    for (std::size_t i = 0; i < box.size(); ++i) box[i].eAid = static_cast<std::int64_t>(i) * 7;
    account.SetEquipments(box);
    // 5 is no multiple of 7 and is never found. 700 and 707 belong to pieces 100 and 101, which a
    // box of 100 lacks; the larger box has them.
    const List<std::int64_t> wanted{0, 7, 70, 77, 700, 707, 350, 357, 490, 5};
    List<Equipment> found{};
    for (auto _ : state) account.GetFittingEquipments(wanted, found);
    Quon::MasterManager::Destroy();
}
BENCHMARK(FindOwnedPieces)->Arg(100)->Arg(10'000);

}  // namespace
