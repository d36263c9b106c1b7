#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {
struct Shown;
}

/// Where all that shows stands: from left to right and from top to bottom, in whole percents of what it is told under,
/// or of the screen.
///
///   bg 4..96, 20..80
///     0 4..96, 24..36: icon 2..20, 10..90; nameText 22..98, 10..40; arrow 90..98, 60..90 turned 90
///     1 4..96, 36..48: the same
///     closeBtn 32..68, 90..98
/// So a row that begins before the one above it ends lies on that one. What fills all of its holder isn't told.
class Places {
public:
    /// What stands elsewhere than at the last question, or is new.
    std::vector<std::string> Look(const std::function<bool(const engine::Shown&)>& isTold);

private:
    std::vector<std::string> last;
};
