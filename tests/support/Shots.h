#pragma once

#include <string>

/// With OSTRAVINS_SHOTS=DIR, what shows now becomes the picture DIR/NAME.png; without it nothing happens.
void SaveShot(const std::string& name);
