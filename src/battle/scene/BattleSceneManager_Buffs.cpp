#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BuildingBuffController.h"
#include "battle/world/BulletManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "framework/SoundRequest.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

using namespace Ostravins::Master;
using Update = OstravinsSharedUtil::StatusUpdateType;

namespace {

constexpr std::int32_t isMiss = 1, isResist = 0x2000;

/// Nothing came of it.
void ShowFailure(BattleSceneManager& bsm, const ActorBase& target, std::int32_t damageType,
                 Ostravins::ActorType offenseType) {
    bsm.BattleUI()->ViewDamage(
        target.ActorType(), target.ActorId(), damageType, 0, target.InfoRoot()->Position(), offenseType, false);
}

/// A bullet acts for the player who has shot it; enemies' own don't make them hated.
ActorBase* ShooterOf(const BattleSceneManager& bsm, std::uint32_t bulletId) {
    const Bullet* bullet = bsm.BulletManager()->GetActor(bulletId);
    return bullet && bullet->OwenerActorType() == Ostravins::ActorType::Player
               ? bsm.PlayerManager()->GetActor(bullet->OwenerActorId())
               : nullptr;
}

void TakeBuff(const BattleSceneManager& bsm, ActorBase& target, const command::BuffCommand& command,
              const BuffMasterData& row) {
    const auto changed = target.ParamContainer()->StatusEffectContainer().Apply(
        *bsm.TableContainer(), command.ApplyType, row, command.RiseFlags, bsm.BattleDefine());
    if (changed.empty()) return;
    // Reactions may look at the container again, and its answer is good for one question.
    std::vector<BuffController_BuffData> buffs(changed.begin(), changed.end());
    const bool isHarmful = std::ranges::any_of(
        buffs, [](const auto& buff) { return buff.GetEffectType() == StatusEffectValue::EffectType::Debuff; });
    if (auto* enemy = dynamic_cast<Enemy*>(&target); enemy && isHarmful) {
        const ActorBase* source =
            command.OwnerActorType == Ostravins::ActorType::Player ? bsm.PlayerManager()->GetActor(command.OwnerActorId)
            : command.OwnerActorType == Ostravins::ActorType::Bullet
                ? ShooterOf(bsm, command.OwnerActorId)
                : nullptr;
        if (source) enemy->CalcHateByDebuffFromTarget(source, source->ActorType(), source->ActorId(), command);
    }
    target.RiseBuff(buffs);
}

/// The number keeps two of the same kind apart.
void ShowBuff(const BattleSceneManager& bsm, const ActorBase& target, const BuffMasterData& row, std::uint32_t number) {
    const auto seconds = [](std::uint32_t milliseconds) { return static_cast<float>(milliseconds) / 1000; };
    if (row.HitEffectId != 0) {
        const float scale = OstravinsBattleUtil::GetEffectAdjustScale(target.SizeRank());
        Quon::FX::FxExpression expression;
        expression.SetDelayTime(seconds(row.HitEffectDelay));
        if (row.HitEffectTrigger != 0) expression.SetTrigger(row.HitEffectTrigger);
        bsm.EfxPlayerBattle()->Play(row.HitEffectId, number, target.Object(), {0, 0, 0}, engine::NoRotation,
                                    {scale, scale, scale}, true, true, false, &expression);
    }
    if (row.HitSeId != 0) {
        Quon::Snd::SoundExpression expression;
        expression.SetDelayTime(seconds(row.HitSeDelay));
        bsm.SoundPlayerBattle()->Request(row.HitSeId, number, &expression);
    }
}

}  // namespace

void BattleSceneManager::RiseBuff(const ActionCommandData& action) {
    const command::BuffCommand& command = action.BuffCommand;
    ActorBase* target = GetActor(command.TargetActorType, command.TargetActorId);
    if (!target || target->IsDead()) return;
    ::StatusEffectContainer& effects = target->ParamContainer()->StatusEffectContainer();
    const ::TableContainer& tables = *TableContainer();
    if (command.OwnerActorType == ActorType::Building) {
        auto& buildings = effects.BuildingBuffController();
        if (command.UpdateType == Update::Finish) buildings.RemoveBuff(command.OwnerActorId);
        else
            buildings.ApplyBuff(
                tables, command.OwnerActorId, command.BuffMasterId, static_cast<std::uint32_t>(command.Level));
        return;
    }
    if (command.UpdateType == Update::Miss) return ShowFailure(*this, *target, isMiss, command.OwnerActorType);
    if (command.UpdateType == Update::Finish) {
        auto& buffs = effects.GetBuffController(::StatusEffectContainer::ConvertApplyTypeToCategory(command.ApplyType));
        if (command.BuffMasterId != 0) return buffs.Clear(static_cast<std::int32_t>(command.BuffMasterId));
        using Effect = StatusEffectValue::EffectType;
        if (command.RiseFlags & OstravinsSharedUtil::BuffClearFlag) buffs.DenyAllBuff(Effect::Buff);
        if (command.RiseFlags & OstravinsSharedUtil::DebuffClearFlag) buffs.DenyAllBuff(Effect::Debuff);
        return;
    }
    if (command.UpdateType != Update::Rise) return;
    if (BuffMasterData row; tables.GetBuff(command.BuffMasterId, static_cast<std::uint32_t>(command.Level), row))
        TakeBuff(*this, *target, command, row);
    if (BuffMasterData row; tables.GetBuff(command.BuffMasterId, 1, row))
        ShowBuff(*this, *target, row, ++totalBuffEffectCount);
}

