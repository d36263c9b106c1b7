#include "engine/TemplateBuilder.h"

#include <cstdlib>
#include <map>

#include "engine/Fields.h"
#include "engine/Log.h"
#include "engine/ObjectTree.h"

namespace engine {

namespace {
struct Registered {
    const ComponentType& (*root)();
    bool isScene;
};
/// Classes register before main begins.
std::map<std::string, Registered, std::less<>>& Registry() {
    static auto& registry = *new std::map<std::string, Registered, std::less<>>;
    return registry;
}

std::unique_ptr<SceneObject> Build(std::string_view name, const ComponentType& root) {
    auto object = ObjectTree::MakeLoose(std::string(name.substr(name.rfind('/') + 1)));
    ObjectTree::Attach(*object, root);
    return object;
}
}  // namespace

void detail::RegisterTemplate(const char* name, const ComponentType& (*root)(), bool isScene) {
    const auto [at, isNew] = Registry().try_emplace(name, Registered{root, isScene});
    if (isNew || at->second.root == root) return;
    LogError(std::string("two classes are registered as ") + name + ": " + at->second.root().name + " and " + root().name);
    std::_Exit(EXIT_FAILURE);
}

std::unique_ptr<SceneObject> BuildScene(std::string_view name) {
    const auto found = Registry().find(name);
    if (found != Registry().end() && found->second.isScene) return Build(name, found->second.root());
    LogWarning("there is no scene " + std::string(name));
    return nullptr;
}

}  // namespace engine
