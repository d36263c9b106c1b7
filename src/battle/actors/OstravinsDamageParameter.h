/*
 * Keeps the outcome of one hit or heal and the constants that give its flags their bits.
 * CalcNormalAttack and CalcHeal are the entry points; both are handed the two actors and the
 * battle's random generator and work on the record they are called on. The static functions need
 * no record and serve single steps such as the critical or guard roll. Afterwards a reader takes
 * the amounts from the fields and the flags from Attribute() and HealAttribute(), which pack them
 * into one integer each.
 */
#pragma once

#include <cstdint>

#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"

class StAilmentController;

namespace Ostravins {

class ActorParamContainer;
class OstravinsXorShift;
struct ActorParameter;
struct AttackParameter;
struct HealParameter;
struct OstravinsBattleDefine;
namespace Master {
struct StAilmentMasterData;
}

/// The outcome of one hit or heal. A flag holds 0 or its own bit, so that the attribute sets are plain sums.
struct OstravinsDamageParameter_DamageResult {
    ActorType OffenseActorType{};
    std::uint32_t OffenseActorNr = 0;
    ActorType DefenseActorType{};
    std::uint32_t DefenseActorNr = 0;
    std::int64_t RemainHp = 0;
    std::int32_t Damage = 0;  // given, if it is a heal
    std::uint8_t Hate = 0;
    std::int32_t DrainHpPercent = 0, DrainHp = 0, KillDrainHpPercent = 0;
    std::int32_t IsMiss = 0, IsHeal = 0, IsHealDispOff = 0, IsStHeal = 0, IsCritical = 0, IsKiller = 0, IsWeak = 0;
    std::int32_t IsWince = 0;
    // A byte is wide enough for its bit, 64. Flags whose bit is 256 or more would be cut to 0, so
    // their fields cannot be narrowed to this type.
    std::uint8_t IsKnockBack = 0;
    std::int32_t IsBlow = 0, IsFaint = 0, IsBackAttack = 0, IsGuard = 0, IsFaintForceFinish = 0, IsResist = 0;
    std::int32_t IsBarrier = 0;  // one bit when all was absorbed, another when a part was
    std::int32_t IsDrain = 0, IsMinimumKnockBack = 0;
    // Neither this nor attackAttribute enters Attribute() or HealAttribute(); a reader has to take
    // them from the record itself.
    std::uint8_t AttributeValue = 0;
    std::int32_t MinHp = 0;
    std::int32_t IsHealPoison = 0, IsHealParalysis = 0, IsHealDarkness = 0, IsHealCurse = 0, IsHealSilence = 0;
    std::int32_t IsHealSeal = 0, IsHealFaint = 0, IsHealSkillBuff = 0, IsHealItemBuff = 0, IsHealSpBuff = 0;
    std::int32_t IsHealSkillDebuff = 0, IsHealItemDebuff = 0, IsHealSpDebuff = 0;
    AttackAttribute attackAttribute{};

    // Each field already carries its own bit, so OR is enough: a guarded critical hit gives 2 |
    // 512 = 514, and a hit without flags gives 0. A field set to 1 as a plain true would be read
    // as a miss.
    std::int32_t Attribute() const {
        return IsMiss | IsHeal | IsHealDispOff | IsStHeal | IsCritical | IsKiller | IsWeak | IsWince | IsKnockBack |
               IsBlow | IsFaint | IsBackAttack | IsGuard | IsFaintForceFinish | IsResist | IsBarrier | IsDrain |
               IsMinimumKnockBack;
    }
    // Kept apart from Attribute() because both sets number their bits from 1: a value of 1 is a
    // cured poison here and a miss there. The constant named HealAttribute is a bit of the other
    // set, despite the shared name.
    std::int32_t HealAttribute() const {
        return IsHealPoison | IsHealParalysis | IsHealDarkness | IsHealCurse | IsHealSilence | IsHealSeal |
               IsHealFaint | IsHealSkillBuff | IsHealItemBuff | IsHealSpBuff | IsHealSkillDebuff | IsHealItemDebuff |
               IsHealSpDebuff;
    }
    /// Keeps the actors' types and a few flags that callers carry over; hand in a fresh record for a new hit.
    void Reset();

