/*
 * Keeps a battle's buildings in a fixed pool, loads their models and timelines, and turns players'
 * skill actions into buildings. Readying a skill looks up its tables, takes a free place and hangs
 * the building on its owner; using the skill puts that building down, or makes it anew if it is
 * not here. Actions whose owner is still coming wait in a list together with the damage they take,
 * and each step tries them first. A new building sits in the created list until ApplyCreatedList,
 * so code that looks one up in the same step applies that list beforehand.
 */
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

// Id 12 gives "Assets/AssetBundle/timeline/Building/TimeLine_B_12.asset".
std::string TimeLinePath(std::uint32_t id) {
    return fmt::format(TimeLinePathFormat, BattleBuildingManager::GetTimeLineName(id));
}

// The table is picked by the id given, while Row only says how to read it, so the two must match.
// Without current master data the result is null, and callers have to test it before use.
template <class Row>
auto Sheet(std::uint32_t id) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    return sheets ? sheets->GetAccessor<Row>(id) : nullptr;
}

// Passes on bare model names such as "Chr_Str_7" for a row with Id 7; the callers turn them into
// paths. Rows that cannot be read are skipped, and without the table nothing is called.
template <class F>
void ForBasisModels(F&& take) {
    const auto sheet = Sheet<Master::BuildingBasisIds>(TableDefines::BuildingBasisDataNameCrc32);
    Master::BuildingBasisIds row;
    for (int i = 0; sheet && i < sheet->NumOfRows(); ++i)
        if (sheet->GetRow(i, row)) take(fmt::format(BasisModelNameFormat, row.Id));
}

}  // namespace

// Holds a full copy of the action, so that it can be replayed later as if it had just come in. An
// empty hp means that no hit has arrived, and the building then keeps the health it is put up
// with.
struct BattleBuildingManager::Awaited {
    std::uint32_t owner, actorId;
    ActionCommandData action;
    std::optional<std::int32_t> hp;  // left of it by then
    RoomFrame hurt;
};

BattleBuildingManager::BattleBuildingManager(BattleSceneManager& hub) : bsm(&hub) {}
// Defaulted here and not in the header, because destroying the vector of Awaited needs the
// complete type.
BattleBuildingManager::~BattleBuildingManager() = default;

// Init takes the root prefab from the front of this list, so it must stay the first entry.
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

// Lists what has to be loaded before SetupBuildingResources can find it, so both must form the
// same paths. Ids without a row are skipped, and two ids that share a model list its path twice.
// The basis models are added whatever the ids are.
std::vector<Quon::AssetFileInfo> BattleBuildingManager::GetResourceBundleInfos(
    std::span<const std::uint32_t> buildIds) {
    std::vector<Quon::AssetFileInfo> infos;
    const auto sheet = Sheet<Master::BuildingMasterData>(TableDefines::BuildingDataNameCrc32);
    Master::BuildingMasterData row;
    for (const std::uint32_t id : buildIds) {
        if (!sheet || !sheet->FindUInt32(id, row)) continue;
        if (const std::string model = row.ModelNameValue(*sheet); !model.empty())
            infos.push_back({"buildings", GetModelPath(model)});
        // A TimeLineNameId of 0 means that the building has no timeline.
        if (row.TimeLineNameId != 0)
            infos.push_back({"timeline", TimeLinePath(row.TimeLineNameId), engine::IsA<TimeLineGroup>});
    }
    ForBasisModels([&](const std::string& model) { infos.push_back({"buildings", GetModelPath(model)}); });
    return infos;
}

void BattleBuildingManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    ActorManagerBase<BattleBuilding>::Init(loadedAssetBundles, parentName);
    // Without the root prefab among the loaded bundles the pool is not set up here.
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
        // The lookup comes before the test for 0, so id 0 leaves an empty entry in the map, as
        // does a group that was not found. GetTimeLineData therefore checks the group as well as
        // the key. A group already held is not searched for again.
        if (auto& group = timeLineGroups[row.TimeLineNameId]; row.TimeLineNameId != 0 && !group)
            group = FindLoaded<TimeLineGroup>(loadedAssetBundles, TimeLinePath(row.TimeLineNameId));
    }
    ForBasisModels([&](const std::string& model) { AddModel(model, loadedAssetBundles, GetModelPath(model)); });
}

void BattleBuildingManager::InitBuildingBulletManager(BulletManager& bulletManager) {
    buildingBulletManager.Setup(bulletManager);
}

void BattleBuildingManager::UpdateLogic(RoomFrame battleFrame) {
    // Comes first, so that a building whose owner has just arrived is already in the list for this
    // step's loop.
    PutUpAwaited();
    ForEach([&](BattleBuilding& building) {
        if (!building.IsActive()) return;
        building.UpdateLogic(battleFrame);
        // Asked again because its own update may have ended the building; its health is then no
        // longer reported.
        if (building.IsActive())
            bsm->UpdateActorHp(ActorType::Building, building.ActorId(), building.ActorParameter()->Hp,
                               building.ActorParameter()->MaxHp);
    });
    // Runs after the buildings, so a shot queued during their update is counted down in this same
    // step, and one with a wait of 0 or 1 leaves at once.
    buildingBulletManager.UpdateLogic(*bsm);
}

