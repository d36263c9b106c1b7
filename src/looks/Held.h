#pragma once

#include <utility>

#include "looks/Figure.h"

namespace looks {

enum class Tool { None, Sword, Greatsword, Spear, Axe, Bow, Wand, Shield, Ladle, Hammer, Book, Mug, Arrow };
enum class Magic { None, Fire, Ice, Storm, Dragon, Light };
/// By which a blade, a bow or a wand is told from others of its kind.
enum class Form { Plain, Curved, Broad, Wavy, Fanged };

/// What somebody holds, or what lies in a shop.
struct Held {
    Tool tool = Tool::None;
    Form form = Form::Plain;
    Color metal = Hex(0xcfd8e3), grip = Hex(0x8a5a2b), guard = Hex(0xe8b84a);
    Magic magic = Magic::None;
    float pull = 0;  // of a bow and its arrow, up to 1; below 0 the arrow has left it
};

/// From its lower to its upper end.
std::pair<float, float> ReachOf(Tool tool);
/// With the hand at 0, the blade upwards, its edge forwards.
void Draw(const Pen& pen, const Held& held, float time);

}  // namespace looks
