#include "ui/UIControllerManager.h"

#include "app/UserDataContainer.h"
#include "engine/Trail.h"
#include "home/town/HomeUIManager.h"
#include "masterdata/Keywords.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/InputMask.h"

namespace {
namespace TutorialEvent = Ostravins::Master::TutorialHomeSequenceWaitTypeEnumerate;

void TellTutorial(std::uint32_t event) {
    if (UserDataContainer::Instance()->IsTutorialPlaying()) TutorialManager::Instance()->OnLogicEvent(event);
}
}  // namespace

void UIControllerManager::Init(HomeUIManager* homeUIManager, AssetLoadManager* inAssetLoadManager) {
    rootManager = homeUIManager;
    assetLoadManager = inAssetLoadManager;
    curUI = nullptr;
    fsm = Quon::BattleFSM();
    stateSequence.clear();
    managedControllerDict.clear();
    suspendedStack.clear();
    isBlock = isBlockingState = isIdleState = false;
    isInitialized = true;
}

void UIControllerManager::Destroy() {
    if (curUI && !hasLeft) curUI->OnDelete();
    curUI = nextUI = nullptr;
    rootManager = nullptr;
    assetLoadManager = nullptr;
}

void UIControllerManager::ClearStack() {
    managedControllerDict.clear();
    isReturning = false;
    // Their interfaces are used again and must not keep what they showed.
    for (const Controller& screen : std::exchange(suspendedStack, {})) screen->OnDelete();
}

void UIControllerManager::UpdateStateSequence() {
    for (;;) {
        fsm.UpdateLogic();
        if (fsm.IsRunning() || stateSequence.empty()) return;
        const State next = stateSequence.front();
        stateSequence.pop_front();
        fsm.Transition(next);
    }
}

void UIControllerManager::ClearSequence() {
    stateSequence.clear();
    fsm.Transition(nullptr);
    inputLock.Release();
}

std::type_index UIControllerManager::TypeOf(const Controller& controller) {
    if (!controller) return typeid(void);
    const UIControllerBase& screen = *controller;
    return typeid(screen);
}

std::type_index UIControllerManager::GetPrevCtrlType() const {
    return suspendedStack.empty() ? TypeOf(curUI) : TypeOf(suspendedStack.back());
}

bool UIControllerManager::IsSuspended(const UIControllerBase& screen) {
    return screen.Status() == UIControllerBase::UIStatus::VisibleSuspend ||
           screen.Status() == UIControllerBase::UIStatus::InvisibleSuspend;
}

void UIControllerManager::Manage(const Controller& screen) {
    screen->OnInitialize(rootManager, assetLoadManager);
    screen->OnInitializeHeaderSetting();
    managedControllerDict[TypeOf(screen)] = screen;
}

void UIControllerManager::TakeOffStack(const Controller& screen) {
    // A screen that becomes current must not be returned to while it is.
    std::erase(suspendedStack, screen);
}

/// A return that is cut leads nowhere: its screen stays on the way back.
void UIControllerManager::KeepReturn() {
    if (std::exchange(isReturning, false) && nextUI) suspendedStack.push_back(nextUI);
}

void UIControllerManager::Entry(const Controller& screen, UIControllType ctrlType) {
    KeepReturn();
    ClearSequence();
    RegisterPrevUIControllSequence(ctrlType);
    RegisterChangeUiSequence();
    RegisterInitializeSequence();
    TakeOffStack(screen);
    nextUI = screen;
    UpdateStateSequence();
}

void UIControllerManager::Resume(const Controller& screen, UIControllType ctrlType) {
    KeepReturn();
    ClearSequence();
    if (screen == curUI) ctrlType = UIControllType::InvisibleSuspend;  // closed, it couldn't come back
    RegisterPrevUIControllSequence(ctrlType);
    RegisterChangeUiSequence();
    RegisterResumeSequence();
    TakeOffStack(screen);
    nextUI = screen;
}

UIControllerManager::Controller UIControllerManager::ReturnUI() {
    Controller popped;
    if (!suspendedStack.empty()) {
        popped = suspendedStack.back();
        suspendedStack.pop_back();
    }
    Return(popped);
    return popped;
}

