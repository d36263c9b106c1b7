/*
 * Declares row types for jobs, skills, passives, runes, attacks, battle items and clan skills,
 * built like the other rows from a column list handed to ROW. Skills, passives and clan skills are
 * split in two: a master row keyed by plain id holds what doesn't depend on the level, and an
 * upgrade row keyed by id and level holds the cost, texts and values of one level. To go from one
 * to the other, shift the id up by 16 bits and add the level. Jobs follow the same pattern with
 * JobList and JobLevelTable.
 */
#pragma once
// Jobs and what they learn: skills, passives, runes, attacks, clan skills.

#include "masterdata/Row.h"

namespace Ostravins::Master {

// RequiredJob, RequiredLv and RequiredDispLv are separate arrays without a shared length. Tier,
// TierIndex and TwoHand are signed and may be negative, so don't store them in unsigned variables.
// NameMsgID and DescMsgID are word ids, which JobListEnumerate in Keywords.h names for the jobs
// listed there.
#define JOB_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) TEXT(developName) COLUMN(uint32_t, NameMsgID) COLUMN(uint32_t, DescMsgID) COLUMN(int8_t, Tier) \
    COLUMN(int8_t, TierIndex) COLUMN(uint8_t, MaxLevel) COLUMN(uint8_t, JobNumber) ARRAY(uint32_t, RequiredJob) \
    ARRAY(uint32_t, RequiredLv) ARRAY(uint32_t, RequiredDispLv) COLUMN(int8_t, TwoHand) COLUMN(uint8_t, IsWBlade) \
    COLUMN(uint8_t, DispOrder) COLUMN(uint8_t, Flags) COLUMN(uint32_t, EquipmentType) ARRAY(uint32_t, SkillsToUse) \
    ARRAY(uint8_t, AccessorySlotOpenLevel) TEXT(MaleIconId) TEXT(FemaleIconId) TEXT(DetailmageId) \
    COLUMN(uint8_t, BattlePowerCalcId)
struct JobList { ROW(JobList, JOB_LIST_COLUMNS) };

// Key: job id << 16 | level.
#define JOB_LEVEL_TABLE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Level) COLUMN(uint32_t, JobId) COLUMN(uint16_t, BlowWeight) COLUMN(uint8_t, SubDeckSlotNum) \
    COLUMN(uint32_t, RequestExp) COLUMN(uint32_t, SPointAtLvup) ARRAY(uint8_t, LearnSkillType) \
    ARRAY(uint32_t, LearnSkillId) ARRAY(uint16_t, InitialSkillLv)
// The key column is called Level but holds the whole composite, so comparing it with a plain level
// fails for any job id other than 0. For job 110100 at level 5 it is 7215513605, and Level &
// 0xFFFF gives 5. JobId repeats the upper part, so the job can be read without shifting.
struct JobLevelTable { ROW(JobLevelTable, JOB_LEVEL_TABLE_COLUMNS) };

// Equipment slots and accessories are single columns, whereas starting items and skills are
// arrays. InitItems and InitItemQuantitys belong together by index, and nothing in the list keeps
// them the same length.
#define JOB_INITIAL_DEFINE_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, id) COLUMN(uint32_t, Slot1) COLUMN(uint32_t, Slot2) COLUMN(uint32_t, Slot3) \
    COLUMN(uint32_t, Slot4) COLUMN(uint32_t, Acc1) COLUMN(uint32_t, Acc2) COLUMN(uint32_t, Acc3) \
    ARRAY(uint32_t, EquipmentsAtTutorial) ARRAY(uint32_t, InitItems) ARRAY(uint32_t, InitItemQuantitys) \
    ARRAY(uint32_t, InitActiveSkills) ARRAY(uint32_t, InitPassiveSkills)
struct JobInitialDefineList { ROW(JobInitialDefineList, JOB_INITIAL_DEFINE_LIST_COLUMNS) };

// SkillType and TargetType are 32 bits wide because they hold word ids, to be compared with
// SkillTypeEnumerate and SkillTargetTypeEnumerate and not with small numbers. TargetJobs needs a
// 64-bit variable, since a narrower copy would lose its upper half.
#define SKILL_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, GroupId) COLUMN(uint8_t, MaxLevel) COLUMN(uint8_t, MasteryFactor) \
    COLUMN(uint8_t, IsNeedShd) COLUMN(uint8_t, IsMagic) COLUMN(uint8_t, MotionType) COLUMN(uint64_t, TargetJobs) \
    COLUMN(uint32_t, SkillType) COLUMN(uint32_t, NameId) COLUMN(uint32_t, TargetType) \
    COLUMN(uint16_t, AutoTargetRange) TEXT(TimeLineFile) TEXT(TimeLineGroupFile)
struct SkillMasterData { ROW(SkillMasterData, SKILL_MASTER_DATA_COLUMNS) };

// Key: skill id << 16 | level.
#define SKILL_UPGRADE_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, GroupId) COLUMN(uint8_t, Level) COLUMN(uint32_t, RequireSkillPoints) \
    COLUMN(uint32_t, TimeLineId) TEXT(IconImageName) TEXT(NameImageName) COLUMN(uint32_t, CoolTime) \
    COLUMN(uint32_t, DescId) ARRAY(int16_t, DescValues)
// Level is stored once more outside the key, but as a byte. It agrees with key & 0xFFFF only up to
// 255, the same limit that MaxLevel has in SkillMasterData.
struct SkillUpgradeData { ROW(SkillUpgradeData, SKILL_UPGRADE_DATA_COLUMNS) };

// ConditionValue is signed while Condition isn't, so keep the two types apart when passing them on
// together.
#define PASSIVE_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, GroupId) COLUMN(uint8_t, MaxLevel) COLUMN(uint8_t, MasteryFactor) \
    COLUMN(uint8_t, IsNeedTargetAll) COLUMN(uint8_t, IsWBlade) COLUMN(uint32_t, WeaponType) \
    COLUMN(uint64_t, TargetJobs) COLUMN(uint32_t, Condition) COLUMN(int32_t, ConditionValue)
struct PassiveMasterData { ROW(PassiveMasterData, PASSIVE_MASTER_DATA_COLUMNS) };

// Key: passive id << 16 | level.
#define PASSIVE_UPGRADE_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, GroupId) COLUMN(uint8_t, Level) COLUMN(uint32_t, RequireSkillPoints) \
    TEXT(IconImageName) TEXT(NameImageName) ARRAY(uint32_t, StatusEffectIds) COLUMN(uint32_t, DescId) \
    ARRAY(int16_t, DescValues)
// StatusEffectIds is an array, so one passive level can bring several effects, and code that reads
// only the first would miss the rest.
struct PassiveUpgradeData { ROW(PassiveUpgradeData, PASSIVE_UPGRADE_DATA_COLUMNS) };

// SkillType is a byte here. It can't hold the 32-bit word ids found in the SkillType column of
// SkillMasterData, so the constants of SkillTypeEnumerate don't apply to it.
#define SKILL_RUNE_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, NameMsgID) ARRAY(uint8_t, RuneType) COLUMN(uint8_t, SetCondition) \
    COLUMN(uint8_t, OverlapPropriety) COLUMN(uint8_t, Rarity) COLUMN(uint8_t, SkillType) COLUMN(uint32_t, SortID) \
    COLUMN(uint32_t, SellBasePrice) COLUMN(uint32_t, UniqueSkill) COLUMN(uint8_t, SkillLevel)
struct SkillRuneList { ROW(SkillRuneList, SKILL_RUNE_LIST_COLUMNS) };

#define PLAYER_ATTACK_MASTER_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, AttackId) COLUMN(uint16_t, AutoTargetRange) COLUMN(uint16_t, CoolTime) TEXT(TimeLineGroupFile) \
    COLUMN(uint32_t, TimeLineId)
struct PlayerAttackMasterList { ROW(PlayerAttackMasterList, PLAYER_ATTACK_MASTER_LIST_COLUMNS) };

#define PLAYER_WEAPON_ACTION_MASTER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, WeaponId) ARRAY(uint32_t, ActionIds) ARRAY(uint32_t, MoveActionIds)
struct PlayerWeaponActionMaster { ROW(PlayerWeaponActionMaster, PLAYER_WEAPON_ACTION_MASTER_COLUMNS) };

#define BATTLE_ITEM_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, BattleItemId) TEXT(TimeLineGroupFile) COLUMN(uint32_t, TimeLineId) COLUMN(uint32_t, CoolTime)
struct BattleItemMasterData { ROW(BattleItemMasterData, BATTLE_ITEM_MASTER_DATA_COLUMNS) };

#define CLAN_SKILL_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, Category) COLUMN(uint8_t, MaxLevel) COLUMN(uint32_t, NameId) \
    TEXT(IconImageName)
struct ClanSkillData { ROW(ClanSkillData, CLAN_SKILL_DATA_COLUMNS) };

// Key: clan skill id << 16 | level.
#define CLAN_SKILL_UPGRADE_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, ID) COLUMN(uint32_t, GroupId) COLUMN(uint16_t, Level) COLUMN(uint16_t, SkillValue) \
    COLUMN(uint16_t, RequireSkillPoint) COLUMN(uint32_t, DescId) ARRAY(int16_t, DescValues)
// Level has 16 bits here, the full width of the level part of the key, unlike the byte in
// SkillUpgradeData. DescValues is signed, but SkillValue is not.
struct ClanSkillUpgradeData { ROW(ClanSkillUpgradeData, CLAN_SKILL_UPGRADE_DATA_COLUMNS) };

#define CLAN_LEARNING_SKILL_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, RequiredLevel) COLUMN(uint8_t, Category) COLUMN(uint32_t, LearningSkillId) \
    COLUMN(uint32_t, LearningSkillLevel)
struct ClanLearningSkillList { ROW(ClanLearningSkillList, CLAN_LEARNING_SKILL_LIST_COLUMNS) };

}  // namespace Ostravins::Master
