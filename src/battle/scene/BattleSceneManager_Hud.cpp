// What anybody in the battle shows on the screen. Without an interface, as in a preview, a hub replaces all of it.

#include "app/UserDataContainer.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/Enemy.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/LevelUpParam.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleExit.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/Gimmick.h"
#include "battle/world/MapManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocialMessages.h"
#include "story/daily/DailyMissionManager.h"

using Ostravins::Master::StatusEffectType;

namespace {

/// What shortens cool times, in per cent.
struct CoolTimeBuffs {
    std::int32_t skill, magic, building;

    explicit CoolTimeBuffs(const Player& player) {
        StatusEffectContainer& effects = player.ParamContainer()->StatusEffectContainer();
        const BuffDatas buffs = effects.GetCompositeBuffDatas(true, false, false);
        skill = buffs[StatusEffectType::CoolTime].Percent + player.SkillCtPassive() - 100;
        magic = buffs[StatusEffectType::MagicCoolTime].Percent + player.MagicCtPassive() - 100;
        building = buffs[StatusEffectType::BuildingCoolTime].Percent + player.BuildingCtPassive() - 100;
        for (const BuildingBuffData& aura : effects.BuildingBuffController().GetBuffDatas())
            for (int i = 0; aura.IsEnabled && i < aura.StatusEffectNum; ++i)
                if (std::int32_t* sum = Of(aura.StatusEffectType[static_cast<std::size_t>(i)]))
                    *sum += aura.StatusEffectValue[static_cast<std::size_t>(i)];
    }
    std::int32_t* Of(std::uint16_t type) {
        switch (type) {
            case StatusEffectType::CoolTime: return &skill;
            case StatusEffectType::MagicCoolTime: return &magic;
            case StatusEffectType::BuildingCoolTime: return &building;
            default: return nullptr;
        }
    }
};

}  // namespace

void BattleSceneManager::SetupUI(Ostravins::BattleType) {
    BattleUI()->Init(*this, PlayerManager::QuestPlayerMaxNum, preLoadAssetBundles,
                     engine::Bind(BattleExit(), &BattleExit::CallbackPushRetire),
                     engine::Bind(this, &BattleSceneManager::CallbackLockonTargetOff),
                     engine::Bind(this, &BattleSceneManager::CallbackChangeLockonTarget),
                     engine::Bind(BattleExit(), &BattleExit::CallbackBackToHome));
    BattleUI()->SetMainCamera(BattleCameraManager()->GetFollowCamera()->GetCamera());
    BattleUI()->SetRoomData(RoomName());
}

void BattleSceneManager::UpdateUI() {
    if (const ::Player* player = PlayerManager()->GetControlPlayer()) {
        const CoolTimeBuffs buffs(*player);
        BattleUI()->UpdateCoolTimeBuff(buffs.skill, buffs.magic, buffs.building);
    }
    BattleUI()->UpdateLogic(*this);
}

// --- actors

void BattleSceneManager::SetMyPlayerUI(::Player& player, const SkillTimeLines&, std::int32_t playerIndex) {
    const auto& looks = player.GetPlayerData();
    const auto& parameters = *player.ParamContainer();
    BattleUI()->SetMyPlayer(
        player.Object(), player.InfoRoot(), player.ActorId(), static_cast<int>(looks.Gender), parameters.BaseId(),
        parameters.Level(), static_cast<std::uint32_t>(looks.RightWeaponType), player.UserName(),
        player.ActorParameter()->Hp, player.ActorParameter()->MaxHp, playerIndex);
}

void BattleSceneManager::OnResponseIntermediate(std::uint8_t playerIndex) {
    ::Player* player = PlayerManager()->GetControlPlayer();
    if (!player || !BattleDataContainer::IsIntermediatePlayer ||
        BattleDataContainer::battleType != Ostravins::BattleType::Quest)
        return;
    if (auto* slot = PlayerManager()->GetQuestUserDataByActorId(player->ActorId())) slot->Index = playerIndex;
    if (curState < State::BattleUpdate) player->SetPosition(GetStartPosition(player->ActorId()));
    SetMyPlayerUI(*player, PlayerManager()->GetAllSkillTimeLine(), playerIndex + 1);
}

