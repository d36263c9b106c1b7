#include "ui/PagedScrollRect.h"

#include <algorithm>
#include <cmath>

#include "framework/AppManager.h"

REGISTER_COMPONENT(PagedScrollRect)

namespace {
constexpr float smooth = 10;
constexpr float scrollWeight = 0.1f;  // of a page: shorter drags turn none
constexpr std::uint32_t pageTurnSound = 1100060;
}  // namespace

void PagedScrollRect::SetPageNum(int h, int v) {
    axes[0].pageNum = h;
    axes[1].pageNum = v;
}

void PagedScrollRect::IndextInit() {
    for (Axis& axis : axes) axis.pageNum = axis.index = 0;
}

engine::Vec3 PagedScrollRect::GetTargetPosition() const {
    engine::Vec3 target{0, 0, 0};
    for (int i = 0; i < 2; ++i)
        if (const Axis& axis = axes[static_cast<std::size_t>(i)]; Scrolls(i))
            target[i] = static_cast<float>(axis.index) * axis.PerPage();
    return target;
}

void PagedScrollRect::StartReposition() {
    targetPosition = engine::Vec2(GetTargetPosition());
    isAutoReposition = true;
}

void PagedScrollRect::PlaySound() {
    if (sndCmnPlayer) sndCmnPlayer->Request(pageTurnSound, 0);
}

void PagedScrollRect::ToIndex(int h, int v, bool isSoundPlay) {
    const int pages[] = {h, v};
    for (int i = 0; i < 2; ++i) {
        Axis& axis = axes[static_cast<std::size_t>(i)];
        if (Scrolls(i) && pages[i] >= 0 && pages[i] < axis.pageNum) axis.index = pages[i];
    }
    StartReposition();
    if (isSoundPlay) PlaySound();
}

void PagedScrollRect::ToStartIndex(int h, int v) {
    ToIndex(h, v, false);
    const int axis = horizontal ? 0 : 1;
    engine::Vec2 position = Normalized();
    position[axis] = targetPosition[axis];
    SetNormalized(position);
    isAutoReposition = false;
}

bool PagedScrollRect::UpdateIndex() {
    bool isChanged = false;
    const engine::Vec2 position = Normalized();
    for (int i = 0; i < 2; ++i) {
        Axis& axis = axes[static_cast<std::size_t>(i)];
        if (!Scrolls(i) || axis.pageNum <= 1) continue;
        const float way = position[i] / axis.PerPage() - static_cast<float>(axis.index);
        const int step = way >= scrollWeight ? 1 : way <= -scrollWeight ? -1 : 0;
        const int next = std::clamp(axis.index + step, 0, axis.pageNum - 1);
        if (std::exchange(axis.index, next) == next) continue;
        isChanged = true;
        axis.onChange(next);
    }
    return isChanged;
}

void PagedScrollRect::OnBeginDrag(engine::PointerEvent& event) {
    UIScrollRectEx::OnBeginDrag(event);
    isAutoReposition = false;
    isOnTap = true;
}

void PagedScrollRect::OnEndDrag(engine::PointerEvent& event) {
    UIScrollRectEx::OnEndDrag(event);
    const bool isChanged = UpdateIndex();
    StartReposition();
    isOnTap = false;
    if (!isChanged) return;
    PlaySound();
    onDragEndCallback();
}

void PagedScrollRect::UpdateLogic() {
    if (!isAutoReposition) return;
    const int axis = horizontal ? 0 : 1;
    engine::Vec2 position = Normalized();
    const float target = targetPosition[axis];
    position[axis] = engine::Lerp(position[axis], target, Quon::Sys::AppManager::GetLimitedDeltaTime(2) * smooth);
    if (std::abs(target - position[axis]) < 0.001f) {
        position[axis] = target;
        isAutoReposition = false;
    }
    SetNormalized(position);
}
