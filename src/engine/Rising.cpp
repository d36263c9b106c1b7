/*
 * Lifts newly seen windows and list entries into place and fades them in, changing only the items
 * to be drawn. Move takes these in drawing order, asks Come how far an object has risen, and lets
 * each Part pass that on to whatever lies below the object. The times live in a table that
 * outlasts any single Rising.
 */
#include "engine/Rising.h"

#include <unordered_map>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Shown.h"

namespace engine {

namespace {

constexpr double risesFor = 0.12, lastBegins = 0.08;  // so all stand after 0.2 s

struct Coming {
    std::uint64_t seenIn = 0;  // the frame
    double cameAt = 0;
};
/// Windows, and what entries hang below.
std::unordered_map<const SceneObject*, Coming>& Known() {
    static auto& all = *new std::unordered_map<const SceneObject*, Coming>;
    return all;
}

}  // namespace

Rising::Rising(bool isFollowed)
    : frame(Clock::Get().FrameCount()), now(Clock::Get().RealNow().InSeconds()), isFollowed(isFollowed) {
    constexpr std::size_t most = 500;
    if (Known().size() > most)
        std::erase_if(Known(), [this](const auto& each) { return each.second.seenIn + 1 < frame; });
}

void Rising::Move(Shown& item) {
    if (!isFollowed) return;
    if (item.backdrop) window = Come(item, *item.object, 0, 40);
    if (item.scroll) {
        entries = item.scroll->content;
        view = item.Bounds();
    }
    if (entries && item.object->Parent() == entries && view.height > 0) {
        // Entries share the clock of their list; the delay grows from 0 at the top of the view to
        // 1 at its bottom.
        const float top = item.ToScreen({0, item.rect.y + item.rect.height}).y;
        entry = Come(item, *entries, Clamp01((view.y + view.height - top) / view.height), 70);
    }
    window.Take(item);
    entry.Take(item);
}

void Rising::Part::Take(Shown& item) {
    if (!object) return;
    if (!item.object->IsBelow(object)) return void(object = nullptr);
    item.toScreen[3].y -= way;
    item.alpha *= alpha;
}

Rising::Part Rising::Come(const Shown& item, const SceneObject& kind, float late, float way) const {
    Coming& coming = Known()[&kind];
    // Seen in frame 10 and next in 12, it rises anew, since 11 < 12.
    if (std::exchange(coming.seenIn, frame) + 1 < frame) coming.cameAt = now;
    const double age = now - coming.cameAt;
    if (age >= risesFor + lastBegins) return {};
    // With `late` 1 and an age of 0.14 s this is 0.5, which leaves a quarter of the way.
    const float part = Clamp01(static_cast<float>((age - lastBegins * late) / risesFor));
    return {item.object, way * Screen::UnitScale() * (1 - part) * (1 - part), part};
}

}  // namespace engine