void BattleSceneManager::SetActorUI(ActorBase& actor) {
    if (!BattleUI()) return;  // actors come before it and go after it
    engine::SceneObject *object = actor.Object(), *infoRoot = actor.InfoRoot();
    const std::uint32_t id = actor.ActorId();
    const std::int64_t hp = actor.ActorParameter()->Hp, maxHp = actor.ActorParameter()->MaxHp;
    switch (actor.ActorType()) {
        case ActorType::Player: {
            const auto& player = static_cast<::Player&>(actor);
            const auto& looks = player.GetPlayerData();
            const std::int32_t index = IsWorldMode() ? 1 : PlayerManager()->PartyNumber(id);
            BattleUI()->SetPlayer(
                object, infoRoot, id, static_cast<int>(looks.Gender), actor.ParamContainer()->BaseId(),
                static_cast<std::uint32_t>(looks.RightWeaponType), player.UserName(), hp, maxHp, false,
                actor.ParamContainer()->Level(), engine::White, index);
            break;
        }
        case ActorType::Enemy: {
            auto& enemy = static_cast<Enemy&>(actor);
            BattleUI()->SetEnemy(enemy, enemy.MasterId(), enemy.Level(), hp, maxHp, enemy.IsBoss());
            break;
        }
        case ActorType::Building: {
            const auto& building = static_cast<BattleBuilding&>(actor);
            const bool isAreaEffect = building.IsPlayerEffectBuilding() &&
                                      building.AreaEffectType() != BattleBuilding::BuildingAreaEffect::None;
            BattleUI()->SetBuilding(
                object, infoRoot, isAreaEffect, id, hp, maxHp, actor.OwenerActorType(), actor.OwenerActorId());
            break;
        }
        case ActorType::SummonMonster: BattleUI()->SetSummonMonster(object, infoRoot, id, hp, maxHp); break;
        case ActorType::Gimmick:
            BattleUI()->SetGimmick(object, infoRoot, id, hp, maxHp, static_cast<Gimmick&>(actor).GetUIOffsetHeight());
            break;
        default: break;
    }
}

void BattleSceneManager::AddBossMiniMap(Enemy& enemy) {
    if (!BattleUI()) return;
    BattleUI()->AddBossMinimapIcon(enemy);
    if (enemy.IsHidden()) BattleUI()->HideMapPointer(enemy.ActorId(), enemy.ActorType());
}
void BattleSceneManager::ActiveActorUI(ActorType actorType, std::uint32_t actorId) {
    if (BattleUI()) BattleUI()->ActiveActorUI(actorType, actorId);
}
void BattleSceneManager::DeactiveActorUI(ActorType actorType, std::uint32_t actorId) {
    if (BattleUI()) BattleUI()->DeactiveActorUI(actorType, actorId);
}
void BattleSceneManager::RemoveActorUI(ActorType actorType, std::uint32_t actorId) {
    if (BattleUI()) BattleUI()->RemoveActorUI(actorType, actorId);
}
void BattleSceneManager::RemoveAllActorUI() {
    if (BattleUI()) BattleUI()->RemoveAllActorFloatingUI();
}

void BattleSceneManager::UpdatePlayerHp(std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp) {
    UpdateActorHp(ActorType::Player, actorId, hp, maxHp);
}
void BattleSceneManager::UpdateActorHp(ActorType actorType, std::uint32_t actorId, std::int64_t hp,
                                       std::int64_t maxHp) {
    if (BattleUI()) BattleUI()->UpdateHp(actorType, actorId, hp, maxHp, nullptr);
}
void BattleSceneManager::UpdateTargetMarker(BattleTargetMarker_Type type, std::uint32_t actorId, ActorType actorType) {
    if (BattleUI()) BattleUI()->UpdateTargetMarker(*this, type, actorId, actorType);
}

void BattleSceneManager::LevelUpOwn(std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp,
                                    const LevelUpParam& param, engine::Action onFinish, bool isRecovery) {
    if (!isRecovery) {
        UpdatePlayerHp(actorId, hp, maxHp);
        BattleUI()->StartLevelUpSequence(actorId, param, std::move(onFinish));
    }
    BattleUI()->SetLearningSkill(param.LearningSkillTypes, param.LearningSkillIDs, isRecovery);
    BattleUI()->ResetSkillCoolTimeAll();
}
void BattleSceneManager::LevelUpOther(std::uint32_t actorId, std::int64_t hp, std::int64_t maxHp, std::uint32_t level) {
    UpdatePlayerHp(actorId, hp, maxHp);
    BattleUI()->StartLevelUpPortraitSequence(actorId, level);
}

void BattleSceneManager::StartCutIn(std::uint32_t actorId, CutinType type, std::uint32_t id, std::uint8_t rarity) {
    if (type == CutinType::PlayerUseItem) return BattleUI()->StartItemCutin(actorId, id);
    const auto* user = static_cast<const ::Player*>(GetActor(ActorType::Player, actorId));
    const std::uint32_t targetId = user ? user->SupportPlayerTargetId() : 0;
    const std::int32_t target = targetId == 0 || targetId == actorId ? 0 : PlayerManager()->PartyNumber(targetId);
    BattleUI()->StartSkillCutin(actorId, static_cast<std::uint32_t>(target), id, rarity);
}

// --- skills, items and buildings

void BattleSceneManager::ReadySkillUI(SkillButton* skillButton) { BattleUI()->ReadySkill(skillButton); }
void BattleSceneManager::CancelSkillUI() { BattleUI()->CancelSkill(); }
void BattleSceneManager::ExecuteSkillUI() { BattleUI()->ExecuteSkill(); }
void BattleSceneManager::ReadyPaletteSlot(std::int32_t slotIndex) { BattleUI()->ReadyPaletteSlot(slotIndex); }
void BattleSceneManager::ReadyPaletteItem() { BattleUI()->ReadyPaletteItemSlot(); }
void BattleSceneManager::ReadyBuildingPaletteSlot(std::int32_t slotIndex) {
    BattleUI()->ReadyBuildingPaletteSlot(slotIndex);
}
void BattleSceneManager::CancelBuildingUI() { BattleUI()->CancelBuilding(); }
void BattleSceneManager::UpdateBuildMarker(Vec3 targetPosition, bool canPut) {
    BattleUI()->UpdateBuildMarker(targetPosition, canPut);
}
void BattleSceneManager::CancelBuilding() {
    ::Player* player = PlayerManager()->GetControlPlayer();
    if (!player || !player->IsReadyBuilding()) return;
    player->CancelReadyBuilding(true);
    player->ToIdle();
}

