#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/hud/palette/BattleActionButtonData.h"
#include "battle/actors/ActorParameter.h"
#include "battle/actors/TimeLineData.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/WorldPartyManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

using namespace Ostravins::Master;

namespace {

constexpr std::uint32_t cloneBuilding = 5;

bool IsBuilding(const SkillMasterData& skill) { return skill.SkillType == SkillTypeEnumerate::Building; }

/// A mere potion does nothing for who is unhurt.
bool IsWasted(const TimeLineFlowData* use, const ::Player& player) {
    const auto heals = BattleSceneManager::TableAccessorManager()->GetAccessor<HealParamMasterData>(
        Ostravins::TableDefines::HealParamDataNameCrc32);
    if (!use || !heals || player.ActorParameter()->Hp < player.ActorParameter()->MaxHp) return false;
    bool isPotion = false;
    for (const TimeLineData& event : use->TimeLineDatas) {
        using enum TimeLineEventType;
        HealParamMasterData heal;
        if (event.EventType == Heal) {
            if (event.HealEvent.RangeType != RangeAttackType::Self ||
                !heals->FindCompositeKey(event.HealEvent.HealParamId, 1u, heal) || heal.HealTarget != 0)
                return false;
            isPotion = true;
        } else if (event.EventType == BuffRise || event.EventType == BulletFire || event.EventType == AttackStart ||
                   event.EventType == AttackNoWeapon || event.EventType == AreaChange) {
            return false;
        }
    }
    return isPotion;
}

}  // namespace

bool BattleSceneManager::OnRiseAction(const ActionCommandData& action) {
    switch (action.ActionType) {
        case ActionType::GiveDamage:
            for (command::SpawnActorCommand& brood : reserverdEnemy)  // it may stand elsewhere already
                if (action.DamageCommand.DefenseActorType == ActorType::Enemy &&
                    brood.SpawnActorId == action.DamageCommand.DefenseActorId)
                    brood.SpawnHp = action.DamageCommand.RemainHp;
            BattleBuildingManager()->HurtAwaited(action.DamageCommand);
            [[fallthrough]];
        case ActionType::DamageAction:
        case ActionType::RiseHate: BattleLogic()->OnRiseAction(action); break;
        case ActionType::GameResult:
            SetBattleResult(
                static_cast<BattleResultType>(action.GameResultCommand.Result), action.GameResultCommand.FinalTargetId);
            break;
        case ActionType::BossAIDecide: DecideBossAI(action); break;
        case ActionType::ReadySkill: ReadySkill(action); break;
        case ActionType::UseSkill: UseSkill(action); break;
        case ActionType::SyncBuilding: SyncBuilding(action); break;
        case ActionType::SpawnActor:
            SpawnActor(action);
            return action.SpawnActorCommand.IsBoss;  // what else is due finds the boss standing
        case ActionType::SummonMonsterAIDecide: SummonMonsterManager()->DecideAI(action); break;
        case ActionType::BuffUpdate: RiseBuff(action); break;
        case ActionType::StAilmentUpdate: OnUpdateStAilment(action, ClientRoomFrame()); break;
        case ActionType::AreaChange: AreaChange(action); break;
        case ActionType::HealAtHome: HealAtHome(action); break;
        case ActionType::Levelup: OnLevelUpCommand(action); break;
        case ActionType::BattleFinishByActor: BattleFinishByActor(action); break;
        case ActionType::GoSpecialState: GoSpecialState(action); break;
        case ActionType::Revive: ReviveActor(action); break;
        case ActionType::Continue: QuestContinue(action); break;
        case ActionType::BattleChat: ReceiveBattleChat(action); break;
        case ActionType::BattleCampaign: ReceiveCampaignCommand(action); break;
        case ActionType::UpdatePartySetting: WorldPartyManager()->UpdatePartySetting(action); break;
        case ActionType::UpdatePartyCondition: BattleCompany()->OnUpdatePartyCondition(action); break;
        case ActionType::WorldPartyOrder: WorldPartyOrder(action); break;
        case ActionType::SpawnTutorialEnemy: break;  // the room answers
        case ActionType::FriendRankUp: BattleCompany()->FriendRankUp(action); break;
        case ActionType::DailyMissionClear: DailyMissionClear(action); break;
        case ActionType::FriendAction: BattleCompany()->OnReceiveFriendAction(action); break;
        case ActionType::BuildingAction: BattleBuildingManager()->OnActionFromRelayCommand(action); break;
        default: PlayerManager()->OnRiseAction(action); break;
    }
    return false;
}

void BattleSceneManager::ReadySkill(const ActionCommandData& action) {
    PlayerManager()->OnRiseAction(action);
    const command::ReadySkillCommand& ready = action.ReadySkillCommand;
    const ::Player* player = PlayerManager()->GetActor(ready.ActorId);
    if (!player || player->ReadyBuildingId() != ready.SpawnStartId) return;
    BattleBuildingManager()->OnRiseAction(action);
    // As many may stand as a battle holds. He would lift nothing, for ever.
    if (player->IsControlPlayer() && player->HaveReadyBuilding() &&
        !BattleBuildingManager()->ExistActor(ready.SpawnStartId))
        CallbackBuildingCancel();
}

