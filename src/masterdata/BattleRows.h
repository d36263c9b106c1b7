#pragma once
// The rules of battle: constants, parameters, ailments, status effects and buffs.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define SYSTEM_DEFINES_MASTER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(int32_t, CorrectionFactorHp) COLUMN(int32_t, CorrectionFactorGuard) \
    COLUMN(int32_t, CorrectionFactorPower) COLUMN(int32_t, CorrectionFactorMagic) \
    COLUMN(int32_t, CorrectionFactorDefense) COLUMN(int32_t, CorrectionFactorMind) \
    COLUMN(int32_t, CorrectionFactorTechnique) COLUMN(int32_t, CorrectionFactorCritical) \
    COLUMN(int32_t, CorrectionFactorFireAttack) COLUMN(int32_t, CorrectionFactorWaterAttack) \
    COLUMN(int32_t, CorrectionFactorWindAttack) COLUMN(int32_t, CorrectionFactorEarthAttack) \
    COLUMN(int32_t, CorrectionFactorLightAttack) COLUMN(int32_t, CorrectionFactorDarkAttack) \
    COLUMN(int32_t, CorrectionFactorFireDef) COLUMN(int32_t, CorrectionFactorWaterDef) \
    COLUMN(int32_t, CorrectionFactorWindDef) COLUMN(int32_t, CorrectionFactorEarthDef) \
    COLUMN(int32_t, CorrectionFactorLightDef) COLUMN(int32_t, CorrectionFactorDarkDef) \
    COLUMN(int16_t, PassivePerMax) COLUMN(uint16_t, SecondsToResetShopMenu) COLUMN(uint16_t, GemsToResetShopMenu) \
    COLUMN(uint16_t, RowsShopMenuInGold) COLUMN(uint32_t, MagicKeyID) COLUMN(uint16_t, QuestReviveCost) \
    COLUMN(uint16_t, SkillResetGemCost) COLUMN(uint32_t, AwakenStoneID) COLUMN(uint16_t, QuestRecruitableRemainTime) \
    COLUMN(uint16_t, RoutineConnectionInterval) COLUMN(uint16_t, BattleRoutineInterval) \
    COLUMN(uint16_t, CrystalPointLimit) COLUMN(uint8_t, FriendCount) COLUMN(uint16_t, QuestContinueCost) \
    ARRAY(uint16_t, TutorialMilestoneLevel) TEXT(CreditAddress) TEXT(CopywriterAddress) TEXT(TwitterAddress) \
    TEXT(YoutubeAddress)
struct SystemDefinesMaster { ROW(SystemDefinesMaster, SYSTEM_DEFINES_MASTER_COLUMNS) };

#define BATTLE_DEFINES_MASTER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, FaintId) COLUMN(int32_t, KillerRate) COLUMN(int32_t, GuardRate) \
    COLUMN(int32_t, RandomMin) COLUMN(int32_t, RandomMax) COLUMN(int32_t, CriConvert) \
    COLUMN(int32_t, CriticalDefault) COLUMN(int32_t, CriDefRate) COLUMN(int32_t, DefRate) \
    COLUMN(int32_t, CalcLevelMax) COLUMN(int32_t, LevelRate) COLUMN(int16_t, MinDamage) \
    COLUMN(uint8_t, ReviveHpType) COLUMN(uint8_t, ReviveHpValue) COLUMN(int32_t, FramePerSec) \
    COLUMN(int32_t, RegeneInterval) COLUMN(int32_t, BaseRecoveryRadius) COLUMN(int32_t, BaseRecoveryWait) \
    COLUMN(int32_t, JobLevelMax) COLUMN(int32_t, PickingPointRepopTimeMin) COLUMN(int32_t, PickingPointRepopTimeMax) \
    COLUMN(int32_t, EnemyDropPartyRatio1) COLUMN(int32_t, EnemyDropPartyRatio2) \
    COLUMN(int32_t, EnemyDropPartyRatio3) COLUMN(int32_t, EnemyDropPartyRatio4) \
    COLUMN(int32_t, KnockbackWeightRatio) COLUMN(int32_t, KnockbackMinSpeed) COLUMN(int32_t, KnockbackMaxActionDist) \
    COLUMN(int32_t, BlowWeightRatio) COLUMN(int32_t, BlowMaxActionDist) COLUMN(int32_t, WorldPartyMemberMax) \
    COLUMN(int32_t, WorldPartyMemberMin) COLUMN(int32_t, WorldPartyAutoMatchingLevelDiff) \
    COLUMN(int32_t, WorldPlayerSearchFinishDistance) COLUMN(int8_t, StAilmentResistStepMax) \
    COLUMN(int8_t, StAilmentResistStepPer) COLUMN(uint8_t, TwoWeaponReducePercent) COLUMN(uint8_t, TreasureLimit1) \
    ARRAY(uint16_t, BuffIconOrderIds) ARRAY(uint8_t, QuestTreasureBoxTypeRate) \
    ARRAY(std::string, GateOstravinEquipments) COLUMN(uint8_t, TreasureLimit2) COLUMN(uint8_t, ReviveInvincibleTime) \
    ARRAY(uint16_t, AutoHealParamsDefault) ARRAY(uint16_t, AutoHealParamsQuestBase) \
    ARRAY(uint16_t, AutoHealParamsWorldBase) ARRAY(uint32_t, AppearNoticeEnemyId) \
    ARRAY(uint8_t, ContinueFlowLimitTime)
