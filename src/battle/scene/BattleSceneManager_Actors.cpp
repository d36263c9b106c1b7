// What becomes of the actors: they appear, go elsewhere, fall and get up.

#include <fmt/format.h>

#include <algorithm>

#include "app/UserDataContainer.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleContinue.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleExit.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/MapEvent.h"
#include "battle/world/MapManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Log.h"
#include "engine/Math.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionCommandData.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SpawnMessages.h"
#include "realtime/WorldSyncMessages.h"
#include "story/tutorial/TutorialManager.h"

using command::SpawnActorCommand;

namespace {

constexpr float areaFadeTime = 0.2f;
constexpr Minimap_MiniMapState largeMap{1};

std::uint32_t LevelOf(const Player* player) { return player ? player->ParamContainer()->Level() : 1; }

void RaiseEncounterBuffs(BattleSceneManager& bsm, Player& player) {
    player.ParamContainer()->ApplyActivateBossEncount([&](std::uint32_t buff) {
        bsm.BattleLogic()->RaiseBuff(*bsm.TableContainer(), buff, 1, player, RangeAttackType::Self,
                                     RangeTargetActorType::Self, 0, 0, 0, StatusEffectContainer_ApplyType::MainBuff, 0);
    });
}

}  // namespace

// --- they appear

void BattleSceneManager::SpawnActor(const ActionCommandData& action) {
    const SpawnActorCommand& command = action.SpawnActorCommand;
    if (command.SpawnActorType == ActorType::Enemy) {
        // Asked anew after a break, the room tells all of them once more.
        const bool isKnown =
            (!IsWorldMode() && EnemyManager()->ExistActor(command.SpawnActorId)) ||
            std::ranges::count(reserverdEnemy, command.SpawnActorId, &SpawnActorCommand::SpawnActorId) > 0;
        if (isKnown) return;
        if (command.TriggerId == 0) return SpawnEnemy(command, 0, 0, false);
        // Where its mother died out of sight, the room's next word brings a brood.
        if (!IsWorldMode() || EnemyManager()->GetActor(command.TriggerId)) reserverdEnemy.push_back(command);
    } else if (command.SpawnActorType == ActorType::Gimmick) {
        SpawnGimmick(command, 0);
    } else if (command.SpawnActorType == ActorType::SummonMonster &&
               !SummonMonsterManager()->ExistActor(command.SpawnActorId)) {
        // Whoever owns the area thinks for its monsters.
        const bool isUseAI = MapManager()->GetAreaOwenerId(command.AreaId) == PlayerManager()->ControlPlayerActorNr();
        ActionCommandData own = action;
        SummonMonsterManager()->Spawn(
            own, {0, static_cast<float>(command.SpawnRotationY), 0}, isUseAI, IsElsewhere(command.AreaId),
            command.OwenerType, command.OwenerId, command.AreaId);
    }
}

void BattleSceneManager::SpawnEnemy(const SpawnActorCommand& command, std::uint32_t effectId,
                                    std::uint32_t effectTrigger, bool isActiveAtFirst) {
    const Vec3 position = command.SpawnPosition;
    if (IsWorldMode()) {
        const auto area = static_cast<std::uint8_t>(
            OstravinsSharedUtil::GetWorldAreaId(engine::ToInt(position.x), engine::ToInt(position.z)));
        return EnemyManager()->AddEnemyData(
            command.SpawnActorId, command.SpawnActorMasterId, command.SpawnActorLevel, area, position, false, 0);
    }
    const ::Player* player = PlayerManager()->GetControlPlayer();
    Enemy* enemy = EnemyManager()->SpawnEnemy(
        *this, command.SpawnActorId, command.SpawnActorMasterId, command.SpawnActorLevel, position, command.SpawnHp,
        command.AreaId, command.IsBoss, true, LevelOf(player), nullptr, effectId, effectTrigger, isActiveAtFirst);
    if (command.IsBoss && enemy && enemy->IsActive()) OnBossAppears(*enemy);
}

