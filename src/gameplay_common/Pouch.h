#pragma once

namespace Ostravins {

/// Puts into the bag for battles what there is room for by now, once something has come into the player's store.
void FillPouch();

}  // namespace Ostravins
