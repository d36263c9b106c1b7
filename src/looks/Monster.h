#pragma once

#include "looks/Figure.h"
#include "looks/Person.h"

namespace looks {

enum class Species { Slime, Wolf, Goblin, Vine, Wyvern, Barrel };

/// How one of its species looks.
struct Monster {
    Species species = Species::Slime;
    Color color = Hex(0x5ab8e8), belly = Hex(0xf4ead2);
    bool wearsCrown = false, wearsBow = false;  // the king, the mother
    Held right, left;                           // of who has hands
};

enum class Act { Rests, Goes, Strikes, Readies, Winces, Staggers, FliesBack, Lies, Dies, Appears, Leaves, Flies };

/// What a monster does just now.
struct Deed {
    Act act = Act::Rests;
    float progress = 0, time = 0;
    int number = 0;  // of its action
};
/// Of an animator's state, by its name.
Deed DeedOf(std::uint32_t state, float progress, float time);

/// Standing at 0, about as high as the number says.
void Draw(const Pen& pen, const Monster& monster, const Deed& deed, float height);

}  // namespace looks
