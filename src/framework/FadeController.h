#pragma once

#include <vector>

#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class Template;
}
namespace Quon::FX {
class Fader;
}
class CommonUI;
class LoadingUI;

namespace Ostravins {
enum class FadePatternType : int { Normal, Loading, Tips };
enum class FadeColorType : int { Black, White };
}  // namespace Ostravins

/// Covers the whole screen, holds it covered, if need be with a loading panel or tips, and clears it again.
class FadeController : public Tavro::CustomBehaviour {
public:
    /// Fading: covered.
    enum class FadeState : int { None, FadeOut, Fading, FadeIn };
    static constexpr float MinimumStandbyTime = 3.0f;
    static constexpr float FadeTweenDuration = 0.2f;

    void Init(const engine::Template* loadingAnimation, CommonUI* parentUI);
    FadeState IsFadeState() const { return currentFadeState; }
    /// Whether a fade-in stands by until the covered time is over.
    bool IsStandbyCallback() const { return isStandby; }

    // Whoever asks is told when the screen is in that state, whichever fade has brought it there. What nobody is left
    // to go on behind opens again.

    /// With a time of 0 it is covered inside the call. While another fade-out runs, that one goes on.
    void FadeOut(float fadeTime, engine::Action action = nullptr,
                 Ostravins::FadePatternType patternType = Ostravins::FadePatternType::Normal,
                 Ostravins::FadeColorType colorType = Ostravins::FadeColorType::Black);
    /// Stands by until the screen is covered and was so long enough. Where nothing covers it the action runs inside the
    /// call; while another one stands by or runs, that one goes on.
    void FadeIn(float fadeTime, engine::Action action = nullptr);
    void UpdateLogic(float deltaTime);

private:
    PART(Quon::FX::Fader, fxFader);
    PART(LoadingUI, loadingUI);

    /// False while the tips' pictures are on their way.
    bool ShowTips();
    void StartFadeIn();
    using Actions = std::vector<engine::Action>;
    static void Tell(Actions& waiting);
    void OnCovered();

    engine::Ref<CommonUI> commonUI;
    Ostravins::FadePatternType nowFadePatternType = Ostravins::FadePatternType::Normal;
    FadeState currentFadeState = FadeState::None;
    float currentStandbyTime = 0, coveredTime = 0;
    bool isStandby = false;
    bool isHeld = false;  // covered for somebody who opens it in his own time
    float standbyFadeTime = 0;
    Actions onCovered, onClear;
    engine::TweenHandle sequence;
};
