#pragma once
// How objects come, go and find into a scene. Only the engine's own sources include this.

#include <memory>
#include <string>

#include "engine/SceneObject.h"

namespace engine {

struct ObjectTree {
    /// In no scene: it takes part in nothing until it enters one.
    static std::unique_ptr<SceneObject> MakeLoose(std::string name);
    /// A component whose fields may still be set; Wake or entering a scene lets it take part.
    static Component* Attach(SceneObject& object, const ComponentType& type);
    static SceneObject* AddChild(SceneObject& parent, std::unique_ptr<SceneObject> child);
    /// A loose copy, its references turned into the copy.
    static std::unique_ptr<SceneObject> Copy(const SceneObject& source);
    /// Under the parent, or a root of the scene; it does not wake yet.
    static SceneObject* Enter(std::unique_ptr<SceneObject> object, SceneObject* parent, Scene* scene);
    /// Makes active what should be, and runs the hooks of what is new on it.
    static void Wake(SceneObject& object);
    /// The same for all of a new tree: what is hidden there is made, too.
    static void WakeAll(SceneObject& root);

    static void EnterScene(SceneObject& object, Scene* scene);
    static std::unique_ptr<SceneObject> Detach(SceneObject& object);
    static void End(SceneObject& object);
    static void End(Component& component);
    static void EndLater(SceneObject* object);
    static void EndLater(Component* component);

private:
    static void Register(Component& component);
    static void EndHooks(Component& component);
    static std::unique_ptr<SceneObject> CopyBare(const SceneObject& source);
    static void CopyFields(const SceneObject& source);
    static void ForgetCopies(const SceneObject& source);
    static void Collect(SceneObject& object, std::vector<Component*>& all);
    static void CollectHidden(SceneObject& object, std::vector<Ref<SceneObject>>& hidden);
    static void Expire(SceneObject& object);
};

}  // namespace engine
