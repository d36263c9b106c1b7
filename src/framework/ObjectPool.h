#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Ref.h"

namespace Tavro {

/// Hands out plain objects through small bags, the one returned last first, and doubles when it is full.
template <class T>
class ObjectPool {
public:
    using Generator = std::function<std::shared_ptr<T>()>;

    struct ObjectBag {
        ObjectPool* Pool = nullptr;
        int Index = -1;
        std::shared_ptr<T>& Obj() const { return Pool->poolArray[static_cast<std::size_t>(Index)]; }
    };

    explicit ObjectPool(int capacity = 0, Generator generator = {}) : generator(std::move(generator)) {
        for (int i = 0; i < capacity; ++i) freeIndexs.push_back(i);
        Grow(static_cast<std::size_t>(std::max(capacity, 0)));
    }
    ObjectPool(const ObjectPool&) = delete;
    ObjectPool& operator=(const ObjectPool&) = delete;

    int Capacity() const { return static_cast<int>(poolArray.size()); }
    int Count() const { return Capacity() - static_cast<int>(freeIndexs.size()); }

    /// Succeeds also when the pool had to grow for it: a caller would lose its object otherwise.
    bool TryAlloc(ObjectBag& item) {
        if (freeIndexs.empty()) Expand(std::max(Capacity() * 2, 1));
        const int slot = freeIndexs.back();
        freeIndexs.pop_back();
        isFree[static_cast<std::size_t>(slot)] = false;
        item = {this, slot};
        return true;
    }
    void Free(const ObjectBag& item) {
        if (item.Pool == this) Free(item.Index);
    }
    /// The slot keeps its object for the next one. A slot that is free already, or none, is ignored.
    void Free(int index) {
        if (index < 0 || index >= Capacity() || isFree[static_cast<std::size_t>(index)]) return;
        isFree[static_cast<std::size_t>(index)] = true;
        freeIndexs.push_back(index);
    }
    void Expand(int newCapacity) {
        const int old = Capacity();
        if (old >= newCapacity) return;
        // New slots lie below the old free ones, the lowest on top.
        std::vector<int> stack;
        stack.reserve(static_cast<std::size_t>(newCapacity));
        for (int i = newCapacity - 1; i >= old; --i) stack.push_back(i);
        stack.insert(stack.end(), freeIndexs.begin(), freeIndexs.end());
        freeIndexs = std::move(stack);
        Grow(static_cast<std::size_t>(newCapacity));
    }

private:
    void Grow(std::size_t capacity) {
        isFree.resize(capacity, true);
        while (poolArray.size() < capacity) poolArray.push_back(generator ? generator() : nullptr);
    }
    Generator generator;
    std::vector<std::shared_ptr<T>> poolArray;
    std::vector<int> freeIndexs;
    std::vector<bool> isFree;
};

}  // namespace Tavro
