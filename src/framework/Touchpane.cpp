#include "framework/Touchpane.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/Input.h"
#include "framework/AppManager.h"

namespace Quon::Device {

using engine::Vec2;

namespace {

/// The mean of a value over the selected slots.
template <class Value>
Vec2 Mean(const std::array<Touchpane::FingerPrint, Touchpane::MaxFingers>& fingers, std::uint32_t selected,
          Value value) {
    Vec2 sum{0, 0};
    int count = 0;
    for (std::size_t i = 0; i < fingers.size(); ++i)
        if (selected >> i & 1) sum += value(fingers[i].pos), ++count;
    return count ? sum / static_cast<float>(count) : sum;
}

template <class T>
void Begin(Touchpane::Stat<T>& stat) {
    stat.prev = stat.first = stat.cur;
}

}  // namespace

void Touchpane::init() {
    const auto display = Sys::AppManager::GetDeviceCapability().GetDisplay(0);
    const float threshold = repeatTimeThreshold;
    *this = Touchpane();
    repeatTimeThreshold = threshold;
    touchRegion = {0, 0, static_cast<float>(display.Width), static_cast<float>(display.Height)};
}

void Touchpane::update(float deltaTime) {
    FollowFingers();
    MeasureHand();
    UpdateFlags(deltaTime);
}

void Touchpane::FollowFingers() {
    const auto& touches = engine::Input::Touches();
    auto& fingers = touch.fingers;
    constexpr int NoTouch = -1;
    std::array<int, MaxFingers> touchOf;  // by slot
    touchOf.fill(NoTouch);
    std::array<int, MaxFingers> newTouches{};
    int newCount = 0;
    for (int e = 0; e < static_cast<int>(touches.size()); ++e) {
        const Vec2 position = touches[static_cast<std::size_t>(e)].position;
        int nearest = -1;
        float best = std::numeric_limits<float>::max();
        for (int i = 0; i < MaxFingers; ++i) {
            const FingerPrint& finger = fingers[static_cast<std::size_t>(i)];
            const float distance = engine::Length(position - finger.pos.cur);
            if (finger.count > 0 && distance < best) best = distance, nearest = i;
        }
        if (nearest >= 0 && touchOf[static_cast<std::size_t>(nearest)] == NoTouch)
            touchOf[static_cast<std::size_t>(nearest)] = e;
        else if (e < MaxFingers) newTouches[static_cast<std::size_t>(newCount++)] = e;
    }

    int nextNew = 0;
    for (std::size_t i = 0; i < fingers.size(); ++i) {
        FingerPrint& finger = fingers[i];
        const bool wasFree = finger.count < 1;
        const int index = wasFree && nextNew < newCount ? newTouches[static_cast<std::size_t>(nextNew++)] : touchOf[i];
        if (index == NoTouch) {
            finger.count = 0;  // its positions stay, for who asks where it was lifted
            continue;
        }
        const engine::Touch& now = touches[static_cast<std::size_t>(index)];
        if (wasFree) {
            finger.pos = {now.position, now.position, now.position, now.position};
        } else {
            finger.pos.last = finger.pos.prev = finger.pos.cur;
            finger.pos.cur = now.position;
        }
        finger.id = now.id;
        finger.count = 1;
    }
}

void Touchpane::MeasureHand() {
    int n = 0;
    Vec2 sum{0, 0};
    for (const FingerPrint& finger : touch.fingers)
        if (finger.count > 0) sum += finger.pos.cur, ++n;
    const auto& touches = engine::Input::Touches();
    Vec2 low{touchRegion.x + touchRegion.width, touchRegion.y + touchRegion.height}, high{touchRegion.x, touchRegion.y};
    for (const engine::Touch& each : touches) {
        low = {std::min(low.x, each.position.x), std::min(low.y, each.position.y)};
        high = {std::max(high.x, each.position.x), std::max(high.y, each.position.y)};
    }

    touch.numFingers.prev = touch.numFingers.cur;
    touch.numFingers.cur = n;
    touch.pos.prev = touch.pos.cur;
    touch.distPinching.prev = touch.distPinching.cur;
    touch.anglPinching.prev = touch.anglPinching.cur;
    touch.bounds.prev = touch.bounds.cur;
    touch.distPinching.cur = touch.anglPinching.cur = 0;
    touch.bounds.cur = {};
    if (n > 0) {
        touch.numFingers.last = touch.numFingers.prev;
        touch.pos.last = touch.pos.prev;
        touch.pos.cur = sum / static_cast<float>(n);
    }
    if (n > 1) {
        touch.distPinching.last = touch.distPinching.prev;
        touch.anglPinching.last = touch.anglPinching.prev;
        touch.bounds.last = touch.bounds.prev;
        touch.bounds.cur = {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    if (n == 2) {
        const Vec2 span = touches[0].position - touches[1].position;
        touch.distPinching.cur = engine::Length(span);
        touch.anglPinching.cur = std::atan2(span.y, span.x);
    }
    if (touch.numFingers.cur != touch.numFingers.prev) {
        if (touch.numFingers.prev == 0) {
            touch.numFingers.first = touch.numFingers.cur;
            touch.pos.first = touch.pos.cur;
        }
        if (touch.numFingers.prev < 2 && touch.numFingers.cur >= 2) {
            Begin(touch.distPinching);
            Begin(touch.anglPinching);
            Begin(touch.bounds);
        }
        touch.pos.prev = touch.pos.cur;  // a finger more or less moves the centre, not the hand
    }
}

void Touchpane::UpdateFlags(float deltaTime) {
    touchPrev = touchOn;
    touchOn = touchRep = 0;
    for (std::size_t i = 0; i < touch.fingers.size(); ++i) {
        if (touch.fingers[i].count < 1) {
            touchTimer[i] = touchRepTimer[i] = 0;
            continue;
        }
        touchOn |= 1u << i;
        touchTimer[i] += deltaTime;
        if (touchTimer[i] >= repeatTimeThreshold) {
            touchRep |= 1u << i;
            touchRepTimer[i] += deltaTime;
        }
    }
    touchTrg = touchOn & ~touchPrev;
    touchRel = touchPrev & ~touchOn;
    touchChg = touchOn ^ touchPrev;
}

Vec2 Touchpane::GetPositionDelta() const { return TouchCount() > 0 ? touch.pos.cur - touch.pos.prev : Vec2{0, 0}; }

Vec2 Touchpane::GetVector() const { return (TouchCount() >= 1 ? touch.pos.cur : touch.pos.last) - touch.pos.first; }

Vec2 Touchpane::GetFingerPosition(std::uint32_t finger, Occasion occasion) const {
    if (finger == None) return GetPosition(occasion);
    return Mean(touch.fingers, finger, [&](const Stat<Vec2>& pos) { return pos.At(occasion); });
}

Vec2 Touchpane::GetFingerPositionDelta(std::uint32_t finger) const {
    if (finger == None) return GetPositionDelta();
    if (!IsTouchOn(finger)) return {0, 0};
    return Mean(touch.fingers, finger, [](const Stat<Vec2>& pos) { return pos.cur - pos.prev; });
}

Vec2 Touchpane::GetFingerVector(std::uint32_t finger) const {
    if (finger == None) return GetVector();
    const bool isOn = IsTouchOn(finger);
    return Mean(touch.fingers, finger, [&](const Stat<Vec2>& pos) { return (isOn ? pos.cur : pos.last) - pos.first; });
}

}  // namespace Quon::Device