UIControllerManager::Controller UIControllerManager::ReturnTo(std::type_index type) {
    const auto wanted = std::ranges::find(suspendedStack.rbegin(), suspendedStack.rend(), type, TypeOf);
    if (wanted == suspendedStack.rend()) return nullptr;
    const Controller popped = *wanted;
    suspendedStack.erase(wanted.base() - 1, suspendedStack.end());
    Return(popped);
    return popped;
}

void UIControllerManager::Return(const Controller& screen) {
    ClearSequence();
    RegisterPrevUIControllSequence(UIControllType::Close);
    // Also without a current screen: the resumed one's states need it to be current.
    if (curUI || screen) RegisterChangeUiSequence();
    nextUI = screen;
    isReturning = true;
    if (screen) RegisterResumeSequence();
}

void UIControllerManager::RemoveUI() {
    ClearSequence();
    RegisterPrevUIControllSequence(UIControllType::Close);
    RegisterChangeUiSequence();
    nextUI = nullptr;
}

void UIControllerManager::OnBackKey() {
    if (const Controller screen = curUI) screen->OnBackKey();
}
void UIControllerManager::OnSort() {
    if (const Controller screen = curUI) screen->OnSort();
}
void UIControllerManager::OnInfo() {
    if (const Controller screen = curUI) screen->OnInfo();
}

void UIControllerManager::Queue(std::initializer_list<StateMethod> states) {
    for (const StateMethod state : states) stateSequence.push_back({this, state});
}

using Manager = UIControllerManager;
void UIControllerManager::RegisterPrevUIControllSequence(UIControllType ctrlType) {
    using Status = UIControllerBase::UIStatus;
    // While the place changes nothing may begin, and a screen that left the stage can't leave it again.
    if (curUI && hasLeft && ctrlType == UIControllType::Close && IsSuspended(*curUI)) {
        curUI->SetStatus(Status::Inactive);
        Queue({&Manager::StateDelete});
    }
    if (!curUI || hasLeft) return Queue({&Manager::StateBlocking});
    switch (ctrlType) {
        case UIControllType::Close: curUI->SetStatus(Status::Inactive); return RegisterExitSequence();
        case UIControllType::VisibleSuspend:
            curUI->SetStatus(Status::VisibleSuspend);
            return RegisterVisibleSuspendSequence();
        case UIControllType::InvisibleSuspend:
            curUI->SetStatus(Status::InvisibleSuspend);
            return RegisterInvisibleSuspendSequence();
    }
}

void UIControllerManager::RegisterInitializeSequence() {
    Queue({&Manager::StateLockInput, &Manager::StateLoading, &Manager::StateSetupHeader,
           &Manager::StateInitializeObject, &Manager::StateActivating, &Manager::StateEnterAnimate,
           &Manager::StateUnlockInput, &Manager::StateIdle});
}
void UIControllerManager::RegisterResumeSequence() {
    Queue({&Manager::StateLockInput, &Manager::StateSetupHeader, &Manager::StateResumeStart, &Manager::StateActivating,
           &Manager::StateEnterAnimate, &Manager::StateUnlockInput, &Manager::StateIdle});
}
void UIControllerManager::RegisterExitSequence() {
    Queue({&Manager::StateLockInput, &Manager::StateDeactivating, &Manager::StateExitAnimate,
           &Manager::StateExitConnection, &Manager::StateDelete, &Manager::StateBlocking, &Manager::StateUnlockInput});
}
void UIControllerManager::RegisterVisibleSuspendSequence() {
    Queue({&Manager::StateLockInput, &Manager::StateDeactivating, &Manager::StateSuspendConnection,
           &Manager::StateBlocking, &Manager::StateUnlockInput});
}
void UIControllerManager::RegisterInvisibleSuspendSequence() {
    Queue({&Manager::StateLockInput, &Manager::StateDeactivating, &Manager::StateExitAnimate,
           &Manager::StateSuspendConnection, &Manager::StateBlocking, &Manager::StateUnlockInput});
}
void UIControllerManager::RegisterChangeUiSequence() { Queue({&Manager::StateChangeCurrentUI}); }

bool UIControllerManager::StateLockInput(Signal signal) {
    if (signal == Signal::Enter) inputLock = InputMask::Lock(InputMask::LockType::NoneImage);
    return false;
}

bool UIControllerManager::StateUnlockInput(Signal signal) {
    if (signal == Signal::Enter) inputLock.Release();
    return false;
}

bool UIControllerManager::StateLoading(Signal signal) {
    if (signal == Signal::Enter) curUI->OnLoadStart();
    else if (signal == Signal::Execute) return curUI->OnLoading();
    else curUI->OnLoadFinish();
    return false;
}

