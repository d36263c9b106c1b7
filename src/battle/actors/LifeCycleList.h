#pragma once

#include <algorithm>
#include <vector>

#include "engine/Log.h"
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
        if (!actor) actor = Find(createdList, id);  // gone before its first step
        // Queued twice, its place in the pool would be handed out twice.
        if (actor && std::ranges::find(destroyList, actor, &engine::Ref<T>::Get) == destroyList.end())
            destroyList.push_back(actor);
    }
    void ApplyDestroyList(Tavro::SceneObjectPool<T>* pool) {
        for (std::size_t i = 0; i < destroyList.size(); ++i) {
            const engine::Ref<T> actor = destroyList[i];
            if (!actor) continue;
            // One that fails leaves all the same, and so do those behind it.
            engine::Guard("an actor's end", [&] { actor->Clear(); });
            for (Actors* list : {&aliveList, &createdList})
                if (const auto at = std::ranges::find(*list, actor.Get(), &engine::Ref<T>::Get); at != list->end())
                    list->erase(at);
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
