#pragma once

#include "ui/LimitedScrollListGrid.h"

/// A grid of rewards, whose icons grow out of the middles of their cells.
class BattleResultRewardScrollList : public LimitedScrollListGrid {
public:
    void Setup(const LimitedScrollItem* itemBaseObject, int listCount);
    engine::Vec2 GetItemPos(int index) const override;
};
