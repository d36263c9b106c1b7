#pragma once
// Lists and maps of the publisher's libraries. Nothing is kept on the game's side.

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <map>
#include <ranges>
#include <span>
#include <string>
#include <vector>

#include "platform_sdk/binding/Proxy.h"

namespace Morvath {

/// `ok`, or the argument is refused.
inline void CheckArgument(bool ok, const char* parameter, const char* message = "Value is out of range") {
    if (!ok) throw SdkException(SdkErrorKind::ArgumentOutOfRange, message, parameter);
}
/// Checks what a copy into a destination needs.
void CheckCopy(std::int64_t index, std::int64_t arrayIndex, std::int64_t count, std::size_t present, std::size_t room);

/// Walks a list or map. It ends when the size changes.
template <class Collection>
class Enumerator {
public:
    using Item = typename Collection::Item;
    explicit Enumerator(const Collection& collection)
        : collectionRef(&collection.Native(), false),
          keyCollection(collection.KeysOfWalk()),
          currentSize(collection.Count()) {}

    bool MoveNext() {
        const std::int32_t count = collectionRef.Count();
        currentObject.reset();
        if (currentIndex + 1 >= count || count != currentSize) return false;
        currentObject.emplace(collectionRef.ItemAt(keyCollection, ++currentIndex));
        return true;
    }
    /// As it was found at that step.
    const Item& Current() const {
        if (currentIndex < 0) Fail("Enumeration not started.");
        if (!currentObject)
            Fail(collectionRef.Count() == currentSize ? "Enumeration finished." : "Collection modified.");
        return *currentObject;
    }
    void Reset() {
        Dispose();
        if (collectionRef.Count() != currentSize) Fail("Collection modified.");
    }
    void Dispose() {
        currentIndex = -1;
        currentObject.reset();
    }

private:
    [[noreturn]] static void Fail(const char* message) { throw SdkException(SdkErrorKind::InvalidOperation, message); }
    Collection collectionRef;
    typename Collection::WalkKeys keyCollection;
    std::int32_t currentIndex = -1;
    std::int32_t currentSize;
    std::optional<Item> currentObject;
};

/// The same walk for `for`.
template <class Collection>
class WalkIterator {
public:
    explicit WalkIterator(const Collection& collection) : walk(collection), isAt(walk.MoveNext()) {}
    const auto& operator*() const { return walk.Current(); }
    void operator++() { isAt = walk.MoveNext(); }
    bool operator==(std::default_sentinel_t) const { return !isAt; }

private:
    Enumerator<Collection> walk;
    bool isAt;
};

/// What a list hands out of records are views; `getitemcopy` gives copies.
template <class Self, class Element>
class List : public Record<std::vector<HeldBy<Element>>> {
    using Base = Record<std::vector<HeldBy<Element>>>;

public:
    using Base::Base;
    using Base::Native;
    using Item = Element;
    explicit List(std::int32_t capacity) { SetCapacity(capacity); }
    List(std::initializer_list<Element> elements) : List(std::span(elements)) {}
    template <class Elements>
    requires(!std::derived_from<Elements, List> &&
             std::ranges::input_range<const Elements>) explicit List(const Elements& elements) {
        for (const auto& element : elements) Add(element);
    }

    static constexpr bool IsFixedSize = false, IsReadOnly = false, IsSynchronized = false;
    std::uint32_t size() const { return static_cast<std::uint32_t>(Native().size()); }
    std::uint32_t capacity() const { return static_cast<std::uint32_t>(Native().capacity()); }
    void reserve(std::uint32_t count) { Native().reserve(count); }
    std::int32_t Count() const { return static_cast<std::int32_t>(size()); }
    std::int32_t Capacity() const { return static_cast<std::int32_t>(capacity()); }
    void SetCapacity(std::int32_t value) {
        CheckArgument(value >= Count(), "Capacity");
        reserve(static_cast<std::uint32_t>(value));
    }

    Element operator[](std::int32_t index) const { return getitem(index); }
    Element getitem(std::int32_t index) const { return FromNative<Element>(*At(index)); }
    Element getitemcopy(std::int32_t index) const {
        const Element view = getitem(index);
        return Element(view);  // not the view itself, which a plain `return view` would be
    }
    void setitem(std::int32_t index, const Element& value) { *At(index) = ToNative(value); }

    void Add(const Element& value) { Native().push_back(ToNative(value)); }
    void AddRange(const Self& values) { InsertRange(Count(), values); }
    void Insert(std::int32_t index, const Element& value) { Native().insert(At(index, 0), ToNative(value)); }
    void InsertRange(std::int32_t index, const Self& values) {
        const auto copy = values.Native();  // they may be its own
        Native().insert(At(index, 0), copy.begin(), copy.end());
    }
    void RemoveAt(std::int32_t index) { Native().erase(At(index)); }
    void RemoveRange(std::int32_t index, std::int32_t count) {
        Native().erase(At(index, count), At(index, count) + count);
    }
    void Clear() { Native().clear(); }

