#include "ui/LimitedScrollItem.h"

REGISTER_COMPONENT(LimitedScrollItem)

void LimitedScrollItem::Init(int maxItemCount) {
    Object()->SetLocalPosition({0, 0, 0});
    Object()->SetAnchoredPosition({0, 0});
    SetViewItemCount(maxItemCount);
    Object()->SetActive(false);
}

void LimitedScrollItem::UpdateItem(int index) {
    Object()->SetActive(index >= 0 && index < viewItemCount);
    SetItemIndex(index);
}
