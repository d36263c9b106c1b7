#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;

namespace engine {
class Template;
}

/// The bar of the great download, with a glint that runs over it.
class DownLoadProgressUI : public Tavro::CustomBehaviour {
public:
    void Init(const engine::Template* dlAnimObj);
    void SetSliderProgress(float value) { progressSlider->SetValue(value); }
    void SetTextProgress(float value);
    /// All is there already: it doesn't speak of a download.
    void ShowNothingToLoad();
    void Show();
    void Hide() { Object()->SetActive(false); }
    bool IsShow() const { return Object()->IsActive(); }
    void Pause();
    void Resume();
    void SeqenceFinish();

private:
    PART(engine::SceneObject, dlAnimObjRoot);
    PART(engine::Text, message);
    PART(engine::Slider, progressSlider);
    PART(engine::Image, effect, "progressSlider/");
    PART(engine::Text, percentText);
    FIELD(float, progressEffectMoveX, 480);
    engine::Ref<BattleAnim> dlAnim;
    engine::TweenHandle seq;
};

/// A bar whose title counts dots while it waits.
class LoadProgressView : public Tavro::CustomBehaviour {
public:
    void Init();
    void SetProgress(float value);
    void Show() { Object()->SetActive(true); }
    void Hide() { Object()->SetActive(false); }
    void UpdateLogic();

private:
    static constexpr float addSpan = 0.1f;
    static constexpr std::uint8_t maxDotCount = 3;
    static constexpr const char* baseTitle = "Loading";
    static constexpr char dotText = '.';
    PART(engine::Text, loadingText);
    PART(engine::Slider, progressSlider);
    PART(engine::Text, percentText);
    PART(engine::Text, descText);
    float elapsedTime = 0;
    std::uint8_t dotCount = 0;
};
