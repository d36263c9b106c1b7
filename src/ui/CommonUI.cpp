/*
 * Keeps one overlay alive across scenes and hangs dialogs, menus and the home UI in it. Instance
 * builds the overlay itself; several larger parts are made when their accessor is first called,
 * and ResetCommonUI clears the home UI and most roots again. OnFrame drives the parts that exist.
 * It also carries the tips along: StartLogic begins to load the icon collection, OnFrame takes it
 * over, LoadTips asks it for the pictures of one tip, and the tips UI is told when they have
 * arrived.
 */
#include "ui/CommonUI.h"

#include <limits>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/MaintenanceUI.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Input.h"
#include "framework/FadeController.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/myroom/shared/HomeMyRoomStorageSellMenu.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUITicker.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "social/ReleaseEffect.h"
#include "social/chat/ChatRecord.h"
#include "story/TipsUI.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUIHeader.h"
#include "ui/CommonUIProfile.h"
#include "ui/CommonUIStatusBarCtrl.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputFieldWindow.h"
#include "ui/InputMask.h"
#include "ui/OnlyKey.h"
#include "ui/OpenWindow.h"
#include "ui/SpriteCollection.h"
#include "ui/UISafeAreaManager.h"

REGISTER_TEMPLATE("Common/720x1280/CommonUI", CommonUI)

namespace {

engine::Ref<CommonUI> instance;

constexpr const char* ResourceName = "Common/720x1280/CommonUI";
constexpr const char* DialogName = "UI/HomeDialog";
constexpr const char* ResourceHomeName = "Common/720x1280/HomeCommonUI";
constexpr const char* MaintenanceResourceName = "Common/720x1280/MaintenanceUI";
constexpr const char* ReleaseEffectResourceName = "UI/ReleaseEffectUI";
constexpr const char* SellMenuResouceName = "UI/Home/HomeSellMenu";
constexpr const char* BoxExtensionName = "UI/Home/BoxExtensionWindow";
constexpr const char* LoadingUIResourceName = "UI/Common_Loading";
constexpr const char* ConnectingUIResourceName = "UI/Common_Connecting";

// Makes the component from its template and puts it at the parent's origin. The result is null
// when the template cannot be loaded.
template <class T>
T* MakePart(const char* name, engine::SceneObject* parent) {
    const auto resource = engine::Resources::Load<engine::Template>(name);
    T* made = resource ? resource->Make<T>(parent) : nullptr;
    if (made) made->Object()->SetLocalPosition({0, 0, 0});
    return made;
}

void Hide(engine::Component* part) { part->Object()->SetActive(false); }

}  // namespace

CommonUI* CommonUI::Existing() { return instance; }

CommonUI* CommonUI::Instance() {
    if (instance) return instance;
    CommonUI* made = engine::Resources::Load<engine::Template>(ResourceName)->Make<CommonUI>();
    // Set before the parts are initialised, so that a part which asks for Instance meanwhile gets
    // this overlay instead of starting a second one.
    instance = made;
    made->commonHeader->Init();
    made->chatRecord = engine::MakeOwn<::ChatRecord>();
    made->chatRecord->LoadPlayerPrefs();
    made->Object()->KeepAcrossScenes();
    made->cmnProfileUI->CreateUiObject();
    made->cmnProfileUI->Object()->SetActive(false);
    // The place is read from the ProfileFront root rather than fixed, so it follows the order of
    // the roots in the template.
    made->cmnProfileUI->Object()->SetSiblingIndex(made->GetUiRoot(UIRoot::ProfileFront)->SiblingIndex());
    if (made->systemDialog) {
        made->systemDialog->SystemInit();
        Hide(made->systemDialog);
    }
    // It goes over the children present at that moment, so it comes after the parts above have
    // been made.
    made->LiftAboveHeader();
    return made;
}

/// A dialog of the town lies between the header and the overlay's own dialogs, locks and fades.
void CommonUI::LiftAboveHeader() {
    for (std::size_t i = 0; i < Object()->ChildCount(); ++i) {
        engine::SceneObject* part = Object()->Child(i);
        if (part == homeRoot || part == commonHeader->Object()) continue;
        const bool isLock = part == inputMask->Object();
        // The input lock gets the highest order an int can hold, so nothing can sort above it. The
        // other parts share one order, just above DialogOrder.
        part->Add<engine::Canvas>()->order = isLock ? std::numeric_limits<int>::max() : DialogOrder + 1;
    }
}

