#include "battle/scene/BattleLogic.h"

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/Health.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyMisc.h"
#include "battle/enemies/HateController.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

using namespace Ostravins::Master;
using Ostravins::ActorType;
using ShakePattern = BattleCameraManager::ShakePattern;

namespace {

constexpr std::uint32_t barrierEffectId = 703, barrierBreakEffectId = 704, guardEffect = 744;
constexpr std::uint32_t guardSound = 43, guardBossSound = 44;
constexpr std::int32_t isCriticalBit = 1 << 1, isHealBit = 1 << 4, isUnseenBit = 1 << 17;

float Seconds(std::uint32_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }

bool FindRow(std::uint32_t id, std::uint32_t level, DamageParamMasterData& row, const BattleSceneManager& bsm) {
    const auto& sheet = bsm.TableContainer()->DamageParamAccessor();
    return sheet && sheet->FindCompositeKey(id, level, row);
}

bool FindRow(std::uint32_t id, std::uint32_t level, HealParamMasterData& row, const BattleSceneManager&) {
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<HealParamMasterData>(
        Ostravins::TableDefines::HealParamDataNameCrc32);
    return sheet && sheet->FindCompositeKey(id, level, row);
}

template <class Row>
std::uint32_t HateIdOf(const DamageCommand& command, const BattleSceneManager& bsm) {
    Row row;
    return FindRow(command.ActionId, command.Level, row, bsm) ? row.HateId : 0;
}

void ShowNumber(BattleSceneManager& bsm, const ActorBase& actor, std::int32_t damage, std::int32_t attribute,
                ActorType offenseType, bool isPoison) {
    if (!(attribute & isUnseenBit))
        bsm.BattleUI()->ViewDamage(
            actor.ActorType(), actor.ActorId(), attribute, damage, actor.InfoRoot()->Position(), offenseType, isPoison);
}

void ShowGauge(BattleSceneManager& bsm, const ActorBase& actor, std::int64_t hp) {
    bsm.BattleUI()->UpdateHp(actor.ActorType(), actor.ActorId(), hp, actor.ActorParameter()->MaxHp, nullptr);
}
void ShowGauge(BattleSceneManager& bsm, const ActorBase& actor) { ShowGauge(bsm, actor, actor.ActorParameter()->Hp); }

/// What is seen and heard of a hit.
struct Impression {
    std::uint32_t effect = 0, trigger = 0, sound = 0;
    float effectDelay = 0, soundDelay = 0;
};

/// The outcome of one hit.
class Hit {
public:
    Hit(BattleSceneManager& bsm, const DamageCommand& command)
        : bsm(bsm),
          command(command),
          offense(bsm.GetActor(command.OffenseActorType, command.OffenseActorId)),
          defense(bsm.GetActor(command.DefenseActorType, command.DefenseActorId)),
          // A bullet hits for whoever shot it.
          source(IsBullet() ? bsm.GetActor(command.OffenseOwnerActorType, command.OffenseOwnerActorId) : offense) {}

    void GiveDamage();
    void DispDamage();
    void UpdateHpGauge();
    void HitEvent();

private:
    bool IsBullet() const { return command.OffenseActorType == ActorType::Bullet; }
    bool IsDefenseAlive() const { return !defense->IsDead() && defense->ActorParameter()->Hp > 0; }
    bool IsMine(ActorType type, std::uint32_t id) const { return type == ActorType::Player && bsm.IsMe(id); }
    void ShowDrain(std::int32_t amount) {
        if (amount > 0) ShowNumber(bsm, *source, amount, isHealBit, source->ActorType(), false);
    }
    void HateAttacker(Enemy& enemy);
    ShakePattern React();
    Impression ImpressHeal();
    Impression ImpressDamage(ShakePattern shake);
    void Guard(Impression& impression);
    void Play(const Impression& impression);
    void PlayOn(engine::SceneObject* target, std::uint32_t effect, bool isTurning, float scale,
                const Quon::FX::FxExpression* expression) {
        bsm.PlayEffect(defense, bsm.EfxPlayerBattle(), effect, defense->ActorId(), target, {0, 0, 0},
                       engine::NoRotation, {scale, scale, scale}, true, isTurning, false, expression);
    }