struct BattleDefinesMaster { ROW(BattleDefinesMaster, BATTLE_DEFINES_MASTER_COLUMNS) };

#define BUILTIN_DEFINES_MASTER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint8_t, DefaultBgmVolume) COLUMN(uint8_t, DefaultSeVolume) \
    COLUMN(uint8_t, DefaultVoiceVolume)
struct BuiltinDefinesMaster { ROW(BuiltinDefinesMaster, BUILTIN_DEFINES_MASTER_COLUMNS) };

#define BATTLE_POWER_CALC_PARAM_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, Id) COLUMN(int32_t, CorrectionFactorHp) COLUMN(int32_t, CorrectionFactorGuard) \
    COLUMN(int32_t, CorrectionFactorPower) COLUMN(int32_t, CorrectionFactorMagic) \
    COLUMN(int32_t, CorrectionFactorDefense) COLUMN(int32_t, CorrectionFactorMind) \
    COLUMN(int32_t, CorrectionFactorTechnique) COLUMN(int32_t, CorrectionFactorCritical) \
    COLUMN(int32_t, CorrectionFactorFireAttack) COLUMN(int32_t, CorrectionFactorWaterAttack) \
    COLUMN(int32_t, CorrectionFactorWindAttack) COLUMN(int32_t, CorrectionFactorEarthAttack) \
    COLUMN(int32_t, CorrectionFactorLightAttack) COLUMN(int32_t, CorrectionFactorDarkAttack) \
    COLUMN(int32_t, CorrectionFactorFireDef) COLUMN(int32_t, CorrectionFactorWaterDef) \
    COLUMN(int32_t, CorrectionFactorWindDef) COLUMN(int32_t, CorrectionFactorEarthDef) \
    COLUMN(int32_t, CorrectionFactorLightDef) COLUMN(int32_t, CorrectionFactorDarkDef)
struct BattlePowerCalcParam { ROW(BattlePowerCalcParam, BATTLE_POWER_CALC_PARAM_COLUMNS) };

#define MASTER_PARAMETER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(int64_t, HP) COLUMN(int32_t, Str) COLUMN(int32_t, Def) COLUMN(int32_t, Int) \
    COLUMN(int32_t, Mnd) COLUMN(int32_t, Tec) COLUMN(int32_t, Cri) COLUMN(int16_t, Grd) COLUMN(int16_t, FireAttack) \
    COLUMN(int16_t, WaterAttack) COLUMN(int16_t, WindAttack) COLUMN(int16_t, EarthAttack) \
    COLUMN(int16_t, LightAttack) COLUMN(int16_t, DarkAttack) COLUMN(int16_t, FireResist) \
    COLUMN(int16_t, WaterResist) COLUMN(int16_t, WindResist) COLUMN(int16_t, EarthResist) \
    COLUMN(int16_t, LightResist) COLUMN(int16_t, DarkResist) COLUMN(int16_t, KnockBackResist) \
    COLUMN(int16_t, KnockBackDef) COLUMN(uint16_t, FaintResist) COLUMN(uint16_t, Killer)
struct MasterParameter { ROW(MasterParameter, MASTER_PARAMETER_COLUMNS) };

#define DAMAGE_PARAM_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, DamageParamId) COLUMN(uint8_t, DamageAttribute) COLUMN(alignas(4) uint8_t, DamageSource) \
    COLUMN(alignas(4) uint16_t, Killer) COLUMN(int16_t, StrPer) COLUMN(int16_t, DefPer) COLUMN(int16_t, IntPer) \
    COLUMN(int16_t, MndPer) COLUMN(int16_t, TecPer) COLUMN(int16_t, CriValue) COLUMN(int16_t, FireAttack) \
    COLUMN(int16_t, WaterAttack) COLUMN(int16_t, WindAttack) COLUMN(int16_t, EarthAttack) \
    COLUMN(int16_t, LightAttack) COLUMN(int16_t, DarkAttack) COLUMN(int16_t, DamageValue) COLUMN(int16_t, GrdPer) \
    COLUMN(int8_t, IsSkipDamage) COLUMN(uint8_t, WinceValue) COLUMN(uint8_t, KnockbackValue) \
    COLUMN(uint8_t, FaintValue) COLUMN(uint8_t, KnockbackPower) COLUMN(uint8_t, IsUseHitEffectTrigger) \
    COLUMN(uint32_t, StAilmentId) COLUMN(uint32_t, HateId) COLUMN(uint32_t, HitEffectId) \
    COLUMN(uint8_t, HitEffectTrigger) COLUMN(uint8_t, HitShakeCamera) COLUMN(uint8_t, HitBuffLevel) \
    COLUMN(uint8_t, HitBuffTarget) COLUMN(uint32_t, HitSoundId) COLUMN(uint32_t, HitBuffDataID) \
    COLUMN(uint32_t, DamageOption)
