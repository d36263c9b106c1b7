#pragma once

#include <string>

/// Where all players of this computer's user lie with their local world: in the game's own folder, or else in his home.
/// Throws, with what to do about it, where his players are that he can't play.
std::string FindPlayersFolder();

/// Throws, with what to do about it, if something of this player or of the world is shut to whoever starts the game: he
/// would be asked for storage again and again, or be taken for a new player.
void CheckFiles(const std::string& playersFolder, const std::string& profile);
