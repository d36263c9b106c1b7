#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// Remembers what just happened, for whoever asks why it went wrong: scenes, screens, requests with their result,
/// battle commands. Never a body or a secret. It keeps the last 200 and allocates nothing.
void Trace(std::string_view what, std::string_view name, std::int64_t number = 0);
/// One line each, the oldest first.
std::string Trail();
void ForgetTrail();

}  // namespace engine
