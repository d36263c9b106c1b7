#include "ui/OpenWindow.h"

#include <algorithm>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"

namespace {

engine::Canvas& CanvasOf(engine::SceneObject& window) {
    auto* canvas = window.Get<engine::Canvas>();
    return canvas ? *canvas : *window.Add<engine::Canvas>();
}

struct Entry {
    std::uint32_t id;
    engine::Ref<engine::SceneObject> window;
    engine::Action close, takeAway;
    OpenWindow::Layer layer;
    bool isClosing = false;
    bool HasGone() const { return isClosing && !(window && CanvasOf(*window).closing.IsPlaying()); }
};
std::vector<Entry> entries;  // the newest last
std::uint32_t lastId = 0;

/// None once the program ends.
engine::SceneObject* Header() {
    const CommonUI* overlay = CommonUI::Existing();
    const CommonUIHeader* header = overlay ? overlay->CommonHeader() : nullptr;
    return header ? header->Object() : nullptr;
}

void Lift(const Entry& entry) {
    if (entry.layer == OpenWindow::Layer::Own || !entry.window) return;
    OpenWindow::Lift(entry.window);
    if (entry.layer == OpenWindow::Layer::BelowHeader) OpenWindow::Lift(Header());
}

/// A window that opens anew takes its own place: the header stays up with it.
void LetGoOfHeader(Entry& entry) {
    constexpr auto taking = OpenWindow::Layer::BelowHeader;
    if (std::exchange(entry.layer, OpenWindow::Layer::Own) != taking ||
        std::ranges::count(entries, taking, &Entry::layer) > 0)
        return;
    if (engine::SceneObject* header = Header()) header->Get<engine::Canvas>()->order = 0;
}

int CanvasOrderOf(const engine::SceneObject& window) {
    for (const engine::SceneObject* at = &window; at; at = at->Parent())
        if (const auto* canvas = at->Get<engine::Canvas>(); canvas && canvas->order != 0) return canvas->order;
    return 0;
}

/// What opens by itself may come up below what is open, such as a notice over everything.
const Entry* UppermostEntry() {
    const Entry* uppermost = nullptr;
    int order = 0;
    std::erase_if(entries, [](const Entry& entry) { return entry.HasGone(); });
    for (const Entry& entry : entries) {
        if (!entry.window || !entry.window->IsActive()) continue;
        const int own = CanvasOrderOf(*entry.window);
        if (!uppermost || own >= order) uppermost = &entry, order = own;
    }
    return uppermost;
}

}  // namespace

OpenWindow::OpenWindow(engine::SceneObject* window, engine::Action close, engine::Action takeAway, Layer layer)
    : id(++lastId) {
    std::erase_if(entries, [&](const Entry& entry) { return entry.isClosing && entry.window.Get() == window; });
    CanvasOf(*window).closing = {};
    entries.push_back({id, window, std::move(close), std::move(takeAway), layer});
    ::Lift(entries.back());
}

void OpenWindow::Leave() {
    const auto entry = std::ranges::find(entries, std::exchange(id, 0), &Entry::id);
    if (entry == entries.end()) return;
    LetGoOfHeader(*entry);
    entries.erase(entry);
}

void OpenWindow::Leave(const engine::TweenHandle& closing) {
    const auto entry = std::ranges::find(entries, std::exchange(id, 0), &Entry::id);
    if (entry == entries.end()) return;
    entry->close = entry->takeAway = nullptr;
    LetGoOfHeader(*entry);
    if (entry->window) CanvasOf(*entry->window).closing = closing;
    entry->isClosing = true;
}

engine::SceneObject* OpenWindow::Uppermost() {
    const Entry* entry = UppermostEntry();
    return entry ? entry->window.Get() : nullptr;
}

bool OpenWindow::CloseUppermost() {
    const Entry* entry = UppermostEntry();
    if (!entry) return false;
    const engine::Action close = entry->close;  // it takes itself off the list
    close();
    return true;
}

void OpenWindow::Raise(engine::SceneObject* window) {
    const auto at = std::ranges::find(entries, window, [](const Entry& entry) { return entry.window.Get(); });
    if (at == entries.end()) return;
    ::Lift(*at);
    std::rotate(at, at + 1, entries.end());
}

void OpenWindow::TakeAway(const engine::SceneObject* screen) {
    const auto isMeant = [screen](const Entry& entry) {
        return !screen || (!entry.isClosing && entry.window && entry.window != screen && entry.window->IsBelow(screen));
    };
    // One that is taken away may take others along, and its opener may open something else.
    std::vector<std::uint32_t> ids;
    for (const Entry& entry : entries)
        if (isMeant(entry)) ids.push_back(entry.id);
    const auto finish = [&] {
        const auto at = std::ranges::find(entries, ids.back(), &Entry::id);
        if (at != entries.end() && at->window) engine::Complete(engine::TweenHandle(CanvasOf(*at->window).closing));
        return std::ranges::find(entries, ids.back(), &Entry::id);
    };
    for (; !ids.empty(); ids.pop_back()) {
        const auto at = finish();
        if (at == entries.end()) continue;
        const engine::Action action = screen && !at->takeAway ? at->close : at->takeAway;
        action();
        if (screen) finish();
    }
}

void OpenWindow::Lift(engine::SceneObject* window) {
    static int highest = CommonUI::DialogOrder + 1;
    CanvasOf(*window).order = ++highest;
}
