#pragma once

#include <string>
#include <string_view>

namespace engine {

/// A server has moved while the game runs: whoever asks for its old address reaches the new one from now on. Of both,
/// host and port count.
void MoveServer(std::string_view from, std::string_view to);
/// An address, of a page or of a server alone, as it is reached now.
std::string WhereNow(std::string address);

}  // namespace engine
