#include "engine/Tween.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Curve.h"
#include "engine/FrameParts.h"
#include "engine/Media.h"
#include "engine/SceneObject.h"

namespace engine {

namespace detail {

struct TweenState {
    /// Of a sequence: a tween or a call.
    struct Part {
        Time at;
        std::shared_ptr<TweenState> tween;
        Action call;
        bool done = false;
    };

    bool hasTarget = false;
    Life target;
    Callback<void(float)> apply;
    std::vector<Part> parts;
    bool isSequence = false;

    Time delay, span;  // of one round
    std::int64_t rounds = 1;
    Loop loop = Loop::Restart;
    bool ignoresTimeScale = false;
    Ease ease = Ease::OutQuad;
    std::optional<Curve> curve;
    Action onStart, onStep, onComplete;

    Time begin;
    std::optional<Time> pausedAt;
    std::int64_t round = 0;
    bool started = false, playing = false, finishing = false;

    bool IsAlive() const { return apply.IsAlive() && (!hasTarget || target.IsAlive()); }
    Time Length() const { return delay + Time{span.nanos * rounds}; }
};

}  // namespace detail

using detail::TweenState;
using StatePtr = std::shared_ptr<TweenState>;

namespace {

/// Four parabolas, each a lower jump.
float Bounce(float t) {
    struct Jump { float end, center, floor; };
    for (const Jump& jump :
         {Jump{4 / 11.f, 0, 0}, {8 / 11.f, 6 / 11.f, 0.75f}, {10 / 11.f, 9 / 11.f, 0.9375f}, {9, 21 / 22.f, 0.984375f}})
        if (t < jump.end) return 7.5625f * (t - jump.center) * (t - jump.center) + jump.floor;
    return 1;
}

/// Every curve is its first half turned round: only the way in is written down.
float In(Ease ease, float t) {
    switch (ease) {
        case Ease::InSine: return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
        case Ease::InQuad: return t * t;
        case Ease::InCubic: return t * t * t;
        case Ease::InQuart: return t * t * t * t;
        case Ease::InQuint: return t * t * t * t * t;
        case Ease::InCirc: return 1 - std::sqrt(1 - t * t);
        case Ease::InExpo: return t <= 0 ? 0 : std::exp2(10 * (t - 1));
        case Ease::InBack: return t * t * (2.70158f * t - 1.70158f);
        case Ease::InElastic:
            return t <= 0 || t >= 1
                       ? t
                       : -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * std::numbers::pi_v<float> / 0.3f);
        default: return t;
    }
}

float Eased(Ease ease, float t) {
    const auto out = [t](Ease in) { return 1 - In(in, 1 - t); };
    const auto inOut = [t](Ease in) { return t < 0.5f ? In(in, 2 * t) / 2 : 1 - In(in, 2 - 2 * t) / 2; };
    switch (ease) {
        case Ease::OutSine: return out(Ease::InSine);
        case Ease::OutQuad: return out(Ease::InQuad);
        case Ease::OutCubic: return out(Ease::InCubic);
        case Ease::OutQuart: return out(Ease::InQuart);
        case Ease::OutQuint: return out(Ease::InQuint);
        case Ease::OutCirc: return out(Ease::InCirc);
        case Ease::OutExpo: return out(Ease::InExpo);
        case Ease::OutBack: return out(Ease::InBack);
        case Ease::OutElastic: return out(Ease::InElastic);
        case Ease::InOutSine: return inOut(Ease::InSine);
        case Ease::InOutQuad: return inOut(Ease::InQuad);
        case Ease::InOutCubic: return inOut(Ease::InCubic);
        case Ease::InOutQuart: return inOut(Ease::InQuart);
        case Ease::InOutQuint: return inOut(Ease::InQuint);
        case Ease::InOutCirc: return inOut(Ease::InCirc);
        case Ease::InOutBack: return inOut(Ease::InBack);
        case Ease::InOutExpo: return inOut(Ease::InExpo);
        case Ease::OutBounce: return Bounce(t);
        case Ease::Flash: return 1 - std::abs(std::fmod(3 * t, 2.0f) - 1);  // there, back and there again
        case Ease::InFlash: return t * (1 - std::abs(std::fmod(3 * t, 2.0f) - 1));
        default: return In(ease, t);
    }
}

Time NowFor(const TweenState& tween) { return tween.ignoresTimeScale ? Clock::Get().RealNow() : Clock::Get().Now(); }

}  // namespace

