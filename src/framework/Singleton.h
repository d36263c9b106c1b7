#pragma once

#include <memory>
#include <string>

#include "engine/Component.h"
#include "engine/World.h"

namespace Tavro {

/// A plain object of which there is one. The first use of Instance makes it; ask IsValid where that must not happen.
template <class T>
class Singleton : public engine::Referable {
public:
    /// A fresh one takes the place of the present one.
    static T* New() {
        sInstance.reset();
        sInstance = std::make_unique<T>();
        return sInstance.get();
    }
    static T* Instance() { return sInstance ? sInstance.get() : New(); }
    static bool IsValid() { return sInstance != nullptr; }
    static std::string Name() { return engine::detail::ClassName(__PRETTY_FUNCTION__); }
    static void Destroy() { sInstance.reset(); }

private:
    static inline std::unique_ptr<T> sInstance;
};

}  // namespace Tavro

/// The same idea for a component: found in the loaded scenes, or made on an object that stays when scenes change.
template <class T>
class SingletonBehaviour : public engine::Component {
public:
    static T* Instance() {
        if (T* found = instance) return found;
        if (T* found = engine::World::Get().Find<T>()) return instance = found, found;
        engine::SceneObject* object = engine::World::Get().FindObject("SingletonSceneObject");
        if (!object) object = engine::SceneObject::Make("SingletonSceneObject");
        instance = object->Add<T>();
        object->KeepAcrossScenes();
        return instance;
    }
    void OnMade() {
        if (!instance) instance = static_cast<T*>(this);
        else if (instance != static_cast<T*>(this)) engine::Destroy(static_cast<engine::Component*>(this));
    }

private:
    static inline engine::Ref<T> instance;
};
