#pragma once

#include <array>
#include <cstdint>

class TableContainer;

/// What a row of the status-effect sheet does: a few effects, each with its kind and amount. A row that is missing does
/// nothing; effects of kinds that the battle does not know are left out.
class StatusEffectRow {
public:
    struct Effect {
        std::size_t index;  // in the row
        std::uint16_t type;
        std::int8_t valueType;
        std::int32_t value;
    };

    StatusEffectRow(const TableContainer& tableContainer, std::uint32_t id);
    const Effect* begin() const { return effects.data(); }
    const Effect* end() const { return effects.data() + count; }

private:
    std::array<Effect, 10> effects;  // the sheet has no more in a row
    std::size_t count = 0;
};
