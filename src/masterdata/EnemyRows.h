#pragma once
// Enemies, gimmicks, buildings, bullets and summoned monsters.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define ENEMY_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, MsgDescId) COLUMN(uint32_t, Origin) \
    COLUMN(uint8_t, Rank) COLUMN(uint8_t, SizeRank) COLUMN(int16_t, ModelSizeXRate) TEXT(Bundle) TEXT(ModelName) \
    COLUMN(int16_t, ModelSizeYRate) COLUMN(int16_t, ModelSizeZRate) COLUMN(uint16_t, ShadowSize) \
    COLUMN(int16_t, ShadowZOffset) COLUMN(uint16_t, Radius) COLUMN(uint16_t, DefenseHitSize) \
    COLUMN(uint16_t, Height) COLUMN(uint16_t, Weight) COLUMN(uint16_t, BlowWeight) COLUMN(uint8_t, SizeType) \
    COLUMN(int8_t, IsUseSilhouette) COLUMN(int8_t, IsNeedDestroyBlow) COLUMN(uint8_t, Species) \
    COLUMN(uint8_t, Rarity) COLUMN(int8_t, IsStopRepop) COLUMN(uint32_t, BgmNo) COLUMN(uint8_t, BgmRank) \
    COLUMN(uint8_t, MoveCameraShake) COLUMN(uint8_t, AreaEnterCameraShake) COLUMN(uint8_t, AreaExitCameraShake) \
    COLUMN(uint32_t, DescOpenQuest) COLUMN(uint32_t, DescOpenItem) COLUMN(uint32_t, AttackAttributeId) \
    ARRAY(uint32_t, EffectRequestTag) ARRAY(uint32_t, SoundRequestTag) COLUMN(uint32_t, EscapeDataId) \
    COLUMN(uint32_t, MoveSoundReqNo) COLUMN(uint32_t, AreaEnterEffectReqNo) COLUMN(uint32_t, AreaEnterSoundReqNo) \
    COLUMN(uint32_t, AreaExitEffectReqNo) COLUMN(uint32_t, AreaExitSoundReqNo) COLUMN(uint32_t, StagingDataId) \
    COLUMN(uint32_t, SummonId) COLUMN(uint32_t, TimeLineGroupId) COLUMN(uint32_t, MoveSpeed) \
    COLUMN(uint16_t, MoveMotionSpeedRatio) COLUMN(uint8_t, SpawnTimeLineId) COLUMN(int8_t, HiddenSpawn) \
    COLUMN(uint32_t, HateAttributeId) COLUMN(uint32_t, ModeDataId) COLUMN(uint16_t, ResultFlags)
struct EnemyList { ROW(EnemyList, ENEMY_LIST_COLUMNS) };

// Key: enemy id << 16 | level.
#define ENEMY_TUNING_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, ID) COLUMN(uint32_t, GroupId) COLUMN(uint16_t, Level) COLUMN(uint32_t, EnemyId) \
    COLUMN(uint32_t, ZakoAIId) ARRAY(uint32_t, HavePassives) COLUMN(uint32_t, MinExp) COLUMN(uint32_t, MaxExp) \
    COLUMN(uint32_t, MinGold) COLUMN(uint32_t, MaxGold)
struct EnemyTuningData { ROW(EnemyTuningData, ENEMY_TUNING_DATA_COLUMNS) };

