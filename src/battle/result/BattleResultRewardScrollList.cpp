#include "battle/result/BattleResultRewardScrollList.h"

REGISTER_COMPONENT(BattleResultRewardScrollList)

engine::Vec2 BattleResultRewardScrollList::GetItemPos(int index) const {
    const auto column = static_cast<float>(index % columnOrRowCount),
               row = static_cast<float>(index / columnOrRowCount);
    return {(column + 0.5f) * cellSize.x, -(row + 0.5f) * cellSize.y};
}