struct DamageParamMasterData { ROW(DamageParamMasterData, DAMAGE_PARAM_MASTER_DATA_COLUMNS) };

#define HATE_PARAM_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, HateId) COLUMN(uint8_t, Type) COLUMN(uint8_t, EffectTrigger) COLUMN(int16_t, HateValue) \
    COLUMN(int16_t, HatePer) COLUMN(int16_t, CriValue) COLUMN(int16_t, CriPer) COLUMN(int16_t, MgkValue) \
    COLUMN(int16_t, MgkPer) COLUMN(int16_t, TecValue) COLUMN(int16_t, TecPer) COLUMN(uint32_t, EffectId) \
    COLUMN(uint32_t, EffectDelay) COLUMN(uint32_t, SoundId) COLUMN(uint32_t, SoundDelay)
struct HateParamMasterData { ROW(HateParamMasterData, HATE_PARAM_MASTER_DATA_COLUMNS) };

#define HEAL_PARAM_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, ActionId) COLUMN(uint8_t, DamageSource) COLUMN(int8_t, IsOnlySt) COLUMN(int16_t, MndPer) \
    COLUMN(int16_t, DamageValue) COLUMN(uint8_t, HitEffectTrigger) COLUMN(int32_t, HealTarget) \
    COLUMN(uint32_t, HateId) COLUMN(uint32_t, HitEffectId) COLUMN(uint32_t, HitEffectDelay) \
    COLUMN(uint32_t, HitSoundId) COLUMN(uint32_t, HitSoundDelay)
struct HealParamMasterData { ROW(HealParamMasterData, HEAL_PARAM_MASTER_DATA_COLUMNS) };

#define ST_AILMENT_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, StAilmentId) COLUMN(uint8_t, Type) COLUMN(alignas(4) uint8_t, Possibility) COLUMN(uint8_t, Time) \
    COLUMN(uint8_t, Interval) COLUMN(int32_t, Value) COLUMN(int32_t, Value2) COLUMN(int32_t, Value3)
struct StAilmentMasterData { ROW(StAilmentMasterData, ST_AILMENT_MASTER_DATA_COLUMNS) };

#define ST_AILMENT_ICON_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, Type) TEXT(Icon)
struct StAilmentIconMasterData { ROW(StAilmentIconMasterData, ST_AILMENT_ICON_MASTER_DATA_COLUMNS) };

#define STATUS_EFFECT_MASTER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) ARRAY(uint16_t, Types) ARRAY(int8_t, ValueTypes) ARRAY(int32_t, Values)
struct StatusEffectMaster { ROW(StatusEffectMaster, STATUS_EFFECT_MASTER_COLUMNS) };

// Key: buff id << 16 | level.
#define BUFF_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, BuffId) COLUMN(uint8_t, Time) COLUMN(uint8_t, Possibility) COLUMN(uint8_t, HitEffectTrigger) \
    COLUMN(uint8_t, EffectType) ARRAY(uint32_t, StatusEffectIds) COLUMN(uint32_t, HitEffectId) \
    COLUMN(uint32_t, HitEffectDelay) COLUMN(uint32_t, HitSeId) COLUMN(uint32_t, HitSeDelay)
struct BuffMasterData { ROW(BuffMasterData, BUFF_MASTER_DATA_COLUMNS) };

#define BUFF_ICON_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, Type) ARRAY(std::string, Skill) ARRAY(std::string, Cocking) ARRAY(std::string, Item) \
    COLUMN(uint16_t, orderId)
struct BuffIconMasterData { ROW(BuffIconMasterData, BUFF_ICON_MASTER_DATA_COLUMNS) };

#define PASSIVE_ICON_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Type) ARRAY(uint32_t, Skill) ARRAY(uint32_t, Cocking) ARRAY(uint32_t, Item)
struct PassiveIconMasterData { ROW(PassiveIconMasterData, PASSIVE_ICON_MASTER_DATA_COLUMNS) };

}  // namespace Ostravins::Master
