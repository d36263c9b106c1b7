#pragma once

#include <string>
#include <vector>

namespace engine {
class SceneObject;
}

/// In their order: a list's cells go round as it moves.
std::vector<const engine::SceneObject*> PartsOf(const engine::SceneObject& object);
/// What all that shows below it is called, in the order of its parts, without plain colours and frames: "Iron sword,
/// Ring".
std::string PicturesOf(const engine::SceneObject& object);
