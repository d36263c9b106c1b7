#include "battle/world/BattleBuildingManager.h"

#include <fmt/format.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLineData.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "engine/Assets.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionCommandData.h"

using Ostravins::ActorType;
using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

namespace {

constexpr const char *BasisModelNameFormat = "Chr_Str_{}", *TimeLineNameFormat = "TimeLine_B_{}",
                     *TimeLinePathFormat = "Assets/AssetBundle/timeline/Building/{}.asset",
                     *ModelNameFormat = "Assets/AssetBundle/building/{}.prefab";

std::string TimeLinePath(std::uint32_t id) {
    return fmt::format(TimeLinePathFormat, BattleBuildingManager::GetTimeLineName(id));
}

template <class Row>
auto Sheet(std::uint32_t id) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    return sheets ? sheets->GetAccessor<Row>(id) : nullptr;
}

template <class F>
void ForBasisModels(F&& take) {
    const auto sheet = Sheet<Master::BuildingBasisIds>(TableDefines::BuildingBasisDataNameCrc32);
    Master::BuildingBasisIds row;
    for (int i = 0; sheet && i < sheet->NumOfRows(); ++i)
        if (sheet->GetRow(i, row)) take(fmt::format(BasisModelNameFormat, row.Id));
}

}  // namespace

struct BattleBuildingManager::Awaited {
    std::uint32_t owner, actorId;
    ActionCommandData action;
    std::optional<std::int32_t> hp;  // left of it by then
    RoomFrame hurt;
};

BattleBuildingManager::BattleBuildingManager(BattleSceneManager& hub) : bsm(&hub) {}
BattleBuildingManager::~BattleBuildingManager() = default;

const std::vector<Quon::AssetFileInfo>& BattleBuildingManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> infos{
        {"character", "Assets/AssetBundle/Character/BattleBuildingRootPrefab.prefab"}};
    return infos;
}

std::string BattleBuildingManager::GetTimeLineName(std::uint32_t timelineId) {
    return fmt::format(TimeLineNameFormat, timelineId);
}
std::string BattleBuildingManager::GetModelPath(const std::string& modelName) {
    return fmt::format(ModelNameFormat, modelName);
}

std::vector<Quon::AssetFileInfo> BattleBuildingManager::GetResourceBundleInfos(
    std::span<const std::uint32_t> buildIds) {
    std::vector<Quon::AssetFileInfo> infos;
    const auto sheet = Sheet<Master::BuildingMasterData>(TableDefines::BuildingDataNameCrc32);
    Master::BuildingMasterData row;
    for (const std::uint32_t id : buildIds) {
        if (!sheet || !sheet->FindUInt32(id, row)) continue;
        if (const std::string model = row.ModelNameValue(*sheet); !model.empty())
            infos.push_back({"buildings", GetModelPath(model)});
        if (row.TimeLineNameId != 0)
            infos.push_back({"timeline", TimeLinePath(row.TimeLineNameId), engine::IsA<TimeLineGroup>});
    }
    ForBasisModels([&](const std::string& model) { infos.push_back({"buildings", GetModelPath(model)}); });
    return infos;
}

void BattleBuildingManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    ActorManagerBase<BattleBuilding>::Init(loadedAssetBundles, parentName);
    if (const auto root = FindLoaded<engine::Template>(loadedAssetBundles, AssetFileInfos().front().AssetName))
        pool->Setup(root->Root(), BattleBuildingMaxNum, parent);
    modelContainer.clear();
    SetupBuildingResources(loadedAssetBundles);
}

void BattleBuildingManager::SetupBuildingResources(const LoadedAssetBundles& loadedAssetBundles) {
    const auto sheet = Sheet<Master::BuildingMasterData>(TableDefines::BuildingDataNameCrc32);
    Master::BuildingMasterData row;
    for (const std::uint32_t id : bsm->GetStageAppearBuildingIds()) {
        if (!sheet || !sheet->FindUInt32(id, row)) continue;
        if (const std::string model = row.ModelNameValue(*sheet); !model.empty())
            AddModel(model, loadedAssetBundles, GetModelPath(model));
        if (auto& group = timeLineGroups[row.TimeLineNameId]; row.TimeLineNameId != 0 && !group)
            group = FindLoaded<TimeLineGroup>(loadedAssetBundles, TimeLinePath(row.TimeLineNameId));
    }
    ForBasisModels([&](const std::string& model) { AddModel(model, loadedAssetBundles, GetModelPath(model)); });
}

