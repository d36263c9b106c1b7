#include "gameplay_common/OstravinsBattleDefine.h"

#include "engine/Log.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"

namespace Ostravins {

void OstravinsBattleDefine::LoadFromMaster(const Quon::BinarySheet::Accessor<Master::BattleDefinesMaster>& sheet) {
    Master::BattleDefinesMaster row;
    if (!sheet.FindUInt32(1, row)) engine::LogError("The battle constants are missing: all of them are 0.");
    FaintId = row.FaintId;
    GuardRate = row.GuardRate;
    KillerRate = row.KillerRate;
    RandomMin = row.RandomMin;
    RandomMax = row.RandomMax;
    DefRate = row.DefRate;
    CriConvert = row.CriConvert;
    CriDefRate = row.CriDefRate;
    CriticalDefault = row.CriticalDefault;
    LevelRate = row.LevelRate;
    CalcLevelMax = row.CalcLevelMax;
    RegeneInterval = row.RegeneInterval;
    BaseRecoveryRadius = row.BaseRecoveryRadius;
    BaseRecoveryWait = row.BaseRecoveryWait;
    StAilmentResistStepMax = row.StAilmentResistStepMax;
    StAilmentResistPer = row.StAilmentResistStepPer;
    PickingPointRepopTimeMin = row.PickingPointRepopTimeMin;
    PickingPointRepopTimeMax = row.PickingPointRepopTimeMax;
    EnemyDropPartyRatio1 = row.EnemyDropPartyRatio1;
    EnemyDropPartyRatio2 = row.EnemyDropPartyRatio2;
    EnemyDropPartyRatio3 = row.EnemyDropPartyRatio3;
    EnemyDropPartyRatio4 = row.EnemyDropPartyRatio4;
    KnockbackWeightRatio = row.KnockbackWeightRatio;
    KnockbackMinSpeed = row.KnockbackMinSpeed;
    KnockbackMaxActionDist = row.KnockbackMaxActionDist;
    BlowWeightRatio = row.BlowWeightRatio;
    BlowMaxActionDist = row.BlowMaxActionDist;
    WorldPartyMemberMin = row.WorldPartyMemberMin;
    WorldPartyMemberMax = row.WorldPartyMemberMax;
    WorldPartyAutoMatchingLevelDiff = row.WorldPartyAutoMatchingLevelDiff;
    WorldPlayerSearchFinishDistance = row.WorldPlayerSearchFinishDistance;
    JobLevelMax = row.JobLevelMax;
    IsRecoverHpPercent = row.ReviveHpType == 1;
    RecoverHpValue = row.ReviveHpValue;
    MinDamage = row.MinDamage;
    BuffIconOrderIds = row.BuffIconOrderIdsValue(sheet);
    GateOstravinsEquipments = row.GateOstravinEquipmentsValue(sheet);
    QuestTreasureBoxTypeRate = row.QuestTreasureBoxTypeRateValue(sheet);
    TwoWeaponReducePercent = row.TwoWeaponReducePercent;
    TreasureLimit1 = row.TreasureLimit1;
    TreasureLimit2 = row.TreasureLimit2;
    AutoHealParamsDefault = row.AutoHealParamsDefaultValue(sheet);
    AutoHealParamsQuestBase = row.AutoHealParamsQuestBaseValue(sheet);
    AutoHealParamsWorldBase = row.AutoHealParamsWorldBaseValue(sheet);
    ReviveInvincibleTime = row.ReviveInvincibleTime;
    AppearNoticeEnemyId = row.AppearNoticeEnemyIdValue(sheet);
    ContinueFlowLimitTime = row.ContinueFlowLimitTimeValue(sheet);
}

}  // namespace Ostravins
