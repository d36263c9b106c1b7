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
    /// How far right of the centre it stands, in steps.
    int StepsTo(const RoutableScrollListItemBase& item) const { return item.GetPointIndex() - centerIndex; }

private:
    DragAction onBeginDragEvent, onDragEvent, onEndDragEvent;
};

class GachaSelectRoutableListItem : public RoutableScrollListItemBase {
public:
    using UpdateAction = engine::Callback<void(GachaSelectRoutableListItem*)>;

    void UpdateItem() override { updateAction(this); }
    void SetColor(engine::Color color) override;
    void OnPointerClick(engine::PointerEvent&) { pushAction(this); }
    void SetUpdateAction(UpdateAction action) { updateAction = std::move(action); }
    void SetPushAction(UpdateAction action) { pushAction = std::move(action); }
    void SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material);

private:
    PART(engine::Image, icon);
    UpdateAction updateAction, pushAction;
};