void BattleSceneManager::SpawnEnemy(Enemy& enemy, std::uint32_t effectId, std::uint32_t effectTrigger) {
    const std::uint32_t trigger = enemy.ActorId();
    for (std::size_t i = reserverdEnemy.size(); i-- > 0;) {
        if (reserverdEnemy[i].TriggerId != trigger) continue;
        SpawnActorCommand command = reserverdEnemy[i];
        reserverdEnemy.erase(reserverdEnemy.begin() + static_cast<std::ptrdiff_t>(i));
        if (command.SpawnPosition == Vec3(0, 0, 0)) command.SpawnPosition = enemy.GetSummonPosition();
        SpawnEnemy(command, effectId, effectTrigger, enemy.IsBoss());
    }
}

void BattleSceneManager::ForgetBrood(std::uint32_t motherId) {
    std::erase_if(reserverdEnemy, [motherId](const auto& one) { return one.TriggerId == motherId; });
}

void BattleSceneManager::SpawnGimmick(const SpawnActorCommand& command, std::uint32_t effectId) {
    if (GimmickManager()->ExistActor(command.SpawnActorId)) return;
    GimmickManager()->SpawnGimmick(
        *this, command.SpawnActorId, command.SpawnActorMasterId, command.SpawnActorLevel, command.SpawnPosition,
        command.SpawnHp, command.AreaId, true, LevelOf(PlayerManager()->GetControlPlayer()), effectId);
}

std::unique_ptr<Ostravins::ActorParamContainer> BattleSceneManager::CreateParamContainerFromRelayCommand(
    const Ostravins::WorldSyncPlayerSocketType& command) {
    using Ostravins::EquipParts;
    const ::TableContainer& tables = *TableContainer();
    auto parameters = std::make_unique<Ostravins::ActorParamContainer>(
        true, SystemDefine().PassivePerMax, BattleDefine().TwoWeaponReducePercent, 0u);
    parameters->SetBaseParameter(ActorType::Player, command.JobId, command.JobLevel, tables);
    const auto wear = [&](EquipParts part, std::uint32_t id, std::uint8_t awakeLevel) {
        parameters->SetEquipment(part, id, 1, awakeLevel, 1, tables);
    };
    wear(
        EquipParts::LeftHand, command.LeftHand, OstravinsSharedUtil::GetLeftWeaponAwakeLevel(command.WeaponAwakeLevel));
    wear(EquipParts::RightHand, command.RightHand,
         OstravinsSharedUtil::GetRightWeaponAwakeLevel(command.WeaponAwakeLevel));
    wear(EquipParts::Head, command.Head, 0);
    wear(EquipParts::Body, command.Body, 0);
    // In the order of the message: rods, lances and swords.
    auto& subWeapon = parameters->SubWeapon();
    std::copy_n(command.subwaponCount.begin(), std::min(command.subwaponCount.size(), subWeapon.count.size()),
                subWeapon.count.begin());
    subWeapon.sum.Hp = command.subwaponHp;
    parameters->SetCurrentMapId(MapId());
    parameters->Calculation(false);
    return parameters;
}

// --- areas and bosses

void BattleSceneManager::OnPlayerEnterAreaChangePoint(std::uint32_t actorId, AreaChangePoint& changePoint) {
    ActionHistoryManager()->RegistAreaChangeCommand(
        ActorType::Player, actorId, GameFrame(), changePoint.ToAreaId(), changePoint.ToPointId(), false);
}

