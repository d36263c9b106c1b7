#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/LevelUpParam.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/MapManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "platform_sdk/AttributionManager.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/WorldSyncMessages.h"
#include "webapi/ClientDatabase.h"

using namespace Ostravins::Master;
using Ostravins::ActorType;
using Ostravins::BattleType;
using Util = OstravinsSharedUtil;

// --- what the player of this device does

void PlayerManager::RegistMoveCommand(const ::Player& player) {
    bsm->ActionHistoryManager()->RegistMoveCommand(
        bsm->GameFrame(), player.MoveFrame(), ActorType::Player, player.ActorId(), player.MoveTargetPosition());
}

void PlayerManager::TellPlace(const ::Player& player) {
    bsm->ActionHistoryManager()->RegistMoveCommand(
        bsm->GameFrame(), player.MoveFrame(), ActorType::Player, player.ActorId(), player.MoveTargetPosition(), true);
}

void PlayerManager::RegistAtkCommand(const ::Player& player, engine::Vec3 targetPosition) {
    bsm->ActionHistoryManager()->RegistAttackCommand(
        bsm->GameFrame(), ActorType::Player, player.ActorId(), player.AttackCount() + 1, targetPosition,
        static_cast<std::uint32_t>(player.BulletCount()));
}

void PlayerManager::RegistAvoidCommand(const ::Player& player) {
    bsm->ActionHistoryManager()->RegistAvoidCommand(
        bsm->GameFrame(), player.AvoidTime(), ActorType::Player, player.ActorId(), player.MoveTargetPosition());
}

void PlayerManager::RegistReadyBuildingCommand(std::uint32_t skillId, std::uint32_t skillLevel,
                                               std::uint32_t optionId) {
    if (!controlPlayer || !controlPlayer->IsActive() || controlPlayer->IsDead()) return;
    const std::uint32_t building =
        Util::ConvertActorIdToWithUserActorId(controlPlayer->UpdateSpawnBuildingCount(), controlPlayer->ActorId());
    bsm->ActionHistoryManager()->RegistReadySkillCommand(
        bsm->GameFrame(), bsm->GameTime(), skillId, skillLevel, building, optionId, *controlPlayer);
}

void PlayerManager::RegistBuildingCommand(std::uint32_t skillId, std::uint32_t skillLevel, std::uint32_t optionId,
                                          engine::Vec3 targetPosition, const ::Player& owenerPlayer) {
    useSkillCommand = {
        .ActorType = ActorType::Player,
        .ActorId = owenerPlayer.ActorId(),
        .SkillId = skillId,
        .SkillLevel = skillLevel,
        .TargetActorType = ActorType::Building,
        .TargetActorId = 0,
        .TargetPosition = targetPosition,
        .SpawnStartId = owenerPlayer.ReadyBuildingId(),
        .ActionRiseFrame = bsm->ClientRoomFrame(),
        .OptionId = optionId};
    bsm->ActionHistoryManager()->RegistUseSkillCommand(bsm->GameFrame(), useSkillCommand, false);
}

void PlayerManager::UseSkill(const SkillMasterData& skillData, const SkillUpgradeData& skillUpgradeData,
                             std::uint32_t targetActorId) {
    if (skillData.Id == 0 || !controlPlayer) return;
    if (skillData.SkillType == SkillTypeEnumerate::Buff || skillData.SkillType == SkillTypeEnumerate::Heal) {
        useSkillCommand.TargetActorType = ActorType::Player;
        useSkillCommand.TargetActorId = targetActorId;
    } else if (skillData.SkillType == SkillTypeEnumerate::Attack &&
               skillData.TargetType == SkillTargetTypeEnumerate::None) {
        useSkillCommand.TargetActorType = ActorType::None;
        useSkillCommand.TargetActorId = 0;
    }
    useSkillCommand.SkillId = skillData.Id;
    useSkillCommand.SkillLevel = skillUpgradeData.Level;
    useSkillCommand.ActionRiseFrame = bsm->ClientRoomFrame();
    useSkillCommand.ActorType = ActorType::Player;
    useSkillCommand.ActorId = controlPlayer->ActorId();
    useSkillCommand.SpawnStartId = static_cast<std::uint32_t>(controlPlayer->BulletCount());
    bsm->ActionHistoryManager()->RegistUseSkillCommand(bsm->GameFrame(), useSkillCommand, false);
}

void PlayerManager::UseItem(const BattleItemMasterData& itemData) {
    if (itemData.BattleItemId != 0 && controlPlayer)
        bsm->ActionHistoryManager()->RegistUseItemCommand(bsm->GameFrame(), {itemData.BattleItemId, 1}, *controlPlayer);
}

