#pragma once
// Makes templates out of what their classes declare. Only the engine's own sources include this.

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/Fields.h"
#include "engine/SceneObject.h"

namespace engine {

class Template;

/// A loose object for the scene of that name; none, with a log line, when nobody registered it.
std::unique_ptr<SceneObject> BuildScene(std::string_view name);
/// The registered template, made once and then kept until ForgetTemplates; none when there is no such name. What only
/// data names is an object of the class that is registered `as` the second one, with the values of both.
std::shared_ptr<Template> FindTemplate(std::string_view name, std::string_view as = {}, std::string look = {});
void ForgetTemplates();
/// What an open bundle calls a scene may be registered under another name; empty when none holds it.
std::string SceneOfBundles(std::string_view name);
/// Bundles write a look behind the registered name, on a line of its own: what remains is the name.
std::string TakeLook(std::string& registered);
/// Gives it an Appearance.
void Dress(SceneObject& object, std::string look);

/// By whose names the data files can speak of something: each template, and each class that one of them holds.
std::set<std::string, std::less<>> TakersOfData();

/// Makes what a new component declares, in its object or below, and lets it all take part.
void BuildParts(Component& component);

/// What the data files say of where an object lies; the rest is arranged.
struct SaidPlace {
    bool hasPlace = false, hasSize = false;
    bool grows = false;          // into the room that is left
    bool hasFinger = false;      // whether it takes one
    bool blocksNothing = false;  // though it opens over other things
    Vec4 margins{0, 0, 0, 0};    // left, right, top, bottom: room around what is arranged in it
};
using SaidPlaces = std::unordered_map<const SceneObject*, SaidPlace>;

/// Gives flat objects rectangles and lays them out, so that a screen that nobody drew can be read and used.
void ArrangeTemplate(SceneObject& root, const SaidPlaces& said, bool fillsScreen);

}  // namespace engine