    BattleSceneManager& bsm;
    const DamageCommand& command;
    ActorBase *const offense, *const defense, *const source;
};

void Hit::GiveDamage() {
    if (!defense) return;
    defense->ReceivedDamage(command);
    if (source && (command.IsRiseDrain() || command.IsKillerHeal())) {
        if (command.IsRiseDrain()) ShowDrain(source->ReceivedDrainHp(command));
        if (command.IsKillerHeal()) ShowDrain(source->ReceivedKillerHp(command));
        ShowGauge(bsm, *source);
    }
    auto* enemy = dynamic_cast<Enemy*>(defense);
    if (enemy && IsDefenseAlive()) HateAttacker(*enemy);
    const ActorBase* healer = source && command.IsHeal ? bsm.HitEventManager()->PlayerBehind(*source) : nullptr;
    if (healer && defense->ActorType() == ActorType::Player) {
        const std::uint32_t hate = HateIdOf<HealParamMasterData>(command, bsm);
        for (const auto& witness : EnemyMisc::GetActiveEnemys(bsm, defense->AreaId()))
            witness->CalcHateByTargetHealAction(*defense, ActorType::Player, healer->ActorId(), command, hate);
    }
    const bool isStruck = defense->ActorType() == ActorType::Player || defense->ActorType() == ActorType::Building;
    if (auto* attacker = dynamic_cast<Enemy*>(offense); attacker && isStruck)
        attacker->CalcHateByAttackToTarget(*defense, command.DefenseActorType, command.DefenseActorId, command);
}

void Hit::HateAttacker(Enemy& enemy) {
    const bool isHated =
        source &&
        (source->ActorType() == ActorType::Player || (IsBullet() && source->ActorType() == ActorType::Building));
    if (isHated)
        enemy.CalcHateByAttackFromTarget(
            *source, source->ActorType(), source->ActorId(), command, HateIdOf<DamageParamMasterData>(command, bsm));
    if (offense && offense->ParamContainer() &&
        offense->ParamContainer()
            ->StatusEffectContainer()
            .GetCompositeBuffDatas(true, true, false)[StatusEffectType::FixedAttackTarget]
            .IsActive)
        enemy.SetTargetActor(command.OffenseActorId, command.OffenseActorType, false);
}

void Hit::DispDamage() {
    const bool isOnlyCure = command.IsStHeal && !command.IsHpHeal;
    const bool isNothing = command.Damage == 0 && !command.IsMiss && !command.IsBarrier;
    if (defense && !isOnlyCure && !isNothing)
        ShowNumber(bsm, *defense, command.Damage, command.Attribute(),
                   IsBullet() ? command.OffenseOwnerActorType : command.OffenseActorType, false);
}

void Hit::UpdateHpGauge() {
    if (defense) ShowGauge(bsm, *defense, command.RemainHp);
    if (source && (command.IsRiseDrain() || command.IsKillerHeal())) ShowGauge(bsm, *source);
}

// --- what it looks like

void Hit::HitEvent() {
    if (!offense || !defense) return;
    defense->SetOffenseId(OstravinsSharedUtil::ConvertActorIdToWithType(offense->ActorId(), offense->ActorType()));
    ShakePattern shake = IsDefenseAlive() && !defense->IsSuperArmor() ? React() : ShakePattern::None;
    if (command.Attribute() & isCriticalBit) shake = ShakePattern::Critical;
    const bool isHeal = command.IsHpHeal || command.IsStHeal;
    if (command.ActionId != 0 && command.Level != 0 && (!isHeal || IsDefenseAlive())) {
        Impression impression = isHeal ? ImpressHeal() : ImpressDamage(shake);
        if (IsDefenseAlive()) Guard(impression);
        if (!command.IsMiss) Play(impression);
    }
    DamageCommand told = command;
    offense->HitAttack(told);
}

ShakePattern Hit::React() {
    const engine::Vec3 from = offense->Position();
    const auto speed = static_cast<float>(command.AttributeValue);
    const auto knockBack = [&](std::int32_t power) {
        defense->KnockBack(from, static_cast<float>(power), speed, command.IsGuard, command.IsFaint);
        return ShakePattern::Knockback;
    };
    if (command.IsBlow) {
        defense->Blow(from, static_cast<float>(defense->BlowMaxDist()), speed, 0, command.IsFaint);
        return ShakePattern::Blow;
    }
    if (command.IsKnockBack) return knockBack(defense->KnockbackMaxDist());
    if (command.IsMinimumKnockBack) return knockBack(defense->KnockbackMinSpeed());
    if (command.IsWince) {
        defense->Wince(command.IsFaint);
        return ShakePattern::Wince;
    }
    if (command.IsGuard) defense->Guard();
    return ShakePattern::None;
}

Impression Hit::ImpressHeal() {
    HealParamMasterData row;
    if (!FindRow(command.ActionId, command.Level, row, bsm)) return {};
    if (command.IsStHeal) Health::Cure(*defense->ParamContainer(), command.HealAttribute());
    return {
        row.HitEffectId, row.HitEffectTrigger, row.HitSoundId, Seconds(row.HitEffectDelay), Seconds(row.HitSoundDelay)};
}

Impression Hit::ImpressDamage(ShakePattern shake) {
    DamageParamMasterData row;
    if (!FindRow(command.ActionId, command.Level, row, bsm)) return {};
    if (IsMine(command.OffenseActorType, command.OffenseActorId) ||
        IsMine(command.DefenseActorType, command.DefenseActorId) ||
        (IsBullet() && IsMine(command.OffenseOwnerActorType, command.OffenseOwnerActorId))) {
        if (shake != ShakePattern::None) bsm.BattleCameraManager()->ShakeCamera(shake);
        else if (row.HitShakeCamera != 0) bsm.BattleCameraManager()->ShakeCamera(std::uint32_t{row.HitShakeCamera});
    }
    const std::uint32_t trigger =
        row.IsUseHitEffectTrigger == 1
            ? row.HitEffectTrigger
            : OstravinsBattleUtil::GetKickTriggerNoFromAttackAttribute(command.attackAttribute);
    return {row.HitEffectId, trigger, row.HitSoundId};
}

/// What a shield, a barrier or a cure of a faint changes.
void Hit::Guard(Impression& impression) {
    if (command.IsFaintForceFinish) defense->HealFaint();
    if (command.IsGuard && command.OffenseActorType == ActorType::Enemy) {
        if (const auto* enemy = dynamic_cast<const Enemy*>(offense))
            impression.sound = enemy->IsBoss() ? guardBossSound : guardSound;
        PlayOn(defense->BodyCenter(), guardEffect, true, 1, nullptr);
        impression.effect = 0;
    }
    if (command.IsBarrier) PlayOn(defense->Object(), barrierEffectId, false, 1, nullptr);
    else if (command.IsBarrierBreak) PlayOn(defense->Object(), barrierBreakEffectId, false, 1, nullptr);
}

void Hit::Play(const Impression& impression) {
    if (impression.effect != 0) {
        Quon::FX::FxExpression expression;
        if (impression.effectDelay > 0) expression.SetDelayTime(impression.effectDelay);
        if (impression.trigger != 0) expression.SetTrigger(impression.trigger);
        const bool isHeal = command.IsHpHeal || command.IsStHeal;
        PlayOn(isHeal ? defense->Object() : defense->BodyCenter(), impression.effect, true,
               isHeal ? OstravinsBattleUtil::GetEffectAdjustScale(defense->SizeRank()) : 1, &expression);
    }
    if (impression.sound != 0)
        bsm.PlaySe(Ostravins::GameSound::PlayerType::Battle, impression.sound, defense->AreaId(), impression.soundDelay,
                   defense == bsm.ControlPlayer() ? nullptr : source);
}

/// Something that a player did makes enemies hate him.
void HateEvent(BattleSceneManager& bsm, const ActionCommandData& action) {
    const command::HateCommand& command = action.HateCommand;
    HateParamMasterData row;
    if (!bsm.TableContainer()->GetHateData(command.HateId, row)) return;
    const bool isForAll = command.TargetActorType == ActorType::Player;
    for (const auto& enemy : EnemyMisc::GetActiveEnemys(bsm)) {
        if (!enemy || (!isForAll && enemy->ActorId() != command.TargetActorId)) continue;
        enemy->HateController().UpdateHate(
            ActorType::Player, static_cast<std::uint32_t>(action.CommandOwenerId), row.HateValue, row.HatePer);
        if (row.EffectId != 0) {
            Quon::FX::FxExpression expression;
            expression.SetDelayTime(Seconds(row.EffectDelay));
            expression.SetTrigger(row.EffectTrigger);
            bsm.PlayEffect(enemy, bsm.EfxPlayerBattle(), row.EffectId, enemy->ActorId(), enemy->Object(), {0, 0, 0},
                           engine::NoRotation, {1, 1, 1}, true, false, false, &expression);
        }
        if (row.SoundId != 0)
            bsm.PlaySe(Ostravins::GameSound::PlayerType::Battle, row.SoundId, enemy->AreaId(), Seconds(row.SoundDelay));
    }
}

}  // namespace

