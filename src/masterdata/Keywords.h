/*
 * Turns lists of words into enums whose values are the ids that ::Tavro::NameId computes from the
 * text of each word at compile time. WORDS peels off one word at a time by repeated macro
 * expansion, so a word is written once and serves as both constant name and hashed text. The enums
 * are unscoped and convert to integers, so they compare directly with uint32_t columns, and a
 * namespace around each keeps repeated words such as None apart. Values depend on spelling and not
 * on position, so they can't serve as indexes or ranges. WORDS is undefined at the end and is not
 * available to including code.
 */
#pragma once
// The master data writes words as their name ids. These are the words that the code compares with: a constant is named
// by its word. For the rest, Tavro::NameId("...") where it is needed.

#include <cstdint>

#include "framework/CRC32.h"

// Gives the name WORDS_STEP_ back in a later scan. A macro is not expanded again inside its own
// expansion, so WORDS_STEP_ can't simply call itself.
#define WORDS_AGAIN_() WORDS_STEP_
// Emits one enumerator and leaves a delayed call for the rest. WORDS_NONE_ vanishes between
// WORDS_AGAIN_ and its parentheses, so the call forms only in the next scan. WORDS(Per, Value,
// None) first yields Per = NameId("Per") and a pending call with (Value, None), then Value, then
// None, where __VA_OPT__ drops the call because nothing is left. The final comma is legal in an
// enum. NameId must be usable in constant expressions.
#define WORDS_STEP_(word, ...) word = ::Tavro::NameId(#word), __VA_OPT__(WORDS_AGAIN_ WORDS_NONE_ () (__VA_ARGS__))
#define WORDS_NONE_
// The innermost level only returns its arguments, but each pass through it makes the preprocessor
// scan them again, which sets off the next pending step.
#define WORDS_4_(...) __VA_ARGS__
#define WORDS_3_(...) WORDS_4_(WORDS_4_(WORDS_4_(WORDS_4_(__VA_ARGS__))))
#define WORDS_2_(...) WORDS_3_(WORDS_3_(WORDS_3_(WORDS_3_(__VA_ARGS__))))
// Three levels of four nested calls reach WORDS_4_ 4 * 4 * 4 = 64 times, so at least 64 words fit.
// The longest list below has 37. A list beyond the limit leaves an unexpanded WORDS_AGAIN_ in the
// enum and fails to compile.
#define WORDS_1_(...) WORDS_2_(WORDS_2_(WORDS_2_(WORDS_2_(__VA_ARGS__))))
// The words are macro-expanded on their way in, before # turns them into text. A word that is also
// a macro visible here would therefore be replaced, changing both its name and its id.
#define WORDS(...) { WORDS_1_(WORDS_STEP_(__VA_ARGS__)) }

