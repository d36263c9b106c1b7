#pragma once

#include <string>
#include <vector>

/// Who stands in the world behind the screen or in one of its windows, and what he has on and in his hands, with the
/// colours: "playerSpot: hair_101 #3b291f, face_101 #f0d1b0, equip_22010001, right equip_11010001". So do pieces of
/// equipment that are shown by themselves.
std::vector<std::string> FiguresSeen();
