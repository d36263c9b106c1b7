#pragma once

#include <string>

namespace Ostravins {

/// What many screens share.
class OstravinsSystemUtil {
public:
    /// For text fields: gives the character to take, 0 for one beyond the basic plane, which servers and fonts don't have.
    static char32_t ValidateInput(const std::string& text, int charIndex, char32_t addedChar);
};

}  // namespace Ostravins
