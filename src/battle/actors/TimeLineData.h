/*
 * Describes what an actor does over time as lists of events, each with a frame, a type and the
 * details for that type. Two sorts of macro list generate the code. TIME_LINE_EVENTS ties each
 * event to its handler and payload, and is expanded wherever something is needed for each event;
 * the field lists give each payload record its members and a Visit method that tells a reader
 * their names. The payloads share a union in TimeLineData, where EventType says which one counts.
 * A TimeLineFlowData holds the events of one action, and a TimeLineGroup finds it by its id.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "battle/actors/CollisionUtility.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Assets.h"
#include "engine/Math.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/GameSound.h"

// With the underlying type given, the records below can hold these two enumerations by value
// although their enumerators are not known here.
enum class HitNodeType : int;
enum class StatusEffectContainer_ApplyType : int;

/// What can happen in a timeline, in the order of the numbers: its name, the handler it goes to, and the field of
/// TimeLineData that describes it. DATA handlers get the event, PLAIN ones likewise though nothing describes it, and
/// ALONE ones get nothing. The STAMPED one also hears the room frame.
#define TIME_LINE_EVENTS(DATA, PLAIN, ALONE, STAMPED) \
    DATA(MotionPlay, EvtMotionPlay, MotionPlayEvent) \
    DATA(EffectPlay, EvtEffectPlay, EffectPlayEvent) \
    DATA(SoundPlay, EvtSoundPlay, SePlayEvent) \
    DATA(VoicePlay, EvtVoicePlay, VoicePlayEvent) \
    DATA(MoveStart, EvtMoveStart, MovePlayEvent) \
    PLAIN(MoveFinish, EvtMoveFinish) \
    DATA(DirChange, EvtDirChange, DirChangeEvent) \
    PLAIN(CoolTimeTrigger, EvtCoolTimeTrigger) \
    PLAIN(CoolTimeStart, EvtCoolTimeStart) \
    DATA(AttackStart, EvtAttackStart, AttackStartEvent) \
    DATA(AttackFinish, EvtAttackFinish, AttackFinishEvent) \
    DATA(BuffRise, EvtBuffRise, BuffRiseEvent) \
    DATA(BulletFire, EvtBulletFire, BulletFireEvent) \
    DATA(Heal, EvtHeal, HealEvent) \
    PLAIN(ToIdle, EvtToIdle) \
    DATA(CutIn, EvtCutIn, CutInEvent) \
    DATA(TrailStart, EvtTrailStart, TrailEvent) \
    ALONE(TrailFinish, EvtNothing) \
    PLAIN(UnlockAttack, EvtUnlockAttack) \
    DATA(SkillCameraStart, EvtSkillCameraStart, SkillCameraEvent) \
    PLAIN(SkillCameraFinish, EvtSkillCameraFinish) \
    PLAIN(InvincibleStart, EvtInvincibleStart) \
    PLAIN(InvincibleFinish, EvtInvincibleFinish) \
    DATA(AreaChange, EvtAreaChange, AreaChangeEvent) \
    PLAIN(MotionStop, EvtMotionStop) \
    DATA(EventPlay, EvtEventPlay, EventPlayEvent) \
    DATA(EffectKickTrigger, EvtEffectKickTrigger, EffectKickTriggerEvent) \
    STAMPED(CurveMoveStart, EvtCurveMoveStart, CurveMoveEvent) \
    PLAIN(CurveMoveFinish, EvtCurveMoveFinish) \
    PLAIN(NormalAttackCoolTimeStart, EvtNormalAttackCoolTimeStart) \
    PLAIN(ToWaitAIProcess, EvtWaitAIProcess) \
    DATA(AttackNoWeapon, EvtAttackNoWeapon, AttackNoWeaponEvent) \
    DATA(GenericMotionPlay, EvtGenericMotionPlay, MotionPlayEvent) \
    PLAIN(EnemySuicide, EvtEnemySuicide) \
    DATA(EnemyToOutSide, EvtEnemyToOutSide, EnemyGoOutSideEvent) \
    DATA(EnemyBackFromOutSide, EvtEnemyBackFromOutSide, EnemyBackFromOutSideEvent) \
    PLAIN(FinishSpecialAction, EvtFinishSpecialAction) \
    PLAIN(EscapeStart, EvtEscapeStart) \
    PLAIN(EscapeEnd, EvtEscapeFinish) \
    DATA(Summon, EvtSummon, SummonEvent) \
    DATA(SupportersLockTargetToPlayer, EvtEnemySupportersLockTargetToPlayer, EnemySupportersLockToTargetPlayerEvent) \
    DATA(TextureChange, EvtTextureChange, TextureChangeEvent) \
    DATA(EnemySkillMessage, EvtEnemySkillMessage, EnemySkillMessageEvent) \
    DATA(ChangeWeaponEnable, EvtChangeWeaponEnable, ChangeWeaponEnableEvent) \
    DATA(RiseHate, EvtRaiseHateEvent, RaiseHateEvent) \
    PLAIN(BossShowMiniMap, EvtBossShowMiniMap) \
    DATA(ShakeCamera, EvtShakeCamera, ShakeCameraEvent) \
    DATA(BuildingAreaEffect, EvtBuildingAreaEffect, BuildingAreaEffectEvent) \
    PLAIN(BuildingSummon, EvtBuildingSummon) \
    DATA(BossLockTargetToPlayer, EvtEnemyBossLockTargetToPlayer, EnemyBossLockToTargetPlayerEvent) \
    DATA(EnemyActionToHoldPlayer, EvtEnemyActionToHoldPlayer, EnemyActionToHoldPlayerEvent) \
    DATA(BuildingEffect, EvtBuildingEffect, BuildingEffectEvent) \
    DATA(EnemyModeChange, EvtEnemyModeChange, EnemyModeChangeEvent) \
    ALONE(TeleportReady, EvtTeleportReady) \
    ALONE(Teleport, EvtTeleport) \
    DATA(NextTimeLine, EvtNextTimeLine, TimeLineNextCommand) \
    ALONE(LoopTimeLine, EvtLoopTimeLine) \
    ALONE(DemoNameStart, EvtDemoNameStart) \
    ALONE(DemoNameEnd, EvtDemoNameEnd) \
    ALONE(CameraAnim, EvtPlayCameraAnim) \
    ALONE(Finish, EvtFinish)

// An event's number is its position in the list, from MotionPlay as 0 to MoveFinish as 5 and so
// on. Inserting or moving an event renumbers those behind it.
enum class TimeLineEventType : int {
// Being variadic, the macro drops the handler and the payload, so one serves all four kinds
// although they pass different numbers of arguments.
#define NAME_OF(Name, ...) Name,
    TIME_LINE_EVENTS(NAME_OF, NAME_OF, NAME_OF, NAME_OF)
#undef NAME_OF
};
/// As the data files call it.
const char* NameOf(TimeLineEventType type);
// Finish is last, so 60 means 61 events. An event added or removed before it stops the build here,
// but two that change places do not.
static_assert(static_cast<int>(TimeLineEventType::Finish) == 60);

// TimeLineData.cpp lists the words for these enumerations by position, so a change of order or a
// new value has to be made in both places.
enum class DirChangeType : int { Self, ToEnemy, NearestWayPoint };
enum class EnemyHoldEventType : int { Hold, ActionToHoldActor, Throw };
enum class TimeLinePlayerBase_EffectBindType : int { None, Self, TargetNode };
// The data files may write a single target as a word and a combination as its number, such as 6
// for Player and Enemy.
enum class RangeTargetActorType : int { None = 0, Self = 1, Player = 2, Enemy = 4 };  // bits
enum class RangeAttackType : int { Self, Circle, AutoTarget, LockonTarget, SupportPlayer, Capsule };

// What describes the events, with the names by which the data files know the fields.
namespace timeline {

// Each field list takes a macro as its argument and applies it to every field. TIME_LINE_RECORD
// runs a list twice, with this one to declare the members and with the next to visit them.
#define TIME_LINE_FIELD_(Type, Name) Type Name;
// The member's name becomes the key that is looked up in the data file. After a renaming, files
// with the former key still load, but the field stays at zero, because missing keys are not
// reported.
#define TIME_LINE_VISIT_(Type, Name) visit(#Name, Name);
// The numbers in a record have no initialisers and start at zero only when it is created with
// braces, as ReadEvent does.
#define TIME_LINE_RECORD(Record, FIELDS)      \
    struct Record {                           \
        FIELDS(TIME_LINE_FIELD_)                 \
        template <class Visitor>              \
        void Visit(Visitor&& visit) {         \
            FIELDS(TIME_LINE_VISIT_)             \
        }                                     \
    };

using engine::Vec3;
using BindType = TimeLinePlayerBase_EffectBindType;
using UseDamageEquipParamType = Ostravins::UseDamageEquipParamType;
using CollisionKind = Tavro::Collision::CollisionUtility::CollisionType;
using u8 = std::uint8_t;
using i16 = std::int16_t;
using i32 = std::int32_t;
using u32 = std::uint32_t;

// MotionId may also be a name in the file, since Take turns a string for a u32 into an id.
// LoopFrame is a byte and has to be a number of at most 255.
#define MOTION_PLAY(F) F(u32, MotionId) F(bool, IsLoop) F(u8, LoopFrame) F(float, CrossFadeDuration)
// These fields serve EffectPlay and BuildingEffect events directly, and lie nested as EffectEvent
// in TRAIL and MODE_CHANGE. A field added here turns up in all four.
#define EFFECT_PLAY(F) \
    F(u32, EffectId) F(u32, MuzzleType) F(bool, IsFollowPosition) F(bool, IsFollowRotate) \
    F(bool, IsFollowPositionOffset) F(Vec3, PositionOffset) F(Vec3, RotationOffset) \
    F(BindType, PositionOffsetBindType) F(BindType, RotationBindType) F(Vec3, Scale) F(float, PlaySpeed) \
    F(u32, Trigger) F(u32, HandleId) F(bool, IsWorldSpace)
#define SE_PLAY(F) F(u32, SeId) F(Ostravins::GameSound::PlayerType, PlayerType)
#define VOICE_PLAY(F) F(u32, VoiceId)
#define MOVE_PLAY(F) F(i32, Ratio) F(u32, Distance)
// The member is named like its type. The leading :: keeps the type from being looked up inside the
// record, where using the bare name and then declaring a member so called is ill-formed.
#define DIR_CHANGE(F) F(::DirChangeType, DirChangeType) F(i32, Angle)
#define ATTACK_START(F) F(u32, DamageParamId) F(HitNodeType, NodeType) F(u32, CollisionHeight) F(u32, CollisionWidth)
#define ATTACK_FINISH(F) F(HitNodeType, NodeType)
// Shared by BUFF_RISE, HEAL and RAISE_HATE. The fields are spliced into those records, so in a
// file they stand beside BuffId or HateId and not in an object of their own.
#define RANGE(F)                        \
    F(RangeTargetActorType, TargetType) \
    F(RangeAttackType, RangeType) F(i32, RangeValue) F(i32, RangeHeight) F(i32, RangeOffset)
#define BUFF_RISE(F) F(u32, BuffId) RANGE(F) F(StatusEffectContainer_ApplyType, ApplyType)
#define BULLET_FIRE(F) F(u32, BulletId) F(u32, MuzzleType) F(float, OffsetAngleX) F(float, OffsetAngleY)
#define HEAL(F) F(u32, HealParamId) RANGE(F)
// The file has to spell the key EffectID with a capital D, unlike the EffectId of other events, as
// the lookup heeds case. The same goes for the small first letter of isRespawnPosition in
// AREA_CHANGE.
#define CUT_IN(F) \
    F(i32, MotionStopFrame) F(u32, EffectID) F(u32, SeId) F(bool, IsCameraEffect) F(u8, Rarity) F(u8, EffectTrigger)
// EffectEvent is a whole EFFECT_PLAY record and so a nested object in the file, with an EffectId
// apart from the outer one.
#define TRAIL(F) F(u32, EffectId) F(EffectPlayEvent, EffectEvent) F(UseDamageEquipParamType, EquipParamType)
#define AREA_CHANGE(F) F(u8, NextAreaId) F(bool, isRespawnPosition) F(u8, NextPointId)
#define EVENT_PLAY(F) F(u32, EventId)
#define EFFECT_KICK_TRIGGER(F) F(u32, HandleId) F(u32, Trigger)
#define KEYFRAME(F) F(float, inTangent) F(float, outTangent) F(i32, tangentMode) F(float, time) F(float, value)
// The keys are separate members in place of a std::vector, which would stop TimeLineData from
// being trivially copyable.
#define CURVE_MOVE(F)                                                                                           \
    F(i32, ActiveCount)                                                                                         \
    F(SerializeKeyframe, Key1) F(SerializeKeyframe, Key2) F(SerializeKeyframe, Key3) F(SerializeKeyframe, Key4) \
        F(SerializeKeyframe, Key5)
#define ATTACK_NO_WEAPON(F)                                                                           \
    F(bool, IsNormalAttack)                                                                           \
    F(u32, DamageParamId) F(CollisionKind, CollisionType) F(i32, zOffset) F(u32, CollisionHeight)     \
        F(u32, CollisionWidth) F(u32, DamageRiseMilliSeconds) F(u32, MuzzleType) F(i32, AdjustYAngle) \
            F(bool, IsUseMuzzle) F(UseDamageEquipParamType, EquipParamType)
#define GO_OUT_SIDE(F) F(bool, IsHideMiniMap) F(bool, IsCantTarget) F(bool, IsHideShadow)
#define BACK_FROM_OUT_SIDE(F) F(u8, PointId)
#define SUPPORTERS_LOCK(F) F(u32, OriginId) F(u32, Time)
#define TEXTURE_CHANGE(F) F(i32, SetTextureIndex)
#define SKILL_MESSAGE(F) F(u32, MessageId) F(u32, DispTime) F(u8, Priority) F(u8, MessageType)
#define BOSS_LOCK(F) F(bool, LockFlag) F(u32, EffectId) F(u8, EffectTrigger)
// EventType is also the name of a common column, so the file must put these fields in an object
// called EnemyActionToHoldPlayerEvent. In a flat row Take would read the event's own name as an
// EnemyHoldEventType, find no such word and throw.
#define HOLD_PLAYER(F) \
    F(EnemyHoldEventType, EventType) F(u32, DamageParameterId) F(i32, value1) F(i32, value2) F(u32, value3)
#define WEAPON_ENABLE(F) F(bool, IsEnable) F(bool, IsRightHand) F(bool, IsLeftHand) F(i32, WeaponIndex)
#define RAISE_HATE(F) F(u32, HateId) RANGE(F)
#define SKILL_CAMERA(F) F(i16, ToFOV)
#define SHAKE_CAMERA(F) F(float, Duration) F(Vec3, Vec) F(OstravinsBattleUtil::CameraType, CameraType)
// EffectType and TargetActorType are plain numbers here, so a file cannot use words for them as it
// can for the TargetType of RANGE.
#define AREA_EFFECT(F)                                                                                               \
    F(i32, EffectType)                                                                                               \
    F(u8, TargetActorType) F(u32, AreaSize) F(u32, AreaValue) F(u32, AreaValue2) F(u32, EffectId) F(u32, EffectSize) \
        F(u8, EffectTrigger)
#define SUMMON(F) F(u32, EffectId) F(u32, EffectTrigger)
#define MODE_CHANGE(F) F(u8, ModeId) F(bool, IsEffectPlay) F(EffectPlayEvent, EffectEvent) F(u8, FinishedEffectTrigger)
// A byte, while TimeLineId has 32 bits: a timeline that is to be reached this way needs an id of
// at most 255.
#define NEXT_COMMAND(F) F(u8, NextTimeLineId)

// A record has to be generated before those that contain it: EffectPlayEvent comes before
// TrailEvent and EnemyModeChange, and SerializeKeyframe before CurveMoveEvent.
TIME_LINE_RECORD(MotionPlayEvent, MOTION_PLAY)
TIME_LINE_RECORD(EffectPlayEvent, EFFECT_PLAY)
TIME_LINE_RECORD(SePlayEvent, SE_PLAY)
TIME_LINE_RECORD(VoicePlayEvent, VOICE_PLAY)
TIME_LINE_RECORD(MovePlayEvent, MOVE_PLAY)
TIME_LINE_RECORD(DirChangeEvent, DIR_CHANGE)
TIME_LINE_RECORD(AttackStartEvent, ATTACK_START)
TIME_LINE_RECORD(AttackFinishEvent, ATTACK_FINISH)
TIME_LINE_RECORD(BuffRiseEvent, BUFF_RISE)
TIME_LINE_RECORD(BulletFireEvent, BULLET_FIRE)
TIME_LINE_RECORD(HealEvent, HEAL)
TIME_LINE_RECORD(CutInEvent, CUT_IN)
TIME_LINE_RECORD(TrailEvent, TRAIL)
TIME_LINE_RECORD(AreaChangeEvent, AREA_CHANGE)
TIME_LINE_RECORD(EventPlayEvent, EVENT_PLAY)
TIME_LINE_RECORD(EffectKickTriggerEvent, EFFECT_KICK_TRIGGER)
TIME_LINE_RECORD(SerializeKeyframe, KEYFRAME)
TIME_LINE_RECORD(CurveMoveEvent, CURVE_MOVE)
TIME_LINE_RECORD(AttackNoWeaponEvent, ATTACK_NO_WEAPON)
TIME_LINE_RECORD(EnemyGoOutSide, GO_OUT_SIDE)
TIME_LINE_RECORD(EnemyBackFromOutSide, BACK_FROM_OUT_SIDE)
TIME_LINE_RECORD(EnemySupportersLockTargetToPlayer, SUPPORTERS_LOCK)
TIME_LINE_RECORD(TextureChange, TEXTURE_CHANGE)
TIME_LINE_RECORD(EnemySkillMessage, SKILL_MESSAGE)
TIME_LINE_RECORD(EnemyBossLockTargetToPlayer, BOSS_LOCK)
TIME_LINE_RECORD(EnemyActionToHoldPlayer, HOLD_PLAYER)
TIME_LINE_RECORD(ChangeWeaponEnableEvent, WEAPON_ENABLE)
TIME_LINE_RECORD(RiseHateEvent, RAISE_HATE)
TIME_LINE_RECORD(SkillCameraEvent, SKILL_CAMERA)
TIME_LINE_RECORD(ShakeCameraEvent, SHAKE_CAMERA)
TIME_LINE_RECORD(BuildingAreaEffectEvent, AREA_EFFECT)
TIME_LINE_RECORD(SummonEvent, SUMMON)
TIME_LINE_RECORD(EnemyModeChange, MODE_CHANGE)
TIME_LINE_RECORD(TimeLineNextCommand, NEXT_COMMAND)

#undef TIME_LINE_FIELD_
#undef TIME_LINE_VISIT_

}  // namespace timeline

/// One event of a timeline. A plain value that is copied whole.
struct TimeLineData {
    std::int32_t RaiseFrame = 0;  // from the timeline's start, 60 a second
    // Says which member of the union is the active one, so the two have to be set together. Its
    // default of 0 is MotionPlay and does not mean that there is no event.
    TimeLineEventType EventType{};
    std::int32_t Frame = 0;  // how long it lasts
    std::uint32_t GUID = 0, LinkGUID = 0;
    std::int32_t Order = 0;

    /// Only what belongs to EventType means anything.
    union {
        // The initialiser makes this the active member of a new TimeLineData. Its 4 + 5 * 20 = 104
        // bytes cover the other payloads, so the whole union starts at zero; a payload that
        // outgrew it would have to take over the initialiser.
        timeline::CurveMoveEvent CurveMoveEvent{};  // the largest
        // Used by GenericMotionPlay as well as MotionPlay.
        timeline::MotionPlayEvent MotionPlayEvent;
        timeline::EffectPlayEvent EffectPlayEvent;
        timeline::SePlayEvent SePlayEvent;
        timeline::VoicePlayEvent VoicePlayEvent;
        timeline::MovePlayEvent MovePlayEvent;
        timeline::DirChangeEvent DirChangeEvent;
        timeline::AttackStartEvent AttackStartEvent;
        timeline::AttackFinishEvent AttackFinishEvent;
        timeline::BuffRiseEvent BuffRiseEvent;
        timeline::BulletFireEvent BulletFireEvent;
        timeline::HealEvent HealEvent;
        timeline::CutInEvent CutInEvent;
        timeline::TrailEvent TrailEvent;
        timeline::AreaChangeEvent AreaChangeEvent;
        timeline::EventPlayEvent EventPlayEvent;
        timeline::EffectKickTriggerEvent EffectKickTriggerEvent;
        timeline::AttackNoWeaponEvent AttackNoWeaponEvent;
        // From here on some members are named differently from their records. TIME_LINE_EVENTS and
        // the data files go by the member's name, and ReadEvent derives the type from it with
        // decltype.
        timeline::EnemyGoOutSide EnemyGoOutSideEvent;
        timeline::EnemyBackFromOutSide EnemyBackFromOutSideEvent;
        timeline::EnemySupportersLockTargetToPlayer EnemySupportersLockToTargetPlayerEvent;
        timeline::EnemyBossLockTargetToPlayer EnemyBossLockToTargetPlayerEvent;
        timeline::EnemyActionToHoldPlayer EnemyActionToHoldPlayerEvent;
        timeline::TextureChange TextureChangeEvent;
        timeline::EnemySkillMessage EnemySkillMessageEvent;
        timeline::ChangeWeaponEnableEvent ChangeWeaponEnableEvent;
        timeline::RiseHateEvent RaiseHateEvent;
        timeline::SkillCameraEvent SkillCameraEvent;
        timeline::ShakeCameraEvent ShakeCameraEvent;
        timeline::BuildingAreaEffectEvent BuildingAreaEffectEvent;
        // The same record as EffectPlayEvent, but a member of its own, so a file that nests the
        // payload has to call it BuildingEffectEvent.
        timeline::EffectPlayEvent BuildingEffectEvent;
        timeline::SummonEvent SummonEvent;
        timeline::EnemyModeChange EnemyModeChangeEvent;
        timeline::TimeLineNextCommand TimeLineNextCommand;
    };
};
// Rules out payload fields that own memory, such as a std::string, which would also take away the
// union's implicit copying.
static_assert(std::is_trivially_copyable_v<TimeLineData>);

/// An older form: one timeline by itself.
class TimeLine {
public:
    std::int32_t Version = 0;
    // Becomes the motionGuid of a TimeLineGroup that copies this timeline.
    std::uint32_t MotionType = 0;
    std::vector<TimeLineData> TimeLineDatas;
    void Copy(const TimeLine& base);
};

/// One action of an actor, its events in the order in which they fire.
class TimeLineFlowData {
public:
    // Has to be unique within a group, as GetTimeLine stops at the first match.
    std::uint32_t TimeLineId = 0;
    // Stays 0 when the file gives no length, and when the events come from a TimeLine, which has
    // none to pass on.
    std::uint16_t Length = 0;
    std::vector<TimeLineData> TimeLineDatas;
    /// An empty source changes nothing.
    void Copy(const TimeLineFlowData& base);
    void Copy(const TimeLine& base);
};

/// All actions of one kind of actor.
class TimeLineGroup : public engine::Asset {
public:
    // Starts without timelines, for the Copy overloads or the public members to fill.
    TimeLineGroup() : Asset("") {}
    /// From a data file: { "ActorType": 0, "MotionGuid": 1, "TimeLines": [{ "TimeLineId": 3, "Length": 60, "Events": [
    ///     { "RaiseFrame": 0, "EventType": "MotionPlay", "MotionId": 12 }, { "RaiseFrame": 60, "EventType": "ToIdle" }]
    ///     }] }
    TimeLineGroup(std::string name, const std::string& description);

    std::int32_t Version = 0;
    Ostravins::ActorType ActorType{};
    // Groups may share flows after a Copy, so a change made through one of these pointers shows in
    // each group that holds the flow. GetTimeLine hands them out as const.
    std::vector<std::shared_ptr<TimeLineFlowData>> TimeLines;

    // One number, which each kind of actor calls by another name.
    std::uint32_t PlayerMotionType() const { return motionGuid; }
    // ActorType is not checked: all four getters return the same number, and the caller has to
    // know which meaning applies.
    std::uint32_t EnemyMasterId() const { return motionGuid; }
    std::uint32_t SummonMonsterId() const { return motionGuid; }
    std::uint32_t BuildingId() const { return motionGuid; }
    void SetMotionGuid(std::uint32_t value) { motionGuid = value; }

    std::shared_ptr<const TimeLineFlowData> GetTimeLine(std::uint32_t timeLineId) const;
    void Copy(const TimeLineGroup& base);
    void Copy(const TimeLine& base);

private:
    // Comes from the file's MotionGuid, from the MotionType of a copied TimeLine or from
    // SetMotionGuid; 0 until one of them sets it.
    std::uint32_t motionGuid = 0;
};
