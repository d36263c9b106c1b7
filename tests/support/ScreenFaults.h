#pragma once

#include <string>

/// What a player would complain about on the present screen, a line each: buttons in whose middle something else takes
/// the finger, texts that lie on one another or must shrink until a phone can't show them, texts whose places nobody
/// filled, words of another language, names of fields where words belong, and keys at the edge or close together. Empty
/// when all can be read and pressed.
std::string ScreenFaults();
/// Of these only the texts that have too little room or speak another language.
std::string UnreadableTexts();
