/*
 * Loads what summoned monsters need, brings them into the battle and passes decisions on to them.
 * Init fills the pool and then the models and time lines of the monsters that the stage can show,
 * which Spawn and GetTimeLineData later look up. Spawning and deciding each have two halves: a
 * Regist method records a command in the action history, and Spawn or DecideAI applies such a
 * command to the monsters here. A decision can arrive before its monster, so monsterActionPool may
 * hold it until UpdateLogic meets an active monster with that id.
 */
#include "battle/world/SummonMonsterManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLineData.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "framework/AssetFileInfo.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;
namespace Master = Ostravins::Master;

namespace {

constexpr const char *ModelNameFormat = "Chr_Str_{}", *TimeLineNameFormat = "TimeLine_S_{}",
                     *ModelPathFormat = "Assets/AssetBundle/SummonMonster/models/{}.prefab",
                     *TimeLinePathFormat = "Assets/AssetBundle/timeline/SummonMonster/{}.asset";

constexpr std::uint32_t onlyLevel = 1;  // that monsters come with

std::string TimeLinePath(std::uint32_t id) {
    return fmt::format(TimeLinePathFormat, SummonMonsterManager::GetTimeLineName(id));
}

/// Of those that the master data know.
template <class F>
void ForMonsters(std::span<const std::uint32_t> ids, F&& take) {
    // With no current master data, or without this sheet, sheet stays null and take is not called
    // for any id.
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto sheet =
        sheets
            ? sheets->GetAccessor<Master::SummonMonsterMasterData>(Ostravins::TableDefines::SummonMonsterDataNameCrc32)
            : nullptr;
    // One row serves the whole loop and is overwritten by the next find, so take must copy what it
    // wants to keep, as Spawn does.
    Master::SummonMonsterMasterData row;
    for (const std::uint32_t id : ids)
        if (sheet && sheet->FindUInt32(id, row)) take(row);
}

}  // namespace

SummonMonsterManager::SummonMonsterManager(BattleSceneManager& hub) : bsm(&hub) {}

const std::vector<Quon::AssetFileInfo>& SummonMonsterManager::AssetFileInfos() {
    // Built on the first call and kept for the whole run, so the returned reference stays valid.
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/SummonMonsterRootPrefab.prefab"}};
    return infos;
}

std::string SummonMonsterManager::GetTimeLineName(std::uint32_t timelineId) {
    return fmt::format(TimeLineNameFormat, timelineId);
}
std::string SummonMonsterManager::GetModelName(std::uint32_t modelId) { return fmt::format(ModelNameFormat, modelId); }
std::string SummonMonsterManager::GetModelPath(const std::string& modelName) {
    return fmt::format(ModelPathFormat, modelName);
}

std::vector<Quon::AssetFileInfo> SummonMonsterManager::GetResourceBundleInfos(std::span<const std::uint32_t> ids) {
    std::vector<Quon::AssetFileInfo> infos;
    // Each known id adds two entries, its model and its time line. Ids are not compared with each
    // other, so a repeated id repeats its entries.
    ForMonsters(ids, [&](const Master::SummonMonsterMasterData& row) {
        infos.push_back({"summon", GetModelPath(GetModelName(row.ModelId))});
        infos.push_back({"timeline", TimeLinePath(row.TimeLineNameId), engine::IsA<TimeLineGroup>});
    });
    return infos;
}

void SummonMonsterManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    ActorManagerBase<SummonMonster>::Init(loadedAssetBundles, parentName);
    // Without the root template the pool is not set up here, and Init still goes on with the rest.
    if (const auto root = FindLoaded<engine::Template>(loadedAssetBundles, AssetFileInfos().front().AssetName))
        pool->Setup(root->Root(), SummonMonsterMaxNum, parent);
    // Numbering restarts with each Init, and decisions still waiting from before are dropped,
    // since their ids could now match new monsters.
    spawnId = 0;
    monsterActionPool.clear();
    modelContainer.clear();
    // Has to follow the clearing of modelContainer, because it puts the models of this stage in
    // there.
    SetupSummonMonsterResources(loadedAssetBundles);
}

