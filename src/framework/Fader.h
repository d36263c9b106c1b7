#pragma once

#include "engine/Canvas.h"

/// Fills the screen with its colour as far as it is covered.
class FadeMaterial : public engine::Graphic {
public:
    void SetColor(engine::Color color);
    /// 0 leaves the screen clear, 1 covers it.
    void SetRange(float range);
    void OnMade();
    void OnPicture(engine::PictureArea& area);
};

namespace Quon::FX {

/// Moves one cover value, 0 clear to 1 covered, over time. Its owner steps it.
class Fader : public engine::Component {
public:
    enum class State : int { Idle, Fading };
    static constexpr float EPSILON = 0.0001f;

    void Init();
    void SetColor(engine::Color color);
    /// No time, or nothing left to change, ends inside the call.
    void Fade(float targetAlpha, float timespan, engine::Action complete);
    void FadeIn(float timespan, engine::Action complete) { Fade(0, timespan, std::move(complete)); }
    void FadeOut(float timespan, engine::Action complete) { Fade(1, timespan, std::move(complete)); }
    /// Stays where it is; what the running fade would have called is dropped. Idle, it does nothing.
    void Stop(engine::Action complete);
    void OnUpdate(float deltaTime);

    State CurState() const { return curState; }
    float CurAlpha() const { return curAlpha; }

private:
    PART(FadeMaterial, fadeMaterial, ".");
    State curState = State::Idle;
    float curAlpha = 0, dstAlpha = 0, srcAlpha = 0, elapsedTime = 0, fadeTime = 0;
    engine::Action completeAction;
};

}  // namespace Quon::FX