void BattleSceneManager::OnUpdateStAilment(const ActionCommandData& action, RoomFrame clientRoomFrame) {
    command::StAilmentCommand command = action.StAilmentCommand;
    ActorBase* target = GetActor(command.TargetActorType, command.TargetActorId);
    if (!target) return;
    if (command.UpdateType == Update::Miss) return ShowFailure(*this, *target, isMiss, target->ActorType());
    if (command.UpdateType == Update::Resist) return ShowFailure(*this, *target, isResist, target->ActorType());
    ::StAilmentController& ailments = *target->StAilmentController();
    const auto sheet =
        TableAccessorManager()->GetAccessor<StAilmentMasterData>(Ostravins::TableDefines::StAilmentDataNameCrc32);
    if (command.UpdateType == Update::Finish) {
        ailments.Clear(command.StAilmentId);
    } else if (StAilmentMasterData row; sheet && sheet->FindUInt32(command.StAilmentId, row)) {
        constexpr std::int32_t addTime = 100;
        Ostravins::ActorParamContainer& parameters = *target->ParamContainer();
        parameters.CalcDamageParam(clientRoomFrame, Ostravins::UseDamageEquipParamType::Total);
        ailments.Apply(
            row, parameters.ActualParameter(), ClientRoomFrame(), addTime, command.OwnerActorId, command.Value);
        if (auto* enemy = dynamic_cast<Enemy*>(target)) {
            const bool isDirect =
                command.OwnerActorType == ActorType::Player || command.OwnerActorType == ActorType::Building;
            const ActorBase* source =
                isDirect ? GetActor(command.OwnerActorType, command.OwnerActorId)
                : command.OwnerActorType == ActorType::Bullet
                    ? ShooterOf(*this, command.OwnerActorId)
                    : nullptr;
            if (source) enemy->CalcHateByStAilmentFromTarget(source, source->ActorType(), source->ActorId(), command);
        }
        target->RiseStAilment(command);
    }
    BattleUI()->UpdateHp(target->ActorType(), target->ActorId(), target->ActorParameter()->Hp,
                         target->ActorParameter()->MaxHp, &ailments);
}

void BattleSceneManager::RequestStAilment(const ActorBase& ownerActor, const ActorBase& targetActor,
                                          std::uint32_t masterId) {
    ActionHistoryManager()->RegistStAilmentCommand(GameFrame(), masterId, ownerActor.ActorType(), ownerActor.ActorId(),
                                                   targetActor.ActorType(), targetActor.ActorId());
}

void BattleSceneManager::GoSpecialState(const ActionCommandData& action) {
    const SpecialStateCommand& command = action.SpecialStateCommand;
    const auto state = static_cast<ActorSpecialState>(command.StateType);
    if (state == ActorSpecialState::PlayerAutoHealStart || state == ActorSpecialState::PlayerAutoHealEnd)
        ReceivePlayerAutoHealCommand(command);
}

void BattleSceneManager::ReceivePlayerAutoHealCommand(const SpecialStateCommand& command) {
    const bool isEnd = static_cast<ActorSpecialState>(command.StateType) == ActorSpecialState::PlayerAutoHealEnd;
    ::Player* player = PlayerManager()->GetActor(command.TargetActorId);
    if (!player) return;
    const bool isMe = player->IsControlPlayer();
    if (!isMe) isEnd ? player->EndAutoHeal(true) : player->StartAutoHealFromCommand(command);
    // The room tells how far he came. What this client has healed itself stays.
    auto& parameter = *player->ActorParameter();
    if (!isEnd || command.IntParam1 <= 0 || player->IsDead() || (isMe && parameter.Hp >= command.IntParam1)) return;
    parameter.Hp = std::min<std::int64_t>(command.IntParam1, parameter.MaxHp);
    BattleUI()->UpdateHp(ActorType::Player, player->ActorId(), parameter.Hp, parameter.MaxHp, nullptr);
}
