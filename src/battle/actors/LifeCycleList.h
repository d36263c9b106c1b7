#pragma once

#include <algorithm>
#include <vector>

#include "engine/Ref.h"
#include "framework/SceneObjectPool.h"

/// Actors that come and go while they are stepped: new ones wait until the step before has ended, and so do those that
/// leave.
template <class T>
class LifeCycleList {
public:
    using Actors = std::vector<engine::Ref<T>>;

    const Actors& CreateList() const { return createdList; }
    const Actors& AliveList() const { return aliveList; }
    const Actors& DestroyList() const { return destroyList; }

    void AddCreateedObj(T* newObj) { createdList.push_back(newObj); }
    void ApplyCreatedList() {
        aliveList.insert(aliveList.end(), createdList.begin(), createdList.end());
        createdList.clear();
    }
    void AddDestroyObj(std::uint32_t id) {
        T* actor = GetFromAliveList(id);
        // Queued twice, its place in the pool would be handed out twice.
        if (actor && std::ranges::find(destroyList, actor, &engine::Ref<T>::Get) == destroyList.end())
            destroyList.push_back(actor);
    }
    void ApplyDestroyList(Tavro::SceneObjectPool<T>* pool) {
        for (const auto& actor : Actors(std::move(destroyList))) {
            if (!actor) continue;
            actor->Clear();
            if (const auto at = std::ranges::find(aliveList, actor.Get(), &engine::Ref<T>::Get); at != aliveList.end())
                aliveList.erase(at);
            if (pool) pool->ReturnInstance(actor);
        }
        destroyList.clear();
    }
    bool Exist(std::uint32_t actorId) const {
        return Find(aliveList, actorId) || Find(createdList, actorId) || Find(destroyList, actorId);
    }
    T* GetFromAliveList(std::uint32_t actorId) const { return Find(aliveList, actorId); }
    bool IsQueued(std::uint32_t actorId) const { return Find(destroyList, actorId); }

private:
    static T* Find(const Actors& actors, std::uint32_t id) {
        for (const auto& actor : actors)
            if (T* found = actor.Get(); found && found->ActorId() == id) return found;
        return nullptr;
    }
    Actors createdList, aliveList, destroyList;
};
