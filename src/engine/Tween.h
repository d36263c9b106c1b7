#pragma once
// A tween is described first and then played:
//
//   Play(Scale(bonusPanel, {1, 1, 1}, 0.2).Delay(0.3).OnStart(Bind(this, &HomeLoginBonus::Stamp)));
//   Play(Sequence().Append(MoveAnchored(banner, {0, 0}, 0.5)).Wait(8).Append(Fade(banner, 0, 0.5)).Then(Bind(this,
//   &A::Gone)));
//
// With duration 0 it ends inside the call; otherwise never. It starts at the time of the frame that made it, and runs
// on hidden objects, too. When its target dies it ends, and its completion still runs, so that nobody waits for ever.

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/Callback.h"
#include "engine/Math.h"

namespace engine {

class SceneObject;
class Graphic;
class CanvasGroup;
class SpriteRenderer;
class Curve;

enum class Ease {
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart,
    InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, InBack, OutBack,
    InOutBack, InElastic, OutElastic, OutBounce, Flash, InFlash
};
enum class Loop { Restart, Yoyo };

namespace detail {
struct TweenState;
}

/// A tween that was played, or none. Holding it keeps nothing alive.
class TweenHandle {
public:
    bool IsPlaying() const;
    explicit operator bool() const { return !state.expired(); }

private:
    friend struct TweenPlayer;
    std::weak_ptr<detail::TweenState> state;
};

/// A description; nothing runs until Play.
class Tween {
public:
    /// Calls `apply` with 0 to 1, eased. The target may be none.
    Tween(Referable* target, double duration, Callback<void(float)> apply);

    Tween& Delay(double seconds);
    Tween& SetEase(engine::Ease ease);
    Tween& SetEase(const Curve& curve);
    /// -1: for ever.
    Tween& Repeat(int times, Loop loop = Loop::Restart);
    /// Goes on at full speed while game time is slowed or stands still.
    Tween& IgnoreTimeScale();
    Tween& OnStart(Action action);  // after the delay
    Tween& OnStep(Action action);   // after each change
    Tween& OnComplete(Action action);

private:
    friend struct TweenPlayer;
    friend class Sequence;
    std::shared_ptr<detail::TweenState> state;
};

/// Tweens, pauses and calls one after the other.
class Sequence {
public:
    Sequence();
    Sequence& Append(Tween tween);
    /// Together with the one appended last.
    Sequence& Join(Tween tween);
    /// At that time of the sequence, whatever else runs then.
    Sequence& Insert(double at, Tween tween);
    Sequence& Wait(double seconds);
    Sequence& Then(Action action);
    /// -1: for ever, or until everything that it moves and calls is gone.
    Sequence& Repeat(int times);
    Sequence& IgnoreTimeScale();
    Sequence& OnComplete(Action action);

private:
    friend struct TweenPlayer;
    Sequence& Add(std::int64_t at, Tween tween);
    std::shared_ptr<detail::TweenState> state;
    std::int64_t lastAppended = 0;  // nanoseconds from its start
};

TweenHandle Play(Tween tween);
TweenHandle Play(Sequence sequence);

/// Runs all that is left of it inside the call, a sequence's callbacks included.
void Complete(const TweenHandle& tween);
/// Moves every tween to its end and runs completions only. What would go on for ever stops where it stands.
void CompleteAll();
/// Ends it where it stands and runs nothing.
void Stop(const TweenHandle& tween);
/// Holds it where it stands; it still plays.
void Pause(const TweenHandle& tween);
void Resume(const TweenHandle& tween);
/// Everything that moves this target.
void StopTweensOf(const Referable* target);
void CompleteTweensOf(const Referable* target);

// --- the usual ones, each from where the value stands when it starts
Tween Move(SceneObject* object, Vec3 to, double duration);  // local position
Tween MoveWorld(SceneObject* object, Vec3 to, double duration);
Tween MoveAnchored(SceneObject* object, Vec2 to, double duration);
Tween Resize(SceneObject* object, Vec2 to, double duration);
Tween Scale(SceneObject* object, Vec3 to, double duration);
Tween Turn(SceneObject* object, Vec3 eulerDegrees, double duration);
Tween Fade(Graphic* graphic, float alpha, double duration);
Tween Fade(CanvasGroup* group, float alpha, double duration);
Tween Fade(SpriteRenderer* sprite, float alpha, double duration);
Tween Tint(Graphic* graphic, Color to, double duration);
/// Any number, read when it starts and written each frame.
Tween Count(Referable* owner, std::function<float()> read, std::function<void(float)> write, float to, double duration);
/// Calls `apply` with offsets that swing up to `strength` on each axis and die away; the last one is zero. `vibrato` is
/// how often it swings in a second, `randomness` by how many degrees the direction strays.
Tween Shake(Referable* owner, Callback<void(Vec3)> apply, Vec3 strength, double duration, int vibrato = 10,
            float randomness = 90);
/// A call after a while.
TweenHandle After(double seconds, Action action, bool ignoreTimeScale = false);

}  // namespace engine