// --- a player puts one up

void BattleBuildingManager::OnRiseAction(const ActionCommandData& action) {
    if (action.ActionType == ActionType::ReadySkill) ReadyBySkill(action.ReadySkillCommand, false);
    if (action.ActionType != ActionType::UseSkill) return;
    const auto& use = action.UseSkillCommand;
    // The whole action is put aside, and PutUpAwaited sends it through the hub again later.
    if (bsm->PlayerManager()->IsComing(use.ActorId)) return AwaitOwner(use.ActorId, use.SpawnStartId, action);
    actorList->ApplyCreatedList();  // one that was lifted in this very step, too
    BattleBuilding* building = GetActor(use.SpawnStartId);
    const bool isLost = !building;  // by a blow that met its owner here; for the room and the others it stands
    // Made as immediate, which waives the need for the owner to be here. It can still come back
    // null, for example when all places are taken; Building and the last line below both allow for
    // that.
    if (isLost)
        building = ReadyBySkill(
            {use.ActorType, use.ActorId, use.SkillId, use.SkillLevel, use.SpawnStartId, use.OptionId}, true);
    Building(use.SpawnStartId, use.TargetPosition, use.ActionRiseFrame, building, isLost);
    const Player* owner = bsm->PlayerManager()->GetActor(use.ActorId);
    // An owner in its Building state is the one case where the start is not made here.
    if (building && (!owner || owner->CurState() != Player::State::Building)) building->StartBuildingAnim();
}

// Holds no more entries than the pool has places: with 16 waiting, a further action is dropped.
void BattleBuildingManager::AwaitOwner(std::uint32_t owner, std::uint32_t actorId, const ActionCommandData& action) {
    if (awaited.size() < BattleBuildingMaxNum) awaited.push_back({owner, actorId, action, {}, {}});
}

// The hit carries the health that remains, not the loss, so the latest one simply replaces the
// earlier: after hits that leave 80 and then 55, hp is 55.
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
        // Copied and erased before the replay, because OnRiseAction may add to this same list and
        // move its entries. For that reason the loop goes by index, and after an erase i stays, as
        // the next entry has moved into its place.
        const Awaited one = awaited[i];
        if (bsm->PlayerManager()->IsComing(one.owner)) {
            ++i;
            continue;
        }
        awaited.erase(awaited.begin() + static_cast<std::ptrdiff_t>(i));
        bsm->OnRiseAction(one.action);
        actorList->ApplyCreatedList();
        // Looked up only if a hit was noted; the replay has put it up with its starting health,
        // which the noted value now replaces. Null here also covers a replay that put nothing up.
        BattleBuilding* building = one.hp ? GetActor(one.actorId) : nullptr;
        if (!building) continue;
        building->ActorParameter()->Hp = *one.hp;
        building->ActorParameter()->SlipDamagePrevCalcTime = one.hurt;  // it has crumbled until then
    }
}

// Goes from skill to upgrade by level, from the upgrade's GroupId to the building, and from there
// to its tuning and basis. Any step that fails gives null before a place in the pool is taken.
BattleBuilding* BattleBuildingManager::ReadyBySkill(const command::ReadySkillCommand& command, bool isImmediate) {
    constexpr std::uint8_t chosenByPlayer = 5;
    const TableContainer& tables = *bsm->TableContainer();
    Master::SkillMasterData skill;
    Master::SkillUpgradeData upgrade;
    Master::BuildingMasterData building;
    // A building that is only being lifted needs a bearer to hang on; an immediate one does not.
    const bool isBearerHere = isImmediate || bsm->PlayerManager()->GetActor(command.ActorId);
    if (!isBearerHere || command.SkillLevel == 0 || !tables.GetSkill(command.SkillId, skill) ||
        skill.SkillType != Master::SkillTypeEnumerate::Building ||
        !tables.GetSkillUpgradeData(command.SkillId, command.SkillLevel, upgrade) ||
        !tables.GetBuildingData(upgrade.GroupId, building))
        return nullptr;
    // For this type the row found so far is only a stand for the player's choice: OptionId names
    // the real building and overwrites the row. The tuning below is thus looked up by the chosen
    // BuildingId.
    if (building.Type == chosenByPlayer && !tables.GetBuildingData(command.OptionId, building)) return nullptr;
    Master::BuildingTuningData tuning;
    Master::BuildingBasisIds basis;
    return tables.GetBuildingTuningData(building.BuildingId, command.SkillLevel, tuning) &&
                   tables.GetBuildingBasisIds(static_cast<std::uint8_t>(command.SkillLevel), basis)
               ? ReadyBuilding(building, tuning, basis, command.ActorId, command.SpawnStartId, isImmediate)
               : nullptr;
}

