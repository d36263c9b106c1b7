#pragma once

#include "looks/Scene.h"

namespace looks {

/// All that is farther away than anybody can walk: the sky and its hills, or the walls of a cave.
void DrawSky(engine::PictureArea& area, const Scene& land, engine::Tone sky, const Eye& eye, float horizon, float time);
/// What the sun, low in the sky, does to the land below.
void DrawSunlight(engine::PictureArea& area, const Scene& land, float horizon);
/// What falls or flies about, before all that stands there.
void DrawWeather(engine::PictureArea& area, const Scene& land, const Eye& eye, Vec3 around, float time);

}  // namespace looks