void PlayerManager::OnRiseAction(const ActionCommandData& action) {
    if (action.CommandOwenerId < 0) return;
    if (::Player* player = GetActor(static_cast<std::uint32_t>(action.CommandOwenerId)))
        player->ChangeStateByCommand(action);
}

// --- players who come and go

/// The server has said who that is. If it was asked long ago, he may have been hit since, and some have fallen or grown
/// at once: the room tells how he is now.
void PlayerManager::Meet(const Ostravins::WorldSyncPlayerSocketType& command, engine::Time since) {
    constexpr auto recent = engine::Time::Seconds(0.5);
    if (GetActor(command.ActorId)) return;
    if (missed.erase(command.ActorId) == 0 && engine::Clock::Get().RealNow() - since < recent)
        return CreateSyncActorPlayer(command);
    askedAnew.insert(command.ActorId);
    bsm->ActionHistoryManager()->RegistWorldRequestSyncActor(
        bsm->GameFrame(), bsm->GameTime(), command.ActorId, ActorType::Player);
}

void PlayerManager::SyncActor(const Ostravins::WorldSyncPlayerSocketType& command) {
    const bool isAnswer = askedAnew.erase(command.ActorId) > 0;
    if (neighbours.size() < PlayersMaxNum && neighbours.insert(command.ActorId).second) {
        const UserInfo* info = GetUserInfo(command.ActorId);
        if (info && info->ViewerId == command.ViewerId) CreateSyncActorPlayer(command);
        else
            WorldFindRoomMember(command.ActorId, command.ViewerId,
                                engine::Bind(this, [this, command, now = engine::Clock::Get().RealNow()] {
                                    if (neighbours.contains(command.ActorId)) Meet(command, now);
                                }));
    } else if (isAnswer && !GetActor(command.ActorId)) CreateSyncActorPlayer(command);
    if (!controlPlayer || command.ActorId == 0 || controlPlayer->SearchTargetActorId() != command.ActorId ||
        controlPlayer->IsSyncSearchTarget())
        return;
    controlPlayer->SetIsSyncSearchTarget(true);
    bsm->BattleUI()->AddSearchPlayerMinimapIcon(command.ActorId);
    bsm->BattleUI()->SetFloatingObjPlayerSeartchTarget(command.ActorId, true);
}

void PlayerManager::CreateQuestIntermediatePlayer(const Ostravins::WorldSyncPlayerSocketType& command) {
    if (askedAnew.erase(command.ActorId) > 0 && !GetActor(command.ActorId)) return CreateSyncActorPlayer(command);
    const bool isRaid = BattleDataContainer::battleType == BattleType::Raid;  // there nobody has a place of his own
    QuestUserData* slot = GetQuestUserDataByActorId(command.ActorId);
    if (!slot) AddQuestUserData(command.ActorId, isRaid ? -1 : command.PartyMemberId);
    else if (!isRaid) slot->Index = command.PartyMemberId;
    UpdateQuestUserDataByAPI(
        command.ActorId, command.ViewerId,
        engine::Bind(this, [this, command, now = engine::Clock::Get().RealNow()] { Meet(command, now); }));
}

PlayerAvatarData PlayerManager::MakeLooks(const Ostravins::WorldSyncPlayerSocketType& command,
                                          const Ostravins::ActorParamContainer& parameters) {
    const ::TableContainer& tables = *bsm->TableContainer();
    PlayerAvatarData looks;
    looks.SetWeapons(parameters.WeaponParameters(), tables);
    looks.IsHideHacs = !command.IsHacsEnable;
    const Member* member = GetMember(command.ActorId);
    const UserData user = member ? member->UserData() : UserData();
    const bool isKnown = user.uID != 0;  // or the game server hasn't told of him
    looks.SetBaseParts(command.UserName, isKnown ? static_cast<Ostravins::GenderType>(user.geID) : command.GenderId, 0,
                       user.hID, user.hcID, user.scID, user.ecID, user.voID, tables);
    return looks;
}