BattleLogic::BattleLogic(BattleSceneManager& bsm) : bsm(&bsm) {}

void BattleLogic::OnRiseAction(const ActionCommandData& action) {
    if (action.ActionType == ActionType::RiseHate) return HateEvent(*bsm, action);
    Hit hit(*bsm, action.DamageCommand);
    const bool isFromRoom = action.ActionType == ActionType::GiveDamage;
    if (isFromRoom) hit.GiveDamage();
    // What this client has hit itself it showed at once.
    const bool isNew = !isFromRoom || action.CommandOwenerId != bsm->MyActorNr();
    if (isNew) hit.DispDamage();
    hit.UpdateHpGauge();
    if (isNew) hit.HitEvent();
}

void BattleLogic::DispSlipDamage(ActorBase& actor, std::int32_t damage, std::int32_t attribute) {
    ShowNumber(*bsm, actor, damage, attribute, actor.ActorType(), attribute != isHealBit);
    ShowGauge(*bsm, actor);
}

// --- on every actor in range

void BattleLogic::RiseHate(std::uint32_t hateId, ActorBase& actor, RangeAttackType rangeType,
                           RangeTargetActorType targetType, std::int32_t rangeValue, std::int32_t rangeHeight,
                           std::int32_t rangeOffset) {
    for (const ActorBase* target :
         GetInsideTargetRangeActors(actor, rangeType, targetType, rangeValue, rangeHeight, rangeOffset))
        bsm->ActionHistoryManager()->RegistHateCommand(
            bsm->GameFrame(), actor.ActorId(), target->ActorType(), target->ActorId(), hateId, target->IsSyncHate());
}

