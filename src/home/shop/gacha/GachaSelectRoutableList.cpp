/*
 * Sets up the carousel on which the player picks one of a gacha's choices. SetupPoints gives the
 * five points of the route their roles by the number of choices, and the drag callbacks pass on to
 * the owner, who decides what a drag means. An item shows an icon and hands its updates and clicks
 * to its owner too.
 */
#include "home/shop/gacha/GachaSelectRoutableList.h"

#include <array>

#include "engine/Assets.h"

REGISTER_COMPONENT(GachaSelectRoutableList)
REGISTER_TEMPLATE("UI/Home/GachaSelectRoutableListItem", GachaSelectRoutableListItem)

void GachaSelectRoutableList::SetDragEvent(DragAction onBeginDrag, DragAction onDrag, DragAction onEndDrag) {
    onBeginDragEvent = std::move(onBeginDrag);
    onDragEvent = std::move(onDrag);
    onEndDragEvent = std::move(onEndDrag);
}

// Point 2 is the centre, with depth 1. For three choices, points 1 to 3 show and the ends stay
// invisible; for two, point 1 becomes invisible as well, and both sides turn Variable.
void GachaSelectRoutableList::SetupPoints(int itemCount) {
    const bool isPair = itemCount == 2;
    const PointType side = isPair ? PointType::Variable : PointType::Constant;
    const DrawType left = isPair ? DrawType::Invisible : DrawType::Visible;
    struct Point { PointType type; DrawType draw; int depth; };
    const std::array<Point, 5> points{
        {{PointType::Constant, DrawType::Invisible, 4},
         {side, left, 2},
         {PointType::Constant, DrawType::Visible, 1},
         {side, DrawType::Visible, 3},
         {PointType::Constant, DrawType::Invisible, 5}}};
    // The route may have fewer points than the table, or more; those beyond the fifth keep their
    // settings.
    for (std::size_t i = 0; i < std::min(points.size(), routePoints.size()); ++i) {
        routePoints[i]->PointType = points[i].type;
        routePoints[i]->DrawType = points[i].draw;
        routePoints[i]->ZSortID = points[i].depth;
    }
}

void GachaSelectRoutableListItem::SetColor(engine::Color color) {
    RoutableScrollListItemBase::SetColor(color);
    // The base doesn't know the icon, so it is tinted here along with the rest.
    icon->SetColor(color);
}

void GachaSelectRoutableListItem::SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material) {
    icon->sprite = std::move(sprite);
    icon->material = std::move(material);
}
