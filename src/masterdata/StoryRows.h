#pragma once
// Story scenes, tips and tutorials.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define ADV_SCENARIO_MASTER_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, CmdNo) COLUMN(uint32_t, Command) TEXT(Arg1) TEXT(Arg2) TEXT(Arg3) TEXT(Arg4) TEXT(Arg5) \
    COLUMN(uint32_t, WaitType) TEXT(Text)
struct AdvScenarioMaster { ROW(AdvScenarioMaster, ADV_SCENARIO_MASTER_COLUMNS) };

#define ADV_BG_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(int8_t, Format) COLUMN(int8_t, AvatarIgnoreProbe) COLUMN(int8_t, NpcIgnoreProbe) \
    COLUMN(uint32_t, Name) ARRAY(int32_t, CameraPos) ARRAY(int32_t, CameraRot) COLUMN(int32_t, FieldOfView) \
    ARRAY(int32_t, Transform1) ARRAY(int32_t, Transform2) ARRAY(int32_t, Transform3) ARRAY(int32_t, LightRot1) \
    ARRAY(uint8_t, LightColor1) COLUMN(int32_t, LightIntensity1) ARRAY(int32_t, LightRot2) \
    ARRAY(uint8_t, LightColor2) COLUMN(int32_t, LightIntensity2) ARRAY(int32_t, LightRot3) \
    ARRAY(uint8_t, LightColor3) COLUMN(int32_t, LightIntensity3)
struct AdvBgData { ROW(AdvBgData, ADV_BG_DATA_COLUMNS) };

#define ADV_CHARACTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(Model) COLUMN(uint32_t, NameID)
struct AdvCharacterData { ROW(AdvCharacterData, ADV_CHARACTER_DATA_COLUMNS) };

#define ADV_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, EventStoryID) COLUMN(uint32_t, ScenarioID) COLUMN(uint32_t, TriggerType) \
    COLUMN(uint32_t, TriggerArg1) COLUMN(uint32_t, TriggerArg2)
struct AdvData { ROW(AdvData, ADV_DATA_COLUMNS) };

#define EVENT_STORY_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, id) COLUMN(uint16_t, EventID) COLUMN(uint8_t, Step) COLUMN(uint8_t, EventType) \
    COLUMN(uint32_t, AdvScenarioID)
struct EventStory { ROW(EventStory, EVENT_STORY_COLUMNS) };

#define TIPS_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) ARRAY(std::string, TipsImages) ARRAY(uint32_t, MsgTitleId) ARRAY(uint32_t, MsgDescIds)
struct TipsList { ROW(TipsList, TIPS_LIST_COLUMNS) };

#define TIPS_RANDOM_ID_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) ARRAY(uint32_t, TipsIds)
struct TipsRandomIdList { ROW(TipsRandomIdList, TIPS_RANDOM_ID_LIST_COLUMNS) };

#define TIPS_GUIDE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, StoryID) COLUMN(uint32_t, TipsID) COLUMN(uint8_t, Category)
struct TipsGuide { ROW(TipsGuide, TIPS_GUIDE_COLUMNS) };

#define TUTORIAL_SEQUENCE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, Command) COLUMN(uint32_t, ArgUint) COLUMN(uint32_t, ArgUint2) TEXT(ArgStr) \
    COLUMN(int32_t, ArgInt) COLUMN(int32_t, ArgInt2) COLUMN(uint32_t, ArgCrc)
struct TutorialSequence { ROW(TutorialSequence, TUTORIAL_SEQUENCE_COLUMNS) };

#define TUTORIAL_WORLD_SEQUENCE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(int8_t, Command) COLUMN(uint32_t, Arg) COLUMN(uint32_t, Arg2) COLUMN(uint32_t, Arg3) \
    TEXT(Arg4) COLUMN(uint32_t, Arg5)
struct TutorialWorldSequence { ROW(TutorialWorldSequence, TUTORIAL_WORLD_SEQUENCE_COLUMNS) };

#define TUTORIAL_MISSION_NAME_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) TEXT(ja) TEXT(en)
struct TutorialMissionName { ROW(TutorialMissionName, TUTORIAL_MISSION_NAME_COLUMNS) };

#define TUTORIAL_SPECIAL_TIPS_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, LevelUp)
struct TutorialSpecialTips { ROW(TutorialSpecialTips, TUTORIAL_SPECIAL_TIPS_COLUMNS) };

#define HOME_EXTRA_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, PositionId) COLUMN(uint8_t, UserDataId) COLUMN(uint8_t, MovePathID) \
    COLUMN(uint32_t, MotionId) TEXT(RightAttachment) TEXT(LeftAttachment)
struct HomeExtraData { ROW(HomeExtraData, HOME_EXTRA_DATA_COLUMNS) };

}  // namespace Ostravins::Master