void BattleBuildingManager::InitBuildingBulletManager(BulletManager& bulletManager) {
    buildingBulletManager.Setup(bulletManager);
}

void BattleBuildingManager::UpdateLogic(RoomFrame battleFrame) {
    PutUpAwaited();
    ForEach([&](BattleBuilding& building) {
        if (!building.IsActive()) return;
        building.UpdateLogic(battleFrame);
        if (building.IsActive())
            bsm->UpdateActorHp(ActorType::Building, building.ActorId(), building.ActorParameter()->Hp,
                               building.ActorParameter()->MaxHp);
    });
    buildingBulletManager.UpdateLogic(*bsm);
}

// --- a player puts one up

void BattleBuildingManager::OnRiseAction(const ActionCommandData& action) {
    if (action.ActionType == ActionType::ReadySkill) ReadyBySkill(action.ReadySkillCommand, false);
    if (action.ActionType != ActionType::UseSkill) return;
    const auto& use = action.UseSkillCommand;
    Player* owner = bsm->PlayerManager()->GetActor(use.ActorId);
    if (!owner) return AwaitOwner(use.ActorId, use.SpawnStartId, action);
    actorList->ApplyCreatedList();  // one that was lifted in this very step, too
    BattleBuilding* building = GetActor(use.SpawnStartId);
    const bool isLost = !building;  // by a blow that met its owner here; for the room and the others it stands
    if (isLost)
        building = ReadyBySkill(
            {use.ActorType, use.ActorId, use.SkillId, use.SkillLevel, use.SpawnStartId, use.OptionId}, true);
    Building(use.SpawnStartId, use.TargetPosition, use.ActionRiseFrame, *owner, building, isLost);
    if (building && owner->CurState() != Player::State::Building) building->StartBuildingAnim();
}

void BattleBuildingManager::AwaitOwner(std::uint32_t owner, std::uint32_t actorId, const ActionCommandData& action) {
    if (awaited.size() < BattleBuildingMaxNum) awaited.push_back({owner, actorId, action, {}, {}});
}

void BattleBuildingManager::HurtAwaited(const DamageCommand& hit) {
    for (Awaited& one : awaited)
        if (hit.DefenseActorType == ActorType::Building && hit.DefenseActorId == one.actorId)
            one.hp = hit.RemainHp, one.hurt = bsm->ClientRoomFrame();
}

void BattleBuildingManager::ForgetAwaited(std::uint32_t actorId) {
    std::erase_if(awaited, [=](const Awaited& one) { return one.actorId == actorId; });
}

void BattleBuildingManager::PutUpAwaited() {
    for (std::size_t i = 0; i < awaited.size();) {
        const Awaited one = awaited[i];
        if (!bsm->PlayerManager()->GetActor(one.owner)) {
            ++i;
            continue;
        }
        awaited.erase(awaited.begin() + static_cast<std::ptrdiff_t>(i));
        bsm->OnRiseAction(one.action);
        actorList->ApplyCreatedList();
        BattleBuilding* building = one.hp ? GetActor(one.actorId) : nullptr;
        if (!building) continue;
        building->ActorParameter()->Hp = *one.hp;
        building->ActorParameter()->SlipDamagePrevCalcTime = one.hurt;  // it has crumbled until then
    }
}

BattleBuilding* BattleBuildingManager::ReadyBySkill(const command::ReadySkillCommand& command, bool isImmediate) {
    constexpr std::uint8_t chosenByPlayer = 5;
    const TableContainer& tables = *bsm->TableContainer();
    Player* owner = bsm->PlayerManager()->GetActor(command.ActorId);
    Master::SkillMasterData skill;
    Master::SkillUpgradeData upgrade;
    Master::BuildingMasterData building;
    if (!owner || command.SkillLevel == 0 || !tables.GetSkill(command.SkillId, skill) ||
        skill.SkillType != Master::SkillTypeEnumerate::Building ||
        !tables.GetSkillUpgradeData(command.SkillId, command.SkillLevel, upgrade) ||
        !tables.GetBuildingData(upgrade.GroupId, building))
        return nullptr;
    if (building.Type == chosenByPlayer && !tables.GetBuildingData(command.OptionId, building)) return nullptr;
    Master::BuildingTuningData tuning;
    Master::BuildingBasisIds basis;
    return tables.GetBuildingTuningData(building.BuildingId, command.SkillLevel, tuning) &&
                   tables.GetBuildingBasisIds(static_cast<std::uint8_t>(command.SkillLevel), basis)
               ? ReadyBuilding(building, tuning, basis, *owner, command.SpawnStartId, isImmediate)
               : nullptr;
}

