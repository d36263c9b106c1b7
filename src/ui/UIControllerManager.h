#pragma once

#include <deque>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

#include "framework/StateMachine.h"
#include "ui/InputMask.h"
#include "ui/UIControllerBase.h"

/// The screens of one layer. A change of screen is a queue of small states: the old one closes or is suspended, the
/// current one is switched, the new one loads and slides in. Input is locked meanwhile.
class UIControllerManager : public engine::Referable {
public:
    /// What happens to the current screen when another one is entered.
    enum class UIControllType : int { Close, VisibleSuspend, InvisibleSuspend };
    using Controller = std::shared_ptr<UIControllerBase>;

    void Init(HomeUIManager* homeUIManager, AssetLoadManager* inAssetLoadManager);
    void Destroy();
    /// Forgets every screen but the current one; of their operations only OnDelete runs.
    void ClearStack();
    void OnMain() { UpdateStateSequence(); }
    void UpdateStateSequence();
    void ClearSequence();

    /// `prepare` gets the screen before its first state runs, since entering may run it up to idle inside the call.
    template <class T>
    std::shared_ptr<T> EntryUI(UIControllType ctrlType, const std::function<void(T&)>& prepare = nullptr) {
        auto screen = GetCtrlInstance<T>();
        // A close takes the references of the current one, so a new one follows it.
        if (screen == curUI && ctrlType == UIControllType::Close) screen = Make<T>();
        if (prepare) prepare(*screen);
        Entry(screen, ctrlType);
        return screen;
    }
    template <class T>
    std::shared_ptr<T> ResumeUI(UIControllType ctrlType, const std::function<void(T&)>& prepare = nullptr) {
        auto screen = GetManagedController<T>();
        if (!screen || !IsSuspended(*screen)) return EntryUI<T>(ctrlType, prepare);
        if (prepare) prepare(*screen);
        Resume(screen, ctrlType);
        return screen;
    }
    Controller ReturnUI();
    /// Back to the suspended screen of exactly that class; those above it are dropped.
    template <class T>
    Controller ReturnUI() {
        return ReturnTo(typeid(T));
    }
    void RemoveUI();
    /// The screen that has the stage; none between two.
    const Controller& Current() const { return curUI; }

    template <class T>
    std::shared_ptr<T> GetCtrlInstance() {
        auto managed = GetManagedController<T>();
        return managed ? managed : Make<T>();
    }
    template <class T>
    std::shared_ptr<T> GetManagedController() const {
        const auto found = managedControllerDict.find(typeid(T));
        return found == managedControllerDict.end() ? nullptr : std::dynamic_pointer_cast<T>(found->second);
    }
    template <class T>
    std::shared_ptr<T> GetCurController() const {
        return std::dynamic_pointer_cast<T>(curUI);
    }
    template <class T>
    std::shared_ptr<T> GetNextController() const {
        return std::dynamic_pointer_cast<T>(nextUI);
    }
    template <class T>
    bool IsCurCtrlType() const {
        return GetCurCtrlType() == std::type_index(typeid(T));
    }
    template <class T>
    bool IsStaying() const {
        return IsCurCtrlType<T>() && (!nextUI || TypeOf(nextUI) == std::type_index(typeid(T)));
    }
    /// typeid(void) when there is none.
    std::type_index GetCurCtrlType() const { return TypeOf(curUI); }
    std::type_index GetNextCtrlType() const { return TypeOf(nextUI); }
    std::type_index GetPrevCtrlType() const;
    bool IsEmpty() const { return !curUI && !nextUI && suspendedStack.empty(); }
    bool IsRunning() const { return !isInitialized || fsm.IsRunning(); }
    bool IsIdleState() const { return isIdleState; }
    bool IsBlockingState() const { return isBlockingState; }
    void SetBlock(bool enable) { isBlock = enable; }
    void OnBackKey();
    void OnSort();
    void OnInfo();

private:
    using State = Quon::BattleFSM::State;
    using Signal = Quon::BattleFSM::Signal;

    static std::type_index TypeOf(const Controller& controller);
    static bool IsSuspended(const UIControllerBase& screen);
    template <class T>
    std::shared_ptr<T> Make() {
        auto made = std::make_shared<T>();
        Manage(made);
        return made;
    }
    void Manage(const Controller& screen);
    void Entry(const Controller& screen, UIControllType ctrlType);
    void Resume(const Controller& screen, UIControllType ctrlType);
    Controller ReturnTo(std::type_index type);
    void Return(const Controller& screen);
    void TakeOffStack(const Controller& screen);
    void KeepReturn();

    void RegisterPrevUIControllSequence(UIControllType ctrlType);
    void RegisterInitializeSequence();
    void RegisterResumeSequence();
    void RegisterExitSequence();
    void RegisterVisibleSuspendSequence();
    void RegisterInvisibleSuspendSequence();
    void RegisterChangeUiSequence();
    using StateMethod = bool (UIControllerManager::*)(Signal);
    void Queue(std::initializer_list<StateMethod> states);

    bool StateLockInput(Signal signal);
    bool StateUnlockInput(Signal signal);
    bool StateLoading(Signal signal);
    bool StateSetupHeader(Signal signal);
    bool StateInitializeObject(Signal signal);
    bool StateActivating(Signal signal);
    bool StateEnterAnimate(Signal signal);
    bool StateIdle(Signal signal);
    bool StateDeactivating(Signal signal);
    bool StateExitAnimate(Signal signal);
    bool StateExitConnection(Signal signal);
    bool StateSuspendConnection(Signal signal);
    bool StateResumeStart(Signal signal);
    bool StateDelete(Signal signal);
    bool StateBlocking(Signal signal);
    bool StateChangeCurrentUI(Signal signal);

    std::map<std::type_index, Controller> managedControllerDict;
    std::vector<Controller> suspendedStack;
    Controller curUI, nextUI;
    Quon::BattleFSM fsm;
    std::deque<State> stateSequence;
    HomeUIManager* rootManager = nullptr;
    AssetLoadManager* assetLoadManager = nullptr;
    bool isInitialized = false, isBlock = false, isBlockingState = false, isIdleState = false;
    bool hasLeft = false;       // the current screen was closed or suspended, and stays only until the next one comes
    bool isReturning = false;   // the next screen has come off the stack
    InputMask::Lock inputLock;  // ends with a sequence that is cut short, or with the town
};
