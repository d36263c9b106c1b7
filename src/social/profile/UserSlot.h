#pragma once

#include <cstdint>

#include "engine/List.h"

/// A piece of equipment as the server tells it of other players: four numbers, of which the last ones may be missing.
struct UserSlot {
    explicit UserSlot(const engine::List<std::uint32_t>& numbers) {
        std::uint32_t* const fields[] = {&iID, &eLV, &syLV, &coLV};
        for (std::size_t i = 0; i < std::size(fields) && i < numbers.size(); ++i) *fields[i] = numbers[i];
    }
    std::uint32_t iID = 0, eLV = 0, syLV = 0, coLV = 0;
};
