#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"
#include "ui/InputMask.h"
#include "ui/UIControllerManager.h"
#include "ui/UIGroupBase.h"

class AssetLoadManager;
class HomeBackgroundManager;
class HomeBaseBackground;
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
/// one. A screen that is entered on the base layer takes the player to its place of the town.
class HomeUIManager : public engine::Referable {
public:
    using GroupType = HomeUIManager_GroupType;
    using UIControllType = UIControllerManager::UIControllType;
    using Controller = UIControllerManager::Controller;
    enum class LayerType : int { Base, Additive };
    struct ControllerLayer {
        LayerType Type = LayerType::Base;
        std::shared_ptr<UIControllerManager> ControllerManager;
        engine::Ref<UILayer> Layer;
    };

    HomeUIManager();
    ~HomeUIManager() override;
    void Init(SceneHome* home, AssetLoadManager* assets);
    void UpdateLogic();
    void Destroy();
    /// True once the base layer is there.
    bool IsInit() const { return isInit; }

    // --- entering and leaving screens; `prepare` gets the screen before its first step
    template <class T>
    std::shared_ptr<T> EntryUI(UIControllType ctrlType, const std::function<void(T&)>& prepare = nullptr) {
        return Entry<T>(ctrlType, std::nullopt, prepare);
    }
    /// For screens that stand in several places: with the state of the place's background.
    template <class T>
    std::shared_ptr<T> EntryUI(UIControllType ctrlType, std::uint32_t bgState,
                               const std::function<void(T&)>& prepare = nullptr) {
        return Entry<T>(ctrlType, bgState, prepare);
    }
    template <class T>
    std::shared_ptr<T> ResumeUI(UIControllType ctrlType, const std::function<void(T&)>& prepare = nullptr) {
        const auto screen = FrontStack().ResumeUI<T>(ctrlType, [&](T& resumed) {
            HoldForPlace(resumed);
            if (prepare) prepare(resumed);
        });
        CheckRegisterGroupChange(*screen);
        return screen;
    }
    /// Back to the screen that was suspended last.
    void ReturnUI() { Returned(FrontStack().ReturnUI()); }
    /// Back to the suspended screen of exactly that class; those above it are dropped.
    template <class T>
    void ReturnUI() {
        Returned(FrontStack().ReturnUI<T>());
    }
    /// Closes the front screen and takes the whole place down.
    void RemoveUI();
    /// Nothing remains to return to, and no layer but the lowest.
    void ClearStack();
    void AddLayer();
    /// The next screen brings its place up anew, even if it is the present one.
    void ReloadGroupRequest() { wantedType = GroupType::None; }
    void OnBackKey() { FrontStack().OnBackKey(); }
    void OnSort() { FrontStack().OnSort(); }
    void OnInfo() { FrontStack().OnInfo(); }
    void SetFrontLayerMaskType(UILayer_MaskType type);

    // --- queries
    ControllerLayer& GetFrontLayer() { return additiveLayerList.empty() ? baseLayer : additiveLayerList.back(); }
    std::type_index GetCurCtrlType() { return FrontStack().GetCurCtrlType(); }
    std::type_index GetNextCtrlType() { return FrontStack().GetNextCtrlType(); }
    std::type_index GetPrevCtrlType() { return FrontStack().GetPrevCtrlType(); }
    template <class T>
    bool IsCurCtrlType() {
        return FrontStack().IsCurCtrlType<T>();
    }
    /// The current screen, and not on its way out for another.
    template <class T>
    bool IsStaying() {
        return FrontStack().IsStaying<T>();
    }
    template <class T>
    std::shared_ptr<T> GetCurController() {
        return FrontStack().GetCurController<T>();
    }
    template <class T>
    std::shared_ptr<T> GetNextController() {
        return FrontStack().GetNextController<T>();
    }
    template <class T>
    std::shared_ptr<T> GetManagedController() {
        return FrontStack().GetManagedController<T>();
    }
    bool IsIdleState() { return FrontStack().IsIdleState(); }
    /// False only before the first screen, and once RemoveUI has ended.
    bool IsRunning() const { return !sceneHome || fsm.IsRunning() || !stateSequence.empty(); }
    GroupType GetCurGroupType() const { return curType; }
    bool IsCurGroupType(GroupType type) const { return curType == type; }
    /// The present place as one of that class.
    template <class T>
    T* GetCurGroup() const {
        return dynamic_cast<T*>(curGroup.get());
    }
    HomeBaseBackground* GetBackground() const;
    template <class T>
    T* GetBackground() const {
        return dynamic_cast<T*>(BackgroundComponent());
    }
    SceneHome* GetSceneHome() const { return sceneHome; }

