#include "ui/LimitedScroll.h"

#include <algorithm>
#include <cmath>

#include "ui/LimitedScrollItem.h"
#include "ui/UIScrollRectEx.h"
#include "ui/Visit.h"

void LimitedScroll::Init() {
    if (std::exchange(isInit, true)) return;
    items.clear();
    scrollRect = Object()->GetInParents<UIScrollRectEx>();
    if (!scrollRect || scrollRect->content != Object()) MakeScrollRect();
    const bool isFlat = direction == Direction::Horizontal;
    scrollRect->horizontal = isFlat;
    scrollRect->vertical = !isFlat;
    scrollRect->content = Object();
    if (isFlat) Object()->Place() = {{0, 0}, {0, 1}, {0, 0.5f}, {0, 0}, {0, 0}};
    else Object()->Place() = {{0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 0}};
    scrollArea = scrollRect->Object()->Size();
}

void LimitedScroll::MakeScrollRect() {
    engine::SceneObject* view = engine::SceneObject::Make(Object()->Name() + "View", Object()->Parent());
    view->SetSiblingIndex(Object()->SiblingIndex());
    view->Place() = Object()->Place();
    scrollRect = view->Add<UIScrollRectEx>();
    engine::DestroyNow(scrollRect->content);
    Object()->SetParent(scrollRect->viewport, false);
}

float LimitedScroll::AnchoredPosition() const {
    const engine::Vec2 position = Object()->AnchoredPosition();
    return direction == Direction::Horizontal ? position.x : -position.y;
}

float LimitedScroll::NormalizedPosition() const { return scrollRect->Normalized()[Axis()]; }

void LimitedScroll::SetNormalizedPosition(float position) {
    engine::Vec2 both = scrollRect->Normalized();
    both[Axis()] = position;
    scrollRect->SetNormalized(both);
}

void LimitedScroll::SetScrollPos(float pos) {
    Init();
    scrollPos = pos;
    scrollRect->StopMovement();  // it may still glide, and stand there already
    SetNormalizedPosition(std::abs(pos));
}

void LimitedScroll::ReturnTo(engine::Vec2 place) {
    const float hidden = std::max(Object()->Size()[Axis()] - scrollArea[Axis()], 0.0f);
    const bool isFlat = direction == Direction::Horizontal;
    place[Axis()] = std::clamp(place[Axis()], isFlat ? -hidden : 0.0f, isFlat ? 0.0f : hidden);
    Object()->SetAnchoredPosition(place);
    UpdateLogic();
}

void LimitedScroll::SetupItems(const engine::SceneObject* itemBase, engine::Vec2 anchor, int listCount, float length,
                               int instanceCount) {
    const engine::Life now = StayOf(this);
    if (std::exchange(stay, now).Key() != now.Key()) SetScrollPos(1);
    engine::Vec2 size{0, 0};
    size[Axis()] = length;
    Object()->SetSizeDelta(size);
    Object()->SetAnchoredPosition({0, 0});
    currentIndex = 0;

    std::erase_if(items, [](const auto& item) { return !item; });
    const auto wanted = static_cast<std::size_t>(instanceCount);
    for (; items.size() > wanted; items.erase(items.begin())) engine::DestroyNow(items.front()->Object());
    while (items.size() < wanted) {
        engine::SceneObject* made = engine::Instantiate(itemBase, Object());
        made->SetName(std::to_string(items.size()));
        made->Place().anchorMin = made->Place().anchorMax = made->Place().pivot = anchor;
        items.push_back(made->Get<LimitedScrollItem>());
    }
    for (std::size_t i = 0; i < wanted; ++i) {
        items[i]->Init(listCount);
        items[i]->SetPosition(GetItemPos(static_cast<int>(i)));
    }
}

void LimitedScroll::ShowEntry(std::size_t cell) {
    const int index = currentIndex + static_cast<int>(cell);
    items[cell]->SetPosition(GetItemPos(index));
    items[cell]->UpdateItem(index);
}

void LimitedScroll::Recycle(float pitch, int perRow, float leave, float enter) {
    if (items.empty()) return;
    const auto rowsIn = [pitch](float way) { return std::max(engine::ToInt(std::ceil(way / pitch)), 0); };
    float first = AnchoredPosition() + pitch * static_cast<float>(currentIndex / perRow);
    int rows = rowsIn(-leave - first);
    first += pitch * static_cast<float>(rows);
    rows -= rowsIn(first + enter);
    if (rows == 0) return;

    // However far it jumps, each cell is filled once, and only if it shows another entry.
    const std::size_t moved = std::min(static_cast<std::size_t>(std::abs(rows) * perRow), items.size());
    currentIndex += rows * perRow;
    if (rows > 0) {
        std::rotate(items.begin(), items.begin() + static_cast<std::ptrdiff_t>(moved), items.end());
        for (std::size_t i = items.size() - moved; i < items.size(); ++i) ShowEntry(i);
    } else {
        std::rotate(items.begin(), items.end() - static_cast<std::ptrdiff_t>(moved), items.end());
        for (std::size_t i = moved; i-- > 0;) ShowEntry(i);
    }
}
