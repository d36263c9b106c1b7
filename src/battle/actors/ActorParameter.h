#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>

#include "battle/world/StatusEffectValue.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/BattleTime.h"

namespace Ostravins {

class ActorParamContainer;
enum class EquipmentType : int;
namespace Master {
struct DamageParamMasterData;
struct HealParamMasterData;
struct MasterParameter;
}  // namespace Master

/// The values that equipment, passives and buffs work on, as they stand before any of those. What is at 100 is a
/// percentage; the others are amounts.
struct CombatValues {
    std::int64_t Hp = 0;
    std::int64_t MaxHp = 0;
    std::int32_t Str = 0, Int = 0, Tec = 0, Mnd = 0, Cri = 0, Grd = 0;
    std::int32_t FireAttack = 0, WaterAttack = 0, WindAttack = 0, EarthAttack = 0, LightAttack = 0, DarkAttack = 0;
    std::int32_t FireDamage = 100, WaterDamage = 100, WindDamage = 100, EarthDamage = 100, LightDamage = 100,
                 DarkDamage = 100;
    std::int32_t Def = 0;
    std::int32_t FireResist = 0, WaterResist = 0, WindResist = 0, EarthResist = 0, LightResist = 0, DarkResist = 0;
    std::int32_t KnockbackDef = 0, FaintDef = 0, KnockbackResist = 0;
    std::int32_t ArmorTarget = 0;  // a bit for each species that armour works against
    std::int32_t PhysicResist = 100, MagicResist = 100, BressResist = 100, AilmentResist = 100;
    std::int32_t PoisonAttack = 100, ParalysisAttack = 100, DarknessAttack = 100, CurseAttack = 100,
                 SilenceAttack = 100, SealAttack = 100;
    std::int32_t PoisonTimeCoefficient = 100, ParalysisTimeCoefficient = 100, DarknessTimeCoefficient = 100,
                 CurseTimeCoefficient = 100, SilenceTimeCoefficient = 100, SealTimeCoefficient = 100,
                 FaintTimeCoefficient = 100;
    std::int32_t StAilmentGiveTime = 100;
    std::int32_t PoisonResist = 0, ParalysisResist = 0, DarknessResist = 0, CurseResist = 0, SilenceResist = 0,
                 SealResist = 0;
    std::int32_t PhysicAttack = 100, MagicAttack = 100, ArtsAttack = 100, InStAilmentAttack = 100, CriticalAttack = 100,
                 KillerAttack = 100;
    std::int32_t HealSkill = 100, HealItem = 100, HealReceive = 100;
    std::int32_t BackAttackAttack = 100;
    std::int32_t BuffGiveTime = 100, BuffReceiveTime = 100, DebuffGiveTime = 100, DebuffReceiveTime = 100;
    std::int32_t DebuffGiveRatio = 0;
    std::int32_t GuardDamageCut = 100, BackAttackCritical = 100, FaintAttack = 100;
    std::int32_t DrainHp = 100, KillDrainHp = 100, BaskBaffHP = 100;
    std::int32_t AttackAtk = 100, BuildingDamage = 100, MoveSpeedRatio = 100;
};

/// The parameter set of an actor, or of one hand's equipment of it.
struct ActorParameter : CombatValues {
    ::Ostravins::SpeciesType SpeciesType{};
    std::int32_t SlipDamage = 0;  // lost each second by buildings and summoned monsters

    // What an actor gathers in battle; copies leave it out.
    std::int32_t Wince = 0, Faint = 0, FaintReduceTime = 0;
    LocalTime PrevCalcTime{};  // of the last hit
    RoomFrame SlipDamagePrevCalcTime{};
    std::int32_t slipPrevModTime = 0;
    std::int32_t HateValueAdd = 0, HatePercentAdd = 100;
    // A bullet hits with these.
    AttackAttribute ElementAttribute{};
    std::int32_t ElementValue = 0;
    std::int32_t KillerTarget = 0;

    /// Species, slip damage, wince and times stay.
    void Reset();
    void CopyTo(ActorParameter& newParam) const;
    ActorParameter Clone() const;
    void Add(const BaseParameter& param, std::int32_t reducePercent);

    /// Works status effects into the values, kind by kind. Leaves the actor with full HP.
    void ApplyStatusEffect(ConstStatusEffectValues values);
    void ApplyStatusEffect(BuffDatas buffs);
    /// Buffs against a species add it to ArmorTarget.
    void ApplyRegist(BuffDatas buffs);
    /// Turns a part of Mnd into Int, or of Tec into Str; `type` says which.
    void ApplyStatusEffectChange(const StatusEffectValue& value, std::uint32_t type, std::int32_t base);