void BattleSceneManager::AreaChange(const ActionCommandData& action) {
    const command::AreaChangeCommand& command = action.AreaChangeCommand;
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (command.ActorType == ActorType::Enemy) {
        Enemy* enemy = EnemyManager()->GetActor(command.ActorId);
        if (!enemy || enemy->IsDead()) return;
        RemoveBuildingBuff(*enemy);  // of the area that it leaves
        enemy->ReceiveAreaChange(command.AreaId, command.PointId);
        if (enemy->IsBoss()) MeetBoss(*enemy, command.AreaId);
    }
    if (command.ActorType != ActorType::Player) return;
    ::Player* player = PlayerManager()->GetActor(command.ActorId);
    if (!player) return;
    // Once the battle is over for him he no longer steps: he would never arrive, and the screen stay dark.
    if (player == me && curState > State::BattleUpdate) return;
    player->SetNextAreaId(command.AreaId);
    const std::uint8_t area = command.AreaId;
    if (!IsWorldMode()) {
        if (player == me) {
            SummonMonsterManager()->SetOutsideMode(area);
            GimmickManager()->SetOutsideMode(area);
            RemoveBuildingBuff(*player);
            BattleUI()->CloseSingleTarget();
            BattleUI()->ClosePortableItem();
        }
        if (EnemyManager()->OnPlayerAreaChange(area, player == me)) RaiseEncounterBuffs(*this, *player);
    }
    if (player == me) {
        isCanExitBattleState = false;
        isChangingArea = true;
        WhenCovered(areaFadeTime, engine::Bind(this, [this, area] {
                        isCanExitBattleState = true;
                        if (!IsWorldMode()) MapManager()->ChangeArea(area);
                    }));
    }
    player->AreaChange(area, MapManager()->GetNextAreaPosition(area, command.PointId, command.IsRespawnPoint));
}

void BattleSceneManager::OnFinishAreaChange() {
    WhenClear(areaFadeTime, engine::Bind(this, [this] { isChangingArea = false; }));
}

void BattleSceneManager::RemoveBuildingBuff(ActorBase& actor) {
    for (const auto& building : BattleBuildingManager()->GetActiveActors())
        if (building && building->AreaId() == actor.AreaId())
            building->EndAreaEffect(building->AreaEffectType(), actor);
}

void BattleSceneManager::OnBossAppears(Enemy& boss) {
    const ::Player* me = PlayerManager()->GetControlPlayer();
    checkEncountIds.push_back(boss.ActorId());
    if (me && me->IsActiveBossMiniMapSkill()) AddBossMiniMap(boss);
    MeetBoss(boss, boss.AreaId());
}

/// If it comes to where the player of this device is.
void BattleSceneManager::MeetBoss(Enemy& boss, std::uint8_t areaId) {
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (!me || IsElsewhere(areaId)) return;
    EncountBoss(boss);
    RaiseEncounterBuffs(*this, *me);
}

void BattleSceneManager::EncountBoss(Enemy& enemy) {
    const auto boss = std::ranges::find(checkEncountIds, enemy.ActorId());
    if (boss == checkEncountIds.end()) return;
    AddBossMiniMap(enemy);
    checkEncountIds.erase(boss);
}

void BattleSceneManager::ShowAllBossToMiniMap() {
    for (const std::uint32_t id : checkEncountIds)
        if (Enemy* enemy = EnemyManager()->GetActor(id)) AddBossMiniMap(*enemy);
    BattleUI()->ForceSetMiniMapState(largeMap);
}

// --- deaths