/// All that is running. Whatever a callback does, entries leave only between two updates.
struct TweenPlayer {
    static std::vector<StatePtr>& Running() {
        static std::vector<StatePtr> running;
        return running;
    }

    static const StatePtr& StateOf(const Tween& tween) { return tween.state; }
    static const StatePtr& StateOf(const Sequence& sequence) { return sequence.state; }
    static StatePtr StateOf(const TweenHandle& handle) { return handle.state.lock(); }

    static TweenHandle Play(const StatePtr& tween) {
        TweenHandle handle;
        handle.state = tween;
        tween->playing = true;
        tween->begin = NowFor(*tween);
        if (tween->delay.nanos <= 0 && tween->span.nanos <= 0) Finish(*tween, true);
        else Running().push_back(tween);
        return handle;
    }

    static void Step() {
        auto& running = Running();
        for (std::size_t i = 0, count = running.size(); i < count; ++i) {
            TweenState& tween = *running[i];
            if (tween.playing && !tween.pausedAt && Seek(tween, NowFor(tween) - tween.begin)) End(tween);
        }
        std::erase_if(running, [](const StatePtr& tween) { return !tween->playing; });
    }

    /// Puts it where it stands after `elapsed`. True when that is its end, or it has lost what it moves.
    static bool Seek(TweenState& tween, Time elapsed, bool withCalls = true) {
        if (!tween.isSequence && !tween.IsAlive()) return true;
        if (elapsed < tween.delay) return false;
        if (!tween.started) {
            tween.started = true;
            RunGuarded("start of a tween", tween.onStart);
            if (!tween.playing) return false;
        }
        elapsed -= tween.delay;
        const bool atEnd =
            tween.span.nanos <= 0 || (tween.rounds >= 0 && elapsed.nanos >= tween.span.nanos * tween.rounds);
        const std::int64_t round =
            atEnd ? std::max<std::int64_t>(tween.rounds, 1) - 1 : elapsed.nanos / tween.span.nanos;
        const Time place = atEnd ? tween.span : Time{elapsed.nanos - round * tween.span.nanos};
        if (tween.isSequence) {
            if (!SeekParts(tween, round, place, withCalls)) return tween.playing;
        } else {
            const float way = atEnd ? 1 : static_cast<float>(place.nanos) / static_cast<float>(tween.span.nanos);
            Apply(tween, tween.loop == Loop::Yoyo && round % 2 ? 1 - way : way);
        }
        if (tween.onStep) RunGuarded("step of a tween", tween.onStep);
        return atEnd && tween.playing;
    }

    static void Apply(TweenState& tween, float way) {
        const float value = tween.curve ? tween.curve->Evaluate(way * tween.curve->Length()) : Eased(tween.ease, way);
        try {
            tween.apply(value);
        } catch (...) {
            Guard("tween", [] { throw; });
            tween.apply = nullptr;  // so that it ends instead of failing in every frame
        }
    }

    /// False: there is nothing left to do in it.
    static bool SeekParts(TweenState& sequence, std::int64_t round, Time place, bool withCalls) {
        for (; sequence.round < round; ++sequence.round) {
            RunParts(sequence, sequence.span, withCalls);
            if (!sequence.playing) return false;
            if (sequence.rounds < 0 && std::ranges::none_of(sequence.parts, IsNeeded)) return false;
            Rewind(sequence);
        }
        RunParts(sequence, place, withCalls);
        return sequence.playing;
    }

