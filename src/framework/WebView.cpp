#include "framework/WebView.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "framework/ConstConfig.h"

REGISTER_COMPONENT(Tavro::WebView)

namespace Tavro {

namespace {
/// Smallest and largest x and y of a rectangle on the screen.
engine::Vec4 ScreenBounds(const engine::SceneObject* rect, const engine::Camera* camera) {
    engine::Vec3 corners[4];
    rect->WorldCorners(corners);
    engine::Vec2 low = engine::WorldToScreen(camera, corners[0]), high = low;
    for (const engine::Vec3& corner : corners) {
        const engine::Vec2 point = engine::WorldToScreen(camera, corner);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low, high};
}
}  // namespace

void WebView::Init() {
    viewComponent = engine::MakeOwn<engine::WebView>();
    isInitialized = true;
}

void WebView::SetInsets(int x, int y, int width, int height) {
    if (viewComponent) viewComponent->margins = {x, y, width, height};
}

void WebView::SetInsets(const engine::SceneObject* rect, const engine::Camera* camera,
                        const engine::SceneObject* canvas) {
    const engine::Vec4 inner = ScreenBounds(rect, camera), outer = ScreenBounds(canvas, camera);
    // The game may render in a lower resolution than the device's own, in which the view is placed.
    const AppDelegator* app = AppDelegator::Instance();
    const engine::Vec2 native =
        app ? app->ScreenDefaultSize() : engine::Vec2(engine::Screen::Width(), engine::Screen::Height());
    const float sx = native.x / static_cast<float>(engine::Screen::Width()),
                sy = native.y / static_cast<float>(engine::Screen::Height());
    SetInsets(engine::ToInt((inner.x - outer.x) * sx), engine::ToInt((outer.w - inner.w) * sy),
              engine::ToInt((outer.z - inner.z) * sx), engine::ToInt((inner.y - outer.y) * sy));
}

void WebView::LoadContents(const std::string& url) {
    const AppDelegator* app = AppDelegator::Instance();
    const Quon::ConstConfig* boot = app ? app->ConstConfigInstance() : nullptr;
    if (!viewComponent || !boot) return;  // before the boot configuration there are no pages
    std::string address = boot->Current().HtmlURI;
    if (!address.ends_with('/') && !url.starts_with('/')) address += '/';
    if (address.ends_with('/') && url.starts_with('/')) address.pop_back();
    // The changing number keeps old pages out of caches.
    viewComponent->Load(address + url + "?date=" + std::to_string(engine::Clock::Get().LocalTicks() / 1'000'000));
}

void WebView::ChangeVisible(bool visible) {
    if (viewComponent) viewComponent->isVisible = visible;
}

void WebView::Destroy() {
    if (viewComponent) engine::Destroy(Object());
}

}  // namespace Tavro
