#include "masterdata/SoundRows.h"

namespace Ostravins::Master {

ROW_TABLE(SoundRequest, SOUND_REQUEST_COLUMNS, 74, 0, 4, 8, 12, 13, 14, 15, 16, 20, 24, 28, 32, 33, 34, 36, 37, 38, 39,
          40, 44, 48, 52, 53, 54, 56, 60, 62, 64, 65, 66, 68)
ROW_TABLE(EffectRequest, EFFECT_REQUEST_COLUMNS, 42, 0, 4, 8, 12, 16, 20, 21, 22, 23, 24, 28, 30, 32, 36)
ROW_TABLE(VoiceTable, VOICE_TABLE_COLUMNS, 44, 0, 4, 8, 12, 16, 20, 24, 28, 32, 36)
ROW_TABLE(NpcTalkVoiceSetting, NPC_TALK_VOICE_SETTING_COLUMNS, 24, 0, 2, 3, 4, 5, 6, 8, 12, 16)

}  // namespace Ostravins::Master
