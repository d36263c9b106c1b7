/*
 * Keeps the sub-equipment of one deck while the player edits it. Setup reads the owned pieces that
 * may be used into equipDatas and the deck's current choice into subEquipDatas, one entry per
 * slot. Edits work on copies in the slots and set isUpdate; nothing reaches the server until
 * SetSubEquipApi sends the ids. Setup has to come first, as the edits look pieces up in the lists
 * that it fills.
 */
#include "home/myroom/SubEquipManager.h"

#include <algorithm>
#include <tuple>

#include "battle/actors/ActorUtility.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Deck.h"

namespace Ostravins {

using Database::ClientDatabase, Database::DBMyAccount;
using EquipData = SubEquipManager::EquipData;

namespace {

// Setup compares by number, so a type numbered above LightHelm is no candidate. The order of the
// enum matters here.
constexpr int LastTypeOfSubEquip = static_cast<int>(EquipmentType::LightHelm);  // weapons and armour

// Weighs each value with the factor that belongs to the job and adds them up, so the same piece
// can be worth more to one job than to another.
std::int32_t Score(const BaseParameter& param, const Master::BattlePowerCalcParam& factors) {
    const auto part = [](std::int64_t value, std::int32_t factor) {
        return ActorUtility::CalcParam(static_cast<std::int32_t>(value), factor);
    };
    return part(param.Hp, factors.CorrectionFactorHp) + part(param.Str, factors.CorrectionFactorPower) +
           part(param.Int, factors.CorrectionFactorMagic) + part(param.Def, factors.CorrectionFactorDefense) +
           part(param.Mnd, factors.CorrectionFactorMind) + part(param.Tec, factors.CorrectionFactorTechnique) +
           part(param.Cri, factors.CorrectionFactorCritical);
}

// The array has to keep the order of SubEquipParamType: Def is 2 and so picks the third value. A
// type outside the enum gives 0.
std::int64_t ValueOf(const BaseParameter& param, SubEquipManager::SubEquipParamType type) {
    const std::int64_t values[] = {param.Hp, param.Str, param.Def, param.Int, param.Mnd, param.Tec, param.Cri};
    const auto index = static_cast<std::size_t>(type);
    return index < std::size(values) ? values[index] : 0;
}

auto Find(auto& datas, std::int64_t eAid) {
    return std::ranges::find(datas, eAid, [](const EquipData& data) { return data.equipment.eAid; });
}

}  // namespace

void SubEquipManager::Setup(std::uint32_t jID, std::uint32_t dID, const TableContainer& table) {
    SetJobID(jID);
    SetDeckID(dID);
    isUpdate = false;
    targetIndex = -1;
    equipDatas.clear();
    subEquipDatas.clear();
    const DBMyAccount* account = ClientDatabase::MyAccount();

    WebApi::Container::Job job;
    account->GetFittingJob(jID, job);
    Master::JobLevelTable level{};
    table.GetJobLevelData(job.jID, job.jLV, level);
    SetSubDeckNum(level.SubDeckSlotNum);
    Master::JobList jobRow{};
    Master::BattlePowerCalcParam factors{};
    if (table.GetJobList(jID, jobRow)) table.GetBattlePowerCalcParamData(jobRow.BattlePowerCalcId, factors);

    engine::List<Equipment> owned;
    account->GetEquipments(owned);
    for (const Equipment& equipment : owned) {
        Master::EquipList row{};
        EquipParameter parameter;
        // Skips pieces without a row, of other types or without parameters. A slot that holds such
        // a piece comes out empty below, as Candidate doesn't find it.
        if (!table.GetEquipment(equipment.iID, row) || row.EquipType > LastTypeOfSubEquip ||
            !OstravinsSharedUtil::GetEquipParameter(
                table, equipment.iID, equipment.eLV, equipment.syLV, equipment.coLV, parameter))
            continue;
        equipDatas.push_back({equipment, parameter.BaseParameter, Score(parameter.BaseParameter, factors)});
    }
    engine::List<std::int64_t> ids;
    account->GetSubDeckIds(jID, dID, SubDeckNum(), ids);
    for (const std::int64_t id : ids) subEquipDatas.push_back(Candidate(id));
}

EquipData SubEquipManager::Candidate(std::int64_t eAid) const {
    const auto found = eAid > 0 ? Find(equipDatas, eAid) : equipDatas.end();
    return found == equipDatas.end() ? EquipData{} : *found;
}

int SubEquipManager::GetSubEquipCount() const {
    return static_cast<int>(
        std::ranges::count_if(subEquipDatas, [](const EquipData& data) { return data.equipment.eAid > 0; }));
}

engine::List<SubEquipManager::Equipment> SubEquipManager::GetSubEquipArray() const {
    engine::List<Equipment> list(subEquipDatas.size());
    std::ranges::transform(subEquipDatas, list.begin(), &EquipData::equipment);
    return list;
}

engine::List<std::int64_t> SubEquipManager::GetSubEquipIds() const {
    engine::List<std::int64_t> ids(subEquipDatas.size());
    std::ranges::transform(subEquipDatas, ids.begin(), [](const EquipData& data) { return data.equipment.eAid; });
    return ids;
}

// Leaves out the empty slots, so positions are lost: slots 11, 0, 13 give 11, 13, while
// GetSubEquipIds keeps the 0.
std::vector<std::int64_t> SubEquipManager::GetSubEquipIdsToEmptyPack() const {
    std::vector<std::int64_t> ids;
    for (const EquipData& data : subEquipDatas)
        if (data.equipment.eAid > 0) ids.push_back(data.equipment.eAid);
    return ids;
}

// Null while no target is set (-1) or when the index lies past the last slot.
EquipData* SubEquipManager::Target() {
    return targetIndex >= 0 && targetIndex < GetSubEquipAmount()
               ? &subEquipDatas[static_cast<std::size_t>(targetIndex)]
               : nullptr;
}

SubEquipManager::Equipment SubEquipManager::GetTargetSubEquip() const {
    // Target changes nothing itself and the result is only read, so this method keeps its const
    // promise.
    const EquipData* target = const_cast<SubEquipManager*>(this)->Target();
    return target ? target->equipment : Equipment{};
}

// An id of 0 or one that is no candidate empties the slot. Other slots aren't looked at: a piece
// that already sits in one has to go through ReplaceSubEquip, or it would be in both.
void SubEquipManager::ChangeSubEquip(std::int64_t eAid) {
    EquipData* target = Target();
    if (!target) return;
    isUpdate = true;
    *target = Candidate(eAid);
}

// With 11 in the target and 33 in another slot, asking for 33 leaves 33 in the target and 11 in
// the other. On false nothing has changed.
bool SubEquipManager::ReplaceSubEquip(std::int64_t eAid) {
    EquipData* target = Target();
    const auto holder = eAid > 0 ? Find(subEquipDatas, eAid) : subEquipDatas.end();
    if (!target || holder == subEquipDatas.end()) return false;
    isUpdate = true;
    std::swap(*target, *holder);
    return true;
}

// The number of slots stays: with 3 slots, two ids leave the third empty, and a fourth id is
// dropped.
void SubEquipManager::SetSubEquipAll(const std::vector<std::int64_t>& ids) {
    isUpdate = true;
    for (std::size_t i = 0; i < subEquipDatas.size(); ++i)
        subEquipDatas[i] = i < ids.size() ? Candidate(ids[i]) : EquipData{};
}

// Looks for the slot by the piece and ignores targetIndex. The slot stays as an empty one, so the
// others keep their positions.
bool SubEquipManager::RemoveTarget(std::int64_t eAid) {
    const auto holder = Find(subEquipDatas, eAid);
    if (holder == subEquipDatas.end()) return false;
    *holder = {};
    // An assignment, not a comparison: it notes the change and returns true.
    return isUpdate = true;
}

void SubEquipManager::Reset() {
    isUpdate = true;
    std::ranges::fill(subEquipDatas, EquipData{});
}

// Both lists hold copies, so the record is replaced in each. The choice of pieces stays the same,
// hence isUpdate isn't set.
void SubEquipManager::UpdateEquipment(const Equipment& record) {
    for (auto* datas : {&equipDatas, &subEquipDatas})
        if (const auto found = Find(*datas, record.eAid); found != datas->end()) found->equipment = record;
}

engine::List<SubEquipManager::Equipment> SubEquipManager::GetRecommendSubEquipData(
    SubEquipParamType type, const std::vector<std::int64_t>& equippedIds) {
    isUpdate = true;
    // Best first: by the wanted value, then by worth in battle, then by id, so that equal pieces
    // come in a fixed order. Reordering the candidates is harmless to the other methods, which
    // find them by id.
    std::ranges::sort(equipDatas, std::ranges::greater(), [type](const EquipData& data) {
        return std::tuple(ValueOf(data.param, type), data.TotalParam, data.equipment.eAid);
    });
    auto next = equipDatas.begin();
    for (EquipData& slot : subEquipDatas) {
        // Goes on from where the last slot stopped, so no candidate is used twice. With values 90,
        // 80, 70 and the 80 in equippedIds, two slots get 90 and 70; a third stays empty.
        next = std::find_if(next, equipDatas.end(), [&](const EquipData& data) {
            return std::ranges::find(equippedIds, data.equipment.eAid) == equippedIds.end();
        });
        slot = next == equipDatas.end() ? EquipData{} : *next++;
    }
    return GetSubEquipList();
}

SubWeaponParameter SubEquipManager::GetSubEquipParameter() const {
    std::vector<BaseParameter> params;
    for (const EquipData& data : subEquipDatas) params.push_back(data.param);
    SubWeaponParameter sum;
    sum.Set(params);
    return sum;
}

// A plain sum of the combined values, without the job's factors that go into TotalParam.
int SubEquipManager::GetSubEquipTotalParam() const {
    const SubWeaponParameter sum = GetSubEquipParameter();
    return sum.Hp + sum.Atk + sum.Magic + sum.Def + sum.Mind + sum.Technique + sum.Cri;
}

WebApi::Container::SubDeckInput SubEquipManager::GetSubDeckInput() const {
    WebApi::Container::SubDeckInput input;
    input.jID = JobID();
    input.dID = DeckID();
    input.eAid = GetSubEquipIds();
    return input;
}

// Without changes the callback runs at once and nothing is sent. Otherwise it runs only when an
// answer arrives. isUpdate stays set until the next Setup, so a further call sends again.
void SubEquipManager::SetSubEquipApi(engine::Action callback) {
    if (!isUpdate) return callback();
    call.SendAndStore<WebApi::Deck::DeckSetSubDeckResponse>(
        this,
        [this](auto received, auto failed) {
            WebApi::Deck::SetSubDeck(JobID(), DeckID(), GetSubEquipIds(), received, failed);
        },
        [callback](const WebApi::Deck::DeckSetSubDeckResponse* answer) {
            if (answer) callback();
        });
}

}  // namespace Ostravins
