#include "battle/actors/OstravinsDamageParameter.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/CombatArithmetic.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"

namespace Ostravins {

using Bits = OstravinsDamageParameter;
using DamageResult = OstravinsDamageParameter_DamageResult;
using Kind = Master::StatusEffectType;
using BuffCategory = ::StatusEffectContainer::BuffCategory;

namespace {

/// Whether a set of species holds this one.
bool HasSpecies(std::int32_t set, SpeciesType species) {
    return (set & static_cast<std::int32_t>(1u << (static_cast<std::uint32_t>(species) & 31))) >= 1;
}

/// The element of an action that brings its own.
AttackAttribute ElementOf(const AttackParameter& action, std::int32_t& elementValue) {
    AttackAttribute element = AttackAttribute::Basic;
    elementValue = 0;
    int i = 0;
    for (const std::int32_t value : {action.FireAtkValue, action.WaterAtkValue, action.WindAtkValue,
                                     action.EarthAtkValue, action.LightAtkValue, action.DarkAtkValue}) {
        ++i;
        if (value <= elementValue) continue;
        elementValue = value;
        element = static_cast<AttackAttribute>(i);
    }
    return element;
}

std::int32_t ResistOf(const ActorParameter& actor, AttackAttribute element) {
    switch (element) {
        case AttackAttribute::ElementalFire: return actor.FireResist;
        case AttackAttribute::ElementalWater: return actor.WaterResist;
        case AttackAttribute::ElementalWind: return actor.WindResist;
        case AttackAttribute::ElementalEarth: return actor.EarthResist;
        case AttackAttribute::ElementalLight: return actor.LightResist;
        case AttackAttribute::ElementalDark: return actor.DarkResist;
        default: return 0;
    }
}

std::int32_t DamageOf(const ActorParameter& actor, AttackAttribute element) {
    switch (element) {
        case AttackAttribute::ElementalFire: return actor.FireDamage;
        case AttackAttribute::ElementalWater: return actor.WaterDamage;
        case AttackAttribute::ElementalWind: return actor.WindDamage;
        case AttackAttribute::ElementalEarth: return actor.EarthDamage;
        case AttackAttribute::ElementalLight: return actor.LightDamage;
        case AttackAttribute::ElementalDark: return actor.DarkDamage;
        default: return 100;
    }
}

}  // namespace

void DamageResult::Reset() {
    const DamageResult old = *this;
    *this = {};
    OffenseActorType = old.OffenseActorType;
    DefenseActorType = old.DefenseActorType;
    Hate = old.Hate;
    IsStHeal = old.IsStHeal;
    IsKnockBack = old.IsKnockBack;
    IsResist = old.IsResist;
    IsMinimumKnockBack = old.IsMinimumKnockBack;
    AttributeValue = old.AttributeValue;
}

void AttackParameter::ApplyBuff(ActorParamContainer& offense, ActorParamContainer& defense) {
    const BuffDatas buffs = defense.StatusEffectContainer().GetCompositeBuffDatas(true, true, false);
    DamageValue = 100;
    if (Bits::IsNormalAttack(DamageSource)) {
        DamageValue = offense.GetTotalParameter().AttackAtk;
        // The attacker's buffs count as they were last summed up, whoever asked for that.
        const ::BuffController& sum = offense.StatusEffectContainer().GetBuffController(BuffCategory::Composite);
        if (offense.ActorType() != ActorType::Bullet && sum.IsActiveCheck(Kind::AttackAtk))
            DamageValue += sum.GetBuffDatas()[Kind::AttackAtk].Percent - 100;
    }
    const BuffController_BuffData& cut = buffs[Kind::DamageCut];
    DamageCut = (cut.IsActive ? cut.Percent : 100) + defense.StatusEffectContainer().GetPercent(Kind::DamageCut) - 100;
    ActivateDamageCutPercent = cut.IsActive ? 100 : 0;
}

std::int32_t DamageResult::GetBaseDamage(std::int32_t power, std::int32_t powerPer, std::int32_t offenseLevel,
                                         std::int32_t def, std::int32_t defPer, std::int32_t defenseLevel,
                                         std::int32_t defRate, std::int32_t criDefRate, std::int32_t levelRate,
                                         std::int32_t levelMax) {
    const std::int32_t level = Div(levelRate / 10 * std::max(0, defenseLevel - offenseLevel), levelMax);
    const std::int32_t attack = Div(power * powerPer / 100 * 100, level + 100);
    const std::int32_t defense = def * criDefRate * defPer / 10000 * 100;
    const std::int32_t ratio = defense / std::max(power, 1);
    // Debuffs can make the divisor 0: there is no defence left then.
    const std::int32_t cut = Div(defense, (ratio - 100) * defRate / 100 + 200);
    return std::max(0, attack - cut);
}

bool DamageResult::CheckMissAttack(OstravinsXorShift& random, const ::StAilmentController& offenseStAilment,
                                   const AttackParameter& action) {
    return offenseStAilment.Blind().IsActive && Bits::IsPhysicDamage(action.DamageAttribute) &&
           offenseStAilment.Blind().IsMiss(random);
}

bool DamageResult::IsRiseCritical(const ActorParameter& parameter, const AttackParameter& action,
                                  OstravinsXorShift& random) {
    return random.RandRange(0, 100) < action.CriValue + std::min(parameter.Cri, 60);
}

std::int32_t DamageResult::GetCriticalRatio(std::int32_t tec, const AttackParameter& action,
                                            std::int32_t criticalDefault, std::int32_t convert) {
    return convert * tec * action.TecPer / 1000 + criticalDefault;
}

bool DamageResult::IsRiseGuard(std::int32_t guard, OstravinsXorShift& random) {
    return random.RandRange(0, 100) < guard;
}

std::int32_t DamageResult::GetGuardRatio(bool isGuard, const AttackParameter& action) {
    return action.GrdPer * (isGuard ? 40 : 100) / 100;
}

void DamageResult::CalcNormalAttack(LocalTime currentTime, OstravinsXorShift& random, ActorParamContainer& offense,
                                    ActorParamContainer& defense, AttackParameter& action, bool,
                                    const OstravinsBattleDefine& defines, RoomFrame battleFrame,
                                    UseDamageEquipParamType damageType) {
    Reset();
    std::int32_t elementValue = 0, killer = 0;
    if (Bits::IsNormalAttack(action.DamageSource))
        offense.GetAttackAttribute(
            damageType, offense.ActorType() == ActorType::Bullet, attackAttribute, elementValue, killer);
    else attackAttribute = ElementOf(action, elementValue);
    action.ApplyBuff(offense, defense);

    ActorParameter& offenseTotal = offense.GetTotalParameter();
    ActorParameter& defenseTotal = defense.GetTotalParameter();
    for (ActorParameter* total : {&offenseTotal, &defenseTotal}) {
        total->CalcNowWince(currentTime, -1);
        total->CalcNowFaint(currentTime, -1);
    }
    offense.CalcDamageParam(battleFrame, damageType);
    defense.CalcDamageParam(battleFrame, UseDamageEquipParamType::Total);

    if (action.IsSkipDamageLogic) {
        RemainHp = defenseTotal.Hp;
    } else if (CheckMissAttack(random, offense.StAilmentController(), action)) {
        IsMiss = Bits::MissAttribute;
        RemainHp = defenseTotal.Hp;
        return;
    } else {
        CalcDamage(random, offense, defense, action, defines, elementValue, killer);
    }
    offenseTotal.PrevCalcTime = defenseTotal.PrevCalcTime = currentTime;
    CalcKnockBack(defense, action, defines);
}

void DamageResult::CalcDamage(OstravinsXorShift& random, ActorParamContainer& offense, ActorParamContainer& defense,
                              const AttackParameter& action, const OstravinsBattleDefine& defines,
                              std::int32_t elementValue, std::int32_t killer) {
    const ActorParameter &a = offense.ActualParameter(), &b = defense.ActualParameter();

    std::int32_t criticalRate = 100, defenseRate = 100;
    const bool isCritical = IsRiseCritical(a, action, random);
    if (isCritical) {
        IsCritical = Bits::CriticalAttribute;
        defenseRate = defines.CriDefRate;
        criticalRate = GetCriticalRatio(a.Tec, action, defines.CriticalDefault, defines.CriConvert);
    }

    const std::int32_t bonus = (defense.StAilmentController().IsActive() ? a.InStAilmentAttack : 100) *
                               (Bits::IsSkillSource(action.DamageSource) ? a.ArtsAttack : 100);
    const auto baseDamage = [&](std::int32_t power, std::int32_t powerPer, std::int32_t def, std::int32_t defPer) {
        const std::int32_t base =
            GetBaseDamage(power, powerPer, offense.DamageCalcLevel(), def, defPer, defense.DamageCalcLevel(),
                          defines.DefRate, defenseRate, defines.LevelRate, defines.CalcLevelMax);
        return base * bonus / 10000;
    };
    const std::int32_t strength =
        Bits::IsPhysicDamage(action.DamageAttribute)
            ? a.PhysicAttack * baseDamage(a.Str, action.StrPer, b.Def, action.DefPer) * b.PhysicResist / 10000
            : a.MagicAttack * baseDamage(a.Int, action.IntPer, b.Mnd, action.MndPer) * b.MagicResist / 10000;

    const std::int32_t resist = ResistOf(b, attackAttribute);
    const std::int32_t elementRate = std::max(0, 100 - resist) * (elementValue + 100);
    if (resist < 0 && elementRate >= 10100) IsWeak = Bits::WeakAttribute;
    else if (resist >= 1) IsResist = Bits::ResistAttribute;

    const bool isKiller = HasSpecies(action.KillerTarget | killer, b.SpeciesType);
    if (isKiller) IsKiller = Bits::KillerAttribute;

    std::int32_t armor = 100;
    const auto armorKind = static_cast<std::size_t>(a.SpeciesType) + Kind::BeastRegist;
    if (HasSpecies(b.ArmorTarget, a.SpeciesType) && armorKind < Kind::Num)
        armor = defense.StatusEffectContainer().GetCompositeBuffDatas(true, true, false)[armorKind].Value;

    std::int32_t guardRate = 100;
    if (!defense.StAilmentController().Faint().IsActive && !isCritical) {
        const bool isGuard = IsRiseGuard(b.Grd, random);
        if (isGuard) IsGuard = Bits::GuardAttribute;
        guardRate = isGuard ? b.GuardDamageCut * GetGuardRatio(true, action) / 100 : action.GrdPer;
    }
    std::int32_t spread = defines.RandomMin;
    if (defines.RandomMin != defines.RandomMax)
        spread = random.RandRangeIncludeMax(defines.RandomMin, defines.RandomMax);

    Damage = (isKiller ? defines.KillerRate : 100) * criticalRate * (spread * strength / 100) / 10000 * guardRate / 100;
    Damage = (isKiller ? a.KillerAttack : 100) * (isCritical ? a.CriticalAttack : 100) * Damage / 10000;
    Damage = Damage * action.DamageValue / 100 * (elementRate / 100) / 100 * DamageOf(a, attackAttribute) / 100;
    if (Bits::IsBuildingSource(action.DamageSource)) Damage = a.BuildingDamage * Damage / 100;
    Damage = (armor + action.DamageCut - 100) * Damage / 100;
    Damage = std::max(Damage, defines.MinDamage);

    const std::int32_t left = defense.StatusEffectContainer().ApplyDamageBarrier(Damage);
    if (left == 0) IsBarrier = Bits::BarrierAttribute;
    else if (left != Damage) IsBarrier = Bits::BarrierBreakAttribute;
    Damage = left;

    DrainHpPercent = a.DrainHp - 100;
    DrainHp = Damage * DrainHpPercent / 100;
    if (DrainHp >= 1) IsDrain = Bits::DrainAttribute;
    MinHp = action.CantKill ? 1 : 0;
    RemainHp = std::max<std::int64_t>(MinHp, defense.GetTotalParameter().Hp - Damage);
    if (RemainHp == 0) {
        IsGuard = 0;
        KillDrainHpPercent = a.KillDrainHp - 100;
    }
}

void DamageResult::CalcKnockBack(const ActorParamContainer& defense, const AttackParameter& action,
                                 const OstravinsBattleDefine& defines) {
    const ActorParameter& b = defense.ActualParameter();
    if (RemainHp <= 0 || action.KnockbackValue <= b.KnockbackResist) return;
    if (defense.StatusEffectContainer().GetBuffController(BuffCategory::Skill).IsActiveCheck(Kind::KnockbackInvalid))
        return;
    const std::int32_t power = action.KnockbackPower - b.KnockbackDef;
    if (power < defines.KnockbackMinSpeed) IsMinimumKnockBack = Bits::MinimumKnockBackAttribute;
    else if (power < defines.KnockbackMaxActionDist) IsKnockBack = Bits::KnockBackAttribute;
    else IsBlow = Bits::BlowAttribute;
}

void DamageResult::CalcHeal(OstravinsXorShift& random, ActorParamContainer& offense, ActorParamContainer& defense,
                            const HealParameter& heal, RoomFrame battleFrame) {
    Reset();
    offense.CalcDamageParam(battleFrame, UseDamageEquipParamType::Total);
    defense.CalcDamageParam(battleFrame, UseDamageEquipParamType::Total);
    const ActorParameter &a = offense.ActualParameter(), &b = defense.ActualParameter(),
                         &total = defense.GetTotalParameter();
    RemainHp = total.Hp;
    if (!heal.IsOnlySt) {
        IsHeal = Bits::HealAttribute;
        if (!defense.StAilmentController().Curse().IsActive) {
            const std::int32_t mind = heal.MndPer * a.Mnd / 100;
            const std::int32_t value = std::max(1, heal.DamageValue + random.RandRange(90, 100) * mind / 100);
            const bool isSkill = Bits::IsSkillSource(heal.DamageSource) || Bits::IsMagicSource(heal.DamageSource);
            const std::int32_t bonus = isSkill ? a.HealSkill : Bits::IsItemSource(heal.DamageSource) ? a.HealItem : 100;
            Damage = bonus * value * b.HealReceive / 10000;
            RemainHp = std::min(total.MaxHp, total.Hp + Damage);
        }
    }
    IsHealPoison = heal.HealTarget & Bits::PoisonAttribute;
    IsHealParalysis = heal.HealTarget & Bits::ParalysisAttribute;
    IsHealDarkness = heal.HealTarget & Bits::DarknessAttribute;
    IsHealCurse = heal.HealTarget & Bits::CurseAttribute;
    IsHealSilence = heal.HealTarget & Bits::SilenceAttribute;
    IsHealSeal = heal.HealTarget & Bits::SealAttribute;
    IsHealFaint = heal.HealTarget & Bits::FaintHealAttribute;
    IsHealSkillBuff = heal.HealTarget & Bits::SkillBuffHealAttribute;
    IsHealItemBuff = heal.HealTarget & Bits::ItemBuffHealAttribute;
    IsHealSpBuff = heal.HealTarget & Bits::SpBuffHealAttribute;
    IsHealSkillDebuff = heal.HealTarget & Bits::SkillDebuffHealAttribute;
    IsHealItemDebuff = heal.HealTarget & Bits::ItemDebuffHealAttribute;
    IsHealSpDebuff = heal.HealTarget & Bits::SpDebuffHealAttribute;
    IsStHeal = HealAttribute() != 0 ? Bits::StHealAttribute : 0;
}

void DamageResult::SetStAilmentBuff(const ActorParamContainer& offense, const ActorParamContainer& defense,
                                    std::uint8_t type, std::int32_t resistStepPer, std::int32_t& raiseBuff,
                                    std::int32_t& resistBuff) {
    const ActorParameter &a = offense.ActualParameter(), &b = defense.ActualParameter();
    const auto set = [&](std::int32_t raise, std::int32_t resist) {
        raiseBuff = raise;
        resistBuff = resist * resistStepPer;
    };
    switch (type) {
        case Master::StAilmentType::Poison: return set(a.PoisonAttack, b.PoisonResist);
        case Master::StAilmentType::Paralysis: return set(a.ParalysisAttack, b.ParalysisResist);
        case Master::StAilmentType::Drakness: return set(a.DarknessAttack, b.DarknessResist);
        case Master::StAilmentType::Curse: return set(a.CurseAttack, b.CurseResist);
        case Master::StAilmentType::Silence: return set(a.SilenceAttack, b.SilenceResist);
        case Master::StAilmentType::Seal: return set(a.SealAttack, b.SealResist);
        default: return set(100, 0);
    }
}

bool DamageResult::CalcStAilment(const Master::StAilmentMasterData& masterData, OstravinsXorShift& random,
                                 const ActorParamContainer& offense, const ActorParamContainer& defense,
                                 const OstravinsBattleDefine& defines) {
    const ::StAilmentController& ailments = defense.StAilmentController();
    if (ailments.IsActive(masterData.Type) && !::StAilmentController::IsOverwriteStAilment(masterData.Type))
        return false;
    std::int32_t raise, resist;
    SetStAilmentBuff(offense, defense, masterData.Type, defines.StAilmentResistPer, raise, resist);
    constexpr std::int32_t usual = 100;  // what strengthens nobody
    if (random.RandRange(0, 100) >= masterData.Possibility + raise - usual) return false;
    if (resist >= 1 && random.RandRange(0, 100) < resist) {
        IsResist = Bits::ResistAttribute;
        return true;
    }
    if (masterData.Type == Master::StAilmentType::Paralysis) IsFaint = 0;
    return masterData.Type != Master::StAilmentType::Faint;
}

std::int32_t DamageResult::CalcElementValue(std::int32_t offenseBase, std::int32_t skillAtkValue,
                                            std::int32_t skillRegistPer, std::int32_t defenseBase) {
    return (offenseBase + skillAtkValue) * (100 - defenseBase * skillRegistPer / 100) / 100;
}

}  // namespace Ostravins
