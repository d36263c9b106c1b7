#include "battle/players/PlayerManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/AssetBundleLoadOperation.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/TimeLineData.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableDefines.h"
#include "webapi/ClientDatabase.h"

using Ostravins::TableDefines;
using namespace Ostravins::Master;

namespace {

template <class Row>
std::shared_ptr<Quon::BinarySheet::Accessor<Row>> Sheet(std::uint32_t id) {
    const auto* sheets = BattleSceneManager::TableAccessorManager();
    return sheets ? sheets->GetAccessor<Row>(id) : nullptr;
}

/// The rows that name a file of timelines.
template <class Row, class F>
void EachTimeLineRow(std::uint32_t sheetId, F&& use) {
    const auto sheet = Sheet<Row>(sheetId);
    Row row;
    for (int i = 0; sheet && sheet->GetRow(i, row); ++i)
        if (const std::string file = row.TimeLineGroupFileValue(*sheet); !file.empty()) use(row, file);
}

template <class Index>
std::shared_ptr<const TimeLineFlowData> FindTimeLine(const PlayerManager& manager, const Index& index,
                                                     std::uint32_t id) {
    const auto entry = index.find(id);
    return entry == index.end() ? nullptr : manager.GetTimeLineFlowData(entry->second);
}

}  // namespace

PlayerManager::PlayerManager(BattleSceneManager& bsm) : bsm(&bsm) {}
PlayerManager::~PlayerManager() = default;

// --- what is loaded before

const std::vector<Quon::AssetFileInfo>& PlayerManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> files{
        {"character", "Assets/AssetBundle/Character/PlayerRootPrefab.prefab"}};
    return files;
}

std::string PlayerManager::GetTimeLineAssetName(const std::string& fileName) {
    return fmt::format(TimeLineFormat, fileName);
}

std::vector<Quon::AssetFileInfo> PlayerManager::GetTimeLineBundleInfos() {
    std::vector<Quon::AssetFileInfo> files;
    const auto add = [&](const auto&, const std::string& file) {
        const std::string asset = GetTimeLineAssetName(file);
        if (std::ranges::find(files, asset, &Quon::AssetFileInfo::AssetName) == files.end())
            files.push_back({TimeLineAssetBundleName, asset, engine::IsA<TimeLineGroup>});
    };
    EachTimeLineRow<PlayerAttackMasterList>(TableDefines::PlayerAttackListNameCrc32, add);
    EachTimeLineRow<SkillMasterData>(TableDefines::SkillDataNameCrc32, add);
    EachTimeLineRow<BattleItemMasterData>(TableDefines::BattleItemDataNameCrc32, add);
    return files;
}

void PlayerManager::Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
    ActorManagerBase::Init(loadedAssetBundles, parentName);
    if (const auto root = FindLoaded<engine::Template>(loadedAssetBundles, AssetFileInfos().front().AssetName))
        pool->Setup(root->Root(), static_cast<int>(PlayersMaxNum), parent);

    SetupTimeLine(loadedAssetBundles);

    myUserInfo = std::make_shared<UserInfo>();
    for (std::size_t i = 0; i < questPartyMemberDatas.size(); ++i) {
        questPartyMemberDatas[i] = QuestUserData();
        if (!BattleDataContainer::IsIntermediatePlayer) questPartyMemberDatas[i].Index = static_cast<std::int32_t>(i);
    }
}

void PlayerManager::SetupTimeLine(const LoadedAssetBundles& loadedAssetBundles) {
    SetupAttackTimeLineGroups();
    SetupSkillTimeLineGroups();
    SetupItemTimeLineGroups();
    for (const auto* index : {&normalAttackTimeLineIndexDatas, &skillTimeLineIndexDatas, &itemTimeLineIndexDatas})
        for (const auto& [id, entry] : *index)
            if (!timeLineGroups.contains(entry.FileName))
                timeLineGroups[entry.FileName] =
                    FindLoaded<TimeLineGroup>(loadedAssetBundles, GetTimeLineAssetName(entry.FileName));
}

void PlayerManager::SetupAttackTimeLineGroups() {
    EachTimeLineRow<PlayerAttackMasterList>(
        TableDefines::PlayerAttackListNameCrc32, [&](const PlayerAttackMasterList& attack, const std::string& file) {
            normalAttackTimeLineIndexDatas[attack.AttackId] = {file, attack.TimeLineId};
        });
}