void SummonMonsterManager::SetupSummonMonsterResources(const LoadedAssetBundles& loadedAssetBundles) {
    ForMonsters(bsm->GetStageAppearSummonMonsterIds(), [&](const Master::SummonMonsterMasterData& row) {
        const std::string model = GetModelName(row.ModelId);
        AddModel(model, loadedAssetBundles, GetModelPath(model));
        // Monsters can share a time line id, so a group that is already there is not looked up
        // again. A failed lookup leaves a null entry, which the next row with that id tries to
        // fill.
        if (auto& group = timeLineGroups[row.TimeLineNameId]; !group)
            group = FindLoaded<TimeLineGroup>(loadedAssetBundles, TimeLinePath(row.TimeLineNameId));
    });
}

std::shared_ptr<const TimeLineFlowData> SummonMonsterManager::GetTimeLineData(std::uint32_t timelineId,
                                                                              std::uint32_t actionId) const {
    const auto group = timeLineGroups.find(timelineId);
    // Null stands for an id without an entry as well as for an entry whose asset was not found;
    // callers have to expect it.
    return group == timeLineGroups.end() || !group->second ? nullptr : group->second->GetTimeLine(actionId);
}

Ostravins::ActorParameter SummonMonsterManager::LoadActorParameter(std::uint32_t masterId) {
    // Inserts an empty entry only for a new id. The first call for a masterId does the
    // calculation, later ones return a copy of the stored result.
    const auto [parameter, isNew] = debugParameters.try_emplace(masterId);
    if (isNew) {
        Ostravins::ActorParamContainer values(false, bsm->SystemDefine().PassivePerMax, 0, 0);
        values.SetBaseParameter(ActorType::SummonMonster, masterId, onlyLevel, *bsm->TableContainer());
        values.Calculation(false);
        parameter->second = values.GetTotalParameter();
    }
    return parameter->second;
}

void SummonMonsterManager::UpdateLogic(RoomFrame battleFrame) {
    ForEach([&](SummonMonster& monster) {
        if (!monster.IsActive()) return;
        monster.UpdateLogic(battleFrame);
        // The monster's own update may have deactivated it, so this is asked again before its hit
        // points are reported and a decision is given to it.
        if (!monster.IsActive()) return;
        bsm->UpdateActorHp(
            ActorType::SummonMonster, monster.ActorId(), monster.ActorParameter()->Hp, monster.ActorParameter()->MaxHp);
        // Finds the oldest decision for this monster and takes one per update. With decisions for
        // 7, 9 and 7 in the pool, monster 7 takes the first and leaves 9 and 7 for later.
        const auto decision =
            std::ranges::find(monsterActionPool, monster.ActorId(), &command::SummonMonsterAICommand::SummonMonsterId);
        if (decision == monsterActionPool.end()) return;
        // A copy, since erase makes the iterator and what it refers to invalid before ExecuteAI
        // reads it.
        const auto taken = *decision;
        monsterActionPool.erase(decision);
        // Forced, so a decision that had to wait is carried out even by a monster in outside mode.
        ExecuteAI(monster, taken, true);
    });
}

// --- how they come

void SummonMonsterManager::RegistSpawnCommand(std::uint32_t masterId, std::uint32_t level, const ActorBase& owener,
                                              Vec3 spawnPosition) {
    const ActorBase* player = bsm->ControlPlayer();
    // Without a controlled player there is no id to build the monster's id from, so nothing is
    // requested and spawnId does not move.
    if (!player) return;
    // Raised before use, so the first request after Init uses 1. The player's id goes in as well,
    // because each client counts for itself.
    const std::uint32_t id = OstravinsSharedUtil::ConvertActorIdToWithUserActorId(++spawnId, player->ActorId());
    // Records the request and creates nothing here. Only the y angle of the owner's rotation is
    // sent, turned into a whole number.
    bsm->ActionHistoryManager()->RegistSpawnActorCommand(
        bsm->GameFrame(), bsm->ClientRoomFrame(), masterId, level, ActorType::SummonMonster, id, owener.ActorType(),
        owener.ActorId(), spawnPosition, owener.AreaId(), 0, 0, engine::ToInt(owener.RotationEuler().y));
}

