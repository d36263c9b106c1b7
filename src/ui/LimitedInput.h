#pragma once

#include <string>

#include "engine/Canvas.h"

class FlipButton;

/// While a text is typed it may be a little longer than it is allowed to be, since the phone's keyboard converts what
/// was typed; the end of the edit cuts it and gives it to `onEnd`. A limit of 0 cuts nothing.
void LimitInput(engine::InputField* field, int characterLimit, engine::Callback<void(const std::string&)> onEnd);

/// If `rest` is less than was typed, and the press that ended the edit is on the key that decides, this press decides
/// nothing: the player is to read first what is left.
void LetReadWhatIsLeft(const engine::InputField& field, const std::string& rest, const FlipButton& decide);
