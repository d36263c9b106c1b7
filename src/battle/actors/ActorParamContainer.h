#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "battle/actors/ActorParameter.h"
#include "battle/actors/PlayerWeaponInfo.h"
#include "engine/Ref.h"
#include "gameplay_common/OstravinsXorShift.h"

class StAilmentController;
class StatusEffectContainer;
class TableContainer;

namespace Ostravins {

enum class EquipParts : int;
enum class PassiveSourceType : int;
namespace Master {
struct BattlePowerCalcParam;
}

/// Everything that decides an actor's combat numbers, and those numbers: job or monster, equipment and its runes,
/// sub-equipment, passives, food, buffs and ailments.
class ActorParamContainer {
public:
    /// What an actor's hits and defence can do besides; bits.
    struct DamageOption {
        static constexpr std::int32_t CriticalWince = 1, ForceHealFaint = 2;
    };
    using Subweapon = ActorParamContainer_Subweapon;

    ActorParamContainer(bool isEnableWeapon, std::int32_t perLimit, std::int32_t twoWeaponReducePercent,
                        std::uint32_t randSeed);

    // --- what it is made of; `Calculation` works changes in
    void SetBaseParameter(::Ostravins::ActorType actorType, std::uint32_t baseId, std::uint32_t level,
                          const TableContainer& table);
    /// Without id or level the part is empty.
    void SetEquipment(EquipParts part, std::uint32_t id, std::uint32_t level, std::uint32_t awakeLevel,
                      std::uint32_t compositeLevel, const TableContainer& table);
    void RemoveEquipment(EquipParts part);
    /// Some runes count once, however many there are.
    void SetRune(EquipParts part, std::int32_t index, std::uint32_t id, const TableContainer& table);
    void RemoveRune(EquipParts part, std::int32_t index);
    void AddPassive(PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex, std::uint32_t id,
                    std::uint32_t level, const TableContainer& table);
    void AddPassive(PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex,
                    std::int64_t passiveCompositeKey, const TableContainer& table);
    void RemovePassive(PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex);
    void SetFood(std::uint32_t foodId, const TableContainer& table);
    void ResetFood() { SetIsEnableFood(false); }
    void SetOffenseOption(std::int32_t option, bool enable) { SetOption(offenseOption, option, enable); }
    void SetDefenseOption(std::int32_t option, bool enable) { SetOption(defenseOption, option, enable); }
    std::int32_t OffenseOption() const { return offenseOption; }
    std::int32_t DefenseOption() const { return defenseOption; }
    static bool IsCriticalWince(std::int32_t offenseOption, std::int32_t defenseOption) {
        return offenseOption & defenseOption & DamageOption::CriticalWince;
    }
    static bool IsForceHealFaint(std::int32_t defenseOption) { return defenseOption & DamageOption::ForceHealFaint; }
    void SetCurrentMapId(std::uint32_t mapId);
    void SetRandSeed(std::uint32_t seed) { calcDamageRandom.ResetSeed(seed); }

    // --- what comes of it
    /// Composes the three sets anew, with full HP.
    void Calculation(bool includeFoodParam);
    /// The same for somebody who is in a fight: he stays as hurt as he is.
    void Recalculation(bool includeFoodParam);
    void Recalculation(const Master::MasterParameter& masterParameter, bool isChangeHp, bool includeFoodParam);
    /// Works what holds at this moment into ActualParameter; before every hit and heal.
    void CalcDamageParam(RoomFrame battleFrame, UseDamageEquipParamType equipMode);
    /// A bullet takes its shooter's numbers.
    void SetBullet(ActorParamContainer& ownerParam, RoomFrame battleFrame);
    void GetAttackAttribute(UseDamageEquipParamType damageType, bool isGetFromBaseParam,
                            AttackAttribute& attackAttribute, std::int32_t& elementValue, std::int32_t& killer) const;
    /// The passives that the owner has for what it spawns.
    void ApplyOwnerPassive(const ActorParamContainer& owner, std::uint32_t masterId);
    /// Names the buffs that meeting a boss gives, the first time only.
    void ApplyActivateBossEncount(const std::function<void(std::uint32_t)>& callback);
    void CalcBattlePower(const Master::BattlePowerCalcParam& calcParam);
    std::uint32_t GetBattlePower() const { return battlePower; }
    /// What values are worth; with passives, what these add to them.
    static std::int32_t GetCorrectionParam(BaseParameter baseParam,
                                           const std::array<StatusEffectValue, 126>* passiveParams,
                                           bool isIgnoreElement, const Master::BattlePowerCalcParam& calcParam);