void BattleLogic::RaiseBuff(const TableContainer&, std::uint32_t buffId, std::uint32_t level, ActorBase& actor,
                            RangeAttackType rangeType, RangeTargetActorType targetType, std::int32_t rangeValue,
                            std::int32_t rangeHeight, std::int32_t rangeOffset, ApplyType applyType,
                            std::int32_t enemySignature) {
    for (const ActorBase* target :
         GetInsideTargetRangeActors(actor, rangeType, targetType, rangeValue, rangeHeight, rangeOffset))
        bsm->ActionHistoryManager()->RegistBuffCommand(
            bsm->GameFrame(), actor.ActorType(), actor.ActorId(), buffId, static_cast<std::int32_t>(level),
            target->ActorType(), target->ActorId(), applyType, enemySignature, false);
}

void BattleLogic::RaiseHeal(std::uint32_t healParamId, std::uint32_t level, ActorBase& actor, RangeAttackType rangeType,
                            RangeTargetActorType targetType, std::int32_t rangeValue, std::int32_t rangeHeight,
                            std::int32_t rangeOffset) {
    HealParamMasterData row;
    if (!FindRow(healParamId, level, row, *bsm)) return;
    for (ActorBase* target :
         GetInsideTargetRangeActors(actor, rangeType, targetType, rangeValue, rangeHeight, rangeOffset))
        bsm->HitEventManager()->OnRiseHitEventWithoutCollision(
            healParamId, level, true, actor, *target, {0, 0, 0}, target->Position(),
            Ostravins::UseDamageEquipParamType::Total, 0);
}

void BattleLogic::RaiseDamage(std::uint32_t damageParamId, std::uint32_t level, ActorBase& offenseActor,
                              ActorBase& defenseActor) {
    if (DamageParamMasterData row; FindRow(damageParamId, level, row, *bsm))
        bsm->HitEventManager()->OnRiseHitEventWithoutCollision(
            damageParamId, level, false, offenseActor, defenseActor, defenseActor.Position(), defenseActor.Position(),
            Ostravins::UseDamageEquipParamType::Total, 0);
}