void BattleSceneManager::OnResponseDestroyActor(const Ostravins::DestroyActorElementSocketType& message) {
    ActorType type{};
    std::uint32_t id = 0;
    OstravinsSharedUtil::ConvertActorIdToTypeAndId(message.DestroyActorID, type, id);
    ActorBase* actor = GetActor(type, id);
    if (!actor && type == ActorType::Player) PlayerManager()->Miss(id);
    if (!actor && !IsWorldMode()) {  // of a world only what is near is here
        engine::LogInfo(
            fmt::format("the room ends an actor that isn't here: type {}, id {}", static_cast<int>(type), id));
        ActionHistoryManager()->ForgetSpawn(type, id);
        if (type == ActorType::Building) BattleBuildingManager()->ForgetAwaited(id);
        if (type == ActorType::Enemy)
            std::erase_if(reserverdEnemy, [id](const auto& one) { return one.SpawnActorId == id; });
    }
    if (!actor || !actor->IsActive()) return;
    if (type == ActorType::Player && !IsMe(id) && actor->IsDead() &&
        ActionHistoryManager()->IsRevivalWaiting(GameFrame(), id)) {
        constexpr float soon = 0.1f;  // he falls again, and a returning line has told all of it at once
        return AddDelayMethod(soon, engine::Bind(this, [this, message] { OnResponseDestroyActor(message); }));
    }
    if (type == ActorType::SummonMonster) OnDeadSummonMonster(id);
    else if (type == ActorType::Enemy) OnDeadEnemy(id);
    else if (type == ActorType::Player) OnDeadPlayer(id, message.Attribute);
    actor->ReceiveDestroyCommand(message.Attribute);
}

void BattleSceneManager::OnDeadPlayer(std::uint32_t actorId, std::uint8_t attribute) {
    const ::Player* player = PlayerManager()->GetActor(actorId);
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (!player) return;
    if (player == me) {
        // Whether the party goes on is for him to say, also as he falls himself.
        if (CurMainState() == MainState::Main) BattleUI()->CloseCommonWindow();
        engine::Action onRead;
        // In a raid nobody raises him, but the question whether to leave tells how to come back.
        if (BattleDataContainer::battleType == Ostravins::BattleType::Raid)
            onRead = engine::Bind(this, [this] {
                if (battleResult == BattleResultType::None) BattleUI()->RetireQuestBattle();
            });
        BattleUI()->RegisterInstanceMessage(MessageText("Msg_Battle_10014800"), onRead);
        BattleUI()->CloseSingleTarget();
        BattleUI()->ClosePortableItem();
        if (IsWorldMode()) BattleContinue()->ToMainContinue();
    } else if (!IsWorldMode() || (me && std::ranges::count(me->PartyMember(), actorId) != 0)) {
        BattleUI()->RegisterInstanceMessage(MessageText("Msg_Battle_10015000", player->UserName()), nullptr);
    }
    if (BattleDataContainer::battleType != Ostravins::BattleType::Quest) return;
    SetPartyLife(std::max(0, PartyLife() - 1));
    BattleUI()->OnDecreasePartyLife(PartyLife());
    if (attribute == 1 && PartyLife() < 1 && CurMainState() == MainState::Main) BattleContinue()->ToMainContinue();
}

void BattleSceneManager::OnDeadEnemy(std::uint32_t actorId) {
    const Enemy* enemy = EnemyManager()->GetActor(actorId);
    // What a boss was about to do doesn't come any more.
    if (enemy && enemy->IsBoss()) ShowEnemySkillMessage("", 0, UINT8_MAX, 0);
    if (IsWorldMode()) EnemyManager()->RemoveEnemyData(actorId);
    if (isZakoTargetQuest && enemy && enemy->MasterId() == zakoTargetId) ++currentZakoTargetNum;
}

void BattleSceneManager::OnDeadSummonMonster(std::uint32_t actorId) {
    const SummonMonster* monster = SummonMonsterManager()->GetActor(actorId);
    if (BattleBuilding* summoner = monster ? BattleBuildingManager()->GetActor(monster->OwenerActorId()) : nullptr)
        summoner->DeadSummonMonaster();
}

// --- back to life

void BattleSceneManager::ReviveActor(const ActionCommandData& action) {
    // Outside a quest the player of this device is revived as soon as he has paid.
    if (action.CommandOwenerId == MyActorNr() && BattleDataContainer::battleType != Ostravins::BattleType::Quest)
        return;
    if (::Player* player = PlayerManager()->GetActor(static_cast<std::uint32_t>(action.CommandOwenerId)))
        player->ToRevive(action.ReviveCommand.IsUseCrystal);
}