#define ENEMY_ZAKO_AI_PARAM_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, EnemyId) COLUMN(uint8_t, SearchPattern) COLUMN(uint8_t, LinkAttack) \
    COLUMN(uint8_t, FixTarget) COLUMN(uint8_t, AssaultMoveRatio) COLUMN(uint8_t, TargetSelect) \
    COLUMN(alignas(4) uint16_t, SearchActionSpanMin) COLUMN(uint16_t, SearchActionSpanMax) \
    COLUMN(uint16_t, AssaultActionSpanMin) COLUMN(uint16_t, AssaultActionSpanMax) COLUMN(uint32_t, SearchRange) \
    COLUMN(uint32_t, LinkRange) COLUMN(uint32_t, BattleFieldInRange) COLUMN(uint32_t, BattleFieldOutRange) \
    COLUMN(uint32_t, SearchRangeMin) COLUMN(uint32_t, SearchRangeMax) COLUMN(uint32_t, ShortRange) \
    COLUMN(uint32_t, MiddleRange) ARRAY(uint8_t, ShortActionIDs) COLUMN(uint8_t, ShortMoveRate) \
    COLUMN(uint8_t, ShortAttack1Rate) COLUMN(uint8_t, ShortAttack2Rate) COLUMN(uint8_t, ShortAttack3Rate) \
    ARRAY(uint8_t, MiddleActionIDs) COLUMN(uint8_t, MiddleMoveRate) COLUMN(uint8_t, MiddleAttack1Rate) \
    COLUMN(uint8_t, MiddleAttack2Rate) COLUMN(uint8_t, MiddleAttack3Rate) COLUMN(uint32_t, SpecialActionId)
struct EnemyZakoAIParam { ROW(EnemyZakoAIParam, ENEMY_ZAKO_AI_PARAM_COLUMNS) };

#define ENEMY_ZAKO_EXTRA_AI_PARAM_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, Type) COLUMN(alignas(4) uint8_t, Condition) COLUMN(int32_t, ConditionValue) \
    COLUMN(uint8_t, Possibility) COLUMN(uint32_t, LogicInterval) COLUMN(uint32_t, TimeLineId) COLUMN(int32_t, Value)
struct EnemyZakoExtraAIParam { ROW(EnemyZakoExtraAIParam, ENEMY_ZAKO_EXTRA_AI_PARAM_COLUMNS) };

#define ENEMY_SUMMON_PARAM_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) ARRAY(uint32_t, SummonId) COLUMN(uint8_t, SummonLvType) ARRAY(uint16_t, SummonLv) \
    ARRAY(int32_t, SummonRatio) COLUMN(uint8_t, SummonNumMin) COLUMN(uint8_t, SummonNumMax) \
    COLUMN(uint16_t, SummonDist) COLUMN(uint8_t, IsChildCanSummon)
struct EnemySummonParam { ROW(EnemySummonParam, ENEMY_SUMMON_PARAM_COLUMNS) };

#define ENEMY_HATE_ATTRIBUTE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, EnemyId) COLUMN(uint32_t, PerceptiveRange) ARRAY(int8_t, HateFluctuations)
struct EnemyHateAttribute { ROW(EnemyHateAttribute, ENEMY_HATE_ATTRIBUTE_COLUMNS) };

// Key: group id << 16 | mode id.
#define ENEMY_MODE_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, GroupId) COLUMN(uint8_t, ModeId) COLUMN(uint8_t, ChangeMove) \
    COLUMN(uint8_t, MotionSpeedRatio) COLUMN(uint32_t, ParameterGroupId)
struct EnemyModeData { ROW(EnemyModeData, ENEMY_MODE_DATA_COLUMNS) };

#define ENEMY_ACTION_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, ID) COLUMN(uint32_t, ActionId) COLUMN(uint32_t, TimeLineGroupId) COLUMN(uint32_t, TimeLineId) \
    COLUMN(uint32_t, MeleeRange)
struct EnemyActionList { ROW(EnemyActionList, ENEMY_ACTION_LIST_COLUMNS) };

#define ENEMY_STAGING_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, StagingAnimationId) TEXT(BundleName) TEXT(AtlasName) TEXT(StagingInfoFile) \
    TEXT(StagingNameFile) COLUMN(uint32_t, StagingEventStoryId)
struct EnemyStagingData { ROW(EnemyStagingData, ENEMY_STAGING_DATA_COLUMNS) };

#define ENEMY_OBJECT_SETTINGS_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) ARRAY(int16_t, Position) ARRAY(int16_t, Rotation) ARRAY(int16_t, Scale)
struct EnemyObjectSettings { ROW(EnemyObjectSettings, ENEMY_OBJECT_SETTINGS_COLUMNS) };

#define MSG_ENEMY_SKILL_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) TEXT(ja) TEXT(en)
struct MsgEnemySkill { ROW(MsgEnemySkill, MSG_ENEMY_SKILL_COLUMNS) };

