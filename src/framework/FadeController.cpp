#include "framework/FadeController.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/LoadingUI.h"
#include "engine/World.h"
#include "framework/Fader.h"
#include "story/TipsUI.h"
#include "ui/CommonUI.h"
#include "ui/SpriteCollection.h"

REGISTER_COMPONENT(FadeController)

using Ostravins::FadePatternType;

namespace {
/// Behind a cover a scene is changed in dozens of small steps, a frame each. What takes longer waits for somebody.
constexpr float LongestHurry = 2;
}  // namespace

void FadeController::Init(const engine::Template* loadingAnimation, CommonUI* parentUI) {
    commonUI = parentUI;  // a fade goes on: the town prepares the overlay while the screen is covered
    if (loadingUI) loadingUI->Init(loadingAnimation);
}

void FadeController::FadeOut(float fadeTime, engine::Action action, FadePatternType patternType,
                             Ostravins::FadeColorType colorType) {
    if (std::exchange(isStandby, false)) {
        // It takes the place of a fade-in that stands by, which would open the screen again. Who waits for that goes
        // on.
        std::ranges::move(onClear, std::back_inserter(onCovered));
        onClear.clear();
    }
    if (action) onCovered.push_back(std::move(action));
    else isHeld = true;
    if (currentFadeState == FadeState::FadeOut) return;
    engine::Stop(sequence);  // a fade-in on its way would uncover the new cover
    currentFadeState = FadeState::FadeOut;
    nowFadePatternType = patternType;
    if (patternType == FadePatternType::Tips) currentStandbyTime = MinimumStandbyTime;
    fxFader->SetColor(colorType == Ostravins::FadeColorType::White ? engine::White : engine::Black);
    fxFader->FadeOut(fadeTime, engine::Bind(this, &FadeController::OnCovered));
}

void FadeController::OnCovered() {
    currentFadeState = FadeState::Fading;
    coveredTime = 0;
    engine::World::Get().HurryFrame();
    const bool isWanted = isHeld || std::ranges::any_of(onCovered, &engine::Action::IsAlive);
    Tell(onCovered);
    if (!isWanted) FadeIn(FadeTweenDuration);
}

void FadeController::Tell(Actions& waiting) {
    for (const engine::Action& action : std::exchange(waiting, {})) engine::RunGuarded("end of a fade", action);
}

void FadeController::FadeIn(float fadeTime, engine::Action action) {
    if (currentFadeState == FadeState::None) return action();
    if (action) onClear.push_back(std::move(action));
    if (currentFadeState == FadeState::FadeIn || isStandby) return;
    isStandby = true;
    standbyFadeTime = fadeTime;
}

void FadeController::UpdateLogic(float deltaTime) {
    if (currentFadeState == FadeState::FadeOut || currentFadeState == FadeState::FadeIn)
        return fxFader->OnUpdate(deltaTime);
    if (currentFadeState != FadeState::Fading) return;
    coveredTime += deltaTime;
    if (nowFadePatternType == FadePatternType::Normal && coveredTime < LongestHurry) engine::World::Get().HurryFrame();
    if (nowFadePatternType == FadePatternType::Tips && !ShowTips()) return;
    if (nowFadePatternType != FadePatternType::Normal && loadingUI && !loadingUI->IsOpen()) loadingUI->Open(0);
    if (currentStandbyTime > 0) currentStandbyTime -= deltaTime;
    if (currentStandbyTime <= 0 && isStandby) StartFadeIn();
}

bool FadeController::ShowTips() {
    const auto* icons = commonUI ? commonUI->TipsIconSpriteCollection() : nullptr;
    if (!icons) return true;  // then there are none to show
    if (!icons->IsLoadDone()) return false;
    if (commonUI->HasTips()) return true;
    const AppDelegator* app = AppDelegator::Instance();
    const TableContainer* tables = app ? app->TableContainer() : nullptr;
    if (tables) commonUI->OpenBattleLoadingTips(TipsUI::GetRandomTipsID(*tables));
    return true;
}

void FadeController::StartFadeIn() {
    currentFadeState = FadeState::FadeIn;
    isHeld = false;
    currentStandbyTime = 0;
    isStandby = false;
    engine::Sequence lead;
    // Also what an earlier fade-out has opened: a plain one may have taken its place.
    if (commonUI) commonUI->CloseLoadingTips(FadeTweenDuration);
    if (loadingUI && loadingUI->IsOpen()) {
        loadingUI->Close(FadeTweenDuration);
        lead.Wait(FadeTweenDuration);
    }
    // At the end of the sequence, not inside it: battles complete every tween there is, which skips what is inside.
    lead.OnComplete(engine::Bind(this, [this] {
        fxFader->FadeIn(standbyFadeTime, engine::Bind(this, [this] {
                            currentFadeState = FadeState::None;
                            Tell(onClear);
                        }));
    }));
    sequence = engine::Play(lead);
}