    static void RunParts(TweenState& sequence, Time place, bool withCalls) {
        for (std::size_t i = 0; i < sequence.parts.size() && sequence.playing; ++i) {
            TweenState::Part& part = sequence.parts[i];
            if (part.at > place) break;
            if (part.done) continue;
            if (!part.tween) {
                part.done = true;
                if (withCalls) RunGuarded("step of a sequence", part.call);
            } else if (Seek(*part.tween, place - part.at)) {
                part.done = true;
                RunGuarded("end of a tween", part.tween->onComplete);
            }
        }
    }

    static bool IsNeeded(const TweenState::Part& part) {
        return part.tween ? part.tween->IsAlive() : part.call.IsAlive();
    }

    static void Rewind(TweenState& sequence) {
        for (auto part = sequence.parts.rbegin(); part != sequence.parts.rend(); ++part) {
            part->done = false;
            if (!part->tween || !part->tween->started) continue;
            part->tween->started = false;
            if (part->tween->IsAlive()) Apply(*part->tween, 0);
        }
    }

    static void End(TweenState& tween) {
        tween.playing = false;
        RunGuarded("end of a tween", tween.onComplete);
    }

    /// All that is left of it, now. Without end, that is the round it is in.
    static void Finish(TweenState& tween, bool withCalls) {
        if (std::exchange(tween.finishing, true)) return;  // one of its own callbacks asks for it again
        if (tween.rounds < 0) tween.rounds = tween.round + 1;
        if (!withCalls) tween.round = tween.rounds - 1;  // rounds that only call need no running through
        if (Seek(tween, tween.Length(), withCalls)) End(tween);
        tween.finishing = false;
    }

    template <class F>
    static void ForTarget(const Referable* target, F act) {
        if (!target) return;
        const void* key = target->GetLife().Key();
        const auto moves = [key](const TweenState& tween) { return tween.hasTarget && tween.target.Key() == key; };
        const auto now = Running();
        for (const StatePtr& tween : now) {
            if (!tween->playing) continue;
            if (moves(*tween)) act(*tween, false);
            for (std::size_t i = 0; i < tween->parts.size() && tween->playing; ++i) {
                TweenState::Part& part = tween->parts[i];
                if (part.tween && !part.done && moves(*part.tween)) part.done = true, act(*part.tween, true);
            }
        }
    }
};

void UpdateTweens() { TweenPlayer::Step(); }
void ResetTweens() { TweenPlayer::Running().clear(); }

bool TweenHandle::IsPlaying() const {
    const auto now = state.lock();
    return now && now->playing;
}

Tween::Tween(Referable* target, double duration, Callback<void(float)> apply) : state(std::make_shared<TweenState>()) {
    state->hasTarget = target != nullptr;
    if (target) state->target = target->GetLife();
    state->span = Time::Seconds(std::max(duration, 0.0));
    state->apply = std::move(apply);
}
Tween& Tween::Delay(double seconds) { return state->delay = Time::Seconds(std::max(seconds, 0.0)), *this; }
Tween& Tween::SetEase(engine::Ease ease) { return state->ease = ease, *this; }
Tween& Tween::SetEase(const Curve& curve) { return state->curve = curve, *this; }
Tween& Tween::Repeat(int times, Loop loop) {
    state->rounds = times < 0 ? -1 : std::max(times, 1);
    state->loop = loop;
    return *this;
}
Tween& Tween::IgnoreTimeScale() { return state->ignoresTimeScale = true, *this; }
Tween& Tween::OnStart(Action action) { return state->onStart = std::move(action), *this; }
Tween& Tween::OnStep(Action action) { return state->onStep = std::move(action), *this; }
Tween& Tween::OnComplete(Action action) { return state->onComplete = std::move(action), *this; }