    Self GetRange(std::int32_t index, std::int32_t count) const {
        Self part;
        part.Native().assign(At(index, count), At(index, count) + count);
        return part;
    }
    static Self Repeat(const Element& value, std::int32_t count) {
        CheckArgument(count >= 0, "count");
        Self list;
        list.Native().assign(static_cast<std::size_t>(count), ToNative(value));
        return list;
    }
    void SetRange(std::int32_t index, const Self& values) {
        const auto copy = values.Native();
        std::ranges::copy(copy, At(index, values.Count()));
    }
    void Reverse() { std::ranges::reverse(Native()); }
    void Reverse(std::int32_t index, std::int32_t count) { std::reverse(At(index, count), At(index, count) + count); }

    void CopyTo(std::span<Element> array) const { CopyTo(array, 0); }
    void CopyTo(std::span<Element> array, std::int32_t arrayIndex) const { CopyTo(0, array, arrayIndex, Count()); }
    void CopyTo(std::int32_t index, std::span<Element> array, std::int32_t arrayIndex, std::int32_t count) const {
        CheckCopy(index, arrayIndex, count, Native().size(), array.size());
        for (std::int32_t i = 0; i < count; ++i)
            array[static_cast<std::size_t>(arrayIndex + i)] = getitemcopy(index + i);
    }

    bool Contains(const Element& value) const requires(!IsRecord<Element>) { return IndexOf(value) >= 0; }
    /// -1: it is not there.
    std::int32_t IndexOf(const Element& value) const requires(!IsRecord<Element>) {
        const auto at = std::ranges::find(Native(), value);
        return at == Native().end() ? -1 : static_cast<std::int32_t>(at - Native().begin());
    }
    std::int32_t LastIndexOf(const Element& value) const requires(!IsRecord<Element>) {
        const auto at = std::find(Native().rbegin(), Native().rend(), value);
        return static_cast<std::int32_t>(Native().rend() - at) - 1;
    }
    /// The first of them.
    bool Remove(const Element& value) requires(!IsRecord<Element>) {
        const std::int32_t index = IndexOf(value);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }

    Enumerator<Self> GetEnumerator() const { return Enumerator<Self>(static_cast<const Self&>(*this)); }
    auto begin() const { return WalkIterator<Self>(static_cast<const Self&>(*this)); }
    auto end() const { return std::default_sentinel; }

    struct WalkKeys {};
    WalkKeys KeysOfWalk() const { return {}; }
    Element ItemAt(const WalkKeys&, std::int32_t index) const { return getitem(index); }

private:
    /// `count` elements from there on, which must be there.
    auto At(std::int32_t index, std::int32_t count = 1) const {
        CheckArgument(index >= 0 && index <= Count(), "index");
        CheckArgument(count >= 0 && count <= Count() - index, count == 1 ? "index" : "count");
        return Native().begin() + index;
    }
};

#define SDK_LIST(Name, Element)                    \
    class Name : public List<Name, Element> {      \
        using List::List;                          \
                                                   \
    public:                                        \
        using Name##Enumerator = Enumerator<Name>; \
    };

SDK_LIST(IntList, std::int32_t)
SDK_LIST(StringList, std::string)

class StringStringMap : public Record<std::map<std::string, std::string>> {
public:
    using Record::Record;
    using Item = std::pair<std::string, std::string>;
    using StringStringMapEnumerator = Enumerator<StringStringMap>;

    static constexpr bool IsReadOnly = false;
    std::uint32_t size() const { return static_cast<std::uint32_t>(Native().size()); }
    std::int32_t Count() const { return static_cast<std::int32_t>(size()); }
    bool empty() const { return Native().empty(); }
    void Clear() { Native().clear(); }
    std::vector<std::string> Keys() const;
    std::vector<std::string> Values() const;
    /// Goes from key to key. It ends with the map, or with a change of it.
    using KeyIterator = Held::const_iterator;
    KeyIterator create_iterator_begin() const { return Native().begin(); }
    std::string get_next_key(KeyIterator& iterator) const {
        CheckArgument(iterator != Native().end(), "iterator");
        return (iterator++)->first;
    }
    void destroy_iterator(KeyIterator& iterator) const { iterator = {}; }
    bool ContainsKey(const std::string& key) const { return Native().contains(key); }
    std::string operator[](const std::string& key) const { return getitem(key); }
    /// A key that is not there is refused.
    std::string getitem(const std::string& key) const;
    void setitem(const std::string& key, const std::string& value) { Native()[key] = value; }
    bool TryGetValue(const std::string& key, std::string& value) const;
    /// A key that is there already is refused.
    void Add(const std::string& key, const std::string& value);
    void Add(const Item& pair) { Add(pair.first, pair.second); }
    bool Remove(const std::string& key) { return Native().erase(key) > 0; }
    bool Remove(const Item& pair) { return Contains(pair) && Remove(pair.first); }
    bool Contains(const Item& pair) const;
    void CopyTo(std::span<Item> array, std::int32_t arrayIndex = 0) const;

    Enumerator<StringStringMap> GetEnumerator() const { return Enumerator<StringStringMap>(*this); }
    auto begin() const { return WalkIterator<StringStringMap>(*this); }
    auto end() const { return std::default_sentinel; }

    using WalkKeys = std::vector<std::string>;
    WalkKeys KeysOfWalk() const { return Keys(); }
    Item ItemAt(const WalkKeys& keys, std::int32_t index) const {
        const std::string& key = keys[static_cast<std::size_t>(index)];
        return {key, getitem(key)};
    }
};

}  // namespace Morvath