void PlayerManager::SetupSkillTimeLineGroups() {
    const auto upgrades = Sheet<SkillUpgradeData>(TableDefines::SkillUpgradeDataNameCrc32);
    if (!upgrades) return;
    EachTimeLineRow<SkillMasterData>(
        TableDefines::SkillDataNameCrc32, [&](const SkillMasterData& skill, const std::string& file) {
            if (skill.SkillType == Ostravins::Master::SkillTypeEnumerate::Building) return;
            SkillUpgradeData upgrade;
            for (std::uint32_t level = 1; level <= skill.MaxLevel; ++level)
                if (upgrades->FindCompositeKey(skill.GroupId, level, upgrade))
                    skillTimeLineIndexDatas.try_emplace(skill.Id, TimeLineIndexData{file, upgrade.TimeLineId});
        });
}

void PlayerManager::SetupItemTimeLineGroups() {
    EachTimeLineRow<BattleItemMasterData>(
        TableDefines::BattleItemDataNameCrc32, [&](const BattleItemMasterData& item, const std::string& file) {
            itemTimeLineIndexDatas[item.BattleItemId] = {file, item.TimeLineId};
        });
}

PlayerManager::TimeLinePtr PlayerManager::GetTimeLineFlowData(const TimeLineIndexData& indexData) const {
    const auto group = timeLineGroups.find(indexData.FileName);
    return group == timeLineGroups.end() || !group->second ? nullptr : group->second->GetTimeLine(indexData.TimeLineId);
}

PlayerManager::TimeLinePtr PlayerManager::GetAttackTimeLineFlowData(std::uint32_t attackId) const {
    return FindTimeLine(*this, normalAttackTimeLineIndexDatas, attackId);
}
PlayerManager::TimeLinePtr PlayerManager::GetSkillTimeLineFlowData(std::uint32_t skillId) const {
    return FindTimeLine(*this, skillTimeLineIndexDatas, skillId);
}
PlayerManager::TimeLinePtr PlayerManager::GetItemTimeLineFlowData(std::uint32_t itemId) const {
    return FindTimeLine(*this, itemTimeLineIndexDatas, itemId);
}

std::map<std::uint32_t, PlayerManager::TimeLinePtr> PlayerManager::GetAllSkillTimeLine() const {
    std::map<std::uint32_t, TimeLinePtr> all;
    for (const auto& [id, entry] : skillTimeLineIndexDatas) all[id] = GetTimeLineFlowData(entry);
    return all;
}

// --- players

::Player* PlayerManager::CreatePlayer(
    std::uint32_t userId, std::unique_ptr<Ostravins::ActorParamContainer> paramContainer,
    const PlayerAvatarData& playerData, ::AvatarFactory& avatarFactory, std::uint8_t areaId, engine::Vec3 spawnPos) {
    ::Player* player = pool ? pool->GetFreeInstance() : nullptr;
    if (!player) return nullptr;
    player->SetUp(*bsm, userId, std::move(paramContainer));
    player->SetPlayerData(playerData);
    player->SetupInitPos(spawnPos, areaId);
    const bool isMine = userId == ControlPlayerActorNr();
    if (isMine) TakeControlPlayer(*player);
    actorList->AddCreateedObj(player);
    player->AnimationController()->Setup();
    // A model that comes after its player has left must not dress whoever has the place by then.
    const std::uint32_t use = player->UseNumber();
    avatarFactory.CreatePlayer(
        BattleSceneManager::GroupAccessorManager(), player->GetPlayerData(), isMine, false, false,
        engine::Bind(player, [player, use](engine::SceneObject* model, const AvatarPartsContainer& parts) {
            if (player->UseNumber() == use) player->SetAvatarParts(model, parts);
            else if (model) engine::Destroy(model);
        }));
    return player;
}

std::uint32_t PlayerManager::ControlPlayerActorNr() const { return static_cast<std::uint32_t>(bsm->MyActorNr()); }

void PlayerManager::TakeControlPlayer(::Player& player) {
    controlPlayer = &player;
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    UserData user;
    UserInfo::Jobs jobs = engine::Absent;
    UserInfo::MedalList medals = engine::Absent;
    account->GetMyUserData(user);
    user.tStart = BattleDataContainer::MyStartTime;
    user.slot = BattleDataContainer::MySlotId;
    account->GetMyUserJobs(jobs);
    account->GetMedals(medals);
    myUserInfo->Set(user, jobs, medals, player.ActorId());
    player.SetSurvivalTimeAtBattleStart(user.lTime, bsm->GameTime());
    CreateOpenableJobDatas();
}

