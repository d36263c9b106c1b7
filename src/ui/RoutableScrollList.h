#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

enum class RoutableScrollList_DrawType : int { Visible, Invisible };
enum class RoutableScrollList_PointType : int {
    Constant,  // items that arrive show as the point does
    Variable   // the point shows as the item that arrives
};

/// A stop of the route: place, size, colour and depth of the item that stands there.
class RoutableScrollListPoint : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{100, 100};
    using DrawTypeValue = RoutableScrollList_DrawType;

    engine::Vec2 GetPosition() const { return Object()->AnchoredPosition(); }
    float GetScale() const { return Object()->LocalScale().x; }
    engine::Color GetColor() const;

    FIELD(engine::Color, color, 1, 1, 1, 1);
    FIELD(int, ZSortID, 0);  // lower ones lie in front
    FIELD(RoutableScrollList_PointType, PointType, RoutableScrollList_PointType::Constant);
    FIELD(RoutableScrollList_DrawType, DrawType, RoutableScrollList_DrawType::Visible);
};

class RoutableScrollListItemBase : public engine::Component {
public:
    virtual void Init() {}
    /// Shows the entry of its index.
    virtual void UpdateItem() {}
    virtual engine::Color GetColor() const { return cacheColor; }
    virtual void SetColor(engine::Color color) { cacheColor = color; }
    virtual void OnTweenComplete() {}

    int GetPointIndex() const { return curPointIndex; }
    void SetPointIndex(int index) { curPointIndex = index; }
    int GetItemIndex() const { return itemIndex; }
    void SetItemIndex(int index) { itemIndex = index; }
    engine::Vec2 GetAnchoredPosition() const { return Object()->AnchoredPosition(); }
    void SetAnchoredPosition(engine::Vec2 position) { Object()->SetAnchoredPosition(position); }
    float GetScale() const { return Object()->LocalScale().x; }
    void SetScale(float scale) { Object()->SetLocalScale({scale, scale, scale}); }
    PROPERTY(int, ZSortID, 0)
    PROPERTY(RoutableScrollList_DrawType, DrawType, RoutableScrollList_DrawType::Visible)

public:
    // --- one move; its parts run at the same time
    void StartRegistTween();
    void RegistPosTween(engine::Vec2 pos, float duration, engine::Ease ease);
    void RegistScaleTween(float scale, float duration, engine::Ease ease);
    void RegistColorTween(engine::Color color, float duration, engine::Ease ease);
    void RegistCompleteAction();

private:
    engine::Sequence tweenSequence;
    engine::TweenHandle moving;
    engine::Color cacheColor = engine::White;
    int curPointIndex = 0, itemIndex = 0;
};

/// A carousel: a few items stand on a fixed route. One that leaves it at one end comes back at the other with another
/// entry, however long the list is.
class RoutableScrollList : public Tavro::CustomBehaviour {
public:
    enum class MoveType : int { Increment, Decrement };
    using DrawType = RoutableScrollList_DrawType;
    using PointType = RoutableScrollList_PointType;
    using Items = std::vector<engine::Ref<RoutableScrollListItemBase>>;

    /// The owner then updates each item.
    void Create(const engine::SceneObject* itemPrefab, int listCount);
    void MoveNext() { MoveItem(-1, true); }
    void MovePrev() { MoveItem(1, true); }
    void Move(MoveType type) { MoveItem(type == MoveType::Increment ? 1 : -1, true); }
    void Move(int sign) { MoveItem(sign < 0 ? 1 : -1, true); }
    void MoveItem(int incr, bool needMoveTween);
    /// The entry in the centre, 0 without any.
    int GetCenterItemIndex() const;
    /// At once.
    void MoveToIndex(int ToIndex);
    void SetCenterOnlyView();
    void DeleteItems();
    const Items& GetItems() const { return items; }
    float GetAnimDuration() const { return animDuration; }

protected:
    PARTS(RoutableScrollListPoint, routePoints);
    PART(engine::SceneObject, itemParent);
    FIELD(float, animDuration, 0.3f);
    FIELD(engine::Ease, animEase, engine::Ease::OutQuad);
    FIELD(int, centerIndex, 0);

private:
    void Place(RoutableScrollListItemBase* item, const RoutableScrollListPoint* point);
    void ItemZSort();

    Items items;
    int listItemCount = 0;
};
