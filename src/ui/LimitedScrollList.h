#pragma once

#include "ui/LimitedScroll.h"

/// One row or column of any length.
class LimitedScrollList : public LimitedScroll {
public:
    /// All cells stay hidden until the owner has told them what to show and updated them.
    void Setup(engine::SceneObject* scrollItemBase, int listCount, float space);
    void UpdateLogic() override;
    engine::Vec2 GetItemPos(int index) const override;
    void SetScrollPosTween(float pos, float duration);
    void SetItemSize(engine::SceneObject* obj);
    engine::SceneObject* UpdateItemBase(engine::SceneObject* itemTemplate);

    void RefreshItem(int itemIndex);
    void RefreshItems();
    void CutResourceReferences();

    // --- sliding in and out, one cell after the other
    engine::Vec2 GetOutPos(int index) const;
    void SetListOutPos();
    void InList(engine::Action callback);
    void OutList(engine::Action callback);
    void ListMoveAction(int index, engine::Vec2 targetPos, float delay, engine::Action callback);

protected:
    void SetupCells(engine::SceneObject* cell, int count) override { Setup(cell, count, gap); }

private:
    float Pitch() const { return itemSize + space; }
    engine::Action ThenScroll(engine::Action callback);

    FIELD(float, gap, 0);  // between the cells that Fill makes
    FIELD(float, duration, 0.1f);
    FIELD(float, nextDelay, 0.05f);
    engine::Ref<engine::SceneObject> itemBase;
    float itemSize = 0, space = 0;
};