void PlayerManager::RemoveActor(std::uint32_t actorId) {
    if (GetActor(actorId)) AddDestroyObject(actorId);
}

void PlayerManager::HideAllPlayer() {
    ForEach([](::Player& player) { player.Hide(); });
}
void PlayerManager::OnResult(BattleResultType resultType) {
    ForEach([resultType](::Player& player) { player.OnResult(resultType); });
}
void PlayerManager::ClearBossActionCount() {
    ForEach([](::Player& player) { player.SetBossActionCount(0); });
}

void PlayerManager::HealAtHome(std::uint32_t actorId) {
    ::Player* player = GetActor(actorId);
    if (!player) return;
    player->HealAtHome();
    bsm->UpdatePlayerHp(actorId, player->ActorParameter()->Hp, player->ActorParameter()->MaxHp);
}

void PlayerManager::UpdateLogic(RoomFrame battleFrame) {
    ActorManagerBase::UpdateLogic(battleFrame);
    if (!controlPlayer) return;
    UpdateTargetMarker(*controlPlayer);
    if (BattleSceneManager::IsWorldMode()) ForEach(&PlayerManager::PlaceInWorld);
    const std::uint32_t searched = controlPlayer->SearchTargetActorId();
    if (searched == 0 || !controlPlayer->IsSyncSearchTarget()) return;
    const ::Player* target = GetActor(searched);
    const auto reach = static_cast<float>(bsm->BattleDefine().WorldPlayerSearchFinishDistance);
    if (target && engine::Distance(target->Position(), controlPlayer->Position()) <= reach)
        bsm->WorldPlayerSearch(Ostravins::PlayerSearchCommandType::Finish, searched, true);
}

void PlayerManager::PlaceInWorld(::Player& player) {
    const auto x = engine::ToInt(player.Position().x), z = engine::ToInt(player.Position().z);
    player.SetWorldAreaId(static_cast<std::uint8_t>(OstravinsSharedUtil::GetWorldAreaId(x, z)),
                          OstravinsSharedUtil::GetWorldAffectAreaId(x, z));
}

void PlayerManager::UpdateTargetMarker(const ::Player& player) {
    constexpr auto none = BattleTargetMarker_Type(-1), automatic = BattleTargetMarker_Type(0),
                   locked = BattleTargetMarker_Type(1);
    using Ostravins::ActorType;
    const bool isLockOnNear = BattleSceneManager::IsWorldMode() || player.IsSameAreaToLockOnTarget();
    if (isLockOnNear && player.LockOnTargetType() != ActorType::None)
        bsm->UpdateTargetMarker(locked, player.LockOnTargetId(), player.LockOnTargetType());
    else if (player.AutoTargetActorType() == ActorType::None) bsm->UpdateTargetMarker(none, 0, ActorType::None);
    else bsm->UpdateTargetMarker(automatic, player.AutoTargetActorId(), player.AutoTargetActorType());
}

// --- the camera of skills

void PlayerManager::SkillCameraStart(::Player& player, std::int16_t toFOV) {
    FollowCamera* camera = bsm->BattleCameraManager()->GetFollowCamera();
    if (!camera || !controlPlayer) return;
    if (player.IsControlPlayer()) {
        if (skillEffectMode == SkillEffectMode::Other) camera->BackToTarget(SkillCameraDuration);
        camera->SetZoom(toFOV > 1 ? toFOV : SkillCameraFOV, SkillCameraDuration);
        skillEffectMode = SkillEffectMode::Mine;
        return;
    }
    const engine::Vec3 way = player.Position() - controlPlayer->Position();
    if (player.AreaId() != controlPlayer->AreaId() || engine::Dot(way, way) > SkillCameraTargetRange) return;
    camera->MoveToTargetPosition(
        controlPlayer->Position() + engine::Normalize(way) * SkillCameraToTargetLength, SkillCameraDuration, nullptr);
    skillEffectMode = SkillEffectMode::Other;
}

void PlayerManager::SkillCameraFinish(::Player& player) {
    FollowCamera* camera = bsm->BattleCameraManager()->GetFollowCamera();
    if (camera && player.IsControlPlayer()) camera->FinishSkillCamera();
    else if (camera && controlPlayer && skillEffectMode == SkillEffectMode::Other &&
             player.AreaId() == controlPlayer->AreaId())
        camera->BackToTarget(SkillCameraDuration);
    skillEffectMode = SkillEffectMode::None;
}
