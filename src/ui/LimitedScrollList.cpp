#include "ui/LimitedScrollList.h"

#include <algorithm>
#include <cmath>

#include "engine/Tween.h"
#include "ui/LimitedScrollItem.h"
#include "ui/UIScrollRectEx.h"

REGISTER_COMPONENT(LimitedScrollList)

void LimitedScrollList::Setup(engine::SceneObject* scrollItemBase, int listCount, float spaceBetween) {
    Init();
    itemBase = UpdateItemBase(scrollItemBase);
    space = spaceBetween;
    if (Pitch() < 1) {  // as many cells as the view is long would not fill it
        engine::LogWarning("cells of " + Object()->Path() + " have no length");
        return SetupItems(itemBase, {0, 1}, 0, 0, 0);
    }
    const int instanceCount = engine::ToInt(scrollArea[Axis()]) / engine::ToInt(Pitch()) + 3;
    const engine::Vec2 anchor = direction == Direction::Horizontal ? engine::Vec2(0, 0.5f) : engine::Vec2(0.5f, 1);
    SetupItems(itemBase, anchor, listCount, Pitch() * static_cast<float>(listCount), instanceCount);
}

void LimitedScrollList::UpdateLogic() {
    if (!isInit) return;
    scrollPos = NormalizedPosition();
    Recycle(Pitch(), 1, 2 * itemSize, 0.5f * itemSize);
}

engine::Vec2 LimitedScrollList::GetItemPos(int index) const {
    const float way = Pitch() * static_cast<float>(index);
    return direction == Direction::Horizontal ? engine::Vec2(way, 0) : engine::Vec2(0, -way);
}

void LimitedScrollList::SetScrollPosTween(float pos, float tweenDuration) {
    scrollPos = pos;
    engine::Play(engine::Count(
        this, [this] { return NormalizedPosition(); }, [this](float value) { SetNormalizedPosition(value); },
        std::abs(pos), tweenDuration));
}

void LimitedScrollList::SetItemSize(engine::SceneObject* obj) {
    if (!itemBase && obj) itemBase = UpdateItemBase(obj);
}

engine::SceneObject* LimitedScrollList::UpdateItemBase(engine::SceneObject* itemTemplate) {
    itemSize = itemTemplate->SizeDelta()[Axis()];
    return itemTemplate;
}

void LimitedScrollList::RefreshItem(int itemIndex) {
    const auto item =
        std::ranges::find_if(items, [itemIndex](const auto& cell) { return cell->ItemIndex() == itemIndex; });
    if (item != items.end()) (*item)->Refresh();
}

void LimitedScrollList::RefreshItems() {
    for (const auto& item : items) item->Refresh();
}

void LimitedScrollList::CutResourceReferences() {
    for (const auto& item : items) item->CutResourceReference();
}

engine::Vec2 LimitedScrollList::GetOutPos(int index) const {
    return {Object()->Size().x, items[static_cast<std::size_t>(index)]->Object()->AnchoredPosition().y};
}

void LimitedScrollList::SetListOutPos() {
    UpdateLogic();
    for (int i = 0; i < static_cast<int>(items.size()); ++i)
        items[static_cast<std::size_t>(i)]->SetPosition(GetOutPos(i));
}

engine::Action LimitedScrollList::ThenScroll(engine::Action callback) {
    return engine::Bind(this, [this, callback] {
        scrollRect->SetEnabled(true);
        callback();
    });
}

void LimitedScrollList::InList(engine::Action callback) {
    scrollRect->SetEnabled(false);
    const int count = static_cast<int>(items.size());
    if (count == 0) ThenScroll(callback)();
    for (int i = 0; i < count; ++i) {
        const engine::Action then = i == count - 1 ? ThenScroll(callback) : nullptr;
        ListMoveAction(
            i, GetItemPos(i + currentIndex), static_cast<float>(i) * nextDelay, engine::Bind(this, [this, i, then] {
                // The list may have been filled anew on the way, and this cell show another entry.
                if (const auto cell = static_cast<std::size_t>(i); cell < items.size())
                    items[cell]->SetPosition(GetItemPos(i + currentIndex));
                then();
            }));
    }
}

void LimitedScrollList::OutList(engine::Action callback) {
    const int count = static_cast<int>(items.size());
    if (count == 0) ThenScroll(callback)();
    for (int i = count - 1; i >= 0; --i)
        ListMoveAction(
            i, GetOutPos(i), static_cast<float>(count - 1 - i) * nextDelay, i == 0 ? ThenScroll(callback) : nullptr);
}

void LimitedScrollList::ListMoveAction(int index, engine::Vec2 targetPos, float delay, engine::Action callback) {
    engine::SceneObject* cell = items[static_cast<std::size_t>(index)]->Object();
    engine::Play(engine::MoveAnchored(cell, targetPos, duration).Delay(delay).OnComplete(std::move(callback)));
}
