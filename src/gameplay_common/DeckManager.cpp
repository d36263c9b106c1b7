#include "gameplay_common/DeckManager.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorUtility.h"
#include "home/myroom/SubEquipManager.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Deck.h"

namespace Ostravins {

using Database::ClientDatabase, Database::DBMyAccount;
using WebApi::Container::Deck, WebApi::Container::DeckSrune;

namespace {

constexpr int TwoHanded = 2;

/// The field of a deck for a part.
std::int64_t& Slot(Deck& deck, int part) {
    static constexpr std::int64_t Deck::*slots[] = {
        &Deck::slot1, &Deck::slot2, &Deck::slot3, &Deck::slot4, &Deck::ac1, &Deck::ac2, &Deck::ac3};
    return deck.*slots[part];
}

constexpr std::int64_t DeckSrune::*runeFields[] = {&DeckSrune::sr1, &DeckSrune::sr2, &DeckSrune::sr3};

bool IsAccessory(EquipParts parts) { return parts >= EquipParts::Acc1; }

}  // namespace

DeckManager::DeckManager() = default;
DeckManager::~DeckManager() = default;

void DeckManager::Set(std::uint32_t jID, TableContainer& tables) {
    isUpdate = isAvatarUpdate = isRuneResetAll = false;
    container = &tables;
    const DBMyAccount* account = ClientDatabase::MyAccount();
    engine::List<WebApi::Container::Job> jobs;
    account->GetJobs(jobs);
    engine::List<Deck> stored;
    account->GetDecks(stored);
    Master::JobList jobRow{};
    currentJobBattlePowerCalcParam = {};
    if (tables.GetJobList(jID, jobRow))
        tables.GetBattlePowerCalcParamData(jobRow.BattlePowerCalcId, currentJobBattlePowerCalcParam);

    SetJob({});
    SetIndex(0);
    for (const auto& job : jobs) {
        if (job.jID != jID) continue;
        SetJob(job);
        // The server counts decks from 1; there may be more of them one day.
        SetIndex(std::clamp(static_cast<int>(job.dID) - 1, 0, deckCount - 1));
    }
    std::array<Deck, deckCount> found;
    for (const Deck& deck : stored)
        if (deck.jID == jID && deck.dID >= 1 && deck.dID <= static_cast<std::uint32_t>(deckCount))
            found[deck.dID - 1] = deck;
    for (std::size_t i = 0; i < found.size(); ++i) {
        // A job that was never dressed has no deck yet: it gets an empty one.
        found[i].jID = jID;
        found[i].dID = static_cast<std::uint32_t>(i + 1);
        if (found[i].dName.empty()) found[i].dName = "デッキ" + std::to_string(i + 1);
        Load(i, found[i]);
    }
}

bool DeckManager::HasEdits() const {
    return isUpdate || (subEquipManagers[Now()] && subEquipManagers[Now()]->IsUpdate());
}

void DeckManager::Load(std::size_t i, const Deck& deck) {
    const DBMyAccount* account = ClientDatabase::MyAccount();
    decks[i] = deck;
    fittingLists[i] = account->GetDeckEquipments(deck);
    deckSrunes[i] = account->GetDeckSrune(deck.jID, deck.dID);
    engine::List<engine::List<SkillRune>> runes(deckSrunes[i].size());
    std::ranges::transform(
        deckSrunes[i], runes.begin(), [account](const DeckSrune& entry) { return account->GetSkillRune(entry); });
    subEquipManagers[i] = std::make_unique<SubEquipManager>();
    subEquipManagers[i]->Setup(deck.jID, deck.dID, *container);
    WebApi::Container::UserMain user;
    account->GetUserMain(user);
    engine::List<WebApi::Container::Skill> passives;
    account->GetPassiveSkills(passives);
    paramContainers[i] = ActorUtility::CreateActorParameterFromUserData(
        deck.jID, Job().jLV, static_cast<std::uint16_t>(user.fmID), fittingLists[i],
        subEquipManagers[i]->GetSubEquipArray(), runes, passives, *container);
    CalculationSubEquip(static_cast<int>(i));
}

void DeckManager::CalculationSubEquip(int index) {
    const std::size_t i = At(index);
    ActorUtility::CalculationSubEquipParam(
        *container, subEquipManagers[i]->GetSubEquipArray(), paramContainers[i]->SubWeapon());
    if (paramContainers[Now()]) Calculate();
}

void DeckManager::Calculate() { paramContainers[Now()]->Calculation(false); }

std::uint32_t DeckManager::GetTotalParameter() {
    paramContainers[Now()]->CalcBattlePower(currentJobBattlePowerCalcParam);
    return paramContainers[Now()]->GetBattlePower();
}

DeckManager::Equipment DeckManager::GetDeckEquipParts(int parts) const {
    const auto& worn = fittingLists[Now()];
    return parts >= 0 && static_cast<std::size_t>(parts) < worn.size()
               ? worn[static_cast<std::size_t>(parts)]
               : Equipment{};
}

engine::List<DeckManager::SkillRune> DeckManager::GetDeckEquipPartsSrune(int parts) const {
    return ClientDatabase::MyAccount()->GetSkillRune(deckSrunes[Now()][static_cast<std::size_t>(parts)]);
}

std::vector<DeckManager::SkillRune> DeckManager::GetDeckSkillRunes() const {
    std::vector<SkillRune> all;
    for (int part = 0; part < runeParts; ++part)
        for (const SkillRune& rune : GetDeckEquipPartsSrune(part))
            if (rune.iID != 0) all.push_back(rune);
    return all;
}

std::vector<std::uint32_t> DeckManager::GetDeckEquipSruneIds() const {
    std::vector<std::uint32_t> ids;
    for (const SkillRune& rune : GetDeckSkillRunes()) ids.push_back(rune.iID);
    return ids;
}

std::vector<std::int64_t> DeckManager::GetDeckEquipIds() const {
    std::vector<std::int64_t> ids;
    for (const Equipment& equipment : fittingLists[Now()])
        if (equipment.eAid > 0) ids.push_back(equipment.eAid);
    return ids;
}

std::int64_t DeckManager::GetDeckSruneAid(int parts, int slotNum) const {
    return deckSrunes[Now()][static_cast<std::size_t>(parts)].*runeFields[slotNum];
}

engine::List<std::int64_t> DeckManager::GetSrune(const DeckSrune& deckSrune) {
    return {deckSrune.sr1, deckSrune.sr2, deckSrune.sr3};
}

engine::List<std::int32_t> DeckManager::GetSruneStatus(int parts) const {
    engine::List<std::int32_t> status(runeSlots);
    for (int slot = 0; slot < runeSlots; ++slot)
        status[static_cast<std::size_t>(slot)] = GetDeckSruneAid(parts, slot) > 0;
    return status;
}

engine::List<std::int32_t> DeckManager::GetSruneStatus(std::int64_t id) const {
    for (int part = 0; part < runeParts; ++part)
        if (id != 0 && GetDeckEquipParts(part).eAid == id) return GetSruneStatus(part);
    return engine::Absent;
}

bool DeckManager::IsDeckUseSruneCheck(int parts) const {
    return std::ranges::any_of(
        GetSrune(deckSrunes[Now()][static_cast<std::size_t>(parts)]), [](std::int64_t id) { return id != 0; });
}

bool DeckManager::IsTwoHand() const {
    Master::EquipList row{};
    return container->GetEquipment(GetDeckEquipParts(0).iID, row) && row.EquipCategory == TwoHanded;
}

void DeckManager::Fit(EquipParts parts, const Equipment& equipment) {
    const int part = static_cast<int>(parts);
    Slot(decks[Now()], part) = equipment.eAid;
    fittingLists[Now()][static_cast<std::size_t>(part)] = equipment;
    ActorParamContainer& parameter = *paramContainers[Now()];
    parameter.RemoveEquipment(parts);
    if (equipment.iID != 0)
        parameter.SetEquipment(parts, equipment.iID, equipment.eLV, equipment.syLV, equipment.coLV, *container);
}

void DeckManager::ChangeEquipment(EquipParts parts, const Equipment&, const Equipment& nextEquipment) {
    const Equipment next = nextEquipment;
    if (!IsAccessory(parts)) ResetSrune(static_cast<int>(parts));
    Fit(parts, next);
    if (parts == EquipParts::RightHand && IsTwoHand()) {
        ResetSrune(static_cast<int>(EquipParts::LeftHand));
        Fit(EquipParts::LeftHand, {});
    }
    if (subEquipManagers[Now()]->RemoveTarget(next.eAid)) CalculationSubEquip(Index());
    else Calculate();
    isUpdate = isAvatarUpdate = true;
}

void DeckManager::ReplacementAccessory(EquipParts parts, const Equipment& prevEquipment,
                                       const Equipment& nextEquipment) {
    const Equipment prev = prevEquipment, next = nextEquipment;
    for (const EquipParts other : {EquipParts::Acc1, EquipParts::Acc2, EquipParts::Acc3}) {
        if (other == parts || Slot(decks[Now()], static_cast<int>(other)) != next.eAid) continue;
        Fit(parts, next);
        Fit(other, prev);
        Calculate();
        isUpdate = isAvatarUpdate = true;
        return;
    }
}

void DeckManager::UpdateEquipment(const Equipment& equipment) {
    const Equipment changed = equipment;
    for (auto& list : fittingLists)
        for (Equipment& worn : list)
            if (worn.eAid == changed.eAid) worn = changed;
}

void DeckManager::SetDeckName(const std::string& newDeckName) {
    decks[Now()].dName = newDeckName;
    isUpdate = true;
}

void DeckManager::SetHacsEnable(bool isEnable) {
    decks[Now()].SetHacsEnable(isEnable);
    isUpdate = true;
}

void DeckManager::SetSrune(int parts, int slotNum, std::int64_t srAid) {
    if (slotNum >= 0 && slotNum < runeSlots)
        deckSrunes[Now()][static_cast<std::size_t>(parts)].*runeFields[slotNum] = srAid;
}

void DeckManager::ResetSrune(int parts) {
    for (int slot = 0; slot < runeSlots; ++slot) {
        if (GetDeckSruneAid(parts, slot) > 0) paramContainers[Now()]->RemoveRune(static_cast<EquipParts>(parts), slot);
        SetSrune(parts, slot, 0);
    }
}

int DeckManager::UseCheck(std::int64_t target, bool isReset) {
    for (int part = 0; part < runeParts; ++part)
        for (int slot = 0; slot < runeSlots; ++slot) {
            if (GetDeckSruneAid(part, slot) != target) continue;
            if (isReset) {
                SetSrune(part, slot, 0);
                paramContainers[Now()]->RemoveRune(static_cast<EquipParts>(part), slot);
            }
            return part;
        }
    return -1;
}

void DeckManager::ChangeSrune(int parts, int slotNum, const SkillRune& prev, const SkillRune& next) {
    const auto part = static_cast<EquipParts>(parts);
    const bool isOther = prev.srAid != next.srAid;
    if (isOther) {
        if (prev.srAid > 0) UseCheck(prev.srAid, true);
        if (next.srAid > 0) UseCheck(next.srAid, true);
    }
    SetSrune(parts, slotNum, isOther ? next.srAid : 0);
    if (isOther && next.iID != 0) paramContainers[Now()]->SetRune(part, slotNum, next.iID, *container);
    else paramContainers[Now()]->RemoveRune(part, slotNum);
    Calculate();
    isUpdate = true;
}

void DeckManager::ResetDeckEquipPartsSrune(EquipParts parts) {
    ResetSrune(static_cast<int>(parts));
    Calculate();
    isUpdate = true;
}

void DeckManager::ResetDeckEquipSrune() {
    for (int part = 0; part < runeParts; ++part) ResetSrune(part);
    Calculate();
    isUpdate = isRuneResetAll = true;
}

void DeckManager::SetDeckApi(engine::Action callback, std::uint32_t rNum) {
    if (isRuneResetAll) return SendRuneReset(std::move(callback));
    if (!HasEdits()) return callback();
    SendDecks(std::move(callback), rNum);
}

void DeckManager::SendRuneReset(engine::Action callback) {
    isRuneResetAll = false;
    call.SendAndStore<WebApi::Deck::DeckRemoveSruneResponse>(
        this, WebApi::Deck::RemoveSrune, [this, callback](const WebApi::Deck::DeckRemoveSruneResponse* answer) {
            if (answer) return SetDeckApi(callback, 0);
            isRuneResetAll = true;  // with the next save
            callback();
        });
}

void DeckManager::SendDecks(engine::Action callback, std::uint32_t rNum) {
    engine::List<WebApi::Container::DeckInput> inputs(deckCount);
    engine::List<WebApi::Container::SubDeckInput> subInputs(deckCount);
    for (std::size_t i = 0; i < decks.size(); ++i) {
        const Deck& deck = decks[i];
        auto& input = inputs[i];
        input.jID = Job().jID;
        input.dID = deck.dID;
        input.dName = deck.dName;
        input.slot1 = deck.slot1, input.slot2 = deck.slot2, input.slot3 = deck.slot3, input.slot4 = deck.slot4;
        input.ac1 = deck.ac1, input.ac2 = deck.ac2, input.ac3 = deck.ac3;
        engine::List<std::int64_t>* const runes[] = {&input.srunes1, &input.srunes2, &input.srunes3, &input.srunes4};
        for (std::size_t part = 0; part < std::size(runes); ++part) *runes[part] = GetSrune(deckSrunes[i][part]);
        input.hidehelm = deck.IsHideHacs();
        subInputs[i] = subEquipManagers[i]->GetSubDeckInput();
    }
    const auto deckId = static_cast<std::uint32_t>(Index() + 1);
    call.SendAndStore<WebApi::Deck::DeckSetDecksResponse>(
        this,
        [&](auto received, auto failed) {
            WebApi::Deck::SetDecks(
                Job().jID, Job().dID == deckId ? 0 : deckId, inputs, subInputs, rNum, received, failed);
        },
        [this, callback](const WebApi::Deck::DeckSetDecksResponse* answer) {
            WebApi::Container::UserMain user;
            ClientDatabase::MyAccount()->GetUserMain(user);
            if (answer && container) Set(user.jID, *container);
            callback();
        });
}

}  // namespace Ostravins