namespace Ostravins::Master {

namespace AdvScenarioCommandEnumerate {
// The fixed underlying type lets the enum hold any 32-bit id, including words not listed here, so
// a switch over a column needs a default case.
enum Command : std::uint32_t WORDS(BgmStop, CharHide, Voice, Fadein, Char, Zoomin, Bg, Fadeout, Zoomout, Bgm, Text,
    Shake, Wait, Se);
}
namespace AdvTriggerEnumerate {
enum Type : std::uint32_t WORDS(JobLv, Quest, World);
}
namespace AdvWaitTypeEnumerate {
enum Type : std::uint32_t WORDS(Input, Next, Wait);
}
namespace BattleItemTypeEnumerate {
enum Type : std::uint32_t WORDS(Heal, Attack, BackHome, Buff);
}
namespace BuffConditionTypeEnumerate {
enum Type : std::uint32_t WORDS(Field, None);
}
namespace BuffValueTypeEnumerate {
// None is the id of the word None, not a zero given by position. Test for it by name, and don't
// mix these constants with StatusEffectValueType, whose None, Value and Per are 0, 1 and 2.
enum Type : std::uint32_t WORDS(Per, Value, None);
}
namespace FocusAngleTypeEnumerate {
enum Type : std::uint32_t WORDS(Default, Mirror, Right, Left);
}
namespace MuzzleTypeEnumerate {
enum Type : std::uint32_t WORDS(Head, BodyCenter, RightHand, LeftHand, Neck, None, Extra01, Extra02, Extra03,
    Extra04, Extra05, Extra06, Extra07, Extra08, Extra09, Extra10);
}
namespace PassiveIconMasterDataEnumerate {
// These 35 words open the list of PassiveTargetTypeEnumerate too. Equal text gives equal ids, so a
// value from one can be compared with the other, except for MoveSpeed and None, which exist only
// there.
enum Type : std::uint32_t WORDS(Hp, Atk, Def, Mgk, Tec, Cri, ParamAll, FireAtk, WaterAtk, WindAtk, EarthAtk,
    LightAtk, DarkAtk, ElemAtkAll, FireDef, WaterDef, WindDef, EarthDef, LightDef, DarkDef, ElemDefAll, PoisonAtk,
    ParalysisAtk, BlindAtk, SilenceAtk, CurseAtk, InjuryAtk, StAllAtk, PoisonDef, ParalysisDef, BlindDef,
    SilenceDef, CurseDef, InjuryDef, StAllDef);
}
namespace PassiveTargetTypeEnumerate {
enum Type : std::uint32_t WORDS(Hp, Atk, Def, Mgk, Tec, Cri, ParamAll, FireAtk, WaterAtk, WindAtk, EarthAtk,
    LightAtk, DarkAtk, ElemAtkAll, FireDef, WaterDef, WindDef, EarthDef, LightDef, DarkDef, ElemDefAll, PoisonAtk,
    ParalysisAtk, BlindAtk, SilenceAtk, CurseAtk, InjuryAtk, StAllAtk, PoisonDef, ParalysisDef, BlindDef,
    SilenceDef, CurseDef, InjuryDef, StAllDef, MoveSpeed, None);
}
namespace PassiveValueTypeEnumerate {
// Less and LessThan, like Greater and GreaterThan, are different words with different ids, so a
// comparison has to name the exact one.
enum Type : std::uint32_t WORDS(None, Value, Per, Equal, NotEqual, Less, LessThan, Greater, GreaterThan, And, Or);
}
namespace SkillTargetRangeTypeEnumerate {
enum Type : std::uint32_t WORDS(None, Single, Circle, ForwardCircle, Line, Cross);
}
namespace SkillTargetTypeEnumerate {
enum Type : std::uint32_t WORDS(None, Self, EnemyTarget, EnemyOnArea, EnemyOnRange, FriendTarget, FriendOnArea,
    FriendOnRange);
}
namespace SkillTypeEnumerate {
enum Type : std::uint32_t WORDS(Attack, Heal, Buff, Building);
}
namespace SoundCategoryEnumerate {
enum Type : std::uint32_t WORDS(BGM, SE, VOICE, SYSTEM, EVENT, AMBIENT, MOVIE);
}
namespace SoundCommandEnumerate {
// Upper case is part of the text passed to NameId: this NONE is a different word from the None of
// other lists.
enum Type : std::uint32_t WORDS(NONE, PLAY, STOP, PAUSE, RESUME, FADEIN, FADEOUT, MOVEVOL);
}
namespace TribeTypeEnumerate {
enum Type : std::uint32_t WORDS(Beast, Human, Plant, Insect, Bird, Undead, Dragon, God, Spirit, Stone, Mecha,
    MagicalCreature, Rare, Etc);
}
namespace TutorialHomeSequenceCheckTypeEnumerate {
enum Type : std::uint32_t WORDS(None, FirstQuestClear, JobLv);
}
namespace TutorialHomeSequenceCommandEnumerate {
// Several of these words, such as RestartPoint, SendRead, FocusObj and WaitEvent, also appear in
// TutorialCommandType, where they are small numbers. The two sets can't stand in for each other.
enum Type : std::uint32_t WORDS(Adventure, ActiveHeaderAndFooter, AvatarEdit, BackKeyEnable, CheckInConnect,
    CheckUIParam, End, EntryUI, FocusClose, FocusCompositeItem, FocusDrinkItem, FocusEquipItem, FocusMaterialItem,
    FocusObj, FooterActive, NameEdit, OverrideBtnAction, ReleaseFuncWindow, RemovePlayerPrefsKey, RestartPoint,
    SendDeckSet, SendRead, SetParam, Tips, ToHomeScene, UICtrlEvent, WaitEntryUI, WaitEvent);
}
namespace TutorialHomeSequenceEntryUITypeEnumerate {
enum Type : std::uint32_t WORDS(TutorialNone, BlacksmithTop, TutorialGacha, GuildTop);
}
namespace TutorialHomeSequenceWaitTypeEnumerate {
enum Type : std::uint32_t WORDS(ActivateUI, EntryEquipChangePopup, EntryTutorialGuildTop, FadeoutUI,
    FinishCompositeEffect, FinishGachaEffect, InitializeUI, JumpConnect, OpenBattleWindow, QuestClear,
    WorldConnectComplete);
}
namespace TutorialMethodTypeEnumerate {
enum Type : std::uint32_t WORDS(RemoveUI);
}
namespace TutorialParamTypeEnumerate {
enum Type : std::uint32_t WORDS(GuideWorldMode, SkipNews, CheckJobLv);
}
namespace TutorialSkipCheckTypeEnumerate {
enum Type : std::uint32_t WORDS(None, HaveItem, Drank);
}
namespace MissionJoinPageEnumerate {
enum ID : std::uint32_t WORDS(None, MyRoom, Temple, Blacksmith, Friend, Gacha, Quest, Guild, World);
}
namespace AdvCharacterDataEnumerate {
enum ID : std::uint32_t WORDS(Avatar, Unknown);
}
namespace GoldExchangeEnumerate {
// From here on some namespaces hold two enums, named after the columns they belong to. Unscoped
// enums in one namespace share their names, so a word can't appear in both, which the MsgName and
// MsgDesc prefixes prevent.
enum NameMsgId : std::uint32_t WORDS(MsgNameGoldExchange1, MsgNameGoldExchange2, MsgNameGoldExchange3);
enum DescMsgId : std::uint32_t WORDS(MsgDescGoldExchange1, MsgDescGoldExchange2, MsgDescGoldExchange3);
}
namespace JobListEnumerate {
// Lists the same twelve job numbers as DescMsgID below. The number is part of the word, so a
// constant can't be formed from a job id at run time; that takes NameId on the composed text.
enum NameMsgID : std::uint32_t WORDS(MsgNameJob110100, MsgNameJob120100, MsgNameJob120200, MsgNameJob210100,
    MsgNameJob220100, MsgNameJob220200, MsgNameJob310100, MsgNameJob320100, MsgNameJob410100, MsgNameJob420100,
    MsgNameJob420200, MsgNameJob900000);
enum DescMsgID : std::uint32_t WORDS(MsgDescJob110100, MsgDescJob120100, MsgDescJob120200, MsgDescJob210100,
    MsgDescJob220100, MsgDescJob220200, MsgDescJob310100, MsgDescJob320100, MsgDescJob410100, MsgDescJob420100,
    MsgDescJob420200, MsgDescJob900000);
}
namespace LoginBonusCampaignEnumerate {
// Keep the spelling Campeign as it is, since the id is computed from exactly these letters.
enum NameMsgId : std::uint32_t WORDS(MsgNameCampeign3, MsgNameCampeign4, MsgNameCampeign5, MsgNameCampeign6,
    MsgNameCampeign7, MsgNameCampeign8, MsgNameCampeign9, MsgNameCampeign10, MsgNameCampeign11, MsgNameCampeign12,
    MsgNameCampeign13, MsgNameCampeign14, MsgNameCampeign15, MsgNameCampeign16, MsgNameCampeign17,
    MsgNameCampeign18, MsgNameCampeign19, MsgNameCampeign20);
}
namespace QuestBattleListEnumerate {
enum MsgNameId : std::uint32_t WORDS(MsgName10100, MsgName10101, MsgName10102, MsgName10190, MsgName10200,
    MsgName10201, MsgName10202, MsgName10203, MsgName10204, MsgName10205, MsgName10206, MsgName10290, MsgName10300,
    MsgName10301, MsgName10302, MsgName10303, MsgName10304, MsgName10305, MsgName10306, MsgName10307, MsgName10390,
    MsgName10400, MsgName10401, MsgName10402, MsgName10403, MsgName10404, MsgName10405, MsgName10406, MsgName10407,
    MsgName10408, MsgName10409, MsgName10410, MsgName10411, MsgName10412);
enum MsgDescId : std::uint32_t WORDS(MsgDesc10100, MsgDesc10101, MsgDesc10102, MsgDesc10190, MsgDesc10200,
    MsgDesc10201, MsgDesc10202, MsgDesc10203, MsgDesc10204, MsgDesc10205, MsgDesc10206, MsgDesc10290, MsgDesc10300,
    MsgDesc10301, MsgDesc10302, MsgDesc10303, MsgDesc10304, MsgDesc10305, MsgDesc10306, MsgDesc10307, MsgDesc10390,
    MsgDesc10400, MsgDesc10401, MsgDesc10402, MsgDesc10403, MsgDesc10404, MsgDesc10405, MsgDesc10406, MsgDesc10407,
    MsgDesc10408, MsgDesc10409, MsgDesc10410, MsgDesc10411, MsgDesc10412);
}
namespace QuestMinimapEnumerate {
// The words are row ids here, not message names. Numbered words don't get consecutive values, so
// adding 1 to Minimap1 doesn't give Minimap2.
enum Id : std::uint32_t WORDS(Minimap1, Minimap2, Minimap3, Minimap4, Minimap5, Minimap6, Minimap7, Minimap8,
    WorldMinimap1, WorldMinimap2, WorldMinimap3, WorldMinimap4, WorldMinimap5, WorldMinimap6, WorldMinimap7,
    WorldMinimap8, RaidMinimap1);
}
namespace RaidClearTargetEnumerate {
enum MsgNameId : std::uint32_t WORDS(MsgName1011, MsgName10000);
}
namespace RaidStageDataEnumerate {
enum Id : std::uint32_t WORDS(StageConfig1, StageConfig2);
}

}  // namespace Ostravins::Master

#undef WORDS
