#pragma once

namespace Ostravins {

/// Kinds of items; the first four also tell materials apart.
enum class ItemCategory : int {
    None = 0,
    Compound = 1,
    Strength = 2,
    Sale = 3,
    Material = 4,
    Battle = 5,
    Special = 10,
    All = 11
};

}  // namespace Ostravins
