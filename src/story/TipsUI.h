#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class FlipButton;
class LimitedScrollList;
class PageIndexer;
class PagedScrollRect;
class TableContainer;
class TipsPageItem;

namespace Ostravins {
class GameSoundPlayer;
namespace Master {
struct TipsList;
}
}  // namespace Ostravins
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Tavro::UI {
class ISpriteCollection;
}

/// Hints of one or more pages: in a window that waits for the player, or alone on the loading screen.
class TipsUI : public Tavro::CustomBehaviour {
public:
    struct PageData {
        std::string TitleMsg, DescMsg, ImageName;
        engine::SpritePtr Sprite;
        engine::MaterialPtr Material;
        void Refresh(const Tavro::UI::ISpriteCollection& spriteCollection);
        void CutResourceReference();
    };
    struct WindowData {
        std::vector<PageData> PageDatas;
        void CutResourceReferences();
    };
    using WindowDataPtr = std::shared_ptr<WindowData>;
    using TipsListAccessor = Quon::BinarySheet::Accessor<Ostravins::Master::TipsList>;

    void Init();
    void UpdateLogic();
    bool IsOpen() const { return isOpen; }

    /// One of the tips that may show while something loads; 0 without any.
    static std::uint32_t GetRandomTipsID(const TableContainer& tableContainer);
    static bool GetTipsList(const TipsListAccessor* tipsAccessor, std::uint32_t tipsId,
                            Ostravins::Master::TipsList& row, std::vector<std::uint32_t>& titleMsgIds,
                            std::vector<std::uint32_t>& descMsgIds, std::vector<std::string>& imageNames);
    /// Without pages when the tips have not as many texts as pictures.
    static WindowDataPtr MakeWindowData(
        const TableContainer& tableContainer, const std::vector<std::uint32_t>& titleMsgIds,
        const std::vector<std::uint32_t>& descMsgIds, const std::vector<std::string>& imageNames,
        const Tavro::UI::ISpriteCollection& spriteCollection);

    /// The pictures must be there. False for tips without a page.
    bool Setup(std::uint32_t tipsId, const Tavro::UI::ISpriteCollection& spriteCollection);
    void Setup(WindowDataPtr winData);
    int GetPageNum() const { return windowData ? static_cast<int>(windowData->PageDatas.size()) : 0; }
    int GetPageLastIndex() const { return GetPageNum() - 1; }
    void OnPageChange(int index);

    /// For tips whose pictures are on their way. A window takes input at once, waits until one that shows was closed,
    /// and tells when it was closed itself; another request takes the place of one that still waits.
    void Ask(std::uint32_t tipsId, bool inWindow, engine::Action closeCallback);
    bool IsAsked() const { return asked.tipsId != 0; }
    /// Of what was asked for, once: its pictures must be loaded. 0: none.
    std::uint32_t TakeUnloaded();
    /// Opens what was asked for.
    void OnLoaded(const Tavro::UI::ISpriteCollection& spriteCollection);
    /// Those of the loading screen, asked for or open; a window stays. False if there are none.
    bool CloseLoading(float duration);
    void Open(float duration);
    void Close(bool isUnloadSprites, float duration);
    void UnloadSprites();

    /// The action runs once, after the player has closed the window.
    void SetWindowMode(engine::Action closeCallback);
    void SetTipsOnlyMode();
    /// Shows the frame and takes input, or neither.
    void SetWindowObjActive(bool active);
    void CloseWindowMode();
    void DragEndCallback();
    void OnBackKey();

private:
    void TurnTo(int index);
    void OnButton();
    void ShowButton(bool closes);
    void SetTakesInput(bool takes);
    void ShrinkThen(engine::Action action);
    void RunCloseCallback();
    void Cover();
    void TakeAway();

    PART(engine::CanvasGroup, canvasGroup, ".");
    PART(engine::Image, block, ".");  // keeps touches off what lies behind
    PART(engine::SceneObject, tipsRect);
    PART(engine::Image, tipsBg, "tipsRect/");
    PART(engine::LayoutGroup, rows, "tipsBg");
    PART(engine::Text, title, "tipsBg/");
    PART(PagedScrollRect, pagedRect, "tipsBg/");
    PART(LimitedScrollList, scrollList, "pagedRect/Viewport/Content");
    PART(PageIndexer, indexer, "tipsBg/");
    PART(engine::Text, desc, "tipsBg/");
    PART(engine::SceneObject, windowObjRoot, "tipsBg/");
    PART(FlipButton, button, "windowObjRoot/");
    PART(TipsPageItem, origItem);
    FIELD(engine::Vec2, bgRect, 640, 720);
    FIELD(engine::Vec2, bgRectIndexer, 640, 760);  // with room for the dots

    struct Request {
        std::uint32_t tipsId = 0;  // 0: none
        bool inWindow = false;
        engine::Action closeCallback;
        bool isLoading = false;
    };
    Request asked;
    OpenWindow window;
    WindowDataPtr windowData;
    bool isOpen = false, isWindow = false, isClose = false;
    engine::Action cacheCloseCallback;
    engine::TweenHandle fading, scaling;
    std::string nextMsg, okMsg;
    engine::Ref<Ostravins::GameSoundPlayer> sePlayer;
};
