#pragma once
// How the bodies of battle messages are written down, for their sources only.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/ByteReader.h"
#include "engine/List.h"
#include "engine/Math.h"
#include "engine/Strings.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/GameMessageUtil.h"
#include "realtime/ElementSocketType.h"
#include "realtime/ShortVector2.h"

namespace Ostravins {

template <class T>
concept ByteEnum = std::is_enum_v<T> && !BattleMoment<T>;

/// Takes a body's fields from the bytes, in order.
class ElementReader {
public:
    explicit ElementReader(engine::ByteReader& bytes) : bytes(bytes) {}

    template <class... T>
    void operator()(T&... fields) {
        (Take(fields), ...);
    }
    /// `count` elements without a length of their own. No element gives an absent list.
    template <class T>
    void Array(std::size_t count, engine::List<T>& list) {
        list = engine::Absent;
        if (count != 0) Block(count, list);
    }
    /// The same, but empty instead of absent.
    template <class T>
    void Block(std::size_t count, engine::List<T>& list) {
        list = engine::Absent;
        if (!bytes.Holds(count, sizeof(T))) return;
        list = engine::List<T>(count);
        for (T& element : list) Take(element);
    }
    /// Rows of different lengths, one after the other.
    template <class T>
    void Rows(std::size_t count, const engine::List<std::uint8_t>& lengths, engine::List<engine::List<T>>& rows) {
        rows = engine::Absent;
        if (count == 0 || bytes.Failed()) return;
        rows = engine::List<engine::List<T>>(count);
        for (std::size_t i = 0; i < count; ++i) Block(lengths[i], rows[i]);
    }
    /// What another player typed. Its sender should have kept it short, and taken out the tags that change how texts
    /// look; not all do.
    void UserText(std::string& text) {
        constexpr std::size_t longest = 100;
        text = GameMessageUtil::GetReplaceRichTextString(engine::Utf16Part(bytes.ReadText(), 0, longest), "");
    }
    /// The common head of a family of kinds.
    template <class Head, class Element>
    void Base(Element& element) {
        element.Head::Read(bytes);
    }
    void Target(ElementSocketType& element, std::uint32_t actorId) { element.SetTimeLineTargetActor(actorId); }

private:
    template <class T>
    requires std::is_arithmetic_v<T>
    void Take(T& value) { value = bytes.Read<T>(); }
    /// Of places and angles. Beyond the world, or none at all, they would end everybody's game.
    void Take(float& value) {
        constexpr float farthest = 10000;
        const auto told = bytes.Read<float>();
        value = std::isfinite(told) ? std::clamp(told, -farthest, farthest) : 0;
    }
    template <BattleMoment T>
    void Take(T& value) {
        value = T{bytes.Read<std::underlying_type_t<T>>()};
    }
    template <ByteEnum T>
    void Take(T& value) {
        value = static_cast<T>(bytes.Read<std::uint8_t>());
    }
    void Take(engine::Vec3& value) { (*this)(value.x, value.y, value.z); }
    void Take(ShortVector2& value) { (*this)(value.x, value.z); }
    engine::ByteReader& bytes;
};

/// Writes the same fields.
class ElementWriter {
public:
    explicit ElementWriter(engine::ByteWriter& bytes) : bytes(bytes) {}

    template <class... T>
    void operator()(const T&... fields) {
        (Put(fields), ...);
    }
    /// A list that is shorter than its count is filled up with zeros, so that the messages behind it stay readable.
    template <class T>
    void Array(std::size_t count, const engine::List<T>& list) {
        for (std::size_t i = 0; i < count; ++i) Put(i < list.size() ? list[i] : T{});
    }
    template <class T>
    void Block(std::size_t count, const engine::List<T>& list) {
        Array(count, list);
    }
    template <class T>
    void Rows(std::size_t count, const engine::List<std::uint8_t>& lengths, const engine::List<engine::List<T>>& rows) {
        for (std::size_t i = 0; i < count && i < lengths.size(); ++i)
            Array(lengths[i], i < rows.size() ? rows[i] : engine::List<T>(engine::Absent));
    }
    void UserText(const std::string& text) { bytes.WriteText(text); }
    template <class Head, class Element>
    void Base(const Element& element) {
        element.Head::Serialize(bytes);
    }
    void Target(const ElementSocketType&, std::uint32_t) {}

private:
    template <class T>
    requires std::is_arithmetic_v<T>
    void Put(T value) { bytes.Write(value); }
    template <BattleMoment T>
    void Put(T value) {
        bytes.Write(Count(value));
    }
    template <ByteEnum T>
    void Put(T value) {
        bytes.Write(static_cast<std::uint8_t>(value));
    }
    void Put(const engine::Vec3& value) { (*this)(value.x, value.y, value.z); }
    void Put(const ShortVector2& value) { (*this)(value.x, value.z); }
    engine::ByteWriter& bytes;
};

/// Tells the same fields in words.
class ElementTeller {
public:
    using Fields = std::vector<ElementSocketType::Field>;
    /// `calls`: those that it gets, as they stand in the source; there it finds the names.
    ElementTeller(Fields& told, std::string_view calls) : told(told), calls(calls) {}

