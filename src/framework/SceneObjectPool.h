#pragma once

#include <vector>

#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "framework/CustomBehaviour.h"

namespace Tavro {

/// A fixed number of copies of one template, made at set-up and handed out inactive, the one returned last first.
template <class T>
class SceneObjectPool {
public:
    int PoolSize = 0;

    /// Without a source, or with one that is no T, it stays empty.
    void Setup(const engine::SceneObject* source, int poolSize, engine::SceneObject* parent) {
        poolList.clear();
        freeList.clear();
        if (!source || !source->Get<T>()) return engine::LogWarning("a pool has no template to copy");
        freeList.reserve(static_cast<std::size_t>(poolSize));
        parentTransform = parent;
        for (int i = 0; i < poolSize; ++i) {
            engine::SceneObject* made = engine::Instantiate(source, parent);
            T* instance = made->template Get<T>();
            poolList.push_back(instance);
            made->SetActive(false);
            instance->SetPoolIndex(i);
            freeList.push_back(i);
        }
    }
    /// None when all are out.
    T* GetFreeInstance() {
        if (freeList.empty()) return nullptr;
        const int slot = freeList.back();
        freeList.pop_back();
        return poolList[static_cast<std::size_t>(slot)];
    }
    void ReturnInstance(T* instance) {
        // Returned twice, it would be handed out twice; and somebody else's would take a place from its own.
        const auto slot = static_cast<std::size_t>(instance ? instance->PoolIndex() : -1);
        if (slot >= poolList.size() || poolList[slot] != instance ||
            std::find(freeList.begin(), freeList.end(), instance->PoolIndex()) != freeList.end())
            return;
        instance->Object()->SetParent(parentTransform);
        instance->Object()->SetActive(false);
        freeList.push_back(instance->PoolIndex());
    }
    void Clear() {}

private:
    std::vector<engine::Ref<T>> poolList;
    std::vector<int> freeList;
    engine::Ref<engine::SceneObject> parentTransform;
};

}  // namespace Tavro
