#include "home/town/HomeUIManager.h"

#include "app/AppDelegator.h"
#include "app/AssetLoadManager.h"
#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "home/hall/HomeBaseBackground.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/HomeBackgroundManager.h"
#include "home/town/SceneHome.h"
#include "social/GameInvitation.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/HomeBaseUI.h"
#include "ui/UILayer.h"
#include "ui/UISafeAreaManager.h"

namespace {
constexpr const char* layerPrefabName = "UILayer";
constexpr float fadeTime = 0.25f;

FadeController& Fade() { return *CommonUI::Instance()->FadeCtrl(); }
bool IsCovered() { return Fade().IsFadeState() == FadeController::FadeState::Fading; }
}  // namespace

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

HomeUIManager::HomeUIManager() = default;
HomeUIManager::~HomeUIManager() = default;

void HomeUIManager::Init(SceneHome* home, AssetLoadManager* assets) {
    sceneHome = home;
    assetLoadManager = assets;
    bgManager = engine::MakeOwn<HomeBackgroundManager>();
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
    if (isInit) return UpdateStateSequence();
    if (!assetLoadManager->IsFinish()) return;
    layerPrefab = assetLoadManager->GetResource<engine::Template>(layerPrefabName);
    baseLayer = CreateLayer(LayerType::Base);
    isInit = true;
}

void HomeUIManager::Destroy() {
    for (auto* group : {&curGroup, &nextGroup})
        if (const auto gone = std::move(*group)) gone->OnFinalize();
    sceneHome = nullptr;
    assetLoadManager = nullptr;
}

// --- layers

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

void HomeUIManager::AddLayer() { additiveLayerList.push_back(CreateLayer(LayerType::Additive)); }

void HomeUIManager::ClearStack() {
    for (const ControllerLayer& layer : std::exchange(additiveLayerList, {})) {
        layer.ControllerManager->ClearSequence();  // or its lock on the input would stay
        layer.ControllerManager->ClearStack();
        layer.ControllerManager->Destroy();
        engine::Destroy(layer.Layer->Object());
    }
    baseLayer.ControllerManager->ClearStack();
}

void HomeUIManager::StepLayers() {
    baseLayer.ControllerManager->OnMain();
    for (std::size_t i = additiveLayerList.size(); i-- > 0;) {
        if (i >= additiveLayerList.size()) continue;  // a screen's step may have cleared the layers
        const ControllerLayer layer = additiveLayerList[i];
        layer.ControllerManager->OnMain();
        if (!layer.ControllerManager->IsEmpty() || i >= additiveLayerList.size()) continue;
        engine::Destroy(layer.Layer->Object());
        additiveLayerList.erase(additiveLayerList.begin() + static_cast<std::ptrdiff_t>(i));
        ComeBack();
    }
}

