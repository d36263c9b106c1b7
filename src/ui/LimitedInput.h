#pragma once

#include <string>

#include "engine/Canvas.h"

/// While a text is typed it may be a little longer than it is allowed to be, since the phone's keyboard converts what
/// was typed; the end of the edit cuts it and gives it to `onEnd`. A limit of 0 cuts nothing.
void LimitInput(engine::InputField* field, int characterLimit, engine::Callback<void(const std::string&)> onEnd);
