#pragma once

#include <memory>
#include <string>

#include "engine/Ref.h"

class HomeBaseBackground;
namespace engine {
class SceneObject;
}

enum class HomeBackgroundManager_BgType : int { None, Prefab, Scene };

/// Loads and unloads what stands behind a place of the town, one at a time.
class HomeBackgroundManager {
public:
    using BgType = HomeBackgroundManager_BgType;

    class LoaderBase {
    public:
        virtual ~LoaderBase() = default;
        virtual void LoadStart(const std::string& bundleName, const std::string& name) { (void)bundleName, (void)name; }
        virtual bool IsLoadFinish() { return true; }
        virtual void LoadFinish() {}
        virtual void Unload() {}
        virtual bool IsUnloadFinish() { return true; }
        HomeBaseBackground* GetBackGround() const { return background; }
        void SetBackground(engine::SceneObject* object);

    private:
        engine::Ref<HomeBaseBackground> background;
    };
    /// A template that comes with the program.
    class BgPrefabLoader;
    /// Two scenes of a bundle: the surroundings, and what is set up in them.
    class BgSceneLoader;

    HomeBackgroundManager();
    ~HomeBackgroundManager();
    void LoadStart(BgType type, const std::string& bundleName, const std::string& name);
    bool IsLoadFinish() { return !loader || loader->IsLoadFinish(); }
    void FinishLoad() {
        if (loader) loader->LoadFinish();
    }
    void StartUnload() {
        if (loader) loader->Unload();
    }
    bool IsUnloadFinish() { return !loader || loader->IsUnloadFinish(); }
    void FinishUnload();
    HomeBaseBackground* GetBackground() const { return loader ? loader->GetBackGround() : nullptr; }

private:
    std::unique_ptr<LoaderBase> loader;
};
