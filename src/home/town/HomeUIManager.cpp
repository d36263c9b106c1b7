#include "home/town/HomeUIManager.h"

#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "home/town/HomeBaseUI.h"
#include "home/town/SceneHome.h"
#include "ui/UILayer.h"

namespace {
constexpr const char* layerPrefabName = "UILayer";
}

void UIMainInstanceContainer::Register(const std::string& name, HomeBaseUI* instance) {
    auto& kept = instanceDict[name];
    if (kept && kept.Get() != instance) engine::Destroy(kept->Object());
    kept = instance;
}

bool UIMainInstanceContainer::TryGetInstance(const std::string& name, HomeBaseUI*& ui) const {
    const auto found = instanceDict.find(name);
    ui = found == instanceDict.end() ? nullptr : found->second.Get();
    return ui != nullptr;
}

void HomeUIManager::Init(SceneHome* home, AssetLoadManager* assets) {
    sceneHome = home;
    assetLoadManager = assets;
    cacheUIInstanceRoot = MakeRoot("CachedInstance");
    layerRoot = MakeRoot("LayerRoot");
    assetLoadManager->LoadAsyncFromResources(layerPrefabName);
}

engine::SceneObject* HomeUIManager::MakeRoot(const char* name) const {
    engine::SceneObject* root = engine::SceneObject::Make(name, sceneHome->MainUiRoot());
    root->Stretch();
    return root;
}

void HomeUIManager::UpdateLogic() {
    if (!isInit) {
        if (!assetLoadManager->IsFinish()) return;
        layerPrefab = assetLoadManager->GetResource<engine::Template>(layerPrefabName);
        baseLayer = CreateLayer(LayerType::Base);
        isInit = true;
        return;
    }
    baseLayer.ControllerManager->OnMain();
    for (std::size_t i = additiveLayerList.size(); i-- > 0;) {
        const ControllerLayer layer = additiveLayerList[i];
        layer.ControllerManager->OnMain();
        if (!layer.ControllerManager->IsEmpty()) continue;
        engine::Destroy(layer.Layer->Object());
        additiveLayerList.erase(additiveLayerList.begin() + static_cast<std::ptrdiff_t>(i));
        if (const auto screen = FrontStack().GetCurController<UIControllerBase>()) screen->OnComebackFrontLayer();
    }
}

void HomeUIManager::Destroy() {
    sceneHome = nullptr;
    assetLoadManager = nullptr;
}

HomeUIManager::ControllerLayer HomeUIManager::CreateLayer(LayerType type) {
    ControllerLayer layer{type, std::make_shared<UIControllerManager>(), nullptr};
    layer.ControllerManager->Init(this, assetLoadManager);
    layer.Layer = layerPrefab->Make<UILayer>(layerRoot);
    engine::SceneObject* object = layer.Layer->Object();
    object->SetAnchoredPosition({0, 0});
    object->SetLocalScale({1, 1, 1});
    object->SetLocalPosition({0, 0, 0});
    object->SetSizeDelta({0, 0});
    layer.Layer->Init();
    return layer;
}

void HomeUIManager::SetFrontLayerMaskType(UILayer_MaskType type) { GetFrontLayer().Layer->SetMaskType(type, true); }

HomeBaseUI* HomeUIManager::GetMainUIInstance(const std::string& name) {
    HomeBaseUI* ui = nullptr;
    if (!instanceManager.TryGetInstance(name, ui)) {
        const auto resource = assetLoadManager->GetResource<engine::Template>(name);
        ui = resource ? resource->Make<HomeBaseUI>(layerRoot) : nullptr;
        if (!ui) return nullptr;
        instanceManager.Register(name, ui);
    }
    SetMainUIInastanceToFrontLayer(ui);
    return ui;
}

void HomeUIManager::SetMainUIInastanceToFrontLayer(HomeBaseUI* ui) { ui->SetParent(GetFrontLayer().Layer->UIRoot()); }

void HomeUIManager::ReleaseMainUIInstance(HomeBaseUI* ui) { ui->SetParent(cacheUIInstanceRoot); }