void CommonUI::HomeInit() {
    if (inputField) {
        inputField->Init();
        Hide(inputField);
    }
    InitTips();
    commonHeader->HomeInit();
}

void CommonUI::InitTips() {
    if (tipsUI) tipsUI->Init();
    const auto loading = engine::Resources::Load<engine::Template>(LoadingUIResourceName);
    if (fadeController) fadeController->Init(loading.get(), this);
    if (inputMask)
        inputMask->Init(loading.get(), engine::Resources::Load<engine::Template>(ConnectingUIResourceName).get());
}

void CommonUI::StartLogic() {
    // Can be called again and again: a load starts only if none is running and no collection is
    // there. Without the storage nothing starts, and a later call tries again.
    if (!tipsIcons && !tipsLoadOperation && AssetBundles::AssetBundleManager::VirtualStorage())
        tipsLoadOperation = AssetBundles::AssetBundleManager::LoadAssetAsync(
            "icon", "TipsCollection", engine::IsA<Tavro::UI::SpriteCollection>);
}

void CommonUI::ResetCommonUI() {
    OpenWindow::TakeAwayAll();
    commonHeader->ChangeSceneAllObjActive(false);
    // Header() would build the home UI if there were none, so without this check a reset could
    // make one just to destroy it in the next step.
    if (homeCommon) SetLimitedEffectStatusActive(false);
    HomeCommonDestroy();
    ReleaseEffectDestroy();
    buttonFocusGuide->ReleaseFucusObj();
    buttonFocusGuide->Close();
    // The roots themselves stay, and ProfileFront and SystemRoot keep their contents. The children
    // must go at once, because the loop waits for ChildCount to fall; with a delayed destroy it
    // would not end.
    for (const UIRoot root : {UIRoot::Back, UIRoot::Sell, UIRoot::BoxExtension, UIRoot::Front}) {
        engine::SceneObject* cleared = GetUiRoot(root);
        while (cleared && cleared->ChildCount()) engine::DestroyNow(cleared->Child(0));
    }
    inputMask->AllUnLockToTitle();
    statusBarCtrl->Hide();
}

HomeCommonUI* CommonUI::HomeCommon() {
    if (!homeCommon) {
        homeCommon = MakePart<HomeCommonUI>(ResourceHomeName, homeRoot);
        homeCommon->Init();
    }
    return homeCommon;
}
// These three go through HomeCommon, so asking for any of them makes the whole home UI if it is
// not there. Check homeCommon first where that is not wanted.
HomeUIHeader* CommonUI::Header() { return HomeCommon()->Header(); }
HomeUIFooter* CommonUI::Footer() { return HomeCommon()->Footer(); }
HomeUITicker* CommonUI::Ticker() { return HomeCommon()->Ticker(); }

HomeUIDialog* CommonUI::Dialog() {
    if (!dialog) {
        // Front is only the first parent; SetDialogParent moves the dialog to another root later.
        dialog = MakePart<HomeUIDialog>(DialogName, GetUiRoot(UIRoot::Front));
        dialog->Init();
        Hide(dialog);
    }
    return dialog;
}

::MaintenanceUI* CommonUI::MaintenanceUI() {
    if (!maintenanceUI) {
        maintenanceUI = MakePart<::MaintenanceUI>(MaintenanceResourceName, GetUiRoot(UIRoot::SystemRoot));
        maintenanceUI->Init();
        // Shown as soon as it is made, unlike the dialog and the box extension, which start
        // hidden.
        maintenanceUI->Object()->SetActive(true);
    }
    return maintenanceUI;
}

::ReleaseEffect* CommonUI::ReleaseEffect() {
    if (!releaseEffect) {
        releaseEffect = MakePart<::ReleaseEffect>(ReleaseEffectResourceName, homeRoot);
        releaseEffect->Init();
        releaseEffect->Object()->SetActive(false);
    }
    return releaseEffect;
}

