#include "battle/actors/ActorParamContainer.h"

#include <algorithm>

#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"

namespace Ostravins {

using Condition = Master::StatusEffectConditionType;
using Kind = Master::StatusEffectType;
using BuffCategory = ::StatusEffectContainer::BuffCategory;

ActorParamContainer::ActorParamContainer(bool isEnableWeapon, std::int32_t perLimit,
                                         std::int32_t twoWeaponReducePercent, std::uint32_t randSeed)
    : weaponParameters(isEnableWeapon ? static_cast<std::size_t>(EquipParts::Max) : 0),
      statusEffects(engine::MakeOwn<::StatusEffectContainer>(randSeed, perLimit)),
      stAilments(engine::MakeOwn<::StAilmentController>()),
      twoWeaponReducePercent(twoWeaponReducePercent) {}

void ActorParamContainer::SetBaseParameter(::Ostravins::ActorType type, std::uint32_t id, std::uint32_t level,
                                           const TableContainer& table) {
    jobParameter.Reset();
    baseId = id;
    actorType = type;
    SetLevel(level);
    std::uint32_t passiveBaseId = id;
    std::uint64_t parameterId = 0;
    switch (type) {
        case ActorType::Player: {
            Master::JobLevelTable jobLevel;
            table.GetJobLevelData(id, level, jobLevel);
            parameterId = jobLevel.Level;
            Master::JobList job;
            table.GetJobList(id, job);
            passiveBaseId = job.JobNumber;
            break;
        }
        case ActorType::Enemy: {
            Master::EnemyTuningData enemy;
            table.GetEnemyTuningData(id, level, enemy);
            parameterId = enemy.ID;
            break;
        }
        case ActorType::Building: {
            Master::BuildingTuningData building;
            table.GetBuildingTuningData(id, level, building);
            parameterId = building.Id;
            GetTotalParameter().SlipDamage = building.SlipDamage;
            GetTotalParameter().SpeciesType = SpeciesType::Building;
            break;
        }
        case ActorType::SummonMonster: {
            Master::SummonMonsterTuningData monster;
            table.GetSummonMonsterTuningData(id, level, monster);
            parameterId = monster.Id;
            GetTotalParameter().SlipDamage = monster.SlipDamage;
            break;
        }
        default: break;
    }
    for (::PassiveController* passives : {&statusEffects->PassiveController(), &statusEffects->FoodController()}) {
        passives->SetLevel(level);
        passives->SetCurBaseId(passiveBaseId);
    }
    Master::MasterParameter parameter;
    if (parameterId == 0) return;
    table.GetMasterParameter(parameterId, parameter);
    jobParameter.SetFromMaster(parameter);
}

PlayerWeaponInfo* ActorParamContainer::Weapon(EquipParts part) {
    const auto index = static_cast<std::size_t>(part);
    return index < weaponParameters.size() ? &weaponParameters[index] : nullptr;
}

void ActorParamContainer::SetEquipment(EquipParts part, std::uint32_t id, std::uint32_t level, std::uint32_t awakeLevel,
                                       std::uint32_t compositeLevel, const TableContainer& table) {
    PlayerWeaponInfo* const weapon = Weapon(part);
    if (!weapon) return;
    if (id == 0 || level == 0) return weapon->SetEmpty();
    Master::EquipList equipData;
    Master::EquipUpgradeMaterial upgradeData;
    table.GetEquipment(id, equipData);
    table.GetEquipmentUpgradeData(id, level, upgradeData);
    weapon->SetEquipInfo(id, level, awakeLevel, compositeLevel, equipData, upgradeData, table);
    for (const PlayerSkillData& skill : weapon->SkillDatas)
        if (skill.SkillType == 2)
            AddPassive(PassiveSourceType::Equipment, id, static_cast<std::int32_t>(part), skill.SkillId,
                       skill.SkillLevel, table);
}

void ActorParamContainer::RemoveEquipment(EquipParts part) {
    PlayerWeaponInfo* const weapon = Weapon(part);
    if (!weapon) return;
    RemovePassive(PassiveSourceType::Equipment, weapon->Id, static_cast<std::int32_t>(part));
    for (std::int32_t slot = 0; slot < PlayerWeaponInfo::EquipRuneMax; ++slot)
        RemovePassive(PassiveSourceType::SkillRune, static_cast<std::uint32_t>(part), slot);
    weapon->SetEmpty();
}

void ActorParamContainer::SetRune(EquipParts part, std::int32_t index, std::uint32_t id, const TableContainer& table) {
    PlayerWeaponInfo* const weapon = Weapon(part);
    // The list may be another player's, as the server has it.
    if (id == 0 || !weapon || index < 0 || index >= PlayerWeaponInfo::EquipRuneMax) return;
    Master::SkillRuneList rune;
    table.GetSkillRune(id, rune);
    const bool isPlaced = std::ranges::any_of(weaponParameters, [&](const PlayerWeaponInfo& other) {
        return std::ranges::count(other.SkillRuneIds, id) != 0;
    });
    if (rune.OverlapPropriety == 0 || !isPlaced)
        AddPassive(PassiveSourceType::SkillRune, static_cast<std::uint32_t>(part), index, rune.UniqueSkill,
                   rune.SkillLevel, table);
    weapon->SetRune(index, id);
}

void ActorParamContainer::RemoveRune(EquipParts part, std::int32_t index) {
    RemovePassive(PassiveSourceType::SkillRune, static_cast<std::uint32_t>(part), index);
    if (PlayerWeaponInfo* weapon = Weapon(part)) weapon->RemoveRune(index);
}

void ActorParamContainer::AddPassive(PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex,
                                     std::uint32_t id, std::uint32_t level, const TableContainer& table) {
    statusEffects->PassiveController().Set(sourceType, sourceId, sourceIndex, id, level, table);
}

void ActorParamContainer::AddPassive(PassiveSourceType sourceType, std::uint32_t sourceId, std::int32_t sourceIndex,
                                     std::int64_t key, const TableContainer& table) {
    AddPassive(sourceType, sourceId, sourceIndex, OstravinsSharedUtil::GetGroupIdFromCompositeKey(key),
               OstravinsSharedUtil::GetLevelFromCompositeKey(key), table);
}

void ActorParamContainer::RemovePassive(PassiveSourceType sourceType, std::uint32_t sourceId,
                                        std::int32_t sourceIndex) {
    statusEffects->PassiveController().Remove(sourceType, sourceId, sourceIndex);
}

void ActorParamContainer::SetFood(std::uint32_t id, const TableContainer& table) {
    SetIsEnableFood(id != 0);
    if (id == 0) return;
    ::PassiveController& food = statusEffects->FoodController();
    Master::FoodData row;
    // Players bring their meal along and are served it again when the battle starts: it counts once.
    if (id != foodId && table.GetFoodData(static_cast<std::uint16_t>(id), row)) {
        foodId = id;
        food.Reset();  // and takes the place of the one before
        std::int32_t index = 0;
        for (const std::uint32_t passiveId : row.PassiveIDsValue(table.FoodDataAccessor()))
            food.Set(PassiveSourceType::Food, id, index++, passiveId, 1, table);
    }
    food.SetTotalEquipPassiveValues(nullptr);
}

void ActorParamContainer::SetCurrentMapId(std::uint32_t mapId) {
    statusEffects->PassiveController().SetMapId(mapId);
    statusEffects->FoodController().SetMapId(mapId);  // some meals are for one place
}

::Ostravins::ActorParameter& ActorParamContainer::ActorParameter(UseDamageEquipParamType type) {
    const auto index = static_cast<std::size_t>(type);  // hits from the network name it too
    return parameters[index < parameters.size() ? index : 0];
}

void ActorParamContainer::Calculation(bool includeFoodParam) {
    isIncludeFoodParam = includeFoodParam;
    ::PassiveController& passives = statusEffects->PassiveController();
    for (::Ostravins::ActorParameter& parameter : parameters) {
        parameter.Reset();
        parameter.Add(jobParameter.BaseParameter, 100);
    }
    if (!weaponParameters.empty()) {
        const PlayerWeaponInfo& right = weaponParameters[static_cast<std::size_t>(EquipParts::RightHand)];
        const PlayerWeaponInfo& left = weaponParameters[static_cast<std::size_t>(EquipParts::LeftHand)];
        isTwoWeapon = right.equipType == EquipmentType::Sword && left.equipType == EquipmentType::Sword;
        if (isTwoWeapon) {
            const auto compose = [&](UseDamageEquipParamType hand, const PlayerWeaponInfo& sword) {
                ActorParameter(hand).Add(sword.Param, 100);
                for (std::size_t part = 2; part < weaponParameters.size(); ++part)
                    ActorParameter(hand).Add(weaponParameters[part].Param, twoWeaponReducePercent);
            };
            compose(UseDamageEquipParamType::RightHand, right);
            compose(UseDamageEquipParamType::LeftHand, left);
        }
        for (const PlayerWeaponInfo& weapon : weaponParameters) GetTotalParameter().Add(weapon.Param, 100);

        const std::int32_t equipBits = PlayerWeaponInfo::GetEquipBitSet(weaponParameters);
        passives.SetCurEquipBitSet(equipBits);
        statusEffects->FoodController().SetCurEquipBitSet(equipBits);
        const SubWeaponParameter& sum = subweapon.sum;
        for (::Ostravins::ActorParameter& parameter : parameters) {
            parameter.MaxHp += sum.Hp;
            parameter.Str += sum.Atk;
            parameter.Int += sum.Magic;
            parameter.Def += sum.Def;
            parameter.Mnd += sum.Mind;
            parameter.Tec += sum.Technique;
            parameter.Cri += sum.Cri;
        }
    }
    passives.SetTotalEquipPassiveValues(&subweapon);
    // A meal that was lost by a fall is still known, for its name.
    if (includeFoodParam && IsEnableFood()) statusEffects->GetCompositePassiveData(applyPassivesTmp);
    else statusEffects->GetPassiveData(applyPassivesTmp);
    for (::Ostravins::ActorParameter& parameter : parameters) parameter.ApplyStatusEffect(applyPassivesTmp);
    if (weaponParameters.empty()) return;
    for (::Ostravins::ActorParameter& parameter : parameters)
        ApplyBiggerParameterChange(parameter, applyPassivesTmp[Kind::MndToInt], applyPassivesTmp[Kind::TecToStr]);
}

void ActorParamContainer::Recalculation(bool includeFoodParam) {
    const std::int64_t hp = GetTotalParameter().Hp;
    Calculation(includeFoodParam);
    GetTotalParameter().Hp = hp;
}

void ActorParamContainer::Recalculation(const Master::MasterParameter& masterParameter, bool isChangeHp,
                                        bool includeFoodParam) {
    jobParameter.SetFromMaster(masterParameter);
    isChangeHp ? Calculation(includeFoodParam) : Recalculation(includeFoodParam);
}

void ActorParamContainer::ApplyBiggerParameterChange(
    ::Ostravins::ActorParameter& target, const StatusEffectValue& mndToInt, const StatusEffectValue& tecToStr) const {
    const ::Ostravins::ActorParameter &total = parameters[0], &right = parameters[1], &left = parameters[2];
    const std::int32_t baseMnd = isTwoWeapon ? std::max(right.Mnd, left.Mnd) : total.Mnd;
    const std::int32_t baseTec = isTwoWeapon ? std::max(right.Tec, left.Tec) : total.Tec;
    target.ApplyStatusEffectChange(mndToInt, Kind::MndToInt, baseMnd);
    target.ApplyStatusEffectChange(tecToStr, Kind::TecToStr, baseTec);
}

void ActorParamContainer::CalcDamageParam(RoomFrame battleFrame, UseDamageEquipParamType equipMode) {
    ActorParameter(equipMode).CopyTo(actualParameter);
    const ::Ostravins::ActorParameter& total = GetTotalParameter();
    const std::int64_t hpRate = total.MaxHp == 0 ? 100 : total.Hp * 100 / total.MaxHp;
    const auto apply = [&](const ::PassiveController& passives) {
        passives.GetStatusPassiveLess(applyPassivesTmp, Condition::HpLess, hpRate);
        actualParameter.ApplyStatusEffect(applyPassivesTmp);
        passives.GetStatusPassiveLess(applyPassivesTmp, Condition::AfterQuestStart,
                                      (battleFrame - QuestStartTime()) / OstravinsSharedUtil::FramePerSecond);
        actualParameter.ApplyStatusEffect(applyPassivesTmp);
    };
    apply(statusEffects->PassiveController());
    if (isIncludeFoodParam && IsEnableFood()) apply(statusEffects->FoodController());
    const BuffDatas buffs = statusEffects->GetCompositeBuffDatas(true, true, true);
    actualParameter.ApplyStatusEffect(buffs);
    actualParameter.ApplyRegist(buffs);
    ApplyBiggerParameterChange(actualParameter, buffs[Kind::MndToInt], buffs[Kind::TecToStr]);
}

void ActorParamContainer::SetBullet(ActorParamContainer& owner, RoomFrame battleFrame) {
    owner.CalcDamageParam(battleFrame, UseDamageEquipParamType::Total);
    AttackAttribute attribute;
    std::int32_t elementValue, killer;
    owner.GetAttackAttribute(UseDamageEquipParamType::Total, false, attribute, elementValue, killer);
    ::Ostravins::ActorParameter& total = GetTotalParameter();
    total = owner.actualParameter.Clone();
    total.SetBulletOption(attribute, elementValue, killer);
    total.Hp = total.MaxHp = 1;
    actorType = ActorType::Bullet;
}

void ActorParamContainer::GetAttackAttribute(UseDamageEquipParamType damageType, bool isGetFromBaseParam,
                                             AttackAttribute& attackAttribute, std::int32_t& elementValue,
                                             std::int32_t& killer) const {
    if (isGetFromBaseParam) {
        const ::Ostravins::ActorParameter& total = GetTotalParameter();
        attackAttribute = total.ElementAttribute;
        elementValue = total.ElementValue;
        killer = total.KillerTarget;
        return;
    }
    attackAttribute = AttackAttribute::Basic;
    elementValue = killer = 0;
    if (!weaponParameters.empty()) {
        const EquipParts hand =
            damageType == UseDamageEquipParamType::LeftHand ? EquipParts::LeftHand : EquipParts::RightHand;
        const BaseParameter& weapon = weaponParameters[static_cast<std::size_t>(hand)].Param;
        attackAttribute = weapon.baseAttribute;
        elementValue = weapon.ElementAttackValue;
        killer = weapon.KillerTarget;
    }
    const ::BuffController& skillBuffs = statusEffects->GetBuffController(BuffCategory::Skill);
    if (skillBuffs.BaseAttribute() == AttackAttribute::Basic) return;
    attackAttribute = skillBuffs.BaseAttribute();
    elementValue = skillBuffs.ElementValue();
}

void ActorParamContainer::ApplyOwnerPassive(const ActorParamContainer& owner, std::uint32_t masterId) {
    // An owner without such passives leaves the values alone, and what was last worked out here must not count again.
    for (StatusEffectValue& value : applyPassivesTmp) value.Reset(true);
    owner.statusEffects->PassiveController().GetStatusPassiveSpawnApply(applyPassivesTmp, masterId);
    GetTotalParameter().ApplyStatusEffect(applyPassivesTmp);
}

void ActorParamContainer::ApplyActivateBossEncount(const std::function<void(std::uint32_t)>& callback) {
    if (std::exchange(isPassiveBossEncount, true)) return;
    for (const ::PassiveController::PassiveData& passive :
         statusEffects->PassiveController().GetActivateBossEncountDatas())
        callback(static_cast<std::uint32_t>(passive.ConditionValue));
}

void ActorParamContainer::CalcBattlePower(const Master::BattlePowerCalcParam& calcParam) {
    BaseParameter sum = jobParameter.BaseParameter;
    sum.Add(subweapon.sum);
    for (const PlayerWeaponInfo& weapon : weaponParameters) sum.Add(weapon.Param);
    std::int32_t power = GetCorrectionParam(sum, nullptr, false, calcParam);
    std::array<StatusEffectValue, 126> passives;
    const auto add = [&](PassiveSourceType source, bool isIgnoreElement) {
        statusEffects->PassiveController().GetStatusEffectValues(source, passives);
        power += GetCorrectionParam(sum, &passives, isIgnoreElement, calcParam);
    };
    add(PassiveSourceType::JobSkill, true);
    add(PassiveSourceType::Equipment, false);
    add(PassiveSourceType::SkillRune, false);
    battlePower = static_cast<std::uint32_t>(power);
}

std::int32_t ActorParamContainer::GetCorrectionParam(
    BaseParameter param, const std::array<StatusEffectValue, 126>* passiveParams, bool isIgnoreElement,
    const Master::BattlePowerCalcParam& factors) {
    if (passiveParams) param.SetCorrectionParam(*passiveParams);
    std::int32_t power = static_cast<std::int32_t>(param.Hp * factors.CorrectionFactorHp / 100);
    const auto add = [&](std::int32_t value, std::int32_t factor) { power += value * factor / 100; };
    add(param.Str, factors.CorrectionFactorPower);
    add(param.Int, factors.CorrectionFactorMagic);
    add(param.Def, factors.CorrectionFactorDefense);
    add(param.Mnd, factors.CorrectionFactorMind);
    add(param.Tec, factors.CorrectionFactorTechnique);
    add(param.Cri, factors.CorrectionFactorCritical);
    add(param.Grd, factors.CorrectionFactorGuard);
    if (isIgnoreElement) return power;
    add(param.FireAttack, factors.CorrectionFactorFireAttack);
    add(param.WaterAttack, factors.CorrectionFactorWaterAttack);
    add(param.WindAttack, factors.CorrectionFactorWindAttack);
    add(param.EarthAttack, factors.CorrectionFactorEarthAttack);
    add(param.LightAttack, factors.CorrectionFactorLightAttack);
    add(param.DarkAttack, factors.CorrectionFactorDarkAttack);
    add(std::max(0, param.FireResist), factors.CorrectionFactorFireDef);
    add(std::max(0, param.WaterResist), factors.CorrectionFactorWaterDef);
    add(std::max(0, param.WindResist), factors.CorrectionFactorWindDef);
    add(std::max(0, param.EarthResist), factors.CorrectionFactorEarthDef);
    add(std::max(0, param.LightResist), factors.CorrectionFactorLightDef);
    add(std::max(0, param.DarkResist), factors.CorrectionFactorDarkDef);
    return power;
}

}  // namespace Ostravins