void PlayerManager::CreateSyncActorPlayer(const Ostravins::WorldSyncPlayerSocketType& command) {
    const bool isQuest = !bsm->IsWorldMode();
    auto parameters = bsm->CreateParamContainerFromRelayCommand(command);
    const PlayerAvatarData looks = MakeLooks(command, *parameters);
    const engine::Vec3 position =
        command.IsIntermediate ? bsm->GetStartPosition(command.ActorId) : command.Position.ToPosition();
    parameters->GetTotalParameter().Hp = command.CurrentHp;
    const std::uint8_t area =
        isQuest ? command.AreaId
                : static_cast<std::uint8_t>(Util::GetWorldAreaId(engine::ToInt(position.x), engine::ToInt(position.z)));
    ::Player* player =
        CreatePlayer(command.ActorId, std::move(parameters), looks, *bsm->AvatarFactory(), area, position);
    if (!player) return void(neighbours.erase(command.ActorId));  // its place is for one who can be shown
    if (!isQuest) PlaceInWorld(*player);                          // or nothing would be seen of what goes on with him
    player->ParamContainer()->StatusEffectContainer().ApplyFromServerSyncCommand(command);
    if (const auto ailments = BattleSceneManager::TableAccessorManager()->GetAccessor<StAilmentMasterData>(
            Ostravins::TableDefines::StAilmentDataNameCrc32))
        player->StAilmentController()->ApplyFromServerSyncCommand(
            *ailments, *player->ActorParameter(), {command.StAilmentIds.begin(), command.StAilmentIds.end()},
            bsm->ClientRoomFrame(), command.PoisonValue);
    player->FixSpawnPosition();
    // He lies there. Whether another one gets up by himself will show.
    if (command.CurrentHp == 0)
        player->ReceiveDestroyCommand(static_cast<std::int32_t>(command.ActorId) == bsm->MyActorNr() ? 0 : 1);
    if (command.AutoHealNextFrame != RoomFrame{}) player->SyncAutoHeal(command);
    // The game server, which has told of him, doesn't know yet what he has learned here.
    if (const std::uint32_t viewer = ViewerIdOf(command.ActorId))
        BattleDataContainer::UserOf(viewer).jLV = command.JobLevel;
    if (!isQuest) return SetWorldPlayerFloating(*player);
    ShowPlayer(*player, engine::White);
    bsm->BattleUI()->UpdatePartyMemberMenu();
    if (player == controlPlayer || static_cast<std::int32_t>(command.ActorId) < bsm->MyActorNr())
        return;  // he was here before
    constexpr const char* joinedText = "Msg_Battle_10015300";
    bsm->BattleUI()->RegisterInstanceMessage(MessageText(joinedText, player->UserName()), nullptr);
}

void PlayerManager::ShowPlayer(::Player& player, engine::Color nameColor) {
    const PlayerAvatarData& looks = player.GetPlayerData();
    bsm->BattleUI()->SetPlayer(
        player.Object(), player.InfoRoot(), player.ActorId(), static_cast<int>(looks.Gender),
        player.ParamContainer()->BaseId(), static_cast<std::uint32_t>(looks.RightWeaponType), player.UserName(),
        player.ActorParameter()->Hp, player.ActorParameter()->MaxHp, false, player.ParamContainer()->Level(), nameColor,
        PartyNumber(player.ActorId()));
}

void PlayerManager::SetWorldPlayerFloating(::Player& player) {
    const UserInfo* info = GetUserInfo(player.ActorId());
    if (!info) return;
    const engine::Color nameColor =
        OstravinsBattleUtil::GetUserNameColor(OstravinsBattleUtil::GetRelationFlag(*myUserInfo, *info));
    const PlayerAvatarData& looks = player.GetPlayerData();
    if (info->IsWith(*myUserInfo)) ShowPlayer(player, nameColor);
    else
        bsm->BattleUI()->SetWorldNonPartyPlayer(
            player.Object(), player.InfoRoot(), player.ActorId(), static_cast<int>(looks.Gender),
            player.ParamContainer()->BaseId(), static_cast<std::uint32_t>(looks.RightWeaponType), player.UserName(),
            player.ActorParameter()->Hp, player.ActorParameter()->MaxHp, nameColor);
    bsm->BattleUI()->SetFloatingObjPlayStyle(player.ActorId(), info->PlayStyle, info->PartyId() != 0);
}

void PlayerManager::DesyncActor(std::uint32_t actorId) {
    if (neighbours.erase(actorId) == 0) return;
    if (::Player* player = GetActor(actorId)) {
        AddDestroyObject(actorId);
        player->EndAutoHeal(true);
    }
    bsm->BattleUI()->RemoveActorUI(ActorType::Player, actorId);
}

// --- levels

void PlayerManager::CreateOpenableJobDatas() {
    const auto& sheet = bsm->TableContainer()->JobAccessor();
    UserInfo::Jobs own = myUserInfo->UserJobs;
    if (!sheet || own.IsAbsent()) return;
    OpenableJobDataList.clear();
    const std::uint32_t present = controlPlayer->ParamContainer()->BaseId();
    const auto levelOf = [&](std::uint32_t job) {
        const auto found = std::ranges::find(own, job, &Ostravins::WebApi::Container::UserJob::jID);
        return found == own.end() ? 0 : found->jLV;
    };
    JobList job;
    for (int i = 0; i < sheet->NumOfRows(); ++i) {
        if (!sheet->GetRow(i, job) || levelOf(job.Id) != 0) continue;
        const std::vector<std::uint32_t> jobs = job.RequiredJobValue(*sheet), levels = job.RequiredLvValue(*sheet);
        std::uint32_t needed = 0;
        bool isOpenable = true;
        for (std::size_t j = 0; j < std::min(jobs.size(), levels.size()); ++j) {
            const std::uint32_t level = levelOf(jobs[j]);
            // Only the present job rises in the battle.
            if (jobs[j] == present && level < levels[j]) needed = levels[j];
            else isOpenable = isOpenable && jobs[j] != present && level >= levels[j];
        }
        if (isOpenable && needed != 0) OpenableJobDataList.push_back({job.Id, needed});
    }
}