    // Takes the actors and the action by mutable reference, so a call may change them besides this
    // record. The generator is the caller's own, so an extra or skipped call can shift the numbers
    // that later hits draw.
    void CalcNormalAttack(LocalTime currentTime, OstravinsXorShift& random, ActorParamContainer& offense,
                          ActorParamContainer& defense, AttackParameter& action, bool isBackAttack,
                          const OstravinsBattleDefine& defines, RoomFrame battleFrame,
                          UseDamageEquipParamType damageType);
    void CalcHeal(OstravinsXorShift& random, ActorParamContainer& offense, ActorParamContainer& defense,
                  const HealParameter& heal, RoomFrame battleFrame);
    // Static and without a generator, so a call leaves both the record and the sequence of draws
    // as they were.
    static std::int32_t GetBaseDamage(std::int32_t power, std::int32_t powerPer, std::int32_t offenseLevel,
                                      std::int32_t def, std::int32_t defPer, std::int32_t defenseLevel,
                                      std::int32_t defRate, std::int32_t criDefRate, std::int32_t levelRate,
                                      std::int32_t levelMax);
    /// Only a blinded attacker's physical attack can miss, and only then a number is drawn.
    static bool CheckMissAttack(OstravinsXorShift& random, const StAilmentController& offenseStAilment,
                                const AttackParameter& action);
    static bool IsRiseCritical(const ActorParameter& parameter, const AttackParameter& action,
                               OstravinsXorShift& random);
    static std::int32_t GetCriticalRatio(std::int32_t tec, const AttackParameter& action, std::int32_t criticalDefault,
                                         std::int32_t convert);
    static bool IsRiseGuard(std::int32_t guard, OstravinsXorShift& random);
    // Takes the outcome of the guard roll as isGuard instead of rolling again, which would use up
    // another number.
    static std::int32_t GetGuardRatio(bool isGuard, const AttackParameter& action);
    /// Whether an ailment takes hold. Battles leave that to the room's server.
    bool CalcStAilment(const Master::StAilmentMasterData& masterData, OstravinsXorShift& random,
                       const ActorParamContainer& offense, const ActorParamContainer& defense,
                       const OstravinsBattleDefine& defines);
    static void SetStAilmentBuff(const ActorParamContainer& offense, const ActorParamContainer& defense,
                                 std::uint8_t type, std::int32_t resistStepPer, std::int32_t& raiseBuff,
                                 std::int32_t& resistBuff);
    static std::int32_t CalcElementValue(std::int32_t offenseBase, std::int32_t skillAtkValue,
                                         std::int32_t skillRegistPer, std::int32_t defenseBase);
    // Touches Damage alone: a random of 25 gives 1025, and the flags keep what they held.
    void CalcAndSetHitResult(std::int32_t random) { Damage = random + 1000; }

private:
    void CalcDamage(OstravinsXorShift& random, ActorParamContainer& offense, ActorParamContainer& defense,
                    const AttackParameter& action, const OstravinsBattleDefine& defines, std::int32_t elementValue,
                    std::int32_t killer);
    void CalcKnockBack(const ActorParamContainer& defense, const AttackParameter& action,
                       const OstravinsBattleDefine& defines);
};

/// The damage arithmetic. The same parameters and the same random numbers give the same hit on every client, so the
/// order of the draws and the place of every division are fixed.
class OstravinsDamageParameter {
public:
    // Numbered differently from the damage sources tested below: Item is 3 here, while source 3 is
    // a building and an item is 4. Do not cast one into the other.
    enum class AttackType : int { NormalAttack, Skill, Magic, Item };

