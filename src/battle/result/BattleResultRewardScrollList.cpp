#include "battle/result/BattleResultRewardScrollList.h"

#include "ui/LimitedScrollItem.h"

REGISTER_COMPONENT(BattleResultRewardScrollList)

void BattleResultRewardScrollList::Setup(const LimitedScrollItem* itemBaseObject, int listCount) {
    LimitedScrollListGrid::Setup(itemBaseObject, listCount);
    for (const auto& item : ScrollItems()) item->Object()->Place().pivot = {0.5f, 0.5f};
}

engine::Vec2 BattleResultRewardScrollList::GetItemPos(int index) const {
    const auto column = static_cast<float>(index % columnOrRowCount),
               row = static_cast<float>(index / columnOrRowCount);
    return {(column + 0.5f) * cellSize.x, -(row + 0.5f) * cellSize.y};
}
