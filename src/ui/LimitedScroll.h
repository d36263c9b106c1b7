#pragma once

#include <vector>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/LimitedScrollItem.h"

class UIScrollRectEx;

/// What the recycling list and grid share: however many entries there are, a few cells show those in view and move to
/// the other end when they leave it. It is the content of a scroll view, and makes one around itself where it stands in
/// none.
class LimitedScroll : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{400, 300};
    enum class Direction : int { Vertical, Horizontal };
    /// Those of the lowest entries first.
    using Items = std::vector<engine::Ref<LimitedScrollItem>>;

    /// Once.
    void Init();
    /// Shows that many entries in copies of a template whose root has a Cell. `setUp` gets a cell whenever it comes to
    /// show another entry; cells are named by their entry's number. The player stays where he is, as far as there is
    /// content, until he leaves the screen for good; whoever shows other content begins with SetScrollPos(1).
    ///   list->Fill<HomeMissionListItem>(*itemPrefab, count, Bind(this, &HomeMissionList::ShowRow));
    template <class Cell>
    void Fill(const engine::Template& prefab, int count, engine::Callback<void(Cell&, int)> setUp) {
        const engine::Vec2 place = Object()->AnchoredPosition();
        SetupCells(prefab.Root(), count);
        for (std::size_t i = 0; i < items.size(); ++i) {
            Cell* cell = static_cast<Cell*>(items[i].Get());
            cell->SetShowAction(engine::Bind(cell, [cell, setUp](int index) { setUp(*cell, index); }));
            cell->UpdateItem(static_cast<int>(i));
        }
        if (scrollPos != 1) ReturnTo(place);
    }
    /// Each frame, by the owner: moves the cells after the content.
    virtual void UpdateLogic() = 0;
    void SetDirection(Direction value) { direction = value; }
    UIScrollRectEx* ScrollRect() const { return scrollRect; }
    const Items& ScrollItems() const { return items; }
    /// Falls as the user scrolls forward.
    float AnchoredPosition() const;

    /// 1 is the upper end of an upright list, 0 the left one of a flat one.
    float ScrollPos() const { return scrollPos; }
    void SetScrollPos(float pos);
    PROPERTY(bool, IsScrollPos, true)

protected:
    virtual void SetupCells(engine::SceneObject* cell, int count) = 0;
    /// From the upper left corner, or the middle of the leading edge.
    virtual engine::Vec2 GetItemPos(int index) const = 0;

    int Axis() const { return direction == Direction::Horizontal ? 0 : 1; }
    float NormalizedPosition() const;
    void SetNormalizedPosition(float position);
    /// Back to the start, with that much content and that many cells.
    void SetupItems(const engine::SceneObject* itemBase, engine::Vec2 anchor, int listCount, float length,
                    int instanceCount);
    /// Moves the cells after the content. Entries stand in rows of `perRow`; a first row leaves when it is more than
    /// `leave` before the edge, and another comes before it when it is less than `enter` before it.
    void Recycle(float pitch, int perRow, float leave, float enter);

    FIELD(Direction, direction, Direction::Vertical);
    engine::Ref<UIScrollRectEx> scrollRect;
    engine::Vec2 scrollArea{0, 0};
    Items items;
    int currentIndex = 0;  // of the first cell
    float scrollPos = 1;
    bool isInit = false;

private:
    void MakeScrollRect();
    /// As far as there is content.
    void ReturnTo(engine::Vec2 place);
    void ShowEntry(std::size_t cell);

    engine::Life stay;  // of the player, when it was filled last
};