BattleLevelUp_LevelUpParam PlayerManager::DescribeLevelUp(
    const ::Player& player, const Ostravins::BaseParameter& before, std::uint32_t deltaLevel) {
    const ::TableContainer& tables = *bsm->TableContainer();
    const auto& levels = tables.JobLevelAccessor();
    const Ostravins::BaseParameter& now = player.ParamContainer()->JobParameter().BaseParameter;
    std::uint32_t job = 0, level = 0;
    player.GetCurJobLevelTableKey(job, level);
    const std::uint32_t last = level - deltaLevel;
    BattleLevelUp_LevelUpParam param;
    param.MainParams = {
        static_cast<std::int32_t>(now.Hp - before.Hp),
        now.Str - before.Str,
        now.Def - before.Def,
        now.Int - before.Int,
        now.Mnd - before.Mnd,
        now.Tec - before.Tec,
        0,
        0};
    param.CurLv = static_cast<std::int32_t>(level), param.LastLv = static_cast<std::int32_t>(last);
    param.GenderId = static_cast<std::int32_t>(player.GetPlayerData().Gender);
    JobLevelTable row, former;
    if (tables.GetJobLevelData(job, level - 1, row)) param.SkillPoint = static_cast<std::int32_t>(row.SPointAtLvup);
    for (std::uint32_t each = last + 1; each <= level; ++each) {
        if (!tables.GetJobLevelData(job, each, row)) continue;
        const std::vector<std::uint8_t> types = row.LearnSkillTypeValue(*levels);
        const std::vector<std::uint32_t> ids = row.LearnSkillIdValue(*levels);
        if (types.size() != ids.size()) continue;
        param.LearningSkillTypes.insert(param.LearningSkillTypes.end(), types.begin(), types.end());
        param.LearningSkillIDs.insert(param.LearningSkillIDs.end(), ids.begin(), ids.end());
    }
    std::erase_if(OpenableJobDataList, [&](const OpenableJobData& open) {
        if (open.JobLv <= level) param.OpendJobIds.push_back(open.JobId);
        return open.JobLv <= level;
    });
    if (JobList list; tables.GetJobList(job, list)) {
        const std::vector<std::uint8_t> slots = list.AccessorySlotOpenLevelValue(*tables.JobAccessor());
        for (std::size_t i = 0; i < slots.size(); ++i)
            if (last < slots[i] && slots[i] <= level) param.OpenedAccSlotIds.push_back(static_cast<std::uint8_t>(i));
    }
    param.IsOpenSubEquipment = tables.GetJobLevelData(job, level, row) && tables.GetJobLevelData(job, last, former) &&
                               row.SubDeckSlotNum > former.SubDeckSlotNum;
    return param;
}

void PlayerManager::LevelUp(std::uint32_t actorId, std::uint32_t deltaLevel, std::uint32_t battlePower,
                            bool isRecovery) {
    if (::Player* player = GetActor(actorId)) {
        Ostravins::ActorParamContainer& parameters = *player->ParamContainer();
        const Ostravins::BaseParameter before = parameters.JobParameter().BaseParameter;
        parameters.CalcBattlePower(player->BattlePowerCalcParam());
        const std::uint32_t lastPower = parameters.GetBattlePower();
        player->LevelUp(deltaLevel);
        const std::int64_t hp = player->ActorParameter()->Hp, maxHp = player->ActorParameter()->MaxHp;
        if (player != controlPlayer) {
            bsm->LevelUpOther(actorId, hp, maxHp, parameters.Level());
        } else {
            auto param = DescribeLevelUp(*player, before, deltaLevel);
            param.LastBp = lastPower, param.CurBp = parameters.GetBattlePower();
            bsm->LevelUpOwn(actorId, hp, maxHp, param, nullptr, isRecovery);
            if (!isRecovery) AttributionManager::MeasureLevelup(param.CurLv, param.LastLv);
        }
    } else {
        Miss(actorId);
    }
    const std::uint32_t viewer = ViewerIdOf(actorId);
    const ::Player* player = GetActor(actorId);
    const std::uint32_t level =
        player ? player->ParamContainer()->Level() : BattleDataContainer::UserOf(viewer).jLV + deltaLevel;
    if (viewer != 0) BattleDataContainer::UpdatePartyMemberLevel(viewer, level, battlePower);
}