#define GIMMICK_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, MsgNameId) COLUMN(uint32_t, MsgDescId) COLUMN(uint32_t, Origin) \
    COLUMN(uint8_t, Rank) COLUMN(uint8_t, SizeRank) COLUMN(int16_t, ModelSizeXRate) TEXT(Bundle) TEXT(ModelName) \
    COLUMN(int16_t, ModelSizeYRate) COLUMN(int16_t, ModelSizeZRate) COLUMN(uint16_t, ShadowSize) \
    COLUMN(int16_t, ShadowZOffset) COLUMN(uint16_t, Radius) COLUMN(uint16_t, DefenseHitSize) \
    COLUMN(uint16_t, Height) COLUMN(uint16_t, Weight) COLUMN(uint16_t, BlowWeight) COLUMN(int8_t, IsUseSilhouette) \
    COLUMN(int8_t, IsNeedDestroyBlow) COLUMN(uint8_t, Species) COLUMN(uint8_t, Rarity) COLUMN(int8_t, IsStopRepop) \
    COLUMN(uint8_t, BgmRank) COLUMN(uint32_t, BgmNo) COLUMN(uint32_t, DescOpenQuest) COLUMN(uint32_t, DescOpenItem) \
    COLUMN(uint32_t, AttackAttributeId) ARRAY(uint32_t, EffectRequestTag) ARRAY(uint32_t, SoundRequestTag) \
    COLUMN(uint32_t, EscapeDataId) COLUMN(uint32_t, MoveSoundReqNo) COLUMN(uint32_t, AreaEnterEffectReqNo) \
    COLUMN(uint32_t, AreaEnterSoundReqNo) COLUMN(uint32_t, AreaExitEffectReqNo) COLUMN(uint32_t, AreaExitSoundReqNo) \
    COLUMN(uint8_t, MoveCameraShake) COLUMN(uint8_t, AreaEnterCameraShake) COLUMN(uint8_t, AreaExitCameraShake) \
    COLUMN(uint8_t, SpawnTimeLineId) COLUMN(uint32_t, StagingDataId) COLUMN(uint32_t, SummonId) \
    COLUMN(uint32_t, TimeLineGroupId) COLUMN(uint32_t, MoveSpeed) COLUMN(uint16_t, MoveMotionSpeedRatio) \
    COLUMN(int8_t, HiddenSpawn) COLUMN(uint32_t, HateAttributeId) COLUMN(uint32_t, ModeDataId)
struct GimmickList { ROW(GimmickList, GIMMICK_LIST_COLUMNS) };

// Key: gimmick id << 16 | level.
#define GIMMICK_TUNING_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, ID) COLUMN(uint32_t, GroupId) COLUMN(uint16_t, Level) COLUMN(uint32_t, EnemyId) \
    COLUMN(uint32_t, ZakoAIId) ARRAY(uint32_t, HavePassives) COLUMN(uint32_t, MinExp) COLUMN(uint32_t, MaxExp) \
    COLUMN(uint32_t, MinGold) COLUMN(uint32_t, MaxGold)
struct GimmickTuningData { ROW(GimmickTuningData, GIMMICK_TUNING_DATA_COLUMNS) };

#define BUILDING_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, BuildingId) COLUMN(uint8_t, Type) TEXT(ModelName) TEXT(IconName) COLUMN(uint8_t, ReadyScaleX) \
    COLUMN(uint8_t, ReadyScaleY) COLUMN(uint8_t, ReadyScaleZ) COLUMN(uint8_t, IsDecoy) COLUMN(uint16_t, Height) \
    COLUMN(uint16_t, ShadowSize) COLUMN(uint8_t, IsWall) COLUMN(uint32_t, TimeLineNameId)
struct BuildingMasterData { ROW(BuildingMasterData, BUILDING_MASTER_DATA_COLUMNS) };