HomeMyRoomStorageSellMenu* CommonUI::SellMenu() {
    if (!sellMenu) sellMenu = MakePart<HomeMyRoomStorageSellMenu>(SellMenuResouceName, GetUiRoot(UIRoot::Sell));
    return sellMenu;
}

::BoxExtension* CommonUI::BoxExtension() {
    if (!boxExtension) {
        boxExtension = MakePart<::BoxExtension>(BoxExtensionName, GetUiRoot(UIRoot::BoxExtension));
        Hide(boxExtension);
    }
    return boxExtension;
}

void CommonUI::HomeCommonDestroy() {
    if (homeCommon) engine::Destroy(homeCommon->Object());
    // Cleared by hand, so that the next HomeCommon call makes a new one without depending on when
    // the old object really goes.
    homeCommon = nullptr;
}

void CommonUI::ReleaseEffectDestroy() {
    if (releaseEffect) engine::Destroy(releaseEffect->Object());
    releaseEffect = nullptr;
}

engine::SceneObject* CommonUI::GetUiRoot(UIRoot root) const {
    // The value of the enum is the index, so uiRoots must be listed in the order of UIRoot. A root
    // beyond the list gives null.
    const auto index = static_cast<std::size_t>(root);
    return index < uiRoots.size() ? uiRoots[index].Get() : nullptr;
}

engine::SceneObject* CommonUI::GetFixedUiRoot() const {
    // While the profile is open, its own front root takes the place of the general one.
    return GetUiRoot(cmnProfileUI->IsOpen() ? UIRoot::ProfileFront : UIRoot::Front);
}

void CommonUI::SetDialogRoot(UIRoot root) {
    if (engine::SceneObject* parent = GetUiRoot(root)) SetDialogParent(parent);
}

void CommonUI::SetDialogParent(engine::SceneObject* rtf) {
    // Dialog() makes the dialog if need be, so a parent can be chosen before its first use.
    Dialog()->Object()->SetParent(rtf, false);
    Dialog()->Object()->SetLocalPosition({0, 0, 0});
}

void CommonUI::SetFixedDialogRoot() { SetDialogParent(GetFixedUiRoot()); }

void CommonUI::SetSystemDialogRoot() {
    // Unlike GetFixedUiRoot, this goes by whether the profile's object is active, and falls back
    // to SystemRoot instead of Front.
    const UIRoot root = cmnProfileUI->Object()->IsActive() ? UIRoot::ProfileFront : UIRoot::SystemRoot;
    systemDialog->Object()->SetParent(GetUiRoot(root), false);
    systemDialog->Object()->SetLocalPosition({0, 0, 0});
}

void CommonUI::SetHeaderActive(bool isActive) { Header()->Object()->SetActive(isActive); }

void CommonUI::SetFooterActive(bool isActive) {
    Footer()->Object()->SetActive(isActive);
    const AppDelegator* app = AppDelegator::Instance();
    // The ticker goes with the footer, but needs IsOutSideBottom as well. Without the app or its
    // safe area manager it stays hidden.
    Ticker()->Object()->SetActive(
        isActive && app && app->SafeAreaManager() && app->SafeAreaManager()->IsOutSideBottom());
}

void CommonUI::SetEffectMode(bool isEffectMode) {
    SetHeaderActive(!isEffectMode);
    SetFooterActive(!isEffectMode);
    if (isEffectMode) statusBarCtrl->Hide();
    else statusBarCtrl->Disp(1);
}

void CommonUI::SetLimitedEffectStatusActive(bool isActive) { Header()->SetLimitedEffectStatusActive(isActive); }
void CommonUI::SetNewBatch() { Footer()->SetNewsBatch(); }

void CommonUI::LoadTips(std::uint32_t tipsId) {
    Ostravins::Master::TipsList row;
    std::vector<std::uint32_t> titles, texts;
    std::vector<std::string> images;
    const TableContainer* tables = AppDelegator::Instance()->TableContainer();
    // Titles and texts are filled in too, but only the pictures are used here. Without the
    // collection or a row for the id, nothing is loaded.
    if (tipsIcons && TipsUI::GetTipsList(tables->TipsListAccessor().get(), tipsId, row, titles, texts, images))
        tipsIcons->LoadAsync("icon", {images.begin(), images.end()});
}

