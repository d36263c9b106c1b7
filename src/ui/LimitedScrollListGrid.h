#pragma once

#include "ui/LimitedScroll.h"

/// Any number of entries, several side by side.
class LimitedScrollListGrid : public LimitedScroll {
public:
    /// As the list's.
    void Setup(const LimitedScrollItem* itemBaseObject, int listCount);
    void UpdateLogic() override;
    engine::Vec2 GetItemPos(int index) const override;
    /// Forgets its cells, which the owner has destroyed.
    void Reset();
    /// Other cells than the template says, from the next Setup on.
    void SetCells(int sideBySide, engine::Vec2 size) { columnOrRowCount = sideBySide, cellSize = size; }
    void ScrollPosInit() { scrollPos = 1; }
    float ItemSize() const { return cellSize[Axis()]; }
    float CenterAlignmentOffset() const;

protected:
    void SetupCells(engine::SceneObject* cell, int count) override { Setup(cell->Get<LimitedScrollItem>(), count); }
    FIELD(engine::Vec2, cellSize, 0, 0);  // with its gap; {0, 0}: the template's own
    PART(engine::Scrollbar, scrollbar, engine::Optional);
    FIELD(bool, centerAlignment, false);
    FIELD(int, columnOrRowCount, 1);  // cells side by side across the scroll axis
    FIELD(bool, IsResult, false);     // no row waits before the first one in view

private:
    int viewItemCount = 0;
    engine::Vec2 gap{0, 0};  // of the cells
};
