#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class HomeBannerItem;

struct BannerCellDto {
    int Index = 0;
    /// Fills the cell.
    engine::Callback<void(int index, HomeBannerItem* item)> callback;
};

class BannerScrollCell;

/// What all cells of a carousel share.
class BannerViewContext {
public:
    engine::Callback<void(BannerScrollCell*)> OnPressedCall;
    engine::Callback<void(int)> OnSelecttedIndexChange;
    int SelectedIndex() const { return selectedIndex; }
    /// Tells only of another one.
    void SetSelectedIndex(int index) {
        if (std::exchange(selectedIndex, index) != index) OnSelecttedIndexChange(index);
    }

private:
    int selectedIndex = -1;
};

/// Base of the carousel's cells.
class BannerScrollCell : public Tavro::CustomBehaviour {
public:
    virtual void UpdateContent(const BannerCellDto& itemData) = 0;
    /// From 0, where it comes into view, to 1, where it leaves it.
    virtual void UpdatePosition(float position) = 0;
    PROPERTY(int, DataIndex, -1)
    PROPERTY(std::shared_ptr<BannerViewContext>, Context)
};

/// Where a carousel stands, counted in cells. It goes round for ever, and comes to rest on whole cells.
class BannerScrollPosition : public Tavro::CustomBehaviour {
public:
    engine::Event<float> OnUpdatePosition;
    engine::Event<int> OnItemSelected;

    void SetDataCount(int count);
    float Position() const { return position; }
    /// The short way round.
    void ScrollTo(int index, float duration);
    void Step(int cells, float duration);
    /// Whether a finger moves it.
    bool IsOnTap() const { return isOnTap; }

    void OnBeginDrag(engine::PointerEvent& event);
    void OnDrag(engine::PointerEvent& event);
    void OnEndDrag(engine::PointerEvent& event);

private:
    void MoveTo(float target, float duration);
    void SetPosition(float value);

    float position = 0, dragStart = 0, fingerStart = 0;
    int dataCount = 0;
    bool isOnTap = false;
    engine::TweenHandle moving;
};

/// The carousel of banners.
class BannerScrollView : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{640, 200};

    void UpdateData(std::vector<BannerCellDto> data, std::shared_ptr<BannerViewContext> viewContext);
    void UpdateSelection(int selectedIndex);
    void ScrollTo(bool isNext);
    void HandleItemSelected(int selectedIndex);
    void OnPressedCall(const BannerScrollCell* item) { UpdateSelection(item->DataIndex()); }
    BannerScrollPosition* ScrollPosCtrl() const { return scrollPosCtrl; }
    void OnMade();

private:
    void UpdatePosition(float position, bool isRefresh);
    void Refresh() { UpdatePosition(scrollPosCtrl->Position(), true); }

    PART(BannerScrollPosition, scrollPosCtrl, ".");
    PART(engine::Mask, mask, ".");
    PART(engine::SceneObject, cellBase);
    PART(HomeBannerItem, cellItem, "cellBase");
    FIELD(float, cellInterval, 0.5f);  // from cell to cell, as a part of the way through the view

    std::vector<BannerCellDto> cellData;
    std::shared_ptr<BannerViewContext> context;
    std::vector<engine::Ref<BannerScrollCell>> cells;
};
