#pragma once

#include <source_location>

namespace engine {

/// The body of an operation that others call already though it isn't built yet: logs the operation's name, once.
///
///   void MapManager::GoHome() { engine::Unbuilt(); }
void Unbuilt(std::source_location operation = std::source_location::current());

}  // namespace engine
