#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Math.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionCommandData.h"
#include "realtime/WorldSyncMessages.h"

using command::SpawnActorCommand;

namespace {

std::uint32_t LevelOf(const ::Player* player) { return player ? player->ParamContainer()->Level() : 1; }

}  // namespace

void BattleSceneManager::SpawnActor(const ActionCommandData& action) {
    const SpawnActorCommand& command = action.SpawnActorCommand;
    if (command.SpawnActorType == ActorType::Enemy) {
        // Asked anew after a break, the room tells all of them once more.
        const bool isKnown =
            (!IsWorldMode() && EnemyManager()->ExistActor(command.SpawnActorId)) ||
            std::ranges::count(reserverdEnemy, command.SpawnActorId, &SpawnActorCommand::SpawnActorId) > 0;
        if (isKnown) return;
        if (command.TriggerId != 0) reserverdEnemy.push_back(command);
        else SpawnEnemy(command, 0, 0, false);
    } else if (command.SpawnActorType == ActorType::Gimmick) {
        SpawnGimmick(command, 0);
    } else if (command.SpawnActorType == ActorType::SummonMonster &&
               !SummonMonsterManager()->ExistActor(command.SpawnActorId)) {
        // Whoever owns the area thinks for its monsters.
        const bool isUseAI = MapManager()->GetAreaOwenerId(command.AreaId) == PlayerManager()->ControlPlayerActorNr();
        ActionCommandData own = action;
        SummonMonsterManager()->Spawn(own, {0, static_cast<float>(command.SpawnRotationY), 0}, isUseAI,
                                      IsElsewhere(command.AreaId), command.OwenerType, command.OwenerId,
                                      command.AreaId);
    }
}

void BattleSceneManager::SpawnEnemy(const SpawnActorCommand& command, std::uint32_t effectId,
                                    std::uint32_t effectTrigger, bool isActiveAtFirst) {
    const Vec3 position = command.SpawnPosition;
    if (IsWorldMode()) {
        const auto area = static_cast<std::uint8_t>(
            OstravinsSharedUtil::GetWorldAreaId(engine::ToInt(position.x), engine::ToInt(position.z)));
        return EnemyManager()->AddEnemyData(command.SpawnActorId, command.SpawnActorMasterId, command.SpawnActorLevel,
                                            area, position, false, 0);
    }
    const ::Player* player = PlayerManager()->GetControlPlayer();
    Enemy* enemy = EnemyManager()->SpawnEnemy(
        *this, command.SpawnActorId, command.SpawnActorMasterId, command.SpawnActorLevel, position, command.SpawnHp,
        command.AreaId, command.IsBoss, true, LevelOf(player), nullptr, effectId, effectTrigger, isActiveAtFirst);
    if (!command.IsBoss) return;
    checkEncountIds.push_back(command.SpawnActorId);
    if (enemy && enemy->IsActive() && player && player->IsActiveBossMiniMapSkill()) AddBossMiniMap(*enemy);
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

void BattleSceneManager::SpawnGimmick(const SpawnActorCommand& command, std::uint32_t effectId) {
    if (GimmickManager()->ExistActor(command.SpawnActorId)) return;
    GimmickManager()->SpawnGimmick(*this, command.SpawnActorId, command.SpawnActorMasterId, command.SpawnActorLevel,
                                   command.SpawnPosition, command.SpawnHp, command.AreaId, true,
                                   LevelOf(PlayerManager()->GetControlPlayer()), effectId);
}

std::unique_ptr<Ostravins::ActorParamContainer> BattleSceneManager::CreateParamContainerFromRelayCommand(
    const Ostravins::WorldSyncPlayerSocketType& command) {
    using Ostravins::EquipParts;
    const ::TableContainer& tables = *TableContainer();
    auto parameters = std::make_unique<Ostravins::ActorParamContainer>(true, SystemDefine().PassivePerMax,
                                                                       BattleDefine().TwoWeaponReducePercent, 0u);
    parameters->SetBaseParameter(ActorType::Player, command.JobId, command.JobLevel, tables);
    const auto wear = [&](EquipParts part, std::uint32_t id, std::uint8_t awakeLevel) {
        parameters->SetEquipment(part, id, 1, awakeLevel, 1, tables);
    };
    wear(EquipParts::LeftHand, command.LeftHand,
         OstravinsSharedUtil::GetLeftWeaponAwakeLevel(command.WeaponAwakeLevel));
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
