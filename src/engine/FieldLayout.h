#pragma once
// What the declarations of one component class say. Only the engine's own sources include this.

#include <string>
#include <vector>

#include "engine/Fields.h"

namespace engine {

struct FieldLayout {
    struct Part {
        const char* name;
        std::size_t offset;  // from the Component
        detail::PartType type;
        PartOptions options;
        detail::PartListAccess list;  // none: a single reference

        std::string ClassName() const;
        void* In(Component& component) const { return reinterpret_cast<char*>(&component) + offset; }
        std::span<AnyRef> Refs(Component& component, int count = -1) const {
            return list ? list(In(component), count) : std::span(static_cast<AnyRef*>(In(component)), 1);
        }
    };
    struct Value {
        const char* name;
        std::size_t offset;
        const ValueType* type;
        void* In(Component& component) const { return reinterpret_cast<char*>(&component) + offset; }
    };
    std::vector<Part> parts;
    std::vector<Value> values;
    bool known = false;
};

}  // namespace engine