Sequence::Sequence() : state(std::make_shared<TweenState>()) { state->isSequence = true; }
Sequence& Sequence::Add(std::int64_t at, Tween tween) {
    const StatePtr part = tween.state;
    if (part->rounds < 0) part->rounds = 1;  // nothing could come after it
    part->playing = true;
    const auto later = [](Time time, const TweenState::Part& other) { return time < other.at; };
    state->parts.insert(
        std::upper_bound(state->parts.begin(), state->parts.end(), Time{at}, later), {Time{at}, part, {}});
    state->span = std::max(state->span, Time{at} + part->Length());
    return *this;
}
Sequence& Sequence::Append(Tween tween) { return Add(lastAppended = state->span.nanos, std::move(tween)); }
Sequence& Sequence::Join(Tween tween) { return Add(lastAppended, std::move(tween)); }
Sequence& Sequence::Insert(double at, Tween tween) {
    return Add(Time::Seconds(std::max(at, 0.0)).nanos, std::move(tween));
}
Sequence& Sequence::Wait(double seconds) { return state->span += Time::Seconds(std::max(seconds, 0.0)), *this; }
Sequence& Sequence::Then(Action action) {
    return state->parts.push_back({state->span, nullptr, std::move(action)}), *this;
}
Sequence& Sequence::Repeat(int times) { return state->rounds = times < 0 ? -1 : std::max(times, 1), *this; }
Sequence& Sequence::IgnoreTimeScale() { return state->ignoresTimeScale = true, *this; }
Sequence& Sequence::OnComplete(Action action) { return state->onComplete = std::move(action), *this; }

TweenHandle Play(Tween tween) { return TweenPlayer::Play(TweenPlayer::StateOf(tween)); }
TweenHandle Play(Sequence sequence) { return TweenPlayer::Play(TweenPlayer::StateOf(sequence)); }

void Complete(const TweenHandle& tween) {
    if (const auto state = TweenPlayer::StateOf(tween); state && state->playing) TweenPlayer::Finish(*state, true);
}
void CompleteAll() {
    const auto now = TweenPlayer::Running();
    for (const StatePtr& tween : now) {
        if (!tween->playing) continue;
        if (tween->rounds < 0) tween->playing = false;
        else TweenPlayer::Finish(*tween, false);
    }
}
void Stop(const TweenHandle& tween) {
    if (const auto state = TweenPlayer::StateOf(tween)) state->playing = false;
}
void Pause(const TweenHandle& tween) {
    if (const auto state = TweenPlayer::StateOf(tween); state && !state->pausedAt) state->pausedAt = NowFor(*state);
}
void Resume(const TweenHandle& tween) {
    const auto state = TweenPlayer::StateOf(tween);
    if (!state || !state->pausedAt) return;
    state->begin += NowFor(*state) - *state->pausedAt;
    state->pausedAt.reset();
}
void StopTweensOf(const Referable* target) {
    TweenPlayer::ForTarget(target, [](TweenState& tween, bool isPart) {
        if (isPart) tween.apply = nullptr;  // its sequence goes on without it, in later rounds as well
        else tween.playing = false;
    });
}
void CompleteTweensOf(const Referable* target) {
    TweenPlayer::ForTarget(target, [](TweenState& tween, bool isPart) {
        TweenPlayer::Finish(tween, true);
        tween.playing = isPart;
    });
}

namespace {

/// From where the value stands when it starts.
template <class T, class V, class Read, class Write>
Tween FromHere(T* target, V to, double duration, Read read, Write write) {
    if (!target) return Tween(nullptr, duration, nullptr);
    std::optional<V> from;
    return Tween(target, duration, Bind(target, [=](float way) mutable {
                     if (!from) from = read(*target);
                     // Not Lerp: what springs goes past its end.
                     write(*target, way == 1 ? to : *from + (to - *from) * way);
                 }));
}

}  // namespace