    // What a hit did.
    static constexpr std::int32_t MissAttribute = 1;
    static constexpr std::int32_t CriticalAttribute = 2;
    static constexpr std::int32_t KillerAttribute = 4;
    static constexpr std::int32_t WeakAttribute = 8;
    static constexpr std::int32_t HealAttribute = 16;
    static constexpr std::int32_t WinceAttribute = 32;
    static constexpr std::int32_t KnockBackAttribute = 64;
    static constexpr std::int32_t BlowAttribute = 128;
    static constexpr std::int32_t BackAttackAttribute = 256;
    static constexpr std::int32_t GuardAttribute = 512;
    static constexpr std::int32_t FaintAttribute = 1024;
    static constexpr std::int32_t StHealAttribute = 2048;
    static constexpr std::int32_t FaintForceFinishAttribute = 4096;
    static constexpr std::int32_t ResistAttribute = 8192;
    static constexpr std::int32_t BarrierAttribute = 16384;
    static constexpr std::int32_t DrainAttribute = 32768;
    static constexpr std::int32_t MinimumKnockBackAttribute = 65536;
    static constexpr std::int32_t HealDispOff = 131072;
    // The highest bit of this set, 1 << 18. A further flag would take 524288, needs a field wider
    // than a byte and has to join the OR in Attribute().
    static constexpr std::int32_t BarrierBreakAttribute = 262144;

    // What a heal cures.
    static constexpr std::int32_t PoisonAttribute = 1;
    static constexpr std::int32_t ParalysisAttribute = 2;
    static constexpr std::int32_t DarknessAttribute = 4;
    static constexpr std::int32_t CurseAttribute = 8;
    static constexpr std::int32_t SilenceAttribute = 16;
    static constexpr std::int32_t SealAttribute = 32;
    // Curing a faint is 64 here; in the hit set 64 is a knockback, and the faint itself is 1024.
    static constexpr std::int32_t FaintHealAttribute = 64;
    static constexpr std::int32_t SkillBuffHealAttribute = 128;
    static constexpr std::int32_t ItemBuffHealAttribute = 256;
    static constexpr std::int32_t SpBuffHealAttribute = 512;
    static constexpr std::int32_t SkillDebuffHealAttribute = 1024;
    static constexpr std::int32_t ItemDebuffHealAttribute = 2048;
    static constexpr std::int32_t SpDebuffHealAttribute = 4096;

    static constexpr int ElementFire = 0, ElementWater = 1, ElementWind = 2, ElementEarth = 3, ElementLight = 4,
                         ElementDark = 5, ElementMax = 6;
    // Accessories take WeaponAccessoriesNum slots in a row, 4, 5 and 6, so WeaponMax is 4 + 3 = 7.
    // Another accessory slot means raising both numbers.
    static constexpr int WeaponRight = 0, WeaponLeft = 1, WeaponBody = 2, WeaponHead = 3, WeaponAccessories = 4,
                         WeaponAccessoriesNum = 3, WeaponMax = 7;

    static constexpr bool IsNormalAttack(std::uint8_t damageSource) { return damageSource == 0; }
    static constexpr bool IsSkillSource(std::uint8_t damageSource) { return damageSource == 1; }
    static constexpr bool IsMagicSource(std::uint8_t damageSource) { return damageSource == 2; }
    static constexpr bool IsBuildingSource(std::uint8_t damageSource) { return damageSource == 3; }
    static constexpr bool IsItemSource(std::uint8_t damageSource) { return damageSource == 4; }
    static constexpr bool IsPhysicDamage(std::uint8_t damageAttribute) { return damageAttribute == 0; }
    // Two codes count as magic, and a code above 2 is neither physical nor magic, so this is not
    // the opposite of IsPhysicDamage.
    static constexpr bool IsMagicDamage(std::uint8_t damageAttribute) {
        return damageAttribute == 1 || damageAttribute == 2;
    }

    using DamageResult = OstravinsDamageParameter_DamageResult;
};

}  // namespace Ostravins
