#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/CustomBehaviour.h"
#include "ui/UIControllerManager.h"

class AssetLoadManager;
class HomeBaseUI;
class SceneHome;
class UILayer;
namespace engine {
class Template;
}

/// The town place of a screen.
enum class HomeUIManager_GroupType : int { None, Common, Guild, MyRoom, BlackSmith, Temple, Gacha, Shop, Clan };

/// The main interfaces of the screens, by template name. They are parked and used again, not destroyed.
class UIMainInstanceContainer {
public:
    /// Takes the place of an older one of that name, which is destroyed.
    void Register(const std::string& name, HomeBaseUI* instance);
    bool TryGetInstance(const std::string& name, HomeBaseUI*& ui) const;

private:
    std::map<std::string, engine::Ref<HomeBaseUI>, std::less<>> instanceDict;
};

/// The home scene's navigator: a base layer and any number above it, each a stack of screens. Requests go to the front
/// one.
class HomeUIManager : public engine::Referable {
public:
    using GroupType = HomeUIManager_GroupType;
    enum class LayerType : int { Base, Additive };
    struct ControllerLayer {
        LayerType Type = LayerType::Base;
        std::shared_ptr<UIControllerManager> ControllerManager;
        engine::Ref<UILayer> Layer;
    };

    void Init(SceneHome* home, AssetLoadManager* assets);
    void UpdateLogic();
    void Destroy();
    /// True once the base layer is there.
    bool IsInit() const { return isInit; }

    void ReturnUI() { FrontStack().ReturnUI(); }
    bool HasScreen() { return !FrontStack().IsEmpty(); }
    void OnBackKey() { FrontStack().OnBackKey(); }
    void OnSort() { FrontStack().OnSort(); }
    void OnInfo() { FrontStack().OnInfo(); }
    void SetFrontLayerMaskType(UILayer_MaskType type);
    ControllerLayer& GetFrontLayer() { return additiveLayerList.empty() ? baseLayer : additiveLayerList.back(); }
    SceneHome* GetSceneHome() const { return sceneHome; }

    /// The screen's main interface under the front layer: the parked one, or a new one of the template loaded under
    /// that name.
    HomeBaseUI* GetMainUIInstance(const std::string& name);
    void SetMainUIInastanceToFrontLayer(HomeBaseUI* ui);
    void ReleaseMainUIInstance(HomeBaseUI* ui);

private:
    UIControllerManager& FrontStack() { return *GetFrontLayer().ControllerManager; }
    ControllerLayer CreateLayer(LayerType type);
    engine::SceneObject* MakeRoot(const char* name) const;

    std::shared_ptr<engine::Template> layerPrefab;
    std::vector<ControllerLayer> additiveLayerList;
    ControllerLayer baseLayer;
    engine::Ref<SceneHome> sceneHome;
    AssetLoadManager* assetLoadManager = nullptr;
    UIMainInstanceContainer instanceManager;
    engine::Ref<engine::SceneObject> cacheUIInstanceRoot, layerRoot;
    bool isInit = false;
};
