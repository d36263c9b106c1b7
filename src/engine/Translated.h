#pragma once

#include <string>

namespace engine {

/// Some words stand in the code in another language than the player's: each passes here on its way into a label, and
/// data/builtin/words.json says it. Without an entry there it stays as it is. Only words of the code can be passed;
/// what players write is a string already.
std::string Translated(const char* words);

}  // namespace engine
