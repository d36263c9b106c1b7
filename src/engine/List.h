#pragma once
// Lists and texts that know the difference between "absent" and "empty".

#include <atomic>
#include <cassert>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <new>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

struct AbsentType {
    explicit constexpr AbsentType(int) {}
};
inline constexpr AbsentType Absent{0};

/// What a list must know of its elements to make and end them without their type.
struct ElementType {
    std::uint32_t size;
    std::uint32_t align;
    void (*make)(void* first, std::size_t count);
    void (*end)(void* first, std::size_t count);
    void (*copy)(void* to, const void* from);
};

template <class T>
inline constexpr ElementType elementType{
    sizeof(T), alignof(T),
    [](void* first, std::size_t count) {
        for (std::size_t i = 0; i < count; ++i) new (static_cast<T*>(first) + i) T{};
    },
    [](void* first, std::size_t count) {
        for (std::size_t i = 0; i < count; ++i) static_cast<T*>(first)[i].~T();
    },
    [](void* to, const void* from) {
        if constexpr (std::is_copy_assignable_v<T>) *static_cast<T*>(to) = *static_cast<const T*>(from);
    }};

/// The untyped half of List: a shared, counted block of fixed length, or none.
class ListBase {
public:
    ListBase() = default;
    ListBase(const ElementType& type, std::size_t count);
    ListBase(const ListBase& other) : block(other.block) {
        if (block) block->users.fetch_add(1, std::memory_order_relaxed);
    }
    ListBase(ListBase&& other) noexcept : block(std::exchange(other.block, nullptr)) {}
    ListBase& operator=(ListBase other) noexcept {
        std::swap(block, other.block);
        return *this;
    }
    ~ListBase() {
        if (block) Release();
    }

    bool IsAbsent() const { return !block; }
    std::size_t size() const { return block ? block->count : 0; }
    bool empty() const { return size() == 0; }
    void* Data() const { return block ? reinterpret_cast<std::byte*>(block) + block->offset : nullptr; }
    /// Two lists that share one block are the same list, not merely equal ones.
    bool IsSame(const ListBase& other) const { return block == other.block; }

private:
    struct Block {
        std::atomic<std::uint32_t> users;
        std::uint32_t offset;
        std::size_t count;
        const ElementType* type;
    };
    void Release();
    Block* block = nullptr;
};

/// A list of fixed length that its holders share, like the lists of the game's server answers. An absent list
/// walks as an empty one; only IsAbsent tells them apart. T may be incomplete where a List is merely held.
template <class T>
class List : public ListBase {
public:
    explicit List() = default;  // explicit, so that `Set({})` does not compile: write Absent or List<T>::Empty()
    List(AbsentType) {}
    explicit List(std::size_t count) : ListBase(elementType<T>, count) {}
    List(std::initializer_list<T> values) : List(values.begin(), values.end()) {}
    List(const std::vector<T>& values) : List(values.begin(), values.end()) {}
    template <class It>
    List(It first, It last) : ListBase(elementType<T>, static_cast<std::size_t>(std::distance(first, last))) {
        for (T* to = begin(); first != last; ++first, ++to) *to = *first;
    }
    static List Empty() { return List(std::size_t{0}); }

    T* begin() const { return static_cast<T*>(Data()); }
    T* end() const { return begin() + size(); }
    T& operator[](std::size_t index) const {
        assert(index < size());
        return begin()[index];
    }
    T& front() const { return (*this)[0]; }
    T& back() const { return (*this)[size() - 1]; }
    std::vector<T> Copy() const { return std::vector<T>(begin(), end()); }
    explicit operator bool() const = delete;  // would it ask for absent or for empty?
};

/// A text that may be absent. It reads as "" then; only IsAbsent tells.
class MaybeText {
public:
    explicit MaybeText() = default;
    MaybeText(AbsentType) {}
    MaybeText(std::string value) : text(std::move(value)), present(true) {}
    MaybeText(std::string_view value) : text(value), present(true) {}
    MaybeText(const char* value) : text(value), present(true) {}

    bool IsAbsent() const { return !present; }
    const std::string& Get() const { return text; }
    operator const std::string&() const { return text; }
    bool empty() const { return text.empty(); }
    std::size_t size() const { return text.size(); }
    const char* c_str() const { return text.c_str(); }

    friend bool operator==(const MaybeText& a, const MaybeText& b) {
        return a.present == b.present && a.text == b.text;
    }
    friend bool operator==(const MaybeText& a, std::string_view b) { return a.present && a.text == b; }
    friend bool operator==(const MaybeText& a, const std::string& b) { return a == std::string_view(b); }
    friend bool operator==(const MaybeText& a, const char* b) { return a == std::string_view(b); }

private:
    std::string text;
    bool present = false;
};

}  // namespace engine