void BattleSceneManager::UseSkill(const ActionCommandData& action) {
    SkillMasterData skill;
    if (!TableContainer()->GetSkill(action.UseSkillCommand.SkillId, skill)) return;
    PlayerManager()->OnRiseAction(action);
    if (IsBuilding(skill)) BattleBuildingManager()->OnRiseAction(action);
}

void BattleSceneManager::SyncBuilding(const ActionCommandData& action) {
    const command::SyncBuildingCommand& command = action.SyncBuildingCommand;
    const ::TableContainer& tables = *TableContainer();
    SkillUpgradeData upgrade;
    BuildingMasterData building;
    BuildingTuningData tuning;
    BuildingBasisIds basis;
    if (PlayerManager()->IsComing(command.OwnerActorId))
        return BattleBuildingManager()->AwaitOwner(command.OwnerActorId, command.SpawnStartId, action);
    if (BattleBuildingManager()->ExistActor(command.SpawnStartId) ||
        !tables.GetSkillUpgradeData(command.SkillId, command.SkillLevel, upgrade) ||
        !tables.GetBuildingData(upgrade.GroupId, building))
        return;
    std::uint32_t id = upgrade.GroupId;
    if (building.Type == cloneBuilding) id = command.OptionId;
    if ((id != upgrade.GroupId && !tables.GetBuildingData(id, building)) ||
        !tables.GetBuildingTuningData(id, command.SkillLevel, tuning) ||
        !tables.GetBuildingBasisIds(static_cast<std::uint8_t>(command.SkillLevel), basis))
        return;
    BattleBuildingManager()->BuildingImmediate(building, tuning, basis, command.OwnerActorId, command.SpawnStartId,
                                               command.TargetPosition, command.SpawnFrame, command.SpawnStartId);
}

void BattleSceneManager::DecideBossAI(const ActionCommandData& action) {
    EnemyManager()->DecideBossAI(action);
    PlayerManager()->ClearBossActionCount();
}

// --- what the palette asks for

void BattleSceneManager::DeclareUseSkill(const BattleActionButtonData& skillData, std::int32_t slotIndex,
                                         std::uint32_t targetPlayerId) {
    ::Player* player = PlayerManager()->GetControlPlayer();
    if (!player || !player->IsAcceptUseSkill() || skillData.Id == 0 || skillData.Level == 0) return;
    player->SetSupportPlayerTargetId(targetPlayerId);
    const ::TableContainer& tables = *TableContainer();
    const auto level = static_cast<std::uint32_t>(skillData.Level);
    SkillMasterData skill;
    SkillUpgradeData upgrade;
    if (!tables.GetSkill(skillData.Id, skill) || !tables.GetSkillUpgradeData(skillData.Id, level, upgrade)) return;
    if (IsBuilding(skill)) {
        if (IsWorldMode()) return EnemySkillMessageDraw::Hint(*this, MessageText("MsgNotInWorlds"));
        if (player->CurState() != ::Player::State::Idle) return;
        BuildingMasterData building;
        const bool isClone = tables.GetBuildingData(skill.GroupId, building) && building.Type == cloneBuilding;
        if (isClone && LastBuildingId() == 0) return;
        BattleUI()->ReadyBuildingPaletteSlot(slotIndex);
        PlayerManager()->RegistReadyBuildingCommand(skillData.Id, level, isClone ? LastBuildingId() : 0);
    } else {
        BattleUI()->ReadyPaletteSlot(slotIndex);
        PlayerManager()->UseSkill(skill, upgrade, targetPlayerId);
    }
    BattleCameraManager()->ShakeCamera(BattleCameraManager::ShakePattern::Skill);
}

bool BattleSceneManager::DeclareUseItem(const BattleActionButtonData& itemData) {
    const ::Player* player = PlayerManager()->GetControlPlayer();
    const auto items =
        TableAccessorManager()->GetAccessor<BattleItemMasterData>(Ostravins::TableDefines::BattleItemDataNameCrc32);
    BattleItemMasterData item;
    if (!player || !items || !items->FindUInt32(itemData.Id, item)) return false;
    if (IsWasted(PlayerManager()->GetItemTimeLineFlowData(item.BattleItemId).get(), *player)) {
        EnemySkillMessageDraw::Hint(*this, MessageText("MsgUnhurt"));
        return false;
    }
    if (player->IsAcceptUseItem()) {
        BattleUI()->ReadyPaletteItemSlot();
        PlayerManager()->UseItem(item);
    }
    return true;
}

void BattleSceneManager::CallbackBuildingCancel() {
    // Made ready at level 0, a building is put away.
    if (const ::Player* player = PlayerManager()->GetControlPlayer())
        ActionHistoryManager()->RegistReadySkillCommand(
            GameFrame(), GameTime(), player->ReadySkillId(), 0, 0, 0, *player);
}
