#pragma once
// Nobody draws a template by hand: a component declares its editor fields, and the engine makes what is missing.
//
//   class HomeLoginBonusItem : public Tavro::CustomBehaviour {
//       PART(engine::Text, itemName);                       // a child "itemName" with a Text
//       PART(engine::SceneObject, maskRect, "maskImage");   // the object of another field; "." is the component's own,
//                                                           // "page/" makes it below the child "page"
//       PART(engine::Image, noneMask, engine::Optional);    // left out of the bare form
//       PARTS(HomeLoginBonusItem, Items);                   // how many stands in the data file
//       FIELD(float, fadeTime, 0.5f);                       // a plain value; the data file may give another
//   };
//   REGISTER_COMPONENT(HomeLoginBonusItem)                            // in the class's own source file
//   REGISTER_TEMPLATE("UI/Home/HomeMissionList", HomeMissionList)     // likewise; REGISTER_SCENE("Title", SceneTitle)
//
// A PART is a Ref<T>, PARTS a std::vector<Ref<T>>, a FIELD its plain type. T of a PART may be only declared.
//
// Values come from src/<room>/templates.json, by template name or class name, then by field or by the path of a child:
//   { "UI/Home/HomeMissionList": { "Items": 3, "fadeTime": 0.2, "panel/title": "hidden" }, "HomeBadge": { "covers":
//   true } }
// An object has its "size" and its "place", from the middle of its parent; the rest is stacked. One in space has a
// "position" of three numbers, a "yaw" in degrees and a "layer".

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Component.h"
#include "engine/Ref.h"
#include "engine/SceneObject.h"

namespace engine {

class Curve;
class Sprite;

struct OptionalTag {};
inline constexpr OptionalTag Optional{};

struct PartOptions {
    const char* path = nullptr;
    bool optional = false;
    constexpr PartOptions() = default;
    constexpr PartOptions(const char* path) : path(path) {}
    constexpr PartOptions(OptionalTag) : optional(true) {}
    constexpr PartOptions(const char* path, OptionalTag) : path(path), optional(true) {}
};

/// Whether the optional parts are left out.
enum class Form { Bare, Full };

/// The type of a plain field, as far as the data file and copying need it.
struct ValueType {
    enum class Kind : std::uint8_t {
        Bool,
        Int,
        UInt,
        Float,
        Text,
        Vec2,
        Vec3,
        Vec4,
        Curve,
        Sprite,
        Asset,
        List,
        Other
    };
    Kind kind;
    std::uint32_t size;
    void (*copy)(void* to, const void* from);
    const ValueType* element;                        // of a List
    void* (*resize)(void* list, std::size_t count);  // of a List: its first element
};

namespace detail {

/// Stands for a class that may not be defined yet; its own source file fills it in.
template <class T>
struct TypeSlot {
    static inline const ComponentType& (*type)() = nullptr;
};

/// What a part may refer to, known by its name until its source file fills the slot.
struct PartType {
    const ComponentType& (**type)();
    const char* function;  // a text of the compiler's that holds the class's name
    bool isObject;
};
/// Of PARTS: resizes the list unless `count` is negative, and gives its references.
using PartListAccess = std::span<AnyRef> (*)(void* list, int count);

void DeclarePart(void* field, const char* name, PartType type, PartOptions options, PartListAccess list);
void DeclareValue(void* field, const char* name, const ValueType& type);
extern thread_local FieldLayout* recordingLayout;

template <class T>
constexpr ValueType::Kind KindOf();
template <class T>
const ValueType& ValueTypeOf();

template <class T>
Ref<T> Part(void* field, const char* name, PartOptions options = {}) {
    if (recordingLayout)
        DeclarePart(
            field, name, {&TypeSlot<T>::type, __PRETTY_FUNCTION__, std::is_same_v<T, SceneObject>}, options, nullptr);
    return {};
}
template <class T>
std::vector<Ref<T>> PartList(void* field, const char* name, PartOptions options = {}) {
    if (recordingLayout)
        DeclarePart(field, name, {&TypeSlot<T>::type, __PRETTY_FUNCTION__, std::is_same_v<T, SceneObject>}, options,
                    [](void* list, int count) {
                        auto& refs = *static_cast<std::vector<Ref<T>>*>(list);
                        if (count >= 0) refs.resize(static_cast<std::size_t>(count));
                        static_assert(sizeof(Ref<T>) == sizeof(AnyRef));
                        return std::span<AnyRef>(reinterpret_cast<AnyRef*>(refs.data()), refs.size());
                    });
    return {};
}
template <class T, class... A>
T Value(void* field, const char* name, A&&... initial) {
    if (recordingLayout) DeclareValue(field, name, ValueTypeOf<T>());
    return T(std::forward<A>(initial)...);
}
/// For lists: FIELD(std::vector<int>, steps, {1, 2}).
template <class T, class E = typename T::value_type>
T Value(void* field, const char* name, std::initializer_list<E> initial) {
    if (recordingLayout) DeclareValue(field, name, ValueTypeOf<T>());
    return T(initial);
}

template <class T>
struct ComponentRegistration {
    ComponentRegistration() { TypeSlot<T>::type = &TypeOf<T>; }
};
SceneObject* BuildObject(const ComponentType& root, SceneObject* parent, Form form);
void RegisterTemplate(const char* name, const ComponentType& (*root)(), bool isScene);
struct TemplateRegistration {
    TemplateRegistration(const char* name, const ComponentType& (*root)(), bool isScene) {
        RegisterTemplate(name, root, isScene);
    }
};

template <class T>
constexpr ValueType::Kind KindOf() {
    using K = ValueType::Kind;
    if constexpr (std::is_same_v<T, bool>) return K::Bool;
    else if constexpr (std::is_enum_v<T>) return std::is_signed_v<std::underlying_type_t<T>> ? K::Int : K::UInt;
    else if constexpr (std::is_integral_v<T>) return std::is_signed_v<T> ? K::Int : K::UInt;
    else if constexpr (std::is_floating_point_v<T>) return K::Float;
    else if constexpr (std::is_same_v<T, std::string>) return K::Text;
    else if constexpr (std::is_same_v<T, Vec2>) return K::Vec2;
    else if constexpr (std::is_same_v<T, Vec3>) return K::Vec3;
    else if constexpr (std::is_same_v<T, Vec4>) return K::Vec4;
    else if constexpr (std::is_same_v<T, Curve>) return K::Curve;
    else if constexpr (std::is_same_v<T, std::shared_ptr<Sprite>>) return K::Sprite;
    else if constexpr (requires { typename T::element_type; }) return K::Asset;
    else if constexpr (requires(T & t) { t.resize(1); }) return K::List;
    else return K::Other;
}

template <class T>
const ValueType& ValueTypeOf() {
    constexpr auto kind = KindOf<T>();
    static const ValueType type{
        kind, sizeof(T), [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); },
        []() -> const ValueType* {
            if constexpr (kind == ValueType::Kind::List) return &ValueTypeOf<typename T::value_type>();
            else return nullptr;
        }(),
        []() -> void* (*)(void*, std::size_t) {
            if constexpr (kind == ValueType::Kind::List)
                return [](void* list, std::size_t count) -> void* {
                    static_cast<T*>(list)->resize(count);
                    return static_cast<T*>(list)->data();
                };
            else return nullptr;
        }()};
    return type;
}

}  // namespace detail

