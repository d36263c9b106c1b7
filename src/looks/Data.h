#pragma once
// What data say of people, monsters and things, in the "look" of a model, a scene or a picture:
//   {"kind": "person", "hair": "spiky", "eyes": "keen", "skin": "#f0d0b0", "hairColor": "#b03020", "hat": "felt",
//    "clothes": "robe", "cloth": "#4f7fc4", "trim": "#f2d27a", "tool": "sword", "leftTool": "shield", "shows": "head",
//    "build": "stout", "beard": "goatee", "ears": "pointed"}
//   Where several stand who have one model, "others": [{"kind": "person", ...}] are those beside the first.
//   {"kind": "held", "tool": "axe", "metal": "#cfd8e3", "grip": "#8a5a2b", "magic": "fire"}
//   {"kind": "monster", "species": "slime", "color": "#5ac46a", "belly": "#f4ead2", "wears": "crown"}
//   {"kind": "thing", "thing": "watchtower", "color": "#4a7ac8"}

#include "looks/Monster.h"
#include "looks/Standing.h"
#include "looks/Things.h"

namespace engine {
class Look;
}

namespace looks {

/// Puts on what the data name; all else stays. So parts that are worn together add up.
void Dress(Person& person, const engine::Look& look);
/// What it holds in that hand goes there, whatever hand the data had in mind.
Held HeldOf(const engine::Look& look, std::string_view key = "tool");
const Monster& MonsterOf(const engine::Look& look);
void DrawPerson(engine::PictureArea& area, const View& view, const Person& person, const Moment& moment);
/// The whole of somebody who has won, hopping for as long as one looks.
void DrawCheering(engine::PictureArea& area, engine::Rect box, const Person& person);
/// Head and shoulders in a frame, or the guild's sign.
void DrawPortrait(engine::PictureArea& area, engine::Rect box, const Person* person);

}  // namespace looks