void SummonMonsterManager::Spawn(ActionCommandData& action, Vec3 initEuler, bool isUseAI, bool isOutSide,
                                 ::Ostravins::ActorType owenerActorType, std::uint32_t owenerActorId,
                                 std::uint8_t areaId) {
    auto& spawn = action.SpawnActorCommand;
    // Written into the command itself, so Setup below sees this level whatever level was
    // requested.
    spawn.SpawnActorLevel = onlyLevel;
    const TableContainer& tables = *bsm->TableContainer();
    Master::SummonMonsterMasterData row;
    Master::SummonMonsterTuningData tuning;
    Master::MasterParameter parameter;
    ForMonsters({&spawn.SpawnActorMasterId, 1}, [&](const Master::SummonMonsterMasterData& found) { row = found; });
    // An SMonsterId of 0 means that the lookup above found no row. All three lookups come before
    // the pool is asked, so missing data does not use up an instance.
    if (row.SMonsterId == 0 || !tables.GetSummonMonsterTuningData(spawn.SpawnActorMasterId, onlyLevel, tuning) ||
        !tables.GetMasterParameter(tuning.Id, parameter))
        return;
    SummonMonster* monster = pool->GetFreeInstance();
    // With no free instance the spawn is dropped without a message.
    if (!monster) return;
    actorList->AddCreateedObj(monster);
    monster->Setup(*bsm, spawn, initEuler, isUseAI, isOutSide, row, tuning, owenerActorType, owenerActorId, areaId);
    // It fights as well as the player who put up its building.
    const ActorBase* building =
        owenerActorType == ActorType::Building ? bsm->GetActor(ActorType::Building, owenerActorId) : nullptr;
    // The way from monster to player goes over the building: its OwenerActorId names the player.
    // For another kind of owner, or if either actor is gone, player stays null.
    const ActorBase* player = building ? bsm->GetActor(ActorType::Player, building->OwenerActorId()) : nullptr;
    const auto* owner = player ? player->ParamContainer() : nullptr;
    // Without such a player the damage level falls back to onlyLevel, which is 1, and the passives
    // further down are left out.
    monster->ParamContainer()->SetDamageCalcLevel(
        owner ? owner->DamageCalcLevel() : static_cast<std::int32_t>(onlyLevel));
    monster->SetupAssetBundleModel(*this, GetModelName(row.ModelId));
    monster->SetUseAIMode(isUseAI);
    if (owner) monster->ParamContainer()->ApplyOwnerPassive(*owner, spawn.SpawnActorMasterId);
    bsm->SetActorUI(*monster);
}

// --- what they decide

void SummonMonsterManager::RegistDecideAICommand(BehaviorActionType actionType, std::int32_t actionId,
                                                 const SummonMonster& owener) {
    bsm->ActionHistoryManager()->RegistSummonMonsterAIDecideCommand(
        bsm->GameFrame(), owener.ActorId(), owener.TargetActorType(), owener.TargetActorId(), actionType, actionId);
}

void SummonMonsterManager::DecideAI(const ActionCommandData& action) {
    // A decision for a monster that is not here is kept only on the intermediate player's client;
    // elsewhere it is dropped.
    const auto& decision = action.SummonMonsterAICommand;
    if (SummonMonster* monster = GetActor(decision.SummonMonsterId)) ExecuteAI(*monster, decision, false);
    else if (BattleDataContainer::IsIntermediatePlayer) monsterActionPool.push_back(decision);
}

void SummonMonsterManager::ExecuteAI(SummonMonster& monster, const command::SummonMonsterAICommand& decision,
                                     bool forceExecute) {
    // In outside mode an unforced decision is not carried out; the monster drops its plan instead.
    if (forceExecute || !monster.IsOutsideMode())
        monster.SetAI(decision.TargetActorType, decision.TargetActorId, decision.ActionType, decision.ActionId);
    else monster.DropPlan();
}

void SummonMonsterManager::SetOutsideMode(std::uint8_t areaId) {
    ForEach([&](SummonMonster& monster) {
        // Runs over all monsters, so those of the area just entered leave outside mode in the same
        // pass that puts the others into it.
        monster.SetOutsideMode(monster.AreaId() != areaId);
        // Switches the AI off everywhere, including the area just entered. SetUseAI has to come
        // afterwards for an area whose monsters this client is to decide for.
        monster.SetUseAIMode(false);
    });
}

void SummonMonsterManager::SetUseAI(std::uint8_t areaId, bool isUseAI) {
    ForEach([&](SummonMonster& monster) {
        if (monster.AreaId() == areaId) monster.SetUseAIMode(isUseAI);
    });
}
