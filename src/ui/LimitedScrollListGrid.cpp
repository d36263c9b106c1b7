#include "ui/LimitedScrollListGrid.h"

#include "ui/LimitedScrollItem.h"

REGISTER_COMPONENT(LimitedScrollListGrid)

void LimitedScrollListGrid::Reset() {
    isInit = false;
    Init();
}

void LimitedScrollListGrid::Setup(const LimitedScrollItem* itemBaseObject, int listCount) {
    Init();
    const engine::SceneObject* itemBase = itemBaseObject->Object();
    constexpr engine::Vec2 anchor{0, 1};
    viewItemCount = listCount;
    if (cellSize == engine::Vec2(0, 0)) cellSize = itemBase->SizeDelta();
    gap = cellSize - itemBase->SizeDelta();
    if (cellSize.x < 1 || cellSize.y < 1 || columnOrRowCount < 1) {  // no number of such cells would fill the view
        engine::LogWarning("cells of " + Object()->Path() + " have no size");
        return SetupItems(itemBase, anchor, 0, 0, 0);
    }
    const int rows = (listCount - 1) / columnOrRowCount + 1;
    const float length = static_cast<float>(rows) * ItemSize(), view = scrollArea[Axis()];
    const bool isFlat = direction == Direction::Horizontal, scrolls = view < length;
    int instanceCount = listCount + (isFlat ? 0 : 3) * columnOrRowCount;
    if (scrolls) instanceCount = (engine::ToInt(view / ItemSize()) + (isFlat ? 3 : 6)) * columnOrRowCount;
    if (scrollbar) scrollbar->Object()->SetActive(scrolls);
    SetupItems(itemBase, anchor, listCount, length, instanceCount);
    if (IsScrollPos()) SetScrollPos(ScrollPos());
}

void LimitedScrollListGrid::UpdateLogic() {
    if (!isInit) return;
    scrollPos = NormalizedPosition();
    // Where every entry has its cell and none is to spare, one that moved would be missing.
    if (static_cast<int>(items.size()) == viewItemCount) return;
    const float size = ItemSize();
    Recycle(size, columnOrRowCount, IsResult ? size : 1.5f * size, IsResult ? 0 : 0.5f * size);
}

engine::Vec2 LimitedScrollListGrid::GetItemPos(int index) const {
    const float offset = centerAlignment ? CenterAlignmentOffset() : 0;
    const int row = index / columnOrRowCount, place = index % columnOrRowCount;
    if (direction == Direction::Horizontal)
        return {static_cast<float>(row) * cellSize.x, -static_cast<float>(place) * cellSize.y - offset};
    return {offset + static_cast<float>(place) * cellSize.x, -static_cast<float>(row) * cellSize.y};
}

float LimitedScrollListGrid::CenterAlignmentOffset() const {
    const int across = 1 - Axis();
    return (scrollArea[across] - cellSize[across] * static_cast<float>(columnOrRowCount) + gap[across]) * 0.5f;
}
