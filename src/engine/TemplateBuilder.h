#pragma once
// Makes templates out of what their classes declare. Only the engine's own sources include this.

#include <memory>
#include <string_view>

#include "engine/SceneObject.h"

namespace engine {

/// A loose object for the scene of that name; none, with a log line, when nobody registered it.
std::unique_ptr<SceneObject> BuildScene(std::string_view name);

}  // namespace engine
