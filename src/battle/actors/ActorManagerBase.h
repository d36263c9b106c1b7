#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "battle/actors/ActorParameter.h"
#include "battle/actors/LifeCycleList.h"
#include "battle/actors/LoadedAssetBundles.h"

class ActorBase;

/// Finds and steps actors of one type, whatever they are.
class ActorSource : public engine::Referable {
public:
    virtual ActorBase* FindActor(std::uint32_t actorId) const = 0;
    virtual void PreUpdateLogic() = 0;
    virtual void UpdateLogic(RoomFrame battleFrame) = 0;
    virtual void LateUpdateLogic() = 0;
    virtual void FixedUpdateLogic() = 0;
};

/// Holds and steps all actors of one kind. The battle steps the managers in a fixed order.
template <class T>
class ActorManagerBase : public ActorSource {
public:
    using LoadedAssetBundles = ::LoadedAssetBundles;
    struct TimeLineIndexData {
        std::string FileName;
        std::uint32_t TimeLineId = 0;
    };

    virtual void Init(const LoadedAssetBundles& loadedAssetBundles, const std::string& parentName) {
        (void)loadedAssetBundles;  // the kinds take their models from it
        MakeLists();
        parent = engine::SceneObject::Make(parentName);
        parent->SetLocalPosition({0, 0, 0});
    }
    void PreUpdateLogic() override {
        if (actorList) actorList->ApplyCreatedList();
        ForEach([](T& actor) { actor.PreUpdateLogic(); });
    }
    void UpdateLogic(RoomFrame battleFrame) override {
        ForEach([battleFrame](T& actor) {
            if (actor.IsActive()) actor.UpdateLogic(battleFrame);
        });
    }
    void LateUpdateLogic() override {
        ForEach([](T& actor) { actor.LateUpdateLogic(); });
        if (actorList) actorList->ApplyDestroyList(&*pool);
    }
    void FixedUpdateLogic() override {
        ForEach([](T& actor) { actor.FixedUpdateLogic(); });
    }

    T* GetActor(std::uint32_t actorId) const { return actorList ? actorList->GetFromAliveList(actorId) : nullptr; }
    ActorBase* FindActor(std::uint32_t actorId) const override { return GetActor(actorId); }
    void AddDestroyObject(std::uint32_t id) { actorList->AddDestroyObj(id); }
    bool IsContainsDestroyObject(std::uint32_t id) const { return actorList->IsQueued(id); }
    const typename LifeCycleList<T>::Actors& GetActiveActors() const { return actorList->AliveList(); }
    bool ExistActor(std::uint32_t actorId) const { return actorList->Exist(actorId); }

    engine::SceneObject* GetModel(const std::string& modelName) const {
        const auto model = modelContainer.find(modelName);
        return model == modelContainer.end() ? nullptr : model->second.Get();
    }
    engine::SceneObject* InstantiateAssetBundleModel(const std::string& modelName) const {
        return engine::Instantiate(GetModel(modelName));
    }
    /// Alive at once, also without Init: the preview of timelines has no battle around it.
    void TimeLineAddActor(T* actor) {
        if (!actorList) MakeLists();
        actorList->AddCreateedObj(actor);
        actorList->ApplyCreatedList();
    }

protected:
    /// In the order in which they came; those that come meanwhile are stepped, too. One that fails stops no other.
    template <class F>
    void ForEach(F&& step) {
        if (!actorList) return;
        for (std::size_t i = 0; i < actorList->AliveList().size(); ++i)
            if (const engine::Ref<T> actor = actorList->AliveList()[i])
                engine::Guard("an actor's step", [&] { step(*actor); });
    }

    /// Keeps a model that was loaded under that name, unless there is one.
    void AddModel(const std::string& modelName, const LoadedAssetBundles& loadedAssetBundles,
                  const std::string& assetName) {
        if (modelContainer.contains(modelName)) return;
        const auto model = FindLoaded<engine::Template>(loadedAssetBundles, assetName);
        if (!model) return;
        modelContainer[modelName] = model->Root();
        modelAssets.push_back(model);
    }

    std::optional<LifeCycleList<T>> actorList;
    std::optional<Tavro::SceneObjectPool<T>> pool;
    engine::Ref<engine::SceneObject> parent;
    std::map<std::uint32_t, Ostravins::ActorParameter> debugParameters;
    std::map<std::string, engine::Ref<engine::SceneObject>> modelContainer;

private:
    std::vector<std::shared_ptr<engine::Template>> modelAssets;  // they own the models
    void MakeLists() {
        debugParameters.clear();
        actorList.emplace();
        pool.emplace();
    }
};
