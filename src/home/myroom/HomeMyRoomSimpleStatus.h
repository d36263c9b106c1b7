/*
 * Declares the status panel and the state it keeps between updates: the scene, the total on screen
 * and two running tweens. Init must precede UpdateParam, which reads through home. UpdateParam
 * hands the new total to SetTotalParamText, which reaches ShowTotal at once or through a count,
 * and ShowTotal keeps totalParam in step with the text.
 */
#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class FlipButton;
class ParameterUIController;
class SceneHome;
class UIMoveController;
namespace Ostravins::WebApi::Container {
struct Job;
}

/// What the player is worth with his present equipment: it stands beside the screens of his room, which bring it up to
/// date. A tap tells more.
class HomeMyRoomSimpleStatus : public Tavro::CustomBehaviour {
public:
    void Init(SceneHome* homeScene);
    // The hint repeats until it is stopped, so it has to be ended here; a running count is not
    // touched.
    void Finish() { HideTapAdvice(); }
    void SetStatusButtonCallBack(engine::Action action) { statusButtonCallBack = std::move(action); }
    void SetButtonEnable(bool enable);
    void UpdateParam(bool isAnim);
    void UIMove(int type);
    void SetShowTapAdvice(bool isView) { isView ? ShowTapAdvice() : HideTapAdvice(); }

private:
    static constexpr int JobLvFontSize = 20;
    static constexpr float TapAdviceDuration = 1, ParamUpdateTime = 0.5f;

    void SetTotalParamText(std::uint32_t value, bool isAnim);
    void ShowTotal(std::uint32_t value);
    void SetJob(const Ostravins::WebApi::Container::Job& job);
    void ShowTapAdvice();
    void HideTapAdvice();

    PART(FlipButton, tapBtn);
    PART(engine::Text, jobTitle);
    PART(engine::Text, jobName);
    PART(engine::Text, totalParamText);
    PART(engine::Text, totalParamValue);
    PART(engine::Text, spName);
    PART(engine::Text, spValue);
    PART(ParameterUIController, paramController);
    PART(engine::CanvasGroup, tapAdviceCanvas, "tapBtn/");
    PART(engine::Text, tapAdviceText, "tapAdviceCanvas/");
    PART(UIMoveController, uiMove, ".");

    engine::Ref<SceneHome> home;
    std::uint32_t totalParam = 0;  // as shown
    engine::Action statusButtonCallBack;
    // Kept so that a new start can stop the one before it.
    engine::TweenHandle tapAdviceLoop, counting;
};
