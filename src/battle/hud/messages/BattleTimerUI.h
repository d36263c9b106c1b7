#pragma once

#include <cstdint>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;
class ChangeSpriteImage;

/// How long a quest still lasts. It warns twice, and counts the last minute in large figures.
class BattleTimerUI : public Tavro::CustomBehaviour {
public:
    /// Ticks of the server's time.
    void SetTimer(std::int64_t endTime) { endClockTime = endTime; }
    void StartTimer() { isStart = true; }
    void UpdateTime();
    /// The fight is over.
    void Hide();
    PROPERTY(float, RemainSec, 0)

private:
    enum class UpdateMode : int { Normal, CountDown };
    void ShowNormal();
    void ShowCountDown();

    PART(engine::SceneObject, normalModeRoot);
    PART(engine::Text, digitTimeText, "normalModeRoot/");
    PART(engine::SceneObject, countdownModeRoot);
    PART(engine::Text, countDownTimeText, "countdownModeRoot/");
    PART(BattleAnim, warningAnim);
    PART(ChangeSpriteImage, warningSprites, "warningAnim/");
    FIELD(float, countdownThresholdSec, 60);
    FIELD(std::vector<float>, warningThresolds, {300.0f, 180.0f});
    FIELD(std::vector<engine::Color>, warningColors, {{1, 0.92f, 0.016f, 1}, {1, 0, 0, 1}});

    int digitTime = -1;  // as last drawn
    std::int64_t endClockTime = 0;
    bool isStart = false;
    std::size_t currentWarningIndex = 0;
    UpdateMode currentUpdateMode = UpdateMode::Normal;
};
