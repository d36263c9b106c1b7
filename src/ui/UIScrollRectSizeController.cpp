#include "ui/UIScrollRectSizeController.h"

REGISTER_COMPONENT(UIScrollRectSizeController)

namespace {
void SetOffsets(engine::SceneObject* rect, float top, float bottom) {
    rect->SetOffsetMax({rect->OffsetMax().x, top});
    rect->SetOffsetMin({rect->OffsetMin().x, bottom});
}
void SetHeight(engine::SceneObject* rect, float height) { rect->SetSizeDelta({rect->SizeDelta().x, height}); }
}  // namespace

void UIScrollRectSizeController::SetScrollListSize(const engine::SceneObject* maskTop,
                                                   const engine::SceneObject* maskBottom) {
    SetScrollListSize(maskTop ? maskTop->AnchoredPosition().y : maskRect->OffsetMax().y,
                      maskBottom ? maskBottom->AnchoredPosition().y : maskRect->OffsetMin().y);
}

void UIScrollRectSizeController::SetScrollListSize(float offsetTop, float offsetBottom) {
    SetOffsets(maskRect, offsetTop, offsetBottom);
    FitGradation();
}

void UIScrollRectSizeController::FitGradation() {
    SetHeight(topGradationRect, topGradationHeight - maskRect->OffsetMax().y);
    SetHeight(bottomGradationRect, maskRect->OffsetMin().y + bottomGradationHeight);
}

void UIScrollRectSizeController::SetScrollRectOffset(float top, float bottom) {
    SetOffsets(scrollRect, -(top + topGradationHeight), bottom + bottomGradationHeight);
}
