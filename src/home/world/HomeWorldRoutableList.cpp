/*
 * Fills a ring-shaped list with areas. Show throws away the old cells, sets the five route points
 * for the number of areas, creates new cells, hands them the shared area list and moves to the
 * chosen index. The cells keep a pointer to that list and not a copy, so it has to outlive them.
 */
#include "home/world/HomeWorldRoutableList.h"

REGISTER_TEMPLATE("UI/Home/HomeWorldRoutableListItem", HomeWorldRoutableListItem)
REGISTER_COMPONENT(HomeWorldRoutableList)

void HomeWorldRoutableListItem::UpdateItem() {
    if (!areas || areas->empty()) return;
    // The index wraps around, so more cells than areas repeat them: with 3 areas, cell 4 shows
    // area 1.
    const WorldAreaData& area = (*areas)[static_cast<std::size_t>(GetItemIndex()) % areas->size()];
    icon->SetSprite(area.RoutableIconSprite);
    nameText->SetText(area.Name);
}

void HomeWorldRoutableListItem::SetColor(engine::Color color) {
    RoutableScrollListItemBase::SetColor(color);
    icon->SetColor(color);
    frame->SetActive(color.a > 0);
    nameText->SetColor(color);
}

void HomeWorldRoutableList::SetupPoints(int itemCount) {
    constexpr int depths[] = {4, 2, 1, 3, 5};
    // Point 2 is the middle and 0 and 4 are the hidden ends. With two areas point 1 is hidden too,
    // leaving the middle and point 3 to be seen.
    const bool areTwo = itemCount == 2;
    for (std::size_t i = 0; i < std::min(routePoints.size(), std::size(depths)); ++i) {
        const bool isSide = i == 1 || i == 3, isEnd = i == 0 || i == 4;
        routePoints[i]->PointType = isSide && areTwo ? PointType::Variable : PointType::Constant;
        routePoints[i]->DrawType = isEnd || (i == 1 && areTwo) ? DrawType::Invisible : DrawType::Visible;
        routePoints[i]->ZSortID = depths[i];
    }
}

void HomeWorldRoutableList::Show(const engine::Template& item,
                                 const std::vector<HomeWorldSelectUICtrl_WorldAreaData>& areas, int index) {
    DeleteItems();
    SetupPoints(static_cast<int>(areas.size()));
    Create(item.Root(), static_cast<int>(areas.size()));
    for (const auto& cell : GetItems()) {
        // The areas come first, because UpdateItem does nothing without them.
        static_cast<HomeWorldRoutableListItem*>(cell.Get())->SetAreas(&areas);
        cell->UpdateItem();
    }
    MoveToIndex(index);
    if (areas.size() < 2) SetCenterOnlyView();
}
