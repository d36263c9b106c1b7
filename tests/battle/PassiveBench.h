#pragma once

#include "engine/Strings.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"

/// A passive with one effect.
struct TestPassive {
    std::uint32_t condition = 0;
    std::int32_t conditionValue = 0;
    int type = 0;
    int valueType = 2;
    std::int32_t value = 0;
    std::uint64_t jobs = 0;
    std::uint32_t weapons = 0;
};

/// Passives 1, 2, … with one level each.
inline void SetPassives(MasterTables& tables, const std::vector<TestPassive>& passives) {
    using namespace Ostravins;
    std::string rows, upgrades, effects;
    int id = 0;
    for (const TestPassive& passive : passives) {
        const char* comma = id++ == 0 ? "" : ",";
        rows += engine::FormatText(
            R"({0}{{"Id": {1}, "Condition": {2}, "ConditionValue": {3}, "TargetJobs": {4}, "WeaponType": {5}}})", comma,
            id, passive.condition, passive.conditionValue, passive.jobs, passive.weapons);
        upgrades += engine::FormatText(R"({0}{{"Id": [{1}, 1], "StatusEffectIds": [{1}]}})", comma, id);
        effects += engine::FormatText(R"({0}{{"Id": {1}, "Types": [{2}], "ValueTypes": [{3}], "Values": [{4}]}})",
                                      comma, id, passive.type, passive.valueType, passive.value);
    }
    tables.Set<Master::PassiveMasterData>(TableDefines::PassiveDataNameCrc32, "[" + rows + "]");
    tables.Set<Master::PassiveUpgradeData>(TableDefines::PassiveUpgradeDataNameCrc32, "[" + upgrades + "]");
    tables.Set<Master::StatusEffectMaster>(TableDefines::StatusEffectDataNameCrc32, "[" + effects + "]");
}
