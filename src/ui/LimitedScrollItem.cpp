#include "ui/LimitedScrollItem.h"

REGISTER_COMPONENT(LimitedScrollItem)

void LimitedScrollItem::Init(int maxItemCount) {
    Object()->SetLocalPosition({0, 0, 0});
    Object()->SetAnchoredPosition({0, 0});
    SetViewItemCount(maxItemCount);
    Object()->SetActive(false);
}

void LimitedScrollItem::UpdateItem(int index) {
    const bool hasEntry = index >= 0 && index < viewItemCount;
    Object()->SetActive(hasEntry);
    Object()->SetName(std::to_string(index));
    SetItemIndex(index);
    if (hasEntry) showAction(index);
}
