#include "battle/world/StatusEffectRow.h"

#include <algorithm>

#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"

StatusEffectRow::StatusEffectRow(const TableContainer& tableContainer, std::uint32_t id) {
    const auto& sheet = tableContainer.StatusEffectAccessor();
    Ostravins::Master::StatusEffectMaster row;
    if (!sheet || !sheet->FindUInt32(id, row)) return;
    std::array<std::uint16_t, 10> types;
    std::array<std::int8_t, 10> valueTypes;
    std::array<std::int32_t, 10> values;
    const int length = std::min(
        {row.TypesValue(sheet, types), row.ValueTypesValue(sheet, valueTypes), row.ValuesValue(sheet, values)});
    for (std::size_t i = 0; i < static_cast<std::size_t>(length); ++i)
        if (types[i] < Ostravins::Master::StatusEffectType::Num)
            effects[count++] = {i, types[i], valueTypes[i], values[i]};
}