void CommonUI::OpenWindowModeTips(std::uint32_t tipsId, engine::Action closeCallback) {
    StartLogic();  // not everybody comes by way of the download
    tipsUI->Ask(tipsId, true, std::move(closeCallback));
}

void CommonUI::OpenBattleLoadingTips(std::uint32_t tipsId) {
    // A tip that is open or waiting keeps its place; the battle's tip does not push it out.
    if (HasTips()) return;
    StartLogic();
    tipsUI->Ask(tipsId, false, nullptr);
}

void CommonUI::CloseLoadingTips(float duration) {
    // The icons are kept if another tip has been asked for meanwhile, since it may need them.
    if (tipsUI->CloseLoading(duration) && tipsIcons && !tipsUI->IsAsked()) tipsIcons->UnloadAll();
}

void CommonUI::CloseTips(bool isUnloadSprites, float duration) { tipsUI->Close(isUnloadSprites, duration); }
void CommonUI::OnTipsBackKey() { tipsUI->OnBackKey(); }
bool CommonUI::IsOpenTips() const { return tipsUI && tipsUI->IsOpen(); }
// A tip that was asked for but is not open yet counts too.
bool CommonUI::HasTips() const { return IsOpenTips() || tipsUI->IsAsked(); }

void CommonUI::UnloadTipsResources() {
    if (HasTips()) return;  // a hint may lie over the battle already
    // The tips UI is told to drop its sprites before the collection unloads.
    tipsUI->UnloadSprites();
    if (tipsIcons) tipsIcons->UnloadAll();
}

void CommonUI::OnError() { OpenWindow::TakeAwayAll(); }

void CommonUI::OnFrame() {
    if (engine::Input::KeyPressed(engine::Key::Enter)) PressOnlyKey();
    if (tipsIcons) {
        // An id is taken only once the collection is there, so a tip asked for earlier waits until
        // then. 0 means that nothing waits.
        if (const std::uint32_t tipsId = tipsUI->TakeUnloaded()) LoadTips(tipsId);
        // Asked after LoadTips, so that the answer takes in a load begun just above and not only
        // an earlier one.
        if (tipsIcons->IsLoadDone()) tipsUI->OnLoaded(*tipsIcons);
    }
    if (fadeController) fadeController->UpdateLogic(engine::Clock::Get().DeltaSeconds());
    if (IsOpenTips()) tipsUI->UpdateLogic();
    // Tests the field, not the accessor of the same part, which would make the effect in the first
    // frame. The same holds for the maintenance and home UI below.
    if (releaseEffect && releaseEffect->Object()->IsActive()) releaseEffect->UpdateLogic();
    if (maintenanceUI) maintenanceUI->UpdateLogic();
    // This comes after the tips block above, so a waiting tip is taken up in the next frame.
    if (tipsLoadOperation && tipsLoadOperation->IsDone()) {
        tipsIcons = tipsLoadOperation->GetAsset<Tavro::UI::SpriteCollection>();
        // An empty collection also counts as present, so StartLogic does not repeat the failed
        // load and the waiting tip can go on.
        if (!tipsIcons)  // then the tips show their texts only
            tipsIcons = std::make_shared<Tavro::UI::SpriteCollection>("TipsCollection", "{}");
        AssetBundles::AssetBundleManager::UnloadAssetBundle("icon");
        tipsLoadOperation = nullptr;
    }
    if (tipsIcons) tipsIcons->UpdateLogic();
    if (homeCommon) homeCommon->UpdateLogic();
}

/// Phones seldom say that they quit.
void CommonUI::OnPause(bool paused) {
    // Saves on the way into the pause only; coming back changes nothing in the record.
    if (paused) chatRecord->SavePlayerPrefs();
}
void CommonUI::OnQuit() { chatRecord->SavePlayerPrefs(); }

void CommonUI::OnDestroy() {
    tipsIcons = nullptr;
    tipsLoadOperation = nullptr;
}