/// A new object of the scene with a T and all that it declares, whether a template is registered for it or not.
template <class T>
T* Build(SceneObject* parent = nullptr, Form form = Form::Bare) {
    return static_cast<T*>(detail::BuildObject(TypeOf<T>(), parent, form)->Components().front().get());
}

}  // namespace engine

#define PART(Type, name, ...) \
    ::engine::Ref<Type> name = ::engine::detail::Part<Type>(&name, #name __VA_OPT__(, {__VA_ARGS__}))
#define PARTS(Type, name, ...) \
    std::vector<::engine::Ref<Type>> name = ::engine::detail::PartList<Type>(&name, #name __VA_OPT__(, {__VA_ARGS__}))
#define FIELD(Type, name, ...) Type name = ::engine::detail::Value<Type>(&name, #name __VA_OPT__(, __VA_ARGS__))

#define ENGINE_JOIN2_(a, b) a##b
#define ENGINE_JOIN_(a, b) ENGINE_JOIN2_(a, b)
#define REGISTER_COMPONENT(Type) \
    static const ::engine::detail::ComponentRegistration<Type> ENGINE_JOIN_(componentRegistration, __COUNTER__);
/// Two classes under one name stop the program at its start. Registers the component, too.
#define REGISTER_TEMPLATE(name, Type)                                                                    \
    REGISTER_COMPONENT(Type)                                                                             \
    static const ::engine::detail::TemplateRegistration ENGINE_JOIN_(templateRegistration, __COUNTER__){ \
        name, &::engine::TypeOf<Type>, false};
/// A scene is a template whose root component is the scene's root.
#define REGISTER_SCENE(name, Type)                                                                       \
    REGISTER_COMPONENT(Type)                                                                             \
    static const ::engine::detail::TemplateRegistration ENGINE_JOIN_(templateRegistration, __COUNTER__){ \
        name, &::engine::TypeOf<Type>, true};
