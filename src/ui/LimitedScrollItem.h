#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// A cell of a recycling list: it shows whichever entry it is told.
class LimitedScrollItem : public Tavro::CustomBehaviour {
public:
    virtual void Init(int maxItemCount);
    /// Screens fill the cell from that entry, and call the base first. A cell without an entry is hidden.
    virtual void UpdateItem(int index);
    virtual void Refresh() { UpdateItem(ItemIndex()); }
    /// Lets go of loaded pictures.
    virtual void CutResourceReference() {}

    /// Told of each entry that the cell comes to show, once it shows it.
    void SetShowAction(engine::Callback<void(int index)> action) { showAction = std::move(action); }
    void SetViewItemCount(int count) { viewItemCount = count; }
    void SetPosition(engine::Vec2 position) { Object()->SetAnchoredPosition(position); }
    PROPERTY(int, ItemIndex, 0)

private:
    int viewItemCount = 0;
    engine::Callback<void(int)> showAction;
};
