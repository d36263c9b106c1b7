#pragma once

#include <cstdint>
#include <string>

#include "engine/List.h"

namespace Quon::BinarySheet {
template <class T>
class Accessor;
}

namespace Ostravins {

namespace Master {
struct BattleDefinesMaster;
}

/// The tuning constants of a battle. Until they are loaded they have the values given here, and the lists are absent.
struct OstravinsBattleDefine {
    std::uint32_t FaintId = 1;
    // The damage arithmetic; rates in per cent.
    std::int32_t KillerRate = 0;
    std::int32_t GuardRate = 40;
    std::int32_t RandomMin = 90;
    std::int32_t RandomMax = 100;
    std::int32_t CriConvert = 5;
    std::int32_t CriticalDefault = 125;
    std::int32_t CriDefRate = 50;
    std::int32_t DefRate = 50;
    std::int32_t PositionalRate = 30;  // not in the sheet
    std::int32_t CalcLevelMax = 50;
    std::int32_t LevelRate = 20;
    std::int32_t StAilmentResistStepMax = 0;
    std::int32_t StAilmentResistPer = 0;
    std::int32_t MinDamage = 1;

    std::int32_t RegeneInterval = 1500;
    std::int32_t JobLevelMax = 50;
    std::int32_t PickingPointRepopTimeMin = 5;
    std::int32_t PickingPointRepopTimeMax = 10;
    std::int32_t EnemyDropPartyRatio1 = 0, EnemyDropPartyRatio2 = 0, EnemyDropPartyRatio3 = 0, EnemyDropPartyRatio4 = 0;
    std::int32_t BaseRecoveryRadius = 500;
    std::int32_t BaseRecoveryWait = 1500;
    std::int32_t KnockbackWeightRatio = 50;
    std::int32_t KnockbackMinSpeed = 1;
    std::int32_t KnockbackMaxActionDist = 3;
    std::int32_t BlowWeightRatio = 50;
    std::int32_t BlowMaxActionDist = 9;
    std::int32_t WorldPartyMemberMax = 4;
    std::int32_t WorldPartyMemberMin = 2;
    std::int32_t WorldPartyAutoMatchingLevelDiff = 3;
    std::int32_t WorldPlayerSearchFinishDistance = 3;
    bool IsRecoverHpPercent = false;  // what RecoverHpValue counts on revival
    std::int32_t RecoverHpValue = 1;
    engine::List<std::uint16_t> BuffIconOrderIds{engine::Absent};
    engine::List<std::string> GateOstravinsEquipments{engine::Absent};
    engine::List<std::uint8_t> QuestTreasureBoxTypeRate{engine::Absent};
    std::int32_t TwoWeaponReducePercent = 100;
    std::uint8_t TreasureLimit1 = 30;
    std::uint8_t TreasureLimit2 = 50;
    engine::List<std::uint16_t> AutoHealParamsDefault{engine::Absent};
    engine::List<std::uint16_t> AutoHealParamsQuestBase{engine::Absent};
    engine::List<std::uint16_t> AutoHealParamsWorldBase{engine::Absent};
    std::uint8_t ReviveInvincibleTime = 10;  // seconds
    engine::List<std::uint32_t> AppearNoticeEnemyId{engine::Absent};
    engine::List<std::uint8_t> ContinueFlowLimitTime{engine::Absent};

    void LoadFromMaster(const Quon::BinarySheet::Accessor<Master::BattleDefinesMaster>& accessor);
};

}  // namespace Ostravins