Tween Move(SceneObject* object, Vec3 to, double duration) {
    return FromHere(
        object, to, duration, [](SceneObject& o) { return o.LocalPosition(); },
        [](SceneObject& o, Vec3 value) { o.SetLocalPosition(value); });
}
Tween MoveWorld(SceneObject* object, Vec3 to, double duration) {
    return FromHere(
        object, to, duration, [](SceneObject& o) { return o.Position(); },
        [](SceneObject& o, Vec3 value) { o.SetPosition(value); });
}
Tween MoveAnchored(SceneObject* object, Vec2 to, double duration) {
    return FromHere(
        object, to, duration, [](SceneObject& o) { return o.AnchoredPosition(); },
        [](SceneObject& o, Vec2 value) { o.SetAnchoredPosition(value); });
}
Tween Resize(SceneObject* object, Vec2 to, double duration) {
    return FromHere(
        object, to, duration, [](SceneObject& o) { return o.SizeDelta(); },
        [](SceneObject& o, Vec2 value) { o.SetSizeDelta(value); });
}
Tween Scale(SceneObject* object, Vec3 to, double duration) {
    return FromHere(
        object, to, duration, [](SceneObject& o) { return o.LocalScale(); },
        [](SceneObject& o, Vec3 value) { o.SetLocalScale(value); });
}
Tween Turn(SceneObject* object, Vec3 eulerDegrees, double duration) {
    return FromHere(
        object, 1.0f, duration, [](SceneObject&) { return 0.0f; },
        [from = std::optional<Quat>(), to = FromEuler(eulerDegrees)](SceneObject& o, float way) mutable {
            if (!from) from = o.LocalRotation();
            o.SetLocalRotation(Slerp(*from, to, way));
        });
}
Tween Fade(Graphic* graphic, float alpha, double duration) {
    return FromHere(
        graphic, alpha, duration, [](Graphic& g) { return g.GetColor().a; },
        [](Graphic& g, float value) { g.SetAlpha(value); });
}
Tween Fade(CanvasGroup* group, float alpha, double duration) {
    return FromHere(
        group, alpha, duration, [](CanvasGroup& g) { return g.alpha; },
        [](CanvasGroup& g, float value) { g.alpha = value; });
}
Tween Fade(SpriteRenderer* sprite, float alpha, double duration) {
    return FromHere(
        sprite, alpha, duration, [](SpriteRenderer& s) { return s.color.a; },
        [](SpriteRenderer& s, float value) { s.color.a = value; });
}
Tween Tint(Graphic* graphic, Color to, double duration) {
    return FromHere(
        graphic, to, duration, [](Graphic& g) { return g.GetColor(); },
        [](Graphic& g, Color value) { g.SetColor(value); });
}
Tween Count(Referable* owner, std::function<float()> read, std::function<void(float)> write, float to,
            double duration) {
    return FromHere(
        owner, to, duration, [read = std::move(read)](Referable&) { return read(); },
        [write = std::move(write)](Referable&, float value) { write(value); });
}
Tween Shake(Referable* owner, Callback<void(Vec3)> apply, Vec3 strength, double duration, int vibrato,
            float randomness) {
    const double swings = std::max(1.0, vibrato * duration);
    auto shake = [=](float way) {
        if (way >= 1) return apply(Vec3{0, 0, 0});
        // Each swing goes out and back, the next one to the other side, turned by a part of the angle it may stray.
        const double at = way * swings, swing = std::floor(at);
        const double turn = (std::fmod(swing * 0.618, 1.0) - 0.5) * randomness * std::numbers::pi / 180;
        const auto out =
            static_cast<float>(std::sin((at - swing) * std::numbers::pi) * (std::fmod(swing, 2) < 1 ? 1 : -1)) *
            (1 - way);
        const Vec3 direction{std::cos(turn), std::cos(2 * turn), std::cos(3 * turn)};
        apply(strength * direction * out);
    };
    return Tween(owner, duration, Bind(owner, std::move(shake))).SetEase(Ease::Linear);
}

TweenHandle After(double seconds, Action action, bool ignoreTimeScale) {
    Sequence wait;
    wait.Wait(seconds).Then(std::move(action));
    if (ignoreTimeScale) wait.IgnoreTimeScale();
    return Play(wait);
}

}  // namespace engine
