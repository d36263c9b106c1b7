/*
 * Works out lists, counts and deck contents from the player's raw stored lists. Changes to items
 * or equipment pass through ItemFiltering or EquipmentFiltering, which look records up in the
 * master data and rewrite what is sorted from them. The deck methods go from the user's job to its
 * deck and from there by id to the owned pieces, with blanks keeping the positions. GetMyUserData
 * joins these results into one record.
 */
#include "webapi/DBMyAccount.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Clock.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableDefines.h"

namespace Ostravins::Database {

using namespace WebApi::Container;

namespace {

template <class Row>
std::shared_ptr<Quon::BinarySheet::Accessor<Row>> Sheet(std::uint32_t id) {
    // Null without current master data. The two filterings then skip every record and store empty
    // lists and zero counts.
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    return sheets ? sheets->GetAccessor<Row>(id) : nullptr;
}

}  // namespace

// Looks an id up in an index kept between calls, so the seven lookups for one deck build it once
// at most. The result points into now and lasts no longer than that list's records.
template <class R>
const R* DBMyAccount::OwnIds<R>::Find(const List<R>& now, std::int64_t R::*id, std::int64_t wanted) {
    if (!list.IsSame(now) || list.IsAbsent()) {
        list = now;
        places.clear();
        places.reserve(now.size());
        // Ids 5, 9, 5 give place 0 for 5 and place 1 for 9, as try_emplace leaves an existing
        // entry alone.
        for (std::size_t i = 0; i < now.size(); ++i) places.try_emplace(now[i].*id, i);  // the first one counts
    }
    const auto found = places.find(wanted);
    return found == places.end() ? nullptr : &now[found->second];
}

void DBMyAccount::SetEquipments(const List<Equipment>& value) {
    SetProperty(Id(PropertyType::Equipments), value);
    EquipmentFiltering(value);
}

void DBMyAccount::OverwriteEquipments(const List<Equipment>& value) {
    OverwriteProperty(Id(PropertyType::Equipments), value);
    // value may hold just the changed pieces, so the merged list is read back; sorting value alone
    // would drop all others from the sorted lists.
    List<Equipment> merged{};
    if (GetEquipments(merged)) EquipmentFiltering(merged);
}

void DBMyAccount::DeleteEquipments(const List<std::int64_t>& deleteKeys) {
    DeleteProperty<Equipment>(Id(PropertyType::Equipments), deleteKeys);
    List<Equipment> left{};
    GetEquipments(left);
    // Storing the rest again is what brings the sorted lists and counts in line with the deletion.
    SetEquipments(left);
}

void DBMyAccount::SetItems(const List<Item>& value) {
    SetProperty(Id(PropertyType::Items), value);
    ItemFiltering(value);
}

void DBMyAccount::OverwriteItems(const List<Item>& value) {
    OverwriteProperty(Id(PropertyType::Items), value);
    List<Item> merged{};
    if (GetItems(merged)) ItemFiltering(merged);
}

// Sorts items by the category in their master row. One item can land in several lists: a material
// of type Sale goes to the not-special, material and sale lists. An item without a row is in none
// and takes no frame.
void DBMyAccount::ItemFiltering(const List<Item>& items) {
    std::vector<Item> consumption, material, special, notSpecial, compound, strength, sale;
    std::uint32_t frames = 0;
    const auto sheet = Sheet<Master::ItemList>(TableDefines::ItemListNameCrc32);
    for (const Item& item : items) {
        Master::ItemList row{};
        if (!sheet || !sheet->FindUInt32(item.iID, row)) continue;
        const auto category = static_cast<ItemCategory>(row.Category);
        // Special items end here, before the frame count, so they take no storage.
        if (category == ItemCategory::Special) {
            special.push_back(item);
            continue;
        }
        if (category != ItemCategory::Battle && category != ItemCategory::Material) continue;
        notSpecial.push_back(item);
        // Rounds up per stack: with a limit of 10, num 10 gives 9 / 10 + 1 = 1 frame and num 11
        // gives 10 / 10 + 1 = 2. The test keeps an empty stack out of num - 1.
        if (item.num > 0) frames += (item.num - 1) / OstravinsSharedUtil::ItemOneFrameMaxNum + 1;
        if (category == ItemCategory::Battle) {
            consumption.push_back(item);
            continue;
        }
        material.push_back(item);
        // Type is read with the same enum as Category; a material of another type gets no finer
        // list.
        switch (static_cast<ItemCategory>(row.Type)) {
            case ItemCategory::Compound: compound.push_back(item); break;
            case ItemCategory::Strength: strength.push_back(item); break;
            case ItemCategory::Sale: sale.push_back(item); break;
            default: break;
        }
    }
    const auto store = [this](PropertyType type, const std::vector<Item>& list) {
        SetProperty(Id(type), List<Item>(list));
    };
    // Empty lists are stored too, or the records of an earlier sorting would remain.
    store(PropertyType::ConsumptionItems, consumption);
    store(PropertyType::MaterialItems, material);
    store(PropertyType::SpecialItems, special);
    store(PropertyType::NotSpecialItems, notSpecial);
    store(PropertyType::CompoundItems, compound);
    store(PropertyType::StrengthItems, strength);
    store(PropertyType::SaleItems, sale);
    SetProperty(Id(PropertyType::ItemFrameCount), frames);
}

void DBMyAccount::EquipmentFiltering(const List<Equipment>& equipments) {
    std::vector<Equipment> weapons, armors, accessories;
    const auto sheet = Sheet<Master::EquipList>(TableDefines::EquipmentListNameCrc32);
    for (const Equipment& equipment : equipments) {
        Master::EquipList row{};
        if (!sheet || !sheet->FindUInt32(equipment.iID, row)) continue;
        switch (static_cast<EquipGroup>(row.EquipGroup)) {
            case EquipGroup::Weapon: weapons.push_back(equipment); break;
            case EquipGroup::Armor: armors.push_back(equipment); break;
            case EquipGroup::Accessory: accessories.push_back(equipment); break;
            default: break;
        }
    }
    // List and count are written as a pair, so three weapons give a WeaponCount of 3.
    const auto store = [this](PropertyType list, PropertyType count, const std::vector<Equipment>& all) {
        SetProperty(Id(list), List<Equipment>(all));
        SetProperty(Id(count), static_cast<std::uint32_t>(all.size()));
    };
    store(PropertyType::WeaponList, PropertyType::WeaponCount, weapons);
    store(PropertyType::ArmorList, PropertyType::ArmorCount, armors);
    store(PropertyType::Accessory, PropertyType::AccessoryCount, accessories);
}

// The user's jID picks the job, the job's dID picks the deck, and copies of that deck's pieces are
// stored. Later changes to decks or equipment don't reach the copies until this runs again.
void DBMyAccount::SetFittingEquipments() {
    UserMain user;
    List<Deck> decks{};
    GetUserMain(user);
    GetDecks(decks);
    if (decks.empty()) return SetFittingEquipments(List<Equipment>(std::size_t{7}));  // nothing is fitted
    Job job;
    GetFittingJob(user.jID, job);
    // The first deck stands in when none matches the job.
    const Deck* current = &decks.front();
    for (const Deck& deck : decks)
        if (deck.jID == user.jID && deck.dID == job.dID) {
            current = &deck;
            break;
        }
    SetFittingEquipments(GetDeckEquipments(*current));
}

// The order, slot1 to slot4 and then ac1 to ac3, is the one GetMyUserData relies on when it reads
// by position.
List<Equipment> DBMyAccount::GetDeckEquipments(const Deck& deck) const {
    List<Equipment> fitted{};
    GetFittingEquipments({deck.slot1, deck.slot2, deck.slot3, deck.slot4, deck.ac1, deck.ac2, deck.ac3}, fitted);
    return fitted;
}

// Gives one entry for each id at the same position: for ids 12 and 99 with only 12 owned, entry 0
// is that piece and entry 1 is blank.
void DBMyAccount::GetFittingEquipments(const List<std::int64_t>& eAids, List<Equipment>& fittingEquipments) const {
    List<Equipment> owned{};
    GetEquipments(owned);
    fittingEquipments = List<Equipment>(eAids.size());
    for (std::size_t i = 0; i < eAids.size(); ++i)
        if (const Equipment* found = equipmentIds.Find(owned, &Equipment::eAid, eAids[i]))
            fittingEquipments[i] = *found;
}

void DBMyAccount::GetFittingJob(std::uint32_t jID, Job& job) const {
    // Reset before the search, so an unknown jID yields a default Job and not the caller's old
    // one.
    job = {};
    List<Job> jobs{};
    GetJobs(jobs);
    for (const Job& stored : jobs)
        if (stored.jID == jID) {
            job = stored;
            return;
        }
}

void DBMyAccount::GetSubDeckIds(std::uint32_t jID, std::uint32_t dID, std::uint32_t subDeckNum,
                                List<std::int64_t>& subDeckIds) const {
    subDeckIds = List<std::int64_t>(std::size_t{subDeckNum});
    List<SubDeck> subDecks{};
    GetSubDecks(subDecks);
    // The bound protects the write: with subDeckNum 2, slots 0 and 1 are taken and slot 2 is
    // skipped. Of two records for one slot the later wins.
    for (const SubDeck& sub : subDecks)
        if (sub.jID == jID && sub.dID == dID && sub.slot < subDeckNum) subDeckIds[sub.slot] = sub.eAid;
}

void DBMyAccount::GetSubEquips(std::uint32_t jID, std::uint32_t dID, List<Equipment>& subEquips) const {
    subEquips = engine::Absent;
    List<SubDeck> subDecks{};
    if (!GetSubDecks(subDecks) || subDecks.IsAbsent()) return;
    // Collected in stored order without regard to slot, so gaps don't show as they do in
    // GetSubDeckIds.
    std::vector<std::int64_t> ids;
    for (const SubDeck& sub : subDecks)
        if (sub.jID == jID && sub.dID == dID) ids.push_back(sub.eAid);
    GetFittingEquipments(ids, subEquips);
}

List<DeckSrune> DBMyAccount::GetDeckSrune(std::uint32_t jID, std::uint32_t dID) const {
    List<DeckSrune> sets(std::size_t{4}), stored{};
    GetDeckSrunes(stored);
    for (std::uint32_t i = 0; i < sets.size(); ++i) {
        sets[i].jID = jID;
        sets[i].dID = dID;
        // Stored slots count from 1, so the set of slot 3 comes at index 2.
        sets[i].slot = static_cast<decltype(sets[i].slot)>(i + 1);
        const auto found = std::ranges::find_if(
            stored, [&](const DeckSrune& set) { return set.jID == jID && set.dID == dID && set.slot == i + 1; });
        if (found != stored.end()) sets[i] = *found;
    }
    return sets;
}

List<SkillRune> DBMyAccount::GetSkillRune(const DeckSrune& deckSrune) const {
    List<SkillRune> runes(std::size_t{3}), owned{};
    GetSkillRunes(owned);
    const std::int64_t ids[] = {deckSrune.sr1, deckSrune.sr2, deckSrune.sr3};
    // Id 0 is never looked up, so an empty place can't pick up a record by chance.
    for (std::size_t i = 0; i < runes.size(); ++i)
        if (const SkillRune* found = ids[i] != 0 ? skillRuneIds.Find(owned, &SkillRune::srAid, ids[i]) : nullptr)
            runes[i] = *found;
    return runes;
}

List<std::uint32_t> DBMyAccount::GetSkillRuneIds(const DeckSrune& deckSrune) const {
    List<std::uint32_t> ids(std::size_t{3});
    const List<SkillRune> runes = GetSkillRune(deckSrune);
    for (std::size_t i = 0; i < ids.size(); ++i) ids[i] = runes[i].iID;
    return ids;
}

void DBMyAccount::GetMyUserData(UserData& myUserData) const {
    UserMain user;
    Job job;
    List<Equipment> fitted{};
    GetUserMain(user);
    GetFittingJob(user.jID, job);
    // Reads the stored copy, so SetFittingEquipments has to run first for the slots to show the
    // current deck.
    GetFittingEquipments(fitted);
    const List<DeckSrune> sets = GetDeckSrune(job.jID, job.dID);

    const AppDelegator* app = AppDelegator::Instance();
    myUserData.uID = static_cast<decltype(myUserData.uID)>(app ? app->ConfigInstance()->ViewerID() : 0);
// Each name must exist in both UserMain and UserData, as COPY assigns between fields of the same
// name.
#define USER_FIELDS(F) \
    F(uName) F(greeting) F(geID) F(hID) F(hcID) F(scID) F(ecID) F(voID) F(score) F(gRank) F(gPoint) F(lTime)
#define COPY(field) myUserData.field = user.field;
    USER_FIELDS(COPY)
#undef COPY
#undef USER_FIELDS
    myUserData.jID = job.jID;
    myUserData.jLV = job.jLV;
    // Plain UTC: counted from the local epoch it was an hour off in summer.
    myUserData.tOL = static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds());
    // Same order as in GetDeckEquipments; swapping two entries would show a piece in the wrong
    // slot.
    List<std::uint32_t>* const slots[] = {&myUserData.slot1, &myUserData.slot2, &myUserData.slot3, &myUserData.slot4,
                                          &myUserData.ac1,   &myUserData.ac2,   &myUserData.ac3};
    for (std::size_t i = 0; i < std::size(slots); ++i) {
        const Equipment piece = i < fitted.size() ? fitted[i] : Equipment{};  // the list may be shorter, or not there
        *slots[i] = {piece.iID, piece.eLV, piece.syLV, piece.coLV};
    }
    List<std::uint32_t>* const runes[] = {
        &myUserData.srunes1, &myUserData.srunes2, &myUserData.srunes3, &myUserData.srunes4};
    // GetDeckSrune returns four sets whatever is stored, so sets[i] stays in range.
    for (std::size_t i = 0; i < std::size(runes); ++i) *runes[i] = GetSkillRuneIds(sets[i]);

    List<Deck> decks{};
    GetDecks(decks);
    // Without a matching deck hidehelm keeps the value the caller passed in.
    for (const Deck& deck : decks)
        if (deck.jID == job.jID && deck.dID == job.dID) {
            myUserData.hidehelm = deck.IsHideHacs() ? 1 : 0;
            break;
        }
}

void DBMyAccount::GetMyUserJobs(List<UserJob>& userJobs) const {
    userJobs = engine::Absent;
    List<Job> jobs{};
    if (!GetJobs(jobs) || jobs.IsAbsent()) return;
    userJobs = List<UserJob>(jobs.size());
    for (std::size_t i = 0; i < jobs.size(); ++i) {
        userJobs[i].jID = jobs[i].jID;
        userJobs[i].jLV = jobs[i].jLV;
    }
}

}  // namespace Ostravins::Database
