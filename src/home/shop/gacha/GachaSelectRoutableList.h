#pragma once

#include "engine/Canvas.h"
#include "ui/RoutableScrollList.h"

/// The choices of a gacha on a carousel.
class GachaSelectRoutableList : public RoutableScrollList {
public:
    using DragAction = engine::Callback<void(engine::PointerEvent&)>;

    void OnDrag(engine::PointerEvent& event) { onDragEvent(event); }
    void OnBeginDrag(engine::PointerEvent& event) { onBeginDragEvent(event); }
    void OnEndDrag(engine::PointerEvent& event) { onEndDragEvent(event); }

    void SetDragEvent(DragAction onBeginDrag, DragAction onDrag, DragAction onEndDrag);
    /// With two choices the one that isn't in the centre stands on the right.
    void SetupPoints(int itemCount);

private:
    DragAction onBeginDragEvent, onDragEvent, onEndDragEvent;
};

class GachaSelectRoutableListItem : public RoutableScrollListItemBase {
public:
    using UpdateAction = engine::Callback<void(GachaSelectRoutableListItem*)>;

    void UpdateItem() override { updateAction(this); }
    void SetColor(engine::Color color) override;
    void SetUpdateAction(UpdateAction action) { updateAction = std::move(action); }
    void SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material);

private:
    PART(engine::Image, icon);
    UpdateAction updateAction;
};