    // --- main interfaces
    /// The screen's main interface under the front layer: the parked one, or a new one of the template loaded under
    /// that name.
    HomeBaseUI* GetMainUIInstance(const std::string& name);
    void SetMainUIInastanceToFrontLayer(HomeBaseUI* ui);
    void ReleaseMainUIInstance(HomeBaseUI* ui);

private:
    using State = Quon::BattleFSM::State;
    using Signal = Quon::BattleFSM::Signal;
    using StateMethod = bool (HomeUIManager::*)(Signal);

    template <class T>
    std::shared_ptr<T> Entry(UIControllType ctrlType, std::optional<std::uint32_t> bgState,
                             const std::function<void(T&)>& prepare) {
        const auto screen = FrontStack().EntryUI<T>(ctrlType, [&](T& entered) {
            UIControllerBase& base = entered;
            if (base.GetGroupType() == GroupType::None)
                base.SetOverrideGroupType(wantedType == GroupType::None ? curType : wantedType);
            if (bgState) base.SetOverrideBgState(*bgState);
            HoldForPlace(entered);
            if (prepare) prepare(entered);
        });
        CheckRegisterGroupChange(*screen);
        return screen;
    }
    void Returned(const Controller& screen) {
        if (screen) CheckRegisterGroupChange(*screen);
    }
    UIControllerManager& FrontStack() { return *GetFrontLayer().ControllerManager; }
    ControllerLayer CreateLayer(LayerType type);
    engine::SceneObject* MakeRoot(const char* name) const;
    engine::Component* BackgroundComponent() const;

    bool NeedsOtherPlace(UIControllerBase& screen);
    /// A screen of another place waits until that is there.
    void HoldForPlace(UIControllerBase& screen);
    void CheckRegisterGroupChange(UIControllerBase& screen);
    /// No place at all for None. Whoever asks while the player is on his way changes where that way ends.
    void RegisterGroupChangeSequence(GroupType type);
    void Leave();
    void Queue(std::initializer_list<StateMethod> states);
    void UpdateStateSequence();
    void ClearSequence();
    static std::unique_ptr<UIGroupBase> MakeGroup(GroupType type);

    bool StateExit(Signal signal);
    bool StateExitConnect(Signal signal);
    bool StateUnloadBackground(Signal signal);
    bool StateChangeGroup(Signal signal);
    bool StateLoadBackground(Signal signal);
    bool StateStart(Signal signal);
    bool StateGroupLoad(Signal signal);
    bool StateArrive(Signal signal);
    bool StateMain(Signal signal);
    bool StateFinishRemove(Signal signal);
    void StepLayers();
    void ComeBack();

    std::shared_ptr<engine::Template> layerPrefab;
    engine::Own<HomeBackgroundManager> bgManager;
    std::unique_ptr<UIGroupBase> curGroup, nextGroup;
    GroupType curType = GroupType::None;
    GroupType wantedType = GroupType::None;  // of the newest screen; none once the place is to be left or begun anew
    bool isTravelling = false, isAskedAnew = false;
    std::vector<ControllerLayer> additiveLayerList;
    ControllerLayer baseLayer;
    Quon::BattleFSM fsm;
    std::deque<State> stateSequence;
    engine::Ref<SceneHome> sceneHome;
    AssetLoadManager* assetLoadManager = nullptr;
    UIMainInstanceContainer instanceManager;
    engine::Ref<engine::SceneObject> cacheUIInstanceRoot, layerRoot;
    InputMask::Lock placeLock;  // from the change of place to its end, however many follow one another
    bool isInit = false;
};