BattleBuilding* BattleBuildingManager::ReadyBuilding(
    const Master::BuildingMasterData& buildingParam, const Master::BuildingTuningData& tuningData,
    const Master::BuildingBasisIds& basisId, std::uint32_t owenerActorId, std::uint32_t actorId, bool isImmediate) {
    BattleBuilding* building = pool->GetFreeInstance();
    // Leaves before anything is registered, so a full pool changes nothing.
    if (!building) return nullptr;
    building->Setup(*bsm, buildingParam, tuningData, actorId, isImmediate);
    const ActorBase* owner = bsm->GetActor(ActorType::Player, owenerActorId);
    // The owner's bonuses go on after Setup, which takes the plain numbers of the building.
    // Without an owner, or without his numbers, both steps are left out.
    if (const auto* numbers = owner ? owner->ParamContainer() : nullptr) {
        building->ParamContainer()->ApplyOwnerPassive(*numbers, buildingParam.BuildingId);
        building->ActorParameter()->BuildingDamage = numbers->GetTotalParameter().BuildingDamage;
    }
    // From here on the building waits in the created list; GetActor is asked for it only after
    // ApplyCreatedList.
    actorList->AddCreateedObj(building);
    const auto sheet = bsm->TableContainer()->BuildingAccessor();
    building->SetupModel(InstantiateAssetBundleModel(buildingParam.ModelNameValue(*sheet)));
    // With no owner here it hangs on the manager's own parent object, but the owner's id is
    // recorded all the same.
    building->ReadyBuilding(ActorType::Player, owenerActorId, owner ? owner->Object() : parent.Get(), *bsm);
    building->SetupBaseStageModel(InstantiateAssetBundleModel(fmt::format(BasisModelNameFormat, basisId.Id)));
    return building;
}

void BattleBuildingManager::Building(std::uint32_t acturalActorId, Vec3 targetPosition, RoomFrame spawnFrame,
                                     BattleBuilding* building, bool isImmediate) {
    // Lets callers pass on the result of ReadyBuilding unchecked.
    if (!building) return;
    const ActorBase* owner = bsm->GetActor(building->OwenerActorType(), building->OwenerActorId());
    // Area 0 is the fallback when there is no owner; for an immediate building the map's answer
    // replaces either value.
    std::uint8_t area = owner ? owner->AreaId() : 0;
    if (const MapManager* map = bsm->MapManager(); isImmediate && map)
        area = map->FindAreaId(targetPosition);  // whoever has put it up long ago may be elsewhere by now
    building->Building(acturalActorId, targetPosition, spawnFrame, area);
    // Read when the building is put down, not when it is lifted, so a level the owner gained in
    // between counts.
    if (const auto* numbers = owner ? owner->ParamContainer() : nullptr)
        building->ParamContainer()->SetDamageCalcLevel(numbers->DamageCalcLevel());
    if (isImmediate) building->StartBuildingAnim();
    else bsm->SetActorUI(*building);
}

void BattleBuildingManager::BuildingImmediate(
    const Master::BuildingMasterData& buildingParam, const Master::BuildingTuningData& tuningData,
    const Master::BuildingBasisIds& basisId, std::uint32_t owenerActorId, std::uint32_t acturalActorId,
    Vec3 targetPosition, RoomFrame spawnFrame, std::uint32_t spawnStartId) {
    // The inner call is finished before Building starts, so the building has its models and owner
    // by then. It is known by spawnStartId first and gets the actual id from Building.
    Building(acturalActorId, targetPosition, spawnFrame,
             ReadyBuilding(buildingParam, tuningData, basisId, owenerActorId, spawnStartId, true), true);
}

void BattleBuildingManager::CancelBuilding(std::uint32_t owenerActorId) {
    actorList->ApplyCreatedList();  // one that was lifted in this very step, too
    ForEach([&](BattleBuilding& building) {
        // The owner's id alone is enough, because ReadyBuilding above records a player as the
        // owner in every case.
        if (building.IsCarried() && building.OwenerActorId() == owenerActorId) building.CancelReadyBuilding();
    });
}

// Works by id alone and does not need the building to be found.
void BattleBuildingManager::ExecuteDestroy(std::uint32_t actorId) {
    bsm->RemoveActorUI(ActorType::Building, actorId);
    AddDestroyObject(actorId);
}

void BattleBuildingManager::OnActionFromRelayCommand(const ActionCommandData& actionCommandData) {
    const auto& command = actionCommandData.BuildingActionCommand;
    BattleBuilding* building = GetActor(command.BulidingId);
    // An action for a building that is unknown here or already dead is dropped, as relayed
    // commands can come late.
    if (building && !building->IsDead())
        building->OnActionFromRelayCommand(command, bsm->GetActor(command.TargetActorType, command.TargetActorId));
}

std::shared_ptr<const TimeLineFlowData> BattleBuildingManager::GetTimeLineData(std::uint32_t timelineId,
                                                                               std::uint32_t actionId) const {
    // Uses find, because indexing would add an entry for an unknown id and is not possible in a
    // const method.
    const auto group = timeLineGroups.find(timelineId);
    return group == timeLineGroups.end() || !group->second ? nullptr : group->second->GetTimeLine(actionId);
}