BattleBuilding* BattleBuildingManager::ReadyBuilding(const Master::BuildingMasterData& buildingParam,
                                                     const Master::BuildingTuningData& tuningData,
                                                     const Master::BuildingBasisIds& basisId, ActorBase& owenerPlayer,
                                                     std::uint32_t actorId, bool isImmediate) {
    BattleBuilding* building = pool->GetFreeInstance();
    if (!building) return nullptr;
    building->Setup(*bsm, buildingParam, tuningData, actorId, isImmediate);
    if (const auto* owner = owenerPlayer.ParamContainer()) {
        building->ParamContainer()->ApplyOwnerPassive(*owner, buildingParam.BuildingId);
        building->ActorParameter()->BuildingDamage = owner->GetTotalParameter().BuildingDamage;
    }
    actorList->AddCreateedObj(building);
    const auto sheet = bsm->TableContainer()->BuildingAccessor();
    building->SetupModel(InstantiateAssetBundleModel(buildingParam.ModelNameValue(*sheet)));
    building->ReadyBuilding(owenerPlayer.ActorType(), owenerPlayer.ActorId(), owenerPlayer.Object(), *bsm);
    building->SetupBaseStageModel(InstantiateAssetBundleModel(fmt::format(BasisModelNameFormat, basisId.Id)));
    return building;
}

void BattleBuildingManager::Building(std::uint32_t acturalActorId, Vec3 targetPosition, RoomFrame spawnFrame,
                                     ActorBase& owenerPlayer, BattleBuilding* building, bool isImmediate) {
    if (!building) return;
    // Whoever has put it up long ago may be elsewhere by now.
    const MapManager* map = isImmediate ? bsm->MapManager() : nullptr;
    building->Building(acturalActorId, targetPosition, spawnFrame,
                       map ? map->FindAreaId(targetPosition) : owenerPlayer.AreaId());
    if (const auto* owner = owenerPlayer.ParamContainer())
        building->ParamContainer()->SetDamageCalcLevel(owner->DamageCalcLevel());
    if (isImmediate) building->StartBuildingAnim();
    else bsm->SetActorUI(*building);
}

void BattleBuildingManager::BuildingImmediate(const Master::BuildingMasterData& buildingParam,
                                              const Master::BuildingTuningData& tuningData,
                                              const Master::BuildingBasisIds& basisId, ActorBase& owenerPlayer,
                                              std::uint32_t acturalActorId, Vec3 targetPosition, RoomFrame spawnFrame,
                                              std::uint32_t spawnStartId) {
    Building(acturalActorId, targetPosition, spawnFrame, owenerPlayer,
             ReadyBuilding(buildingParam, tuningData, basisId, owenerPlayer, spawnStartId, true), true);
}

void BattleBuildingManager::CancelBuilding(std::uint32_t owenerActorId) {
    actorList->ApplyCreatedList();  // one that was lifted in this very step, too
    ForEach([&](BattleBuilding& building) {
        if (building.IsCarried() && building.OwenerActorId() == owenerActorId) building.CancelReadyBuilding();
    });
}

void BattleBuildingManager::ExecuteDestroy(std::uint32_t actorId) {
    bsm->RemoveActorUI(ActorType::Building, actorId);
    AddDestroyObject(actorId);
}

void BattleBuildingManager::OnActionFromRelayCommand(const ActionCommandData& actionCommandData) {
    const auto& command = actionCommandData.BuildingActionCommand;
    BattleBuilding* building = GetActor(command.BulidingId);
    if (building && !building->IsDead())
        building->OnActionFromRelayCommand(command, bsm->GetActor(command.TargetActorType, command.TargetActorId));
}

std::shared_ptr<const TimeLineFlowData> BattleBuildingManager::GetTimeLineData(std::uint32_t timelineId,
                                                                               std::uint32_t actionId) const {
    const auto group = timeLineGroups.find(timelineId);
    return group == timeLineGroups.end() || !group->second ? nullptr : group->second->GetTimeLine(actionId);
}
