/*
 * Declares the screen that presents a group of gachas page by page, and the controller type tied
 * to that screen. The controller stores a group id and a tutorial flag through its own SetData,
 * and the screen's SetData takes the same two values together with the templates. Within the
 * screen, curDataIndex picks the gacha and Selection resolves it through gachaData, while
 * currentPageViewIndex is held separately. Page items refer back to this screen by its type and
 * FrontMaskName when they register what they draw in front.
 */
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "gameplay_common/ServerCall.h"
#include "home/shop/gacha/GachaDataMng.h"
#include "home/town/HomeScreenCtrl.h"

// These types are only named here, so a source file that calls their members has to include their
// headers itself, as HomeGachaPageListItem.cpp does for FlipButton.
class FlipButton;
class GachaExecuteButton;
class GachaSelectRoutableList;
class GachaSelectRoutableListItem;
class HelpButton;
class HomeGachaConfirmPopup;
class HomeGachaPageListItem;
class HomeGachaWebView;
class PagedScrollRect;
class UIMoveController;
namespace Ostravins {
class GameSoundPlayer;
}

/// One gacha: what it holds, page by page, and the buttons that draw.
class HomeGachaDetail : public HomeBaseUI {
public:
    // The values run from 0 to 1 and match the two entries of arrows, so a third kind of arrow
    // needs a larger array as well.
    enum class ArrowType : int { SlideArrow, SelectArrow };
    // HomeGachaPageListItem passes FrontMaskName along with this class's type, both when it
    // registers its front part and when it updates the transform, so the two calls have to keep
    // using the same name.
    static constexpr const char *FrontRootName = "HomeGachaFrontRoot", *FrontMaskName = "FrontMask";
    // The members are shared pointers, so passing the struct by value copies the handles and not
    // the templates, and the screen's own copy keeps them alive.
    struct Templates {
        std::shared_ptr<engine::Template> equipmentModel, pageListItem, executeButton, selectIcon, confirmPopup,
            webView;
    };

    void SetData(std::uint32_t gId, bool isTl, Templates value);
    void Init(SceneHome* home) override;
    void UpdateLogic() override;
    void Finish(SceneHome* home) override;
    void OnBackKey();

    // --- drawing
    void GachaConfirm(int index, std::uint32_t posCnt);
    void GachaExcute(std::int64_t id, std::uint32_t pType);

    // --- choices of a gacha
    void SelectButtonMove(int moveIndex);
    void Move(int sign);
    void UpdateSelectButton(GachaSelectRoutableListItem* selectBtn);
    void OnPushSelection(GachaSelectRoutableListItem* selectBtn);
    void ResetRoutableList();
    void OnBeginDrag(engine::PointerEvent& event);
    void OnEndDrag(engine::PointerEvent& event);

    // --- pages
    void UpdatePageView();
    /// Only the page in view shows what lies in front of the models.
    void CheckActiveObject();
    void SetObjectActiveAll(bool isActive);
    void ShowArrows(ArrowType index, bool isActive);
    void StartArrowTween(ArrowType index);
    void ClearArrowTween(ArrowType index);

private:
    // Needs gachaData to be set and curDataIndex to be valid for it. It returns a reference and
    // not a copy, so do not hold on to it after gachaData is replaced.
    const Ostravins::GachaData& Selection() const { return gachaData->Get(curDataIndex); }
    void RegisterFront();
    void ReadGroup();
    void ShowTitle();
    void SetupSelections();
    void SetHeadline();
    void SetupPageViewList();
    void SetupExecuteButton();
    void SetupPageButtons();
    void MakeWindows();

    PART(engine::SceneObject, uiRoot);
    PARTS(engine::Image, titleBg);
    PART(engine::Text, titleName);
    PART(FlipButton, detailButton);
    PART(FlipButton, percentButton);
    PART(PagedScrollRect, pagedScrollRect);
    // The path is plain text, so renaming an object in the layout is not caught by the compiler.
    PART(engine::SceneObject, pagedScrollContent, "pagedScrollRect/Viewport/Content");
    PART(engine::SceneObject, headlineTextRoot);
    PART(UIMoveController, headlineTextPos, "headlineTextRoot");
    PART(engine::Text, headlineText, "headlineTextRoot/");
    PART(GachaSelectRoutableList, routableList);
    PART(engine::SceneObject, buttonRoot);
    PART(engine::LayoutGroup, buttonHorizontalLayoutGroup, "buttonRoot");
    PART(engine::Text, noTicketText);  // where a draw takes nothing else
    PART(HelpButton, helpButton, "noTicketText/");
    PART(engine::SceneObject, frontRoot);
    PART(engine::SceneObject, frontMaskRoot);
    PARTS(engine::SceneObject, arrowRoots);  // by ArrowType, as the next two
    PARTS(FlipButton, leftButtons);
    PARTS(FlipButton, rightButtons);
    PARTS(UIMoveController, npcMoveCtrls);
    PARTS(UIMoveController, moveCtrls);

    // Left and right have separate rest positions and tween handles, and there is one such set for
    // each ArrowType.
    struct Arrows {
        engine::Vec3 leftRest, rightRest;
        engine::TweenHandle left, right;
    };
    Templates templates;
    engine::Ref<SceneHome> homeScene;
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;
    std::unique_ptr<Ostravins::GachaDataMng> gachaData;
    std::uint32_t gachaGroupId = 0;
    bool isTutorial = false, isRoutableListCreate = false;
    // Two separate positions: the first chooses the gacha that Selection returns, the second
    // belongs to the page view.
    int curDataIndex = 0, currentPageViewIndex = 0;
    std::string gachaNameText;
    std::vector<engine::Ref<GachaExecuteButton>> exeBtns;
    std::vector<engine::Ref<HomeGachaPageListItem>> pageViewListItems;
    std::array<Arrows, 2> arrows;
    bool areArrowsKnown = false;
    engine::Ref<HomeGachaConfirmPopup> confirmPopup;
    engine::Ref<HomeGachaWebView> webView;
    engine::Vec2 dragStartPos{0, 0};
    ServerCall execute;
};

// The id and flag live in the controller itself, so its SetData touches no screen object and does
// not need one to exist yet.
class HomeGachaDetailCtrl : public HomeScreenCtrl<HomeGachaDetail> {
public:
    HomeGachaDetailCtrl();
    void SetData(std::uint32_t gId, bool isTl) { gachaGroupId = gId, isTutorial = isTl; }

    void OnInitializeHeaderSetting() override;
    void OnInitializeObject() override;
    void OnActivating() override;
    void OnEnterAnimateStart() override;
    bool OnEnterAnimating() override;
    void OnEnterAnimateFinish() override;
    void OnExitAnimateStart() override;
    bool OnExitAnimating() override;
    void OnExitAnimateFinish() override;
    void OnDelete() override;
    void OnBackKey() override;

private:
    // Private here, so it is reached through the base class and not through this type.
    void HandOver(HomeGachaDetail& ui) override;
    std::uint32_t gachaGroupId = 0;
    bool isTutorial = false;
};
