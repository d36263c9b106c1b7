#pragma once

#include <array>
#include <cstdint>

#include "engine/Math.h"

namespace Quon::Device {

/// The touches of a frame as one: their number, centre, pinch and bounds, each with its history; and flags a finger.
class Touchpane {
public:
    static constexpr int MaxFingers = 5;
    static constexpr float DefaultRepeatTimeThreshold = 1.5f;

    enum class Occasion : int { Current, Prev, Last, First };
    /// Selects finger slots, also several at once. None selects the centre of all touches.
    enum Finger : std::uint32_t { None = 0, ID1 = 1, ID2 = 2, ID3 = 4, ID4 = 8, ID5 = 16 };

    template <class T>
    struct Stat {
        T cur{}, prev{}, last{}, first{};
        T At(Occasion occasion) const {
            switch (occasion) {
                case Occasion::Current: return cur;
                case Occasion::Prev: return prev;
                case Occasion::Last: return last;
                case Occasion::First: return first;
            }
            return T{};
        }
    };
    struct FingerPrint {
        Stat<engine::Vec2> pos;
        int id = -1;
        int count = 0;  // 0: free
    };
    struct TouchInfo {
        std::array<FingerPrint, MaxFingers> fingers;
        Stat<engine::Vec2> pos;
        Stat<int> numFingers;
        Stat<float> distPinching, anglPinching;  // pixels; radians, from the second touch to the first
        Stat<engine::Rect> bounds;
    };

    void init();
    void clear() {}
    void update(float deltaTime);

    float RepeatTimeThreshold() const { return repeatTimeThreshold; }
    void SetRepeatTimeThreshold(float value) { repeatTimeThreshold = value; }

    int TouchCount() const { return touch.numFingers.cur; }
    int TouchCountPrevious() const { return touch.numFingers.prev; }
    std::uint32_t TouchOn() const { return touchOn; }
    std::uint32_t TouchPrev() const { return touchPrev; }
    std::uint32_t TouchTrigger() const { return touchTrg; }
    std::uint32_t TouchRelease() const { return touchRel; }
    std::uint32_t TouchChange() const { return touchChg; }
    std::uint32_t TouchRepeat() const { return touchRep; }
    // --- any of the fingers
    bool IsTouchOn(std::uint32_t f) const { return touchOn & f; }
    bool IsTouchPrev(std::uint32_t f) const { return touchPrev & f; }
    bool IsTouchTrigger(std::uint32_t f) const { return touchTrg & f; }
    bool IsTouchRelease(std::uint32_t f) const { return touchRel & f; }
    bool IsTouchChange(std::uint32_t f) const { return touchChg & f; }
    bool IsTouchRepeat(std::uint32_t f) const { return touchRep & f; }
    // --- all of them
    bool IsStrictTouchOn(std::uint32_t f) const { return (touchOn & f) == f; }
    bool IsStrictTouchPrev(std::uint32_t f) const { return (touchPrev & f) == f; }
    bool IsStrictTouchTrigger(std::uint32_t f) const { return (touchTrg & f) == f; }
    bool IsStrictTouchRelease(std::uint32_t f) const { return (touchRel & f) == f; }
    bool IsStrictTouchChange(std::uint32_t f) const { return (touchChg & f) == f; }
    bool IsStrictTouchRepeat(std::uint32_t f) const { return (touchRep & f) == f; }

    engine::Vec2 GetPosition(Occasion occasion) const { return touch.pos.At(occasion); }
    engine::Vec2 GetPositionDelta() const;
    engine::Vec2 GetVector() const;
    engine::Vec2 GetFingerPosition(std::uint32_t finger, Occasion occasion) const;
    engine::Vec2 GetFingerPositionDelta(std::uint32_t finger) const;
    engine::Vec2 GetFingerVector(std::uint32_t finger) const;

    float GetPinchDistance(Occasion occasion) const { return touch.distPinching.At(occasion); }
    float GetPinchAngle(Occasion occasion) const { return touch.anglPinching.At(occasion); }
    float GetPinchDistanceDelta() const { return PinchDelta(touch.distPinching); }
    float GetPinchAngleDelta() const { return PinchDelta(touch.anglPinching); }
    float GetPinchDistanceStride() const { return PinchStride(touch.distPinching); }
    float GetPinchAngleStride() const { return PinchStride(touch.anglPinching); }
    engine::Rect GetBoundary(Occasion occasion) const { return touch.bounds.At(occasion); }

private:
    float PinchDelta(const Stat<float>& stat) const { return TouchCount() >= 2 ? stat.cur - stat.prev : 0; }
    float PinchStride(const Stat<float>& stat) const { return (TouchCount() >= 2 ? stat.cur : stat.last) - stat.first; }
    /// A slot keeps the finger that is nearest to where its own was; new ones take what is free.
    void FollowFingers();
    void MeasureHand();
    void UpdateFlags(float deltaTime);

    float repeatTimeThreshold = DefaultRepeatTimeThreshold;
    TouchInfo touch;
    std::uint32_t touchOn = 0, touchPrev = 0, touchTrg = 0, touchRel = 0, touchChg = 0, touchRep = 0;
    std::array<float, MaxFingers> touchTimer{}, touchRepTimer{};
    engine::Rect touchRegion;
};

}  // namespace Quon::Device