    /// The set of the last CalcDamageParam. Its HP are full: the current ones stand in the total set.
    ::Ostravins::ActorParameter& ActualParameter() { return actualParameter; }
    const ::Ostravins::ActorParameter& ActualParameter() const { return actualParameter; }
    ::Ostravins::ActorParameter& ActorParameter(UseDamageEquipParamType type);
    ::Ostravins::ActorParameter& GetTotalParameter() { return parameters[0]; }
    const ::Ostravins::ActorParameter& GetTotalParameter() const { return parameters[0]; }
    void SetTotalParameter(const ::Ostravins::ActorParameter& param) { parameters[0] = param; }
    ::Ostravins::JobParameter& JobParameter() { return jobParameter; }
    const ::Ostravins::JobParameter& JobParameter() const { return jobParameter; }
    /// By part of the body; none for actors without equipment.
    std::span<const PlayerWeaponInfo> WeaponParameters() const { return weaponParameters; }
    ::StatusEffectContainer& StatusEffectContainer() const { return *statusEffects; }
    ::StAilmentController& StAilmentController() const { return *stAilments; }
    OstravinsXorShift& CalcDamageRandom() { return calcDamageRandom; }
    Subweapon& SubWeapon() { return subweapon; }
    std::uint32_t BaseId() const { return baseId; }
    ::Ostravins::ActorType ActorType() const { return actorType; }
    bool IsTwoWeapon() const { return isTwoWeapon; }
    bool IsIncludeFoodParam() const { return isIncludeFoodParam; }

    PROPERTY(std::int32_t, DamageCalcLevel, 0)
    PROPERTY(std::uint32_t, Level, 0)
    PROPERTY(bool, IsEnableFood, false)
    PROPERTY(RoomFrame, QuestStartTime, {})

private:
    static void SetOption(std::int32_t& options, std::int32_t option, bool enable) {
        options = enable ? options | option : options & ~option;
    }
    PlayerWeaponInfo* Weapon(EquipParts part);
    void ApplyBiggerParameterChange(::Ostravins::ActorParameter& target, const StatusEffectValue& mndToInt,
                                    const StatusEffectValue& tecToStr) const;

    std::uint32_t baseId = 0;
    ::Ostravins::ActorType actorType{};
    std::int32_t offenseOption = 0, defenseOption = 0;
    ::Ostravins::ActorParameter actualParameter;
    std::array<::Ostravins::ActorParameter, 3> parameters;  // by UseDamageEquipParamType
    ::Ostravins::JobParameter jobParameter;
    std::vector<PlayerWeaponInfo> weaponParameters;
    engine::Own<::StatusEffectContainer> statusEffects;
    engine::Own<::StAilmentController> stAilments;
    OstravinsXorShift calcDamageRandom{0};
    std::array<StatusEffectValue, 126> applyPassivesTmp{};
    Subweapon subweapon;
    std::int32_t twoWeaponReducePercent;
    std::uint32_t battlePower = 0;
    std::uint32_t foodId = 0;
    bool isIncludeFoodParam = false;
    bool isPassiveBossEncount = false;
    bool isTwoWeapon = false;
};

}  // namespace Ostravins
