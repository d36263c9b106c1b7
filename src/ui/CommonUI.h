#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "framework/CustomBehaviour.h"

namespace engine {
class AssetRequest;
class Camera;
}  // namespace engine
namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}
namespace Tavro::UI {
class SpriteCollection;
}

class BoxExtension;
class ButtonFocusGuide;
class ChatRecord;
class CommonUIHeader;
class CommonUIProfile;
class CommonUIStatusBarCtrl;
class FadeController;
class HomeCommonUI;
class HomeMyRoomStorageSellMenu;
class HomeUIDialog;
class HomeUIFooter;
class HomeUIHeader;
class HomeUITicker;
class InputFieldWindow;
class InputMask;
class MaintenanceUI;
class ReleaseEffect;
class TipsUI;

/// The overlay above every scene, for the whole run: input mask, fades, dialogs, header, tips. Parts that only some
/// scenes need are made when they are first asked for.
class CommonUI : public Tavro::CustomBehaviour {
public:
    /// Places to put dialogs and windows, from the back of the overlay to its top.
    enum class UIRoot : int { Back, Sell, BoxExtension, Front, ProfileFront, SystemRoot };

    static CommonUI* Instance();
    /// Of a canvas that lies above header and footer, and below the overlay's dialogs.
    static constexpr int DialogOrder = 1;
    /// For those who must not make it: none while there is no overlay.
    static CommonUI* Existing();

    void HomeInit();
    /// Tips and the pictures of waiting, for those who need them without having been in the town.
    void InitTips();
    void StartLogic();
    /// Back to a neutral state between scenes.
    void ResetCommonUI();

    engine::Camera* CmnCamera() const { return cmnCamera; }
    engine::SceneObject* CmnCanvasRect() const { return cmnCanvasRect; }
    ::InputMask* InputMask() const { return inputMask; }
    FadeController* FadeCtrl() const { return fadeController; }
    InputFieldWindow* InputField() const { return inputField; }
    HomeUIDialog* SystemDialog() const { return systemDialog; }
    ::ButtonFocusGuide* ButtonFocusGuide() const { return buttonFocusGuide; }
    CommonUIHeader* CommonHeader() const { return commonHeader; }
    CommonUIProfile* CommonProfileUI() const { return cmnProfileUI; }
    CommonUIStatusBarCtrl* StatusBarCtrl() const { return statusBarCtrl; }

    /// The stamps that the player used last.
    ::ChatRecord* ChatRecord() const { return chatRecord.Get(); }

    // --- made on first use
    HomeCommonUI* HomeCommon();
    HomeUIHeader* Header();
    HomeUIFooter* Footer();
    HomeUITicker* Ticker();
    HomeUIDialog* Dialog();
    /// What all lists that sell share, and the window that extends their boxes.
    HomeMyRoomStorageSellMenu* SellMenu();
    ::BoxExtension* BoxExtension();
    bool IsBoxExtension() const { return boxExtension != nullptr; }
    ::MaintenanceUI* MaintenanceUI();
    ::ReleaseEffect* ReleaseEffect();
    bool IsReleaseEffect() const { return releaseEffect != nullptr; }
    bool IsHomeCommonUI() const { return homeCommon != nullptr; }
    void HomeCommonDestroy();
    void ReleaseEffectDestroy();
    /// Whether the part exists; the back key asks before it makes one.
    bool IsDialog() const { return dialog != nullptr; }

    // --- roots and dialogs
    engine::SceneObject* GetUiRoot(UIRoot root) const;
    engine::SceneObject* GetFixedUiRoot() const;
    void SetDialogRoot(UIRoot root);
    void SetDialogParent(engine::SceneObject* rtf);
    void SetFixedDialogRoot();
    void SetSystemDialogRoot();

    // --- the town's header, footer and ticker
    void SetHeaderActive(bool isActive);
    void SetFooterActive(bool isActive);
    void SetEffectMode(bool isEffectMode);
    void SetLimitedEffectStatusActive(bool isActive);
    void SetNewBatch();

    // --- tips
    void LoadTips(std::uint32_t tipsId);
    /// The window ends by itself; then the action runs.
    void OpenWindowModeTips(std::uint32_t tipsId, engine::Action closeCallback);
    /// While the screen is covered; ignored while any are open or asked for.
    void OpenBattleLoadingTips(std::uint32_t tipsId);
    void CloseLoadingTips(float duration);
    bool HasTips() const;
    void CloseTips(bool isUnloadSprites, float duration);
    void OnTipsBackKey();
    bool IsOpenTips() const;
    void UnloadTipsResources();
    Tavro::UI::SpriteCollection* TipsIconSpriteCollection() const { return tipsIcons.get(); }
    void SetTipsIconSpriteCollection(std::shared_ptr<Tavro::UI::SpriteCollection> value) {
        tipsIcons = std::move(value);
    }
    /// After an error of the web API: what lies over the screen closes.
    void OnError();

    void OnFrame();
    void OnPause(bool paused);
    void OnQuit();
    void OnDestroy();

private:
    PART(engine::Camera, cmnCamera);
    PART(engine::SceneObject, cmnCanvasRect, ".");
    PART(engine::SceneObject, homeRoot);
    PARTS(engine::SceneObject, uiRoots);
    PART(CommonUIHeader, commonHeader);
    PART(CommonUIStatusBarCtrl, statusBarCtrl);
    PART(::ButtonFocusGuide, buttonFocusGuide);
    PART(CommonUIProfile, cmnProfileUI);
    PART(InputFieldWindow, inputField);
    PART(::InputMask, inputMask);
    PART(FadeController, fadeController);
    PART(TipsUI, tipsUI);
    PART(HomeUIDialog, systemDialog);

    void LiftAboveHeader();

    std::shared_ptr<Tavro::UI::SpriteCollection> tipsIcons;
    std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> tipsLoadOperation;

    engine::Own<::ChatRecord> chatRecord;
    engine::Ref<HomeCommonUI> homeCommon;
    engine::Ref<HomeUIDialog> dialog;
    engine::Ref<::MaintenanceUI> maintenanceUI;
    engine::Ref<::ReleaseEffect> releaseEffect;
    engine::Ref<HomeMyRoomStorageSellMenu> sellMenu;
    engine::Ref<::BoxExtension> boxExtension;
};
