/*
 * Loads the background of one place, either a template from the resources or two scenes from a
 * bundle, behind one interface. The caller polls its way through: LoadStart, IsLoadFinish until
 * true, FinishLoad, and later StartUnload, IsUnloadFinish until true, FinishUnload. GetBackground
 * stays null until FinishLoad has found a HomeBaseBackground. With type None there is no loader,
 * and each step passes at once.
 */
#include "home/town/HomeBackgroundManager.h"

#include "app/AssetBundleManager.h"
#include "engine/Assets.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "home/hall/HomeBaseBackground.h"

using AssetBundles::AssetBundleManager;

void HomeBackgroundManager::LoaderBase::SetBackground(engine::SceneObject* object) {
    background = object ? object->Get<HomeBaseBackground>() : nullptr;
}

class HomeBackgroundManager::BgPrefabLoader : public LoaderBase {
public:
    // The bundle name is ignored, as the template is found by its name alone.
    void LoadStart(const std::string&, const std::string& name) override {
        bgLoadRequest = engine::Resources::LoadAsync(name);
    }
    bool IsLoadFinish() override { return bgLoadRequest && bgLoadRequest->IsDone(); }
    void LoadFinish() override {
        // Asked again here, so a call that comes too early makes nothing.
        const auto prefab = IsLoadFinish() ? bgLoadRequest->As<engine::Template>() : nullptr;
        if (!prefab) return;
        instance = prefab->Make();
        SetBackground(instance);
    }
    void Unload() override {
        if (instance) engine::Destroy(instance);
    }
    // Unload doesn't clear `instance`; this waits until the Ref reads as empty after Destroy.
    bool IsUnloadFinish() override { return !instance; }

private:
    engine::AssetRequestPtr bgLoadRequest;
    engine::Ref<engine::SceneObject> instance;
};

class HomeBackgroundManager::BgSceneLoader : public LoaderBase {
public:
    /// Whoever is called away from the town leaves its place as it stands.
    ~BgSceneLoader() override {
        // A finished unload has emptied `load`, so this gives back only bundles that are still
        // held.
        for (const Part& part : parts)
            if (part.load) AssetBundleManager::UnloadAssetBundle(part.load->AssetBundleName());
    }
    void LoadStart(const std::string& bundleName, const std::string& name) override {
        for (Part& part : parts) {
            // The name "Inn" would load the scenes "Inn" and "Inn_Setting" from the same bundle.
            part.name = name + part.suffix;
            part.load = AssetBundleManager::LoadLevelAsync(bundleName, part.name, true);
        }
    }
    bool IsLoadFinish() override {
        // A part without a load operation counts as done, so the caller doesn't wait for it
        // forever.
        return std::ranges::all_of(parts, [](const Part& part) { return !part.load || part.load->IsDone(); });
    }
    void LoadFinish() override {
        engine::AmbientLight::Get() = {};
        // Searched by name in the whole world, so the scenes must be in before this runs.
        SetBackground(engine::World::Get().FindObject("rootObj"));
    }
    void Unload() override {
        for (Part& part : parts)
            if (!part.name.empty()) part.unload = engine::World::Get().UnloadScene(part.name);
    }
    bool IsUnloadFinish() override {
        bool isFinished = true;
        for (Part& part : parts) {
            // A bundle is let go only after its scene is gone. The exchange empties `load`, so
            // repeated polling releases it once, and the loop goes on past an unfinished part to
            // serve the other.
            if (part.unload && !part.unload->IsDone()) isFinished = false;
            else if (const auto load = std::exchange(part.load, nullptr))
                AssetBundleManager::UnloadAssetBundleOptional(load->AssetBundleName(), true, true);
        }
        return isFinished;
    }

private:
    struct Part {
        const char* suffix;
        std::string name{};
        std::shared_ptr<AssetBundles::AssetBundleLoadLevelBaseOperation> load{};
        std::shared_ptr<engine::SceneOperation> unload{};
    };
    Part parts[2] = {{""}, {"_Setting"}};
};

HomeBackgroundManager::HomeBackgroundManager() = default;
HomeBackgroundManager::~HomeBackgroundManager() = default;

void HomeBackgroundManager::LoadStart(BgType type, const std::string& bundleName, const std::string& name) {
    switch (type) {
        case BgType::None: loader = nullptr; return;
        case BgType::Prefab: loader = std::make_unique<BgPrefabLoader>(); break;
        case BgType::Scene: loader = std::make_unique<BgSceneLoader>(); break;
    }
    loader->LoadStart(bundleName, name);
}

void HomeBackgroundManager::FinishUnload() { loader = nullptr; }
