#include "framework/WebView.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/PictureArea.h"
#include "engine/Strings.h"
#include "engine/Theme.h"
#include "framework/ConstConfig.h"

REGISTER_COMPONENT(Tavro::WebView)

namespace Tavro {

namespace {
/// Smallest and largest x and y of a rectangle on the screen, in whose plane it lies whatever the camera.
engine::Vec4 ScreenBounds(const engine::SceneObject* rect) {
    engine::Vec3 corners[4];
    rect->WorldCorners(corners);
    engine::Vec2 low(corners[0]), high = low;
    for (const engine::Vec3& corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low, high};
}

/// The game may render in a lower resolution than the device's own, in which views are placed.
engine::Vec2 DevicePixels() {
    const engine::Vec2 screen(engine::Screen::Width(), engine::Screen::Height());
    const AppDelegator* app = AppDelegator::Instance();
    return (app ? app->ScreenDefaultSize() : screen) / screen;
}

struct Block {
    std::string text;
    int heading = 0;  // 1 is the largest, 0 none
};
/// All that is read of a page, without what stands in its head.
std::vector<Block> ReadPage(std::string_view page) {
    constexpr std::string_view endOfHead = "</title>";
    if (const std::size_t head = page.find(endOfHead); head != page.npos) page.remove_prefix(head + endOfHead.size());
    std::vector<Block> blocks(1);
    while (!page.empty()) {
        const std::size_t tag = std::min(page.find('<'), page.size()), end = std::min(page.find('>', tag), page.size());
        blocks.back().text += engine::Trim(page.substr(0, tag));
        const std::string_view name = page.substr(tag, end - tag);
        if (name.starts_with("</") && !blocks.back().text.empty()) blocks.emplace_back();
        if (name.size() == 3 && name.starts_with("<h") && name[2] >= '1' && name[2] <= '6')
            blocks.back().heading = name[2] - '0';
        page.remove_prefix(std::min(end + 1, page.size()));
    }
    return blocks;
}
}  // namespace

void WebView::Init() {
    viewComponent = engine::MakeOwn<engine::WebView>();
    isInitialized = true;
}

void WebView::SetInsets(int x, int y, int width, int height) {
    if (viewComponent) viewComponent->margins = {x, y, width, height};
}

void WebView::SetInsets(const engine::SceneObject* rect, const engine::Camera*, const engine::SceneObject* canvas) {
    const engine::Vec4 inner = ScreenBounds(rect), outer = ScreenBounds(canvas);
    const engine::Vec2 scale = DevicePixels();
    SetInsets(engine::ToInt((inner.x - outer.x) * scale.x), engine::ToInt((outer.w - inner.w) * scale.y),
              engine::ToInt((outer.z - inner.z) * scale.x), engine::ToInt((inner.y - outer.y) * scale.y));
}

void WebView::LoadContents(const std::string& url) {
    const AppDelegator* app = AppDelegator::Instance();
    const Quon::ConstConfig* boot = app ? app->ConstConfigInstance() : nullptr;
    if (!viewComponent || !boot) return;  // before the boot configuration there are no pages
    page = nullptr;
    // The changing number keeps old pages out of caches.
    viewComponent->Load(
        boot->Current().HtmlURI + url + "?date=" + std::to_string(engine::Clock::Get().LocalTicks() / 1'000'000));
}

void WebView::ChangeVisible(bool visible) {
    if (viewComponent) viewComponent->isVisible = visible;
}

void WebView::OnPicture(engine::PictureArea& area) {
    if (!viewComponent || !viewComponent->isVisible) return;
    if (!page) {
        constexpr double longestSilence = 20;  // seconds without a byte
        page = std::make_shared<engine::HttpRequest>("GET", viewComponent->url);
        page->SetTimeout(longestSilence);
        page->Send();
    }
    const engine::Vec2 scale = DevicePixels();
    const engine::Vec4 edges = viewComponent->margins / engine::Vec4(scale, scale);
    const float unit = engine::Screen::UnitScale(), width = engine::Screen::Width() - edges.x - edges.z;
    const engine::Rect sheet{edges.x, edges.w, width, engine::Screen::Height() - edges.y - edges.w};
    area.Fill(sheet, engine::Theme::Light);
    if (!page->IsDone()) return area.Write("…", sheet.Center(), {0.5f, 0.5f}, 60 * unit, engine::Theme::Faint);
    const bool isLost = page->IsHttpError() || page->IsNetworkError();
    static engine::Text& measure = *new engine::Text;
    const float usual = static_cast<float>(measure.fontSize) * unit, gap = usual * 0.75f;
    float y = sheet.y + sheet.height - 1.5f * gap;
    for (const auto& [text, heading] :
         ReadPage(isLost ? BuiltinText("Msg_Buildin_10007010") : std::string(page->Text()))) {
        const float height = heading == 1 ? usual * 1.5f : usual;
        const auto weight = heading ? engine::Weight::Bold : engine::Weight::Regular;
        measure.SetText(text);
        for (const std::string& line : measure.Lines((width - 4 * gap) / unit * usual / height)) {
            if (y - height < sheet.y) return;
            area.Write(line, {sheet.x + 2 * gap, y}, {0, 1}, height, heading ? engine::Theme::Wood : engine::Theme::Ink,
                       weight);
            y -= height * 1.2f;
        }
        if (heading == 1)
            area.Fill({sheet.x + 2 * gap, y - gap * 0.7f, width - 4 * gap, 3 * unit}, engine::Theme::Gold);
        y -= gap * (heading == 1 ? 1.5f : heading > 1 ? 0.2f : 1.0f);
    }
}

void WebView::Destroy() {
    if (viewComponent) engine::Destroy(Object());
}

}  // namespace Tavro
