#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/MapEvent.h"
#include "battle/world/MapManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "battle/world/SummonMonsterManager.h"
#include "realtime/ActionHistoryManager.h"

namespace {

constexpr float areaFadeTime = 0.2f;
constexpr Minimap_MiniMapState largeMap{1};

void RaiseEncounterBuffs(BattleSceneManager& bsm, Player& player) {
    player.ParamContainer()->ApplyActivateBossEncount([&](std::uint32_t buff) {
        bsm.BattleLogic()->RaiseBuff(*bsm.TableContainer(), buff, 1, player, RangeAttackType::Self,
                                     RangeTargetActorType::Self, 0, 0, 0, StatusEffectContainer_ApplyType::MainBuff, 0);
    });
}

}  // namespace

void BattleSceneManager::OnPlayerEnterAreaChangePoint(std::uint32_t actorId, AreaChangePoint& changePoint) {
    ActionHistoryManager()->RegistAreaChangeCommand(ActorType::Player, actorId, GameFrame(), changePoint.ToAreaId(),
                                                    changePoint.ToPointId(), false);
}

void BattleSceneManager::AreaChange(const ActionCommandData& action) {
    const command::AreaChangeCommand& command = action.AreaChangeCommand;
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (command.ActorType == ActorType::Enemy) {
        Enemy* enemy = EnemyManager()->GetActor(command.ActorId);
        if (!enemy || enemy->IsDead()) return;
        RemoveBuildingBuff(*enemy);  // of the area that it leaves
        enemy->ReceiveAreaChange(command.AreaId, command.PointId);
        if (!enemy->IsBoss() || !me || IsElsewhere(command.AreaId)) return;
        EncountBoss(*enemy);
        RaiseEncounterBuffs(*this, *me);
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
