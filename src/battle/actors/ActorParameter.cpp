/*
 * Integer arithmetic for the numbers a fight is reckoned from: an actor's stats, the terms of one
 * attack or heal, and the share that sub-weapons give. Percentages are whole numbers with 100 as
 * no change, and divisions cut off the fraction, so the order of steps affects results. Add puts
 * flat stats into an ActorParameter, and both ApplyStatusEffect overloads then scale what is there
 * through one shared template; stats added afterwards miss those percentages. ApplyDamage,
 * CalcSlipDamage and Revive then move Hp within the composed set. AttackParameter and
 * HealParameter are filled from master rows, while SubWeaponParameter sums weapons and keeps a
 * tenth.
 */
#include "battle/actors/ActorParameter.h"

#include <algorithm>

#include "engine/Strings.h"
#include "gameplay_common/CombatArithmetic.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"

namespace Ostravins {

using Kind = Master::StatusEffectType;

// Slip damage is not cleared here; ResetSlipDamage does that.
void ActorParameter::Reset() {
    static_cast<CombatValues&>(*this) = {};
    Faint = 0;
    HateValueAdd = 0;
    // The neutral value is 100 because Apply multiplies this field; starting from 0 it would stay
    // 0 whatever the effects.
    HatePercentAdd = 100;
    SetBulletOption(AttackAttribute::Basic, 0, 0);
}

// Takes the combat values, species and slip damage per tick, but not the slip timers. A copy that
// is to go on losing HP needs its own SlipDamagePrevCalcTime.
void ActorParameter::CopyTo(ActorParameter& newParam) const {
    static_cast<CombatValues&>(newParam) = *this;
    newParam.SpeciesType = SpeciesType;
    newParam.SlipDamage = SlipDamage;
}

ActorParameter ActorParameter::Clone() const {
    ActorParameter copy;
    CopyTo(copy);
    return copy;
}

void ActorParameter::Add(const BaseParameter& param, std::int32_t reducePercent) {
    MaxHp += param.Hp * reducePercent / 100;
    Hp = MaxHp * reducePercent / 100;
    // Each contribution is cut to a whole number on its own, so two items of 15 at 50 percent add
    // 7 + 7 = 14, not 15.
    const auto add = [&](std::int32_t& value, std::int32_t more) { value += more * reducePercent / 100; };
    EachCombatValue(*this, param, add);
    add(KnockbackResist, param.KnockbackResist);
    add(KnockbackDef, param.KnockbackDef);
    add(FaintDef, param.FaintDef);
}

namespace {
/// `values` are status effects or buffs, by kind.
template <class Values>
void Apply(ActorParameter& actor, const Values& values) {
    const auto v = [&](int kind) { return values[static_cast<std::size_t>(kind)].Value; };
    const auto p = [&](int kind) { return values[static_cast<std::size_t>(kind)].Percent; };
    // The flat part goes in before the percentage and is scaled with it: 200 with Value 50 and
    // Percent 120 gives 120 * 250 / 100 = 300.
    const auto change = [&](std::int32_t& value, int kind) { value = p(kind) * (value + v(kind)) / 100; };
    // For kinds where only the percentage counts; a Value set on them has no effect.
    const auto scale = [&](std::int32_t& value, int kind) { value = value * p(kind) / 100; };
    // The common effect of all elements or ailments goes with each single one.
    const auto elementAttack = [&](std::int32_t& value, int kind, int add) {
        value = (p(kind) + p(Kind::ElemAtkAll) - 100) * (value + v(add)) / 100;
    };
    // Unlike attack, resistance also has a flat bonus common to all elements, which is scaled
    // along with the element's own.
    const auto elementResist = [&](std::int32_t& value, int kind, int add) {
        value = (p(kind) + p(Kind::ElemDefAll) - 100) * (value + v(add) + v(Kind::ElmAllDefAdd)) / 100;
    };
    const auto elementDamage = [&](std::int32_t& value, int kind) {
        value = value * (p(kind) + p(Kind::ElemAllDamage) - 100) / 100;
    };
    // Reductions add up as well: 80 and 70 percent leave 50, so a coefficient of 100 becomes 50.
    const auto ailmentTime = [&](std::int32_t& value, int kind) {
        value = value * (p(Kind::StAilmentTime) + p(kind) - 100) / 100;
    };

    actor.MaxHp = (actor.MaxHp + v(Kind::Hp)) * p(Kind::Hp) / 100;
    // HP come out full, whatever they were before. A caller that wants to keep an actor hurt has
    // to save the current HP first and put them back.
    actor.Hp = actor.MaxHp;
    change(actor.Str, Kind::Str);
    change(actor.Int, Kind::Int);
    change(actor.Tec, Kind::Tec);
    change(actor.Cri, Kind::Cri);
    change(actor.Def, Kind::Def);
    change(actor.Mnd, Kind::Mnd);

    elementAttack(actor.FireAttack, Kind::FireAtk, Kind::FireAtkAdd);
    elementAttack(actor.WaterAttack, Kind::WaterAtk, Kind::WaterAtkAdd);
    elementAttack(actor.WindAttack, Kind::WindAtk, Kind::WindAtkAdd);
    elementAttack(actor.EarthAttack, Kind::EarthAtk, Kind::EarthAtkAdd);
    elementAttack(actor.LightAttack, Kind::LightAtk, Kind::LightAtkAdd);
    elementAttack(actor.DarkAttack, Kind::DarkAtk, Kind::DarkAtkAdd);
    elementResist(actor.FireResist, Kind::FireDef, Kind::FireDefAdd);
    elementResist(actor.WaterResist, Kind::WaterDef, Kind::WaterDefAdd);
    elementResist(actor.WindResist, Kind::WindDef, Kind::WindDefAdd);
    elementResist(actor.EarthResist, Kind::EarthDef, Kind::EarthDefAdd);
    elementResist(actor.LightResist, Kind::LightDef, Kind::LightDefAdd);
    elementResist(actor.DarkResist, Kind::DarkDef, Kind::DarkDefAdd);

    // For ailments only the flat Value counts, the single one plus the common one; a Percent on
    // these kinds is ignored.
    actor.PoisonAttack += v(Kind::PoisonAtk) + v(Kind::StAllAtk);
    actor.SealAttack += v(Kind::SealAtk) + v(Kind::StAllAtk);
    actor.ParalysisAttack += v(Kind::ParalysisAtk) + v(Kind::StAllAtk);
    actor.DarknessAttack += v(Kind::BlindAtk) + v(Kind::StAllAtk);
    actor.CurseAttack += v(Kind::CurseAtk) + v(Kind::StAllAtk);
    actor.SilenceAttack += v(Kind::SilenceAtk) + v(Kind::StAllAtk);
    actor.PoisonResist += v(Kind::PoisonDef) + v(Kind::StAllDef);
    actor.SealResist += v(Kind::SealDef) + v(Kind::StAllDef);
    actor.ParalysisResist += v(Kind::ParalysisDef) + v(Kind::StAllDef);
    actor.DarknessResist += v(Kind::BlindDef) + v(Kind::StAllDef);
    actor.CurseResist += v(Kind::CurseDef) + v(Kind::StAllDef);
    actor.SilenceResist += v(Kind::SilenceDef) + v(Kind::StAllDef);

    scale(actor.AttackAtk, Kind::AttackAtk);
    scale(actor.MoveSpeedRatio, Kind::MoveSpeed);
    ailmentTime(actor.PoisonTimeCoefficient, Kind::PoisonTime);
    ailmentTime(actor.SealTimeCoefficient, Kind::SealTime);
    ailmentTime(actor.ParalysisTimeCoefficient, Kind::ParalysisTime);
    ailmentTime(actor.DarknessTimeCoefficient, Kind::BlindTime);
    ailmentTime(actor.CurseTimeCoefficient, Kind::CurseTime);
    ailmentTime(actor.SilenceTimeCoefficient, Kind::SilenceTime);
    ailmentTime(actor.FaintTimeCoefficient, Kind::FaintTime);
    scale(actor.PhysicResist, Kind::PhysicsDamageCut);
    scale(actor.MagicResist, Kind::MagicDamageCut);
    change(actor.FaintDef, Kind::FaintDef);
    change(actor.KnockbackDef, Kind::KnockbackDef);
    change(actor.Grd, Kind::Guard);
    change(actor.FaintAttack, Kind::FaintAttack);
    change(actor.DebuffGiveRatio, Kind::DebuffGiveRatio);
    scale(actor.BuffReceiveTime, Kind::BuffTime);
    scale(actor.DebuffReceiveTime, Kind::DebuffTime);
    scale(actor.HealReceive, Kind::HealReceive);
    scale(actor.HealItem, Kind::HealItemGive);
    scale(actor.HealSkill, Kind::HealSkillGive);

    scale(actor.PhysicAttack, Kind::PhysicsDamage);
    scale(actor.ArtsAttack, Kind::ArtsDamage);
    scale(actor.MagicAttack, Kind::MagicDamage);
    scale(actor.BuildingDamage, Kind::BuildingDamage);
    scale(actor.InStAilmentAttack, Kind::InStAilmentDamage);
    scale(actor.BackAttackAttack, Kind::BackAttackAttack);
    scale(actor.CriticalAttack, Kind::CriticalAttack);
    scale(actor.KillerAttack, Kind::KillerAttack);
    actor.HateValueAdd += v(Kind::HateValue);
    actor.HatePercentAdd *= p(Kind::HateValue) / 100;  // whole hundreds only
    scale(actor.BuffGiveTime, Kind::BuffGiveTime);
    scale(actor.DebuffGiveTime, Kind::DebuffGiveTime);
    scale(actor.BackAttackCritical, Kind::BackAttackCritical);
    scale(actor.GuardDamageCut, Kind::GuardDamageCut);
    scale(actor.DrainHp, Kind::DrainHp);
    scale(actor.KillDrainHp, Kind::KillDrainHp);
    scale(actor.BaskBaffHP, Kind::BaskBaffHP);
    scale(actor.StAilmentGiveTime, Kind::StAilmentGiveTime);

    elementDamage(actor.FireDamage, Kind::FireDamage);
    elementDamage(actor.WaterDamage, Kind::WaterDamage);
    elementDamage(actor.WindDamage, Kind::WindDamage);
    elementDamage(actor.EarthDamage, Kind::EarthDamage);
    elementDamage(actor.LightDamage, Kind::LightDamage);
    elementDamage(actor.DarkDamage, Kind::DarkDamage);
}
}  // namespace

void ActorParameter::ApplyStatusEffect(ConstStatusEffectValues values) { Apply(*this, values); }
void ActorParameter::ApplyStatusEffect(BuffDatas buffs) { Apply(*this, buffs); }

// Only sets bits and never clears one, so species already in ArmorTarget stay. Unlike Apply, this
// goes by IsActive and not by the values.
void ActorParameter::ApplyRegist(BuffDatas buffs) {
    // The bit is the distance from BeastRegist, so the kinds up to DragonRegist must stay
    // consecutive and in the order of the species bits; the kind two after BeastRegist sets bit 2,
    // which is 4.
    for (int species = 0; species <= Kind::DragonRegist - Kind::BeastRegist; ++species)
        if (buffs[static_cast<std::size_t>(Kind::BeastRegist + species)].IsActive) ArmorTarget |= 1 << species;
}

// Adds a share of `base` to another stat without taking it from the source. With base 200 and 130
// percent, 60 are added; 100 percent adds nothing and less than 100 subtracts. Types other than
// the two below change nothing.
void ActorParameter::ApplyStatusEffectChange(const StatusEffectValue& value, std::uint32_t type, std::int32_t base) {
    const std::int32_t more = base * (value.Percent - 100) / 100;
    if (type == Kind::MndToInt) Int += more;
    if (type == Kind::TecToStr) Str += more;
}

// The caller has already worked out the remaining HP; the damage amount itself is unused. A heal
// is capped at MaxHp, and a hit stops at minHp: -30 remaining with a minHp of 1 leaves 1.
void ActorParameter::ApplyDamage(std::int32_t, std::int64_t remainHp, bool isHeal, std::int32_t minHp) {
    Hp = isHeal ? std::min(remainHp, MaxHp) : std::max<std::int64_t>(remainHp, minHp);
}

void ActorParameter::CalcNowReactionParam(LocalTime currentTime, std::int32_t valuePerSecond,
                                          std::int32_t& value) const {
    // A value already used up stays as it is.
    if (value < 1) return;
    const std::int64_t change = Div(currentTime - PrevCalcTime, valuePerSecond * OstravinsSharedUtil::FramePerSecond);
    // PrevCalcTime is not moved here, so a caller that stores the result must move it too, or the
    // same stretch of time counts again.
    value = static_cast<std::int32_t>(std::max<std::int64_t>(0, value + change));
}

// Negative amounts let it sink, but not below 0; there is no upper limit here.
void ActorParameter::UpdateFaint(std::int32_t faintValue) { Faint = std::max(0, Faint + faintValue); }

// Takes SlipDamage once for each full second gone by, however irregularly it is called. Whoever
// sets SlipDamage must set SlipDamagePrevCalcTime as well, or the time since the start value
// counts as elapsed.
void ActorParameter::CalcSlipDamage(RoomFrame currentTime) {
    if (Hp <= 0 || SlipDamage < 1) return;
    const std::int32_t elapsed = currentTime - SlipDamagePrevCalcTime + slipPrevModTime;
    // Returns without moving the timestamp, so short steps add up until they make a second.
    if (elapsed < OstravinsSharedUtil::FramePerSecond) return;
    const std::int64_t ticks = elapsed / OstravinsSharedUtil::FramePerSecond;
    // The frames beyond the last full second are carried over. If a second had 30 frames, 75
    // elapsed would give 2 ticks and carry 15; a call 20 frames later would see 35, give 1 tick
    // and carry 5.
    slipPrevModTime = elapsed % OstravinsSharedUtil::FramePerSecond;
    // A long gap is paid all at once. Slip damage can bring HP to 0, and from then on the check at
    // the top stops it.
    Hp = std::max<std::int64_t>(0, Hp - ticks * SlipDamage);
    SlipDamagePrevCalcTime = currentTime;
}

void ActorParameter::ResetSlipDamage() {
    SlipDamagePrevCalcTime = {};
    SlipDamage = 0;
    slipPrevModTime = 0;
}

// Slip damage goes first, so that the revived actor does not keep losing HP to what it had before.
// As a percentage, 30 of 1250 MaxHp gives 375; a plain value is taken as it is, without a cap at
// MaxHp.
void ActorParameter::Revive(bool isPer, std::int32_t value) {
    ResetSlipDamage();
    Hp = isPer ? MaxHp * value / 100 : value;
}

// `isMyself` chooses the giving side's time, otherwise the receiving side's is returned.
std::int32_t ActorParameter::GetEffectAddTime(bool isBuff, bool isMyself) const {
    if (isBuff) return isMyself ? BuffGiveTime : BuffReceiveTime;
    return isMyself ? DebuffGiveTime : DebuffReceiveTime;
}

// The three belong together and are replaced as one; Reset clears them through here.
void ActorParameter::SetBulletOption(AttackAttribute elementTarget, std::int32_t elementValue,
                                     std::int32_t killerTarget) {
    ElementAttribute = elementTarget;
    ElementValue = elementValue;
    KillerTarget = killerTarget;
}

std::string ActorParameter::ToString() const {
    return engine::FormatText(
        "MaxHp = {0}, Str = {1}, Magic = {2}, Technique = {3}, Def = {4}", MaxHp, Str, Int, Tec, Def);
}

void AttackParameter::SetFromMaster(const Master::DamageParamMasterData& data) {
    IsSkipDamageLogic = data.IsSkipDamage == 1;
    // The lowest bit of DamageOption; the whole set of bits is also kept below.
    CantKill = data.DamageOption & 1;
    StrPer = data.StrPer;
    DefPer = data.DefPer;
    IntPer = data.IntPer;
    MndPer = data.MndPer;
    TecPer = data.TecPer;
    CriValue = data.CriValue;
    FireAtkValue = data.FireAttack;
    WaterAtkValue = data.WaterAttack;
    EarthAtkValue = data.EarthAttack;
    WindAtkValue = data.WindAttack;
    LightAtkValue = data.LightAttack;
    DarkAtkValue = data.DarkAttack;
    DamageValue = data.DamageValue;
    GrdPer = data.GrdPer;
    KillerTarget = data.Killer;
    WinceValue = data.WinceValue;
    KnockbackValue = data.KnockbackValue;
    FaintValue = data.FaintValue;
    KnockbackPower = data.KnockbackPower;
    StAilmentId = data.StAilmentId;
    DamageSource = data.DamageSource;
    DamageAttribute = data.DamageAttribute;
    DamageOption = data.DamageOption;
}

// Percentages return to 100 and added amounts to 0. DamageValue starts at 100 here, whereas
// HealParameter starts it at 0.
void AttackParameter::Reset() {
    StrPer = DefPer = IntPer = TecPer = GrdPer = 100;
    DamageValue = 100;
    CriValue = 0;
    FireAtkValue = WaterAtkValue = EarthAtkValue = WindAtkValue = LightAtkValue = DarkAtkValue = 0;
    KillerTarget = 0;
    WinceValue = KnockbackValue = KnockbackPower = 0;
    StAilmentId = 0;
    DamageSource = DamageAttribute = 0;
}

void HealParameter::SetFromMaster(const Master::HealParamMasterData& data) {
    MndPer = data.MndPer;
    DamageValue = data.DamageValue;
    HealTarget = data.HealTarget;
    IsOnlySt = data.IsOnlySt == 1;
    DamageSource = data.DamageSource;
}

void HealParameter::Reset() {
    MndPer = 100;
    DamageValue = 0;
    DamageSource = 0;
}

// Expects sums that are still 0: it adds to what is there, and an earlier result would be cut to a
// tenth once more.
void SubWeaponParameter::Set(std::span<const BaseParameter> weaponParams) {
    for (const BaseParameter& param : weaponParams) Add(param);
    Calculation();
}

void SubWeaponParameter::Calculation() {
    // The tenth is taken from the sum and not from each weapon, which loses less to rounding: 125
    // and 85 give 210 and so 21, while singly they would give 12 + 8 = 20.
    for (std::int32_t* value : {&Hp, &Atk, &Magic, &Def, &Mind, &Technique, &Cri}) *value = *value * 10 / 100;
}

void SubWeaponParameter::Add(const BaseParameter& dst) {
    Hp += static_cast<std::int32_t>(dst.Hp);
    Atk += dst.Str;
    Magic += dst.Int;
    Def += dst.Def;
    Mind += dst.Mnd;
    Technique += dst.Tec;
    Cri += dst.Cri;
}

namespace {
// Only rods, lances and swords are counted, under the names Wand, Spear and Sword. Other types
// give null, so SetCount and AddCount pass over them silently.
std::int32_t* CounterOf(ActorParamContainer_Subweapon& subweapon, EquipmentType type) {
    using Count = ActorParamContainer_Subweapon::Count;
    const Count idx =
        type == EquipmentType::Rod     ? Count::Wand
        : type == EquipmentType::Lance ? Count::Spear
        : type == EquipmentType::Sword ? Count::Sword
                                       : Count::Max;
    // Max stands for no counter and must not be used as an index.
    return idx == Count::Max ? nullptr : &subweapon.count[static_cast<std::size_t>(idx)];
}
}  // namespace

void ActorParamContainer_Subweapon::SetCount(EquipmentType equipmentType, std::int32_t value) {
    if (std::int32_t* counter = CounterOf(*this, equipmentType)) *counter = value;
}

void ActorParamContainer_Subweapon::AddCount(EquipmentType equipmentType, std::int32_t n) {
    if (std::int32_t* counter = CounterOf(*this, equipmentType)) *counter += n;
}

}  // namespace Ostravins
