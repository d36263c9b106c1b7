/*
 * Moves a ring of banners and shows the part in view with a few reused cells. BannerScrollPosition
 * turns drags, steps and jumps into one position, counted in cells and wrapped at the count, and
 * raises an event whenever it is set. BannerScrollView answers by placing its cells round that
 * position. A choice is reported as the move towards it begins, not when it arrives.
 */
#include "ui/BannerScrollView.h"

#include <cmath>

REGISTER_COMPONENT(BannerScrollPosition)
REGISTER_COMPONENT(BannerScrollView)

namespace {
constexpr float scrollTime = 0.2f;
constexpr float leastDrag = 0.1f;  // of a cell

}  // namespace

// --- where it stands

void BannerScrollPosition::SetDataCount(int count) {
    dataCount = count;
    if (position >= static_cast<float>(count)) SetPosition(0);
}

void BannerScrollPosition::SetPosition(float value) {
    const auto count = static_cast<float>(dataCount);
    // Wraps both ways: of 5 cells, 5.5 becomes 0.5 and -1 becomes 4.
    position = dataCount > 0 ? value - std::floor(value / count) * count : 0;
    OnUpdatePosition.Raise(position);
}

void BannerScrollPosition::MoveTo(float target, float duration) {
    if (dataCount < 1) return;
    engine::Stop(moving);
    target = std::round(target);
    const float from = position;
    // The target may lie outside the ring, as SetPosition wraps each value on the way. The last
    // step uses the target itself, so that no rounding is left over.
    moving = engine::Play(engine::Tween(this, duration, engine::Bind(this, [this, from, target](float part) {
                                            SetPosition(part < 1 ? from + (target - from) * part : target);
                                        })));
    OnItemSelected.Raise(engine::Around(engine::ToInt(target), dataCount));
}

void BannerScrollPosition::ScrollTo(int index, float duration) {
    const auto count = static_cast<float>(dataCount);
    const float way = static_cast<float>(index) - position;
    // Takes whole rounds off the way: from 4 to 0 of 5 cells it is -4, which becomes 1, so the
    // target is 5 and the move crosses the end. With no cells MoveTo drops the result.
    MoveTo(position + way - std::round(way / count) * count, duration);
}

void BannerScrollPosition::Step(int cells, float duration) {
    MoveTo(std::round(position) + static_cast<float>(cells), duration);
}

void BannerScrollPosition::OnBeginDrag(engine::PointerEvent& event) {
    // isOnTap stays false, so OnDrag and OnEndDrag ignore the gesture too.
    if (dataCount < 2) return;
    engine::Stop(moving);
    isOnTap = true;
    dragStart = position;
    fingerStart = event.position.x;
}

void BannerScrollPosition::OnDrag(engine::PointerEvent& event) {
    if (!isOnTap) return;
    engine::Vec2 from, to;
    engine::ScreenToRect(Object(), {fingerStart, event.position.y}, nullptr, from);
    engine::ScreenToRect(Object(), event.position, nullptr, to);
    // Dragging left by a full width moves on by one cell.
    SetPosition(dragStart + (from.x - to.x) / Object()->Size().x);
}

void BannerScrollPosition::OnEndDrag(engine::PointerEvent&) {
    if (!std::exchange(isOnTap, false)) return;
    const float start = std::round(dragStart), half = static_cast<float>(dataCount) / 2;
    // The shorter way from the start, across the end if need be: from 0 to 4.7 of 5 cells it is
    // -0.3, which floor makes -1, so the target is 4.
    const float way = std::remainder(position - start, 2 * half);
    MoveTo(
        std::abs(way) < leastDrag ? start : position - way + (way > 0 ? std::ceil(way) : std::floor(way)), scrollTime);
}

// --- what it shows

void BannerScrollView::OnMade() {
    cellBase->SetActive(false);
    scrollPosCtrl->OnUpdatePosition.Add(
        engine::Bind(this, [this](float position) { UpdatePosition(position, false); }));
    scrollPosCtrl->OnItemSelected.Add(engine::Bind(this, &BannerScrollView::HandleItemSelected));
}

void BannerScrollView::UpdateData(std::vector<BannerCellDto> data, std::shared_ptr<BannerViewContext> viewContext) {
    context = std::move(viewContext);
    context->OnPressedCall = engine::Bind(this, &BannerScrollView::OnPressedCall);
    // SetDataCount may raise OnUpdatePosition at once, so the new data has to be in place.
    cellData = std::move(data);
    scrollPosCtrl->SetDataCount(static_cast<int>(cellData.size()));
    Refresh();
}

void BannerScrollView::UpdateSelection(int selectedIndex) {
    scrollPosCtrl->ScrollTo(selectedIndex, scrollTime);
    HandleItemSelected(selectedIndex);
}

void BannerScrollView::ScrollTo(bool isNext) {
    scrollPosCtrl->Step(isNext ? 1 : -1, scrollTime);
    Refresh();
}

void BannerScrollView::HandleItemSelected(int selectedIndex) {
    if (context) context->SetSelectedIndex(selectedIndex);
    Refresh();
}

void BannerScrollView::UpdatePosition(float position, bool isRefresh) {
    const int count = static_cast<int>(cellData.size()), needed = engine::ToInt(1 / cellInterval) + 1;
    while (static_cast<int>(cells.size()) < needed) {
        cells.push_back(engine::Instantiate(cellBase, Object())->Get<BannerScrollCell>());
        if (!cells.back()) return cells.clear();
    }
    // With an interval of 0.5 three cells are needed. At position 0.3, i runs from 0 to 2 at
    // places 0.35, 0.85 and 1.35, and the last is hidden.
    const int first = engine::ToInt(std::ceil(position - 0.5f / cellInterval));
    for (int i = first; i < first + needed; ++i) {
        BannerScrollCell* cell = cells[static_cast<std::size_t>(engine::Around(i, needed))];
        const float place = 0.5f + (static_cast<float>(i) - position) * cellInterval;
        const bool isThere = place <= 1 && (count > 1 || i == 0) && count > 0;  // a single banner has no neighbours
        cell->Object()->SetActive(isThere);
        if (!isThere) continue;
        const int index = engine::Around(i, count);
        // A new cell has index -1 and so is filled at its first showing.
        if (isRefresh || cell->DataIndex() != index) {
            cell->SetContext(context);
            cell->SetDataIndex(index);
            cell->UpdateContent(cellData[static_cast<std::size_t>(index)]);
        }
        cell->UpdatePosition(place);
        cell->Object()->SetAnchoredPosition({(static_cast<float>(i) - position) * Object()->Size().x, 0});
    }
}
