#include "masterdata/BattleRows.h"

namespace Ostravins::Master {

ROW_TABLE(SystemDefinesMaster, SYSTEM_DEFINES_MASTER_COLUMNS, 140, 0, 4, 8, 12, 16, 20, 24, 28, 32, 36, 40, 44, 48, 52,
          56, 60, 64, 68, 72, 76, 80, 84, 86, 88, 90, 92, 96, 98, 100, 104, 106, 108, 110, 112, 114, 116, 120, 124, 128,
          132)
ROW_TABLE(BattleDefinesMaster, BATTLE_DEFINES_MASTER_COLUMNS, 176, 0, 4, 8, 12, 16, 20, 24, 28, 32, 36, 40, 44, 48, 50,
          51, 52, 56, 60, 64, 68, 72, 76, 80, 84, 88, 92, 96, 100, 104, 108, 112, 116, 120, 124, 128, 132, 133, 134,
          135, 136, 140, 144, 148, 149, 152, 156, 160, 164, 168)
ROW_TABLE(BuiltinDefinesMaster, BUILTIN_DEFINES_MASTER_COLUMNS, 11, 0, 4, 5, 6)
ROW_TABLE(BattlePowerCalcParam, BATTLE_POWER_CALC_PARAM_COLUMNS, 88, 0, 4, 8, 12, 16, 20, 24, 28, 32, 36, 40, 44, 48,
          52, 56, 60, 64, 68, 72, 76, 80)
ROW_TABLE(MasterParameter, MASTER_PARAMETER_COLUMNS, 78, 0, 8, 16, 20, 24, 28, 32, 36, 40, 42, 44, 46, 48, 50, 52, 54,
          56, 58, 60, 62, 64, 66, 68, 70, 72)
ROW_TABLE(DamageParamMasterData, DAMAGE_PARAM_MASTER_DATA_COLUMNS, 84, 0, 8, 12, 16, 18, 20, 22, 24, 26, 28, 30, 32, 34,
          36, 38, 40, 42, 44, 46, 47, 48, 49, 50, 51, 52, 56, 60, 64, 65, 66, 67, 68, 72, 76)
ROW_TABLE(HateParamMasterData, HATE_PARAM_MASTER_DATA_COLUMNS, 44, 0, 4, 5, 6, 8, 10, 12, 14, 16, 18, 20, 24, 28, 32,
          36)
ROW_TABLE(HealParamMasterData, HEAL_PARAM_MASTER_DATA_COLUMNS, 44, 0, 8, 9, 10, 12, 14, 16, 20, 24, 28, 32, 36)
ROW_TABLE(StAilmentMasterData, ST_AILMENT_MASTER_DATA_COLUMNS, 28, 0, 4, 8, 9, 10, 12, 16, 20)
ROW_TABLE(StAilmentIconMasterData, ST_AILMENT_ICON_MASTER_DATA_COLUMNS, 12, 0, 4)
ROW_TABLE(StatusEffectMaster, STATUS_EFFECT_MASTER_COLUMNS, 20, 0, 4, 8, 12)
ROW_TABLE(BuffMasterData, BUFF_MASTER_DATA_COLUMNS, 36, 0, 8, 9, 10, 11, 12, 16, 20, 24, 28)
ROW_TABLE(BuffIconMasterData, BUFF_ICON_MASTER_DATA_COLUMNS, 22, 0, 4, 8, 12, 16)
ROW_TABLE(PassiveIconMasterData, PASSIVE_ICON_MASTER_DATA_COLUMNS, 20, 0, 4, 8, 12)

}  // namespace Ostravins::Master
