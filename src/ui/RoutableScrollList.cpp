#include "ui/RoutableScrollList.h"

#include <algorithm>

REGISTER_COMPONENT(RoutableScrollListPoint)
REGISTER_COMPONENT(RoutableScrollListItemBase)
REGISTER_COMPONENT(RoutableScrollList)

engine::Color RoutableScrollListPoint::GetColor() const {
    return DrawType == RoutableScrollList_DrawType::Visible ? color : engine::Color(engine::Vec3(color), 0);
}

// --- an item

void RoutableScrollListItemBase::StartRegistTween() {
    engine::Stop(moving);
    tweenSequence = {};
}

void RoutableScrollListItemBase::RegistPosTween(engine::Vec2 pos, float duration, engine::Ease ease) {
    tweenSequence.Insert(0, engine::MoveAnchored(Object(), pos, duration).SetEase(ease));
}

void RoutableScrollListItemBase::RegistScaleTween(float scale, float duration, engine::Ease ease) {
    tweenSequence.Insert(0, engine::Scale(Object(), {scale, scale, scale}, duration).SetEase(ease));
}

void RoutableScrollListItemBase::RegistColorTween(engine::Color color, float duration, engine::Ease ease) {
    const engine::Color from = GetColor();
    tweenSequence.Insert(
        0, engine::Tween(
               this, duration,
               engine::Bind(this, [this, from, color](float part) { SetColor(engine::Lerp(from, color, part)); }))
               .SetEase(ease));
}

void RoutableScrollListItemBase::RegistCompleteAction() {
    tweenSequence.OnComplete(engine::Bind(this, [this] { OnTweenComplete(); }));
    moving = engine::Play(tweenSequence);
}

// --- the route

void RoutableScrollList::Create(const engine::SceneObject* itemPrefab, int listCount) {
    listItemCount = listCount;
    items.clear();
    for (int i = 0; i < static_cast<int>(routePoints.size()); ++i) {
        const RoutableScrollListPoint* point = routePoints[static_cast<std::size_t>(i)];
        auto* item = engine::Instantiate(itemPrefab, itemParent)->Get<RoutableScrollListItemBase>();
        items.push_back(item);
        item->Init();
        item->SetPointIndex(i);
        item->SetItemIndex(listCount > 0 ? engine::Around(i - centerIndex, listCount) : 0);
        item->SetDrawType(point->DrawType);
        item->SetZSortID(point->ZSortID);
        Place(item, point);
        item->Object()->SetActive(listCount > 0);
    }
    ItemZSort();
}

void RoutableScrollList::Place(RoutableScrollListItemBase* item, const RoutableScrollListPoint* point) {
    item->SetAnchoredPosition(point->GetPosition());
    item->SetScale(point->GetScale());
    item->SetColor(point->GetColor());
}

void RoutableScrollList::MoveItem(int incr, bool needMoveTween) {
    const int points = static_cast<int>(routePoints.size());
    if (listItemCount <= 0) return;
    for (const auto& item : items) {
        const int way = item->GetPointIndex() + incr, next = engine::Around(way, points);
        if (next != way) {  // it left the route, and comes back behind the entry at its other end
            item->SetItemIndex(engine::Around(item->GetItemIndex() - (way - next), listItemCount));
            item->UpdateItem();
        }
        RoutableScrollListPoint* point = routePoints[static_cast<std::size_t>(next)];
        item->SetPointIndex(next);
        item->SetZSortID(point->ZSortID);
        if (point->PointType == PointType::Variable) point->DrawType = item->DrawType();
        else item->SetDrawType(point->DrawType);
        item->StartRegistTween();
        if (needMoveTween) {
            item->RegistPosTween(point->GetPosition(), animDuration, animEase);
            item->RegistScaleTween(point->GetScale(), animDuration, animEase);
            item->RegistColorTween(point->GetColor(), animDuration, animEase);
            item->RegistCompleteAction();
        } else {
            Place(item, point);
        }
    }
    ItemZSort();
}

int RoutableScrollList::GetCenterItemIndex() const {
    const auto centre =
        std::ranges::find_if(items, [this](const auto& item) { return item->GetPointIndex() == centerIndex; });
    return centre == items.end() ? 0 : (*centre)->GetItemIndex();
}

void RoutableScrollList::MoveToIndex(int ToIndex) {
    if (const int centre = GetCenterItemIndex(); centre != ToIndex) MoveItem(centre - ToIndex, false);
}

void RoutableScrollList::SetCenterOnlyView() {
    for (const auto& item : items)
        if (item->GetPointIndex() != centerIndex) item->Object()->SetActive(false);
}

void RoutableScrollList::DeleteItems() {
    for (const auto& item : items)
        if (item) engine::Destroy(item->Object());
    items.clear();
}

void RoutableScrollList::ItemZSort() {
    Items sorted = items;
    std::ranges::stable_sort(sorted, {}, [](const auto& item) { return item->ZSortID(); });
    for (const auto& item : sorted) item->Object()->SetAsFirstSibling();
}