bool UIControllerManager::StateSetupHeader(Signal signal) {
    if (signal != Signal::Enter) return false;
    curUI->OnSetupHeader();
    rootManager->SetFrontLayerMaskType(curUI->GetMaskType());
    return false;
}

bool UIControllerManager::StateInitializeObject(Signal signal) {
    if (signal == Signal::Enter) curUI->OnInitializeObject();
    return false;
}

bool UIControllerManager::StateActivating(Signal signal) {
    if (signal != Signal::Enter) return false;
    curUI->OnActivating();
    TellTutorial(TutorialEvent::ActivateUI);
    return false;
}

bool UIControllerManager::StateEnterAnimate(Signal signal) {
    CommonUIHeader* header = CommonUI::Instance()->CommonHeader();
    if (signal == Signal::Enter) {
        curUI->OnEnterAnimateStart();
        header->SetSideInStartPosition();
        header->InObjects();
    } else if (signal == Signal::Execute) {
        return curUI->OnEnterAnimating() || !header->IsAnimaFinish();
    } else {
        curUI->OnEnterAnimateFinish();
    }
    return false;
}

bool UIControllerManager::StateIdle(Signal signal) {
    const Controller screen = curUI;
    if (signal == Signal::Enter) {
        isIdleState = true;
        screen->OnStartMain();
        TellTutorial(TutorialEvent::InitializeUI);
    } else if (signal == Signal::Execute) {
        screen->OnMain();
        if (isIdleState && curUI == screen) screen->OnMainUIUpdateLogic();  // it may have left for another
    } else {
        isIdleState = false;
    }
    return true;
}

bool UIControllerManager::StateDeactivating(Signal signal) {
    if (signal != Signal::Enter) return false;
    curUI->EndVisit();
    curUI->OnDeactivating();
    return false;
}

bool UIControllerManager::StateExitAnimate(Signal signal) {
    CommonUIHeader* header = CommonUI::Instance()->CommonHeader();
    if (signal == Signal::Enter) {
        curUI->OnExitAnimateStart();
        header->OutObjects();
    } else if (signal == Signal::Execute) {
        return curUI->OnExitAnimating() || !header->IsAnimaFinish();
    } else {
        curUI->OnExitAnimateFinish();
    }
    return false;
}

bool UIControllerManager::StateExitConnection(Signal signal) {
    if (signal == Signal::Enter) curUI->OnExitConnectStart();
    else if (signal == Signal::Execute) return curUI->OnExitConnecting();
    else curUI->OnExitConnectFinish();
    return false;
}

bool UIControllerManager::StateSuspendConnection(Signal signal) {
    if (signal == Signal::Enter) {
        curUI->OnSuspendConnectStart();
    } else if (signal == Signal::Execute) {
        return curUI->OnSuspendConnecting();
    } else {
        curUI->OnSuspendConnectFinish();
        curUI->OnSuspendFinish();
        hasLeft = true;
    }
    return false;
}

bool UIControllerManager::StateResumeStart(Signal signal) {
    if (signal != Signal::Enter) return false;
    curUI->BeginVisit();
    curUI->OnResumeStart();
    return false;
}

bool UIControllerManager::StateDelete(Signal signal) {
    if (signal != Signal::Enter) return false;
    curUI->OnDelete();
    hasLeft = true;
    // A newer screen of the same class may stand there by now: a place's top screen is entered anew like that.
    const auto found = managedControllerDict.find(TypeOf(curUI));
    if (found != managedControllerDict.end() && found->second == curUI) managedControllerDict.erase(found);
    return false;
}

bool UIControllerManager::StateBlocking(Signal signal) {
    if (signal == Signal::Execute) return isBlock;
    isBlockingState = signal == Signal::Enter;
    return false;
}

bool UIControllerManager::StateChangeCurrentUI(Signal signal) {
    if (signal != Signal::Enter) return false;
    if (curUI && IsSuspended(*curUI) && curUI != nextUI) suspendedStack.push_back(curUI);
    curUI = std::exchange(nextUI, nullptr);
    hasLeft = isReturning = false;
    if (!curUI) return false;
    engine::Trace("screen", curUI->GetMainUIName());
    curUI->SetStatus(UIControllerBase::UIStatus::Active);
    return false;
}
