#include "ui/UISafeAreaManager.h"

#include <algorithm>
#include <iterator>

#include "app/AppDelegator.h"

REGISTER_COMPONENT(UISafeAreaScaler)
REGISTER_COMPONENT(UICanvasScalerSimulator)

using engine::Screen;
using engine::Vec2;

namespace {
Vec2 ScreenSize() { return {Screen::Width(), Screen::Height()}; }

void SetAnchors(engine::SceneObject* rect, Vec2 min, Vec2 max) {
    if (!rect) return;
    rect->Place().anchorMin = min;
    rect->Place().anchorMax = max;
}
}  // namespace

void UISafeAreaManager::CalculateSafeArea() {
    const Vec2 screen = ScreenSize();
    const engine::Rect safe = Screen::SafeArea();
    const Vec2 trueMax{safe.x + safe.width, safe.y + safe.height};
    const float gap = std::max(screen.y - trueMax.y - screen.y / baseCanvasHeight * statusBarHeight, 0.0f);
    const float top = trueMax.y < screen.y ? screen.y - gap : trueMax.y;
    safeAreaAnchorMin = Vec2(safe.x, safe.y) / screen;
    safeAreaAnchorMax = Vec2(trueMax.x, top) / screen;
    trueSafeAreaAnchorMax = trueMax / screen;
}

void UISafeAreaScaler::OnMade() {
    const AppDelegator* root = AppDelegator::Instance();
    const UISafeAreaManager manager = root && root->SafeAreaManager() ? *root->SafeAreaManager() : UISafeAreaManager();
    const Vec2 min = manager.SafeAreaAnchorMin();
    const Vec2 max = isUseTrueSafeArea ? manager.TrueSafeAreaAnchorMax() : manager.SafeAreaAnchorMax();
    SetAnchors(safeArea, min, max);
    SetAnchors(top, {0, max.y}, {1, 1});
    SetAnchors(bottom, {0, 0}, {1, min.y});
}

void UISafeAreaScaler::SetFillersActive(bool value) {
    if (top) top->SetActive(value);
    if (bottom) bottom->SetActive(value);
}

bool UICanvasScalerSimulator::IsWidthFixed(float aspect) const {
    switch (screenMatchMode) {
        case ScreenMatchModeType::MatchWidth: return true;
        case ScreenMatchModeType::MatchHeight: return false;
        case ScreenMatchModeType::Expand: return aspect < 1;
        default: return aspect >= 1;
    }
}

void UICanvasScalerSimulator::Calculation() {
    if (target == TargetType::Scale) CalculationScale();
    else CalculationRectSize();
}

void UICanvasScalerSimulator::CalculationRectSize() {
    const Vec2 screen = ScreenSize(), reference = referenceResolution;
    const float aspect = screen.x / screen.y / (reference.x / reference.y);
    SetRectSize(
        IsWidthFixed(aspect) ? Vec2(reference.x, reference.y / aspect) : Vec2(aspect * reference.x, reference.y));
}

void UICanvasScalerSimulator::CalculationScale() {
    const auto* canvas = Object()->GetInParents<engine::Canvas>();
    if (!canvas) return;
    const Vec2 size = canvas->Object()->Size(), ratio = size / referenceResolution;
    const float scale = IsWidthFixed(ratio.x / ratio.y) ? ratio.x : ratio.y;
    if (targetRect) SetScale({scale, scale, targetRect->LocalScale().z});
}

void UICanvasScalerSimulator::SetReferenceResolution(Vec2 value) {
    referenceResolution = value;
    Calculation();
}

void UICanvasScalerSimulator::SetScreenMatchMode(ScreenMatchModeType value) {
    screenMatchMode = value;
    Calculation();
}

void UICanvasScalerSimulator::SetRectSize(Vec2 value) {
    if (targetRect) targetRect->SetSizeDelta(value);
}

void UICanvasScalerSimulator::SetScale(engine::Vec3 value) {
    if (targetRect) targetRect->SetLocalScale(value);
}

void ScreenDpiController::Init() {
    defaultDpi = Screen::Dpi();
    defaultScale = std::min(baseDpi / defaultDpi, 1.0f);
    defaultWidth = Screen::Width();
    defaultHeight = Screen::Height();
}

void ScreenDpiController::SetResolution(int resolutionId) {
    const bool isKnown = resolutionId >= 0 && resolutionId < static_cast<int>(std::size(resolutionValues));
    userSettingScale = isKnown ? resolutionValues[resolutionId] : 1;
    const float scale = defaultScale * userSettingScale;
    Screen::SetSize(engine::ToInt(scale * static_cast<float>(defaultWidth)),
                    engine::ToInt(scale * static_cast<float>(defaultHeight)));
    Screen::SetFullScreen(true);
}
