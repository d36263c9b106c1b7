#pragma once
// Sounds, voices and effects by number.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define SOUND_REQUEST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ReqNo) TEXT(Bundle) TEXT(Resource) COLUMN(uint8_t, GlobalId) COLUMN(uint8_t, Id1) \
    COLUMN(uint8_t, Id2) COLUMN(uint8_t, Id3) COLUMN(uint32_t, Command) COLUMN(uint32_t, Category) \
    COLUMN(uint32_t, Tag) COLUMN(uint32_t, LinkReqNo) COLUMN(uint8_t, Volume) COLUMN(int8_t, Pan) \
    COLUMN(int16_t, Pitch) COLUMN(uint8_t, Limits) COLUMN(uint8_t, Priority) COLUMN(uint8_t, PrioMode) \
    COLUMN(uint8_t, SpatialBlend) COLUMN(uint32_t, FadeTime) COLUMN(uint32_t, DelayTime) \
    COLUMN(uint32_t, BookingTime) COLUMN(uint8_t, ReverbZoneMix) COLUMN(int8_t, IsLoop) \
    COLUMN(uint16_t, MaxDistance) COLUMN(uint32_t, DistanceCurve) COLUMN(uint16_t, DopplerLevel) \
    COLUMN(uint16_t, Spread) COLUMN(int8_t, IsLeadInLoop) COLUMN(int8_t, IsRandomPitch) \
    COLUMN(int16_t, RandomPitchMin) COLUMN(int16_t, RandomPitchMax)
struct SoundRequest { ROW(SoundRequest, SOUND_REQUEST_COLUMNS) };

#define EFFECT_REQUEST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ReqNo) TEXT(Bundle) TEXT(Resource) TEXT(ResourceLow) COLUMN(uint32_t, Tag) COLUMN(uint8_t, Limits) \
    COLUMN(uint8_t, Priority) COLUMN(uint8_t, PrioMode) COLUMN(uint8_t, DrawLayer) COLUMN(uint32_t, DelayTime) \
    COLUMN(int8_t, DrawPriority) COLUMN(uint16_t, Opacity) COLUMN(uint32_t, DrawColor) COLUMN(uint16_t, PlaySpeed)
struct EffectRequest { ROW(EffectRequest, EFFECT_REQUEST_COLUMNS) };

#define VOICE_TABLE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint32_t, Gender) COLUMN(uint32_t, Attack1) COLUMN(uint32_t, Attack2) \
    COLUMN(uint32_t, Attack3) COLUMN(uint32_t, Build) COLUMN(uint32_t, Damage1) COLUMN(uint32_t, Damage2) \
    COLUMN(uint32_t, Damage3) COLUMN(uint32_t, Breath)
struct VoiceTable { ROW(VoiceTable, VOICE_TABLE_COLUMNS) };

#define NPC_TALK_VOICE_SETTING_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, Id) COLUMN(uint8_t, NpcType) COLUMN(uint8_t, TalkScene) COLUMN(uint8_t, Condition) \
    COLUMN(uint8_t, Rate) COLUMN(uint16_t, Priority) COLUMN(uint32_t, EventID) COLUMN(uint32_t, MessageId) \
    COLUMN(uint32_t, SoundReqNo)
struct NpcTalkVoiceSetting { ROW(NpcTalkVoiceSetting, NPC_TALK_VOICE_SETTING_COLUMNS) };

}  // namespace Ostravins::Master