// --- start, end and messages

void BattleSceneManager::ShowStartBattle(bool isShowStartPanel, engine::Action onFinish) {
    BattleUI()->ShowStartBattle(isShowStartPanel, std::move(onFinish));
}

/// An end without a banner calls nobody.
void BattleSceneManager::ShowResult(BattleResultType battleResult, engine::Action onFinish) {
    constexpr std::uint32_t timeUpSe = 1600980;
    BattleUI()->OnShowResult(battleResult == BattleResultType::Win);
    switch (battleResult) {
        case BattleResultType::Win: BattleUI()->SetClearResult(std::move(onFinish)); break;
        case BattleResultType::Failed: BattleUI()->SetGameOverResult(std::move(onFinish)); break;
        case BattleResultType::Retire: BattleUI()->SetRetireResult(std::move(onFinish)); break;
        case BattleResultType::TimeUp:
            OstravinsBattleUtil::PlaySE(timeUpSe, Ostravins::GameSound::PlayerType::Battle);
            ChangePlayerMotionBattleFailed();
            BattleUI()->SetTimeUpResult(std::move(onFinish));
            break;
        default: break;
    }
}
void BattleSceneManager::ChangePlayerMotionBattleFailed() {
    ::Player* player = PlayerManager()->GetControlPlayer();
    if (!player) return;
    player->IncrInvincibleCount();
    if (player->CurState() != ::Player::State::Dead) player->FaintByRetire();
}
void BattleSceneManager::SetWinResultMode() { BattleUI()->SetWinResultMode(); }
void BattleSceneManager::OutUI() { BattleUI()->OutUI(false); }

void BattleSceneManager::OpenOfflineWindow(engine::Action onClose, bool isCheckUnfinishBattle, std::int32_t errorCode) {
    if (isCheckUnfinishBattle && IsWorldMode() && !UserDataContainer::Instance()->IsTutorialBattle() &&
        errorCode != static_cast<std::int32_t>(RelayErrorCode::RecoverPlayerDataNotFoundError))
        BattleDataContainer::IsCheckUnfinishBattle = true;
    BattleUI()->OpenOfflineWindow(std::move(onClose), errorCode);
}
void BattleSceneManager::RegistCommonMessages(std::span<const std::string> messages, bool isInsertBlank) {
    BattleUI()->RegisterCommonMessages(messages, isInsertBlank);
}
void BattleSceneManager::ShowEnemySkillMessage(const std::string& message, std::uint32_t dispTime,
                                               std::uint8_t priority, std::uint8_t messageType) {
    if (auto* ui = BattleUI().Get())
        ui->ShowEnemySkillMessage(message, static_cast<std::int32_t>(dispTime), priority, messageType);
}

// --- what the room, enemies and the tutorial tell

void BattleSceneManager::OnEventBattleTime(float time) { BattleUI()->SetRemainSec(time); }

void BattleSceneManager::OnNoticeEvent(const Ostravins::NoticeEventSocketType& message) {
    BattleUI()->DisplayEventMessage(*this, message.EventType, {message.Params.begin(), message.Params.end()});
}

void BattleSceneManager::StartTutorialGuide(std::uint8_t pointId) {
    if (const ::Player* me = PlayerManager()->GetControlPlayer())
        BattleUI()->StartTutorialGuide(me->Object(), MapManager()->GetWorldEnemySpawnPosition(pointId));
}

void BattleSceneManager::ShowMissionClearResult(engine::Action onFinish) {
    constexpr std::uint32_t missionClearSound = 1100710;
    if (auto* sounds = SoundPlayerBattle().Get()) sounds->Request(missionClearSound);
    BattleUI()->SetMissionClearResult(std::move(onFinish));
}

void BattleSceneManager::DailyMissionClear(const ActionCommandData& action) {
    if (DailyMissionManager())
        DailyMissionManager()->ClearMission(action.DailyMissionClearCommand.MissionId, nullptr, false);
}

void BattleSceneManager::OnRiseEnemySkill(const Enemy& enemy, std::uint32_t messageId, std::uint32_t dispTime,
                                          std::uint8_t priority, std::uint8_t messageType) {
    const ::Player* player = PlayerManager()->GetControlPlayer();
    Ostravins::Master::MsgEnemySkill row;
    if (player && enemy.IsAffectToTarget(player->AreaId()) && TableContainer()->GetEnemySkillMessage(messageId, row))
        ShowEnemySkillMessage(row.jaValue(*TableContainer()->MsgEnemySkillAccessor()), dispTime, priority, messageType);
}
