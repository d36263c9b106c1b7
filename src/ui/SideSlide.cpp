/*
 * Moves two groups of objects sideways, off by Distance or back, by tweens or at once. Targets are
 * counted from the x that HomeOf remembers, not from the current one, so an interrupted slide adds
 * no drift. isOut tells the side aimed for and is set as a slide starts; running counts the
 * objects still on their way.
 */
#include "ui/SideSlide.h"

#include <algorithm>

// The first call for an object takes its current x as home, so it must stand in its place by then.
float SideSlide::HomeOf(engine::SceneObject* object) {
    const auto known =
        std::find_if(places.begin(), places.end(), [&](const Place& place) { return place.object == object; });
    if (known != places.end()) return known->x;
    std::erase_if(places, [](const Place& place) { return !place.object; });
    places.push_back({object, object->AnchoredPosition().x});
    return places.back().x;
}

void SideSlide::Stop() {
    if (!running) return;
    for (const auto& tween : running->tweens) engine::Stop(tween);
    running = nullptr;
}

void SideSlide::Jump(const Objects& left, const Objects& right, bool out) {
    if (isOut == out) return;
    Stop();
    const auto place = [&](const Objects& objects, float distance) {
        for (engine::SceneObject* object : objects)
            if (object)
                object->SetAnchoredPosition({HomeOf(object) + (out ? distance : 0), object->AnchoredPosition().y});
    };
    place(left, -Distance);
    place(right, Distance);
    isOut = out;
}

void SideSlide::Slide(engine::Referable* owner, const Objects& left, const Objects& right, bool out,
                      engine::Action finished) {
    isOut = out;
    Stop();
    running = std::make_shared<Running>();
    running->left = static_cast<int>(left.size() + right.size());
    if (running->left == 0) return finished();
    const auto now = running;
    const auto arrived = engine::Bind(owner, [now, finished] {
        if (--now->left == 0) finished();
    });
    const auto start = [&](const Objects& objects, float distance) {
        for (std::size_t i = 0; i < objects.size(); ++i) {
            engine::SceneObject* object = objects[i];
            if (!object) {
                --now->left;
                continue;
            }
            // With three objects and 0.05 between them, coming in waits 0, 0.05, 0.1 and going out
            // 0.1, 0.05, 0. Each side counts for itself, so left and right start together.
            const double delay = delayBetween * static_cast<double>(out ? objects.size() - 1 - i : i);
            const engine::Vec2 to{HomeOf(object) + (out ? distance : 0), object->AnchoredPosition().y};
            now->tweens.push_back(
                engine::Play(engine::MoveAnchored(object, to, Duration).Delay(delay).OnComplete(arrived)));
        }
    };
    start(left, -Distance);
    start(right, Distance);
    // Covers lists that hold nothing but nulls, where no tween is there to report an arrival.
    if (now->left == 0) finished();
}