void BattleSceneManager::QuestContinue(const ActionCommandData& action) {
    BattleUI()->CloseCommonWindow();
    if (action.ContinueCommand.IsContinue) {
        SetPartyLife(PartyLifeMax());
        BattleUI()->ResetPartyLife();
        for (const auto& player : PlayerManager()->GetActiveActors()) {
            if (!player || !player->IsActive()) continue;
            if (player->IsDead()) {
                player->ToRevive(true);
            } else {
                player->QuestContinue(GameTime());
                player->FinishContinueWait();
            }
        }
    }
    BattleContinue()->ToMainBody();
}

// --- levels and healing

void BattleSceneManager::OnLevelUpCommand(const ActionCommandData& action) {
    PlayerManager()->LevelUp(static_cast<std::uint32_t>(action.CommandOwenerId), action.LevelUpCommand.DeltaLevel,
                             action.LevelUpCommand.BattlePower, false);
    if (UserDataContainer::Instance()->IsTutorialPlaying() && action.CommandOwenerId == MyActorNr())
        TutorialManager::Instance()->OnLevelUp();
}

void BattleSceneManager::HealAtHome(const ActionCommandData& action) {
    PlayerManager()->HealAtHome(static_cast<std::uint32_t>(action.CommandOwenerId));
}

// --- leaving

void BattleSceneManager::OnEventLeaveFromRelay(Ostravins::Relay::SocketPlayer& member) {
    const auto actorId = static_cast<std::uint32_t>(member.ActorNumber);
    if (BattleDataContainer::battleType == Ostravins::BattleType::Quest) return LeaveQuest(actorId);
    if (BattleDataContainer::battleType == Ostravins::BattleType::None ||
        PlayerManager()->IsContainsDestroyObject(actorId))
        return;
    if (BattleDataContainer::battleType == Ostravins::BattleType::Raid)
        LeaveQuest(actorId);  // they have no places in a world
    PlayerManager()->DesyncActor(actorId);
    if (::Player* player = PlayerManager()->GetControlPlayer(); player && player->SearchTargetActorId() == actorId)
        player->FinishPlayerSearch();
    if (WorldPartyManager()) WorldPartyManager()->OnLeavePlayer(actorId);
    BattleCompany()->OnLeave(actorId);
    PlayerManager()->RemoveUserInfo(actorId);
}

void BattleSceneManager::LeaveQuest(std::uint32_t actorId) {
    const ::Player* player = PlayerManager()->GetActor(actorId);
    if (PlayerManager()->IsContainsDestroyObject(actorId)) return;
    PlayerManager()->RemoveQuestUserData(actorId);
    BattleUI()->UpdatePartyMemberMenu();
    if (!player) return;  // his device was still loading
    BattleUI()->RemoveMinimapActor(ActorType::Player, actorId);
    BattleUI()->RemoveActorUI(ActorType::Player, actorId);
    PlayerManager()->RemoveActor(actorId);
    if (curState != State::BattleUpdate) return;
    BattleUI()->RegisterInstanceMessage(MessageText("Msg_Battle_10015200", player->UserName()), nullptr);
}

void BattleSceneManager::BattleFinishByActor(const ActionCommandData& action) {
    if (action.CommandOwenerId != MyActorNr()) {
        if (!IsWorldMode()) LeaveQuest(static_cast<std::uint32_t>(action.CommandOwenerId));
        return;
    }
    if (UserDataContainer::Instance()->IsTutorialBattle()) return BackToHome(false);
    if (!IsWorldMode()) BattleExit()->Unlock();
    if (battleResult != BattleResultType::None) return;  // too late: that result stands
    const bool isRetire = action.BattleFinishByActorCommand.Type == 0;
    if (auto* music = SoundPlayerBgm().Get(); music && isRetire) {
        music->Stop();
        music->Request(OstravinsBattleUtil::QuestRetireBgmId);
    }
    SetBattleResult(isRetire ? BattleResultType::Retire : BattleResultType::BackHome, 0);
}
