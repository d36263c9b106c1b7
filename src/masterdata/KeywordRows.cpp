/*
 * Instantiates ROW_TABLE for each row struct that the header builds with ROW, once per type and in
 * one source file. KeyString has no columns and no entry here.
 */
#include "masterdata/KeywordRows.h"

namespace Ostravins::Master {

// Name the same column list here as in the struct's ROW, or the table and the struct describe
// different columns. AdvScenarioCommand and MissionJoinPage have lists of their own, and the rest
// share TYPE_WORD_COLUMNS. A new keyword struct needs its own entry here.
ROW_TABLE(AdvScenarioCommand, COMMAND_WORD_COLUMNS, 8, 0)
ROW_TABLE(MissionJoinPage, PAGE_WORD_COLUMNS, 8, 0)
ROW_TABLE(AdvTrigger, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(AdvWaitType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(BattleItemType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(BuffConditionType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(BuffValueType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(FocusAngleType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(MuzzleType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(PassiveTargetType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(PassiveValueType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(SkillTargetRangeType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(SkillTargetType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(SkillType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(SoundCategory, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(SoundCommand, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TribeType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TutorialHomeSequenceCheckType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TutorialHomeSequenceCommand, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TutorialHomeSequenceEntryUIType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TutorialHomeSequenceWaitType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TutorialMethodType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TutorialParamType, TYPE_WORD_COLUMNS, 8, 0)
ROW_TABLE(TutorialSkipCheckType, TYPE_WORD_COLUMNS, 8, 0)

}  // namespace Ostravins::Master
