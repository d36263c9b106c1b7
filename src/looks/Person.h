#pragma once

#include "looks/Figure.h"
#include "looks/Held.h"
#include "looks/Pose.h"

namespace looks {

enum class Hair { Short, Parted, Spiky, Combed, Long, Bob, Braids, Curls, Ponytail, Straight, Bald };
enum class Eyes { Calm, Bright, Keen, Soft, Round, Narrow, Sleepy, Sly, Bold, Merry };
enum class Hat { None, Felt, Helm, Hood, Cook, Band, Mitre, Feathered, Pointed };
enum class Clothes { Tunic, Robe, Armour, Apron, Dress };
enum class Build { Usual, Slim, Sturdy, Stout, Strong, Old, Child };
enum class Beard { None, Full, Moustache, Goatee };

/// How somebody looks, whoever it is.
struct Person {
    bool isFemale = false, hasFace = true;
    Hair hair = Hair::Short;
    Eyes eyes = Eyes::Calm;
    Color skin = Hex(0xf0d0b0), hairColor = Hex(0x3a2a1e), eyeColor = Hex(0x3a4a6a);
    Hat hat = Hat::None;
    Color hatColor = Hex(0x8a5a3a);
    Clothes clothes = Clothes::Tunic;
    Color cloth = Hex(0x4f7fc4), trim = Hex(0xf2d27a), trousers = Hex(0x4a4660);
    Build build = Build::Usual;
    Beard beard = Beard::None;
    bool hasPointedEars = false;
    Held right, left;
    std::uint64_t id = 0;  // of this look, for pictures that are kept
};

/// By what is in its hands.
Grip GripOf(const Person& person);
/// How much higher than usual its head is, in metres.
float Taller(const Person& person);
/// Standing at 0.
void Draw(const Pen& pen, const Person& person, const Pose& pose, float time);
/// What lies in a shop: where it would be on somebody.
void DrawHatAlone(const Pen& pen, const Person& person);
void DrawClothesAlone(const Pen& pen, const Person& person);

}  // namespace looks