    template <class... T>
    void operator()(const T&... fields) {
        std::string_view names = NextNames();
        (told.push_back({TakeName(names), Text(fields)}), ...);
    }
    template <class T>
    void Array(std::size_t, const engine::List<T>& list) {
        told.push_back({LastName(), Text(list)});
    }
    template <class T>
    void Block(std::size_t count, const engine::List<T>& list) {
        Array(count, list);
    }
    template <class T>
    void Rows(std::size_t count, const engine::List<std::uint8_t>&, const engine::List<engine::List<T>>& rows) {
        Array(count, rows);
    }
    void UserText(const std::string& text) { told.push_back({LastName(), text}); }
    template <class Head, class Element>
    void Base(const Element& element) {
        NextNames();
        told = element.Head::Fields();
    }
    void Target(const ElementSocketType&, std::uint32_t) { NextNames(); }

private:
    std::string_view NextNames() {
        calls.remove_prefix(calls.find('(', calls.find("wire")) + 1);
        return calls.substr(0, calls.find(')'));
    }
    static std::string_view TakeName(std::string_view& names) {
        const std::string_view name = names.substr(0, names.find(','));
        names.remove_prefix(std::min(names.size(), name.size() + 2));
        return name;
    }
    std::string_view LastName() {
        const std::string_view names = NextNames();
        return names.substr(names.rfind(' ') + 1);
    }

    template <class T>
    requires std::is_arithmetic_v<T>
    static std::string Text(T value) { return std::to_string(value); }
    template <class T>
    requires std::is_enum_v<T>
    static std::string Text(T value) { return std::to_string(static_cast<int>(value)); }
    static std::string Text(const engine::Vec3& value) {
        return engine::FormatText("({0}, {1}, {2})", std::lround(value.x), std::lround(value.y), std::lround(value.z));
    }
    static std::string Text(const ShortVector2& value) { return Text(value.ToPosition()); }
    template <class T>
    static std::string Text(const engine::List<T>& list) {
        std::vector<std::string> all;
        for (const T& element : list) all.push_back(Text(element));
        return "[" + engine::Join(all, ", ") + "]";
    }

    Fields& told;
    std::string_view calls;
};

}  // namespace Ostravins

/// The body of a kind: `wire(ActorNr, ...)` names its fields in the order in which they travel.
#define ELEMENT_BODY(Name, KindName, ...)                                                        \
    Name::Name() : ElementSocketType(SocketConstants::Kind::KindName) {}                         \
    ELEMENT_FIELDS(Name, __VA_ARGS__)
#define ELEMENT_FIELDS(Name, ...)                                                                \
    Name::Name(engine::ByteReader& reader) : Name() {                                            \
        ElementReader wire(reader);                                                              \
        __VA_ARGS__;                                                                             \
    }                                                                                            \
    ELEMENT_WORDS(Name, __VA_ARGS__)
/// The head that a family of kinds has in common.
#define ELEMENT_HEAD(Name, ...)                                                                  \
    void Name::Read(engine::ByteReader& reader) {                                                \
        ElementReader wire(reader);                                                              \
        __VA_ARGS__;                                                                             \
    }                                                                                            \
    ELEMENT_WORDS(Name, __VA_ARGS__)
#define ELEMENT_WORDS(Name, ...)                                                                 \
    void Name::Serialize(engine::ByteWriter& writer) const {                                     \
        ElementWriter wire(writer);                                                              \
        __VA_ARGS__;                                                                             \
    }                                                                                            \
    std::vector<ElementSocketType::Field> Name::Fields() const {                                 \
        std::vector<Field> told;                                                                 \
        ElementTeller wire(told, #__VA_ARGS__);                                                  \
        __VA_ARGS__;                                                                             \
        return told;                                                                             \
    }
