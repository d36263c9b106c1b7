#pragma once

#include <memory>
#include <vector>

#include "engine/Callback.h"
#include "engine/SceneObject.h"
#include "engine/Tween.h"

/// Objects that leave the screen to the left and right one after the other, and come back. Each object returns to where
/// it stood, however often a slide was cut short.
class SideSlide {
public:
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;
    static constexpr float Distance = 1080;  // one canvas width
    static constexpr double Duration = 0.2;

    explicit SideSlide(double delayBetween) : delayBetween(delayBetween) {}

    bool IsOut() const { return isOut; }
    void SetIsOut(bool value) { isOut = value; }
    /// At once and without animation.
    void JumpOut(const Objects& left, const Objects& right) { Jump(left, right, true); }
    void JumpIn(const Objects& left, const Objects& right) { Jump(left, right, false); }
    /// Runs `finished` when the last object has arrived; at once when there is nothing to move.
    void Slide(engine::Referable* owner, const Objects& left, const Objects& right, bool out, engine::Action finished);
    bool IsFinished() const { return !running || running->left == 0; }

private:
    struct Running { int left = 0; std::vector<engine::TweenHandle> tweens; };
    struct Place { engine::Ref<engine::SceneObject> object; float x; };
    void Jump(const Objects& left, const Objects& right, bool out);
    void Stop();
    float HomeOf(engine::SceneObject* object);

    double delayBetween;
    bool isOut = false;
    std::shared_ptr<Running> running;
    std::vector<Place> places;  // where each stands while it is in
};