    void ApplyDamage(std::int32_t damage, std::int64_t remainHp, bool isHeal, std::int32_t minHp);
    // Points of wince and faint go away with time: with -1, one a second.
    void CalcNowWince(LocalTime currentTime, std::int32_t valuePerSecond) {
        CalcNowReactionParam(currentTime, valuePerSecond, Wince);
    }
    void CalcNowFaint(LocalTime currentTime, std::int32_t valuePerSecond) {
        CalcNowReactionParam(currentTime, valuePerSecond, Faint);
    }
    void CalcNowReactionParam(LocalTime currentTime, std::int32_t valuePerSecond, std::int32_t& value) const;
    void UpdateFaint(std::int32_t faintValue);
    void ResetFaint() { Faint = 0; }
    bool IsFaint() const { return FaintDef < Faint; }
    void CalcSlipDamage(RoomFrame currentTime);
    void ResetSlipDamage();
    void Revive(bool isPer, std::int32_t value);
    std::int32_t GetEffectAddTime(bool isBuff, bool isMyself) const;
    void SetBulletOption(AttackAttribute elementTarget, std::int32_t elementValue, std::int32_t killerTarget);
    std::string ToString() const;
};

/// What a job's level or a kind of monster brings along.
struct JobParameter {
    ::Ostravins::SpeciesType SpeciesType{};
    ::Ostravins::BaseParameter BaseParameter;

    void Reset() { BaseParameter.Reset(); }
    void SetFromMaster(const Master::MasterParameter& masterParameter) { BaseParameter.SetFromMaster(masterParameter); }
    JobParameter Clone() const { return *this; }
};

/// What an action does with one hit.
struct AttackParameter {
    std::uint32_t RiseId = 0;
    bool IsSkipDamageLogic = false;
    bool CantKill = false;
    std::int16_t StrPer = 0, DefPer = 0, IntPer = 0, MndPer = 0, TecPer = 0;
    std::int16_t CriValue = 0;
    std::int16_t FireAtkValue = 0, WaterAtkValue = 0, EarthAtkValue = 0, WindAtkValue = 0, LightAtkValue = 0,
                 DarkAtkValue = 0;
    std::int32_t DamageValue = 0;
    std::int16_t GrdPer = 0;
    std::uint16_t KillerTarget = 0;
    std::uint8_t WinceValue = 0, KnockbackValue = 0, FaintValue = 0, KnockbackPower = 0;
    std::uint32_t StAilmentId = 0;
    std::uint8_t DamageSource = 0;
    std::uint8_t DamageAttribute = 0;
    std::int32_t DamageCut = 0;
    std::int32_t ActivateDamageCutPercent = 0;
    std::uint32_t DamageOption = 0;

    void SetFromMaster(const Master::DamageParamMasterData& data);
    /// For a hit without a row. Keeps MndPer, FaintValue and the options: hand in a fresh record for each hit.
    void Reset();
    void ApplyBuff(ActorParamContainer& offenseParam, ActorParamContainer& defenseParam);
};

struct HealParameter {
    std::int16_t MndPer = 0;
    std::int16_t DamageValue = 0;
    std::int32_t HealTarget = 0;  // what it cures
    bool IsOnlySt = false;        // it gives no HP
    std::uint8_t DamageSource = 0;

    void SetFromMaster(const Master::HealParamMasterData& data);
    void Reset();
};

/// What the sub-equipment adds: a tenth of its values.
struct SubWeaponParameter {
    std::int32_t Hp = 0, Atk = 0, Magic = 0, Def = 0, Mind = 0, Technique = 0, Cri = 0;

    void Reset() { *this = {}; }
    /// Adds to what is there; Reset first.
    void Set(std::span<const BaseParameter> weaponParams);
    void Calculation();
    void Add(const BaseParameter& dst);
};

/// The sub-equipment of an actor: how many pieces of the kinds that passives ask for, and what all of it adds.
struct ActorParamContainer_Subweapon {
    enum class Count : int { Wand, Spear, Sword, Max };
    std::array<std::int32_t, static_cast<std::size_t>(Count::Max)> count{};
    SubWeaponParameter sum;

    void Reset() { *this = {}; }
    std::int32_t GetCount(Count idx) const { return count[static_cast<std::size_t>(idx)]; }
    void SetCount(Count idx, std::int32_t value) { count[static_cast<std::size_t>(idx)] = value; }
    // Other types than rods, lances and swords are not counted.
    void SetCount(EquipmentType equipmentType, std::int32_t value);
    void AddCount(EquipmentType equipmentType, std::int32_t n);
};

}  // namespace Ostravins
