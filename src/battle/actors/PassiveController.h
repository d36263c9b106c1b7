#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "battle/world/StatusEffectValue.h"
#include "engine/Ref.h"

class TableContainer;

namespace Ostravins {
struct ActorParamContainer_Subweapon;
struct ActorParameter;

enum class PassiveSourceType : int { None, JobSkill, Equipment, SkillRune, Food };
}  // namespace Ostravins

/// The passive effects of an actor, from its job, equipment, runes and food, and their sums by kind of effect.
class PassiveController {
public:
    /// One effect of one passive.
    struct PassiveData {
        static constexpr std::int32_t LimitTriggerCount = 1;

        bool IsEnabled = false;
        Ostravins::PassiveSourceType SourceType{};
        std::uint32_t SourceId = 0;
        std::int32_t SourceIndex = 0;
        std::uint32_t ConditionType = 0;
        std::int32_t ConditionValue = 0;
        std::uint32_t EffectType = 0;
        std::int8_t EffectValueType = 0;
        std::int32_t EffectValue = 0;
        std::uint64_t TargetJobs = 0;    // a bit for each job, 0: any
        std::uint32_t TargetWeapon = 0;  // a bit for each type of equipment, 0: any
        std::int32_t curRiseCount = 0;
        std::int32_t limitCount = LimitTriggerCount;

        bool CheckEnabled(std::uint32_t curJobId, std::int32_t curEquip);
        bool IsLimit() const { return curRiseCount >= limitCount; }
        void Rise() { ++curRiseCount; }
        void ResetCount() { curRiseCount = 0; }
    };
    using PassiveDatas = std::vector<PassiveData>;

    explicit PassiveController(std::int32_t perLimit) : propertyPerLimit(perLimit) {
        statusEffectValues.fill({100, 0});
    }

    void Set(Ostravins::PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex,
             std::uint32_t passiveId, std::uint32_t level, const TableContainer& tableContainer);
    /// Heals that it triggers stay.
    void Remove(Ostravins::PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex);
    /// Passives for what the actor spawns, and triggered heals, stay.
    void Reset();

    /// Without sub-equipment, passives that ask for some do not count.
    void SetTotalEquipPassiveValues(const Ostravins::ActorParamContainer_Subweapon* subWeaponInfo) {
        CalclationPassiveValues(statusEffectValues, Ostravins::PassiveSourceType::None, subWeaponInfo);
    }
    /// Sums the passives of one source; None: of all.
    void CalclationPassiveValues(StatusEffectValues values, Ostravins::PassiveSourceType sourceType,
                                 const Ostravins::ActorParamContainer_Subweapon* subWeapon);
    void GetStatusEffectValues(Ostravins::PassiveSourceType sourceType, StatusEffectValues values) {
        CalclationPassiveValues(values, sourceType, nullptr);
    }
    ConstStatusEffectValues GetStatusPassiveDatas() const { return statusEffectValues; }
    void Copy(StatusEffectValues values) const;
    std::int32_t GetValue(std::uint32_t type) const;
    std::int32_t GetPercent(std::uint32_t type) const;

    // Passives that are looked at when they are needed.
    /// Those whose condition value is above `value`.
    void GetStatusPassiveLess(StatusEffectValues result, std::uint32_t conditionType, std::int64_t value) const;
    /// Those whose condition value is not above it; with `isMode` those of the weapon.
    void GetStatusPassiveGreater(StatusEffectValues result, std::uint32_t conditionType, std::int64_t value,
                                 bool isMode) const;
    /// For what the actor spawns. Leaves `result` alone when there is nothing for it.
    void GetStatusPassiveSpawnApply(StatusEffectValues result, std::uint32_t masterId) const;
    const PassiveDatas& GetActivateBossEncountDatas() const { return bossEncountCheckCondtionEffectDatas; }

    /// Heals that are triggered by low HP; each comes once until it is reset.
    void RiseLimitedTriggerEffects(const Ostravins::ActorParameter& actorParameter, std::uint32_t conditionType,
                                   const std::function<void(const PassiveData&)>& onRiseCallback);
    void ResetLimitedTriggerEffects();

    PROPERTY(std::uint32_t, CurBaseId, 0)
    PROPERTY(std::int32_t, CurEquipBitSet, 0)
    PROPERTY(std::int32_t, PerLimit, 0)
    PROPERTY(std::uint32_t, MapId, 0)
    PROPERTY(std::uint32_t, Level, 0)

private:
    PassiveDatas& ListFor(std::uint32_t condition, std::int32_t conditionValue);
    bool IsApplied(const PassiveData& passive, const Ostravins::ActorParamContainer_Subweapon* subWeapon) const;

    PassiveDatas equipStatusEffectDatas;
    PassiveDatas calcDamageCheckConditionEffectDatas;
    PassiveDatas updateCheckCondtionEffectDatas, weaponCheckCondtionEffectDatas;
    std::map<std::uint32_t, PassiveDatas> spawnApplyCheckCondtionEffectDatas;  // 0: for whatever is spawned
    PassiveDatas bossEncountCheckCondtionEffectDatas;
    PassiveDatas limitedTriggerStatusEffectDatas;
    std::array<StatusEffectValue, 126> statusEffectValues;
};
