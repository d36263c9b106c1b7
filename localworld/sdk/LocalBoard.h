#pragma once

#include <functional>
#include <string>

namespace localworld {

/// Lays a page of the publisher over the game until it is closed, in the place of one that is open.
void OpenBoard(const std::string& title, const std::string& text);

/// Lays a question of the store over the game, which waits meanwhile.
void OpenCheckout(const std::string& product, const std::string& price, std::function<void(bool isBought)> answered);

}  // namespace localworld