/// The screen that stood below finds the header as the closed layer has left it.
void HomeUIManager::ComeBack() {
    const auto screen = FrontStack().GetCurController<UIControllerBase>();
    if (!screen) return;
    CommonUIHeader* header = CommonUI::Instance()->CommonHeader();
    screen->OnSetupHeader();
    header->SetSideInStartPosition();
    header->InObjects();
    screen->OnComebackFrontLayer();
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

HomeBaseBackground* HomeUIManager::GetBackground() const { return bgManager ? bgManager->GetBackground() : nullptr; }
engine::Component* HomeUIManager::BackgroundComponent() const { return GetBackground(); }

// --- from place to place

bool HomeUIManager::NeedsOtherPlace(UIControllerBase& screen) {
    const GroupType type = screen.GetGroupType();
    return additiveLayerList.empty() && type != GroupType::None && type != wantedType;
}

void HomeUIManager::HoldForPlace(UIControllerBase& screen) {
    if (NeedsOtherPlace(screen)) baseLayer.ControllerManager->SetBlock(true);
}

void HomeUIManager::CheckRegisterGroupChange(UIControllerBase& screen) {
    if (!additiveLayerList.empty()) return;
    // Who dressed in a lobby has come back to a hall without guests.
    if (sceneHome->IsEquipChanged() && dynamic_cast<HomeGuildTopCtrl*>(&screen)) {
        sceneHome->SetIsEquipChanged(false);
        ReloadGroupRequest();
    }
    if (NeedsOtherPlace(screen)) {
        HoldForPlace(screen);  // also one that the player returns to
        return RegisterGroupChangeSequence(screen.GetGroupType());
    }
    if (!isTravelling && curGroup) curGroup->OnSetBgState(screen.GetBgState());
}

void HomeUIManager::RemoveUI() {
    ClearStack();
    baseLayer.ControllerManager->SetBlock(true);
    baseLayer.ControllerManager->RemoveUI();
    RegisterGroupChangeSequence(GroupType::None);
}

void HomeUIManager::RegisterGroupChangeSequence(GroupType type) {
    wantedType = type;
    if (const auto replaced = std::move(nextGroup)) replaced->OnFinalize();
    nextGroup = MakeGroup(type);
    if (nextGroup) {
        nextGroup->SetHomeUIManager(this, assetLoadManager);
        nextGroup->OnInitialize();
    }
    placeLock = InputMask::Lock(InputMask::LockType::NoneImage);
    isAskedAnew = true;
    if (isTravelling) return;  // that comes to its end first, and goes on from there
    isTravelling = true;
    ClearSequence();
    Leave();
    UpdateStateSequence();
}

void HomeUIManager::Leave() {
    if (curGroup)
        Queue({&HomeUIManager::StateExit, &HomeUIManager::StateExitConnect, &HomeUIManager::StateUnloadBackground});
    Queue({&HomeUIManager::StateChangeGroup});
}

void HomeUIManager::Queue(std::initializer_list<StateMethod> states) {
    for (const StateMethod state : states) stateSequence.push_back({this, state});
}

void HomeUIManager::UpdateStateSequence() {
    fsm.UpdateLogic();
    if (fsm.IsRunning() || stateSequence.empty()) return;
    const State next = stateSequence.front();
    stateSequence.pop_front();
    fsm.Transition(next);
}

void HomeUIManager::ClearSequence() {
    fsm.Transition(nullptr);
    stateSequence.clear();
}

bool HomeUIManager::StateExit(Signal signal) {
    // Again as well, when the screen that is left had something uncovered meanwhile.
    if (signal != Signal::Exit && !IsCovered()) Fade().FadeOut(fadeTime);
    if (signal == Signal::Enter) return true;
    if (signal == Signal::Execute) {
        baseLayer.ControllerManager->OnMain();
        return !baseLayer.ControllerManager->IsBlockingState() || !IsCovered();
    }
    if (HomeBaseBackground* background = GetBackground()) background->Finish(sceneHome);
    return false;
}

bool HomeUIManager::StateExitConnect(Signal signal) {
    if (signal == Signal::Enter) {
        curGroup->OnExitConnectStart();
    } else if (signal == Signal::Execute) {
        baseLayer.ControllerManager->OnMain();
        return curGroup->OnExitConnecting();
    } else {
        curGroup->OnExitConnectFinish();
        std::exchange(curGroup, nullptr)->OnFinalize();
    }
    return true;
}

bool HomeUIManager::StateUnloadBackground(Signal signal) {
    if (signal == Signal::Enter) bgManager->StartUnload();
    else if (signal == Signal::Execute) return !bgManager->IsUnloadFinish();
    else bgManager->FinishUnload();
    return true;
}

bool HomeUIManager::StateChangeGroup(Signal signal) {
    if (signal != Signal::Enter) return false;
    isAskedAnew = false;
    curGroup = std::move(nextGroup);
    if (!curGroup) return Queue({&HomeUIManager::StateFinishRemove}), true;
    curType = wantedType;
    sceneHome->RequestPlayBgm(curGroup->GetBgmId());
    Queue({&HomeUIManager::StateLoadBackground, &HomeUIManager::StateStart, &HomeUIManager::StateGroupLoad,
           &HomeUIManager::StateArrive});
    return true;
}

bool HomeUIManager::StateLoadBackground(Signal signal) {
    if (signal == Signal::Enter)
        bgManager->LoadStart(curGroup->GetBgType(), curGroup->GetBgBundleName(), curGroup->GetBgResourceName());
    else if (signal == Signal::Execute) return !bgManager->IsLoadFinish();
    else bgManager->FinishLoad();
    return true;
}

bool HomeUIManager::StateStart(Signal signal) {
    if (signal == Signal::Enter) curGroup->OnStart();
    return false;
}

bool HomeUIManager::StateGroupLoad(Signal signal) {
    if (signal == Signal::Enter) {
        curGroup->OnLoadStart();
    } else if (signal == Signal::Execute) {
        return curGroup->OnLoading();
    } else {
        if (HomeBaseBackground* background = GetBackground()) background->Init(sceneHome);
        curGroup->OnLoadFinish();
    }
    return true;
}

bool HomeUIManager::StateArrive(Signal signal) {
    if (signal != Signal::Enter) return false;
    // The player may be wanted elsewhere by now: then nobody sees this place.
    if (isAskedAnew) return Leave(), true;
    isTravelling = false;
    UIControllerManager& stack = *baseLayer.ControllerManager;
    stack.SetBlock(false);
    const auto next = stack.GetNextController<UIControllerBase>();
    if (const auto screen = next ? next : stack.Current()) curGroup->OnSetBgState(screen->GetBgState());
    if (!AppDelegator::Instance()->Invitation()->IsInvitation()) Fade().FadeIn(fadeTime);
    placeLock.Release();
    Queue({&HomeUIManager::StateMain});
    return true;
}

bool HomeUIManager::StateMain(Signal signal) {
    if (signal == Signal::Enter) {
        const auto* safeArea = AppDelegator::Instance()->SafeAreaManager();
        if (safeArea && safeArea->IsOutSideBottom()) curGroup->OnTickerSetting();
    } else if (signal == Signal::Execute) {
        curGroup->OnMain();
        StepLayers();
    }
    return true;
}

bool HomeUIManager::StateFinishRemove(Signal signal) {
    if (signal != Signal::Enter) return false;
    // Meanwhile another screen may have been asked for.
    if (isAskedAnew) return Leave(), true;
    isTravelling = false;
    baseLayer.ControllerManager->SetBlock(false);
    placeLock.Release();
    if (UserDataContainer::Instance()->IsTutorialPlaying())
        TutorialManager::Instance()->OnLogicEvent(Tavro::NameId("FadeoutUI"));
    return true;
}
