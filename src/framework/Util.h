#pragma once

#include "engine/SceneObject.h"
#include "framework/CustomBehaviour.h"

namespace Tavro {

/// Copies of a template's object or of a living one.
class Util {
public:
    using Object = engine::SceneObject;
    static Object* Instantiate(const Object* source) { return engine::Instantiate(source); }
    static Object* Instantiate(const Object* source, Object* parent) { return engine::Instantiate(source, parent); }
    static Object* Instantiate(const Object* source, Object* parent, bool instantiateInWorldSpace) {
        return engine::Instantiate(source, parent, instantiateInWorldSpace);
    }
    static Object* Instantiate(const Object* source, engine::Vec3 position, engine::Quat rotation,
                               Object* parent = nullptr) {
        return engine::Instantiate(source, position, rotation, parent);
    }
    template <class T>
    requires std::derived_from<T, engine::Component>
    static T* Instantiate(const T* source) { return engine::Instantiate(source); }
};

class EngineHelper {
public:
    /// A new object with one new component.
    template <class T>
    requires std::derived_from<T, CustomBehaviour>
    static T* CreateCustomBehaviourInstance(const std::string& name, engine::SceneObject* parent) {
        return engine::SceneObject::Make(name, parent)->template Add<T>();
    }
};

}  // namespace Tavro

/// Says how a component's whole-number field is shown and stepped where it is edited. The running game takes no notice.
struct ImportantIntAttribute {
    constexpr ImportantIntAttribute() : stepSize(1) {}
    constexpr explicit ImportantIntAttribute(int stepSize) : stepSize(stepSize) {}
    constexpr explicit ImportantIntAttribute(const char* unit, int stepSize = 0) : unit(unit), stepSize(stepSize) {}
    const char* unit = nullptr;
    int stepSize = 0;
};
