#pragma once
// Who keeps hold of something it does not own keeps a Ref: it reads as none once its target is gone.

#include <atomic>
#include <concepts>
#include <cstddef>
#include <stdexcept>
#include <utility>

namespace engine {

class ExpiredReference : public std::logic_error {
public:
    /// `function`: what the compiler calls the one that found it, which names the type.
    explicit ExpiredReference(const char* function);
};

class Referable;

/// Outlives its object for as long as anyone refers to it.
class Life {
public:
    Life() = default;
    Life(const Life& other) : Life(other.block) {}
    Life(Life&& other) noexcept : block(std::exchange(other.block, nullptr)) {}
    Life& operator=(Life other) noexcept { return std::swap(block, other.block), *this; }
    ~Life() { Drop(); }

    bool IsAlive() const { return block && block->alive.load(std::memory_order_relaxed); }
    const void* Key() const { return block; }

    /// What it is the life of; it may be gone.
    Referable* Owner() const { return block ? block->owner : nullptr; }

private:
    friend class Referable;
    struct Block {
        std::atomic<int> users{1};
        std::atomic<bool> alive{true};
        Referable* owner = nullptr;
    };
    explicit Life(Block* shared) : block(shared) {
        if (block) block->users.fetch_add(1, std::memory_order_relaxed);
    }
    void Drop() {
        if (block && block->users.fetch_sub(1, std::memory_order_acq_rel) == 1) delete block;
    }
    Block* block = nullptr;
};

/// Base of everything a Ref or a callback can hold on to: scene objects, components, screen controllers.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable() {
        if (life.block) life.block->alive.store(false, std::memory_order_relaxed);
    }

    engine::Life GetLife() const {
        if (!life.block) life.block = new engine::Life::Block{.owner = const_cast<Referable*>(this)};
        return life;
    }

protected:
    /// From now on every Ref to this reads as none, though the memory stays a little longer.
    void Expire() {
        GetLife();
        life.block->alive.store(false, std::memory_order_relaxed);
    }

private:
    mutable engine::Life life;
};

/// What every Ref is made of; the engine fills and copies declared fields through it.
struct AnyRef {
    Life life;
    void* target = nullptr;
};

/// T may be incomplete where a Ref is merely held. It has no `<`: sets and maps use Key(), which stays the same when
/// the target dies.
template <class T>
class Ref : private AnyRef {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : AnyRef{target ? target->GetLife() : Life(), target} {}
    template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other)
        : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return life.IsAlive() ? static_cast<T*>(target) : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const {
        if (!life.IsAlive()) throw ExpiredReference(__PRETTY_FUNCTION__);
        return static_cast<T*>(target);
    }
    T& operator*() const { return *operator->(); }
    const void* Key() const { return life.Key(); }
};

/// Owns a T that may be only forward-declared where it is held; made by MakeOwn where T is known.
template <class T>
class Own {
public:
    Own() = default;
    Own(std::nullptr_t) {}
    Own(T* object, void (*end)(T*)) : object(object), end(end) {}
    Own(Own&& other) noexcept : object(std::exchange(other.object, nullptr)), end(other.end) {}
    template <class U>
    requires std::convertible_to<U*, T*> Own(Own<U>&& other)
        : object(other.Release()), end([](T* gone) { delete static_cast<U*>(gone); }) {}
    Own& operator=(Own other) noexcept {
        std::swap(object, other.object);
        std::swap(end, other.end);
        return *this;
    }
    ~Own() {
        if (object) end(object);
    }

    T* Get() const { return object; }
    T* operator->() const { return object; }
    T& operator*() const { return *object; }
    explicit operator bool() const { return object != nullptr; }
    T* Release() { return std::exchange(object, nullptr); }

private:
    T* object = nullptr;
    void (*end)(T*) = nullptr;
};

template <class T, class... A>
Own<T> MakeOwn(A&&... arguments) {
    return Own<T>(new T(std::forward<A>(arguments)...), [](T* object) { delete object; });
}

}  // namespace engine

/// A field with its reader and writer: PROPERTY(float, MoveSpeed, 1) gives MoveSpeed() and SetMoveSpeed(v).
#define PROPERTY(type, Name, ...)                       \
private:                                                \
    type property##Name{__VA_ARGS__};                   \
                                                        \
public:                                                 \
    const type& Name() const { return property##Name; } \
    void Set##Name(type value) { property##Name = std::move(value); }
