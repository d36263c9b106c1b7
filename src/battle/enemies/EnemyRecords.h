#pragma once
// What an enemy keeps for one theme each. Only the enemy's own sources look at it.

#include <array>
#include <deque>
#include <memory>

#include "battle/enemies/EnemyMisc.h"
#include "gameplay_common/BattleTime.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"

namespace Ostravins {

/// Why an enemy hates somebody more or less. The amounts stand in its master data, up to Num.
enum class HateFluctuation : int {
    IncreaseByAttackedDamagePoints,
    IncreaseByAttackedStAilment,
    IncreaseByRestrationPoints,
    IncreaseByInnerPerceptionRange,
    DecreaseByHitAttackDamage,
    DecreaseByTargetKill,
    DecreaseByOuterPerceptionRange,
    DecreaseByOuterArea,
    Num,
    AppearInitialize,
    IncreaseByHateParameter,
    DecreaseByHateParameter
};

}  // namespace Ostravins

/// Its rows of the master data.
struct Enemy_MasterData {
    Ostravins::Master::EnemyList masterEnemyParam;
    Ostravins::Master::EnemyTuningData masterTuneParam;
    Ostravins::Master::MasterParameter masterParameter;
    Ostravins::Master::EnemyActionList masterEnemyAction;  // of the last decision
    Ostravins::Master::EnemyHateAttribute masterHateAttrParam;
    Ostravins::Master::EnemySummonParam summonParam;
    Ostravins::Master::EnemyModeData modeDataBuffer;
};

struct Enemy_HateRecord {
    BattleStep RecordTime{};
    Ostravins::ActorType TargetActorType{};
    std::uint32_t TargetActorId = 0;
    Ostravins::HateFluctuation FluctuationType{};
    std::int32_t FluctuationValue = 0;
};

struct Enemy_Hate {
    /// By HateFluctuation.
    struct HateAttribute {
        std::array<std::int8_t, 64> Fluctuations{};
        std::int8_t GetFluction(Ostravins::HateFluctuation type) const {
            return Fluctuations[static_cast<std::size_t>(type)];
        }
    };
    using HateRecord = Enemy_HateRecord;
    static constexpr std::size_t DefaultHateRecordSize = 128;

    std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::HateParamMasterData>> hateParamAccessor;
    std::deque<HateRecord> hateRecordQueue;  // of bosses
    HateAttribute hateAttribute;
    float hatePerceptionRange = 20;
    EnemyMisc::Timer hateTimer;
    float HateTimerIntervalSec = 1;
};
