#pragma once

#include <string>

namespace localworld {

/// Lays a page of the publisher over the game until it is closed, in the place of one that is open.
void OpenBoard(const std::string& title, const std::string& text);

}  // namespace localworld
