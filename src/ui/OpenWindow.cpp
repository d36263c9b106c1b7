#include "ui/OpenWindow.h"

#include <algorithm>
#include <vector>

#include "engine/Canvas.h"
#include "ui/CommonUI.h"

namespace {

struct Entry {
    std::uint32_t id;
    engine::Ref<engine::SceneObject> window;
    engine::Action close, takeAway;
};
std::vector<Entry> entries;  // the newest last
std::uint32_t lastId = 0;

const Entry* UppermostEntry() {
    const auto shows = [](const Entry& entry) { return entry.window && entry.window->IsActive(); };
    const auto found = std::find_if(entries.rbegin(), entries.rend(), shows);
    return found == entries.rend() ? nullptr : &*found;
}

}  // namespace

OpenWindow::OpenWindow(engine::SceneObject* window, engine::Action close, engine::Action takeAway) : id(++lastId) {
    entries.push_back({id, window, std::move(close), std::move(takeAway)});
}

void OpenWindow::Leave() {
    if (const std::uint32_t gone = std::exchange(id, 0)) std::erase_if(entries, [&](const Entry& e) { return e.id == gone; });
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

void OpenWindow::TakeAwayAll() {
    // One that is taken away may take others along, and its opener may open something else.
    for (std::uint32_t below = lastId + 1;;) {
        const auto next = std::find_if(entries.rbegin(), entries.rend(),
                                       [&](const Entry& entry) { return entry.id < below && entry.takeAway; });
        if (next == entries.rend()) return;
        below = next->id;
        const engine::Action takeAway = next->takeAway;
        takeAway();
    }
}

void OpenWindow::Lift(engine::SceneObject* window) {
    static int highest = CommonUI::DialogOrder + 1;
    auto* canvas = window->Get<engine::Canvas>();
    if (!canvas) canvas = window->Add<engine::Canvas>();
    canvas->order = ++highest;
}
