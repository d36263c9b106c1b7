/*
 * Declares row types that have a single 32-bit key column and nothing else, the key being the id
 * of a word. Three column lists cover them all, differing only in the name of the key, and each
 * struct picks one through ROW.
 */
#pragma once
// Sheets of one word a row, from which the words of Keywords.h come. The game itself never loads them.

#include "masterdata/Row.h"

namespace Ostravins::Master {

// The key names Command, ID and Type recur as the enum names in Keywords.h, for example
// AdvScenarioCommandEnumerate::Command and MissionJoinPageEnumerate::ID. Rename both sides
// together.
#define COMMAND_WORD_COLUMNS(KEY, COLUMN, TEXT, ARRAY) KEY(uint32_t, Command)
#define PAGE_WORD_COLUMNS(KEY, COLUMN, TEXT, ARRAY) KEY(uint32_t, ID)
#define TYPE_WORD_COLUMNS(KEY, COLUMN, TEXT, ARRAY) KEY(uint32_t, Type)

struct AdvScenarioCommand { ROW(AdvScenarioCommand, COMMAND_WORD_COLUMNS) };
struct MissionJoinPage { ROW(MissionJoinPage, PAGE_WORD_COLUMNS) };
struct AdvTrigger { ROW(AdvTrigger, TYPE_WORD_COLUMNS) };
struct AdvWaitType { ROW(AdvWaitType, TYPE_WORD_COLUMNS) };
struct BattleItemType { ROW(BattleItemType, TYPE_WORD_COLUMNS) };
struct BuffConditionType { ROW(BuffConditionType, TYPE_WORD_COLUMNS) };
struct BuffValueType { ROW(BuffValueType, TYPE_WORD_COLUMNS) };
struct FocusAngleType { ROW(FocusAngleType, TYPE_WORD_COLUMNS) };
struct MuzzleType { ROW(MuzzleType, TYPE_WORD_COLUMNS) };
struct PassiveTargetType { ROW(PassiveTargetType, TYPE_WORD_COLUMNS) };
struct PassiveValueType { ROW(PassiveValueType, TYPE_WORD_COLUMNS) };
struct SkillTargetRangeType { ROW(SkillTargetRangeType, TYPE_WORD_COLUMNS) };
struct SkillTargetType { ROW(SkillTargetType, TYPE_WORD_COLUMNS) };
// SkillMasterData has a member with this same name, which hides this struct inside that row type.
// Write Master::SkillType there if the struct is meant.
struct SkillType { ROW(SkillType, TYPE_WORD_COLUMNS) };
struct SoundCategory { ROW(SoundCategory, TYPE_WORD_COLUMNS) };
struct SoundCommand { ROW(SoundCommand, TYPE_WORD_COLUMNS) };
// CollectionEnemyList likewise has a TribeType member that hides this struct within its scope.
struct TribeType { ROW(TribeType, TYPE_WORD_COLUMNS) };
struct TutorialHomeSequenceCheckType { ROW(TutorialHomeSequenceCheckType, TYPE_WORD_COLUMNS) };
struct TutorialHomeSequenceCommand { ROW(TutorialHomeSequenceCommand, TYPE_WORD_COLUMNS) };
struct TutorialHomeSequenceEntryUIType { ROW(TutorialHomeSequenceEntryUIType, TYPE_WORD_COLUMNS) };
struct TutorialHomeSequenceWaitType { ROW(TutorialHomeSequenceWaitType, TYPE_WORD_COLUMNS) };
struct TutorialMethodType { ROW(TutorialMethodType, TYPE_WORD_COLUMNS) };
struct TutorialParamType { ROW(TutorialParamType, TYPE_WORD_COLUMNS) };
struct TutorialSkipCheckType { ROW(TutorialSkipCheckType, TYPE_WORD_COLUMNS) };

/// Its rows are nothing but their checksum.
struct KeyString {};

}  // namespace Ostravins::Master