// Key: building id << 16 | level.
#define BUILDING_TUNING_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint16_t, SlipDamage) COLUMN(uint16_t, InitialHate) COLUMN(uint8_t, PutonTimeLineId) \
    COLUMN(uint8_t, ActionTimeLineId) COLUMN(uint16_t, InitInterval) COLUMN(uint16_t, Interval) \
    COLUMN(uint8_t, SummonLimit) COLUMN(uint32_t, SearchRangeNear) COLUMN(uint32_t, SearchRangeFar) \
    COLUMN(uint32_t, SummonMonsterId) COLUMN(uint32_t, AreaAttackStatusEffectId)
struct BuildingTuningData { ROW(BuildingTuningData, BUILDING_TUNING_DATA_COLUMNS) };

#define BUILDING_ANIMATION_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, BuildingId) TEXT(RotateRootName) ARRAY(int16_t, RotateRange) COLUMN(uint16_t, RotateTime) \
    COLUMN(uint16_t, RotateWait) TEXT(DecoyMotion)
struct BuildingAnimation { ROW(BuildingAnimation, BUILDING_ANIMATION_COLUMNS) };

#define BUILDING_BASIS_IDS_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, Level) COLUMN(uint32_t, Id)
struct BuildingBasisIds { ROW(BuildingBasisIds, BUILDING_BASIS_IDS_COLUMNS) };

#define BULLET_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, BulletId) COLUMN(uint32_t, EffectId) COLUMN(uint8_t, EffectTrigger) \
    COLUMN(uint8_t, OnDeadEffectTrigger) COLUMN(uint8_t, EffectScaleX) COLUMN(uint8_t, EffectScaleY) \
    COLUMN(uint8_t, EffectScaleZ) COLUMN(int8_t, IsDetachEffect) COLUMN(uint16_t, EffectRotZ) \
    COLUMN(uint32_t, LifeTime) COLUMN(int8_t, IsIgnoreDamage) COLUMN(uint8_t, MoveType) COLUMN(int16_t, ShotAngle) \
    COLUMN(uint16_t, MoveRange) COLUMN(uint16_t, CollisionRadius) COLUMN(uint32_t, MoveDelay) \
    COLUMN(uint32_t, MoveSpeed) COLUMN(uint32_t, DamageParamId) COLUMN(uint16_t, CollisionHeight) \
    COLUMN(int16_t, CollisionOffsetZ) COLUMN(uint16_t, CollisionDelay) COLUMN(uint8_t, HitNumByUnit) \
    COLUMN(int8_t, IsAllHit) COLUMN(uint16_t, HitInterval) COLUMN(uint8_t, RangeType) COLUMN(uint8_t, HitSide) \
    COLUMN(uint32_t, OnDeadBulletId) COLUMN(uint16_t, OnDeadBulletLevel) COLUMN(uint16_t, HitBulletLevel) \
    COLUMN(uint32_t, HitBulletId) COLUMN(uint32_t, HitGroundBulletId) COLUMN(uint16_t, HitGroundBulletLevel) \
    COLUMN(uint8_t, HitLayer) COLUMN(uint32_t, SpawnSoundId)
struct BulletMasterData { ROW(BulletMasterData, BULLET_MASTER_DATA_COLUMNS) };

#define SUMMON_MONSTER_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, SMonsterId) COLUMN(uint32_t, ModelId) COLUMN(uint16_t, Height) COLUMN(uint16_t, ShadowSize) \
    COLUMN(int8_t, TargetingType) COLUMN(uint32_t, TimeLineNameId) COLUMN(uint16_t, AttackRange)
struct SummonMonsterMasterData { ROW(SummonMonsterMasterData, SUMMON_MONSTER_MASTER_DATA_COLUMNS) };

// Key: summon id << 16 | level.
#define SUMMON_MONSTER_TUNING_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint16_t, SlipDamage) COLUMN(uint16_t, BlowWeight) COLUMN(uint8_t, PlanInterval) \
    COLUMN(uint16_t, MoveSpeed) COLUMN(uint16_t, waitDst)
struct SummonMonsterTuningData { ROW(SummonMonsterTuningData, SUMMON_MONSTER_TUNING_DATA_COLUMNS) };

}  // namespace Ostravins::Master
